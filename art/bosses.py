"""The bosses: drawn like the monsters, about twice as large."""
from creatures import eyes, moss
from pixels import ramp

BARK = (-.3, .12, .66, 2)
SCALES = (-.28, .14, .72, 2)


# ---- the lord of the forest

def forest_lord(s, x, ground, bob=0, step=(0, 0), near=(0, 0), far=(0, 0), mood="open"):
    """`step`: how high each root is; `near` and `far`: where the fists have gone."""
    y = ground - 44 + bob  # the middle of the trunk
    bark = ramp("wood")

    def leg(q, dx, lift, dark):
        low = ground - lift
        q.shade(q.limb(x + dx * .7, y + 18, 10, x + dx, low - 7, 8), "wood", cuts=BARK, add=-dark)
        for toe in (-9, -1, 8):
            q.shade(q.limb(x + dx, low - 7, 5, x + dx + toe, low - 2.4, 2.4), "wood", cuts=BARK, add=-dark)

    def arm(q, shoulder, fist, dark):
        elbow = ((shoulder[0] + fist[0]) / 2 + (6 if dark else -6), (shoulder[1] + fist[1]) / 2 - 1)
        q.shade(q.path([shoulder, elbow, fist], [7, 5.6, 6]), "wood", cuts=BARK, add=-dark)
        q.shade(q.ball(*fist, 9.4, 8.6, power=2.5), "wood", cuts=BARK, add=-dark)
        for dx in (-4, 0, 4):
            q.line(fist[0] + dx, fist[1] + 2, fist[0] + dx, fist[1] + 7, bark[1], q.pixels >= 0)
        moss(q, elbow[0] - 5, elbow[0] + 4)

    def antler(q, side):
        def at(dx, dy):
            return x + 4 + side * dx, y - 31 + dy
        dark = .4 if side > 0 else 0
        for points, radii in (([at(6, 2), at(13, -8), at(15, -17), at(22, -23)], [4, 3.2, 2.6, 1.2]),
                              ([at(14, -11), at(21, -12), at(26, -17)], [2.4, 2, 1]),
                              ([at(14, -16), at(10, -22)], [2, 1])):
            q.shade(q.path(points, radii), "sand", cuts=BARK, add=-dark)

    def leaves(q, clumps):
        for dx, dy, wide, tall in clumps:
            q.shade(q.ball(x + dx, y + dy, wide, tall, power=2.2), "leaf", cuts=(-.3, .1, .55, .9))

    def trunk(q):
        q.shade(q.path([(x, y + 16), (x, y), (x + 3, y - 22)], [19, 20, 16]), "wood", cuts=BARK)
        inside = q.pixels >= 0
        for dx, top, bottom in ((-14, -6, 12), (-9, 4, 26), (-3, 14, 30), (5, 18, 31), (11, 10, 27), (16, -4, 14)):
            q.line(x + dx, y + top, x + dx + 1, y + bottom, bark[1], inside)
            q.line(x + dx - 1, y + top + 2, x + dx, y + bottom - 3, bark[4 if dx < 0 else 3], inside)

    def face(q):
        brow = y - 20
        for dx in (-4, 10):
            hollow = q.ball(x + dx + 1, brow + 5, 5.2, 4.6, power=2.4)
            q.fill(hollow, bark[0])
            if mood in ("open", "angry"):
                q.fill(q.ball(x + dx + 1.5, brow + 5.6, 3, 3), "gold2").dot(x + dx + 1, brow + 4, "gold3", 2, 2)
            elif mood == "hurt":
                q.dot(x + dx - 1, brow + 5, "gold1", 5)
        q.fill(q.polygon([(x - 10, brow - 2), (x + 3, brow + 4), (x + 4, brow + 1), (x - 6, brow - 5)]), bark[2])
        q.fill(q.polygon([(x + 18, brow - 2), (x + 6, brow + 4), (x + 5, brow + 1), (x + 14, brow - 5)]), bark[2])
        q.fill(q.polygon([(x + 3, brow + 7), (x + 7, brow + 7), (x + 8, brow + 13), (x + 2, brow + 13)]), bark[3])
        tall = 8 if mood in ("angry", "hurt") else 4
        q.fill(q.ball(x + 5, brow + 17, 9, tall * .6 + 1, power=2.6), bark[0])
        for dx in (-2, 3, 8):
            q.fill(q.polygon([(x + dx, brow + 14), (x + dx + 3.4, brow + 14), (x + dx + 1.7, brow + 18)]), "earth3")

    def beard(q):
        for k, (dx, length) in enumerate(((-8, 9), (-3, 14), (2, 18), (7, 16), (12, 11), (16, 7))):
            q.shade(q.limb(x + dx, y + 2, 4.4, x + dx - 1, y + 2 + length, 1.6), "leaf", cuts=(-.3, .1, .7, 2),
                    add=k % 2 * .15)

    s.piece(lambda q: antler(q, 1))
    s.piece(lambda q: arm(q, (x + 20, y - 8), (x + 31 + far[0], y + 20 + far[1]), .45))
    s.piece(lambda q: leg(q, 13, step[1], .4))
    s.piece(lambda q: leg(q, -11, step[0], 0))
    s.piece(trunk)
    s.piece(face)
    s.piece(beard)
    s.piece(lambda q: antler(q, -1))
    s.piece(lambda q: leaves(q, ((18, -33, 8, 6), (9, -38, 9, 7), (-2, -39, 10, 7.4), (-10, -34, 8, 6.6))))
    s.piece(lambda q: arm(q, (x - 19, y - 9), (x - 28 + near[0], y + 21 + near[1]), 0))
    s.piece(lambda q: leaves(q, ((-14, -15, 7, 6), (-26, -12, 8, 6.6), (-20, -17, 9.4, 7))))


FOREST_LORD = {
    "idle": [{}, {"bob": 1, "near": (0, 1), "far": (0, 1)}],
    "move": [{"step": (6, 0), "bob": -2, "near": (5, -1), "far": (-4, 0)}, {"near": (2, 0)},
             {"step": (0, 6), "bob": -2, "near": (-4, 0), "far": (4, -1)}, {"near": (-2, 0)}],
    "attack": [{"dx": -4, "near": (-2, -56), "far": (2, -58), "mood": "angry", "bob": -2},
               {"dx": 6, "near": (16, -24), "far": (14, -26), "mood": "angry", "bob": 1},
               {"dx": 8, "near": (14, 7), "far": (10, 8), "mood": "angry", "bob": 5}],
    "damaged": [{"dx": -3, "bob": 1, "near": (-4, -8), "far": (4, -9), "mood": "hurt"}],
    "death": [{"bob": 5, "near": (-3, -4), "far": (3, -4), "mood": "hurt"},
              {"bob": 14, "near": (-8, -1), "far": (8, -1), "mood": "shut"},
              {"bob": 21, "near": (-14, -7), "far": (14, -7), "mood": "shut"}],
}


# ---- the dragon that leads invasions

def ember_dragon(s, x, ground, bob=0, step=(0, 0), head=(0, 0), wings=0., jaw=0, fire=0, mood="open"):
    """`wings`: from 1, raised, to -1; `jaw`: how far it is open; `fire`: how far the breath reaches."""
    x, y = x - 6, ground - 26 + bob
    scales, belly = ramp("red"), ramp("gold")
    head_x, head_y = x + 30 + head[0], y - 36 + head[1]

    def wing(q, dx, dark):
        root = (x + dx, y - 12)
        high = y - 46 - 12 * wings

        def at(across, down):
            return x + dx + across, high + down
        fingers = (at(-38, 12 - 6 * wings), at(-32, 26 - 2 * wings), at(-20, 32), at(-8, 34))
        q.fill(q.polygon([root, at(-6, 6), at(-14, -2), fingers[0], at(-32, 15), fingers[1], at(-23, 22), fingers[2],
                          at(-12, 24), fingers[3]]),
               "red0" if dark else "red1")
        for finger in fingers[:3]:
            q.shade(q.limb(*at(-13, 0), 1.9, *finger, .8), "red", cuts=SCALES, low=1 if dark else 2)
        q.shade(q.path([root, at(-5, 7), at(-14, -2)], [4, 3, 2.4]), "red", cuts=SCALES, add=-.5 if dark else 0)
        q.fill(q.polygon([at(-16, -1), at(-12, -8), at(-11, -1)]), "paper")

    def tail(q):
        q.shade(q.path([(x - 14, y + 8), (x - 32, y + 15), (x - 46, y + 12), (x - 54, y + 1 - wings * 2)],
                       [11, 7.4, 4.6, 2]), "red", cuts=SCALES)
        end = y - 1 - wings * 2
        q.fill(q.polygon([(x - 60, end + 2), (x - 55, end - 9), (x - 48, end + 1), (x - 54, end + 4)]), "gold1")
        for dx, dy in ((-24, 2), (-33, 5), (-42, 5)):
            q.fill(q.polygon([(x + dx - 4, y + dy + 3), (x + dx - 2, y + dy - 4), (x + dx + 4, y + dy + 3)]), "gold1")

    def leg(q, dx, lift, dark, hind):
        low = ground - lift
        if hind:
            q.shade(q.ball(x + dx, y + 10, 12, 12.6, power=2.2).cut(q.Y < low), "red", cuts=SCALES, add=-dark)
        q.shade(q.limb(x + dx, y + 10, 7.4, x + dx + 3, low - 5, 5.6), "red", cuts=SCALES, add=-dark)
        q.shade(q.ball(x + dx + 5, low - 3.6, 8, 4, power=2.6), "red", cuts=SCALES, add=-dark)
        for claw in (1, 5, 9):
            q.dot(x + dx + claw, low - 2, "paper", 2, 2)

    def trunk(q):
        q.shade(q.path([(x + 12, y - 2), (x + 22, y - 18), (head_x - 5, head_y + 3)], [15, 11, 8]), "red", cuts=SCALES)
        q.shade(q.ball(x - 2, y + 2, 25, 18, power=2.2), "red", cuts=SCALES)
        inside = q.pixels >= 0
        plates = q.path([(x + 18, y + 14), (x + 25, y), (x + 29, y - 14), (head_x + 2, head_y + 9)],
                        [8, 7.6, 6, 4]).mask & inside
        q.fill(plates, belly[3])
        q.fill(plates & (q.Y.astype(int) % 5 == 0), belly[2])
        q.fill(plates & (q.X > x + 28), belly[2])

    def spines(q):
        for dx, dy in ((-18, -14), (-9, -17), (0, -18), (9, -21), (14, -30)):
            q.fill(q.polygon([(x + dx - 4, y + dy + 5), (x + dx - 4, y + dy - 5), (x + dx + 5, y + dy + 5)]), "gold1")

    def horn(q, dx, dark):
        q.shade(q.path([(head_x + dx, head_y - 6), (head_x + dx - 8, head_y - 13), (head_x + dx - 9, head_y - 22)],
                       [4, 3, .9]), "paper", cuts=(-.2, .3, .9, 2), add=-dark)

    def lower_jaw(q):
        q.shade(q.path([(head_x + 2, head_y + 6), (head_x + 10, head_y + 8 + jaw * .6), (head_x + 19, head_y + 8 + jaw)],
                       [5, 4.4, 2.8]), "red", cuts=SCALES, high=3)
        if jaw:
            q.fill(q.polygon([(head_x + 4, head_y + 4), (head_x + 20, head_y + 5), (head_x + 19, head_y + 6 + jaw),
                              (head_x + 8, head_y + 6 + jaw * .6)]), "red0")

    def skull(q):
        q.shade(q.ball(head_x, head_y, 12.6, 11, power=2.3), "red", cuts=SCALES)
        q.shade(q.path([(head_x + 6, head_y + 1), (head_x + 15, head_y + 2), (head_x + 20, head_y + 3)], [8, 6, 5]), "red",
                cuts=SCALES)
        q.dot(head_x + 20, head_y, scales[0], 2, 2)
        for dx in (8, 13, 18):
            q.fill(q.polygon([(head_x + dx, head_y + 6.5), (head_x + dx + 3, head_y + 6.5),
                              (head_x + dx + 1.5, head_y + 10)]), "paper")
        if mood == "open":
            q.dot(head_x + 3, head_y - 4, "ink", 5, 6)
            q.dot(head_x + 4, head_y - 4, "gold2", 3, 4).dot(head_x + 6, head_y - 4, "ink", 1, 4)
            q.line(head_x, head_y - 6, head_x + 9, head_y - 3, scales[0])
        else:
            eyes(q, (head_x + 4,), head_y - 4, mood, height=5)

    def breath(q):
        start_x, start_y = head_x + 18, head_y + 6 + jaw * .4
        for tone, size in (("red2", 1), ("gold1", .78), ("gold2", .56), ("gold3", .34)):
            for reach, rise, wide in ((.3, 0, 5), (.55, 2, 8), (.8, -1, 10), (1, 4, 9), (.95, -8, 5)):
                q.fill(q.ball(start_x + fire * reach * (.8 + .2 * size), start_y + rise * 1.2 + fire * reach * .35,
                              wide * size + .5), tone)
            q.fill(q.limb(start_x, start_y, 2.4 * size, start_x + fire * .8, start_y + fire * .28, 9 * size), tone)

    s.piece(lambda q: wing(q, 10, True))
    s.piece(tail)
    s.piece(lambda q: leg(q, 17, step[1], .45, False))
    s.piece(lambda q: leg(q, -8, step[0], .45, False))
    s.piece(lambda q: horn(q, 4, .4))
    s.piece(spines)
    s.piece(trunk)
    s.piece(lambda q: leg(q, -15, step[1], 0, True))
    s.piece(lambda q: leg(q, 9, step[0], 0, False))
    s.piece(lower_jaw)
    if fire:
        s.piece(breath, line="red0")
    s.piece(skull)
    s.piece(lambda q: horn(q, -3, 0))
    s.piece(lambda q: wing(q, -2, False))


EMBER_DRAGON = {
    "idle": [{}, {"bob": 1, "wings": -.25, "head": (0, 1)}],
    "move": [{"step": (5, 0), "bob": -1, "wings": .3}, {"wings": .1, "head": (1, 1)},
             {"step": (0, 5), "bob": -1, "wings": -.2}, {"head": (1, 1)}],
    "attack": [{"dx": -3, "head": (-8, -4), "wings": 1, "mood": "open"},
               {"dx": 3, "head": (5, 5), "wings": .2, "jaw": 8, "fire": 22},
               {"dx": 4, "head": (6, 6), "wings": -.3, "jaw": 9, "fire": 38}],
    "damaged": [{"dx": -3, "head": (-6, 2), "wings": .5, "jaw": 4, "mood": "hurt"}],
    "death": [{"bob": 4, "head": (-3, 6), "wings": -.3, "mood": "hurt"},
              {"bob": 8, "head": (2, 22), "wings": -1, "mood": "shut"},
              {"bob": 10, "head": (8, 42), "wings": -1.6, "mood": "shut"}],
}

BOSSES = {
    "forest_lord": (forest_lord, FOREST_LORD, (5, -56)),
    "ember_dragon": (ember_dragon, EMBER_DRAGON, (31, -62)),
}
