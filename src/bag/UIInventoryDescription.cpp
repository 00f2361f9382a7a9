#include "bag/UIInventoryDescription.h"

#include <algorithm>

#include "bag/BabyFeedButton.h"
#include "bag/ItemSale.h"
#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "hud/UIManager.h"
#include "items/EntryTexts.h"
#include "items/EquipmentManager.h"
#include "items/OutfitRarityColor.h"
#include "items/PlayerStatsUI.h"
#include "items/PotionItem.h"
#include "items/SeedItem.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "items/StoneItem.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

void UIInventoryDescription::Show(const BagEntry& entry, Options options) {
    const auto hud = UIManager::Instance;
    Node* canvas = PanelDirectory::CanvasNode();
    if (!hud || !canvas || !entry) return;
    Node& place = canvas->AddChild("ItemInfo", false);
    hud->OpenInfoItem(place.Add<UIInventoryDescription>(entry, options), options.isFromInventory || options.readOnly);
}

void UIInventoryDescription::OnBuild() {
    auto& box = Window(*this, "ui.item.title", {.width = 880, .name = "itemInfo"});
    _about = box.Column({.name = "about"});
    // Made once: it asks the server how the young one is, and the answer fills all else anew.
    const PlayerMount* mount = _entry.Mount();
    if (mount && mount->IsBaby() && !mount->isPet && !_options.readOnly) box.Row().node.Add<BabyFeedButton>(_entry);
    _actions = box.Row({.gap = 20});
    Fill();
}

void UIInventoryDescription::OnEnable() {
    Listen(InventoryController::OnInventoryChanged, [this] { _isStale = true; });
}

// It closes with the thing: the last soup is eaten, the mount is sold.
void UIInventoryDescription::OnLateFrame() {
    if (!std::exchange(_isStale, false)) return;
    if (!_options.readOnly && !InventoryController::Instance->Has(_entry)) return Close();
    Fill();
}

void UIInventoryDescription::Fill() {
    _about->RemoveAll();
    AddHead();
    auto& page = _about->Column({.frame = "ui/page", .padding = All(28), .gap = 12});
    AddStats(page);
    page.Text(GetDescription(_entry), {.colour = Palette::Quiet, .markup = true, .name = "itemDescription"});
    if (!_options.readOnly) ShowActions();
}

// ---- what it is

void UIInventoryDescription::AddHead() {
    auto& head = _about->Row({.gap = 20});
    head.Add<UIInventoryItem>({.width = 144, .height = 144}).SetData(_entry, _options.stackQuantity);
    auto& names = head.Column({.gap = 8});
    names.Row({.frame = "ui/toast", .padding = Sides(28, 12), .width = ::Fill})
        .Heading(GetDisplayName(_entry), {.colour = Palette::Gold,
                                          .minSize = TextSize::Normal,
                                          .markup = true,
                                          .lines = 1,
                                          .width = ::Fill,
                                          .name = "itemName"});
    AddReward(names);
    const PlayerMount* mount = _entry.Mount();
    if (!mount || mount->isPet) return;
    auto& kind = names.Row({.gap = 12, .width = Fit});
    kind.Image(mount->gender == 1 ? "Icons/Inline/male" : "Icons/Inline/female", {.width = 36});
    kind.Text(mount->gender == 1 ? "ui.mount.male" : "ui.mount.female", {.width = Fit});
    if (!mount->allowBreed) kind.Text("ui.mount.no_breeding", {.colour = Palette::Quiet, .width = Fit});
}

// The bonus of a piece that has evolved, of an outfit, a mount or a pet.
void UIInventoryDescription::AddReward(Box& names) {
    const auto add = [&]() -> StatRowUI& { return StatRowUI::In(names.Row({.width = Fit}), {.gap = 8, .width = Fit}); };
    if (const PlayerItem* item = _entry.Item()) {
        constexpr std::string_view plain[] = {ItemTypes::RUNE, ItemTypes::FOOD,   ItemTypes::SOUP, ItemTypes::STONE,
                                              ItemTypes::HERB, ItemTypes::POTION, ItemTypes::SEED};
        const bool isPlain = std::ranges::any_of(plain, [&](auto type) { return _entry.IsItemOf(type); });
        if (isPlain || item->evolved <= 0 || item->evoStats.empty()) return;
        const Stat& bonus = item->evoStats.front();
        StatRowUI& row = add();
        row.SetEvolved(bonus.key, bonus.value, item->activeSet);
        if (!_options.readOnly) return row.SetActivated(EquipmentManager::IsOutfitSetActivated(*item));
        row.SetRowColor(item->evoRarity.empty() ? OutfitRarityColor::GetColor(bonus.value, item->activeSet)
                                                : OutfitRarityColor::GetColorFromRarity(item->evoRarity));
        return;
    }
    const PlayerMount& mount = *_entry.Mount();
    if (mount.isPet && !mount.petEffectType.empty())
        add().SetMountEvolved(mount.petEffectType, mount.petEffectRate, mount.petRarity);
    if (!mount.isPet && mount.evolved > 0 && !mount.evo_effect.empty())
        add().SetMountEvolved(mount.evo_effect.front().key, mount.evo_effect.front().value, mount.evo_rarity);
}

// ---- what it does

static void AddLine(Box& page, std::string_view key, const std::string& text, Colour colour = Palette::OnPaper) {
    PlayerStatsUI::In(page).ShowText(key, text, colour);
}

static void AddLine(Box& page, const Stat& line) {
    AddLine(page, line.key, "+" + StatRowUI::FormatValue(line.key, line.value),
            StatRarityResolver::GetColor(line.key, line.value));
}

// Each line as often as the rune has it, up to what anybody would read.
static void AddRuneLines(Box& page, const PlayerItem& rune) {
    int left = 50;
    for (const Stat& line : rune.stats)
        if (!IsRefineCount(line))
            for (int i = std::clamp(Rounded(line.value), 0, left); i > 0; --i, --left) AddLine(page, line.key, "");
}

static void AddFoodLine(Box& page, const PlayerItem& food) {
    const bool isKnown = food.evolved >= 0 && food.evolved < int(PlayerStatNames.size());
    if (!food.extEffects.empty())
        AddLine(page, food.extEffects.front().key, "");
    else if (isKnown)
        AddLine(page, PlayerStatNames[size_t(food.evolved)], "");
}

static void AddSeedLines(Box& page, const PlayerItem& seed) {
    const int tier = SeedItem::Tier(seed.evolved);
    AddLine(page, "Healing", Filled("+{0}", SeedItem::Value(tier)), SeedItem::TierColor(tier));
    AddLine(page, SeedItem::TimeIconKey, SeedItem::GrowTimeText(SeedItem::GrowMinutes * 60000));
    AddLine(page, SeedItem::YieldIconKey, Filled("x{0}", SeedItem::Yield(seed.evolved)));
}

static void AddMountLines(Box& page, const PlayerMount& mount) {
    constexpr Colour ArenaDormantColor{255, 158, 51};
    for (const Stat& line : mount.isPet&& mount.mount ? mount.mount->stats : mount.ext_effect) AddLine(page, line);
    for (const Stat& line : mount.baby_effect) AddLine(page, line.key, "???", Palette::Quiet);
    for (const std::string& key : mount.arenaDormant) AddLine(page, key, "!!!", ArenaDormantColor);
}

void UIInventoryDescription::AddStats(Box& page) {
    if (_entry.Mount()) return AddMountLines(page, *_entry.Mount());
    const PlayerItem& item = *_entry.Item();
    const bool isPlain =
        _entry.IsItemOf(ItemTypes::ROPE) || _entry.IsItemOf(ItemTypes::PUMPKIN) || StoneItem::IsStone(item);
    if (PotionItem::IsHerb(item))
        AddLine(page, "Healing", Filled("+{0}", PotionItem::HerbHp(item.evolved)), PotionItem::HerbColor(item.evolved));
    else if (PotionItem::IsPotion(item))
        AddLine(page, "Healing", Filled("+{0}", PotionItem::HealHp(item)), Palette::DarkGreen);
    else if (SeedItem::IsSeed(item))
        AddSeedLines(page, item);
    else if (_entry.IsItemOf(ItemTypes::RUNE))
        AddRuneLines(page, item);
    else if (_entry.IsItemOf(ItemTypes::FOOD))
        AddFoodLine(page, item);
    else if (!isPlain)
        for (const Stat& line : item.stats) AddLine(page, line);
}

// ---- what can be done with it

// Made anew only when something else can be done with it: a finger may be on a button while loot comes in.
void UIInventoryDescription::ShowActions() {
    const std::array state{_entry.IsEquipped(), _entry.IsMarketListed(), _entry.IsLocked()};
    if (std::exchange(_actionsFor, state) == state) return;
    _actions->RemoveAll();

    const bool isPotion = _entry.Item() && PotionItem::IsPotion(*_entry.Item());
    Box& row = *_actions;
    if (!_options.isFromInventory && !_entry.IsLocked()) {
        const char* use = _entry.IsItemOf(ItemTypes::SOUP) ? "ui.btn.eat"
                          : isPotion                       ? "ui.btn.use"
                          : _entry.IsEquipped()            ? "ui.btn.unequip"
                                                           : "ui.btn.equip";
        row.Button(use, [this] { Use(); }, {.style = ButtonStyle::Green, .name = "use"});
    }
    if (ItemSale::CanSellItem(_entry)) {
        auto sell = [this] { ItemSale::Ask(*this, _entry, _options.stackQuantity, [this] { Close(); }); };
        row.Button("ui.btn.sell", sell, {.name = "sell"}).reacts = !_entry.IsLocked();
    }
    if (!_options.isFromInventory || !ItemSale::CanListOnMarket(_entry)) return;
    if (_entry.IsMarketListed())
        row.Button("btn.delist.market",
                   [this] {
                       ItemSale::Withdraw(_entry);
                       Close();
                   },
                   {.style = ButtonStyle::Blue, .name = "delist"});
    else
        row.Button("btn.list.market", [this] { ItemSale::List(*this, _entry); },
                   {.style = ButtonStyle::Blue, .name = "list"})
            .reacts = !_entry.IsLocked();
}

void UIInventoryDescription::Use() {
    const auto equipment = EquipmentManager::Instance;
    if (_entry.IsItemOf(ItemTypes::SOUP))
        NetworkSender::SendEatSoup(_entry.Id());
    else if (_entry.Item() && PotionItem::IsPotion(*_entry.Item()))
        NetworkSender::SendPotionUse(_entry.Id());
    else if (equipment)
        _entry.IsEquipped() ? equipment->UnEquipItem(_entry) : equipment->SendDataEquipment(_entry);
    Close();
}
