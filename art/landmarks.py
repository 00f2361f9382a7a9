"""What is seen from afar and stands only once in its region, and the village's gate and fountain. The pivot of each is the
middle of its foot; what moves on them is drawn apart, as `fx/…`."""
import math

from decorations import bricks, standing_stone
from houses import shingles
from nature import crowned, foliage, rock
from pixels import Frame, Sprite, grow


def frames():
    for draw, foot in ((gate, 4), (fountain, 12), (windmill, 5), (ruin, 6), (dolmen, 8), (old_tree, 9), (beacon, 5),
                       (bones, 10)):
        sprite = draw()
        yield Frame("decor/" + draw.__name__, sprite, (sprite.width / 2, sprite.height - foot))
    for n in range(3):
        yield Frame(f"fx/fountain/{n}", spray(n), (24, 40))
    for n in range(4):
        yield Frame(f"fx/sails/{n}", sails(n))


# ---- the village

def gate():
    """Two towers with a beam between them, under which the road leads."""
    sprite, ground = Sprite(156, 116), 112

    def doors(layer):  # they stand open
        for left, right in ((36, 47), (109, 120)):
            layer.fill(layer.rect(left, 60, right - left, ground - 62), "wood2")
            for x in range(left + 3, right, 4):
                layer.line(x, 60, x, ground - 3, "wood1")
            for y in (66, 98):
                layer.fill(layer.rect(left, y, right - left, 2), "stone1")

    def beam(layer):
        layer.fill(layer.rect(30, 44, 96, 10), "wood3").fill(layer.rect(30, 44, 96, 1), "wood4")
        layer.fill(layer.rect(30, 52, 96, 2), "wood1")
        for x in (46, 76, 106):
            layer.line(x, 48, x + 9, 48, "wood2")
        for side in (-1, 1):  # braces
            x = 78 + side * 41
            layer.fill(layer.polygon([(x, 54), (x - side * 12, 54), (x, 66)]), "wood2")

    def roof(layer):
        area = layer.polygon([(34, 28), (122, 28), (130, 44), (26, 44)]).mask
        shingles(layer, area, "red", 26, 28, 130, 44, seed=6)
        layer.fill(layer.rect(32, 25, 92, 4), "wood3").fill(layer.rect(32, 25, 92, 1), "wood4")

    def crest(layer):
        layer.fill(layer.polygon([(68, 34), (88, 34), (88, 48), (78, 56), (68, 48)]), "blue1")
        layer.fill(layer.polygon([(68, 34), (78, 34), (78, 56), (68, 48)]), "blue2")
        layer.rows(75, 39, ["...g...", "..ggg..", ".ggggg.", "ggggggg", "..g.g..", "..g.g.."], {"g": "gold3"})

    def tower(left, seed):
        def draw(layer):
            bricks(layer, layer.rect(left, 38, 30, ground - 38).mask, left, 38, left + 30, ground, seed=seed)
            layer.fill(layer.rect(left - 2, ground - 9, 34, 9), "stone2").fill(layer.rect(left - 2, ground - 9, 34, 2), "stone4")
            layer.fill(layer.rect(left + 22, ground - 7, 10, 7), "stone1")
            layer.fill(layer.rect(left, 38, 30, 4), "stone1")

        def spire(layer):
            area = layer.polygon([(left + 15, 6), (left + 36, 38), (left - 6, 38)]).mask
            shingles(layer, area, "red", left - 6, 6, left + 36, 38, seed=seed)
            layer.fill(area & (layer.Y > 35.5), "wood2").fill(area & (layer.Y > 35.5) & (layer.X < left + 15), "wood3")
            layer.fill(layer.ball(left + 15, 6, 2.4), "gold2")

        def slit(layer):
            layer.fill(layer.rect(left + 12, 46, 6, 12), "wood0").fill(layer.rect(left + 13, 47, 4, 10), "gold2")
            layer.fill(layer.rect(left + 13, 47, 4, 3), "gold3")

        return draw, spire, slit

    for part in (doors, beam, roof, crest, *tower(8, 3), *tower(118, 4)):
        sprite.piece(part, tidy=False)
    return sprite.outline("ink")


def fountain():
    """A round basin, and a bowl on a column from which the water falls."""
    sprite = Sprite(104, 82)

    def basin(layer):
        rim = layer.ball(52, 50, 47, 17)
        wall = (layer.rect(5, 50, 94, 10).mask | layer.ball(52, 60, 47, 17).mask) & ~rim.mask
        bricks(layer, wall, 5, 48, 99, 80, seed=8, height=7)
        layer.fill(rim, "stone3").fill(rim.mask & (layer.X < 44), "stone4")
        layer.fill(layer.ball(52, 50.5, 41, 13.4), "stone1").fill(layer.ball(52, 52, 40, 12), "water1")
        layer.fill(layer.ball(52, 54, 37, 9.6), "water2")
        for x, y, length in ((24, 54, 9), (36, 59, 12), (62, 60, 10), (74, 53, 8), (30, 49, 6)):
            layer.line(x, y, x + length, y, "water3")

    def column(layer):
        layer.fill(layer.polygon([(47, 22), (57, 22), (59, 54), (45, 54)]), "stone2")
        layer.fill(layer.polygon([(47, 22), (51, 22), (50, 54), (45, 54)]), "stone3")
        layer.fill(layer.ball(52, 54, 10, 3.4), "stone2").fill(layer.ball(50, 53.4, 7, 2), "stone3")

    def bowl(layer):
        layer.fill(layer.ball(52, 24, 19, 9).mask & (layer.Y > 22), "stone2")
        layer.fill(layer.ball(52, 24, 19, 9).mask & (layer.Y > 22) & (layer.X < 46), "stone3")
        layer.fill(layer.ball(52, 22, 19, 5), "stone4").fill(layer.ball(52, 22.4, 16, 3.6), "water2")
        layer.fill(layer.limb(52, 10, 2.4, 52, 22, 3.4), "stone3").fill(layer.ball(52, 9, 4), "gold2")
        layer.fill(layer.ball(51, 8, 2), "gold3")

    for part in (basin, column, bowl):
        sprite.piece(part, tidy=False)
    return sprite.outline("ink")


def spray(n):
    """Water that falls from the bowl, in pieces that move down; laid on the fountain."""
    sprite = Sprite(48, 44)
    for side in (-1, 1):
        for drop in range(9):
            share = (drop + n / 3) / 9
            x, y = 24 + side * (16 + 5 * math.sqrt(share)), 4 + share * 30
            sprite.dot(x, y, "water3" if drop % 3 else "stone4", 2, 3)
        sprite.dot(24 + side * 21 - 3 + n, 36, "stone4", 5 - n).dot(24 + side * 21 - 2, 38 + n % 2, "water3", 6)
    sprite.dot(22 + n, 1 + n % 2, "stone4", 2, 2)
    return sprite


# ---- in the meadows

def windmill():
    sprite, ground = Sprite(112, 152), 147

    def body(layer):
        wall = layer.polygon([(36, 46), (76, 46), (88, ground), (24, ground)]).mask
        layer.fill(wall, "paper").fill(wall & (layer.X > 60), "earth3").fill(wall & (layer.X > 76), "earth2")
        layer.fill(wall & (layer.Y < 54), "earth1")
        for y in (82, 114):
            layer.fill(wall & (layer.Y > y) & (layer.Y < y + 4), "wood2")
            layer.fill(wall & (layer.Y > y) & (layer.Y < y + 1), "wood3")
        bricks(layer, wall & (layer.Y > ground - 16), 22, ground - 16, 90, ground, seed=5)

    def entrance(layer):
        shape = layer.rect(46, 118, 20, ground - 118).mask | layer.ball(56, 118, 10).mask
        layer.fill(shape, "wood2").fill(shape & (layer.X < 50), "wood3")
        for x in (50, 55, 60):
            layer.line(x, 108, x, ground - 1, "wood1", shape)
        layer.dot(62, 128, "gold2", 2, 3)

    def windows(layer):
        for x, y in ((51, 92), (51, 62)):
            layer.fill(layer.rect(x, y, 11, 12), "wood1").fill(layer.rect(x + 1, y + 1, 9, 10), "gold2")
            layer.fill(layer.rect(x + 1, y + 1, 9, 3), "gold3").line(x + 5, y, x + 5, y + 10, "wood1")

    def cap(layer):
        roof = layer.polygon([(56, 12), (74, 28), (82, 48), (30, 48), (38, 28)]).mask
        shingles(layer, roof, "red", 30, 12, 82, 48, seed=2)
        layer.fill(roof & (layer.Y > 45.5), "wood2")

    for part in (body, entrance, windows, cap):
        sprite.piece(part, tidy=False)
    return sprite.outline("ink")


def sails(n):
    """Four sails of cloth on a cross, a sixteenth of a turn further in each picture."""
    sprite = Sprite(118, 118)
    for arm in range(4):
        angle = (arm + n / 4) * math.pi / 2
        along, across = (math.cos(angle), math.sin(angle)), (-math.sin(angle), math.cos(angle))

        def at(far, aside, along=along, across=across):
            return 59 + along[0] * far + across[0] * aside, 59 + along[1] * far + across[1] * aside

        cloth = sprite.polygon([at(14, 1), at(55, 1), at(55, 15), at(14, 11)])
        sprite.fill(cloth, "paper" if along[0] - along[1] * .3 < .3 else "earth3")
        for far in range(14, 57, 8):
            sprite.line(*at(far, 1), *at(far, 13), "wood3")
        sprite.line(*at(14, 7), *at(55, 8), "earth2")
        sprite.fill(sprite.limb(*at(0, 0), 1.9, *at(57, 0), 1.5), "wood2")
    sprite.fill(sprite.ball(59, 59, 5), "wood1").fill(sprite.ball(58, 58, 3), "wood3")
    return sprite.outline("ink")


def ruin():
    """What is left of a watchtower, with ivy on it."""
    sprite, ground = Sprite(132, 138), 132
    broken = [(26, ground), (26, 40), (33, 34), (38, 41), (45, 26), (52, 31), (58, 18), (66, 24), (70, 46), (78, 52),
              (82, 70), (90, 74), (92, ground)]

    def tower(layer):
        bricks(layer, layer.polygon(broken).mask, 26, 16, 92, ground, seed=31, height=6)

    def hollow(layer):
        gap = layer.rect(48, 96, 22, ground - 96).mask | layer.ball(59, 96, 11).mask
        layer.fill(gap, "ink").fill(gap & (layer.X > 64), "night")
        window = layer.rect(44, 56, 11, 16).mask | layer.ball(49.5, 56, 5.4).mask
        layer.fill(window, "night").fill(window & (layer.Y > 68), "stone1")

    def low_wall(layer):
        wall = layer.polygon([(88, ground), (88, 106), (96, 102), (102, 110), (110, 108), (114, 118), (120, ground)]).mask
        bricks(layer, wall, 88, 100, 122, ground, seed=32, height=6)

    for part in (tower, hollow, low_wall):
        sprite.piece(part, tidy=False)
    for lumps, seed in (([(33, 60, 9, 18), (30, 84, 8, 18), (35, 106, 9, 14)], 2), ([(84, 84, 8, 9), (88, 98, 8, 10)], 3),
                        ([(62, 30, 7, 8)], 4)):
        ivy = foliage(132, 138, lumps, "leaf", seed, leaf=2.4, gap=2.9, marks=6)
        sprite.fill(grow(ivy.pixels >= 0) & (sprite.pixels >= 0), "leaf0").paste(ivy)
    for x, seed, size in ((12, 10, 20), (112, 12, 26)):
        block = rock(seed=seed, width=size, height=size - 6, cover="leaf")
        sprite.paste(block, x - size / 2, ground + 3 - block.height)
    return sprite.outline("stone0")


def dolmen():
    """A ring of old stones; two of them carry a third."""
    sprite = Sprite(168, 112)
    for x, y in ((26, 62), (142, 62)):
        stone = standing_stone()
        sprite.paste(stone, x - 15, y - 50)

    def upright(left, lean):
        def draw(layer):
            layer.fill(layer.polygon([(left, 96), (left + 2 + lean, 36), (left + 22 + lean, 34), (left + 25, 96)]), "stone2")
            layer.fill(layer.polygon([(left, 96), (left + 2 + lean, 36), (left + 9 + lean, 36), (left + 7, 96)]), "stone3")
            layer.fill(layer.polygon([(left + 18, 96), (left + 18 + lean, 50), (left + 22 + lean, 34), (left + 25, 96)]), "stone1")
            layer.rows(left + 10 + lean // 2, 56, ["..b..", ".b.b.", "b...b", ".b.b.", "..b..", ".bbb.", "..b..", "..b.."],
                       {"b": "water2"})
            layer.fill(layer.ball(left + 9, 95, 9, 4), "leaf3").fill(layer.ball(left + 7, 94, 5, 2), "grass2")

        return draw

    def lintel(layer):
        layer.fill(layer.polygon([(38, 38), (42, 20), (80, 15), (126, 21), (130, 36), (84, 41)]), "stone2")
        layer.fill(layer.polygon([(42, 20), (80, 15), (126, 21), (122, 26), (80, 23), (44, 27)]), "stone4")
        layer.fill(layer.polygon([(110, 27), (126, 21), (130, 36), (108, 39)]), "stone1")
        for x, length in ((52, 22), (90, 14)):
            layer.line(x, 32, x + length, 31, "stone1")
        layer.fill(layer.ball(62, 19, 13, 3.4), "leaf3").fill(layer.ball(59, 18, 8, 1.8), "grass2")

    for part in (upright(46, 1), upright(98, -1), lintel):
        sprite.piece(part, line="stone0", tidy=False)
    for x, y, lean in ((14, 96, 0), (156, 98, 0)):
        block = rock(seed=15 if x < 80 else 13, width=26, height=34, cover="leaf")
        sprite.paste(block, x - 13, y + 6 - block.height)
    return sprite.outline("stone0")


def old_tree():
    """The oldest tree of the land. Somebody has hung lanterns into it."""
    sprite = Sprite(196, 196)
    for side, reach, thick in ((-1, 46, 7), (1, 42, 7), (-1, 26, 8), (1, 24, 8)):
        sprite.shade(sprite.path([(98 + side * 10, 162), (98 + side * reach * .7, 178), (98 + side * reach, 186)], [12, thick, 2.5]),
                     "wood", cuts=(-.2, .35, .85, 2))
    sprite.shade(sprite.path([(98, 90), (96, 138), (98, 166)], [19, 20, 25]), "wood", cuts=(-.1, .35, .86, 2))
    for side in (-1, 1):
        sprite.shade(sprite.limb(98 + side * 8, 128, 9, 98 + side * 46, 92, 5), "wood", cuts=(-.1, .35, .86, 2))
    for x, y, length in ((82, 132, 26), (90, 122, 20), (108, 128, 30), (114, 140, 22), (86, 166, 12), (110, 170, 10)):
        sprite.line(x, y, x + (98 - x) // 8, y + length, "wood1")
    hollow = sprite.ball(98, 166, 10, 17)
    sprite.fill(hollow, "wood0").fill(sprite.ball(99, 168, 7, 14), "ink")
    lumps = [(98, 66, 70, 46), (36, 84, 30, 24), (160, 82, 30, 24), (60, 42, 38, 28), (136, 44, 38, 28), (66, 98, 30, 19),
             (130, 98, 30, 19), (98, 30, 38, 26), (98, 72, 40, 28)]
    crown = foliage(196, 196, lumps, "leaf", 7, leaf=4, gap=4.2, marks=10)
    crowned(sprite, crown, "leaf")
    for x, y in ((48, 112), (146, 110), (76, 120), (122, 122)):
        def lantern(layer, x=x, y=y):
            layer.line(x, y - 8, x, y, "wood0")
            layer.fill(layer.rect(x - 3, y, 7, 8), "gold2").fill(layer.rect(x - 2, y + 1, 3, 6), "gold3")
            layer.fill(layer.rect(x - 4, y - 1, 9, 2), "stone1").fill(layer.rect(x - 3, y + 8, 7, 1), "stone1")

        sprite.piece(lantern, tidy=False)
    return sprite.outline("leaf0")


# ---- in the highland

def beacon():
    """A tower of stone; the fire on it is drawn apart."""
    sprite, ground = Sprite(76, 150), 145

    def tower(layer):
        wall = layer.polygon([(20, 44), (56, 44), (64, ground), (12, ground)]).mask
        bricks(layer, wall, 12, 44, 64, ground, seed=17, height=6)

    def platform(layer):
        layer.fill(layer.rect(10, 36, 56, 9), "stone2").fill(layer.rect(10, 36, 56, 2), "stone4")
        layer.fill(layer.rect(50, 38, 16, 7), "stone1")
        for x in range(10, 62, 12):
            layer.fill(layer.rect(x, 28, 8, 9), "stone3" if x < 36 else "stone2").fill(layer.rect(x, 28, 8, 2), "stone4")

    def bowl(layer):
        layer.fill(layer.polygon([(22, 16), (54, 16), (46, 29), (30, 29)]), "stone1")
        layer.fill(layer.polygon([(22, 16), (32, 16), (36, 29), (30, 29)]), "stone2")
        layer.fill(layer.rect(20, 14, 36, 3), "gold1").fill(layer.rect(20, 14, 18, 3), "gold2")

    def entrance(layer):
        shape = layer.rect(30, 118, 16, ground - 118).mask | layer.ball(38, 118, 8).mask
        layer.fill(shape, "wood1")
        for x in (33, 38, 43):
            layer.line(x, 110, x, ground - 1, "wood0", shape)
        layer.fill(layer.rect(35, 72, 6, 12), "wood0").fill(layer.rect(36, 73, 4, 10), "gold2")

    for part in (tower, bowl, platform, entrance):
        sprite.piece(part, tidy=False)
    return sprite.outline("ink")


def bones():
    """A dragon that lay down here long ago."""
    sprite = Sprite(184, 96)

    def rib(x, height, near):
        def draw(layer):
            tones = "paper" if near else ["wood1", "earth1", "earth1", "earth2", "earth3", "earth3"]
            layer.shade(layer.path([(x, 88), (x - 9, 88 - height * .6), (x + 2, 88 - height), (x + 16, 84 - height)],
                                   [4.2, 4, 3.2, 1.4]), tones, cuts=(-.2, .3, .8, 2))
        return draw

    for x, height in ((84, 42), (106, 50), (128, 46), (148, 34)):
        sprite.piece(rib(x + 9, height - 4, False), line="wood0")

    def spine(layer):
        for k in range(10):
            x, y = 74 + k * 11, 84 - 10 * math.sin(k / 9 * math.pi)
            layer.shade(layer.ball(x, y, 7 - k * .3, 5.4 - k * .3), "paper", line="wood1")
            layer.fill(layer.polygon([(x - 3, y - 4), (x, y - 11 + k * .4), (x + 3, y - 4)]), "earth3")

    sprite.piece(spine, line="wood0")
    for x, height in ((84, 42), (106, 50), (128, 46), (148, 34)):
        sprite.piece(rib(x, height, True), line="wood0")

    def skull(layer):
        for tip, root in (((76, 14), (58, 40)), ((88, 26), (62, 48))):  # horns
            layer.shade(layer.path([root, ((tip[0] + root[0]) / 2 - 2, (tip[1] + root[1]) / 2 - 4), tip], [6, 4.4, 1]), "earth",
                        line="wood0")
        layer.shade(layer.ball(48, 56, 23, 20, power=2.3), "paper")
        layer.shade(layer.path([(40, 64), (22, 72), (10, 76)], [15, 11, 8]), "paper")
        layer.fill(layer.ball(45, 56, 7, 6, turn=.4), "wood0").fill(layer.ball(46, 57, 5, 4, turn=.4), "ink")
        layer.fill(layer.ball(11, 71, 2.6, 1.8), "wood0")
        for x in range(8, 46, 7):  # teeth
            layer.fill(layer.polygon([(x, 80), (x + 5, 80), (x + 2.5, 89)]), "stone4")
        layer.line(6, 80, 46, 79, "earth1")

    sprite.piece(skull, line="wood0")
    for x, y, width in ((20, 89, 16), (70, 90, 14), (118, 90, 18), (160, 88, 12)):
        sprite.fill(sprite.ball(x, y, width, 4), "moor1").fill(sprite.ball(x - 3, y - 1, width * .6, 2), "moor2")
    return sprite.outline("wood0")
