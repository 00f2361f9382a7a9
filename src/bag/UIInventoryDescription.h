#pragma once
// All about one thing of the bag: what it is called, what it does, and what can be done with it. There is one such
// panel at a time, made for the thing and gone with it.
//
//     UIInventoryDescription::Show(entry);                             // from the quick bar or a slot: with its use
//     UIInventoryDescription::Show(entry, {.isFromInventory = true});  // from a page of the bag
//     UIInventoryDescription::Show(entry, {.readOnly = true});         // of somebody else's store

#include <array>
#include <optional>

#include "engine/Widgets.h"
#include "items/BagEntry.h"
#include "ui/UIPanelBase.h"

class UIInventoryDescription : public UIPanelBase {
public:
    struct Options {
        bool isFromInventory = false;
        bool readOnly = false;
        int stackQuantity = -1;  // how many the cell showed: no more are sold at once
    };

    static void Show(const BagEntry& entry, Options options);
    static void Show(const BagEntry& entry) { Show(entry, {}); }

    UIInventoryDescription(BagEntry entry, Options options) : _entry(std::move(entry)), _options(options) {}

    void OnBuild() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    void Fill();
    void ShowActions();
    void PutPet();
    void Use();

    const BagEntry _entry;
    const Options _options;
    Ref<Box> _about, _actions;
    std::optional<std::array<bool, 3>> _actionsFor;  // worn, listed, locked
    bool _isStale = false;
};
