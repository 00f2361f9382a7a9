/*
 * Builds the corner with face, name, health, connection, place and time, and keeps it up to date
 * in three ways. Name, face, health and position are looked up in every frame. Ping and words from
 * OnUIEvent come as events. Frame rate and server time are written by two endless coroutines that
 * wait between their rounds.
 */
#include "hud/PlayerPanel.h"

#include <array>
#include <cmath>

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/AvatarView.h"
#include "session/GameManager.h"
#include "session/KeepAlive.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "session/ServerConfig.h"
#include "ui/Durations.h"
#include "ui/PanelDirectory.h"

// A figure's head and shoulders, in the pixels of the world.
class Portrait : public Element {
public:
    // Looked at in every frame: skin, hair and helmet change at different times.
    void Show(const Figure& figure) {
        for (auto& [name, set, sprite] : _parts) {
            const std::string& worn = figure.PartSet(name);
            // The sprite is searched for only when the set has changed, as this runs in every
            // frame.
            if (worn == set) continue;
            set = worn;
            // For a set "a7" the part Hair is looked up as "a7/Hair/idle_0". A set without this
            // part gives null, and Draw passes over it.
            sprite = Sprites::FindIfAny(set + "/" + name + "/idle_0");
        }
    }

protected:
    void Draw(Painter& painter, const Rect& pixels) override {
        // The feet are put as far below the centre as the head is above them, so the head lands in
        // the middle and the clip cuts off the rest.
        const Vec2 feet{std::floor(pixels.Centre().x), std::floor(pixels.Centre().y) + AvatarView::HeadAboveFeet};
        painter.PushClip(pixels);
        for (const Part& part : _parts)
            if (part.sprite) painter.Draw(*part.sprite, feet, White, true);
        painter.PopClip();
    }

private:
    struct Part {
        std::string name, set;
        const Sprite* sprite = nullptr;
    };
    std::array<Part, 5> _parts{{{"cloak"}, {"ClothBody"}, {"Head"}, {"Hair"}, {"helmet"}}};  // back to front
};

void PlayerPanel::OnCreate() {
    // The node must already carry a Box; it is used without a test.
    Box& corner = *node.Get<Box>();
    corner.SetGap(8);
    AddPlayer(corner);
    AddPlace(corner);
}

void PlayerPanel::AddPlayer(Box& corner) {
    auto& row = corner.Row({.gap = 0});
    auto& face = row.Button([] { PanelDirectory::Open("character"); },
                            {.frame = "ui/avatar", .padding = All(12), .width = 136, .height = 136, .name = "avatar"});
    _playerAvt = face.Add<Portrait>({.at = At::Everywhere, .margin = All(12)});

    // With no gap in the row, the margin of -4 pushes this box 4 under or over the edge of the
    // face, so the two frames join.
    auto& about = row.Column({.frame = "ui/hud", .padding = Insets{16, 4, 16, 8}, .gap = 0, .margin = {.left = -4}});
    about.solid = true;
    _nameText = about.Text({.lines = 1, .name = "playerName"});
    _healthBar = about.Bar({.height = 44, .name = "health"});
    auto& connection = about.Row({.margin = {.top = 4}});
    _pingText = connection.Text({.width = Fill, .name = "ping"});
    _fpsText = connection.Text({.name = "fps"});
}

void PlayerPanel::AddPlace(Box& corner) {
    auto& row = corner.Row({.gap = 0});
    row.Button([] { PanelDirectory::Open("map"); }, {.frame = "ui/avatar", .width = 136, .height = 104, .name = "map"})
        .Image("Icons/Menu/map");
    const ButtonOptions look{.frame = "ui/hud",
                             .padding = Sides(16, 6),
                             .width = 400,
                             .height = 104,
                             .margin = {.left = -4},
                             .name = "place"};
    auto& about = row.Button([] { PanelDirectory::Open("schedule"); }, look);
    auto& lines = about.Column({.gap = 4});
    auto& first = lines.Row();
    _serverPlayerPosition = first.Text({.lines = 1, .width = Fill, .name = "position"});
    first.Image("Icons/Inline/clock", {.width = 36});
    auto& second = lines.Row();
    _tenantText = second.Text({.colour = Palette::Stone, .lines = 1, .width = Fill, .name = "tenant"});
    _timeText = second.Text({.lines = 1, .width = Fit, .name = "serverTime"});
}

void PlayerPanel::OnEnable() {
    Listen(KeepAlive::OnPing, &PlayerPanel::ShowPing);
    Listen(OnUIEvent, &PlayerPanel::HandleRefreshUI);
    // Which avatar the player has chosen, a replay doesn't tell.
    Listen(LostAnswers::OnGivenUp, NetworkSender::SendLoadPlayerAvatar);
    Run(ShowFrameRate());
    Run(ShowServer());
}

// Money and the like have places of their own on the screen.
void PlayerPanel::HandleRefreshUI(const MsgUIEvent& message) {
    // These words last only until the number changes, as RefreshHealthBar then writes the label
    // again.
    if (message.Type == PlayerInfoElementType::Health) _healthBar->SetLabel(Literal(message.Info));
    if (message.Type == PlayerInfoElementType::Position) _serverPlayerPosition->Set(Literal(message.Info));
}

// ---- looked at in every frame, written only when something is other

void PlayerPanel::OnFrame() {
    const PlayerObject* data = GameManager::PlayerData();
    const Player* player = GamePlayerManager::LocalPlayer();
    // Both the data and the figure are needed; until they are there the panel keeps what it last
    // showed.
    if (!data || !player) return;
    _playerAvt->Show(player->UnitRoot());
    _nameText->Set(Literal(data->DisplayNameOrUsername()));
    RefreshHealthBar(*data);
    ShowPosition(player->node.Position());
}

void PlayerPanel::RefreshHealthBar(const PlayerObject& player) {
    const Vec2 health{player.health, player.maxHealth};
    // The exchange stores the new pair and hands back the old one for the comparison. The initial
    // -1, -1 makes sure that the first real values are written.
    if (health != std::exchange(_shownHealth, health)) ShowHealth(*_healthBar, player);
}

// Static and without a look at _shownHealth, because RemoteInfoPanel fills a bar of its own with
// it.
void PlayerPanel::ShowHealth(Bar& bar, const PlayerObject& player) {
    // A maximum of 0 gives an empty bar instead of a division by zero.
    bar.value = player.maxHealth > 0 ? player.health / player.maxHealth : 0;
    bar.SetLabel(Literal(FormatNumber(player.health) + "/" + FormatNumber(player.maxHealth)));
}

void PlayerPanel::ShowPosition(Vec2 exact) {
    constexpr float Digit = 10;  // one decimal
    // Compared as whole tenths: 12.34 becomes 123 and is shown as 12.3. A step to 12.31 is still
    // 123, so the text isn't written again.
    const Vec2 position{std::nearbyint(exact.x * Digit), std::nearbyint(exact.y * Digit)};
    if (position == _shownPosition) return;
    _shownPosition = position;
    _serverPlayerPosition->Set(Literal(Filled("({0:F1}, {1:F1})", position.x / Digit, position.y / Digit)));
}

// Cuts the fraction off rather than rounding, so 99.9 of 100 health doesn't read as full.
std::string PlayerPanel::FormatNumber(float value) { return Grouped(std::trunc(value)); }

Task<> PlayerPanel::ShowServer() {
    constexpr int64_t Day = 24 * 60 * 60;
    while (true) {
        const std::string name = ServerConfig::SelectedServerName();  // in a language that may have changed
        _tenantText->Set(Literal(name.empty() ? "—" : name));
        // Milliseconds to seconds, then what is left of the day: 90061000 ms are 90061 s, less
        // 86400 is 3661, one hour, one minute and one second.
        _timeText->Set(Literal(HoursMinutesSeconds(ServerNowMs() / 1000 % Day)));
        co_await WaitReal(1);
    }
}

// ---- how well it runs

void PlayerPanel::ShowPing(const MsgPingEvent& ping) {
    // Each limit belongs to the worse side: 99 is green, 100 yellow, 299 yellow and 300 red.
    constexpr int64_t Good = 100, Fair = 300;
    _pingText->Set(Literal(std::to_string(ping.Ping) + " ms"));
    _pingText->SetColour(ping.Ping < Good ? COLOR_GREEN : ping.Ping < Fair ? COLOR_YELLOW : COLOR_RED);
}

Task<> PlayerPanel::ShowFrameRate() {
    constexpr int Fair = 30;
    while (true) {
        // Waits before it measures, so the text appears half a second after enabling.
        co_await WaitReal(0.5);
        // Taken from the latest frame alone, not an average: 0.016 s give 62 and green, 0.03 s
        // give 33 and yellow, 0.06 s give 16 and red. A delta of 0 gives infinity, which a plain
        // cast to int couldn't take.
        const int fps = Saturated<int>(std::floor(1 / Clock::RealDelta()));
        _fpsText->Set(Literal(std::to_string(fps) + " fps"));
        _fpsText->SetColour(fps >= FPS ? COLOR_GREEN : fps >= Fair ? COLOR_YELLOW : COLOR_RED);
    }
}
