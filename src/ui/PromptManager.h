#pragma once
// Questions and messages that any screen can raise. There is one of each: a new question takes the place of one that
// was not answered. Their content may have markup, so names go in as Literal(…).
//
//     PromptManager::ShowConfirm(*this, "ui.clan.leave.title", L10n::Format("ui.clan.leave.text", Literal(clan.name)),
//                                [this] { Leave(); });

#include <functional>

#include "engine/Label.h"
#include "engine/Node.h"

class PromptManager {
public:
    static void ShowMessage(Label title, Label content, Component* owner = nullptr);

    // The answers are dropped with their owner. A press outside is no answer: only a button is.
    static void ShowConfirm(Component& owner, Label title, Label content, std::function<void()> onConfirm,
                            std::function<void()> onCancel = {}, Label confirmText = "ui.common.confirm");
    static void Withdraw(Component& owner);  // its question or message has no sense any more

    // ---- used nowhere else

    static void ShowMessageResult(Label title, Label content) { ShowMessage(std::move(title), std::move(content)); }
};
