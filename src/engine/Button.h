#pragma once
// Controls that are pressed. A control takes every press on it, so that nothing behind it gets one, whether it reacts
// or not.

#include "engine/Box.h"
#include "engine/Event.h"
#include "engine/Pointer.h"

class Control : public Box, public PressHandler {
public:
    explicit Control(Flow flow, const BoxOptions& options = {});

    bool IsPressed() const { return _pressed; }  // a finger is on it

    void OnDisable() override;
    void OnPress(const Touch& touch) override;
    void OnOver(bool isOver) override;
    void OnRelease(const Touch& touch) override;

private:
    bool _pressed = false;
};

class Button : public Control {
public:
    enum class Kind : uint8_t { Words, Content, Picture };

    Button(Kind kind, Label label, std::function<void()> onClick, const ButtonOptions& options);

    std::function<void()> onClick, onHold;  // may be replaced at any time
    Event<> clicked;                        // for others who want to know
    bool once;                              // a double tap is one order; may change with what it stands for
    void Click();                           // as if it had been pressed
    void ForgetPress();                     // by a finger on it, or on its way: it was meant for something else
    void StandFor(const std::string& id);   // another than before forgets the press, too

    void SetLabel(Label label);
    void SetStyle(ButtonStyle style);
    void SetFace(std::string_view sprite);  // "<sprite>_down" while it is pressed, where there is one
    std::string ShownText() const override;

    void OnCreate() override;
    void OnPress(const Touch& touch) override;
    void OnHold(const Touch& touch) override;
    void OnClick(const Touch& touch) override;

protected:
    float NaturalWidth() override;
    float NaturalHeight(float width) override;
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    static BoxOptions Layout(Kind kind, const ButtonOptions& options);

    Kind _kind;
    Label _label;
    std::string _icon, _standsFor;
    ButtonStyle _style;
    bool _commits;
    const Sprite *_up = nullptr, *_down = nullptr;
    Ref<::Text> _text;
    bool _isPressOver = false;
};
