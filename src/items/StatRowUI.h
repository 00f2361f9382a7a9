#pragma once
// One stat line: its icon and its value in the colour of the tier that it reaches.
//
//     _bonus = StatRowUI::In(box);
//     _bonus->Set(stat.key, stat.value);
//
// PlayerStatsUI shows what a player has in all; this row shows what one thing adds to it.

#include "engine/Box.h"
#include "items/StatRarity.h"

class StatRowUI : public Component {
public:
    static constexpr Colour ColorInactive{140, 140, 140}, ColorActivated{69, 222, 112},
        ColorDeactivated = ColorInactive;

    static StatRowUI& In(Box& box, const BoxOptions& options = {});

    void Set(std::string_view statName, float value);
    void SetTier(std::string_view statName, float value, StatRarity rarity);
    void SetDimmed(std::string_view statName, float value, Colour colour);
    // False when there is no icon of that name: the caller may know another.
    bool SetRaw(std::string_view statName, std::string_view text, Colour colour);

    // The bonus of a set of `activeSet` pieces; SetActivated says whether it works.
    void SetEvolved(std::string_view statName, float value, int activeSet);
    void SetMountEvolved(std::string_view statName, float value, std::string_view rarity);
    void SetActivated(bool activated) { SetColour(activated ? ColorActivated : ColorDeactivated); }
    void SetRowColor(Colour colour);

    static std::string FormatValue(std::string_view statName, float value);
    static std::string FormatGain(std::string_view statName, float value);  // "+12", but "900s"

    const Ref<::Text>& ValueText() const { return _valueText; }

    // ---- used nowhere else

    void SetLocked(std::string_view statName);
    static bool IsNoPrefix(std::string_view statName);
    const Ref<::Image>& IconImage() const { return _icon; }

private:
    bool SetIcon(std::string_view statName);
    void SetColour(Colour colour);

    Ref<::Image> _icon;
    Ref<::Text> _valueText;
};

// A tier's colour is the same everywhere. On paper the common one, white, is the colour of any other text, and the
// light ones need an outline, and room for it between the digits.
constexpr float TierLetterSpacing = UnitsPerPixel;
void ShowInTierColour(Text& text, Colour colour);
