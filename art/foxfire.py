"""The fire that goes with a mount: wisps that circle it, tongues at its feet, under its steps and round what its rider
strikes. Flat tones, no outline. The game tints the wisps."""
import math

from pixels import Frame, Sprite

WISP = ("gold3", "gold2")  # from the core outwards
FIRE = ("gold3", "gold2", "red2")


def tongue(s, x, ground, width, height, lean=0.0, tones=FIRE):
    """A flame that stands on the ground; the tip leans."""
    if height < 1:
        return
    width = min(width, height * .7)
    for k, tone in reversed(list(enumerate(tones, 1))):
        part = k / len(tones)
        foot = ground - width * part * .5
        s.fill(s.path([(x, foot), (x + lean * .3, ground - height * part * .55), (x + lean * part, ground - height * part)],
                      [width * part / 2, width * part * .36, .5]), tone)


def ember(s, x, y, tone="gold2"):
    if 0 <= x < s.width and 0 <= y < s.height:
        s.dot(x, y, tone)


def swell(passed):
    """Up quickly, down slowly."""
    return math.sin(math.pi * passed ** .6)


def wisp(width, height, passed, size=1.0):
    s = Sprite(width, height)
    sway = math.sin(passed * 2 * math.pi)
    tongue(s, width / 2, height, width * .86 * size, (height - 1 + sway) * size, sway * width * .2, WISP)
    return s


def flicker(passed):
    s = Sprite(12, 12)
    tongue(s, 7, 12, 5.4, 11 * swell(passed), 2 * math.sin(passed * 7))
    return s


def step(passed):
    """The foot strikes fire; the flame stays behind the runner, who faces left, and embers rise."""
    s, strength = Sprite(26, 43), swell(passed)
    for dx, size, lean in ((-5, .5, -1), (1, 1, 3), (7, .6, 3)):
        tongue(s, 11 + dx + 4 * passed, 43, 7 * size, 17 * size * strength, lean * (1 + passed))
    for k in range(5):
        rise = passed * (24 + k * 5 % 13)
        if passed < .95 - k * .05:
            ember(s, 6 + k * 4 + 2 * math.sin(k + passed * 5), 40 - rise, FIRE[k % 2 + (passed > .6)])
    return s


def burst(passed, front):
    """Half a ring of flames on the ground: behind what is struck, or before it."""
    s, strength = Sprite(40, 33), swell(passed)
    reach = 7 + 9 * passed ** .5
    for k in range(5):
        angle = math.pi * (k + .5) / 5
        x, down = 20 - math.cos(angle) * reach, math.sin(angle) * reach * .2
        ground = 29 + down if front else 29 - down
        tongue(s, x, ground, 7, (12 if front else 19) * strength * (.7 + .3 * math.sin(angle)), (x - 20) * .25)
    for k in range(6):
        way = passed * (14 + k * 7 % 11)
        if passed < .85:
            ember(s, 20 + math.cos(k * 1.1 + .3) * (reach + way * .3), 26 - way, FIRE[k % 3])
    return s


def leave(passed):
    """Flares up and goes out in wisps that rise."""
    s, strength = Sprite(40, 32), swell(passed)
    for dx, size in ((-9, .6), (0, 1), (9, .7)):
        tongue(s, 19 + dx * (1 + .4 * passed), 30 - 10 * passed, 11 * size, 25 * size * strength, dx * .3)
    for k in range(7):
        angle, away = k * 2.4, 4 + 15 * passed
        if .15 < passed < .97:
            ember(s, 19 + math.cos(angle) * away, 20 - 18 * passed + math.sin(angle) * away * .5, WISP[k % 2])
    return s


FADE = (.85, .6, .4, .2)  # how large a wisp still is
CLIPS = {  # frames and the pivot as a part of the picture, from its lower left
    "idle": ([wisp(8, 11, k / 8) for k in range(8)], (.5, 0)),
    "idle_fade": ([wisp(8, 11, 0, size) for size in FADE], (.5, 0)),
    "idle_l": ([wisp(10, 15, k / 8) for k in range(8)], (.5, 0)),
    "idle_fade_l": ([wisp(10, 15, 0, size) for size in FADE], (.5, 0)),
    "idle_s": ([wisp(6, 9, k / 8) for k in range(8)], (.5, 0)),
    "idle_fade_s": ([wisp(6, 9, 0, size) for size in FADE], (.5, 0)),
    "idle_ground": ([flicker((k + .5) / 9) for k in range(9)], (7 / 12, 0)),
    "move": ([step((k + .5) / 9) for k in range(9)], (11 / 26, 0)),
    "attack_back": ([burst((k + .5) / 9, False) for k in range(9)], (.5, 0)),
    "attack_front": ([burst((k + .5) / 9, True) for k in range(9)], (.5, 0)),
    "death": ([leave((k + .5) / 12) for k in range(12)], (.475, .5)),
}


def frames():
    for clip, (pictures, (x, y)) in CLIPS.items():
        for number, s in enumerate(pictures):
            yield Frame(f"fx/anim1_{clip}/{number}", s, (s.width * x, s.height * (1 - y)))
