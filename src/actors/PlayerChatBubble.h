#pragma once
// What a player says, in a bubble over the name; the last line only, and for a while.
//
//     PlayerChatBubble::Over(figure).ShowMessage(message);

#include <string_view>
#include <vector>

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "engine/Node.h"

class Box;
class Element;
class PlayerBase;
class Text;
class WorldCanvas;

class PlayerChatBubble : public Component {
public:
    static constexpr float BelowHud = 528;  // from the screen's top: there the HUD's corners end
    static constexpr double BubbleDisplaySeconds = 10;

    static PlayerChatBubble& Over(PlayerBase& unit);  // the figure's own

    void ShowMessage(std::string_view message);
    void Hide();
    constinit static inline Event<const PlayerBase&> OnSaid;  // by whom

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { std::erase(_all, this); }

private:
    void Show(bool shown);
    void KeepInSight();
    Rect OverSpeaker() const;  // where it would hang if nobody else spoke
    float AwayFromOthers() const;
    float AboveOthers(const Rect& own) const;

    Ref<WorldCanvas> _canvas;
    Ref<Box> _bubbleFrame;
    Ref<Text> _bubbleText;
    Ref<Element> _tail;

    static inline std::vector<PlayerChatBubble*> _all;
};
