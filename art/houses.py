"""The houses and stalls where people of the village work. The pivot is the middle of the front, on the ground.

Each is drawn from the back to the front in pieces; a piece gets an ink line where it covers another. They are drawn on a
House, whose units are one and a half pixels.
"""
import math

import numpy as np

from decorations import FLAMES, STRAW, bricks
from pixels import Frame, Sprite, ramp

SLATE = ["ink", "stone0", "stone1", "stone2", "stone3", "stone4"]
THATCH = ["wood1", "gold0", "gold1", "wood4", "gold3", "paper"]
GLOWING = ["ink", "wood0", "red0", "red1", "red2", "red3"]
ARMS = ["..g..", ".ggg.", "ggggg", ".g.g."]
CROSSED = ["g...g", ".g.g.", "..g..", ".g.g.", "g...g"]
UNIT = 1.5


class House(Sprite):
    """A sprite whose units are larger than a pixel. What is one unit thin stays one pixel thin everywhere, and signs
    keep their size."""

    def __init__(self, width, height):
        super().__init__(round(width * UNIT), round(height * UNIT))
        self.X, self.Y = self.X / UNIT, self.Y / UNIT

    def in_pixels(self, *places):
        return [math.floor(place * UNIT + .5) for place in places]

    def rect(self, x, y, width, height, normal=(0, 0, 1)):
        left, top = self.in_pixels(x, y)
        wide, high = (max(1, math.floor(size * UNIT)) for size in (width, height))
        return super().rect(left / UNIT, top / UNIT, wide / UNIT, high / UNIT, normal)

    def dot(self, x, y, tone, width=1, height=1):
        return self.fill(self.rect(int(x), int(y), width, height), tone)

    def line(self, x0, y0, x1, y1, tone, only=None):
        return super().line(*self.in_pixels(x0, y0, x1, y1), tone, only)

    def rows(self, x, y, rows, key):
        spare = (UNIT - 1) / 2
        return super().rows(round(x * UNIT + len(rows[0]) * spare), round(y * UNIT + len(rows) * spare), rows, key)

    def layer(self):
        return House(self.width / UNIT, self.height / UNIT)


def frames():
    for draw in (hall, shop, smithy, market, stable, clan):
        sprite = draw()
        yield Frame("house/" + draw.__name__, sprite, (sprite.width / 2, sprite.height - 6 * UNIT))
    for n in range(4):
        yield Frame(f"fx/banner_hall/{n}", waving(n, House, "blue", ARMS, 24), (4, 4))
        yield Frame(f"fx/banner_clan/{n}", waving(n, House, "red", CROSSED, 30), (4, 4))
        yield Frame(f"fx/banner_gate/{n}", waving(n, Sprite, "blue", ARMS, 28), (3, 3))
        yield Frame(f"fx/forge/{n}", flames(n), (24, 30))


# ---- parts that houses share

def shingles(sprite, roof, colours, left, top, right, bottom, seed=1, height=5, width=6):
    """A roof: light is sampled once for each shingle, whose size is in pixels."""
    rng, tones = np.random.default_rng(seed), ramp(colours)
    (left, top, right, bottom), (Y, X) = sprite.in_pixels(left, top, right, bottom), sprite.middles()
    for row in range(int((bottom - top) / height) + 1):
        y = top + row * height
        for column in range(-1, int((right - left) / width) + 2):
            x = left + column * width + (row % 2) * width / 2
            tone = 3 if (x - left) / (right - left) < .30 else 2
            tone += int(rng.random() < .10 and tone < 3) - int(rng.random() < .13)
            if row == 0:
                tone = min(4, tone + 1)
            shingle = roof & (X >= x) & (X < x + width) & (Y >= y) & (Y < y + height)
            gap = (Y >= y + height - 1) | ((X >= x + width - 1) & (Y >= y + height - 3))
            sprite.fill(shingle, tones[tone]).fill(shingle & gap, tones[max(1, tone - 1)])


def sloping_roof(sprite, colours, ridge, eaves, top, bottom, seed=3):
    """A roof between the ridge (left, right) and the eaves (left, right), with its ridge beam."""

    def slope(layer):
        roof = layer.polygon([(ridge[0], top), (ridge[1], top), (eaves[1], bottom), (eaves[0], bottom)]).mask
        shingles(layer, roof, colours, eaves[0], top, eaves[1], bottom, seed)
        edge = roof & (layer.Y > bottom - 2.5)
        layer.fill(edge, "wood2").fill(edge & (layer.X < (eaves[0] + eaves[1]) / 2), "wood3")

    def beam(layer):
        width = ridge[1] - ridge[0] + 4
        layer.fill(layer.rect(ridge[0] - 2, top - 3, width, 5), "wood3")
        layer.fill(layer.rect(ridge[0] - 2, top - 3, width, 1), "wood4")
        layer.fill(layer.rect(ridge[1] - 16, top - 1, 18, 3), "wood2")

    sprite.piece(slope, tidy=False)
    sprite.piece(beam, tidy=False)


def timbered_wall(sprite, left, right, top, ground, posts, plaster=("earth3", "earth2", "earth1")):
    """Plaster between beams on a foot of stone; the eaves shade it."""

    def wall(layer):
        width, light, shade, dark = right - left, *plaster
        area = layer.rect(left, top, width, ground - top)
        layer.fill(area, light).fill(area.mask & (layer.X > left + width * .62), shade)
        layer.fill(area.mask & (layer.Y < top + 8), dark)
        for x in posts:
            layer.fill(layer.rect(x, top, 5, ground - top), "wood2")
            layer.fill(layer.rect(x, top + 4, 1, ground - top - 4), "wood3")
        middle = (top + ground) // 2 - 4
        layer.fill(layer.rect(left, middle, width, 4), "wood2").fill(layer.rect(left, middle, width, 1), "wood3")
        bricks(layer, layer.rect(left - 2, ground - 13, width + 4, 13).mask, left - 2, ground - 13, right + 2, ground,
               seed=2)

    sprite.piece(wall, tidy=False)


def door(sprite, x, ground, width=18, height=35):
    def leaf(layer):
        left, right, top = x - width / 2, x + width / 2, ground - height
        shape = layer.polygon([(left, ground), (left, top + 7), (left + 3, top + 2), (x, top), (right - 3, top + 2),
                               (right, top + 7), (right, ground)])
        layer.fill(shape, "wood2").fill(shape.mask & (layer.X < left + 3), "wood3")
        for plank in range(int(left) + 4, int(right), 5):
            layer.line(plank, top, plank, ground - 1, "wood1", shape.mask)
        for y in (top + 11, ground - 10):
            layer.fill(layer.rect(left, y, width, 2), "stone1")
        layer.dot(right - 4, ground - 16, "gold2", 2, 3)

    def step(layer):
        layer.fill(layer.rect(x - width / 2 - 4, ground - 3, width + 8, 4), "stone3")
        layer.fill(layer.rect(x - width / 2 - 4, ground, width + 8, 1), "stone2")

    sprite.piece(leaf, tidy=False)
    sprite.piece(step, tidy=False)


def window(sprite, x, y, flowers=True):
    """A lit window, with a box of flowers below."""

    def pane(layer):
        layer.fill(layer.rect(x, y, 11, 11), "wood1").fill(layer.rect(x + 1, y + 1, 9, 9), "gold2")
        layer.fill(layer.rect(x + 1, y + 1, 9, 3), "gold3").line(x + 5, y + 1, x + 5, y + 9, "wood1")
        layer.line(x + 1, y + 5, x + 9, y + 5, "wood1")

    def box(layer):
        layer.fill(layer.rect(x - 1, y + 12, 13, 4), "wood3")
        for k, tone in enumerate(("leaf3", "red2", "leaf3", "gold2")):
            layer.fill(layer.ball(x + 1.5 + k * 3, y + 11.5, 2, 1.8), tone)

    sprite.piece(pane, tidy=False)
    if flowers:
        sprite.piece(box, tidy=False)


def chimney(sprite, x, top, bottom):
    def stack(layer):
        bricks(layer, layer.rect(x, top, 12, bottom - top).mask, x, top, x + 12, bottom, seed=5)
        layer.fill(layer.rect(x - 2, top - 2, 16, 5), "stone3").fill(layer.rect(x - 2, top - 2, 6, 5), "stone4")

    sprite.piece(stack, tidy=False)


def banner(sprite, x, y, colours, sign, length=24):
    def cloth(layer):
        tones = ramp(colours)
        layer.fill(layer.polygon([(x, y), (x + 14, y), (x + 14, y + length), (x + 7, y + length - 5), (x, y + length)]),
                   tones[2])
        layer.fill(layer.polygon([(x, y), (x + 4, y), (x + 4, y + length - 3), (x, y + length)]), tones[3])
        layer.fill(layer.rect(x - 2, y - 2, 18, 3), "gold2").rows(x + 4, y + 6, sign, {"g": "gold3"})

    sprite.piece(cloth, tidy=False)


def waving(n, size, colours, sign, length):
    """A banner that hangs apart from its house: its lower rows swing."""
    still = size(20, length + 6)
    banner(still, 3, 3, colours, sign, length)
    still.outline("ink")
    sprite = Sprite(still.width, still.height)
    for y, row in enumerate(still.pixels):
        share = y / still.height
        sprite.pixels[y] = np.roll(row, round(1.7 * share * math.sin((y / 26 - n / 4) * 2 * math.pi)))
    return sprite


def hanging_sign(sprite, x, y, picture, colours):
    """A board on an iron arm that shows what is made here."""

    def board(layer):
        layer.fill(layer.rect(x - 3, y, 22, 2), "stone1").dot(x + 2, y + 2, "stone2", 1, 2)
        layer.dot(x + 13, y + 2, "stone2", 1, 2)
        layer.fill(layer.rect(x, y + 4, 16, 14), "wood3").fill(layer.rect(x, y + 4, 16, 1), "wood4")
        layer.fill(layer.rect(x, y + 17, 16, 1), "wood2")
        layer.rows(x + 3, y + 6, picture, colours)

    sprite.piece(board, tidy=False)


def awning(sprite, left, right, top, height, colours, light="paper"):
    """Striped cloth with a scalloped edge."""

    def cloth(layer):
        tones, stripe = ramp(colours), 8
        for k, x in enumerate(range(left, right, stripe)):
            end = min(x + stripe, right)
            area = layer.rect(x, top, end - x, height).mask | layer.ball((x + end) / 2, top + height, (end - x) / 2,
                                                                         3.6).mask
            layer.fill(area, tones[3] if k % 2 else light)
            layer.fill(area & (layer.Y > top + height - 4), tones[2] if k % 2 else "earth3")
        layer.fill(layer.rect(left, top, right - left, 2), tones[2])

    sprite.piece(cloth, tidy=False)


# ---- the houses

def hall(size=House):
    """The village hall: red roof, a gable over the door. On a plain Sprite it is a small one."""
    sprite, ground = size(112, 116), 110
    timbered_wall(sprite, 16, 96, 58, ground, posts=(16, 38, 70, 91))
    chimney(sprite, 78, 10, 36)
    sloping_roof(sprite, "red", ridge=(24, 88), eaves=(6, 106), top=18, bottom=64)

    def gable(layer):
        layer.fill(layer.polygon([(56, 34), (74, 60), (38, 60)]), "earth3")
        layer.fill(layer.polygon([(56, 34), (74, 60), (60, 60)]), "earth2")
        layer.fill(layer.ball(56, 52, 4.4), "wood1").fill(layer.ball(56, 52, 3.1), "gold2")
        layer.line(56, 49, 56, 55, "wood1").line(53, 52, 59, 52, "wood1")

    def bargeboard(layer):
        layer.fill(layer.path([(36, 62), (56, 33), (76, 62)], 2.3), "wood3")
        layer.fill(layer.path([(57, 34), (76, 62)], 2.3), "wood2")

    sprite.piece(gable, tidy=False)
    sprite.piece(bargeboard, tidy=False)
    door(sprite, 56, ground)
    window(sprite, 24, 69)
    window(sprite, 78, 69)
    return sprite.outline("ink")


def shop():
    """A tall, narrow shop: blue roof, striped awning, a sign with a potion."""
    sprite, ground = House(96, 122), 116
    timbered_wall(sprite, 18, 78, 52, ground, posts=(18, 73), plaster=("paper", "earth3", "earth2"))
    sloping_roof(sprite, "blue", ridge=(26, 70), eaves=(8, 88), top=14, bottom=58, seed=5)

    def dormer(layer):
        layer.fill(layer.rect(40, 32, 17, 18), "earth3").fill(layer.rect(43, 36, 11, 11), "wood1")
        layer.fill(layer.rect(44, 37, 9, 9), "gold2")
        layer.fill(layer.rect(44, 37, 9, 3), "gold3").line(48, 37, 48, 45, "wood1").line(44, 41, 52, 41, "wood1")

    def dormer_roof(layer):
        layer.fill(layer.path([(36, 35), (48.5, 25), (61, 35)], 2.6), "blue2")
        layer.fill(layer.path([(49, 25), (61, 35)], 2.6), "blue1")

    sprite.piece(dormer, tidy=False)
    sprite.piece(dormer_roof, tidy=False)

    def show_window(layer):
        layer.fill(layer.rect(24, 76, 26, 22), "wood1").fill(layer.rect(26, 78, 22, 18), "gold2")
        layer.fill(layer.rect(26, 78, 22, 6), "gold3")
        for x, tone in ((29, "red"), (36, "blue"), (43, "epic")):
            tones = ramp(tone)
            layer.fill(layer.ball(x, 92, 2.8, 3), tones[2]).dot(x - 1, 87, tones[3], 2, 3).dot(x - 2, 91, tones[3])
        layer.fill(layer.rect(23, 96, 28, 3), "wood3").fill(layer.rect(23, 96, 28, 1), "wood4")

    sprite.piece(show_window, tidy=False)
    door(sprite, 64, ground, width=15, height=34)
    awning(sprite, 16, 80, 62, 10, "red")
    hanging_sign(sprite, 76, 66, ["...ww...", "...ww...", "..wrrw..", ".wrrrrw.", ".wrRrrw.", "..wwww.."],
                 {"w": "stone4", "r": "red1", "R": "red3"})
    return sprite.outline("ink")


def smithy():
    """Stone walls, a slate roof, a glowing forge under the open front, an anvil before it."""
    sprite, ground = House(118, 108), 102

    def walls(layer):
        bricks(layer, layer.rect(14, 50, 88, ground - 50).mask, 14, 50, 102, ground, seed=9)
        layer.fill(layer.rect(14, 50, 88, 6).mask & (layer.pixels >= 0), "stone1")

    def forge(layer):
        layer.fill(layer.rect(22, 62, 48, ground - 62), "night").fill(layer.rect(22, 62, 48, 5), "ink")
        for x, y, rx, ry, tone in ((46, 84, 16, 13, "red0"), (46, 86, 12, 10, "red1")):  # the glow on the back wall
            layer.fill(layer.ball(x, y, rx, ry), tone)

    def hearth(layer):
        bricks(layer, layer.rect(32, 88, 28, ground - 88).mask, 32, 88, 60, ground, seed=4, colours=GLOWING)
        layer.fill(layer.rect(30, 86, 32, 3), "stone2")

    def posts(layer):
        for x in (19, 68):
            layer.fill(layer.rect(x, 58, 5, ground - 58), "wood2").fill(layer.rect(x, 58, 1, ground - 58), "wood3")
        layer.fill(layer.rect(16, 57, 60, 5), "wood3").fill(layer.rect(16, 57, 60, 1), "wood4")
        layer.fill(layer.rect(16, 61, 60, 1), "wood2")

    def anvil(layer):
        layer.fill(layer.rect(80, 93, 14, 10), "wood2").fill(layer.rect(80, 93, 4, 10), "wood3")
        layer.fill(layer.polygon([(72, 84), (98, 84), (98, 88), (92, 90), (92, 94), (82, 94), (82, 90), (78, 88)]),
                   "stone1")
        layer.fill(layer.rect(73, 84, 25, 2), "stone3").dot(74, 84, "stone4", 12)

    for part in (walls, forge, hearth, posts):
        sprite.piece(part, tidy=False)
    chimney(sprite, 82, 8, 40)
    sloping_roof(sprite, SLATE, ridge=(24, 92), eaves=(6, 110), top=18, bottom=56, seed=7)
    sprite.piece(anvil, tidy=False)
    hanging_sign(sprite, 84, 60, ["..ssss..", "..ssssS.", "..ssssS.", "....w...", "....w...", "....w..."],
                 {"s": "stone3", "S": "stone1", "w": "wood1"})
    return sprite.outline("ink")


def flames(n):
    """The forge's fire; the middle of its foot is the pivot."""
    sprite = House(32, 22)
    (lx, ly), (mx, my), (rx, ry) = FLAMES[n]
    for shape, tone in (([(4, 20), (6 + lx, 12 + ly), (10, 15), (15 + mx, 4 + my), (20, 13), (24 + rx, 9 + ry), (28, 20)], "red2"),
                        ([(8, 20), (10 + lx, 15), (15 + mx, 9 + my), (19, 16), (24, 20)], "gold2"),
                        ([(12, 20), (15 + mx, 14), (19, 20)], "gold3")):
        sprite.fill(sprite.polygon(shape), tone)
    return sprite


def market():
    """A stall: fruit and bread under a striped roof."""
    sprite, ground = House(92, 82), 76
    for x in (11, 77):
        sprite.fill(sprite.rect(x, 24, 4, ground - 24), "wood2").fill(sprite.rect(x, 24, 1, ground - 24), "wood3")

    def back(layer):
        layer.fill(layer.rect(15, 30, 62, 26), "wood1")
        for x in range(24, 77, 9):
            layer.line(x, 30, x, 55, "wood0")
        for x, tone in ((22, "red"), (32, "gold"), (58, "blue"), (68, "leaf")):  # jars on a shelf
            layer.shade(layer.ball(x, 42, 3.6, 4), tone, low=2).fill(layer.rect(x - 2, 37, 4, 2), "earth3")
        layer.fill(layer.rect(15, 46, 62, 2), "wood3")

    def counter(layer):
        layer.fill(layer.rect(7, 56, 78, 20), "wood3").fill(layer.rect(62, 56, 23, 20), "wood2")
        for x in range(16, 85, 10):
            layer.line(x, 58, x, 75, "wood1")
        layer.fill(layer.rect(5, 54, 82, 4), "wood4").fill(layer.rect(5, 57, 82, 1), "wood2")

    def goods(layer):
        for left, colours, size in ((10, "red", 3.4), (36, "gold", 3.6), (62, "heal", 3.4)):
            for row, count in ((0, 4), (1, 3)):
                for k in range(count):
                    layer.shade(layer.ball(left + 3 + k * 5.6 + row * 2.8, 52 - row * 4.4, size), colours,
                                line=ramp(colours)[1], low=2)
            layer.fill(layer.rect(left - 1, 51, 23, 6), "wood2").fill(layer.rect(left - 1, 51, 23, 1), "wood4")
            layer.line(left - 1, 54, left + 21, 54, "wood1")

    for part in (back, counter, goods):
        sprite.piece(part, tidy=False)
    awning(sprite, 4, 88, 10, 20, "leaf")
    sprite.piece(lambda layer: layer.fill(layer.rect(2, 7, 88, 4), "wood3").fill(layer.rect(2, 7, 88, 1), "wood4"),
                 tidy=False)
    return sprite.outline("ink")


def stable():
    """A long shed with a thatched roof; a horse looks out."""
    sprite, ground = House(128, 104), 98

    def walls(layer):
        layer.fill(layer.rect(14, 48, 100, ground - 48), "wood2")
        for x in range(14, 114, 7):
            layer.line(x, 48, x, ground - 1, "wood1").line(x + 1, 48, x + 1, ground - 1, "wood3")
        layer.fill(layer.rect(14, 48, 100, 6), "wood1")

    def boxes(layer):
        for x in (22, 74):
            layer.fill(layer.rect(x, 58, 32, ground - 58), "night")
            layer.fill(layer.rect(x, ground - 4, 32, 4), "gold1")

    def horse(layer):
        layer.shade(layer.path([(44, 86), (42, 76), (36, 68)], [8, 7, 6]), "wood", low=2)
        layer.shade(layer.limb(36, 68, 6, 29, 74, 4.4), "wood", line="wood0", low=2)
        layer.fill(layer.ball(27.5, 75, 3.4, 3), "wood4")
        layer.fill(layer.polygon([(36, 63), (38, 57), (41, 64)]), "wood3")
        layer.fill(layer.path([(40, 62), (46, 72), (49, 86)], [2.4, 3, 3]), "wood0")
        layer.dot(33, 67, "ink", 2, 3).dot(33, 67, "paper").dot(26, 74, "wood1")

    def gates(layer):
        for x in (22, 74):
            layer.fill(layer.rect(x, 80, 32, ground - 80), "wood3").fill(layer.rect(x, 80, 32, 2), "wood4")
            for thick, tone in ((0, "wood1"), (1, "wood2"), (2, "wood2")):
                layer.line(x + 1, 95 - thick, x + 30, 84 - thick, tone)
            layer.fill(layer.rect(x, 80, 3, ground - 80), "wood2").fill(layer.rect(x + 29, 80, 3, ground - 80), "wood2")
            layer.fill(layer.rect(x, ground - 3, 32, 3), "wood2")

    def bales(layer):
        layer.shade(layer.ball(90, 76, 12, 8, power=3), **STRAW)
        layer.line(86, 69, 86, 83, "gold0").line(95, 69, 95, 83, "gold0")

    for part in (walls, boxes, horse, bales, gates):
        sprite.piece(part, tidy=False)
    sloping_roof(sprite, THATCH, ridge=(24, 104), eaves=(4, 124), top=14, bottom=54, seed=4)

    def horseshoe(layer):
        layer.fill(layer.ball(64, 62, 6), "gold2").fill(layer.ball(64, 62.6, 3), "wood1")
        layer.fill(layer.rect(62, 63, 4, 6), "wood1")
        layer.dot(60, 58, "gold3", 3)

    sprite.piece(horseshoe, tidy=False)
    return sprite.outline("ink")


def clan():
    """The clans' keep: a stone tower between two walls, on which banners hang."""
    sprite, ground = House(108, 128), 122

    def wall(layer):
        bricks(layer, layer.rect(10, 66, 88, ground - 66).mask, 10, 66, 98, ground, seed=12)
        for x in range(10, 98, 13):
            layer.fill(layer.rect(x, 58, 8, 9), "stone3" if x < 60 else "stone2")
            layer.fill(layer.rect(x, 58, 8, 2), "stone4" if x < 60 else "stone3")
        layer.fill(layer.rect(8, 66, 92, 3), "stone3").fill(layer.rect(8, 69, 92, 1), "stone1")

    def tower(layer):
        bricks(layer, layer.rect(34, 36, 40, ground - 36).mask, 34, 36, 74, ground, seed=13)
        layer.fill(layer.rect(34, 36, 40, 5), "stone1")
        for x in (42, 61):
            layer.fill(layer.rect(x, 56, 6, 12), "wood0").fill(layer.rect(x + 1, 57, 4, 10), "gold2")
            layer.fill(layer.rect(x + 1, 57, 4, 3), "gold3")

    def spire(layer):
        roof = layer.polygon([(54, 3), (80, 40), (28, 40)]).mask
        shingles(layer, roof, "epic", 28, 3, 80, 40, seed=8)
        layer.fill(roof & (layer.Y > 37.5), "gold1").fill(roof & (layer.Y > 37.5) & (layer.X < 56), "gold2")

    def gate(layer):
        arch = layer.rect(44, 94, 20, ground - 94).mask | layer.ball(54, 94, 10).mask
        layer.fill(arch, "wood1")
        for x in (48, 53, 58):
            layer.line(x, 84, x, ground - 1, "wood0", arch)
        for y in (92, 100, 108, 116):
            layer.line(44, y, 63, y, "stone2", arch)

    for part in (wall, tower, spire, gate):
        sprite.piece(part, tidy=False)
    return sprite.outline("ink")
