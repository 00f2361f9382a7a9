/*
 * Runs a page that lists the player's outfits and lets the selected one be activated, made the
 * avatar, put on the market or sold. It remembers only the id of the selected outfit and looks the
 * rest up in the Cosmetics cache. Opening the page, newly loaded outfits and a tap on a cell all
 * lead to Refresh, which fills the list and passes the selection to ShowSelected. The buttons only
 * ask or send requests; what is shown changes when outfits are loaded again. OnCreate has to build
 * the widgets before the first Refresh.
 */
#include "shop/OutfitInventoryController.h"

#include <algorithm>

#include "bag/CreateListingPanel.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "hud/AvatarSnapshotService.h"
#include "hud/OutfitPreviewCharacter.h"
#include "items/FeatureCostUI.h"
#include "items/Orders.h"
#include "items/OutfitRarityColor.h"
#include "items/SellConfirmDialog.h"
#include "items/StatRowUI.h"
#include "protocol/Cosmetics.h"
#include "session/Cosmetics.h"
#include "session/NetworkSender.h"
#include "shop/SlotLine.h"
#include "ui/DoubleClickHandler.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"

// The default ones come first, the others as a reader looks for them.
static std::vector<PlayerOutfitData> SortedOutfits() {
    // Null until the outfits have been loaded, which counts as an empty list here. The sorting is
    // done on a copy, so the cache keeps its own order.
    const auto* known = Cosmetics::CachedPlayerOutfits();
    std::vector<PlayerOutfitData> outfits = known ? *known : std::vector<PlayerOutfitData>();
    std::ranges::sort(outfits, {}, [](auto& outfit) {
        const std::string name = Names::Given("outfit", outfit.name);
        // False sorts before true, hence the negated isDefault. Names are compared by their plain
        // letters first and exactly after that; the id comes last, so that outfits of the same
        // name don't change places between two refreshes.
        return std::tuple(!outfit.isDefault, Utf8::PlainLetters(name), name, outfit.id);
    });
    return outfits;
}

// Gives a pointer into the cached list itself, not a copy. It is null before the list is loaded,
// for an empty id and for an outfit that is no longer there.
static const PlayerOutfitData* FindOutfit(const std::string& id) {
    const auto* outfits = Cosmetics::CachedPlayerOutfits();
    if (!outfits || id.empty()) return nullptr;
    const auto outfit = std::ranges::find(*outfits, id, &PlayerOutfitData::id);
    return outfit == outfits->end() ? nullptr : &*outfit;
}

// Unnamed outfits get the first six characters of their id, so that several of them can be told
// apart: "a1b2c3d4" ends in "#a1b2c3". A shorter id is used whole.
static std::string NameOf(const PlayerOutfitData& outfit) {
    constexpr size_t ShortId = 6;
    return outfit.name.empty() ? L10n::Get("ui.outfit.unnamed") + " #" + outfit.id.substr(0, ShortId)
                               : Names::Given("outfit", outfit.name);
}

// The first state that applies wins: being listed hides that an outfit is the default one, and
// that in turn hides whether it is active.
static std::string StatusOf(const PlayerOutfitData& outfit) {
    if (outfit.isMarketListed) return "[" + L10n::Get("contentoutfit.status.listed") + "]";
    if (outfit.isDefault) return L10n::Get("ui.outfit.default");
    return L10n::Get(outfit.isActive ? "ui.outfit.active" : "ui.outfit.inactive");
}

// ---- how it looks

void OutfitInventoryController::OnCreate() {
    // The node must carry a Box already; everything else on the page is built into it.
    Box& page = *node.Get<Box>();
    BuildSelected(page);
    BuildActions(page);
    page.Text("ui.outfit.select_hint", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
    _nothing = page.Text("ui.outfit.nothing", {.align = Align::Centre, .width = Fill, .name = "noOutfits"});
    // AddSlot is handed over as the maker of cells. It builds them without content, which Refresh
    // then fills in for each outfit.
    _slots.In(page.List({.columns = 4, .gap = 16, .height = Fill, .name = "outfitList"}), AddSlot);
}

void OutfitInventoryController::BuildSelected(Box& page) {
    auto& about = page.Row({.gap = 16});
    _previewCharacter = about.Add<OutfitPreviewCharacter>({.width = 368, .height = 480});
    auto& lines = about.Column({.frame = "ui/page", .padding = Sides(24, 16), .gap = 4, .width = Fill});
    auto& title = lines.Row({.gap = 12});
    _name = title.Heading({}, {.lines = 1, .width = Fill, .name = "outfitName"});
    _activeImage = title.Image("ui/check", {.name = "outfitIsActive"});
    // ShowSelected fills these lines by index, the i-th with the i-th of SkinTypes, so the grid
    // needs a line for each of those types.
    for (OutfitGridSlot& cell : _grid) {
        auto& line = lines.Row({.gap = 12, .height = 96});
        auto& icon = line.Image("", {.width = 96});
        auto& text = line.Text({.markup = true, .lines = 1, .width = Fill});
        cell = {icon, text, StatRowUI::In(line, {.gap = 8, .width = Fit})};
    }
    // The whole row is kept, so that preview, name and grid can be hidden together when nothing is
    // selected.
    _about = about;
}

void OutfitInventoryController::BuildActions(Box& page) {
    auto& actions = page.Row({.gap = 16});
    // The labels given here are only the first ones; ShowSelected changes them, and what a click
    // does, with the state of the outfit.
    _activeOutfitButton = actions.Button("btn.active.outfit", [this] { OnActiveOutfitClicked(); },
                                         {.style = ButtonStyle::Green, .width = Fill, .name = "activateOutfit"});
    _marketListingButton = actions.Button("btn.list.market", [this] { HandleListingOutfitButton(); },
                                          {.style = ButtonStyle::Blue, .width = Fill, .name = "listOutfit"});
    auto& sale = actions.Row({.gap = 12, .width = Fit});
    // The price is the same for each outfit, so it is set once and needs no member. ShowSelected
    // only shows or hides the row around it.
    FeatureCostUI::In(sale).SetStaticCost(SellPrice, CurrencyType::green_diamond);
    sale.Button("ui.btn.sell", [this] { AskToSell(); }, {.style = ButtonStyle::Red, .name = "sellOutfit"});
    _sale = sale;
}

OutfitInventoryController::OutfitSlotUI OutfitInventoryController::AddSlot(Box& grid) {
    // The button gets no action of its own. Taps are taken by the DoubleClickHandler on its node,
    // whose callback Refresh sets.
    auto& cell = grid.Button({}, {.frame = "ui/hud_button", .padding = All(12), .width = 224, .height = 328});
    auto& content = cell.Column({.gap = 0, .align = Align::Centre});
    auto& avatar = content.Add<AvatarView>({.width = 192, .height = 208});
    auto& name = content.Text({.minSize = TextSize::Small, .align = Align::Centre, .lines = 1, .width = Fill});
    auto& status = content.Text({.align = Align::Centre, .lines = 1, .width = Fill});
    auto& checkmark = cell.Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
    auto& lockIcon = cell.Image("Icons/Menu/lock", {.at = At::TopRight});
    return {cell, avatar, name, status, checkmark, lockIcon, cell.node.Add<DoubleClickHandler>()};
}

// ---- what there is

void OutfitInventoryController::OnEnable() {
    Listen(NetworkEvents::OnPlayerOutfitsLoaded, [this](auto&) { Refresh(); });
    // Only tells the player of a success; the list isn't touched before the outfits are loaded
    // again.
    Listen(NetworkEvents::OnActiveOutfitResult, [](const ActiveOutfitResultMessage& result) {
        if (result.success) PromptManager::ShowMessage("ui.outfit.activate_title", "ui.outfit.activated");
    });
    Listen(NetworkEvents::OnSetAvatarResult,
           [](const SetAvatarResultMessage& result) { Notify(L10n::GetServerMsg("msg", result.message)); });
    // Shows at once what the cache holds. The server is asked only if nothing was ever loaded, and
    // its outfits arrive through the first listener above.
    Refresh();
    if (!Cosmetics::CachedPlayerOutfits()) NetworkSender::SendLoadPlayerOutfits();
}

// One is always selected while there are any.
void OutfitInventoryController::Refresh() {
    const std::vector<PlayerOutfitData> outfits = SortedOutfits();
    // Covers the first opening as well as a selected outfit that has gone, for example after its
    // sale. The first in sorted order takes its place, which is a default one if there is any.
    if (!FindOutfit(_selected)) _selected = outfits.empty() ? "" : outfits.front().id;
    // The list is empty before loading too, so the notice also asks for a cache; otherwise it
    // would claim that there are no outfits while they are still on their way.
    _nothing->Show(Cosmetics::CachedPlayerOutfits() && outfits.empty());
    _slots.Show(outfits, [this](OutfitSlotUI& slot, const PlayerOutfitData& outfit, int index) {
        slot.button->node.name = "outfit_" + std::to_string(index + 1);
        AvatarSnapshotService::RenderOutfitInto(outfit.slots, *slot.avatar);
        slot.name->Set(Literal(NameOf(outfit)));
        slot.status->Set(Literal(StatusOf(outfit)));
        slot.checkmark->Show(outfit.id == _selected);
        slot.lockIcon->Show(outfit.isMarketListed);
        // The id is captured by value, because outfit belongs to the local copy of the list, which
        // is gone by the time of a tap.
        slot.taps->SetCallback([this, id = outfit.id] {
            _selected = id;
            Refresh();
        });
    });
    // Looked up in the cache, not taken from the sorted copy; null if there is no outfit at all.
    ShowSelected(FindOutfit(_selected));
}

void OutfitInventoryController::ShowSelected(const PlayerOutfitData* outfit) {
    // These four come before the return, so that null hides everything. An active outfit can't be
    // put on the market and a listed one can't be sold, so those buttons go as well.
    _about->Show(outfit);
    _activeOutfitButton->Show(outfit);
    _marketListingButton->Show(outfit && !outfit->isActive);
    _sale->Show(outfit && !outfit->isMarketListed);
    if (!outfit) return;
    _name->Set(Literal(NameOf(*outfit)));
    _activeImage->Show(outfit->isActive);
    // Has to come before the new items: an outfit with fewer slots than the last one would
    // otherwise keep wearing some of the old ones.
    _previewCharacter->ResetAllItems();
    for (const OutfitSlotData& slot : outfit->slots) {
        _previewCharacter->PreviewItem(slot.slotType, slot.evolved);
        const auto isSlot = [&](const char* type) { return Utf8::EqualsIgnoringCase(slot.slotType, type); };
        // Such a slot is still handed to the preview, but no line of the grid matches it, so its
        // bonus would be missing without a word.
        if (std::ranges::none_of(SkinTypes, isSlot))
            Log::Warning("[Outfit] slotType '" + slot.slotType + "' của outfit '" + outfit->name +
                         "' không khớp ô nào trong grid (hợp lệ: helmet, armor, cloak, weapon, boots) — chỉ số sẽ "
                         "KHÔNG hiện.");
    }
    // Goes through the grid and not the outfit's slots, so that types the outfit lacks are shown
    // as empty instead of keeping the last outfit's line. If two slots have the same type, the
    // first one counts.
    for (size_t i = 0; i < SkinTypes.size(); ++i) {
        const auto slot = std::ranges::find_if(outfit->slots, [&](const OutfitSlotData& slot) {
            return Utf8::EqualsIgnoringCase(slot.slotType, SkinTypes[i]);
        });
        ShowGridSlot(_grid[i], SkinTypes[i], slot == outfit->slots.end() ? nullptr : &*slot);
    }
    // One button has two uses, and the label must follow the same isActive test as
    // OnActiveOutfitClicked.
    _activeOutfitButton->SetLabel(outfit->isActive ? "btn.set.avatar" : "btn.active.outfit");
    // Blocked only for an outfit that is listed and not active: it can't be activated while it is
    // on the market.
    _activeOutfitButton->reacts = outfit->isActive || !outfit->isMarketListed;
    _marketListingButton->SetLabel(outfit->isMarketListed ? "btn.delist.market" : "btn.list.market");
}

void OutfitInventoryController::ShowGridSlot(OutfitGridSlot& cell, const char* type, const OutfitSlotData* slot) {
    // A null slot means that the outfit has nothing of this type; the line then shows the type's
    // general icon and "-" for the number.
    cell.typeIcon->Set(slot ? IconLoader::LoadItemIconByType(type, slot->evolved)
                            : IconLoader::LoadEquipmentSlotIcon(type));
    cell.line->Set(FormatSlotLine(type, slot ? std::to_string(slot->evolved) : "-"));
    // An empty slot has no bonus. It is hidden here, and the return below keeps slot from being
    // read.
    cell.bonus->node.SetActive(slot);
    if (!slot) return;
    // A bonus of 12 with an activeSet of 2 reads "+12 (2)", in the colour of the bonus's rarity
    // and not the outfit's.
    cell.bonus->SetRaw(slot->bonusStat, Filled("+{0} ({1})", Rounded(slot->bonusValue), slot->activeSet),
                       OutfitRarityColor::GetColorFromRarity(slot->bonusRarity));
}

// ---- what is done with it

// Only an active outfit can be the avatar.
void OutfitInventoryController::OnActiveOutfitClicked() {
    const PlayerOutfitData* outfit = FindOutfit(_selected);
    if (!outfit) return;
    // Sent without a question, unlike the activation below.
    if (outfit->isActive) return NetworkSender::SendSetAvatar(outfit->id);
    // The cache can't be null here, since FindOutfit has just found an outfit in it. The limit is
    // checked before the question, so nobody confirms what can't be done.
    if (std::ranges::count(*Cosmetics::CachedPlayerOutfits(), true, &PlayerOutfitData::isActive) >= ActiveOutfitLimit)
        return Notify(L10n::Get("msg.outfit.active_limit"));
    // Keeps the id and not the pointer, as the outfits may be loaded anew while the question is
    // open.
    PromptManager::ShowConfirm(*this, "ui.outfit.activate_title", "ui.outfit.confirm_activate",
                               [id = outfit->id] { NetworkSender::SendActiveOutfit(id); });
}

// It is marked once the market has answered.
void OutfitInventoryController::HandleListingOutfitButton() {
    const PlayerOutfitData* outfit = FindOutfit(_selected);
    // The button is hidden for active outfits, but the state is asked again at the click.
    if (!outfit || outfit->isActive) return;
    if (outfit->isMarketListed)
        return Orders::Place([outfit] { NetworkSender::SendMarketDelist("", "", outfit->id); },
                             {.usedOutfit = outfit->id});
    CreateListingPanel::Goods goods{.name = Literal(NameOf(*outfit)), .listingType = "outfit"};
    goods.playerOutfitId = outfit->id;
    goods.outfitSlots = outfit->slots;
    // One stat for each slot, in the order of the slots; equal stats are not added up.
    for (const OutfitSlotData& slot : outfit->slots) goods.stats.push_back({slot.bonusStat, slot.bonusValue});
    CreateListingPanel::Setup(*this, std::move(goods));
}

void OutfitInventoryController::AskToSell() {
    const PlayerOutfitData* outfit = FindOutfit(_selected);
    // Mirrors the hidden sale row: a listed outfit has to leave the market before it can be sold.
    if (!outfit || outfit->isMarketListed) return;
    // An outfit without a name gets a phrase of its own here, without the piece of its id that
    // NameOf would add.
    const std::string name =
        outfit->name.empty() ? L10n::Get("log.outfit.unnamed") : L10n::Format("log.outfit", NameOf(*outfit));
    SellConfirmDialog::Ask(*this, Literal(name),
                           {.Found = true, .Price = SellPrice, .Currency = SellCurrency::GreenDiamond},
                           [id = outfit->id] {
                               // While the dialog is open the outfit may be sold, listed or loaded
                               // anew. So it is looked up again by its id, and the request goes
                               // out only if it is still there and not on the market.
                               const PlayerOutfitData* sold = FindOutfit(id);
                               if (sold && !sold->isMarketListed) NetworkSender::SendSellOutfit(id);
                           });
}
