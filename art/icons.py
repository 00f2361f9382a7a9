"""Every icon under the name by which the game asks for it.

To add an item, write one short drawing function in icon_goods.py and name it in its list; its row in
assets/data/items.json says how many pictures there are.
"""
import icon_buildings
import icon_clan
from icon_gear import gear, helmet, armor, cloak, boots, silhouette, weapon
from icon_goods import TIERS, chest, coin, diamond, diamonds, goods, medal, quest_point
from icon_inline import inline
from icon_menu import horseshoe, mannequin, menu
from icon_signs import effects, mounts, stats
from pixels import Frame

FOLDERS = {"weapon": "Weapon"}      # elsewhere an item type's folder has the type's own name
IN_SHOP = {("food", 0), ("food", 4), ("potion", 1)}


def frames():
    for kind, tier, picture in (*gear(), *goods()):
        yield Frame(f"ItemIcons/{FOLDERS.get(kind, kind)}/{kind}_{tier}", picture)
        if (kind, tier) in IN_SHOP:
            yield Frame(f"ShopIcons/{kind}_{tier}", picture)
    for kind, tier, picture in mounts():
        yield Frame(f"MountIcons/{kind}/{kind}_{tier}", picture)
    for folder, pictures in (("Stat", stats()), ("Stat", icon_clan.stats()), ("Element", icon_clan.elements()),
                             ("Effect", effects()), ("Menu", menu()), ("Hud", icon_clan.hud()),
                             ("Building", icon_buildings.buildings()), ("Inline", inline()),
                             ("Inline", icon_buildings.skins())):
        for name, picture in pictures:
            yield Frame(f"Icons/{folder}/{name}", picture)

    for name, picture, pivot in icon_clan.pet_states():
        yield Frame(f"Icons/PetState/{name}", picture, pivot)

    yield Frame("ItemIcons/Currency/gold", coin())
    yield Frame("ItemIcons/Currency/green_diamond", diamond("leaf2", "leaf3", "heal", "paper"))
    yield Frame("ItemIcons/Currency/red_diamond", diamond("red0", "red1", "red2", "red3"))
    yield Frame("ItemIcons/quest/quest_point", quest_point())
    yield Frame("ItemIcons/backpack/backpack_0", mannequin())
    yield Frame("Icons/war_merit", medal("red", "gold", "star"))
    for name in ("Icons/clan_war_merit", "Icons/Stat/clan_war_merit"):  # a building's price names it like a stat
        yield Frame(name, medal("blue", "steel", "blades"))

    for slot, picture in (("weapon", weapon(2)), ("helmet", helmet(2)), ("armor", armor(2)), ("cloak", cloak(2)),
                          ("boots", boots(2)), ("mount", horseshoe())):
        yield Frame("Icons/EquipmentSlots/" + slot, silhouette(picture))
    for rarity, tone in zip(("common", "rare", "epic", "legend", "mystic"), TIERS):
        yield Frame("ShopIcons/box-" + rarity, chest(tone))
    for name, picture in diamonds():
        yield Frame("ShopIcons/" + name, picture)
