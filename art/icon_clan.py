"""Icons of clans' land and pets: the five elements, what buildings do, how a pet is, and what one can do there."""
import math

from effects import star as spark
from icon_gear import icon
from icon_signs import heart
from pixels import Sprite, ramp


# ---- the elements of pets: a seal in the element's colour

def elements():
    for name, tones, sign in (("steel", "steel", star), ("verdant", "leaf", leaf), ("tide", "water", waves),
                              ("ember", "red", flame), ("terra", "wood", mountains)):
        yield name, seal(ramp(tones), sign)


def seal(tones, sign):
    def disc(sprite):
        sprite.fill(sprite.ball(12, 12, 10.8), tones[3]).fill(sprite.ball(12.5, 12.7, 10.2), tones[1])
        sprite.fill(sprite.ball(12, 12, 8.8), tones[2]).dot(7, 3, tones[4], 5, 1).dot(4, 5, tones[4], 1, 3)
    return icon(disc, finish=sign)


def star(sprite):
    sprite.fill(sprite.polygon([(12, 4.4), (14.2, 9.8), (19.6, 12), (14.2, 14.2), (12, 19.6), (9.8, 14.2), (4.4, 12),
                                (9.8, 9.8)]), "stone4")
    sprite.fill(sprite.polygon([(12, 12), (19.6, 12), (14.2, 14.2), (12, 19.6)]), "stone3")
    sprite.dot(11, 11, "stone1", 2, 2)


def leaf(sprite):
    shape = sprite.ball(9.6, 9.6, 8).mask & sprite.ball(14.4, 14.4, 8).mask
    sprite.fill(shape, "heal").fill(shape & (sprite.X > sprite.Y), "blade").line(6, 17, 15, 8, "leaf1")


def waves(sprite):
    for x, y, radius in ((10, 12, 5.4), (15.4, 13.4, 4)):
        curl = sprite.ball(x, y, radius).mask & ~sprite.ball(x + 1.6, y + 1.4, radius - 2).mask & (sprite.Y < y + 3)
        sprite.fill(curl, "stone4")
    sprite.dot(5, 15, "stone4", 14, 1).dot(6, 16, "water3", 12, 1).dot(8, 18, "water3", 8, 1)


def flame(sprite):
    sprite.fill(sprite.polygon([(12.6, 4), (15, 9), (17, 8), (18, 14), (15, 19), (9, 19), (6, 14), (8, 9),
                                (10, 11)]), "gold2")
    sprite.fill(sprite.polygon([(12.6, 10), (15, 14), (14, 18.6), (10, 18.6), (9, 14), (11, 14.4)]), "paper")


def mountains(sprite):
    sprite.fill(sprite.polygon([(4, 17), (10, 6), (16, 17)]), "earth3")
    sprite.fill(sprite.polygon([(10, 6), (16, 17), (10, 17)]), "earth2")
    sprite.fill(sprite.polygon([(11, 17), (15.4, 10), (20, 17)]), "earth3")
    sprite.fill(sprite.polygon([(15.4, 10), (20, 17), (15.4, 17)]), "earth1")
    sprite.fill(sprite.polygon([(10, 6), (12, 9.6), (10, 9), (8, 9.6)]), "paper")


# ---- what buildings do

def stats():
    yield "Range", reach()
    yield "RangeAOE", blast()
    yield "AutoHealing", mending()
    yield "storageSlot", crate()
    yield "gardenPlot", plot()


def ring(sprite, radius, tones):
    shape = sprite.ball(12, 12, radius).mask & ~sprite.ball(12, 12, radius - 2.4).mask
    sprite.fill(shape, tones[0]).fill(shape & (sprite.X + sprite.Y < 22), tones[1])


def reach():
    """A circle, and an arrow that goes just as far."""
    def arrow(sprite):
        sprite.fill(sprite.limb(11, 13, 1.1, 17, 7, 1.1), "paper")
        sprite.fill(sprite.polygon([(20.6, 3.4), (19.6, 10.4), (13.6, 4.4)]), "paper")
        sprite.fill(sprite.ball(11, 13, 2.6), "red2")
    return icon(lambda sprite: ring(sprite, 10.6, ("blue1", "blue2")), arrow)


def blast():
    return icon(lambda sprite: ring(sprite, 10.8, ("red1", "red2")), lambda sprite: sprite.paste(spark(17, turn=.3), 4, 4))


def mending():
    def cross(sprite):
        shape = sprite.rect(14.6, 11, 4, 11).mask | sprite.rect(11, 14.6, 11, 4).mask
        sprite.fill(shape, "heal").fill(shape & (sprite.X + sprite.Y > 35), "leaf3")
    return icon(lambda sprite: sprite.paste(heart()), cross)


def crate():
    def box(sprite):
        sprite.fill(sprite.rect(3, 8, 18, 13), "wood3").fill(sprite.rect(3, 4, 18, 5), "wood4")
        sprite.dot(3, 9, "wood2", 18, 2).dot(3, 19, "wood2", 18, 2).dot(3, 9, "wood2", 3, 12).dot(18, 9, "wood2", 3, 12)
        for thick, tone in ((0, "wood4"), (1, "wood4"), (2, "wood1")):
            sprite.line(6, 17 + thick, 17, 10 + thick, tone)
        sprite.dot(3, 6, "wood3", 18, 1)
        for x in (4, 19):
            sprite.dot(x, 10, "stone3").dot(x, 19, "stone3")
    return icon(box)


def plot():
    def bed(sprite):
        sprite.fill(sprite.polygon([(5, 13), (19, 13), (22, 21), (2, 21)]), "wood1")
        sprite.fill(sprite.polygon([(6, 14), (18, 14), (19.6, 18), (4.4, 18)]), "wood2")
        sprite.dot(2, 19, "wood3", 20, 2).dot(2, 19, "wood4", 12, 1)
    return icon(bed, seedling(12, 15))


def seedling(x, y, size=1.):
    def draw(sprite):
        sprite.fill(sprite.limb(x, y, 1.1, x, y - 7 * size, 1.1), "leaf2")
        for side, turn in ((-1, .5), (1, -.5)):
            sprite.shade(sprite.ball(x + side * 4.2 * size, y - 8.4 * size, 4.8 * size, 2.7 * size, turn), "leaf",
                         cuts=(-.2, .2, .7, 2), low=2)
    return draw


# ---- what one can do near a building or a pet

def hud():
    yield "build", hammer()
    yield "garden", watering_can()
    yield "rope", lasso()
    yield "feed", bowl()


def hammer():
    def handle(sprite):
        sprite.shade(sprite.limb(5, 20, 1.9, 15, 9, 1.9), "wood", low=2)
        sprite.fill(sprite.limb(4.6, 20.4, 2.2, 6.4, 18.4, 2.2), "red1")

    def head(sprite):
        sprite.fill(sprite.polygon([(8, 5), (12, 1.6), (22, 11.6), (18.4, 15.4)]), "stone3")
        sprite.fill(sprite.polygon([(8, 5), (12, 1.6), (14, 3.6), (10, 7)]), "stone4")
        sprite.fill(sprite.polygon([(9.6, 6.6), (18.4, 15.4), (20, 13.6), (11, 5)]), "stone2")
        sprite.fill(sprite.polygon([(19, 8.6), (22, 11.6), (18.4, 15.4), (15.4, 12.4)]), "stone1")
    return icon(handle, head)


def watering_can():
    def handle(sprite):
        sprite.fill(sprite.ball(17, 11, 5, 6).mask & ~sprite.ball(17, 11, 2.6, 3.6).mask, "leaf2")

    def spout(sprite):
        sprite.shade(sprite.limb(10, 17, 1.7, 4.4, 9, 1.3), "leaf", low=2)
        sprite.fill(sprite.polygon([(1.4, 9.6), (6, 6), (7, 8), (3, 11)]), "gold2")

    def can(sprite):
        shape = sprite.polygon([(8.6, 9.6), (18, 9.6), (19.4, 21.4), (7.4, 21.4)])
        sprite.fill(shape, "leaf3").fill(shape.mask & (sprite.X < 11), "grass2").fill(shape.mask & (sprite.X > 16), "leaf2")
        sprite.dot(9, 9, "blade", 9, 1).fill(shape.mask & (abs(sprite.Y - 18) < .9), "gold2")

    def drops(sprite):
        for x, y in ((1, 13), (4, 14), (2, 17)):
            sprite.dot(x, y, "water3", 1, 2)
    return icon(handle, spout, can, finish=drops)


def lasso():
    """A loop ready to be thrown."""
    def strand(points, radius=1.7):
        def draw(sprite):
            sprite.fill(sprite.path(points, radius), "earth2")
            sprite.fill(sprite.path([(x - .5, y - .6) for x, y in points], radius * .55), "earth3")
        return draw
    loop = [(13 + 8 * math.cos(k * math.tau / 16), 7.6 + 5 * math.sin(k * math.tau / 16)) for k in range(17)]

    def knot(sprite):
        sprite.fill(sprite.ball(8.6, 12.6, 2.8), "earth1").fill(sprite.ball(8, 12, 1.8), "earth3")

    def twist(sprite):
        for x, y in ((11, 2), (16, 2), (20, 6), (18, 11), (13, 12), (5, 7), (6, 17), (11, 20), (17, 20)):
            sprite.dot(x, y, "earth1")
    return icon(strand([(8.6, 12.6), (5, 16.4), (8, 20), (14, 19.4), (20.6, 21)]), strand(loop), knot, finish=twist)


def bowl():
    """Something good, held out in a bowl."""
    def bone(sprite):
        sprite.fill(sprite.limb(13, 9, 1.6, 18, 4, 1.6), "paper")
        sprite.fill(sprite.ball(17.4, 2.8, 2), "paper").fill(sprite.ball(19.6, 5, 2), "earth3")

    def meat(sprite):
        sprite.shade(sprite.ball(9.4, 10.4, 7, 6, -.6), "rust", low=1, high=3)

    def dish(sprite):
        shape = sprite.polygon([(2.4, 12.6), (21.6, 12.6), (18.4, 21.4), (5.6, 21.4)])
        sprite.fill(shape, "blue1").fill(shape.mask & (sprite.X < 9), "blue2").dot(2, 12, "water3", 20, 1)
        sprite.rows(10, 15, ["w..w", ".ww.", "wwww", ".ww."], {"w": "paper"})
    return icon(bone, meat, dish)


# ---- how a pet is: small signs over its head

SIGNS = {
    "downed": ([".rr...rr..", "rRRr.rrrr.", "rRrr.rrrrd", "rrrr..rrrd", "rrrrr.rrrd", ".rrr..rrd.",
                "..rrr.rd..", "...rr.d...", "....r....."],
               {"r": "red2", "R": "red3", "d": "red1"}),
    "overflow": (["..y.y...rr", "..y.y...rr", "y.....y.rr", "y.yyy.y.rr", "..yyy...rr",
                  ".yyyyy....", ".yyyyy..rr", ".oo.oo..rr"],
                 {"y": "earth3", "o": "earth2", "r": "red2"}),
    "build_waiting": (["....wwww..", "..wwwwwww.", "..sssssswd", "..ss.bb.dd", ".....bb...",
                       "....bbd...", "....bb....", "...bbd....", "...bb.....", "..bbd....."],
                      {"w": "stone4", "s": "stone3", "d": "stone2", "b": "wood4"}),
}
BUBBLE = 28  # holds an icon of 24 pixels; its tip is below


def pet_states():
    """(name, picture, its pivot)."""
    for name, (rows, key) in SIGNS.items():
        yield name, Sprite(12, 12).rows(1, 1, rows, key).outline(), (6, 12)
    yield "hungry", bubble(), (BUBBLE / 2, BUBBLE + 6)


def bubble():
    sprite = Sprite(BUBBLE, BUBBLE + 6)
    middle = BUBBLE / 2
    sprite.fill(sprite.ball(middle, middle, middle - 1, power=5), "paper")
    sprite.fill(sprite.polygon([(middle - 4, BUBBLE - 2), (middle + 4, BUBBLE - 2), (middle, BUBBLE + 4.6)]), "paper")
    return sprite.fill(sprite.ball(middle, middle, middle - 1, power=5).mask & (sprite.Y > BUBBLE - 3), "earth3").outline()
