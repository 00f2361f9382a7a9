#pragma once
// The strip below the login form: language, version, and the pages that the law wants.

#include "engine/Box.h"

class LoginUIController : public Component {
public:
    void OnCreate() override;

private:
    static void OpenPrivacyPolicy();
    static void OpenTerms();
};
