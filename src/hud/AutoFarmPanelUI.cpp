/*
 * Collects the player's choices of tiles, radius, sales and prey in `_draft` and hands them to
 * AutoFarmSession. Opening copies the session's config into the draft, and from then on the
 * toggles and the slider write into it through their callbacks. `_taken` remembers the draft as it
 * was copied, so a change of state from the session can tell whether it may replace the draft. The
 * catalogue supplies the options and the radius limits, and when it changes, the widgets are
 * rebuilt round the same draft. Time, centre and the missing-tile line are polled each frame.
 */
#include "hud/AutoFarmPanelUI.h"

#include <algorithm>

#include "actors/AutoFarmSession.h"
#include "actors/GamePlayerManager.h"
#include "engine/Widgets.h"
#include "monsters/MonsterSpawnManager.h"
#include "session/NetworkSender.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "world/FarmTile.h"

// ---- lists of choices

static bool Contains(const std::vector<std::string>& keys, const std::string& key) {
    return std::ranges::find(keys, key) != keys.end();
}

// Erasing first keeps a key in the list at most once, even if it is switched on twice. SameSet
// counts on that.
static void Choose(std::vector<std::string>& keys, const std::string& key, bool on) {
    std::erase(keys, key);
    if (on) keys.push_back(key);
}

// The order does not matter.
static bool SameSet(const std::vector<std::string>& a, const std::vector<std::string>& b) {
    // Equal sizes and one-way containment are enough only without duplicates: {x, x} would pass as
    // the same as {x, y}.
    return a.size() == b.size() && std::ranges::all_of(a, [&](auto& key) { return Contains(b, key); });
}

static bool SameConfig(const AutoFarmConfigData& a, const AutoFarmConfigData& b) {
    return a.radius == b.radius && SameSet(a.tiles, b.tiles) && SameSet(a.sell, b.sell) && SameSet(a.kill, b.kill);
}

// As the server orders them, or as they usually are.
static std::string TileTypeAt(size_t index) {
    // The index must stay below 3, the size of the fallback array and of `_tileToggles`. Each
    // index falls back by itself: a catalogue with two tiles still yields "farmtile_iron" for
    // index 2.
    const AutoFarmCatalogMessage* catalog = AutoFarmSession::Catalog();
    if (catalog && index < catalog->tiles.size()) return catalog->tiles[index];
    return std::array{"farmtile", "farmtile_wood", "farmtile_iron"}[index];
}

// ---- how it looks

void AutoFarmPanelUI::OnBuild() {
    auto& box = Window(*this, "ui.auto.title", {.width = 1000, .name = "autoFarmPanel"});
    auto& time = box.Row({.frame = "ui/hud", .padding = Sides(32, 16)});
    time.Image("Icons/Inline/clock");
    time.Text("ui.auto.time_remaining", {.width = Fill});
    _timeText = time.Text({.size = TextSize::Heading, .bold = true, .name = "timeLeft"});

    box.Heading("ui.auto.select_tile");
    _tiles = box.Row({.gap = 20});
    AddTiles();
    auto& area = box.Row({.gap = 20});
    _centerLabel = area.Text({.colour = Palette::Quiet, .lines = 1, .width = 300, .name = "center"});
    _radiusSlider = area.Slider({.from = 10,
                                 .to = 100,
                                 .whole = true,
                                 .onChange = [this](float value) { OnRadiusChanged(value); },
                                 .width = Fill,
                                 .name = "radius"});
    _radiusLabel = area.Text({.align = Align::Right, .width = 100, .name = "radiusLabel"});

    auto& lists = box.Row({.gap = 20, .valign = VAlign::Top});
    _sellViews = AddOptions(lists, "ui.auto.auto_sell", "sell");
    _killViews = AddOptions(lists, "ui.auto.auto_kill", "kill");
    _missing = box.Text("msg.auto.no_tile_selected", {.colour = Palette::Error,
                                                      .minSize = TextSize::Small,
                                                      .align = Align::Centre,
                                                      .lines = 1,
                                                      .width = Fill,
                                                      .name = "missing"});
    _startButton = box.Button("ui.auto.start", [this] { OnStartClicked(); },
                              {.style = ButtonStyle::Green, .width = 480, .name = "startAutoFarm"});
}

void AutoFarmPanelUI::AddTiles() {
    // The fresh toggles know nothing of the draft, so ApplyToUI has to follow whenever the cards
    // are replaced.
    _tiles->RemoveAll();
    for (size_t i = 0; i < _tileToggles.size(); ++i) AddTile(i);
}

void AutoFarmPanelUI::AddTile(size_t index) {
    auto& whole = _tiles->Button({}, {.frame = "ui/page", .padding = All(28), .commits = true, .width = Fill});
    auto& card = whole.Column({.gap = 0, .align = Align::Centre});
    const std::string type = TileTypeAt(index);
    // A type without a matching row gets a card with no picture. A matching row needs at least one
    // look, since front() requires it.
    for (const FarmTileConfig& tile : Registry<FarmTileConfig>::Rows())
        if (tile.tileKey == type) card.Image("tile/" + tile.looks.front() + "/0", {.fits = true, .height = 296});
    const auto choose = [this, index](bool on) { Choose(_draft.tiles, TileTypeAt(index), on); };
    auto& toggle = card.Toggle("ui.auto." + type, choose, {.name = type});
    // A click anywhere on the card flips its toggle. It uses Set rather than SetSilently, as this
    // is the player's choice and has to reach the draft.
    whole.onClick = [&toggle] { toggle.Set(!toggle.IsOn()); };
    _tileToggles[index] = toggle;
}

Rows<AutoFarmPanelUI::AutoFarmOptionView> AutoFarmPanelUI::AddOptions(Box& row, Label title, std::string name) {
    auto& column = row.Column({.width = Fill});
    column.Heading(std::move(title));
    Rows<AutoFarmOptionView> views;
    // The rows are made blank here. Their icon, text, name and callback come from RebuildLists,
    // once it is known which option a row stands for.
    views.In(column.List({.frame = "ui/page", .gap = 0, .height = 588, .name = std::move(name)}), [](Box& list) {
        auto& toggle = list.Toggle({}, {}, {.width = Fill});
        auto& icon = toggle.Image({}, {.width = 96, .height = 96});
        return AutoFarmOptionView{toggle, icon, toggle.Text({.minSize = TextSize::Small, .lines = 2, .width = Fill})};
    });
    return views;
}

// ---- the draft

void AutoFarmPanelUI::OnEnable() {
    Listen(AutoFarmSession::OnStateChanged, &AutoFarmPanelUI::HandleStateChanged);
    Listen(AutoFarmSession::OnCatalogChanged, [this] {
        // The cards come first, then ApplyToUI puts the draft's choices on them. TakeConfig is not
        // used here, so that a draft the player has already changed survives a new catalogue.
        AddTiles();
        RebuildLists();
        ApplyToUI();
    });
    Listen(L10n::OnLanguageChanged, [this] {
        // Forgetting the centre makes ShowCentre write its label again in the new language,
        // although the player may not have moved.
        _shownCentre.reset();
        RebuildLists();
    });
    TakeConfig();
    if (AutoFarmSession::SecondsLeft() == 0) NetworkSender::SendRequestReplay();  // another day may have begun
}

void AutoFarmPanelUI::TakeConfig() {
    _draft = AutoFarmSession::Config();
    RebuildLists();
    ApplyToUI();
    // This comes last because ApplyToUI writes the slider's value back into the draft. Copied
    // earlier, a radius altered by the slider would pass for a change by the player, and
    // HandleStateChanged would no longer take over the server's config.
    _taken = _draft;
}

// What the server says takes the place of a draft that nobody has touched.
void AutoFarmPanelUI::HandleStateChanged() {
    // The order of keys is ignored, so a tile switched off and on again still counts as untouched.
    if (SameConfig(_draft, _taken)) TakeConfig();
}

// Before the server has told the player's own settings there is nothing to change, and nothing may overwrite them.
void AutoFarmPanelUI::OnDisable() {
    // The draft is compared with what the session holds now, not with `_taken`, so nothing is
    // saved when both already agree.
    if (AutoFarmSession::IsConfigKnown() && !SameConfig(_draft, AutoFarmSession::Config()))
        AutoFarmSession::SaveConfig(_draft);
}

void AutoFarmPanelUI::OnStartClicked() {
    // Without a tile nothing is requested and the panel stays open, so that one can still be
    // chosen.
    if (_draft.tiles.empty()) return Notify(L10n::Get("msg.auto.no_tile_selected"));
    AutoFarmSession::RequestStart(_draft);
    Close();
}

void AutoFarmPanelUI::OnRadiusChanged(float value) {
    _draft.radius = Rounded(value);
    _radiusLabel->Set(Literal(Filled("{0}m", _draft.radius)));
}

// ---- what is shown

static std::string SellName(const AutoFarmSellOption& option) {
    // Tiers count from 0 but are shown from 1, and a negative one means that no tier is named: -1
    // gives the bare name, 0 adds "1", 2 adds "3".
    const std::string name = Names::Item(option.type);
    return option.evolved < 0 ? name : Filled("{0} {1}", name, option.evolved + 1);
}

void AutoFarmPanelUI::RebuildLists() {
    const AutoFarmCatalogMessage* catalog = AutoFarmSession::Catalog();
    if (!catalog) return;
    std::vector<AutoFarmSellOption> sell = catalog->sell;
    std::vector<AutoFarmKillOption> monsters = catalog->monsters;
    // Options without a key are dropped from the copies, because the key is what the draft stores
    // and what names the row's toggle.
    std::erase_if(sell, [](auto& option) { return option.key.empty(); });
    std::erase_if(monsters, [](auto& option) { return option.id.empty(); });

    // `chosen` is one of the draft's own lists, and the callback keeps a reference to it. That
    // holds when TakeConfig assigns a new draft, since the list object stays the same and only its
    // contents change.
    const auto bind = [](AutoFarmOptionView& view, const Sprite* icon, const std::string& text, Keys& chosen,
                         const std::string& key) {
        view.icon->Set(icon);
        view.label->Set(Literal(text));
        view.toggle->node.name = key;
        // The toggle only mirrors the draft here. It is set silently and before the new callback
        // is in place, so that no handler takes this for a choice.
        view.toggle->SetSilently(Contains(chosen, key));
        view.toggle->onChange = [&chosen, key](bool on) { Choose(chosen, key, on); };
    };
    _sellViews.Show(sell, [&](AutoFarmOptionView& view, const AutoFarmSellOption& option) {
        const Sprite* icon = IconLoader::LoadItemIconByType(option.type, std::max(option.evolved, 0));
        bind(view, icon, SellName(option), _draft.sell, option.key);
    });
    _killViews.Show(monsters, [&](AutoFarmOptionView& view, const AutoFarmKillOption& option) {
        const Sprite* icon = MonsterSpawnManager::GetMonsterSprite(option.id);
        bind(view, icon, Names::Monster(option.id, option.name), _draft.kill, option.id);
    });
}

void AutoFarmPanelUI::ApplyToUI() {
    for (size_t i = 0; i < _tileToggles.size(); ++i)
        _tileToggles[i]->SetSilently(Contains(_draft.tiles, TileTypeAt(i)));
    const AutoFarmCatalogMessage* catalog = AutoFarmSession::Catalog();
    // Limits that are equal, such as 0 and 0, leave the slider's present range alone, which is 10
    // to 100 at first.
    if (catalog && catalog->minRadius < catalog->maxRadius)  // else it hasn't said
        _radiusSlider->SetRange(float(catalog->minRadius), float(catalog->maxRadius));
    _radiusSlider->SetSilently(float(_draft.radius));
    // The silent change calls nobody, so the label is brought up to date by hand. Reading the
    // value back from the slider keeps the draft at what the slider shows.
    OnRadiusChanged(_radiusSlider->Value());
}

void AutoFarmPanelUI::OnFrame() {
    ShowTime();
    ShowCentre();
    _missing->opacity = _draft.tiles.empty() ? 1 : 0;  // its place stays, so that nothing moves
}

void AutoFarmPanelUI::ShowTime() {
    constexpr int SECONDS_GREEN = 10800, SECONDS_AMBER = 3600;
    const int seconds = Saturated<int>(AutoFarmSession::SecondsLeft());
    // Stores the new value and compares it with the old in one step, so the rest runs only when
    // the number changes. The initial -1 lets even 0 seconds be shown the first time.
    if (seconds == std::exchange(_shownSeconds, seconds)) return;
    _timeText->Set(Literal(AutoFarmSession::FormatTime(float(seconds))));
    // Each limit belongs to the lower colour: 10801 is still good, 10800 is gold, 3600 is danger
    // and 0 is stone.
    _timeText->SetColour(seconds == 0              ? Palette::Stone
                         : seconds > SECONDS_GREEN ? Palette::GoodOnDark
                         : seconds > SECONDS_AMBER ? Palette::Gold
                                                   : Palette::Danger);
    _startButton->reacts = seconds > 0;
}

// It farms round the place where it is started.
void AutoFarmPanelUI::ShowCentre() {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    const Vec2 position = player ? player->Position() : Vec2();
    // Rounding before the comparison means the label changes only with a whole coordinate: going
    // from 12.1 to 12.4 does nothing, while 12.6 turns 12 into 13. Without a player the origin is
    // shown.
    const Vec2 centre{std::nearbyint(position.x), std::nearbyint(position.y)};
    if (_shownCentre && *_shownCentre == centre) return;
    _shownCentre = centre;
    _centerLabel->Set(Literal(L10n::Format("ui.auto.center_coords", int(centre.x), int(centre.y))));
}
