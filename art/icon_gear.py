"""Icons of what a player wears and holds: the materials are those of the worn gear, the shapes say the stage."""
import numpy as np

from gear import ARMOR, BOOTS, CLOAKS, GLOVES, HELMETS, STAGES, WEAPONS, from_hand, sword
from pixels import Sprite, ramp, shrink

SIZE = 24
SOFT = (-.3, .15, .78, 2)       # three tones: no bright spot
METAL = (-.25, .22, .7, .95)

SHIELDS = [("wood", "earth"), ("steel", "wood"), ("blue", "gold"), ("epic", "steel"), ("white", "gold"), ("plum", "red")]


def icon(*pieces, finish=None):
    """Pieces from back to front, each with an ink line where it covers another. `finish` adds what is too fine
    to be tidied: seeds, stitches, engraving."""
    sprite = Sprite(SIZE, SIZE)
    for piece in pieces:
        sprite.piece(piece)
    if finish:
        finish(sprite)
    return sprite.outline()


def gear():
    """(item type, stage, picture) for everything that can be worn."""
    for draw in (weapon, helmet, armor, cloak, boots, gloves, shield):
        for stage in range(STAGES):
            yield draw.__name__, stage, draw(stage)


# ---- weapon

def weapon(stage):
    blade, guard, _, width = WEAPONS[stage]
    length = min(15 + stage, 17.5)

    def draw(sprite):
        if stage == 5:          # flames leap from both edges
            for x, y, tip_x, tip_y in ((10, 10, 12, 4.4), (14, 7, 16.6, 1.8), (14, 14, 20, 11.4), (17, 10, 22.4, 7)):
                sprite.fill(sprite.limb(x, y, 1.9, tip_x, tip_y, .6), "gold2")
        sword(sprite, from_hand(6.6, 17.4, -45), blade, guard, length, width)

    def details(sprite):
        if stage == 0:
            sprite.line(11, 13, 15, 9, "wood2")
        if stage >= 3:          # a jewel where blade and guard meet
            sprite.dot(7, 15, {3: "epic2", 4: "red2", 5: "gold2"}[stage], 2, 2)
    return icon(draw, finish=details)


# ---- armour

def helmet(stage):
    metal, edge = HELMETS[stage]
    trim = ramp(edge)

    def plume(sprite):
        colours = {2: "red", 3: "epic"}[stage]
        sprite.shade(sprite.path([(14, 4.5), (8, 3.6), (4, 7), (3.5, 11 + 3 * (stage == 3))], [2, 2.6, 2.6, 1.6]), colours,
                     cuts=SOFT, add=-.3 * (stage == 3))

    def dome(sprite):
        shell = sprite.ball(13, 12, 9.2, 9, power=2.25)
        face = (sprite.Y > 11.6) & (sprite.X > 9.5)
        sprite.shade(shell.cut(~face & (sprite.Y < 20)), metal, cuts=METAL)
        sprite.fill(shell.mask & face & (sprite.Y < 19), "night")
        band = shell.mask & (sprite.Y > 9.8) & (sprite.Y < 12)
        sprite.fill(band, trim[3]).fill(band & (sprite.X > 18), trim[2])
        sprite.fill(shell.mask & (sprite.Y >= 12) & (sprite.Y < 20) & (sprite.X > 7.8) & (sprite.X <= 9.5), trim[2])
        if stage == 0:          # a leather cap shows its seam
            sprite.line(13, 4, 13, 9, "wood1")

    def brim(sprite):
        sprite.shade(sprite.ball(12.4, 11.2, 10.6, 2.3, power=2.6), metal, cuts=(-.4, .2, .8, 2), low=2)

    def wing(sprite):
        for x, y in ((1.8, 8.6), (2.4, 5), (4.8, 2.4)):
            sprite.fill(sprite.limb(9.4, 11, 1.9, x, y, 1.1), "stone4" if y < 8 else "stone3")
        sprite.fill(sprite.ball(9.4, 11, 2), "gold1").dot(9, 10, "gold3")

    def horn(points):
        return lambda sprite: sprite.shade(sprite.path(points, [2.4, 1.8, .8]), "paper", cuts=(-.3, .2, .8, 2), low=2)

    if stage in (2, 3):
        return icon(plume, dome)
    if stage == 4:
        return icon(dome, wing)
    if stage == 5:
        return icon(horn([(17, 7), (20.4, 5), (20.4, 2)]), dome, horn([(7, 9), (3.4, 7), (3, 2.4)]))
    return icon(dome, *([brim] if stage == 1 else []))


def armor(stage):
    cloth, edge = ARMOR[stage]
    body, trim = ramp(cloth), ramp(edge)

    def chest(sprite):
        shape = sprite.polygon([(4, 4), (8.4, 3), (12, 7), (15.6, 3), (20, 4), (20.5, 13), (18.5, 20), (12, 22.4),
                                (5.5, 20), (3.5, 13)])
        inside = shape.mask
        sprite.fill(shape, body[3]).fill(inside & (sprite.X > 15), body[2])
        sprite.fill(inside & (sprite.X < 8) & (sprite.Y < 15), body[4])
        if stage == 1:          # a strap across the chest
            sprite.fill(inside & (abs(sprite.X - sprite.Y * .8 - 3) < 1.5), "wood2")
        elif stage > 1:
            sprite.line(12, 8, 12, 20, body[1], inside)
            sprite.line(5, 14, 11, 16, body[1], inside).line(19, 14, 12, 16, body[1], inside)
            sprite.dot(11, 10, trim[3], 3, 3).dot(11, 10, trim[4])
        if stage == 4:
            sprite.dot(11, 10, "red2", 3, 3).dot(11, 10, "red3")
        hem = inside & (sprite.Y > 18.4)
        sprite.fill(hem, trim[2]).fill(hem & (sprite.X < 11), trim[3])

    def laces(sprite):
        for y in (9, 12, 15):
            sprite.line(10, y, 13, y + 1, "paper")

    def pad(x, dimmer):
        size = 3 + .15 * stage
        return lambda sprite: sprite.shade(sprite.ball(x, 6, size, size - .3), edge, cuts=(-.2, .3, .9, 2), add=-dimmer)

    def thorn(x):
        return lambda sprite: sprite.fill(sprite.polygon([(x - 2, 5), (x, .9), (x + 2, 5)]), trim[3])

    thorns = [thorn(4), thorn(20)] if stage == 5 else []
    pads = [pad(4.4, 0), pad(19.6, .15)] if stage else []
    return icon(*thorns, chest, *pads, finish=laces if stage == 0 else None)


def cloak(stage):
    colour, border, _ = CLOAKS[stage]
    cloth, trim = ramp(colour), ramp(border or "wood")

    def fall(sprite):
        shape = sprite.polygon([(8, 4), (16, 4), (18, 10), (21, 20), (17.5, 21.5), (15, 20), (12, 22), (9, 20),
                                (6, 21.5), (3, 20), (6, 10)])
        inside = shape.mask
        sprite.fill(shape, cloth[2])
        sprite.fill(sprite.polygon([(8, 5), (10.5, 5), (9, 20), (6, 21), (3, 20), (6, 10)]).mask & inside, cloth[3])
        sprite.fill(sprite.polygon([(14.5, 6), (16.5, 6), (20, 20), (17, 21), (15.5, 18)]).mask & inside, cloth[1])
        sprite.line(12, 9, 12, 20, cloth[1], inside)
        if border:
            hem = inside & ~np.roll(inside, -2, 0)
            sprite.fill(hem, trim[3]).fill(hem & (sprite.X > 14), trim[2])
        if stage == 0:
            sprite.dot(7, 14, "wood1", 3, 3).dot(7, 14, "earth3", 2, 2)     # a patch

    def collar(sprite):
        if stage >= 4:          # fur
            for x in range(7, 18, 2):
                sprite.shade(sprite.ball(x, 5.4 + .4 * (x % 4 == 1), 2.1), "white", cuts=SOFT, low=2)
        else:
            sprite.fill(sprite.limb(8.5, 5, 1.9, 15.5, 5, 1.9), ramp("gold")[2] if stage > 1 else "wood2")
        sprite.dot(11, 4, "gold3" if stage > 1 else "wood4", 2, 2)

    return icon(fall, collar)


def boots(stage):
    leather, cuff, _ = (ramp(colours) for colours in BOOTS[stage])

    def boot(x, y):
        def draw(sprite):
            sprite.fill(sprite.rect(x, y, 6, 10), leather[2])
            sprite.fill(sprite.ball(x + 4.6, y + 10.4, 5.2, 3.4, power=2.5), leather[2])
            sprite.fill(sprite.rect(x, y, 2, 11), leather[3])
            sprite.fill(sprite.ball(x + 5.4, y + 9.4, 3, 1.4), leather[3])
            sprite.fill(sprite.rect(x - .6, y, 7, 2.4), cuff[3]).fill(sprite.rect(x + 3, y, 3.4, 2.4), cuff[2])
            sprite.fill((sprite.pixels >= 0) & (sprite.Y > y + 12), leather[1])
            if stage == 0:      # low shoes
                sprite.pixels[:y + 5] = -1
            if stage == 2:      # a buckle
                sprite.dot(x, y + 5, "wood1", 6, 2).dot(x + 2, y + 5, "gold2", 3, 2)
            elif stage > 2:
                sprite.dot(x + 2, y + 5, cuff[3], 3, 2)
        return draw

    def wing(sprite):
        for k, length in enumerate((6, 4.6, 3)):
            sprite.fill(sprite.limb(4.8, 10 + k * 1.7, 1, 5 - length * .6, 6.8 + k * 2.4, .8), "stone4")

    return icon(boot(11.5, 3), boot(4, 7), *([wing] if stage >= 4 else []))


def gloves(stage):
    material = GLOVES[stage]
    leather, trim = ramp(material), ramp("earth" if stage < 2 else "red" if material == "gold" else "gold")

    def thumb(sprite):
        sprite.fill(sprite.limb(16, 13, 2, 19.5, 9.5, 1.7), leather[2])

    def hand(sprite):
        palm = sprite.ball(11, 10, 6.2, 6.6, power=2.8)
        sprite.shade(palm, material, cuts=SOFT)
        for x in (8, 11, 14):
            sprite.line(x, 3, x, 7, leather[1], palm.mask)

    def cuff(sprite):
        shape = sprite.polygon([(6, 15), (16, 15), (18, 22), (4, 22)])
        sprite.fill(shape, leather[2]).fill(shape.mask & (sprite.X < 8), leather[3])
        sprite.fill(shape.mask & (sprite.Y < 17), trim[3])
        if stage >= 2:
            sprite.dot(10, 18, trim[4], 2, 2)

    return icon(thumb, hand, cuff)


def shield(stage):
    face, trim = (ramp(colours) for colours in SHIELDS[stage])

    def draw(sprite):
        shape = sprite.polygon([(3.6, 4.6), (12, 2.4), (20.4, 4.6), (20, 13), (12, 22.5), (4, 13)]).mask
        field = shrink(shape, 2)
        sprite.fill(shape, trim[2]).fill(shape & (sprite.X < 12) & (sprite.Y < 8), trim[3])
        sprite.fill(field, face[3]).fill(field & (sprite.X > 12), face[2])
        if stage == 0:          # boards and a boss
            sprite.line(8, 6, 8, 17, face[1], field).line(15, 6, 15, 17, face[1], field)
            sprite.dot(11, 10, "stone3", 3, 3)
        else:
            sprite.dot(11, 7, trim[3], 2, 10).dot(8, 10, trim[3], 8, 2)
    return icon(draw)


# ---- empty slots

def silhouette(picture):
    """Only the lines, for a slot that waits for its item."""
    dark = np.isin(picture.pixels, ramp(["ink", "night"]))
    return Sprite(picture.width, picture.height).fill(picture.pixels >= 0, "earth1").fill(dark, "wood2")
