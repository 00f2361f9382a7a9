"""The clan's herb garden: beds and what grows in them, the fence round it all, and who else lives there.

What sways, droops or beats its wings has a picture for each moment. Plants stand with their foot on the pivot.
"""
import math

from icon_goods import TIERS
from pixels import Frame, Sprite, colour, drawn, ramp

SWAY = (-1, 0, 1)


def frames():
    yield Frame("garden/soil", bed("wood2", "wood1", "wood3"))
    yield Frame("garden/soil_wet", bed("wood1", "wood0", "wood2"))
    for name, pictures in plants():
        for number, picture in enumerate(pictures):
            yield Frame(f"garden/{name}/{number}", picture, (PLANT_WIDTH / 2, PLANT_FOOT))
    yield Frame("garden/drop", drop())
    for name, pictures in (("sparkle", sparkles()), *critters()):
        for number, picture in enumerate(pictures):
            yield Frame(f"garden/{name}/{number}", picture)
    for name, picture in (("care", watering_can()), ("harvest", basket()), ("remove", spade())):
        yield Frame(f"garden/action/{name}", picture)
    yield Frame("garden/arrow_tier", arrow("gold1", "gold2", "gold3"))
    yield Frame("garden/arrow_yield", arrow("epic1", "epic2", "paper"))
    yield Frame("garden/fence", fence())
    for draw in (bird_red, bird_blue, frog, hedgehog, snail, gnome, wheelbarrow, birdbath, birdhouse):
        picture = draw()
        yield Frame("garden/" + draw.__name__, picture, (picture.width / 2, picture.height - 1))


# ---- a plot

def bed(soil, furrow, clod):
    """Raised earth, its front edge in the shade, with four furrows."""
    sprite = Sprite(36, 30)
    sprite.fill(sprite.ball(18, 16, 16.6, 13, power=5), "wood0")
    sprite.fill(sprite.ball(18, 14, 16.6, 12.4, power=5), soil)
    top = sprite.pixels == colour(soil)
    for y in (6, 12, 18, 24):
        for x in range(3, 33):
            wave = (0, 0, 1, 1, 0, 0, -1, 0)[(x + y) % 8]
            if top[y + wave, x]:
                sprite.dot(x, y + wave, furrow)
                if (x * 7 + y) % 5 == 0 and top[y + wave - 2, x]:
                    sprite.dot(x, y + wave - 2, clod, 2)
    return sprite.outline("wood0")


PLANT_WIDTH, PLANT_FOOT = 30, 33


def plants():
    """Name and pictures: leaning left, upright, leaning right."""
    yield "sprout", [plant(10, leaves=2, lean=lean) for lean in SWAY]
    yield "thirsty", [plant(10, leaves=2, lean=lean, tones=DRY, droop=1.15) for lean in (.4, 1)]
    yield "young", [plant(18, leaves=4, lean=lean) for lean in SWAY]
    for tier, tone in enumerate(TIERS):
        yield f"ripe_{tier}", [plant(22, leaves=4, lean=lean, flower=tone) for lean in SWAY]
    yield "withered", [plant(15, leaves=4, lean=lean, tones=DEAD, droop=1.3, width=1.7) for lean in (2.2, 2.8)]


DRY = ["leaf0", "dry1", "dry1", "dry2", "dry3", "dry3"]
DEAD = ["wood0", "wood1", "wood2", "wood3", "wood4", "wood4"]


def plant(height, leaves, lean=0, tones="leaf", droop=0, width=2.5, flower=None):
    """A herb of pairs of leaves on a stem that bends towards `lean`; the flower says its tier."""
    sprite, tones = Sprite(PLANT_WIDTH, PLANT_FOOT + 2), ramp(tones)
    middle = PLANT_WIDTH / 2

    def stem_at(share):
        return middle + lean * 2.2 * share * share, PLANT_FOOT - height * share

    sprite.fill(sprite.path([stem_at(k / 4) for k in range(5)], 1.1), tones[2])
    for leaf in range(leaves):
        side = -1 if leaf % 2 == 0 else 1
        share = .25 + .7 * (leaf // 2) / max(1, (leaves + 1) // 2 - .4) if leaves > 2 else .85
        x, y = stem_at(share)
        length = 4.6 + height * .06 - share * 1.6
        turn = side * (-.55 + droop * .95)
        centre = x + side * math.cos(turn) * length * .95, y + side * math.sin(turn) * length * .95
        sprite.piece(lambda layer, c=centre, t=turn, n=length: layer.shade(layer.ball(*c, n, width, t), tones, cuts=(-.3, .1, .62, 2), low=2),
                     line=tones[1])
    if flower:
        bloom(sprite, *stem_at(1.08), ramp(flower), "gold2" if flower != "gold" else "gold0")
    return sprite.outline(tones[0])


def bloom(sprite, x, y, petals, middle):
    def draw(layer):
        for turn in range(5):
            angle = turn * math.tau / 5 - math.pi / 2
            px, py = x + 3.5 * math.cos(angle), y + 3.3 * math.sin(angle)
            layer.fill(layer.ball(px, py, 2.5), petals[3] if px < x + 1 else petals[2])
        layer.fill(layer.ball(x, y, 1.7), middle)
    sprite.piece(draw, line=petals[0], tidy=False)


# ---- over a plot: it is thirsty, it is ripe, it could earn something now

def drop():
    return drawn(["...b...", "...b...", "..bBb..", "..bBb..", ".bBBbb.", ".bBbbb.", ".bbbbd.", "..ddd.."],
                 {"b": "water2", "B": "water3", "d": "water1"}, "ink")


def sparkles():
    gold = {"y": "gold2", "Y": "gold3", "w": "paper"}
    return [drawn(rows, gold, "ink") for rows in (
        [".......", "...y...", "...Y...", ".yYwYy.", "...Y...", "...y...", "......."],
        ["...y...", "...Y...", "..yYy..", "yYYwYYy", "..yYy..", "...Y...", "...y..."])]


ARROW = ["...ooo...", "...ooo...", "...ooo...", "...ooo...", "ooooooooo", ".ooooooo.", "..ooooo..", "...ooo...", "....o...."]


def arrow(shade, face, light):
    sprite = drawn(ARROW, {"o": face})
    sprite.dot(4, 1, light, 1, 5).dot(1, 5, light, 3).dot(6, 2, shade, 1, 4)
    return sprite.outline("ink")


# ---- what can be done with a plant

def watering_can():
    sprite = Sprite(24, 22)
    sprite.piece(lambda s: s.fill(s.ball(14, 8, 6, 6.4), "water1").fill(s.ball(14, 8.4, 4, 4.6), "ink"), tidy=False)
    sprite.pixels[sprite.pixels == colour("ink")] = -1

    def body(layer):
        layer.shade(layer.rect(8, 9, 12, 10, (-.2, -.3, 1)), "water", low=2).dot(8, 9, "water3", 12, 1)
        layer.dot(17, 10, "water1", 3, 9).dot(9, 11, "water3", 1, 6)

    def spout(layer):
        layer.fill(layer.limb(9, 16, 1.8, 3, 8, 1.2), "water2").fill(layer.polygon([(0, 8), (5, 4), (6.4, 6), (1.6, 10)]), "water3")
    sprite.piece(spout)
    sprite.piece(body)
    return sprite.outline()


def basket():
    """Woven, full of herbs."""
    sprite = Sprite(24, 22)

    def herbs(layer):
        for x, y, turn in ((6, 8, .7), (10, 5.4, 1.2), (14, 5.4, 1.9), (18, 8, 2.4)):
            layer.shade(layer.ball(x, y, 4.6, 2.3, turn), "leaf", line="leaf1", low=2)
        layer.dot(11, 4, "gold2", 2, 2)

    def weave(layer):
        wall = layer.polygon([(2, 10), (22, 10), (19, 20), (5, 20)])
        layer.fill(wall, "wood3")
        for row, y in enumerate(range(12, 20, 2)):
            for x in range(3 + row % 2 * 2, 22, 4):
                if wall.mask[y, x]:
                    layer.dot(x, y, "wood2", 2)
        layer.dot(2, 10, "wood4", 20, 2)
    sprite.piece(herbs)
    sprite.piece(weave, tidy=False)
    return sprite.outline()


def spade():
    sprite = Sprite(24, 22)

    def handle(layer):
        layer.fill(layer.limb(18, 5, 1.3, 10, 13, 1.3), "wood3").fill(layer.limb(15.5, 2.6, 1.2, 20.5, 7.4, 1.2), "wood4")

    def blade(layer):
        layer.fill(layer.polygon([(7.4, 9.6), (13.4, 15.6), (8.6, 20), (3, 20), (3, 14.4)]), "stone3")
        layer.fill(layer.polygon([(7.4, 9.6), (10.4, 12.6), (4, 19), (3, 19), (3, 14.4)]), "stone4")
    sprite.piece(handle)
    sprite.piece(blade)
    return sprite.outline()


# ---- who flies about, facing left

WINGS_OPEN = ["bb...bb", "bBb.bBb", "bBBkBBb", ".bbkbb.", ".bBkBb.", "..b.b.."]
WINGS_HALF = [".bb.bb.", ".bBkBb.", ".bBkBb.", "..bkb..", "..bkb..", "......."]
WINGS_SHUT = ["...b...", "...Bb..", "...kb..", "...kb..", "...k...", "......."]


def critters():
    for number, (wing, light) in enumerate((("red2", "gold3"), ("blue2", "water3"), ("gold2", "paper"), ("epic2", "paper"))):
        key = {"b": wing, "B": light, "k": "ink"}
        yield f"butterfly_{number}", [drawn(rows, key) for rows in (WINGS_OPEN, WINGS_HALF, WINGS_SHUT)]
    key = {"w": "water3", "W": "stone4", "b": "water1", "h": "water0", "t": "water2"}
    yield "dragonfly", [
        drawn(["....w..w.....", "....ww.ww....", ".....ww.w....", "hhbbbbtbtbtbt", ".....WW.W....", "....WW.WW....", "....W..W....."], key),
        drawn([".............", "...www.ww....", "....www.ww...", "hhbbbbtbtbtbt", "....WWW.WW...", "...WWW.WW....", "............."], key)]
    key = {"w": "stone4", "y": "gold2", "k": "ink"}
    yield "bee", [drawn(["...ww.", "..www.", ".ykyky", "kykyky", ".ykyk."], key), drawn(["......", "..wwww", ".ykyky", "kykyky", ".ykyk."], key)]
    key = {"r": "red1", "R": "red2", "k": "ink"}
    yield "ladybug", [drawn(["..Rrr.", ".RrkrR", "kkrrrk", "k.k.k."], key), drawn(["..Rrr.", ".RrkrR", "kkrrrk", ".k.k.k"], key)]


# ---- what stands round the beds

def fence():
    """Twelve pixels of a picket fence; any number stand side by side."""
    sprite = Sprite(12, 22)
    for y in (8, 15):
        sprite.dot(0, y - 1, "wood0", 12, 5).dot(0, y, "wood2", 12, 3).dot(0, y, "wood3", 12)
    sprite.fill(sprite.polygon([(2, 4), (6, 0), (10, 4), (10, 22), (2, 22)]), "wood0")
    sprite.fill(sprite.polygon([(3, 4.6), (6, 1.4), (9, 4.6), (9, 21), (3, 21)]), "wood3")
    sprite.dot(3, 5, "wood4", 2, 16).dot(8, 5, "wood2", 1, 16)
    return sprite.dot(6, 9, "wood1").dot(6, 16, "wood1")


BIRD = ["....ccc.....", "...ccccc....", "..ckcccc....", "oo.bbcccc...", "..bbbccccc..", "..bbbcCCCcc.", "...bbbcCCCcC", "....bbbcccCC", ".....k.k...."]


def bird_red():
    return drawn(BIRD, {"c": "red2", "C": "red1", "b": "skin3", "k": "ink", "o": "gold2"}, "ink")


def bird_blue():
    return drawn(BIRD, {"c": "blue2", "C": "blue1", "b": "stone4", "k": "ink", "o": "gold2"}, "ink")


def frog():
    return drawn([".gg....gg...", "gwkg..gwkg..", "gGGGGGGGGg..", "gGGGGGGGGgg.", "gkGGGGGGkggg", ".gkkkkkkggGg", "..bbbbbbgGGg", ".gbbbbbbggg.", "ggg.gg.gggg."],
                 {"g": "leaf3", "G": "heal", "w": "paper", "k": "leaf0", "b": "blade"}, "ink")


def hedgehog():
    return drawn([".....s.s.s.s....", "....sSsSsSsSs...", "...sSsSsSsSsSs..", "..fSsSsSsSsSsSs.", ".fffSsSsSsSsSss.", "ffkffSsSsSsSsSss", "kfffffsSsSsSsss.", ".ffffffffffff...", "...f.f...f.f...."],
                 {"s": "wood1", "S": "wood3", "f": "earth3", "k": "ink"}, "ink")


def snail():
    return drawn(["k..k..........", ".k.k..rrrr....", ".b.b.rRRRrr...", ".bbb.rRrrRrr..", ".bbbbrRrRRrr..", "..bbbrrRRRrr..", "..bbbbrrrrr...", "...bbbbbbbbbb."],
                 {"b": "earth3", "r": "gold1", "R": "gold3", "k": "earth1"}, "ink")


def gnome():
    sprite = Sprite(20, 32)

    def boots(s):
        s.fill(s.rect(5, 27, 4, 4), "wood1").fill(s.rect(11, 27, 4, 4), "wood1")

    def coat(s):
        s.shade(s.ball(10, 23, 6.6, 6.4, power=3), "blue", low=2).dot(4, 24, "wood1", 12, 2).dot(9, 24, "gold2", 2, 2)

    def beard(s):
        s.fill(s.ball(10, 15, 5.2, 4), "skin3").fill(s.polygon([(4.6, 15), (15.4, 15), (13, 21), (10, 24), (7, 21)]), "stone4")
        s.dot(9, 15, "skin1", 3, 2).dot(7, 13, "ink", 1, 2).dot(13, 13, "ink", 1, 2)

    def hat(s):
        s.fill(s.polygon([(3.6, 12.4), (11, 0.6), (16.4, 12.4)]), "red1").fill(s.polygon([(3.6, 12.4), (11, 0.6), (10.4, 12.4)]), "red2")
        s.dot(4, 11, "red1", 12, 1)
    for part in (boots, coat, beard, hat):
        sprite.piece(part, tidy=False)
    return sprite.outline()


def wheelbarrow():
    sprite = Sprite(42, 26)

    def load(s):
        s.shade(s.ball(20, 9, 10, 6), "sand", low=1)
        for x, y in ((14, 5), (20, 3), (26, 6)):
            s.fill(s.ball(x, y, 2.4), "leaf3").dot(x - 1, y - 2, "grass2", 2, 1)

    def shafts(s):
        s.fill(s.limb(28, 13, 1.1, 40, 10, 1.1), "wood2").fill(s.rect(28, 16, 2, 8), "wood2")

    def tub(s):
        s.fill(s.polygon([(7, 8), (33, 8), (29, 18), (13, 18)]), "wood3").dot(7, 8, "wood4", 26, 2)
        s.line(10, 13, 30, 13, "wood2").fill(s.polygon([(29, 10), (33, 10), (29, 18), (27, 18)]), "wood2")

    def wheel(s):
        s.fill(s.ball(9, 19, 5.4), "stone1").fill(s.ball(9, 19, 3.4), "stone3").fill(s.ball(9, 19, 1.4), "stone0")
    for part in (load, shafts, tub, wheel):
        sprite.piece(part, tidy=False)
    return sprite.outline()


def birdbath():
    sprite = Sprite(28, 28)

    def foot(s):
        s.shade(s.limb(14, 11, 3, 14, 22, 2.4), "stone").shade(s.ball(14, 24.4, 7, 2.4), "stone")

    def bowl(s):
        s.shade(s.ball(14, 8, 12, 6).cut(s.Y > 7), "stone").fill(s.ball(14, 7.4, 12, 3.6), "stone4")
        s.fill(s.ball(14, 7.6, 9.8, 2.4), "water2").dot(9, 7, "water3", 5, 1)
    sprite.piece(foot)
    sprite.piece(bowl)
    return sprite.outline()


def birdhouse():
    sprite = Sprite(26, 50)

    def pole(s):
        s.fill(s.rect(11, 22, 4, 27), "wood2").dot(11, 22, "wood3", 1, 27)

    def house(s):
        s.fill(s.polygon([(13, 4), (21, 12), (21, 26), (5, 26), (5, 12)]), "earth3").dot(17, 11, "earth2", 4, 15)
        s.fill(s.ball(13, 17.5, 3), "ink").dot(12, 23, "wood1", 3, 1)

    def roof(s):
        s.fill(s.polygon([(1, 13), (13, 1), (25, 13), (22, 15.6), (13, 6.6), (4, 15.6)]), "red1")
        s.fill(s.polygon([(1, 13), (13, 1), (13, 6.6), (4, 15.6)]), "red2")
    for part in (pole, house, roof):
        sprite.piece(part, tidy=False)
    return sprite.outline()
