"""What stands on clans' land: every building in every skin, whole and broken, and what the turrets shoot.

A building is drawn once (clanbuildings.py). A skin is one row in SKINS: other colours, its own lamps, and a touch over the
whole surface. What has collapsed is made of the same pieces.
"""
import math

import numpy as np

from clanbuildings import BUILDINGS, Building, rubble
from pixels import Frame, Sprite, colour


def frames():
    for draw in BUILDINGS:
        for skin in SKINS:
            for end, broken in (("", False), ("_broken", True)):
                building = draw(broken)
                sprite = dressed(building, skin, broken)
                pivot = (sprite.width / 2, building.ground)
                yield Frame(f"{folder(skin)}/{draw.__name__}{end}", sprite, pivot)
    for skin, (shaft, ball) in SHOTS.items():
        for direction in range(DIRECTIONS):
            yield Frame(f"{folder(skin)}/ballista_projectile/{direction}", bolt(direction, **shaft))
        yield Frame(f"{folder(skin)}/cannon_projectile/0", cannon_ball(**ball))


def folder(skin):
    return f"clanzone/skins/{skin}" if skin else "clanzone/clanobjects"


# ---- ruins

def collapsed(whole, eaves, seed):
    """The walls stand in stumps; the roof broke in the middle and lies between them."""
    rng = np.random.default_rng(seed)
    out, middle, ground = Building(whole.width, whole.height), whole.width / 2, whole.ground
    stumps = Sprite(whole.width, whole.height)
    for left in range(0, whole.width, 7):
        from_edge = min(left, whole.width - left) / middle
        top = int(ground - (.62 - .5 * from_edge) * (ground - eaves) - rng.integers(0, 7))
        stumps.pixels[top:, left:left + 7] = whole.pixels[top:, left:left + 7]
    out.piece(lambda layer: layer.fill(layer.rect(14, ground - 12, whole.width - 28, 12), "wood0"), tidy=False)
    out.piece(lambda layer: layer.paste(stumps), tidy=False)

    for side in (-1, 1):
        half = Sprite(whole.width, whole.height)
        for x in range(whole.width):
            if (x - middle) * side < (1 if side > 0 else 0):
                continue
            column = whole.pixels[:eaves + 3, x][::2]  # it lies flatter than it stood
            sunk = ground - 3 - len(column) - int(abs(x - middle) * .28) + int(rng.integers(0, 2)) * (x % 5 == 0)
            half.pixels[sunk:sunk + len(column), x] = column
        out.piece(lambda layer: layer.paste(half), tidy=False)
    for k in range(5):
        x = 14 + k * (whole.width - 28) / 4 + rng.uniform(-4, 4)
        lean, length = rng.uniform(-9, 9), rng.uniform(9, 17)
        out.piece(lambda layer: layer.shade(layer.limb(x, ground - 1, 2, x + lean, ground - length, 2), "wood"))
    rubble(out, 6, whole.width - 8, ground, seed, whole.width // 8)
    return out


# ---- skins

def lantern(sprite, x, y):
    sprite.fill(sprite.rect(x - 2.5, y, 5, 6), "gold2").fill(sprite.rect(x - 2.5, y, 2, 4), "gold3")
    sprite.fill(sprite.rect(x - 3.5, y - 2, 7, 2), "stone1").fill(sprite.rect(x - 2.5, y + 6, 5, 1), "stone1")


def brazier(sprite, x, y):
    for wide, tall, tone in ((4.5, 11, "red2"), (3, 8, "gold2"), (1.6, 4.5, "gold3")):
        sprite.fill(sprite.polygon([(x - wide, y + 2), (x - wide * .7, y - tall * .4), (x - wide * .2, y - tall * .2),
                                    (x + wide * .2, y - tall), (x + wide, y - tall * .2), (x + wide * .8, y + 2)]), tone)
    sprite.fill(sprite.polygon([(x - 5, y + 1), (x + 5, y + 1), (x + 3, y + 6), (x - 3, y + 6)]), "stone1")
    sprite.fill(sprite.rect(x - 5, y + 1, 10, 1), "gold1").dot(x - 1, y + 6, "stone0", 2, 3)


def crystal(sprite, x, y):
    """A lump of ice that shines."""
    for dx, wide, top, light, dark in ((-3, 2, 0, "water2", "water1"), (3, 2, -1, "water2", "water1"),
                                       (0, 2.4, -6, "stone4", "water3")):
        tip, foot = (x + dx * 1.6, y + top - 3), [(x + dx - wide, y + 7), (x + dx - wide, y + top + 1)]
        sprite.fill(sprite.polygon([*foot, tip, (x + dx + wide, y + top + 1), (x + dx + wide, y + 7)]), dark)
        sprite.fill(sprite.polygon([*foot, tip, (x + dx, y + 7)]), light)
    sprite.fill(sprite.rect(x - 5, y + 6, 10, 2), "stone2")


def smoulder(sprite, plain):
    """Fire still glows between the boards and shingles, here and there."""
    gaps = (plain.pixels == colour("wood1")) | (plain.pixels == colour("epic0"))
    glow = np.sin(sprite.X * .37 + 1) + np.sin(sprite.Y * .41 + sprite.X * .16) + np.sin(sprite.X * .19 - sprite.Y * .33)
    for least, tone in ((.6, "red1"), (1.1, "red2"), (1.7, "gold2")):
        sprite.fill(gaps & (glow > least), tone)


def snow(sprite, plain):
    """Snow lies on every upper edge, and ice hangs from the eaves."""
    for x in range(sprite.width):
        rows = np.where(sprite.pixels[:, x] >= 0)[0]
        if len(rows) and not plain.lies_flat:
            depth = (3, 4, 4, 3, 2, 3, 5, 4, 3)[x // 2 % 9]
            sprite.dot(x, rows[0], "stone4", 1, depth).dot(x, rows[0] + depth - 1, "stone3")
    for left, right, y in plain.eaves:
        for x in range(left + 2, right - 2, 4):
            length = (3, 6, 4, 7, 2, 5)[x // 4 % 6]
            sprite.dot(x, y, "stone4", 2, length // 2 + 1).dot(x, y, "water3", 1, length)


def dressed(plain, skin, broken):
    """The building as a skin shows it."""
    colours, lamp, finish = SKINS[skin]
    if broken and plain.ruin:
        plain = collapsed(plain, *plain.ruin)
    sprite = plain.recoloured(list(colours), list(colours.values()))
    if finish:
        finish(sprite, plain)
    for x, y in plain.lamps:
        sprite.piece(lambda layer: lamp(layer, x, y), tidy=False)
    return sprite if plain.lies_flat else sprite.outline("ink")


EMBER = {  # charred timber, black shingles, red and gold cloth
    "wood0": "ink", "wood1": "night", "wood2": "wood0", "wood3": "wood1", "wood4": "wood2",
    "epic0": "ink", "epic1": "night", "epic2": "plum",
    "stone1": "stone0", "stone2": "stone1", "stone3": "stone2", "stone4": "stone3",
    "paper": "red2", "earth3": "red1", "earth2": "earth1", "earth1": "wood2",
    "leaf2": "red0", "leaf3": "red1", "grass1": "red2", "heal": "gold2", "blade": "gold2",
}
FROST = {  # pale stone, bleached timber, ice and blue cloth
    "wood0": "stone0", "wood1": "stone1", "wood2": "stone2", "wood3": "stone3", "wood4": "stone4",
    "epic0": "water0", "epic1": "water1", "epic2": "water2",
    "stone0": "stone1", "stone1": "stone2", "stone2": "stone3", "stone3": "stone4", "stone4": "snow",
    "red0": "blue0", "red1": "blue1", "red2": "blue2", "red3": "water3",
    "gold0": "water0", "gold1": "water2", "gold2": "water3", "gold3": "stone4",
    "paper": "snow", "earth3": "stone4", "earth2": "stone4", "earth1": "stone3",
    "leaf2": "water0", "leaf3": "water1", "grass1": "water2", "heal": "water3", "blade": "stone4",
}

SKINS = {"": ({}, lantern, None), "ember": (EMBER, brazier, smoulder), "frost": (FROST, crystal, snow)}


# ---- what the turrets shoot

DIRECTIONS = 16  # 0 flies to the right, the others follow counter-clockwise


def bolt(direction, wood, feathers, head, tail=None):
    """A long bolt, or with a `tail` (three tones, the outer one first) one that burns or freezes as it flies."""
    sprite, middle = Sprite(44, 44), 22
    angle = direction * math.tau / DIRECTIONS
    ahead, down = math.cos(angle), -math.sin(angle)

    def at(along, aside=0.):
        return middle + ahead * along - down * aside, middle + down * along + ahead * aside

    def trail(layer):
        for tone, start, wide in zip(tail, (-20, -14, -7), (4.6, 3.4, 2)):
            layer.fill(layer.polygon([at(start), at(start * .4, wide), at(9, wide), at(12), at(9, -wide),
                                      at(start * .4, -wide)]), tone)

    def shaft(layer):
        light = 1 if at(0, 1)[1] < middle or (at(0, 1)[1] == middle and at(0, 1)[0] < middle) else -1
        layer.fill(layer.limb(*at(-13), 1.3, *at(8), 1.3), wood[0])
        layer.fill(layer.limb(*at(-13, light * .8), .7, *at(8, light * .8), .7), wood[1])
        for side in (1, -1):
            feather = layer.polygon([at(-9, side), at(-13, side * 4), at(-17, side * 4), at(-14, side)])
            layer.fill(feather, feathers[side == light])

    def tip(layer):
        layer.fill(layer.polygon([at(16), at(7, 3.6), at(8.5), at(7, -3.6)]), head[0])
        side = 1 if at(0, 1)[1] <= middle else -1
        layer.fill(layer.polygon([at(16), at(7, side * 3.6), at(8.5)]), head[1])

    if tail:
        trail(sprite)
        flight = Sprite(44, 44)
        flight.piece(shaft, tidy=False)
        flight.piece(tip, tidy=False)
        return sprite.paste(flight.outline())
    sprite.piece(shaft, tidy=False)
    sprite.piece(tip, tidy=False)
    return sprite.outline()


def cannon_ball(colours, glow=None):
    sprite = Sprite(16, 16)
    sprite.shade(sprite.ball(8, 8, 5.8, power=2.3), colours, low=0, high=3)
    if glow:
        sprite.line(6, 10, 9, 8, glow).line(9, 8, 10, 11, glow).line(5, 6, 6, 10, glow)
    return sprite.dot(5, 5, "stone4", 2).outline()


SHOTS = {
    "": (dict(wood=("wood2", "wood4"), feathers=("red1", "red2"), head=("stone2", "stone4")), dict(colours="steel")),
    "ember": (dict(wood=("wood0", "wood2"), feathers=("gold1", "gold2"), head=("gold1", "gold3"),
                   tail=("red2", "gold2", "gold3")),
              dict(colours="plum", glow="gold2")),
    "frost": (dict(wood=("stone2", "stone4"), feathers=("blue1", "blue2"), head=("water2", "stone4"),
                   tail=("water2", "water3", "stone4")),
              dict(colours="water", glow="stone4")),
}
