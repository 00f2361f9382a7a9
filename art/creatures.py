"""What monsters and bosses share: the canvas, the eyes, the moss."""
import numpy as np

from pixels import Sprite

WIDTH, HEIGHT = 208, 136
MIDDLE, GROUND = WIDTH // 2, 126


def canvas():
    return Sprite(WIDTH, HEIGHT)


def eyes(s, places, y, mood, width=3, height=5):
    """Eyes at these x: "open", "angry" with brows, "hurt" pressed shut, "shut", or None for no eyes."""
    for number, x in enumerate(places):
        if mood in ("open", "angry"):
            s.dot(x, y, "ink", width, height).dot(x, y, "stone4", 1, max(1, height // 2))
        if mood == "angry":  # the brows meet in the middle
            if number == 0 and len(places) > 1:
                s.line(x - 2, y - 3, x + width - 1, y - 1, "ink")
            else:
                s.line(x, y - 1, x + width + 1, y - 3, "ink")
        elif mood == "hurt":
            rows = ["k..", "kk.", ".kk", "kk.", "k.."]
            s.rows(int(x), int(y), rows if number == 0 else [row[::-1] for row in rows], {"k": "ink"})
        elif mood == "shut":
            s.dot(x - 1, y + height - 2, "ink", width + 1)


def moss(s, left, right, depths=(3, 5, 4, 2, 4, 6, 3, 2, 5)):
    """Moss hangs over the upper edge of what is painted between two columns."""
    for x in range(int(left), int(right)):
        rows = np.where(s.pixels[:, x] >= 0)[0]
        if len(rows):
            top, depth = rows[0], depths[x // 2 % len(depths)]
            s.dot(x, top, "leaf3", 1, depth).dot(x, top, "grass2", 1, max(1, depth - 3))
            s.dot(x, top + depth - 1, "leaf2")
