"""Trees and rocks in the six stages of a farm tile, and shadows.

A stage is a number from 0 (whole) to 5 (a stump or rubble).
"""
import math

import numpy as np

from pixels import LIGHT, Frame, Sprite, grow, ramp

STAGES = range(6)
SHADOW_WIDTHS = (8, 12, 16, 24, 32, 48, 64)

# Ramps of leaves, for the seasons. Snow lies where the light falls.
SNOWY = ["leaf0", "leaf1", "leaf2", "stone3", "stone4", "stone4"]
BLOSSOM = ["red0", "blossom1", "blossom2", "blossom3", "paper", "paper"]
BARK = dict(cuts=(-.2, .35, .86, 2))


def frames():
    for look, colours, seed in (("oak", "leaf", 1), ("beech", "leaf", 9), ("oak_blossom", BLOSSOM, 1),
                                ("oak_autumn", "autumn", 1), ("beech_autumn", "autumn", 8), ("oak_snow", SNOWY, 1)):
        for stage in STAGES:
            yield Frame(f"tile/{look}/{stage}", round_tree(colours, seed, stage), (33, 75))
    for look, colours in (("pine", "leaf"), ("pine_snow", SNOWY)):
        for stage in STAGES:
            yield Frame(f"tile/{look}/{stage}", pine(colours, 5, stage), (29, 87))
    for stage in STAGES:
        yield Frame(f"tile/rock/{stage}", rock(seed=10, stage=stage), (22, 37))
        yield Frame(f"tile/rock_moss/{stage}", rock(seed=3, stage=stage, cover="leaf"), (22, 37))
        yield Frame(f"tile/rock_snow/{stage}", rock(seed=3, stage=stage, cover=SNOWY[1:]), (22, 37))
        yield Frame(f"tile/iron/{stage}", rock("plum", seed=8, stage=stage, ore="rust", spikes=.12), (22, 37))
    for width in SHADOW_WIDTHS:
        yield Frame(f"shadow/{width}", shadow(width))


def shadow(width):
    height = max(3, round(width * .3))
    sprite = Sprite(width, height)
    return sprite.fill(sprite.ball(width / 2, height / 2, width / 2, height / 2), "ink")


# ---- foliage

def foliage(width, height, lumps, colours, seed, leaf=3.1, gap=3.4, marks=7.5, cuts=(-.12, .30, .66, .90)):
    """A crown of leaves on ellipses (x, y, half width, half height), the back ones first.

    Light is sampled once for each dab of leaves, so that tones meet in the shape of leaves. It comes partly
    from the slope of the dab's own ellipse, partly from that of the whole crown."""
    sprite, rng, colours = Sprite(width, height), np.random.default_rng(seed), ramp(colours)
    left, right = min(x - rx for x, _, rx, _ in lumps), max(x + rx for x, _, rx, _ in lumps)
    top, bottom = min(y - ry for _, y, _, ry in lumps), max(y + ry for _, y, _, ry in lumps)
    crown = ((left + right) / 2, (top + bottom) / 2, (right - left) / 2, (bottom - top) / 2)

    dabs = []
    for layer, lump in enumerate(lumps):
        for x, y in lattice(lump[0] - lump[2], lump[1] - lump[3], lump[0] + lump[2], lump[1] + lump[3], gap, rng):
            u, v = place_on(lump, x, y)
            if u * u + v * v <= 1:
                whole_u, whole_v = place_on(crown, x, y)
                light = light_on(.58 * u + .42 * whole_u, .58 * v + .42 * whole_v) + rng.uniform(-.06, .06)
                dabs.append((layer, light, x, y))
    for _, light, x, y in sorted(dabs):  # dark dabs first
        sprite.fill(sprite.ball(x, y, leaf, leaf * .8), colours[min(5, int(np.digitize(light, cuts)) + 1)])
    sprite.tidy(2)
    mark_leaves(sprite, colours, lattice(left + 4, top + 3, right - 4, bottom - 3, marks, rng, shake=2))
    return sprite


def lattice(left, top, right, bottom, gap, rng, shake=.9):
    """Points in staggered rows, each a little out of place."""
    y, row = top, 0
    while y <= bottom:
        x = left + (row % 2) * gap / 2
        while x <= right:
            yield x + rng.uniform(-shake, shake), y + rng.uniform(-shake, shake) * .8
            x += gap
        y += gap * .78
        row += 1


def place_on(ellipse, x, y):
    return (x - ellipse[0]) / ellipse[2], (y - ellipse[1]) / ellipse[3]


def light_on(u, v):
    """The light on a ball at (u, v) from its middle."""
    return float(np.array([u, v, math.sqrt(max(0, 1 - min(1, u * u + v * v)))]) @ LIGHT)


def mark_leaves(sprite, colours, points):
    """Single leaves of three pixels, only where the tone around is even."""
    for x, y in points:
        x, y = int(x), int(y)
        around = sprite.pixels[y - 1:y + 3, x - 2:x + 3]
        if not (2 < x < sprite.width - 4 and 2 < y < sprite.height - 3) or (around != around[0, 0]).any():
            continue
        tone = colours.index(around[0, 0]) if around[0, 0] >= 0 else 0
        if tone >= 3:  # a leaf's shade in the light
            sprite.dot(x - 1, y, colours[tone - 1], 2).dot(x + 1, y + 1, colours[tone - 1])
        elif tone >= 1:  # a lit leaf in the shade
            sprite.dot(x, y, colours[tone + 1], 2).dot(x - 1, y + 1, colours[tone + 1])


# ---- trees

def trunk(sprite, x, top, base, radius):
    for side, cut in ((-1, .3), (1, .4)):  # roots
        sprite.shade(sprite.limb(x + side * 3, base - 3, 2.8, x + side * 9, base + .5, 1.5), "wood",
                     cuts=(-.2, cut, .85, 2))
    sprite.shade(sprite.path([(x, top), (x, base - 6), (x, base - 1)], [radius, radius + .3, radius + 1.6]), "wood",
                 **BARK)
    for dx, start, end in ((-2, 10, 5), (1, 13, 8), (0, 4, 1)):
        sprite.line(x + dx, base - start, x + dx, base - end, "wood1")


def axe_bites(sprite, x, y, count):
    """Notches in the trunk, left and right in turn, showing the pale wood."""
    for k in range(count):
        side = 1 if k % 2 == 0 else -1
        edge, notch_y = x - side * 5, y - k * 2 + (k % 2) * 3
        wood = sprite.pixels >= 0
        notch = sprite.polygon([(edge - side, notch_y - 3), (edge + side * 5, notch_y),
                                (edge - side, notch_y + 3)]).mask & wood
        sprite.fill(grow(notch) & ~notch & wood, "wood1")
        sprite.fill(notch, "earth3").fill(notch & (sprite.Y > notch_y), "wood4")


def crowned(sprite, crown, colours):
    """Seats a crown on its trunk, which it shades."""
    leaves = crown.pixels >= 0
    sprite.fill(np.roll(leaves, 4, 0) & (sprite.pixels >= 0) & ~leaves, "wood1")
    sprite.fill(grow(leaves) & ~leaves & (sprite.pixels >= 0), ramp(colours)[0])
    return sprite.paste(crown).outline(ramp(colours)[0])


def round_tree(colours, seed, stage=0):
    sprite = Sprite(66, 80)
    if stage == 5:
        return stump(sprite, 33, 75)
    trunk(sprite, 33, 46, 74, 4.2)
    axe_bites(sprite, 33, 63, stage)
    shift = np.random.default_rng(seed + 90).uniform(-1.5, 1.5, 12)
    lumps = [(33 + shift[0], 28, 21, 19), (15 + shift[1], 39 + shift[2], 12, 11),
             (51 + shift[3], 38 + shift[4], 12, 11),
             (22 + shift[5], 20 + shift[6], 14, 12), (44 + shift[7], 21 + shift[8], 13.5, 12),
             (33 + shift[9], 44 + shift[10], 15, 11), (33 + shift[11], 25, 13, 11)]
    lost = {2: (2,), 3: (2, 4), 4: (0, 2, 4)}.get(stage, ())
    lumps = [lump for k, lump in enumerate(lumps) if k not in lost]
    if stage == 4:
        lumps.append((30, 33, 15, 12))
    return crowned(sprite, foliage(66, 80, lumps, colours, seed), colours)


def pine(colours, seed, stage=0):
    """Needles hang in skirts; each lies over the one below and shades it."""
    sprite = Sprite(58, 92)
    if stage == 5:
        return stump(sprite, 29, 87)
    trunk(sprite, 29, 40, 86, 3.6)
    axe_bites(sprite, 29, 76, stage)
    skirts = [(73, 25, 22), (57, 21, 20), (41, 16.5, 19), (26, 11.5, 20)]  # foot, half width, height
    skirts = {2: [(72, 19, 21)] + skirts[1:], 3: skirts[1:], 4: [(56, 15, 18)] + skirts[2:]}.get(stage, skirts)
    crown, rng, tones = Sprite(58, 92), np.random.default_rng(seed), ramp(colours)
    for foot, half_width, height in skirts:
        skirt = pine_skirt(foot, half_width, height, tones, rng)
        needles = skirt.pixels >= 0
        shade_below(needles, crown, tones)
        crown.fill(grow(needles) & ~needles & (crown.pixels >= 0), tones[0]).paste(skirt)
    return crowned(sprite, crown, colours)


def shade_below(needles, crown, tones):
    """What hangs over a crown darkens it."""
    shaded = np.roll(needles, 4, 0) & ~needles & (crown.pixels >= 0)
    for tone in (2, 3, 4, 5):
        crown.pixels[shaded & (crown.pixels == tones[tone])] = tones[max(1, tone - 2)]


def pine_skirt(foot, half_width, height, tones, rng):
    """Rows of drooping tips from the fringe up; each tip is lit as one."""
    skirt, rows = Sprite(58, 92), 4
    for row in range(rows):
        y, width = foot - row * height / (rows + .6), half_width * (1 - row / (rows + .35))
        tips = max(2, round(width / 2.5))
        for tip in sorted(range(-tips, tips + 1), key=lambda tip: -abs(tip)):
            side = tip / tips
            x, tip_y = 29 + side * width * .94 + rng.uniform(-.5, .5), y + 1.2 + rng.uniform(-.6, .6)
            light = -side * .62 + row * .17 - .12 + rng.uniform(-.08, .08)
            tone = min(int(np.digitize(light, (-.38, .02, .44, .78))) + 1, 4 if row < 3 else 5)
            skirt.fill(skirt.limb(x - side * 2, tip_y - 6.5, 3.1, x + side * 1.2, tip_y - .4, 1.15), tones[tone])
    return skirt.tidy()


def stump(sprite, x, base):
    """What an axe leaves: a splintered stump and a few chips."""
    trunk(sprite, x, base - 11, base - 1, 6)
    sprite.fill(sprite.polygon([(x - 8, base - 12), (x - 7, base - 21), (x - 4, base - 15), (x - 2, base - 18),
                                (x, base - 12)]), "wood2")
    sprite.fill(sprite.polygon([(x - 7, base - 12), (x - 7, base - 20), (x - 5, base - 13)]), "wood3")
    sprite.fill(sprite.ball(x, base - 11, 7, 3.4), "wood4").fill(sprite.ball(x + .5, base - 10.6, 4.4, 1.9), "wood3")
    sprite.fill(sprite.ball(x + .5, base - 10.6, 2.6, 1), "wood4")
    for dx, dy, width in ((-16, 0, 4), (13, 1, 5), (17, -3, 3)):
        sprite.dot(x + dx, base + dy - 1, "earth3", width).dot(x + dx, base + dy, "wood3", width)
    return sprite.outline("wood0")


# ---- rocks

BITES = [  # what breaks off, as shares of the rock's width and height
    [(.60, -.1), (1.1, -.1), (1.1, .44), (.80, .36), (.70, .20)],
    [(-.1, -.1), (.40, -.1), (.30, .22), (.20, .30), (.13, .5), (-.1, .52)],
    [(-.1, -.1), (1.1, -.1), (1.1, .62), (.70, .50), (.52, .62), (.3, .54), (-.1, .66)],
]
CRACKS = [
    [(.50, .08), (.46, .26), (.56, .38), (.50, .56), (.58, .70)],
    [(.56, .38), (.74, .42), (.84, .56)],
    [(.46, .26), (.30, .36), (.24, .54), (.32, .74)],
    [(.50, .56), (.38, .66), (.40, .92)],
]
ORE_PLACES = [(.36, .34, 4.2), (.66, .50, 4.6), (.30, .66, 3.6), (.56, .80, 2.9), (.60, .22, 2.8)]


def rock(colours="stone", seed=1, stage=0, width=44, height=38, cover=None, ore=None, spikes=0):
    """A rough block in nine facets, each lit as one. `cover` lies on top of it, like moss."""
    sprite, rng, tones = Sprite(width, height + 4), np.random.default_rng(seed), ramp(colours)
    middle, half = (width / 2, height * .56), (width / 2 - 2.5, height * .44)
    corners = []
    for k in range(11):
        angle = k / 11 * 2 * math.pi + rng.uniform(-.12, .12)
        reach = 1 + rng.uniform(-.16, .06) + (spikes if k % 3 == 0 else 0)
        corners.append((middle[0] + math.cos(angle) * half[0] * reach,
                        min(height - 1.5, middle[1] + math.sin(angle) * half[1] * reach * 1.08)))
    solid = sprite.polygon(corners).mask
    for bite in BITES[:max(0, stage - 2)]:
        solid &= ~sprite.polygon([(x * width, y * height) for x, y in bite]).mask

    paint_facets(sprite, solid, tones, middle, half, rng)
    if cover:
        lay_cover(sprite, solid, ramp(cover), middle[0], middle[1] - half[1] * .30, seed)
    if ore:
        for x, y, size in ORE_PLACES:
            ore_lump(sprite, solid, x * width, y * height + 1, size, ramp(ore), tones[0])
    for k, crack in enumerate(CRACKS[:min(4, stage + 1) if stage else 0]):
        for (x0, y0), (x1, y1) in zip(crack, crack[1:]):
            for thick in range(2 if k == 0 and stage >= 3 else 1):
                sprite.line(x0 * width + thick, y0 * height, x1 * width + thick, y1 * height, tones[0], solid)
    rubble = [(width - 5, height - .5, 3.4), (4, height, 2.6), (width - 10.5, height + 1, 2.2)]
    for x, y, size in rubble[:stage if stage >= 2 else 0]:
        chip = sprite.polygon([(x - size, y + 1), (x - size * .5, y - size), (x + size * .6, y - size * .8),
                               (x + size, y + 1)])
        sprite.fill(chip, tones[2], line=tones[0]).fill(chip.mask & (sprite.X < x), tones[3])
    return sprite.outline(tones[0])


def paint_facets(sprite, solid, tones, middle, half, rng):
    centres = []
    for _ in range(27):
        angle, distance = rng.uniform(0, 2 * math.pi), math.sqrt(rng.uniform(0, 1)) * .95
        x, y = middle[0] + math.cos(angle) * half[0] * distance, middle[1] + math.sin(angle) * half[1] * distance
        if len(centres) < 9 and all((x - a) ** 2 + (y - b) ** 2 > (sprite.width / 4.4) ** 2 for a, b in centres):
            centres.append((x, y))
    facet = np.stack([(sprite.X - x) ** 2 + ((sprite.Y - y) * 1.25) ** 2 for x, y in centres]).argmin(0)
    tone = []
    for x, y in centres:
        light = light_on(.9 * (x - middle[0]) / half[0], (y - middle[1]) / half[1] - .12)
        tone.append(int(np.digitize(light + rng.uniform(-.08, .08), (-.02, .42, .80))) + 1)
    tone = np.array(tone)[facet]
    sprite.pixels[solid] = np.array(tones)[tone][solid]
    starts = solid & (np.roll(facet, (1, 1), (0, 1)) != facet) & (tone >= 3) & np.roll(solid, 1, 0)
    sprite.pixels[starts] = np.array(tones)[np.clip(tone + 1, 0, 4)][starts]  # a lit edge where a bright facet begins
    sprite.fill(solid & ~np.roll(solid, -2, 0), tones[1])


def lay_cover(sprite, solid, tones, middle, fringe, seed):
    wave = 2 * np.sin(sprite.X * .9) + 1.5 * np.sin(sprite.X * .37 + seed)
    top = solid & (sprite.Y < fringe + wave)
    sprite.fill(top, tones[3])
    sprite.fill(top & (sprite.X < middle - 1) & (sprite.Y < fringe - 4 + np.sin(sprite.X)), tones[4])
    sprite.fill(top & ~np.roll(top, -1, 0), tones[2])


def ore_lump(sprite, solid, x, y, size, tones, line):
    if not solid[min(sprite.height - 1, int(y)), int(x)]:
        return
    shape = [(-1, 0), (-.3, -.95), (.8, -.6), (1, .35), (.1, .9), (-.7, .6)]
    lump = sprite.polygon([(x + size * dx, y + size * dy) for dx, dy in shape]).mask & solid
    sprite.fill(grow(lump) & ~lump & solid, line).fill(lump, tones[2])
    sprite.fill(lump & (sprite.X + sprite.Y * 1.2 < x + y * 1.2 - size * .5), tones[3])
    sprite.fill(lump & (sprite.X + sprite.Y > x + y + size * .55), tones[1])
    glint = sprite.rect(int(x - size * .35), int(y - size * .55), 2, 1).mask
    sprite.fill(lump & glint, tones[4])
