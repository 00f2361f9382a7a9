#include "actors/NameTags.h"

#include <algorithm>

#include "engine/Clock.h"

void NameTags::OnFrame() {
    constexpr double SecondsBetweenLooks = 0.1;
    if (Clock::Time() < _nextLook) return;
    _nextLook = Clock::Time() + SecondsBetweenLooks;

    _seen.clear();
    for (Overhead* overhead : Overhead::All())
        if (!overhead->IsUnseen()) _seen.push_back(overhead);
    std::ranges::sort(
        _seen, {}, [](const Overhead* overhead) { return std::pair(overhead->yields, overhead->node.Position().y); });

    _taken.clear();
    for (Overhead* overhead : _seen) {
        const Rect area = overhead->Bounds();
        const bool isFree =
            !overhead->yields || std::ranges::none_of(_taken, [&](const Rect& taken) { return taken.Overlaps(area); });
        overhead->ShowName(isFree);
        if (isFree) _taken.push_back(area);
    }
}
