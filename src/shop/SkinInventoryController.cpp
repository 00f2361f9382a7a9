/*
 * Shows the player's skins as a grid, lets a double tap put one on a preview figure, and sends
 * requests to sell one or to make an outfit. Only ids are kept here; FindSkin looks each up in the
 * cached skins when it is needed. PlaceSkin changes the ids and calls Refresh, which drops ids no
 * longer owned and then redraws grid, figure and info line. Selling and assembling change nothing
 * here themselves: the grid follows when OnPlayerSkinsLoaded fires.
 */
#include "shop/SkinInventoryController.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Widgets.h"
#include "hud/OutfitPreviewCharacter.h"
#include "items/FeatureCostUI.h"
#include "items/Orders.h"
#include "items/SellConfirmDialog.h"
#include "protocol/Cosmetics.h"
#include "session/Cosmetics.h"
#include "session/NetworkSender.h"
#include "shop/AssembleConfirmDialog.h"
#include "shop/SlotLine.h"
#include "ui/DoubleClickHandler.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/PromptManager.h"

static constexpr float RoomForSet = 24;  // below an icon, for the number of its set

// Null means no cache yet, an empty id or a skin no longer owned. The pointer leads into the
// cached list, so use it at once and keep the id instead.
static const PlayerSkinData* FindSkin(const std::string& id) {
    const auto* skins = Cosmetics::CachedPlayerSkins();
    if (!skins || id.empty()) return nullptr;
    const auto skin = std::ranges::find(*skins, id, &PlayerSkinData::id);
    return skin == skins->end() ? nullptr : &*skin;
}

// ---- how it looks

void SkinInventoryController::OnCreate() {
    Box& page = *node.Get<Box>();
    BuildMirror(page);
    page.Text("ui.skin.hint", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
    _slots.In(page.List({.columns = 6, .gap = 12, .height = Fill, .name = "skinList"}), AddSlot);
    _nothing = page.Text("ui.skin.none", {.align = Align::Centre, .width = Fill, .name = "noSkins"});
    BuildInfo(page);
    _assembleButton =
        page.Button("ui.assemble.button", [this] { AskToAssemble(); }, {.width = Fill, .name = "assemble"});
}

// The figure between what it has on.
void SkinInventoryController::BuildMirror(Box& page) {
    auto& mirror = page.Row({.gap = 12});
    auto& left = mirror.Column({.gap = 12, .width = 144});
    _previewCharacter = mirror.Add<OutfitPreviewCharacter>({.width = Fill, .height = 496});
    auto& right = mirror.Column({.gap = 12, .width = 144});
    for (size_t i = 0; i < SkinTypes.size(); ++i) {
        const std::string name = std::string("placed_") + SkinTypes[i];
        // Places 0 to 2 stand left of the figure and the rest right; with five types that is three
        // and two.
        Box& column = i < 3 ? left : right;
        _previews[i] = AddFace(column.Layers({.frame = "ui/cell/empty", .width = 144, .height = 144, .name = name}));
    }
}

SkinInventoryController::SkinFace SkinInventoryController::AddFace(Box& cell) {
    auto& icon = cell.Image("", {.at = At::Centre, .margin = {.bottom = RoomForSet}});
    return {icon, cell.Text({.outline = Palette::Ink, .at = At::Bottom, .width = Fit, .margin = {.bottom = 12}})};
}

SkinInventoryController::SkinSlotUI SkinInventoryController::AddSlot(Box& grid) {
    auto& cell = grid.Button({}, {.frame = "ui/cell/common", .width = 144, .height = 144});
    const SkinFace face = AddFace(cell);
    auto& checkmark = cell.Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
    return {cell, face, checkmark, cell.node.Add<DoubleClickHandler>()};
}

void SkinInventoryController::BuildInfo(Box& page) {
    auto& info = page.Row({.frame = "ui/page", .padding = Sides(24, 16), .gap = 20});
    _infoText = info.Text({.markup = true, .lines = 1, .width = Fill, .name = "skinInfo"});
    _sellPrice = FeatureCostUI::In(info);
    _sellPrice->SetStaticCost(SellPrice, CurrencyType::green_diamond);
    info.Button("ui.btn.sell", [this] { AskToSell(); }, {.style = ButtonStyle::Red, .width = 200, .name = "sellSkin"});
    _info = info;
}

void SkinInventoryController::ShowFace(SkinFace& face, const PlayerSkinData& skin) {
    constexpr Colour EvolvedColors[] = {White, {64, 217, 64}, {166, 64, 230}, {255, 140, 0}, {242, 38, 38}};
    constexpr int LevelsPerColour = 2, Highest = int(std::size(EvolvedColors)) - 1;
    face.icon->Set(IconLoader::LoadItemIconByType(skin.skinType, skin.evolved));
    face.evolved->Set(Literal(L10n::Format("ui.skin.evolved", skin.evolved)));
    // Two levels share a colour: 3 / 2 = 1 is green, and 12 / 2 = 6 is held at 4, the last one.
    face.evolved->SetColour(EvolvedColors[std::clamp(skin.evolved / LevelsPerColour, 0, Highest)]);
}

// ---- what there is

void SkinInventoryController::OnEnable() {
    Listen(NetworkEvents::OnPlayerSkinsLoaded, [this](auto&) { Refresh(); });
    Listen(NetworkEvents::OnAssembleOutfitResult, &SkinInventoryController::HandleAssembleResult);
    Refresh();
    // A missing cache differs from an empty one: only the missing one is asked for, and its
    // arrival refreshes again through the listener above.
    if (!Cosmetics::CachedPlayerSkins()) NetworkSender::SendLoadPlayerSkins();
}

// Only forgets the ids; the widgets keep their look until the next Refresh.
void SkinInventoryController::ResetGrid() {
    _placed = {};
    _shown.clear();
}

void SkinInventoryController::Refresh() {
    const auto* known = Cosmetics::CachedPlayerSkins();
    const std::vector<PlayerSkinData> skins = known ? *known : std::vector<PlayerSkinData>();
    // A skin that was sold or used up would otherwise keep its place filled and let the assemble
    // button react. This must come before the checkmarks and the figure are drawn from _placed.
    for (std::string& id : _placed)
        if (!FindSkin(id)) id.clear();
    // While the skins are still unknown the list is empty too, but the player isn't told that
    // there are none.
    _nothing->Show(known && skins.empty());
    _slots.Show(skins, [this](SkinSlotUI& slot, const PlayerSkinData& skin) {
        ShowFace(slot.face, skin);
        slot.button->node.name = "skin_" + skin.skinType;
        // An empty place is an empty string, so a skin without an id would match it and be ticked.
        slot.checkmark->Show(!skin.id.empty() && std::ranges::find(_placed, skin.id) != _placed.end());
        slot.taps->SetCallback([this, skin] { PlaceSkin(skin); });
    });
    ShowPlaced();
    ShowInfo();
}

void SkinInventoryController::ShowPlaced() {
    _previewCharacter->ResetAllItems();
    for (size_t i = 0; i < SkinTypes.size(); ++i) {
        const PlayerSkinData* skin = FindSkin(_placed[i]);
        _previews[i].evolved->Show(skin);
        _previews[i].icon->offset = {0, skin ? 0 : RoomForSet / 2};  // an empty place has nothing below its icon
        if (!skin) {
            _previews[i].icon->Set(IconLoader::LoadEquipmentSlotIcon(SkinTypes[i]));
            continue;
        }
        ShowFace(_previews[i], *skin);
        _previewCharacter->PreviewItem(skin->skinType, skin->evolved);
    }
    // One empty place is enough to make the button inert, so AskToAssemble gets a full set.
    _assembleButton->reacts = std::ranges::none_of(_placed, &std::string::empty);
}

void SkinInventoryController::ShowInfo() {
    const PlayerSkinData* skin = FindSkin(_shown);
    _info->Show(skin);
    if (skin) _infoText->Set(FormatSlotLine(skin->skinType, std::to_string(skin->evolved)));
}

// ---- what is done with it

void SkinInventoryController::PlaceSkin(const PlayerSkinData& skin) {
    const auto type = std::ranges::find(SkinTypes, skin.skinType);
    if (type == SkinTypes.end())
        return Log::Warning("[SkinInventory] Không tìm thấy preview cho type: " + skin.skinType);
    // The place is the index of the type, so a second skin of one type replaces the first. The id
    // is copied before Refresh, which sets new tap callbacks while skin belongs to the old one;
    // don't use skin after it.
    _placed[size_t(type - SkinTypes.begin())] = _shown = skin.id;
    Refresh();
}

void SkinInventoryController::AskToSell() {
    const PlayerSkinData* skin = FindSkin(_shown);
    if (!skin) return;
    // The callback keeps a copy of the id, since the pointer may no longer hold once the player
    // answers.
    SellConfirmDialog::Ask(*this, Literal(L10n::Format("ui.skin.name", Names::Item(skin->skinType), skin->evolved)),
                           {.Found = true, .Price = SellPrice, .Currency = SellCurrency::GreenDiamond},
                           [id = skin->id] { NetworkSender::SendSellSkin(id); });
}

void SkinInventoryController::AskToAssemble() {
    // The ids are fixed when the question is asked, so later taps don't change what is ordered.
    const std::vector<std::string> skinIds(_placed.begin(), _placed.end());
    AssembleConfirmDialog::Ask(*this, [skinIds] {
        Orders::Place([&] { NetworkSender::SendAssembleOutfit(skinIds); },
                      {.price = AssembleConfirmDialog::AssembleCost,
                       .currency = CurrencyType::green_diamond,
                       .usedSkins = skinIds});
    });
}

void SkinInventoryController::HandleAssembleResult(const AssembleOutfitResultMessage& result) {
    if (result.success) return PromptManager::ShowMessage("ui.assemble.title", "ui.assemble.done");
    PromptManager::ShowMessage("ui.assemble.failed",
                               Literal(L10n::GetServerMsg("msg", result.message, "msg.outfit.server_error")));
}
