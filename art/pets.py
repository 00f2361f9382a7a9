"""The pets of clans: small, round and friendly, each with something blue that says that it belongs to somebody.

They are drawn like the monsters: a function that draws one facing right, and what differs from frame to frame.
"""
from creatures import eyes
from monsters import creatures
from pixels import ramp

SOFT = (-.34, .08, .8, 2)
FOX = ["wood0", "wood1", "gold0", "gold1", "skin2", "gold3"]
PIGLET = ["wood1", "wood2", "skin1", "skin2", "skin3", "paper"]
MOSS = ["leaf0", "leaf2", "leaf3", "grass1", "blade", "paper"]


def frames():
    yield from creatures("pet", PETS)


def collar(q, points):
    """A blue band with a golden bell at its lowest point."""
    q.fill(q.path(points, 1.7), "blue1").fill(q.path([(x - .4, y - .7) for x, y in points], .9), "blue2")


def look(q, places, y, mood):
    """A pet's eyes; angry brows end where its head does."""
    head = q.pixels >= 0
    eyes(q, places, y, mood, width=2, height=4)
    q.pixels[~head] = -1


def bell(q, x, y):
    q.fill(q.ball(x, y, 2.1), "gold2").dot(x - 1, y - 2, "gold3", 1, 2).dot(x, y, "gold0")


def paw(q, x, ground, lift, forward, top, colours, foot, far=False):
    """A short leg that ends in a foot of another colour."""
    q.shade(q.limb(x, top, 3, x + forward, ground - 2.2 - lift, 2.3), colours, cuts=SOFT, add=-.6 if far else 0, high=3)
    q.fill(q.ball(x + forward + .6, ground - 1.6 - lift, 2.9, 1.9, power=2.6), foot)


# ---- fox

def fox(s, x, ground, step=0, bob=0, head=(0, 0), tail=0, mood="open"):
    """`step`: how far forward the first pair of legs is; `tail`: how far it has swung up."""
    x, y = x - 2, ground - 10 + bob
    head_x, head_y = x + 9 + head[0], y - 9 + head[1]

    def brush(q):
        tip = (x - 21, y - 9 - tail)
        q.shade(q.path([(x - 7, y + 2), (x - 14, y + 1 - tail * .3), (x - 19, y - 4 - tail * .7), tip], [2.6, 5, 5.2, 2.2]),
                FOX, cuts=SOFT)
        end = q.ball(tip[0] + .6, tip[1] + 2, 6, 6.4).mask & (q.pixels >= 0)
        q.fill(end, "paper").fill(end & (q.X > tip[0] + 3), "earth3")

    def trunk(q):
        q.shade(q.ball(x - 1, y, 10, 6.6, power=2.2), FOX, cuts=SOFT)
        q.fill(q.ball(x + 7, y + 1, 3.6, 5).mask & (q.pixels >= 0), "paper")

    def ear(q, dx):
        at = head_x + dx
        q.fill(q.polygon([(at - 4, head_y - 4), (at - 1, head_y - 14), (at + 4, head_y - 5)]), FOX[3])
        q.fill(q.polygon([(at - 2, head_y - 5), (at - .6, head_y - 11), (at + 2, head_y - 5)]), "wood1")

    def face(q):
        q.shade(q.ball(head_x, head_y, 9.6, 7.6, power=2.1), FOX, cuts=SOFT)
        q.shade(q.limb(head_x + 5, head_y + 2.6, 4, head_x + 11, head_y + 3.6, 2), FOX, cuts=SOFT)
        cheeks = q.ball(head_x + 3, head_y + 6.4, 10, 4.6).mask & (q.pixels >= 0)
        q.fill(cheeks, "paper").fill(cheeks & (q.Y > head_y + 6), "earth3")
        q.dot(head_x + 11, head_y + 1, "ink", 2, 2)
        look(q, (head_x - 3, head_x + 4), head_y - 2, mood)

    for dx, forward in ((-5, step), (6, -step)):
        s.piece(lambda q: paw(q, x + dx + 2, ground, 0, forward, y + 3, FOX, "wood0", far=True))
    s.piece(brush)
    for dx, forward in ((-7, -step), (5, step)):
        s.piece(lambda q: paw(q, x + dx, ground, 0, forward, y + 3, FOX, "wood1"))
    s.piece(trunk)
    s.piece(lambda q: collar(q, [(head_x - 6, y - 4), (head_x - 2, y - 1), (head_x + 3, y - 1)]))
    s.piece(lambda q: ear(q, 4))
    s.piece(lambda q: ear(q, -5))
    s.piece(face)
    s.piece(lambda q: bell(q, head_x, y + 1))


FOX_CLIPS = {
    "idle": [{}, {"head": (0, 1), "tail": 1}, {"head": (0, 1), "tail": 3}, {"tail": 1}],
    "move": [{"step": 4, "tail": -1}, {"step": 1, "bob": -2, "tail": 1}, {"step": -4, "tail": 2}, {"step": -1, "bob": -1}],
    "attack": [{"dx": -3, "bob": 2, "head": (-2, 2), "tail": 4, "mood": "angry"},
               {"dx": 7, "bob": -4, "step": 5, "head": (3, 1), "tail": -3, "mood": "angry"},
               {"dx": 4, "step": 2, "mood": "angry"}],
    "damaged": [{"dx": -2, "head": (-2, 1), "tail": -4, "mood": "hurt"}],
    "death": [{"bob": 2, "mood": "hurt", "tail": -3}, {"bob": 4, "head": (1, 4), "tail": -5, "mood": "shut", "step": 3},
              {"bob": 5, "head": (2, 7), "tail": -7, "mood": "shut", "step": 5}],
}


# ---- boar: a striped piglet, nothing like the wild ones

def boar(s, x, ground, step=0, bob=0, head=(0, 0), mood="open"):
    x, y = x - 3, ground - 12 + bob
    head_x, head_y = x + 11 + head[0], y - 2 + head[1]

    def trunk(q):
        q.shade(q.ball(x - 2, y, 13, 9, power=2.2), PIGLET, cuts=SOFT, high=3)
        body = q.pixels >= 0
        for height in (-5, -1, 3):
            below = q.Y - y - height - (q.X - x) ** 2 * .012
            q.fill(body & (abs(below - 1) < 1.9), "wood2").fill(body & (abs(below) < 1), "paper")

    def cloth(q):
        shape = q.ball(x - 2, y, 13.4, 9.4, power=2.2).mask & (abs(q.X - x + 2.5) < 5.5) & (q.Y < y + 3)
        q.fill(shape, "blue1").fill(shape & (q.X < x - 1), "blue2")
        q.fill(shape & (q.Y > y + 1), "gold2").dot(x - 4, y - 4, "gold3", 3, 3).dot(x - 3, y - 5, "gold3", 1, 5)

    def ear(q, dx):
        at = head_x + dx
        q.fill(q.polygon([(at - 4, head_y - 5), (at - 4, head_y - 12), (at + 3, head_y - 6)]), PIGLET[2])
        q.dot(at - 3, head_y - 9, "skin3", 2, 3)

    def face(q):
        q.shade(q.ball(head_x, head_y, 9.4, 8.4, power=2.2), PIGLET, cuts=SOFT)
        q.shade(q.ball(head_x + 8, head_y + 3, 4, 3.8, power=2.6), "skin", cuts=(-.6, -.2, .4, 2), low=2)
        q.dot(head_x + 7, head_y + 2, "wood1", 1, 2).dot(head_x + 10, head_y + 2, "wood1", 1, 2)
        look(q, (head_x - 3, head_x + 4), head_y - 4, mood)
        q.dot(head_x - 5, head_y + 2, "red3", 2)

    for dx, forward in ((-6, step), (6, -step)):
        s.piece(lambda q: paw(q, x + dx + 2, ground, 0, forward, y + 5, PIGLET, "wood0", far=True))
    s.piece(lambda q: q.fill(q.path([(x - 13, y - 3), (x - 17, y - 5), (x - 16, y - 8)], 1.2), PIGLET[2]))
    for dx, forward in ((-8, -step), (5, step)):
        s.piece(lambda q: paw(q, x + dx, ground, 0, forward, y + 5, PIGLET, "wood1"))
    s.piece(trunk)
    s.piece(cloth)
    s.piece(lambda q: ear(q, 5))
    s.piece(face)
    s.piece(lambda q: ear(q, -3))


BOAR_CLIPS = {
    "idle": [{}, {"head": (0, 1)}, {"head": (0, 1), "bob": 1}, {"bob": 1}],
    "move": [{"step": 3}, {"step": 1, "bob": -2}, {"step": -3, "head": (0, 1)}, {"step": -1, "bob": -2}],
    "attack": [{"dx": -4, "head": (-1, 3), "step": -2, "mood": "angry"},
               {"dx": 8, "head": (2, 2), "step": 5, "bob": -1, "mood": "angry"},
               {"dx": 5, "head": (1, -2), "step": 2, "mood": "angry"}],
    "damaged": [{"dx": -2, "head": (-2, -1), "mood": "hurt", "step": -2}],
    "death": [{"bob": 2, "mood": "hurt", "step": 3}, {"bob": 4, "head": (0, 1), "mood": "shut", "step": 5},
              {"bob": 5, "head": (1, 2), "mood": "shut", "step": 6}],
}


# ---- tortoise

SCUTE = ((-4.6, 0), (-2.6, -4), (2.6, -4), (4.6, 0), (2.6, 4), (-2.6, 4))  # a plate of the shell


def tortoise(s, x, ground, step=0, bob=0, head=(0, 0), mood="open"):
    """`head`: how far it has come out of the shell, and down."""
    x, y = x - 5, ground - 8 + bob
    head_x, head_y = x + 19 + head[0], y - 7 + head[1]
    shell, cuts = ramp("leaf"), (-.3, .1, .7, 2)

    def neck(q):
        q.shade(q.limb(x + 9, y - 1, 4, head_x - 2, head_y + 3, 3.6), MOSS, cuts=cuts)

    def skull(q):
        q.shade(q.ball(head_x, head_y, 7.6, 6.8, power=2.2), MOSS, cuts=cuts)
        look(q, (head_x - 2, head_x + 4), head_y - 3, mood)
        if mood == "open":
            q.line(head_x + 1, head_y + 3, head_x + 4, head_y + 3, shell[1])
        q.dot(head_x - 4, head_y + 1, "red3", 2).dot(head_x + 6, head_y + 1, "red3")

    def dome(q):
        shape = q.ball(x - 1, y + 2, 14.6, 16, power=2.2)
        q.fill(shape.cut(q.Y < y + 2), "wood2")
        back = q.pixels >= 0
        for dx, dy, light, dark in ((-11, -3, "wood4", "gold1"), (-1, -3, "gold1", "wood3"), (9, -3, "wood3", "gold0"),
                                    (-7, -12, "wood4", "gold1"), (5, -12, "gold1", "wood3")):
            plate = q.polygon([(x + dx + a, y + dy + b) for a, b in SCUTE])
            q.fill(plate.mask & back, dark).fill(plate.mask & back & (q.Y < y + dy), light)

    def cloth(q):
        shape = q.ball(x - 1, y + 1, 15, 16, power=2.2).mask & (abs(q.X - x + 1) < 6) & (q.Y < y - 6)
        q.fill(shape, "blue1").fill(shape & (q.X < x), "blue2").fill(shape & (q.Y > y - 8), "gold2")

    def rim(q):
        q.fill(q.ball(x - 1, y + 2.6, 16.4, 2.8, power=3), "earth3")
        q.fill((q.pixels >= 0) & (q.Y > y + 3), "earth1")

    for dx, forward in ((-6, step), (6, -step)):
        s.piece(lambda q: paw(q, x + dx + 3, ground, 0, forward, y + 2, MOSS, shell[2], far=True))
    s.piece(lambda q: q.fill(q.polygon([(x - 13, y + 1), (x - 21, y + 4), (x - 13, y + 5)]), shell[3]))
    s.piece(neck)
    s.piece(lambda q: collar(q, [(head_x - 7, head_y + 4), (head_x - 3, head_y + 8), (head_x, head_y + 8)]))
    s.piece(skull)
    for dx, forward in ((-10, -step), (7, step)):
        s.piece(lambda q: paw(q, x + dx, ground, 0, forward, y + 2, MOSS, shell[3]))
    s.piece(dome, tidy=False)
    s.piece(cloth)
    s.piece(rim)


TORTOISE_CLIPS = {
    "idle": [{}, {"head": (0, 1)}, {"head": (1, 1)}, {"head": (1, 0)}],
    "move": [{"step": 2, "head": (1, 0)}, {"bob": -1, "head": (2, 0)}, {"step": -2, "head": (1, 0)}, {"bob": -1}],
    "attack": [{"dx": -2, "head": (-6, 2), "mood": "angry"},
               {"dx": 6, "head": (4, 1), "step": 3, "bob": -1, "mood": "angry"},
               {"dx": 4, "head": (1, 0), "step": 1, "mood": "angry"}],
    "damaged": [{"dx": -1, "head": (-6, 2), "mood": "hurt"}],
    "death": [{"head": (-5, 2), "mood": "hurt", "bob": 1}, {"head": (-2, 5), "mood": "shut", "bob": 2, "step": 2},
              {"head": (0, 7), "mood": "shut", "bob": 3, "step": 3}],
}


# ---- owl

def owl(s, x, ground, flap=0., height=0, squash=0, tilt=0, mood="open"):
    """`flap`: 0 folds the wings, from 1, raised, to -1, beaten down; `tilt`: how far the head is cocked."""
    y = ground - 13 - height + squash * .5
    down, cream = ramp("wood"), "paper"

    def foot(q, dx):
        q.fill(q.ball(x + dx, ground - 1.6 - height, 2.8, 1.7, power=2.6), "gold2")
        q.dot(x + dx - 1, ground - 2 - height, "gold0", 1, 2)

    def wing(q, side):
        if flap == 0:
            folded = q.ball(x + side * 9, y + 1, 4, 8, turn=-side * .22)
            q.shade(folded, "wood", cuts=SOFT, high=3, add=.1 if side < 0 else -.3)
            return
        tip = -3 - 10 * flap
        points = ((5, -4), (13, -4 + tip * .6), (21, tip), (19, tip + 6), (14, 3 + tip * .4), (6, 5))
        q.fill(q.polygon([(x + side * dx, y + dy) for dx, dy in points]), down[3 if side < 0 else 2])
        for dx, part in ((17, .8), (12, .5)):
            q.line(x + side * (dx - 3), y - 2 + tip * part, x + side * dx, y + 4 + tip * part, down[1], q.pixels >= 0)

    def body(q):
        q.shade(q.ball(x, y + 2 - squash * .3, 10, 11 - squash * .5, power=2.3), "wood", cuts=SOFT, high=3)
        belly = q.ball(x + 1.4, y + 5, 6.6, 6.6).mask & (q.pixels >= 0)
        q.fill(belly, cream)
        for dx, dy in ((-3, 4), (1, 5), (5, 4), (-1, 8), (3, 8)):
            q.dot(x + dx, y + dy, "earth2", 2)

    def head(q):
        top = y - 8 + squash * .5
        q.shade(q.ball(x + 1 + tilt * .5, top, 11, 7.8, power=2.3), "wood", cuts=SOFT, high=3)
        for side in (-1, 1):
            ear_x, ear_y = x + 1 + side * 8 + tilt * .5, top - 5 + side * tilt * .5
            q.fill(q.polygon([(ear_x - 3.5, ear_y + 3), (ear_x + side * 2.4, ear_y - 5.4), (ear_x + 3.5, ear_y + 3)]),
                   down[3 if side < 0 else 2])
        for side in (-1, 1):
            at = (x + 2 + side * 4.6 + tilt * .5, top + .6 + side * tilt * .5)
            q.fill(q.ball(*at, 4.8), cream)
        for side in (-1, 1):
            at = (x + 2 + side * 4.2 + tilt * .5, top + .6 + side * tilt * .5)
            if mood in ("open", "angry"):
                pupil = (at[0] - .6, at[1] - 1.6)
                q.fill(q.ball(*at, 3.4), "gold2").dot(*pupil, "ink", 3, 4).dot(*pupil, "stone4", 1, 2)
            elif mood == "hurt":
                q.line(at[0] - 2, at[1] - side, at[0] + 2, at[1] + side, "ink")
                q.line(at[0] - 2, at[1] + side, at[0] + 2, at[1] - side, "ink")
            else:
                q.dot(at[0] - 2, at[1] + 1, "ink", 4)
        if mood == "angry":
            q.line(x - 5, top - 4, x + 1, top - 1, "ink").line(x + 9, top - 4, x + 3, top - 1, "ink")
        q.fill(q.polygon([(x + .4, top + 1), (x + 4, top + 1), (x + 2.4, top + 5.4)]), "gold1")

    for dx in (-4, 5):
        s.piece(lambda q: foot(q, dx))
    s.piece(lambda q: wing(q, 1))
    if flap:
        s.piece(lambda q: wing(q, -1))
    s.piece(body)
    if not flap:
        s.piece(lambda q: wing(q, -1))
    s.piece(lambda q: collar(q, [(x - 7, y - 2), (x + 1, y), (x + 9, y - 2)]))
    s.piece(head, tidy=False)
    s.piece(lambda q: bell(q, x + 2, y + 2))


OWL_CLIPS = {
    "idle": [{}, {"squash": 1}, {"squash": 1, "tilt": 2}, {"tilt": 2}],
    "move": [{"flap": 1, "height": 7}, {"flap": .2, "height": 9}, {"flap": -.8, "height": 10}, {"flap": .1, "height": 8}],
    "attack": [{"flap": 1, "height": 14, "dx": -3, "mood": "angry"}, {"flap": .6, "height": 4, "dx": 8, "mood": "angry"},
               {"flap": -.6, "height": 7, "dx": 4, "mood": "angry"}],
    "damaged": [{"flap": .5, "height": 3, "dx": -2, "mood": "hurt"}],
    "death": [{"flap": .4, "height": 2, "mood": "hurt"}, {"flap": -.5, "squash": 3, "mood": "shut"},
              {"flap": -.7, "squash": 6, "mood": "shut"}],
}


PETS = {  # how it is drawn, its frames, the middle of its face for the icon (from its feet)
    "fox": (fox, FOX_CLIPS, (9, -20)),
    "boar": (boar, BOAR_CLIPS, (10, -15)),
    "tortoise": (tortoise, TORTOISE_CLIPS, (14, -15)),
    "owl": (owl, OWL_CLIPS, (1, -21)),
}
