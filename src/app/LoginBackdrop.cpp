/*
 * Sets up a camp at dusk and moves a camera over it. OnCreate places ground, scenery, travellers,
 * fire and light, with the fire at the origin. From then on Campfire and EveningLight derive their
 * pictures from the clock and keep no state between frames. ShowFireAt sets a goal in canvas
 * units, and OnFrame glides the camera so that the fire appears at that height.
 */
#include "app/LoginBackdrop.h"

#include "actors/FigureKinds.h"
#include "actors/MountRegistry.h"
#include "engine/Canvas.h"
#include "engine/Palette.h"
#include "ui/YSorter.h"
#include "world/DecoratorObjectManager.h"
#include "world/MapBackground.h"
#include "world/MapConfig.h"

namespace {

// ---- what stands there, in world units from the fire

struct Thing {
    const char* id;  // of assets/data/decorations.json
    Vec2 at;
};
// The fire is at 0, 0. A larger y is higher in the picture and further back: 9.8 is deep in the
// wood, -12.6 far below the fire.
constexpr Thing Things[] = {
    // the wood behind, on which the game's name stands
    {"great_oak", {-3.4f, 3.9f}},
    {"great_oak", {3.5f, 4.1f}},
    {"tall_pine", {-1.6f, 4.4f}},
    {"tall_pine", {1.5f, 4.6f}},
    {"great_oak", {0, 5.2f}},
    {"great_oak", {-4.6f, 5.6f}},
    {"great_oak", {4.8f, 5.9f}},
    {"tall_pine", {-2.7f, 5.9f}},
    {"tall_pine", {2.8f, 6.1f}},
    {"great_oak", {-1.3f, 7.2f}},
    {"great_oak", {1.6f, 7.4f}},
    {"great_oak", {-4, 7.9f}},
    {"great_oak", {4.1f, 8}},
    {"great_oak", {0, 9.3f}},
    {"great_oak", {-2.8f, 9.8f}},
    {"great_oak", {2.9f, 9.9f}},
    {"great_oak", {-5.6f, 9.7f}},
    {"great_oak", {5.7f, 9.8f}},
    {"tall_pine", {-5.9f, 4.2f}},
    {"tall_pine", {5.9f, 4.5f}},
    // the camp
    {"tent", {-3.1f, 2.3f}},
    {"hay", {4, 2.8f}},
    {"cart", {3.3f, 1.9f}},
    {"barrel", {2.2f, 2.5f}},
    {"crate", {2.8f, 2.8f}},
    {"log", {-1.2f, -0.85f}},
    {"stump", {1.5f, -0.7f}},
    {"bush", {-4.3f, 1}},
    {"berry_bush", {4.5f, 0.2f}},
    {"signpost", {3.5f, -1.2f}},
    {"flowers_white", {-3.2f, 0.3f}},
    {"flowers_red", {2.7f, -0.5f}},
    {"grass_tuft", {-2.2f, -1.4f}},
    {"tall_grass", {2.2f, 0.9f}},
    {"mushrooms", {-4, -1.7f}},
    {"pebbles", {0.9f, -1.5f}},
    {"grass_tuft", {0.4f, 2.5f}},
    {"flowers_blue", {-0.9f, 2.7f}},
    // beside and below the form
    {"bush", {-4.1f, -2.6f}},
    {"tall_pine", {4.3f, -4.2f}},
    {"great_oak", {-4.6f, -6.4f}},
    {"bush", {4.2f, -6.2f}},
    {"berry_bush", {-4, -8.3f}},
    {"great_oak", {4.7f, -9.6f}},
    {"flowers_white", {-2.6f, -9.4f}},
    {"tall_grass", {-0.7f, -9.7f}},
    {"flowers_red", {1.3f, -9.3f}},
    {"bush", {-3.6f, -11.2f}},
    {"stump", {2.6f, -10.9f}},
    {"flowers_blue", {0.6f, -11.4f}},
    {"great_oak", {-5.4f, -12.6f}},
};

void AddThing(Node& place, const Thing& thing) {
    // An id without a template is left out, and the camp does without it.
    const DecoratorTemplate* kind = DecoratorObjectManager::GetTemplate(thing.id);
    if (!kind) return;
    Scenery& scenery = place.AddChild(thing.id).Add<Scenery>();
    kind->ShowOn(scenery, "");
    scenery.Place(thing.at, kind->stands);
}

// ---- who is there

struct Traveller {
    const char* look;
    Vec2 at;
    bool looksRight;
    std::vector<std::pair<const char*, int>> gear;  // types, and how far each piece has evolved
};

void AddTraveller(Node& place, const Traveller& who) {
    Node& node = place.AddChild(who.look);
    node.SetPosition(who.at);
    // Figures look left unless mirrored, so looksRight can be passed on as it is.
    node.SetMirrored(who.looksRight);
    Figure& figure = node.Add<Figure>();
    figure.SetKind(FigureKinds::Person(who.look));
    figure.shadow = Sprites::Find("shadow/24");
    figure.order = YSorter::OrderAt(who.at.y, who.at.x);
    for (const auto& [type, evolved] : who.gear) FigureKinds::PutOn(figure, FigureKinds::EquipmentSet(type, evolved));
    figure.Play("idle", 0.8f + 0.1f * std::abs(who.at.x));  // they don't breathe in step
}

void AddHorse(Node& place, Vec2 at) {
    const MountDefinition* horse = MountRegistry::GetDefinition("horse", 0);
    if (!horse) return;
    Node& node = place.AddChild("horse");
    node.SetPosition(at);
    node.SetMirrored(true);
    Figure& figure = node.Add<Figure>();
    figure.SetKind(horse->figure);
    figure.shadow = Sprites::Find("shadow/48");
    figure.order = YSorter::OrderAt(at.y, at.x);
}

void AddTravellers(Node& place) {
    // Whoever stands left of the fire looks right and the other way round, so that they face it.
    AddTraveller(place,
                 {"fair_brown", {-1.2f, 0.15f}, true, {{"armor", 1}, {"boots", 1}, {"cloak", 2}, {"weapon", 1}}});
    AddTraveller(place, {"dark_bun", {1.15f, 0.2f}, false, {{"armor", 3}, {"boots", 2}}});
    AddTraveller(place, {"pale_gold", {-2.1f, 0.75f}, true, {{"armor", 2}, {"boots", 0}, {"helmet", 2}, {"cloak", 0}}});
    AddHorse(place, {-3.2f, -0.75f});
    AddTraveller(place, {"dark_silver", {2.05f, 0.8f}, false, {{"armor", 4}, {"boots", 3}, {"cloak", 3}}});
}

// ---- fire and light

class Campfire : public SpriteView {
public:
    void OnFrame() override {
        constexpr double PicturesPerSecond = 7;
        constexpr int Pictures = 4;
        // Seven pictures a second in a ring of four: at 1 s, 7 mod 4 gives picture 3, and at 2 s,
        // 14 mod 4 gives picture 2.
        const int picture = int(std::fmod(Clock::Time() * PicturesPerSecond, Pictures));
        sprite = &Sprites::Get("fx/campfire/" + std::to_string(picture));
    }
};

// Lies over the whole camp: dusk, which the fire keeps off in steps, embers that rise and fireflies that wander.
class EveningLight : public Drawable {
public:
    EveningLight() { sortingLayer = 1; }

    Rect Bounds() const override { return Rect::Around({}, {100, 100}); }

    void Draw(Painter& painter, const View& view) override {
        DrawDusk(painter, view.ToPixels({0, 0.3f}));
        DrawEmbers(painter, view);
        DrawFireflies(painter, view);
    }

private:
    // Row by row from the outside in. The steps are as coarse as the world's own shading.
    static void DrawDusk(Painter& painter, Vec2 fire) {
        // The reach is the inner edge of a ring, in pixels: a colour fills from the reach of the
        // step before, or from the screen's edge, in to its own. So the reaches must fall from
        // step to step and end with 0, whose colour fills the heart.
        struct Step {
            float reach;
            Colour colour;
        };
        constexpr Step Steps[] = {{186, Colour::Hex(0x24184a, 146)}, {146, Colour::Hex(0x2b1a4a, 118)},
                                  {108, Colour::Hex(0x3d1f42, 88)},  {72, Colour::Hex(0x7a3430, 64)},
                                  {38, Colour::Hex(0xe8702c, 58)},   {0, Colour::Hex(0xffa63c, 84)}};
        constexpr float RowHeight = 2, Flatness = 0.8f;
        const float time = float(Clock::Time()),
                    flicker = 1 + 0.02f * std::sin(time * 9) + 0.015f * std::sin(time * 23);
        const Vec2 size = painter.Size();
        fire = {std::round(fire.x), std::round(fire.y)};
        // The flicker adds at most 0.02 + 0.015 = 3.5 %, and 1.04 leaves room for it. 186 * 0.8 *
        // 1.04 = 154.8 is rounded up to 156, a multiple of RowHeight, so that the rows meet the
        // flat fills above and below without gap or overlap.
        const float tallest = std::ceil(Steps[0].reach * Flatness * 1.04f / RowHeight) * RowHeight;
        painter.Fill({0, 0, size.x, fire.y - tallest}, Steps[0].colour);
        painter.Fill({0, fire.y + tallest, size.x, size.y - fire.y - tallest}, Steps[0].colour);
        for (float y = -tallest; y < tallest; y += RowHeight) {
            float left = 0, right = size.x;
            for (const Step& step : Steps) {
                const float reach = step.reach * flicker, across = (y + RowHeight / 2) / Flatness;
                // Half the width of the ring's inner edge in this row, by Pythagoras. At y = 80,
                // across is 101.25, and without flicker the reaches 186, 146 and 108 give 156, 105
                // and 38. A reach of 72 falls short of the row, and max keeps the root from a
                // negative number.
                const float half = std::round(std::sqrt(std::max(0.0f, reach * reach - across * across)));
                const float innerLeft = half > 0 ? fire.x - half : right, innerRight = half > 0 ? fire.x + half : right;
                // The edges left and right move inwards so that each spot is painted once: the
                // colours are translucent and would add up where they overlap. With half at 0,
                // innerLeft equals right, so this one fill closes the row before the loop breaks
                // off.
                painter.Fill({left, fire.y + y, innerLeft - left, RowHeight}, step.colour);
                painter.Fill({innerRight, fire.y + y, right - innerRight, RowHeight}, step.colour);
                if (half <= 0) break;
                left = innerLeft;
                right = innerRight;
            }
        }
    }

    static void DrawEmbers(Painter& painter, const View& view) {
        constexpr int Count = 22;
        constexpr float Rise = 6;
        for (int i = 0; i < Count; ++i) {
            const float seconds = 5 + float(i % 5);
            // The age runs from 0 to 1 in 5 to 9 seconds, and i * 0.618 spreads the embers along
            // the way. Their alpha, 1 - age * age, is 0.75 halfway and 0 at the top, so that the
            // leap back to the fire is not seen.
            const float age = float(std::fmod(Clock::Time() / seconds + i * 0.618, 1.0));
            const float sway = std::sin(age * 9 + float(i) * 2.4f) * (0.15f + age * 0.9f);
            const Vec2 at = view.ToPixels({sway, 0.5f + age * Rise});
            const Colour colour = Lerp(Palette::LightGold, Palette::Danger, age * 1.4f).WithAlpha(1 - age * age);
            const float size = i % 3 == 0 ? 2 : 1;
            painter.Fill({std::floor(at.x), std::floor(at.y), size, size}, colour, Blend::Add);
        }
    }

    static void DrawFireflies(Painter& painter, const View& view) {
        constexpr int Count = 16;
        for (int i = 0; i < Count; ++i) {
            const float time = float(Clock::Time()) * 0.35f + float(i) * 7.3f;
            const Vec2 home{std::sin(float(i) * 12.9f) * 4.6f, std::sin(float(i) * 4.1f) * 7 - 1};
            const Vec2 at =
                view.ToPixels(home + Vec2{std::sin(time) + std::sin(time * 2.3f) * 0.4f, std::cos(time * 1.3f) * 0.7f});
            // Before clamping this runs from -0.4 to 1.2, so a firefly is dark for a third of each
            // cycle and stays at full glow for a moment.
            const float glow = Clamp01(std::sin(time * 5) * 0.8f + 0.4f);
            const Colour colour = Colour::Hex(0xd8f06a);
            const Vec2 corner{std::floor(at.x), std::floor(at.y)};
            painter.Fill({corner.x - 1, corner.y - 1, 3, 3}, colour.WithAlpha(glow * 0.35f), Blend::Add);
            painter.Fill({corner.x, corner.y, 1, 1}, colour.WithAlpha(glow), Blend::Add);
        }
    }
};

}  // namespace

void LoginBackdrop::OnCreate() {
    _camera = node.AddChild("Camera").Add<Camera>();
    const MapConfig& map = MapRegistry::GetDefault();
    node.AddChild("Ground").Add<MapBackground>().ApplyConfig(map.look, 0);
    for (const Thing& thing : Things) AddThing(node, thing);
    AddTravellers(node);
    node.AddChild("Fire").Add<Campfire>();
    node.AddChild("Light").Add<EveningLight>();
}

void LoginBackdrop::ShowFireAt(float y) {
    // 0 means that no place was given yet. The first one is taken at once, so that the view starts
    // there instead of gliding in.
    if (_fireY == 0) _shownY = y;
    _fireY = y;
}

void LoginBackdrop::OnFrame() {
    constexpr float Swiftness = 5;
    // The share of the remaining way depends on the time passed, about 8 % in 1/60 s, so the glide
    // is equally swift at any frame rate.
    _shownY += (_fireY - _shownY) * (1 - std::exp(-Swiftness * Clock::RealDelta()));
    constexpr float UnitsPerWorldUnit = UnitsPerPixel * PixelsPerUnit;
    // The fire lies at world height 0. To show it below the middle of the screen, the camera has
    // to rise by that same distance, turned from canvas units into world units.
    _camera->node.SetPosition({0, (_shownY - Canvas::ScreenSize().y / 2) / UnitsPerWorldUnit});
}
