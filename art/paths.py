"""Paths and ponds: things that lie flat on any ground, in any season.

A path is laid from square pieces of 64 pixels (2 world units). A piece is named after the sides where the path
leaves it, in the order north, east, south, west: path_ns goes straight on, path_es turns, path_n ends.
"""
import math

import numpy as np

from pixels import Frame, Sprite, grow, shrink

CELL = 64
MARGIN = 16  # drawn beyond the piece and cut off, so that edges meet those of the next piece
HALF_WIDTH = 15
SIDES = {"n": (0, -1), "e": (1, 0), "s": (0, 1), "w": (-1, 0)}
PIECES = ["ns", "ew", "ne", "es", "sw", "nw", "nes", "esw", "nsw", "new", "nesw", "n", "e", "s", "w"]


def frames():
    for sides in PIECES:
        yield Frame(f"decor/path_{sides}", path_piece(sides))
    yield Frame("decor/pond", pond(108, 76, seed=1))
    yield Frame("decor/pond_small", pond(64, 44, seed=5))
    for n in range(4):
        yield Frame(f"fx/ripples/{n}", ripples(70, 40, n))
        yield Frame(f"fx/ripples_small/{n}", ripples(36, 18, n))
    yield Frame("decor/pond_frozen", pond(108, 76, seed=1, frozen=True))
    yield Frame("decor/pond_small_frozen", pond(64, 44, seed=5, frozen=True))


def path_piece(sides):
    size = CELL + 2 * MARGIN
    sprite = Sprite(size, size)
    earth = np.zeros((size, size), bool)
    for x, y, step in trail(sides):
        # Lumps differ along the way, but the ones at a piece's edge are the same in all pieces.
        radius = HALF_WIDTH + (0, 1.6, -1.2, 1.2, -2, .4, 1.8, -1.6)[step % 8]
        earth |= sprite.ball(x + (0, 1.5, -1.5, 1, 0, -1, 2, -1)[step % 8], y, radius, radius * .86).mask
    earth = nibbled(sprite, earth)
    # Straight pieces follow each other often: a stone in them would be seen to repeat.
    paint_earth(sprite, earth, np.random.default_rng(sum(map(ord, sides))),
                flat_stones=0 if sides in ("ns", "ew") else 2)

    piece = Sprite(CELL, CELL)
    piece.pixels = sprite.pixels[MARGIN:-MARGIN, MARGIN:-MARGIN].copy()
    return piece


def trail(sides):
    """The middle of the path: points (x, y) and how far each is from the piece's edge, in steps of 4 pixels."""
    middle, reach = CELL / 2 + MARGIN, CELL / 2
    beyond = range(-4, 1)
    for side in sides:
        dx, dy = SIDES[side]
        for step in beyond:
            yield middle + dx * (reach - step * 4), middle + dy * (reach - step * 4), abs(step)
    if len(sides) == 2 and sides not in ("ns", "ew"):  # a quarter circle round the corner between both sides
        corner_x = middle + reach * sum(SIDES[side][0] for side in sides)
        corner_y = middle + reach * sum(SIDES[side][1] for side in sides)
        for step in range(13):
            angle = step / 12 * math.pi / 2
            yield (corner_x - math.copysign(math.cos(angle) * reach, corner_x - middle),
                   corner_y - math.copysign(math.sin(angle) * reach, corner_y - middle), min(step, 12 - step))
    else:
        for k, side in enumerate(sides):
            dx, dy = SIDES[side]
            for step in range(9):
                sway = (3, -2)[k % 2] * math.sin(step / 8 * math.pi) * (1 if dy else .75)
                outward = reach - step * 4
                yield middle + dx * outward + abs(dy) * sway, middle + dy * outward + abs(dx) * sway, step


def nibbled(sprite, earth):
    """Grass eats into the edge here and there, at the same places in every piece."""
    for y, x in zip(*np.where(earth & ~shrink(earth))):
        if ((x - MARGIN) % CELL * 7 + (y - MARGIN) % CELL * 13) % 23 in (0, 9):
            earth = earth & ~sprite.ball(x + .5, y + .5, 2.6, 1.9).mask
    return earth


def paint_earth(sprite, earth, rng, flat_stones):
    """A dark lip under the far edge, blades of grass over the near one, flat stones and pebbles."""
    sprite.fill(earth, "earth2")
    far_edge = earth & ~np.roll(earth, 1, 0)
    lip = far_edge & np.roll(far_edge, 1, 1) & np.roll(far_edge, -1, 1)
    lip = lip | (far_edge & (np.roll(lip, 1, 1) | np.roll(lip, -1, 1)))
    sprite.fill(earth & (lip | np.roll(lip, 1, 0) | np.roll(lip, 2, 0)), "earth1").fill(lip, "wood2")
    for y, x in zip(*np.where(earth & ~np.roll(earth, -1, 0))):
        kind = ((x - MARGIN) % CELL * 5 + (y - MARGIN) % CELL * 3) % 9
        if kind in (0, 4, 5):
            sprite.pixels[max(0, y - kind % 3):y + 1, x] = -1

    inner = shrink(earth, 5)
    inner[:MARGIN + 8] = inner[-MARGIN - 8:] = False
    inner[:, :MARGIN + 8] = inner[:, -MARGIN - 8:] = False
    places = np.argwhere(inner)
    for k in range(flat_stones + 2):
        y, x = places[rng.integers(len(places))]
        if k < flat_stones:
            sprite.fill(sprite.ball(x, y, rng.uniform(4, 7), rng.uniform(2, 3.2)).mask & inner, "earth3")
        elif k % 2:
            sprite.fill(sprite.ball(x, y, 2.1, 1.5), "earth1").dot(x - 1, y - 1, "earth3", 2)
        else:
            sprite.line(x, y, x + 4, y, "earth1", inner)


def pond(width, height, seed, frozen=False):
    """Water in a rim of earth; the far bank throws its shade on it."""
    sprite, rng = Sprite(width, height), np.random.default_rng(seed)
    x, y, rx, ry = width / 2, height / 2, width / 2 - 5, height / 2 - 5
    water = sprite.ball(x, y, rx * .8, ry * .8).mask
    for k in range(14):
        angle = k / 14 * 2 * math.pi
        water |= sprite.ball(x + math.cos(angle) * rx * .62, y + math.sin(angle) * ry * .6,
                             rx * rng.uniform(.32, .40), ry * rng.uniform(.34, .42)).mask
    rim = grow(water, 3)
    shade, face, light = ("water2", "water3", "stone4") if frozen else ("water1", "water2", "water3")
    sprite.fill(rim, "earth2").fill(rim & ~np.roll(rim, 2, 0), "earth1")
    sprite.fill(water, face).fill(water & ~np.roll(water, 4, 0), shade)
    sprite.fill(water & ~np.roll(water, 1, 0), "water1" if frozen else "water0")
    sprite.fill(water & ~np.roll(water, -1, 0), light)

    inner = shrink(water, 6)
    places = np.argwhere(inner)
    for k in range(int(rx * ry / 110)):
        py, px = places[rng.integers(len(places))]
        length = int(rng.integers(4, 11))
        if frozen:
            sprite.line(px, py, px + length, py - length // 2, light, inner)
        else:
            sprite.line(px, py, px + length, py, light, inner)
    if not frozen:
        for dx, dy, size in ((-.32, .22, 5), (-.08, .42, 3.6), (.38, -.1, 4.4))[:3 if width > 80 else 2]:
            lily_pad(sprite, x + dx * rx, y + dy * ry, size)
        sprite.rows(int(x - .3 * rx) - 2, int(y + .2 * ry) - 5, [".p.p.", "ppwpp", ".pwp."],
                    {"p": "red3", "w": "paper"})
    return sprite


def ripples(width, height, n):
    """Glints that wander over the water; each comes and goes in its own time."""
    sprite, rng = Sprite(width, height), np.random.default_rng(width)
    for k in range(width * height // 210):
        x, y = rng.uniform(.1, .75) * width, (k + .5) / (width * height // 210) * height
        moment = (n + k) % 4
        length = (3, 7, 5, 0)[moment]
        if length:
            sprite.dot(x + moment * 2, y, "water3", length)
    return sprite


def lily_pad(sprite, x, y, size):
    notch = sprite.polygon([(x, y), (x + size * 1.3, y - size * .6), (x + size * 1.3, y + .3)]).mask
    leaf = sprite.ball(x, y, size, size * .62).mask & ~notch
    sprite.fill(np.roll(leaf, 1, 0), "water1").fill(leaf, "leaf3")
    sprite.fill(leaf & (sprite.X + sprite.Y < x + y - 1), "grass3")
