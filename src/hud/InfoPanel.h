#pragma once
// The local player's character: what it wears, with the stat lines of each piece, and what all of it comes to. Other
// folders add tabs of their own, in app/Panels.cpp: components that fill their node's Box.
//
//     InfoPanel::AddTab<ContentClanView>("character.clan");

#include "engine/PerLogin.h"
#include "protocol/Mounts.h"
#include "ui/UIPanelBase.h"

class InfoPanelMiddle;
class PlayerStatsManager;

class InfoPanel : public UIPanelBase {
public:
    template <class Page>
    static void AddTab(std::string title) {
        _moreTabs->push_back({std::move(title), [](Box& page) { page.node.Add<Page>(); }});
    }

    void OpenTab(std::string_view title);  // opens it at one of those

    void OnBuild() override;
    void OnEnable() override;

private:
    struct MoreTab {
        std::string title;
        std::function<void(Box&)> fill;
    };

    void AddWayTo(const char* panel, const char* icon, Box& head);
    void Refresh();
    void ShowEquipment();

    Ref<Tabs> _tabs;
    Ref<Text> _usernameText;
    Ref<InfoPanelMiddle> _equipment;
    Ref<PlayerStatsManager> _stats;
    static constexpr int OwnTabs = 2;
    static inline PerRun<std::vector<MoreTab>> _moreTabs;
};
