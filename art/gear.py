"""What people wear: helmets, armour, cloaks, weapons and boots, six stages each.

A stage is another ramp and one changed shape. The icons read the same tables, so that both look alike. Gloves and boots
cover the skin, so a piece fits every figure.
"""
import json
import math
import os

import numpy as np

from figures import (BARE_PARTS, HEIGHT, LOOKS, POSES, WIDTH, draw_free_arm, draw_leg, draw_trunk,
                     draw_weapon_arm, foot_position, part_frame)
from pixels import HERE, LIGHT, Sprite, ramp

STAGES = 6


# ---- weapons: a blade from the hand outwards

WEAPONS = [  # blade, guard, length, half of the width
    ("wood", "wood", 17, 2.0),
    ("stone", "wood", 19, 2.0),
    ("steel", "gold", 21, 2.3),
    ("blue", "steel", 22, 2.5),
    ("gold", "white", 23, 2.8),
    ("red", "plum", 24, 3.0),
]


def weapon(s, pose, stage):
    blade, guard, length, half = WEAPONS[stage]
    at = from_hand(*pose.weapon, pose.blade)
    if stage == 5:  # flames leap from both edges
        for along in (7, 12, 17):
            for side in (-1, 1):
                s.fill(s.polygon([at(along - 3, side * 2), at(along + 3, side * (half + 2.4)), at(along + 2, side * 2)]),
                       ramp(blade)[2])
    wide = 4.2 + (stage >= 3) + (stage >= 4)
    sword(s, at, blade, guard, length, half, wide=wide, jewel={3: "blue2", 4: "red2", 5: "gold2"}.get(stage))
    if stage >= 4:  # the guard's ends bend towards the blade
        for side in (-1, 1):
            s.fill(s.limb(*at(2.6, side * wide), 1.3, *at(5.4, side * (wide + .6)), .9), ramp(guard)[4])


def from_hand(x, y, degrees):
    """Gives points by how far they are along a weapon from the hand that holds it, and across; 0 degrees is forward, -90 up."""
    cos, sin = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    return lambda along, across=0: (x + cos * along - sin * across, y + sin * along + cos * across)


def sword(s, at, blade, guard, length, half, point=3, wide=None, jewel=None):
    """Its blade is two faces, of which one is lit; `half` its width and `wide` that of the guard."""
    tones, metal, wide = ramp(blade), ramp(guard), wide or half + 2
    s.fill(s.limb(*at(-3.2), 1.25, *at(2), 1.25), "wood1")
    s.fill(s.ball(*at(-4.4), 1.8), metal[3])

    upper, lower = (s.polygon([at(3, side * half), at(length - point, side * half), at(length + 1.5), at(3)])
                    for side in (-1, 1))
    (x, y), (below_x, below_y) = at(0), at(0, 1)
    light_on_lower = (below_x - x) * LIGHT[0] + (below_y - y) * LIGHT[1]
    lit, shaded = (lower, upper) if light_on_lower > 0 else (upper, lower)
    s.fill(lit, tones[4]).fill(shaded, tones[3 if blade in ("steel", "stone") else 2])

    s.fill(s.limb(*at(2.6, -wide), 1.3, *at(2.6, wide), 1.3), metal[3])
    s.fill(s.ball(*at(2.6), 1.6), jewel or metal[2])


# ---- armour: trunk and both arms

ARMOR = [("red", "wood"), ("leaf", "wood"), ("blue", "gold"), ("epic", "steel"), ("white", "gold"), ("plum", "red")]
GLOVES = ["sand", "wood", "wood", "steel", "gold", "red"]


def armor_trunk(s, pose, stage):
    cloth, trim = ARMOR[stage]
    x, y = pose.trunk
    metal = ramp(trim)
    trunk = draw_trunk(s, pose, cloth)
    s.where(trunk, (s.Y > y + 4) & (s.Y < y + 6.1), "wood1")
    s.where(trunk, s.Y > y + 8.2, metal[2])
    if stage == 0:  # laced at the neck
        for k in range(3):
            s.dot(x + 1 + k % 2, y - 5 + k * 2, "paper", 2).dot(x + 2 - k % 2, y - 4 + k * 2, "wood1", 1)
        return
    if stage == 1:  # a strap across the chest
        s.where(trunk, (abs((s.X - x) - (s.Y - y) * 1.1 - 1) < 1.5) & (s.Y < y + 4), "wood2")
    elif stage == 2:
        s.line(x + 2, y - 4, x + 2, y + 3, metal[2])
    elif stage == 3:  # a plate over the chest
        plate = s.ball(x + 2, y - 2.5, 5.4, 5, power=2.6)
        s.shade(plate.cut(trunk.mask & (s.Y < y + 3)), trim, cuts=(-.1, .3, .8, 2))
        s.line(x + 2, y - 5, x + 2, y + 1, metal[2])
    elif stage == 4:  # golden edges and a jewel
        s.where(trunk, (abs(s.X - x - 2.5) > 3.4) & (abs(s.X - x - 2.5) < 4.6) & (s.Y < y + 4), metal[3])
        s.dot(x + 2, y - 3, "red2", 2, 3).dot(x + 2, y - 3, "red3")
    else:  # scales that glow at the seams
        for row in range(3):
            for k in range(4):
                s.dot(x - 5 + k * 4 + row % 2 * 2, y - 4 + row * 3, metal[3 if row == 0 else 2], 2)
    s.dot(x + 1, y + 4, metal[3], 3, 2)


def armor_weapon_arm(s, pose, stage):
    draw_weapon_arm(s, pose, ARMOR[stage][0], GLOVES[stage])


def armor_free_arm(s, pose, stage):
    cloth, trim = ARMOR[stage]
    x, y = pose.trunk
    draw_free_arm(s, pose, cloth, GLOVES[stage])
    if stage == 0:
        return
    if stage == 5:  # thorns on the shoulder
        for dx, dy in ((-11, -9), (-6, -10)):
            s.fill(s.polygon([(x - 9, y - 3), (x + dx, y + dy), (x - 3.5, y - 3)]), ramp(trim)[3])
    size = 3.6 if stage < 3 else 4.3
    shoulder = s.ball(x - 5.8, y - 3, size, size - .4)
    s.shade(shoulder, trim, cuts=(-.2, .3, .9, 2))
    if stage >= 3:
        s.where(shoulder, (s.Y > y - 2) & (s.Y < y - 1), ramp(trim)[1])


# ---- helmets: a dome that covers the hair, open at the face

HELMETS = [("wood", "wood"), ("stone", "wood"), ("steel", "gold"), ("steel", "epic"), ("gold", "white"), ("plum", "red")]


def helmet(s, pose, stage):
    metal, trim = HELMETS[stage]
    x, y = pose.head
    if stage == 2:
        plume(s, x, y, "red")
    elif stage == 3:
        crest(s, x, y, "epic")
    elif stage == 5:
        horn(s, [(x + 4, y - 8), (x + 9, y - 12), (x + 9, y - 17)], "paper")

    def shell(layer):
        helmet_shell(layer, x, y, metal, trim, stage)

    s.piece(shell)
    if stage == 4:
        s.piece(lambda layer: wing(layer, x - 5, y - 3))
    elif stage == 5:
        s.piece(lambda layer: horn(layer, [(x - 6, y - 6), (x - 13, y - 9), (x - 14, y - 16)], "paper"))


def helmet_shell(s, x, y, metal, trim, stage):
    edge = ramp(trim)
    dome = s.ball(x - .5, y - 1.5, 11.3, 10.6, power=2.2)
    face = (s.Y > y - 1.2) & (s.X > x - 4.6) & (s.X < x + 11.5)
    cheek = y + (7.5 if stage >= 2 else 3.5)
    s.shade(dome.cut(~face & (s.Y < cheek)), metal, cuts=(-.25, .22, .70, .95))
    if stage == 0:  # a leather cap with a seam
        s.line(x - 1, y - 11, x - 3, y - 4, edge[1])
        s.where(dome, (s.Y > y - 3.4) & (s.Y < y - 1.1), edge[2])
        return
    if stage == 1:  # an iron hat with a brim
        s.fill(s.ball(x + .5, y - 2, 13.4, 2.6, power=2.6), ramp(metal)[2])
        s.fill(s.ball(x, y - 2.8, 12.4, 1.6, power=2.6), ramp(metal)[3])
        return
    rim = (s.Y > y - 3.4) & (s.Y < y - 1.1)
    s.where(dome, rim, edge[3])
    s.where(dome, rim & ((s.X > x + 6) | (s.X < x - 8)), edge[2])
    s.where(dome, (s.Y >= y - 1.2) & (s.Y < y + 7.5) & (s.X > x - 6.4) & (s.X <= x - 4.6), edge[2])


def plume(s, x, y, colours):
    for dx, dy, size in ((-14, -4, 2.2), (-13, -7.5, 2.9), (-10.5, -10.8, 3.3), (-6.5, -12.8, 3.4), (-2, -13, 3.1)):
        s.shade(s.ball(x + dx, y + dy, size + .3, size), colours, cuts=(-.35, .1, .62, 2))


def crest(s, x, y, colours):
    """Stiff bristles from the forehead to the neck."""
    for k, (dx, dy) in enumerate(((-13, 3), (-14, -3), (-12, -9), (-8, -14), (-2, -16.5), (4, -15.5))):
        s.shade(s.limb(x - 1 + dx * .5, y - 1 + dy * .5, 4, x + dx, y + dy, 2), colours, cuts=(-.35, .1, .62, 2),
                add=k % 2 * .2)


def wing(s, x, y):
    for k, (dx, dy) in enumerate(((-12, -3), (-11, -8), (-8, -12))):
        s.fill(s.limb(x, y, 2.2, x + dx, y + dy, 1.3), ramp("white")[2 + k])
    s.fill(s.ball(x, y, 2.4), "gold1")
    s.fill(s.ball(x, y, 1.3), "gold3")


def horn(s, points, colours):
    s.shade(s.path(points, [2.8, 2.1, .7]), colours, cuts=(-.3, .2, .8, 2))


# ---- cloaks: cloth, colour of the hem, length

CLOAKS = [("sand", None, 7), ("leaf", None, 10), ("red", None, 12), ("epic", "steel", 12), ("blue", "gold", 14),
          ("plum", "red", 14)]


def cloak(s, pose, stage):
    cloth, border, length = CLOAKS[stage]
    x, y = pose.trunk
    tones, sway, hem = ramp(cloth), pose.sway, y + length
    whole = s.polygon([(x - 5, y - 7), (x + 4, y - 7), (x + 4, hem - 4), (x - 4 - sway, hem), (x - 8 - sway, hem - 1.5),
                       (x - 12 - sway, hem), (x - 16 - sway, hem - 3), (x - 12, y - 1)])
    s.fill(whole, tones[2])
    s.fill(s.polygon([(x - 6, y - 6), (x - 10, y - 1), (x - 15 - sway, hem - 3), (x - 13 - sway, hem - 1), (x - 9, y + 1)]),
           tones[3])
    s.fill(s.polygon([(x - 3, y - 1), (x - 7 - sway, hem - 1), (x - 4 - sway, hem), (x, y + 2)]), tones[1])
    if border:
        slope = np.clip((x - 12 - sway - s.X) * .75, 0, 3)
        s.where(whole, s.Y > hem - 3.2 - slope, ramp(border)[3])
    if stage == 5:  # the hem has burnt into tongues
        for k in range(3):
            left = x - 15 - sway + k * 5
            s.fill(s.polygon([(left, hem - 3), (left + 4.5, hem - 3), (left + 1, hem + 3)]), ramp(border)[2])


# ---- boots: leather, cuff, trousers

BOOTS = [("sand", "sand", "earth"), ("wood", "wood", "sand"), ("wood", "wood", "plum"),
         ("steel", "epic", "plum"), ("white", "gold", "plum"), ("plum", "red", "plum")]


def boot(s, pose, stage, near):
    if not foot_position(pose, near):
        return
    x, y = foot_position(pose, near)
    leather, trim, trousers = BOOTS[stage]
    tones = ramp(leather)
    top = 4 if stage else 2
    draw_leg(s, pose, near, trousers)
    s.fill(s.ball(x + 1, y + .6, 4.4, 2.8, power=2.6), tones[2])
    s.fill(s.rect(x - 3.4, y - top, 6.4, top + 1), tones[2])
    if near:
        s.fill(s.rect(x - 3.4, y - top + 1.4, 2.4, top + .2), tones[3])
    s.fill(s.rect(x - 3.4, y - top, 6.4, 1.6), ramp(trim)[4 if near else 3])
    s.where(None, s.Y > y + 2.2, tones[1])


PARTS = {
    "helmet": {"helmet": helmet},
    "armor": {"ClothBody": armor_trunk, "Left": armor_free_arm, "Right": armor_weapon_arm},
    "cloak": {"cloak": cloak},
    "weapon": {"R_Weapon": weapon},
    "boots": {"L_Boot": lambda s, pose, stage: boot(s, pose, stage, near=True),
              "R_Boot": lambda s, pose, stage: boot(s, pose, stage, near=False)},
}


def frames():
    for kind, parts in PARTS.items():
        for stage in range(STAGES):
            for part, draw in parts.items():
                for pose_name, pose in POSES.items():
                    yield part_frame(f"ItemTexture/{kind}/{kind}_{stage}/{part}/{pose_name}", draw, pose, stage)


# ---- whole figures, to be looked at and for pictures that show one

def dressed(pose, look="fair_brown", **stages):
    """A figure in one picture, facing left: dressed("idle_0", armor=2, weapon=3)."""
    with open(os.path.join(os.path.dirname(HERE), "assets", "data", "figure.json")) as file:
        figure_data = json.load(file)
    worn = {part: (draw, LOOKS[look]) for part, draw in BARE_PARTS.items()}
    for kind, stage in stages.items():
        worn.update({part: (draw, stage) for part, draw in PARTS[kind].items()})
    figure = Sprite(WIDTH, HEIGHT)
    for part in figure_data["order"].get(pose, figure_data["parts"]):
        if part in worn:
            draw, detail = worn[part]
            figure.paste(part_frame(part, draw, POSES[pose], detail).sprite)
    return figure
