#pragma once
// An evening in the world behind the login form: a camp where travellers rest by the fire.

#include "engine/Camera.h"

class LoginBackdrop : public Component {
public:
    // Where the fire is to be seen, in canvas units from the top of the screen. The view glides there.
    void ShowFireAt(float y);

    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<Camera> _camera;
    float _fireY = 0, _shownY = 0;
};
