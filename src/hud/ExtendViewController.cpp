/*
 * Gathers lasting effects into one row of icons, four times a second. Now builds the list afresh
 * from the session's shield, soup and golden hour and from _shown, which holds the rows that
 * arrive by message or through the public methods. Refresh then puts them in a steady order and
 * hands them to the widgets. Messages and public calls change state but draw nothing themselves;
 * the next Refresh shows the result. Ends of effects are compared with the server's clock.
 */
#include "hud/ExtendViewController.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/OutfitRarityColor.h"
#include "protocol/Effects.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "session/ServerClock.h"
#include "session/SessionCaches.h"
#include "ui/Durations.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"
#include "ui/StatIconRegistry.h"

static int SecondsLeft(int64_t expireAt) {
    // Rounds up, so 1 ms left still reads as 1 and 1001 ms as 2; an end that has passed gives 0,
    // never less.
    return Saturated<int>(std::ceil(double(std::max<int64_t>(0, expireAt - ServerNowMs())) / 1000));
}

static const Sprite* Icon(const std::string& name) { return Sprites::Find("Icons/Inline/" + name); }

void ExtendViewController::OnSingletonAwake() {
    constexpr float Height = 88;
    auto& list =
        node.Get<Box>()->List({.sideways = true, .showsBar = false, .gap = 8, .align = Align::Left, .height = Height});
    _rows.In(list, [](Box& row) {
        auto& button = row.Button({}, {.frame = "ui/hud", .padding = Sides(12, 6), .height = Height});
        auto& column = button.Column({.gap = 0, .align = Align::Centre, .width = Fit});
        auto& icon = column.Image("", {.height = 36});
        return Row{button, icon, column.Text({.lines = 1, .width = Fit})};
    });
}

void ExtendViewController::OnEnable() {
    Listen(NetworkEvents::OnEatSoupResult, [](const EatSoupResultMessage& soup) {
        if (!soup.success) Log::Warning("[ExtendView] Eat soup failed: " + soup.message);
    });
    // Drops the waiting row at once. Should the session still hold a soup, the next AddSoup sets
    // the flag again.
    Listen(NetworkEvents::OnSoupExpired, [this] { _hadSoup = false; });
    Listen(NetworkEvents::OnStatusEffectState, &ExtendViewController::HandleStatusEffect);
    const auto forget = [this](const PlayerDeathMessage& death) {
        // Rows set with ShowRow or ShowTimedRow outlive a death; those marked by
        // HandleStatusEffect go with it.
        if (GameManager::IsLocalPlayer(death.username))
            std::erase_if(_shown, [](auto& row) { return row.second.endsWithDeath; });
    };
    Listen(NetworkEvents::OnPlayerDeath, forget);
    Listen(NetworkEvents::OnPlayerRemoteDeath, forget);
    Run(Watch());
}

void ExtendViewController::HandleStatusEffect(const StatusEffectStateMessage& state) {
    if (state.targetKind != "player" || !GameManager::IsLocalPlayer(state.targetId) || state.effect.empty()) return;
    // An effect that is no longer active passes 0, which removes its row.
    ShowTimedRow(state.effect, StatIconRegistry::GetSmall(state.effect), state.active ? state.durationMs / 1000 : 0);
    // Set after the row, since ShowTimedRow writes a whole new entry and would clear it. The check
    // matters: the index operator would otherwise bring a removed row back, empty.
    if (_shown.contains(state.effect)) _shown[state.effect].endsWithDeath = true;
}

// ---- rows of others

void ExtendViewController::ShowRow(const std::string& key, const Sprite* icon, const std::string& text) {
    // Replaces the whole entry, so a row that was timed loses its end and stays until it is
    // removed.
    if (!key.empty()) _shown[key] = {icon, text};
}

void ExtendViewController::ShowTimedRow(const std::string& key, const Sprite* icon, double durationSeconds) {
    if (durationSeconds <= 0) return RemoveRow(key);
    // Kept as a moment, not as a remainder, so nothing has to count it down: 30 seconds at 1000000
    // end at 1030000.
    const auto until = Saturated<int64_t>(double(ServerNowMs()) + durationSeconds * 1000);
    if (!key.empty()) _shown[key] = {icon, "", until};
}

Task<> ExtendViewController::Watch() {
    while (true) {
        Refresh();
        co_await Wait(0.25);
    }
}

// Keeps each row in its place while it lasts. Out of shield, soup and poison the soup ends: poison
// moves up, and a later soup goes to the end. Keys are what tells rows apart here.
void ExtendViewController::Refresh() {
    std::vector<Lasting> now = Now();
    const auto isOver = [&](const std::string& key) { return std::ranges::find(now, key, &Lasting::key) == now.end(); };
    std::erase_if(_order, isOver);
    for (const Lasting& row : now)
        if (std::ranges::find(_order, row.key) == _order.end()) _order.push_back(row.key);
    // By now each key stands in _order, so every search finds a place to compare. _order must not
    // change while this sorts.
    std::ranges::sort(now, {}, [&](const Lasting& row) { return std::ranges::find(_order, row.key); });
    _rows.Show(now, [](Row& row, const Lasting& lasting) {
        row.icon->Set(lasting.icon);
        row.text->Set(Literal(lasting.text));
        row.button->onClick = lasting.onClick;
        row.button->node.name = "effect_" + lasting.key;
    });
}

std::vector<ExtendViewController::Lasting> ExtendViewController::Now() {
    std::vector<Lasting> rows;
    AddShield(rows);
    AddSoup(rows);
    AddGoldenHour(rows);
    // Runs before the rows are copied, so a timed row leaves at its end. The order here also
    // settles who stands first when several effects begin in the same pass: those from _shown come
    // last, sorted by key.
    std::erase_if(_shown, [](auto& row) { return row.second.until && *row.second.until <= ServerNowMs(); });
    for (const auto& [key, row] : _shown)
        rows.push_back({key, row.icon, row.until ? Filled("{0}s", SecondsLeft(*row.until)) : row.text});
    return rows;
}

// ---- soup: at its end the row stays until the server says so, but not for ever

void ExtendViewController::AddSoup(std::vector<Lasting>& rows) {
    const EatSoupResultMessage* soup = Protection::GetActiveSoup();
    if (soup) {
        _hadSoup = true;
        // Renewed on each pass while there is a soup, so it ends up as the moment the soup was
        // last seen, and the 15 seconds of grace run from there.
        _soupGoneAt = Clock::RealTime();
        // Kept in a member because the tier is out of reach once the soup is gone, yet the row
        // still needs its picture.
        _soupIcon = Icon("soup_" + std::to_string(OutfitRarityColor::ClampTier(soup->soupEvolved)));
    }
    if (!_hadSoup || Clock::RealTime() - _soupGoneAt > SOUP_SERVER_GRACE_SEC) return;
    rows.push_back({"soup", _soupIcon, Filled("{0}s", soup ? SecondsLeft(soup->expireAt) : 0)});
}

// ---- protection

void ExtendViewController::AddShield(std::vector<Lasting>& rows) {
    const std::string me = GameManager::Username();
    const int64_t expireAt = Protection::GetShieldExpireAt(me);
    const auto ask = [this] { AskToEndShield(); };
    // The largest value stands for the starter's shield, which has no countdown. It must be tested
    // first, as it would also pass for a shield that ends later.
    if (expireAt == std::numeric_limits<int64_t>::max())
        rows.push_back({"shield", Icon("shield"), L10n::Get("ui.effect.starter"), ask});
    else if (expireAt > ServerNowMs())
        rows.push_back({"shield", Icon("shield"), TwoLargestUnits(SecondsLeft(expireAt)), ask});
    else if (Protection::IsUserInSafeZone(me) || Protection::IsUserInInvasionZone(me))
        rows.push_back({"shield", Icon("shield"), L10n::Get("ui.effect.zone")});
}

void ExtendViewController::AskToEndShield() {
    const auto& stats = SessionCaches::CachedStarterStats();
    const bool isStarter = stats && stats->isStarter;
    PromptManager::ShowConfirm(*this, "ui.shield.off_title",
                               isStarter ? "ui.shield.off_confirm_starter" : "ui.shield.off_confirm_no_refresh",
                               [] { NetworkSender::SendShieldOff(); });
}

// ---- golden hours, whose end may have been said while nobody listened

void ExtendViewController::AddGoldenHour(std::vector<Lasting>& rows) {
    const auto& golden = SessionCaches::CachedGoldenHour();
    // An end of 0 or less is taken as unknown, and then the active flag alone decides.
    if (!golden || !golden->active || (golden->endAt > 0 && golden->endAt <= ServerNowMs())) return;
    const std::string label = golden->MultiplierLabel();
    // One flag covers three resources, so a golden hour can fill up to five places, each with a
    // key of its own to keep its order.
    for (const char* resource : {"iron", "wood", "material"})
        if (golden->resource) rows.push_back({std::string("gh_") + resource, Icon(resource), label});
    if (golden->gold) rows.push_back({"gh_gold", Icon("gold"), label});
    if (golden->greenDiamond) rows.push_back({"gh_green_diamond", Icon("green_diamond"), label});
}
