/*
 * Follows a finger on a control and turns it into the look and the action of a button. Control
 * keeps whether it is pressed; Button puts a face with words, free content or a picture on top.
 * The constructor picks flow and face, OnCreate makes icon and words, and Draw chooses face,
 * colours and sinking from the current state each time. OnPress opens a press that OnHold or
 * OnClick may use up; they share _isPressOver, so a hold that did something is not followed by a
 * click.
 */
#include "engine/Button.h"

#include "engine/Commitment.h"
#include "engine/Image.h"
#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/Text.h"

// ---- whatever is pressed

Control::Control(Flow flow, const BoxOptions& options) : Box(flow, options) { solid = true; }

// A control that does not react still receives the press but does not show it.
void Control::OnPress(const Touch&) { _pressed = Reacts(); }
// A finger that slides off lifts the look, and sliding back on brings it down again.
void Control::OnOver(bool isOver) { _pressed = isOver && Reacts(); }
void Control::OnRelease(const Touch&) { _pressed = false; }

void Control::OnDisable() {
    // Otherwise a control switched off under a finger could still look pressed when it comes back.
    _pressed = false;
    Box::OnDisable();
}

// ---- buttons

constexpr float Edge = 12;  // a button's lower edge, into which its face sinks

struct StyleLook {
    std::string_view face;
    Colour words, shadow;
};

static StyleLook LookOf(ButtonStyle style) {
    switch (style) {
        case ButtonStyle::Green: return {"ui/button/green", Palette::Paper, Palette::DarkGreen};
        case ButtonStyle::Blue: return {"ui/button/blue", Palette::Paper, Palette::DarkBlue};
        case ButtonStyle::Red: return {"ui/button/red", Palette::Paper, Palette::DarkRed};
        case ButtonStyle::Gold: break;
    }
    // Gold leaves the switch to end here, so the function returns a look for any value.
    return {"ui/button/gold", Palette::DarkWood, Clear};
}

// The frame is not handed to the box, because the button draws it itself as its face.
BoxOptions Button::Layout(Kind kind, const ButtonOptions& options) {
    BoxOptions layout{.padding = options.padding, .gap = 8, .align = Align::Centre};
    // The last inset is 16 + 12 = 28, which keeps the words centred on the face above its lower
    // edge. Padding from the caller wins, even if it is zero.
    if (kind == Kind::Words && !layout.padding) layout.padding = Insets{24, 16, 24, 16 + Edge};
    if (!layout.padding) layout.padding = Insets{};
    return layout;
}

Button::Button(Kind kind, Label label, std::function<void()> click, const ButtonOptions& options)
    : Control(kind == Kind::Words ? Flow::Row : Flow::Layers, Layout(kind, options)),
      onClick(std::move(click)),
      onHold(options.onHold),
      once(options.once),
      _kind(kind),
      _label(std::move(label)),
      _icon(options.icon),
      _style(options.style),
      _commits(options.commits.value_or(kind == Kind::Words)) {
    if (!options.frame.empty()) SetFace(options.frame);
    _widthInColumn = Fit;
    _widthInRow = kind == Kind::Words ? Fill : Fit;
}

void Button::OnCreate() {
    if (_commits) node.Add<Commitment>();
    if (_kind != Kind::Words) return;
    if (!_icon.empty()) Image(_icon);
    _text =
        Text(_label,
             {.size = TextSize::Heading, .minSize = TextSize::Small, .bold = true, .align = Align::Centre, .lines = 1});
    // Must follow the making of the text, since the style also sets the shadow on it.
    SetStyle(_style);
}

void Button::SetLabel(Label label) {
    _label = std::move(label);
    // Before OnCreate there is no text yet; the label is then just kept, and OnCreate uses it.
    if (_text) _text->Set(_label);
}

void Button::SetStyle(ButtonStyle style) {
    _style = style;
    const StyleLook look = LookOf(style);
    SetFace(look.face);
    if (_text) _text->SetShadow(look.shadow);
}

void Button::SetFace(std::string_view sprite) {
    _up = &Sprites::Get(sprite);
    _isDark = IsDark(sprite);
    // Null when there is no such sprite; Draw then keeps the upright face.
    _down = Sprites::FindIfAny(std::string(sprite) + "_down");
    // The natural size depends on the face, so a new one calls for a new layout.
    MarkPending();
}

std::string Button::ShownText() const { return _text ? _text->ShownText() : std::string(); }

float Button::NaturalWidth() {
    constexpr float Narrowest = 200;
    // The face is stretched behind words, so its own width does not count here, while its height
    // does in NaturalHeight.
    if (_kind == Kind::Words) return std::max(Narrowest, Box::NaturalWidth());
    return std::max(Box::NaturalWidth(), _up ? float(_up->width) * UnitsPerPixel : 0);
}

float Button::NaturalHeight(float width) {
    return std::max(Box::NaturalHeight(width), _up ? float(_up->height) * UnitsPerPixel : 0);
}

void Button::Draw(Painter& painter, const Rect& pixels) {
    const bool isOff = !IsDrawnReacting(), isDown = IsPressed() && !isOff;
    const float sinks = _kind == Kind::Words ? Edge : UnitsPerPixel;
    // DrawTree reads this shift right after Draw returns, so the content sinks in the same picture
    // as the face.
    _contentShift = {0, isDown ? sinks : 0};
    if (_text) {
        // Set anew at each drawing, so a colour given to the text from elsewhere does not last.
        const StyleLook look = LookOf(_style);
        _text->SetColour(isOff ? Palette::Stone : look.words);
        _text->SetShadow(isOff ? Clear : look.shadow);
    }
    if (_kind == Kind::Content) Box::Draw(painter, pixels);
    if (!_up) return;

    const bool hasStyle = _kind == Kind::Words;
    // Being off goes before being pressed. Buttons without words have no face for it and are
    // tinted instead.
    const Sprite& face = isOff && hasStyle ? Sprites::Get("ui/button/off") : isDown && _down ? *_down : *_up;
    const Colour tint = isOff && !hasStyle ? Palette::Stone : White;
    if (_kind == Kind::Picture) {
        // A picture keeps its size and is centred: a 15 wide face in 20 pixels starts at 2.5,
        // floored to 2 so that it stays crisp.
        const Vec2 corner = pixels.Corner() + (pixels.Size() - face.Size()) / 2;
        const Vec2 sunk{0, isDown && !_down ? 1.0f : 0};
        painter.Draw(face, Vec2{std::floor(corner.x), std::floor(corner.y)} + sunk + face.pivot, tint);
    } else {
        painter.DrawNineSlice(face, pixels, tint);
    }
}

// ---- presses

void Button::Click() {
    // The callback may destroy this button, for instance by closing its panel, so clicked is
    // raised only if it still exists.
    const Ref<Button> alive(*this);
    Tell(onClick);
    if (alive) clicked();
}

void Button::ForgetPress() {
    _isPressOver = true;
    if (auto* commitment = node.Get<Commitment>()) commitment->StandForOther();
}

void Button::StandFor(const std::string& id) {
    const std::string before = std::exchange(_standsFor, id);
    // Going from nothing to "a" keeps the press, as does "a" again; "a" to "b", or back to
    // nothing, forgets it.
    if (!before.empty() && before != id) ForgetPress();
}

void Button::OnPress(const Touch& touch) {
    Control::OnPress(touch);
    _isPressOver = false;
}

void Button::OnHold(const Touch&) {
    // Without an onHold the press stays open, so a long press still ends as a click.
    if (_isPressOver || !onHold || !Reacts()) return;
    // Comes before the call, after which the button may be gone.
    _isPressOver = true;
    Tell(onHold);
}

void Button::OnClick(const Touch&) {
    if (!Reacts() || _isPressOver) return;
    // Comes before Click for the same reason: afterwards the button may no longer exist.
    if (once) ForgetPress();
    Click();
}
