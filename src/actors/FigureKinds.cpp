/*
 * Builds the descriptions that figures are drawn from, and dresses people in equipment. The
 * people's data is read once, on the first call that needs it, into one shared table in which
 * Person, LookOf and SaddleRise look things up. OfRow instead builds a new kind from the row it is
 * given and keeps nothing. For equipment, EquipmentSet finds a set that has pictures, and PutOn
 * lays such a set on the figure part by part.
 */
#include "actors/FigureKinds.h"

#include <algorithm>
#include <map>

#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Registry.h"
#include "engine/Value.h"

namespace {

bool Loops(std::string_view clip) { return clip == "idle" || clip == "move" || clip == "ride"; }

std::vector<std::string> TextsOf(const Value& list) {
    std::vector<std::string> texts;
    for (const Value& text : list.Items()) texts.emplace_back(text.Text());
    return texts;
}

}  // namespace

struct FigureKinds::People {
    std::vector<std::string> looks;                        // of players
    std::map<std::string, FigureKind, std::less<>> kinds;  // by look
    std::map<std::string, float, std::less<>> saddleRise;  // by pose

    People() {
        const Value data = Json::Read(Assets::Read("data/figure.json").value());
        looks = TextsOf(data["looks"]);
        FigureKind kind;
        kind.parts = TextsOf(data["parts"]);
        for (auto& [pose, parts] : data["order"].Entries()) kind.order[pose.ToText()] = TextsOf(parts);
        for (auto& [clip, row] : data["clips"].Entries())
            kind.clips.push_back({clip.ToText(), TextsOf(row[0]), float(row[1].Number()), Loops(clip.Text())});
        for (const auto& names : {looks, TextsOf(data["villagers"])})
            for (auto& look : names) {
                // One kind serves as the template: parts, order and clips are filled in before
                // this loop, and only the set changes before each copy. Villagers get a kind too,
                // but LookOf picks from the looks alone.
                kind.set = "figure/" + look;
                kinds[look] = kind;
            }
        for (auto& [pose, pixels] : data["saddleRise"].Entries()) saddleRise[pose.ToText()] = float(pixels.Number());
    }
};

const FigureKinds::People& FigureKinds::GetPeople() {
    static const People people;
    return people;
}

const FigureKind& FigureKinds::Person(std::string_view look) {
    const auto& kinds = GetPeople().kinds;
    const auto found = kinds.find(look);
    // The fallback needs at least one look in the data; the constructor has entered each of them,
    // so at() finds it.
    return found == kinds.end() ? kinds.at(GetPeople().looks.front()) : found->second;
}

const std::string& FigureKinds::LookOf(std::string_view username) {
    uint32_t hash = 2166136261;
    // This is the 32-bit FNV-1a hash, whose overflow wraps by design. The cast gives the same
    // result whether char is signed or not. Adding or reordering looks in the data changes who
    // gets which.
    for (const char letter : username) hash = (hash ^ uint8_t(letter)) * 16777619;
    const auto& looks = GetPeople().looks;
    return looks[hash % looks.size()];
}

static bool Covers(const std::string& equipmentSet, const std::string& part) {
    return Sprites::FindIfAny(equipmentSet + "/" + part + "/idle_0");
}

// A tier that nobody drew looks like the highest one below it, as its icon does.
std::string FigureKinds::EquipmentSet(const std::string& type, int evolved) {
    constexpr int HighestDrawn = 11;
    const auto setOf = [&](int tier) { return "ItemTexture/" + type + "/" + type + "_" + std::to_string(tier); };
    // With evolved at 14 the search starts at 11 and goes down to 0; one drawn part is enough for
    // a tier to count.
    for (int tier = std::min(evolved, HighestDrawn); tier >= 0; --tier)
        if (std::ranges::any_of(Person().parts, [&](auto& part) { return Covers(setOf(tier), part); }))
            return setOf(tier);
    return setOf(evolved);
}

void FigureKinds::PutOn(Figure& person, const std::string& equipmentSet) {
    bool isDrawn = false;
    for (const std::string& part : Person().parts) {
        // A part without an idle_0 picture in this set keeps what it already wears.
        if (!Covers(equipmentSet, part)) continue;
        person.SetPart(part, equipmentSet);
        isDrawn = true;
    }
    if (!isDrawn && Device::IsOpen()) Log::Missing("[Sprites] there is no sprite below " + equipmentSet);
}

FigureKind FigureKinds::OfRow(const Row& in, const std::string& set, std::vector<std::string> parts) {
    std::map<std::string, std::array<float, 2>> clips;
    in("clips", clips);
    for (const char* needed : {"idle", "move", "attack", "damaged", "death"})
        if (!clips.contains(needed)) in.Refuse("clips", "needs " + std::string(needed));

    FigureKind kind{set, std::move(parts), {}, {}};
    for (const auto& [name, row] : clips) {
        Clip clip{name, {}, row[1], Loops(name)};
        // An attack of 3 frames becomes attack_0, attack_1, attack_2 and then idle_0. Looping
        // clips get no such ending, and death stays on its last frame.
        for (int i = 0; i < int(row[0]); ++i) clip.poses.push_back(name + "_" + std::to_string(i));
        // After a blow, its own or another's, it stands again.
        if (!clip.loops && name != "death") clip.poses.push_back("idle_0");
        for (const std::string& pose : clip.poses) {
            if (kind.parts.empty()) in.NeedsSprite("clips", set + "/" + pose);
            for (const std::string& part : kind.parts) in.NeedsSprite("clips", set + "/" + part + "/" + pose);
        }
        kind.clips.push_back(std::move(clip));
    }
    return kind;
}

float FigureKinds::SaddleRise(std::string_view pose) {
    const auto& rises = GetPeople().saddleRise;
    const auto found = rises.find(pose);
    return found == rises.end() ? 0 : found->second;
}
