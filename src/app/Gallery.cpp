/*
 * Shows sample pages one at a time, with an arrow that leads on to the next. BuildGallery puts a
 * Gallery on a canvas, and its Open takes an entry of the Pages table: it destroys the last page,
 * makes a new screen box and lets the page's function fill it, either inside a window or on the
 * bare screen. The functions here build their widgets afresh on each visit. What must outlive such
 * a call is static: the toggle group and the member rows. AddMeadow gives pages a camera and
 * grass.
 */
#include "app/Gallery.h"

#include <vector>

#include "app/DrawingGallery.h"
#include "app/EffectGallery.h"
#include "app/PanelGallery.h"
#include "app/WornGallery.h"
#include "engine/Camera.h"
#include "engine/Widgets.h"
#include "shop/CurrencyCatalog.h"

namespace {

// ---- controls

void ShowControls(Box& page) {
    page.Heading(Literal("Buttons"));
    auto& buttons = page.Grid({.columns = 2});
    buttons.Button(Literal("Đồng ý"), {});
    buttons.Button(Literal("Nâng cấp"), {}, {.style = ButtonStyle::Green});
    buttons.Button(Literal("Tháo"), {}, {.style = ButtonStyle::Blue, .icon = "Icons/Inline/sword"});
    buttons.Button(Literal("Xóa tài khoản vĩnh viễn"), {}, {.style = ButtonStyle::Red});
    buttons.Button(Literal("Đang chờ"), {}).reacts = false;

    auto& row = page.Row({.gap = 40});
    // Both radio toggles are given a pointer to this group, which has to outlive the call, hence
    // static. A later visit to the page hands the same group to new toggles.
    static ToggleGroup group(false);
    row.Toggle(Literal("Âm thanh"), {}, {.on = true});
    row.Toggle(Literal("Nam"), {}, {.on = true, .group = &group, .frame = "ui/radio"});
    row.Toggle(Literal("Nữ"), {}, {.group = &group, .frame = "ui/radio"});

    page.Heading(Literal("Values"));
    auto& sound = page.Row();
    sound.Text(Literal("Nhạc"), {.width = 120});
    auto& value = sound.Text(Literal("7"), {.align = Align::Right, .width = 60});
    auto& slider = sound.Slider({.from = 0, .to = 10, .value = 7, .whole = true});
    // The value text is made before the slider so that this callback can refer to it; both stand
    // in the same row and go together with the page. The slider moves in whole steps, so the cast
    // to int drops nothing.
    slider.onChange = [&value](float now) { value.Set(std::to_string(int(now))); };
    // Made last but shown in the middle: the label has index 0, the slider moves to 1 and pushes
    // the number to 2.
    slider.node.SetSiblingIndex(1);
    page.Bar({.value = 0.72f, .label = Literal("900/1.250")});
    page.Bar({.fill = "ui/bar/blue", .value = 0.3f});

    page.Heading(Literal("Typing and choosing"));
    page.Input({.hint = Literal("Nhập mã quà tặng"), .limit = 32, .name = "code"});
    page.Input({.text = "bí mật", .masked = true, .name = "password"});
    page.Dropdown({Literal("Tiếng Việt"), Literal("English"), Literal("日本語")}, {}, {.name = "language"});
}

// ---- texts

void ShowTexts(Box& page) {
    page.Heading(Literal("Kích thước và kiểu chữ"));
    page.Text(Literal("24: Danh sách dày đặc, ắ ằ ẳ ẵ ặ"), {.size = TextSize::Small});
    page.Text(Literal("32: Rèn từ tia nắng đầu tiên trên đỉnh Núi Sương. ẤỄỘỮ 0123456789 …"));
    page.Text(Literal("32 đậm: Kiếm Rạng Đông"), {.bold = true});
    page.Text(Literal("40: Tiêu đề phụ ẤỄỘỮ"), {.size = TextSize::Heading});
    page.Text(Literal("40 đậm: Nâng cấp NMW ₫฿₱"), {.size = TextSize::Heading, .bold = true});
    page.Text(Literal("64: Lớn"), {.size = TextSize::Large});
    page.Divider();
    // Only the last piece goes through Literal. The pieces before it are handed over as they are,
    // because their tags are meant to take effect.
    page.Text(
        "Markup: <b>đậm</b>, <color=#b12d41>đỏ</color>, <size=125%>to</size>, <sprite name=\"gold\"> 1.250, "
        "<sprite name=\"heart\" tint=1> và <noparse><b>nguyên văn</b></noparse>; " +
            Literal("<b>người chơi</b>"),
        {.markup = true});
    // Two ways to treat a text that may not wrap: this one is cut at its end, while the next has a
    // minSize and may shrink down to Small to fit its width of 640.
    page.Text(Literal("Một dòng quá dài thì bị cắt ở cuối, vì không đủ chỗ cho tất cả"), {.lines = 1});
    page.Text(Literal("Hoặc nhỏ lại cho vừa trong khung này nhé"),
              {.minSize = TextSize::Small, .lines = 1, .width = 640});
    page.Text(Literal("Căn giữa"), {.align = Align::Centre});
    page.Text(Literal("Căn phải"), {.align = Align::Right});
    page.Text(Literal("Chữ thưa: mỗi chữ cái cách nhau xa hơn"), {.letterSpacing = 8});

    auto& dark = page.Column({.frame = "ui/hud"});
    dark.Text(Literal("Trên nền tối"));
    dark.Text(Literal("Khôi Nguyên"), {.colour = Palette::LightGold, .outline = Palette::Ink});
    dark.Text(Literal("Bóng mềm"), {.size = TextSize::Heading, .shadow = Palette::Paper.WithAlpha(0.35f)});
    dark.Text(Literal("128"), {.colour = Palette::LightGold,
                               .lowerColour = Palette::Gold,
                               .size = TextSize::Heading,
                               .bold = true,
                               .outline = Palette::Ink});
    dark.Text(Literal("漢字 Ελληνικά Русский ☃"));
}

// ---- prices

// As stores all over the world ask them.
void ShowPrices(Box& page) {
    // Amounts count in millionths of the currency, so 990'000 is 0.99 USD and 1'234'500'000 is
    // 1,234.5 EUR. 26'000 dong come to 26'000'000'000, far beyond 32 bits, so the type has to be
    // int64_t.
    constexpr int64_t Million = 1'000'000;
    const std::pair<const char*, int64_t> prices[] = {
        {"VND", 26'000 * Million}, {"USD", 990'000},         {"EUR", 1'234'500'000}, {"CHF", 1'234'500'000},
        {"JPY", 160 * Million},    {"KRW", 1'500 * Million}, {"INR", 89 * Million},  {"THB", 35 * Million},
        {"UAH", 41'990'000},       {"KHR", 4'000 * Million}};
    auto& grid = page.Grid({.columns = 2});
    for (const auto& [currency, millionths] : prices)
        grid.Button(Literal(CurrencyCatalog::Format(millionths, currency)), {},
                    {.style = ButtonStyle::Green, .width = Fill});
}

// ---- lists and layout

struct MemberRow {
    Ref<Text> name, level;
    Ref<Button> invite;
};

void ShowLists(Box& page) {
    auto& tabs = page.Tabs({"members", "sideways", "cells"});
    // Static, since the rows have to stay usable after this call. The next line clears what an
    // earlier visit left, whose widgets belonged to the page that Open destroyed.
    static Rows<MemberRow> rows;
    rows = {};
    auto& members = page.List({.height = 900});
    // Tells how a single row is built and which handles it yields; Show below fills them from the
    // data through its own function.
    rows.In(members, [](Box& list) {
        auto& row = list.Row({.frame = "ui/page"});
        row.Image("Icons/Inline/shield");
        return MemberRow{row.Text({.lines = 1, .width = Fill}), row.Text({.colour = Palette::Quiet}),
                         row.Button(Literal("Mời"), {}, {.style = ButtonStyle::Green, .width = 200})};
    });
    const std::vector<std::string> names{"Khôi Nguyên", "Mai An", "Nấm Cầu", "Một cái tên dài hơn cả chỗ dành cho nó"};
    std::vector<std::string> many;
    // Forty entries from four names, taken in turn: entry 5 gets names[5 % 4], the second name,
    // and is shown with level 6.
    for (int i = 0; i < 40; ++i) many.push_back(names[size_t(i) % names.size()]);
    rows.Show(many, [](MemberRow& row, const std::string& name, int index) {
        row.name->Set(Literal(name));
        row.level->Set("Cấp " + std::to_string(index + 1));
    });
    tabs.Shows(0, members);

    auto& sideways = page.List({.sideways = true, .height = 900});
    for (int i = 0; i < 12; ++i) sideways.Content().Button({}, {.frame = "ui/cell/rare", .width = 144, .height = 144});
    tabs.Shows(1, sideways);

    auto& grid = page.List({.columns = 0, .height = 900});
    for (int i = 0; i < 60; ++i) grid.Content().Button({}, {.frame = "ui/cell/epic", .width = 144, .height = 144});
    tabs.Shows(2, grid);
}

// ---- pictures

void ShowPictures(Box& page) {
    page.Heading(Literal("Whole steps, in their own shape"));
    auto& sizes = page.Row({.align = Align::Centre});
    for (const float size : {96.0f, 200.0f, 320.0f})
        sizes.Image("MountIcons/wolf/wolf_0", {.fits = true, .width = size, .height = size});

    page.Heading(Literal("Turned, stretched, faded, masked"));
    auto& changed = page.Row({.gap = 60, .align = Align::Centre});
    // The return type is spelled out because a lambda without it would deduce a Button by value,
    // and the settings below must reach the very button that stands in the row.
    auto show = [&changed]() -> Button& {
        return changed.Button([] {}, {.frame = "ui/cell/rare", .width = 144, .height = 144});
    };
    show().rotation = 15;
    show().scale = {1.2f, 0.8f};
    show().opacity = 0.4f;
    auto& mask = changed.Layers({.fill = Palette::Earth, .width = 144, .height = 144});
    mask.clips = true;
    mask.Image("ui/crest", {.at = At::Centre});

    page.Heading(Literal("Grids with other columns"));
    for (const int columns : {3, 5}) {
        auto& grid = page.Grid({.columns = columns, .gap = 12});
        for (int i = 0; i < 5; ++i)
            grid.Layers({.frame = "ui/page", .width = Fill}).Text(Literal(std::to_string(i + 1)));
    }
}

// ---- all of it together: a bag

struct Thing {
    // None of these may be null: AddCell reads the first character of icon and count to tell
    // whether there is anything to show, and rarity ends the name of the frame, as in
    // ui/cell/epic.
    const char *rarity, *icon, *count;
    bool isWorn = false;
};

void AddCell(Box& grid, const Thing& thing, bool isChosen) {
    auto& cell = grid.Button([] {}, {.frame = std::string("ui/cell/") + thing.rarity, .width = 144, .height = 144});
    if (*thing.icon) cell.Image(thing.icon);
    if (*thing.count)
        cell.Text(Literal(thing.count),
                  {.outline = Palette::Ink, .at = At::BottomRight, .margin = {.right = 4, .bottom = 0}});
    if (thing.isWorn) cell.Image("ui/check", {.at = At::TopLeft, .margin = {.left = -8, .top = -8}});
    if (isChosen) cell.Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
}

void AddStat(Box& box, int index, const char* icon, const char* name, const char* value, Colour colour) {
    auto& row = box.Row({.padding = Insets{12, 4, 20, 4}, .gap = 12});
    // Even rows get a light ground, so stats 0, 2 and 4 are striped, provided that the caller
    // numbers them in order.
    if (index % 2 == 0) row.SetFill(Palette::LightEarth.WithAlpha(0.45f));
    row.Image(std::string("Icons/Inline/") + icon, {.width = 36});
    row.Text(Literal(name), {.width = Fill});
    // Light colours get an Ink outline, judged by their green alone: 0xffd600 has 214 there and is
    // outlined, 0x2145b5 has 69 and is not.
    row.Text(Literal(value), {.colour = colour, .outline = colour.g > 200 ? Palette::Ink : Clear});
}

void ShowBag(Box& page) {
    page.Tabs({Literal("Tất cả"), Literal("Trang bị"), Literal("Vật liệu"), Literal("Thú cưỡi")});
    auto& grid = page.List({.columns = 6, .gap = 20}).Content();
    const std::vector<Thing> things{
        {"legend", "ItemIcons/Weapon/weapon_3", "", true}, {"epic", "ItemIcons/helmet/helmet_2", "", true},
        {"rare", "ItemIcons/armor/armor_1", "", true},     {"common", "ItemIcons/boots/boots_0", ""},
        {"common", "ItemIcons/potion/potion_0", "8"},      {"mystic", "ItemIcons/rune/rune_0", "240"}};
    // Five rows of six. The six things come round twice in cells 0 to 11, which fits the count of
    // 12 below, and the other 18 are empty. Only the first cell is marked as chosen.
    for (size_t i = 0; i < 30; ++i) AddCell(grid, i < 12 ? things[i % things.size()] : Thing{"empty", "", ""}, i == 0);
    auto& counts = page.Row();
    counts.Text(Literal("Ô đã dùng 12/60"), {.width = Fill});
    counts.Text(Literal("Trang 1/2"));

    auto& details = page.Column({.frame = "ui/page", .gap = 8});
    auto& head = details.Row();
    // The details describe things[0], the one chosen in the grid; here it goes without the mark.
    AddCell(head, things[0], false);
    auto& names = head.Column({.gap = 8});
    names.Row({.frame = "ui/toast", .padding = Sides(28, 4)})
        .Heading(Literal("Kiếm Rạng Đông"), {.colour = Palette::Gold});
    auto& kind = names.Row();
    kind.Text(Literal("Vũ khí · Bậc 3"), {.colour = Palette::Quiet, .width = Fill});
    kind.Text(Literal("Đang mặc"), {.colour = Palette::Good});
    details.Divider();
    auto& stats = details.Column({.gap = 0});
    AddStat(stats, 0, "Damage", "Sát thương", "+48", Colour::Hex(0x9921de));
    AddStat(stats, 1, "Critical", "Chí mạng", "+18%", Colour::Hex(0xffd600));
    AddStat(stats, 2, "AttackSpeed", "Tốc độ đánh", "+6%", Colour::Hex(0x2145b5));
    AddStat(stats, 3, "LifeSteal", "Hút máu", "+25%", Colour::Hex(0xe51f1f));
    AddStat(stats, 4, "Health", "Máu", "+120", White);
    details.Space(4);
    details.Text(Literal("Rèn từ tia nắng đầu tiên trên đỉnh Núi Sương."), {.colour = Palette::Quiet, .width = 480});
    details.Text("Giá bán   <sprite name=\"gold\"> <color=#8a4728>1.250</color>", {.markup = true});

    auto& buttons = page.Row();
    buttons.Button(Literal("Tháo"), {}, {.style = ButtonStyle::Blue});
    buttons.Button(Literal("Bán"), {});
    buttons.Button(Literal("Nâng cấp"), {}, {.style = ButtonStyle::Green});
}

// ---- over the world

// Names and bars stand over their figures and sort with them.
void AddMonster(Node& world, Vec2 at, const char* name, float health) {
    Node& monster = world.AddChild(name);
    monster.SetPosition(at);
    monster.Add<SpriteView>(&Sprites::Get("monster/slime/idle_0")).depth = at.y;
    Node& overhead = monster.AddChild("Overhead");
    overhead.SetLocalPosition({0, 1.1f});
    auto& canvas = overhead.Add<WorldCanvas>();
    // The same depth as the figure's, not that of the canvas's own height. It hangs 1.1 higher, so
    // a monster at 2 would otherwise have its name sorted as though it stood at 3.1.
    canvas.depth = at.y;
    canvas.Content().Text(Literal(name), {.outline = Palette::Ink});
    canvas.Content().Bar(
        {.fill = "ui/bar/small_red", .frame = "ui/bar/small_frame", .value = health, .width = 120, .height = 20});
}

void ShowHud(Box& screen) {
    Node& world = screen.node.AddChild("World");
    world.Add<Camera>();
    AddMonster(world, {-1, 2}, "Nhớt Xanh", 0.4f);
    AddMonster(world, {-0.2f, 1.4f}, "Nhớt Vua", 0.9f);

    auto& player =
        screen.Row({.frame = "ui/hud", .padding = All(12), .at = At::TopLeft, .width = 520, .margin = All(24)});
    player.Image("Icons/EquipmentSlots/helmet");
    auto& about = player.Column({.gap = 4});
    about.Text(Literal("Khôi Nguyên"));
    about.Bar({.value = 0.7f, .label = Literal("900/1.250")});

    auto& money = screen.Column({.gap = 12, .at = At::TopRight, .width = 240, .margin = All(24)});
    // std::pair turns the literals into const char*, so both entries have one type although their
    // lengths differ; a braced list to loop over needs that.
    for (const auto& [icon, amount] : {std::pair("gold", "12.450"), std::pair("green_diamond", "320")}) {
        auto& row = money.Row({.frame = "ui/hud", .padding = Sides(16, 4)});
        row.Image(std::string("Icons/Inline/") + icon);
        row.Text(Literal(amount), {.align = Align::Right, .width = Fill});
    }
    screen.PictureButton("ui/round", {}, {.at = At::Right, .margin = {.right = 16}});
    screen.PictureButton("ui/round_big", {}, {.at = At::BottomRight, .margin = {.right = 80, .bottom = 180}});
    screen.Joystick({.at = At::BottomLeft, .margin = {.left = 60, .bottom = 180}});
}

// One page at a time; the arrow leads to the next.
struct Page {
    // The name becomes that of the page's node. The title is read only where hasWindow is true, as
    // the window's own.
    const char *name, *title;
    void (*show)(Box&);
    bool hasWindow = true;
};
// The order here is the order of the arrow, and the first entry is what the gallery opens with.
// The five without a window get the whole screen.
constexpr Page Pages[] = {{"bag", "Túi đồ", ShowBag},
                          {"panels", "Panels", ShowPanels},
                          {"controls", "Controls", ShowControls},
                          {"texts", "Texts", ShowTexts},
                          {"prices", "Prices", ShowPrices},
                          {"lists", "Lists", ShowLists},
                          {"pictures", "Pictures", ShowPictures},
                          {"hud", "HUD", ShowHud, false},
                          {"drawing", "Drawing", ShowDrawing, false},
                          {"effects", "Effects", ShowEffects, false},
                          {"worn", "Worn", ShowWorn, false},
                          {"avatars", "Avatars", ShowAvatars, false}};

class Gallery : public Component {
public:
    void OnCreate() override { Open(0); }

private:
    void Open(size_t index) {
        if (_screen) Destroy(_screen->node);
        const Page& page = Pages[index];
        Box& screen = node.AddChild(page.name).Add<Box>(Box::Flow::Screen, BoxOptions{.align = Align::Centre});
        screen.SetAt(At::Everywhere);
        if (page.hasWindow) screen.SetFill(Colour::Hex(0x5a7a4a));
        page.show(page.hasWindow ? Window(screen, Literal(page.title)) : screen);
        // The index is copied into the action, which counts on from the page it belongs to: from
        // the last of twelve, (11 + 1) % 12 leads back to 0.
        auto next = [this, index] { Open((index + 1) % std::size(Pages)); };
        // The arrow goes on the screen and not into the window, so that pages of either kind have
        // it, and it is destroyed along with its page.
        screen.PictureButton("ui/arrow/right", next, {.at = At::BottomRight, .margin = All(16), .name = "next"});
        _screen = screen;
    }

    Ref<Box> _screen;
};

}  // namespace

// Returns the world node so that callers can put their own things on the grass, as ShowEffects
// does with its Stage.
Node& AddMeadow(Box& screen) {
    Node& world = screen.node.AddChild("World");
    world.Add<Camera>();
    auto& ground = world.AddChild("Ground").Add<SpriteView>(&Sprites::Get("ground/meadow/spring/0"));
    // One picture, repeated over an area of 24 by 24. The order of -10 puts it behind sprites of a
    // higher order.
    ground.mode = SpriteView::Mode::Tiled;
    ground.size = {24, 24};
    ground.order = -10;
    return world;
}

// Gallery sits on the canvas's own node, so the screens it adds as children belong to that canvas.
void BuildGallery(Node& root) { root.AddChild("Gallery").Add<Canvas>().node.Add<Gallery>(); }
