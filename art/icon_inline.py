"""Icons of 9 × 9 pixels that stand in a line of text: seven rows drawn as text, and an ink outline."""
from icon_goods import TIERS, broth
from pixels import Sprite, ramp

COIN = ["..yyy..", ".yYYyy.", "yYYoyyo", "yYyoyyo", "yyyoyoo", ".yyyoo.", "..ooo.."]
GEM = [".hhhhh.", "hHHhhhd", "hHhhhdd", ".hhhdd.", "..hdd..", "...d..."]
SWORD = [".....ww", "....wws", "g..wws.", ".gwws..", ".ggs...", "b..g...", "bb....."]
BOOT = [".bbb...", ".bbb...", ".bbb...", ".bbbbb.", ".bbbbbb", "dddddd."]
BOX = ["..www..", ".wwwwm.", "wwwmmmd", "wmmmmdd", ".mmmdd."]
CUT_STONE = ["..HHh..", ".HHhhh.", "HHhhhhd", "HhhHhdd", "hhhhddd", ".hhddd.", "..ddd.."]
SEEDS = ["..e.e..", "..ddd..", ".eeeee.", "eehHhee", "eehhheo", ".eeeoo."]
SOUP = ["..w.w..", ".w.w...", "BrrgrrB", "bBBBBBb", ".bbbbb.", "..ddd.."]

BLACK = {"k": "ink"}
WOOD = {"b": "wood3", "B": "wood4", "d": "wood1"}
GOLD = {"y": "gold2", "Y": "gold3", "o": "gold1"}
SACK = {"e": "earth2", "o": "earth1"}
STEEL = {"w": "stone4", "m": "stone3", "d": "stone1"}


def gem(tone):
    tones = ramp(tone)
    return {"h": tones[3], "H": tones[4], "d": tones[2]}


DRAWINGS = {
    # money
    "gold": (COIN, GOLD),
    "green_diamond": (GEM, {"h": "heal", "H": "paper", "d": "leaf3"}),
    "red_diamond": (GEM, gem("red")),
    "war_merit": (["rr...rr", ".rr.rr.", "..yYy..", ".yYYYy.", ".yYYYo.", "..yyo.."], GOLD | {"r": "red2"}),
    "clan_war_merit": (["bb...bb", ".bb.bb.", "..wmw..", ".wmmmw.", ".wmmmd.", "..wwd.."], STEEL | {"b": "blue2"}),
    "quest_point": (["ppppppe", ".pppppe", ".pkkkp.", ".ppppp.", ".pkkrr.", "ppppRre", "eeeerre"],
                    {"p": "paper", "e": "earth2", "k": "earth1", "r": "red1", "R": "red2"}),
    # stats
    "Health": ([".rr.rr.", "rRRrrrr", "rRrrrrr", "rrrrrrd", ".rrrrd.", "..rrd..", "...d..."],
               {"r": "red2", "R": "red3", "d": "red1"}),
    "Damage": (SWORD, {"w": "stone4", "s": "stone3", "g": "gold2", "b": "wood3"}),
    "Speed": (["w..bbb.", "ww.bbb.", ".wwbbb.", "..wbbbb", "...bbbb", "..ddddd"], WOOD | {"w": "stone4"}),
    "AttackSpeed": (["...yyy.", "..yyy..", ".yyyyy.", "...yyy.", "..yyo..", "..yo...", ".yo...."], GOLD),
    "Armor": (["bbbwddd", "bBbwddd", "wwwwwww", "bBbwddd", "bbbwddd", ".bbwdd.", "...w..."],
              {"b": "blue2", "B": "water3", "d": "blue1", "w": "gold2"}),
    "Accuracy": (["..rrr..", ".rwwwr.", "rwrrrwr", "rwrwrwr", "rwrrrwr", ".rwwwr.", "..rrr.."], {"r": "red2", "w": "paper"}),
    "LifeSteal": (["...r...", "..rrr..", "..rrr..", ".rRrrr.", ".rRrrd.", ".rrrdd.", "..rdd.."],
                  {"r": "red2", "R": "red3", "d": "red0"}),
    "Counter": (["...w...", ".wmmmw.", ".mmymm.", "wmyYymw", ".mmymm.", ".wmmmw.", "...w..."],
                {"w": "stone4", "m": "mauve", "y": "gold1", "Y": "gold3"}),
    "Critical": (["...y...", ".y.y.y.", "..yYy..", "yyYYYyy", "..yYy..", ".y.y.y.", "...y..."], GOLD),
    "IronUp": ([".....h.", "....hhh", ".....h.", ".www.h.", "wwwww..", "ddddddd", "ddddddd"],
               {"h": "heal", "w": "stone4", "d": "stone2"}),
    "MatUp": ([".....h.", "....hhh", ".....h.", ".wwm.h.", "wwmmd..", "wmmmdd.", ".mmdd.."],
              {"h": "heal", "w": "stone4", "m": "stone3", "d": "stone1"}),
    "WoodUp": ([".....h.", "....hhh", ".....h.", "...b.h.", "BBbbb..", "BdBbbd.", "BBBdd.."], WOOD | {"h": "heal"}),
    "Time_Remaining": (["bbbbbbb", ".wyyyw.", "..wyw..", "...y...", "..wyw..", ".wyyyw.", "bbbbbbb"],
                       WOOD | {"w": "water3", "y": "gold2"}),
    "herbYield": (["...G...", "g..g..G", "gg.g.gG", ".gggGg.", "..ggg..", "..yyy..", "..ggg.."],
                  {"g": "leaf3", "G": "blade", "y": "gold2"}),
    "Range": ([".bbbbb.", "b...www", "b....ww", "b..rw.w", "b..rr.b", "b.....b", ".bbbbb."],
              {"b": "blue2", "w": "paper", "r": "red2"}),
    "RangeAOE": ([".rrrrr.", "r..y..r", "r.yyy.r", "ryyYyyr", "r.yyy.r", "r..y..r", ".rrrrr."], GOLD | {"r": "red2"}),
    "AutoHealing": ([".rr.rr.", "rRRrrrr", "rRrrrrr", "rrrrhrr", ".rrhhh.", "..rrh..", "...r..."],
                    {"r": "red2", "R": "red3", "h": "heal"}),
    "storageSlot": (["BBBBBBB", "dbbbbbd", "dbbbBbd", "dbbBbbd", "dbBbbbd", "dbbbbbd", "ddddddd"], WOOD | {"d": "wood2"}),
    "gardenPlot": (["gG...gG", ".gg.gg.", "..ggg..", "...g...", "dddgddd", "ddddddd", "BBBBBBb"],
                   WOOD | {"g": "leaf3", "G": "blade"}),
    # effects
    "healing": (["..HHh..", "..Hhh..", "HHhhhhd", "Hhhhhhd", "hhhhhdd", "..hhd..", "..hdd.."], {"h": "heal", "H": "blade", "d": "leaf3"}),
    "poison": ([".ppppp.", "pPPpppd", "pkkpkkd", "pkkpkkd", ".ppkpd.", ".ppppd.", ".p.p.d."],
               {"p": "heal", "P": "blade", "d": "leaf3", "k": "leaf0"}),
    "stun": ([".y...y.", "yYy.yYy", ".y.y.y.", "..yYy..", ".yYYYy.", "..yYy..", "..y.y.."], GOLD),
    # things
    "wood": (["...bbb.", ".bbbbbd", "BBbbbdd", "BdBbdd.", "BBBdd..", ".BB...."], WOOD),
    "iron": (["..www..", ".wwwww.", "wwwwwww", "mmmmmdd", "mmmmmdd"], STEEL),
    "material": (BOX, STEEL),
    "rope": ([".eeee..", "ee..oe.", "e....o.", "eo..oe.", ".eooee.", "....oee"], {"e": "earth3", "o": "earth1"}),
    "pumpkin": (["...g...", "..gg...", ".yoyoy.", "yyoyoyy", "yyoyoyy", "yyoyoyy", ".yoyoy."], GOLD | {"g": "leaf3"}),
    "herb": (["....gg.", "..gGGg.", ".gGGgg.", ".gGgg..", ".ggg...", "g......"], {"g": "leaf3", "G": "blade"}),
    "seed": (SEEDS, SACK | {"h": "leaf3", "H": "heal", "d": "red1"}),
    "potion": (["..bb...", "..ww...", ".wwww..", "wwwwww.", "wrrrrw.", "wrRrrw.", ".wwww.."],
               {"b": "wood3", "w": "water3", "r": "red2", "R": "red3"}),
    "soup": (SOUP, WOOD | {"r": "gold2", "g": "leaf3", "w": "stone4"}),
    "food": ([".mmm...", "mMmmm..", "mmmmm..", "mmmmm..", ".mmmw..", "....www", ".....w."], {"m": "red3", "M": "paper", "w": "paper"}),
    "rune": ([".mmmm..", "mmmbmm.", "mmbBbmd", "mbBkBbd", "mmbBbmd", ".mmbmd.", "..mmd.."],
             {"m": "stone3", "d": "stone1", "b": "blue2", "B": "water3", "k": "stone0"}),
    "egg": (["..www..", ".wwbww.", ".wwwww.", "wbwwwwm", "wwwwbwm", ".wwwwm.", "..mmm.."], STEEL | {"b": "blue2"}),
    "crystal": (["...B...", "..Bbb..", "..Bbb..", "BbBbb.b", "BbBbbbb", "BbBbbbd", "BbBbbdd"],
                {"B": "water3", "b": "water2", "d": "water1"}),
    "weapon": (SWORD, {"w": "stone4", "s": "stone3", "g": "gold2", "b": "wood3"}),
    "helmet": (["..www..", ".wwwwm.", "wwwwwmm", "yyyyyyy", "mmykkkk", "mmykkkk", ".my...."], STEEL | GOLD | BLACK),
    "armor": (["yy...yy", "yybbbyy", ".bBbdd.", ".bBbdd.", ".bbbdd.", ".yyyyy."], GOLD | {"b": "blue2", "B": "water3", "d": "blue1"}),
    "cloak": (["..yyy..", ".rrrrd.", ".rRrrd.", ".rRrdd.", "rrRrrdd", "rrrrrdd", "r.rr.dd"],
              GOLD | {"r": "red2", "R": "red3", "d": "red1"}),
    "boots": (BOOT, WOOD),
    "gloves": (["..BbBb.", ".bBbBb.", ".bbbbbb", ".bbbbbb", ".bbbb..", ".yyyy.."], WOOD | GOLD),
    "shield": (["eeeewww", "ebbbppw", "ebSSspw", "ebSsspw", "ebbbppw", ".ebbpw.", "..eww.."],
               WOOD | {"e": "earth3", "w": "earth2", "p": "wood2", "S": "stone4", "s": "stone3"}),
    # mounts' heads
    "horse": (["....b..", "...bbd.", "..bkbdd", ".bbbbdd", "Bbbbbdd", "BB.bbdd", "...bbbd"], WOOD | BLACK),
    "unicorn": (["y...w..", ".y.wwb.", "..wkwbb", ".wwwwbb", "mwwwwbb", "mm.wwbb", "...wwwb"],
                STEEL | BLACK | {"y": "gold2", "b": "blue2"}),
    "wolf": (["m.....m", "mm...mm", "mmmmmmm", "mkmmmkm", "wmmmmmw", ".wwkww.", "..www.."], STEEL | BLACK),
    "tiger": (["o.....o", "ooodooo", "doodood", "okoooko", "dppkppd", "opppppo", ".oopoo."],
              {"o": "gold1", "d": "wood0", "p": "paper"} | BLACK),
    # monsters' faces
    "monster_slime": (["...g...", ".bbbBb.", "bbbbBBb", "bkbkbbb", "bkbkbbd", "bbbbbdd", ".bddd.."],
                      {"b": "blue2", "B": "water3", "d": "blue1", "g": "leaf3"} | BLACK),
    "monster_mushroom": ([".rrrrr.", "rrwrrrr", "rrrrwrd", "rrddddd", "eekekee", "eekekee", ".eeeeo."],
                         {"r": "red2", "w": "paper", "d": "red1", "e": "earth3", "o": "earth1"} | BLACK),
    "monster_bat": (["p.....p", "ppppppp", "pPPpppd", "pkpkppd", "pkpkppd", "ppwpwdd", ".pddd.."],
                    {"p": "epic2", "P": "paper", "d": "epic1", "w": "paper"} | BLACK),
    "monster_boar": (["....bbb", "...bbbd", ".bbkbbd", "eebkbbd", "eebbbbd", ".wbbbdd", ".w.bdd."],
                     WOOD | {"e": "skin2", "w": "paper"} | BLACK),
    "monster_spider": (["d.....d", ".dmmmd.", "dmMmMmd", "mkmkmmd", "mkmkmmd", "dmmmmdd", "d.w.w.d"],
                       {"m": "mauve", "M": "red3", "d": "plum", "w": "paper"} | BLACK),
    "monster_golem": ([".ggwww.", "ggwwwwm", "kkkkkkm", "kBkkBkm", "kkkkkkd", "mmmmmdd", ".mmddd."],
                      STEEL | {"g": "leaf3", "B": "water3", "k": "stone0"}),
    "monster_forest_lord": (["gg.g.gg", ".bbbbb.", "byYbyYb", "byybyyb", "bbbbbbd", "bkkkkkd", ".bdbdb."],
                            WOOD | GOLD | {"g": "leaf3"} | BLACK),
    "monster_ember_dragon": (["w..rrr.", ".wrRRrr", "..rrykr", ".rRrykd", "rRrrrrd", "rrrrrdd", "w.w.dd."],
                             {"r": "red2", "R": "red3", "d": "red1", "w": "paper", "y": "gold2"} | BLACK),
    # pets' faces, and the whole tortoise
    "pet_fox": (["f.....f", "ff...ff", "fffffff", "fkfffkf", "pfffffp", ".ppkpp.", "..ppp.."],
                {"f": "gold1", "p": "paper"} | BLACK),
    "pet_boar": (["s.....s", "ssssssd", "sksssks", "ssnnnss", "ssnknsd", ".snnnd.", "..ddd.."],
                 {"s": "skin2", "n": "skin3", "d": "skin1"} | BLACK),
    "pet_tortoise": (["..bbb..", ".bBbBb.", "bBbBbgg", "bbbbbgk", "eeeeegg", ".g..g.."],
                     {"b": "wood2", "B": "wood4", "g": "leaf3", "e": "earth3"} | BLACK),
    "pet_owl": (["b.....b", "bbbbbbb", "pppbppp", "pkpbpkp", "pppyppp", "bbbybbd", ".bbbdd."],
                {"b": "wood3", "p": "paper", "d": "wood2", "y": "gold2"} | BLACK),
    # signs
    "skull": ([".wwwww.", "wwwwwww", "wkkwkkw", "wkkwkkw", ".wwkww.", ".w.w.w."], {"w": "paper", "k": "ink"}),
    "star": (["...y...", "..yYy..", "yyYYyyy", ".yYyyo.", ".yyyyo.", "yyo.yoo"], GOLD),
    "clock": (["..www..", ".wwkww.", "wwwkwww", "wwwkkww", "wwwwwww", ".wwwww.", "..www.."], {"w": "paper", "k": "wood1"}),
    "lock": (["..sss..", ".s...s.", ".s...s.", "YYYYYYY", "yyykyyy", "yyykyyo", "yoooooo"], {"s": "stone4"} | GOLD | BLACK),
    "voice_speaking": (["...w...", "..ww.g.", "wwww..g", "wwww..g", "..ww.g.", "...w..."], {"w": "stone4", "g": "heal"}),
    "male": (["....bbb", ".....bb", ".bbb.b.", "b...b..", "b...b..", "b...b..", ".bbb..."], {"b": "blue2"}),
    "female": (["..rrr..", ".r...r.", ".r...r.", ".r...r.", "..rrr..", "...r...", "..rrr.."], {"r": "red3"}),
}

# One for each kind that has a picture and a name of its own.
FOOD = [
    DRAWINGS["food"],
    ([".....g.", "....gg.", "...rRr.", "...rRr.", "..rRrd.", ".rrrd..", "rrdd..."],
     {"r": "red2", "R": "red3", "d": "red1", "g": "leaf3"}),
    (["....b..", "....yy.", "...Yyy.", "...Yyyo", "..Yyyyo", "YYyyyo.", ".oooo.."], GOLD | {"b": "wood1"}),
    (["..bb...", ".BBBb.b", "BkBBbbb", "BBBBbbb", ".wwww.b", "..ww..."],
     {"B": "water3", "b": "water2", "w": "paper"} | BLACK),
    (["....eee", "..epeeo", ".eeopeo", "epeeoo.", "eopeo..", ".ooo..."], {"e": "wood4", "p": "paper", "o": "wood3"}),
    (["....g.g", ".....gg", "...cCg.", "..cCcc.", ".cCcc..", ".ccd...", "cd....."],
     {"c": "gold1", "C": "red3", "d": "gold0", "g": "leaf3"}),
    (["..ggg..", ".ggggg.", "rRrgrrr", "rrryrrd", "ryrrryd", ".rryrd.", "..rdd.."],
     {"r": "red2", "R": "red3", "d": "red1", "y": "gold3", "g": "leaf3"}),
    (["g..g..g", ".g.g.g.", "..ggg..", ".yoyoy.", ".oyoyo.", ".yoyoy.", "..oyo.."], GOLD | {"g": "leaf3"}),
    ([".....Y.", "...YYYY", ".YYYYYY", "yyyoyyy", "yoyyyyy", "yyyyoyy"], GOLD),
    (["..eee..", ".epeee.", "eppeepe", "eeeeeeo", "..ppp..", "..ppp..", "..ppp.."],
     {"e": "earth1", "o": "wood2", "p": "paper"}),
    (["...yy..", "..yYyy.", "g.YyYy.", "g.yYyyg", "gg.yygg", ".gg.gg.", "..ggg.."], GOLD | {"g": "leaf3"}),
    (["...d...", ".bbbbb.", "bdbdbdb", ".eeeee.", ".eEeeo.", "..eeo..", "...o..."],
     WOOD | {"d": "wood2", "e": "earth1", "E": "earth3", "o": "wood2"}),
]


def inline():
    for name, (rows, key) in DRAWINGS.items():
        yield name, draw(rows, key)
    for tier, tone in enumerate(TIERS):
        yield f"stone_{tier}", draw(CUT_STONE, gem(tone))
        yield f"soup_{tier}", draw(SOUP, WOOD | {"r": broth(tone), "g": "leaf3", "w": "stone4"})
        yield f"cross_seed_{tier}", draw(SEEDS, SACK | gem(tone))
    for kind, drawing in enumerate(FOOD):
        yield f"food_{kind}", draw(*drawing)
    yield "heart", draw(*DRAWINGS["Health"])
    yield "sword", draw(*DRAWINGS["Damage"])


def draw(rows, key):
    """Low drawings stand on the line, as letters do."""
    return Sprite(9, 9).rows(1, 8 - len(rows), rows, key).outline()
