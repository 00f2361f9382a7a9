"""The ground of clans' land and what encloses it, richer with the clan's rank: trodden earth behind a rope, boards behind a
palisade, a paved court behind a low wall. Both are laid like those of safe zones.
"""
import numpy as np

from borders import PERIOD, frame
from ground import SIZE, heights, trodden
from pixels import Frame, Sprite

VARIANTS = 4
DEPTH = 26  # of the frames


def frames():
    for look, ground in enumerate((earth, boards, court)):
        for variant in range(VARIANTS):
            yield Frame(f"clanzone/ground/{look}/{variant}", ground(variant))
    yield from rope_fence("clanzone/border/0")
    yield from frame("clanzone/border/1", [trunk(k) for k in range(4)], DEPTH, gap=8, side_gap=8)
    yield from frame("clanzone/border/2", [wall(k, 8) for k in range(4)], DEPTH, gap=16, side_gap=16,
                     side_things=[wall(k, 17) for k in range(4)])


# ---- grounds: the map's own shows through, in any season

def earth(variant):
    return trodden(variant, share=.62)


def boards(variant):
    """A floor of boards; some are missing."""
    faces = ("earth3", "earth2", "earth2", "earth3", "earth2")
    return laid(variant, height=8, widths=(34, 42, 52), share=.70, faces=faces, joint="earth1", nails=True)


def court(variant):
    """Dressed slabs; grass took some."""
    return laid(variant, height=16, widths=(20, 24, 20, 16, 24, 24), share=.71, faces=("stone3",), joint="stone2")


def laid(variant, height, widths, share, faces, joint, nails=False):
    """Rows of long pieces. All variants have the same joints, so that a piece goes on in the next tile, and differ in which
    ones are missing."""
    sprite, shared, own = Sprite(SIZE, SIZE), heights(0), heights(variant)
    for row, top in enumerate(range(0, SIZE, height)):
        left = row * 29 % SIZE
        for k, width in enumerate(widths):
            at_edge = left + width > SIZE or top in (0, SIZE - height)
            if (shared if at_edge else own)[top + height // 2, (left + width // 2) % SIZE] < share:
                piece = Sprite(SIZE, SIZE)
                piece.fill(piece.rect(0, top, width, height), joint)
                piece.fill(piece.rect(0, top, width - 1, height - 1), faces[(row * 3 + k * 2 + row // 2) % len(faces)])
                if nails:
                    piece.dot(2, top + 3, joint).dot(width - 4, top + 3, joint)
                piece.pixels = np.roll(piece.pixels, left, 1)
                sprite.paste(piece)
            left = (left + width) % SIZE
    return sprite


# ---- frames

def rope_fence(name, gap=32):
    """Posts with a rope from one to the next."""
    middle, ends = DEPTH // 2, range(-gap // 2, PERIOD + gap, gap)
    across = Sprite(PERIOD + 2 * gap, DEPTH)
    for x in ends:
        rope(across, [(x + gap, 8), (x + gap * 1.5, 10), (x + 2 * gap, 8)])
    for x in ends:
        post(across, x + gap, middle)
    down = Sprite(DEPTH, PERIOD + 2 * gap)
    for y in ends:
        post(down, middle, y + gap)
        rope(down, [(middle, y + gap - 4), (middle + 1, y + gap * 1.5 - 4), (middle, y + 2 * gap - 4)])
    across.outline("wood0")
    down.outline("wood0")
    for side, picture in (("top", across), ("bottom", across), ("left", down), ("right", down)):
        piece = Sprite(*((PERIOD, DEPTH) if picture is across else (DEPTH, PERIOD)))
        beyond = (-gap, 0) if picture is across else (0, -gap)
        yield Frame(f"{name}/{side}", piece.paste(picture, *beyond))

    for corner, inward_x, inward_y in (("TopLeft", 1, 1), ("TopRight", -1, 1), ("BottomLeft", 1, -1),
                                       ("BottomRight", -1, -1)):
        large = Sprite(3 * DEPTH, 3 * DEPTH)
        x = y = 1.5 * DEPTH
        rope(large, [(x, y - 4), (x + inward_x * gap, y - 2)])
        if inward_y < 0:
            rope(large, [(x, y - 4), (x, y - 4 - gap)])
        post(large, x, y)
        if inward_y > 0:
            rope(large, [(x, y - 4), (x, y - 4 + gap)])
        yield Frame(f"{name}/corner{corner}", Sprite(DEPTH, DEPTH).paste(large.outline("wood0"), -DEPTH, -DEPTH))


def rope(sprite, points):
    sprite.fill(sprite.path(points, 1.2), "earth1")
    sprite.fill(sprite.path([(x - .5, y - .5) for x, y in points], .7), "earth3")


def post(sprite, x, y):
    """Stands with its middle at (x, y)."""
    x, y = int(x), int(y)
    sprite.fill(sprite.rect(x - 2, y - 8, 5, 17), "wood3").fill(sprite.rect(x + 1, y - 8, 2, 17), "wood2")
    sprite.fill(sprite.rect(x - 2, y - 8, 5, 2), "wood4").fill(sprite.rect(x - 2, y - 5, 5, 3), "earth3")


def trunk(k):
    """One of a close row of pointed trunks, with a rope round them."""
    sprite, top = Sprite(10, 24), (3, 1, 2, 4)[k]
    sprite.fill(sprite.polygon([(1, 23), (1, top + 4), (5, top), (9, top + 4), (9, 23)]), "wood3")
    sprite.fill(sprite.rect(1, top + 4, 2, 19 - top), "wood4").fill(sprite.rect(7, top + 4, 2, 19 - top), "wood2")
    sprite.fill(sprite.rect(1, 13, 8, 2), "earth3").fill(sprite.rect(1, 15, 8, 1), "wood1")
    return sprite.outline("wood0")


def wall(k, depth):
    """A piece of wall below its capstone, which is as deep as the wall goes on away from us."""
    sprite = Sprite(18, depth + 14)
    sprite.fill(sprite.rect(1, depth, 16, 13), "stone2").fill(sprite.rect(1, depth + 6, 16, 1), "stone1")
    sprite.dot((6, 10, 8, 12)[k], depth + 1, "stone1", 1, 5).dot((11, 4, 13, 6)[k], depth + 7, "stone1", 1, 6)
    sprite.fill(sprite.rect(1, 1, 16, depth), "stone3").fill(sprite.rect(1, 1, 16, 2), "stone4")
    sprite.fill(sprite.rect(1, depth, 16, 1), "stone1")
    return sprite.outline("stone0")
