#include "actors/PlayerChatBubble.h"

#include "actors/PlayerBase.h"
#include "engine/Clock.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"

PlayerChatBubble& PlayerChatBubble::Over(PlayerBase& unit) {
    PlayerChatBubble* own = unit.node.Get<PlayerChatBubble>();
    return own ? *own : unit.node.Add<PlayerChatBubble>();
}

float PlayerChatBubble::Widest() {
    constexpr float Low = 2200, Slim = 460, Wide = 700;
    return Canvas::ScreenSize().y < Low ? Wide : Slim;
}

// It stands on the name, and so do the numbers and icons that rise over a figure stand on the bubble.
void PlayerChatBubble::OnCreate() {
    constexpr float minWidth = 96, Tail = 24, AboveShield = 40;
    constexpr int MostLines = 5;  // whatever a stranger's client sends, the world stays in sight
    Box& column = node.Get<PlayerBase>()->GetOverhead()->Content();
    _bubbleFrame = column.Column({.frame = "ui/bubble",
                                  .align = Align::Centre,
                                  .width = Fit,
                                  .margin = {.bottom = AboveShield},
                                  .name = "chatBubble"});
    _bubbleFrame->SetLimits({minWidth, 0}, {Widest(), 0});
    _bubbleFrame->node.SetSiblingIndex(0);
    _bubbleFrame->Hide();
    _bubbleText = _bubbleFrame->Text({.lines = MostLines});
    _bubbleFrame->Image("ui/bubble_tail", {.at = At::Bottom, .margin = {.bottom = -Tail}});
}

void PlayerChatBubble::ShowMessage(std::string_view message) {
    if (Utf8::Trimmed(message).empty()) return;
    _bubbleText->Set(Literal(message));
    Show(true);
    Later("hide", BubbleDisplaySeconds, [this] { Show(false); });
}

void PlayerChatBubble::Hide() {
    CancelLater("hide");
    Show(false);
}

// While somebody speaks, all that hangs over the figure lies in front of other names, and the latest words in front of
// earlier ones.
void PlayerChatBubble::Show(bool shown) {
    Overhead& overhead = *node.Get<PlayerBase>()->GetOverhead();
    overhead.depth = shown ? -float(Clock::Time()) : 0;
    if (shown == _bubbleFrame->node.IsActiveSelf()) return;
    _bubbleFrame->Show(shown);
    overhead.order += shown ? 1 : -1;
}
