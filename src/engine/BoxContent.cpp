// What a box makes.

#include "engine/Box.h"
#include "engine/Widgets.h"

// A node with its element. Its name is what scripts press it by: an explicit one, or what the label's key ends with.
template <class T, class Options, class... Args>
static T& Make(Box& box, std::string name, const Options& options, Args&&... args) {
    // PlaceOf reads the place from whichever kind of options comes in, so one Make serves all
    // kinds of element here.
    Place place = PlaceOf(options);
    if (!place.name.empty()) name = place.name;
    // The element is built before it gets its place, so defaults that a constructor sets, as
    // Button does for its widths, are there already when SetPlace runs.
    T& element = box.node.AddChild(std::move(name)).template Add<T>(std::forward<Args>(args)...);
    element.SetPlace(std::move(place));
    return element;
}

// Falls back to the given word when the label has no last word, so that scripts still have a name
// to look for.
static std::string NameOf(const Label& label, const char* otherwise) {
    std::string name = label.LastWord();
    return name.empty() ? otherwise : name;
}

// ---- boxes

Box& Box::Column(const BoxOptions& options) { return Make<Box>(*this, "Column", options, Flow::Column, options); }
// The options go in twice: Make takes the place from the first, and the Box constructor gets the
// second together with the flow.
Box& Box::Row(const BoxOptions& options) { return Make<Box>(*this, "Row", options, Flow::Row, options); }
Box& Box::Layers(const BoxOptions& options) { return Make<Box>(*this, "Layers", options, Flow::Layers, options); }

Box& Box::Grid(const GridOptions& options) {
    // The Box constructor does not take GridOptions, so what it needs is copied over by hand. A
    // further look option for grids has to be added here as well, or it does not reach the box.
    const BoxOptions box{
        .frame = options.frame, .padding = options.padding, .gap = options.gap, .align = options.align};
    Box& grid = Make<Box>(*this, "Grid", options, Flow::Grid, box);
    // The column count is no part of the box options and starts at 0, so it is set once the grid
    // exists.
    grid.SetColumns(options.columns);
    return grid;
}

ScrollList& Box::List(const ListOptions& options) { return Make<ScrollList>(*this, "List", options, options); }

// ---- what there is to see

::Text& Box::Text(Label label, const TextOptions& options) {
    return Make<::Text>(*this, NameOf(label, "Text"), options, label, options);
}

::Text& Box::Heading(Label label, TextOptions options) {
    // The options are a copy, so size and weight are overwritten whatever the caller chose, and
    // the rest is kept.
    options.size = TextSize::Heading;
    options.bold = true;
    return Text(std::move(label), options);
}

::Image& Box::Image(std::string_view sprite, const ImageOptions& options) {
    // With an empty name nothing is looked up and the picture starts without a sprite.
    return Make<::Image>(*this, "Image", options, sprite.empty() ? nullptr : &Sprites::Get(sprite), options);
}

::Bar& Box::Bar(const BarOptions& options) { return Make<::Bar>(*this, "Bar", options, options); }

// It is an ordinary picture, so scripts see it under the name Image.
void Box::Divider() { Image("ui/divider", {.width = Fill}); }

Element& Box::Space(float size) {
    // The size counts along the flow and the other side is 1: Space(20) is 20 wide and 1 high in a
    // row, but 1 wide and 20 high in any other flow.
    const bool isAcross = _flow == Flow::Row;
    return Make<Element>(*this, "Space", BoxOptions{.width = isAcross ? size : 1, .height = isAcross ? 1 : size});
}

// ---- what there is to do

::Button& Box::Button(Label label, std::function<void()> onClick, const ButtonOptions& options) {
    return Make<::Button>(*this, NameOf(label, "Button"), options, ::Button::Kind::Words, label, std::move(onClick),
                          options);
}

::Button& Box::Button(std::function<void()> onClick, const ButtonOptions& options) {
    // The label stays empty, as the caller fills the returned button like any box.
    return Make<::Button>(*this, "Button", options, ::Button::Kind::Content, Label(), std::move(onClick), options);
}

::Button& Box::PictureButton(std::string_view sprite, std::function<void()> onClick, ButtonOptions options) {
    // The picture travels as the frame, which the Button constructor turns into its face. A frame
    // given by the caller is replaced.
    options.frame = sprite;
    return Make<::Button>(*this, "Button", options, ::Button::Kind::Picture, Label(), std::move(onClick), options);
}

::Toggle& Box::Toggle(Label label, std::function<void(bool)> onChange, const ToggleOptions& options) {
    return Make<::Toggle>(*this, NameOf(label, "Toggle"), options, label, std::move(onChange), options);
}

::Slider& Box::Slider(const SliderOptions& options) { return Make<::Slider>(*this, "Slider", options, options); }

::Input& Box::Input(const InputOptions& options) {
    // An input has no label of its own, so its hint names it.
    return Make<::Input>(*this, NameOf(options.hint, "Input"), options, options);
}

::Dropdown& Box::Dropdown(std::vector<Label> choices, std::function<void(int)> onChange,
                          const DropdownOptions& options) {
    // No single label stands for a list of choices, so the name is fixed; two dropdowns in one
    // panel need names in their options to be told apart.
    return Make<::Dropdown>(*this, "Dropdown", options, std::move(choices), std::move(onChange), options);
}

::Tabs& Box::Tabs(std::vector<Label> names, std::function<void(int)> onChange, const TabsOptions& options) {
    return Make<::Tabs>(*this, "Tabs", options, std::move(names), std::move(onChange), options);
}

::Joystick& Box::Joystick(const JoystickOptions& options) { return Make<::Joystick>(*this, "Joystick", options); }
