#pragma once
// For fixtures of tests in which the player is told something: `notice` is the last that he could read.
//
//     struct Shop : PanelTest, ReadsNotices { … };

#include <memory>
#include <string>

#include "protocol/NetworkEvents.h"

struct ReadsNotices {
    std::string notice;

    ReadsNotices() = default;
    ~ReadsNotices() { _listener->End(); }
    ReadsNotices(const ReadsNotices&) = delete;

private:
    std::shared_ptr<Listener> _listener =
        NetworkEvents::OnNotifyReceived.Subscribe([this](auto&, const std::string& text) { notice = text; });
};
