"""Icons of what is gathered, cooked, brewed, spent and opened."""
from icon_gear import SOFT, icon
from pixels import ramp

TIERS = ["white", "blue", "epic", "gold", "red"]      # the colours of five tiers, everywhere


def goods():
    """(item type, tier, picture)."""
    for draw in (wood, iron, material, rope, pumpkin, crystal):
        yield draw.__name__, 0, draw()
    for draw in (stone, rune, herb, seed, soup, egg, potion):
        for tier, tone in enumerate(TIERS):
            yield draw.__name__, tier, draw(tone, tier)
    for tier, draw in enumerate((drumstick, chilli, banana, fish, bread, carrot, strawberry, pineapple, cheese,
                                 mushroom, corn, acorn)):
        yield "food", tier, draw()


# ---- gathered

def log(x, y, length=9):
    def draw(sprite):
        sprite.shade(sprite.limb(x, y, 3.6, x + length, y - 2.6, 3.6), "wood", cuts=(-.2, .35, .85, 2), high=3)
        sprite.line(x + 5, y - 1, x + length - 2, y - 2.4, "wood2")
        for size, tone in ((3.2, "wood4"), (1.9, "wood3"), (.8, "wood2")):
            sprite.fill(sprite.ball(x, y, size, size * 1.15), tone)
    return draw


def wood():
    return icon(log(8.6, 8.6, 8), log(5, 16.4), log(12.4, 18.4, 7))


def ingot(x, y, tones):
    def draw(sprite):
        sprite.fill(sprite.polygon([(x, y + 7), (x + 2.5, y + 2), (x + 12, y + 2), (x + 14, y + 7)]), tones[2])
        sprite.fill(sprite.polygon([(x + 2, y + 2.6), (x + 4, y - 1), (x + 11, y - 1), (x + 12.6, y + 2.6)]), tones[4])
        sprite.fill(sprite.polygon([(x + 11, y + 2.6), (x + 12.6, y + 2.6), (x + 14, y + 7), (x + 11.5, y + 7)]), tones[1])
        sprite.dot(x + 3, y + 4, tones[3], 6, 1)
    return draw


def iron():
    return icon(*[ingot(x, y, ramp("steel")) for x, y in ((5, 5.5), (2, 13), (9, 14.5))])


def facets(sprite, shape, tones, top, middle):
    """A lump of three faces that meet at `middle`: lit above, grey in front, dark at the right."""
    sprite.fill(shape, tones[2])
    sprite.fill(sprite.polygon([(0, 0), (top, 0), middle, (0, middle[1] + 3)]).mask & shape.mask, tones[3])
    sprite.fill(sprite.polygon([(top - 4, 0), (24, 0), (24, middle[1] - 4), middle]).mask & shape.mask, tones[4])
    sprite.fill(sprite.polygon([middle, (24, middle[1] - 4), (24, 24), (middle[0] + 2, 24)]).mask & shape.mask, tones[1])


def material():
    tones = ramp("stone")

    def big(sprite):
        facets(sprite, sprite.polygon([(4, 10), (8, 4), (15, 2.6), (20, 7), (21, 14), (17, 20), (8, 20), (4, 16)]),
               tones, 9, (13, 11))

    def small(sprite):
        facets(sprite, sprite.polygon([(2, 17), (5, 13), (9, 14), (11, 18), (9, 22), (4, 22)]), tones, 3, (7, 17))
    return icon(big, small)


def crystal():
    def shard(x, y, width, height, lean):
        def draw(sprite):
            tip = (x + lean, y - height)
            left, right = (x - width, y - height * .6 + lean), (x + width, y - height * .6 + lean)
            sprite.fill(sprite.polygon([tip, right, (x + width, y), (x - width, y), left]), "water2")
            sprite.fill(sprite.polygon([tip, left, (x - width, y), (x - .5, y), (x - .5, y - height * .6)]), "water3")
            sprite.fill(sprite.polygon([(x + width * .4, y - height * .6), right, (x + width, y), (x + width * .4, y)]), "water1")
        return draw
    return icon(shard(6.5, 20, 3, 11, -1), shard(17.5, 20, 3, 13, 1), shard(12, 21.5, 3.8, 19, 0))


def rope():
    def coil(sprite):
        sprite.fill(sprite.ball(12, 13, 9, 7.6), "earth2")
        for k in range(-9, 10, 3):
            sprite.line(12 + k, 5, 16 + k, 21, "earth1", sprite.pixels >= 0)
        lit = (sprite.pixels == ramp("earth")[3]) & (sprite.X + sprite.Y < 17)
        sprite.fill(lit, "earth3")

    def hole(sprite):
        sprite.fill(sprite.ball(12, 13, 3.6, 2.8), "night")

    def end(sprite):
        sprite.shade(sprite.path([(18, 16), (20, 20), (17, 21.5)], 1.6), "earth", cuts=SOFT, low=2)
    return icon(coil, hole, end)


def pumpkin():
    def rib(x, width, dimmer):
        return lambda sprite: sprite.shade(sprite.ball(x, 14.5, width, 7, power=2.3), "autumn", cuts=(-.35, .1, .8, 2),
                                           low=2, add=-dimmer)

    def stalk(sprite):
        sprite.fill(sprite.path([(12, 8), (12, 5), (15, 3)], [1.8, 1.3, 1.1]), "leaf2").dot(11, 5, "leaf3", 1, 3)

    pumpkin_icon = icon(rib(5.6, 4, 0), rib(18.4, 4, .3), rib(12, 5.2, 0), stalk)
    return pumpkin_icon.recoloured(["red1"], ["gold0"])


# ---- with five tiers

def stone(tone, tier):
    """A cut stone that strengthens gear; each tier has a bigger heart."""
    tones = ramp(tone)

    def draw(sprite):
        sprite.fill(sprite.polygon([(8, 2.5), (16, 2.5), (21.5, 8), (21.5, 16), (16, 21.5), (8, 21.5), (2.5, 16), (2.5, 8)]),
                    tones[2])
        sprite.fill(sprite.polygon([(8, 2.5), (16, 2.5), (12, 12), (2.5, 16), (2.5, 8)]), tones[3])
        sprite.fill(sprite.polygon([(21.5, 10), (21.5, 16), (16, 21.5), (9, 21.5), (12, 12)]), tones[1])
        size = 4 + .5 * tier
        heart = sprite.polygon([(12 - size, 12), (12, 12 - size), (12 + size, 12), (12, 12 + size)])
        sprite.fill(heart, tones[3]).fill(heart.mask & (sprite.X + sprite.Y < 24), tones[4])
        sprite.dot(6, 6, "paper", 3, 1).dot(6, 6, "paper", 1, 3)
    return icon(draw)


def rune(tone, tier):
    tones = ramp("steel" if tone == "white" else tone)

    def draw(sprite):
        slab = sprite.polygon([(7, 3), (16, 2.4), (20.5, 8), (19, 18), (13, 22), (6, 20), (3.5, 11)])
        sprite.fill(slab, "stone2").fill(slab.mask & (sprite.X < 9) & (sprite.Y < 14), "stone3")
        sprite.fill(slab.mask & (sprite.X + sprite.Y > 29), "stone1")
        sign = sprite.polygon([(12, 5.5), (17, 12), (12, 18.5), (7, 12)]).mask
        hole = sprite.polygon([(12, 9), (14.4, 12), (12, 15), (9.6, 12)])
        sprite.fill(sprite.polygon([(12, 4), (18.2, 12), (12, 20), (5.8, 12)]).mask & slab.mask, "stone0")
        sprite.fill(sign, tones[3]).fill(sign & (sprite.X + sprite.Y < 22), tones[4])
        sprite.fill(hole, "stone0").dot(11, 11, tones[4], 2, 2)
    return icon(draw)


def herb(tone, tier):
    """The flower says the tier."""
    petals = ramp(tone)

    def leaf(x, y, length, width, turn):
        return lambda sprite: sprite.shade(sprite.ball(x, y, length, width, turn), "leaf", cuts=(-.2, .2, .7, 2), low=2)

    def stem(sprite):
        sprite.fill(sprite.path([(12, 21.5), (12, 14), (12, 8)], 1.2), "leaf2")

    def flower(sprite):
        for x, y in ((12, 3.8), (16, 6.6), (14.6, 10.8), (9.4, 10.8), (8, 6.6)):
            sprite.fill(sprite.ball(x, y, 2.7), petals[3] if x < 14 else petals[2])
        sprite.fill(sprite.ball(12, 7.6, 1.9), "gold2" if tone != "gold" else "gold0")
    return icon(stem, leaf(7, 17, 5, 2.7, .5), leaf(17, 17.4, 5, 2.7, -.5), flower)


def seed(tone, tier):
    tones = ramp(tone)

    def bag(sprite):
        sprite.shade(sprite.ball(12, 15, 8.4, 7.4, power=2.4), "sand", cuts=(-.4, 0, .7, 2), low=2)
        sprite.fill(sprite.ball(12, 15.5, 3.2, 3.9), tones[1]).fill(sprite.ball(12, 15.5, 2.2, 2.9), tones[3])
        sprite.dot(11, 13, tones[4], 1, 2)

    def neck(sprite):
        frill = sprite.polygon([(8, 3), (12, 4.4), (16, 3), (14.6, 8), (9.4, 8)], (-.2, -.3, 1))
        sprite.shade(frill, "sand", cuts=(-1, 0, .9, 2), low=2).fill(sprite.rect(8.6, 7, 7, 2), tones[2])
    return icon(bag, neck)


def broth(tone):
    return {"white": "paper", "blue": "water2", "epic": "epic2", "gold": "gold2", "red": "red2"}[tone]


def soup(tone, tier):
    edge = {"white": "earth3", "blue": "water1", "epic": "epic1", "gold": "gold1", "red": "red1"}[tone]

    def bowl(sprite):
        body = sprite.ball(12, 12, 9.6, 9).cut(sprite.Y > 11.5)
        sprite.shade(body, "wood", cuts=(-.5, -.1, .4, 2)).fill(body.mask & (sprite.Y > 19.4), "wood1")

    def top(sprite):
        sprite.fill(sprite.ball(12, 11, 10, 3.6), "wood4").fill(sprite.ball(12, 11.2, 8.2, 2.5), edge)
        sprite.fill(sprite.ball(12, 11.7, 7.4, 1.8), broth(tone))
        sprite.dot(7, 10, "leaf3", 3, 2).dot(13, 11, "red3" if tone != "red" else "gold2", 3, 1).dot(15, 10, "leaf2", 2, 1)

    def steam(sprite):
        for x, y in ((8, 5), (14, 4)):
            sprite.dot(x, y, "stone4", 1, 2).dot(x + 1, y - 2, "stone4", 1, 2)
    return icon(bowl, top, steam)


def egg(tone, tier):
    spots = ramp("leaf" if tone == "white" else tone)

    def draw(sprite):
        shell = sprite.ball(12, 13, 7.6, 9.2, power=2.1)
        sprite.shade(shell, "white", cuts=(-.5, 0, .7, 2))
        for x, y, size in ((9, 9, 2), (15, 13, 2.4), (9, 17, 1.9), (14, 6.4, 1.3)):
            sprite.fill(sprite.ball(x, y, size, size * .9).mask & shell.mask, spots[3 if x < 14 else 2])
    return icon(draw)


def potion(tone, tier):
    drink = ramp(["red", "blue", "epic", "gold", "leaf"][tier])

    def flask(sprite):
        sprite.fill(sprite.rect(9.6, 4, 4.8, 6), "water3").fill(sprite.ball(12, 14.6, 7.4, 7), "water3")
        inside = sprite.ball(12, 14.8, 6, 5.7).mask & (sprite.Y > 12)
        sprite.fill(inside, drink[2]).fill(inside & (sprite.Y < 13.2), drink[3])
        sprite.fill(inside & (sprite.X > 14) & (sprite.Y > 14), drink[1])
        sprite.dot(8, 12, "stone4", 1, 4).dot(9, 11, "stone4").dot(10, 16, drink[4]).dot(13, 15, drink[3])

    def cork(sprite):
        sprite.fill(sprite.rect(9, 2, 6, 3.4), "wood3").dot(9, 2, "wood4", 3, 1)
    return icon(flask, cork)


# ---- food: one kind for each stat that it feeds

def drumstick():
    def bone(sprite):
        sprite.fill(sprite.limb(15, 15, 1.6, 20, 20, 1.6), "paper")
        sprite.fill(sprite.ball(20.8, 18.6, 1.9), "paper").fill(sprite.ball(18.6, 20.8, 1.9), "paper")

    def meat(sprite):
        sprite.shade(sprite.ball(10, 10, 8.6, 6.6, .75), "rust", cuts=(-.2, .3, .85, 2)).dot(6, 6, "paper", 2, 1)
    return icon(bone, meat)


def chilli():
    def pod(sprite):
        sprite.shade(sprite.path([(17, 8), (14, 14), (9, 18), (3.6, 19.6)], [3.6, 3.5, 2.6, .9]), "red", cuts=(-.2, .35, .8, 2))
        sprite.line(14, 8, 12, 12, "red3")

    def stalk(sprite):
        sprite.fill(sprite.ball(17.6, 5.8, 3.4, 2), "leaf3").fill(sprite.limb(18, 5, 1.1, 20.5, 2.6, 1), "leaf2")
    return icon(pod, stalk)


def banana():
    def fruit(points, dimmer):
        def draw(sprite):
            sprite.shade(sprite.path(points, [1.8, 3.1, 3.2, 2.2, 1]), "gold", cuts=(-.1, .15, .8, 2), low=2, add=-dimmer)
            sprite.fill(sprite.ball(*points[-1], 1.2), "wood1")
        return draw

    def stalk(sprite):
        sprite.fill(sprite.limb(17, 5.4, 1.4, 18.5, 2.6, 1.2), "wood2")
    return icon(fruit([(17, 5), (18.5, 10), (17, 15.5), (12.5, 19.6), (8, 21)], .25),
                fruit([(16.5, 5), (15, 10), (11.5, 13.8), (7, 15.6), (2.8, 15.4)], 0), stalk)


def fish():
    def tail(sprite):
        sprite.fill(sprite.polygon([(15, 12), (21.5, 6), (20.5, 12), (21.5, 18)]), "water1").line(17, 11, 20, 8, "water2")

    def fin(sprite):
        sprite.fill(sprite.polygon([(7, 8), (12, 3.4), (15, 9)]), "water1")

    def body(sprite):
        shape = sprite.ball(10, 12.4, 8, 5.4)
        sprite.shade(shape, "water", cuts=(-.25, .15, .75, 2)).fill(shape.mask & (sprite.Y > 15), "stone4")
        sprite.line(8, 9, 8, 15, "water1").dot(5, 10, "ink", 2, 2).dot(5, 10, "paper")
        for x, y in ((11, 10), (14, 11), (12, 13)):
            sprite.dot(x, y, "water3", 2, 1)
    return icon(tail, fin, body)


def bread():
    def loaf(sprite):
        shape = sprite.limb(7, 15.5, 5, 17, 9, 5)
        sprite.shade(shape, "sand", cuts=(-.3, .1, .8, 2), low=2)
        for x, y in ((6, 10), (10, 7.6), (14, 5)):
            sprite.line(x, y, x + 4, y + 5, "paper", shape.mask).line(x + 1, y, x + 5, y + 5, "wood3", shape.mask)
    return icon(loaf)


def carrot():
    def leaves(sprite):
        for x, y in ((14, 3), (18, 2.8), (21, 6.6)):
            sprite.fill(sprite.limb(16, 8, 1.2, x, y, 1.5), "leaf3")
        sprite.line(16, 8, 18, 3, "grass3")

    def root(sprite):
        shape = sprite.path([(15, 9), (9, 15), (3.6, 20.4)], [4.3, 3.2, .9])
        sprite.shade(shape, ["wood0", "gold0", "gold1", "red3", "skin3", "paper"], cuts=(-.2, .2, .8, 2))
        for x, y in ((13, 13), (9, 12), (8, 17)):
            sprite.dot(x, y, "gold0", 2, 1)
    return icon(leaves, root)


def strawberry():
    def fruit(sprite):
        sprite.shade(sprite.path([(12, 11), (12, 18)], [7.6, 3.6]), "red", cuts=(-.25, .25, .9, 2))

    def crown(sprite):
        for x, y in ((6.5, 6.8), (9.5, 8), (12, 8.6), (14.5, 8), (17.5, 6.8)):
            sprite.fill(sprite.limb(12, 5, 1.4, x, y, 1), "leaf3")
        sprite.fill(sprite.limb(12, 5, 1, 13, 2.4, 1), "leaf2")

    def seeds(sprite):
        for x, y in ((7, 12), (12, 13), (16, 12), (10, 16), (14, 16), (12, 19)):
            sprite.dot(x, y, "gold3")
    return icon(fruit, crown, finish=seeds)


def pineapple():
    def crown(sprite):
        for x, y in ((7.4, 4), (10, 2.4), (14, 2.4), (16.6, 4)):
            sprite.fill(sprite.limb(12, 9, 1.7, x, y, 1), "leaf3")
        sprite.fill(sprite.limb(12, 9, 1.8, 12, 3, 1.2), "grass3")

    def fruit(sprite):
        sprite.shade(sprite.ball(12, 15.2, 6.2, 6.9, power=2.4), "gold", cuts=(-.3, .2, .85, 2), low=2)

    def lattice(sprite):
        skin = sprite.ball(12, 15.2, 6.2, 6.9, power=2.4).mask
        for k in range(-12, 13, 4):
            sprite.line(k + 4, 8, k + 20, 24, "gold1", skin).line(k + 20, 8, k + 4, 24, "gold1", skin)
    return icon(crown, fruit, finish=lattice)


def cheese():
    def wedge(sprite):
        sprite.fill(sprite.polygon([(2.5, 11), (17, 4), (21.5, 10)]), "gold3")
        sprite.fill(sprite.polygon([(2.5, 10.5), (21.5, 9.5), (21.5, 18), (2.5, 20)]), "gold2")
        sprite.fill(sprite.polygon([(2.5, 18.4), (21.5, 16.4), (21.5, 18), (2.5, 20)]), "gold1")
        for x, y, size in ((7, 14.5, 1.9), (14.6, 13.4, 2.3), (19.4, 12.4, 1.2), (12, 8.2, 1.3)):
            sprite.fill(sprite.ball(x, y, size), "gold1").fill(sprite.ball(x + .5, y + .7, size - .8), "gold2")
    return icon(wedge)


def mushroom():
    def stem(sprite):
        sprite.shade(sprite.limb(12, 12, 3.4, 12, 18.6, 3.6), "paper", cuts=(-.3, 0, .6, 2), low=2)

    def cap(sprite):
        shape = sprite.ball(12, 11, 9.4, 8).cut(sprite.Y < 13)
        sprite.shade(shape, "sand", cuts=(-.2, .2, .8, 2), low=1)
        for x, y, size in ((8, 8, 1.7), (14.6, 6.4, 1.9), (17.4, 10.4, 1.4)):
            sprite.fill(sprite.ball(x, y, size).mask & shape.mask, "paper")
    return icon(stem, cap)


def corn():
    def cob(sprite):
        shape = sprite.limb(13, 12, 4.6, 16.4, 6.6, 3.6)
        sprite.shade(shape, "gold", cuts=(-.2, .2, .8, 2), low=2)
        for k in range(-12, 20, 3):
            sprite.line(k, 0, k + 15, 24, "gold1", shape.mask & (sprite.X.astype(int) % 2 == 0))

    def husk(points, tone):
        return lambda sprite: sprite.shade(sprite.path(points, [1.2, 3, 2.6, .8]), "leaf", cuts=(-.2, .3, .8, 2), low=tone)
    return icon(cob, husk([(5, 20), (11, 19), (17, 15), (20.5, 10)], 1), husk([(4.6, 20), (6, 15), (7.4, 10), (10, 5)], 2))


def acorn():
    def nut(sprite):
        sprite.shade(sprite.path([(12, 13), (12, 18.4)], [6.4, 3]), "sand", cuts=(-.3, .2, .8, 2), low=2)
        sprite.dot(11, 21, "wood1", 2, 1)

    def cap(sprite):
        shape = sprite.ball(12, 9.8, 8.4, 5, power=2.3)
        sprite.shade(shape, "wood", cuts=(-.2, .3, 2, 2))
        for k in range(-9, 24, 4):
            sprite.line(k, 4, k + 12, 16, "wood1", shape.mask)

    def stalk(sprite):
        sprite.fill(sprite.limb(12, 5, 1.3, 14, 2.6, 1.1), "wood2")
    return icon(nut, stalk, cap)


# ---- money, merits and boxes

def coin():
    def draw(sprite):
        sprite.fill(sprite.ball(12, 12.6, 8.6, 8.8), "gold1").fill(sprite.ball(11.6, 11.8, 7.8, 7.9), "gold2")
        sprite.fill(sprite.ball(11.6, 11.8, 5.6, 5.8), "gold1").fill(sprite.ball(11.9, 12.1, 5, 5.2), "gold2")
        sprite.fill(sprite.polygon([(11.5, 8), (14.5, 12), (11.5, 16), (8.5, 12)]), "gold3")
        sprite.dot(6, 7, "gold3", 2, 2).dot(8, 5, "gold3", 2, 1)
    return icon(draw)


def gem(left, top, size, dark, middle, light, gleam):
    def face(*corners):
        return [(left + x * size, top + y * size) for x, y in corners]

    def draw(sprite):
        sprite.fill(sprite.polygon(face((6, 5), (18, 5), (22, 10.6), (12, 21.6), (2, 10.6))), middle)
        sprite.fill(sprite.polygon(face((6, 5), (18, 5), (22, 10.6), (2, 10.6))), light)
        sprite.fill(sprite.polygon(face((8, 10.6), (16, 10.6), (12, 21.6))), light)
        sprite.fill(sprite.polygon(face((16, 10.6), (22, 10.6), (12, 21.6))), dark)
        sprite.fill(sprite.polygon(face((6, 5), (10, 5), (8, 10.6), (2, 10.6))), gleam)
        sprite.fill(sprite.polygon(face((18, 5), (22, 10.6), (16, 10.6))), middle)
    return draw


def diamond(*tones):
    return icon(gem(0, 0, 1, *tones))


def diamonds():
    """(name, picture) of what the shop sells for money: the more, the higher the heap."""
    heap = [(6, 11.6), (-.4, 9), (12.4, 9), (2.4, 3.6), (9.6, 3.6), (6, -1.4)]
    for name, places in (("100", heap[:3]), ("500", heap[:5]), ("1200", heap)):
        rows = sorted(places, key=lambda place: place[1])  # the lower ones lie in front
        yield "red_diamonds_" + name, icon(*(gem(x, y, .48, "red0", "red1", "red2", "red3") for x, y in rows))


def medal(ribbon, metal, sign):
    """A star or crossed blades on a disc that hangs from a ribbon."""
    cloth, tones = ramp(ribbon), ramp(metal)

    def band(sprite):
        sprite.fill(sprite.polygon([(5, 2), (10.5, 2), (14, 11), (9, 12)]), cloth[3])
        sprite.fill(sprite.polygon([(19, 2), (13.5, 2), (10, 11), (15, 12)]), cloth[2])

    def disc(sprite):
        sprite.fill(sprite.ball(12, 15.4, 6.8), tones[2]).fill(sprite.ball(11.7, 14.9, 5.8), tones[3])
        if sign == "star":
            sprite.fill(sprite.polygon([(12, 10.6), (13.6, 13.8), (17, 14.2), (14.4, 16.4), (15.2, 19.8), (12, 18),
                                        (8.8, 19.8), (9.6, 16.4), (7, 14.2), (10.4, 13.8)]), tones[4])

    def blades(sprite):
        for x0, x1 in ((9, 14), (14, 9)):
            sprite.line(x0, 12, x1, 17, tones[1])
    return icon(band, disc, finish=blades if sign == "blades" else None)


def quest_point():
    """A sealed scroll."""
    def sheet(sprite):
        sprite.fill(sprite.rect(5, 4, 14, 16), "paper").fill(sprite.rect(16, 4, 3, 16), "earth3")
        for y, width in ((8, 8), (11, 6), (14, 4)):
            sprite.dot(7, y, "earth1", width, 1)

    def roll(y):
        return lambda sprite: sprite.shade(sprite.limb(4.4, y, 2, 19.6, y, 2), "paper", cuts=(-.3, .2, 2, 2))

    def seal(sprite):
        sprite.shade(sprite.ball(15.5, 15.5, 3.6), "red", cuts=SOFT).dot(14, 14, "red3", 2, 1)
    return icon(sheet, roll(4), roll(20), seal)


def chest(tone):
    """A box that holds a surprise; its colour says how rare."""
    body, metal = ramp(tone), ramp("gold" if tone != "gold" else "red")

    def box(sprite):
        sprite.fill(sprite.rect(2.5, 11, 19, 10), body[2]).fill(sprite.rect(2.5, 11, 6, 10), body[3])
        sprite.fill(sprite.rect(2.5, 19, 19, 2), body[1])

    def lid(sprite):
        shape = sprite.ball(12, 11.4, 9.7, 8.4, power=2.6).cut(sprite.Y < 11.4)
        sprite.shade(shape, tone, cuts=(-.2, .25, .8, 2))

    def lock(sprite):
        sprite.fill(sprite.rect(9.6, 9.6, 5, 6), metal[3]).dot(10, 10, metal[4], 2, 1).dot(11, 12, "ink", 2, 2)

    def fittings(sprite):
        solid = sprite.pixels >= 0
        for left in (2, 18):
            strap = solid & (sprite.X > left) & (sprite.X < left + 4) & (sprite.Y < 21)
            sprite.fill(strap & (sprite.Y < 11), metal[3]).fill(strap & (sprite.Y > 12), metal[2])
    return icon(box, lid, lock, finish=fittings)
