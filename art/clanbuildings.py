"""The buildings of clans, as they stand and, if they don't simply fall in, as they lie broken.

The hall, the storehouse and the healers' camp say how they collapse; clanland.py does it, and dresses all of them in skins.
"""
import math

import numpy as np

from decorations import barrel, bricks, crate
from houses import banner, sloping_roof
from pixels import Sprite


class Building(Sprite):
    """A sprite that says what a skin and time may do to it."""

    def __init__(self, width, height, lies_flat=False):
        super().__init__(width, height)
        self.ground = height - 6  # the rest is for steps and what lies before it
        self.lies_flat = lies_flat
        self.lamps = []  # (x, y)
        self.eaves = []  # (left, right, y)
        self.ruin = None  # if it collapses: where its walls end, and a seed


# ---- parts

def planks(layer, x, y, width, height, step=6):
    """Upright boards, lit from the left."""
    layer.fill(layer.rect(x, y, width, height), "wood2").fill(layer.rect(x, y, width * .34, height), "wood3")
    for left in range(int(x) + step, int(x + width), step):
        layer.line(left, y, left, y + height - 1, "wood1")


def beam(layer, x, y, width, height=4):
    layer.fill(layer.rect(x, y, width, height), "wood3").fill(layer.rect(x, y, width, 1), "wood4")
    layer.fill(layer.rect(x, y + height - 1, width, 1), "wood2")


def post(layer, x, y, height, width=5):
    layer.fill(layer.rect(x, y, width, height), "wood3").fill(layer.rect(x, y, 1, height), "wood4")
    layer.fill(layer.rect(x + width - 2, y, 2, height), "wood2")


def sack(sprite, x, ground, size=6):
    def draw(layer):
        layer.shade(layer.ball(x, ground - size * .8, size, size * .85, power=2.4), "paper", cuts=(-.3, .2, .8, 2), low=1)
        top, neck = ground - size * 1.9, ground - size * 1.4
        layer.fill(layer.polygon([(x - 3, top), (x + 3, top), (x + 1.5, neck), (x - 1.5, neck)]), "earth3")
        layer.dot(x - 2, ground - size * 1.5, "red1", 4, 1)
    sprite.piece(draw)


def wheel(sprite, x, y, radius):
    def draw(layer):
        layer.fill(layer.ball(x, y, radius), "wood2").fill(layer.ball(x - .6, y - .6, radius - .8), "wood3")
        layer.fill(layer.ball(x, y, radius - 2.4), "wood0")
        for k in range(4):
            dx, dy = math.cos(k * math.pi / 4) * (radius - 2), math.sin(k * math.pi / 4) * (radius - 2)
            layer.line(x - .5 - dx, y - .5 - dy, x - .5 + dx, y - .5 + dy, "wood3")
        layer.fill(layer.ball(x, y, 2), "gold2")
    sprite.piece(draw, tidy=False)


def platform(layer, y, width, depth, foot, seed):
    """The round base of a turret, laid of bricks; its foot is a little deeper than its top."""
    bricks(layer, layer.ball(32, y + 3, width, foot, power=3).mask, 6, y - 7, 58, y + 13, seed)
    top = layer.ball(32, y, width, depth, power=3)
    layer.fill(top, "stone3").fill(top.mask & (layer.X > 36), "stone2")
    layer.fill(top.mask & ~layer.ball(32, y + .8, width - 1, depth - .6, power=3).mask & (layer.X < 40), "stone4")


def rubble(sprite, left, right, ground, seed, count):
    """Bricks in loose heaps along the ground."""
    rng = np.random.default_rng(seed)
    for k in range(count):
        x = int(left + (k + .5) * (right - left) / count + rng.integers(-3, 3))
        y, width, tone = ground - 3 - int(rng.integers(0, 7)) * (k % 2), int(rng.integers(5, 9)), 2 + int(rng.integers(2))

        def brick(layer):
            layer.fill(layer.rect(x, y, width, 4), f"stone{tone}").fill(layer.rect(x, y, width, 1), f"stone{tone + 1}")
            layer.fill(layer.rect(x + width - 1, y + 1, 1, 3), f"stone{tone - 1}")

        sprite.piece(brick, tidy=False)


# ---- buildings

def main(broken):
    """The clan's hall: a tall gable between two wings, a crest over the gate."""
    sprite, ground = Building(120, 132), 126

    def wings(layer):
        planks(layer, 12, 74, 96, 30)
        beam(layer, 10, 88, 100)
        bricks(layer, layer.rect(9, 102, 102, ground - 102).mask, 9, 102, 111, ground, seed=21)
        layer.fill(layer.rect(9, 102, 102, 1), "stone4").fill(layer.rect(12, 74, 96, 5), "wood0")

    def front(layer):
        planks(layer, 35, 62, 50, ground - 62, step=5)
        bricks(layer, layer.rect(33, 108, 54, ground - 108).mask, 33, 108, 87, ground, seed=8)
        for x in (33, 82):
            post(layer, x, 62, ground - 62)
        layer.fill(layer.rect(38, 64, 44, 3), "wood0")

    def gable(layer):
        layer.fill(layer.polygon([(60, 18), (90, 66), (30, 66)]), "wood2")
        layer.fill(layer.polygon([(60, 18), (54, 66), (30, 66)]), "wood3")
        for x in range(36, 88, 6):
            layer.line(x, 20, x, 65, "wood1", layer.pixels >= 0)
        beam(layer, 30, 62, 60, 5)

    def verge(layer):
        """The roof's front edge: its boards cross above the ridge."""
        for side, light, dark in ((1, "epic1", "epic0"), (-1, "epic2", "epic1")):
            layer.fill(layer.path([(60, 15), (60 + side * 35, 71)], 4.4), dark)
            layer.fill(layer.path([(60, 13), (60 + side * 35, 69)], 3), light)
        for side, tone in ((1, "gold1"), (-1, "gold2")):
            layer.fill(layer.path([(60 + side * 33, 72), (60 - side * 7, 5)], 1.5), tone)
        for side in (1, -1):
            layer.fill(layer.ball(60 + side * 7.5, 5, 2.4), "gold2").dot(59 + side * 7, 3, "gold3", 1, 2)

    def crest(layer):
        layer.fill(layer.ball(60, 47, 10), "gold1").fill(layer.ball(59.5, 46.5, 9.2), "gold2")
        layer.fill(layer.ball(60, 47, 7.4), "red1").fill(layer.ball(60, 47, 7.4).mask & (layer.X < 59), "red2")
        layer.rows(55, 42, ["g...g...g", "gg.ggg.gg", "ggggggggg", ".ggggggg.", ".ggggggg.", ".........", ".ggggggg."],
                   {"g": "gold3"})

    def gate(layer):
        arch = layer.rect(47, 94, 26, ground - 94).mask | layer.ball(60, 94, 13, 12).mask
        layer.fill(arch, "stone3").fill(arch & (layer.X > 61), "stone2")
        arch = layer.rect(50, 95, 20, ground - 95).mask | layer.ball(60, 95, 10, 10).mask
        layer.fill(arch, "wood2").fill(arch & (layer.X < 57), "wood3")
        for x in (54, 64):
            layer.line(x, 84, x, ground - 1, "wood1", arch)
        layer.line(59, 84, 59, ground - 1, "wood0", arch)
        for y in (98, 114):
            layer.line(50, y, 69, y, "gold1", arch)
            layer.line(50, y, 54, y, "gold2", arch)
        layer.dot(57, 107, "gold3", 1, 3).dot(61, 107, "gold3", 1, 3)

    def steps(layer):
        for k, tone in enumerate(("stone4", "stone3")):
            layer.fill(layer.rect(43 - 3 * k, ground - 3 + 3 * k, 34 + 6 * k, 3), tone)
            layer.fill(layer.rect(43 - 3 * k, ground - 1 + 3 * k, 34 + 6 * k, 1), "stone2")

    sprite.piece(wings, tidy=False)
    sloping_roof(sprite, "epic", ridge=(22, 98), eaves=(4, 116), top=38, bottom=78, seed=11)
    for part in (front, gable, verge, crest, gate, steps):
        sprite.piece(part, tidy=False)
    fist = ["g.g.g", "ggggg", ".ggg.", ".ggg."]
    banner(sprite, 15, 84, "red", fist, length=28)
    banner(sprite, 91, 84, "red", fist, length=28)
    sprite.lamps = [(42, 92), (78, 92)]
    sprite.eaves = [(6, 30, 79), (90, 114, 79)]
    sprite.ruin = (74, 4)
    return sprite


def storage(broken):
    """A storehouse with an open front, full to the roof."""
    sprite, ground = Building(88, 88), 82

    def shed(layer):
        planks(layer, 12, 40, 64, ground - 40)
        layer.fill(layer.rect(20, 46, 48, ground - 46), "wood0").fill(layer.rect(20, 46, 48, 5), "ink")
        bricks(layer, layer.rect(10, ground - 8, 11, 8).mask, 10, ground - 8, 21, ground, seed=2)
        bricks(layer, layer.rect(67, ground - 8, 11, 8).mask, 60, ground - 8, 78, ground, seed=3)

    def frame(layer):
        for x in (17, 66):
            post(layer, x, 42, ground - 42)
        beam(layer, 15, 44, 58, 5)

    def shelf(layer):
        beam(layer, 22, 60, 44, 3)
        for x, tone in ((27, "red2"), (34, "gold2"), (41, "leaf3")):  # bolts of cloth
            layer.fill(layer.ball(x, 57, 3.4), tone).dot(x - 1, 56, "paper", 2, 1)

    sprite.piece(shed, tidy=False)
    sprite.piece(shelf, tidy=False)
    sack(sprite, 57, 60, 5)
    sprite.piece(lambda layer: layer.paste(crate(), 38, 55), tidy=False)
    sprite.piece(frame, tidy=False)
    sloping_roof(sprite, "epic", ridge=(20, 68), eaves=(4, 84), top=12, bottom=44, seed=6)

    def hatch(layer):
        layer.fill(layer.polygon([(44, 14), (58, 36), (30, 36)]), "wood2")
        layer.fill(layer.polygon([(44, 14), (42, 36), (30, 36)]), "wood3")
        layer.fill(layer.rect(39, 24, 10, 10), "wood0").fill(layer.rect(40, 29, 8, 5), "gold1").dot(40, 29, "gold2", 6, 2)

    def verge(layer):
        layer.fill(layer.path([(28, 38), (44, 13), (60, 38)], 2.6), "gold1")
        layer.fill(layer.path([(27.6, 37), (43.6, 12)], 1.8), "gold2")

    sprite.piece(hatch, tidy=False)
    sprite.piece(verge, tidy=False)
    sprite.piece(lambda layer: layer.paste(barrel(), 1, ground - 27), tidy=False)
    sack(sprite, 28, ground + 1, 6)
    sack(sprite, 77, ground + 1, 7)
    sprite.lamps = [(69, 54)]
    sprite.eaves = [(6, 82, 45)]
    sprite.ruin = (44, 6)
    return sprite


def medical(broken):
    """A healers' camp: an open tent with a bed, a table of medicines, herbs hung up to dry."""
    sprite, ground = Building(100, 80), 74

    def tent(layer):
        roof = layer.polygon([(16, 12), (70, 12), (78, 46), (8, 46)])
        layer.fill(roof, "paper").fill(roof.mask & (layer.X > 58 + (layer.Y - 12) * .12), "earth3")
        for left, right, end in ((20, 25, 13), (61, 66, 67)):
            stripe = layer.polygon([(left, 12), (right, 12), (end + 7, 46), (end, 46)])
            layer.fill(stripe, "epic2" if left < 40 else "epic1")
        layer.fill(roof.mask & (layer.Y > 40), "earth3")
        layer.fill(layer.rect(14, 46, 58, ground - 46), "earth2").fill(layer.rect(14, 46, 58, 6), "earth1")

    def inside(layer):
        layer.fill(layer.polygon([(24, 48), (62, 48), (66, ground), (20, ground)]), "wood0")
        layer.fill(layer.polygon([(28, 48), (58, 48), (60, 56), (26, 56)]), "ink")

    def bed(layer):
        layer.fill(layer.rect(27, 60, 32, 7), "red2").fill(layer.rect(27, 65, 32, 3), "red1")
        layer.fill(layer.ball(32, 60, 5, 3.4, power=2.6), "paper").fill(layer.rect(37, 60, 3, 7), "paper")
        layer.fill(layer.rect(26, 68, 34, 2), "wood3").dot(27, 70, "wood2", 2, 4).dot(57, 70, "wood2", 2, 4)

    def flaps(layer):
        for points, tone in (([(12, 46), (27, 46), (23, 58), (17, ground), (11, ground)], "paper"),
                             ([(74, 46), (59, 46), (63, 58), (69, ground), (75, ground)], "earth3")):
            layer.fill(layer.polygon(points), tone)
        layer.line(17, 57, 23, 57, "red2").line(63, 57, 69, 57, "red1")

    def valance(layer):
        for k, x in enumerate(range(8, 78, 7)):
            area = layer.rect(x, 43, 7, 4).mask | layer.ball(x + 3.5, 47, 3.5, 3).mask
            layer.fill(area, ("epic2" if x < 50 else "epic1") if k % 2 == 0 else ("paper" if x < 50 else "earth3"))
        layer.fill(layer.rect(8, 42, 70, 2), "epic1")

    def sign(layer):
        layer.fill(layer.ball(42, 28, 10), "earth2").fill(layer.ball(41.4, 27.4, 9.4), "paper")
        cross = layer.rect(39.4, 21, 5, 14).mask | layer.rect(35, 25.6, 14, 5).mask
        layer.fill(cross, "leaf3").fill(cross & (layer.Y < 29) & (layer.X < 44), "heal")

    def pole(layer):
        beam(layer, 13, 9, 60, 4)
        layer.fill(layer.ball(13, 11, 2.6), "gold2").fill(layer.ball(73, 11, 2.6), "gold1")

    def table(layer):
        layer.fill(layer.rect(74, 62, 24, 4), "wood4").fill(layer.rect(74, 65, 24, 2), "wood2")
        layer.fill(layer.rect(76, 67, 3, 8), "wood3").fill(layer.rect(93, 67, 3, 8), "wood2")

    def bottle(x, tone, light):
        def draw(layer):
            layer.fill(layer.ball(x, 58, 3.2, 3.4), tone).dot(x - 2, 56, light, 1, 3).dot(x - 1, 53, "wood4", 2, 2)
        return draw

    for part in (tent, inside, bed, flaps, valance, sign, pole, table, bottle(79, "red2", "red3"),
                 bottle(86, "leaf3", "heal"), bottle(93, "blue2", "water3")):
        sprite.piece(part, tidy=False)
    sprite.lamps = [(5, 54)]
    sprite.piece(lambda layer: post(layer, 3, 50, ground - 50, 4), tidy=False)
    sprite.eaves = [(8, 78, 50)]
    sprite.ruin = (46, 3)
    return sprite


HERBS = {  # low plants, as they stand in a row
    "tall": ["....l....", ".l..g..l.", ".gl.g.lg.", "..gggggl.", "l.dgggd.l", "gg.dgd.gg", ".dggggGd.", "..dddd..."],
    "bloom": ["..rr..rr.", ".rRRrrRRr", ".rrr.rrr.", "rr.dgd.rr", "RRrgggrRR", ".dlgggld.", ".dgggggd.", "..ddddd.."],
    "leafy": ["...lll...", ".llggGll.", ".lgglgggl", "lggllggGd", "lgglggggd", "dggggggGd", ".dggGgdd.", "..ddddd.."],
}


def garden(broken):
    """Three beds that lie on the ground, with boards round them and trodden paths between."""
    sprite, rng = Building(100, 70, lies_flat=True), np.random.default_rng(4)
    key = {"l": "blade", "g": "grass1", "G": "leaf3", "d": "leaf2", "r": "epic2", "R": "gold3"}
    sprite.fill(sprite.ball(50, 35, 49, 34, power=9), "earth2")
    for _ in range(26):
        x, y = rng.integers(6, 92), rng.integers(5, 64)
        sprite.dot(x, y, ("earth3", "earth1")[rng.integers(2)], rng.integers(2, 5))
    for top, herb in ((4, "tall"), (26, "bloom"), (48, "leafy")):
        left, width, height = 5, 90, 18
        sprite.fill(sprite.rect(left, top, width, height), "wood1")
        sprite.fill(sprite.rect(left, top, width, 2), "wood4").fill(sprite.rect(left, top + height - 4, width, 3), "wood3")
        sprite.fill(sprite.rect(left, top + height - 4, width, 1), "wood4")
        sprite.fill(sprite.rect(left, top, 2, height - 1), "wood4")
        sprite.fill(sprite.rect(left + width - 2, top, 2, height - 1), "wood2")
        soil = sprite.rect(left + 2, top + 3, width - 4, height - 7).mask
        sprite.fill(soil, "wood2").fill(soil & (sprite.Y < top + 5), "wood1")
        for k in range(8):
            x, y = left + 4 + k * 10 + k // 2, top + 3 + k % 2
            sprite.dot(x + 1, y + 8, "wood1", 8)
            if broken and rng.random() < .75:
                sprite.dot(x + 1, y + 5, "wood1", 6, 2).dot(x + 2, y + 4, "wood3", 3)
                sprite.line(x, y + 6, x + 6, y + 3 + rng.integers(3), "dry1")
            else:
                sprite.rows(x, y, HERBS[herb], key)
    if broken:  # trampled, and the boards torn out
        for _ in range(5):
            x, y = rng.integers(12, 74), rng.integers(8, 54)
            sprite.fill(sprite.ball(x + 6, y + 4, 11, 5), "earth1").fill(sprite.ball(x + 5, y + 3, 8, 3), "earth2")
        for x, y, dx, dy in ((14, 20, 20, 8), (52, 42, 22, -7), (66, 16, 17, 6), (30, 60, 15, -5)):
            sprite.piece(lambda layer: layer.shade(layer.limb(x, y, 1.9, x + dx, y + dy, 1.9), "wood"), "wood0")
    return sprite


def ballista(broken):
    """A great crossbow on a timber frame; it is aimed away from whoever looks at it."""
    sprite, ground = Building(64, 62), 56

    def base(layer):
        platform(layer, 45, width=25, depth=8, foot=9.6, seed=4)

    def legs(layer):
        for x in (16, 48):
            layer.shade(layer.limb(32, 30, 2.4, x, 47, 2.8), "wood", low=2)
        layer.shade(layer.limb(32, 32, 3.2, 32, 48, 3.4), "wood", low=2)

    def stock(layer):
        layer.fill(layer.polygon([(28, 12), (36, 12), (38, 44), (26, 44)]), "wood2")
        layer.fill(layer.polygon([(28, 12), (31, 12), (30, 44), (26, 44)]), "wood4")
        layer.fill(layer.polygon([(31, 12), (33.4, 12), (34, 44), (30, 44)]), "wood1")
        layer.fill(layer.rect(25, 40, 14, 4), "gold1").fill(layer.rect(25, 40, 8, 4), "gold2")

    def bow(layer):
        for side in (-1, 1):
            layer.shade(layer.path([(32, 17), (32 + side * 13, 17), (32 + side * 22, 22), (32 + side * 27, 29)],
                                   [3.2, 2.8, 2.2, 1.4]), "red", low=2, high=3)
            layer.fill(layer.ball(32 + side * 13, 17, 3).mask & (abs(layer.X - 32 - side * 13) < 1.6), "gold2")
        layer.fill(layer.rect(27, 13, 10, 8), "gold1").fill(layer.rect(27, 13, 6, 8), "gold2").dot(28, 14, "gold3", 3, 2)

    def string(layer):
        for side in (-1, 1):
            layer.line(32 + side * 26, 29, 32 + side, 37, "paper")

    def bolt(layer):
        layer.fill(layer.rect(31, 8, 2.6, 28), "wood4").fill(layer.rect(33, 8, 1, 28), "wood2")
        layer.fill(layer.polygon([(32, 1), (36.4, 10), (27.6, 10)]), "stone3")
        layer.fill(layer.polygon([(32, 1), (32, 10), (27.6, 10)]), "stone4")

    def snapped(layer):
        layer.shade(layer.path([(36, 40), (48, 36), (57, 41)], [3, 2.6, 1.4]), "red", low=2, high=3)
        layer.shade(layer.path([(20, 45), (11, 40), (4, 47)], [3, 2.4, 1.4]), "red", low=2, high=3)
        layer.fill(layer.rect(35, 37, 5, 6), "gold2")

    def fallen(layer):
        layer.fill(layer.polygon([(14, 30), (20, 27), (45, 46), (40, 51)]), "wood2")
        layer.fill(layer.polygon([(14, 30), (20, 27), (22, 29), (16, 32)]), "earth3")
        layer.fill(layer.polygon([(18, 28), (21, 28), (45, 46), (43, 47)]), "wood4")

    def string_end(layer):
        layer.line(57, 42, 52, 50, "paper").line(52, 50, 47, 49, "paper")

    for part in (base, snapped, fallen, string_end) if broken else (base, legs, stock, string, bow, bolt):
        sprite.piece(part, tidy=False)
    if broken:
        rubble(sprite, 8, 56, ground, seed=5, count=7)
    return sprite


def cannon(broken):
    """A short, thick gun on a wheeled bed."""
    sprite, ground = Building(64, 56), 50

    def base(layer):
        platform(layer, 40, width=26, depth=7.6, foot=9, seed=6)

    def bed(layer):
        layer.fill(layer.polygon([(16, 30), (46, 26), (52, 40), (14, 42)]), "wood2")
        layer.fill(layer.polygon([(16, 30), (46, 26), (47, 29), (16, 33)]), "wood4")
        layer.line(15, 37, 50, 35, "wood1")

    def barrel_of_gun(layer, tail=(43, 29), mouth=(15, 13)):
        (x, y), (mx, my) = tail, mouth
        cuts = (-.3, .1, .6, .9)
        layer.shade(layer.limb(x, y, 10, mx, my, 7.4), "steel", cuts=cuts, low=0, high=3)
        layer.shade(layer.ball(x + (x - mx) * .3, y + (y - my) * .3, 3), "gold", low=2)
        for share, radius in ((.12, 9.8), (.56, 9)):
            at = (x + (mx - x) * share, y + (my - y) * share)
            along = ((layer.X - at[0]) * (mx - x) + (layer.Y - at[1]) * (my - y)) / math.hypot(mx - x, my - y)
            band = layer.ball(*at, radius + .6).mask & (abs(along) < 1.7) & (layer.pixels >= 0)
            layer.fill(band, "gold1").fill(band & (layer.Y < at[1] - 1), "gold2")

    def mouth(layer, x=13.6, y=12.2):
        layer.fill(layer.ball(x, y, 8.6, 7, turn=-1), "stone3").fill(layer.ball(x - .8, y - .8, 8, 6.2, turn=-1), "stone4")
        layer.fill(layer.ball(x - .8, y - .6, 5.6, 4.2, turn=-1), "ink")

    sprite.piece(base, tidy=False)
    if broken:
        wheel(sprite, 50, 37, 7)
        sprite.piece(lambda layer: barrel_of_gun(layer, (40, 37), (19, 42)), tidy=False)
        sprite.piece(lambda layer: mouth(layer, 17, 42), tidy=False)
        sprite.piece(lambda layer: layer.shade(layer.limb(27, 25, 2.4, 45, 33, 2.4), "wood"))
        rubble(sprite, 8, 58, ground, seed=9, count=7)
        return sprite
    wheel(sprite, 48, 34, 8)
    for part in (bed, barrel_of_gun, mouth):
        sprite.piece(part, tidy=False)
    wheel(sprite, 27, 38, 9)
    for x, y in ((47, 45), (55, 45), (51, 40)):  # balls at hand
        sprite.piece(lambda layer: layer.shade(layer.ball(x, y, 4.2), "steel", low=0, high=3))
    return sprite


BUILDINGS = (main, storage, medical, garden, ballista, cannon)
