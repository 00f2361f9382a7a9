/*
 * Fills one line with a stat's icon, name and value. The public methods only differ in how they
 * make the value's text; Show then looks up icon and label by the key and sets all three parts. In
 * has to build the line first, since Show writes to the widgets it creates.
 */
#include "items/PlayerStatsUI.h"

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "protocol/Fields.h"
#include "ui/L10n.h"
#include "ui/StatIconRegistry.h"

PlayerStatsUI& PlayerStatsUI::In(Box& box, const BoxOptions& options) {
    Box& line = box.Row(options);
    PlayerStatsUI& row = line.node.Add<PlayerStatsUI>();
    row._statIcon = line.Image("", {.width = 36, .height = 36});
    row._nameText = line.Text({.lines = 1, .width = Fill});
    row._valueText = line.Text({.align = Align::Right, .lines = 1, .letterSpacing = TierLetterSpacing});
    return row;
}

void PlayerStatsUI::Show(std::string_view key, const std::string& value) {
    // Label keys are in lower case: "AtkSpeed" is looked up as "stat.atkspeed". A key without a
    // label is shown as it is written.
    const std::string name = "stat." + Utf8::LowerCase(key);
    _statIcon->Set(StatIconRegistry::GetSmall(key));
    _nameText->Set(L10n::HasKey(name) ? Label(name) : Literal(key));
    _valueText->Set(Literal(value));
}

// Finds the stat type by its name, whatever the case, as the format needs the type. The leading
// space is added only where there is a suffix, so the value has no blank at its end.
static std::string SuffixOf(std::string_view key, float value) {
    for (size_t type = 0; type < PlayerStatNames.size(); ++type) {
        if (!Utf8::EqualsIgnoringCase(key, PlayerStatNames[type])) continue;
        const std::string suffix = StatProbabilityFormat::GetSuffix(PlayerStatType(type), value);
        return suffix.empty() ? suffix : " " + suffix;
    }
    return {};
}

void PlayerStatsUI::UpdateStat(std::string_view key, float value) {
    // Only this form adds the chance; the one with current and maximum ignores showProbability.
    Show(key, FormatStat(value) + (showProbability ? SuffixOf(key, value) : ""));
}

void PlayerStatsUI::UpdateStat(std::string_view key, float current, float max) {
    // With a maximum of 0 the current value is dropped as well, which gives "0/0".
    Show(key, FormatStat(max == 0 ? 0 : current) + "/" + FormatStat(max));
}

void PlayerStatsUI::ShowAsHidden(std::string_view key) { Show(key, "???"); }
void PlayerStatsUI::ShowText(std::string_view key, const std::string& text, Colour colour) {
    Show(key, text);
    SetRowColor(colour);
}

void PlayerStatsUI::ClearStat() { _valueText->Set({}); }
void PlayerStatsUI::SetRowColor(Colour colour) { ShowInTierColour(*_valueText, colour); }

std::string PlayerStatsUI::FormatStat(float value) { return std::to_string(Rounded<int64_t>(value)); }
