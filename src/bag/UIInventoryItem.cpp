/*
 * Draws one bag entry in a cell and turns touches into clicks, double clicks and holds for its
 * listeners. SetData and ResetData are the two ways its content changes, and both drop a press
 * that began on the former content. A single click is held back until a second tap can no longer
 * follow, so the touch methods share _clicked, _lastClickTime and a delayed call named "click".
 */
#include "bag/UIInventoryItem.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/CellFrame.h"
#include "items/SeedItem.h"
#include "ui/IconLoader.h"

// ---- what it shows

UIInventoryItem::UIInventoryItem() : Control(Flow::Layers, {.frame = "ui/cell/empty", .padding = Insets{}}) {}

void UIInventoryItem::OnCreate() {
    _itemImage = Image("", {.at = At::Centre});
    _quantityTxt = Text({.align = Align::Right,
                         .outline = Palette::Ink,
                         .at = At::BottomRight,
                         .width = Fit,
                         .margin = {.right = 8, .bottom = 0},
                         .name = "quantity"});
    // Comes last, so that the image and the number already exist and can be hidden.
    ResetData();
}

// Needs an entry that holds something: without an item the mount is read unchecked.
static const Sprite* IconOf(const BagEntry& entry) {
    return entry.Item() ? IconLoader::LoadItemIconByType(entry.Item()->itemType, entry.Item()->evolved)
                        : IconLoader::LoadMountOrPetIcon(*entry.Mount());
}

static void WarnOfMissingIcon(const BagEntry& entry) {
    const PlayerMount* mount = entry.Mount();
    if (!mount)
        Log::Warning(Filled("[UIInventoryItem] Icon không tìm thấy: ItemType={0}, Evolved={1}", entry.Item()->itemType,
                            entry.Item()->evolved));
    else if (mount->mount)
        Log::Warning(Filled("[UIInventoryItem] Mount icon không tìm thấy: Type={0}, Evolved={1}", mount->mount->type,
                            mount->evolved));
    else
        Log::Error("[UIInventoryItem] PlayerMount.mount là null! id=" + mount->id +
                   " — không thể load icon. isEmpty vẫn = false để click hoạt động.");
}

void UIInventoryItem::SetData(const BagEntry& entry, int displayQtyOverride) {
    if (!entry) return ResetData();
    const Sprite* icon = IconOf(entry);
    if (!icon && _entry != entry) WarnOfMissingIcon(entry);  // once, however often the cell is drawn anew
    // Compared before _entry is overwritten below. Setting the same entry again leaves a running
    // press alone, so a redraw doesn't swallow a tap.
    if (_entry != entry) ForgetPress();
    // Has to come before ShowQuantity and ShowSeedYield, which read the stored entry and override.
    _entry = entry;
    _displayQtyOverride = displayQtyOverride;
    SetFrame(CellFrame(entry));
    _itemImage->Set(icon);
    _itemImage->Show();
    ShowQuantity();
    ShowSeedYield();
    const bool isLocked = entry.IsLocked();
    // The lock image is made for the first locked entry and from then on only shown or hidden.
    if (isLocked && !_lock) _lock = Image("Icons/Inline/lock", {.at = At::TopRight, .margin = {.top = 4, .right = 4}});
    if (_lock) _lock->Show(isLocked);
}

void UIInventoryItem::ResetData() {
    if (_entry) ForgetPress();
    _entry = {};
    _displayQtyOverride = -1;
    SetFrame(emptyFrame);
    // The lock and the seed yield may not have been made yet, hence the null check. The selection
    // mark is left out, as it changes only through SetSelected.
    for (Element* part :
         std::initializer_list<Element*>{_itemImage.Get(), _quantityTxt.Get(), _lock.Get(), _seedYield.Get()})
        if (part) part->Hide();
}

int UIInventoryItem::GetDisplayQty() const {
    // An override of 0 counts and shows 0; only a negative one falls back to the item's own
    // quantity.
    if (_displayQtyOverride >= 0) return _displayQtyOverride;
    return _entry.Item() ? _entry.Item()->quantity : 0;
}

// Of what there is only one, or what is used piece by piece, the number says nothing.
void UIInventoryItem::ShowQuantity() {
    constexpr std::string_view nonQuantityTxtItem[] = {"weapon", "armor", "cloak",  "boots",  "helmet",
                                                       "rune",   "soup",  "gloves", "shield", "potion"};
    const bool isCounted =
        _entry.Item() && std::ranges::find(nonQuantityTxtItem, _entry.Item()->itemType) == std::end(nonQuantityTxtItem);
    if (isCounted) _quantityTxt->Set(Literal(std::to_string(GetDisplayQty())));
    _quantityTxt->Show(isCounted);
}

void UIInventoryItem::ShowSeedYield() {
    const bool isSeed = _entry.Item() && SeedItem::IsSeed(*_entry.Item());
    if (isSeed && !_seedYield)
        _seedYield = Text({.colour = SeedItem::YieldColor,
                           .markup = true,
                           .outline = Palette::Ink,
                           .at = At::TopLeft,
                           .width = Fit,
                           .margin = {.left = 8, .top = 4},
                           .name = "SeedYield"});
    if (isSeed)
        _seedYield->Set("<sprite name=\"herbYield\">" + std::to_string(SeedItem::Yield(_entry.Item()->evolved)));
    if (_seedYield) _seedYield->Show(isSeed);
}

void UIInventoryItem::SetSelected(bool selected) {
    if (selected && !_selectedImage) _selectedImage = Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
    if (_selectedImage) _selectedImage->Show(selected);
}

std::string UIInventoryItem::ShownText() const {
    if (_entry.Item()) return _entry.Item()->itemType;
    const PlayerMount* mount = _entry.Mount();
    // Pet is tested before baby, so a young pet is called "pet".
    return !mount ? "" : mount->isPet ? "pet" : mount->IsBaby() ? "baby" : "mount";
}

// ---- what a finger does

void UIInventoryItem::OnDisable() {
    // A tap from before the cell was disabled can't become the first half of a double tap
    // afterwards.
    _lastClickTime = Never;
    Control::OnDisable();
}

// The second tap begins here: however long the finger stays, the first one is none by itself any more.
void UIInventoryItem::OnPress(const Touch& touch) {
    Control::OnPress(touch);
    _isPressOver = false;
    // Both taps have to meet the same entry, so a quick tap on something that has just moved into
    // the cell starts afresh.
    _isSecondTap = _entry && _entry == _clicked && Clock::RealTime() - _lastClickTime <= doubleClickThreshold;
    // Stops the waiting single click, but leaves _clicked for OnClick to compare with.
    if (_isSecondTap) ForgetClick();
}

void UIInventoryItem::OnHold(const Touch&) {
    // If the hold is of no use here, the press stays open and can still end as a click.
    if (_isPressOver || !canBeHeld || !_entry || _entry.IsLocked() || !OnItemHold.HasListeners()) return;
    // Marks the press as spent, so that lifting the finger after a hold isn't a click as well.
    _isPressOver = true;
    ForgetClick();
    OnItemHold(BagEntry(_entry), *this);
}

// What is told is a copy: whoever hears it may put something else into the cell.
void UIInventoryItem::OnClick(const Touch&) {
    if (_isPressOver || !Reacts()) return;
    // An empty cell answers at once, as there is no double tap to wait for.
    if (!_entry) return OnEmptySlotClicked(*this);
    if (std::exchange(_isSecondTap, false) && _entry == _clicked) return OnItemDoubleClicked(BagEntry(_entry));
    _lastClickTime = Clock::RealTime();
    _clicked = _entry;
    // With a threshold of, say, 0.3 s, a tap at 1.0 is told at 1.3 unless a press at 1.2 cancels
    // it. It reports _clicked rather than _entry, since the cell may hold something else by then.
    Later("click", doubleClickThreshold, [this] {
        _lastClickTime = Never;
        OnItemClicked(BagEntry(_clicked), *this);
    });
}

// By a finger that is still on what lay here before.
void UIInventoryItem::ForgetPress() {
    // OnHold and OnClick both stop at this flag, and the next OnPress clears it.
    if (IsPressed()) _isPressOver = true;
}

void UIInventoryItem::ForgetClick() {
    // Both are needed: the time keeps the next press from pairing with the old tap, and the cancel
    // keeps the old tap from being told.
    _lastClickTime = Never;
    CancelLater("click");
}
