"""What stands about on a map: what grows there (wild.py), and the things that people leave behind.

The pivot of each is the middle of its foot.
"""
import numpy as np

import wild
from pixels import Frame, Sprite, ramp

STRAW = dict(colours=["gold0", "gold1", "gold2", "wood4", "gold3", "paper"], cuts=(-.1, .45, .86, .97))


def frames():
    for name, sprite, foot in (*wild.drawings(), *drawings()):
        yield Frame("decor/" + name, sprite, (sprite.width / 2, sprite.height - foot))


def drawings():
    """Name, picture, and how far the foot lies above the picture's lower edge."""
    yield "stump", stump(), 4
    yield "log", log(), 4
    yield "standing_stone", standing_stone(), 4
    yield "signpost", signpost(), 2
    yield "fence", fence(3), 2
    yield "fence_post", fence(0), 2
    yield "well", well(), 5
    yield "lamp", lamp(), 3
    yield "barrel", barrel(), 3
    yield "crate", crate(), 3
    yield "hay", hay(), 4
    yield "cart", cart(), 4
    yield "statue", statue(), 4
    yield "campfire", campfire(), 5
    yield "tent", tent(), 4
    yield "cage", cage(), 3
    yield "parapet", parapet(), 3


# ---- by the road

def standing_stone():
    """An old marker with a sign cut into it."""
    sprite = Sprite(30, 50)
    sprite.fill(sprite.polygon([(6, 46), (5, 20), (9, 7), (16, 3), (22, 9), (25, 24), (24, 46)]), "stone2")
    sprite.fill(sprite.polygon([(6, 46), (5, 20), (9, 7), (16, 3), (15, 16), (11, 28), (12, 46)]), "stone3")
    sprite.fill(sprite.polygon([(9, 7), (16, 3), (15, 9), (11, 13), (8, 15)]), "stone4")
    sprite.fill(sprite.polygon([(21, 14), (25, 24), (24, 46), (19, 46), (21, 30)]), "stone1")
    sprite.rows(11, 19, ["..b..", ".b.b.", "b.b.b", ".b.b.", "..b..", "..b..", ".bbb."], {"b": "water2"})
    sprite.fill(sprite.ball(9, 45, 6, 3), "leaf3").fill(sprite.ball(8, 44, 3, 1.4), "grass2")
    sprite.fill(sprite.ball(22, 46, 4, 2), "leaf2")
    return sprite.outline("stone0")


def stump():
    sprite = Sprite(28, 22)
    wood = sprite.rect(5, 8, 18, 10).mask | sprite.ball(14, 17.6, 9, 3.4).mask
    wood |= sprite.ball(5, 18, 3.4, 2.4).mask | sprite.ball(23, 18, 3.4, 2.4).mask
    sprite.fill(wood, "wood2").fill(wood & (sprite.X < 10), "wood3").fill(wood & (sprite.X > 19), "wood1")
    sprite.fill(sprite.ball(14, 8, 9, 4.6), "wood1")
    for half_width, half_height, tone in ((9, 4.3, "wood4"), (6, 2.7, "wood3"), (4.6, 1.8, "wood4")):  # rings
        sprite.fill(sprite.ball(14, 7.4, half_width, half_height), tone)
    sprite.dot(13, 7, "wood3", 2).line(12, 14, 12, 18, "wood1").line(16, 13, 16, 16, "wood1")
    return sprite.fill(sprite.ball(7, 13, 2.6, 1.6), "leaf3").outline("wood0")


def log():
    sprite = Sprite(50, 24)
    sprite.fill(sprite.limb(10, 13, 7, 40, 12, 7), "wood2")
    sprite.fill(sprite.rect(9, 6, 32, 4), "wood3").fill(sprite.rect(9, 17, 32, 3), "wood1")
    for x, y, length in ((16, 12, 8), (28, 14, 9), (20, 16, 5), (32, 9, 6)):
        sprite.line(x, y, x + length, y, "wood1")
    sprite.fill(sprite.ball(41, 12.5, 5, 7), "wood1")
    for half_width, half_height, tone in ((4.4, 6.3, "wood4"), (2.8, 4.2, "wood3"), (1.8, 2.8, "wood4")):
        sprite.fill(sprite.ball(41, 12.5, half_width, half_height), tone)
    sprite.fill(sprite.ball(17, 6.5, 6, 2.4), "leaf3").fill(sprite.ball(15, 5.8, 3, 1.2), "grass2")
    return sprite.outline("wood0")


def signpost():
    sprite = Sprite(30, 32)
    sprite.fill(sprite.rect(13, 12, 4, 19), "wood2").fill(sprite.rect(13, 12, 1, 19), "wood3")

    def board(layer):
        layer.fill(layer.polygon([(3, 4), (22, 4), (27, 9.5), (22, 15), (3, 15)]), "wood3")
        layer.fill(layer.rect(3, 4, 19, 1), "wood4").fill(layer.rect(3, 14, 20, 1), "wood2")
        layer.line(7, 8, 17, 8, "wood1").line(7, 11, 14, 11, "wood1")

    sprite.piece(board, line="wood0")
    return sprite.outline("wood0")


def fence(gaps):
    """Posts 18 pixels apart with two rails between them; without a gap it is a single post."""
    sprite = Sprite(gaps * 18 + 9, 26)
    for y in (9, 16) if gaps else ():
        sprite.fill(sprite.rect(2, y, gaps * 18 + 3, 4), "wood3").fill(sprite.rect(2, y + 3, gaps * 18 + 3, 1), "wood2")
    for k in range(gaps + 1):
        x = 2 + k * 18

        def post(layer):
            layer.fill(layer.polygon([(x, 24), (x, 6), (x + 2.5, 3), (x + 5, 6), (x + 5, 24)]), "wood3")
            layer.fill(layer.rect(x, 6, 1, 18), "wood4").fill(layer.rect(x + 4, 6, 1, 18), "wood2")

        sprite.piece(post, line="wood0")
    return sprite.outline("wood0")


def barrel():
    sprite = Sprite(24, 30)
    body = sprite.polygon([(5, 6), (19, 6), (21, 12), (21, 20), (19, 27), (5, 27), (3, 20), (3, 12)]).mask
    sprite.fill(body, "wood2").fill(body & (sprite.X < 10), "wood3").fill(body & (sprite.X > 17), "wood1")
    for x in (7, 12, 16):
        sprite.line(x, 8, x, 26, "wood1", body)
    for y in (10, 21):
        hoop = body & (sprite.Y > y) & (sprite.Y < y + 3)
        sprite.fill(hoop, "stone1").fill(hoop & (sprite.X < 10), "stone3")
        sprite.fill(hoop & (sprite.X >= 10) & (sprite.X < 15), "stone2")
    sprite.fill(sprite.ball(12, 6, 7.6, 3), "wood1").fill(sprite.ball(12, 5.6, 6.4, 2.2), "wood4")
    sprite.line(8, 6, 15, 6, "wood3")
    return sprite.outline("ink")


def crate():
    sprite = Sprite(28, 28)
    sprite.fill(sprite.rect(3, 3, 22, 6), "wood4").fill(sprite.rect(3, 9, 22, 16), "wood3")
    for y in (13, 17, 21):
        sprite.line(6, y, 21, y, "wood2")
    for up, tone in enumerate(("wood2", "wood4", "wood4")):  # a board across
        sprite.line(6, 23 - up, 21, 11 - up, tone)
    for x, y, width, height in ((3, 9, 22, 2), (3, 23, 22, 2), (3, 9, 3, 16), (22, 9, 3, 16)):
        sprite.fill(sprite.rect(x, y, width, height), "wood2")
    sprite.line(3, 9, 24, 9, "earth3").line(3, 6, 24, 6, "wood3")
    for x in (4, 23):
        sprite.dot(x, 11, "stone3").dot(x, 23, "stone3")
    return sprite.outline("ink")


def cart():
    """A hand cart with pumpkins and cabbages."""
    sprite = Sprite(68, 46)
    sprite.shade(sprite.limb(6, 22, 1.5, 30, 26, 1.8), "wood")
    for x, y, size, colours in ((30, 16, 6, "leaf"), (56, 15, 6, "leaf"), (42, 13, 8, "autumn"), (50, 17, 6, "autumn"),
                                (35, 18, 5, "autumn")):
        sprite.shade(sprite.ball(x, y, size, size * .85), colours, line=ramp(colours)[0], low=2)
        if colours == "autumn":
            sprite.line(x, y - size * .8, x, y + size * .5, "gold0").dot(x, y - size, "leaf2", 2, 2)

    def box(layer):
        layer.fill(layer.polygon([(22, 19), (64, 19), (62, 33), (25, 33)]), "wood3")
        layer.fill(layer.rect(22, 19, 42, 2), "wood4")
        layer.fill(layer.polygon([(24, 31), (63, 31), (62, 33), (25, 33)]), "wood1")
        layer.line(23, 25, 63, 25, "wood2")
        for x in (30, 43, 56):
            layer.fill(layer.rect(x, 19, 3, 14), "wood2").fill(layer.rect(x, 19, 1, 14), "wood3")

    def wheel(layer):
        layer.fill(layer.ball(45, 33, 10), "wood1").fill(layer.ball(45, 32.6, 8.6), "wood3")
        layer.fill(layer.ball(45, 33, 6.8), "wood0")
        for dx, dy in ((7, 0), (0, 7), (5, 5), (5, -5)):
            layer.line(45 - dx, 33 - dy, 44 + dx, 32 + dy, "wood3")
        layer.fill(layer.ball(45, 33, 2.6), "wood4").dot(44, 32, "earth3")

    sprite.piece(box, line="ink")
    sprite.piece(wheel, line="ink", tidy=False)
    return sprite.outline("ink")


# ---- the village

def well():
    sprite = Sprite(52, 62)
    for x in (10, 38):  # posts
        sprite.fill(sprite.rect(x, 18, 4, 26), "wood2").fill(sprite.rect(x, 18, 1, 26), "wood3")
    sprite.fill(sprite.rect(14, 23, 24, 3), "wood2").line(26, 26, 26, 34, "earth3")

    def roof(layer):
        layer.fill(layer.polygon([(12, 6), (40, 6), (48, 21), (4, 21)]), "blue1")
        layer.fill(layer.polygon([(12, 6), (22, 6), (18, 21), (4, 21)]), "blue2")
        for y in (10, 15, 20):
            layer.line(4, y, 48, y, "blue0", layer.pixels >= 0)
            for x in range(6 + y % 2 * 3, 48, 7):
                layer.line(x, y - 2, x, y, "blue0", layer.pixels >= 0)
        layer.fill(layer.rect(11, 4, 30, 3), "wood3").fill(layer.rect(11, 4, 30, 1), "wood4")

    def ring(layer):
        layer.fill(layer.ball(26, 40, 20, 7), "stone3").fill(layer.ball(26, 40.5, 15, 4.4), "night")
        layer.fill(layer.ball(26, 42, 11, 2), "water1")
        wall = (layer.rect(6, 40, 40, 12).mask | layer.ball(26, 51, 20, 7).mask) & ~layer.ball(26, 40, 20, 7).mask
        bricks(layer, wall, 6, 40, 46, 60, seed=3)

    def bucket(layer):
        layer.fill(layer.polygon([(22, 32), (31, 32), (30, 40), (23, 40)]), "wood3")
        layer.fill(layer.rect(22, 32, 9, 2), "stone2")
        layer.fill(layer.rect(28, 34, 2, 6), "wood2")

    sprite.piece(ring)
    sprite.piece(bucket, tidy=False)
    sprite.piece(roof, tidy=False)
    return sprite.outline("ink")


def bricks(sprite, wall, left, top, right, bottom, seed, colours="stone", height=5):
    """A wall of bricks, each of one tone, darker towards the right."""
    rng, tones = np.random.default_rng(seed), ramp(colours)
    (left, top, right, bottom), (Y, X) = sprite.in_pixels(left, top, right, bottom), sprite.middles()
    for row, y in enumerate(range(top, bottom, height)):
        x = left - (row % 2) * 4
        while x < right:
            width = int(rng.integers(6, 11))
            share = (x + width / 2 - left) / (right - left)
            tone = 3 if share < .34 else 2 if share < .78 else 1
            brick = wall & (X > x) & (X < x + width) & (Y > y) & (Y < y + height)
            sprite.fill(brick, tones[tone])
            sprite.fill(brick & ((Y > y + height - 1) | (X > x + width - 1)), tones[max(0, tone - 1)])
            x += width


def lamp():
    sprite = Sprite(22, 58)
    sprite.fill(sprite.rect(10, 18, 3, 36), "stone1").fill(sprite.rect(10, 18, 1, 36), "stone2")
    sprite.fill(sprite.rect(7, 50, 9, 5), "stone1").fill(sprite.rect(7, 50, 9, 1), "stone3")
    sprite.fill(sprite.rect(8, 47, 7, 3), "stone1")

    def head(layer):
        layer.fill(layer.polygon([(5, 8), (18, 8), (16, 20), (7, 20)]), "gold2")
        layer.fill(layer.polygon([(7, 10), (12, 10), (11, 18), (8, 18)]), "gold3")
        layer.fill(layer.rect(14, 9, 2, 10), "gold1")
        layer.line(11, 8, 11, 19, "stone0")
        layer.fill(layer.polygon([(3, 8), (11.5, 2), (20, 8)]), "stone1")
        layer.fill(layer.polygon([(3, 8), (11.5, 2), (11, 8)]), "stone2")
        layer.fill(layer.rect(7, 19, 9, 2), "stone1")

    sprite.piece(head, tidy=False)
    return sprite.outline("ink")


def hay():
    sprite = Sprite(42, 32)
    sprite.shade(sprite.ball(21, 20, 18, 14, power=2.6), **STRAW)
    bale = sprite.pixels >= 0
    rng = np.random.default_rng(4)
    for _ in range(26):
        x, y = rng.uniform(5, 36), rng.uniform(8, 28)
        sprite.line(x, y, x + rng.uniform(-4, 4), y + 3, ("gold1", "gold3", "gold0")[rng.integers(3)], bale)
    for x in (13, 27):
        sprite.line(x, 4, x - 1, 31, "wood1", bale).line(x + 1, 4, x, 31, "wood2", bale)
    for x, y in ((2, 29), (38, 30), (5, 31)):
        sprite.dot(x, y, "gold2", 3)
    return sprite.outline("gold0")


def statue():
    """A hero of old, sword point down, on a plinth."""
    sprite = Sprite(40, 74)

    def plinth(layer):
        layer.fill(layer.rect(5, 56, 30, 13), "stone2").fill(layer.rect(5, 56, 9, 13), "stone3")
        layer.fill(layer.rect(29, 56, 6, 13), "stone1")
        for y, left, width in ((53, 3, 34), (67, 2, 36)):
            layer.fill(layer.rect(left, y, width, 4), "stone3").fill(layer.rect(left, y, width, 1), "stone4")
            layer.fill(layer.rect(left + width - 8, y, 8, 4), "stone2")
        layer.fill(layer.rect(14, 60, 12, 5), "gold1").fill(layer.rect(14, 60, 12, 1), "gold2")
        layer.line(16, 62, 23, 62, "gold0")

    def cloak(layer):
        layer.fill(layer.polygon([(13, 26), (29, 26), (34, 52), (9, 53)]), "stone1")

    def sword(layer):
        layer.fill(layer.polygon([(5, 31), (5, 8), (7, 4), (9, 8), (9, 31)]), "stone3")
        layer.fill(layer.rect(5, 8, 2, 23), "stone4")
        layer.fill(layer.rect(2, 30, 10, 3), "stone2").fill(layer.rect(6, 33, 3, 6), "stone1")

    def body(layer):
        for x in (16, 25):
            layer.shade(layer.limb(x, 42, 3.6, x, 50, 3.8), "stone", line="stone0")
        layer.shade(layer.ball(20.5, 34, 8.5, 10, power=3), "stone", line="stone0")
        layer.fill(layer.rect(13, 39, 15, 2), "stone1")

    def arms(layer):
        layer.shade(layer.path([(13, 28), (9, 32), (7.5, 36)], [3.4, 2.8, 2.6]), "stone")
        layer.fill(layer.polygon([(23, 30), (36, 30), (36, 40), (29.5, 47), (23, 40)]), "stone2")
        layer.fill(layer.polygon([(23, 30), (29.5, 30), (29.5, 47), (23, 40)]), "stone3")
        layer.rows(27, 34, ["..b..", ".bbb.", "bbbbb", ".b.b."], {"b": "stone1"})

    def head(layer):
        layer.shade(layer.ball(20.5, 16, 10, 9), "stone")
        layer.fill(layer.rect(12, 17, 13, 2), "stone0").fill(layer.rect(17, 17, 2, 7), "stone1")
        layer.shade(layer.path([(15, 8), (21, 4), (29, 8), (32, 13)], [2, 3.4, 3, 1.6]), "stone", line="stone0")

    for part in (plinth, cloak, body, sword, arms, head):
        sprite.piece(part)
    sprite.fill(sprite.ball(8, 54, 5, 1.8), "leaf3").fill(sprite.ball(31, 69, 5, 1.6), "leaf3").dot(5, 53, "grass2", 4)
    return sprite.outline("ink")


# How far the flame's three tips lean and reach in each picture of the burning fire.
FLAMES = (((0, 0), (0, 0), (0, 0)), ((1, -2), (1, 2), (1, -2)), ((0, 2), (-1, 1), (-1, 1)), ((-1, 0), (0, 3), (1, -1)))


def campfire(moment=None):
    """Its stones and logs; in a moment of burning, the flames as well."""
    sprite = Sprite(34, 34)
    for x, y in ((6, 26), (12, 29), (20, 30), (27, 27), (8, 22), (26, 22)):
        sprite.shade(sprite.ball(x, y, 3.6, 2.6), "stone", line="stone0")
    sprite.shade(sprite.limb(8, 26, 2.2, 25, 22, 2.2), "wood", line="wood0")
    sprite.shade(sprite.limb(9, 21, 2.2, 25, 27, 2.2), "wood", line="wood0")
    if moment is None:
        return sprite.outline("stone0")
    (lx, ly), (mx, my), (rx, ry) = FLAMES[moment]
    for shape, tone in (([(8, 22), (9 + lx, 13 + ly), (12, 16), (16 + mx, 3 + my), (20, 12), (23 + rx, 9 + ry), (26, 20),
                          (22, 25), (12, 25)], "red2"),
                        ([(11, 22), (12 + lx, 16 + ly), (14, 18), (17 + mx, 8 + my), (20, 16), (22 + rx, 14 + ry), (23, 21),
                          (20, 25), (13, 25)], "gold2"),
                        ([(14, 23), (15, 18), (17 + mx, 14 + my), (19, 19), (20, 23), (17, 25)], "gold3")):
        sprite.fill(sprite.polygon(shape), tone)
    return sprite.outline("red0")


def tent():
    sprite = Sprite(72, 54)
    sprite.fill(sprite.rect(34, 2, 3, 8), "wood3")

    def cloth(layer):
        layer.fill(layer.polygon([(36, 6), (66, 49), (5, 49)]), "red2")
        for left, right in ((5, 14), (23, 31), (40, 48), (57, 66)):  # stripes run to the top
            layer.fill(layer.polygon([(36, 6), (left, 49), (right, 49)]), "paper")
        layer.fill(layer.polygon([(36, 6), (66, 49), (54, 49)]), "red1")
        layer.fill(layer.polygon([(36, 6), (66, 49), (60, 49)]), "earth3")

    def opening(layer):
        layer.fill(layer.polygon([(35, 20), (46, 49), (25, 49)]), "night")
        layer.fill(layer.polygon([(35, 20), (46, 49), (41, 49)]), "plum")
        layer.fill(layer.polygon([(35, 18), (24, 49), (18, 49), (29, 34)]), "earth3")

    sprite.piece(cloth)
    sprite.piece(opening)
    for x, y in ((3, 50), (68, 50)):
        sprite.dot(x - 1, y - 3, "wood3", 2, 4)
    return sprite.outline("ink")


# ---- the mount arena

def cage():
    """Where a mount waits for its fight; the door stands open."""
    sprite = Sprite(92, 74)
    sprite.fill(sprite.rect(6, 16, 80, 54), "night").fill(sprite.rect(6, 60, 80, 10), "wood1")
    for x in range(6, 86, 9):
        if not 28 < x < 60:
            sprite.dot(x, 16, "stone2", 3, 54).dot(x, 16, "stone3", 1, 54)
    sprite.fill(sprite.rect(27, 18, 37, 52), "ink", line="stone1")
    sprite.shade(sprite.rect(3, 6, 86, 12), "wood", cuts=(-.4, .1, .7, 2)).dot(3, 6, "wood4", 86, 2).dot(3, 16, "wood1", 86, 2)
    for x in (3, 84):
        sprite.dot(x, 18, "wood3", 5, 53).dot(x, 18, "wood4", 1, 53)
    return sprite.outline()


def parapet():
    """A piece of the wall round the arena, which people look over; the next one covers its edge."""
    sprite = Sprite(54, 34)
    sprite.fill(sprite.rect(2, 3, 50, 11), "stone3").dot(2, 3, "stone4", 50, 2)
    sprite.fill(sprite.rect(2, 14, 50, 17), "stone2").dot(2, 14, "stone1", 50, 1).dot(2, 22, "stone1", 50, 1)
    for x, y in ((18, 15), (40, 15), (8, 23), (29, 23)):
        sprite.dot(x, y, "stone1", 1, 8)
    return sprite.outline()
