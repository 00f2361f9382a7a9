/*
 * Decides which buttons the control panel offers for a building or a pet, and what they do when
 * pressed. OfBuilding and OfPet read the present state and return a fresh list; a disabled tab is
 * one that exists but can't be used now. Upgrade, expansion and repair go through
 * BuildingConfirmCostUI, which sends the request once the price is confirmed; the other building
 * tabs send at once or open a panel. Waiting times are measured against the server's clock, so the
 * list has to be made again as time passes.
 */
#include "clan/ClanControlTabs.h"

#include <algorithm>

#include "clan/BuildingChangeSkinUI.h"
#include "clan/BuildingConfirmCostUI.h"
#include "clan/ClanStoragePermissionUI.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "land/ClanObjectBase.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "session/ClanCache.h"
#include "session/ClanZones.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

// At level 9 the upgrade can still be pressed in build mode; at 10 the tab stays but is disabled.
constexpr int MAX_BUILDING_LEVEL = 10;

std::string ClanControlTabs::FormatCountdown(int64_t milliseconds) {
    // Milliseconds are cut to whole seconds, and a time already past counts as 0: 3725000 gives
    // 3725 seconds and so "1:02:05", 59999 gives "00:59".
    const int64_t seconds = std::max<int64_t>(0, milliseconds / 1000);
    const std::string rest = Filled("{0:00}:{1:00}", seconds % 3600 / 60, seconds % 60);
    return seconds < 3600 ? rest : Filled("{0}:", seconds / 3600) + rest;
}

// A word, and how long it takes until it can be pressed.
static std::string WithCountdown(const std::string& key, int64_t leftMs) {
    const std::string word = L10n::Get(key);
    // The test is on milliseconds, so the last 999 of them still show as "(00:00)".
    return leftMs > 0 ? word + " (" + ClanControlTabs::FormatCountdown(leftMs) + ")" : word;
}

// ---- a building

std::vector<ClanControlTab> ClanControlTabs::OfBuilding(const ClanObjectBase& building) {
    using Cost = BuildingConfirmCostUI;
    // Copied, because the handlers below run after this call, when the building may have gone.
    const std::string id = building.ObjectId(), type = building.ObjectType();
    const bool buildMode = ClanZones::IsClanBuildMode(building.OwnerClanId());
    std::vector<ClanControlTab> tabs;
    const auto add = [&tabs](const char* name, bool isEnabled, std::function<void()> onClick) {
        // One name serves as the end of the translation key and as the button's name, so a renamed
        // tab needs a new language entry.
        const std::string label = L10n::Get(std::string("clan.control.tab.") + name);
        tabs.push_back({label, isEnabled, std::move(onClick), false, name});
    };
    if (building.IsMainObject()) {
        const int64_t leftMs = ClanZones::GetBuildModeNextToggleAt(building.OwnerClanId()) - ServerNowMs();
        // The handler sends the opposite of the mode seen here, so the list must be rebuilt once
        // the mode has changed.
        add(buildMode ? "buildmode.stop" : "buildmode.start", leftMs <= 0,
            [buildMode] { NetworkSender::SendClanBuildMode(!buildMode); });
        tabs.back().label = WithCountdown("clan.control.tab." + tabs.back().name, leftMs);
    }
    if (Utf8::EqualsIgnoringCase(type, "storage"))
        add("storage_permission", ClanCache::HasRank({"leader"}),
            [id] { PanelDirectory::Get<ClanStoragePermissionUI>()->ShowFor(id); });
    add("upgrade", buildMode && building.Data().level < MAX_BUILDING_LEVEL, [id, type] {
        Cost::Ask(Cost::ActionUpgrade, id, [id, type] { NetworkSender::SendClanUpgradeObject(type, id); });
    });
    // The empty id makes the dialog price the land and not a building.
    if (building.IsMainObject())
        add("expand_zone", buildMode,
            [] { Cost::Ask(Cost::ActionExpandZone, "", [] { NetworkSender::SendClanExpandZoneStep(); }); });
    if (building.IsCollapsed())
        add("fix", buildMode,
            [id] { Cost::Ask(Cost::ActionRepair, id, [id] { NetworkSender::SendClanRepairObject(id); }); });
    add("skin", building.IsSameClanAsLocal(), [id] { PanelDirectory::Get<BuildingChangeSkinUI>()->ShowFor(id); });
    // In build mode a collapsed building can be removed, and a standing one just while it counts
    // as newly built.
    add("destroy", buildMode && (building.IsCollapsed() || building.Data().justBuilt),
        [id, type] { NetworkSender::SendClanDeleteObject(type, id); });
    // This marks whichever tab was added last, here "destroy", as closing: one added after it
    // would take the flag instead.
    tabs.back().closes = true;
    return tabs;
}

// ---- a pet

std::vector<ClanControlTab> ClanControlTabs::OfPet(const ClanPetController& pet) {
    const ClanPetData& data = pet.Data();
    const std::string id = data.id;
    std::vector<ClanControlTab> tabs;
    const auto add = [&tabs](const char* name, std::function<void()> onClick, bool closes = false) {
        tabs.push_back({L10n::Get(std::string("clan.control.tab.") + name), true, std::move(onClick), closes, name});
    };
    // The order of the tests matters: a carried pet gets the stances whatever its age, a downed
    // one revival, and of the rest the young are fed and the adult can be taken along.
    if (!data.carriedBy.empty()) {
        // These requests name no pet: they would reach the one that the player himself has along.
        const ClanPetController* own = ClanPetManager::FindMyCarriedPet();
        const bool isOwn = own && own->Data().id == id;
        for (const char* stance : {"follow", "neutral", "aggressive"}) {
            add(stance, [stance] { NetworkSender::SendClanPetStance(stance); });
            // The stance in force is disabled: a pet of his own that follows offers neutral and
            // aggressive.
            tabs.back().isEnabled = isOwn && !Utf8::EqualsIgnoringCase(data.stance, stance);
        }
        add("put", [] { NetworkSender::SendClanPetPut(); }, true);
        tabs.back().isEnabled = isOwn;
    } else if (pet.IsDowned()) {
        const int64_t leftMs = data.reviveAvailableAt - ServerNowMs();
        add("revive", [id] { NetworkSender::SendClanPetRevive(id); });
        tabs.back().label = WithCountdown("clan.control.tab.revive", leftMs);
        tabs.back().isEnabled = leftMs <= 0;
    } else if (!data.isAdult) {
        add("feed", [id] { NetworkSender::SendClanPetFeed(id); });
    } else {
        add("take", [id] { NetworkSender::SendClanPetTake(id); }, true);
    }
    add("skin", [] {});  // pets have no other looks
    tabs.back().isEnabled = false;
    return tabs;
}
