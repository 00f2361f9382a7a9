#pragma once
// The chat button, and the line that it opens over the world. What is typed there shows over the player's head at once
// and goes to all others on the map; nobody keeps it.

#include "engine/Node.h"

class Canvas;
class Input;

class ChatInputController : public Component {
public:
    static constexpr int MaxCharacters = 50;  // in UTF-16 units

    void OnCreate() override;
    void OnFrame() override;

private:
    void OpenChatInput();
    Task<> AwaitTyping();
    static void SubmitText(const std::string& typed);

    Ref<Canvas> _chatInputPanel;
    Ref<Input> _chatInputField;
};
