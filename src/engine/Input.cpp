/*
 * Edits one line of text as a row of code points and draws it with its caret. Keys come in through
 * the static Handle, which passes them to the one focused field. Press turns them into caret moves
 * or into Type and Replace, and Replace calls Refresh, which derives _value and the shown line
 * from _signs. So a change to _signs, _composed or the masking has to be followed by Refresh.
 * Fields share the focus through _focused: Focus ends the former field before it takes over and
 * Leave ends this one, both through End, which tells onEnd.
 */
#include "engine/Input.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/ScrollList.h"
#include "engine/Text.h"
#include "engine/Utf8.h"

constexpr float Side = 20;  // between the frame and the text

Input::Input(const InputOptions& options)
    : Control(Flow::Layers, {.frame = "ui/input", .padding = Sides(Side, 0)}),
      onChange(options.onChange),
      onSubmit(options.onSubmit),
      onEnd(options.onEnd),
      _options(options) {
    _widthInRow = Fill;
}

void Input::OnCreate() {
    // Refresh shows or hides the hint, so the hint is made before the first text is set.
    _hint = Text(_options.hint, {.colour = Palette::Quiet, .lines = 1});
    SetSilently(_options.text);
}

void Input::SetMasked(bool masked) {
    _options.masked = masked;
    Refresh();
}

// ---- what may be in it

std::u32string Input::Allowed(std::u32string_view typed, size_t length) const {
    // The limit counts UTF-16 units, so a sign outside the basic plane takes two; length is what
    // the rest of the line already uses. The first sign that does not fit ends the loop, so no
    // later, shorter one slips in behind a gap.
    std::u32string allowed;
    for (const char32_t sign : typed) {
        length += Utf8::Utf16Length(sign);
        if (_options.limit > 0 && length > size_t(_options.limit)) break;
        allowed += sign;
    }
    return allowed;
}

void Input::SetSilently(std::string_view text) {
    _signs = Allowed(Utf8::Decoded(Utf8::Composed(text)), 0);
    _caret = _signs.size();
    _allChosen = false;
    Refresh();
}

void Input::Set(std::string_view text) {
    const std::string before = _value;
    SetSilently(text);
    if (_value != before) Tell(onChange, _value);
}

void Input::Refresh() {
    _value = Utf8::Encoded(_signs);
    std::u32string shown = _signs;
    if (_options.masked) shown.assign(shown.size(), U'*');
    // Text still being composed goes only into the shown line, at the caret; _value stays without
    // it until it arrives through Type.
    if (IsFocused()) shown.insert(_caret, Utf8::Decoded(_composed));
    _line.Set(Utf8::Encoded(shown), {.wraps = false});
    _hint->Show(shown.empty());
    _caretSince = Clock::RealTime();
}

// ---- typing

void Input::Replace(size_t from, size_t to, std::u32string_view with) {
    const std::string before = _value;
    _signs.replace(from, to - from, with);
    _caret = from + with.size();
    _allChosen = false;
    Refresh();
    if (_value != before) Tell(onChange, _value);
}

void Input::Type(std::string_view text) {
    const size_t from = _allChosen ? 0 : _caret, to = _allChosen ? _signs.size() : _caret;
    std::u32string typed;
    for (const char32_t sign : Utf8::Decoded(text)) {
        const bool isDigit = sign >= '0' && sign <= '9';
        if (sign < ' ' || (_options.digits && !isDigit)) continue;
        if (!_options.accepts || _options.accepts(sign)) typed += sign;
    }
    // A mark joins the letter before it.
    std::u32string before = Utf8::Decoded(Utf8::Composed(Utf8::Encoded(_signs.substr(0, from) + typed)));
    const std::u32string after = _signs.substr(to);
    // What stands after the caret is kept, so the limit cuts the part before it: with a limit of
    // 5, "abcd" and the caret after "ab", typing "xyz" leaves room for "abx", and the line becomes
    // "abxcd" with the caret at 3.
    before = Allowed(before, Utf8::Utf16Length(Utf8::Encoded(after)));
    Replace(0, to, before);
}

// What was copied often ends with a line break that nobody meant; those inside still part words.
static std::string InOneLine(std::string text) {
    // With nothing but line breaks the search gives npos, and npos + 1 is 0, so the whole text
    // goes. A carriage return further inside stays here and is dropped by Type as a control sign.
    text.erase(text.find_last_not_of("\r\n") + 1);
    std::replace_if(text.begin(), text.end(), [](char sign) { return sign == '\n' || sign == '\t'; }, ' ');
    return text;
}

void Input::Press(const KeySample& key) {
    const size_t end = _signs.size();
    switch (key.key) {
        case Key::None: Type(key.text); break;
        case Key::Backspace:
            if (_allChosen)
                Replace(0, end, {});
            else if (_caret > 0)
                Replace(_caret - 1, _caret, {});
            break;
        case Key::Delete:
            if (_allChosen)
                Replace(0, end, {});
            else if (_caret < end)
                Replace(_caret, _caret + 1, {});
            break;
        // SetCaret clamps, so a step left of 0 or past the end changes nothing; with everything
        // chosen the arrows go to the ends of the line instead.
        case Key::Left: SetCaret(_allChosen ? 0 : int(_caret) - 1); break;
        case Key::Right: SetCaret(_allChosen ? int(end) : int(_caret) + 1); break;
        case Key::Up:
        case Key::Home: SetCaret(0); break;
        case Key::Down:
        case Key::End: SetCaret(int(end)); break;
        case Key::SelectAll: _allChosen = end > 0; break;
        case Key::Copy:
        case Key::Cut:
            // There is no choosing of parts: what is copied is the whole line. A password stays where it is.
            if (_options.masked || _value.empty()) break;
            Device::SetClipboard(_value);
            if (key.key == Key::Cut) Replace(0, end, {});
            break;
        case Key::Paste: Type(InOneLine(Device::Clipboard())); break;
        case Key::Enter: {
            // The handler may destroy this field, so Leave is called only if the reference still
            // holds.
            const Ref<::Input> alive(*this);
            Tell(onSubmit, _value);
            if (alive) Leave();
            break;
        }
        case Key::Tab: FocusNext(key.shift); break;
        case Key::Escape:
        case Key::Back: Leave(); break;
    }
}

bool Input::Handle(const KeySample& key) {
    if (!_focused) return false;
    _focused->Press(key);
    return true;
}

// ---- the focus

void Input::Focus() {
    if (IsFocused() || !Reacts()) return;
    // From one field to the next the keyboard stays.
    if (const auto before = std::exchange(_focused, nullptr)) before->End();
    _focused = *this;
    _pressedElsewhere = false;
    SetCaret(int(_signs.size()));
    if (auto* list = node.GetAbove<ScrollList>()) list->ScrollTo(*this);
    if (Device::IsOpen()) Device::StartTyping(ScreenArea() / UnitsPerPixel);
}

// Round and round through the fields of the same panel.
void Input::FocusNext(bool backwards) {
    const Element* panel = this;
    while (panel->Parent() && !panel->HasOwnOrder()) panel = panel->Parent();
    std::vector<Input*> fields;
    const auto take = [&fields](Input& field) {
        if (field.Reacts()) fields.push_back(&field);
    };
    panel->node.Each<Input>(take, true);
    if (fields.empty()) return Leave();  // the form is busy
    const auto own = size_t(std::find(fields.begin(), fields.end(), this) - fields.begin());
    // Adding size - 1 steps back without going below zero: from field 0 of three, (0 + 2) % 3 is
    // 2. A field that is alone finds itself and leaves.
    Input* next = fields[(own + (backwards ? fields.size() - 1 : 1)) % fields.size()];
    if (next == this)
        Leave();
    else
        next->Focus();
}

void Input::Leave() {
    if (!IsFocused()) return;
    // Cleared before End, so that a second Leave from the onEnd handler returns at once.
    _focused = nullptr;
    if (Device::IsOpen()) Device::StopTyping();
    End();
}

void Input::End() {
    _allChosen = false;
    // An unfinished composition is not part of _signs, so it is lost here.
    _composed.clear();
    Refresh();
    Tell(onEnd, _value);
}

void Input::SetCaret(int sign) {
    _caret = std::min(size_t(std::max(0, sign)), _signs.size());
    _allChosen = false;
    _caretSince = Clock::RealTime();
}

void Input::OnClick(const Touch& touch) {
    if (!Reacts()) return;
    Focus();
    const float room = Size().x - Padding().Width();
    SetCaret(_line.SignAt(FromScreen(touch.position).x - Padding().left + Scrolled(room)));
    if (touch.clicks == 2) _allChosen = !_signs.empty();
}

void Input::OnFrame() {
    if (!IsFocused()) return;
    if (Device::IsOpen() && !Device::IsTyping()) return Leave();
    // As the keyboard goes, the picture may move. So the press that ends the typing is let through first.
    if (Pointer::BeganThisFrame()) _pressedElsewhere = !Contains(Pointer::Position());
    if (_pressedElsewhere && !Pointer::IsHeld()) {
        Leave();
    } else if (Device::IsOpen() && Device::ComposedText() != _composed) {
        _composed = Device::ComposedText();
        Refresh();
    }
}

void Input::OnDisable() {
    Leave();
    Control::OnDisable();
}

// ---- drawing

float Input::Scrolled(float room) const {
    constexpr float CaretWidth = 8;
    if (!IsFocused()) return 0;
    const int caret = int(_caret + Utf8::Decoded(_composed).size());
    // With 500 units before the caret and a room of 440, 500 + 8 - 440 gives 68 units to scroll; a
    // line that fits gives 0. Rounding up to whole pixels keeps the text on the pixel grid and the
    // caret in sight.
    const float scrolled = std::max(0.0f, _line.WidthBefore(caret) + CaretWidth - room);
    return std::ceil(scrolled / UnitsPerPixel) * UnitsPerPixel;
}

void Input::Draw(Painter& painter, const Rect& pixels) {
    SetFrame(IsFocused() ? "ui/input_on" : "ui/input");
    Box::Draw(painter, pixels);
    const float before = Padding().left / UnitsPerPixel, after = Padding().right / UnitsPerPixel;
    const float lineHeight = Face::Of(TextSize::Normal, false).LineHeight() / UnitsPerPixel;
    const Rect inside{pixels.x + before, pixels.y + 1, pixels.width - before - after, pixels.height - 2};
    const float top = pixels.y + std::floor((pixels.height - lineHeight) / 2);
    const float left = inside.x - Scrolled(inside.width * UnitsPerPixel) / UnitsPerPixel;

    // The clip is one pixel wider than the text area, as the caret and the marking start one pixel
    // further left.
    painter.PushClip(inside.Grown(1));
    _line.Break({});
    if (_allChosen)
        painter.Fill({left - 1, top, _line.WidthBefore(int(_signs.size())) / UnitsPerPixel + 1, lineHeight},
                     Palette::Earth);
    _line.Draw(painter, {left, top}, {.colour = IsDrawnReacting() ? Palette::OnPaper : Palette::Earth});
    constexpr double Blink = 1.0;
    const double since = Clock::RealTime() - _caretSince;
    // Shown for the first 0.6 of each second: 2.3 seconds after the last change the remainder 0.3
    // shows it, at 2.7 it is hidden. An edit or a caret move restarts the time, so the caret is
    // visible while one types.
    if (IsFocused() && since - std::floor(since / Blink) * Blink < Blink * 0.6) {
        const float x = left + _line.WidthBefore(int(_caret + Utf8::Decoded(_composed).size())) / UnitsPerPixel;
        painter.Fill({std::max(inside.x, x) - 1, top + 1, 1, lineHeight - 2}, Palette::OnPaper);
    }
    painter.PopClip();
}
