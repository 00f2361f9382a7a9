"""Frames round a map and round a safe zone: things in a row along each side, and a corner where two rows meet.

Things repeat after PERIOD pixels, so a side may be as long as it likes. A piece is a window on a place full of things;
what crosses its edge goes on in the next piece.
"""
import numpy as np

from nature import SNOWY, foliage, rock
from pixels import Frame, Sprite, ramp

PERIOD = 128


def frames():
    yield from frame("border/hedge", bushes("leaf"), depth=56, gap=20, wild=5)
    yield from frame("border/hedge_snow", bushes(SNOWY), depth=56, gap=20, wild=5)
    yield from frame("border/rocks", boulders(None), depth=56, gap=26, wild=6)
    yield from frame("border/rocks_snow", boulders(SNOWY[1:]), depth=56, gap=26, wild=6)
    yield from frame("safezone/paving", [kerbstone(k) for k in range(4)], depth=20, gap=16, side_gap=14, wild=1)
    yield from frame("safezone/camp", [stake(k) for k in range(4)], depth=24, gap=16, side_gap=16, wild=1)


def bushes(colours):
    shapes = [[(11, 18, 10, 9), (31, 18, 10, 9), (21, 13, 13, 11), (21, 21, 12, 8)],
              [(12, 16, 11, 10), (28, 20, 12, 8), (24, 12, 11, 9), (16, 22, 11, 7)],
              [(20, 14, 14, 12), (10, 21, 9, 7), (31, 20, 10, 8)]]
    return [foliage(44, 32, lumps, colours, seed).outline(ramp(colours)[0]) for seed, lumps in enumerate(shapes)]


def boulders(cover):
    return [rock(seed=seed, width=width, height=height, cover=cover)
            for seed, width, height in ((10, 44, 36), (12, 36, 40), (13, 40, 30), (15, 34, 34))]


def kerbstone(k):
    """A flat stone, low enough to step over."""
    sprite = Sprite(18, 14)
    sprite.fill(sprite.ball(9, 7.5, (6.4, 5.4, 6, 5)[k], 4.4, power=3), "stone2")
    sprite.fill(sprite.ball(9, 6, (6.4, 5.4, 6, 5)[k], 3.6, power=3), "stone3")
    sprite.fill(sprite.ball(7.5, 5, 3.4, 1.6), "stone4")
    return sprite.outline("stone1")


def stake(k):
    """A short pointed stake with a band of colour."""
    sprite, top = Sprite(10, 20), (4, 3, 5, 4)[k]
    sprite.fill(sprite.polygon([(3, 18), (3, top + 3), (5, top), (7, top + 3), (7, 18)]), "wood3")
    sprite.fill(sprite.rect(6, top + 3, 1, 15 - top), "wood2").fill(sprite.rect(3, 10, 4, 2), ("red2", "paper")[k % 2])
    return sprite.outline("wood0")


def frame(name, things, depth, gap, side_gap=None, side_things=None, wild=0):
    """The eight pieces of a frame `depth` pixels deep. `wild` is how far things stand out of line; on the left and right
    there may be others."""
    rng = np.random.default_rng(len(name))
    row = line_of(things, gap, wild, rng)
    column = line_of(side_things or things, side_gap or gap * .7, wild, rng)

    across = [(x, depth / 2 + aside, thing) for x, aside, thing in row]
    down = [(depth / 2 + aside, y, thing) for y, aside, thing in column]
    yield Frame(f"{name}/top", window(across, 0, 0, PERIOD, depth))
    yield Frame(f"{name}/bottom", window(across, 0, 0, PERIOD, depth))
    yield Frame(f"{name}/left", window(down, 0, 0, depth, PERIOD))
    yield Frame(f"{name}/right", window(down, 0, 0, depth, PERIOD))

    # At a corner both lines start from one point; the map lies towards (inward_x, inward_y).
    for corner, inward_x, inward_y in (("TopLeft", 1, 1), ("TopRight", -1, 1), ("BottomLeft", 1, -1),
                                       ("BottomRight", -1, -1)):
        across = [(x, aside - inward_y * depth / 2, thing) for x, aside, thing in row if x * inward_x > -depth / 2]
        down = [(aside - inward_x * depth / 2, y, thing) for y, aside, thing in column if y * inward_y > -depth / 2]
        x, y = (-depth if inward_x > 0 else 0), (-depth if inward_y > 0 else 0)
        yield Frame(f"{name}/corner{corner}", window(across + down, x, y, depth, depth))


def line_of(things, gap, wild, rng):
    """Things along a line from one period before its start to two after it: how far along, how far out of line, which."""
    count = round(PERIOD / gap)
    period = [((k + .5) * PERIOD / count, rng.uniform(-wild, wild),
               things[(k * 7 + k // 3) % len(things)]) for k in range(count)]
    return [(along + turn * PERIOD, aside, thing) for turn in (-1, 0, 1) for along, aside, thing in period]


def window(placed, x, y, width, height):
    """What is seen of the things from (x, y) on, the near ones in front."""
    picture = Sprite(width, height)
    for thing_x, thing_y, thing in sorted(placed, key=lambda place: (place[1], place[0])):
        picture.paste(thing, thing_x - x - thing.width / 2, thing_y - y - thing.height / 2)
    return picture
