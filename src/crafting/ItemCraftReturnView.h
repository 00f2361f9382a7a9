#pragma once
// What the smith has made: it opens with his answer, whatever is open then.

#include "engine/Box.h"
#include "protocol/Items.h"
#include "ui/UIPanelBase.h"

class ItemCraftReturnView : public UIPanelBase {
public:
    void OnCreate() override;
    void OnBuild() override;

    // ---- used nowhere else

    void SetUI(const PlayerItem& item);

private:
    Ref<Box> _box;
};
