/*
 * Builds a row of an icon and a value, and fills it for the different uses of a stat line. Most
 * setters end in SetRaw, which writes the text, sets the colour, clears the icon's tint and picks
 * the icon; the special ones then lay their own colour or tint over that, so the order of their
 * calls counts. SetEvolved goes its own way and leaves the colour to SetActivated.
 */
#include "items/StatRowUI.h"

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "ui/StatIconRegistry.h"

static constexpr const char* RemainingTime = "Time_Remaining";

// Rows have to be made here, since the setters use the icon and the text without a test.
StatRowUI& StatRowUI::In(Box& box, const BoxOptions& options) {
    Box& line = box.Row(options);
    StatRowUI& row = line.node.Add<StatRowUI>();
    row._icon = line.Image("", {.width = 36});
    row._valueText = line.Text({.lines = 1, .letterSpacing = TierLetterSpacing});
    return row;
}

void ShowInTierColour(Text& text, Colour colour) {
    // Red and green decide what is light, and blue is left out. Legend has 255 + 214 = 469 and
    // gets an outline; Mystic has 229 + 31 = 260 and gets none.
    constexpr int Light = 2 * 200;
    // Replaced before the outline is chosen, so that the test judges the colour really shown.
    if (colour == White) colour = Palette::OnPaper;
    text.SetColour(colour);
    text.SetOutline(colour.r + colour.g > Light ? Palette::Ink : Clear);
}

void StatRowUI::SetColour(Colour colour) { ShowInTierColour(*_valueText, colour); }

bool StatRowUI::SetIcon(std::string_view statName) {
    const Sprite* icon = StatIconRegistry::GetSmall(statName);
    _icon->Set(icon);
    // Hidden when there is no picture, and shown again when a reused row finds one.
    _icon->Show(icon != nullptr);
    return icon != nullptr;
}

// ---- what it shows

bool StatRowUI::SetRaw(std::string_view statName, std::string_view text, Colour colour) {
    _valueText->Set(Literal(text));
    SetRowColor(colour);
    return SetIcon(statName);
}

void StatRowUI::Set(std::string_view statName, float value) {
    SetRaw(statName, (IsNoPrefix(statName) ? "" : "+ ") + FormatValue(statName, value),
           StatRarityResolver::GetColor(statName, value));
}

void StatRowUI::SetTier(std::string_view statName, float value, StatRarity rarity) {
    // Set colours the value by its own tier, so the given tier has to follow.
    Set(statName, value);
    SetColour(StatRarityResolver::GetColor(rarity));
}

void StatRowUI::SetDimmed(std::string_view statName, float value, Colour colour) {
    Set(statName, value);
    SetColour(colour);
    // Must come after Set, which turns the tint back to white.
    _icon->tint = colour;
}

void StatRowUI::SetLocked(std::string_view statName) {
    SetRaw(statName, "???", ColorInactive);
    _icon->tint = ColorInactive;
}

void StatRowUI::SetEvolved(std::string_view statName, float value, int activeSet) {
    // A value of 12.4 for a set of 3 reads "+12(3)". Colour and tint stay as they were.
    _valueText->Set(Literal(Filled("+{0}({1})", Rounded(value), activeSet)));
    SetIcon(statName);
}

void StatRowUI::SetMountEvolved(std::string_view statName, float value, std::string_view rarity) {
    SetRaw(statName, Filled("+{0:F1}%", value), StatRarityResolver::GetColorFromRarityName(rarity));
}

void StatRowUI::SetRowColor(Colour colour) {
    SetColour(colour);
    // Takes away the grey that SetDimmed or SetLocked may have left on a reused row.
    _icon->tint = White;
}

std::string StatRowUI::FormatValue(std::string_view statName, float value) {
    return Utf8::EqualsIgnoringCase(statName, RemainingTime) ? Filled("{0}s", Rounded(value)) : Shortest(value);
}

std::string StatRowUI::FormatGain(std::string_view statName, float value) {
    return (IsNoPrefix(statName) ? "" : "+") + FormatValue(statName, value);
}

bool StatRowUI::IsNoPrefix(std::string_view statName) { return Utf8::EqualsIgnoringCase(statName, RemainingTime); }
