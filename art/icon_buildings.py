"""Icons of what clans build: the buildings of clanbuildings.py, reduced to what they are known by."""
from clanland import SKINS
from icon_gear import icon
from icon_inline import draw as sign


def buildings():
    for draw in (main, storage, medical, garden, ballista, cannon):
        yield draw.__name__, draw()


# ---- as they stand in a line of text, in a skin's colours

SIGNS = {
    "main": ["...p...", "..pbP..", ".pbyBP.", "pbbyBBP", ".bbkkB.", ".sbkkS.", ".sbkkS."],
    "storage": [".pppPP.", "pppPPPP", "pppPPPP", ".bkkkB.", ".brkyB.", ".brryB."],
    "medical": ["..www..", ".wgggw.", "wwgggww", "pwpPwPP", ".wkkkw.", ".wkrrw."],
    "garden": ["bbbbbbb", "blglglb", "bgggggb", "bbbbbbb", "blglglb", "bgggggb", "bbbbbbb"],
    "ballista": ["...s...", "..sss..", ".rrbRR.", "rr.b.RR", "r..b..R", "..SbS..", ".SSSSS."],
    "cannon": ["ss.....", "sktt...", ".tttt..", "..tttt.", "..bbtty", ".bybb..", "..bb..."],
}
COLOURS = {"p": "epic2", "P": "epic1", "b": "wood3", "B": "wood2", "y": "gold2", "k": "wood0", "s": "stone4", "S": "stone3",
           "t": "stone2", "w": "paper", "g": "leaf3", "l": "heal", "r": "red2", "R": "red1"}


def skins():
    for skin, (colours, *_) in SKINS.items():
        for building, rows in SIGNS.items():
            if skin:
                yield f"bskin_{skin}_{building}", sign(rows, {c: colours.get(tone, tone) for c, tone in COLOURS.items()})


# ---- the buildings


def main():
    """The tall gable, the crest and the gate."""
    def wings(sprite):
        sprite.fill(sprite.rect(2, 14, 20, 8), "wood2").fill(sprite.rect(2, 14, 6, 8), "wood3").dot(2, 19, "stone3", 20, 3)
        sprite.fill(sprite.polygon([(4, 10), (20, 10), (23, 15), (1, 15)]), "epic1").dot(4, 10, "epic2", 7, 1)

    def front(sprite):
        sprite.fill(sprite.polygon([(12, 3), (18, 11), (18, 22), (6, 22), (6, 11)]), "wood3")
        sprite.fill(sprite.rect(14, 11, 4, 11), "wood2").dot(6, 19, "stone4", 8, 3).dot(14, 19, "stone3", 4, 3)

    def verge(sprite):
        sprite.fill(sprite.path([(4.4, 12), (12, 3)], 1.5), "epic2").fill(sprite.path([(19.6, 12), (12.4, 3)], 1.5), "epic1")

    def gate(sprite):
        arch = sprite.rect(9.5, 17, 5, 5).mask | sprite.ball(12, 17, 2.6).mask
        sprite.fill(arch, "wood0")

    def crest(sprite):
        sprite.dot(10, 8, "gold2", 4, 4).dot(11, 9, "red2", 2, 2).dot(11, 1, "gold2", 2, 2)
    return icon(wings, front, verge, gate, finish=crest)


def storage():
    """An open front, and goods up to the roof."""
    def shed(sprite):
        sprite.fill(sprite.rect(3, 9, 18, 13), "wood3").fill(sprite.rect(17, 9, 4, 13), "wood2")
        sprite.fill(sprite.rect(6, 11, 12, 11), "wood0")

    def roof(sprite):
        shape = sprite.polygon([(6, 2), (18, 2), (23, 11), (1, 11)])
        sprite.fill(shape, "epic1").fill(shape.mask & (sprite.X < 10), "epic2").dot(1, 10, "epic0", 22, 1)

    def crate(sprite):
        sprite.fill(sprite.rect(6, 15, 7, 7), "wood4").fill(sprite.rect(7, 16, 5, 5), "wood3")
        sprite.line(7, 20, 11, 16, "wood4")

    def sack(sprite):
        sprite.fill(sprite.ball(16.4, 19, 3.4, 3.2), "paper").fill(sprite.ball(17.4, 20, 2.4, 2.2), "earth3")
        sprite.dot(15, 15, "red1", 3, 1)
    return icon(shed, roof, crate, sack)


def medical():
    """A striped tent with a green cross."""
    def tent(sprite):
        sprite.fill(sprite.rect(4, 14, 16, 8), "paper").fill(sprite.rect(16, 14, 4, 8), "earth3")
        sprite.fill(sprite.polygon([(9, 15), (15, 15), (17, 22), (7, 22)]), "wood0").dot(9, 20, "red2", 7, 2)

    def roof(sprite):
        shape = sprite.polygon([(5, 3), (19, 3), (22, 14), (2, 14)]).mask
        sprite.fill(shape, "paper").fill(shape & (sprite.X > 18), "earth3").dot(4, 2, "wood4", 16, 1)
        sprite.line(6, 3, 4, 12, "epic2").line(7, 3, 5, 12, "epic2").line(17, 3, 19, 12, "epic1")
        for x in (2, 8, 14, 20):
            sprite.fill(sprite.rect(x, 13, 3, 3), "epic2" if x < 12 else "epic1")
        for x in (5, 11, 17):
            sprite.fill(sprite.rect(x, 13, 3, 3), "paper" if x < 15 else "earth3")

    def cross(sprite):
        sprite.dot(11, 4, "leaf3", 3, 7).dot(9, 6, "leaf3", 7, 3).dot(11, 4, "heal", 2, 4).dot(9, 6, "heal", 4, 2)
    return icon(tent, roof, finish=cross)


def garden():
    """Two beds between boards, in leaf and in flower."""
    def beds(sprite):
        sprite.fill(sprite.rect(2, 3, 20, 18), "wood3").dot(2, 3, "wood4", 20, 1).dot(2, 3, "wood4", 1, 18)
        for top in (5, 13):
            sprite.fill(sprite.rect(4, top, 16, 6), "wood1")

    def herbs(sprite):
        flower = [".r..", "rRr.", "grg.", ".ggl", ".dd."]
        leafy = ["l.g.", "lgg.", ".ggl", "dggg", ".dd."]
        key = {"l": "blade", "g": "leaf3", "d": "leaf2", "r": "epic2", "R": "gold3"}
        for x in (4, 8, 12, 16):
            sprite.rows(x, 5, flower, key).rows(x, 13, leafy, key)
    return icon(beds, finish=herbs)


def ballista():
    """A drawn crossbow, seen from behind."""
    def base(sprite):
        sprite.fill(sprite.ball(12, 19, 8, 3.6), "stone3").fill(sprite.ball(12, 20.2, 8, 2.8).mask & (sprite.Y > 19), "stone2")

    def stock(sprite):
        sprite.fill(sprite.rect(10, 6, 5, 14), "wood2").fill(sprite.rect(10, 6, 2, 14), "wood4")

    def bow(sprite):
        for side, tone in ((-1, "red2"), (1, "red1")):
            sprite.fill(sprite.path([(12, 7.6), (12 + side * 6, 8.2), (12 + side * 10, 13)], [1.7, 1.6, 1]), tone)

    def bolt(sprite):
        sprite.fill(sprite.rect(11, 5, 2, 10), "earth3")
        sprite.fill(sprite.polygon([(12, .4), (15.4, 6), (8.6, 6)]), "stone4").dot(12, 3, "stone3", 2, 3)

    def string(sprite):
        sprite.line(3, 13, 11, 16, "paper").line(20, 13, 12, 16, "paper")
    return icon(base, stock, bow, bolt, finish=string)


def cannon():
    """A short, thick gun on a wheel."""
    def bed(sprite):
        sprite.fill(sprite.polygon([(6, 15), (20, 13), (22, 21), (5, 21)]), "wood2").dot(6, 15, "wood4", 15, 1)

    def barrel(sprite):
        sprite.shade(sprite.limb(16.6, 13, 5.2, 7, 6.4, 4), "steel", cuts=(-.3, .1, .6, .9), low=0, high=3)
        sprite.fill(sprite.ball(21, 15.6, 1.6), "gold2")

    def mouth(sprite):
        sprite.fill(sprite.ball(5.6, 5.4, 4.6, 3.4, -.9), "stone4").fill(sprite.ball(5.4, 5.2, 2.8, 1.9, -.9), "ink")

    def wheel(sprite):
        sprite.fill(sprite.ball(13, 18, 4.4), "wood3").fill(sprite.ball(13, 18, 2.8), "wood1").fill(sprite.ball(13, 18, 1.2), "gold2")
    return icon(bed, barrel, mouth, wheel)
