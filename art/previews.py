"""The pictures of the maps on the cards of the map list."""
from decorations import standing_stone, tent
from ground import GROUNDS, ground_tile
from houses import hall
from mounts import CLIPS, parts
from nature import pine, rock, round_tree
from paths import path_piece, pond
from pixels import Frame, Sprite
from wild import willow

WIDTH, HEIGHT = 200, 112


def frames():
    yield Frame("preview/meadow",
                view("meadow/spring", path=[("es", 70, 74), ("ew", 134, 74), ("ew", 198, 74)], things=[
        (pond(64, 44, seed=5), 36, 94), (pine("leaf", 5), 66, 50), (round_tree("leaf", 9), 22, 56), (hall(Sprite), 122, 82),
        (round_tree("leaf", 1), 190, 60), (rock(seed=3, cover="leaf"), 176, 104)]))
    yield Frame("preview/highland",
                view("highland/autumn", path=[("ne", 60, 40), ("ew", 124, 40), ("ew", 188, 40)], things=[
        (pine("leaf", 5), 20, 62), (round_tree("autumn", 8), 58, 54), (standing_stone(), 104, 58), (tent(), 154, 60),
        (rock("plum", seed=8, ore="rust", spikes=.12), 40, 102), (rock(seed=10), 168, 106)]))
    yield Frame("preview/lakeside",
                view("meadow/summer", path=[("ew", -6, 72), ("ew", 58, 72), ("ew", 122, 72), ("ew", 186, 72)], things=[
        (pond(104, 54, seed=5), 94, 72), (willow("leaf"), 22, 72), (tent(), 172, 74)]))
    yield Frame("preview/arena", arena())


def arena():
    """Two mounts in a pit, before its wall."""
    sprite = Sprite(WIDTH, HEIGHT)
    sprite.fill(sprite.rect(0, 0, WIDTH, HEIGHT), "earth3")
    for x, y, width in ((20, 66, 24), (88, 58, 18), (150, 70, 28), (60, 98, 30), (128, 104, 20)):
        sprite.fill(sprite.rect(x, y, width, 1), "earth2")
    for row in range(3):
        for column in range(-1, 9):
            sprite.shade(sprite.rect(column * 26 + row % 2 * 13, row * 15 - 5, 25, 14), "stone", line="stone1")
    sprite.fill(sprite.rect(0, 40, WIDTH, 5), "earth1")
    for kind, x, clip, flip in (("tiger_0", 50, "attack", False), ("wolf_0", 152, "idle", True)):
        for part in parts(kind, CLIPS[clip][1]).values():
            sprite.paste(part, x - 64, 4, flip=flip)
    return sprite


def view(ground, path, things):
    """A look at a place: things stand with the middle of their foot at (x, y)."""
    sprite = Sprite(WIDTH, HEIGHT)
    for variant, x in ((2, -28), (4, 100)):
        sprite.paste(ground_tile(variant, **GROUNDS[ground]), x, -8)
    for sides, x, y in path:
        sprite.paste(path_piece(sides), x, y)
    for thing, x, y in things:
        sprite.paste(thing, x - thing.width / 2, y - thing.height + 4)
    return sprite
