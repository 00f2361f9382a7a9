/*
 * Keeps one counter row for each currency and one for war merit. Any change of money or merit runs
 * ShowAll, which goes through all of them; Show then makes, updates or destroys the single row.
 * New rows are also registered as targets for loot.
 */
#include "hud/PlayerCurrencyUI.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/LootDispatcher.h"
#include "protocol/Monsters.h"
#include "session/GameManager.h"

void PlayerCurrencyUI::OnCreate() {
    if (!node.Get<Box>()) node.Add<Box>(Box::Flow::Column, BoxOptions{.gap = 12});
}

void PlayerCurrencyUI::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &PlayerCurrencyUI::ShowAll);
    Listen(NetworkEvents::OnWarMeritUpdated, [this](auto&) { ShowAll(); });
    ShowAll();
}

void PlayerCurrencyUI::ShowAll() {
    for (size_t i = 0; i < CurrencyNames.size(); ++i) {
        // Rounded down before it is judged: 0.9 counts as 0 and gets no row.
        const double balance = std::floor(PlayerCurrencyManager::Balance(CurrencyType(i)));
        Show(_counters[i], CurrencyNames[i], balance, balance >= 1);
    }
    const PlayerObject* player = GameManager::PlayerData();
    // Merit is shown even at 0, as soon as there is player data.
    Show(_counters.back(), "war_merit", player ? player->warMerit : 0, player);
    // A currency row made just now was added at the end, so merit is moved behind it again.
    if (_counters.back().row) _counters.back().row->node.SetAsLastSibling();
}

// One that comes back stands below those that stayed.
void PlayerCurrencyUI::Show(Counter& counter, const std::string& name, double value, bool isShown) {
    auto& [row, valueText] = counter;
    if (!isShown) {
        // The Ref has to read as empty once its element is gone; the next showing then builds a
        // new row.
        if (row) Destroy(row->node);
        return;
    }
    if (!row) {
        constexpr float Narrowest = 244;
        Box& box = node.Get<Box>()->Row({.frame = "ui/hud", .padding = Sides(16, 4), .name = name});
        box.SetLimits({Narrowest, 0}, {});
        box.solid = true;
        box.Image("Icons/Inline/" + name);
        box.Space();
        valueText = box.Text({.lines = 1});
        row = box;
        // Repeated for every new row, since the target registered earlier went with the old one.
        LootDispatcher::RegisterDynamicTarget(name, box);
    }
    valueText->Set(Literal(Grouped(value)));
}
