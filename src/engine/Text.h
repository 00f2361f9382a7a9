#pragma once
// Texts on a canvas.
//
// A text is plain unless its markup is switched on. Then it knows
//     <b>…</b>   <color=#rrggbb>…</color>   <size=80%>…</size>   <sprite name="coin" tint=1>   <noparse>…</noparse>
// where a sprite is one of Icons/Inline. What players wrote goes in as Literal(…).

#include "engine/Options.h"

class Text : public Element {
public:
    explicit Text(Label label = {}, const TextOptions& options = {});

    void Set(Label label);
    std::string ShownText() const override { return _layout.Plain(); }

    void SetColour(Colour colour) { _colour = colour; }
    void SetColours(Colour upper, Colour lower) { _colour = upper, _ink.lower = lower; }  // of the letters' halves
    Colour GetColour() const;
    void SetOutline(Colour colour) { _ink.outline = colour; }
    void SetShadow(Colour colour) { _ink.shadow = colour; }
    void SetBold(bool bold);
    void SetSize(float size);

    // What it would take on one line, or within a width.
    Vec2 PreferredSize(float width = 0) const;
    int LineCount() const;
    bool IsCutOff() const;  // there is no room for all of it

protected:
    float NaturalWidth() override;
    float NaturalHeight(float width) override;
    void Arrange(Vec2 size) override;
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    friend class Label;
    void Refresh();

    Label _label;
    TextStyle _style;
    std::optional<Colour> _colour;
    TextInk _ink;
    TextLayout _layout;
};
