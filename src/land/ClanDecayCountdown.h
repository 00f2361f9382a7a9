#pragma once
// The time left over a clan's building: red until what has collapsed is lost, blue until land without upkeep begins to
// decay. Who stands near also reads what to do about it.

#include <limits>
#include <string>

#include "engine/Node.h"

class Box;
class Text;
class WorldCanvas;

class ClanDecayCountdown : public Component {
public:
    static ClanDecayCountdown& Attach(const Node& building, WorldCanvas& above);  // among what hangs over it

    // Until a moment of the server's time; 0 shows nothing. The hint may be none.
    void Show(int64_t deadlineMs, bool isUpkeep, const std::string& hintKey);
    void Hide();

    void OnFrame() override;

private:
    static constexpr float Unread = std::numeric_limits<float>::infinity();

    void Refresh();

    Ref<const Node> _building;
    Ref<WorldCanvas> _above;
    float _height = 0;            // at which that hangs otherwise
    Ref<Box> _inWorld, _inFront;  // the second in front of the HUD
    Ref<Box> _label;              // in one of them
    Ref<Text> _time, _hint;
    bool _hasHint = false;
    float _away = Unread;  // the player who could read it
    int64_t _deadlineMs = 0;
    int _shownSeconds = -1;
    static inline Ref<ClanDecayCountdown> _nearest;  // to the player, of those with a hint for him
};
