/*
 * Turns the state of a building or pet into plain rows of text for display. The stat functions
 * give an icon key, a formatted value and the raw number or rarity that decides the colour; the
 * special functions give a translated name and a value. Clan level and upkeep are read from the
 * caches, where a null entry shows as "…" or leaves the row out. No rows are kept between calls,
 * so whoever wants the present state calls again.
 */
#include "clan/ClanControlInfo.h"

#include <cmath>
#include <map>

#include "engine/Numbers.h"
#include "land/ClanObjectBase.h"
#include "monsters/ClanPetController.h"
#include "session/ClanSupplies.h"
#include "session/ClanZones.h"
#include "ui/L10n.h"
#include "ui/Names.h"

// Of a building's lines only these are shown, each with the icon of a player's stat of that kind.
static const std::map<std::string, std::string> StatIconKeyByServerKey = {{"atk", "Damage"},
                                                                          {"armor", "Armor"},
                                                                          {"accuracy", "Accuracy"},
                                                                          {"atkSpeed", "AttackSpeed"},
                                                                          {"range", "Range"},
                                                                          {"aoeRange", "RangeAOE"},
                                                                          {"autoHealing", "AutoHealing"},
                                                                          {"storageSlot", "storageSlot"},
                                                                          {"gardenPlot", "gardenPlot"}};

// ---- words and numbers

std::string ClanControlInfo::FormatValue(float value) {
    // The tolerance grows with the value, as a float's own error does: 100000.05 is within 0.1 of
    // a whole number and shows as 100000, while 2.3 is 0.3 off against a tolerance of about
    // 0.0000023 and keeps its decimal. For 0 both sides are 0, which is why the comparison has to
    // be <=.
    const double whole = RoundHalfEven(value);
    const double tolerance = 1e-6 * std::max(std::abs(double(value)), std::abs(whole));
    return std::abs(value - whole) <= tolerance ? Filled("{0}", Rounded(value)) : Filled("{0:0.#}", value);
}

std::string ClanControlInfo::ClanLevelRarity(int level) {
    constexpr const char* names[] = {"common", "common", "rare", "epic", "legendary", "mysthic"};
    // Levels 0 and 1 are both common, and the clamp keeps the index inside the six names: -1 reads
    // the first, 8 the last.
    return names[std::clamp(level, 0, 5)];
}

std::string ClanControlInfo::FormatUpkeep(const ClanUpkeepStateMessage* state) {
    if (!state) return "…";
    // 1565 minutes become 1 day, 2 hours and 5 minutes: 1565 / 1440 is 1, the remaining 125 / 60
    // is 2, and 1565 % 60 is 5. A negative count gives the dash before it comes to dividing.
    const int64_t minutes = ClanUpkeepCache::RemainingMinutes(*state);
    if (minutes < 0) return "—";
    return L10n::Format("clan.upkeep.duration", minutes / 1440, minutes % 1440 / 60, minutes % 60);
}

// ---- a building

std::vector<ClanControlInfo::StatRow> ClanControlInfo::BuildingStatRows(const ClanObjectBase& building) {
    // Health comes first, and is there even for a building without stat lines.
    std::vector<StatRow> rows = {
        {"Health", Filled("{0}/{1}", building.Health(), building.MaxHealth()), float(building.MaxHealth())}};
    for (const Stat& line : building.Data().stats) {
        const auto icon = StatIconKeyByServerKey.find(line.key);
        // A key that the table lacks is skipped silently, so a new server stat needs an entry
        // there to be shown.
        if (icon != StatIconKeyByServerKey.end()) rows.push_back({icon->second, FormatValue(line.value), line.value});
    }
    const ClanLevelStateMessage* level = ClanLevelCache::Get(building.OwnerClanId());
    // The merit waits until the clan's level is cached. It carries a rarity name, which sets its
    // colour in place of the raw number: a daily merit of 3 reads "+3" and is epic.
    if (building.IsMainObject() && level)
        rows.push_back({"clan_war_merit", Filled("+{0}", level->dailyMerit), float(level->dailyMerit),
                        ClanLevelRarity(level->dailyMerit)});
    return rows;
}

std::vector<ClanControlInfo::SpecialRow> ClanControlInfo::BuildingSpecialRows(const ClanObjectBase& building) {
    const std::string& clanId = building.OwnerClanId();
    const std::string& type = building.ObjectType();
    std::vector<SpecialRow> rows;
    const auto add = [&rows](const char* key, std::string value, std::string rarity = "") {
        // The name is translated here, so the rows have to be made anew after a change of
        // language.
        rows.push_back({L10n::Get(std::string("clan.control.special.") + key), std::move(value), std::move(rarity)});
    };
    const ClanZoneData* zone = ClanZones::TryGetZoneData(clanId);
    const bool isMain = building.IsMainObject();
    if (isMain && zone && zone->size > 0)
        add("zone_size", L10n::Format("clan.control.special.zone_size_value", Rounded(zone->size)));
    add("type", Names::Building(type));
    // Upkeep is listed for the player's own clan; another clan's main building goes without the
    // line.
    if (isMain && building.IsSameClanAsLocal()) add("upkeep", FormatUpkeep(ClanUpkeepCache::Get(clanId)));
    if (isMain) {
        const ClanLevelStateMessage* level = ClanLevelCache::Get(clanId);
        add("level", level ? std::to_string(level->level) : "…", level ? ClanLevelRarity(level->level) : "");
    }
    // On the main building "level" already names the clan's level, so the building's own goes
    // under another key.
    add(isMain ? "main_level" : "level", std::to_string(building.Data().level));
    add("upgrade_rate", Filled("+{0:0.#}%", building.Data().upgradeRate), building.Data().rarity);
    return rows;
}

// ---- a pet

std::vector<ClanControlInfo::StatRow> ClanControlInfo::PetStatRows(const ClanPetController& pet) {
    const ClanPetData& data = pet.Data();
    std::vector<StatRow> rows;
    // The effect leads the list and takes the pet's rarity; the lines after it have none and are
    // coloured by their number.
    if (!data.effectType.empty())
        rows.push_back({data.effectType, Filled("{0:0.##}%", data.effectRate), data.effectRate, data.rarity});
    // Both lists are appended as they are: a key found in both gives two rows, not a sum.
    for (const auto* lines : {&data.baseEffect, &data.extEffect})
        for (const Stat& line : *lines)
            if (!line.key.empty()) rows.push_back({line.key, FormatValue(line.value), line.value});
    return rows;
}

std::vector<ClanControlInfo::SpecialRow> ClanControlInfo::PetSpecialRows(const ClanPetController& pet) {
    const ClanPetData& data = pet.Data();
    std::vector<SpecialRow> rows = {{L10n::Get("clan.control.special.type"), Names::Thing("pet", data.type)}};
    // An element without a translation is shown by the server's own word for it.
    if (!data.element.empty())
        rows.push_back({L10n::Get("clan.control.special.element"),
                        L10n::GetOrFallback("pet.element." + data.element, data.element)});
    if (!data.effectType.empty())
        rows.push_back({L10n::Get("clan.control.special.effect"),
                        L10n::GetOrFallback("pet.effect." + data.effectType, data.effectType), data.rarity});
    return rows;
}
