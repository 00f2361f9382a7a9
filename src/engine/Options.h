#pragma once
// What each control can be told when it is made. Everything has a default that suits most panels.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Element.h"
#include "engine/Label.h"
#include "engine/TextLayout.h"

struct Sprite;

enum class VAlign : uint8_t { Top, Middle, Bottom };

// ---- boxes

struct BoxOptions {
    std::string frame = {};                        // a nine-slice behind it: "ui/page"
    Colour tint = White;                           // of the frame
    std::optional<Colour> fill = std::nullopt;     // a plain colour instead of a frame
    std::optional<Insets> padding = std::nullopt;  // none: what suits the frame
    float gap = 16;                                // between the elements in it
    Align align = Align::Left;                     // where its content stands when there is room left
    VAlign valign = VAlign::Middle;                // of a row's elements, or of what hangs free
    PLACE_FIELDS
};

struct GridOptions {
    int columns = 0;  // 0: as many as fit
    std::string frame = {};
    std::optional<Insets> padding = std::nullopt;
    float gap = 20;
    Align align = Align::Centre;
    PLACE_FIELDS
};

struct ListOptions {
    bool sideways = false;
    int columns = 1;       // more: cells in a grid; 0: as many as fit
    bool showsBar = true;  // a knob at its edge while there is more than fits
    std::string frame = {};
    std::optional<Insets> padding = std::nullopt;
    float gap = 12;
    Align align = Align::Centre;  // where rows and cells stand that do not fill it
    PLACE_FIELDS
};

struct WindowOptions {
    std::function<void()> onClose = {};  // none: the panel is switched off
    bool closes = true;                  // has a button for it
    bool darkens = true;                 // what lies behind
    float gap = 20;
    Align align = Align::Centre;
    PLACE_FIELDS
};

// ---- what there is to see

struct TextOptions {
    std::optional<Colour> colour = std::nullopt;       // none: what reads well on the box it stands in
    std::optional<Colour> lowerColour = std::nullopt;  // two colours: `colour` above, this one below
    float size = TextSize::Normal;
    float minSize = 0;  // more than 0: shrinks down to this before anything is cut off
    bool bold = false;
    Align align = Align::Left;
    bool markup = false;
    bool wraps = true;
    int lines = 0;  // at most so many, the rest ends in "…"; 0: as many as it takes
    Colour outline = Clear;
    Colour shadow = Clear;  // one pixel below
    float letterSpacing = 0;
    PLACE_FIELDS
};

struct ImageOptions {
    Colour tint = White;
    bool fits = false;  // fills its area as far as it can and keeps its shape, in whole steps
    PLACE_FIELDS
};

struct BarOptions {
    std::string fill = "ui/bar/red";
    std::string frame = "ui/bar/frame";
    float value = 1;   // from 0 to 1
    Label label = {};  // written over it
    PLACE_FIELDS
};

// ---- what there is to do

enum class ButtonStyle : uint8_t { Gold, Green, Blue, Red };

struct ButtonOptions {
    ButtonStyle style = ButtonStyle::Gold;
    std::string icon = {};   // before the words
    std::string frame = {};  // instead of the style's; pressed "<frame>_down", where there is one
    std::optional<Insets> padding = std::nullopt;
    std::function<void()> onHold = {};
    std::optional<bool> commits = std::nullopt;  // the player: see Commitment. None: as a button with words does
    bool once = false;  // a double tap is one order, as when a code is sent; else it may buy two potions
    PLACE_FIELDS
};

class ToggleGroup;

struct ToggleOptions {
    bool on = false;
    ToggleGroup* group = nullptr;       // at most one of a group is on
    std::string frame = "ui/checkbox";  // "<frame>_on" when it is on
    PLACE_FIELDS
};

struct SliderOptions {
    float from = 0, to = 1, value = 0;
    bool whole = false;  // whole numbers only
    std::function<void(float)> onChange = {};
    PLACE_FIELDS
};

struct InputOptions {
    Label hint = {};  // shown while it is empty
    std::string text = {};
    int limit = 0;                               // length in UTF-16 units; 0: none
    bool masked = false;                         // a password
    bool digits = false;                         // whole numbers only
    std::function<bool(char32_t)> accepts = {};  // asked for each sign
    std::function<void(const std::string&)> onChange = {};
    std::function<void(const std::string&)> onSubmit = {};  // Enter
    std::function<void(const std::string&)> onEnd = {};     // it lost the focus, after a submit as well
    PLACE_FIELDS
};

struct DropdownOptions {
    int selected = 0;
    PLACE_FIELDS
};

struct TabsOptions {
    int selected = 0;
    PLACE_FIELDS
};

struct JoystickOptions {
    PLACE_FIELDS
};
