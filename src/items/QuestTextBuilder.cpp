/*
 * Turns a quest's data into two markup texts: a short name chosen by its kind alone, and a
 * description that also fills in the target and the things asked for. Descriptions are put
 * together from tokens, each a translated name, escaped because the result is read as markup, with
 * an inline icon behind it where a picture exists. The helpers for items, monsters, pets, stones
 * and stat lines go through Token, which asks Icon, so a missing picture leaves the plain name.
 * Nothing is kept between calls.
 */
#include "items/QuestTextBuilder.h"

#include "engine/Assets.h"
#include "engine/Label.h"
#include "engine/Picture.h"
#include "items/QuestSession.h"
#include "items/StoneItem.h"
#include "ui/L10n.h"
#include "ui/Names.h"

// ---- words with their icon

static constexpr const char* GluedBlank = "\u00a0";  // no line ends there

// Names come from the server, and new kinds of things may come without a picture.
std::string QuestTextBuilder::Icon(const std::string& name) {
    // The name is tested first: one that is not plain reaches neither the sprite path nor the tag.
    const bool isThere = Assets::IsPlainName(name) && Sprites::FindIfAny("Icons/Inline/" + name);
    return isThere ? "<sprite name=\"" + name + "\">" : "";
}

static std::string Token(const std::string& name, const std::string& iconName) {
    // The icon is markup already and must stay unescaped, or the player would read the tag.
    const std::string icon = QuestTextBuilder::Icon(iconName), text = Literal(name).escaped;
    return icon.empty() ? text : text + GluedBlank + icon;
}

static std::string ItemToken(const std::string& type) { return type.empty() ? "" : Token(Names::Item(type), type); }

static std::string CurrencyToken(const std::string& currency) {
    return currency.empty() ? "" : Token(Names::Thing("currency", currency), currency);
}

static std::string MonsterToken(const QuestEntryData& quest) {
    // The id stands in for a missing name. Without an id there is no picture to look for, so the
    // name goes out alone; with the id "wolf" the icon is "monster_wolf".
    const std::string& name = quest.monsterName.empty() ? quest.monsterId : quest.monsterName;
    if (quest.monsterId.empty()) return Literal(name).escaped;
    return Token(Names::Monster(quest.monsterId, name), "monster_" + quest.monsterId);
}

static std::string PetToken(const std::string& petType) {
    return Token(Names::Thing("pet", petType), "pet_" + petType);
}

// Its picture has the tier's colour, which not every paper would show as a text.
static std::string StoneToken(int tier) {
    // The icon's name takes the clamped tier, so a tier out of range does not ask for a picture of
    // its own number.
    return Token(StoneItem::DisplayName(tier), "stone_" + std::to_string(StoneItem::ClampTier(tier)));
}

static std::string LineTokens(const std::vector<std::string>& lines) {
    std::string tokens;
    for (const std::string& key : lines) {
        // Compares addresses, not texts: a key equal to the first one still gets its separator.
        if (&key != &lines.front()) tokens += L10n::Get("quest.line_separator");
        if (!key.empty()) tokens += Token(Names::Stat(key), key);
    }
    return tokens;
}

std::string QuestTextBuilder::CurrencyAmountToken(const std::string& currency, int64_t amount) {
    const std::string icon = QuestTextBuilder::Icon(currency);
    // Grouped gets a double, which holds whole numbers exactly up to 2^53.
    return Grouped(double(amount)) + GluedBlank +
           (icon.empty() ? Literal(Names::Thing("currency", currency)).escaped : icon);
}

std::string QuestTextBuilder::QuestPointToken() { return Icon(QuestSession::POINT_ITEM_TYPE); }

// ---- the quest

std::string QuestTextBuilder::BuildName(const QuestEntryData& quest) {
    using namespace QuestKinds;
    constexpr std::pair<std::string_view, const char*> keys[] = {
        {KILL_MONSTER, "quest.name.kill"},        {PVP_KILL, "quest.name.pvp"},
        {KILL_PET, "quest.name.kill_pet"},        {SUBMIT_RESOURCE, "quest.name.gather"},
        {SUBMIT_CURRENCY, "quest.name.currency"}, {SUBMIT_EQUIP_LINES, "quest.name.craft"},
        {SUBMIT_SOUP_LINES, "quest.name.cook"},   {SUBMIT_EQUIP_EVOLVED, "quest.name.craft_evolved"},
        {SUBMIT_RUNE_LINES, "quest.name.refine"}, {SUBMIT_STONE, "quest.name.stone"},
        {SUBMIT_POTION, "quest.name.potion"},
    };
    for (const auto& [kind, key] : keys)
        if (quest.kind == kind) return L10n::Get(key);
    // A kind that the table lacks shows its raw word, escaped since it comes from the quest's
    // data. BuildDescription returns an empty text for such a kind.
    return Literal(quest.kind).escaped;
}

std::string QuestTextBuilder::BuildDescription(const QuestEntryData& quest) {
    using namespace QuestKinds;
    const std::string& kind = quest.kind;
    const int target = quest.target;
    if (kind == KILL_MONSTER) return L10n::Format("quest.desc.kill", MonsterToken(quest), target);
    if (kind == PVP_KILL) return L10n::Format("quest.desc.pvp", target);
    // Must stand before the next line, which takes the remaining pet quests and would build a
    // token from an empty type.
    if (kind == KILL_PET && quest.petType.empty()) return L10n::Format("quest.desc.kill_pet", target);
    if (kind == KILL_PET) return L10n::Format("quest.desc.kill_pet_type", PetToken(quest.petType), target);
    if (kind == SUBMIT_RESOURCE) return L10n::Format("quest.desc.resource", ItemToken(quest.itemType), target);
    if (kind == SUBMIT_CURRENCY) return L10n::Format("quest.desc.currency", CurrencyToken(quest.currency), target);
    if (kind == SUBMIT_EQUIP_LINES)
        return L10n::Format("quest.desc.craft_lines", ItemToken(quest.itemType), LineTokens(quest.lines));
    if (kind == SUBMIT_SOUP_LINES)
        return L10n::Format("quest.desc.soup_lines", ItemToken("soup"), LineTokens(quest.lines));
    if (kind == SUBMIT_RUNE_LINES)
        return L10n::Format("quest.desc.rune_lines", ItemToken("rune"), LineTokens(quest.lines));
    if (kind == SUBMIT_EQUIP_EVOLVED) return L10n::Format("quest.desc.evolved", ItemToken(quest.itemType));
    // For stones `evolved` is the tier that is asked for, and `target` the number of them.
    if (kind == SUBMIT_STONE) return L10n::Format("quest.desc.stone", StoneToken(quest.evolved), target);
    // Potions are measured by `hp`; `target` does not appear in their text.
    if (kind == SUBMIT_POTION) return L10n::Format("quest.desc.potion", ItemToken("potion"), quest.hp);
    return "";
}
