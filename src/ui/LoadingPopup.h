#pragma once
// "One moment": covers everything while the game connects, comes back or changes the map.

#include "engine/Node.h"

class LoadingPopup {
public:
    static constexpr const char *Waiting = "loading.wait", *Reconnecting = "network.reconnecting";

    // The screen is covered as long as one of these lives. Once it says Reconnecting, it does until it is free.
    class Cover {
    public:
        explicit Cover(const char* words = Waiting);
        ~Cover();
        Cover(const Cover&) = delete;
    };
    static bool IsShown() { return _covers > 0; }

private:
    static inline int _covers = 0;
    static inline Ref<Node> _popup;
};
