/*
 * Reads the deals, sorts each into mount, skin box or item, and finds them by tab or id. That
 * sorting rests on the filter and, for some tabs, on the form of the result's type; picture and
 * name both follow from it. Searches walk the registry's rows in their order, ignore case and hand
 * out pointers to the rows, not copies.
 */
#include "items/NpcTradeRegistry.h"

#include <algorithm>

#include "engine/Device.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "ui/IconLoader.h"
#include "ui/Names.h"

int64_t TradeCurrencies::Balance(TradeCurrency currency) {
    switch (currency) {
        case TradeCurrency::Gold: return Saturated<int64_t>(PlayerCurrencyManager::Balance(CurrencyType::gold));
        case TradeCurrency::GreenDiamond:
            return Saturated<int64_t>(PlayerCurrencyManager::Balance(CurrencyType::green_diamond));
        case TradeCurrency::RedDiamond:
            return Saturated<int64_t>(PlayerCurrencyManager::Balance(CurrencyType::red_diamond));
        case TradeCurrency::QuestPoint: return QuestSession::Point();
    }
    return 0;
}

const Sprite* TradeCurrencies::LoadIcon(TradeCurrency currency) {
    return currency == TradeCurrency::QuestPoint ? IconLoader::LoadQuestPointIcon()
                                                 : IconLoader::LoadCurrencyIcon(ToKey(currency));
}

// ---- a deal

void TradeRequirement::Read(const Row& in) {
    in("itemType", itemType)("quantity", quantity);
    if (quantity < 1) in.Refuse("quantity", "must be 1 at least");
}

void NpcTradeEntry::Read(const Row& in) {
    in("tradeId", tradeId)("filter", filter)("resultItemType", resultItemType)("resultQuantity", resultQuantity);
    in("resultEvolved", resultEvolved)("dailyLimit", dailyLimit)("requirements", requirements)("fee", fee);
    in.OneOf("feeCurrency", TradeCurrencies::Keys, feeCurrency);
    // Must come before LoadIcon, which compares the whole filter: " mount " left untrimmed would
    // be looked up among the items.
    filter = std::string(Utf8::Trimmed(filter));
    // Pictures are checked only while a device is open; without one a row passes with its picture
    // unchecked.
    if (Device::IsOpen() && !LoadIcon()) in.Refuse("resultItemType", "has no picture");
}

bool NpcTradeEntry::IsMountTrade() const { return Utf8::EqualsIgnoringCase(filter, "mount"); }

// In any of the usual notations.
static bool IsGuid(std::string text) {
    // A GUID in braces has 38 characters: 36 are left without the first and last, and 32 hex
    // digits without the hyphens.
    if (text.size() > 2 && (text.front() == '{' || text.front() == '(')) text = text.substr(1, text.size() - 2);
    std::erase(text, '-');
    return text.size() == 32 && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

bool NpcTradeEntry::IsSkinBoxTrade() const {
    if (Utf8::EqualsIgnoringCase(filter, "skins")) return true;
    // Under "event" the filter alone doesn't tell a box from an item, so the form of the type
    // decides. A type shorter than four characters is compared as it is, since substr stops at the
    // end.
    const bool isBox = IsGuid(resultItemType) || Utf8::EqualsIgnoringCase(resultItemType.substr(0, 4), "box-");
    return Utf8::EqualsIgnoringCase(filter, "event") && isBox;
}

const Sprite* NpcTradeEntry::LoadIcon() const {
    // Mounts are always shown at tier 0; resultEvolved counts for plain items only. No filter
    // makes a deal both mount and box, so the order of these two tests is free.
    if (IsMountTrade()) return IconLoader::LoadMountIconByType(resultItemType, 0);
    if (IsSkinBoxTrade()) return IconLoader::LoadSkinBoxIcon(resultItemType);
    return IconLoader::LoadItemIconByType(resultItemType, resultEvolved);
}

std::string NpcTradeEntry::ResultName() const {
    if (IsSkinBoxTrade()) return Names::Thing("shop", resultItemType);
    return IsMountTrade() ? Names::Mount(resultItemType, 0) : Names::Item(resultItemType, resultEvolved);
}

// ---- all of them

std::vector<std::string> NpcTradeRegistry::GetAllFilters() {
    std::vector<std::string> filters;
    for (const NpcTradeEntry& entry : Registry<NpcTradeEntry>::Rows()) {
        const auto isSame = [&](const std::string& filter) { return Utf8::EqualsIgnoringCase(filter, entry.filter); };
        // The first spelling met becomes the tab: "Event" followed by "event" gives one tab, named
        // "Event".
        if (std::ranges::none_of(filters, isSame)) filters.push_back(entry.filter);
    }
    return filters;
}

std::vector<const NpcTradeEntry*> NpcTradeRegistry::GetTradesByFilter(std::string_view filter) {
    std::vector<const NpcTradeEntry*> entries;
    for (const NpcTradeEntry& entry : Registry<NpcTradeEntry>::Rows())
        if (Utf8::EqualsIgnoringCase(entry.filter, filter)) entries.push_back(&entry);
    return entries;
}

const NpcTradeEntry* NpcTradeRegistry::FindEntryByTradeId(std::string_view tradeId) {
    // Should two rows share an id, the earlier one wins.
    for (const NpcTradeEntry& entry : Registry<NpcTradeEntry>::Rows())
        if (Utf8::EqualsIgnoringCase(entry.tradeId, tradeId)) return &entry;
    return nullptr;
}
