#include "social/ChatInputController.h"

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/PlayerChatBubble.h"
#include "engine/Commitment.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "session/NetworkSender.h"
#include "social/ProfanityFilter.h"
#include "ui/CanvasOrder.h"
#include "ui/UIPanelBase.h"

void ChatInputController::OnCreate() {
    HudPlaces::In(HudPlace::Talk)
        .Button([this] { OpenChatInput(); }, {.frame = "ui/round", .width = 112, .height = 112, .name = "chat"})
        .Image("Icons/Menu/chat");

    // So high up that an on-screen keyboard leaves it in sight.
    constexpr float Top = 540;
    _chatInputPanel = node.AddChild("ChatInputPanel", false).Add<Canvas>(CanvasOrder::Typing);
    // A press beside the line ends the typing and does nothing else; the second one of a double tap does not even that.
    _chatInputPanel->solid = true;
    _chatInputPanel->node.Add<Commitment>().onlyCloses = true;
    _chatInputField = _chatInputPanel->Input({.hint = "ui.chat.hint",
                                              .limit = MaxCharacters,
                                              .onSubmit = SubmitText,
                                              .onEnd = [this](auto&) { _chatInputPanel->Hide(); },
                                              .at = At::Top,
                                              .width = 800,
                                              .height = 88,
                                              .margin = {.top = Top},
                                              .name = "chatLine"});
}

void ChatInputController::OpenChatInput() {
    if (_chatInputPanel->IsShown()) return;
    _chatInputField->SetSilently("");
    _chatInputPanel->Show();
    Run(AwaitTyping());
}

// The press that opened the line must not count as one beside it.
Task<> ChatInputController::AwaitTyping() {
    co_await NextFrame();
    if (_chatInputPanel->IsShown()) _chatInputField->Focus();
}

// A panel that opens by itself, such as the one after a death, would lie over it.
void ChatInputController::OnFrame() {
    if (UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage)) _chatInputPanel->Hide();
}

void ChatInputController::SubmitText(const std::string& typed) {
    const std::string line = ProfanityFilter::Censor(Utf8::Trimmed(typed));
    if (line.empty()) return;
    if (Player* player = GamePlayerManager::LocalPlayer()) PlayerChatBubble::Over(*player).ShowMessage(line);
    NetworkSender::SendChat(line);
}
