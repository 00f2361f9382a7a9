#pragma once
// A slot of a workshop's panel, above the name of what belongs there. A tap picks it; then its picture lies in the
// slot.

#include <functional>

#include "engine/Box.h"

class BagEntry;

class CraftButton : public Component {
public:
    // `wanted` is the faint picture of an empty slot.
    static CraftButton& In(Box& row, const char* caption, const char* wanted, std::function<void()> onClick,
                           std::string name);

    void SetIcon(const BagEntry& entry);
    void ResetIcon();
    void HideIcon();                           // something else is shown in the slot
    bool HasIcon() const { return _hasIcon; }  // what has no picture doesn't count as picked

    Button& Slot() const { return *_slot; }

private:
    const char* _wanted = "";
    Ref<Button> _slot;
    Ref<Image> _icon;
    bool _hasIcon = false;
};
