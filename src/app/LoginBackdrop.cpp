#include "app/LoginBackdrop.h"

#include "actors/FigureKinds.h"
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
    {"tent", {-2.7f, 1.9f}},
    {"lamp", {1.35f, 2.1f}},
    {"cart", {3, 1.5f}},
    {"barrel", {2, 2.3f}},
    {"crate", {2.7f, 2.5f}},
    {"log", {-1.2f, -0.85f}},
    {"stump", {1.5f, -0.7f}},
    {"bush", {-4.3f, 1}},
    {"berry_bush", {4.5f, 0.2f}},
    {"signpost", {3.5f, -1.2f}},
    {"flowers_white", {-3.2f, 0.3f}},
    {"flowers_red", {2.7f, -0.5f}},
    {"grass_tuft", {-2.2f, -1.4f}},
    {"tall_grass", {2.2f, 0.9f}},
    {"mushrooms", {-3.7f, -0.9f}},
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
    std::vector<std::pair<const char*, int>> gear;  // and how fine each piece is
};

void AddTraveller(Node& place, const Traveller& who) {
    Node& node = place.AddChild(who.look);
    node.SetPosition(who.at);
    node.SetMirrored(who.looksRight);
    Figure& figure = node.Add<Figure>();
    const FigureKind& kind = FigureKinds::Person(who.look);
    figure.SetKind(kind);
    figure.shadow = Sprites::Find("shadow/24");
    figure.order = YSorter::OrderAt(who.at.y, who.at.x, 10, 0);
    for (const auto& [type, fineness] : who.gear) {
        const std::string set = std::string("ItemTexture/") + type + "/" + type + "_" + std::to_string(fineness);
        for (const std::string& part : kind.parts)
            if (Sprites::Find(set + "/" + part + "/idle_0")) figure.SetPart(part, set);
    }
    figure.Play("idle", 0.8f + 0.1f * std::abs(who.at.x));  // they don't breathe in step
}

void AddTravellers(Node& place) {
    AddTraveller(place,
                 {"fair_brown", {-1.25f, 0.25f}, true, {{"armor", 1}, {"boots", 1}, {"cloak", 2}, {"weapon", 1}}});
    AddTraveller(place, {"dark_bun", {1.2f, 0.35f}, false, {{"armor", 3}, {"boots", 2}}});
    AddTraveller(place,
                 {"pale_gold", {-0.45f, 1.15f}, true, {{"armor", 2}, {"boots", 0}, {"helmet", 2}, {"cloak", 0}}});
    AddTraveller(place, {"dark_silver", {0.6f, 1.2f}, false, {{"armor", 0}, {"boots", 0}}});
}

// ---- fire and light

class Campfire : public SpriteView {
public:
    void OnFrame() override {
        constexpr double PicturesPerSecond = 7;
        constexpr int Pictures = 4;
        const int picture = int(std::fmod(Clock::Time() * PicturesPerSecond, Pictures));
        sprite = &Sprites::Get("fx/campfire/" + std::to_string(picture));
    }
};

// Lies over the whole camp: dusk, the lights in it, embers that rise and fireflies that wander.
class EveningLight : public Drawable {
public:
    EveningLight() { sortingLayer = 1; }

    Rect Bounds() const override { return Rect::Around({}, {100, 100}); }

    void Draw(Painter& painter, const View& view) override {
        constexpr Colour Dusk = Colour::Hex(0x2a1c4f, 112);
        painter.Fill({0, 0, painter.Size().x, painter.Size().y}, Dusk);
        const float flicker =
            1 + 0.04f * std::sin(float(Clock::Time()) * 9) + 0.03f * std::sin(float(Clock::Time()) * 23);
        DrawGlow(painter, view.ToPixels({0, 0.3f}), 132 * flicker, Colour::Hex(0xff8a3c));
        DrawGlow(painter, view.ToPixels({1.35f, 3.5f}), 46, Colour::Hex(0xffc860));
        DrawEmbers(painter, view);
        DrawFireflies(painter, view);
    }

private:
    // Steps of light instead of a smooth one, as the world's pixels have it.
    static void DrawGlow(Painter& painter, Vec2 middle, float radius, Colour colour) {
        constexpr int Steps = 4, RowHeight = 2;
        middle = {std::round(middle.x), std::round(middle.y)};
        for (int step = 1; step <= Steps; ++step) {
            const float reach = radius * float(step) / Steps;
            for (float y = -reach; y < reach; y += RowHeight) {
                const float half = std::round(std::sqrt(std::max(0.0f, reach * reach - y * y)));
                painter.Fill({middle.x - half, middle.y + std::round(y * 0.8f), half * 2, RowHeight},
                             colour.WithAlpha(0.1f), Blend::Add);
            }
        }
    }

    static void DrawEmbers(Painter& painter, const View& view) {
        constexpr int Count = 22;
        constexpr float Rise = 6;
        for (int i = 0; i < Count; ++i) {
            const float seconds = 5 + float(i % 5);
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
    if (_fireY == 0) _shownY = y;
    _fireY = y;
}

void LoginBackdrop::OnFrame() {
    constexpr float Swiftness = 5;
    _shownY += (_fireY - _shownY) * (1 - std::exp(-Swiftness * Clock::RealDelta()));
    constexpr float UnitsPerWorldUnit = UnitsPerPixel * PixelsPerUnit;
    _camera->node.SetPosition({0, (_shownY - Canvas::ScreenSize().y / 2) / UnitsPerWorldUnit});
}
