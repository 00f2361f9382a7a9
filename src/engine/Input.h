#pragma once
// A line to type in.

#include "engine/Button.h"

struct KeySample;

class Input : public Control {
public:
    explicit Input(const InputOptions& options = {});

    const std::string& Value() const { return _value; }
    void Set(std::string_view text);  // tells onChange
    void SetSilently(std::string_view text);
    void SetMasked(bool masked);
    std::function<void(const std::string&)> onChange, onSubmit, onEnd;

    // ---- the one that is typed in

    void Focus();
    void Leave();
    bool IsFocused() const { return _focused == this; }
    static Input* Focused() { return _focused.Get(); }
    // What the keyboard sent. False when no field is focused: the key is meant for someone else.
    static bool Handle(const KeySample& key);

    std::string ShownText() const override { return _options.masked ? std::string() : _value; }
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnClick(const Touch& touch) override;

protected:
    float NaturalWidth() override { return 480; }
    float NaturalHeight(float) override { return Pointer::SmallestTarget; }
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void End();
    void FocusNext(bool backwards);
    void Press(const KeySample& key);
    void Type(std::string_view text);
    void SetCaret(int sign);  // before the nth sign, as far as there are so many
    void Replace(size_t from, size_t to, std::u32string_view with);
    std::u32string Allowed(std::u32string_view typed, size_t length) const;
    void Refresh();
    float Scrolled(float room) const;  // so that the caret stays in sight

    InputOptions _options;
    std::string _value;
    std::u32string _signs;
    size_t _caret = 0;
    bool _allChosen = false;
    bool _pressedElsewhere = false;  // a finger that will end the typing
    double _caretSince = 0;
    std::string _composed;  // what an input method is still working on
    TextLayout _line;
    Ref<::Text> _hint;
    static inline Ref<Input> _focused;
};
