#pragma once
// The maps of this server as cards, and the way to each of them.

#include <array>
#include <string>
#include <vector>

#include "session/MapRules.h"
#include "ui/UIPanelBase.h"

class Box;
class Button;
struct MapInfoDto;

class ChangeMapPanelUI : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

    // ---- used nowhere else

    // Maps that the game knows in its own order, then the others in the server's.
    static std::vector<const MapInfoDto*> OrderedMaps();

private:
    struct Card {                         // what is to be read on it
        std::string mapId, name, goText;  // the last one is empty for the map where the player is
        std::array<std::string, MapRules::INFO_SLOT_COUNT> tags;
        bool operator==(const Card&) const = default;
    };
    static Card Describe(const MapInfoDto& map);

    void AwaitChoice();
    void Rebuild();
    void AddCard(const Card& card);
    void AddGoButton(Box& page, const Card& card);
    void OnGoClicked(const std::string& mapId);
    void HandleSwitchMapResult(bool success, const std::string& mapId, const std::string& detail);
    Task<> RefreshFromServer();

    Ref<Box> _page;
    std::vector<Card> _cards;
    std::vector<Ref<Button>> _goButtons;
    bool _switching = false;  // asked, and not answered yet
};
