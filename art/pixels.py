"""The drawing kit: shapes with a light on them, painted in the ramps of one palette.

A Sprite is a grid of palette indices, -1 where it is empty. A shape method (ball, limb, path, polygon,
rect) returns a Form: where the shape is, and which way its surface looks. A paint method puts a Form on
the grid. Light comes from the upper left, so `shade` alone gives a ball its bright and its dark side.
"""
import json
import math
import os

import numpy as np
from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
with open(os.path.join(HERE, "palette.json")) as file:
    PALETTE = json.load(file)

NAMES = list(PALETTE["colours"])
INDEX = {name: i for i, name in enumerate(NAMES)}
RGB = np.array([[int(PALETTE["colours"][n][k:k + 2], 16) for k in (1, 3, 5)] for n in NAMES], np.uint8)
RAMPS = PALETTE["ramps"]
LIGHT = np.array(PALETTE["light"]) / np.linalg.norm(PALETTE["light"])
TONE_CUTS = tuple(PALETTE["toneCuts"])


def colour(name):
    """A palette index, from a name or an index."""
    return name if isinstance(name, (int, np.integer)) else INDEX[name]


def ramp(name):
    """Six palette indices from dark to light, from a ramp's name or a list of colours."""
    return [colour(c) for c in (RAMPS[name] if isinstance(name, str) else name)]


def grow(mask, times=1):
    """The mask and its four neighbours."""
    for _ in range(times):
        out = mask.copy()
        out[1:] |= mask[:-1]
        out[:-1] |= mask[1:]
        out[:, 1:] |= mask[:, :-1]
        out[:, :-1] |= mask[:, 1:]
        mask = out
    return mask


def shrink(mask, times=1):
    """The mask without its edge."""
    return ~grow(~np.pad(mask, times), times)[times:-times, times:-times]


class Form:
    """Where a shape is (mask) and which way its surface looks (nx, ny, nz)."""

    def __init__(self, mask, nx, ny, nz):
        self.mask, self.nx, self.ny, self.nz = mask, nx, ny, nz

    def light(self):
        """The light on each pixel of the mask."""
        return self.nx[self.mask] * LIGHT[0] + self.ny[self.mask] * LIGHT[1] + self.nz[self.mask] * LIGHT[2]

    def cut(self, mask):
        """The part of the shape inside the mask."""
        return Form(self.mask & mask, self.nx, self.ny, self.nz)


class Sprite:
    def __init__(self, width, height):
        self.width, self.height = width, height
        self.pixels = np.full((height, width), -1, int)
        self.Y, self.X = np.mgrid[0:height, 0:width] + .5

    def __getstate__(self):
        """A finished sprite goes from one process to another as its pixels alone."""
        return {"width": self.width, "height": self.height, "pixels": self.pixels.astype(np.int8)}

    def layer(self):
        """An empty sprite to lay on this one."""
        return Sprite(self.width, self.height)

    def middles(self):
        """The rows and columns of all pixels' middles, whatever units the drawing has."""
        return np.mgrid[0:self.height, 0:self.width] + .5

    def in_pixels(self, *places):
        return places

    # ---- shapes

    def ball(self, cx, cy, rx, ry=None, turn=0, power=2):
        """An ellipse, turned by `turn` radians; a power above 2 makes it boxier."""
        ry = ry or rx
        c, s = math.cos(turn), math.sin(turn)
        reach = math.hypot(rx, ry)
        near = self._near(cx - reach, cy - reach, cx + reach, cy + reach)
        x, y = self.X[near] - cx, self.Y[near] - cy
        u = (x * c + y * s) / rx
        v = (-x * s + y * c) / ry
        inside = np.abs(u) ** power + np.abs(v) ** power <= 1
        a = np.sign(u) * np.abs(u) ** (power - 1)
        b = np.sign(v) * np.abs(v) ** (power - 1)
        nx, ny = a * c - b * s, a * s + b * c
        return self._form(near, inside, nx, ny, np.sqrt(1 - np.clip(nx ** 2 + ny ** 2, 0, 1)))

    def limb(self, x1, y1, r1, x2, y2, r2=None):
        """A rounded stick from one point to another."""
        r2 = r1 if r2 is None else r2
        dx, dy = x2 - x1, y2 - y1
        reach = max(r1, r2)
        near = self._near(min(x1, x2) - reach, min(y1, y2) - reach, max(x1, x2) + reach, max(y1, y2) + reach)
        x, y = self.X[near], self.Y[near]
        along = np.clip(((x - x1) * dx + (y - y1) * dy) / (dx * dx + dy * dy or 1e-9), 0, 1)
        radius = r1 + (r2 - r1) * along
        ox, oy = x - (x1 + along * dx), y - (y1 + along * dy)
        distance = np.hypot(ox, oy)
        k = np.clip(distance / radius, 0, 1)
        return self._form(near, distance <= radius, ox / radius, oy / radius, np.sqrt(1 - k * k))

    def path(self, points, radius):
        """Limbs through many points; the radius is a number or one for each point."""
        radii = radius if isinstance(radius, (list, tuple)) else [radius] * len(points)
        form = None
        for i in range(len(points) - 1):
            limb = self.limb(*points[i], radii[i], *points[i + 1], radii[i + 1])
            if form is None:
                form = limb
            else:
                for whole, part in ((form.nx, limb.nx), (form.ny, limb.ny), (form.nz, limb.nz)):
                    whole[limb.mask] = part[limb.mask]
                form.mask |= limb.mask
        return form

    def polygon(self, points, normal=(0, 0, 1)):
        """A flat facet that looks towards `normal`."""
        mask = np.zeros((self.height, self.width), bool)
        previous = points[-1]
        for point in points:
            (xi, yi), (xj, yj) = point, previous
            if yi != yj:
                mask ^= ((yi > self.Y) != (yj > self.Y)) & (self.X < (xj - xi) * (self.Y - yi) / (yj - yi) + xi)
            previous = point
        normal = np.array(normal, float) / np.linalg.norm(normal)
        ones = np.ones((self.height, self.width))
        return Form(mask, ones * normal[0], ones * normal[1], ones * normal[2])

    def _near(self, left, top, right, bottom):
        """The rows and columns that a shape can reach: a small shape on a big sprite is then drawn quickly."""
        inside = (self.X > left - 1) & (self.X < right + 1) & (self.Y > top - 1) & (self.Y < bottom + 1)
        rows, columns = inside.any(1).nonzero()[0], inside.any(0).nonzero()[0]
        if not len(rows):
            return slice(0, 0), slice(0, 0)
        return slice(rows[0], rows[-1] + 1), slice(columns[0], columns[-1] + 1)

    def _form(self, near, mask, *normal):
        whole = [np.zeros((self.height, self.width), part.dtype) for part in (mask, *normal)]
        for grid, part in zip(whole, (mask, *normal)):
            grid[near] = part
        return Form(*whole)

    def rect(self, x, y, width, height, normal=(0, 0, 1)):
        return self.polygon([(x, y), (x + width, y), (x + width, y + height), (x, y + height)], normal)

    # ---- paint

    def shade(self, form, colours, line=None, cuts=TONE_CUTS, low=1, high=4, add=0):
        """Fill with light: `cuts` divide it into the ramp's tones from `low` to `high`.
        `line` draws an edge over whatever lies behind the shape."""
        self._edge(form.mask, line)
        tones = np.clip(np.digitize(form.light() + add, cuts) + low, low, high)
        self.pixels[form.mask] = np.array(ramp(colours))[tones]
        return self

    def fill(self, form, tone, line=None):
        """Fill a Form, or a mask, with one colour."""
        mask = form.mask if isinstance(form, Form) else form
        self._edge(mask, line)
        self.pixels[mask] = colour(tone)
        return self

    def _edge(self, mask, line):
        if line is not None:
            self.pixels[grow(mask) & ~mask & (self.pixels >= 0)] = colour(line)

    def dot(self, x, y, tone, width=1, height=1):
        x, y = int(x), int(y)
        self.pixels[max(y, 0):y + height, max(x, 0):x + width] = colour(tone)
        return self

    def rows(self, x, y, rows, key):
        """Pixels drawn as text: each character of `rows` that `key` names becomes its colour."""
        for j, row in enumerate(rows):
            for i, sign in enumerate(row):
                if sign in key and 0 <= y + j < self.height and 0 <= x + i < self.width:
                    self.pixels[y + j, x + i] = colour(key[sign])
        return self

    def line(self, x0, y0, x1, y1, tone, only=None):
        steps = int(max(abs(x1 - x0), abs(y1 - y0))) or 1
        for k in range(steps + 1):
            x, y = int(round(x0 + (x1 - x0) * k / steps)), int(round(y0 + (y1 - y0) * k / steps))
            if 0 <= x < self.width and 0 <= y < self.height and (only is None or only[y, x]):
                self.pixels[y, x] = colour(tone)
        return self

    def tidy(self, times=1):
        """A pixel that stands alone among its four neighbours takes their colour."""
        for _ in range(times):
            padded = np.pad(self.pixels, 1, constant_values=-2)
            near = np.stack([padded[:-2, 1:-1], padded[2:, 1:-1], padded[1:-1, :-2], padded[1:-1, 2:]])
            alone = (near != self.pixels).all(0) & (self.pixels >= 0)
            for y, x in zip(*np.where(alone)):
                values, counts = np.unique(near[:, y, x][near[:, y, x] >= 0], return_counts=True)
                if len(values) and counts.max() >= 3:
                    self.pixels[y, x] = values[counts.argmax()]
        return self

    def outline(self, tone="ink"):
        solid = self.pixels >= 0
        self.pixels[grow(solid) & ~solid] = colour(tone)
        return self

    # ---- whole sprites

    def paste(self, other, x=0, y=0, flip=False):
        source = other.pixels[:, ::-1] if flip else other.pixels
        x, y = int(round(x)), int(round(y))
        x0, y0 = max(x, 0), max(y, 0)
        x1, y1 = min(x + other.width, self.width), min(y + other.height, self.height)
        if x0 < x1 and y0 < y1:
            part = source[y0 - y:y1 - y, x0 - x:x1 - x]
            self.pixels[y0:y1, x0:x1][part >= 0] = part[part >= 0]
        return self

    def piece(self, draw, line="ink", tidy=True):
        """Draw a part on its own layer, then lay it on top with an edge where it covers what is there."""
        layer = self.layer()
        draw(layer)
        if tidy:
            layer.tidy()
        self._edge(layer.pixels >= 0, line)
        self.paste(layer)
        return layer

    def flipped(self):
        out = Sprite(self.width, self.height)
        out.pixels = self.pixels[:, ::-1].copy()
        return out

    def recoloured(self, old, new):
        out = Sprite(self.width, self.height)
        out.pixels = self.pixels.copy()
        for a, b in zip(ramp(old), ramp(new)):
            out.pixels[self.pixels == a] = b
        return out

    def image(self, scale=1):
        rgba = np.zeros((self.height, self.width, 4), np.uint8)
        solid = self.pixels >= 0
        rgba[solid, :3] = RGB[self.pixels[solid]]
        rgba[solid, 3] = 255
        picture = Image.fromarray(rgba, "RGBA")
        return picture.resize((self.width * scale, self.height * scale), 0) if scale > 1 else picture


def drawn(rows, key, line=None):
    """A sprite given pixel by pixel, with room for its outline."""
    sprite = Sprite(max(map(len, rows)) + 2, len(rows) + 2).rows(1, 1, rows, key)
    return sprite.outline(line) if line else sprite


class Frame:
    """A finished picture and its name in the game.

    `pivot` is the point (x, y from the top left, in pixels) that stands on the object's position: the feet of
    a figure, the middle of an icon. `border` (left, top, right, bottom) makes it a nine-slice."""

    def __init__(self, name, sprite, pivot=None, border=None):
        self.name, self.sprite, self.border = name, sprite, border
        self.pivot = pivot or (sprite.width / 2, sprite.height / 2)
