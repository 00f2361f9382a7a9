"""The pieces that panels and the HUD are built of: frames, buttons, cells, bars, knobs.

Most are nine-slices: small plates of one-pixel rings whose corners stay and whose middle stretches. A ring is
one colour, or a pair: the side towards the light and the side away from it.
"""
import math

import numpy as np

from pixels import PALETTE, Frame, Sprite

BUTTON_EDGE = 3     # a button's lower edge, into which it sinks when pressed


def frames():
    yield from panels()
    yield from buttons()
    yield from cells()
    yield from fields()
    yield from bars()
    yield from round_buttons()
    yield from speech()
    yield from small_things()


# ---- plates

def plate(sprite, x, y, width, height, rings, fill=None, cut=2):
    """A rectangle of rings, each one pixel further in, round a flat face. `cut` slants the corners."""
    column, row = np.floor(sprite.X) - x, np.floor(sprite.Y) - y
    from_side = np.minimum(column, width - 1 - column)
    from_end = np.minimum(row, height - 1 - row)

    def inside(depth):
        slant = max(0, cut - depth * .6)
        return (from_side >= depth) & (from_end >= depth) & (from_side + from_end - 2 * depth >= slant)

    if fill is not None:
        sprite.fill(inside(len(rings)), fill)
    for depth, ring in enumerate(rings):
        lit_tone, dark_tone = ring if isinstance(ring, (tuple, list)) else (ring, ring)
        on_ring = inside(depth) & ~inside(depth + 1)
        lit = (row <= depth) | (column <= depth) | ((row < height / 2) & (column < width / 2))
        sprite.fill(on_ring & lit, lit_tone)
        sprite.fill(on_ring & ~lit, dark_tone)
    return sprite


def slice_frame(name, sprite, left, top=None, right=None, bottom=None):
    top = left if top is None else top
    right = left if right is None else right
    bottom = top if bottom is None else bottom
    return Frame(name, sprite, border=(left, top, right, bottom))


def simple_plate(name, size, rings, fill, cut=2, border=None):
    return slice_frame(name, plate(Sprite(size, size), 0, 0, size, size, rings, fill, cut), border or len(rings) + 2)


# ---- panels

def panels():
    yield window()
    for name, key in (("ui/page", "page"), ("ui/hud", "hud")):
        panel = PALETTE["panels"][key]
        yield simple_plate(name, 12, panel["rings"], panel["fill"], panel["cut"])
    yield simple_plate("ui/avatar", 16, ["ink", ("wood4", "wood2"), "wood0"], "water0", 3)
    yield simple_plate("ui/strip", 10, ["ink"], "night", 2)
    yield simple_plate("ui/toast", 16, ["ink", ("gold2", "gold1"), "wood0"], "night", 3)
    yield ribbon()
    yield divider()
    for name, rings, fill in (("ui/tab", ["wood1", ("wood4", "wood2")], "wood3"),
                              ("ui/tab_on", ["wood1", ("stone4", "paper")], "paper")):
        yield simple_plate(name, 12, rings, fill)


def window():
    """A wooden frame with a gold stud on each corner."""
    size, stud = 28, 8
    panel = PALETTE["panels"]["window"]
    sprite = plate(Sprite(size, size), 0, 0, size, size, panel["rings"], panel["fill"], panel["cut"])
    for x in (1, size - stud - 1):
        for y in (1, size - stud - 1):
            plate(sprite, x, y, stud, stud, ["ink", ("gold3", "gold1")], "gold2", 2)
    return slice_frame("ui/window", sprite, stud + 2)


def ribbon():
    """A window's title: a red board before a folded band, whose ends hang out on both sides."""
    end, board = 18, 16
    width, height = 2 * end + board, 25
    band = Sprite(width, height)
    for side in (-1, 1):
        inner = width / 2 + side * (board / 2 - 2)
        outer = width / 2 + side * (width / 2 - 1)
        notch = outer - side * 6
        tail = band.polygon([(inner, 7), (outer, 7), (notch, 15), (outer, 24), (inner, 24)])
        band.fill(tail, "red0")
        band.fill(tail.mask & (band.Y < 9), "red1")
    band.outline()
    plate(band, end - 2, 0, board + 4, 20, ["ink", "red2"], "red1", 2)
    band.dot(end, 16, "red0", board, 2)
    return slice_frame("ui/ribbon", band, end + 4, 12)


def divider():
    sprite = Sprite(12, 2)
    sprite.dot(0, 0, "earth2", 12, 1)
    sprite.dot(2, 0, "earth1", 8, 1)
    sprite.dot(2, 1, "stone4", 8, 1)
    return slice_frame("ui/divider", sprite, 3, 0)


# ---- buttons

def buttons():
    for name, tones in PALETTE["buttons"].items():
        yield button("ui/button/" + name, tones, pressed=False)
        yield button("ui/button/" + name + "_down", tones, pressed=True)
    yield from dark_buttons()
    red = PALETTE["buttons"]["red"] | {"face": "red2", "rim": "red3", "edge": "red0"}
    for name, sink in (("ui/close", 0), ("ui/close_down", 2)):
        sprite = Sprite(24, 24)
        plate(sprite, 0, sink, 24, 24 - sink, ["ink", red["rim"]], red["face"], 3)
        sprite.dot(2, 22, red["edge"], 20, 1)
        if not sink:
            sprite.dot(2, 21, "red1", 20, 1).dot(1, 20, "red1", 1, 2).dot(22, 20, "red1", 1, 2)
        cross = Sprite(9, 9).rows(1, 1, ["ww...ww", "www.www", ".wwwww.", "..www..", ".wwwww.", "www.www", "ww...ww"],
                                  {"w": "paper"})
        cross.outline("red0")
        sprite.paste(cross, 8, 7 + sink)
        yield Frame(name, sprite)


def dark_buttons():
    """For what can be pressed among dark panels. The face sinks by a pixel."""
    for name, sink in (("ui/hud_button", 0), ("ui/hud_button_down", 1)):
        sprite = plate(Sprite(12, 14), 0, sink, 12, 14 - sink, ["ink", ("mauve", "plum")], "plum", 2)
        sprite.dot(1, 11 + sink, "night", 10, 2 - sink)
        yield slice_frame(name, sprite, 4, 4, 4, 6)


def button(name, tones, pressed):
    """A flat face with a lit rim on a thick lower edge. Pressed, the face sinks by the edge's height."""
    width, height = 16, 20
    sink = BUTTON_EDGE if pressed else 0
    sprite = plate(Sprite(width, height), 0, sink, width, height - sink, ["ink", tones["rim"]], tones["face"], 2)
    sprite.dot(2, height - 2, tones["edge"], width - 4, 1)
    if not pressed:
        sprite.dot(2, height - 5, tones["edge"], width - 4, BUTTON_EDGE)
        sprite.dot(1, height - 5, tones["edge"], 1, BUTTON_EDGE).dot(width - 2, height - 5, tones["edge"], 1, BUTTON_EDGE)
    return slice_frame(name, sprite, 4, 7)


# ---- cells

def cells():
    size = 20
    empty = PALETTE["panels"]["emptyCell"]
    yield simple_plate("ui/cell/empty", size, empty["rings"], empty["fill"], empty["cut"], 6)
    for rarity, tones in PALETTE["rarity"].items():
        rings = ["ink", (tones["light"], tones["frame"]), tones["frame"]]
        sprite = plate(Sprite(size, size), 0, 0, size, size, rings, tones["back"], 3)
        if rarity in ("legend", "mystic"):
            corner_studs(sprite, 2, 3, tones["light"], "paper")
        yield slice_frame("ui/cell/" + rarity, sprite, 6)
    yield selection()


def corner_studs(sprite, inset, size, tone, middle):
    for x in (inset, sprite.width - inset - size):
        for y in (inset, sprite.height - inset - size):
            sprite.dot(x, y, tone, size, size)
            sprite.dot(x + size // 2, y + size // 2, middle)


def selection():
    """Lies round a cell, three pixels larger on each side."""
    size = 24
    sprite = plate(Sprite(size, size), 1, 1, size - 2, size - 2, ["ink", "paper", "ink"], None, 3)
    for x in (0, size - 6):
        for y in (0, size - 6):
            plate(sprite, x, y, 6, 6, ["ink", ("gold3", "gold1")], "gold2", 1)
    return slice_frame("ui/select", sprite, 8)


# ---- what is filled in, chosen or moved

TICK = ["......w", ".....ww", "w...ww.", "ww.ww..", ".www...", "..w...."]


def fields():
    sprite = Sprite(11, 11)
    plate(sprite, 0, 0, 11, 11, ["ink", ("blade", "leaf3")], "heal", 3)
    yield Frame("ui/check", sprite.rows(2, 3, TICK, {"w": "ink"}))

    for on in (False, True):
        suffix = "_on" if on else ""
        box = plate(Sprite(16, 16), 0, 0, 16, 16, ["wood1", ("earth1", "earth3")], "paper", 2)
        dot = Sprite(16, 16)
        for radius, tone in ((7.6, "wood1"), (6.6, "earth1"), (5.6, "paper")):
            dot.fill(dot.ball(8, 8, radius), tone)
        if on:
            mark = Sprite(11, 10).rows(1, 1, ["......www", ".....www.", "ww..www..", "wwwwww...", ".wwww....", "..ww....."],
                                       {"w": "heal"})
            box.paste(mark.outline("leaf1"), 3, 3)
            dot.fill(dot.ball(8, 8, 4.2), "leaf1").fill(dot.ball(8, 8, 3.2), "leaf3").dot(6, 6, "heal", 2, 2)
        yield Frame("ui/checkbox" + suffix, box)
        yield Frame("ui/radio" + suffix, dot)

    yield simple_plate("ui/input", 12, ["wood1", ("earth2", "stone4")], "paper", 2)
    yield simple_plate("ui/input_on", 12, ["wood1", ("gold2", "gold1")], "paper", 2)
    yield dropdown()
    yield from sliders()


def dropdown():
    """A field with a wooden end that carries the arrow."""
    width, height, end = 30, 18, 17
    sprite = plate(Sprite(width, height), 0, 0, width, height, ["wood1", ("earth2", "earth3")], "paper", 2)
    plate(sprite, width - end, 0, end, height, ["wood1", ("wood4", "wood2")], "wood3", 2)
    sprite.paste(arrow("down"), width - end + 2, 3)
    return slice_frame("ui/dropdown", sprite, 4, 8, end + 1)


def sliders():
    yield simple_plate("ui/slider/track", 8, ["wood1", ("earth1", "earth3")], "earth2", 2, 3)
    yield simple_plate("ui/slider/fill", 8, ["wood1", ("gold3", "gold1")], "gold2", 2, 3)
    knob = plate(Sprite(14, 18), 0, 0, 14, 18, ["ink", ("wood4", "wood2")], "wood3", 3)
    for y in (6, 9):
        knob.dot(4, y, "wood1", 6, 1).dot(4, y + 1, "wood4", 6, 1)
    yield Frame("ui/slider/knob", knob)

    yield simple_plate("ui/scroll/knob", 8, ["wood1", ("wood4", "wood2")], "wood3", 2, 3)


# ---- bars

def bars():
    """A frame with a dark ground, and fills that lie one pixel inside it."""
    yield simple_plate("ui/bar/frame", 12, ["ink"], "night", 1, 3)
    yield simple_plate("ui/bar/small_frame", 5, ["ink"], "night", 1, 2)
    for name, light, face, dark in (("red", "red2", "red1", "red0"), ("green", "heal", "leaf3", "leaf2"),
                                    ("blue", "blue2", "blue1", "blue0"), ("gold", "gold3", "gold2", "gold1")):
        fill = Sprite(6, 10).dot(0, 0, face, 6, 10).dot(0, 0, light, 6, 1).dot(0, 8, dark, 6, 2)
        yield slice_frame("ui/bar/" + name, fill, 1, 3)
    for name, light, face in (("red", "red3", "red2"), ("green", "blade", "heal"), ("gold", "gold3", "gold2"),
                              ("orange", "gold2", "gold1")):
        fill = Sprite(3, 3).dot(0, 0, face, 3, 3).dot(0, 0, light, 3, 1)
        yield slice_frame("ui/bar/small_" + name, fill, 1)


# ---- round buttons and the joystick

def disc(radius, rim, ring, face, face_light, face_shade, pressed=False):
    """A round face in a rim that catches the light at its upper left."""
    size = int(radius * 2 + 4)
    middle = size / 2
    sprite = Sprite(size, size)
    towards_light = sprite.X + sprite.Y < size
    shade, tone, light = (rim[1], rim[1], rim[2]) if pressed else rim[1:4]
    outer = sprite.ball(middle, middle, radius)
    sprite.fill(outer, shade)
    sprite.fill(outer.mask & (sprite.X + sprite.Y < size - radius * .25), tone)
    sprite.fill(outer.mask & ~sprite.ball(middle + .6, middle + .9, radius - .4).mask & towards_light, light)
    sprite.fill(sprite.ball(middle, middle, radius - ring + 1), "ink")
    inner = sprite.ball(middle, middle, radius - ring)
    sprite.fill(inner, face)
    edge = sprite.ball(middle, middle + (-1.5 if pressed else 1.5), radius - ring).mask
    sprite.fill(inner.mask & ~edge, face_shade if pressed else face_light)
    return sprite.outline()


WOOD_RIM = ("wood1", "wood2", "wood3", "wood4")
GOLD_RIM = ("gold0", "gold1", "gold2", "gold3")


def round_buttons():
    for suffix, pressed in (("", False), ("_down", True)):
        face = "plum" if pressed else "night"
        yield Frame("ui/round" + suffix, disc(16, WOOD_RIM, 3, face, "plum", "ink", pressed))
        yield Frame("ui/round_big" + suffix,
                    disc(27, GOLD_RIM, 4, "red1" if pressed else "red2", "red3", "red0", pressed))
    yield joystick_base()
    knob = disc(13, WOOD_RIM, 3, "wood3", "wood4", "wood2")
    yield Frame("ui/joystick/knob", knob)


def joystick_base():
    """Drawn half transparent, so that the ground stays visible under the thumb."""
    radius, size = 31, 64
    sprite = Sprite(size, size)
    sprite.fill(sprite.ball(32, 32, radius), "paper")
    sprite.fill(sprite.ball(32, 32, radius - 1.6), "ink")
    sprite.fill(sprite.ball(32, 32, radius - 4), "plum")
    sprite.fill(sprite.ball(32, 32, radius - 5), "ink")
    for quarter in range(4):
        angle = quarter * math.pi / 2
        c, s = round(math.cos(angle)), round(math.sin(angle))
        tip, base = radius - 5, radius - 10
        corners = [(tip, 0), (base, 4), (base, -4)]
        sprite.fill(sprite.polygon([(32 + c * a - s * b, 32 + s * a + c * b) for a, b in corners]), "paper")
    return Frame("ui/joystick/base", sprite)


# ---- speech

def speech():
    yield simple_plate("ui/bubble", 16, ["ink", ("stone4", "earth3")], "paper", 3, 5)
    tail = Sprite(12, 9)
    tail.fill(tail.polygon([(0, 0), (11, 0), (5, 9)]), "ink")
    tail.fill(tail.polygon([(1.5, 0), (9.5, 0), (5, 6.5)]), "paper")
    tail.dot(1, 0, "paper", 9, 1)
    yield Frame("ui/bubble_tail", tail, pivot=(5, 2))     # its first two rows lie over the bubble's lower edge


# ---- small things

def arrow(direction):
    """A triangle, light on its upper edge."""
    sprite = Sprite(13, 13)
    points = {"down": [(1, 4), (12, 4), (6.5, 10.6)], "right": [(4, 1), (10.6, 6.5), (4, 12)]}[direction]
    shape = sprite.polygon(points).mask
    sprite.fill(shape, "gold2")
    sprite.fill(shape & ~np.roll(shape, 1, 0), "gold3")
    return sprite.outline()


def small_things():
    for direction in ("right", "down"):
        yield Frame("ui/arrow/" + direction, arrow(direction))
    badge = plate(Sprite(12, 12), 0, 0, 12, 12, ["ink", ("red3", "red1")], "red2", 3)
    yield slice_frame("ui/badge", badge, 5, 5)
    for turn in range(8):
        yield Frame(f"ui/spinner/{turn}", spinner(turn))


def spinner(turn):
    """Eight beads in a circle; one leads, those behind it fade."""
    tones = ["paper", "gold3", "gold2", "gold1", "gold0", "wood1", "wood1", "wood1"]
    sprite = Sprite(28, 28)
    for bead in range(8):
        behind = (turn - bead) % 8
        angle = bead * math.pi / 4 - math.pi / 2
        x, y = 14 + 9.5 * math.cos(angle), 14 + 9.5 * math.sin(angle)
        sprite.fill(sprite.ball(round(x), round(y), 3 if behind == 0 else 2.2), tones[behind])
    return sprite.outline()
