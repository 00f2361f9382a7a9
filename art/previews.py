"""The pictures of the maps on the cards of the map list."""
from decorations import standing_stone, tent, willow
from ground import GROUNDS, ground_tile
from houses import hall
from nature import pine, rock, round_tree
from paths import path_piece, pond
from pixels import Frame, Sprite

WIDTH, HEIGHT = 200, 112


def frames():
    yield Frame("preview/meadow",
                view("meadow/spring", path=[("es", 70, 74), ("ew", 134, 74), ("ew", 198, 74)], things=[
        (pond(64, 44, seed=5), 36, 94), (pine("leaf", 5), 66, 50), (round_tree("leaf", 9), 22, 56), (hall(), 122, 82),
        (round_tree("leaf", 1), 190, 60), (rock(seed=3, cover="leaf"), 176, 104)]))
    yield Frame("preview/highland",
                view("highland/autumn", path=[("ne", 60, 40), ("ew", 124, 40), ("ew", 188, 40)], things=[
        (pine("leaf", 5), 20, 62), (round_tree("autumn", 8), 58, 54), (standing_stone(), 104, 58), (tent(), 154, 60),
        (rock("plum", seed=8, ore="rust", spikes=.12), 40, 102), (rock(seed=10), 168, 106)]))
    yield Frame("preview/lakeside",
                view("meadow/summer", path=[("ew", -6, 72), ("ew", 58, 72), ("ew", 122, 72), ("ew", 186, 72)], things=[
        (pond(104, 54, seed=5), 94, 72), (willow("leaf"), 22, 72), (tent(), 172, 74)]))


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
