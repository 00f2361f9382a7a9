/*
 * Fills a screen with small examples of what the drawing code can do. ShowDrawing lays out a
 * meadow and asks the Exhibition for one named place after another, and a function of its own
 * builds each example there. The order of these calls alone decides where an example stands.
 * Positions inside an example are relative to its place, so examples can be moved without touching
 * their insides.
 */
#include "app/DrawingGallery.h"

#include <cmath>

#include "actors/FigureKinds.h"
#include "app/Gallery.h"
#include "engine/Camera.h"
#include "engine/Figure.h"
#include "engine/Widgets.h"

namespace {

constexpr const char* Slime = "monster/slime/idle_0";

// The examples stand in rows, each over its name.
class Exhibition {
public:
    explicit Exhibition(Node& world) : _world(world) {}

    // Fills rows of three from left to right, then goes down. The fifth example has _count 4, so
    // column 1 and row 1, and stands at {0, 2.7}.
    Node& Next(const char* name) {
        constexpr int Columns = 3;
        constexpr Vec2 First{-2.7f, 5.1f}, Step{2.7f, -2.4f};
        Node& place = _world.AddChild(name);
        place.SetPosition(First + Step * Vec2{float(_count % Columns), float(_count / Columns)});
        ++_count;
        Node& below = place.AddChild("Name");
        below.SetLocalPosition({0, -0.55f});
        below.Add<WorldCanvas>().Content().Text(Literal(name), {.outline = Palette::Ink});
        return place;
    }

private:
    Node& _world;
    int _count = 0;
};

SpriteView& AddSprite(Node& place, Vec2 at, const char* sprite) {
    Node& node = place.AddChild(sprite);
    node.SetLocalPosition(at);
    return node.Add<SpriteView>(&Sprites::Get(sprite));
}

void ShowTints(Node& place) {
    AddSprite(place, {-0.6f, 0}, Slime).mirrored = true;
    AddSprite(place, {0.6f, 0}, Slime).tint = Palette::Gold;
}

void ShowLight(Node& place) {
    AddSprite(place, {}, Slime);
    // The same slime once more in the same spot; added to the first, it brightens it by the tint.
    auto& light = AddSprite(place, {}, Slime);
    light.blend = Blend::Add;
    light.tint = Palette::Earth;
}

// Its shadow is the tree once more, turned first and flattened then.
void ShowShadow(Node& place) {
    // Two nodes for two steps: the child carries the turn, and this parent squashes the result to
    // 0.4 of its height.
    Node& flat = place.AddChild("Flat");
    flat.SetScale({1, 0.4f});
    auto& shadow = AddSprite(flat, {}, "decor/signpost");
    shadow.node.SetRotation(-60);
    shadow.tint = Palette::Ink.WithAlpha(0.3f);
    AddSprite(place, {}, "decor/signpost");
}

void ShowNineSlice(Node& place) {
    auto& frame = AddSprite(place, {0, 0.45f}, "ui/page");
    frame.mode = SpriteView::Mode::NineSlice;
    frame.size = {1.8f, 0.9f};
}

void ShowOutline(Node& place) {
    const Sprite& sprite = Sprites::Get(Slime);
    AddSprite(place, {}, Slime);
    for (const auto& loop : Sprites::Outline(sprite)) {
        auto& line = place.AddChild("Outline").Add<LineView>();
        // From the picture's pixels, where y runs down, to units around the pivot, where y runs
        // up. A corner 12 pixels above the pivot has a difference of -12 and ends up 12 /
        // PixelsPerUnit above the node.
        for (const Vec2 corner : loop) line.points.push_back((corner - sprite.pivot) * Vec2{1, -1} / PixelsPerUnit);
        line.closed = true;
        line.width = 2 / PixelsPerUnit;
        line.colour = Palette::LightGold;
    }
}

// Rings that a program painted.
class Ripples : public Component {
public:
    void OnCreate() override {
        constexpr int Side = 40;
        constexpr Colour tones[] = {Palette::DarkBlue, Colour::Hex(0x2f7bb2), Colour::Hex(0x53b4cf),
                                    Colour::Hex(0xa9e6de)};
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) {
                // The half pixel measures from the middle of each pixel, which keeps the rings
                // centred: x runs from -19.5 to 19.5.
                const float distance = std::hypot(float(x) - Side / 2 + 0.5f, float(y) - Side / 2 + 0.5f);
                // Each ring is 3 pixels wide and the four tones repeat: at distance 13 the ring is
                // number 4, which takes the first tone again.
                const Colour tone = tones[size_t(distance / 3) % std::size(tones)];
                // Pixels outside the circle are not written. Those inside are packed with red in
                // the lowest byte and full alpha in the highest.
                if (distance < Side / 2)
                    _picture.Pixels()[size_t(y * Side + x)] =
                        uint32_t(tone.r) | uint32_t(tone.g) << 8 | uint32_t(tone.b) << 16 | 0xff000000u;
            }
        _picture.Upload();
        node.Add<SpriteView>(&_picture.AsSprite());
    }

private:
    // A member, because the SpriteView is given a pointer to its sprite and the picture has to
    // outlive OnCreate. Its size must match Side, by which the pixels are indexed.
    PaintedPicture _picture{40, 40};
};

// Compared as one thing, the left slime is wholly behind the right one, whatever the orders inside are.
void ShowGroups(Node& place) {
    for (const float side : {-1.0f, 1.0f}) {
        Node& group = place.AddChild("Group");
        group.Add<SortingGroup>().depth = -side;
        // Without the groups the left slime's 100 would beat the right one's 0. The marker's 101
        // puts it over the slime of its own group.
        AddSprite(group, {side * 0.3f, 0}, Slime).order = side < 0 ? 100 : 0;
        AddSprite(group, {side * 0.3f, 0.25f}, "ui/select").order = 101;
    }
}

void ShowFigures(Exhibition& exhibition) {
    for (const char* clip : {"move", "attack", "death"}) {
        auto& figure = exhibition.Next(clip).AddChild("Figure").Add<Figure>();
        figure.SetKind(FigureKinds::Person("fair_red"));
        for (const char* type : {"armor", "boots", "cloak", "helmet", "weapon"})
            FigureKinds::PutOn(figure, FigureKinds::EquipmentSet(type, 2));
        figure.shadow = &Sprites::Get("shadow/24");
        figure.Play(clip, 0.5f);
        figure.Skip(0.4f);
    }
}

// Another camera's picture, twice as large and with its own background, of what only that camera sees.
void ShowCamera(Node& place) {
    const Layer unseen = Layer::PlayerPreview;
    AddSprite(place, {}, Slime).node.layer = unseen;
    auto& camera = place.AddChild("Camera").Add<Camera>();
    camera.node.SetLocalPosition({0, 0.5f});
    camera.zoom = 2;
    // One bit for each layer; only this one is set, so the meadow stays out of the picture.
    camera.layers = 1u << unsigned(unseen);
    camera.background = Palette::DarkBlue;
    camera.RenderTo(72, 60);
    // Keeps its own layer: on the unseen one it would be missing from the meadow and stand before
    // the very camera whose picture it shows.
    Node& screen = place.AddChild("Screen");
    screen.SetLocalPosition({0, 0.75f});
    screen.Add<SpriteView>(camera.Target());
}

}  // namespace

void ShowDrawing(Box& screen) {
    // It only hands out places and may go when this function ends; the nodes belong to the meadow.
    Exhibition exhibition(AddMeadow(screen));
    ShowTints(exhibition.Next("mirror, tint"));
    ShowLight(exhibition.Next("light"));
    ShowShadow(exhibition.Next("shadow"));
    ShowNineSlice(exhibition.Next("nine-slice"));
    ShowOutline(exhibition.Next("outline"));
    exhibition.Next("painted").AddChild("Painted").Add<Ripples>().node.SetLocalPosition({0, 0.6f});
    ShowGroups(exhibition.Next("groups"));
    ShowCamera(exhibition.Next("camera"));
    // Gets the exhibition and not a place, because it takes three: the ninth, at the end of the
    // third row, and two in the fourth.
    ShowFigures(exhibition);
}
