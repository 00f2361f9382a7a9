"""The prism gem that marks a blow: it grows out of the ground, glitters, and bursts when the blow lands. Its pixels are as
coarse as those of all painted effects, 16 to a world unit."""
import math

from pixels import Frame, Sprite

GROW, HOLD, SHATTER = 4, 7, 10  # frames of each part
REACH = 28  # of the blow, from the middle of its mark

# Facets, by the corners of a stone as large as 1 to either side and to the top and bottom, with their tones.
TOP, BOTTOM = (0, -1), (0, 1)
UPPER, LOWER = [(-1, -.34), (-.38, -.22), (.42, -.22), (1, -.34)], [(-1, .26), (-.38, .42), (.42, .42), (1, .26)]
TONES = ("water3", "paper", "epic2"), ("epic2", "water3", "epic1"), ("epic1", "epic2", "epic0")


def facets():
    for k in range(3):
        yield TONES[0][k], [TOP, UPPER[k], UPPER[k + 1]]
        yield TONES[1][k], [UPPER[k], UPPER[k + 1], LOWER[k + 1], LOWER[k]]
        yield TONES[2][k], [BOTTOM, LOWER[k], LOWER[k + 1]]


def stone(s, x, y, width, height, turn=0, white=False):
    """A cut gem round a point. It has ink round it and is paper white when it bursts."""
    c, sn = math.cos(turn), math.sin(turn)
    layer = Sprite(s.width, s.height)
    for tone, corners in facets():
        places = [(u * width, v * height) for u, v in corners]
        layer.fill(layer.polygon([(x + u * c - v * sn, y + u * sn + v * c) for u, v in places]), "paper" if white else tone)
    s.paste(layer.outline("epic2" if white else "ink"))
    return s


def ring(s, x, y, reach, thick, tone):
    """On the ground, seen from the side."""
    return s.fill(s.ball(x, y, reach, reach / 2).mask & ~s.ball(x, y, reach - thick, (reach - thick) / 2).mask, tone)


def mark(s, x, y, reach, step):
    """A dark floor with a bright edge, round which eight lights run."""
    s.fill(s.ball(x, y, reach, reach / 2), "epic0")
    for k in range(8):
        angle = (k + step) * math.pi / 4
        s.fill(s.polygon([(x, y), (x + math.cos(angle - .16) * reach, y + math.sin(angle - .16) * reach / 2),
                          (x + math.cos(angle + .16) * reach, y + math.sin(angle + .16) * reach / 2)]), "epic1")
    ring(s, x, y, reach, 2, "epic2")
    for k in range(8):
        angle = (k + step) * math.pi / 4
        s.dot(x + math.cos(angle) * (reach - 1), y + math.sin(angle) * (reach - 1) / 2, "paper", 2)


def glint(s, x, y, size):
    s.dot(x - size, y, "paper", size * 2 + 1).dot(x, y - size, "paper", 1, size * 2 + 1)


def grow(number):
    s, x, y = Sprite(62, 65), 31, 43
    mark(s, x, y, (10, 19, 26, REACH)[number], 0)
    size = (.3, .62, 1.12, 1.06)[number]
    return stone(s, x, y - 9 * size, 10 * size, 15 * size)


def hold(number):
    """It hovers over its shadow; the lights run on to where the next one was."""
    s, x, y = Sprite(62, 65), 31, 43
    way = number / HOLD
    mark(s, x, y, REACH, way)
    s.fill(s.ball(x, y + 3, 8, 3), "ink")
    stone(s, x, y - 11 - round(1.5 * math.sin(way * 2 * math.pi)), 10, 15)
    for k, (right, up) in enumerate(((-4, 20), (6, 12), (-17, 24), (16, 30))):
        size = (0, 1, 2, 1, 0, -1, -1)[(number + 2 * k) % HOLD]
        if size >= 0:
            glint(s, x + right, y - up, size)
    return s


def shatter(number):
    """A white flash, a ring that runs outwards, and splinters that fly, fall and lie for a moment."""
    s, x, y = Sprite(88, 103), 44, 28
    if number < 2:
        mark(s, x, y, REACH, .5)
        return stone(s, x, y - 11, 10 + 3 * number, 13 + number, white=True)
    if number < 7:
        ring(s, x, y, REACH + 2 * number, 8 - number, "epic2" if number < 5 else "epic1")
    if number < 5:
        for k in range(8):
            angle, near, far = k * math.pi / 4 + .3, (number - 2) * 9, 12 + number * 6
            s.fill(s.limb(x + math.cos(angle) * near, y - 6 + math.sin(angle) * near / 2, 1.8,
                          x + math.cos(angle) * far, y - 6 + math.sin(angle) * far / 2, .6), "paper")
    way = number / (SHATTER - 1)
    for k in range(12):
        angle, speed = k * 2.4, .55 + k * .618 % 1 * .45
        reach, height = 38 * speed * way ** .6, max(0, 8 + 52 * speed * way - 95 * way * way)
        if height == 0 and (number + k) % 2:
            continue
        size = 1.15 - .55 * way
        stone(s, x + math.cos(angle) * reach, y + math.sin(angle) * reach * .6 - height, 3.6 * size, 6.4 * size,
              turn=angle + number * (.5 if k % 2 else -.5))
    return s


def frames():
    for draw, count, pivot in ((grow, GROW, (31, 43)), (hold, HOLD, (31, 43)), (shatter, SHATTER, (44, 28))):
        for number in range(count):
            yield Frame(f"fx/gem_{draw.__name__}/{number}", draw(number), pivot)
