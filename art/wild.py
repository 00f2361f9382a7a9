"""What grows and lies about on a map: grass, flowers, bushes, big trees, pebbles and crags."""
import numpy as np

from nature import BLOSSOM, SNOWY, crowned, foliage, rock, shade_below, trunk
from pixels import Sprite, drawn, ramp


def drawings():
    """As in decorations.py."""
    for season, colours in (("", "leaf"), ("_autumn", "autumn"), ("_snow", SNOWY)):
        yield "bush" + season, bush(colours, 4), 4
        yield "great_oak" + season, great_oak(colours), 7
        yield "willow" + season, willow(colours), 7
        yield "birch" + season, birch(colours), 6
        yield "poplar" + season, poplar(colours), 5
    yield "great_cherry", great_oak(BLOSSOM), 7
    yield "berry_bush", bush("leaf", 2, berries=("red2", "red3")), 4
    yield "tall_pine", tall_pine("leaf"), 6
    yield "tall_pine_snow", tall_pine(SNOWY), 6

    for season, grass in (("", GRASS), ("_autumn", DRY_GRASS), ("_snow", FROZEN_GRASS)):
        yield "grass_tuft" + season, drawn(GRASS_TUFT, grass), 1
        yield "tall_grass" + season, drawn(TALL_GRASS, grass), 1
        yield "reeds" + season, drawn(REEDS, {**grass, "b": "wood1", "B": "wood2"}), 1
    for name, petal, light, middle in (("white", "stone4", "paper", "gold2"), ("red", "red2", "red3", "gold3"),
                                       ("blue", "blue1", "blue2", "paper")):
        yield "flowers_" + name, drawn(FLOWERS, {"p": petal, "P": light, "m": middle, **GRASS}), 1
    yield "mushrooms", drawn(MUSHROOMS,
                             {"r": "red1", "R": "red2", "o": "red3", "w": "paper", "s": "earth3",
                              "S": "earth2"}, "ink"), 2
    yield "pebbles", pebbles(), 4
    for name, blocks in CRAGS.items():
        yield name, crag(blocks), 7
    for end in ("", "_w", "_e"):
        yield "cliff" + end, cliff(end), 5


# ---- small plants, pixel by pixel

GRASS = {"l": "blade", "d": "leaf3", "k": "leaf2"}
DRY_GRASS = {"l": "earth3", "d": "dry1", "k": "heath1"}
FROZEN_GRASS = {"l": "stone4", "d": "stone3", "k": "stone2"}
GRASS_TUFT = [
    "....l.......",
    "...ld...l...",
    ".l.dl..ld...",
    ".dl.dl.dl.l.",
    "..dldldl.ld.",
    "l..dddldld..",
    "dlddkddddd..",
    ".ddkkddkk..."]
TALL_GRASS = [
    "......l.........",
    "..l...dl....l...",
    "..dl..dl...ld.l.",
    "l..dl..dl..dl.dl",
    "dl.dl.l.dl.dl.dl",
    ".dl.dldl.dldl.d.",
    ".dl.ddldldddldd.",
    "..dlddddldddldd.",
    "..dddkddddkdddd.",
    "...dkkddkkddkd..",
    "....kkkkkkkkk..."]
REEDS = [
    "......B.........",
    "......b.....B...",
    "..B...b.....b...",
    "..b...b..l..b...",
    "..b...b.ld..b...",
    "..b.l.d.dl..b.l.",
    "..d.dldldl..d.dl",
    "l.d.dldldl.ld.d.",
    "dld..dldld.dldd.",
    ".ddl.dddldddldd.",
    "..ddlddddldddd..",
    "..dddkddddkddd..",
    "...kkkdkkkkkd...",
    "....kkkkkkkk...."]
FLOWERS = [
    "......pPp.......",
    ".pPp..Pmp..pPp..",
    ".Pmp..ppp..Pmp..",
    ".ppp...d...ppp..",
    "..d.pPpd.l..d...",
    "..d.Pmpdld..d.l.",
    ".ld.pppdldl.dld.",
    "..dl.ddddldddl..",
    "...ddkdddddkd...",
    "....kkkkkkkk...."]
MUSHROOMS = [
    "...............",
    "....RRRR.......",
    "..oRRwRRRr.....",
    ".oRwRRRRwrr....",
    ".oRRRRwRRrr....",
    ".RRRRRRRRrr.oR.",
    "..SwwwwwSS.oRwr",
    "....wwsS...RRrr",
    "....wwsS....ws.",
    "....wwsS....ws.",
    "....wwsS....ws.",
    "..............."]


# ---- bushes and big trees

def bush(colours, seed, berries=None):
    sprite = foliage(40, 28, [(11, 17, 9, 8), (29, 17, 9, 8), (20, 12, 11, 10), (20, 19, 10, 7)], colours, seed,
                     leaf=2.7, gap=3, marks=7)
    for x, y in ((11, 14), (19, 9), (27, 15), (20, 19), (32, 20), (8, 20)) if berries else ():
        sprite.fill(sprite.ball(x, y, 2), berries[0]).dot(x - 1, y - 1, berries[1])
    return sprite.outline(ramp(colours)[0])


def great_oak(colours):
    """A tree under which a market could be held."""
    sprite = Sprite(120, 128)
    for side, reach in ((-1, 22), (1, 20), (-1, 12)):
        sprite.shade(sprite.limb(60 + side * 5, 112, 5, 60 + side * reach, 121, 2), "wood", cuts=(-.2, .35, .85, 2))
    sprite.shade(sprite.path([(60, 60), (59, 96), (60, 116)], [8, 9, 12]), "wood", cuts=(-.1, .35, .86, 2))
    for x, y, length in ((54, 88, 12), (61, 84, 17), (66, 96, 10), (57, 108, 8), (63, 110, 7)):
        sprite.line(x, y, x, y + length, "wood1")
    sprite.fill(sprite.ball(61, 97, 3, 4), "wood0").fill(sprite.ball(61.5, 98, 1.6, 2.6), "ink")
    lumps = [(60, 46, 44, 30), (24, 58, 20, 16), (96, 57, 20, 16), (38, 30, 25, 19), (82, 32, 24, 19), (44, 66, 20, 14),
             (77, 66, 20, 14), (60, 26, 22, 19), (60, 50, 24, 18)]
    return crowned(sprite, foliage(120, 128, lumps, colours, 3, leaf=3.6, gap=3.9, marks=9), colours)


def birch(colours):
    """A white trunk and an airy crown."""
    sprite = Sprite(64, 100)
    for x, top, radius in ((31, 40, 3.2), (35, 34, 2.2)):
        sprite.shade(sprite.path([(x, top), (x - 1, 70), (32, 94)], [radius, radius + .4, radius + 1.4]), "white",
                     cuts=(-.3, .2, .8, 2), line="stone1")
    for x, y, length in ((28, 60, 3), (32, 67, 3), (29, 74, 4), (33, 81, 2), (30, 88, 4), (34, 56, 2)):
        sprite.dot(x, y, "stone0", length)
    lumps = [(32, 36, 21, 27), (17, 42, 12, 15), (47, 40, 12, 15), (24, 24, 13, 14), (40, 22, 12, 14), (32, 52, 16, 10)]
    return crowned(sprite, foliage(64, 100, lumps, colours, 12, leaf=2.6, gap=3.1, marks=6), colours)


def poplar(colours):
    """Slim and tall, as they stand along roads."""
    sprite = Sprite(40, 122)
    trunk(sprite, 20, 80, 116, 3)
    lumps = [(20, 78, 13, 22), (20, 52, 12, 26), (21, 30, 9, 22), (17, 64, 9, 18), (24, 60, 9, 18), (20, 20, 6, 14)]
    return crowned(sprite, foliage(40, 122, lumps, colours, 5, leaf=2.7, gap=3.2, marks=6), colours)


def willow(colours):
    """Branches hang down like a curtain, the far ones in the shade; each is lit as one."""
    sprite, tones, rng = Sprite(92, 100), ramp(colours), np.random.default_rng(6)
    trunk(sprite, 46, 40, 93, 6)
    crown = Sprite(92, 100)

    def hang_strands(gap, tone_at):
        for x in range(9, 87, gap):
            side = (x - 46) / 40
            start, end = 22 + 18 * side * side + rng.uniform(0, 8), 62 + 17 * abs(side) + rng.uniform(-6, 6)
            strand = crown.path([(x - side * 5, start), (x, (start + end) / 2), (x + side * 3, end)], [1.6, 3.2, 1.2])
            tone = tone_at(side)
            crown.fill(strand, tones[tone]).fill(strand.mask & ~np.roll(strand.mask, -1, 1), tones[tone - 1])

    hang_strands(5, lambda side: 1)
    crown.paste(foliage(92, 100, [(46, 30, 37, 20), (22, 36, 17, 16), (70, 36, 17, 16), (46, 20, 24, 14)], colours, 4))
    hang_strands(6, lambda side: 4 if side < -.5 else 3 if side < .2 else 2)
    return crowned(sprite, crown, colours)


def tall_pine(colours):
    """A slim pine: lumps of needles in storeys that narrow towards the top."""
    sprite, tones = Sprite(62, 124), ramp(colours)
    trunk(sprite, 31, 70, 117, 4.4)
    crown = Sprite(62, 124)
    for storey in range(7):
        y, half = 98 - storey * 12.5, 27 - storey * 4.2
        skirt = Sprite(62, 124)
        branches = max(3, round(half / 3.2))
        for branch in sorted(range(-branches, branches + 1), key=lambda branch: -abs(branch)):
            side = branch / branches
            tone = int(np.digitize(-side * .7 + .05 * ((branch * 5 + storey) % 3), (-.42, 0, .40, .72))) + 1
            x, tip = 31 + side * half, y + 3 - abs(side) * 3 + (branch + storey) % 2 * 2
            skirt.fill(skirt.limb(31 + side * half * .4, y - 15, .4 + half * .13, x, tip, 1.3), tones[tone])
        shade_below(skirt.tidy().pixels >= 0, crown, tones)
        crown.piece(lambda layer: layer.paste(skirt), line=tones[0])
    return crowned(sprite, crown, colours)


def pebbles():
    sprite = Sprite(26, 14)
    for x, y, size in ((7, 6, 4), (15, 8, 5), (21, 5, 2.6), (11, 11, 2)):
        sprite.fill(sprite.ball(x, y, size, size * .7), "stone2")
        sprite.fill(sprite.ball(x - .6, y - .8, size * .8, size * .5), "stone3")
        sprite.fill(sprite.ball(x - size * .3, y - size * .3, size * .4, size * .25), "stone4")
    return sprite.outline("stone1")


# ---- crags and cliffs

CRAGS = {  # where the foot of each block is, how wide and high it is, its seed and what lies on it, the back ones first
    "crag": ((58, 84, 62, 78, 8, "leaf"), (30, 88, 46, 52, 10, None), (88, 90, 48, 44, 12, "leaf"),
             (56, 93, 34, 28, 15, None), (12, 93, 20, 16, 13, None)),
    "crag_high": ((76, 118, 58, 112, 12, None), (46, 120, 54, 84, 10, "leaf"), (104, 122, 50, 64, 8, "leaf"),
                  (72, 126, 44, 42, 15, None), (22, 126, 34, 30, 13, "leaf"), (126, 127, 24, 18, 10, None)),
    "crag_wide": ((50, 58, 64, 52, 15, "leaf"), (98, 60, 58, 44, 10, None), (20, 62, 32, 28, 12, None),
                  (76, 64, 34, 24, 8, "leaf"), (128, 64, 24, 20, 13, "leaf")),
}


def crag(blocks):
    """Rocks that lean on each other, higher than a house's door."""
    sprite = Sprite(max(x + width // 2 for x, _, width, *_ in blocks) + 3, max(foot for _, foot, *_ in blocks) + 4)
    for block in blocks:
        lay_rock(sprite, *block)
    return sprite


def lay_rock(sprite, x, foot, width, height, seed, cover):
    """In front of what is there."""
    block = rock(seed=seed, width=width, height=height, cover=cover)
    sprite.piece(lambda layer: layer.paste(block, x - block.width / 2, foot - block.height + 4), line="stone0", tidy=False)


def cliff(end):
    """A step of boulders, in pieces of 64 pixels that go on in the next one; at an end it runs out."""
    sprite = Sprite(64, 48)
    boulders = ((12, 40, 36, 34, 10, None), (50, 40, 34, 36, 8, "leaf"), (32, 43, 34, 28, 12, None), (2, 44, 24, 18, 13, "leaf"))
    for x, *boulder in boulders:
        for place in (x - 64, x, x + 64):
            if not (end == "_w" and place < 26) and not (end == "_e" and place > 38):
                lay_rock(sprite, place, *boulder)
    return sprite
