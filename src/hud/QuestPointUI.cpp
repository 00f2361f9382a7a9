/*
 * Writes the quest points on the button of its node and makes that button a target for flying
 * loot.
 */
#include "hud/QuestPointUI.h"

#include "engine/Widgets.h"
#include "items/LootDispatcher.h"
#include "items/QuestSession.h"

void QuestPointUI::OnCreate() {
    // The node must already have its Button when this component is created.
    auto& button = *node.Get<Button>();
    _pointText = button.Text({.colour = White,
                              .outline = Palette::Ink,
                              .at = At::BottomRight,
                              .width = Fit,
                              .margin = {.right = 12, .bottom = 4},
                              .name = "questPoints"});
    LootDispatcher::RegisterDynamicTarget(QuestSession::POINT_ITEM_TYPE, button);
    Listen(QuestSession::OnStateChanged, &QuestPointUI::Refresh);
    // The event tells only of later changes, so the present number is written here.
    Refresh();
}

void QuestPointUI::Refresh() { _pointText->Set(Literal(std::to_string(QuestSession::Point()))); }
