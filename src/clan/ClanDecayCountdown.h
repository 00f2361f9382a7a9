#pragma once
// The time left over a clan's building: red until what has collapsed is lost, blue until land without upkeep begins to
// decay. Who stands near also reads what to do about it.

#include <string>

#include "engine/Node.h"

class Box;
class Text;

class ClanDecayCountdown : public Component {
public:
    static ClanDecayCountdown& Attach(Box& above);  // in a box over the building

    // Until a moment of the server's time; 0 shows nothing.
    void Show(int64_t deadlineMs, bool isUpkeep, std::string hintKey);
    void Hide();
    bool IsShown() const { return _deadlineMs > 0; }

    static std::string FormatRemain(int seconds);  // "1h 2m", "2m 5s", "59s"

    void OnFrame() override;

private:
    void Refresh();

    Ref<Box> _label;
    Ref<Text> _time, _hint;
    int64_t _deadlineMs = 0;
    int _shownSeconds = -1;
};
