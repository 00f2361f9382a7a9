/*
 * Tells single from double taps on the buttons of the saved sets. HandleClick notes a tap, and
 * OnFrame turns it into a choice once no second one came in time; a second one in time applies the
 * set through the server. ApplyList shows a button for each set in the session's cache. The chosen
 * slot leads OpenSetting to the panel.
 */
#include "bag/BackpackButtonUI.h"

#include "bag/BackpackSettingPanelUI.h"
#include "engine/Clock.h"
#include "protocol/Backpacks.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/PanelDirectory.h"

void BackpackButtonUI::OnCreate() {
    constexpr float Size = 88;
    Box& row = *node.Get<Box>();
    _settingButton = row.Button([this] { OpenSetting(); },
                                {.frame = "ui/hud_button", .width = Size, .height = Size, .name = "loadoutSetting"});
    _settingButton->Image("Icons/Menu/setting", {.at = At::Centre});
    _settingButton->Hide();
    for (int slot = 1; slot <= int(_sets.size()); ++slot) {
        const std::string number = std::to_string(slot);
        // Slots count from 1, as slotIndex does in Find, while _sets counts from 0; hence the slot
        // - 1 wherever the array is used.
        auto& button = row.Button([this, slot] { HandleClick(slot); },
                                  {.frame = "ui/round", .width = Size, .height = Size, .name = "loadout" + number});
        button.Heading(Literal(number), {.align = Align::Centre, .outline = Palette::Ink});
        auto& overlay = button.Layers({.fill = Palette::Ink.WithAlpha(0.6f), .at = At::Everywhere, .margin = All(8)});
        overlay.Hide();
        button.Hide();
        _sets[size_t(slot - 1)] = {button, overlay};
    }
}

void BackpackButtonUI::OnEnable() {
    Listen(NetworkEvents::OnBackpackList, [this](const BackpackListMessage&) { ApplyList(); });
    Listen(NetworkEvents::OnBackpackApplyResult, [this](const BackpackApplyResultMessage& result) {
        // The wait is told as a span and kept as a moment of the local clock: 2500 ms left at
        // 100.0 ends at 102.5. A result without a wait leaves the earlier end as it is.
        if (result.cooldownLeftMs > 0) _cooldownEnd = Clock::RealTime() + double(result.cooldownLeftMs) / 1000;
    });
    ApplyList();
}

void BackpackButtonUI::OnFrame() {
    const double now = Clock::RealTime();
    for (Set& set : _sets) set.cooldownOverlay->Show(now < _cooldownEnd);
    // A single tap is certain only after the threshold has passed, so the setting button comes
    // 0.35 seconds late.
    if (_clicked == 0 || now - _lastClickTime <= DoubleClickThreshold) return;
    _chosen = std::exchange(_clicked, 0);
    _settingButton->Show();
}

// Points into the session's cache: use it at once and do not keep it.
const BackpackDto* BackpackButtonUI::Find(int slotIndex) const {
    const auto& known = SessionCaches::CachedBackpacks();
    if (!known) return nullptr;
    const auto found = std::ranges::find(known->backpacks, slotIndex, &BackpackDto::slotIndex);
    return found == known->backpacks.end() ? nullptr : &*found;
}

void BackpackButtonUI::ApplyList() {
    for (int slot = 1; slot <= int(_sets.size()); ++slot) _sets[size_t(slot - 1)].button->Show(Find(slot));
    // The chosen set may be missing from the new list; then there is nothing left to change.
    if (!Find(_chosen)) _settingButton->Hide();
    auto* panel = PanelDirectory::Get<BackpackSettingPanelUI>();
    for (int slot = 1; panel && slot <= int(_sets.size()); ++slot)
        if (const BackpackDto* set = Find(slot)) panel->RefreshIfShowing(*set);
}

void BackpackButtonUI::HandleClick(int slotIndex) {
    const double now = Clock::RealTime();
    const bool isSecond = _clicked == slotIndex && now - _lastClickTime <= DoubleClickThreshold;
    // Taps on slot 2 at 10.0 and 10.3 make a double tap, and 0 lets a third one begin anew. A tap
    // on another slot replaces the first, which is then forgotten.
    _clicked = isSecond ? 0 : slotIndex;
    _lastClickTime = now;
    if (!isSecond) return;
    _settingButton->Hide();
    if (const BackpackDto* set = Find(slotIndex)) NetworkSender::SendBackpackApply(set->id);
}

void BackpackButtonUI::OpenSetting() {
    _settingButton->Hide();
    auto* panel = PanelDirectory::Get<BackpackSettingPanelUI>();
    if (const BackpackDto* set = Find(_chosen); panel && set) panel->Open(*set);
}
