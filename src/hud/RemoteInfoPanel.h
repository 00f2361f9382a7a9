#pragma once
// Another player, opened by a tap on the figure: name, health, equipment and stats. Only members of one's own clan show
// what their equipment does and what it comes to. Other folders add what can be done with a player, in app/Panels.cpp:
// components that fill their node's Box.
//
//     RemoteInfoPanel::AddRow<RemoteContentClanView>();
//
// A row's OnEnable runs for each player that is shown, and finds the player in Target().

#include "engine/PerLogin.h"
#include "ui/UIPanelBase.h"

class InfoPanelMiddle;
class PlayerStatsManager;
class RemotePlayer;
struct PlayerObject;

class RemoteInfoPanel : public UIPanelBase {
public:
    template <class Row>
    static void AddRow() {
        _moreRows->push_back([](Box& row) { row.node.Add<Row>(); });
    }

    void SetTarget(RemotePlayer& player);  // opens it
    RemotePlayer* Target() const { return _target.Get(); }

    void OnBuild() override;
    void OnEnable() override;

private:
    void ShowHeader(const PlayerObject& player);
    void Refresh();
    void RequestMissingData();
    bool IsShown(const std::string& username) const { return username == _username; }

    std::string _username;  // his figure may go before him
    std::string _clanId;    // of the local player, when it was opened
    Ref<RemotePlayer> _target;
    Ref<Text> _usernameText, _clanText, _whyHidden;
    Ref<Bar> _healthBar;
    Ref<InfoPanelMiddle> _panelMiddle;
    Ref<PlayerStatsManager> _panelTop;
    static inline PerRun<std::vector<std::function<void(Box&)>>> _moreRows;
};
