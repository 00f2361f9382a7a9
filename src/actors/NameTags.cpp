#include "actors/NameTags.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/Clock.h"

// The player's face, which hangs below his name.
static Rect FaceBelow(const Overhead& overhead) {
    constexpr float Width = 0.5f, Height = 0.7f;  // world units
    const Vec2 foot = overhead.node.Position();
    return {foot.x - Width / 2, foot.y - Height, Width, Height};
}

// What lies on taken ground gives way, names and bars each for themselves. As those that stay cover nothing, only so
// many fit on the screen, and the work grows with the crowd, not with its square.
void NameTags::OnFrame() {
    constexpr double SecondsBetweenLooks = 0.1;
    const Player* player = GamePlayerManager::LocalPlayer();
    if (!player || Clock::Time() < _nextLook) return;
    _nextLook = Clock::Time() + SecondsBetweenLooks;
    const Overhead& own = *player->GetOverhead();

    // What shows needs less than what would like to, so that nothing comes and goes with every step.
    constexpr float Privilege = 0.5f, Clearance = 0.08f, First = -1;  // world units
    _tags.clear();
    for (Overhead* overhead : Overhead::All()) {
        if (overhead->IsUnseen() || overhead == &own) continue;
        const float away = Distance(overhead->node.Position(), own.node.Position());
        _tags.push_back({overhead, overhead->StandsOut() ? First : away - (overhead->ShowsName() ? Privilege : 0)});
    }
    std::ranges::sort(_tags, {}, &Tag::away);

    _taken.assign({own.NameBounds(), own.BarBounds()});
    const auto isFree = [this](const Rect& area, bool isShown) {
        const Rect needed = isShown ? area : area.Grown(Clearance);
        return std::ranges::none_of(_taken, [&](const Rect& taken) { return taken.Overlaps(needed); });
    };
    // How the one whom he strikes fares counts for more than his own face.
    const auto* foe = dynamic_cast<const PlayerBase*>(player->Target());
    const Overhead* struck = foe ? foe->GetOverhead() : nullptr;
    const bool showsStruck = struck && isFree(struck->BarBounds(), true);
    if (showsStruck) _taken.push_back(struck->BarBounds());
    _taken.push_back(FaceBelow(own));

    for (const auto& [overhead, away] : _tags) {
        const Rect name = overhead->NameBounds(), bar = overhead->BarBounds();
        const bool stays = overhead->StandsOut();
        overhead->Reveal(stays || isFree(name, overhead->ShowsName()),
                         stays || (overhead == struck ? showsStruck : isFree(bar, overhead->ShowsBar())));
        if (overhead->ShowsName()) _taken.push_back(name);
        if (overhead->ShowsBar() && bar.width > 0) _taken.push_back(bar);
    }
}
