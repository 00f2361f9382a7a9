#pragma once
// Lets the player choose a type of equipment, by tapping it twice.

#include "engine/Event.h"
#include "ui/UIPanelBase.h"

struct Sprite;

enum class ItemType : uint8_t { weapon, helmet, armor, cloak, boots };

class ItemTypeSelectorView : public UIPanelBase {
public:
    void OnBuild() override;

    // ---- used nowhere else

    Event<ItemType, const Sprite*> OnSelected;  // with its picture
};
