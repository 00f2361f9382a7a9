/*
 * Gathers what the client knows at this moment into one nested Value. DescribeSeenWorld is the
 * entry: it asks one static helper for each part, walks the nodes below Loop::Root for units,
 * tiles and loot, and puts the results under fixed keys. The helpers read session caches or
 * whatever panel is open and change nothing. Things are mostly keyed by their id, so that two
 * descriptions can be compared whatever the order. An unknown part is nil in some helpers, such as
 * the clan, but an empty map in others, such as the skins.
 */
#include "app/SeenWorld.h"

#include "actors/AutoFarmSession.h"
#include "actors/Player.h"
#include "actors/RemotePlayer.h"
#include "bag/GroundLootItem.h"
#include "clan/ClanStorageSection.h"
#include "engine/Loop.h"
#include "engine/Numbers.h"
#include "garden/GardenPanelUI.h"
#include "items/EquipmentManager.h"
#include "items/InventoryController.h"
#include "items/QuestSession.h"
#include "land/ClanObjectBase.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "monsters/MonsterController.h"
#include "protocol/Backpacks.h"
#include "session/ClanCache.h"
#include "session/ClanSupplies.h"
#include "session/ClanZones.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "session/Protection.h"
#include "session/SessionCaches.h"
#include "trade/NpcTradeController.h"
#include "ui/PanelDirectory.h"
#include "world/FarmTile.h"

// Serves players and monsters alike through their common base. The record is used without a test,
// so a unit must have one before it is described.
static Value DescribeUnit(PlayerBase& unit) {
    const Vec2 position = unit.node.Position();
    return Value::Map(
        {{"x", position.x}, {"y", position.y}, {"health", unit.PlayerData()->health}, {"isDead", unit.IsDead()}});
}

// Extends the map of DescribeUnit. Protection is asked by username and not through the unit, so
// both answers are what the session holds about that name.
static Value DescribePlayer(PlayerBase& unit) {
    Value player = DescribeUnit(unit);
    const PlayerObject& data = *unit.PlayerData();
    player.Set("displayName", data.displayName);
    player.Set("isMounted", unit.IsMounted());
    player.Set("isSafe", Protection::IsUserInSafeZone(data.username));
    player.Set("isShielded", Protection::GetShieldExpireAt(data.username) > 0);
    return player;
}

// "Damage 12, Damage 7"
static std::string DescribeLines(const PlayerItem& item) {
    // The separator goes before each line but the first. Values are rounded to whole numbers,
    // halves away from zero, so 11.5 is told as 12. The order of item.stats is kept: the same
    // stats in another order give another text.
    std::string lines;
    for (const Stat& line : item.stats)
        lines += (lines.empty() ? "" : ", ") + line.key + " " + std::to_string(std::lround(line.value));
    return lines;
}

// An entry holds either an item or a mount, and the two give different keys; only isListed is
// common to both.
static Value DescribeThing(const BagEntry& entry) {
    Value thing = Value::Map({{"isListed", entry.IsMarketListed()}});
    if (const PlayerItem* item = entry.Item()) {
        thing.Set("quantity", item->quantity);
        thing.Set("evolved", item->evolved);
        thing.Set("lines", DescribeLines(*item));
        thing.Set("countRefine", item->countRefine);
    } else {
        // Reached when there is no item, and used without a test: an empty entry must not be
        // passed in.
        const PlayerMount& mount = *entry.Mount();
        thing.Set("arena", Filled("{0} {1} {2}", mount.arenaEntryId, mount.arenaPoints, mount.LineCount()));
    }
    return thing;
}

// What lies in each place, by its id.
static Value DescribeBag(const InventoryController& controller) {
    constexpr const char* Names[] = {"worn", "quickBar", "itemPage", "mountPage"};  // in the order of BagPlace
    Value bag = Value::Map();
    // The index is cast to BagPlace, so Names must follow that enum in order and length. A new
    // place goes untold until its name is added here, and one inserted in the middle would shift
    // the names after it.
    for (size_t place = 0; place < std::size(Names); ++place) {
        Value things = Value::Map();
        for (const BagEntry& entry : controller.In(BagPlace(place))) things.Set(entry.Id(), DescribeThing(entry));
        bag.Set(Names[place], std::move(things));
    }
    return bag;
}

// A map used as a set: the ids count, and true is a mere filler. It is empty both when no skin is
// owned and while the cache is not filled.
static Value DescribeSkins() {
    Value skins = Value::Map();
    if (const auto* known = Cosmetics::CachedPlayerSkins())
        for (const PlayerSkinData& skin : *known) skins.Set(skin.id, true);
    return skins;
}

// Being for sale is asked first, so an outfit that is listed and active at once is told as "for
// sale".
static Value DescribeOutfits() {
    Value outfits = Value::Map();
    if (const auto* known = Cosmetics::CachedPlayerOutfits())
        for (const PlayerOutfitData& outfit : *known)
            outfits.Set(outfit.id, outfit.isMarketListed ? "for sale" : outfit.isActive ? "active" : "spare");
    return outfits;
}

// Of each saved set the ids of its pieces.
static Value DescribeLoadouts() {
    Value loadouts = Value::Map();
    if (const auto& known = SessionCaches::CachedBackpacks())
        for (const BackpackDto& backpack : known->backpacks) {
            std::string pieces;
            // An empty slot still adds its space, so the position tells the slot: pieces a, none
            // and c in the first three slots begin the text with "a", two spaces and "c". Changing
            // the order of EquipmentManager::Slots changes every text.
            for (const char* slot : EquipmentManager::Slots) pieces += backpack.GetSlot(slot) + " ";
            loadouts.Set(backpack.id, pieces);
        }
    return loadouts;
}

// Of a quest only its progress is told; the points are added apart from this, as quest_point.
static Value DescribeQuests() {
    Value quests = Value::Map();
    for (const QuestEntryData& quest : QuestSession::State().quests) quests.Set(quest.id, quest.progress);
    return quests;
}

// To which clan the player belongs, and who else with which rank; nil while that is unknown.
static Value DescribeClan() {
    const ClanInfoMessage* info = ClanCache::LastInfo();
    if (!info) return {};
    Value ranks = Value::Map();
    for (const ClanMemberData& member : info->members) ranks.Set(member.username, member.rank);
    // The ranks come from the last info message, the name from ClanCache itself.
    return Value::Map({{"name", ClanCache::ClanName()}, {"ranks", std::move(ranks)}});
}

// The clans' buildings, each with how it is: "storage 2 alive gold build".
static Value DescribeBuildings() {
    Value buildings = Value::Map();
    // The map can hold an entry without a building, hence the test before it is used. Build mode
    // belongs to the owning clan, so it shows on all of that clan's buildings at once. An empty
    // skin or no build mode leaves its space in the text: "storage 2 alive" is then followed by
    // two spaces.
    for (const auto& [id, building] : ClanObjectBase::AllObjects())
        if (building)
            buildings.Set(
                id, Value::Map({{"health", building->Health()},
                                {"how", Filled("{0} {1} {2} {3} {4}", building->ObjectType(), building->Data().level,
                                               building->IsCollapsed() ? "collapsed" : "alive", building->Data().skin,
                                               ClanZones::IsClanBuildMode(building->OwnerClanId()) ? "build" : "")}}));
    return buildings;
}

// The pets on this map, each with how it is: "fox 25 alive neutral", and by whom it is carried.
static Value DescribePets() {
    Value pets = Value::Map();
    for (const ClanPetController* pet : ClanPetManager::AllPets()) {
        const ClanPetData& data = pet->Data();
        // AllPets also holds pets that are on another map; they are left out here. Growth is
        // rounded, so that a fraction makes no difference: 24.6 is told as 25.
        if (!data.remoteMap)
            pets.Set(data.id, Filled("{0} {1} {2} {3} {4}", data.type, Rounded(data.growth), data.state, data.stance,
                                     data.carriedBy));
    }
    return pets;
}

// What a villager has given today, by deal, while somebody trades.
static Value DescribeDeals() {
    const auto* panel = PanelDirectory::Get<NpcTradeController>();
    // Nil without an open panel, which differs from the empty map of a trade in which nothing was
    // given yet.
    if (!panel || !panel->IsOpen()) return {};
    Value deals = Value::Map();
    for (const auto& [tradeId, used] : panel->UsedToday())
        if (used > 0) deals.Set(tradeId, used);
    return deals;
}

// What the own clan has for its level and its land, nil while that is unknown.
static Value DescribeSupplies() {
    // Two caches are asked for the same clan, and both must know it: with only one of them filled
    // the answer is nil and not half a map.
    const ClanLevelStateMessage* level = ClanLevelCache::Get(ClanCache::ClanId());
    const ClanUpkeepStateMessage* upkeep = ClanUpkeepCache::Get(ClanCache::ClanId());
    if (!level || !upkeep) return {};
    return Value::Map({{"stones", Value::ListOf(level->stones)},
                       {"material", upkeep->material},
                       {"wood", upkeep->wood},
                       {"iron", upkeep->iron}});
}

// What lies in the storehouse that is looked at, nil without one.
static Value DescribeStorehouse() {
    Value storehouse;
    PanelDirectory::CanvasNode()->Each<ClanStorageSection>([&](ClanStorageSection& section) {
        // Leaves the lambda only; the walk goes on to the next section. Should several show
        // something, the one visited last is told.
        if (!section.Shown()) return;
        Value things = Value::Map();
        for (const ClanStorageItemData& thing : section.Shown()->items) things.Set(thing.id, thing.quantity);
        storehouse = Value::Map({{"objectId", section.Shown()->objectId}, {"things", std::move(things)}});
    });
    return storehouse;
}

// What grows in the garden that is looked at: of each plot "tier yield wateredAt".
static Value DescribeGarden() {
    const auto* panel = PanelDirectory::Get<GardenPanelUI>();
    // A panel can be open with nothing to show yet, so this is asked as well.
    if (!panel || !panel->IsOpen() || !panel->Shown()) return {};
    // A list and not a map: a plot is known by its position alone, so the order of the panel's
    // plots must be kept.
    Value plots = Value::List();
    for (const GardenPlotData& plot : panel->Shown()->plots)
        plots.Add(Filled("{0} {1} {2}", plot.seed, plot.yld, plot.wateredAt));
    return Value::Map({{"objectId", panel->ObjectId()}, {"plots", std::move(plots)}});
}

// Needs the player's record and the bag controller, and gives nil while either is missing.
// Everything is read in one call without waiting in between, so the parts belong to the same
// moment.
Value DescribeSeenWorld() {
    const PlayerObject* own = GameManager::PlayerData();
    const InventoryController* controller = InventoryController::Instance.Get();
    if (!own || !controller) return {};
    const AvatarData* avatar = Cosmetics::CachedPlayerAvatar();
    Value players = Value::Map(), monsters = Value::Map(), tiles = Value::Map(), loot = Value::Map();
    const Node& world = Loop::Root();
    // The own player and the others go into one map by username; the top-level "username" tells
    // which of them is the own one.
    const auto add = [&](PlayerBase& unit) { players.Set(unit.PlayerData()->username, DescribePlayer(unit)); };
    world.Each<Player>(add, true);
    world.Each<RemotePlayer>(add, true);
    world.Each<MonsterController>(
        [&](MonsterController& monster) {
            // Dead monsters are left out, whereas dead players stay in their map with isDead set.
            if (!monster.IsDead()) monsters.Set(monster.InstanceID(), DescribeUnit(monster));
        },
        true);
    // Of a tile its health is told, of loot just that it is there.
    world.Each<FarmTile>([&](FarmTile& tile) { tiles.Set(tile.Id, tile.Health()); }, true);
    world.Each<GroundLootItem>([&](GroundLootItem& thing) { loot.Set(thing.Data().id, true); }, true);
    return Value::Map({{"username", own->username},
                       {"map", MapSession::CurrentMapId()},
                       {"level", own->level},
                       {"gold", own->gold},
                       {"red_diamond", own->red_diamond},
                       {"green_diamond", own->green_diamond},
                       {"maxHealth", own->maxHealth},
                       {"atk", own->atk},
                       {"armor", own->armor},
                       {"speed", own->speed},
                       {"bag", DescribeBag(*controller)},
                       {"loadouts", DescribeLoadouts()},
                       {"skins", DescribeSkins()},
                       {"outfits", DescribeOutfits()},
                       {"avatar", avatar ? avatar->outfitId : ""},
                       {"hasSoup", Protection::GetActiveSoup() != nullptr},
                       {"isFarming", AutoFarmSession::Active()},
                       {"quest_point", QuestSession::Point()},
                       {"quests", DescribeQuests()},
                       {"clan", DescribeClan()},
                       {"buildings", DescribeBuildings()},
                       {"pets", DescribePets()},
                       {"deals", DescribeDeals()},
                       {"supplies", DescribeSupplies()},
                       {"storehouse", DescribeStorehouse()},
                       {"garden", DescribeGarden()},
                       {"players", std::move(players)},
                       {"monsters", std::move(monsters)},
                       {"tiles", std::move(tiles)},
                       {"loot", std::move(loot)}});
}
