#pragma once
// The way into the game: a form to log in and one to make an account. A login stores the token, joins the player's room
// behind the loading screen, and lets the scene "Game" in once everything about the player has come.

#include "engine/Widgets.h"
#include "ui/LoadingPopup.h"

struct HttpResponse;

class Authenticate : public Component {
public:
    static constexpr double ERROR_DISPLAY_SECONDS = 5;  // a message stays so long

    void OnCreate() override;

    // The window that is shown now.
    Element& ShownWindow() const;

private:
    void BuildLoginPanel();
    void BuildRegisterPanel();
    void ShowPanel(Box& panel);
    void TakeKey(const KeySample& key);

    Task<> Login();
    void EnterGame(const std::string& accessToken, const std::string& username, const std::string& password);
    void OnPreloadDone();
    void OnPreloadError(const std::string& error);

    Task<> Register();
    void SwitchToLoginWithCredentials(const std::string& username, const std::string& password);

    void SetBusy(bool busy);
    // Each form has one line for them, which stands below the field that it is about.
    void ShowLoginError(const std::string& text, Element& field);
    void ShowRegisterError(const std::string& text, Element& field);
    void ShowMessage(Text& line, const std::string& text, Colour colour, Element& field);

    Ref<Box> loginPanel, registerPanel;
    Ref<Input> userNameLoginInput, passwordLoginInput;
    Ref<Input> userNameRegisterInput, passwordRegisterInput, repeatePasswordRegisterInput;
    Ref<Text> handleErrorLoginText, handleErrorRegisterText;
    Ref<Button> pickServerLoginButton, pickServerRegisterButton, loginButton, registerButton;
    std::optional<LoadingPopup::Cover> _cover;  // until the game's scene stands
    std::string _unheard;                       // a name that may have been registered: no answer came
    bool _authBusy = false;                     // a request is on its way, or the game is loading
};
