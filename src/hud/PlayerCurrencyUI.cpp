#include "hud/PlayerCurrencyUI.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/LootDispatcher.h"

void PlayerCurrencyUI::OnCreate() {
    if (!node.Get<Box>()) node.Add<Box>(Box::Flow::Column, BoxOptions{.gap = 12});
}

void PlayerCurrencyUI::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &PlayerCurrencyUI::ShowAll);
    ShowAll();
}

// One that comes back stands below those that stayed.
void PlayerCurrencyUI::ShowAll() {
    for (size_t i = 0; i < _counters.size(); ++i) {
        auto& [row, valueText] = _counters[i];
        const double balance = std::floor(PlayerCurrencyManager::Balance(CurrencyType(i)));
        if (balance < 1) {
            if (row) Destroy(row->node);
            continue;
        }
        if (!row) {
            constexpr float Narrowest = 244;
            Box& box = node.Get<Box>()->Row(
                {.frame = "ui/hud", .padding = Sides(16, 4), .width = Fit, .name = CurrencyNames[i]});
            box.SetLimits({Narrowest, 0}, {});
            box.Image(std::string("Icons/Inline/") + CurrencyNames[i]);
            box.Space();
            valueText = box.Text({.lines = 1});
            row = box;
            LootDispatcher::RegisterDynamicTarget(CurrencyNames[i], box);
        }
        valueText->Set(Literal(Grouped(balance)));
    }
}
