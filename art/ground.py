"""The ground: tiles of 128 pixels (4 world units), eight of a kind, any two of which fit side by side.

All tiles of a kind share the same patches in a band along their edges and differ inside.
"""
import numpy as np

from pixels import Frame, Sprite, colour, ramp

SIZE = 128
VARIANTS = 8

# What each place looks like in each season: two near tones, a dark one for tufts and a light one for their tips,
# and how many of each small thing a tile has.
GROUNDS = {
    "meadow/spring": dict(base="grass3", patch="grass2", dark="grass1", tips="blade", tufts=10,
                          flowers=[("paper", "gold2"), ("red3", "gold3"), ("paper", "red3")], blooms=2),
    "meadow/summer": dict(base="grass2", patch="grass1", dark="leaf3", tips="blade", tufts=13,
                          flowers=[("gold2", "gold1"), ("paper", "gold2"), ("blue2", "paper")], blooms=1),
    "meadow/autumn": dict(base="dry3", patch="dry2", dark="dry1", tips="earth3", tufts=11, leaves=9),
    "meadow/winter": dict(base="stone4", patch="snow", dark="stone3", tips="paper", tufts=5, drifts=4),
    "highland/spring": dict(base="moor3", patch="moor2", dark="moor1", tips="blade", tufts=9, stones=3, slabs=1,
                            flowers=[("epic2", "paper")], blooms=1),
    "highland/summer": dict(base="moor3", patch="moor2", dark="moor1", tips="grass3", tufts=9, stones=3, slabs=1,
                            heather=4),
    "highland/autumn": dict(base="heath3", patch="heath2", dark="heath1", tips="earth3", tufts=9, stones=3, slabs=1,
                            heather=2, bracken=4),
    "highland/winter": dict(base="snow", patch="stone4", dark="stone3", tips="stone4", tufts=4, stones=4, slabs=1,
                            drifts=2),
}

TUFTS = [["d...d", "dd.dd", ".ddd."], ["..d..", "d.d.d", ".ddd."], ["...d.", "d.d.d", "ddd.."]]
TALL_TUFTS = [["...l....", "l..l..l.", "dl.d.ld.", ".dldld..", ".ddddd.."],
              [".l...l..", ".dl..d.l", "l.d.ld.d", "dddldd..", "..dddd.."],
              ["..l.....", "..d.l..l", "l.dld.d.", ".dddddd.", "..ddd..."]]
FLOWERS = [[".c.", "cmc", ".c.", ".g.", "gg."], [".cc..", "cmmc.", "cmmc.", ".cc..", "..g..", ".gg.."]]
HEATHER = ["..p..p..", ".pq.pq.p", "pqpqpqpq", "dqddqdq.", ".dddddd."]
BRACKEN = ["..a...b.", "a.ab.ba.", ".abaabab", "daabaad.", ".ddddd.."]
SHRUB_TONES = {"p": "epic2", "q": "epic1", "a": "gold1", "b": "wood4"}
LEAVES = [["ab.", ".ab"], [".ba", "ab."], ["aab", ".a."]]


def frames():
    for name, look in GROUNDS.items():
        for variant in range(VARIANTS):
            yield Frame(f"ground/{name}/{variant}", ground_tile(variant, **look))
    for variant in range(4):
        yield Frame(f"safezone/paving/ground/{variant}", paving(variant))
        yield Frame(f"safezone/camp/ground/{variant}", trodden(variant))


def ground_tile(variant, base, patch, dark, tips, tufts=0, flowers=(), blooms=0, leaves=0, stones=0, slabs=0,
                heather=0, bracken=0, drifts=0):
    sprite = Sprite(SIZE, SIZE)
    sprite.pixels[:] = colour(base)
    lay_patches(sprite, variant, base, patch)

    rng = np.random.default_rng(40 + variant)
    free = free_places(rng)
    for _ in range(slabs if variant % 2 else 0):
        x, y = free(15)
        for dx, dy, size in ((-7, 1, 8), (5, -3, 6), (7, 4, 5)):
            slab(sprite, x + dx, y + dy, size, dark)
    for shrub in [HEATHER] * heather + [BRACKEN] * bracken:
        x, y = free(9)
        sprite.rows(x - 4, y - 2, shrub, {"d": dark, **SHRUB_TONES})
    for _ in range(stones):
        pebble(sprite, *free(7), rng.uniform(1.6, 4), dark)
    for k in range(tufts):
        x, y = free(8)
        shapes = TALL_TUFTS if k < 3 else TUFTS
        sprite.rows(x, y - (2 if k < 3 else 0), shapes[rng.integers(3)], {"d": dark, "l": tips})
    for _ in range(blooms if variant % 3 != 1 else 0):
        x, y = free(12)
        petals, middle = flowers[variant % len(flowers)]
        for k, (dx, dy) in enumerate(((-8, -3), (1, -6), (6, 3), (-3, 5), (13, -3))[:3 + variant % 3]):
            sprite.rows(x + dx, y + dy, FLOWERS[(x + dx + k) % 2], {"c": petals, "m": middle, "g": "leaf3"})
    for _ in range(leaves):
        x, y = free(4)
        tones = ramp("autumn")
        light = rng.integers(2, 4)
        sprite.rows(x, y, LEAVES[rng.integers(3)], {"a": tones[light], "b": tones[light + 1]})
    for _ in range(drifts):
        x, y = free(9)
        width = rng.integers(6, 13)
        sprite.dot(x - width / 2, y, patch, width).dot(x - width / 2 + 2, y + 1, dark, width - 3)
    return sprite


def lay_patches(sprite, variant, base, patch, share=.40):
    """Dabs of the second tone wherever a smooth noise is low, with blades along the upper edges."""
    height, rng, rows = heights(variant), np.random.default_rng(5), 28
    gap = SIZE / rows
    for row in range(rows):
        for column in range(rows):
            dab_x = (column + .5 * (row % 2)) * gap + rng.uniform(-1, 1)
            dab_y = row * gap + rng.uniform(-1, 1)
            if height[int(dab_y) % SIZE, int(dab_x) % SIZE] < share:
                wrapped_dab(sprite, dab_x, dab_y, 3.7, 2.7, patch)
    sprite.tidy(2)

    patch, base = colour(patch), colour(base)
    covered = sprite.pixels == patch
    for y, x in zip(*np.where(covered & ~np.roll(covered, 1, 0))):
        kind = (x * 7 + y * 3) % 11
        if kind in (0, 4):
            sprite.pixels[(y - 1) % SIZE, x] = patch
        if kind == 4:
            sprite.pixels[(y - 2) % SIZE, x] = patch
    for y, x in zip(*np.where(covered & ~np.roll(covered, -1, 0))):
        if (x * 5 + y) % 7 in (0, 3):
            sprite.pixels[y, x] = base


def heights(variant):
    """Smooth hills, the same for all variants near the edges."""
    y, x = np.mgrid[0:SIZE, 0:SIZE]
    inside = np.clip((np.minimum.reduce([x, y, SIZE - 1 - x, SIZE - 1 - y]) - 8) / 22, 0, 1)
    inside = inside * inside * (3 - 2 * inside)
    shared = hills(1) + .09
    own = hills(100 + variant)
    return (1 - inside) * shared + inside * own


def hills(seed):
    return noise(seed, 3) * .45 + noise(seed + 100, 7) * .35 + noise(seed + 200, 14) * .20


def noise(seed, cells):
    """Smooth noise from 0 to 1 that goes on over the tile's edges."""
    grid = np.random.default_rng(seed).random((cells, cells))
    place = np.arange(SIZE) * cells / SIZE
    start = place.astype(int)
    share = place - start
    share = share * share * (3 - 2 * share)
    end = (start + 1) % cells
    upper = grid[start][:, start] * (1 - share) + grid[start][:, end] * share
    lower = grid[end][:, start] * (1 - share) + grid[end][:, end] * share
    return upper * (1 - share[:, None]) + lower * share[:, None]


def wrapped_dab(sprite, x, y, rx, ry, tone):
    """An ellipse that goes on at the opposite edge."""
    rows, columns = np.mgrid[int(y - ry) - 1:int(y + ry) + 2, int(x - rx) - 1:int(x + rx) + 2]
    inside = ((columns + .5 - x) / rx) ** 2 + ((rows + .5 - y) / ry) ** 2 <= 1
    sprite.pixels[rows[inside] % SIZE, columns[inside] % SIZE] = colour(tone)


def free_places(rng):
    """A function that finds a place for a thing of a given radius, away from the edges and from earlier things."""
    taken = []

    def find(radius):
        for attempt in range(200):
            x, y = rng.uniform(11, SIZE - 13, 2)
            space = radius * (1 - attempt / 200)
            if all((x - a) ** 2 + (y - b) ** 2 > (space + r) ** 2 for a, b, r in taken):
                break
        taken.append((x, y, radius))
        return int(x), int(y)

    return find


def slab(sprite, x, y, size, dark):
    """Bare rock, level with the ground."""
    shape = [(-1, .1), (-.6, -.5), (.3, -.6), (1, -.2), (.8, .4), (-.2, .6)]
    for shift, tone in ((1, dark), (0, "stone3")):
        sprite.fill(sprite.polygon([(x + dx * size, y + dy * size + shift) for dx, dy in shape]), tone)
    sprite.line(x - size * .4, y - size * .3, x + size * .3, y - size * .35, "snow")
    sprite.line(x, y, x + 2, y + size * .4, "stone2")


def pebble(sprite, x, y, size, dark):
    sprite.fill(sprite.ball(x, y + 1, size + .6, size * .7), dark)
    sprite.fill(sprite.ball(x, y, size, size * .7), "stone3")
    sprite.fill(sprite.ball(x - size * .25, y - size * .25, size * .6, size * .35), "stone4")


# ---- safe zones: what people did to the ground; between it the map's own ground is seen, in any season

def paving(variant):
    """Flat stones in loose groups, grass between them."""
    rng, rows, columns = np.random.default_rng(7), 12, 8
    centres = []
    for row in range(rows):
        for column in range(columns):
            centres.append((((column + .5 * (row % 2) + rng.uniform(.3, .7)) * SIZE / columns) % SIZE,
                            (row + rng.uniform(.35, .65)) * SIZE / rows))
    y, x = np.mgrid[0:SIZE, 0:SIZE] + .5
    distance = []
    for centre_x, centre_y in centres:
        dx, dy = np.abs(x - centre_x), np.abs(y - centre_y)
        distance.append(np.hypot(np.minimum(dx, SIZE - dx), np.minimum(dy, SIZE - dy) * 1.35))
    nearest = np.argmin(distance, 0)
    first, second = np.partition(distance, 1, 0)[:2]

    sprite, shared, own = Sprite(SIZE, SIZE), heights(0), heights(variant)
    for k, (centre_x, centre_y) in enumerate(centres):
        at_edge = not (20 < centre_x < SIZE - 20 and 16 < centre_y < SIZE - 16)
        height = (shared if at_edge else own)[int(centre_y) % SIZE, int(centre_x) % SIZE]
        if height > .47:
            continue
        stone = (nearest == k) & (second - first > 2.6)
        face = ("earth3", "earth3", "earth3", "paper", "earth2")[(k * 7 + k // 5) % 5]
        sprite.fill(np.roll(stone, 1, 0), "earth1").fill(stone, face)
    return sprite


def trodden(variant, share=.50):
    """Bare earth where many feet went, and straw."""
    sprite, rng = Sprite(SIZE, SIZE), np.random.default_rng(80 + variant)
    height, places = heights(variant), np.random.default_rng(6)
    for _ in range(1100):
        x, y = places.uniform(0, SIZE, 2)
        if height[int(y), int(x)] < share:
            wrapped_dab(sprite, x, y, 4.2, 3, "earth2")
    sprite.tidy(2)
    earth = sprite.pixels >= 0
    lip = earth & ~np.roll(earth, 1, 0)
    sprite.fill(lip & (np.roll(lip, 1, 1) | np.roll(lip, -1, 1)), "earth1")
    free = free_places(rng)
    for _ in range(9):
        x, y = free(5)
        if earth[y, x]:
            sprite.line(x, y, x + rng.integers(2, 5), y - 1, ("earth3", "gold2")[rng.integers(2)])
    return sprite
