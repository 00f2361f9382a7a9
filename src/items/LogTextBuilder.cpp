/*
 * Turns a log entry into one line with markup: a coloured time, then a sentence chosen by the
 * entry's type. Build calls Body, which looks the type up in the player's table and then in the
 * clan's, and runs the function of that row. These functions read the entry's fields by name, have
 * small helpers turn them into names, icons and amounts, and fill a localized text. Helpers for
 * optional parts return an empty string when there is nothing to tell, so that callers can append
 * them without a test.
 */
#include "items/LogTextBuilder.h"

#include "engine/Label.h"
#include "engine/TextLayout.h"
#include "items/PotionItem.h"
#include "items/QuestTextBuilder.h"
#include "items/SeedItem.h"
#include "items/StoneItem.h"
#include "session/GameManager.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/LocalTime.h"
#include "ui/Names.h"

using Entry = GameLogEntry;

// ---- names

static std::string Named(const std::string& key, const std::string& otherwise) {
    // Takes the escaped form, because the whole line is read as markup and signs within a name
    // must not act as such.
    return Literal(L10n::GetOrFallback(key, otherwise)).escaped;
}

// A missing name becomes a question mark, so that the sentence around it keeps its shape.
static std::string Plain(const std::string& text) { return text.empty() ? "?" : Literal(text).escaped; }

static std::string Enemy(const std::string& name) { return Coloured(Plain(name), LogTextBuilder::ENEMY_COLOR); }

static std::string Ally(const std::string& name) {
    // Left without a colour, since nothing tells whose name it would be.
    if (name.empty()) return "?";
    const PlayerObject* player = GameManager::PlayerData();
    // The entry has just a name to go by, so the player is recognised by equal text. Before the
    // player's data is there, or where the entry holds another name than the present one, the
    // ally's colour is used.
    const bool isSelf = player && player->DisplayNameOrUsername() == name;
    return Coloured(Plain(name), isSelf ? LogTextBuilder::SELF_COLOR : LogTextBuilder::ALLY_COLOR);
}

static std::string ArenaFoe(const Entry& entry) {
    const std::string server = entry.Str("server");
    // With server "S2" and foe "Ann" this gives "[S2] Ann". Enemy escapes and colours the whole of
    // it, brackets included.
    return Enemy(server.empty() ? entry.Str("vs") : "[" + server + "] " + entry.Str("vs"));
}

static std::string StatName(const std::string& key) { return Plain(Names::Stat(key)); }

static std::string WithIcon(const std::string& name, const std::string& icon) {
    // Without an icon there is no space at the end either.
    return icon.empty() ? name : name + " " + icon;
}

// An empty type stays empty here, where Plain alone would turn it into a question mark.
static std::string Building(const std::string& type) { return type.empty() ? "" : Plain(Names::Building(type)); }

static std::string BuildingSkin(const std::string& skin, const std::string& building) {
    // The icon depends on both: skin "ice" on building "wall" looks for "bskin_ice_wall".
    return WithIcon(Plain(Names::BuildingSkin(skin, building)),
                    QuestTextBuilder::Icon("bskin_" + skin + "_" + building));
}

static std::string Pet(const std::string& type) {
    return type.empty() ? "" : WithIcon(Plain(Names::Thing("pet", type)), QuestTextBuilder::Icon("pet_" + type));
}

// The rank as the entry has it stands in when there is no text for it.
static std::string Rank(const Entry& entry) { return Named("clan.rank." + entry.Str("rank"), entry.Str("rank")); }

// ---- things

std::string LogTextBuilder::MountSpriteTag(const std::string& type, int evolved) {
    if (type.empty()) return "";
    // From the most exact name to the plainest: "horse" of tier 3 tries "horse_3", "horse_0" and
    // "horse", and the first that has an icon wins. A tier without a picture of its own thus
    // borrows the one of tier 0.
    for (const std::string& name : {type + "_" + std::to_string(evolved), type + "_0", type})
        if (std::string icon = QuestTextBuilder::Icon(name); !icon.empty()) return icon;
    return "";
}

static std::string Counted(const std::string& name, const GameLogItem& item) {
    const std::string thing = WithIcon(name, LogTextBuilder::MountSpriteTag(item.t, item.e));
    // A quantity of 1 or less goes without a number.
    return item.q > 1 ? thing + "\u00a0x" + Grouped(item.q) : thing;  // the number begins no line
}

static std::string Merit(const std::string& type, int64_t amount) {
    const std::string icon = QuestTextBuilder::Icon(type);
    // The icon takes the place of the word. Only without one is the name looked up, with the type
    // itself as the last resort.
    return Grouped(double(amount)) + " " + (icon.empty() ? Named("log.merit." + type, type) : icon);
}

static std::string ItemName(const GameLogItem& item) {
    // What these three return goes into the line as it is; escaping is done here just for the name
    // in the last line.
    if (item.t == ItemTypes::STONE) return StoneItem::ColoredName(item.e);
    if (item.t == ItemTypes::HERB) return PotionItem::HerbName(item.e);
    if (item.t == ItemTypes::SEED) return SeedItem::LogName(item.e);
    return Literal(Names::Item(item.t, item.e)).escaped;
}

static std::string Item(const GameLogItem& item) {
    // item.k picks the form, and the use of the other fields changes with it. Here item.s is
    // passed as the skin and item.t as the building, while for merit and currency item.q is the
    // amount. A kind without a line of its own falls through to the end and is named as an
    // ordinary item.
    if (item.k == "bskin") return BuildingSkin(item.s, item.t);
    if (item.k == "skin") return Counted(L10n::Format("log.skin", Literal(Names::Item(item.t)).escaped), item);
    if (item.k == "mount") return Counted(Literal(Names::Mount(item.t, item.e)).escaped, item);
    if (item.k == "merit") return Merit(item.t, item.q);
    if (item.k == "outfit")
        return item.t.empty() ? L10n::Get("log.outfit.unnamed")
                              : L10n::Format("log.outfit", Plain(Names::Given("outfit", item.t)));
    // A stat is a bare name: neither an icon nor a quantity is added.
    if (item.k == "stat") return StatName(item.t);
    if (item.k == "currency") return QuestTextBuilder::CurrencyAmountToken(item.t, item.q);
    return Counted(ItemName(item), item);
}

static std::string Joined(const std::vector<std::string>& texts) {
    std::string joined;
    // The separator is chosen before the text is appended, so the first one gets none: "a" and "b"
    // become "a, b". No texts at all give an empty string.
    for (const std::string& text : texts) joined += (joined.empty() ? "" : ", ") + text;
    return joined;
}

static std::string Items(const Entry& entry, std::string_view key = "items") {
    std::vector<std::string> texts;
    for (const GameLogItem& item : entry.Items(key)) texts.push_back(Item(item));
    return Joined(texts);
}

static std::string Born(const Entry& entry) {
    std::vector<std::string> texts;
    // The flag belongs to the entry and not to one item, so with it each of the newborn gets the
    // wording for a mutation.
    for (const GameLogItem& item : entry.Items("items"))
        texts.push_back(entry.Flag("mutated") ? L10n::Format("log.breed.mutation", Item(item)) : Item(item));
    return Joined(texts);
}

// Zero is written out like any other amount. Where zero should say nothing, the caller tests
// first, as FeePart and Killed do.
static std::string Currency(const char* currency, const Entry& entry, std::string_view key) {
    return QuestTextBuilder::CurrencyAmountToken(currency, entry.Num(key));
}

static std::string RedDiamonds(const Entry& entry, std::string_view key) { return Currency("red_diamond", entry, key); }

// With two decimals at most.
static std::string Decimal(const Entry& entry, std::string_view key) {
    const std::string text = entry.Str(key);
    double number = 0;
    // The field is read as text first, so that something that isn't a number can still be shown as
    // it came. An empty field ends as a question mark.
    return ParseNumber(text, number) ? Filled("{0:0.##}", number) : Plain(text);
}

// ---- what may follow a sentence

static std::string ListPart(const char* key, const Entry& entry, std::string_view list) {
    // The test comes before the formatting: otherwise an empty list would leave the words of the
    // part standing with nothing in them.
    return entry.Items(list).empty() ? "" : L10n::Format(key, Items(entry, list));
}

// The fee is gold, and is told only above zero.
static std::string FeePart(const Entry& entry) {
    return entry.Num("gold") > 0 ? L10n::Format("log.part.fee", Currency("gold", entry, "gold")) : "";
}

static std::string CostPart(const Entry& entry) {
    // What came from the storage is told only together with a cost: an entry that has just the
    // storage list gets neither part.
    if (entry.Items("cost").empty()) return "";
    return ListPart("log.clan.part.cost", entry, "cost") + ListPart("log.clan.part.from_storage", entry, "storage");
}

static std::string NumberPart(const char* key, const Entry& entry, std::string_view number) {
    // Zero and below leave the whole part out, so this suits only numbers for which zero is
    // nothing worth telling.
    return entry.Num(number) > 0 ? L10n::Format(key, entry.Num(number)) : "";
}

static std::string LevelLostPart(const Entry& entry) { return NumberPart("log.clan.part.level_lost", entry, "level"); }

static std::string FlagPart(const char* key, const Entry& entry, std::string_view flag) {
    return entry.Flag(flag) ? L10n::Get(key) : "";
}

// ---- the longer sentences of a player's log

static std::string ArenaLost(const Entry& entry) {
    std::string text = L10n::Format("log.arena_lose", Items(entry), ArenaFoe(entry));
    const std::string stat = entry.Str("stat");
    // Merit goes first: an entry with both merit and a stat tells of the merit alone, and with
    // neither the sentence goes on without such a part. The dormant flag matters only for the
    // stat, where it picks between two texts.
    if (entry.Num("merit") > 0)
        text += L10n::Get("log.part.arena_lost_merit");
    else if (!stat.empty())
        text +=
            L10n::Format(entry.Flag("dormant") ? "log.part.arena_lost_dormant" : "log.part.arena_lost", StatName(stat));
    // Being out is independent of what was lost, so it may follow any of the cases above.
    return text + FlagPart("log.part.arena_out", entry, "out");
}

static std::string BabyGrown(const Entry& entry) {
    const std::string boost = entry.Flag("boost") ? L10n::Format("log.part.baby_boost", RedDiamonds(entry, "rd")) : "";
    // The order of the parts is the order in which they are read: the growth, the boost and its
    // price, what was got, what was lost, and last that it is grown up.
    return L10n::Format("log.baby_grow", Items(entry)) + boost + ListPart("log.part.baby_got", entry, "got") +
           NumberPart("log.part.baby_lost", entry, "lost") + FlagPart("log.part.baby_adult", entry, "adult");
}

static std::string BossBeaten(const Entry& entry) {
    const std::string boss = Plain(Names::Monster(entry.Str("boss"), entry.Str("boss")));
    const int64_t rank = entry.Num("rank");
    // Ranks count from 1; anything lower picks the sentence that has no place for a rank.
    return (rank >= 1 ? L10n::Format("log.boss", boss, rank) : L10n::Format("log.boss.norank", boss)) +
           ListPart("log.part.received", entry, "items");
}

static std::string Died(const Entry& entry) {
    const std::string name = entry.Str("name"), by = entry.Str("by");
    // A name in the entry wins over "by", which is looked up as a monster. When both lead to
    // nothing, the sentence tells of the death alone.
    const std::string killer = name.empty() ? Names::Monster(by, by) : name;
    return (killer.empty() ? L10n::Get("log.death") : L10n::Format("log.death.by", Enemy(killer))) +
           ListPart("log.part.lost", entry, "lost");
}

static std::string Killed(const Entry& entry) {
    // Gathered first, so that gold and merit share one part: both are joined by a comma, one
    // stands alone, and with neither the part is left out.
    std::vector<std::string> gains;
    if (entry.Num("gold") > 0) gains.push_back(Currency("gold", entry, "gold"));
    if (entry.Num("merit") > 0) gains.push_back(Merit("war_merit", entry.Num("merit")));
    return L10n::Format("log.kill", Enemy(entry.Str("name"))) +
           (gains.empty() ? "" : L10n::Format("log.part.received", Joined(gains)));
}

static std::string Harvested(const Entry& entry) {
    // The order matters when both flags are set: the text for a cross wins over the one for a
    // missing seed.
    const char* key = entry.Flag("cross")    ? "log.garden_harvest_cross"
                      : entry.Flag("noSeed") ? "log.garden_harvest_no_seed"
                                             : "log.garden_harvest";
    return L10n::Format(key, Items(entry));
}

static std::string SeasonBegun(const Entry& entry) {
    // The space is put in here. The other optional parts are appended without one, so any gap
    // before them has to be in their own text.
    const std::string locked =
        entry.Num("locked") >= 1 ? " " + L10n::Format("log.season_start.locked", entry.Num("locked")) : "";
    return L10n::Format("log.season_start", Currency("gold", entry, "gold")) + locked;
}

// What is spent becomes something else, or is lost.
static std::string Turned(const Entry& entry, const char* success, const char* failure) {
    const std::string used = Items(entry, "used");
    // The success text takes two arguments, what was used and then what came of it; the failure
    // text takes just the first. The fee follows in both cases.
    return (entry.Flag("success") ? L10n::Format(success, used, Items(entry)) : L10n::Format(failure, used)) +
           FeePart(entry);
}

static std::string SeedCloned(const Entry& entry) {
    const std::string used = Items(entry, "used");
    // Not done by Turned, because the success text has its arguments the other way round: first
    // the new seed, then what was used.
    return (entry.Flag("success") ? L10n::Format("log.seed_clone_ok", Items(entry), used)
                                  : L10n::Format("log.seed_clone_fail", used)) +
           FeePart(entry);
}

static std::string Enhanced(const Entry& entry) {
    // Five arguments in a fixed order: the stone, its stat, the value before, the value after, and
    // what was used up. A translated text relies on these places.
    return L10n::Format("log.stone_enhance", Items(entry), StatName(entry.Str("stat")), Decimal(entry, "from"),
                        Decimal(entry, "to"), Items(entry, "used")) +
           FeePart(entry);
}

// ---- and of a clan's

static std::string Actor(const Entry& entry) { return Ally(entry.Str("actor")); }
static std::string Target(const Entry& entry) { return Ally(entry.Str("target")); }

// In this helper and the four below it the actor is the first argument, and what he acts on, if
// anything, the second. A text used with them has to keep to that order.
static std::string ByActor(const char* key, const Entry& entry) { return L10n::Format(key, Actor(entry)); }
static std::string ActorAndItems(const char* key, const Entry& entry) {
    return L10n::Format(key, Actor(entry), Items(entry));
}
static std::string ActorAndTarget(const char* key, const Entry& entry) {
    return L10n::Format(key, Actor(entry), Target(entry));
}
static std::string ActorAndBuilding(const char* key, const Entry& entry) {
    return L10n::Format(key, Actor(entry), Building(entry.Str("building")));
}
static std::string ActorAndPet(const char* key, const Entry& entry) {
    return L10n::Format(key, Actor(entry), Pet(entry.Str("pet")));
}

// Something of the clan's is lost, to an enemy when there is one.
static std::string LostTo(const Entry& entry, const std::string& what, const char* key, const char* keyWithEnemy) {
    const std::string enemy = entry.Str("enemy");
    // The lost thing stays the first argument in both texts, and the enemy comes second. Callers
    // must give two keys, since the text without an enemy has no place for one.
    return enemy.empty() ? L10n::Format(key, what) : L10n::Format(keyWithEnemy, what, Enemy(enemy));
}

static std::string BuildingDestroyed(const Entry& entry) {
    // The flag changes only the wording of the deadline, which appears when there are hours left
    // to tell.
    const char* deadline = entry.Flag("main") ? "log.clan.part.repair_deadline_main" : "log.clan.part.repair_deadline";
    return LostTo(entry, Building(entry.Str("building")), "log.clan.destroyed", "log.clan.destroyed_by") +
           NumberPart(deadline, entry, "hours");
}

static std::string SkinChanged(const Entry& entry) {
    const std::string skin = entry.Str("skin");
    // An empty skin means that the building has lost its skin, which has a sentence of its own.
    // Without this test the line would name a skin "?".
    if (skin.empty()) return ActorAndBuilding("log.clan.building_skin_removed", entry);
    return L10n::Format("log.clan.building_skin", Actor(entry), BuildingSkin(skin, entry.Str("building")));
}

static std::string MainRaided(const Entry& entry) {
    const std::string enemy = entry.Str("enemy");
    const int64_t level = entry.Num("level"), merit = entry.Num("merit");
    // Either sign is enough: the flag, or a list that has something in it. The items themselves
    // aren't named, only that stones were dropped.
    const bool dropped = entry.Flag("dropped") || !entry.Items("items").empty();
    // With an enemy the level and the merit each move one place back, so the two texts can't share
    // their numbering. The part about the shield ends the line in every case.
    return (enemy.empty() ? L10n::Format("log.clan.main_raided", level, merit)
                          : L10n::Format("log.clan.main_raided_by", Enemy(enemy), level, merit)) +
           (dropped ? L10n::Get("log.clan.part.stones_dropped") : "") +
           FlagPart("log.clan.part.upkeep_dropped", entry, "upkeep") + L10n::Get("log.clan.part.raid_shield");
}

// ---- all kinds of lines

using Sentence = std::string (*)(const Entry&);
using Sentences = std::map<std::string_view, Sentence>;

// The key comes from the type, so "craft" uses the text "log.craft". Renaming a row that uses this
// function, or one of the three below, means renaming its text too. The clan's rows don't use
// them, as their texts begin with "log.clan.".
static std::string WithItems(const Entry& e) { return L10n::Format("log." + e.type, Items(e)); }
static std::string WithItemsOfClan(const Entry& e) {
    return L10n::Format("log." + e.type, Items(e), Plain(e.Str("clan")));
}
static std::string WithPrice(const Entry& e) {
    // The price is shown in red diamonds.
    return L10n::Format("log." + e.type, Items(e), RedDiamonds(e, "price"));
}
static std::string WithUsed(const Entry& e) {
    // What was used comes first, then what it became. Unlike Turned this knows no failure.
    return L10n::Format("log." + e.type, Items(e, "used"), Items(e)) + FeePart(e);
}

// The keys are views of literals, which live as long as the program, so a key made from a
// temporary string has no place here. The values are plain function pointers: a lambda can be one
// only as long as it captures nothing. Rows may stand in any order, but of two rows with the same
// key only one would be kept.
static const Sentences PlayerSentences{
    {"arena_claim", [](const Entry& e) { return L10n::Format("log.arena_claim", Items(e), StatName(e.Str("stat"))); }},
    {"arena_convert",
     [](const Entry& e) { return L10n::Format("log.arena_convert", Items(e), e.Num("merit"), e.Num("gained")); }},
    {"arena_lose", ArenaLost},
    {"arena_register", WithItems},
    {"arena_win", [](const Entry& e) { return L10n::Format("log.arena_win", Items(e), ArenaFoe(e)); }},
    {"arena_withdraw", WithItems},
    {"baby_feed",
     [](const Entry& e) {
         // Without a boost this goes the usual way, to the text "log.baby_feed".
         return e.Flag("boost") ? L10n::Format("log.baby_feed.boost", Items(e), RedDiamonds(e, "rd")) : WithItems(e);
     }},
    {"baby_grow", BabyGrown},
    {"boss", BossBeaten},
    {"breed", [](const Entry& e) { return L10n::Format("log.breed", Born(e)); }},
    {"clan_raid", [](const Entry& e) { return L10n::Format("log.clan_raid", Plain(e.Str("clan")), e.Num("level")); }},
    {"clan_stone_deposit", WithItemsOfClan},
    {"clan_stone_withdraw", WithItemsOfClan},
    {"clan_upkeep_deposit", WithItemsOfClan},
    {"clan_upkeep_withdraw", WithItemsOfClan},
    {"cook", WithItems},
    {"craft", WithItems},
    {"death", Died},
    {"garden_harvest", Harvested},
    {"garden_remove", WithItems},
    {"garden_sow", WithItems},
    {"kill", Killed},
    {"loot", WithItems},
    {"market_buy", WithPrice},
    {"market_cancel", WithItems},
    {"market_expired", WithItems},
    {"market_list",
     [](const Entry& e) {
         // Price and fee are both in red diamonds, and the text tells them apart only by their
         // place.
         return L10n::Format("log.market_list", Items(e), RedDiamonds(e, "price"), RedDiamonds(e, "fee"));
     }},
    {"market_sold",
     [](const Entry& e) { return L10n::Format("log.market_sold", Items(e), RedDiamonds(e, "received")); }},
    {"npc_trade", WithItems},
    {"npc_trade_reset",
     [](const Entry& e) {
         // An entry that names no item gets the general word for one, so that the sentence has no
         // hole.
         return L10n::Format("log.npc_trade_reset", e.Items("items").empty() ? L10n::Get("msg.item") : Items(e),
                             RedDiamonds(e, "cost"));
     }},
    {"potion_extract",
     [](const Entry& e) { return L10n::Format("log.potion_extract", Items(e, "used"), e.Num("hp")) + FeePart(e); }},
    {"potion_use", [](const Entry& e) { return L10n::Format("log.potion_use", e.Num("hp"), e.Num("heal")); }},
    {"quest_claim",
     [](const Entry& e) { return L10n::Format("log.quest_claim", Currency("quest_point", e, "point")); }},
    {"quest_done", [](const Entry& e) { return L10n::Format("log.quest_done", e.Num("done"), e.Num("total")); }},
    {"rename", [](const Entry& e) { return L10n::Format("log.rename", Plain(e.Str("from")), Plain(e.Str("to"))); }},
    {"season_start", SeasonBegun},
    {"seed_clone", SeedCloned},
    {"sell", [](const Entry& e) { return WithItems(e) + ListPart("log.part.received", e, "received"); }},
    {"shop_buy", WithPrice},
    {"stone_combine", [](const Entry& e) { return Turned(e, "log.stone_combine", "log.stone_combine.fail"); }},
    {"stone_decompose_mount",
     [](const Entry& e) { return Turned(e, "log.stone_decompose_mount", "log.stone_decompose_mount.fail"); }},
    {"stone_decompose_outfit", WithUsed},
    {"stone_enhance", Enhanced},
    {"stone_harvest_on", [](const Entry&) { return L10n::Get("log.stone_harvest_on"); }},
    {"stone_split", WithUsed},
    {"topup", [](const Entry& e) { return L10n::Format("log.topup", RedDiamonds(e, "rd")); }},
};

// Works like the table above, with the same rules for keys and lambdas. The texts are named in
// full here, because several differ from the type: "building_build" uses "log.clan.build".
static const Sentences ClanSentences{
    {"build_mode",
     [](const Entry& e) { return ByActor(e.Flag("on") ? "log.clan.build_mode_on" : "log.clan.build_mode_off", e); }},
    {"building_build", [](const Entry& e) { return ActorAndBuilding("log.clan.build", e) + CostPart(e); }},
    {"building_decayed", [](const Entry& e) { return L10n::Format("log.clan.decayed", Building(e.Str("building"))); }},
    {"building_delete", [](const Entry& e) { return ActorAndBuilding("log.clan.delete", e); }},
    {"building_destroyed", BuildingDestroyed},
    {"building_repair", [](const Entry& e) { return ActorAndBuilding("log.clan.repair", e) + CostPart(e); }},
    {"building_skin", SkinChanged},
    {"building_upgrade",
     [](const Entry& e) {
         // Written out, since ActorAndBuilding has no place for the level as a third argument.
         return L10n::Format("log.clan.upgrade", Actor(e), Building(e.Str("building")), e.Num("level")) + CostPart(e);
     }},
    {"clan_create", [](const Entry& e) { return ByActor("log.clan.create", e); }},
    {"clan_daily_merit",
     [](const Entry& e) { return L10n::Format("log.clan.daily_merit", e.Num("level"), e.Num("merit")); }},
    {"clan_level_up", [](const Entry& e) { return L10n::Format("log.clan.level_up", Actor(e), e.Num("level")); }},
    {"garden_cross",
     [](const Entry& e) {
         // The seed is a bare number in this entry and not an item of a list, so Items can't name
         // it.
         return L10n::Format("log.clan.garden_cross", Actor(e),
                             SeedItem::LogName(Saturated<int>(double(e.Num("seed")))));
     }},
    {"leader_transfer", [](const Entry& e) { return ActorAndTarget("log.clan.transfer", e); }},
    {"level_stone_deposit", [](const Entry& e) { return ActorAndItems("log.clan.level_stone_deposit", e); }},
    {"level_stone_withdraw", [](const Entry& e) { return ActorAndItems("log.clan.level_stone_withdraw", e); }},
    {"main_raided", MainRaided},
    {"member_invite", [](const Entry& e) { return ActorAndTarget("log.clan.invite", e); }},
    {"member_join", [](const Entry& e) { return ByActor("log.clan.join", e); }},
    {"member_kick", [](const Entry& e) { return ActorAndTarget("log.clan.kick", e); }},
    {"member_leave", [](const Entry& e) { return ByActor("log.clan.leave", e); }},
    {"pet_feed",
     [](const Entry& e) { return ActorAndPet("log.clan.pet_feed", e) + FlagPart("log.clan.part.adult", e, "adult"); }},
    {"pet_killed",
     [](const Entry& e) { return LostTo(e, Pet(e.Str("pet")), "log.clan.pet_killed", "log.clan.pet_killed_by"); }},
    {"pet_preyed", [](const Entry& e) { return L10n::Format("log.clan.pet_preyed", Pet(e.Str("pet"))); }},
    {"pet_put", [](const Entry& e) { return ActorAndPet("log.clan.pet_put", e); }},
    {"pet_return", [](const Entry& e) { return ActorAndPet("log.clan.pet_return", e); }},
    {"pet_revive", [](const Entry& e) { return ActorAndPet("log.clan.pet_revive", e); }},
    {"pet_starved", [](const Entry& e) { return L10n::Format("log.clan.pet_starved", Pet(e.Str("pet"))); }},
    {"pet_take", [](const Entry& e) { return ActorAndPet("log.clan.pet_take", e); }},
    {"rank_change",
     [](const Entry& e) {
         // The flag picks the text alone; both take the actor, the target and the rank in the same
         // order.
         return L10n::Format(e.Flag("up") ? "log.clan.rank_up" : "log.clan.rank_down", Actor(e), Target(e), Rank(e));
     }},
    {"storage_deposit", [](const Entry& e) { return ActorAndItems("log.clan.deposit", e); }},
    {"storage_perm",
     [](const Entry& e) {
         // The permission is given to a rank and not to a member, hence Rank where others have a
         // target.
         return L10n::Format(e.Flag("allowed") ? "log.clan.perm_on" : "log.clan.perm_off", Actor(e), Rank(e));
     }},
    {"storage_withdraw", [](const Entry& e) { return ActorAndItems("log.clan.withdraw", e); }},
    {"upkeep_deposit", [](const Entry& e) { return ActorAndItems("log.clan.upkeep_deposit", e); }},
    {"upkeep_lost", [](const Entry& e) { return L10n::Get("log.clan.upkeep_lost") + LevelLostPart(e); }},
    {"upkeep_restored", [](const Entry&) { return L10n::Get("log.clan.upkeep_restored"); }},
    {"upkeep_unpaid", [](const Entry& e) { return L10n::Format("log.clan.upkeep_unpaid", e.Num("hours")); }},
    {"upkeep_withdraw", [](const Entry& e) { return ActorAndItems("log.clan.upkeep_withdraw", e); }},
    {"zone_create", [](const Entry& e) { return ByActor("log.clan.zone_create", e) + CostPart(e); }},
    {"zone_delete", [](const Entry& e) { return ByActor("log.clan.zone_delete", e) + LevelLostPart(e); }},
    {"zone_expand",
     [](const Entry& e) { return L10n::Format("log.clan.zone_expand", Actor(e), e.Num("size")) + CostPart(e); }},
    {"zone_lost", [](const Entry& e) { return L10n::Get("log.clan.zone_lost") + LevelLostPart(e); }},
};

static std::string Body(const Entry& entry) {
    // The player's table is asked first, so a type that stood in both would get the player's
    // sentence, even in a clan's log.
    for (const Sentences* sentences : {&PlayerSentences, &ClanSentences})
        if (const auto found = sentences->find(entry.type); found != sentences->end()) return found->second(entry);
    // A type that neither table knows still makes a line: the text "log." plus the type if there
    // is one, or else the bare type.
    return Named("log." + entry.type, entry.type);
}

// The device's own time, with the day when it wasn't today.
static std::string TimeLabel(int64_t atMs) {
    // Without a time the label keeps its place with dashes, where the conversion would show a
    // moment of 1970 or before.
    if (atMs <= 0) return "--:--";
    const std::tm at = LocalTime(atMs);
    // Day before month, and tm_mon counts from 0: the 5th of March has 5 and 2, and becomes "05/03
    // ". The year isn't shown.
    return (IsToday(at) ? "" : Filled("{0:D2}/{1:D2} ", at.tm_mday, at.tm_mon + 1)) + HoursAndMinutes(at);
}

std::string LogTextBuilder::Build(const GameLogEntry& entry) {
    // The brackets are inside the colour, so the whole label stands back behind the sentence.
    return Coloured("[" + TimeLabel(entry.at) + "]", TIME_COLOR) + " " + Body(entry);
}
