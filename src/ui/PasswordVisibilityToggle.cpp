/*
 * Adds an eye button to a masked input and switches the masking with it. AddField masks the field
 * before adding the component, which matches _isVisible starting as false.
 */
#include "ui/PasswordVisibilityToggle.h"

Input& PasswordVisibilityToggle::AddField(Box& box, InputOptions options) {
    options.masked = true;
    Input& field = box.Input(options);
    field.node.Add<PasswordVisibilityToggle>();
    return field;
}

// It lies in the field, so that a press on it leaves the field its focus.
void PasswordVisibilityToggle::OnCreate() {
    constexpr float Width = 108;
    Input& field = *node.Get<Input>();
    const Insets padding = field.Padding();
    // Only the right padding changes: it becomes the eye's width, so the typed text ends before
    // the button.
    field.SetPadding({padding.left, padding.top, Width, padding.bottom});
    _passwordInput = field;
    _eye = field.PictureButton("Icons/Menu/eye_off", [this] { Toggle(); },
                               {.at = At::RightEdge, .width = Width, .name = "eye"});
}

void PasswordVisibilityToggle::SetVisible(bool visible) {
    _isVisible = visible;
    _passwordInput->SetMasked(!visible);
    _eye->SetFace(visible ? "Icons/Menu/eye" : "Icons/Menu/eye_off");
}
