#pragma once
// The base of all panels: a window over the game that is built in code and closes in one way. docs/writing.md shows a
// whole one.
//
//     class GiftcodeController : public UIPanelBase {
//         void OnBuild() override;      // makes the widgets, at the first opening
//         void OnEnable() override;     // at every opening: fills them, listens to what changes
//     };
//
// OnCreate runs when the scene is built, long before OnBuild: what it listens to must touch no widget.

#include "engine/Pointer.h"
#include "engine/Window.h"

class UIPanelBase : public Component, public PressHandler {
public:
    // What of the HUD gives way while the panel is open; each takes more than the one before it. A page of the bag
    // leaves health, money and what goes into the bag and out of it, picking something leaves health and money.
    enum class Covers : uint8_t { Nothing, BagPage, Pick, WholeHud };

    UIPanelBase();
    ~UIPanelBase() override;

    void Open();  // in front of all others
    // The one way out: the close button, a press beside the window and the back key lead here. Who overrides it calls
    // this one, too.
    virtual void Close();
    bool IsOpen() const { return node.IsActive(); }
    Event<> OnClosed;

    Ref<Element> childPanel;          // its window; a press beside it closes the panel …
    bool closeOnOutsideClick = true;  // … unless an answer is needed
    Covers covers = Covers::WholeHud;

    // For a request that must end even if the panel is closed meanwhile, such as a rename. It ends with the scene.
    void RunBeyondClosing(Task<> task);

    // ---- all panels together

    static UIPanelBase* Front();                // of the open ones, null if there is none
    static UIPanelBase* AnyOpen(Covers least);  // one that covers so much or more, null if there is none

    virtual void OnBackKey() { Close(); }
    void OnClick(const Touch& touch) override;

protected:
    virtual void OnBuild() = 0;

private:
    bool _isBuilt = false;
    uint64_t _opened = 0;  // number of its last opening, counted over all panels
    static inline std::vector<UIPanelBase*> _all;
    static inline uint64_t _openings = 0;
};

// The window of a panel: its button closes the panel the panel's own way.
Box& Window(UIPanelBase& panel, Label title, WindowOptions options = {});
