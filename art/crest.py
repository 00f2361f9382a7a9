"""The game's own sign: an oak at sunrise on a shield, two blades behind it. The name below it is text."""
import math

from gear import from_hand, sword
from nature import foliage, trunk
from pixels import Frame, Sprite, grow, shrink

WIDTH, HEIGHT = 124, 110
MIDDLE = WIDTH / 2


def frames():
    yield Frame("ui/crest", crest())


def crest():
    sprite = Sprite(WIDTH, HEIGHT)
    for side in (1, -1):
        sprite.piece(lambda layer: blade(layer, side))
    field = shield(sprite)
    landscape(sprite, field)
    sprite.piece(oak)
    sprite.piece(laurel)
    return sprite.outline()


def blade(sprite, side):
    at = from_hand(MIDDLE - side * 43, 93, -45 if side > 0 else -135)
    sword(sprite, at, "steel", "gold", 130, 5, point=9)
    sprite.fill(sprite.limb(*at(-9), 2.4, *at(0), 2.4), "wood2")
    sprite.shade(sprite.ball(*at(-11), 4.4), "gold")
    sprite.shade(sprite.limb(*at(3, 11), 2.7, *at(3, -11), 2.7), "gold", cuts=(-.3, .2, .8, 2))


def shield(sprite):
    """A gold rim with studs round an empty field, which is returned."""
    outline = [(MIDDLE - 38, 13), (MIDDLE - 20, 11), (MIDDLE, 5), (MIDDLE + 20, 11), (MIDDLE + 38, 13), (MIDDLE + 37, 52),
               (MIDDLE + 30, 72), (MIDDLE + 17, 88), (MIDDLE, 99), (MIDDLE - 17, 88), (MIDDLE - 30, 72), (MIDDLE - 37, 52)]
    whole = sprite.polygon(outline).mask
    inner = shrink(whole, 5)
    lit = sprite.X + sprite.Y * .8 < 84
    sprite.fill(grow(whole), "ink").fill(whole, "gold1").fill(whole & lit, "gold2")
    sprite.fill(whole & ~shrink(whole) & lit, "gold3")
    sprite.fill(inner, "ink")
    for x, y in ((-33, 17), (33, 17), (0, 9.5), (-32, 55), (32, 55)):
        stud = sprite.ball(MIDDLE + x, y, 3)
        sprite.fill(grow(stud.mask) & whole, "gold0").shade(stud, "red", cuts=(-.2, .4, .9, 2), low=2)
    return shrink(inner)


def landscape(sprite, field):
    """Sky in three bands, a rising sun, hills and a path."""
    sprite.fill(field, "water2").fill(field & (sprite.Y > 34), "water3").fill(field & (sprite.Y > 49), "gold3")
    for radius, tone in ((25, "gold3"), (19, "gold2"), (16, "gold3")):
        sprite.fill(sprite.ball(MIDDLE + 20, 54, radius).mask & field, tone)
    for x, y, half_width in ((-20, 30, 9), (-14, 27, 6), (22, 24, 8)):
        cloud = sprite.ball(MIDDLE + x, y, half_width, 3.4).mask & (sprite.Y < y + 2)
        sprite.fill(cloud & field, "stone4")
    far = sprite.ball(MIDDLE - 28, 76, 34, 20).mask | sprite.ball(MIDDLE + 32, 78, 30, 18).mask
    sprite.fill(far & field, "leaf3")
    near = (sprite.ball(MIDDLE, 96, 52, 30).mask | (sprite.Y > 88)) & field
    sprite.fill(near, "grass2").fill(near & ~sprite.ball(MIDDLE, 98, 52, 30).mask, "blade")
    sprite.fill(sprite.polygon([(MIDDLE + 2, 74), (MIDDLE + 6, 74), (MIDDLE + 12, 84), (MIDDLE + 3, 99), (MIDDLE - 8, 99),
                                (MIDDLE + 3, 84)]).mask & near, "earth3")


def oak(sprite):
    trunk(sprite, MIDDLE - 5, 48, 80, 4.2)
    crown = foliage(WIDTH, HEIGHT, [(MIDDLE - 16, 47, 12, 9), (MIDDLE + 7, 48, 11, 9), (MIDDLE - 13, 37, 13, 10),
                                    (MIDDLE + 4, 37, 12, 10), (MIDDLE - 5, 30, 12, 9), (MIDDLE - 5, 45, 12, 9)], "leaf", 1)
    sprite.paste(crown.outline("leaf0"))


def laurel(sprite):
    """Two twigs that meet under the shield's tip."""
    for side in (-1, 1):
        for k in range(4):
            angle = math.radians(90 - side * (10 + k * 11))
            x, y = MIDDLE + math.cos(angle) * 46, 53 + math.sin(angle) * 47
            for turn in (-.5, .9):
                leaf = sprite.ball(x + math.cos(angle) * turn * 4, y + math.sin(angle) * turn * 4, 4.6, 2.1,
                                   angle + side * (-1.9 + turn * .6))
                sprite.shade(leaf, "leaf", cuts=(-.2, .3, .7, 2), low=2, line="leaf0")
    sprite.shade(sprite.ball(MIDDLE, 100, 4), "red", cuts=(-.2, .4, .9, 2), low=2, line="ink")
