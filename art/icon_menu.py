"""Icons of the main menu, the HUD's buttons and the small tools of panels."""
import math

from icon_gear import SOFT, icon
from pixels import Sprite


def menu():
    yield "shop", stall()
    yield "market", scales()
    yield "leaderboard", trophy()
    yield "setting", gear_wheel()
    yield "giftcode", gift()
    yield "autoFarm", cycle()
    yield "logout", door()
    yield "socialPage", thumb()
    yield "community", people()
    yield "menu", bars()
    yield "chat", bubble()
    yield "inventory", backpack()
    yield "mount", horseshoe()
    yield "map", folded_map()
    yield "quest", notice_board()
    yield "pit_west", pit(-1)
    yield "pit_east", pit(1)
    yield "clan", banner()
    yield "language", globe()
    yield "edit", pencil()
    yield "eye", eye()
    yield "eye_off", shut_eye()
    yield "refresh", refresh()
    yield "lock", padlock()
    yield "sound", speaker()
    yield "sound_off", speaker(strike)
    yield "microphone", microphone()
    yield "microphone_off", microphone(strike)
    yield "music", note()


def stall():
    def counter(sprite):
        sprite.fill(sprite.rect(4, 10, 16, 11), "wood3").fill(sprite.rect(4, 15, 16, 6), "wood2")
        sprite.fill(sprite.rect(6, 10, 12, 5), "night").dot(4, 15, "wood4", 16, 1)
        sprite.dot(8, 12, "red2", 2, 3).dot(12, 13, "gold2", 3, 2)

    def awning(sprite):
        roof = sprite.polygon([(5, 2.5), (19, 2.5), (22, 9), (2, 9)]).mask
        for x in (2, 6, 10, 14, 18):
            roof |= sprite.ball(x + 2, 9, 2.1).mask
        stripe = ((sprite.X - 2) // 4) % 2 == 0
        sprite.fill(roof & stripe, "red2").fill(roof & ~stripe, "paper")
        sprite.fill(roof & stripe & (sprite.Y > 8), "red1").fill(roof & ~stripe & (sprite.Y > 8), "earth3")
    return icon(counter, awning)


def scales():
    def stand(sprite):
        sprite.fill(sprite.rect(10.6, 4, 3, 16), "gold1").dot(11, 4, "gold3", 1, 15)
        sprite.fill(sprite.polygon([(6, 21.6), (8, 18.6), (16, 18.6), (18, 21.6)]), "gold1").dot(8, 19, "gold2", 6, 1)
        sprite.fill(sprite.limb(4, 7, 1.1, 20, 5, 1.1), "gold2").fill(sprite.ball(12, 4, 1.9), "gold3")

    def pan(x, y, load):
        def draw(sprite):
            sprite.fill(sprite.ball(x, y, 4.2, 3.4).mask & (sprite.Y > y), "gold2").dot(x - 3, y, "gold3", 5, 1)
            sprite.fill(sprite.ball(x, y - 1.4, 2.2, 1.9).mask & (sprite.Y < y), load)
        return draw
    return icon(stand, pan(5.4, 14, "heal"), pan(18.6, 12, "red2"))


def trophy():
    def handles(sprite):
        for x in (6, 18):
            sprite.fill(sprite.ball(x, 7.6, 4, 3.9).mask & ~sprite.ball(x, 7.6, 2, 1.9).mask, "gold1")

    def cup(sprite):
        shape = sprite.ball(12, 5, 6.6, 10).cut(sprite.Y > 3)
        sprite.fill(shape, "gold2").fill(shape.mask & (sprite.X < 9.4), "gold3").fill(shape.mask & (sprite.X > 15), "gold1")
        sprite.fill(sprite.rect(10.6, 14, 3, 4), "gold1").dot(6, 3, "gold3", 12, 1)

    def foot(sprite):
        sprite.fill(sprite.rect(7, 18, 10, 3.6), "wood3").dot(7, 18, "wood4", 10, 1).dot(10, 19, "gold2", 4, 1)
    return icon(handles, cup, foot)


def gear_wheel():
    def wheel(sprite):
        teeth = sprite.ball(12, 12, 7).mask
        for k in range(8):
            angle = k * math.pi / 4
            teeth |= sprite.limb(12, 12, 2, 12 + 8.6 * math.cos(angle), 12 + 8.6 * math.sin(angle), 1.9).mask
        sprite.fill(teeth, "stone2").fill(teeth & (sprite.X + sprite.Y < 21), "stone4")
        sprite.fill(teeth & (sprite.X + sprite.Y >= 21) & (sprite.X + sprite.Y < 27), "stone3")

    def hub(sprite):
        sprite.fill(sprite.ball(12, 12, 3.2), "night")
    return icon(wheel, hub)


def gift():
    def box(sprite):
        sprite.fill(sprite.rect(4, 11, 16, 10), "epic2").fill(sprite.rect(15, 11, 5, 10), "epic1")
        sprite.fill(sprite.rect(10.6, 11, 3, 10), "gold2")

    def lid(sprite):
        sprite.fill(sprite.rect(2.6, 7.6, 19, 4), "epic2").dot(3, 11, "epic1", 18, 1).fill(sprite.rect(10.6, 7.6, 3, 4), "gold3")

    def bow(sprite):
        for x, turn in ((8.4, .5), (15.6, -.5)):
            sprite.fill(sprite.ball(x, 5, 3.7, 2.3, turn), "gold2").fill(sprite.ball(x, 5, 1.6, .8, turn), "gold0")
        sprite.fill(sprite.ball(12, 6.4, 1.7), "gold3")
    return icon(box, lid, bow)


def cycle():
    """Two arrows that chase each other."""
    def draw(sprite):
        ring = sprite.ball(12, 12, 9.4).mask & ~sprite.ball(12, 12, 5.8).mask
        gaps = (sprite.polygon([(12, 12), (25, 6), (25, 13)]).mask | sprite.polygon([(12, 12), (-1, 18), (-1, 11)]).mask)
        sprite.fill(ring & ~gaps, "gold2").fill(ring & ~gaps & (sprite.Y < 11), "gold3")
        sprite.fill(sprite.polygon([(15, 12), (22.9, 12), (19, 17)]), "gold3")
        sprite.fill(sprite.polygon([(9, 12), (1.1, 12), (5, 7)]), "gold2")
    return icon(draw)


def refresh():
    return cycle().recoloured(["gold2", "gold3"], ["blue1", "blue2"])


def door():
    def frame(sprite):
        sprite.fill(sprite.rect(3, 2.5, 12, 19), "wood2").fill(sprite.rect(5, 4.4, 8, 17), "night")

    def leaf(sprite):
        sprite.fill(sprite.polygon([(3.4, 3), (9.4, 6), (9.4, 22), (3.4, 21)]), "wood3").dot(4, 5, "wood4", 1, 15)
        sprite.dot(7, 13, "gold2", 1, 2)

    def arrow(sprite):
        sprite.fill(sprite.rect(10.6, 10.6, 6, 3), "red2")
        sprite.fill(sprite.polygon([(16, 7), (22.4, 12), (16, 17)]), "red2").dot(11, 11, "red3", 6, 1)
    return icon(frame, leaf, arrow)


def thumb():
    def hand(sprite):
        shape = sprite.rect(8, 10, 12, 10.6).mask | sprite.path([(10, 12), (13, 8), (13.4, 4)], [2.4, 2.2, 1.9]).mask
        sprite.fill(shape, "skin3").fill(shape & (sprite.Y > 18), "skin2").fill(shape & (sprite.X > 18), "skin2")

    def sleeve(sprite):
        sprite.fill(sprite.rect(2.6, 10, 5, 11), "blue1").dot(3, 10, "blue2", 5, 1).dot(3, 10, "blue2", 1, 10)

    def fingers(sprite):
        for y in (12, 15, 18):
            sprite.dot(14, y, "skin1", 6, 1)
    return icon(hand, sleeve, finish=fingers)


def people():
    def person(x, y, cloth, hair):
        def draw(sprite):
            sprite.shade(sprite.ball(x, y + 10.6, 5.6, 6.4, power=2.3).cut(sprite.Y < 21.6), cloth, cuts=SOFT)
            sprite.shade(sprite.ball(x, y, 3.9), "skin", cuts=(-.5, -.1, 2, 2), low=2)
            sprite.fill(sprite.ball(x, y, 4).mask & (sprite.Y < y - 1), hair)
        return draw
    return icon(person(15.8, 6.4, "blue", "wood1"), person(8, 8.6, "red", "gold1"))


def bars():
    sprite = Sprite(24, 24)
    for y in (6, 11, 16):
        sprite.dot(6, y, "paper", 12, 2)
    return sprite


def bubble():
    def draw(sprite):
        sprite.fill(sprite.polygon([(6, 14), (13, 14), (6, 21.4)]), "paper")
        shape = sprite.ball(12, 10, 9.6, 7.4, power=2.8)
        sprite.fill(shape, "paper").fill(shape.mask & (sprite.Y > 15), "earth3")
        for x in (6, 11, 16):
            sprite.dot(x, 9, "wood1", 2, 2)
    return icon(draw)


def backpack():
    def bag(sprite):
        sprite.shade(sprite.ball(12, 13, 8.4, 8.6, power=2.8), "wood", cuts=(-.4, .1, .7, 2))

    def handle(sprite):
        sprite.fill(sprite.ball(12, 4.4, 3.4, 2.8).mask & ~sprite.ball(12, 4.8, 1.6, 1.4).mask, "wood2")

    def flap(sprite):
        shape = sprite.ball(12, 8, 8.8, 5.4, power=2.8).cut(sprite.Y < 12.4)
        sprite.shade(shape, "wood", cuts=(-.7, -.1, .4, 2), low=2)

    def pocket(sprite):
        sprite.fill(sprite.rect(7, 15, 10, 5.4), "wood3").dot(7, 15, "wood4", 10, 1).fill(sprite.rect(10.6, 10.6, 3, 3.4), "gold2")
    return icon(handle, bag, flap, pocket)


def horseshoe():
    def draw(sprite):
        outer = sprite.ball(12, 11, 9.4, 9.9)
        gap = sprite.ball(12, 10.4, 5, 6.4).mask | sprite.polygon([(7.6, 10), (16.4, 10), (15.4, 24), (8.6, 24)]).mask
        shoe = outer.mask & ~gap
        sprite.fill(shoe, "stone2").fill(shoe & (sprite.X < 12) & (sprite.Y < 14), "stone3")
        sprite.fill(shoe & ~sprite.ball(12.8, 12, 9.2, 9.8).mask, "stone4")

    def nails(sprite):
        for x, y in ((4, 8), (7, 4), (16, 4), (19, 8), (19, 13), (4, 13)):
            sprite.dot(x, y, "stone0", 1, 2)
    return icon(draw, finish=nails)


def folded_map():
    def draw(sprite):
        for k, (x, drop) in enumerate(((2.6, 0), (8.8, 2), (15, 0))):
            panel = sprite.polygon([(x, 4 + drop), (x + 6.4, 6 - drop), (x + 6.4, 20 - drop), (x, 18 + drop)])
            sprite.fill(panel, "paper" if k != 1 else "earth3")
        land = sprite.ball(8, 9, 4.6, 3.6).mask | sprite.ball(17, 16, 5, 3.6).mask
        sprite.fill(land & (sprite.pixels >= 0), "leaf3")

    def way(sprite):
        for x, y in ((6, 15), (8, 14), (10, 13), (12, 11), (14, 10)):
            sprite.dot(x, y, "red1")
        sprite.dot(16, 7, "red2", 3, 1).dot(17, 6, "red2", 1, 3)
    return icon(draw, finish=way)


def notice_board():
    def paper(sprite):
        sprite.fill(sprite.rect(4.6, 3, 15, 18.6), "paper").fill(sprite.rect(17, 3, 2.6, 18.6), "earth3")

    def pin(sprite):
        sprite.fill(sprite.ball(12, 3.8, 2), "red2").dot(11, 3, "red3")

    def mark(sprite):
        sprite.dot(11, 7, "gold1", 3, 7).dot(11, 7, "gold2", 2, 7).dot(11, 16, "gold1", 3, 3).dot(11, 16, "gold2", 2, 2)
    return icon(paper, pin, finish=mark)


def pit(side):
    """One of the arena's two pits: a ring of stone round sand, and an arrow to its side."""
    def ring(sprite):
        outer, sand = sprite.ball(12, 9.6, 10, 7), sprite.ball(12, 10.4, 7.4, 4.6)
        sprite.fill(outer, "stone3").fill(outer.mask & (sprite.Y < 5), "stone4").fill(outer.mask & (sprite.Y > 13), "stone2")
        sprite.fill(sand, "earth2").fill(sand.mask & (sprite.Y < 8), "earth1")

    def arrow(sprite):
        tip, neck, tail = 12 + side * 9, 12 + side * 2, 12 - side * 8
        sprite.fill(sprite.polygon([(tip, 17), (neck, 11), (neck, 23)]), "gold3")
        sprite.fill(sprite.rect(min(neck, tail), 15.6, 10, 3), "gold3").fill(sprite.rect(min(neck, tail), 17.6, 10, 1), "gold2")
    return icon(ring, arrow)


def banner():
    def pole(sprite):
        sprite.fill(sprite.limb(4.6, 3, 1.2, 4.6, 21.4, 1.2), "wood3").fill(sprite.ball(4.6, 2.8, 1.7), "gold2")

    def cloth(sprite):
        shape = sprite.polygon([(5.6, 4), (21.4, 4), (17.6, 9.5), (21.4, 15), (5.6, 15)])
        sprite.fill(shape, "blue1").fill(shape.mask & (sprite.Y < 6), "blue2").fill(shape.mask & (sprite.Y > 13), "blue0")

    def star(sprite):
        sprite.dot(11, 7, "gold2", 2, 5).dot(9, 8, "gold2", 6, 2).dot(10, 11, "gold2").dot(13, 11, "gold2")
    return icon(cloth, pole, finish=star)


def mannequin():
    """A stand that keeps one set of gear ready."""
    def stand(sprite):
        sprite.fill(sprite.rect(10.8, 15, 2.6, 5), "wood2").fill(sprite.limb(7, 20.6, 1.2, 17, 20.6, 1.2), "wood3")

    def body(sprite):
        sprite.shade(sprite.ball(12, 12.4, 6.6, 5.8, power=2.5), "blue", cuts=SOFT).dot(6, 13, "wood1", 13, 1).dot(11, 13, "gold2", 2, 1)

    def head(sprite):
        sprite.shade(sprite.ball(12, 5.4, 4.2, 3.9), "steel", cuts=(-.25, .22, .7, 2)).dot(10, 6, "night", 6, 2)
    return icon(stand, body, head)


def globe():
    def draw(sprite):
        sea = sprite.ball(12, 12, 9.6)
        sprite.shade(sea, "water", cuts=(-.4, .1, .9, 2))
        land = sprite.ball(8.6, 8, 4.4, 3.2, -.4).mask | sprite.ball(15.6, 14.6, 3.6, 4.4, .4).mask | sprite.ball(7, 16, 2, 2.4).mask
        sprite.fill(land & sea.mask, "leaf3").fill(land & sea.mask & (sprite.X + sprite.Y < 17), "grass3")
    return icon(draw)


def pencil():
    def draw(sprite):
        sprite.fill(sprite.polygon([(5, 15), (15.6, 4.4), (19.6, 8.4), (9, 19)]), "gold2")
        sprite.fill(sprite.polygon([(7.4, 17.4), (18, 6.8), (19.6, 8.4), (9, 19)]), "gold1")
        sprite.fill(sprite.polygon([(5, 15), (9, 19), (2.8, 21.2)]), "skin3").dot(3, 20, "ink", 2, 1)
        sprite.fill(sprite.polygon([(15.6, 4.4), (18, 2), (22, 6), (19.6, 8.4)]), "red2")
        sprite.line(15, 5, 18, 8, "stone4")
    return icon(draw)


def shut_eye():
    """A lid and its lashes, quiet enough to stand in a field."""
    return Sprite(24, 24).rows(4, 9, ["ww............ww",
                                      ".www........www.",
                                      "...wwwwwwwwww...",
                                      "..w..wwwwww..w..",
                                      ".w.....ww.....w.",
                                      ".......ww......."], {"w": "wood2"})


def eye():
    def white(sprite):
        sprite.fill(sprite.ball(12, 16.6, 10.4, 10).mask & sprite.ball(12, 7.4, 10.4, 10).mask, "paper")

    def iris(sprite):
        sprite.fill(sprite.ball(12, 12, 3.6), "blue1").fill(sprite.ball(12, 12, 1.8), "ink").dot(10, 10, "stone4", 2, 2)

    return icon(white, iris)


def padlock():
    def shackle(sprite):
        sprite.fill((sprite.ball(12, 8, 5.6, 6).mask & ~sprite.ball(12, 8, 3.2, 3.6).mask)
                    | sprite.rect(6.4, 8, 2.4, 5).mask | sprite.rect(15.2, 8, 2.4, 5).mask, "stone3")

    def body(sprite):
        shape = sprite.rect(4, 10.6, 16, 11)
        sprite.fill(shape, "gold2").dot(4, 11, "gold3", 16, 1).fill(sprite.rect(4, 18.6, 16, 3), "gold1")
        sprite.dot(11, 14, "ink", 2, 4).dot(10, 14, "ink", 4, 2)
    return icon(shackle, body)


def strike(sprite):
    """Over what is switched off."""
    sprite.fill(sprite.limb(4.5, 20, 1.1, 20, 4.5, 1.1), "red2")


def microphone(*over):
    def stand(sprite):
        fork = sprite.ball(12, 10.6, 7.4).mask & ~sprite.ball(12, 10.6, 5.5).mask
        sprite.fill(fork & (sprite.Y > 11), "stone2").fill(sprite.rect(11, 17, 2, 4), "stone2")
        sprite.fill(sprite.rect(7.6, 19.6, 9, 2), "stone3")

    def head(sprite):
        shape = sprite.limb(12, 6, 3.8, 12, 11, 3.8)
        sprite.fill(shape, "stone4").fill(shape.mask & (sprite.X > 13), "stone3")
        for y in (5, 8, 11):
            sprite.dot(10, y, "stone2", 4, 1)
    return icon(stand, head, *over)


def speaker(*over):
    def box(sprite):
        sprite.fill(sprite.rect(3, 9, 5, 6.4), "stone3").fill(sprite.polygon([(8, 9), (13.4, 3.6), (13.4, 20.6), (8, 15.4)]), "stone4")
        sprite.dot(3, 14, "stone2", 5, 1)

    def waves(sprite):
        for radius in (5, 8.6):
            ring = sprite.ball(13.4, 12, radius).mask & ~sprite.ball(13.4, 12, radius - 1.9).mask
            sprite.fill(ring & (sprite.X > 15) & (abs(sprite.Y - 12) < (sprite.X - 13.4) * 1.2), "gold2")
    return icon(box, *(over or [waves]))


def note():
    def draw(sprite):
        sprite.fill(sprite.rect(8, 4, 2.6, 14), "blue2").fill(sprite.rect(17.4, 2.6, 2.6, 13), "blue2")
        sprite.fill(sprite.polygon([(8, 4), (20, 2), (20, 6), (8, 8)]), "blue2")
        sprite.fill(sprite.ball(7, 18, 3.9, 3.1, -.3), "blue1").fill(sprite.ball(16.4, 16, 3.9, 3.1, -.3), "blue1")
        sprite.dot(5, 17, "blue2", 2, 1).dot(14, 15, "blue2", 2, 1)
    return icon(draw)
