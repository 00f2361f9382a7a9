/*
 * Lists every panel from its constructor to its destructor, so that Front and AnyOpen can search
 * them. Open builds the widgets once, then numbers each opening and brings the node to the front
 * of its siblings; Close hides the node and tells the listeners.
 */
#include "ui/UIPanelBase.h"

#include "engine/Canvas.h"
#include "engine/Commitment.h"
#include "engine/Tween.h"
#include "ui/CloseOnOutsideClick.h"
#include "ui/SoundManager.h"

UIPanelBase::UIPanelBase() { _all.push_back(this); }
UIPanelBase::~UIPanelBase() { std::erase(_all, this); }

void UIPanelBase::Open() {
    if (!_isBuilt) {
        // Set before OnBuild, so an Open from inside it does not build a second time.
        _isBuilt = true;
        OnBuild();
        if (node.element) node.Add<Commitment>().onlyCloses = true;  // with a press beside the window
    }
    // Must be read before SetActive. Opening an open panel still raises it and renews its number,
    // but without sound or movement.
    const bool wasOpen = IsOpen();
    _opened = ++_openings;
    node.SetAsLastSibling();
    node.SetActive(true);
    if (wasOpen) return;
    SoundManager::PlaySound("PanelOpen", 1, SoundManager::LoudSfxScale);
    if (!childPanel) return;
    constexpr float RisesBy = 24, Seconds = 0.12f;
    childPanel->offset = {0, RisesBy};
    MoveTo(*childPanel, {}, Seconds, {.realTime = true});
}

void UIPanelBase::Close() {
    const bool wasOpen = IsOpen();
    node.SetActive(false);
    // Keeps OnClosed to one call for each opening; its listeners already find the panel closed.
    if (!wasOpen) return;
    SoundManager::PlaySound("PanelClose", 1, SoundManager::LoudSfxScale);
    OnClosed();
}

// The task belongs to the canvas above, which the panel therefore needs, and not to the node that
// closing hides.
void UIPanelBase::RunBeyondClosing(Task<> task) { node.GetAbove<Canvas>()->Run(std::move(task)); }

// A press that began beside the window and ended there, and that closed nothing else.
void UIPanelBase::OnClick(const Touch& touch) {
    // A hit on a child is not beside the window. Without a childPanel, every hit on the panel's
    // own node is.
    const bool isBeside =
        touch.hit && &touch.hit->node == &node && (!childPanel || !childPanel->Contains(touch.position));
    if (closeOnOutsideClick && isBeside && !CloseOnOutsideClick::TookPress(touch)) Close();
}

// ---- all panels together

UIPanelBase* UIPanelBase::Front() {
    // Drawing order decides first and the opening number only between equals: order 3000 opened
    // fifth beats order 0 opened seventh.
    const auto order = [](const UIPanelBase* panel) { return panel->node.element ? panel->node.element->Order() : 0; };
    UIPanelBase* front = nullptr;
    for (UIPanelBase* panel : _all)
        if (panel->IsOpen() &&
            (!front || std::pair(order(panel), panel->_opened) > std::pair(order(front), front->_opened)))
            front = panel;
    return front;
}

UIPanelBase* UIPanelBase::AnyOpen(Covers least) {
    const auto found =
        std::find_if(_all.begin(), _all.end(), [&](auto* panel) { return panel->covers >= least && panel->IsOpen(); });
    // The first match in order of construction, which need not be the front one.
    return found == _all.end() ? nullptr : *found;
}

Box& Window(UIPanelBase& panel, Label title, WindowOptions options) {
    if (!options.onClose) options.onClose = [&panel] { panel.Close(); };
    // The cast chooses the engine's Window; without it this function would call itself.
    Box& content = Window(static_cast<Component&>(panel), std::move(title), options);
    panel.childPanel = panel.node.Children().back()->element;
    return content;
}
