#pragma once
// The pet that the player has along: its face, and while it is out of sight a film of it with the distance. It may
// still be on the map that the player has left; then the film shows that one. A tap opens what can be done with the
// pet.

#include "engine/Box.h"

class Camera;
class ClanPetController;
class Image;

class PetCamIndicator : public Component {
public:
    explicit PetCamIndicator(Camera& petCamera) : _petCamera(petCamera) {}

    void OnCreate() override;
    void OnLateFrame() override;

private:
    void ResolveMyPet();
    bool IsOutOfSight() const;
    void Film();

    const Ref<Camera> _petCamera;
    Ref<ClanPetController> _pet;
    bool _isFilming = false, _wasOnOtherMap = false;
    double _nextRefresh = 0;

    Ref<Button> _frame;
    Ref<Image> _portrait;
    Ref<Box> _film;
    Ref<Text> _distanceText;
};
