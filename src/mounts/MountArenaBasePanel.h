#pragma once
// What every mount has in the arena before its own lines count, and the rules of the fights.

#include "engine/Widgets.h"
#include "ui/UIPanelBase.h"

class StatRowUI;

class MountArenaBasePanel : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

private:
    void Refresh();

    Rows<Ref<StatRowUI>> _stats;
};
