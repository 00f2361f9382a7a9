/*
 * Shows what the player gained as pictures that pop up over the figure and fly to a counter or
 * button. Handlers turn events into calls of Queue, and ProcessLootQueue starts one Play per
 * waiting picture without waiting for it to end, so several are in the air at once. The same gain
 * can be told by a result and by a list or loot, in either order. For that the class remembers
 * when each item was last fired, and which mounts and outfits the last list had. The targets
 * register themselves by item type, and are looked up anew whenever time has passed.
 */
#include "items/LootDispatcher.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Chance.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/NpcTradeRegistry.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "protocol/Breeding.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/Potions.h"
#include "protocol/Workshops.h"
#include "ui/CanvasOrder.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/SoundManager.h"

namespace {

constexpr int GOLD_PER_ICON = 10, MAX_ICONS_PER_EVENT = 20;
constexpr float iconStagger = 0.14f, entranceDuration = 0.18f, hoverDelay = 0.5f, flyDuration = 0.45f;
constexpr float flyEndScale = 0.4f, iconSize = 96, spawnScatterRadius = 110;
// The figure stands in the middle; what it gained appears over its head and the numbers that rise from it.
constexpr Vec2 spawnOffset{0, -480};

}  // namespace

void LootDispatcher::OnCreate() {
    Canvas& canvas = node.Add<Canvas>(CanvasOrder::Loot);
    canvas.catches = false;

    namespace Events = NetworkEvents;
    Listen(Events::OnPlayerItemLootAnimation,
           [this](const std::string& itemType, int quantity, int) { HandleCurrency(itemType, quantity); });
    // Quest points have their own type, so they find their own target, and get one picture per
    // point up to the limit.
    Listen(QuestSession::OnPointGained, [this](int gained) {
        const char* type = QuestSession::POINT_ITEM_TYPE;
        Queue(type, {IconLoader::LoadQuestPointIcon()}, CalcIconCount(type, gained), gained);
    });
    Listen(InventoryController::OnItemGained, &LootDispatcher::HandleItem);
    Listen(Events::OnLoadPlayerMount, &LootDispatcher::HandleMountSnapshot);
    Listen(Events::OnPlayerOutfitsLoaded, &LootDispatcher::HandleOutfitSnapshot);

    Listen(Events::OnReturnCraftItem, [this](const CraftingResult& result) {
        if (result.item) FireUnlessShown(*result.item);
    });
    Listen(Events::OnCookingResult, [this](const CookingResultMessage& result) {
        if (result.success && result.resultFood) FireUnlessShown(*result.resultFood);
    });
    Listen(Events::OnPotionExtractResult, [this](const PotionExtractResultMessage& result) {
        if (result.success) FireDirectAnimation(std::string(ItemTypes::POTION), 0, 1, false);
    });
    Listen(Events::OnNpcTradeResult, &LootDispatcher::HandleNpcTrade);
    Listen(Events::OnStoneResult, &LootDispatcher::HandleStoneResult);
    // The flag isn't looked at: whether there is a skin decides.
    Listen(Events::OnOpenSkinBoxResult, [this](bool, const std::string&, const PlayerSkinData* skin) {
        if (skin) Queue("skin", {IconLoader::LoadItemIconByType(skin->skinType, skin->evolved)}, 1, 1);
    });
    Listen(Events::OnBreedingResult, &LootDispatcher::HandleBreeding);
    Listen(Events::OnBossReward, &LootDispatcher::HandleBossReward);
}

// ---- what was found or paid

int LootDispatcher::CalcIconCount(const std::string& itemType, int gained) {
    // Rounds up: 1 to 10 gold make one picture, 11 make two, and 250 would make 25 but are held at
    // 20. Other things get a picture each.
    const int icons = itemType == "gold" ? (gained - 1) / GOLD_PER_ICON + 1 : gained;
    return std::clamp(icons, 1, MAX_ICONS_PER_EVENT);
}

// Of things the bag says how many are new.
void LootDispatcher::HandleCurrency(const std::string& itemType, int quantity) {
    const char* currency = CurrencyNameOf(itemType);
    if (quantity <= 0 || !currency) return;
    Queue(currency, {IconLoader::LoadCurrencyIcon(currency)}, CalcIconCount(currency, quantity), quantity);
}

// A list that came before may have counted it already.
void LootDispatcher::HandleItem(const PlayerItem& item, int gained) {
    // A row with nothing left in it is no gain.
    if (item.quantity <= 0) return;
    FireDirectAnimation(item.itemType, item.evolved, std::max(gained, 1), true);
}

// ---- what was made, which results name

// Loot may have told of it just before.
void LootDispatcher::FireUnlessShown(const PlayerItem& item) {
    constexpr double DUP_ANIM_SUPPRESS_WINDOW = 3;
    const auto shown = _lastFireTime.find({item.itemType, item.evolved});
    // Shown at second 10, a result at 12.9 is dropped and one at 13 appears. Type and tier must
    // both match. Only results ask this; HandleItem doesn't, so two quick finds of one kind both
    // appear.
    if (shown != _lastFireTime.end() && Clock::RealTime() < shown->second + DUP_ANIM_SUPPRESS_WINDOW) return;
    FireDirectAnimation(item.itemType, item.evolved, 1, false);
}

void LootDispatcher::FireDirectAnimation(const std::string& itemType, int evolved, int quantity, bool hasLabel) {
    // Counts from the moment of queueing, not from when the picture is seen.
    _lastFireTime[{itemType, evolved}] = Clock::RealTime();
    Queue(itemType, {IconLoader::LoadItemIconByType(itemType, evolved)}, CalcIconCount(itemType, quantity),
          hasLabel ? quantity : 0);
}

// Mounts come with their list, skins out of their box.
void LootDispatcher::HandleNpcTrade(const NpcTradeResultMessage& result) {
    // Null for a refused trade as well as for an id that the registry doesn't know, so one test
    // below covers both.
    const NpcTradeEntry* deal = result.success ? NpcTradeRegistry::FindEntryByTradeId(result.tradeId) : nullptr;
    if (deal && !deal->IsMountTrade() && !deal->IsSkinBoxTrade())
        FireDirectAnimation(deal->resultItemType, deal->resultEvolved, deal->resultQuantity, deal->resultQuantity > 1);
}

void LootDispatcher::HandleStoneResult(const StoneOpResultMessage& result) {
    if (!result.success) return;
    // Stones and seeds share one message, and the operation alone tells which of them the tiers
    // belong to.
    const bool areSeeds = result.op == StoneOpResultMessage::OP_SEED_CLONE;
    for (const StoneGain& gain : result.gained)
        if (gain.count > 0)
            FireDirectAnimation(std::string(areSeeds ? ItemTypes::SEED : ItemTypes::STONE), gain.tier, gain.count,
                                gain.count > 1);
}

// ---- mounts

void LootDispatcher::ShowMount(const std::string& mountType, int evolved, int quantity) {
    // One picture whatever the quantity, which only the label tells. All mounts fly to the target
    // of the general mount type.
    Queue(std::string(ItemTypes::MOUNT), {IconLoader::LoadMountIconByType(mountType, evolved)}, 1, quantity);
}

// Twins come as one picture. The next list must not show them again.
void LootDispatcher::HandleBreeding(const BreedingResultMessage& result) {
    if (!result.babyMount || !result.babyMount->mount) return;
    const PlayerMount& baby = *result.babyMount;
    if (_prevMountIds.contains(baby.id)) return;  // the list came first
    ShowMount(baby.mount->type, baby.evolved, result.babyMountTwin ? 2 : 1);
    // HandleMountSnapshot strikes these ids off again when it meets them, so each silences one
    // appearance.
    _directAnimatedMountIds.insert(baby.id);
    if (result.babyMountTwin) _directAnimatedMountIds.insert(result.babyMountTwin->id);
}

template <class Kinds>
static bool TakeOne(Kinds& kinds, const typename Kinds::value_type& kind) {
    // extract takes out a single element even where the container holds equal ones; erasing by
    // value would take them all, and two rewards of one kind would count as one.
    return !kinds.extract(kind).empty();
}

// Each comes with the list, too, before or after this.
void LootDispatcher::HandleBossReward(const BossRewardMessage& reward) {
    for (const BossRewardMountEntry& mount : reward.mounts) {
        // Matched by type and tier. If the list came first, it has shown the mount and noted its
        // kind, which is used up here. Otherwise the mount is shown now, and its kind is left for
        // the next list to use up.
        if (TakeOne(_listedMounts, {mount.mountType, mount.evolved})) continue;
        ShowMount(mount.mountType, mount.evolved);
        _rewardedMounts.emplace(mount.mountType, mount.evolved);
    }
}

void LootDispatcher::HandleMountSnapshot(const std::vector<PlayerMount>& mounts) {
    // The old ids move out to compare with, while the member fills anew. A mount that is gone is
    // thereby forgotten.
    const std::set<std::string> known = std::exchange(_prevMountIds, {});
    // Only mounts of the latest list can be matched with a reward that comes after it.
    _listedMounts.clear();
    for (const PlayerMount& mount : mounts) {
        _prevMountIds.insert(mount.id);
        if (known.contains(mount.id) || _directAnimatedMountIds.erase(mount.id) > 0) continue;
        const MountKind kind{mount.mount ? mount.mount->type : "", mount.evolved};
        // TakeOne stands first on purpose: a reward that was already shown is used up even by a
        // list that only sets the baseline, and can't swallow a later mount of its kind.
        if (TakeOne(_rewardedMounts, kind) || known.empty()) continue;
        _listedMounts.insert(kind);
        Queue(std::string(ItemTypes::MOUNT), {IconLoader::LoadMountOrPetIcon(mount)}, 1, 1);
    }
    if (known.empty() && !mounts.empty())
        Log::Info(Filled("[LootDispatcher] Mount baseline set: {0} mounts tracked", mounts.size()));
}

// ---- outfits

// Made, bought or won: the list has it sooner or later.
void LootDispatcher::HandleOutfitSnapshot(const std::vector<PlayerOutfitData>& outfits) {
    // The optional tells "no list yet" from "an empty list": after an empty one, the first outfit
    // counts as new.
    const auto known = std::exchange(_prevOutfitIds, std::set<std::string>());
    for (const PlayerOutfitData& outfit : outfits) {
        _prevOutfitIds->insert(outfit.id);
        if (!known || known->contains(outfit.id)) continue;
        Log::Info("[LootDispatcher] New outfit detected: id=" + outfit.id + " name=" + outfit.name);
        // An outfit is one entry with a picture for each slot, so its pieces fly together.
        std::vector<const Sprite*> pieces;
        for (const OutfitSlotData& slot : outfit.slots)
            pieces.push_back(IconLoader::LoadItemIconByType(slot.slotType, slot.evolved));
        Queue("outfit", std::move(pieces), 1, 0);
    }
    if (!known) Log::Info(Filled("[LootDispatcher] Outfit baseline set: {0} outfits tracked", outfits.size()));
}

// ---- how it is shown

// One picture after the other, the first with the number.
void LootDispatcher::Queue(const std::string& itemType, std::vector<const Sprite*> pictures, int icons,
                           int labelQuantity) {
    constexpr size_t MostWaiting = 100;  // what comes later than that belongs to nothing that the player remembers
    // What has no picture is dropped quietly; an outfit that lacks some still shows the rest.
    std::erase(pictures, nullptr);
    if (pictures.empty()) return;
    for (int i = 0; i < icons && _lootQueue.size() < MostWaiting; ++i)
        _lootQueue.push_back({itemType, pictures, i == 0 ? labelQuantity : 0});
    // A loop that is running looks at the queue again after each wait and finds the new entries by
    // itself.
    if (!_isProcessing) Run(ProcessLootQueue());
}

// The more there is, the faster it comes: nobody waits half a minute for his own things.
Task<> LootDispatcher::ProcessLootQueue() {
    constexpr float ManySeconds = 2;
    // Held until the coroutine ends, which keeps Queue from starting a second loop beside it.
    const auto processing = _isProcessing.Take();
    while (!_lootQueue.empty()) {
        // Play takes its gain by value, so the entry may be popped while the picture is still
        // flying.
        Run(Play(_lootQueue.front()));
        _lootQueue.pop_front();
        // With 13 left, 2 / 14 is just above 0.14 and the usual pause holds; with 39 left it is 2
        // / 40 = 0.05 seconds. The 1 also keeps an empty queue from dividing by zero.
        co_await Wait(std::min(iconStagger, ManySeconds / float(_lootQueue.size() + 1)));
    }
}

void LootDispatcher::RegisterDynamicTarget(const std::string& itemType, Element& target) {
    auto& targets = (*_targets)[itemType];
    std::erase_if(targets, [](const Ref<Element>& known) { return !known; });
    // The newest stands last, which is why TargetOf walks backwards.
    targets.push_back(target);
}

// The newest that is on the screen, or else the first one, which only a panel hides. For money that the player had none
// of, the bag's button stands in until its counter is there.
Element* LootDispatcher::TargetOf(const std::string& itemType) {
    const auto own = _targets->find(itemType);
    const auto& targets = own != _targets->end() ? own->second : (*_targets)[""];
    Element* hidden = nullptr;
    for (auto target = targets.rbegin(); target != targets.rend(); ++target) {
        if (!*target) continue;
        if ((*target)->IsShown()) return target->Get();
        // Overwritten at each step, so it ends as the oldest one that still exists.
        hidden = target->Get();
    }
    return hidden || itemType.empty() ? hidden : TargetOf("");
}

Task<> LootDispatcher::Play(Gain gain) {
    // With nowhere to fly to, the gain isn't shown at all.
    if (!TargetOf(gain.itemType)) co_return;

    const float angle = Chance::Between(0, 2 * std::numbers::pi_v<float>);
    // The square root spreads the pictures evenly over the disc: 0.25 gives half the radius, 55,
    // so a quarter of them fall within that quarter of the area. Without it they would crowd in
    // the middle.
    const float away = spawnScatterRadius * std::sqrt(Chance::Between(0, 1));
    const int columns = std::min(3, int(gain.pictures.size()));
    Box& icon =
        node.Get<Canvas>()->Grid({.columns = columns, .gap = 0, .at = At::Centre, .width = Fit, .name = "LootIcon"});
    for (const Sprite* picture : gain.pictures)
        icon.Add<Image>({.width = iconSize, .height = iconSize}, picture, ImageOptions{.fits = true});
    icon.offset = spawnOffset + Vec2{std::cos(angle), std::sin(angle)} * away;
    icon.scale = {};
    co_await ScaleTo(icon, {1, 1}, entranceDuration, {.ease = Ease::OutBack});
    co_await Wait(hoverDelay);

    // Asked again, as a panel may have opened or closed since the picture appeared.
    Element* target = TargetOf(gain.itemType);
    if (target) {
        // Kept as a value, so the label has its place even if the target goes during the flight.
        const Rect there = target->ScreenArea();
        const Vec2 way = there.Centre() - icon.ScreenArea().Centre();
        // Not awaited, so shrinking and moving run together; both take the same time.
        ScaleTo(icon, {flyEndScale, flyEndScale}, flyDuration, {.ease = Ease::InQuad});
        co_await MoveTo(icon, icon.offset + way, flyDuration, {.ease = Ease::InQuad});
        if (CurrencyNameOf(gain.itemType) || gain.itemType == QuestSession::POINT_ITEM_TYPE)
            SoundManager::PlaySound("CurrencyCollect", 1, SoundManager::LoudSfxScale);
        if (gain.labelQuantity > 0) Run(ShowLabel(gain.labelQuantity, there));
        // The pointer from before the flight may be stale by now.
        target = TargetOf(gain.itemType);
    }
    Destroy(icon.node);
    if (!target) co_return;
    constexpr float Punch = 1.18f, PunchSeconds = 0.28f;
    // Set outright and not multiplied, so targets hit in quick succession don't grow further.
    target->scale = {Punch, Punch};
    ScaleTo(*target, {1, 1}, PunchSeconds);
}

// Beside what is still to be read there, towards the middle of the screen.
Vec2 LootDispatcher::FreePlace(Vec2 place) {
    // Offsets count from the middle of the screen, downwards: below it labels pile up, above it
    // they pile down.
    const float line = place.y > 0 ? -52 : 52;
    // Labels that are gone have to leave first, since the test below reads the offset of each.
    std::erase_if(_labels, [](const Ref<Text>& label) { return !label; });
    // One less than a line, so that a label exactly one step away leaves the place free. With one
    // at 300, the next goes to 248.
    const auto isTaken = [&](const Ref<Text>& label) { return Distance(label->offset, place) < std::abs(line) - 1; };
    while (std::ranges::any_of(_labels, isTaken)) place.y += line;
    return place;
}

// Over the button that it flew to, or beside a counter, whose own number stays readable.
static Vec2 LabelPlace(const Rect& target) {
    constexpr float Aside = 68;
    // More than twice as wide as high: 200 by 60 is a counter, a square button isn't.
    const bool isCounter = target.width > 2 * target.height;
    return isCounter ? Vec2{target.x - Aside, target.Centre().y} : Vec2{target.Centre().x, target.y};
}

Task<> LootDispatcher::ShowLabel(int quantity, Rect target) {
    constexpr float StaySeconds = entranceDuration + 1.4f, RiseSeconds = 0.8f, Rise = 38;
    Text& label = node.Get<Canvas>()->Text(Literal("+" + Grouped(quantity)), {.colour = Palette::GoodOnDark,
                                                                              .size = TextSize::Heading,
                                                                              .bold = true,
                                                                              .wraps = false,
                                                                              .outline = Palette::Ink,
                                                                              .at = At::Centre,
                                                                              .name = "LootLabel"});
    // From screen coordinates to an offset from the middle: on a screen of 1080 by 1920, (540,
    // 1800) becomes (0, 840).
    label.offset = FreePlace(LabelPlace(target) - Canvas::ScreenSize() / 2);
    // Added after its place was found, so that it doesn't count as its own neighbour.
    _labels.push_back(label);
    co_await Wait(StaySeconds);
    // Fades while it rises, as this isn't awaited.
    FadeTo(label, 0, RiseSeconds, {.ease = Ease::InQuad});
    co_await MoveTo(label, label.offset - Vec2{0, Rise}, RiseSeconds);
    Destroy(label.node);
}
