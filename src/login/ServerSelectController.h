#pragma once
// Choosing the server to play on: a tab for each region, a row for each server.

#include "engine/Widgets.h"
#include "ui/UIPanelBase.h"

struct GameServerInfo;

class ServerSelectController : public UIPanelBase {
public:
    static void OpenPanel();  // the one of this scene
    static bool IsShown() { return Instance && Instance->IsOpen(); }
    static constinit inline Event<> OnPicked;

    void OnCreate() override { Instance = *this; }
    void OnBuild() override;
    void OnEnable() override;

private:
    Task<> OpenPanelCoroutine();
    void BuildAndSelectZone();
    void SelectZone(const std::string& zoneId);
    void BuildServerRow(const GameServerInfo& server, const std::string& chosenId);
    void ShowEmptyHint(const char* textKey);  // in place of the servers; null: there are some
    void OnServerPicked(const std::string& serverId);

    static inline Ref<ServerSelectController> Instance;
    Ref<ScrollList> zoneTabContent;
    Ref<Box> serverListContent;
    Ref<Text> emptyZoneHint;
};

// The button that shows the chosen server and opens the panel. It sees to it that the list of servers is there.
class PickServerLabelBootstrap : public Component {
public:
    static Button& AddButton(Box& box);

    void OnCreate() override;
    void OnStart() override { Run(FetchOnce()); }
    void OnFrame() override { node.element->opacity = ServerSelectController::IsShown() ? 0 : 1; }

private:
    Task<> FetchOnce();
    void RefreshLabel();
};
