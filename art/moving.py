"""What moves quietly on things that stand still, picture after picture, and the light that lies round lamps and fires."""
import math

from pixels import Frame, Sprite, ramp

LIGHTS = {"lamp": (110, 66), "fire": (150, 104, 58)}  # how wide each ring is


def frames():
    for name, widths in LIGHTS.items():
        for n, width in enumerate(widths):
            yield Frame(f"light/{name}/{n}", pool(width))
    for n in range(6):
        yield Frame(f"fx/smoke/{n}", smoke(n), (12, 46))
    for colours in ("red", "blue"):
        for n in range(4):
            yield Frame(f"fx/pennant_{colours}/{n}", pennant(colours, n), (2, 22))


def pool(width):
    sprite = Sprite(width, round(width * .5))
    return sprite.fill(sprite.ball(width / 2, sprite.height / 2, width / 2, sprite.height / 2), "gold2")


def smoke(n):
    """Three puffs rise and thin out; each takes the next one's place."""
    sprite = Sprite(30, 48)
    for puff in range(3):
        age = puff + n / 6
        x, y = 12 + age * 3.4 + 1.5 * math.sin(age * 2.4), 43 - age * 13
        size = (2.4 + age * 2.2) if age < 2 else 6.8 - (age - 2) * 6
        if size > 1:
            sprite.fill(sprite.ball(x, y, size, size * .8), "stone3")
            sprite.fill(sprite.ball(x - size * .25, y - size * .25, size * .65, size * .5), "stone4")
    return sprite


def pennant(colours, n):
    """A flag on its pole, in which a wave runs outwards."""
    sprite, tones = Sprite(26, 24), ramp(colours)
    for x in range(20):
        wave = math.sin((x / 9 - n / 4) * 2 * math.pi)
        top, height = 3 + x * .16 + wave * x * .09, 10 - x * .42
        for y in range(round(top), round(top + height)):
            sprite.dot(x + 3, y, tones[4 if wave > .6 else 2 if wave < -.5 else 3])
    sprite.outline("ink")
    return sprite.fill(sprite.rect(1, 1, 2, 22), "wood2").dot(1, 0, "gold2", 2, 2)
