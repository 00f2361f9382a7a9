"""The monsters, one picture a frame. Each is one big simple form with one feature and the figures' eyes.

A monster is a function that draws it on the ground at (x, ground), facing right, and a list of its frames: what
differs from how it stands. To add one, write both here and its row in assets/data/monsters.json.
"""
from bosses import BOSSES
from creatures import GROUND, MIDDLE, canvas, eyes, moss
from pixels import Frame, Sprite, colour, ramp

FUR = (-.34, .08, .76, 2)


# ---- slime

def puddle(s, x, ground):
    """What is left of a slime: a flat pool that its sprout swims in."""
    tones = ramp("blue")

    def pool(q):
        shape = q.ball(x, ground - 4, 14, 4.2).mask | q.ball(x + 9, ground - 3, 6, 2.6).mask
        q.fill(shape, tones[2]).fill(q.ball(x - 2, ground - 5, 10, 2.4).mask & shape, tones[3])
        q.dot(x - 8, ground - 6, tones[4], 3).dot(x + 13, ground - 4, tones[3], 2)

    def sprout(q):
        q.shade(q.ball(x + 3, ground - 6, 4.6, 2.2, turn=-.3), "leaf", cuts=(-.2, .2, .7, 2), low=2)
        q.fill(q.limb(x - 2, ground - 4.5, .8, x + 1, ground - 5.5, .8), "leaf2")

    s.piece(pool)
    s.piece(sprout)


def slime(s, x, ground, squash=0, lift=0, mood="open", melted=False):
    if melted:
        return puddle(s, x, ground)
    tones = ramp("blue")
    ground -= lift
    tall, wide = 12.5 - squash, 15 + squash
    middle = ground - tall + 1

    def drop(q):
        skirt = q.ball(x, ground - 3.2, wide + 1.6, 3.8, power=2.6).mask
        shape = q.ball(x, middle, wide, tall, power=2.35).mask | (skirt if not lift else False)
        q.fill(shape, tones[2])
        q.fill(q.ball(x - 1.5, middle - 1.5, wide - 3.2, max(tall - 2.5, 1), power=2.3).mask & shape, tones[3])
        q.fill(shape & (q.Y > ground - 2), tones[1])
        if tall > 5:
            q.fill(q.ball(x - 8.2, middle - tall * .44, 3.4, 2.2, turn=-.6), tones[4])
            q.dot(x - 4, middle - tall * .72, tones[4], 2)
        eyes(q, (x - 5, x + 4), middle - 1, mood)
        if mood == "open":
            q.line(x - 1, middle + 5, x + 2, middle + 5, "ink")
            q.dot(x - 7, middle + 4, "red3", 2).dot(x + 7, middle + 4, "red3", 2)

    def sprout(q):
        top = middle - tall
        q.fill(q.limb(x, top + 1, 1.2, x + 1, top - 4, 1.2), "leaf2")
        for dx, dy, wide_leaf, turn in ((5.5, -5.2, 5, -.35), (-3.8, -3.6, 4, .4)):
            q.shade(q.ball(x + dx, top + dy, wide_leaf, 2.8, turn=turn), "leaf", cuts=(-.2, .2, .7, 2), low=2)

    s.piece(drop)
    s.piece(sprout)


SLIME = {
    "idle": [{}, {"squash": 1}, {"squash": 2}, {"squash": 1}],
    "move": [{"squash": 3}, {"squash": -2, "lift": 4}, {"squash": -1, "lift": 7}, {"squash": 1, "lift": 1}],
    "attack": [{"squash": 5, "dx": -3, "mood": "angry"}, {"squash": -3, "lift": 6, "dx": 9, "mood": "angry"},
               {"squash": 3, "dx": 5, "mood": "angry"}],
    "damaged": [{"squash": 2, "mood": "hurt", "dx": -2}],
    "death": [{"squash": 4, "mood": "hurt"}, {"squash": 7, "mood": "shut"}, {"melted": True}],
}


# ---- mushroom

def mushroom(s, x, ground, step=(0, 0), bob=0, cap=0, mood="angry"):
    """`step`: how high each foot is; `cap`: how far the hat has slid down."""
    y = ground + bob

    def foot(q, dx, lift):
        q.fill(q.ball(x + dx, ground - 2.4 - lift, 4.3, 2.8, power=2.5), "wood2")
        q.fill((q.pixels >= 0) & (q.Y > ground - 1 - lift), "wood1")

    def stem(q):
        shape = q.ball(x, y - 12, 10, 10.5, power=2.5)
        q.shade(shape.cut(q.Y < ground), ["wood1", "wood2", "earth2", "earth3", "paper"], cuts=(-.4, .05, .6, 2))
        eyes(q, (x - 2, x + 5), y - 13, mood, width=2, height=4)
        q.dot(x + 1, y - 7, "wood1", 3, 1)
        if mood == "angry":
            q.dot(x + 1, y - 6, "stone4").dot(x + 3, y - 6, "stone4")
        q.fill((q.pixels >= 0) & (q.Y < y - 17.5 + cap), "earth2")

    def hat(q):
        top = y + cap
        dome = q.ball(x, top - 23, 20.6, 15.4, power=2.3)
        brim = (((q.X - x) / 20) ** 2 * -3).round()
        q.shade(dome.cut(q.Y < top - 17 + brim), "red", cuts=(-.22, .18, .72, 2))
        q.fill(dome.mask & (q.Y < top - 17 + brim) & (q.Y >= top - 19 + brim), "red1")
        for dx, dy, wide, tall in ((-10, -30, 4.2, 3.2), (3, -33, 4.4, 3.1), (12, -25, 3.4, 3.6), (-16, -21, 2.6, 2.4),
                                   (-1, -22.6, 2.8, 2.2)):
            dot = q.ball(x + dx, top + dy, wide, tall).mask & (q.pixels >= 0)
            q.fill(dot, "paper").fill(dot & (q.Y > top + dy + tall * .35), "earth3")

    s.piece(lambda q: foot(q, -4.5, step[0]))
    s.piece(lambda q: foot(q, 4.5, step[1]))
    s.piece(stem)
    s.piece(hat)


MUSHROOM = {
    "idle": [{}, {"cap": 1}],
    "move": [{"step": (3, 0), "bob": -1, "dx": -1}, {}, {"step": (0, 3), "bob": -1, "dx": 1}, {}],
    "attack": [{"cap": 5, "bob": 1, "dx": -3}, {"cap": -3, "bob": -3, "dx": 7, "step": (3, 2)}, {"cap": 3, "dx": 6}],
    "damaged": [{"cap": -3, "mood": "hurt", "dx": -2}],
    "death": [{"cap": 3, "mood": "hurt"}, {"cap": 10, "bob": 3, "mood": "shut"}, {"cap": 14, "bob": 3, "mood": "shut"}],
}


# ---- boar

def boar(s, x, ground, step=0, bob=0, head=(0, 0), mood="angry"):
    """`step`: how far forward the first pair of legs is; the other pair is as far back."""
    x, y = x - 7, ground - 17 + bob
    hide, bristles = ramp("wood"), ramp("hair")
    head_x, head_y = x + 19 + head[0], y + 2 + head[1]

    def leg(q, dx, forward, far):
        q.shade(q.limb(x + dx, y + 6, 4.8, x + dx + forward, ground - 4, 3.3), "wood", cuts=FUR, add=-.5 if far else 0)
        q.fill(q.rect(x + dx + forward - 3.4, ground - 3, 6.8, 3), "stone0")
        q.dot(x + dx + forward - 2, ground - 3, "stone1", 2)

    def mane(q):
        for k in range(8):
            left, top = x - 12 + k * 4.1, y - 12 + (k - 4) ** 2 * .22
            q.fill(q.polygon([(left - 4, top + 6), (left - 4.5, top - 4.5), (left + 3.5, top + 5)]),
                   bristles[1 if k % 2 else 2])

    def trunk(q):
        leg(q, -12, -step, False)
        leg(q, 8, step, False)
        q.shade(q.ball(x - 4, y, 16.5, 11, power=2.3), "wood", cuts=FUR)
        q.shade(q.ball(x + 6, y - 2, 14.5, 13, power=2.2), "wood", cuts=FUR)
        for k in range(7):  # the mane falls over the back in tufts
            left, top = x - 12 + k * 4.4, y - 10.5 + (k - 3.6) ** 2 * .3
            q.fill(q.polygon([(left - 4, top - 2.6), (left + 4, top - 2.6),
                              (left - 2.5, top + 4.5)]).mask & (q.pixels >= 0), bristles[2])

    def ear(q):
        q.fill(q.polygon([(head_x - 8, head_y - 7), (head_x - 7, head_y - 17), (head_x + 2, head_y - 9)]), hide[2])
        q.fill(q.polygon([(head_x - 6, head_y - 8), (head_x - 5.6, head_y - 14), (head_x - .5, head_y - 9)]), "skin1")

    def face(q):
        q.shade(q.path([(head_x - 1, head_y - 1), (head_x + 6, head_y + 2.4), (head_x + 12, head_y + 4)], [10, 7.8, 5.6]),
                "wood", cuts=FUR)
        q.shade(q.ball(head_x + 16, head_y + 3.6, 3.2, 5.2, power=2.5), "skin", cuts=(-.6, -.2, .4, 2), low=2)
        q.dot(head_x + 15, head_y + 1, "wood1", 1, 2).dot(head_x + 17, head_y + 1, "wood1", 1, 2)
        if mood == "angry":
            q.dot(head_x + 3, head_y - 3, "ink", 3, 4).dot(head_x + 3, head_y - 3, "gold2", 1, 2)
            q.line(head_x, head_y - 6, head_x + 6, head_y - 4, "ink")
        else:
            eyes(q, (head_x + 3,), head_y - 3, mood, height=4)

    def tusk(q):
        q.fill(q.polygon([(head_x + 6, head_y + 8), (head_x + 7, head_y + 1), (head_x + 9.4, head_y - 2),
                          (head_x + 12, head_y + 8)]), "paper")
        q.line(head_x + 10, head_y + 3, head_x + 10, head_y + 7, "earth3")

    s.piece(lambda q: (leg(q, 13, -step, True), leg(q, -8, step, True)))
    s.piece(lambda q: q.shade(q.path([(x - 17, y - 4), (x - 22, y - 7), (x - 23, y - 1)], [1.6, 1.3, 2]), "wood", cuts=FUR))
    for draw in (mane, trunk, ear, face, tusk):
        s.piece(draw)


BOAR = {
    "idle": [{}, {"head": (0, 1)}],
    "move": [{"step": 5}, {"step": 1, "bob": -1}, {"step": -5, "head": (0, 1)}, {"step": -1, "bob": -1}],
    "attack": [{"dx": -4, "head": (-2, 4), "step": -3}, {"dx": 8, "head": (3, 1), "step": 7, "bob": -1},
               {"dx": 5, "head": (2, -3), "step": 3}],
    "damaged": [{"dx": -2, "head": (-2, -2), "mood": "hurt", "step": -2}],
    "death": [{"bob": 4, "mood": "hurt", "step": 4}, {"bob": 7, "head": (0, 1), "mood": "shut", "step": 6},
              {"bob": 8, "head": (1, 2), "mood": "shut", "step": 8}],
}


# ---- bat

def bat(s, x, ground, flap=0., height=26, mood="open"):
    """`flap`: from 1, wings up, to -1, wings down."""
    y = ground - height
    skin = ramp("epic")

    def wing(q, side):
        def at(dx, dy):
            return x + side * dx, y + dy
        tip = -4 - 13 * flap
        q.fill(q.polygon([at(4, -4), at(12, -6 - 8 * flap), at(24, tip), at(21, tip + 10), at(16, 3 - 5 * flap),
                          at(12, 8 - 4 * flap), at(5, 5)]),
               skin[2 if side > 0 else 3])
        for dx, dy in ((21, tip + 8), (13, 6 - 4 * flap)):
            q.line(*at(12, -5 - 8 * flap), *at(dx, dy), skin[1], q.pixels >= 0)

    def body(q):
        q.shade(q.ball(x, y, 10, 9.6, power=2.1), "epic", cuts=(-.25, .2, 2, 2), low=1)
        eyes(q, (x - 2, x + 5), y - 4, mood)
        if mood != "shut":
            q.dot(x - 1, y + 3, "ink", 7).dot(x, y + 4, "ink", 5)
            q.dot(x, y + 3, "stone4", 1, 3).dot(x + 4, y + 3, "stone4", 1, 3)
            q.dot(x - 4, y + 2, "red3", 2).dot(x + 7, y + 2, "red3", 2)

    def ear(q, side):
        q.fill(q.polygon([(x + side * 2, y - 7), (x + side * 8, y - 17), (x + side * 9, y - 4)]),
               skin[2 if side > 0 else 3])
        q.fill(q.polygon([(x + side * 4, y - 7), (x + side * 7.4, y - 13), (x + side * 7.6, y - 5)]), "skin1")

    for side in (1, -1):
        s.piece(lambda q: wing(q, side))
        s.piece(lambda q: ear(q, side))
    s.piece(body)


BAT = {
    "idle": [{"flap": .9}, {"flap": .2, "height": 27}, {"flap": -.7, "height": 28}, {"flap": .1, "height": 27}],
    "move": [{"flap": 1}, {"flap": .2, "height": 28}, {"flap": -.9, "height": 29}, {"flap": 0, "height": 27}],
    "attack": [{"flap": 1, "height": 33, "dx": -4, "mood": "angry"}, {"flap": .5, "height": 19, "dx": 8, "mood": "angry"},
               {"flap": -.6, "height": 23, "dx": 4, "mood": "angry"}],
    "damaged": [{"flap": .7, "height": 25, "dx": -3, "mood": "hurt"}],
    "death": [{"flap": .9, "height": 20, "mood": "hurt"}, {"flap": 1, "height": 12, "mood": "hurt"},
              {"flap": -.25, "height": 9, "mood": "shut"}],
}


# ---- spider

def spider(s, x, ground, step=(0, 0), bob=0, front=0, mood="open"):
    """`step`: how far forward every second leg is, and how high; `front`: how high the first legs are raised."""
    y = ground - 14 + bob
    shell = ramp("plum")

    def leg(q, knee, foot, odd, far):
        forward, lift = (step[0], step[1]) if odd != far else (-step[0], 0)
        raised = front if knee[0] > 20 else 0
        knee = (x + knee[0] + forward * .5 + far * 2, y + knee[1] - raised - far)
        foot = (x + foot[0] + forward + far * 2, ground - 1.6 - lift - raised * 1.4)
        q.shade(q.path([(x + (4 if foot[0] > x else -6), y + 2), knee, foot], [2.6, 2.2, 1.3]), "plum",
                cuts=(-.5, .1, 2, 2), add=-.7 if far else .2)
        if not far:
            q.fill(q.ball(*knee, 2.2), "red2")

    def abdomen(q):
        q.shade(q.ball(x - 8, y - 5, 13.4, 11.4, power=2.1), "plum", cuts=(-.25, .25, .9, 2))
        for dx, dy, wide, tall in ((-16, -7, 2.4, 3), (-9, -11, 3.4, 2.6), (-9, -3, 2.6, 3.2), (-2, -9, 2.2, 2.6)):
            spot = q.ball(x + dx, y + dy, wide, tall)
            q.fill(spot, "red2").fill(spot.mask & (q.Y > y + dy + tall * .3), "red1")

    def head(q):
        q.shade(q.ball(x + 9, y + 2, 9.6, 8.4, power=2.2), "plum", cuts=(-.6, -.1, .8, 2), low=1)
        eyes(q, (x + 6, x + 13), y, mood, height=5)
        if mood != "shut":
            q.dot(x + 5, y - 4, "red3", 2, 2).dot(x + 11, y - 5, "red3", 2, 2)
        q.dot(x + 9, y + 8, "paper", 1, 2).dot(x + 13, y + 8, "paper", 1, 2)
        q.dot(x + 8, y + 7, shell[1], 7)

    legs = [((-26, -7), (-33, 0)), ((-19, -12), (-24, 0)), ((18, -12), (21, 0)), ((25, -7), (31, 0))]
    for far in (True, False):
        for number, (knee, foot) in enumerate(legs):
            s.piece(lambda q: leg(q, knee, foot, number % 2 == 1, far), tidy=False)
    s.piece(abdomen)
    s.piece(head)


SPIDER = {
    "idle": [{}, {"bob": 1}],
    "move": [{"step": (3, 0)}, {"step": (0, 3), "bob": -1}, {"step": (-3, 0)}, {"step": (0, 2), "bob": -1}],
    "attack": [{"front": 11, "dx": -3, "bob": -1, "mood": "angry"}, {"front": 3, "dx": 8, "step": (4, 1), "mood": "angry"},
               {"dx": 5, "bob": 1, "mood": "angry"}],
    "damaged": [{"dx": -2, "bob": 2, "mood": "hurt", "step": (2, 0)}],
    "death": [{"bob": 3, "mood": "hurt", "step": (-2, 0)}, {"bob": 5, "mood": "shut", "step": (-4, 0)},
              {"bob": 6, "mood": "shut", "step": (-7, 0)}],
}


# ---- golem

def golem(s, x, ground, step=(0, 0), bob=0, near=(0, 0), far=(0, 0), mood="open"):
    """`step`: how high each leg is; `near` and `far`: where the fists have gone."""
    y = ground - 27 + bob
    stone = ramp("stone")
    rock = (-.2, .25, .7, 2)

    def leg(q, dx, lift, dark):
        q.shade(q.ball(x + dx, ground - 7 - lift, 7, 7.5, power=3.2).cut(q.Y < ground - lift), "stone", cuts=rock,
                add=-dark)

    def arm(q, shoulder, fist, dark):
        q.shade(q.limb(*shoulder, 5.5, *fist, 5), "stone", cuts=rock, add=-dark)
        q.shade(q.ball(*fist, 8, 7.4, power=3), "stone", cuts=rock, add=-dark)
        q.line(fist[0] - 2, fist[1] + 2, fist[0] - 2, fist[1] + 6, stone[1], q.pixels >= 0)
        q.line(fist[0] + 2, fist[1] + 2, fist[0] + 2, fist[1] + 6, stone[1], q.pixels >= 0)

    def trunk(q):
        q.shade(q.ball(x, y, 17, 14.5, power=3), "stone", cuts=rock)
        facet = q.polygon([(x - 14, y - 9), (x - 3, y - 13), (x + 1, y - 3), (x - 10, y + 2)])
        q.fill(facet.mask & (q.pixels >= 0), stone[4])
        q.fill(q.polygon([(x + 4, y + 2), (x + 18, y - 4), (x + 16, y + 14), (x + 2, y + 14)]).mask & (q.pixels >= 0),
               stone[2])
        for points in ((x - 9, y + 3, x - 4, y + 7), (x - 4, y + 7, x - 5, y + 12), (x + 6, y - 6, x + 10, y - 2)):
            q.line(*points, stone[0], q.pixels >= 0)
        glow = q.polygon([(x + 3, y), (x + 6, y - 4), (x + 9, y), (x + 6, y + 5)])
        q.fill(glow, "water2" if mood != "shut" else stone[1])
        if mood != "shut":
            q.dot(x + 5, y - 1, "water3", 2, 2)
        moss(q, x - 17, x + 2)

    def head(q):
        head_y = y - 17
        q.shade(q.ball(x + 6, head_y, 10, 8, power=2.8), "stone", cuts=rock)
        q.fill(q.rect(x + 2, head_y - 1, 13, 4), stone[0])
        if mood == "hurt":
            q.dot(x + 4, head_y + 1, "water3", 3).dot(x + 10, head_y + 1, "water3", 3)
        elif mood != "shut":
            q.dot(x + 4, head_y - 1, "water3", 2, 4).dot(x + 11, head_y - 1, "water3", 2, 4)
        q.line(x + 2, head_y - 2, x + 15, head_y - 2, stone[1])
        moss(q, x - 4, x + 12)

    s.piece(lambda q: arm(q, (x + 14, y - 6), (x + 21 + far[0], y + 12 + far[1]), .45))
    s.piece(lambda q: leg(q, 9, step[1], .4))
    s.piece(lambda q: leg(q, -7, step[0], 0))
    s.piece(trunk)
    s.piece(head)
    s.piece(lambda q: arm(q, (x - 15, y - 6), (x - 18 + near[0], y + 13 + near[1]), 0))


GOLEM = {
    "idle": [{}, {"bob": 1}],
    "move": [{"step": (4, 0), "bob": -1, "near": (4, 0), "far": (-3, 0)}, {"near": (1, 0)},
             {"step": (0, 4), "bob": -1, "near": (-3, 0), "far": (3, 0)}, {"near": (-1, 0)}],
    "attack": [{"dx": -2, "far": (2, -36), "near": (-2, 2)}, {"dx": 5, "far": (11, -8), "near": (-4, -3), "bob": 1},
               {"dx": 5, "far": (9, 7), "bob": 2}],
    "damaged": [{"dx": -2, "bob": 1, "near": (-3, -5), "far": (3, -6), "mood": "hurt"}],
    "death": [{"bob": 3, "mood": "hurt"}, {"bob": 8, "near": (-4, -2), "far": (4, -2), "mood": "shut"},
              {"bob": 12, "near": (-8, -5), "far": (8, -5), "mood": "shut"}],
}


# ---- all of them: how it is drawn, its frames, the middle of its face for the icon (from its feet)

MONSTERS = {
    "slime": (slime, SLIME, (0, -14)),
    "mushroom": (mushroom, MUSHROOM, (1, -18)),
    "boar": (boar, BOAR, (22, -17)),
    "bat": (bat, BAT, (0, -28)),
    "spider": (spider, SPIDER, (8, -14)),
    "golem": (golem, GOLEM, (6, -42)),
    **BOSSES,
}

ICON = 24


def frames():
    yield from creatures("monster", MONSTERS)


def creatures(folder, rows):
    """Every clip of each creature, and its face."""
    for name, (draw, clips, face) in rows.items():
        for clip, changes in clips.items():
            for number, change in enumerate(changes):
                yield Frame(f"{folder}/{name}/{clip}_{number}", picture(draw, **change).flipped(), (MIDDLE, GROUND))
        yield Frame(f"{folder}/{name}/icon", portrait(picture(draw).flipped(), face))


def portrait(monster, face):
    """The middle of its face on a plate that cuts off the rest."""
    plate = Sprite(ICON, ICON)
    plate.fill(plate.rect(0, 0, ICON, ICON), "grass1")
    plate.paste(monster, ICON / 2 - MIDDLE + face[0], ICON / 2 - GROUND - face[1])
    plate.pixels[~plate.rect(1, 1, ICON - 2, ICON - 2).mask] = colour("ink")
    plate.pixels[[0, 0, -1, -1], [0, -1, 0, -1]] = -1
    return plate


def picture(draw, dx=0, **change):
    """One frame; `dx` is how far forward the monster has moved."""
    sprite = canvas()
    draw(sprite, MIDDLE + dx, GROUND, **change)
    sprite.pixels[GROUND:] = -1  # who sinks down stays on the ground
    return sprite.outline()
