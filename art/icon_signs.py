"""Icons that stand for an idea: stats, effects, menu entries, and mounts by their heads."""
import math

from gear import from_hand, sword
from icon_gear import icon, shield
from icon_goods import ingot, log
from mounts import NIGHT
from pixels import colour, ramp, shrink


# ---- the twelve stats, and what else a thing can say of itself

def stats():
    yield "Health", heart()
    yield "Damage", icon(lambda sprite: sword(sprite, from_hand(7, 17, -45), "steel", "gold", 17, 2.6))
    yield "Speed", winged_boot()
    yield "AttackSpeed", bolt()
    yield "Armor", shield(2)
    yield "Accuracy", target()
    yield "LifeSteal", drop()
    yield "Counter", spikes()
    yield "Critical", burst()
    yield "IronUp", more(ingot(1, 10, ramp("steel")))
    yield "MatUp", more(pebble)
    yield "WoodUp", more(log(5, 16, 8))
    yield "Time_Remaining", hourglass()
    yield "herbYield", sprigs()


def heart(tone="red"):
    def draw(sprite):
        shape = (sprite.ball(7.6, 8.6, 5.4).mask | sprite.ball(16.4, 8.6, 5.4).mask
                 | sprite.polygon([(2.9, 11), (21.1, 11), (12, 21.4)]).mask | sprite.rect(8, 8, 8, 4).mask)
        tones = ramp(tone)
        sprite.fill(shape, tones[3]).fill(shape & (sprite.X + sprite.Y * .8 > 26), tones[2])
        sprite.fill(sprite.ball(7, 7.4, 2.2).mask, tones[4]).dot(6, 6, "paper", 2, 1)
    return icon(draw)


def winged_boot():
    leather = ramp("wood")

    def wing(sprite):
        for y, length in ((6, 8), (9, 6.6), (12, 4.6)):
            sprite.shade(sprite.limb(9, y + 1, 1.7, 9 - length, y - 2.4, 1), "white", cuts=(-.4, 0, 2, 2), low=2)

    def boot(sprite):
        sprite.fill(sprite.rect(9, 4, 7, 13), leather[3]).fill(sprite.rect(13.6, 4, 2.4, 10), leather[2])
        sprite.fill(sprite.ball(14.6, 17, 6.6, 3.9, power=2.5), leather[3])
        sprite.fill((sprite.pixels >= 0) & (sprite.Y > 19), leather[1])
        sprite.fill(sprite.rect(8.4, 3.4, 8.4, 2.8), "gold2").dot(9, 7, leather[4], 1, 8)
    return icon(boot, wing)


def bolt():
    def draw(sprite):
        shape = sprite.polygon([(13, 1.6), (4.6, 13), (10.4, 13), (8, 22.4), (19.4, 9.4), (13, 9.4), (17, 1.6)])
        sprite.fill(shape, "gold2").fill(sprite.polygon([(13, 1.6), (4.6, 13), (7.6, 13), (15, 1.6)]), "gold3")
        sprite.fill(sprite.polygon([(19.4, 9.4), (16, 9.4), (9.4, 18), (8, 22.4)]), "gold1")
    return icon(draw)


def target():
    def rings(sprite):
        for radius, tone in ((9, "red2"), (6.6, "paper"), (4.4, "red2"), (1.9, "paper")):
            sprite.fill(sprite.ball(10.6, 13, radius), tone)
        face = sprite.ball(10.6, 13, 9).mask
        for old, new in (("red2", "red1"), ("paper", "earth3")):
            sprite.fill(face & (sprite.pixels == colour(old)) & (sprite.X + sprite.Y > 28), new)

    def arrow(sprite):
        sprite.fill(sprite.limb(11, 12.6, .9, 19, 4.8, .9), "wood3")
        sprite.fill(sprite.polygon([(17, 4), (20, 1.6), (20, 4), (22.6, 4), (19.8, 7), (17, 7)]), "blue2")
    return icon(rings, arrow)


def drop(tone="red"):
    def draw(sprite):
        shape = sprite.ball(12, 14.4, 6.9).mask | sprite.polygon([(12, 1.8), (17.9, 11), (6.1, 11)]).mask
        tones = ramp(tone)
        sprite.fill(shape, tones[3]).fill(shape & ~sprite.ball(10.2, 12.4, 7.4).mask & (sprite.Y > 9), tones[2])
        sprite.dot(8, 13, tones[4], 2, 4).dot(9, 17, tones[4], 2, 1)
    return icon(draw)


def spikes():
    """A round shield that pricks whoever strikes it."""
    def thorns(sprite):
        for k in range(8):
            angle = k * math.pi / 4 + math.pi / 8
            c, s = math.cos(angle), math.sin(angle)
            sprite.fill(sprite.polygon([(12 + 10.8 * c, 12 + 10.8 * s), (12 + 6 * c - 3 * s, 12 + 6 * s + 3 * c),
                                        (12 + 6 * c + 3 * s, 12 + 6 * s - 3 * c)]), "stone4" if s < .2 else "stone3")

    def face(sprite):
        sprite.shade(sprite.ball(12, 12, 6.8), "plum", cuts=(-.2, .4, .9, 2), low=2)
        sprite.fill(sprite.ball(12, 12, 3), "gold2").dot(11, 10, "gold3", 2, 2)
    return icon(thorns, face)


def burst():
    def star(radius, tone, turn=.2):
        def draw(sprite):
            points = [(12 + math.cos(k * math.pi / 8 + turn) * radius * reach, 12 + math.sin(k * math.pi / 8 + turn) * radius * reach)
                      for k, reach in zip(range(16), (1, .5, .8, .5) * 4)]
            sprite.fill(sprite.polygon(points), tone)
        return draw

    def draw(sprite):
        star(10.8, "red2")(sprite)
        star(8.6, "gold2")(sprite)
        star(5.4, "gold3")(sprite)
    return icon(draw)


def pebble(sprite):
    shape = sprite.polygon([(3, 15), (6, 9), (12, 8), (16, 13), (15, 19), (6, 20)])
    sprite.fill(shape, "stone2").fill(sprite.polygon([(3, 15), (6, 9), (12, 8), (9, 14)]), "stone4")
    sprite.fill(sprite.polygon([(9, 14), (16, 13), (15, 19), (10, 20)]), "stone1")


def more(thing):
    """A resource and the arrow that promises more of it."""
    def arrow(sprite):
        sprite.fill(sprite.polygon([(17.5, 2), (22.6, 8), (12.4, 8)]), "heal").fill(sprite.rect(16, 8, 3, 5.6), "heal")
        sprite.dot(18, 4, "leaf3", 1, 10).dot(19, 6, "leaf3", 2, 2)
    return icon(thing, arrow)


def hourglass():
    def glass(sprite):
        sprite.fill(sprite.polygon([(5.5, 4), (18.5, 4), (13.4, 12), (18.5, 20), (5.5, 20), (10.6, 12)]), "water3")
        sprite.fill(sprite.polygon([(7.6, 7), (16.4, 7), (12, 12.6)]), "gold2").dot(11, 12, "gold2", 2, 5)
        sprite.fill(sprite.polygon([(6.6, 20), (12, 14.6), (17.4, 20)]), "gold2").dot(9, 17, "gold3", 2, 2)

    def frame(sprite):
        for y in (2, 19):
            sprite.fill(sprite.rect(4, y, 16, 3), "wood3").dot(4, y, "wood4", 16, 1)
    return icon(glass, frame)


def sprigs():
    """A bundle of herbs."""
    def leaf(x, y, turn):
        return lambda sprite: sprite.shade(sprite.ball(x, y, 6, 2.5, turn), "leaf", cuts=(-.2, .2, .7, 2), low=2)

    def band(sprite):
        sprite.fill(sprite.polygon([(10, 16), (14, 16), (16.6, 22), (7.4, 22)]), "leaf3").dot(12, 18, "leaf1", 1, 4)
        sprite.fill(sprite.rect(9, 15, 6, 2.6), "gold2")
    return icon(leaf(6.4, 10.6, .7), leaf(17.6, 10.6, -.7), leaf(12, 7.6, 1.57), band)


# ---- effects on a fighter

def effects():
    yield "stun", stars()
    yield "poison", poison()
    yield "healing", cross()


def stars():
    """What one sees after a blow on the head."""
    def star(x, y, size):
        def draw(sprite):
            points = [(x + math.sin(k * math.pi / 5) * size * (1 if k % 2 == 0 else .46),
                       y - math.cos(k * math.pi / 5) * size * (1 if k % 2 == 0 else .46)) for k in range(10)]
            sprite.fill(sprite.polygon(points), "gold2").fill(sprite.ball(x, y, size * .36), "gold3")
        return draw
    return icon(star(5.5, 6.5, 4.6), star(18.5, 6.5, 4.6), star(12, 14.6, 7.6))


def poison():
    def skull(sprite):
        sprite.fill(sprite.ball(12, 10, 8, 7.6), "heal").fill(sprite.rect(8, 15, 8, 5.4), "heal")
        solid = sprite.pixels >= 0
        sprite.fill(solid & (sprite.X + sprite.Y > 27), "leaf3").fill(sprite.ball(8.4, 6.4, 2, 1.4), "blade")
        for x in (7, 14):
            sprite.dot(x, 9, "leaf0", 3, 4)
        sprite.dot(11, 14, "leaf0", 2, 2)

    def teeth(sprite):
        for x in (9, 12, 14):
            sprite.dot(x, 18, "leaf0", 1, 3)
    return icon(skull, finish=teeth)


def cross():
    def draw(sprite):
        shape = sprite.rect(8, 2.5, 8, 19).mask | sprite.rect(2.5, 8, 19, 8).mask
        inner = shrink(shape)
        sprite.fill(shape, "leaf3").fill(inner, "heal").fill(inner & (sprite.X + sprite.Y < 19), "blade")
    return icon(draw)


# ---- mounts, by their heads

MOUNT_COATS = {     # by tier: coat and mane (a tiger's stripes), then the finery of the better ones
    "horse": [("wood", "hair", None), ("plum", "steel", "gold"), ("red", "gold", "blue")],
    "wolf": [("steel", "stone", None), ("plum", "red", "gold"), ("water", "white", "gold")],
    "unicorn": [("white", "blue", None), ("white", "epic", "gold"), (NIGHT, "water", "gold")],
    "tiger": [(["wood0", "wood1", "gold0", "gold1", "gold2", "paper"], "hair", None), ("white", "blue", "gold"),
              (NIGHT, ["gold1", "gold2", "gold3", "gold3", "gold3", "gold3"], "red")],
}


def mounts():
    for kind, coats in MOUNT_COATS.items():
        draw = {"horse": horse, "unicorn": horse, "wolf": beast, "tiger": beast}[kind]
        for tier, (coat, mane, finery) in enumerate(coats):
            yield kind, tier, draw(kind, coat, mane, finery)


def horse(kind, coat, mane, finery):
    hide, hair = ramp(coat), ramp(mane)
    cuts = (-.3, .1, .76, 2)

    def mane_behind(sprite):
        sprite.shade(sprite.path([(12, 4.6), (17.4, 7), (19.6, 13), (19.4, 19.6)], [2.2, 3, 3, 2.4]), mane, cuts=cuts)

    def neck(sprite):
        sprite.shade(sprite.path([(13, 9), (16, 15), (16.4, 21.4)], [4.2, 4.6, 5.4]).cut(sprite.Y < 22.4), coat, cuts=cuts)

    def head(sprite):
        sprite.shade(sprite.path([(12.6, 8), (8, 13), (5.2, 16.6)], [4.6, 3.6, 3]), coat, cuts=cuts)
        sprite.fill(sprite.polygon([(12.4, 5), (14, .8), (16, 5.6)]), hide[3])
        sprite.dot(9, 8, "ink", 2, 3).dot(9, 8, "stone4").dot(3, 16, hide[1], 1, 1)

    def forelock(sprite):
        sprite.fill(sprite.path([(13.4, 4), (11.6, 6)], [1.8, 1]), hair[3])

    def horn(sprite):
        sprite.fill(sprite.polygon([(6.6, 8.4), (11.6, 5), (3.4, 1)]), "gold2").line(5, 3, 8, 6, "gold3")

    def bridle(sprite):
        solid = sprite.pixels >= 0
        for offset in (16.5, 21.4):
            strap = solid & (abs(sprite.X * .72 - sprite.Y + offset - 9) < .9) & (sprite.X < 14) & (sprite.Y > 6)
            sprite.fill(strap & (sprite.pixels != colour("ink")), ramp(finery)[3])
    pieces = [mane_behind, neck, head, forelock] + ([horn] if kind == "unicorn" else [])
    return icon(*pieces, finish=bridle if finery else None)


def beast(kind, coat, mane, finery):
    hide, dark = ramp(coat), ramp(mane)
    cuts = (-.3, .1, .76, 2)

    def ruff(sprite):
        sprite.shade(sprite.ball(14.6, 13.6, 7.6, 8), coat, cuts=cuts)
        for x, y in ((20, 9), (22, 14), (20.6, 19), (15, 22)):
            sprite.fill(sprite.polygon([(x, y), (x - 5, y - 3), (x - 5, y + 2)]), hide[2])

    def ears(sprite):
        if kind == "wolf":
            for x in (9, 15.6):
                sprite.fill(sprite.polygon([(x - 2.4, 7.6), (x + .4, 1.2), (x + 3, 7.6)]), hide[2])
                sprite.fill(sprite.polygon([(x - .8, 7.6), (x + .5, 3.6), (x + 1.6, 7.6)]), "skin1")
        else:
            for x in (7.6, 17):
                sprite.fill(sprite.ball(x, 5.4, 2.9), hide[3]).fill(sprite.ball(x + .2, 5.8, 1.5), "skin2")

    def face(sprite):
        sprite.shade(sprite.ball(12, 11, 7.4, 6.4, power=2.2), coat, cuts=cuts)
        muzzle = "white" if kind == "wolf" else "paper"
        sprite.shade(sprite.ball(7.4 if kind == "wolf" else 8.8, 14.6, 4.8 if kind == "wolf" else 4.6, 3), muzzle,
                     cuts=(-.4, 0, 2, 2), low=2)
        sprite.dot(4 if kind == "wolf" else 6, 12, "ink", 3, 2)
        for x in (8, 14):
            sprite.dot(x, 9, "ink", 2, 3)

    def markings(sprite):
        eye = "gold2" if not finery else "red2" if kind == "wolf" else "blue2"
        for x in (8, 14):
            sprite.dot(x, 9, eye)
        if kind == "tiger":
            for x, y, width, height in ((11, 5, 2, 3), (8, 6, 1, 2), (15, 6, 1, 2), (17, 11, 2, 1), (16, 13, 3, 1), (18, 16, 2, 1)):
                sprite.dot(x, y, dark[1], width, height)
        if finery:
            sprite.dot(10, 5, ramp(finery)[3], 4, 2).dot(11, 7, ramp(finery)[2], 2, 1).dot(11, 5, ramp(finery)[4])
    return icon(ruff, ears, face, finish=markings)
