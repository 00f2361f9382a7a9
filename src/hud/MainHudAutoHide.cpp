/*
 * Adds up how long a panel has covered the whole HUD, starts again from 0 once none does, and
 * warns when the limit is reached.
 */
#include "hud/MainHudAutoHide.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "ui/UIPanelBase.h"

void MainHudAutoHide::OnLateFrame() {
    const UIPanelBase* blocker = UIPanelBase::AnyOpen(UIPanelBase::Covers::WholeHud);
    const float before = _hiddenFor;
    _hiddenFor = blocker ? _hiddenFor + Clock::RealDelta() : 0;
    // True only in the frame that crosses the limit, so each covering is logged once; blocker
    // isn't null then, as without one the sum is 0.
    if (before < LONG_HIDE_LOG && _hiddenFor >= LONG_HIDE_LOG)
        Log::Warning(
            Filled("[HUD] UI chính đã ẩn {0}s vì panel \"{1}\" — nếu đó không phải panel, kéo nó vào ô Ignore "
                   "của MainHudAutoHide.",
                   int(LONG_HIDE_LOG), blocker->node.name));
}
