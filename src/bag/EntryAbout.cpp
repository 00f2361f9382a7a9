/*
 * Builds the description of one bag entry into a box that the caller owns: a head with cell, name
 * and bonus, then a page with its lines and the descriptive text. Pieces and mounts part ways
 * early, in the bonus as well as in the lines, since their data lie in different structures.
 * Nothing is kept between calls; the widgets are filled once from the entry as it is then. The
 * entry must hold an item or a mount, because whatever is not an item is read as a mount.
 */
#include "bag/EntryAbout.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/EntryTexts.h"
#include "items/EquipmentManager.h"
#include "items/OutfitRarityColor.h"
#include "items/PlayerStatsUI.h"
#include "items/PotionItem.h"
#include "items/SeedItem.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "items/StoneItem.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

// ---- what it is

// The bonus of a piece that has evolved, of an outfit, a mount or a pet.
static void AddReward(Box& names, const BagEntry& entry, bool isOwn) {
    // A row is made only when there is a bonus to put in it, so that an entry without one leaves
    // no empty row in the column.
    const auto add = [&]() -> StatRowUI& { return StatRowUI::In(names.Row({.width = Fit}), {.gap = 8, .width = Fit}); };
    if (const PlayerItem* item = entry.Item()) {
        constexpr std::string_view plain[] = {ItemTypes::RUNE, ItemTypes::FOOD,   ItemTypes::SOUP, ItemTypes::STONE,
                                              ItemTypes::HERB, ItemTypes::POTION, ItemTypes::SEED};
        const bool isPlain = std::ranges::any_of(plain, [&](auto type) { return entry.IsItemOf(type); });
        // For these types evolved has other uses, such as the tier of a seed or the stat of a
        // food, so a value above 0 does not mean that the piece has evolved.
        if (isPlain || item->evolved <= 0 || item->evoStats.empty()) return;
        const Stat& bonus = item->evoStats.front();
        StatRowUI& row = add();
        row.SetEvolved(bonus.key, bonus.value, item->activeSet);
        // One's own piece tells whether the set bonus works at present. For somebody else's that
        // can't be told from the player's equipment, so the row shows rarity instead.
        if (isOwn) return row.SetActivated(EquipmentManager::IsOutfitSetActivated(*item));
        // The rarity that came with the piece decides the colour. Only when it is empty is the
        // colour derived from the bonus value and the set.
        row.SetRowColor(item->evoRarity.empty() ? OutfitRarityColor::GetColor(bonus.value, item->activeSet)
                                                : OutfitRarityColor::GetColorFromRarity(item->evoRarity));
        return;
    }
    const PlayerMount& mount = *entry.Mount();
    // A pet's bonus hangs on its effect type alone. A mount of one's own shows its bonus only
    // after evolving, while one from elsewhere shows it even at evolved 0, provided there is an
    // effect to show.
    if (mount.isPet && !mount.petEffectType.empty())
        add().SetMountEvolved(mount.petEffectType, mount.petEffectRate, mount.petRarity);
    if (!mount.isPet && (mount.evolved > 0 || !isOwn) && !mount.evo_effect.empty())
        add().SetMountEvolved(mount.evo_effect.front().key, mount.evo_effect.front().value, mount.evo_rarity);
}

static void AddElement(Box& names, const std::string& element) {
    if (element.empty()) return;
    auto& row = names.Row({.gap = 12, .width = Fit});
    // An element without an icon still gets its name, and one without a translation shows its raw
    // key.
    if (const Sprite* icon = IconLoader::LoadElementIcon(element)) row.Image(icon->name);
    row.Text(Literal(L10n::GetOrFallback("pet.element." + element, element)), {.width = Fit, .name = "element"});
}

static void AddHead(Box& box, const BagEntry& entry, const EntryAboutOptions& options) {
    auto& head = box.Row({.gap = 20});
    head.Add<UIInventoryItem>({.width = 144, .height = 144}).SetData(entry, options.stackQuantity);
    auto& names = head.Column({.gap = 8});
    names.Row({.frame = "ui/toast", .padding = Sides(28, 12), .width = ::Fill})
        .Heading(GetDisplayName(entry), {.colour = Palette::Gold,
                                         .minSize = TextSize::Normal,
                                         .markup = true,
                                         .lines = 1,
                                         .width = ::Fill,
                                         .name = "itemName"});
    AddReward(names, entry, options.isOwn);
    const PlayerMount* mount = entry.Mount();
    // Items are done here. A pet goes on with its element, and any other mount with its gender
    // and, where it applies, the note that it can't breed.
    if (!mount) return;
    if (mount->isPet) return AddElement(names, mount->petElement);
    auto& kind = names.Row({.gap = 12, .width = Fit});
    // Only 1 counts as male; every other value is shown as female.
    kind.Image(mount->gender == 1 ? "Icons/Inline/male" : "Icons/Inline/female", {.width = 36});
    kind.Text(mount->gender == 1 ? "ui.mount.male" : "ui.mount.female", {.width = Fit});
    if (!mount->allowBreed) kind.Text("ui.mount.no_breeding", {.colour = Palette::Quiet, .width = Fit});
}

// ---- what it does

static void AddLine(Box& page, std::string_view key, const std::string& text, Colour colour = Palette::OnPaper) {
    // All lines of the page pass through here, so that they share one layout whatever kind of
    // thing they describe.
    PlayerStatsUI::In(page).ShowText(key, text, colour);
}

static void AddLine(Box& page, const Stat& line) {
    AddLine(page, line.key, StatRowUI::FormatGain(line.key, line.value),
            StatRarityResolver::GetColor(line.key, line.value));
}

// One by one, as the smith strikes them into a piece, up to what anybody would read.
static void AddRuneLines(Box& page, const PlayerItem& rune) {
    // The limit is shared by all stats of the rune, not given to each. With two stats of 30, the
    // first takes 30 lines and leaves 20, so the second is cut to 20. The clamp also turns a
    // negative value into no lines at all.
    int left = 50;
    for (const Stat& line : rune.stats)
        for (int i = std::clamp(Rounded(line.value), 0, left); i > 0; --i, --left)
            AddLine(page, line.key, L10n::Get("ui.item.rune_line"));
}

static void AddFoodLine(Box& page, const PlayerItem& food) {
    // Food without effects of its own names its stat by using evolved as an index into
    // PlayerStatNames. The check keeps that index within the table; if it fails, no line is added.
    const bool isKnown = food.evolved >= 0 && food.evolved < int(PlayerStatNames.size());
    if (!food.extEffects.empty())
        AddLine(page, food.extEffects.front().key, "");
    else if (isKnown)
        AddLine(page, PlayerStatNames[size_t(food.evolved)], "");
}

static void AddSeedLines(Box& page, const PlayerItem& seed) {
    // Healing and its colour go by the tier, but the yield is worked out from evolved itself.
    // Passing the tier to Yield would mix up the two scales.
    const int tier = SeedItem::Tier(seed.evolved);
    AddLine(page, "Healing", Filled("+{0}", SeedItem::Value(tier)), SeedItem::TierColor(tier));
    AddLine(page, SeedItem::TimeIconKey, SeedItem::GrowTimeText(SeedItem::GrowMinutes * 60000));
    AddLine(page, SeedItem::YieldIconKey, Filled("x{0}", SeedItem::Yield(seed.evolved)));
}

static void AddMountLines(Box& page, const PlayerMount& mount) {
    constexpr Colour ArenaDormantColor{255, 158, 51};
    // A pet takes its lines from its kind, if that is known. Without a kind it falls back to
    // ext_effect, which is what every other mount uses.
    const bool hasKindsLines = mount.isPet && mount.mount;
    for (const Stat& line : hasKindsLines ? mount.mount->stats : mount.ext_effect) AddLine(page, line);
    // For these only the stat is given away; the value is hidden behind a placeholder, and the
    // colours set them apart from the lines that carry numbers.
    for (const Stat& line : mount.baby_effect) AddLine(page, line.key, "???", Palette::Quiet);
    for (const std::string& key : mount.arenaDormant) AddLine(page, key, "!!!", ArenaDormantColor);
}

static void AddStats(Box& page, const BagEntry& entry) {
    if (entry.Mount()) return AddMountLines(page, *entry.Mount());
    const PlayerItem& item = *entry.Item();
    // Rope, pumpkins and stones get no lines even if they carry stats. The page then holds only
    // the description.
    const bool isPlain =
        entry.IsItemOf(ItemTypes::ROPE) || entry.IsItemOf(ItemTypes::PUMPKIN) || StoneItem::IsStone(item);
    // The first match wins, and the general stat list comes last. A new type with lines of its own
    // must be placed before it, or its raw stats are shown instead.
    if (PotionItem::IsHerb(item))
        AddLine(page, "Healing", Filled("+{0}", PotionItem::HerbHp(item.evolved)), PotionItem::HerbColor(item.evolved));
    else if (PotionItem::IsPotion(item))
        AddLine(page, "Healing", Filled("+{0}", PotionItem::HealHp(item)), Palette::DarkGreen);
    else if (SeedItem::IsSeed(item))
        AddSeedLines(page, item);
    else if (entry.IsItemOf(ItemTypes::RUNE))
        AddRuneLines(page, item);
    else if (entry.IsItemOf(ItemTypes::FOOD))
        AddFoodLine(page, item);
    else if (!isPlain)
        for (const Stat& line : item.stats) AddLine(page, line);
}

void AddEntryAbout(Box& box, const BagEntry& entry, const EntryAboutOptions& options) {
    AddHead(box, entry, options);
    auto& page = box.Column({.frame = "ui/page", .padding = All(28), .gap = 12});
    AddStats(page, entry);
    page.Text(GetDescription(entry), {.colour = Palette::Quiet, .markup = true, .name = "itemDescription"});
}
