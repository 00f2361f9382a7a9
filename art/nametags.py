"""Plates behind the names of players and clans. There are four of each, the first is the finest; all but the last move.

A plate is a board with a crest above and an ornament at each end, in the colours of its rank. The board's middle, on which
the name stands, is the pivot.
"""
import math

from pixels import Frame, Sprite, ramp

# Frames, width, height, the board's middle (x, y) and the room in it.
PLATES = {
    "nametag": {1: (12, 128, 51, 63.5, 30, 56, 10), 2: (20, 118, 60, 57.5, 33, 56, 11), 3: (12, 100, 53, 49, 29, 54, 10),
                4: (1, 89, 28, 44, 13, 66, 15)},
    "clan_nametag": {1: (12, 79, 39, 39.5, 26, 53, 10), 2: (16, 73, 47, 36.5, 29, 55, 10),
                     3: (12, 94, 49, 47, 32.5, 54, 11), 4: (1, 104, 32, 52, 17, 68, 14)},
}

RIMS = {1: "red", 2: "gold", 3: "pink", 4: "wood"}
FACES = {1: "red0", 2: "wood0", 3: "epic0", 4: "wood1"}


def wave(passed, shift=0.0):
    return math.sin((passed + shift) * 2 * math.pi)


def board(s, x, y, width, height, rank, passed):
    """With cut corners, a lit upper rim, and a glint that runs along it."""
    tones, left, top = ramp(RIMS[rank]), round(x - width / 2) - 3, round(y - height / 2) - 2
    right, bottom = left + width + 6, top + height + 5

    def draw(q):
        q.fill(q.rect(left + 1, top, right - left - 2, bottom - top), tones[3])
        q.fill(q.rect(left, top + 1, right - left, bottom - top - 2), tones[3])
        q.fill(q.rect(left + 1, bottom - 1, right - left - 2, 1), tones[2])
        q.fill(q.rect(left + 2, top + 2, right - left - 4, bottom - top - 4), FACES[rank])
        q.fill(q.rect(left + 2, top, right - left - 4, 1), tones[4])
        if rank < 4:
            glint = int(left + passed * (right - left + 12)) - 6
            q.line(glint, top, glint + 5, top, "paper", q.pixels >= 0)
    s.piece(draw, tidy=False)


# ---- what stands at both ends: drawn at the right end, and mirrored at the left one

def wing(q, x, y, passed):
    """Feathers that beat a little."""
    red = ramp("red")
    beat = 2.4 * wave(passed)
    for k, (out, up) in enumerate(((17, -4), (24, 1), (28, 8), (27, 16), (20, 22))):
        tip = x + out, y - up - beat * out / 20
        bend = x + out * .5, y - up * .5 - 3 - beat * .4
        q.fill(q.path([(x - 2, y), bend, tip], [2.8, 3, 1.1]), red[2 + k % 2], line=red[1])
        q.line(bend[0], bend[1], tip[0] - 2, tip[1], red[4])
    q.shade(q.ball(x, y - 1, 4.6, 5.4), "gold", line="red0")


def laurel(q, x, y, passed):
    """A bough that bends upwards; a gleam runs from leaf to leaf."""
    leaves = [(x + 10 * math.sin(.25 + k * .5) + k * .8, y + 8 - k * 6) for k in range(5)]
    q.fill(q.path([(x, y + 5), *leaves], .8), "gold0")
    for k, (px, py) in enumerate(leaves):
        shines = int(passed * 10) == k
        for side in (-1, 1):
            leaf = q.ball(px + side * 3.6, py - 2.4, 4.2, 1.9, turn=-side * .7)
            q.fill(leaf, "paper" if shines else "gold3" if side < 0 else "gold2", line="gold0")


def blossom(q, x, y, size, turn=0.0):
    for k in range(5):
        angle = k * 1.2566 + turn
        q.fill(q.ball(x + math.cos(angle) * size * .62, y + math.sin(angle) * size * .62, size * .56),
               ("blossom3", "blossom2", "blossom2", "blossom2", "blossom3")[k], line="blossom1")
    q.fill(q.ball(x, y, size * .32), "gold2")


def garland(q, x, y, passed):
    """Blossoms and leaves; a twig hangs down and swings."""
    swing = 1.6 * wave(passed)
    q.fill(q.path([(x + 2, y + 3), (x + 6, y + 9), (x + 5 + swing, y + 13)], .8), "leaf2")
    for k, side in enumerate((3, -2)):
        q.fill(q.ball(x + 5 + side + swing * k / 2, y + 9 + k * 4, 2, 1.4), "leaf3", line="leaf1")
    for dx, dy in ((8, -8), (11, 3)):
        q.fill(q.ball(x + dx, y + dy, 3.6, 2.2, turn=-.5), "leaf3", line="leaf1")
    blossom(q, x + 3, y - 7, 5, .2 * wave(passed))
    blossom(q, x + 6, y + 1, 6, .2 * wave(passed, .3))


def sprig(q, x, y, _):
    for dx, dy, turn in ((3, -6, -1), (4.4, 0, 0), (3, 6, 1)):
        q.fill(q.ball(x + dx, y + dy, 3.6, 2, turn=turn), "leaf3", line="leaf1")
    q.shade(q.ball(x, y, 2.6), "gold", line="wood0")


def fin(q, x, y, passed):
    """A tongue of fire."""
    for tone, size in (("red2", 1), ("gold2", .6)):
        tip = x + 7 * size, y - (12 + 2 * wave(passed)) * size
        q.fill(q.path([(x, y + 3), (x + 4 * size, y - 2), tip], [4 * size, 3.4 * size, .7]), tone)


def pennant(q, x, y, passed):
    """A ribbon that hangs from the end and blows."""
    points = [(x - 1 + 1.3 * wave(passed, -k / 5) * k / 3, y + 2 + k * 4) for k in range(4)]
    q.fill(q.path(points, [2.6, 2.6, 2.4, 2]), "red1", line="red0")
    q.shade(q.ball(x, y, 3.4), "gold", line="wood0")


# ---- what stands above

def crown(q, x, y, passed):
    gold = ramp("gold")
    q.fill(q.polygon([(x - 10, y), (x - 12, y - 11), (x - 5.5, y - 6), (x, y - 15), (x + 5.5, y - 6), (x + 12, y - 11),
                      (x + 10, y)]), gold[3])
    q.fill(q.rect(x - 9, y - 3, 18, 3), gold[2])
    for dx, dy in ((-11, -11), (0, -14), (11, -11)):
        q.fill(q.ball(x + dx, y + dy, 1.8), "paper" if int(passed * 6) % 3 == (dx + 11) // 11 else "gold3")
    q.shade(q.ball(x, y - 5, 2.8, 3.4), "red", line="red0")


def sun(q, x, y, passed):
    """It rises, and its rays turn."""
    y -= 4
    for k in range(8):
        angle = (k + passed) * math.pi / 4
        reach = 12 if k % 2 else 14
        q.fill(q.path([(x, y), (x + math.cos(angle) * reach, y + math.sin(angle) * reach)], [3.4, .6]), "gold2", line="gold1")
    q.shade(q.ball(x, y, 6.6), "gold", line="gold0")


def shield(q, x, y, passed):
    q.fill(q.polygon([(x - 8, y - 17), (x + 8, y - 17), (x + 8, y - 8), (x, y), (x - 8, y - 8)]), "gold2")
    q.fill(q.polygon([(x - 6, y - 15), (x + 6, y - 15), (x + 6, y - 8.5), (x, y - 2.6), (x - 6, y - 8.5)]), "red1")
    q.fill(q.polygon([(x, y - 15), (x + 6, y - 15), (x + 6, y - 8.5), (x, y - 2.6)]), "red0")
    size = 1 + (int(passed * 8) % 4 == 0)
    q.dot(x - size, y - 10, "gold3", 2 * size + 1).dot(x, y - 10 - size, "gold3", 1, 2 * size + 1)


def blades(q, x, y, passed):
    """Two swords before a fire."""
    for k in range(5):
        tall = 11 - abs(k - 2) * 2 + 2 * wave(passed, k * .37)
        q.fill(q.path([(x - 8 + k * 4, y), (x - 8 + k * 4 + wave(passed, k * .2), y - tall)], [3, .8]), "red2")
    for side in (-1, 1):
        q.fill(q.path([(x - side * 9, y), (x + side * 9, y - 16)], 1.3), "stone4", line="stone0")
        q.fill(q.path([(x - side * 8, y - 6), (x - side * 3, y - 2)], 1), "gold2", line="wood0")


def posy(q, x, y, passed):
    for side in (-1, 1):
        q.fill(q.ball(x + side * 9, y - 2, 4.6, 2.2, turn=side * .4), "leaf3", line="leaf1")
        blossom(q, x + side * 6, y - 3, 4.4, .2 * wave(passed))
    blossom(q, x, y - 7, 7, .25 * wave(passed, .2))


def rope(q, x, y, _):
    """From which a signboard hangs."""
    for side in (-1, 1):
        q.line(x, y - 6, x + side * 26, y, "earth2")
    q.shade(q.ball(x, y - 5, 2.2), "gold")


ENDS = {"nametag": {1: wing, 2: laurel, 3: garland, 4: sprig}, "clan_nametag": {1: fin, 2: pennant, 3: garland, 4: sprig}}
CRESTS = {"nametag": {1: crown, 2: sun, 3: posy}, "clan_nametag": {1: blades, 2: shield, 3: posy, 4: rope}}


def plate(kind, rank, number):
    count, width, height, x, y, room, line = PLATES[kind][rank]
    passed, s = number / count, Sprite(width, height)
    half = Sprite(width, height)
    half.piece(lambda q: ENDS[kind][rank](q, x + room / 2 + 3, y, passed))
    s.paste(half).paste(half, 2 * x - width, flip=True)
    crest = CRESTS[kind].get(rank)
    if crest:
        s.piece(lambda q: crest(q, x, y - line / 2 - 1, passed))
    board(s, x, y, room, line, rank, passed)
    return s.outline()


def frames():
    for kind, plates in PLATES.items():
        for rank, (count, _, _, x, y, _, _) in plates.items():
            for number in range(count):
                yield Frame(f"Nametag/{kind}_{rank}/{number}", plate(kind, rank, number), (x, y))
