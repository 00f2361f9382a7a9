// What is drawn where, in front of what: pictures of a small camera, read back.

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Figure.h"
#include "engine/Fonts.h"
#include "engine/Loop.h"

namespace {

constexpr int Side = 32;  // of the picture; one world unit

// The lowest byte is red and the highest is opacity, the order in which ReadPixels gives them
// back.
const std::map<char, uint32_t> Colours{{'.', 0},          {'r', 0xff0000ff}, {'g', 0xff00ff00},
                                       {'b', 0xffff0000}, {'w', 0xffffffff}, {'k', 0xff000000}};

// A sprite from letters, a word for each row.
const Sprite* Draws(const std::vector<std::string>& rows, Vec2 pivot = {}) {
    // The first row gives the width, so the rows must be equally long; at() throws for a letter
    // that has no colour.
    std::vector<uint32_t> pixels;
    for (auto& row : rows)
        for (const char letter : row) pixels.push_back(Colours.at(letter));
    return Sprites::AddCell("test", int(rows.front().size()), int(rows.size()), pixels.data(), pivot);
}

// Hands the painter to a function that a test can exchange between two pictures. The bounds are
// far larger than the one unit in view, so it is not left out as unseen.
struct Paints : Drawable {
    explicit Paints(std::function<void(Painter&)> p) : paint(std::move(p)) {}
    std::function<void(Painter&)> paint;
    void Draw(Painter& painter, const View&) override { paint(painter); }
    Rect Bounds() const override { return {-100, -100, 200, 200}; }
};

// Device and sprites serve the whole suite, loop and scene one test. Members are made in the order
// they are declared: loop has to stand before scene and camera, whose initializers need
// Loop::Root(). Look renders and reads back at once, so a test changes a view and asks again,
// without running a frame.
struct Drawing : testing::Test {
    static void SetUpTestSuite() {
        device = std::make_unique<Device>(Device::Options{.headless = true});
        Sprites::Load("assets/sprites");
    }
    static void TearDownTestSuite() {
        Sprites::Unload();
        device.reset();
    }

    Drawing() {
        Clock::HoldForTest();
        camera.RenderTo(Side, Side, true);
        camera.background = Colour::Hex(0x000000);
    }

    // The picture in letters; the world's origin is its middle, and anything of another colour is a question mark.
    std::vector<std::string> Look() {
        camera.RenderNow();
        const auto pixels = camera.ReadPixels();
        std::vector<std::string> rows(Side, std::string(Side, '?'));
        // Pixel 70 is row 2, column 6. Black goes in as a dot, so black paint cannot be told from
        // the background.
        for (size_t i = 0; i < pixels.size(); ++i)
            for (auto& [letter, colour] : Colours)
                if (colour == pixels[i]) rows[i / Side][i % Side] = letter == 'k' ? '.' : letter;
        return rows;
    }
    char Middle() { return Look()[Side / 2][Side / 2]; }

    SpriteView& Square(char colour, Node& parent) {
        const std::string row(4, colour);
        return parent.AddChild("Square").Add<SpriteView>(Draws({row, row, row, row}, {2, 2}));
    }
    SpriteView& Square(char colour) { return Square(colour, scene); }

    Paints& Paint(std::function<void(Painter&)> paint) { return scene.AddChild("Paint").Add<Paints>(std::move(paint)); }

    Loop loop;
    Node& scene = Loop::Root().AddChild("Scene");
    Camera& camera = scene.AddChild("Camera").Add<Camera>();
    static inline std::unique_ptr<Device> device;
};

TEST_F(Drawing, LayerThenOrderThenDepthThenAgeDecideWhatIsInFront) {
    SpriteView &red = Square('r'), &green = Square('g');
    EXPECT_EQ(Middle(), 'g') << "the younger one";
    // Smaller depth is nearer: red at 0 comes before green at 0.5.
    green.depth = 0.5f;
    EXPECT_EQ(Middle(), 'r') << "the nearer one";
    red.depth = -0.25f, green.depth = -0.5f;
    EXPECT_EQ(Middle(), 'g') << "the nearer one, below zero";
    red.order = -3, green.order = -4;
    EXPECT_EQ(Middle(), 'r') << "the higher order";
    green.sortingLayer = 1;
    EXPECT_EQ(Middle(), 'g') << "the higher layer";
    green.forcedOff = true;
    EXPECT_EQ(Middle(), 'r');
    // Not the same as sortingLayer: this one belongs to the node and decides whether a camera
    // shows it at all.
    red.node.layer = Layer::PlayerPreview;
    EXPECT_EQ(Middle(), '.') << "a layer that this camera does not show";
}

TEST_F(Drawing, LongListsAreSortedLikeShortOnes) {
    const Sprite* dot = Draws({"r"});
    std::vector<SpriteView*> all;
    for (int i = 0; i < 500; ++i) {
        auto& view = scene.AddChild("Dot").Add<SpriteView>(dot);
        // Orders -1 to 1 and depths -5 to 5 make 33 places for 500 dots, about 15 in each, so age
        // has to decide between many equals.
        view.order = i % 3 - 1;
        view.depth = float(i * 7 % 11) - 5;
        all.push_back(&view);
    }
    // In the order in which they were made, so that of two equals the later one is the younger.
    std::map<std::pair<int, float>, std::vector<SpriteView*>> places;
    // The map sorts upwards, hence the minus: within an order the nearest, with the smallest
    // depth, comes last, and the last of all is the front-most.
    for (SpriteView* view : all) places[{view->order, -view->depth}].push_back(view);
    all.clear();
    for (auto& [place, views] : places) all.insert(all.end(), views.begin(), views.end());
    all.back()->sprite = Draws({"g"});  // the front-most covers the others
    EXPECT_EQ(Middle(), 'g');
    all.back()->forcedOff = true;
    all[498]->sprite = Draws({"b"});
    EXPECT_EQ(Middle(), 'b');
}

TEST_F(Drawing, AGroupComparesAsOneThing) {
    Node& figure = scene.AddChild("Figure");
    auto& group = figure.Add<SortingGroup>();
    SpriteView& inside = Square('r', figure);
    SpriteView& outside = Square('g');
    // Counts among the members of the group; against green the group's own order is compared, not
    // this 100.
    inside.order = 100;
    EXPECT_EQ(Middle(), 'g') << "the order inside a group means nothing outside";
    group.order = 1;
    EXPECT_EQ(Middle(), 'r');
    SpriteView& effect = Square('b', figure);
    effect.order = 50;
    EXPECT_EQ(Middle(), 'r') << "behind its neighbour in the group";
    // 50 loses to 100 inside the group, but beside it the 50 meets the group's 1.
    effect.besideGroup = true;
    EXPECT_EQ(Middle(), 'b') << "compared with the group itself";
    effect.forcedOff = true;

    outside.order = 2;
    EXPECT_EQ(Middle(), 'g');
    inside.node.SetParent(scene);
    EXPECT_EQ(Middle(), 'r') << "it left the group";
    inside.node.SetParent(figure);
    EXPECT_EQ(Middle(), 'g');
    group.SetEnabled(false);
    EXPECT_EQ(Middle(), 'r') << "a group that is off groups nothing";
}

TEST_F(Drawing, FacingMirrorsRoundThePivotButNoTexts) {
    Node& figure = scene.AddChild("Figure");
    figure.Add<SpriteView>(Draws({"rgb"}, {1, 0}));
    Node& name = figure.AddChild("Name");
    name.SetUnturned(true);
    // A pivot 3 rows down lifts this one clear of the figure's row, so both can be read from one
    // picture.
    name.Add<SpriteView>(Draws({"rgb"}, {1, 3}));
    const auto line = [&](int y) { return Look()[size_t(Side / 2 + y)].substr(Side / 2 - 3, 6); };
    EXPECT_EQ(line(0), "..rgb.");
    figure.SetMirrored(true);
    EXPECT_EQ(line(0), ".bgr..") << "the pivot's left edge stays where it is";
    EXPECT_EQ(line(-3), "..rgb.");
}

TEST_F(Drawing, WhatStandsStillMovesAsOnePictureWithTheCamera) {
    scene.AddChild("A").Add<SpriteView>(Draws({"r"})).node.SetPosition({-0.107f, 0.011f});
    scene.AddChild("B").Add<SpriteView>(Draws({"g"})).node.SetPosition({0.158f, 0.011f});
    std::set<size_t> distances;
    for (int i = 0; i < 60; ++i) {
        // A tenth of a pixel per round: 0.0031 * 32 = 0.0992. A and B lie 0.265 * 32 = 8.48 pixels
        // apart, so rounding each against the camera alone would give 8 at one time and 9 at
        // another.
        camera.node.SetPosition({float(i) * 0.0031f, float(i) * 0.0017f});
        for (auto& row : Look())
            if (row.find('r') != row.npos) distances.insert(row.find('g') - row.find('r'));
    }
    EXPECT_EQ(distances.size(), 1u);
}

TEST_F(Drawing, NineSlicesKeepTheirCornersAndLeaveNoGap) {
    Sprite slice = *Draws({"rgggr", "gbbbg", "gbbbg", "gbbbg", "rgggr"});
    slice.border = {2, 1, 2, 1};
    int width = 0, height = 0;
    // Takes width and height by reference, so each Look in the loops draws the size of that round.
    Paint([&](Painter& painter) { painter.DrawNineSlice(slice, {3, 5, float(width), float(height)}); });
    for (width = 1; width <= 13; width += 3)
        for (height = 1; height <= 13; height += 2) {
            const auto picture = Look();
            for (int y = 0; y < Side; ++y)
                for (int x = 0; x < Side; ++x) {
                    const bool inside = x >= 3 && x < 3 + width && y >= 5 && y < 5 + height;
                    ASSERT_EQ(picture[size_t(y)][size_t(x)] != '.', inside) << width << "x" << height;
                }
            // Narrower than 2 + 2 or lower than 1 + 1, the corners do not fit whole; there only
            // the covered area is checked.
            if (width < 4 || height < 2) continue;
            const auto right = size_t(3 + width - 1), bottom = size_t(5 + height - 1);
            EXPECT_EQ(std::string({picture[5][3], picture[5][right], picture[bottom][3], picture[bottom][right]}),
                      "rrrr");
            EXPECT_EQ(picture[5][4], 'g');
        }
}

TEST_F(Drawing, NothingShowsOutsideTheClip) {
    const Sprite* big = Draws(std::vector<std::string>(20, "rgbrgbrgbrgbrgbrgbrg"));
    const std::map<std::string, std::function<void(Painter&)>> shapes{
        {"sprite", [&](Painter& p) { p.Draw(*big, {3, 3}); }},
        {"mirrored", [&](Painter& p) { p.Draw(*big, {23, 3}, White, true); }},
        {"turned", [&](Painter& p) { p.Draw(*big, Transform::Of({12, 2}, 40, {1, 1}), White); }},
        {"quarter turn", [&](Painter& p) { p.Draw(*big, Transform::Of({25, 3}, 90, {1, 1}), White); }},
        {"tiled", [&](Painter& p) { p.DrawTiled(*big, {1, 1, 30, 30}, {-7, 5}); }},
        {"line",
         [&](Painter& p) { p.Line(std::vector<Vec2>{{2, 2}, {29, 12}, {4, 28}}, true, 9, Colour::Hex(0xff0000)); }},
    };
    for (auto& [name, shape] : shapes) {
        Paints& whole = Paint(shape);
        // Unclipped first, as the measure: inside the clip each pixel must come out the same
        // afterwards.
        const auto full = Look();
        whole.paint = [&shape = shape](Painter& painter) {
            painter.PushClip({5, 6, 20, 12});
            // Clips narrow each other: x 5 to 25 cut by 11 to 51 leaves 11 to 25, while y stays 6
            // to 18.
            painter.PushClip({11, 0, 40, 40});
            shape(painter);
            painter.PopClip();
            painter.PopClip();
        };
        const auto cut = Look();
        int shown = 0, others = 0;
        for (size_t y = 0; y < Side; ++y)
            for (size_t x = 0; x < Side; ++x) {
                const bool inside = x >= 11 && x < 25 && y >= 6 && y < 18;
                ASSERT_TRUE(inside || cut[y][x] == '.') << name << " at " << x << ", " << y;
                others += inside && cut[y][x] != full[y][x];
                shown += cut[y][x] != '.';
            }
        // Of 14 * 12 = 168 pixels; a shape that missed the clip would prove nothing.
        EXPECT_GT(shown, 50) << name;
        EXPECT_EQ(others, 0) << name;
        Destroy(whole.node);
    }
}

TEST_F(Drawing, CellsNeverShareAPlace) {
    struct Taken {
        int page;
        Rect area;
    };
    std::vector<Taken> taken;
    const std::vector<uint32_t> pixels(90 * 90, 0xffffffff);
    for (int i = 0; i < 700; ++i) {
        // 37 and 53 share no factor with 90, so within 90 cells each side takes on all lengths
        // from 1 to 90, in a mixed order.
        const int width = 1 + i * 37 % 90, height = 1 + i * 53 % 90;
        const Sprite* cell = Sprites::AddCell("cell", width, height, pixels.data());
        ASSERT_TRUE(cell);
        const Rect area{float(cell->x), float(cell->y), float(width), float(height)};
        for (auto& other : taken) ASSERT_FALSE(other.page == cell->page && other.area.Overlaps(area));
        for (const Sprite* drawn : Sprites::AllBelow("ui/"))
            ASSERT_FALSE(drawn->page == cell->page &&
                         area.Overlaps({float(drawn->x), float(drawn->y), float(drawn->width), float(drawn->height)}));
        taken.push_back({cell->page, area});
    }
}

TEST_F(Drawing, LettersAreMadeAgainWhenStrangersHaveFilledThePages) {
    Fonts::Load(Assets::Fonts());
    const Face face = Face::Of(TextSize::Normal, false);
    // Both references are taken before the pages fill and used after, so a glyph has to stay where
    // it is while its picture is made again.
    const Glyph &seen = Fonts::Find(face, U'A'), &late = Fonts::Find(face, U'B');
    const auto shape = [&] {
        const Sprite* picture = seen.Fill();
        std::string bits;
        for (int i = 0; picture && i < picture->width * picture->height; ++i)
            bits += Sprites::IsOpaqueAt(*picture, i % picture->width, i / picture->width) ? '#' : '.';
        return bits;
    };
    const std::string before = shape();
    const std::vector<uint32_t> pixels(20 * 20, 0xffffffff);
    // From large down to single pixels, so that no gap is left for a letter.
    for (const int size : {20, 7, 4, 1})
        while (Sprites::AddCell("stranger", size, size, pixels.data())) continue;
    ASSERT_FALSE(late.Fill());
    Fonts::BeginFrame();
    // BeginFrame is the only call since the Fill that failed, so it is what makes room.
    EXPECT_TRUE(late.Fill());
    EXPECT_EQ(shape(), before);
    Fonts::Unload();
}

TEST_F(Drawing, OutlinesGoRoundIslandsAndHoles) {
    const auto corners = [](const std::vector<std::string>& rows) {
        std::vector<size_t> counts;
        // Only turns make a point, so a bar of 3 by 2 has 4. Pixels that touch at a tip stay two
        // loops, and a hole is a loop of its own.
        for (auto& loop : Sprites::Outline(*Draws(rows))) counts.push_back(loop.size());
        return counts;
    };
    using Counts = std::vector<size_t>;
    EXPECT_EQ(corners({"www", "www"}), Counts({4}));
    EXPECT_EQ(corners({"w..", "www"}), Counts({6}));
    EXPECT_EQ(corners({"w.", ".w"}), Counts({4, 4}));
    EXPECT_EQ(corners({"wwww", "w..w", "wwww"}), Counts({4, 4}));
    EXPECT_EQ(corners({"..", ".."}), Counts());
}

// ---- figures

struct Figures : Drawing {
    // figure is declared below but is already made here: member initializers run before the
    // constructor's body. Idle shows 2 pictures a second and attack 4, so attack's two last 0.5 s;
    // its false keeps it from starting over.
    Figures() {
        figure.SetKind({.set = "monster/slime",
                        .clips = {{"idle", {"idle_0", "idle_1"}, 2}, {"attack", {"attack_0", "attack_1"}, 4, false}}});
    }
    // A frame by hand, without drawing: the clock first, so that the frame sees the new time.
    void Pass(double seconds) {
        Clock::Turn(seconds);
        loop.BeginFrame();
        loop.RunFrame();
        loop.FreeMemory();
    }
    Figure& figure = scene.AddChild("Figure").Add<Figure>();
};

TEST_F(Figures, PlayTheirClips) {
    EXPECT_EQ(figure.Playing(), "idle");
    figure.Play("attack");
    figure.Play("dance");
    EXPECT_EQ(figure.Playing(), "attack") << "it has no such clip";
    EXPECT_FLOAT_EQ(figure.ClipLength("attack"), 0.5f);
    for (int i = 0; i < 3; ++i) Pass(0.1);
    figure.Play("attack", 2);
    EXPECT_NEAR(figure.PlayedSeconds(), 0.3f, 1e-4f) << "asked for again it goes on, only faster";
    EXPECT_FALSE(figure.IsOver());
    // 0.3 + 2 * 0.1 * 2 = 0.7, past the 0.5; at the old speed it would just have come to the end.
    Pass(0.1), Pass(0.1);
    EXPECT_TRUE(figure.IsOver());
    figure.Play("attack", 1, true);
    EXPECT_FALSE(figure.IsOver());
}

TEST_F(Figures, StandStillWhileNobodySeesThem) {
    auto& screen = scene.AddChild("Screen").Add<Camera>();
    auto draw = [&] {
        Camera::DrawAll(Device::BeginDrawing(screen.background));
        Device::EndDrawing();
    };
    draw(), Pass(0.1);
    EXPECT_GT(figure.PlayedSeconds(), 0);
    figure.node.SetPosition({100, 0});
    // What is seen is known from the last drawing, so each move needs a draw before the next Pass.
    draw();
    const float before = figure.PlayedSeconds();
    Pass(0.1);
    EXPECT_EQ(figure.PlayedSeconds(), before);
    figure.node.SetPosition({});
    draw(), Pass(0.1);
    EXPECT_GT(figure.PlayedSeconds(), before);
}

TEST_F(Figures, WearWhatTheirPartsAreTold) {
    FigureKind kind{.set = "figure/tan_black",
                    .parts = {"ClothBody", "Head", "helmet"},
                    .clips = {{"idle", {"idle_0"}}, {"attack", {"attack_1"}}}};
    kind.order["attack_1"] = {"Head", "ClothBody"};
    figure.SetKind(kind);
    const Rect bare = figure.VisibleBounds();
    figure.SetPart("helmet", "ItemTexture/helmet/helmet_3");
    // Bottom is the largest y, and it grows with a part on top: y points up in the world.
    EXPECT_GT(figure.VisibleBounds().Bottom(), bare.Bottom()) << "the crest stands above the head";
    EXPECT_EQ(figure.PartSet("helmet"), "ItemTexture/helmet/helmet_3");
    figure.ResetPart("helmet");
    EXPECT_EQ(figure.VisibleBounds(), bare);
    EXPECT_FALSE(figure.HasPart("tail"));
    // Nothing is expected after it: the test holds if a part that the kind lacks is passed over
    // without an error.
    figure.SetPart("tail", "figure/tan_black");
}

}  // namespace
