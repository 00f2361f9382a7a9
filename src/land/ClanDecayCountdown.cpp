/*
 * Shows the time left over a building and moves its label between two boxes, one of them in front
 * of the HUD. Show sets the deadline, and OnFrame calls Refresh until it has passed; then Hide
 * clears it, which also ends the refreshing. The countdowns share _nearest, through which they
 * compete for showing a hint.
 */
#include "land/ClanDecayCountdown.h"

#include "actors/GamePlayerManager.h"
#include "engine/Canvas.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "session/ServerClock.h"
#include "ui/CanvasOrder.h"
#include "ui/Durations.h"
#include "ui/L10n.h"
#include "ui/UIPanelBase.h"

constexpr Colour DecayColor = Colour::Hex(0xff6b52), UpkeepColor = Colour::Hex(0x66b8ff);

ClanDecayCountdown& ClanDecayCountdown::Attach(const Node& building, WorldCanvas& above) {
    Box& inWorld = above.Content().Column({.width = Fit});
    Box& inFront = above.Content().Column({.width = Fit});
    inFront.SetOrder(CanvasOrder::Speech);
    Box& label = inWorld.Column({.fill = Palette::Ink.WithAlpha(0.85f),
                                 .padding = Sides(12, 4),
                                 .gap = 0,
                                 .align = Align::Centre,
                                 .width = Fit,
                                 .name = "countdown"});
    auto& countdown = above.Content().node.Add<ClanDecayCountdown>();
    countdown._building = building;
    countdown._above = above;
    // Refresh may lower the canvas, and Hide puts it back to this height.
    countdown._height = above.node.LocalPosition().y;
    countdown._inWorld = inWorld;
    countdown._inFront = inFront;
    countdown._label = label;
    countdown._hint = label.Text({.colour = Palette::Paper, .align = Align::Centre, .width = 460, .name = "hint"});
    countdown._time = label.Text({.bold = true, .align = Align::Centre, .wraps = false});
    label.Hide();
    return countdown;
}

void ClanDecayCountdown::Show(int64_t deadlineMs, bool isUpkeep, const std::string& hintKey) {
    _deadlineMs = deadlineMs;
    // No shown time is negative, so the next Refresh writes the text even when the seconds are the
    // same as before.
    _shownSeconds = -1;
    _time->SetColour(isUpkeep ? UpkeepColor : DecayColor);
    _hasHint = !hintKey.empty();
    if (_hasHint) _hint->Set(hintKey);
    Refresh();
}

void ClanDecayCountdown::Hide() {
    _deadlineMs = 0;
    // At an infinite distance it no longer keeps _nearest from a countdown that can be read.
    _away = Unread;
    _label->Hide();
    _above->node.SetLocalPosition({0, _height});
}

void ClanDecayCountdown::OnFrame() {
    if (_deadlineMs > 0) Refresh();
}

// Once it has run out it stays hidden until the server names another time.
void ClanDecayCountdown::Refresh() {
    const int64_t left = _deadlineMs - ServerNowMs();
    if (_deadlineMs <= 0 || left <= 0) return Hide();
    _label->Show();
    constexpr float BelowTheHud = 2.9f;  // for who stands before a high building
    _above->node.SetLocalPosition({0, std::min(_height, BelowTheHud)});

    // Of neighbours only the nearest says what to do: their words would lie on each other.
    constexpr float ReadingDistance = 3;
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    _away = _hasHint && player ? Distance(player->Position(), _building->Position()) : Unread;
    // Each distance is from that countdown's own last refresh. On a tie the holder keeps its
    // place.
    if (!_nearest || _away < _nearest->_away) _nearest = this;
    // Without a hint or a player _away is infinite and fails this test, so player is not null
    // wherever isRead holds.
    const bool isRead = _nearest == this && _away <= ReadingDistance;
    _hint->Show(isRead);
    // The HUD may lie over what hangs so high. It covers no panel, nor the name of who stands behind the building.
    const bool isInFront =
        isRead && player->Position().y < _building->Position().y && !UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage);
    _label->node.SetParent(isInFront ? _inFront->node : _inWorld->node, false);

    // Rounds up: 1500 ms read as 2 seconds, and the last second stays at 1 until the label hides.
    const int seconds = Saturated<int>(double((left + 999) / 1000));
    if (seconds == _shownSeconds) return;
    _shownSeconds = seconds;
    _time->Set(Literal(TwoLargestUnits(seconds)));
}
