"""The people: how they stand in every pose, and the bare figure that equipment is laid on.

A figure is a stack of parts with one pivot, its feet. Each part carries its own ink line, so any parts of one
pose can be laid on each other (assets/data/figure.json has the order). Everything here is drawn facing right,
like the light in `pixels` expects it; `part_frame` turns the finished part to the left, as the game wants it.
"""
import math
from dataclasses import dataclass, replace

from pixels import Form, Frame, Sprite, colour, ramp

WIDTH, HEIGHT = 128, 104
CENTRE, GROUND = 64, 80  # where the feet stand

SOFT = (-.30, .16, .80, 2)  # tone cuts of sleeves and hands: hardly any highlight


@dataclass(frozen=True)
class Pose:
    """Offsets in pixels from where a part rests: right and down are positive, right is forward."""
    bob: int = 0  # head and trunk
    lean: int = 0
    near_foot: tuple = (0, 0)
    far_foot: tuple = (0, 0)
    weapon_hand: tuple = (0, 0)
    free_hand: tuple = (0, 0)
    blade: int = -58  # degrees, 0 points forward, -90 up
    sway: int = 0  # how far the cloak trails
    eyes: str = "open"
    seated: bool = False
    fall: int = 0  # degrees the whole figure has toppled backwards
    slide: int = 0  # and how far forward it lies then, so that its middle stays on the pivot

    @property
    def trunk(self):
        return CENTRE + self.lean, GROUND - 17 + self.bob

    @property
    def head(self):
        return CENTRE + self.lean, GROUND - 33 + self.bob

    @property
    def weapon(self):
        """The hand that holds the weapon."""
        x, y = self.trunk
        return x + 10.5 + self.weapon_hand[0], y + 2.5 + self.weapon_hand[1]

    @property
    def free(self):
        """The other hand."""
        x, y = self.trunk
        return x - 8.5 + self.free_hand[0], y + 3.5 + self.free_hand[1]


BLOW = [
    Pose(weapon_hand=(3, -17), blade=-98, lean=-1),
    Pose(weapon_hand=(3, -6), blade=-30, lean=1, near_foot=(-2, 0), far_foot=(2, 0), sway=2),
    Pose(weapon_hand=(1, 3), blade=38, lean=2, near_foot=(-3, 0), far_foot=(3, 0), sway=4),
]

POSES = {
    "idle_0": Pose(),
    "idle_1": Pose(bob=1),
    # The planted foot goes back under the body as fast as the ground does; the other one swings through.
    "move_0": Pose(near_foot=(9, 0), far_foot=(-9, -3), weapon_hand=(-3, 1), free_hand=(4, -2), sway=2, lean=1),
    "move_1": Pose(near_foot=(3, 0), far_foot=(-3, -4), weapon_hand=(-1, 0), free_hand=(1, 0), bob=-1, sway=3, lean=1),
    "move_2": Pose(near_foot=(-1, -3), far_foot=(1, 0), weapon_hand=(1, -1), free_hand=(-2, -1), sway=2, lean=1),
    "move_3": Pose(near_foot=(5, -4), far_foot=(-5, 0), weapon_hand=(-1, 0), free_hand=(1, 0), bob=-1, sway=3, lean=1),
    "attack_0": BLOW[0],
    "attack_1": BLOW[1],
    "attack_2": BLOW[2],
    "damaged_0": Pose(lean=-3, bob=1, weapon_hand=(2, -4), free_hand=(-2, -4), blade=-75, near_foot=(-1, 0), eyes="shut"),
    "death_0": Pose(fall=14, bob=1, weapon_hand=(1, -5), free_hand=(-3, -5), blade=-80, eyes="shut"),
    "death_1": Pose(fall=52, slide=10, weapon_hand=(2, -6), free_hand=(-2, -6), blade=-40, eyes="shut", far_foot=(2, -2)),
    "death_2": Pose(fall=90, slide=24, weapon_hand=(-17, 4), free_hand=(1, 1), blade=84, eyes="shut"),
    "ride_0": Pose(seated=True, weapon_hand=(-1, 1)),
    **{f"ride_attack_{i}": replace(pose, seated=True, lean=pose.lean // 2) for i, pose in enumerate(BLOW)},
}


class Canvas(Sprite):
    """A sprite in whose own directions a toppling figure still stands upright, while its light stays in place."""

    def __init__(self, pose):
        super().__init__(WIDTH, HEIGHT)
        self.pose = pose
        self.angle = math.radians(pose.fall)
        if pose.fall:
            heel = CENTRE - 9
            right, down = self.X - heel - pose.slide, self.Y - GROUND
            cos, sin = math.cos(self.angle), math.sin(self.angle)
            self.X, self.Y = heel + right * cos - down * sin, GROUND + right * sin + down * cos

    def shade(self, form, *args, **options):
        cos, sin = math.cos(self.angle), math.sin(self.angle)
        turned = Form(form.mask, form.nx * cos + form.ny * sin, form.ny * cos - form.nx * sin, form.nz)
        return super().shade(turned, *args, **options)

    def dot(self, x, y, tone, width=1, height=1):
        return self.fill(self.rect(int(x), int(y), width, height), tone)

    def line(self, x0, y0, x1, y1, tone, only=None):
        steps = int(max(abs(x1 - x0), abs(y1 - y0))) or 1
        for k in range(steps + 1):
            self.dot(round(x0 + (x1 - x0) * k / steps), round(y0 + (y1 - y0) * k / steps), tone)
        return self

    def where(self, form, condition, tone):
        """Repaint what is already painted inside the form and fulfils the condition."""
        inside = (form.mask if form else True) & condition & (self.pixels >= 0)
        self.pixels[inside] = colour(tone)
        return self

    def piece(self, draw):
        """A part of the part, with an edge where it covers what is there."""
        layer = Canvas(self.pose)
        draw(layer)
        self._edge(layer.tidy().pixels >= 0, "ink")
        return self.paste(layer)


def part_frame(name, draw, pose, *details):
    """One part in one pose, ready for the game: tidied, outlined, facing left."""
    part = Canvas(pose)
    draw(part, pose, *details)
    part.tidy().outline()
    return Frame(name, part.flipped(), (WIDTH - CENTRE, GROUND))


# ---- the shapes that bare and dressed figures share

def draw_trunk(s, pose, cloth):
    x, y = pose.trunk
    trunk = s.ball(x, y + 1, 8.2, 8.6, power=2.7)
    s.shade(trunk, cloth, cuts=(-.25, .24, .84, 2))
    return trunk


def draw_weapon_arm(s, pose, sleeve, hand):
    (x, y), (hand_x, hand_y) = pose.trunk, pose.weapon
    s.shade(s.limb(x + 5, y - 2.5, 2.8, hand_x - 1, hand_y, 2.5), sleeve, cuts=SOFT, add=-.1)
    s.shade(s.ball(hand_x, hand_y, 2.8), hand, cuts=SOFT, low=2)


def draw_free_arm(s, pose, sleeve, hand):
    (x, y), (hand_x, hand_y) = pose.trunk, pose.free
    s.shade(s.limb(x - 5.8, y - 2.5, 2.9, hand_x, hand_y, 2.6), sleeve, cuts=SOFT)
    s.shade(s.ball(hand_x + .2, hand_y + 1.8, 2.7), hand, cuts=SOFT, low=2)


def foot_position(pose, near):
    """The ankle, a little above the sole; None for the far foot of a rider, which the mount hides."""
    if pose.seated:
        return (CENTRE + 5, GROUND + 5) if near else None
    dx, dy = pose.near_foot if near else pose.far_foot
    return CENTRE + (-4 if near else 4) + dx, GROUND - 3 + dy


def draw_leg(s, pose, near, cloth):
    x, y = foot_position(pose, near)
    if pose.seated:
        s.shade(s.path([(CENTRE, GROUND - 8), (CENTRE + 6, GROUND - 4), (CENTRE + 5.5, GROUND + 1)], [3.4, 3.2, 2.7]),
                cloth, cuts=(-.3, .2, .85, 2), high=3)
        return
    hip = CENTRE + pose.lean + (-3 if near else 3)
    s.fill(s.limb(hip, GROUND - 10, 2.6, x - .3, y - 3, 2.4), ramp(cloth)[3 if near else 2])


# ---- the bare figure

@dataclass(frozen=True)
class Look:
    skin: object
    hair: object
    style: str
    shirt: str = "sand"


TANNED = ["wood0", "wood1", "wood2", "skin1", "skin2", "skin3"]
DARK = ["ink", "wood0", "wood1", "wood2", "wood3", "wood4"]
BLACK = ["ink", "ink", "night", "plum", "mauve", "stone2"]
GINGER = ["wood0", "red0", "gold0", "skin1", "gold1", "gold2"]
BLOND = ["wood0", "gold0", "gold1", "gold2", "gold3", "paper"]

LOOKS = {
    "fair_brown": Look("skin", "hair", "bowl", "water"),
    "tan_black": Look(TANNED, BLACK, "swept", "leaf"),
    "dark_silver": Look(DARK, "steel", "swept", "red"),
    "fair_red": Look("skin", GINGER, "long", "leaf"),
    "pale_gold": Look("skin", BLOND, "long", "blue"),
    "dark_bun": Look(DARK, BLACK, "bun", "epic"),
}


def bare_trunk(s, pose, look):
    x, y = pose.trunk
    trunk = draw_trunk(s, pose, look.shirt)
    s.fill(s.polygon([(x - 1, y - 8), (x + 6, y - 8), (x + 2.5, y - 3)]).mask & trunk.mask, ramp(look.skin)[3])
    s.where(trunk, (s.Y > y + 5) & (s.Y < y + 7), "wood1")


def bare_weapon_arm(s, pose, look):
    draw_weapon_arm(s, pose, look.shirt, look.skin)


def bare_free_arm(s, pose, look):
    draw_free_arm(s, pose, look.shirt, look.skin)


def bare_foot(s, pose, look, near):
    if not foot_position(pose, near):
        return
    x, y = foot_position(pose, near)
    skin = ramp(look.skin)
    draw_leg(s, pose, near, "plum")
    s.fill(s.rect(x - 2.4, y - 3, 4.6, 4), skin[3 if near else 2])
    s.fill(s.ball(x + .8, y + .9, 3.9, 2.3, power=2.5), skin[3 if near else 2])
    s.where(None, s.Y > y + 2.2, skin[1])


def head(s, pose, look):
    x, y = pose.head
    s.shade(s.ball(x, y + 1, 10, 8.9, power=2.35), look.skin, cuts=(-.62, -.34, .02, 2))
    eye_x, eye_y = x + 1, y + 1
    for eye in (eye_x - 2, eye_x + 5):
        if pose.eyes == "open":
            s.dot(eye, eye_y, "ink", 2, 4).dot(eye, eye_y, "stone4")
        else:
            s.dot(eye - 1, eye_y + 2, "ink", 3, 1)
    blush = "red3" if look.skin != DARK else "skin1"
    s.dot(eye_x - 4, eye_y + 4, blush, 2).dot(eye_x + 7, eye_y + 4, blush, 2)
    s.dot(eye_x + 2, eye_y + 5, ramp(look.skin)[1], 2)


def hair(s, pose, look):
    """All hair stays inside the dome of a helmet; only what hangs below it may show there."""
    x, y = pose.head
    tones = ramp(look.hair)
    dome = s.ball(x - .8, y - 1.2, 11.2, 10.3, power=2.2)
    face = (s.Y > y - 2.2) & (s.X > x - 4) & (s.X < x + 12)
    if look.style == "long":
        s.shade(s.path([(x - 7, y), (x - 8.5, y + 8), (x - 9, y + 14)], [4.5, 4.4, 2.2]), look.hair, cuts=(-.2, .3, .84, 2))
    if look.style == "bun":
        s.shade(s.ball(x - 11, y + 3, 4.2, 4.6), look.hair, cuts=(-.2, .3, .84, 2))
    s.shade(dome.cut(~face & (s.Y < y + 6)), look.hair, cuts=(-.2, .3, .84, 2))

    fringes = {  # tips over the forehead: where, how long
        "bowl": ((-4, 4), (-1, 2), (3, 1), (6, 3), (9, 2)),
        "swept": ((-4, 4), (-2, 2), (1, 1)),
        "long": ((-4, 5), (-2, 1), (7, 1), (9, 3)),
        "bun": ((-4, 2), (-1, 1), (9, 2)),
    }
    for offset, length in fringes[look.style]:
        s.fill(s.polygon([(x + offset - 2, y - 3), (x + offset + 2.4, y - 3), (x + offset + .3, y - 2 + length)]), tones[2])
    s.line(x - 5, y - 7, x, y - 8, tones[4])


BARE_PARTS = {
    "Right": bare_weapon_arm,
    "R_Boot": lambda s, pose, look: bare_foot(s, pose, look, near=False),
    "L_Boot": lambda s, pose, look: bare_foot(s, pose, look, near=True),
    "ClothBody": bare_trunk,
    "Head": head,
    "Hair": hair,
    "Left": bare_free_arm,
}


def frames():
    for look_name, look in LOOKS.items():
        for part, draw in BARE_PARTS.items():
            for pose_name, pose in POSES.items():
                yield part_frame(f"figure/{look_name}/{part}/{pose_name}", draw, pose, look)
