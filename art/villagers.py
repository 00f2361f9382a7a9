"""The people who stand in the villages: each has a head and clothes of its own. They never fight, so they need few poses."""
from dataclasses import dataclass, field

from figures import (BLACK, BLOND, DARK, GINGER, GROUND, POSES, TANNED, Look, draw_free_arm, draw_leg, draw_trunk,
                     draw_weapon_arm, foot_position, hair, head, part_frame)
from pixels import ramp


@dataclass(frozen=True)
class Villager:
    look: Look
    hat: object = None  # draws over the hair
    dress: object = None  # draws over the shirt
    beard: object = None  # a ramp
    trousers: str = "plum"
    shoes: str = "wood"
    poses: tuple = field(default=("idle_0", "idle_1"))


# ---- on the head: (x, y) is its middle

def toque(s, x, y):
    for dx, dy, size in ((-7, -17, 5.4), (1, -20, 6.4), (8, -17, 5)):
        s.shade(s.ball(x + dx, y + dy, size), "white", line="stone2")
    s.shade(s.rect(x - 9, y - 14, 18, 8), "white", line="stone2").fill(s.rect(x - 9, y - 7, 18, 1), "stone3")


def cone_hat(s, x, y):
    """Woven of leaves, against sun and rain."""
    s.shade(s.polygon([(x, y - 21), (x + 17, y - 3), (x - 17, y - 3)], (-.3, -.6, .6)), "earth")
    s.fill(s.polygon([(x, y - 21), (x + 17, y - 3), (x + 3, y - 3)]), "earth2")
    for dy in (-15, -10, -6):
        s.line(x + (dy + 21) * .9 * -1, y + dy, x + (dy + 21) * .9, y + dy, "earth1")


def straw_hat(s, x, y):
    s.fill(s.ball(x, y - 5, 16, 4), "gold1").fill(s.ball(x - 1, y - 6, 15, 3), "gold2")
    s.shade(s.ball(x, y - 9, 9, 7, power=2.6), "gold", low=2, line="gold0").fill(s.rect(x - 9, y - 8, 18, 2), "red1")


def feather_hat(s, x, y):
    s.shade(s.path([(x - 6, y - 11), (x - 13, y - 17), (x - 17, y - 15)], [2, 2.6, 1]), "red", line="ink")
    s.shade(s.ball(x, y - 9, 11, 6, power=2.4), "leaf").fill(s.polygon([(x - 10, y - 7), (x + 17, y - 5), (x - 10, y - 3)]), "leaf2")


def scarf(s, x, y):
    s.shade(s.ball(x - 1, y - 4, 11.6, 8.4).cut(s.Y < y - 2), "red", line="red0")
    for dx, dy in ((-8, -8), (-3, -10), (3, -9), (7, -6)):
        s.dot(x + dx, y + dy, "paper", 2, 1)


def beret(s, x, y):
    s.shade(s.ball(x - 2, y - 8, 13, 6, turn=-.15), "blue", line="blue0").fill(s.ball(x + 7, y - 6, 2.4), "gold2")
    s.shade(s.path([(x + 6, y - 8), (x + 2, y - 17), (x - 6, y - 20)], [1.4, 2.4, 1]), "white", line="stone1")


def band(s, x, y):
    s.fill(s.rect(x - 11, y - 5, 22, 3), "red1").fill(s.rect(x - 11, y - 5, 8, 3), "red2")


def circlet(s, x, y):
    s.fill(s.rect(x - 11, y - 5, 22, 2), "gold2").fill(s.ball(x + 5, y - 4.4, 2.4), "epic1").dot(x + 4, y - 6, "epic2")


def leather_cap(s, x, y):
    s.shade(s.ball(x - 1, y - 4, 11.8, 9).cut(s.Y < y - 2), "wood", line="wood0").fill(s.rect(x - 11, y - 4, 23, 2), "wood1")


# ---- over the shirt: (x, y) is the middle of the trunk

def apron(tone, shade):
    def draw(s, x, y, trunk):
        s.fill(s.rect(x - 3, y - 4, 10, 13).mask & trunk.mask, tone).fill(s.rect(x - 3, y + 3, 10, 1).mask & trunk.mask, shade)
        s.fill(s.polygon([(x - 5, y + 3), (x + 8, y + 3), (x + 7, y + 12), (x - 4, y + 12)]), tone)
        s.line(x - 3, y - 4, x - 6, y - 8, shade).line(x + 6, y - 4, x + 5, y - 8, shade)

    return draw


def robe(cloth, trim):
    def draw(s, x, y, trunk):
        s.shade(s.polygon([(x - 8, y + 1), (x + 8, y + 1), (x + 10, GROUND - 1), (x - 10, GROUND - 1)], (-.2, 0, .6)), cloth)
        s.fill(s.polygon([(x + 3, y + 1), (x + 8, y + 1), (x + 10, GROUND - 1), (x + 5, GROUND - 1)]), ramp(cloth)[2])
        s.fill(s.rect(x - 10, GROUND - 4, 20, 2), trim).line(x + 2, y - 6, x + 2, GROUND - 4, trim)
        s.fill(s.rect(x - 8, y + 4, 16, 2), trim)

    return draw


def tabard(s, x, y, trunk):
    s.fill(s.polygon([(x - 4, y - 6), (x + 7, y - 6), (x + 8, y + 13), (x - 5, y + 13)]), "red1")
    s.fill(s.polygon([(x - 4, y - 6), (x + 1, y - 6), (x + 1, y + 13), (x - 5, y + 13)]), "red2")
    s.rows(x - 1, y - 2, ["..g..", ".ggg.", "ggggg", ".g.g."], {"g": "gold3"}).fill(s.rect(x - 5, y + 11, 13, 2), "gold2")


def waistcoat(s, x, y, trunk):
    s.fill(trunk.mask & ((s.X < x - 1) | (s.X > x + 5)) & (s.Y < y + 6), "wood2")
    s.fill(trunk.mask & (s.X < x - 4) & (s.Y < y + 6), "wood3")


VILLAGERS = {
    "elder": Villager(Look(DARK, "white", "long", "red"), circlet, robe("red", "gold2"), beard="white"),
    "smith": Villager(Look(TANNED, BLACK, "swept", "sand"), band, apron("wood2", "wood1"), beard=BLACK),
    "trader": Villager(Look("skin", GINGER, "long", "leaf"), feather_hat, waistcoat),
    "groom": Villager(Look("skin", "hair", "bowl", "paper"), straw_hat, waistcoat, poses=("idle_0", "idle_1", "ride_0")),
    "tailor": Villager(Look(DARK, BLACK, "bun", "epic"), scarf, robe("epic", "paper")),
    "herald": Villager(Look("skin", BLOND, "bowl", "blue"), beret, tabard, trousers="blue"),
    "jeweller": Villager(Look("skin", BLOND, "long", "water"), None, robe("water", "gold2")),
    "cook": Villager(Look(TANNED, "hair", "bowl", "blue"), toque, apron("paper", "stone3")),
    "keeper": Villager(Look(DARK, "steel", "swept", "gold"), leather_cap, waistcoat, beard="steel"),
    "ferryman": Villager(Look(TANNED, BLACK, "bowl", "water"), cone_hat, None, trousers="sand"),
}


# ---- the parts of the figure

def trunk(s, pose, who):
    shirt = draw_trunk(s, pose, who.look.shirt)
    s.where(shirt, (s.Y > pose.trunk[1] + 4) & (s.Y < pose.trunk[1] + 6), "wood1")
    if who.dress:
        who.dress(s, *pose.trunk, shirt)


def shoe(s, pose, who, near):
    if not foot_position(pose, near):
        return
    x, y = foot_position(pose, near)
    draw_leg(s, pose, near, who.trousers)
    s.shade(s.ball(x + .8, y - .2, 4.4, 3.2, power=2.6), who.shoes, high=3 if near else 2)


def face(s, pose, who):
    x, y = pose.head
    head(s, pose, who.look)
    if who.beard:
        s.shade(s.ball(x + 2.5, y + 9, 7.4, 5).cut(s.Y > y + 5.4), who.beard)
        s.dot(x + 2, y + 6, ramp(who.look.skin)[1], 3)


def crown(s, pose, who):
    hair(s, pose, who.look)
    if who.hat:
        s.piece(lambda layer: who.hat(layer, *pose.head))


PARTS = {
    "Right": lambda s, pose, who: draw_weapon_arm(s, pose, who.look.shirt, who.look.skin),
    "R_Boot": lambda s, pose, who: shoe(s, pose, who, near=False),
    "L_Boot": lambda s, pose, who: shoe(s, pose, who, near=True),
    "ClothBody": trunk,
    "Head": face,
    "Hair": crown,
    "Left": lambda s, pose, who: draw_free_arm(s, pose, who.look.shirt, who.look.skin),
}


def frames():
    for name, who in VILLAGERS.items():
        for part, draw in PARTS.items():
            for pose in who.poses:
                yield part_frame(f"figure/{name}/{part}/{pose}", draw, POSES[pose], who)
