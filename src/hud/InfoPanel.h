#pragma once
// The local player's character: what it wears, with the stat lines of each piece, and what all of it comes to.

#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "ui/UIPanelBase.h"

class InfoPanelMiddle;
class PlayerStatsManager;

class InfoPanel : public UIPanelBase {
public:
    void OnCreate() override;
    void OnBuild() override;
    void OnEnable() override;

private:
    void Refresh();
    void ShowEquipment();

    // As the server last told them.
    std::vector<PlayerItem> _items;
    std::vector<PlayerMount> _mounts;

    Ref<Tabs> _tabs;
    Ref<Text> _usernameText;
    Ref<InfoPanelMiddle> _equipment;
    Ref<PlayerStatsManager> _stats;
};
