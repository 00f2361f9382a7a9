#include "hud/MainHudAutoHide.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "hud/UIManager.h"

void MainHudAutoHide::OnLateFrame() {
    using Covers = UIPanelBase::Covers;
    const UIPanelBase* blocker = UIPanelBase::AnyOpen(Covers::WholeHud);
    HealButtons(!blocker && !UIPanelBase::AnyOpen(Covers::BagButtons));
    WatchLongHide(blocker);
}

void MainHudAutoHide::HealButtons(bool isFree) {
    const auto manager = UIManager::Instance;
    const bool isBroken = isFree && manager && manager->LacksInventoryButton();
    _brokenFor = isBroken ? _brokenFor + Clock::RealDelta() : 0;
    if (_brokenFor < HEAL_DELAY) return;
    _brokenFor = 0;
    manager->ShowButtons();
}

void MainHudAutoHide::WatchLongHide(const UIPanelBase* blocker) {
    const float before = _hiddenFor;
    _hiddenFor = blocker ? _hiddenFor + Clock::RealDelta() : 0;
    if (before < LONG_HIDE_LOG && _hiddenFor >= LONG_HIDE_LOG)
        Log::Warning(
            Filled("[HUD] UI chính đã ẩn {0}s vì panel \"{1}\" — nếu đó không phải panel, kéo nó vào ô Ignore "
                   "của MainHudAutoHide.",
                   int(LONG_HIDE_LOG), blocker->node.name));
}
