/*
 * Draws one thing lying on the ground and moves it there: a throw from where it was dropped, a
 * bounce, then rest. Each frame counts down the remaining time, advances the flight while there is
 * one, and updates the countdown label. The flight sets position, height and turn, from which
 * Bounds and Draw work out the picture. Ring and shine appear only once the thing has come to
 * rest.
 */
#include "bag/GroundLootItem.h"

#include <cmath>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "engine/Utf8.h"
#include "items/OutfitRarityColor.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "items/SeedItem.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/Names.h"
#include "ui/YSorter.h"

static const Sprite& IconOf(const GroundLootData& data) {
    const char* currency = CurrencyNameOf(data.itemType);
    // Quest points are tested first, then currencies, and everything else is looked up as an item.
    // If no icon is found, a material icon stands in, so the reference is good in any case.
    const Sprite* icon = data.itemType == QuestSession::POINT_ITEM_TYPE ? IconLoader::LoadQuestPointIcon()
                         : currency                                     ? IconLoader::LoadCurrencyIcon(currency)
                                    : IconLoader::LoadItemIconByType(data.itemType, data.evolved);
    return icon ? *icon : Sprites::Get("ItemIcons/material/material_0");
}

static const Sprite& RingOf(const GroundLootData& data) {
    // A seed's evolved is not a tier yet and has to be converted. The clamp below keeps the number
    // within the known tiers.
    const int tier =
        Utf8::EqualsIgnoringCase(data.itemType, ItemTypes::SEED) ? SeedItem::Tier(data.evolved) : data.evolved;
    return Sprites::Get("fx/loot_ring/" + std::to_string(OutfitRarityColor::ClampTier(tier)));
}

// Everything after the first line reads _data, because the argument has been moved from. A thing
// that isn't thrown starts where it ends, which Fly takes as a sign to skip the throw.
GroundLootItem::GroundLootItem(GroundLootData data, bool isThrown)
    : _data(std::move(data)),
      _icon(IconOf(_data)),
      _ring(RingOf(_data)),
      _from(isThrown ? Vec2{_data.fromX, _data.fromY} : Vec2{_data.x, _data.y}),
      _to{_data.x, _data.y},
      _remainSeconds(std::max(_data.remainSeconds, 0.0f)) {}

std::string GroundLootItem::Name() const {
    const char* currency = _data.itemType == QuestSession::POINT_ITEM_TYPE ? QuestSession::POINT_ITEM_TYPE
                                                                           : CurrencyNameOf(_data.itemType);
    return currency ? Names::Thing("currency", currency) : Names::Item(_data.itemType, _data.evolved);
}

bool GroundLootItem::IsInReach(Vec2 player) const {
    constexpr float TOUCH_RANGE = 0.8f;
    // Measured to the landing place, not to where the thing is drawn, so it can be in reach while
    // still in the air.
    return Distance(player, _to) <= TOUCH_RANGE;
}

bool GroundLootItem::IsAbove(const GroundLootItem& other) const {
    // Compares the time each had when its data came, not what is left now, so the order doesn't
    // shift while they lie there. Times of 60.2 and 59.9 both round to 60, and then the greater id
    // is on top.
    const auto age = [](const GroundLootData& data) { return std::pair(Rounded(data.remainSeconds), data.id); };
    return age(_data) > age(other._data);
}

void GroundLootItem::OnFrame() {
    _remainSeconds -= Clock::Delta();
    if (_flying) Fly(_flownSeconds += Clock::Delta());
    UpdateCountdown();
}

// ---- the way to the ground

static float Arc(float part) { return 4 * part * (1 - part); }

// A throw, and a little bounce where it lands. What lay there before only bounces.
void GroundLootItem::Fly(float seconds) {
    constexpr float FLIGHT_SECONDS = 0.55f, ARC_HEIGHT = 1.6f, BOUNCE_SECONDS = 0.32f, BOUNCE_HEIGHT = 0.28f;
    constexpr int QuarterTurns = 8;
    // With no way to go, the throw lasts 0 seconds and the first branch, which divides by it, is
    // never entered.
    const float throwSeconds = _from == _to ? 0 : FLIGHT_SECONDS;
    if (seconds < throwSeconds) {
        const float part = seconds / throwSeconds;
        node.SetPosition(Lerp(_from, _to, part));
        // The arc is 0 at both ends and 1 halfway, so the throw peaks at 1.6 and meets the ground
        // just as the bounce begins.
        _height = Arc(part) * ARC_HEIGHT;
        // Turns in whole quarters, two full turns in all: at part 0.3, 2.4 is cut to 2, which is
        // 180 degrees. The sign follows the direction of the throw.
        _quarterTurns = int(part * QuarterTurns) * (_to.x < _from.x ? 1 : -1);
    } else {
        // At 0.71 seconds a thrown thing is halfway through its bounce, 0.28 up. The clamp makes
        // the last step exactly 1, which puts the height at 0 and ends the flight.
        const float part = Clamp01((seconds - throwSeconds) / BOUNCE_SECONDS);
        node.SetPosition(_to);
        _height = Arc(part) * BOUNCE_HEIGHT;
        _quarterTurns = 0;
        _flying = part < 1;
    }
    // The sorting order depends on the position, so it is set anew with each step of the flight.
    order = YSorter::OrderAt(node.Position().y, node.Position().x);
}

// ---- how it looks

Rect GroundLootItem::Bounds() const {
    constexpr Vec2 Size{2, 1.2f};
    const Vec2 foot = node.Position();
    // The box grows with the height, so that it still covers the icon at the top of its arc.
    return {foot.x - Size.x / 2, foot.y - 0.3f, Size.x, Size.y + _height};
}

void GroundLootItem::Draw(Painter& painter, const View& view) {
    constexpr float ShadowOpacity = 0.3f;
    constexpr Vec2 Lying{0, 9};  // of an icon's middle over the ground, in pixels
    const Vec2 foot = node.Position();
    const Transform onGround = Transform::Of(foot, 0, {1, 1});
    const bool isPile = _data.quantity > 1;

    if (!_flying) view.Draw(painter, _ring, onGround);
    // The small shadow belongs to the high part of a throw; a bounce, at most 0.28, never reaches
    // it.
    const Sprite& shadow = Sprites::Get(_height > 0.5f ? "shadow/12" : isPile ? "shadow/32" : "shadow/24");
    view.Draw(painter, shadow, onGround, White.WithAlpha(ShadowOpacity));
    const Vec2 middle = foot + Lying / PixelsPerUnit + Vec2{0, _height};
    const Transform place = Transform::Of(middle, 90.0f * float(_quarterTurns), {1, 1});
    if (isPile) {
        constexpr Colour InTheBack{209, 209, 209};
        // The two darker copies are drawn before the icon itself, so that it lies on top of the
        // pile.
        for (const Vec2 aside : {Vec2{-8, 4}, Vec2{8, 3}})
            view.Draw(painter, _icon, place, InTheBack, Blend::Normal, aside);
    }
    view.Draw(painter, _icon, place);
    if (!_flying) DrawShine(painter, view, onGround);
}

// A glint now and then, each thing at its own time.
void GroundLootItem::DrawShine(Painter& painter, const View& view, const Transform& onGround) const {
    constexpr float Every = 2.5f, FramesPerSecond = 8;
    constexpr int Frames = 4;
    // Of every 2.5 seconds only the first 0.5 of the remainder give a frame: 10.3 seconds left
    // leave 0.3, which is frame 2. Things without a time count below zero, and without the
    // absolute value their frame numbers would turn negative.
    const int frame = int(std::fmod(std::abs(_remainSeconds), Every) * FramesPerSecond);
    if (frame < Frames)
        view.Draw(painter, Sprites::Get("fx/shine/" + std::to_string(frame)), onGround, White, Blend::Normal, {6, 15});
}

// What has no time to lie there lies for good.
void GroundLootItem::UpdateCountdown() {
    constexpr int COUNTDOWN_SHOW_SECONDS = 30, COUNTDOWN_WARN_SECONDS = 15;
    if (_data.remainSeconds <= 0) return;
    // Rounded up, so 0.2 seconds left still read as 1s, and 0s shows only when the time is up.
    const int seconds = std::max(0, Saturated<int>(std::ceil(_remainSeconds)));
    // The label is touched only when the whole second changes, and isn't built before the last 30
    // seconds.
    if (seconds > COUNTDOWN_SHOW_SECONDS || seconds == _shownSeconds) return;
    _shownSeconds = seconds;
    if (!_countdownText) {
        constexpr float COUNTDOWN_Y = 0.8f;
        Node& above = node.AddChild("Countdown");
        above.SetLocalPosition({0, COUNTDOWN_Y});
        WorldCanvas& label = above.Add<WorldCanvas>();
        label.order = YSorter::ORDER_MAX;
        Box& plate =
            label.Content().Column({.fill = Palette::Ink.WithAlpha(0.85f), .padding = Sides(12, 4), .width = Fit});
        _countdownText = plate.Text({.wraps = false});
    }
    _countdownText->Set(Literal(std::to_string(seconds) + "s"));
    // 16 seconds still have the good colour; from 15 on it is the warning one.
    _countdownText->SetColour(seconds > COUNTDOWN_WARN_SECONDS ? Palette::GoodOnDark : Palette::Danger);
}
