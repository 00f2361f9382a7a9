/*
 * Takes a record apart into names and values through MEMBERS, looks up each name among the keys of
 * a message, and counts which values agree. Compare does so for one record and one map. IsSame
 * judges a single value by the member's type and hands records inside to CompareWithBest, which
 * tries the value itself and what lies within it and keeps the best match. They call each other as
 * deep as the records go, and the findings come back up in a Comparison.
 */
#pragma once
// Compares records with the messages they were read from, member by member: what a message holds under a member's name
// must have arrived there. Two hands wrote the two sides, so that each finds the other's mistakes.

#include <algorithm>
#include <cmath>
#include <set>
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/Utf8.h"
#include "protocol/Arena.h"
#include "protocol/Backpacks.h"
#include "protocol/Breeding.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Effects.h"
#include "protocol/Garden.h"
#include "protocol/Market.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "protocol/Sales.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"
#include "session/MountArenaSched.h"

// The names and the values of all members. Does not compile until every one of them is listed.
#define MEMBERS(Record, ...)                                   \
    inline auto MembersOf(const Record& record) {              \
        const auto& [__VA_ARGS__] = record;                    \
        return std::pair(#__VA_ARGS__, std::tie(__VA_ARGS__)); \
    }

// clang-format off
MEMBERS(MountArenaSched, regOpenAt, regEndAt, startAt, endAt)
MEMBERS(MountBattleLine, k, v)
MEMBERS(MountBattleFighter, entryId, tenant, server, owner, type, tier, maxHp, speed, cycleMs, lines, evoKey, evoValue,
       evoRarity, wins, losses)
MEMBERS(MountBattlePit, key, phase, fightId, startAt, a, b, ev, pathA, pathB, contactMs, endMs, winner, ko)
MEMBERS(MountBattleSnapshot, home, pits, baseStats)
MEMBERS(MountArenaBoardEntry, id, tenant, server, owner, type, status, tier, lines, wins, losses)
MEMBERS(MountArenaBoardFight, pit, a, b, startAt, endAt)
MEMBERS(MountArenaPairing, a, b)
MEMBERS(MountArenaBoard, home, entries, fights, upcoming)
MEMBERS(MountArenaNpcInfo, available, registered, entryId, mountId, status, wins, losses, ahead, cap, meritToWar, keys)
MEMBERS(ClanData, id, name, description, leaderId, leaderName, level, clanWarMerit, budget, maxSlots, storageSlots,
       memberCount, storageCount, medicalCount, ballistaCount, cannonCount, petCount, petCapacity, hasZone)
MEMBERS(ClanMemberData, id, playerId, username, displayName, rank, contributionPoints, level, joinedAt, isOnline,
       avatar)
MEMBERS(ClanResultMessage, success, action, message, clan, newGreenDiamond)
MEMBERS(ClanInfoMessage, hasClan, clan, members, myRank)
MEMBERS(ClanInviteResultMessage, success, message)
MEMBERS(ClanInviteReceivedMessage, inviterUsername, inviterDisplayName, clanName, clanId)
MEMBERS(ClanInviteRespondResultMessage, success, message, targetUsername)
MEMBERS(ClanMemberActionResultMessage, success, action, message, targetUsername)
MEMBERS(ClanKickedMessage, clanName, message)
MEMBERS(GardenPlotData, i, stage, seed, yld, plantedAt, readyAt, needsCare, thirstAt, wateredAt, growMs, witherAt,
       owner, mine, bonus, bonusYield)
MEMBERS(GardenStateMessage, objectId, plotCount, cols, plots, now, crossFromMs, crossToMs, syncMs, maxYield, growMs)
MEMBERS(GardenGain, itemType, evolved, quantity)
MEMBERS(GardenResultMessage, action, ok, code, message, plot, stacks, gains)
MEMBERS(ClanPetData, id, type, name, clanId, clanName, x, y, health, maxHealth, speed, atkSpeed, effectType,
       effectRate, rarity, baseEffect, extEffect, element, growth, isAdult, isHungry, hungryFood, feedCount,
       carriedBy, stance, effectiveStance, slotIndex, state, reviveAvailableAt, overflow, buildWaiting, ownerName,
       remoteMap, isWild, saysWhere, saysExtEffect)
MEMBERS(ClanPetListMessage, pets)
MEMBERS(ClanPetPositionUpdate, id, x, y, state, dirX, dirY)
MEMBERS(ClanPetPositionsBatchMessage, updates)
MEMBERS(ClanPetAttackStartMessage, id, targetUsername, targetPetId, dirX, dirY, attackInterval)
MEMBERS(ClanPetAttackHitMessage, id, targetUsername, targetPetId, damage, isCrit, reflectDamage, lifestealHeal, health,
       maxHealth, targetHealth, targetMaxHealth, dirX, dirY)
MEMBERS(ClanPetDamagedMessage, id, newHealth, damage, isCrit, attackerUsername, lifestealHeal, reflectDamage)
MEMBERS(ClanPetHealedMessage, id, newHealth, maxHealth, heal)
MEMBERS(ClanPetHpEntry, id, hp, max)
MEMBERS(ClanPetDiedMessage, id, killerUsername, reason)
MEMBERS(ClanPetResultMessage, action, ok, code, message)
MEMBERS(WildPetCaptureMessage, id, progress, diameter, ropes, wantsFood, food)
MEMBERS(PetInventoryItem, id, type, name, element, rarity, effectType, effectRate, baseEffect, growth, isAdult)
MEMBERS(PetInventoryMessage, pets)
MEMBERS(ClanObjectData, id, type, x, y, level, health, maxHealth, upgradeRate, rarity, range, state, decayAt, stats,
       storageSlot, gardenPlot, justBuilt, skin)
MEMBERS(ClanZoneData, clanId, clanName, centerX, centerY, size, skinEvolved, buildMode, buildModeNextToggleAt,
       raidShieldUntil, upkeepDecayAt, objects)
MEMBERS(ClanZoneListMessage, zones)
MEMBERS(ClanZoneResultMessage, action, ok, code, message)
MEMBERS(ClanObjectDamagedMessage, id, newHealth, damage, isCrit, attackerUsername)
MEMBERS(ClanObjectCollapsedMessage, id, decayAt)
MEMBERS(ClanObjectRestoredMessage, id, health, maxHealth)
MEMBERS(BuildingSkinEntry, id, skinKey, state)
MEMBERS(BuildingSkinListMessage, objectId, objectType, currentSkin, canApply, skins)
MEMBERS(BuildingSkinResultMessage, ok, code, objectId)
MEMBERS(ClanTurretFireMessage, id, type, fromX, fromY, targetX, targetY, flightMs, aoeRange, rangeRadius)
MEMBERS(ClanTurretHitMessage, id, type, targetUsername, damage, isCrit, health, maxHealth)
MEMBERS(ClanBuildCostData, itemType, quantity)
MEMBERS(ClanBuildEntryData, type, requirements)
MEMBERS(ClanBuildCatalogMessage, buildMode, canBuild, nextToggleAt, buildings)
MEMBERS(ClanCostLineData, itemType, quantity, have)
MEMBERS(ClanCostQuoteMessage, action, ok, code, message, messageArgs, objectId, objectType, level, canAfford, lines)
MEMBERS(ClanBuildModeMessage, clanId, buildMode, nextToggleAt)
MEMBERS(ClanHealMessage, username, heal, health, maxHealth)
MEMBERS(ClanLevelStateMessage, clanId, level, stones, perLevel, maxLevel, dailyMerit)
MEMBERS(ClanLevelResultMessage, op, success, message, tier, stacks)
MEMBERS(ClanUpkeepStateMessage, clanId, material, wood, iron, pendingMaterial, pendingWood, pendingIron, needMaterial,
       needWood, needIron, stackMaterial, stackWood, stackIron, slots, decayAt, active)
MEMBERS(ClanStorageItemData, id, itemId, itemType, name, rarity, iconUrl, quantity, evolved, stats, evoStats,
       activeSet, outfitId, evoRarity, donatedBy)
MEMBERS(ClanStorageListMessage, objectId, slots, used, items)
MEMBERS(ClanStoragePermissionMessage, objectId, ranks, allRanks, alwaysRank, canEdit, hasCanEdit)
MEMBERS(ClanStorageResultMessage, action, ok, code, message)
MEMBERS(PlayerSkinData, id, playerId, skinType, evolved, boxKey)
MEMBERS(OutfitSlotData, slotType, evolved, bonusStat, bonusValue, activeSet, bonusRarity)
MEMBERS(PlayerOutfitData, id, playerId, name, isDefault, isActive, isMarketListed, slots)
MEMBERS(AvatarSlot, slotType, evolved)
MEMBERS(AvatarData, name, outfitId, slots)
MEMBERS(AssembleOutfitResultMessage, success, message, outfit)
MEMBERS(ToggleOutfitResultMessage, success, outfitId, isActive)
MEMBERS(ActiveOutfitResultMessage, success, message, outfitId)
MEMBERS(SetAvatarResultMessage, success, message, avatar)
MEMBERS(PlayerAvatarMessage, username, avatar)
MEMBERS(SellSkinResultMessage, success, skinId, priceAdded, newTotal, message)
MEMBERS(SellOutfitResultMessage, success, outfitId, priceAdded, newTotal, message)
MEMBERS(StatusEffectHitMessage, effect, targetKind, targetId, damage, health, maxHealth)
MEMBERS(StatusEffectStateMessage, effect, targetKind, targetId, active, durationMs)
MEMBERS(VfxCastMessage, fx, castId, type, visual, shape, sourceKind, sourceId, x, y, telegraphMs, zoneRadius,
       groundRatio, zones, ringRadius, ringBand, wave, poolRadius, durationMs, anchorId)
MEMBERS(VfxVictim, username, damage, isCrit, reflect)
MEMBERS(VfxHitMessage, fx, castId, sourceKind, sourceId, victims)
MEMBERS(PlayerItem, id, itemId, playerId, quantity, isEquipped, isSelected, stats, pos, itemName, itemDescription,
       itemType, evolved, canSelected, evoStats, activeSet, evoRarity, countRefine, outfitId, is_hatching,
       isMarketListed, owned, canCraftEquipment, ext_effect, extEffects)
MEMBERS(PotionExtractResultMessage, success, message, newGold, tier, count, amount, stacks, potion)
MEMBERS(PotionUseStartMessage, itemId, amount, durationMs)
MEMBERS(PotionUseCancelMessage, itemId, reason)
MEMBERS(PotionUseResultMessage, success, message, itemId, amount, heal, health, maxHealth)
MEMBERS(SellItemResultMessage, success, itemId, isMount, priceAdded, currencyType, newTotal, message)
MEMBERS(BackpackDto, id, slotIndex, helmetItemId, armorItemId, cloakItemId, bootsItemId, weaponItemId, mountId)
MEMBERS(BackpackListMessage, backpacks, max, cooldownMs)
MEMBERS(BackpackApplyResultMessage, success, backpackId, changed, cooldownLeftMs)
MEMBERS(MarketListing, id, type, price, sellerName, createdAt, itemName, mountType, mountEvolved, mountGender,
       allowBreed, isBaby, stageIndex, stageTotal, phase, countdownSeconds, ext_effect, baby_effect, evo_effect,
       evo_rarity, itemType, evolved, stats, extEffects, rarity, outfitSlots)
MEMBERS(MarketBrowseResult, listings, total, available, waiting)
MEMBERS(NpcTradeResultMessage, success, message, tradeId, newCurrencyTotal, currencyType, dailyUsed, dailyLimit,
       skinType, skinEvolved, buildingType, buildingSkinKey)
MEMBERS(NpcTradeResetResultMessage, success, message, tradeId, dailyUsed, dailyLimit, cost, newCurrencyTotal,
       currencyType)
MEMBERS(MonsterSpawnedBroadcastMessage, instanceId, monsterId, name, maxHealth, health, effect, x, y, despawnTime,
       type, typeEffect, bossRewardConfig)
MEMBERS(MonsterDamagedMessage, instanceId, newHealth, damage, attackerUsername, isCrit, lifestealHeal, reflectDamage)
MEMBERS(LootReward, kind, itemType, itemName, itemId, amount, evolved)
MEMBERS(MonsterDiedMessage, instanceId, killerUsername, lootItems, corpseMs)
MEMBERS(BossLeaderboardEntry, username, displayName, totalDamage, rank, avatar)
MEMBERS(BossLeaderboardMessage, instanceId, bossName, leaderboard, myDamage, myRank, totalParticipants)
MEMBERS(BossRewardMountEntry, mountType, evolved)
MEMBERS(BossRewardMessage, bossName, tiers, warMerit, clanWarMerit, finalLeaderboard, mounts)
MEMBERS(WarMeritUpdatedMessage, username, newWarMerit, delta, reason)
MEMBERS(PendingRewardClaimedMessage, title, source)
MEMBERS(MountData, id, name, health, speed, type, stats)
MEMBERS(BabyQuestData, required, fed)
MEMBERS(PlayerMount, id, playerId, mount, isPet, petType, petElement, petEffectType, petRarity, petEffectRate,
       petGrowth, petIsAdult, isSelected, isEquipped, evolved, gender, ext_effect, baby_effect, evo_effect,
       evo_rarity, stage_index, stage_total, phase, countdown_seconds, baby_quest, is_baby, allowBreed,
       isMarketListed, isBred, isRaised, arenaEligible, arenaEntryId, arenaPoints, arenaWins, arenaLosses,
       arenaDormant)
MEMBERS(BreedingResultMessage, success, message, deletedMountIds, babyMount, babyMountTwin, isTwin, newGreenDiamond,
       newRedDiamond)
MEMBERS(BabyStageUpdateMessage, success, mountId, is_baby, stage_index, stage_total, phase, countdown_seconds,
       ext_effect, baby_effect, evo_effect, mount, baby_quest, evo_rarity)
MEMBERS(BabyFeedQuestResultMessage, success, message, mountId, consumedItemId, consumedItemDeleted,
       consumedItemRemainingQty, boosted, newRedDiamond)
MEMBERS(PlayerObject, username, displayName, locationId, clanName, clanRank, aura, nametag, clanNametag, vfxAnim, x, y,
       directionX, directionY, level, experience, health, maxHealth, armor, speed, atkSpeed, counter, atk, accuracy,
       lifeSteal, critical, mat_up, wood_up, iron_up, gold, red_diamond, green_diamond, warMerit)
MEMBERS(PlayerMoveMessage, username, x, y, directionX, directionY, serverTime, speedFactor, clientTime)
MEMBERS(PlayerStopMessage, username, x, y, directionX, directionY, serverTime, speedFactor)
MEMBERS(PlayerStatsUpdateMessage, username, speed, atkSpeed, atk, armor, maxHealth, health, accuracy, lifeSteal,
       counter, critical, mat_up, wood_up, iron_up)
MEMBERS(PlayerEquipInforMessage, username, isMount, isEquip, type, evolved, stats, evoStats, activeSet, outfitId,
       owned, evo_rarity)
MEMBERS(PlayerTakenDamageMessage, username, health, maxHealth, attackerUsername, damage, isCrit, lifestealHeal,
       reflectDamage, isReflect, isPvp)
MEMBERS(CombatResultMessage, attackerUsername, defenderUsername, damage, isCrit, lifestealHeal, reflectDamage,
       attackerNewHp)
MEMBERS(PlayerDeathMessage, username, killerName, killerUsername)
MEMBERS(RespawnResultMessage, username, health, maxHealth, x, y)
MEMBERS(PlayerRemoteRespawnMessage, username, health, x, y)
MEMBERS(AutoMoveMessage, x, y, dirX, dirY, moving, speedFactor)
MEMBERS(ShieldStateMessage, username, active, expireAt, starter)
MEMBERS(ShieldExpiredMessage, username, reason)
MEMBERS(SafeZoneStateMessage, username, inside, zoneName)
MEMBERS(SafeZoneEntry, id, name, xMin, yMin, xMax, yMax)
MEMBERS(SafeZoneListMessage, mapId, zones)
MEMBERS(InvasionCorpseZone, id, x, y, radius, remainMs)
MEMBERS(EatSoupResultMessage, success, message, soupId, soupEvolved, buffStats, durationSeconds, expireAt)
MEMBERS(QuestEntryData, id, kind, target, progress, done, monsterId, monsterName, itemType, currency, lines, evolved,
       hp, petType)
MEMBERS(QuestStateMessage, date, resetAtMs, claimed, claimable, stoneHarvest, claimPoint, rerollCost, point, quests)
MEMBERS(AutoFarmConfigData, tiles, radius, sell, kill)
MEMBERS(AutoFarmStateMessage, active, secondsLeft, dailySeconds, config, centerX, centerY)
MEMBERS(AutoFarmSellOption, key, type, evolved)
MEMBERS(AutoFarmKillOption, id, name)
MEMBERS(AutoFarmCatalogMessage, tiles, sell, monsters, dailySeconds, minRadius, maxRadius)
MEMBERS(GameLogItem, k, t, e, q, s)
MEMBERS(GameLogEntry, id, type, at, args, lists)
MEMBERS(LeaderboardPlayerEntry, rank, username, displayName, warMerit, avatar)
MEMBERS(LeaderboardClanEntry, rank, clanName, clanWarMerit, avatar)
MEMBERS(LeaderboardResultMessage, type, players, clans, myRank, myMerit, myClanAvatar)
MEMBERS(EventScheduleEntry, kind, key, name, mapId, active, startAt, endAt, multiplier, alive, total, stage, regEndAt)
MEMBERS(EventScheduleMessage, serverTime, entries)
MEMBERS(GiftcodeRewardLine, kind, key, quantity, evolved)
MEMBERS(GiftcodeResultMessage, success, message, code, rewards)
MEMBERS(GoldenHourStateMessage, active, multiplier, resource, gold, greenDiamond, endAt)
MEMBERS(StarterStatsMessage, isStarter, killMonster, killBoss, killPlayer, killPet, killBuilding, breakTileMaterial,
       breakTileWood, breakTileIron, msKillMonster, msBreakTileMaterial, msBreakTileWood, msBreakTileIron)
MEMBERS(Stat, key, value)
MEMBERS(ResultMessage, Type, Content)
MEMBERS(CraftingResult, resultMessage, item, newGold, new_gold)
MEMBERS(CookingResultMessage, success, message, resultFood, consumedItemIds, newGold)
MEMBERS(StoneGain, tier, count)
MEMBERS(StoneOpResultMessage, op, success, message, newGold, tier, rollSuccess, lostCount, stacks, gained,
       removedMountId, removedOutfitId, enhancedItemId, statKey, statIndex, newValue, lineTier)
MEMBERS(RefineResultMessage, success, message, rune, countRefine, newGreenDiamond)
MEMBERS(MapRuleSet, mapId, mapName, pvpEnabled, lootMode, allowShield, allowCatch, clanBuild, width, height, mode,
       season)
MEMBERS(FarmObject, id, mapId, name, type, x, y, health, respawnTime, maxhealth)
MEMBERS(Chunk, key, objects)
MEMBERS(ChunkDataMessage, mapId, chunks, unloadChunks)
MEMBERS(RemoteMapChunkMessage, mapId, farm, stat)
MEMBERS(FarmTileMessage, farmTileId, health)
MEMBERS(GroundLootData, id, itemType, evolved, quantity, isEquipment, pickupSeconds, x, y, fromX, fromY, droppedBy,
       remainSeconds)

// clang-format on

template <class T>
concept IsRecord = requires(const T& record) { MembersOf(record); };

// The counts go by the record's own members: a record inside, or a list of them, is one member
// here, however much is wrong within. So `different` can be 1 while `differences` has three lines.
// A member whose name was not sent is in neither count.
struct Comparison {
    int equal = 0, different = 0;          // members that hold what was sent, and those that do not
    std::vector<std::string> differences;  // the latter in words, records inside included
    std::set<std::string> unread;          // keys without a member of that name

    // The measure by which CompareWithBest chooses. Five members that agree and one that does not
    // make 4, which beats two that agree and none that differ. Where no name matches it is 0.
    int Likeness() const { return equal - different; }
};

// Declared ahead because the functions go in a circle: IsSame calls this one for records inside,
// this calls Compare, and Compare calls IsSame.
template <class Record>
Comparison CompareWithBest(const Record& record, const Value& sent);

// What records inside have to say goes to `inner`.
template <class Member>
bool IsSame(const Member& member, const Value& sent, Comparison& inner) {
    // The first branch that fits wins, so their order counts. bool has to stand before the
    // numbers, for it is an arithmetic type too: there a "true" sent as text would be taken for 0,
    // and a member that is true would seem wrong.
    if constexpr (std::is_same_v<Member, std::string>) {
        return member == sent.ToText();
    } else if constexpr (std::is_same_v<Member, bool>) {
        // A number stands for true unless it is 0. Anything else is true only if its text reads
        // "true", in capitals or not.
        return member == (sent.IsNumber() ? sent.Number() != 0 : Utf8::EqualsIgnoringCase(sent.ToText(), "true"));
    } else if constexpr (std::is_arithmetic_v<Member>) {
        // What is not a number counts as 0, so a member agrees with it only by being 0 as well,
        // within the tolerance below.
        const double number = sent.IsNumber() ? sent.Number() : 0;
        // Whole numbers may have been cut or rounded: for 7.9 both 7 (off by 0.9) and 8 (off by
        // 0.1) pass, but 7 for a sent 8 is off by 1 and fails. Others may be off by a millionth of
        // what was sent, which leaves room for a float: 12.3 allows 0.0000123. For a sent 0 that
        // room is nothing, and the member must be exactly 0.
        return std::abs(double(member) - number) <= (std::is_integral_v<Member> ? 0.999 : 1e-6 * std::abs(number));
    } else if constexpr (std::is_same_v<Member, std::vector<std::string>>) {
        auto wasSent = [&sent](const std::string& text) {
            return std::ranges::find(sent.Items(), text, &Value::ToText) != sent.Items().end();
        };
        // Each text of the member must be among those sent; order and number are not compared.
        // ["a"] passes for a sent ["a", "b"], ["c"] does not. An empty member would satisfy all_of
        // whatever was sent, hence the second condition.
        return std::ranges::all_of(member, wasSent) && member.empty() == sent.Items().empty();
    } else if constexpr (IsRecord<Member>) {
        // The record may sit deeper in the value than the member's name says, so the best match
        // within it is taken. Its counts are dropped here; only the words and the unread keys go
        // on to the caller.
        const Comparison comparison = CompareWithBest(member, sent);
        std::ranges::copy(comparison.differences, std::back_inserter(inner.differences));
        inner.unread.insert(comparison.unread.begin(), comparison.unread.end());
        // Asks about all that `inner` has gathered, not about this record alone. For a list this
        // includes the records before it, which is why the branch for lists ignores the single
        // results and looks at `inner` itself at the end.
        return inner.differences.empty();
    } else if constexpr (requires { member.has_value(); }) {
        // An empty optional agrees with null, a text or a number, but not with a map or a list,
        // since then there was something to read.
        return member ? IsSame(*member, sent, inner) : !sent.IsMap() && !sent.IsList();
    } else if constexpr (requires { requires IsRecord<typename Member::value_type>; }) {
        // Each record is held against the whole value and finds its own best map there. So the
        // order does not matter, and neither does it whether the records came as a list or as a
        // map with a key for each.
        for (const auto& record : member) IsSame(record, sent, inner);
        const bool hasMaps = std::ranges::any_of(sent.Items(), &Value::IsMap) || sent.IsMap();
        // Records and maps must both be there or both be missing. Nothing read from [] gives true
        // != false and passes; nothing read from [{...}] gives true != true and fails, though no
        // record could complain. How many there are is not compared.
        return inner.differences.empty() && member.empty() != hasMaps;
    } else {
        // A type without a line in MEMBERS ends here as well, alone or in a list, and counts as
        // equal without a look at it.
        return true;  // rows of numbers and values as they were sent
    }
}

template <class Record>
Comparison Compare(const Record& record, const Value& sent) {
    Comparison result;
    // All keys start as unread, and each member that finds its key strikes it out.
    for (const auto& [key, value] : sent.Entries()) result.unread.insert(key.ToText());
    // `members` holds references into the record, which has to outlive them. The names in MEMBERS
    // are bound by position and must follow the order of the declaration: two of the same type
    // that are swapped there would still compile, and each would be looked up under the other's
    // key.
    auto [names, members] = MembersOf(record);
    // The lambda keeps a view of its own on the names and eats it up from the front, one name a
    // call; therefore it is mutable, and must be called once for each member, in order.
    auto compare = [&, names = std::string_view(names)](const auto& member) mutable {
        const std::string name(names.substr(0, names.find(',')));
        // Skips the name with its comma and blank. From "k, v" the first call takes "k" and drops
        // three characters; the second finds no comma, takes "v", and min keeps it from dropping
        // more than is left. The preprocessor makes one blank of any space or line break, but none
        // where there was none, so the lists in MEMBERS need a space after each comma.
        names.remove_prefix(std::min(names.size(), name.size() + 2));
        const Value* value = sent.Find(name);
        // Comes only after the name has been taken off, or the next member would be looked up
        // under this one's name.
        if (!value) return;
        result.unread.erase(name);
        // Fresh for each member, so that all it holds in the end lies below this name and can be
        // given it as a prefix.
        Comparison inner;
        const bool isSame = IsSame(member, *value, inner);
        result.unread.merge(inner.unread);
        ++(isSame ? result.equal : result.different);
        // Written only if nothing inside has explained the difference: for plain values, and for
        // lists of which one side is empty.
        if (!isSame && inner.differences.empty()) result.differences.push_back(name + " is not " + Json::Write(*value));
        // The path grows on the way up. A building's wrong x is "x is not ..." in its own record,
        // "objects.x is not ..." in the zone and "zones.objects.x is not ..." in the list of
        // zones. Places in a list are not part of it.
        for (const std::string& difference : inner.differences) result.differences.push_back(name + "." + difference);
    };
    // A fold over the comma runs from left to right, which keeps names and members in step.
    std::apply([&](const auto&... member) { (compare(member), ...); }, members);
    return result;
}

// With that map anywhere inside `sent` which the record has most in common with.
template <class Record>
Comparison CompareWithBest(const Record& record, const Value& sent) {
    // The value itself is tried first, then what is inside. For a PlayerItem and {"success": true,
    // "item": {"id": "a", "itemType": "weapon", "evolved": 2}} the outer map has no name in common
    // and scores 0, while the inner one reaches 3 if all was read rightly, and is taken.
    Comparison best = Compare(record, sent);
    auto tryInside = [&](const Value& value) {
        Comparison other = CompareWithBest(record, value);
        // Only a better match replaces the one before, so among equals the outer and earlier one
        // stays. The unread keys of the maps passed over go with them: "success" in the example
        // above is not reported.
        if (other.Likeness() > best.Likeness()) best = std::move(other);
    };
    for (const Value& item : sent.Items()) tryInside(item);
    // Lists are entered through their items and maps through their entries; the search ends at
    // values that have neither.
    for (const auto& [key, value] : sent.Entries()) tryInside(value);
    return best;
}
