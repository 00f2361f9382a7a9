#pragma once
// A box holds elements in a column, a row or a grid, and makes them: a panel is written top to bottom as it looks.
//
//     auto& box = Window(*this, "ui.giftcode.title", {.width = 860});
//     _code   = box.Input({.hint = "ui.giftcode.hint", .limit = 32});
//     _redeem = box.Button("ui.giftcode.redeem", [this] { Redeem(); });
//     _notice = box.Text({.colour = Palette::Error});
//
// What it makes is kept in a Ref (`Ref<Button> _redeem;`). An element with `.at` does not stand in the row or column
// but hangs on the box: a badge on a corner, a picture behind everything.

#include "engine/Options.h"

class Bar;
class Button;
class Dropdown;
class Image;
class Input;
class Joystick;
class ScrollList;
class Slider;
class Tabs;
class Text;
class Toggle;

class Box : public Element {
public:
    enum class Flow : uint8_t { Column, Row, Grid, Layers, Screen };  // Screen: layers that keep clear of notches

    explicit Box(Flow flow = Flow::Column, const BoxOptions& options = {});

    // ---- boxes in it

    Box& Column(const BoxOptions& options = {});
    Box& Row(const BoxOptions& options = {});
    Box& Grid(const GridOptions& options = {});
    Box& Layers(const BoxOptions& options = {});  // all in the same place, later ones in front
    ScrollList& List(const ListOptions& options = {});

    // ---- what there is to see

    ::Text& Text(Label label, const TextOptions& options = {});
    ::Text& Text(const TextOptions& options) { return Text({}, options); }
    ::Text& Heading(Label label, TextOptions options = {});  // larger and bold
    ::Image& Image(std::string_view sprite, const ImageOptions& options = {});
    ::Bar& Bar(const BarOptions& options = {});
    void Divider();
    Element& Space(float size = Fill);  // pushes apart what stands on both sides of it

    // ---- what there is to do

    ::Button& Button(Label label, std::function<void()> onClick, const ButtonOptions& options = {});
    // A button that is a box, to be filled: a cell, a row that can be tapped.
    ::Button& Button(std::function<void()> onClick, const ButtonOptions& options);
    // A button that is a picture: "ui/close", and "ui/close_down" while it is pressed.
    ::Button& PictureButton(std::string_view sprite, std::function<void()> onClick, ButtonOptions options = {});
    ::Toggle& Toggle(Label label, std::function<void(bool)> onChange = {}, const ToggleOptions& options = {});
    ::Slider& Slider(const SliderOptions& options = {});
    ::Input& Input(const InputOptions& options = {});
    ::Dropdown& Dropdown(std::vector<Label> choices, std::function<void(int)> onChange = {},
                         const DropdownOptions& options = {});
    ::Tabs& Tabs(std::vector<Label> names, std::function<void(int)> onChange = {}, const TabsOptions& options = {});
    ::Joystick& Joystick(const JoystickOptions& options = {});

    // Any other element: `list.Add<ItemCell>({.width = 144}, item)`.
    template <class T, class... Args>
    T& Add(Place place, Args&&... args) {
        Node& child = node.AddChild(place.name.empty() ? "Element" : place.name);
        T& element = child.Add<T>(std::forward<Args>(args)...);
        element.SetPlace(std::move(place));
        return element;
    }
    void RemoveAll();  // destroys everything in it

    // ---- how it is laid out

    void SetFrame(std::string_view sprite, Colour tint = White);
    void SetFill(Colour colour);
    void SetColumns(int columns);
    void SetGap(float gap);
    void SetPadding(Insets padding);
    const Insets& Padding() const { return _padding; }
    Colour TextColour() const override;

protected:
    float NaturalWidth() override;
    float NaturalHeight(float width) override;
    float LeastHeight(float width) override;
    void Arrange(Vec2 size) override;
    void Draw(Painter& painter, const Rect& pixels) override;

    Flow _flow;
    Align _align;
    VAlign _valign;
    std::optional<bool> _isDark;  // none: as what it stands on
    static bool IsDark(std::string_view frame);

private:
    template <class Call>
    void EachStanding(Call call) const;
    static float WantedInRow(const Element& child);
    static float WidthIn(Element& child, float room);
    void ArrangeColumn(const Rect& room);
    void ArrangeRow(const Rect& room);
    void ArrangeLayers(const Rect& room);
    void ShareWidth(float room);
    float PlaceCells(float room, bool put);

    const Sprite* _frame = nullptr;
    std::optional<Colour> _fill;
    Colour _tint;
    Insets _padding;
    float _gap;
    int _columns = 0;
};
