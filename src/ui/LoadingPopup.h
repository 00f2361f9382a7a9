#pragma once
// "One moment": covers everything while the game connects, comes back or changes the map.

class LoadingPopup {
public:
    static void Show();
    static void ShowReconnecting();  // with these words until it is hidden, whoever else shows it
    static void Hide();
    static bool IsShown();
};
