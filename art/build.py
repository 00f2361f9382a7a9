#!/usr/bin/python3
"""Redraws every picture of the game and packs them into the pages under assets/sprites.

    /usr/bin/python3 art/build.py                  draw and pack everything
    /usr/bin/python3 art/build.py --sheets DIR     also lay the pictures of a kind side by side, to be looked at

A drawing module has a function frames() that yields a Frame for each picture. To add a module, name it in PAGES.
"""
import argparse
import fcntl
import importlib
import json
import multiprocessing
import os
import sys

import numpy as np
from PIL import Image

import mounts
import pixels
from sheets import write_sheets

# Each page and the modules that draw for it. What lies under everything has a page of its own, so that drawing the rest
# seldom changes the page: large things of which few are seen at a time, such as houses, are there as well.
PAGES = {
    "world": ["nature", "decorations", "clanland", "figures", "villagers", "gear", "mounts", "monsters", "pets",
              "nametags", "effects", "moving", "foxfire", "gem", "garden", "icons", "interface", "crest"],
    "ground": ["ground", "paths", "patches", "borders", "arena", "clanzones", "houses", "landmarks", "previews"],
}

PAGE_SIZE = 2048
HEIGHT_STEP = 64
GUTTER = 1  # repeats the picture's edge, so that a rounded coordinate never reads a neighbour
WHITE_CORNER = 4  # the page's first pixels are white: plain rectangles are drawn with them
FREE_ROWS = {"world": 512}  # the game writes letters into the page's lowest rows

OUTPUT = os.path.join(os.path.dirname(pixels.HERE), "assets", "sprites")


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("--sheets", metavar="DIR", help="write contact sheets into this folder")
    sheets = options.parse_args().sheets

    frames = draw_everything()
    if sheets:
        write_sheets([frame for frame, _ in frames], sheets)
    with open(__file__) as lock:  # two builds at a time would mix their pages
        fcntl.flock(lock, fcntl.LOCK_EX)
        write_pages(frames)
        write("feet.json", lambda path: open(path, "w").write(json.dumps(mounts.feet())))


def draw_everything():
    """All frames with their pages, sorted by name."""
    sources = [(page, module) for page, modules in PAGES.items() for module in modules]
    frames = {}
    with multiprocessing.Pool() as pool:
        drawn = pool.map(frames_of, [module for _, module in sources], chunksize=1)
    for (page, module), pictures in zip(sources, drawn):
        for frame in pictures:
            if frame.name in frames:
                sys.exit(f"{module}.py draws {frame.name}, which has been drawn before")
            frames[frame.name] = (frame, page)
    return [frames[name] for name in sorted(frames)]


def frames_of(module):
    return list(importlib.import_module(module).frames())


class Picture:
    """Pixels that one frame or several show, and their place on a page."""

    def __init__(self, pixels):
        self.pixels = pixels
        self.height, self.width = pixels.shape
        self.x = self.y = None


def trim(frame, page):
    """The frame's pixels without empty edges, and how far its top left corner moved. A nine-slice keeps its size, and so
    does what lies on the ground: its pieces are laid side by side."""
    grid = frame.sprite.pixels
    solid = grid >= 0
    if not solid.any():
        return None, 0, 0
    if frame.border or page == "ground":
        return grid, 0, 0
    rows, columns = np.where(solid.any(1))[0], np.where(solid.any(0))[0]
    return grid[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1], int(columns[0]), int(rows[0])


def write_pages(frames):
    pages = {page: {} for page in PAGES}  # page -> pixels as bytes -> Picture, so that equal pictures share a place
    shown = []
    for frame, page in frames:
        grid, left, top = trim(frame, page)
        if grid is None:
            continue  # a part that its pose does not show
        picture = pages[page].setdefault((grid.shape, grid.tobytes()), Picture(grid))
        shown.append((frame, page, picture, left, top))

    for page, pictures in pages.items():
        pack(page, pictures.values())

    rows = []
    for frame, page, picture, left, top in shown:
        pivot = [number(frame.pivot[0] - left), number(frame.pivot[1] - top)]
        row = [list(pages).index(page), picture.x, picture.y, picture.width, picture.height, *pivot,
               *(frame.border or ())]
        rows.append(f"{json.dumps(frame.name)}: {json.dumps(row)}")
    header = ",\n  ".join(json.dumps({"file": page + ".png", "size": PAGE_SIZE, "height": height_of(page, pictures)})
                          for page, pictures in pages.items())
    listing = f'{{"pages": [\n  {header}],\n"sprites": {{\n' + ",\n".join(rows) + "}}\n"

    os.makedirs(OUTPUT, exist_ok=True)
    for page, pictures in pages.items():
        write(page + ".png", lambda path, pictures=pictures: paint(pictures.values()).save(path, "PNG", optimize=True))
    write("sprites.json", lambda path: open(path, "w").write(listing))


def number(value):
    return int(value) if value == int(value) else float(value)


def pack(page, pictures):
    """Gives every picture its place: on shelves as wide as the page, the tallest pictures first."""
    shelves = []  # [end of the last picture, top, height]
    bottom, limit = WHITE_CORNER, PAGE_SIZE - FREE_ROWS.get(page, 0)
    for picture in sorted(pictures, key=lambda p: (-p.height, -p.width, p.pixels.tobytes())):
        width, height = picture.width + 2 * GUTTER, picture.height + 2 * GUTTER
        shelf = next((s for s in shelves if s[0] + width <= PAGE_SIZE and height <= s[2]), None)
        if shelf is None:
            if bottom + height > limit:
                sys.exit(f"{page}.png is full: {len(pictures)} pictures need more than {PAGE_SIZE} x {limit} pixels")
            shelf = [0, bottom, height]
            bottom += height
            shelves.append(shelf)
        picture.x, picture.y = shelf[0] + GUTTER, shelf[1] + GUTTER
        shelf[0] += width
    print(f"{page}.png: {len(pictures)} pictures, {bottom} of {limit} rows used")


def used_rows(pictures):
    return max(picture.y + picture.height + GUTTER for picture in pictures)


def height_of(page, pictures):
    """Of the texture: what its pictures need and what must stay free. Whatever is above that costs memory for nothing."""
    needed = used_rows(pictures.values()) + FREE_ROWS.get(page, 0)
    return min(PAGE_SIZE, -(-needed // HEIGHT_STEP) * HEIGHT_STEP)


def paint(pictures):
    """The page as a picture with a palette: the colour after the last one is white, the next one empty."""
    white, empty = len(pixels.RGB), len(pixels.RGB) + 1
    page = np.full((used_rows(pictures), PAGE_SIZE), empty, np.uint8)
    page[:WHITE_CORNER - 1, :WHITE_CORNER - 1] = white
    for picture in pictures:
        padded = np.pad(picture.pixels, GUTTER, mode="edge")
        x, y = picture.x - GUTTER, picture.y - GUTTER
        page[y:y + padded.shape[0], x:x + padded.shape[1]] = np.where(padded < 0, empty, padded)
    image = Image.fromarray(page, "P")
    image.putpalette(pixels.RGB.tobytes() + b"\xff\xff\xff" + b"\0\0\0")
    image.info["transparency"] = bytes([255] * empty + [0])
    return image


def write(name, save):
    """Whoever reads the file meanwhile sees the old one or the new one, never half of it."""
    path = os.path.join(OUTPUT, name)
    save(path + ".new")
    os.replace(path + ".new", path)


if __name__ == "__main__":
    main()
