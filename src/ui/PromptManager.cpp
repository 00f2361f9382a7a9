/*
 * Shows messages and yes-or-no questions on one kept canvas, made at the first prompt. Show
 * removes an earlier prompt of the same kind before it opens the new one, while a message and a
 * question may stand together. Each popup holds a reference to its owner, by which Withdraw finds
 * it and a question notices that nobody is left. Closing a popup destroys its node.
 */
#include "ui/PromptManager.h"

#include "engine/Loop.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/PanelForOnce.h"

namespace {

class Popup : public PanelForOnce {
public:
    Popup(Label title, Label content, Component* owner)
        : _owner(owner), _title(std::move(title)), _content(std::move(content)) {
        covers = Covers::Nothing;
    }
    // A popup without an owner matches nobody, so Withdraw leaves it open.
    bool IsOf(const Component& owner) const { return _owner.Get() == &owner; }

protected:
    Box& BuildText(bool closes) {
        auto& box = Window(*this, _title, {.closes = closes, .gap = 36, .width = 880, .name = "prompt"});
        auto& page = box.Column({.frame = "ui/page", .padding = All(36)});
        page.Text(_content, {.align = Align::Centre, .markup = true, .name = "content"});
        return box;
    }

    Ref<Component> _owner;

private:
    Label _title, _content;
};

class PromptMessageResult final : public Popup {
public:
    using Popup::Popup;
    void OnBuild() override {
        BuildText(true).Button("ui.common.ok", [this] { Close(); }, {.width = 400});
    }
};

class PromptConfirmPopup final : public Popup {
public:
    PromptConfirmPopup(Component& owner, Label title, Label content, std::function<void()> onConfirm,
                       std::function<void()> onCancel, Label confirmText)
        : Popup(std::move(title), std::move(content), &owner),
          _onConfirm(std::move(onConfirm)),
          _onCancel(std::move(onCancel)),
          _confirmText(std::move(confirmText)) {
        // A question ends by a button or the back key, which counts as cancel; a press beside it
        // must not pass for an answer.
        closeOnOutsideClick = false;
    }
    void OnBuild() override {
        auto& answers = BuildText(false).Row({.gap = 32});
        answers.Button("ui.common.cancel", [this] { Answer(_onCancel); },
                       {.style = ButtonStyle::Blue, .width = Fill, .name = "cancel"});
        answers.Button(_confirmText, [this] { Answer(_onConfirm); }, {.width = Fill, .name = "confirm"});
    }
    void OnFrame() override {
        // Closes without calling either function, as both may refer to the owner that is gone.
        if (!_owner) Close();  // nobody is left to hear the answer
    }
    void OnBackKey() override { Answer(_onCancel); }

private:
    // Closes first, for the answer may lead to the next question.
    void Answer(const std::function<void()>& answer) {
        // The function and the owner's state are taken before Close, which destroys the node of
        // this popup and so the members that hold them. A question opened by the call then also
        // finds this one closed.
        const auto call = answer;
        const bool isHeard = bool(_owner);
        Close();
        if (call && isHeard) call();
    }

    std::function<void()> _onConfirm, _onCancel;
    Label _confirmText;
};

template <class Kind, class... Arguments>
void Show(Arguments&&... arguments) {
    Node* canvas = Loop::Kept().Find("Prompts");
    if (!canvas) canvas = &Loop::Kept().AddChild("Prompts").Add<Canvas>(CanvasOrder::Prompts).node;
    // The replaced prompt is destroyed rather than answered, so its onCancel is not called.
    if (Kind* before = canvas->GetBelow<Kind>()) Destroy(before->node);
    canvas->AddChild("Prompt", false).Add<Kind>(std::forward<Arguments>(arguments)...).Open();
}

}  // namespace

void PromptManager::ShowMessage(Label title, Label content, Component* owner) {
    Show<PromptMessageResult>(std::move(title), std::move(content), owner);
}

void PromptManager::ShowConfirm(Component& owner, Label title, Label content, std::function<void()> onConfirm,
                                std::function<void()> onCancel, Label confirmText) {
    Show<PromptConfirmPopup>(owner, std::move(title), std::move(content), std::move(onConfirm), std::move(onCancel),
                             std::move(confirmText));
}

void PromptManager::Withdraw(Component& owner) {
    const Node* canvas = Loop::Kept().Find("Prompts");
    if (!canvas) return;
    using Popups = std::initializer_list<Popup*>;
    // Looks for one popup of each kind, as Show leaves no more. Close is called directly, so a
    // withdrawn question runs neither onConfirm nor onCancel.
    for (Popup* popup : Popups{canvas->GetBelow<PromptConfirmPopup>(), canvas->GetBelow<PromptMessageResult>()})
        if (popup && popup->IsOf(owner)) popup->Close();
}
