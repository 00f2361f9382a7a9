#pragma once
// What a player says, in a bubble over the name; the last line only, and for a while.
//
//     PlayerChatBubble::Over(figure).ShowMessage(message);

#include <string_view>

#include "engine/Node.h"

class Box;
class PlayerBase;
class Text;

class PlayerChatBubble : public Component {
public:
    static constexpr double BubbleDisplaySeconds = 10;

    static PlayerChatBubble& Over(PlayerBase& unit);  // the figure's own

    void ShowMessage(std::string_view message);
    void Hide();

    void OnCreate() override;
    void OnEnable() override { Hide(); }  // who was away has said nothing since

private:
    void Show(bool shown);

    Ref<Box> _bubbleFrame;
    Ref<Text> _bubbleText;
};
