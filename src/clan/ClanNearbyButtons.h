#pragma once
// Buttons for what is near on the clan's own land: a building, a pet, the garden, or the table of what can be built.

#include "engine/Box.h"

class Image;

class ClanNearbyButtons : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Button& Add(At corner, const char* name, const char* icon, const char* frame = "ui/round");
    void Refresh();

    Ref<Button> _building, _pet, _garden, _build;
    Ref<Image> _buildingIcon, _petIcon;
    std::string _buildingId, _petId, _gardenId;  // of what they open
    double _nextRefreshAt = 0;
};
