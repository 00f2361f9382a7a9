#pragma once
// The screen between a successful login and the first picture of the map: a bar and what is being done.

#include <string_view>

class LoadingProgressUI {
public:
    static void Show();  // from the beginning, also while it is fading out
    static void Hide();  // fades out
    static void HideNow();

    // Whoever loads tells each step: a key of the texts (or a text) and how far it has come, from 0 to 1.
    static void OnStep(std::string_view stepKeyOrText, float progress);

    // ---- used nowhere else

    static bool IsShown();
};
