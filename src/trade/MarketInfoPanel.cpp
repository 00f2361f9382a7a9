/*
 * Shows one market listing in detail and asks before buying it. The listing's flat fields are
 * turned into a BagEntry by GoodsOf, so that items and mounts can use the same description as the
 * player's own things; outfits have no such entry and get a page from AddOutfit. OnBuyClicked
 * sends the purchase after a confirmation, and the answer is handled by MarketController.
 */
#include "trade/MarketInfoPanel.h"

#include "bag/EntryAbout.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/AvatarSnapshotService.h"
#include "items/EntryTexts.h"
#include "items/OutfitRarityColor.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestTextBuilder.h"
#include "items/StatRowUI.h"
#include "items/StoneItem.h"
#include "session/NetworkSender.h"
#include "ui/BabyStageHelper.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/LocalTime.h"
#include "ui/Names.h"
#include "ui/PromptManager.h"

// The listing is handed to the new panel, whose OnBuild and purchase work from _listing.
MarketInfoPanel& MarketInfoPanel::Show(Component& owner, const MarketListing& listing) {
    return OpenFor<MarketInfoPanel>(owner, "MarketInfo", listing);
}

// ---- what it is

static PlayerItem ItemOf(const MarketListing& listing) {
    PlayerItem item;
    item.itemType = listing.itemType;
    item.itemName = listing.itemName;
    item.evolved = listing.evolved;
    item.quantity = 1;
    // A listing without stats shows its extra effects in their place.
    item.stats = listing.stats.empty() ? listing.extEffects : listing.stats;
    item.extEffects = listing.extEffects;
    // Changes the item as it was filled above, so it stays behind the assignments.
    MoveRefineCount(item);
    return item;
}

static PlayerMount MountOf(const MarketListing& listing) {
    PlayerMount mount;
    // The inner mount has to be created before the next line can write its name.
    mount.mount.emplace().type = listing.mountType;
    mount.mount->name = listing.itemName;
    mount.evolved = listing.mountEvolved;
    mount.gender = listing.mountGender;
    mount.allowBreed = listing.allowBreed;
    mount.ext_effect = listing.ext_effect;
    mount.baby_effect = listing.baby_effect;
    // Bonuses of 0 or less are dropped, so they don't turn up as lines of the description.
    for (const Stat& bonus : listing.evo_effect)
        if (bonus.value > 0) mount.evo_effect.push_back(bonus);
    mount.evo_rarity = listing.evo_rarity;
    return mount;
}

// Anything but an item or a mount gives an empty entry, which tests as false. Title, OnBuild and
// the market's cells take that as the sign of an outfit.
BagEntry MarketInfoPanel::GoodsOf(const MarketListing& listing) {
    if (listing.type == "item") return BagEntry(ItemOf(listing));
    return listing.type == "mount" ? BagEntry(MountOf(listing)) : BagEntry();
}

// Null for anything else; an outfit is drawn from its slots and has no single icon.
const Sprite* MarketInfoPanel::LoadIcon(const MarketListing& listing) {
    if (listing.type == "item") return IconLoader::LoadItemIconByType(listing.itemType, listing.evolved);
    return listing.type == "mount" ? IconLoader::LoadMountIconByType(listing.mountType, listing.mountEvolved) : nullptr;
}

std::string MarketInfoPanel::Title() const {
    const BagEntry goods = GoodsOf(_listing);
    // Both ways give text that is ready for markup: the label is resolved, and the outfit's name
    // is escaped.
    return goods ? GetDisplayName(goods).Resolved() : Literal(Names::Given("outfit", _listing.itemName)).escaped;
}

// ---- the card

static void AddFact(Box& page, Label name, Label value) {
    // The value is read as markup, which the price needs for its currency token. Plain text such
    // as a seller's name must therefore come as a Literal.
    auto& row = page.Row({.gap = 16});
    row.Text(std::move(name), {.colour = Palette::Quiet, .width = Fit});
    row.Text(std::move(value), {.align = Align::Right, .markup = true, .lines = 1, .width = Fill});
}

void MarketInfoPanel::OnBuild() {
    auto& box = Window(*this, "market.listing", {.width = 880, .name = "listing"});
    // The description is told that the goods aren't the player's own.
    if (const BagEntry goods = GoodsOf(_listing))
        AddEntryAbout(box, goods, {.isOwn = false});
    else
        AddOutfit(box);

    auto& sale = box.Column({.frame = "ui/page", .padding = All(28), .gap = 12});
    // Growth is shown only for a baby whose number of stages is known; a total of 0 leaves the
    // line out.
    if (_listing.isBaby && _listing.stageTotal > 0)
        AddFact(sale, "market.growth",
                BabyStageHelper::StageProgressLabel(_listing.stageIndex, _listing.stageTotal) + " " +
                    BabyStageHelper::FormatSeconds(_listing.countdownSeconds));
    AddFact(sale, "market.seller", Literal(_listing.sellerName));
    AddFact(sale, "market.since", Literal(FormatDate(_listing.createdAt)));
    AddFact(sale, "market.price", QuestTextBuilder::CurrencyAmountToken("red_diamond", _listing.price));

    auto& answers = box.Row({.gap = 32});
    answers.Button("ui.common.cancel", [this] { Close(); }, {.style = ButtonStyle::Blue, .name = "cancelPurchase"});
    answers.Button("market.buy", [this] { OnBuyClicked(); }, {.style = ButtonStyle::Green, .name = "buy"});
}

// Draws the whole outfit on the left and lists its slots beside it, each with its icon and its
// bonus in the colour of the bonus's rarity.
void MarketInfoPanel::AddOutfit(Box& box) {
    auto& page = box.Row({.frame = "ui/page", .padding = All(28), .gap = 28});
    auto& outfit = page.Add<AvatarView>({.width = 232, .height = 240});
    AvatarSnapshotService::RenderOutfitInto(_listing.outfitSlots, outfit);
    auto& about = page.Column({.gap = 12});
    about.Heading(Literal(Names::Given("outfit", _listing.itemName)),
                  {.minSize = TextSize::Normal, .lines = 1, .width = Fill});
    for (const OutfitSlotData& slot : _listing.outfitSlots) {
        auto& line = about.Row({.gap = 16});
        line.Add<Image>({}, IconLoader::LoadItemIconByType(slot.slotType, slot.evolved));
        // A bonus of 5 with an activeSet of 2 reads "+5 (2)".
        StatRowUI::In(line, {.gap = 8, .width = Fit})
            .SetRaw(slot.bonusStat, Filled("+{0} ({1})", Rounded(slot.bonusValue), slot.activeSet),
                    OutfitRarityColor::GetColorFromRarity(slot.bonusRarity));
    }
    about.Text("market.outfit.desc", {.colour = Palette::Quiet});
}

// Servers that name no zone mean UTC.
std::string MarketInfoPanel::FormatDate(const std::string& createdAt) {
    // The first try adds a "Z", which makes a time without a zone UTC. One that names its zone
    // doesn't parse with the extra letter and is read as it stands by the second try. What neither
    // can read is shown unchanged.
    int64_t unixMs = 0;
    if (!ParseIsoTime(createdAt + "Z", unixMs) && !ParseIsoTime(createdAt, unixMs)) return createdAt;
    const std::tm local = LocalTime(unixMs);
    // std::tm counts months from 0 and years from 1900: a tm_mday of 5, tm_mon of 0 and tm_year of
    // 100 give "05/01/2000 ", with the time behind it.
    return Filled("{0:D2}/{1:D2}/{2} ", local.tm_mday, local.tm_mon + 1, local.tm_year + 1900) + HoursAndMinutes(local);
}

// ---- the purchase

void MarketInfoPanel::OnBuyClicked() {
    // Who can't pay isn't asked the question, and nothing is sent.
    if (PlayerCurrencyManager::IsShortOf(CurrencyType::red_diamond, _listing.price)) return;
    const BagEntry goods = GoodsOf(_listing);
    // The colour of a stone's name is made for dark frames, and a question is light.
    const bool isStone = goods.IsItemOf(ItemTypes::STONE);
    // Item() is read only for a stone, where the entry is known to hold an item.
    const std::string title = isStone ? StoneItem::DisplayName(goods.Item()->evolved, _listing.itemName) : Title();
    // A listing whose name comes out empty is called by a general word, so the question has no
    // gap.
    const std::string name = title.empty() ? L10n::Get("msg.item") : title;
    const std::string price = QuestTextBuilder::CurrencyAmountToken("red_diamond", _listing.price);
    // Only the id is captured, so the request doesn't depend on this panel. It isn't closed here:
    // MarketController does that once the purchase has succeeded or the listing is missing from a
    // new page.
    PromptManager::ShowConfirm(*this, "market.buy", L10n::Format("ui.market.buy_confirm", name, price),
                               [id = _listing.id] { NetworkSender::SendMarketBuy(id); });
}
