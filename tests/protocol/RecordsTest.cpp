// Records whose messages are spelled in several ways, or leave things out.

#include <gtest/gtest.h>

#include "protocol/Arena.h"
#include "protocol/Breeding.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Effects.h"
#include "protocol/Market.h"
#include "protocol/Mounts.h"
#include "protocol/Potions.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "protocol/Sales.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"

namespace {

// The record starts from its own initialisers, so whatever the message leaves out keeps them.
// Exceptions pass through to the caller, which is what the EXPECT_THROW lines rely on.
template <class Record>
Record Read(std::string_view json) {
    const Value message = Json::Read(json);
    Record record;
    record.Read(Fields(message));
    return record;
}

TEST(Records, MountsAreSpelledInManyWays) {
    struct Row {
        const char* sent;
        bool (*holds)(const PlayerMount&);
    };
    // Each field has its own rule for choosing between spellings. is_baby and equipped win as soon
    // as they are present, even as 0 or null. A stage_index of 0, a null allowBreed and an empty
    // evo_rarity are passed over for the other spelling. An unreadable countdown becomes 0 without
    // stopping the fields after it, and petType counts for nothing unless isPet is set.
    const Row rows[] = {
        {R"({"is_baby": 0, "isBaby": 1})", [](auto& mount) { return !mount.IsBaby(); }},
        {R"({"isBaby": 1, "phase": 1})", [](auto& mount) { return mount.IsFeedWindowOpen(); }},
        {R"({"equipped": null, "isEquipped": true})", [](auto& mount) { return !mount.isEquipped; }},
        {R"({"isEquipped": true, "is_selected": 2})", [](auto& mount) { return mount.isEquipped && mount.isSelected; }},
        {R"({"stage_index": 0, "stageIndex": 3, "stage_total": 2, "stageTotal": 4})",
         [](auto& mount) { return mount.stage_index == 3 && mount.stage_total == 2; }},
        {R"({"allowBreed": null, "allow_breed": 1})", [](auto& mount) { return mount.allowBreed; }},
        {R"({"countdown_seconds": "soon", "gender": 1})",
         [](auto& mount) { return mount.countdown_seconds == 0 && mount.gender == 1; }},
        {R"({"petType": "fox", "petGrowth": 4})", [](auto& mount) { return mount.petType.empty(); }},
        {R"({"isPet": 1, "petType": "fox", "arenaEntryId": "a"})",
         [](auto& mount) { return mount.petType == "fox" && !mount.IsArenaLocked(); }},
        {R"({"evo_rarity": "", "evoRarity": "epic"})", [](auto& mount) { return mount.evo_rarity == "epic"; }},
        {R"({"babyQuest": {"fed": 1, "required": ["food", null]}})",
         [](auto& mount) { return mount.baby_quest->fed && mount.baby_quest->required[1].empty(); }},
        {R"({"ext_effect": null, "extEffect": [{"key": "Speed", "value": 5}, 3], "baby_effect": [{"value": -1}]})",
         [](auto& mount) { return mount.LineCount() == 1 && mount.HasLockedStats(); }},
    };
    for (const Row& row : rows) EXPECT_TRUE(row.holds(Read<PlayerMount>(row.sent))) << row.sent;
    // A word that is no flag rejects the whole mount instead of passing for false.
    EXPECT_THROW(Read<PlayerMount>(R"({"is_baby": "yes"})"), UnreadableMessage);
}

TEST(Records, BreedingKeepsWhatTheServerLeavesOut) {
    const auto countdown = Read<BabyStageUpdateMessage>(R"({"mountId": "m", "countdownSeconds": 13.5})");
    EXPECT_EQ(countdown.countdown_seconds, 14);
    // Empty optionals mean that the update said nothing about these effects, so the old ones
    // stand. The empty list below is different: it was sent, and says that there are none left.
    EXPECT_FALSE(countdown.ext_effect || countdown.baby_effect || countdown.evo_effect || countdown.baby_quest);
    const auto emptied = Read<BabyStageUpdateMessage>(R"({"baby_effect": []})");
    EXPECT_TRUE(emptied.baby_effect && emptied.baby_effect->empty());

    // The null among the deleted ids is dropped, and a twin that was announced but not sent stays
    // empty. The diamonds that were sent stay exact beyond what a float holds, and those that were
    // not are -1.
    const auto twins = Read<BreedingResultMessage>(
        R"({"success": true, "isTwin": true, "babyMount": {"id": "b"}, "deletedMountIds": ["p", null], "newRedDiamond": 20000001})");
    EXPECT_EQ(twins.babyMount->id, "b");
    EXPECT_FALSE(twins.babyMountTwin);
    EXPECT_EQ(twins.deletedMountIds.size(), 1u);
    EXPECT_EQ(twins.newRedDiamond, 20000001);
    EXPECT_EQ(twins.newGreenDiamond, -1);
    // Without success the baby is ignored, even though it was sent.
    EXPECT_FALSE(Read<BreedingResultMessage>(R"({"babyMount": {"id": "b"}})").babyMount);
}

// An absent or empty total must never reach the wallet as 0.
TEST(Records, TotalsThatWereNotSentAreMinusOne) {
    // The first message leaves the totals out, the second sends them as null, and both must come
    // out the same.
    for (const char* sent :
         {R"({"success": true})", R"({"newTotal": null, "newCurrencyTotal": null, "newGold": null})"}) {
        EXPECT_EQ(Read<SellItemResultMessage>(sent).newTotal, -1);
        EXPECT_EQ(Read<SellSkinResultMessage>(sent).newTotal, -1);
        EXPECT_EQ(Read<NpcTradeResultMessage>(sent).newCurrencyTotal, -1);
        EXPECT_EQ(Read<NpcTradeResetResultMessage>(sent).newCurrencyTotal, -1);
        EXPECT_EQ(Read<CraftingResult>(sent).EffectiveNewGold(), -1);
    }
    EXPECT_EQ(Read<NpcTradeResultMessage>(R"({"newCurrencyTotal": 16777217})").newCurrencyTotal, 16777217);
    // 0 is a real amount here: it must not be taken for missing and replaced by the 300 of the
    // other spelling.
    EXPECT_EQ(Read<CraftingResult>(R"({"newGold": 0, "new_gold": 300})").EffectiveNewGold(), 0);
}

TEST(Records, WorkshopsMoveTheRefineCountOutOfTheLines) {
    // The count travels as a line among the effects. It is cut from 3.9 to 3 and taken out, and
    // the lines that remain replace the old stats, so both lists end up equal.
    const auto refined = Read<RefineResultMessage>(R"({"success": true, "rune": {"id": "r", "stats": [{"key": "old"}],
        "extEffects": [{"key": "COUNT_refine", "value": 3.9}, {"key": "Armor", "value": 2}]}})");
    EXPECT_EQ(refined.countRefine, 3);
    EXPECT_EQ(refined.rune->stats, (std::vector<Stat>{{"Armor", 2}}));
    EXPECT_EQ(refined.rune->extEffects, refined.rune->stats);
    // Without such a line the rune's own countRefine is used.
    EXPECT_EQ(Read<RefineResultMessage>(R"({"success": true, "rune": {"countRefine": 4}})").countRefine, 4);

    // The result's type may be sent as a name or as a number.
    EXPECT_EQ(Read<CraftingResult>(R"({"resultMessage": {"Type": "Success"}})").resultMessage->Type,
              ResultType::Success);
    EXPECT_EQ(Read<CraftingResult>(R"({"resultMessage": {"Type": 1}})").resultMessage->Type, ResultType::Failed);
}

// Whichever message brings it: the next refining is paid by it, and no line may show it.
TEST(Records, RunesKnowHowOftenTheyWereRefined) {
    // The key is matched whatever its case. The first count wins and is rounded, 3.5 to 4, unlike
    // the cut in a refine result; the later 9 is ignored, but its line is removed as well.
    const auto rune = Read<PlayerItem>(R"({"itemType": "Rune", "stats": [{"key": "count_refine", "value": 3.5},
        {"key": "Armor", "value": 2}, {"key": "Count_Refine", "value": 9}]})");
    EXPECT_EQ(rune.countRefine, 4);
    EXPECT_EQ(rune.stats, (std::vector<Stat>{{"Armor", 2}}));
    // Any item that is not a rune keeps the line as an ordinary stat.
    EXPECT_EQ(Read<PlayerItem>(R"({"itemType": "weapon", "stats": [{"key": "Count_Refine"}]})").stats.size(), 1u);
}

TEST(Records, ItemsHaveANumberOrLinesAsTheirEffect) {
    // The same key carries either a number, read as the hatching time, or a list of lines. When it
    // is a list, the lines go to extEffects and the number stays 0.
    const auto egg = Read<PlayerItem>(R"({"ext_effect": 90, "extEffects": [{"key": "Armor", "value": 2}]})");
    EXPECT_EQ(egg.HatchSeconds(), 90);
    EXPECT_EQ(egg.extEffects, (std::vector<Stat>{{"Armor", 2}}));
    const auto soup = Read<PlayerItem>(R"({"ext_effect": [{"key": "Armor", "value": 2}]})");
    EXPECT_EQ(soup.extEffects, egg.extEffects);
    EXPECT_EQ(soup.ext_effect, 0);
}

TEST(Records, BrewedPotionsAndHerbs) {
    const auto brewed = Read<PotionExtractResultMessage>(R"({"success": true, "newGold": 12,
        "stacks": [{"id": "a", "itemType": "stone"}, {"id": "b"}], "potion": {"id": "p", "amount": 35.8}})");
    // The stacks count as herbs whatever type the message gives them, or if it gives none.
    EXPECT_EQ(brewed.stacks[0].itemType, "herb");
    EXPECT_EQ(brewed.stacks[1].itemType, "herb");
    // The amount becomes the potion's one stat, with 35.8 cut to 35. A potion without an id is
    // treated as not sent.
    EXPECT_EQ(brewed.potion->stats, (std::vector<Stat>{{"HealHp", 35}}));
    EXPECT_FALSE(Read<PotionExtractResultMessage>(R"({"success": true, "potion": {"amount": 3}})").potion);
}

TEST(Records, ListingsNameTheirMountInTwoPlaces) {
    const auto listing =
        Read<MarketListing>(R"({"price": 1, "mount": {"type": "wolf"}, "mountType": "horse", "evolved": 3})");
    // The type inside the mount comes first, and the outer one steps in when that is empty.
    // Without a number of its own, available takes the total.
    EXPECT_EQ(listing.mountType, "wolf");
    EXPECT_EQ(listing.mountEvolved, 3);
    EXPECT_EQ(Read<MarketListing>(R"({"price": 1, "mount": {"type": ""}, "mountType": "horse"})").mountType, "horse");
    EXPECT_EQ(Read<MarketBrowseResult>(R"({"total": 7})").available, 7);
}

TEST(Records, AnOfferWhosePriceIsNoWholeNumberIsNone) {
    // An empty price means that the offer was dropped from the page. Negative prices become 0 and
    // huge ones stop at INT_MAX, but fractions, booleans and null are refused. "9.00" is plainly
    // 9, while "1.000" could be one or a thousand depending on who wrote it, and is refused too.
    const std::pair<const char*, std::optional<int>> rows[] = {
        {R"({"price": 250})", 250},       {R"({"price": 250.0})", 250},
        {R"({"price": "1,250"})", 1250},  {R"({"price": " 42 "})", 42},
        {R"({"price": "9.00"})", 9},      {R"({"price": 0})", 0},
        {R"({"price": -5})", 0},          {R"({"price": 3e9})", INT_MAX},
        {R"({"price": 0.4})", {}},        {R"({"price": "1.000"})", {}},
        {R"({"price": false})", {}},      {R"({"price": true})", {}},
        {R"({"price": null})", {}},       {R"({"price": "soon"})", {}},
        {R"({"price": ""})", {}},         {R"({})", {}},
        {R"({"price": "1.000,00"})", {}},
    };
    for (const auto& [offer, price] : rows) {
        const auto page = Read<MarketBrowseResult>(R"({"listings": [)" + std::string(offer) + "]}");
        std::optional<int> read;
        // The page holds one listing or none, and the loop leaves the price empty for none; taking
        // the first element of an empty list would be undefined.
        for (const MarketListing& listing : page.listings) read = listing.price;
        EXPECT_EQ(read, price) << offer;
    }
}

TEST(Records, ClanLevelsHaveABoundedRowOfStones) {
    auto stones = [](const char* sent) { return Read<ClanLevelStateMessage>(sent).stones; };
    // With nothing sent there are five levels of 0 stones.
    EXPECT_EQ(stones("{}"), std::vector<int>(5));
    // The row is cut to maxLevel, so the 9 is lost, and halves round to the even side. What is no
    // number counts as 0 and keeps its place.
    EXPECT_EQ(stones(R"({"maxLevel": 3, "stones": [20, 2.5, 3.5, 9]})"), (std::vector<int>{20, 2, 4}));
    EXPECT_EQ(stones(R"({"maxLevel": 3, "stones": [7, {}, null]})"), (std::vector<int>{7, 0, 0}));
    EXPECT_TRUE(stones(R"({"maxLevel": -1})").empty());
    // The length comes from the message, so it is capped at 100; otherwise one number could demand
    // room for two billion entries.
    EXPECT_EQ(stones(R"({"maxLevel": 2000000000})").size(), 100u);
}

TEST(Records, ClanThingsTellAbsentFromNil) {
    // An absent key keeps the default, but a null replaces it: the rarity becomes empty and the
    // slots go from 20 to 0. A pet's slot becomes -1, since 0 is a slot of its own.
    EXPECT_EQ(Read<ClanObjectData>("{}").rarity, "common");
    EXPECT_EQ(Read<ClanObjectData>(R"({"rarity": null})").rarity, "");
    EXPECT_EQ(Read<ClanPetData>(R"({"id": "p", "slotIndex": null})").slotIndex, -1);
    EXPECT_EQ(Read<ClanPetData>(R"({"id": "p", "slotIndex": 0})").slotIndex, 0);
    EXPECT_EQ(Read<ClanUpkeepStateMessage>(R"({"slots": null})").slots, 0);
    EXPECT_EQ(Read<ClanUpkeepStateMessage>("{}").slots, 20);
    // The mere presence of the key counts here, even with null as its value.
    EXPECT_TRUE(Read<ClanStoragePermissionMessage>(R"({"canEdit": null})").hasCanEdit);
    // Entries with an empty id, or that are no records, are left out of the list.
    EXPECT_EQ(Read<ClanPetListMessage>(R"({"pets": [{"id": ""}, {"id": "p"}, 7]})").pets.size(), 1u);
}

TEST(Records, CastsNeedASize) {
    // Each shape looks for its own measure: a ring for ringRadius, a storm for poolRadius, and a
    // cast without a shape for zones. That is why the ring below is skipped although it has a
    // zone.
    for (const char* seen : {R"({"zones": [{"x": 1}]})", R"({"shape": "ring", "ringRadius": 3})",
                             R"({"shape": "storm", "poolRadius": 2})"})
        EXPECT_NO_THROW(Read<VfxCastMessage>(seen)) << seen;
    for (const char* unseen : {"{}", R"({"shape": "ring", "zones": [{"x": 1}]})", R"({"shape": "pool"})"})
        EXPECT_THROW(Read<VfxCastMessage>(unseen), SkippedRecord) << unseen;
}

TEST(Records, ChunksHoldObjectsByTheirIds) {
    // An object's id is its key in the chunk, not a field inside it. Capitalised keys and both
    // spellings of the health are understood, and the null object is dropped.
    const auto message = Read<ChunkDataMessage>(R"({"MapId": "m", "Chunks": {"1:2": {
        "a": {"X": 3, "maxHealth": 40}, "b": {"maxhealth": 30}, "c": null}}, "unloadChunks": ["0:0"]})");
    EXPECT_EQ(message.mapId, "m");
    ASSERT_EQ(message.chunks.size(), 1u);
    const auto& objects = message.chunks[0].objects;
    ASSERT_EQ(objects.size(), 2u);
    EXPECT_EQ(objects[0].id, "a");
    EXPECT_EQ(objects[0].x, 3);
    EXPECT_EQ(objects[0].maxhealth, 40);
    EXPECT_EQ(objects[1].maxhealth, 30);
    // A list in place of the map is an error for the whole message, not an empty set of chunks.
    EXPECT_THROW(Read<ChunkDataMessage>(R"({"chunks": [1]})"), UnreadableMessage);
}

TEST(Records, LogEntriesCarryValuesAndLists) {
    const auto entry = Read<GameLogEntry>(R"({"type": "boss_kill", "args": {"gold": "500", "first": "TRUE", "one": 1,
        "items": [{"t": "stone", "e": 3, "q": -4}]}})");
    EXPECT_EQ(entry.Num("gold"), 500);
    // Numbers may come as text, and a word reads as 0. Flag is the other way round: it takes the
    // text "TRUE" but not the number 1.
    EXPECT_EQ(entry.Num("first"), 0);
    EXPECT_TRUE(entry.Flag("first"));
    EXPECT_FALSE(entry.Flag("one"));
    ASSERT_EQ(entry.Items("items").size(), 1u);
    // An item without a kind is called "item", and its quantity is raised to at least 1, here from
    // -4. Asking for items under a key that holds no list gives none.
    EXPECT_EQ(entry.Items("items")[0].k, "item");
    EXPECT_EQ(entry.Items("items")[0].q, 1);
    EXPECT_TRUE(entry.Items("gold").empty());
    EXPECT_THROW(Read<GameLogEntry>("{}"), SkippedRecord);
}

TEST(Records, FightersInTheArena) {
    const auto pit = Read<MountBattlePit>(R"({"a": {"maxHp": 0, "cycleMs": 20, "evo": 5}, "pathA": [1, 2, 3, 4, 5],
        "ev": [1, null, "x", [2]]})");
    // Values that would break a fight are raised: no health to 1, and a cycle of 20 ms to 100. A
    // fighter who is absent altogether keeps the initial 640 instead.
    EXPECT_EQ(pit.a.maxHp, 1);
    EXPECT_EQ(pit.a.speed, 0.1f);
    EXPECT_EQ(pit.a.cycleMs, 100);
    EXPECT_EQ(pit.b.cycleMs, 640);  // nobody there
    // Numbers are taken in pairs, so the odd 5 at the end is dropped.
    EXPECT_EQ(pit.pathA, (std::vector<Vec2>{{1, 2}, {3, 4}}));
    // A null stays in the row as 0, while text and lists are left out.
    EXPECT_EQ(pit.ev, (std::vector<float>{1, 0}));
    const auto snapshot =
        Read<MountBattleSnapshot>(R"({"pits": [{"key": "west", "pathA": [1, 1e30]}, {"key": "east"}]})");
    // One impossible point costs the whole pit, but the other pits of the snapshot remain.
    EXPECT_FALSE(snapshot.Pit("west")) << "its way leads off every map";
    EXPECT_EQ(snapshot.Pit("east")->phase, "idle");
}

TEST(Records, GoldenHoursAreLabelled) {
    // The label shows up to two decimals without trailing zeros, so 1.9995 is rounded to "x2" and
    // not written as "x2.00".
    for (auto [multiplier, label] :
         {std::pair(2.0f, "x2"), {1.5f, "x1.5"}, {1.25f, "x1.25"}, {1.9995f, "x2"}, {0.0f, "x0"}})
        EXPECT_EQ((GoldenHourStateMessage{.multiplier = multiplier}.MultiplierLabel()), label);
}

}  // namespace
