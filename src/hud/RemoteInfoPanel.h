#pragma once
// Another player, opened by a tap on the figure: name, health, equipment and stats. Only members of one's own clan show
// what their equipment does and what it comes to.

#include "ui/UIPanelBase.h"

class InfoPanelMiddle;
class PlayerStatsManager;
class RemotePlayer;
struct PlayerObject;

class RemoteInfoPanel : public UIPanelBase {
public:
    void SetTarget(RemotePlayer& player);  // opens it

    void OnBuild() override;
    void OnEnable() override;

private:
    void ShowHeader(const PlayerObject& player);
    void Refresh();
    void RequestMissingData();
    bool IsShown(const std::string& username) const;

    Ref<RemotePlayer> _target;
    Ref<Text> _usernameText, _clanText;
    Ref<Bar> _healthBar;
    Ref<InfoPanelMiddle> _panelMiddle;
    Ref<PlayerStatsManager> _panelTop;
};
