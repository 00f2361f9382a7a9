#include "world/DecoratorObjectManager.h"

#include <algorithm>
#include <limits>

#include "engine/Log.h"

void DecoratorTemplate::Read(const Row& in) {
    bool isFlat = false, isLow = false;
    in("id", id)("sprite", sprite)("shadow", shadow)("flat", isFlat).Optional("low", isLow);
    in.Optional("seasonSprites", seasonSprites);
    stands = isFlat ? Scenery::Stands::Flat : isLow ? Scenery::Stands::Low : Scenery::Stands::Upright;
    in.NeedsSprite("sprite", sprite);
    for (const auto& [season, picture] : seasonSprites) in.NeedsSprite("seasonSprites", picture);
}

void DecoratorTemplate::ShowOn(Scenery& scenery, const std::string& season) const {
    const auto ofSeason = seasonSprites.find(season);
    scenery.SetSprite(&Sprites::Get(ofSeason == seasonSprites.end() ? sprite : ofSeason->second));
    scenery.SetShadow(shadow);
}

const DecoratorTemplate* DecoratorObjectManager::GetTemplate(std::string_view id) {
    const auto& templates = Registry<DecoratorTemplate>::Rows();
    const auto found = std::find_if(templates.rbegin(), templates.rend(),
                                    [&](const DecoratorTemplate& row) { return EqualsIgnoringCase(row.id, id); });
    return found == templates.rend() ? nullptr : &*found;
}

void DecoratorObjectManager::OnSingletonAwake() {
    for (const DecoratorTemplate& row : Registry<DecoratorTemplate>::Rows())
        if (GetTemplate(row.id) != &row)
            Log::Warning("[DecoratorObjectManager] Duplicate id '" + row.id + "': the last template is used.");
    _pool.emplace(node, initialPoolSize, std::numeric_limits<size_t>::max());
}
