/*
 * Reads the templates of decorations, finds them by id and dresses a Scenery in one, as the season
 * asks. The templates live in the registry's rows, and lookups hand out pointers to these. The
 * scenery objects themselves come from a pool that is set up when the singleton awakes.
 */
#include "world/DecoratorObjectManager.h"

#include <algorithm>
#include <limits>

#include "engine/Log.h"
#include "engine/Utf8.h"

void DecoratorTemplate::Movement::Read(const Row& in) {
    in("pictures", pictures)("perSecond", perSecond).Optional("x", x).Optional("y", y);
    if (perSecond <= 0) in.Refuse("perSecond", "must be above 0");
    in.NeedsSprite("pictures", pictures + "/0");
}

void DecoratorTemplate::Read(const Row& in) {
    using enum Scenery::Stands;
    static const std::map<std::string, Scenery::Stands> ways{
        {"upright", Upright}, {"low", Low}, {"flat", Flat}, {"ground", Ground}};
    std::string way = "upright";
    in("id", id)("sprite", sprite)("shadow", shadow).Optional("stands", way);
    in.Optional("seasonSprites", seasonSprites).Optional("moves", moves).Optional("light", light);
    in.Optional("sways", sways);
    if (!ways.contains(way)) in.Refuse("stands", "must be upright, low, flat or ground");
    // at throws for an unknown word, so the check above has to come first.
    stands = ways.at(way);
    if (!light.empty()) in.NeedsSprite("light", "light/" + light + "/0");
    in.NeedsSprite("sprite", sprite);
    for (const auto& [season, picture] : seasonSprites) in.NeedsSprite("seasonSprites", picture);
}

void DecoratorTemplate::ShowOn(Scenery& scenery, const std::string& season) const {
    const auto ofSeason = seasonSprites.find(season);
    // A season with a picture of its own replaces the usual one and drops the moving parts; the
    // light and the shadow stay.
    const bool isUsual = ofSeason == seasonSprites.end();
    scenery.SetSprite(&Sprites::Get(isUsual ? sprite : ofSeason->second));
    scenery.SetShadow(shadow);
    scenery.SetSways(sways);
    Scenery::Extras extras;
    if (!light.empty()) extras.light = Sprites::AllBelow("light/" + light + "/");
    for (const Movement& movement : moves)
        if (auto pictures = Sprites::AllBelow(movement.pictures + "/");
            isUsual && !pictures.empty())  // ice keeps still
            extras.parts.push_back({std::move(pictures), movement.perSecond, {movement.x, movement.y}});
    scenery.SetExtras(std::move(extras));
}

const DecoratorTemplate* DecoratorObjectManager::GetTemplate(std::string_view id) {
    const auto& templates = Registry<DecoratorTemplate>::Rows();
    // Searched from the end, so that of several rows with one id the last one wins.
    const auto found = std::find_if(templates.rbegin(), templates.rend(),
                                    [&](const DecoratorTemplate& row) { return Utf8::EqualsIgnoringCase(row.id, id); });
    return found == templates.rend() ? nullptr : &*found;
}

void DecoratorObjectManager::OnSingletonAwake() {
    // A row that its own id doesn't lead back to is hidden by a later one: with "Oak" before
    // "oak", the warning names "Oak".
    for (const DecoratorTemplate& row : Registry<DecoratorTemplate>::Rows())
        if (GetTemplate(row.id) != &row)
            Log::Warning("[DecoratorObjectManager] Duplicate id '" + row.id + "': the last template is used.");
    _pool.emplace(node, initialPoolSize, std::numeric_limits<size_t>::max());
}
