/*
 * Draws the scenery in two layers, one behind the plots and one in front of them. Both collect
 * their pictures in OnCreate, and Draw then works out where things are from the room and
 * GardenMotion::Now alone, so no motion is stored between frames. The ground fills the whole area,
 * while borders, motes and animals keep to what SafeRoom leaves.
 */
#include "garden/GardenMeadow.h"

#include <cmath>

#include "engine/Canvas.h"
#include "engine/Painter.h"
#include "garden/GardenMotion.h"
#include "world/GroundGrid.h"

// The part of the screen that no notch covers, in art pixels.
static Rect SafeRoom(const Rect& pixels) {
    // Insets come in canvas units and drawing is done in art pixels, hence the division. Rounding
    // keeps the room on whole pixels.
    const Insets safe = Canvas::SafeArea();
    return {pixels.x + std::round(safe.left / UnitsPerPixel), pixels.y + std::round(safe.top / UnitsPerPixel),
            pixels.width - std::round((safe.left + safe.right) / UnitsPerPixel),
            pixels.height - std::round((safe.top + safe.bottom) / UnitsPerPixel)};
}

// ---- behind the plots

void GardenMeadow::OnCreate() {
    _ground = Sprites::AllBelow("ground/meadow/summer/");
    // The order counts: the row along the fence takes the first four, the sides take all seven.
    for (const char* name : {"decor/flowers_red", "decor/flowers_white", "decor/mushrooms", "decor/flowers_blue",
                             "decor/pebbles", "decor/flowers_white", "decor/tall_grass"})
        _flowers.push_back(&Sprites::Get(name));
}

void GardenMeadow::Draw(Painter& painter, const Rect& pixels) {
    DrawGround(painter, pixels);
    DrawBorders(painter, SafeRoom(pixels));
}

void GardenMeadow::DrawGround(Painter& painter, const Rect& pixels) const {
    // Without pictures there is no front() to measure.
    if (_ground.empty()) return;
    // The first picture's size stands for all, so the others must share it or tiles would gape or
    // overlap.
    const Vec2 tile = _ground.front()->Size();
    // A tile is drawn as long as it begins inside, so the last may stick out: 100 pixels with
    // tiles of 16 take 7 rows, the last from 96 to 112.
    for (int row = 0; float(row) * tile.y < pixels.height; ++row)
        for (int column = 0; float(column) * tile.x < pixels.width; ++column) {
            // The choice rests on column and row, so a cell keeps its picture from frame to frame.
            const Sprite& sprite = *_ground[GroundGrid::HashIndex(column, row, _ground.size())];
            painter.Draw(sprite, pixels.Corner() + Vec2{float(column), float(row)} * tile + sprite.pivot);
        }
}

// Every few seconds it hops.
static float Hop(float phase) {
    constexpr float Every = 4.5f, Takes = 0.35f, High = 3;
    // The first 0.35 of each 4.5 seconds are half a sine wave, 3 pixels high after 0.175. The
    // phase keeps animals from hopping together.
    const float since = std::fmod(GardenMotion::Now() + phase, Every);
    return since < Takes ? std::round(High * std::sin(3.14159265f * since / Takes)) : 0;
}

void GardenMeadow::DrawBorders(Painter& painter, const Rect& room) const {
    // The panel uses the same two constants as margins of its plot list, so the borders and the
    // list move together.
    const float top = room.y + Top / UnitsPerPixel, bottom = room.Bottom() - Bottom / UnitsPerPixel;
    const float middle = std::round(room.x + room.width / 2);
    const auto stand = [&](std::string_view name, float x, float foot) {
        painter.Draw(Sprites::Get(name), Vec2{std::round(x), std::round(foot)});
    };

    // Down both sides, each a little out of line.
    constexpr float Gap = 19, Margin = 4;
    int number = 0;
    for (float foot = top + 30; foot < bottom; foot += Gap, ++number) {
        // The remainders run 0, 5, 3, 1, 6, 4, 2, so a plant stands 4 to 10 pixels in. Sides
        // alternate, which leaves 38 pixels between two on the same side.
        const float in = Margin + float(number * 5 % 7);
        // Steps of three through seven flowers reach each before one comes again; a list whose
        // length is a multiple of three would lose some.
        painter.Draw(*_flowers[size_t(number * 3) % _flowers.size()],
                     Vec2{number % 2 == 0 ? room.x + in : room.Right() - in, foot});
    }

    constexpr float FenceFoot = -12, FlowersFoot = -4, FlowerGap = 26;
    const Sprite& fence = Sprites::Get("garden/fence");
    const Vec2 size = fence.Size();
    painter.DrawTiled(fence, {room.x, top + FenceFoot - size.y, room.width, size.y}, {middle - room.x, 0});
    // The feet are two pixels below the fence's upper edge. A hop is subtracted because y grows
    // downwards.
    stand("garden/bird_red", middle - 90, top + FenceFoot - size.y + 2 - Hop(0));
    stand("garden/bird_blue", middle + 90, top + FenceFoot - size.y + 2 - Hop(2.3f));
    number = 0;
    for (float x = room.x + 12; x < room.Right(); x += FlowerGap, ++number)
        painter.Draw(*_flowers[size_t(number) % 4], Vec2{x, top + FlowersFoot});
    stand("decor/lamp", room.x + 14, top);
    stand("garden/birdhouse", room.Right() - 16, top);

    constexpr std::pair<std::string_view, float> Ornaments[] = {
        {"garden/wheelbarrow", -106}, {"decor/mushrooms", -76}, {"garden/gnome", -54},  {"garden/hedgehog", -26},
        {"garden/snail", 34},         {"decor/mushrooms", 58},  {"garden/birdbath", 84}};
    for (const auto& [name, x] : Ornaments) stand(name, middle + x, bottom + 8);
    // Not in the list above, since its height changes with time.
    stand("garden/frog", middle + 8, bottom + 8 - Hop(1.1f));
}

// ---- in front of them

void GardenCritters::OnCreate() {
    const auto add = [this](std::string_view name, Vec2 centre, Vec2 reach, Vec2 speed, float phase,
                            bool buzzes = false) {
        // Wings beat faster the faster the flight: a speed of 0.17 gives about 8 pictures a
        // second. Those that buzz have 24.
        _flyers.push_back({.wings = Sprites::AllBelow("garden/" + std::string(name) + "/"),
                           .centre = centre,
                           .reach = reach,
                           .speed = speed,
                           .phase = phase,
                           .flap = buzzes ? 24 : 6 + speed.x * 12,
                           .buzzes = buzzes});
    };
    add("butterfly_0", {-60, 0.3f}, {80, 40}, {0.17f, 0.34f}, 0.4f);
    add("butterfly_1", {40, 0.45f}, {100, 56}, {0.23f, 0.41f}, 2.1f);
    add("butterfly_2", {-10, 0.62f}, {70, 35}, {0.2f, 0.48f}, 3.7f);
    add("butterfly_3", {65, 0.72f}, {90, 60}, {0.26f, 0.31f}, 5.2f);
    add("dragonfly", {0, 0.5f}, {105, 35}, {0.32f, 0.7f}, 1.3f);
    add("bee", {80, 0.16f}, {18, 7}, {1.4f, 2.3f}, 0, true);
    add("ladybug", {-82, 0.84f}, {10, 3}, {0.5f, 1.1f}, 1, true);
}

void GardenCritters::Draw(Painter& painter, const Rect& pixels) {
    const Rect room = SafeRoom(pixels);
    const float time = GardenMotion::Now();

    constexpr int Motes = 16;
    constexpr Colour Light = Colour::Hex(0xffed8c);
    for (int mote = 0; mote < Motes; ++mote) {
        const float phase = float(mote) * 0.39f, speed = 3.5f + float(mote * 7 % 5);
        // 37 and 16 share no divisor, so the 16 motes start at 16 different heights. They rise 3.5
        // to 7.5 pixels a second and begin again at the bottom.
        const float risen = std::fmod(float(mote * 37 % Motes) / Motes * room.height + speed * time, room.height);
        const float x =
            room.x + std::fmod(float(mote) * 0.618f, 1.0f) * room.width - 2.5f * std::cos(0.8f * time + phase);
        // The negative half of the wave is cut off, so a mote rests at 0.2 half the time and
        // swells to 0.8 in between.
        const float glow = std::max(0.0f, std::sin(1.7f * time + phase)) * 0.6f + 0.2f;
        painter.Fill({std::round(x), std::round(room.Bottom() - risen), 2, 2}, Light.WithAlpha(glow));
    }

    for (const Flyer& flyer : _flyers) {
        // Frame would divide by zero with no pictures.
        if (flyer.wings.empty()) continue;
        const Vec2 angle = flyer.speed * time + Vec2{flyer.phase, flyer.phase * 1.7f};
        Vec2 at{room.x + room.width / 2 + flyer.centre.x, room.y + room.height * flyer.centre.y};
        at += Vec2{std::sin(angle.x), std::sin(angle.y)} * flyer.reach;
        if (flyer.buzzes) at += Vec2{std::sin(23 * time), std::cos(19 * time)} * 0.5f;
        // The cosine is the slope of the sine that moves it sideways: positive while x grows.
        const bool fliesRight = std::cos(angle.x) > 0;
        painter.Draw(GardenMotion::Frame(flyer.wings, time * flyer.flap), {std::round(at.x), std::round(at.y)}, White,
                     fliesRight);
    }
}
