"""The mounts: each is three parts, far legs, body and near legs, in every frame of its clips.

Drawn facing right and turned at the end. The pivot is on the ground below the saddle.
"""
from dataclasses import dataclass

from pixels import Frame, Sprite, ramp

WIDTH, HEIGHT = 128, 104
MIDDLE, GROUND = 56, 94  # of the trunk; the saddle is a little behind it
SADDLE = MIDDLE - 4
BACK = GROUND - 21  # height of the trunk's middle

COAT = (-.38, .06, .74, 2)  # tone cuts of smooth fur
FUR = (-.3, .2, .85, 2)

STANDING = ((0, 0),) * 4


@dataclass(frozen=True)
class Stance:
    """`legs`: how far forward and how high each foot is: near front, near hind, far front, far hind."""
    legs: tuple = STANDING
    bob: int = 0  # trunk
    head: tuple = (0, 0)  # relative to the trunk
    tail: int = 0  # how far it is lifted
    eyes: str = "open"

    @property
    def trunk(self):
        return MIDDLE, BACK + self.bob


CLIPS = {
    "idle": [Stance(), Stance(head=(0, 1), tail=1)],
    "move": [  # a gallop: stretched, on the front feet, gathered, pushing off with the hind feet
        Stance(((8, 3), (-8, 2), (10, 2), (-6, 3)), bob=-1, head=(1, 0), tail=3),
        Stance(((1, 0), (-4, 5), (4, 0), (-1, 5)), head=(1, 1), tail=2),
        Stance(((-6, 2), (5, 1), (-3, 3), (8, 0)), head=(0, 1), tail=1),
        Stance(((3, 6), (-2, 0), (6, 5), (1, 0)), bob=-1, tail=2),
    ],
    "attack": [
        Stance(((-2, 0), (-2, 0), (-1, 0), (-1, 0)), head=(-3, -2), tail=3),
        Stance(((8, 7), (-5, 0), (11, 5), (-3, 0)), bob=-1, head=(5, 2), tail=1),
        Stance(((4, 0), (-3, 0), (6, 0), (-2, 0)), head=(3, 2), tail=1),
    ],
    "damaged": [Stance(((-3, 0), (2, 0), (-1, 0), (4, 0)), bob=1, head=(-3, 1), eyes="shut")],
    "death": [
        Stance(((2, 0), (-2, 0), (4, 0), (0, 0)), bob=5, head=(0, 1), eyes="shut"),
        Stance(((7, 0), (-5, 0), (9, 0), (-3, 0)), bob=10, head=(1, 4), eyes="shut"),
        Stance(((9, 0), (-6, 0), (11, 0), (-4, 0)), bob=12, head=(3, 11), tail=-3, eyes="shut"),
    ],
}


# ---- what all of them share

def saddle(s, stance, cloth):
    x, y = stance.trunk
    blanket = s.ball(x - 2, y - 3, 10.4, 9.4, power=3)
    s.shade(blanket.cut(s.Y > y - 11), cloth, cuts=(-.4, .2, .9, 2))
    s.fill(blanket.mask & (s.Y > y + 4), "gold2")
    s.fill(blanket.mask & (s.Y > y - 11) & (s.Y < y - 8.5), "wood2")


# ---- horse and unicorn

def horse_leg(s, stance, x, forward, lift, far, coat, hoof, feathering=None, **_):
    x, y = MIDDLE + x, stance.trunk[1]
    foot, ground = x + forward, GROUND - lift
    knee = (x + forward * .5, (y + ground) / 2 + 1.5)
    s.shade(s.path([(x, y + 3), knee, (foot, ground - 5)], [5, 3.7, 3.1]), coat, cuts=COAT, add=-.5 if far else 0)
    horn = ramp(hoof)
    s.fill(s.polygon([(foot - 3.6, ground - 4.4), (foot + 3.2, ground - 4.4), (foot + 4.4, ground), (foot - 4, ground)]),
           horn[1])
    s.fill(s.rect(foot - 3, ground - 4, 2, 3), horn[2])
    if feathering:  # long hair over the hoof
        s.fill(s.polygon([(foot - 3, ground - 9), (foot + 3, ground - 9), (foot + 4, ground - 4), (foot - 6, ground - 2)]),
               ramp(feathering)[2 if far else 3])


def horse_body(s, stance, coat, mane, cloth, horn=False, armour=None, wing=None, **_):
    x, y = stance.trunk
    fur, hair = ramp(coat), ramp(mane)
    head_x, head_y = x + 21 + stance.head[0], y - 21 + stance.head[1]

    def tail(q):
        lift = stance.tail
        q.shade(q.path([(x - 16, y - 5), (x - 23, y - 3 - lift), (x - 26 - lift, y + 5 - lift * 2),
                        (x - 23 - lift * 2, y + 13 - lift * 3)],
                       [2.5, 4, 4.4, 1.2]), mane, cuts=FUR)
        q.line(x - 24, y - 1 - lift, x - 26 - lift, y + 6 - lift * 2, hair[1], q.pixels >= 0)

    def ear(q):
        q.fill(q.polygon([(head_x - 1, head_y - 5), (head_x + 1.6, head_y - 14), (head_x + 6, head_y - 4)]), fur[2])
        q.fill(q.polygon([(head_x + 1, head_y - 5), (head_x + 2, head_y - 10.5), (head_x + 4, head_y - 5)]), fur[4])

    def neck_and_trunk(q):
        q.shade(q.path([(x + 10, y - 3), (x + 16, y - 11), (head_x - 1, head_y + 2)], [9.4, 7.8, 6.8]), coat, cuts=COAT)
        q.shade(q.ball(x - 1, y, 19, 10.4, power=2.3), coat, cuts=COAT)
        q.line(x + 12, y + 5, x + 14, y + 1, fur[1])
        q.line(x - 9, y + 6, x - 8, y + 2, fur[1])

    def head(q):
        q.shade(q.path([(head_x + 1, head_y), (head_x + 8, head_y + 3.5), (head_x + 13, head_y + 7.5)], [8.2, 7.2, 5.6]),
                coat, cuts=COAT)
        q.shade(q.limb(head_x + 12.5, head_y + 7, 5.8, head_x + 14.5, head_y + 8.4, 5), coat, cuts=(-.9, -.45, .1, 2),
                add=.1)
        q.dot(head_x + 16, head_y + 5, fur[0], 2, 2)
        q.line(head_x + 12, head_y + 11, head_x + 16, head_y + 11, fur[1])
        if armour:  # a plate over forehead and nose
            plate = ramp(armour)
            q.fill(q.polygon([(head_x + 4, head_y - 7), (head_x + 9, head_y - 5), (head_x + 16, head_y + 1),
                              (head_x + 12, head_y + 4),
                              (head_x + 6, head_y - 1)]), plate[3])
            q.line(head_x + 6, head_y - 6, head_x + 14, head_y, plate[4])
        if stance.eyes == "open":
            q.dot(head_x + 5, head_y - 1, "ink", 3, 5).dot(head_x + 5, head_y - 1, "stone4", 1, 2)
        else:
            q.dot(head_x + 4, head_y + 2, "ink", 4, 1)

    def spiral_horn(q):
        q.fill(q.polygon([(head_x + 5, head_y - 4.5), (head_x + 14, head_y - 17), (head_x + 10, head_y - 1.5)]), "gold3")
        q.line(head_x + 8, head_y - 5, head_x + 11, head_y - 4, "gold2")
        q.line(head_x + 9, head_y - 9, head_x + 12, head_y - 8, "gold2")

    def locks(q):
        for dx, dy, size in ((-1, -7.5, 3.2), (-5, -5, 3.9), (-8, 0, 4.1), (-10.5, 5, 4.1), (-13, 10, 3.8)):
            q.shade(q.limb(head_x + dx, head_y + dy, size, head_x + dx - 3.4 - stance.tail * .5,
                           head_y + dy + 5 - stance.tail, size * .55),
                    mane, cuts=FUR)
        q.shade(q.limb(head_x + 1, head_y - 7.5, 2.9, head_x + 7, head_y - 4, 1.4), mane, cuts=FUR)

    def feathers(q):
        white, edge = ramp(wing)[3:5], ramp(wing)[1]
        for k, (dx, dy) in enumerate(((-24, -2), (-29, -8), (-30, -15), (-27, -22), (-21, -27))):
            tip_x, tip_y = x + dx, y + dy - stance.tail
            bend = x - 8 + (dx + 8) * .55, y - 6 + (dy + 6) * .55 + 2.5
            feather = q.path([(x - 8, y - 6), bend, (tip_x, tip_y)], [2.6, 3.3, 1.2])
            q.fill(feather, white[k > 1], line=edge)
            q.fill(feather.cut((q.X < tip_x + 5) & (q.Y < tip_y + 4)), hair[3])
        q.shade(q.path([(x - 7, y - 5), (x - 13, y - 14)], [5, 3.4]), wing, line=edge)

    s.piece(tail)
    s.piece(neck_and_trunk)
    s.piece(ear)
    s.piece(head)
    if horn:
        s.piece(spiral_horn)
    s.piece(locks)
    if wing:
        s.piece(feathers)
    s.piece(lambda q: saddle(q, stance, cloth))


# ---- wolf and tiger

def paw_leg(s, stance, x, forward, lift, far, coat, stripes=None, **_):
    x, y = MIDDLE + x, stance.trunk[1]
    foot, ground = x + forward, GROUND - lift
    tones = ramp(coat)
    knee = (x - 1.4 + forward * .5, (y + ground) / 2 + 2)
    s.shade(s.path([(x, y + 3), knee, (foot, ground - 4)], [5.4, 3.5, 3]), coat, cuts=COAT, add=-.5 if far else 0)
    s.fill(s.ball(foot + 1.4, ground - 2, 4.2, 2.4, power=2.5), tones[2 if far else 3])
    s.dot(foot + 2, ground - 2, tones[1])
    if stripes:
        s.dot(knee[0] - 3, knee[1] - 1, stripes, 3).dot(foot, ground - 6, stripes, 3)


def tail_to_saddle(s, stance, cloth, spikes, tail, *trunk):
    """Shards may stand along the back, before and behind the rider."""
    x, y = stance.trunk

    def spines(q):
        for dx, dy, tall in ((-19, -3, 6), (-14, -6, 8), (9, -10, 8)):
            q.shade(q.polygon([(x + dx - 3, y + dy), (x + dx - 4, y + dy - tall), (x + dx + 3, y + dy - 1)]), spikes)

    for part in (tail, *([spines] if spikes else []), *trunk):
        s.piece(part)
    s.piece(lambda q: saddle(q, stance, cloth))


def hunters_eye(s, head_x, head_y, stance, iris):
    if stance.eyes == "open":
        s.dot(head_x + 2, head_y - 2, "ink", 3, 4).dot(head_x + 3, head_y - 2, iris, 1, 2)
    else:
        s.dot(head_x + 1, head_y, "ink", 5, 1)


def wolf_body(s, stance, coat, fluff, cloth, iris="gold2", collar=None, spikes=None, **_):
    x, y = stance.trunk
    fur, light = ramp(coat), ramp(fluff)
    head_x, head_y = x + 22 + stance.head[0], y - 12 + stance.head[1]

    def tail(q):
        for k, (dx, dy, size) in enumerate(((-16, -4, 4), (-20, -8, 5), (-25, -10, 5.2), (-29, -8, 4))):
            q.shade(q.ball(x + dx, y + dy - stance.tail * k * .5, size, size * .9), coat, cuts=COAT)
        top = y - stance.tail * 1.5
        q.fill(q.polygon([(x - 28, top - 12), (x - 36, top - 7), (x - 28, top - 4)]), light[4])

    def trunk(q):
        q.shade(q.ball(x - 3, y, 16.5, 8.8, power=2.3), coat, cuts=COAT)
        q.shade(q.ball(x + 9, y - 2, 10.5, 10.6, power=2.1), coat, cuts=COAT)

    def ruff(q):  # fur in tufts round the neck
        for dx, dy, size in ((-9, 8, 5.5), (-3, 12, 5.5), (-11, 1, 5), (-4, 4, 7), (1, 7, 5.5)):
            q.shade(q.limb(head_x + dx, head_y + dy - 2, size, head_x + dx - 2.4, head_y + dy + 4, size * .35), fluff,
                    cuts=(-.3, .1, .6, 2))
        if collar:
            for dx, dy in ((-9, 9), (-4, 13), (2, 14)):
                q.fill(q.polygon([(head_x + dx - 2, head_y + dy - 3), (head_x + dx + 2.4, head_y + dy - 2),
                                  (head_x + dx - 1, head_y + dy + 4)]), ramp(collar)[3])

    def ear(q, dx, tall, tone):
        q.fill(q.polygon([(head_x + dx - 4, head_y - 5), (head_x + dx, head_y - tall), (head_x + dx + 5, head_y - 5)]),
               fur[tone])
        q.fill(q.polygon([(head_x + dx - 1.6, head_y - 6), (head_x + dx + .3, head_y - tall + 4.5),
                          (head_x + dx + 2.8, head_y - 6)]), "skin1")

    def head(q):
        q.shade(q.ball(head_x, head_y, 10, 8.6, power=2.2), coat, cuts=COAT)
        q.shade(q.limb(head_x + 6, head_y + 2.4, 5.2, head_x + 13.5, head_y + 3.6, 3.6), fluff, cuts=(-.5, -.1, .5, 2))
        q.fill(q.polygon([(head_x - 7, head_y + 3), (head_x + 4, head_y + 4), (head_x + 6, head_y + 8),
                          (head_x - 3, head_y + 9.5)]), light[3])
        q.dot(head_x + 14, head_y + 1, "ink", 3, 2)
        q.line(head_x + 7, head_y + 6, head_x + 14, head_y + 6, "stone0")
        hunters_eye(q, head_x, head_y, stance, iris)
        if stance.eyes == "open":
            q.line(head_x, head_y - 4, head_x + 5, head_y - 3, "ink")

    tail_to_saddle(s, stance, cloth, spikes, tail, trunk)
    s.piece(ruff)
    s.piece(lambda q: ear(q, -4, 15, 2))
    s.piece(head)
    s.piece(lambda q: ear(q, 1, 17, 3))


def tiger_body(s, stance, coat, fluff, cloth, stripes, armour=None, iris="leaf3", spikes=None, **_):
    x, y = stance.trunk
    fur, light = ramp(coat), ramp(fluff)
    head_x, head_y = x + 22 + stance.head[0], y - 13 + stance.head[1]

    def tail(q):
        lift = stance.tail
        points = [(x - 16, y - 4), (x - 25, y - 5 - lift), (x - 30, y - 12 - lift), (x - 28, y - 20 - lift)]
        q.shade(q.path(points, [3.2, 3, 2.8, 3.2]), coat, cuts=COAT)
        for k in (1, 2):
            px, py = points[k]
            q.line(px - 3, py - 2, px + 3, py + 1, stripes, q.pixels >= 0)
        q.fill(q.ball(*points[3], 3.3, 3.4), stripes)

    def trunk(q):
        body = q.ball(x - 3, y, 17.5, 9.8, power=2.3)
        chest = q.ball(x + 10, y - 2, 11, 11.4, power=2.1)
        q.shade(body, coat, cuts=COAT).shade(chest, coat, cuts=COAT)
        q.fill((q.pixels >= 0) & (q.Y > y + 6.5), light[3])
        for dx, top, tip in ((-17, -9, 0), (-14, -12, -3), (11, -14, -5), (15, -13, -3), (-15, 9, 3), (12, 9, 1),
                             (17, 7, 0)):
            stripe = q.polygon([(x + dx - 1.6, y + top), (x + dx + 1.6, y + top), (x + dx + .5, y + tip),
                                (x + dx - .5, y + tip)])
            q.fill(stripe.mask & (q.pixels >= 0), stripes)

    def ear(q, dx):
        q.fill(q.ball(head_x + dx, head_y - 9.4, 3.6, 3.6), fur[2])
        q.fill(q.ball(head_x + dx + .4, head_y - 9, 1.6, 1.8), "skin1")

    def head(q):
        skull = q.ball(head_x, head_y, 11, 9.6, power=2.2)
        q.shade(skull, coat, cuts=COAT)
        q.fill(q.ball(head_x - 3, head_y + 6.5, 6, 3.6).mask & skull.mask, light[4])
        for dx in (-3, 0, 3):
            q.line(head_x + dx, head_y - 9, head_x + dx + 1, head_y - 6 + (dx == 0), stripes, skull.mask)
        for dy in (0, 3):
            q.line(head_x - 10, head_y + dy, head_x - 6, head_y + dy + 1, stripes, skull.mask)
        q.shade(q.ball(head_x + 8, head_y + 3.8, 5.6, 4.4), fluff, cuts=(-.9, -.4, .3, 2))
        q.dot(head_x + 11, head_y + 1, "red1", 3, 2)
        q.line(head_x + 7, head_y + 6, head_x + 12, head_y + 5, "wood1")
        if armour:
            q.fill(q.polygon([(head_x - 2, head_y - 10), (head_x + 6, head_y - 9), (head_x + 8, head_y - 3),
                              (head_x + 2, head_y - 5)]), ramp(armour)[3])
            q.dot(head_x + 3, head_y - 8, "blue2", 2, 2)
        hunters_eye(q, head_x, head_y, stance, iris)

    def breastplate(q):
        q.shade(q.ball(x + 13, y + 1, 6.5, 7), armour, cuts=(-.2, .3, .8, 2))

    tail_to_saddle(s, stance, cloth, spikes, tail, trunk, *([breastplate] if armour else []))
    s.piece(lambda q: ear(q, -6))
    s.piece(head)
    s.piece(lambda q: ear(q, 2))


# ---- the herd

ORANGE = ["wood0", "gold0", "skin1", "gold1", "gold2", "gold3"]
NIGHT = ["ink", "stone0", "night", "plum", "stone1", "mauve"]

MOUNTS = {
    "horse_0": (horse_leg, horse_body, dict(coat="wood", mane="hair", hoof="stone", cloth="red")),
    "horse_1": (horse_leg, horse_body, dict(coat="plum", mane="steel", hoof="gold", cloth="blue", armour="gold")),
    "horse_2": (horse_leg, horse_body, dict(coat="red", mane="gold", hoof="gold", cloth="blue", armour="gold",
                                            feathering="gold")),
    "unicorn_0": (horse_leg, horse_body, dict(coat="white", mane="blue", hoof="stone", cloth="epic", horn=True)),
    "unicorn_1": (horse_leg, horse_body, dict(coat="white", mane="epic", hoof="gold", cloth="blue", horn=True,
                                              wing="white")),
    "unicorn_2": (horse_leg, horse_body, dict(coat=NIGHT, mane="water", hoof="gold", cloth="epic", horn=True,
                                              wing="water", feathering="water")),
    "wolf_0": (paw_leg, wolf_body, dict(coat="steel", fluff="white", cloth="leaf")),
    "wolf_1": (paw_leg, wolf_body, dict(coat="plum", fluff="blue", cloth="red", iris="water3", collar="gold")),
    "wolf_2": (paw_leg, wolf_body, dict(coat="water", fluff="white", cloth="epic", collar="gold", spikes="white")),
    "tiger_0": (paw_leg, tiger_body, dict(coat=ORANGE, fluff="paper", cloth="blue", stripes="wood0")),
    "tiger_1": (paw_leg, tiger_body, dict(coat="white", fluff="white", cloth="red", stripes="stone0", armour="gold",
                                          iris="blue2")),
    "tiger_2": (paw_leg, tiger_body, dict(coat=NIGHT, fluff="steel", cloth="red", stripes="gold2", armour="gold",
                                          iris="gold3", spikes="gold")),
}

NEAR_LEGS, FAR_LEGS = (8, -13), (12, -9)  # front and hind, from the middle of the trunk


def parts(mount, stance):
    """The three parts, back to front. Near legs and body become one silhouette: no line where they meet."""
    draw_leg, draw_body, coat = MOUNTS[mount]
    far, body, near = (Sprite(WIDTH, HEIGHT) for _ in range(3))
    for layer, places, feet in ((near, NEAR_LEGS, stance.legs[:2]), (far, FAR_LEGS, stance.legs[2:])):
        for x, (forward, lift) in zip(places, feet):
            draw_leg(layer, stance, x, forward, lift, layer is far, **coat)
        layer.tidy()
    draw_body(body, stance, **coat)
    body.pixels[GROUND:] = -1  # who lies down lies on the ground
    covered = body.pixels >= 0
    near.outline().pixels[covered] = -1
    return {"leg_far": far.outline(), "body": body.outline(), "leg_near": near}


def feet():
    """Where the four feet are in each pose, in pixels to the right of the pivot and above the ground; 0 touches it."""
    return {f"{clip}_{number}": [(SADDLE - MIDDLE - x - forward, lift) for x, (forward, lift) in zip(NEAR_LEGS + FAR_LEGS, stance.legs)]
            for clip, stances in CLIPS.items() for number, stance in enumerate(stances)}


def frames():
    for mount in MOUNTS:
        for clip, stances in CLIPS.items():
            for number, stance in enumerate(stances):
                for part, sprite in parts(mount, stance).items():
                    yield Frame(f"mount/{mount}/{part}/{clip}_{number}", sprite.flipped(), (WIDTH - SADDLE, GROUND))
