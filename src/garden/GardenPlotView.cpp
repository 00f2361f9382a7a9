/*
 * Turns the state of one plot into a picture. Show works out stage, thirst, wetness and progress
 * for the given moment and keeps them in fields; the texts are set from these at once, while
 * OnFrame and Draw read them later to animate and paint. Stage and times therefore stand still
 * until Show is called again, and only sway, pulse and bobbing run on by themselves. Within Show
 * the fields must be set before ShowTimer, which reads them instead of working them out again.
 */
#include "garden/GardenPlotView.h"

#include <cmath>

#include "engine/Numbers.h"
#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "garden/GardenColours.h"
#include "garden/GardenMotion.h"
#include "items/SeedItem.h"
#include "ui/L10n.h"

GardenPlotView::GardenPlotView(std::function<void()> click) : Button(Kind::Content, {}, std::move(click), {}) {}

void GardenPlotView::OnCreate() {
    Button::OnCreate();
    constexpr float Wider = -16;  // than the bed
    _worth = Text({.align = Align::Centre,
                   .markup = true,
                   .lines = 1,
                   .outline = Palette::Ink,
                   .at = At::TopEdge,
                   .margin = {Wider, 80, Wider},
                   .name = "worth"});
    _timer = Text({.align = Align::Centre,
                   .lines = 1,
                   .outline = Palette::Ink,
                   .at = At::BottomEdge,
                   .margin = {.left = Wider, .right = Wider},
                   .name = "timer"});
    _bonus = Text({.size = TextSize::Heading,
                   .bold = true,
                   .markup = true,
                   .outline = Palette::Ink,
                   .at = At::Top,
                   .width = Fit,
                   .name = "bonus"});
}

// ---- what it shows from now on

static std::string PlantSprite(const GardenPlotData& plot, GardenStage stage, bool isThirsty) {
    switch (stage) {
        case GardenStage::EMPTY: return {};
        case GardenStage::WITHERED: return "withered";
        case GardenStage::READY: return "ripe_" + std::to_string(SeedItem::ClampTier(plot.seed));
        case GardenStage::GROWING: break;
    }
    // For a growing plant thirst goes before watering: one that was watered and is thirsty again
    // looks thirsty, not young.
    return isThirsty ? "thirsty" : plot.wateredAt > 0 ? "young" : "sprout";
}

void GardenPlotView::Show(const Garden& garden, int place, int64_t now) {
    // The place indexes the plots unchecked, so the caller must pass one that exists.
    const GardenPlotData& plot = garden.plots[size_t(place)];
    _stage = Garden::StageOf(plot, now);
    _isThirsty = Garden::Thirsty(plot, now);
    // Wet only while growing: a ripe or withered plant stands on the dry bed even if wateredAt is
    // still set.
    _isWet = _stage == GardenStage::GROWING && plot.wateredAt > 0;
    _progress = _stage == GardenStage::READY ? 1 : Garden::Progress(plot, now);
    // The place is the offset of the motion: plot 3 bobs 3 radians ahead of plot 0, and its
    // pictures run 3 * 0.6 = 1.8 seconds ahead.
    _phase = float(place);

    ShowPlant(PlantSprite(plot, _stage, _isThirsty));
    ShowTimer(plot, now);
    ShowBonus(garden.BonusOf(place, now));
    const bool hasWorth = _stage == GardenStage::GROWING || _stage == GardenStage::READY;
    // A yield below 1 is shown as 1.
    if (hasWorth) _worth->Set(Garden::Worth(plot.seed, std::max(1, plot.yld)));
    _worth->Show(hasWorth);
}

void GardenPlotView::ShowPlant(std::string_view name) {
    // The sprites are looked up only when the name changes, so Show may be called often. At the
    // start both name and list are empty, which already fits an empty plot.
    if (name == _plantName) return;
    _plantName = name;
    _plant = name.empty() ? std::vector<const Sprite*>() : Sprites::AllBelow("garden/" + _plantName + "/");
}

void GardenPlotView::ShowTimer(const GardenPlotData& plot, int64_t now) {
    const auto show = [this](Label text, Colour colour) {
        _timer->Set(std::move(text));
        _timer->SetColour(colour);
    };
    switch (_stage) {
        case GardenStage::EMPTY: return show({}, White);
        case GardenStage::READY: return show("ui.garden.timer.ready", GardenColours::Ripe);
        case GardenStage::WITHERED: return show("ui.garden.timer.withered", GardenColours::Withered);
        case GardenStage::GROWING: break;
    }
    if (_isThirsty) return show("ui.garden.timer.thirsty", GardenColours::Thirst);
    // Once watered, the time runs to ripeness; before that, to the moment when the plant gets
    // thirsty. The colour below follows the same choice.
    const int64_t until = _isWet ? plot.readyAt : plot.thirstAt;
    show(Garden::FormatLeft(until - now), _isWet ? GardenColours::Growth : GardenColours::Thirst);
}

void GardenPlotView::ShowBonus(const GardenBonus& bonus) {
    const bool isAny = bonus != GardenBonus();
    if (isAny) _bonus->Set(Garden::Worth(bonus));
    _bonus->Show(isAny);
}

// ---- how it moves

void GardenPlotView::OnFrame() {
    constexpr float AboveTheFlower = -104;
    const float time = GardenMotion::Now();
    _bonus->offset.y = AboveTheFlower + 5 * std::sin(3.2f * time + _phase);
    // A thirsty plot's timer pulses between 0.55 and 1, about once a second, since the absolute
    // sine repeats every pi / 3 seconds.
    _timer->opacity = _isThirsty ? 0.55f + 0.45f * std::abs(std::sin(3 * time)) : 1;
}

void GardenPlotView::Draw(Painter& painter, const Rect& pixels) {
    const float time = GardenMotion::Now() + _phase * 0.6f;
    // While pressed, everything painted here sinks by one pixel, because all positions below start
    // from this corner.
    const Vec2 corner = pixels.Corner() + Vec2{0, IsPressed() ? 1.0f : 0};
    const Sprite& bed = Sprites::Get(_isWet ? "garden/soil_wet" : "garden/soil");
    painter.Draw(bed, corner + bed.pivot);

    constexpr Vec2 Foot{18, 20}, Badge{33, 2};
    if (!_plant.empty()) painter.Draw(GardenMotion::Frame(_plant, time * 1.1f), corner + Foot);
    // Sparkle and drop share one spot, so at most one is painted. The sparkle changes its picture
    // every 0.4 seconds.
    if (_stage == GardenStage::READY)
        painter.Draw(Sprites::Get(std::fmod(time, 0.8f) < 0.4f ? "garden/sparkle/0" : "garden/sparkle/1"),
                     corner + Badge);
    else if (_isThirsty)
        painter.Draw(Sprites::Get("garden/drop"),
                     corner + Badge - Vec2{0, std::round(2 * std::abs(std::sin(4 * time)))});

    if (_stage != GardenStage::GROWING && _stage != GardenStage::READY) return;
    const Rect bar{corner.x + 3, corner.y + 32, 30, 4}, inside = bar.Grown(-1);
    const Colour colour = _stage == GardenStage::READY ? GardenColours::Ripe
                          : _isWet                     ? GardenColours::Growth
                                                       : GardenColours::Thirst;
    painter.Fill(bar, Palette::Ink);
    // The inside of the bar is 28 pixels wide, so half way fills 14. At 0.01 the width would round
    // to 0; at least one pixel is kept, so that a fresh plant shows its colour.
    painter.Fill({inside.x, inside.y, std::max(1.0f, std::round(inside.width * _progress)), inside.height}, colour);
}
