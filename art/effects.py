"""Short effects: blows, sparks, healing, levelling up, death and the shine over loot. Flat tones, no outline."""
import math

import numpy as np

from decorations import FLAMES, campfire
from pixels import Frame, Sprite

FIRE = ("paper", "gold3", "gold2")  # from the core outwards
BLADE_REACH = 34  # from the shoulder to the tip of a sword


def sickle(start, end):
    """The trail of a blade between two angles round the shoulder, widest near the blade; 0 degrees is forward, -90 up."""
    s = Sprite(80, 80)
    right, down = s.X - 40, s.Y - 40
    distance, angle = np.hypot(right, down), np.degrees(np.arctan2(down, right))
    along = (angle - start) / (end - start)
    width = min(12, (end - start) / 7) * np.sin(np.pi * np.clip(along, 0, 1) ** 1.6 * .8) ** .8
    swept = (along >= 0) & (along <= 1) & (distance <= BLADE_REACH)
    for tone, part in zip(reversed(FIRE), (1, .7, .4)):
        s.fill(swept & (distance >= BLADE_REACH - width * part), tone)
    return s


def star(size, points=8, turn=.2, tones=FIRE, inner=.46):
    """A jagged flash; every second ray is shorter."""
    s = Sprite(size, size)
    middle = size / 2
    for tone, part in zip(reversed(tones), (1, .66, .36)):
        corners = []
        for k in range(points * 2):
            reach = (middle - 1) * part * (inner if k % 2 else 1 if k % 4 == 0 else .78)
            angle = k * math.pi / points + turn
            corners.append((middle + math.cos(angle) * reach, middle + math.sin(angle) * reach))
        s.fill(s.polygon(corners), tone)
    return s


def hit(number):
    """A flash that bursts into flying sparks."""
    if number < 2:
        return star((14, 26)[number])
    s = Sprite(30, 30)
    for k in range(8):
        angle, near, far = k * math.pi / 4 + .2, 9, 13 if k % 2 else 14.5
        s.fill(s.limb(15 + math.cos(angle) * near, 15 + math.sin(angle) * near, .9,
                      15 + math.cos(angle) * far, 15 + math.sin(angle) * far, .6), FIRE[1 + k % 2])
    return s


def splinters(number):
    """A flash on the tree or rock that is struck, and chips that fly apart."""
    s = Sprite(40, 40)
    flash = (14, 22, 18, 0, 0)[number]
    if flash:
        s.paste(star(flash), 20 - flash / 2, 20 - flash / 2)
    flight = (0, 9, 13, 16, 18)[number]
    for k in range(7 if number else 0):
        angle = k * 2 * math.pi / 7 + .4
        x, y = 20 + math.cos(angle) * flight, 19 + math.sin(angle) * flight * .7 + number * number * .45
        size = (0, 3, 3, 2, 1)[number] + (k % 2 if number < 4 else 0)
        s.dot(x, y, "earth3" if k % 3 else "stone4", size, max(1, size - 1))
        s.dot(x, y + max(1, size - 1), "wood2" if k % 3 else "stone2", size)
    return s


def puffs(size, places, light, dark, hollow=0):
    """Round clouds, lit from above; `hollow` eats them away from the middle."""
    s = Sprite(size, size)
    for x, y, radius in places:
        s.fill(s.ball(x, y, radius), dark)
    for x, y, radius in places:
        s.fill(s.ball(x - .6, y - 1, radius - 1), light)
    for x, y, radius in places:
        if hollow:
            s.pixels[s.ball(x + .5, y + .8, radius * hollow).mask] = -1
    return s


def death(number):
    """A ring of clouds that opens, rises and falls apart."""
    reach, size = ((4, 7), (9, 6.6), (13, 5), (16, 3))[number]
    places = [(22 + math.cos(k * math.pi / 3 + .4) * reach, 22 - number * 2 + math.sin(k * math.pi / 3 + .4) * reach * .8,
               size - k % 2)
              for k in range(6)]
    return puffs(44, places, "paper", "stone3", hollow=(0, 0, .45, .5)[number])


def debris(number, tones):
    """Pieces of what broke: they fly apart out of a cloud, fall and lie for a moment."""
    cloud = [[(32, 40, 9), (24, 44, 6), (41, 44, 6)], [(26, 38, 7), (39, 37, 7), (18, 44, 5), (47, 44, 5)],
             [(20, 38, 4), (44, 36, 4), (13, 44, 3), (52, 44, 3)]]
    s = puffs(64, cloud[number], "paper", "earth2", hollow=(0, 0, .5)[number]) if number < len(cloud) else Sprite(64, 64)
    ground, pieces, age = 54, 16, number + 1
    for k in range(pieces):
        spread = k * .618 % 1 * 2 - 1
        x = 32 + spread * (6 + 5 * min(age, 5))
        y = 40 - (4 + k * 5 % 7) * age + 1.5 * age * age
        if y > ground:
            if number > 4 and k % 2:
                continue
            y = ground - k % 3
        s.dot(int(x), int(y), tones[k % len(tones)], 4 - k % 2, 2 + k % 2)
    return s


def leaves(number):
    return debris(number, ("leaf3", "grass1", "wood3", "leaf2", "blade", "wood2"))


def rubble(number):
    return debris(number, ("stone3", "stone4", "stone2"))


def cannon_blast(number):
    """A ball of fire that throws earth about, turns to smoke and drifts off."""
    s, middle, ground = Sprite(92, 84), 46, 64
    if number == 0:
        return s.paste(star(40), middle - 20, ground - 26)
    reach = (0, 13, 20, 23, 25, 27, 29)[number]
    if number <= 4:  # the ring that runs over the ground
        wide = (0, 24, 34, 41, 45)[number]
        hollow = s.ball(middle, ground, wide - 3.4 + number * .5, wide * .38 - 2.2)
        s.fill(s.ball(middle, ground, wide, wide * .38).mask & ~hollow.mask, "paper" if number < 3 else "earth3")
    lumps = [(middle + math.cos(k * 2.4) * reach * (.35 + k % 3 * .25),
              ground - 8 - number * 3 + math.sin(k * 2.4) * reach * .62,
              (0, 10, 12, 11, 9, 7, 4.6)[number] - k % 3 * 1.4) for k in range(9)]
    tones = ("red1", "red2", "gold2", "gold3") if number <= 3 else ("stone1", "stone2", "stone3")
    shares = {1: (1, .84, .6, .34), 2: (1, .86, .62, .3), 3: (1, .72, .44, .18)}.get(number, (1, .84, .5))
    for tone, share in zip(tones, shares):  # each tone lies inside the one before
        for x, y, radius in lumps:
            s.fill(s.ball(x - (1 - share) * 2, y - (1 - share) * 3, radius * share), tone)
    if number == 3:  # smoke closes in from above
        for x, y, radius in lumps[::2]:
            s.fill(s.ball(x, y - 5, radius * .8), "stone1").fill(s.ball(x - 1, y - 6.4, radius * .6), "stone2")
    if number >= 5:
        for x, y, radius in lumps:
            s.pixels[s.ball(x + 1, y + 2, radius * (.55 if number == 5 else .7)).mask] = -1
    for k in range(12):  # clods
        spread = k * .618 % 1 * 2 - 1
        y = ground - 6 - (5 + k * 5 % 9) * number * 1.5 + 1.7 * number * number
        if y < ground + 6:
            s.dot(middle + spread * (10 + 7 * number), y, ("wood1", "wood2", "ink")[k % 3], 3 - k % 2, 2 + k % 2)
    return s


def cross(s, x, y, size):
    s.dot(x - size, y, "heal", size * 2 + 1).dot(x, y - size, "heal", 1, size * 2 + 1).dot(x, y, "paper")


def heal(number):
    """Green crosses rise round the figure."""
    s = Sprite(36, 48)
    for k, (x, start, size) in enumerate(((8, 40, 3), (26, 44, 2), (17, 32, 3), (29, 28, 3), (5, 22, 2))):
        age = number - k * .6
        if 0 <= age < 3:
            cross(s, x, int(start - age * 6), size if age < 2 else size - 1)
    return s.outline("leaf2")


def level_up(number):
    """A ring of light at the feet, from which rays and stars climb."""
    s = Sprite(56, 72)
    reach = (12, 20, 26, 27, 27)[number]
    ring = s.ball(28, 62, reach, reach * .34).mask & ~s.ball(28, 62, reach - (4, 4, 3, 2, 1)[number],
                                                             (reach - 4) * .34).mask
    s.fill(ring, "gold2").fill(ring & (s.Y > 62), "gold3")
    for k, x in enumerate((10, 18, 28, 38, 46)):
        foot = 60 + (3 if k % 4 else 0) - max(0, number - 1) * 9
        tall = (6, 20, 26, 18, 8)[number] - abs(k - 2) * 3
        if tall > 1:
            s.fill(s.polygon([(x - 1.5, foot), (x + 1.5, foot), (x + .8, foot - tall), (x - .8, foot - tall)]),
                   "gold2" if k % 2 else "gold3")
    for k, (x, y) in enumerate(((14, 46), (42, 42), (22, 30), (36, 24), (28, 14))):
        if number - 1 <= k / 1.6 <= number + .3:
            s.paste(star(9, points=4, turn=0, inner=.3), x - 4, y - number * 3)
    return s


def shine(number):
    """The twinkle of loot that lies on the ground."""
    s = Sprite(11, 11)
    reach = (1, 3, 5, 3)[number]
    s.dot(5 - reach, 5, "gold3", reach * 2 + 1).dot(5, 5 - reach, "gold3", 1, reach * 2 + 1)
    s.dot(4, 4, "paper", 3, 3) if reach > 1 else s.dot(5, 5, "paper")
    return s


def loot_ring(tone, shade):
    """The glow on the ground under a drop, in the colour of its rarity."""
    s = Sprite(34, 16)
    outer, inner = s.ball(17, 8, 16, 7).mask, s.ball(17, 8, 14.6, 5.8).mask
    s.fill(outer & ~inner, tone)
    return s.fill(outer & ~inner & (s.Y < 7), shade)


ANIMATIONS = {  # drawing, frames, pivot from the bottom middle (None: the picture's centre)
    "hit": (hit, 3, None),
    "death": (death, 4, 10),
    "leaves": (leaves, 7, 10),
    "rubble": (rubble, 7, 10),
    "heal": (heal, 5, 2),
    "level_up": (level_up, 5, 10),
    "shine": (shine, 4, None),
    "cannon_blast": (cannon_blast, 7, 20),
    "campfire": (campfire, len(FLAMES), 5),
}

BLOWS = {1: (-112, -25), 2: (-80, 36)}  # what the blade has swept in an attack pose; in the first it is still raised
SHOULDER = (5, -20)  # from the feet, in those poses

RARITIES = {"common": ("stone4", "stone2"), "rare": ("blue2", "blue1"), "epic": ("epic2", "epic1"),
            "legend": ("gold2", "gold1"), "mystic": ("red2", "red1")}


def frames():
    for number, (start, end) in BLOWS.items():  # lies on the figure of the same pose, which faces left
        yield Frame(f"fx/sickle/{number}", sickle(start, end).flipped(), (40 + SHOULDER[0], 40 - SHOULDER[1]))
    for name, (draw, count, foot) in ANIMATIONS.items():
        for number in range(count):
            sprite = draw(number)
            yield Frame(f"fx/{name}/{number}", sprite, None if foot is None else (sprite.width / 2, sprite.height - foot))
    for number in range(5):
        yield Frame(f"tile/fx/{number}", splinters(number))
    for number, tones in enumerate(RARITIES.values()):
        yield Frame(f"fx/loot_ring/{number}", loot_ring(*tones))
