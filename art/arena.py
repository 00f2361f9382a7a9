"""What lies on the ground of the mount arena: its two pits, of which one is drawn, and the bridge between them."""
import numpy as np

from pixels import Frame, Sprite

UNIT = 32
RX, RY = 17.5 * UNIT, 12 * UNIT  # the ellipse round both pits, and half the bridge, as in assets/data/maps.json
BRIDGE = 2 * UNIT
CURB, WALL = 12, 52  # how wide the one is and how high the other
STRIP = 96


def frames():
    whole = pit()
    for k in range(whole.height // STRIP):  # in strips, as a page has no room for so high a picture
        strip = Sprite(whole.width, STRIP).paste(whole, 0, -k * STRIP)
        yield Frame(f"arena/pit/{k}", strip, (RX, RY - k * STRIP))
    yield Frame("arena/bridge", bridge())


def pit():
    """The one in the west, seen from above and a little from the south: only its northern wall shows."""
    sprite, rng = Sprite(int(RX - BRIDGE), int(2 * RY)), np.random.default_rng(4)
    outer = inside(sprite, 0)
    hollow = inside(sprite, CURB)
    floor = hollow & shifted(hollow, WALL)
    paint_curb(sprite, outer)
    paint_wall(sprite, hollow)
    paint_sand(sprite, floor, rng)
    sprite.fill(outer & ~hollow & shifted(hollow, -1), "stone1")  # the near curb's inner edge
    return sprite


def inside(sprite, margin):
    x, y = (sprite.X - RX) / (RX - margin), (sprite.Y - RY) / (RY - margin)
    return (x * x + y * y <= 1) & (sprite.X < RX - BRIDGE - margin)


def shifted(mask, down):
    out = np.zeros_like(mask)
    if down > 0:
        out[down:] = mask[:-down]
    else:
        out[:down] = mask[-down:]
    return out


def paint_curb(sprite, outer):
    """Slabs, each of one tone, along the rim and along the bridge."""
    along = np.arctan2((sprite.Y - RY) / RY, (sprite.X - RX) / RX) * (RX + RY) / 2
    straight = sprite.X > RX - BRIDGE - CURB
    along = np.where(straight, sprite.Y, along + 5000)
    slab, joint = (along // 26).astype(int), along % 26 < 1.4
    sprite.fill(outer, "stone3").fill(outer & (slab * 7 % 17 == 0), "stone4").fill(outer & (slab * 5 % 7 == 3), "stone2")
    sprite.fill(outer & joint, "stone1").fill(outer & ~shifted(outer, -1), "stone1")


def paint_wall(sprite, hollow):
    """Bricks that follow the rim's curve."""
    top = np.where(hollow.any(0), hollow.argmax(0), 0)
    down = (sprite.Y - .5 - top[None, :]).astype(int)
    course = down // 9
    across = (sprite.X - .5 + course % 2 * 9).astype(int)
    brick = across // 18 * 13 + course * 7
    sprite.fill(hollow, "stone1").fill(hollow & (brick % 5 == 1), "stone2").fill(hollow & (brick % 11 == 4), "plum")
    sprite.fill(hollow & ((down % 9 == 8) | (across % 18 == 17)), "stone0").fill(hollow & (down < 3), "stone0")


def paint_sand(sprite, floor, rng):
    """Raked by hooves, and in the shade below the wall."""
    sprite.fill(floor, "earth3")
    places = np.argwhere(floor)
    for _ in range(150):
        y, x = places[rng.integers(len(places))]
        sprite.fill(sprite.ball(x, y, rng.uniform(5, 16), rng.uniform(1.4, 3.4)).mask & floor, "earth2")
    for _ in range(60):
        y, x = places[rng.integers(len(places))]
        sprite.line(x, y, x + rng.integers(3, 8), y, "earth1", floor)
    sprite.fill(floor & ~shifted(floor, 12), "earth2").fill(floor & ~shifted(floor, 5), "earth1")


def bridge():
    """Boards across, with a beam on either side; the piece is laid again and again."""
    sprite = Sprite(2 * BRIDGE, 64)
    for k, (tone, light) in enumerate((("wood3", "wood4"), ("wood3", "wood4"), ("wood2", "wood3"), ("wood3", "wood4"))):
        sprite.dot(0, 16 * k, tone, 2 * BRIDGE, 16).dot(0, 16 * k, light, 2 * BRIDGE, 1)
        sprite.dot(0, 16 * k + 15, "wood1", 2 * BRIDGE, 1).dot(37 * k % 90 + 20, 16 * k, "wood1", 1, 16)
    for x in (0, 2 * BRIDGE - 6):
        sprite.dot(x, 0, "wood2", 6, 64).dot(x, 0, "wood4", 1, 64).dot(x + 5, 0, "wood0", 1, 64)
    return sprite
