#pragma once
// Closes small things that lie over the screen without a veil, such as a menu or a list of choices, when a press
// begins beside them. A press closes at most one, the front-most; one that was held while they opened closes none.

#include "engine/Element.h"

struct Touch;

class CloseOnOutsideClick : public Component {
public:
    Ref<Node> targetToClose;  // none: its own node; a panel is closed its own way
    float fadeOutDuration = 0.15f;

    static bool IsAnyOpen() { return !ActiveStack.empty(); }  // the next press beside it is for that
    static bool TookPress(const Touch& touch);                // it closed something

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    bool IsTopMost() const;
    void CloseTarget();
    Task<> FadeAndClose();

    uint64_t _enabledOnFrame = 0;

    static inline std::vector<CloseOnOutsideClick*> ActiveStack;  // latest last
    static inline double _clickConsumedAt = -1;                   // when that press began
};
