/*
 * Draws one bag page as a grid of six columns and turns taps on its cells into a description, a
 * pick for another panel or a move to the quick bar. A redraw takes the entries of the bag through
 * Entries, which filters them, and Cells, which splits stacks, into reused cells. Changes of the
 * bag or the selection only mark the page stale, and OnLateFrame redraws it once however many came
 * in that frame. A pick set before opening decides what is offered, how high the page lies and
 * what a double tap does, until Close drops it.
 */
#include "bag/UIInventoryPage.h"

#include <algorithm>

#include "bag/QuickBarRules.h"
#include "bag/UIInventoryDescription.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/UIManager.h"
#include "items/EntryTexts.h"
#include "items/ItemStackConfig.h"
#include "ui/CanvasOrder.h"
#include "ui/Notify.h"
#include "ui/UIFrontOverlay.h"

static constexpr int Columns = 6;

void UIInventoryPage::OnCreate() {
    const auto bag = InventoryController::Instance;
    // Each of the two pages fills its own field, so neither takes the place of the other.
    if (bag) (_place == BagPlace::ItemPage ? bag->inventoryUI : bag->mountInventoryUI) = *this;
}

// It lies between what the HUD keeps: health and money above, quick bar and the way to the other page below.
void UIInventoryPage::OnBuild() {
    const bool hasItems = _place == BagPlace::ItemPage;
    auto& box = Window(*this, hasItems ? "ui.bag.items" : "ui.bag.mounts",
                       {.height = Fill, .margin = {12, 364, 12, 300}, .name = hasItems ? "itemPage" : "mountPage"});
    // Six cells and five gaps take 6 * 144 + 5 * 12 = 924 across.
    constexpr float Cell = 144, Gap = 12;  // narrow enough to leave the list's knob its place
    auto& list = box.List({.columns = Columns, .gap = Gap, .height = 1560, .name = "cells"});
    _cells.In(list, [this](Box& grid) {
        auto& cell = grid.Add<UIInventoryItem>({.width = Cell, .height = Cell, .name = "cell"});
        // Cells are made while the page opens, too: they listen for themselves, for as long as they last.
        cell.Listen(cell.OnItemClicked,
                    [this](const BagEntry& entry, UIInventoryItem& tapped) { HandleItemSelection(entry, tapped); });
        // This event brings no cell along, so the cell is captured, and its quantity is read at
        // the moment of the tap.
        cell.Listen(cell.OnItemDoubleClicked,
                    [this, &cell](const BagEntry& entry) { HandleDoubleClickItem(entry, cell.GetDisplayQty()); });
        cell.Listen(cell.OnItemHold, [this](const BagEntry& entry, UIInventoryItem& held) {
            // The callback runs from a copy: if it closes the page, Close destroys _pick, and the
            // function would vanish while it is still running.
            if (_pick && _pick->onItemHoldQty) BagPick(*_pick).onItemHoldQty(entry, held.GetDisplayQty());
        });
        return Ref<UIInventoryItem>(cell);
    });
    _hint = box.Text({.colour = Palette::Quiet, .align = Align::Centre, .width = Fill, .name = "hint"});
}

// ---- opening and closing

void UIInventoryPage::OpenForSelectionOnly(BagPick pick) {
    // Close drops the pick, so it has to come before the new one is stored. Closing and opening
    // again also makes OnEnable run with the new pick. The asker is taken before Open, while this
    // page is not yet open itself.
    if (IsOpen()) Close();
    _pick = std::move(pick);
    _asker = Front();
    Open();
}

void UIInventoryPage::OnEnable() {
    // The same page serves as bag and as picker, so both values are set anew at every opening.
    covers = _pick ? Covers::Pick : Covers::BagPage;
    node.element->SetOrder(_pick ? UIFrontOverlay::INVENTORY_PICKER : CanvasOrder::Bag);

    const auto bag = InventoryController::Instance;
    const bool isItemPage = _place == BagPlace::ItemPage;
    if (bag) isItemPage ? bag->HideMountInventoryUI() : bag->HideInventoryUI();
    if (const auto hud = UIManager::Instance) {
        if (_pick)
            hud->HideAllInventoryButtons();
        else
            isItemPage ? hud->ShowOnlyMountButton() : hud->ShowOnlyItemButton();
        // The selection goes with the closed panel; its frame disappears at the next late frame.
        Listen(hud->onPanelClose, [this] {
            _selected = {};
            _isStale = true;
        });
    }
    Listen(InventoryController::OnInventoryChanged, [this] { _isStale = true; });
    if (_pick && _asker) Listen(_asker->OnClosed, [this] { Close(); });
    Redraw();
}

// Drops the pick as well, so that the next plain opening is no picker. Whoever still needs its
// callbacks must copy them first, as HandleDoubleClickItem does.
void UIInventoryPage::Close() {
    _pick.reset();
    _selected = {};
    UIPanelBase::Close();
    const auto hud = UIManager::Instance;
    if (!hud) return;
    hud->CloseAllPanelActive();
    hud->ShowButtons();
}

// ---- what lies on it

std::vector<BagEntry> UIInventoryPage::Entries() const {
    std::vector<BagEntry> entries;
    const auto bag = InventoryController::Instance;
    if (!bag) return entries;
    const auto add = [&](BagPlace place) { std::ranges::copy(bag->In(place), std::back_inserter(entries)); };
    if (_pick && _pick->offersInUse) {
        // What is in use comes before the page's own things, and the filter below applies to it
        // too.
        add(BagPlace::Worn);
        add(BagPlace::QuickBar);
    }
    add(_place);
    if (_pick && _pick->filter) std::erase_if(entries, [this](auto& entry) { return !_pick->filter->Accept(entry); });
    return entries;
}

// Each stack takes as many cells as it needs; all of them stand for its first row.
std::vector<UIInventoryPage::Cell> UIInventoryPage::Cells() const {
    std::vector<Cell> cells;
    std::vector<std::pair<ItemStackConfig::Key, Cell>> stacks;
    for (const BagEntry& entry : Entries()) {
        const PlayerItem* item = entry.Item();
        // Whatever is no item, or may not be split, gets a cell at once and keeps quantity −1.
        // Stacks are only summed in this loop and follow in the next one, in the order in which
        // their keys first appeared.
        if (!item || !ItemStackConfig::IsStackSplittable(item->itemType)) {
            cells.push_back({entry});
            continue;
        }
        const auto key = ItemStackConfig::KeyOf(*item);
        auto stack = std::ranges::find(stacks, key, &std::pair<ItemStackConfig::Key, Cell>::first);
        // Inserting may move the vector's contents, so the iterator is replaced by the returned
        // one. The stack starts at 0 because the line below adds this first row like the others.
        if (stack == stacks.end()) stack = stacks.insert(stack, {key, {entry, 0}});
        // Added in 64 bits, as two large ints could overflow before Saturated narrows the sum.
        stack->second.quantity = Saturated<int>(int64_t(stack->second.quantity) + item->quantity);
    }
    for (const auto& [key, stack] : stacks) {
        // A sum of 0 or less gets no cell. The limit holds for each stack, which bounds the loop
        // for huge sums; all stacks together may still exceed it, and Redraw cuts the rest.
        const int cap = ItemStackConfig::GetMaxStack(key.first);
        const int count =
            stack.quantity > 0 ? std::min(ItemStackConfig::SlotCount(stack.quantity, cap), inventorySize) : 0;
        for (int i = 0; i < count; ++i)
            cells.push_back({stack.entry, ItemStackConfig::QuantityForSlot(stack.quantity, cap, i)});
    }
    return cells;
}

void UIInventoryPage::OnLateFrame() {
    if (_isStale) Redraw();
}

// Takes the first entry that found no place. A single thing is logged by its id, a stack by its
// type and total.
static void WarnOfHidden(const BagEntry& first) {
    constexpr int size = UIInventoryPage::inventorySize;
    const PlayerItem* item = first.Item();
    if (!item || !ItemStackConfig::IsStackSplittable(item->itemType))
        return Log::Warning(
            Filled("[UIInventoryPage] Inventory FULL ({0}/{1}). Block add: {2}", size, size, first.Id()));
    Log::Warning(Filled("[UIInventoryPage] Inventory FULL — không thể render hết {0} qty={1}", item->itemType,
                        InventoryController::Instance->StackTotal(*item)));
}

const char* UIInventoryPage::Hint(bool isEmpty) const {
    if (_pick) return isEmpty ? "ui.bag.hint_nothing" : "ui.bag.hint_pick";
    return _place == BagPlace::ItemPage ? "ui.bag.hint_items" : "ui.bag.hint_mounts";
}

void UIInventoryPage::Redraw() {
    _isStale = false;
    std::vector<Cell> cells = Cells();
    _hint->Set(Hint(cells.empty()));
    if (cells.size() > size_t(inventorySize)) WarnOfHidden(cells[inventorySize].entry);
    // Always some free cells to see, up to the end of the last row.
    constexpr int Fewest = 8 * Columns;
    // Rounds up and gives a full last row one more: 50 cells make 56 / 6 = 9 rows, and 48 make 54
    // / 6 = 9 as well. Ten cells make 2 rows, which the clamp raises to 48 cells; 300 make 51
    // rows, which it lowers to 300 cells.
    const int rows = (int(cells.size()) + Columns) / Columns;
    // Resizing works both ways: it adds empty cells for the free places and cuts off what lies
    // beyond the limit.
    cells.resize(size_t(std::clamp(rows * Columns, Fewest, inventorySize)));
    int part = 0;
    _cells.Show(cells, [&](Ref<UIInventoryItem>& cell, const Cell& content) {
        cell->SetData(content.entry, content.quantity);
        cell->node.name = content.entry ? "bag_" + cell->ShownText() : "free";
        cell->canBeHeld = _pick && _pick->onItemHoldQty;
        // All cells of a stack hold the same entry, so the entry alone would mark them all. The
        // counter moves on only at cells with the selected entry: with _selectedPart 2, the third
        // of them is marked.
        cell->SetSelected(_selected && content.entry == _selected && part++ == _selectedPart);
    });
}

// ---- taps

void UIInventoryPage::HandleItemSelection(const BagEntry& entry, UIInventoryItem& cell) {
    const int quantity = cell.GetDisplayQty();
    UIInventoryDescription::Show(entry, {.isFromInventory = true, .stackQuantity = quantity});
    _selected = entry;
    _selectedPart = 0;
    // Counts the cells before the tapped one that hold the same entry. The loop ends only at the
    // tapped cell, so it must be one of _cells.
    for (int i = 0; _cells[i] != cell; ++i) _selectedPart += _cells[i]->GetItem() == entry;
    _isStale = true;
}

void UIInventoryPage::HandleDoubleClickItem(const BagEntry& entry, int quantity) {
    Log::Info("[Inventory] DoubleClick → " + LogLabel(entry));
    // A picker with a callback comes before everything else, and the callback with a quantity
    // before the one without. A locked thing is refused and the page stays open for another
    // choice.
    if (_pick && (_pick->onItemSelectedQty || _pick->onItemSelected)) {
        if (entry.IsLocked()) return Notify(WhyLocked(entry));
        // Copied for the same reason as on a long press: the callback may close this page or open
        // it with another pick.
        const BagPick pick = *_pick;
        if (pick.onItemSelectedQty)
            pick.onItemSelectedQty(entry, quantity);
        else
            pick.onItemSelected(entry);
        return Close();
    }
    if (entry.IsItemOf("rune")) {
        Log::Info("[Inventory] " + LogLabel(entry) + " là Rune → OnRuneSelected");
        OnRuneSelected(entry.Id());
        return Close();
    }
    MoveToQuickBar(entry);
}

void UIInventoryPage::MoveToQuickBar(const BagEntry& entry) {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    // A refusal is always shown to the player, but logged only if it brings a text for the log.
    // Nothing has been changed by then.
    if (const auto refusal = WhyNotOnQuickBar(entry)) {
        Notify(refusal->notice);
        if (!refusal->log.empty()) Log::Warning(refusal->log);
        return;
    }
    // The index serves the log alone; if no cell holds the entry, it equals the number of cells.
    int index = 0;
    while (index < _cells.Count() && _cells[index]->GetItem() != entry) ++index;
    Log::Info(Filled("[Inventory] Tìm slot chứa {0} → index={1}", LogLabel(entry), index));
    if (const auto hud = UIManager::Instance) hud->CloseAllPanelActive();
    _selected = {};
    entry.Select();
    bag->Changed();
    Log::Info("[Inventory] " + LogLabel(entry) + " → Select() gửi server");
    // Cells are counted afresh here, after the move, and a stack that fills three of them counts
    // as three.
    Log::Info(Filled("[Inventory] {0} → đã chuyển sang SubInventory. Inventory còn {1} item(s)", LogLabel(entry),
                     Cells().size()));
}
