/*
 * Lets the player pick one stat from a grid and hands its key to whoever built the choice. It
 * holds only whether it is open and which key is picked. Each change of these goes through Choose,
 * which raises OnChanged, and the owner is expected to answer by calling Show with the keys on
 * offer.
 */
#include "mounts/MountArenaStatChoice.h"

#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/StatIconRegistry.h"

// Offered when the server names none.
static const std::vector<std::string> DefaultKeys = {
    "Health",    "Damage",  "Speed",    "AttackSpeed", "Armor", "Accuracy",
    "LifeSteal", "Counter", "Critical", "WoodUp",      "MatUp", "IronUp",
};

MountArenaStatChoice& MountArenaStatChoice::In(Box& box, std::function<void(const std::string& key)> take) {
    auto& page = box.Column({.height = Fill, .name = "statChoice"});
    // The component sits on the page's own node, so switching that node on or off shows or hides
    // the whole choice.
    auto& choice = page.node.Add<MountArenaStatChoice>();
    page.Heading("ui.mb.claim_pick", {.align = Align::Centre});
    choice._keys.In(page.List({.columns = 2, .gap = 16, .height = Fill}), [](Box& grid) {
        auto& button = grid.Button({}, {.frame = "ui/input", .width = 432, .height = 104});
        auto& content = button.Row({.gap = 16, .at = At::Everywhere, .margin = {24, 8, 20, 8}});
        auto& icon = content.Image("", {.width = 36});
        return Cell{button, icon, content.Text({.minSize = TextSize::Small, .lines = 1, .width = Fill})};
    });
    auto& answers = page.Row({.gap = 24});
    answers.Button("ui.mb.btn.cancel", [&choice] { choice.Close(); }, {.width = 280, .name = "cancelClaim"});
    choice._confirm = answers.Button("ui.mb.btn.claim", [&choice, take] { take(choice._picked); },
                                     {.style = ButtonStyle::Green, .width = Fill, .name = "takeLine"});
    return choice;
}

void MountArenaStatChoice::Open() {
    // Set before Choose, because those who hear OnChanged ask IsOpen at once.
    _isOpen = true;
    Choose("");
}

void MountArenaStatChoice::Close() {
    _isOpen = false;
    Choose("");
}

void MountArenaStatChoice::Choose(const std::string& key) {
    // Raises the event even for the same key, so opening and closing are noticed when nothing was
    // picked.
    _picked = key;
    OnChanged();
}

void MountArenaStatChoice::Show(const std::vector<std::string>& keys, bool canTake) {
    // Each cell is filled completely, click included, since the keys may differ from those of the
    // last call.
    _keys.Show(keys.empty() ? DefaultKeys : keys, [this](Cell& cell, const std::string& key) {
        cell.button->node.name = "stat_" + key;
        cell.button->SetFace(key == _picked ? "ui/button/gold" : "ui/input");
        cell.button->onClick = [this, key] { Choose(key); };
        cell.icon->Set(StatIconRegistry::GetSmall(key));
        cell.name->Set(Literal(Names::Stat(key)));
    });
    _confirm->SetLabel(_picked.empty() ? L10n::Get("ui.mb.btn.claim")
                                       : L10n::Format("ui.mb.btn.claim_stat", Names::Stat(_picked)));
    // An empty key can therefore not be confirmed, whatever canTake says.
    _confirm->reacts = canTake && !_picked.empty();
}
