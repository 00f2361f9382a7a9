"""Large patches of another ground, and the banks between high and low: they lie on a map's own ground.

Patches have no edge line, so any number of them that overlap make one field of any shape.
"""
import math

import numpy as np

from ground import BRACKEN, HEATHER, SHRUB_TONES, TALL_TUFTS, TUFTS, pebble
from pixels import LIGHT, Frame, Sprite

SHAPES = [(148, 100), (128, 92), (76, 52)]

# What covers the ground, by the season's ending of its name: a face, dabs on it, tufts and their tips, and what grows there.
PATCHES = {
    "lush": dict(face="grass1", dabs="lush2", dark="leaf3", tips="blade", tufts=9),
    "lush_summer": dict(face="lush2", dabs="lush1", dark="leaf2", tips="grass3", tufts=9),
    "lush_autumn": dict(face="heath2", dabs="fern", dark="heath1", tips="earth3", tufts=7, bracken=3),
    "lush_snow": dict(face="snow", dabs="stone4", dark="stone3", tips="paper", tufts=5),
    "hay": dict(face="dry3", dabs="dry2", dark="dry1", tips="gold3", tufts=12),
    "hay_autumn": dict(face="earth3", dabs="wood4", dark="earth1", tips="paper", tufts=12),
    "soil": dict(face="earth2", dabs="earth3", dark="earth1", tips="earth3", stones=4),
    "heather": dict(face="moss", dabs="moor2", dark="moor1", tips="blade", tufts=3, heather=9),
    "heather_autumn": dict(face="fern", dabs="heath2", dark="heath1", tips="earth3", tufts=3, heather=7, bracken=3),
    "scree": dict(face="gravel1", dabs="gravel2", dark="stone2", tips="stone4", stones=15),
}

# What hangs over a bank's edge in each season: its tips and what is below them.
BANKS = {"": ("blade", "leaf3"), "_autumn": ("earth3", "dry1"), "_snow": ("paper", "snow")}


def frames():
    for name, look in PATCHES.items():
        for number, (width, height) in enumerate(SHAPES):
            yield Frame(f"decor/{name}_{number}", patch(width, height, number, **look))
    for season, tones in BANKS.items():
        for end in ("", "_w", "_e"):
            yield Frame(f"decor/bank{season}{end}", bank(end, *tones))
    yield Frame("decor/square", square())


def patch(width, height, seed, face, dabs, dark, tips, tufts=0, stones=0, heather=0, bracken=0):
    sprite, rng = Sprite(width, height), np.random.default_rng(20 + seed)
    middle_x, middle_y = width / 2, height / 2
    ground = sprite.ball(middle_x, middle_y, width * .38, height * .36).mask
    for k in range(16):
        angle = k / 16 * 2 * math.pi
        ground |= sprite.ball(middle_x + math.cos(angle) * width * .33, middle_y + math.sin(angle) * height * .31,
                              width * rng.uniform(.09, .15), height * rng.uniform(.1, .17)).mask
    sprite.fill(ground, face)
    for _ in range(int(width * height / 420)):
        x, y = rng.uniform(.16, .84) * width, rng.uniform(.18, .82) * height
        sprite.fill(sprite.ball(x, y, rng.uniform(3, 8), rng.uniform(1.6, 3)).mask & ground, dabs)
    fray(sprite, ground, face)

    def place():
        angle, away = rng.uniform(0, 2 * math.pi), math.sqrt(rng.random()) * .36
        return int(middle_x + math.cos(angle) * away * width), int(middle_y + math.sin(angle) * away * height)

    share = width * height / (SHAPES[0][0] * SHAPES[0][1])
    for _ in range(round(stones * share)):
        pebble(sprite, *place(), rng.uniform(1.2, 3), dark)
    for shrub in [HEATHER] * round(heather * share) + [BRACKEN] * round(bracken * share):
        x, y = place()
        sprite.rows(x - 4, y - 2, shrub, {"d": dark, **SHRUB_TONES})
    for k in range(round(tufts * share)):
        x, y = place()
        sprite.rows(x - 4, y - 2, (TALL_TUFTS if k % 2 else TUFTS)[rng.integers(3)], {"d": dark, "l": tips})
    return sprite


def fray(sprite, ground, tone):
    """Blades stand over the far edge, and gaps open in the near one."""
    for y, x in zip(*np.where(ground & ~np.roll(ground, 1, 0))):
        kind = (x * 7 + y * 3) % 11
        if kind in (0, 3, 4, 8) and y > 2:
            sprite.dot(x, y - 1 - (kind == 4), tone, 1, 1 + (kind == 4))
    for y, x in zip(*np.where(ground & ~np.roll(ground, -1, 0))):
        if (x * 5 + y) % 7 in (0, 3, 4):
            sprite.pixels[y - (x + y) % 2:y + 1, x] = -1


def bank(end, tips, grass):
    """A grassy step down towards the south, in pieces of 64 pixels; at an end it sinks into the ground."""
    sprite = Sprite(64, 24)
    for x in range(64):
        open_end = {"_w": x, "_e": 63 - x}.get(end, 64)
        high = round(12 * math.sin(min(1, open_end / 52) * math.pi / 2) + 1.4 * math.sin(x / 32 * 2 * math.pi))
        top = 20 - high
        if high < 4:
            continue
        sprite.dot(x, top, "earth1", 1, high).dot(x, top + high - 1, "wood2")
        if (x * 5) % 13 in (0, 1, 6):
            sprite.dot(x, top + 4 + x % 4, "earth2", 1, 2)
        if (x * 3) % 17 in (0, 1):
            sprite.dot(x, top + 6 + x % 3, "wood2", 1, 2)
        hang = 2 + (x * 7 % 5 in (0, 3)) + 2 * (x * 11 % 7 == 0)  # grass over the edge
        sprite.dot(x, top - 1, tips).dot(x, top, grass, 1, min(hang, high))
        if x * 7 % 6 == 1:
            sprite.dot(x, top + high - 2, grass, 1, 2)
    return sprite


# ---- the middle of a village

SQUARE = 304, 208  # pixels; a circle, seen from the south
COBBLES, PALE = ("earth3", "earth3", "earth3", "paper", "earth2"), ("paper", "paper", "paper", "earth3")
EMBER = [(.265, .33, 32, ("water2", "water2", "water3")), (.2, .265, 24, ("red3", "red3", "red2")),
         (.13, .2, 16, ("gold2", "gold2", "red3")), (.06, .13, 8, ("gold2", "gold3")), (0, .06, 1, ("paper",))]


def square():
    """A sun laid in stone, with an ember for its heart. At the edge the grass takes the cobbles back."""
    sprite, rng = Sprite(*SQUARE), np.random.default_rng(3)
    for inner, missing in ((.93, .55), (.86, .2), (.79, 0), (.72, 0)):
        lay_ring(sprite, rng, inner, inner + .07, round(inner * 62), COBBLES, missing=missing)
    for inner in (.585, .515, .445, .375, .305):
        lay_ring(sprite, rng, inner, inner + .07, round(inner * 62), PALE)
    lay_ring(sprite, rng, .655, .72, 56, ("stone3", "stone3", "stone4"))
    for k in [*range(1, 16, 2), *range(0, 16, 2)]:  # the long rays lie over the short ones
        ray(sprite, k / 16, *((.55, "red3", "skin1") if k % 2 else (.645, "gold2", "gold1")))
    sprite.fill(sprite.ball(*on_square(0, 0), 51, 34.7), "wood2")
    for ring in EMBER:
        lay_ring(sprite, rng, *ring, joint="wood2")
    return sprite


def on_square(away, turn):
    """The pixel so far from the middle, 1 at the edge, and so far round it, 1 for the whole way."""
    angle = turn * 2 * math.pi
    return SQUARE[0] / 2 + math.cos(angle) * away * 150, SQUARE[1] / 2 + math.sin(angle) * away * 102


def lay_ring(sprite, rng, inner, outer, count, tones, joint="earth1", missing=0):
    """So many stones, each in one of the tones; some are missing."""
    x, y = (sprite.X - SQUARE[0] / 2) / 150, (sprite.Y - SQUARE[1] / 2) / 102
    away, turn = np.hypot(x, y), np.arctan2(y, x) / (2 * math.pi) % 1
    stone = np.floor(turn * count + inner * 37) % count
    for k in range(count):
        if rng.random() < missing:
            continue
        place = (away >= inner) & (away < outer) & (stone == k)
        face = place & np.roll(place, 1, 0) & np.roll(place, 1, 1)
        sprite.fill(place, joint).fill(face, tones[rng.integers(len(tones))])


def ray(sprite, turn, reach, lit, shaded):
    """Two facets that meet in a ridge; the one towards the light is the brighter."""
    for side in (-1, 1):
        facet = sprite.polygon([on_square(reach, turn), on_square(.32, turn + side * .031), on_square(.2, turn)])
        angle = (turn + side / 4) * 2 * math.pi
        faces_light = math.cos(angle) * LIGHT[0] + math.sin(angle) * LIGHT[1] > 0
        sprite.fill(facet, lit if faces_light else shaded)
