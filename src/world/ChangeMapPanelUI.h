#pragma once
// The maps of this server as cards, and the way to each of them.

#include <vector>

#include "ui/UIPanelBase.h"

class Box;
class Button;
struct MapInfoDto;

class ChangeMapPanelUI : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

    // Maps that the game knows in its own order, then the others in the server's.
    static std::vector<const MapInfoDto*> OrderedMaps();

private:
    void AwaitChoice();
    void Rebuild();
    void AddCard(const MapInfoDto& map);
    void AddGoButton(Box& card, const std::string& mapId, const std::string& name);
    void OnGoClicked(const std::string& mapId);
    void HandleSwitchMapResult(bool success, const std::string& mapId, const std::string& detail);
    Task<> RefreshFromServer();

    Ref<Box> _cards;
    std::vector<Ref<Button>> _goButtons;
    bool _switching = false;  // asked, and not answered yet
};
