#pragma once
// The eye in a password field: shows what is typed there, or hides it.

#include "engine/Input.h"

class PasswordVisibilityToggle : public Component {
public:
    static Input& AddField(Box& box, InputOptions options);  // with its eye, and hidden at first

    void OnCreate() override;

    // ---- used nowhere else

    void Toggle() { SetVisible(!_isVisible); }
    void SetVisible(bool visible);
    bool IsVisible() const { return _isVisible; }

private:
    Ref<Input> _passwordInput;
    Ref<Button> _eye;
    bool _isVisible = false;
};
