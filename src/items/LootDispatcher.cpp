#include "items/LootDispatcher.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Chance.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"
#include "ui/CanvasOrder.h"
#include "ui/IconLoader.h"
#include "ui/SoundManager.h"

namespace {

constexpr int GOLD_PER_ICON = 10, MAX_ICONS_PER_EVENT = 20;
constexpr float iconStagger = 0.14f, entranceDuration = 0.18f, hoverDelay = 0.5f, flyDuration = 0.45f;
constexpr float flyEndScale = 0.4f, iconSize = 96, spawnScatterRadius = 110;
// The figure stands in the middle; what it gained appears over its head and the numbers that rise from it.
constexpr Vec2 spawnOffset{0, -480};

bool IsCurrency(const std::string& itemType) {
    return std::ranges::any_of(CurrencyNames, [&](auto currency) { return EqualsIgnoringCase(itemType, currency); });
}

}  // namespace

void LootDispatcher::OnCreate() {
    Canvas& canvas = node.Add<Canvas>(CanvasOrder::Hud + 1);
    canvas.catches = false;
    Listen(NetworkEvents::OnPlayerItemLootAnimation, &LootDispatcher::HandleLoot);
    Listen(NetworkEvents::OnLoadPlayerItem, &LootDispatcher::HandleInventorySnapshot);
}

// ---- what was gained

// A list of everything only says how many there are now.
void LootDispatcher::HandleInventorySnapshot(const std::vector<PlayerItem>& items) {
    std::map<std::pair<std::string, int>, int64_t> sums;
    for (const PlayerItem& item : items)
        if (!item.itemType.empty()) sums[{item.itemType, item.evolved}] += item.quantity;
    for (const auto& [key, quantity] : sums) _prevQty[key] = quantity;
}

int LootDispatcher::CalcIconCount(const std::string& itemType, int gained) {
    const int icons = itemType == "gold" ? (gained - 1) / GOLD_PER_ICON + 1 : gained;
    return std::clamp(icons, 1, MAX_ICONS_PER_EVENT);
}

// Of currencies comes what was gained, of items how many there are now.
void LootDispatcher::HandleLoot(const std::string& itemType, int quantity, int evolved) {
    if (quantity <= 0 || itemType.empty()) return;
    int gained = quantity;
    if (!IsCurrency(itemType)) {
        const int64_t before = std::exchange(_prevQty[{itemType, evolved}], quantity);
        gained = int(std::clamp<int64_t>(quantity - before, 1, quantity));
    }
    constexpr size_t MostWaiting = 100;  // what comes later than that belongs to nothing that the player remembers
    for (int icon = 0; icon < CalcIconCount(itemType, gained) && _lootQueue.size() < MostWaiting; ++icon)
        _lootQueue.push_back({itemType, evolved, icon == 0 ? gained : 0});
    if (!_isProcessing) Run(ProcessLootQueue());
}

Task<> LootDispatcher::ProcessLootQueue() {
    const auto processing = _isProcessing.Take();
    while (!_lootQueue.empty()) {
        Run(Play(_lootQueue.front()));
        _lootQueue.pop_front();
        co_await Wait(iconStagger);
    }
}

// ---- how it is shown

// None while there is no counter for it.
Element* LootDispatcher::TargetOf(const std::string& itemType) {
    const auto own = _targets->find(itemType);
    return own != _targets->end() ? own->second.Get() : (*_targets)[""].Get();
}

Task<> LootDispatcher::Play(Gain gain) {
    const bool isCurrency = IsCurrency(gain.itemType);
    const Sprite* picture = isCurrency ? IconLoader::LoadCurrencyIcon(gain.itemType)
                                       : IconLoader::LoadItemIconByType(gain.itemType, gain.evolved);
    if (!picture || !TargetOf(gain.itemType)) co_return;

    const float angle = Chance::Between(0, 2 * std::numbers::pi_v<float>);
    const float away = spawnScatterRadius * std::sqrt(Chance::Between(0, 1));
    Image& icon =
        node.Get<Canvas>()->Add<Image>({.at = At::Centre, .width = iconSize, .height = iconSize, .name = "LootIcon"},
                                       picture, ImageOptions{.fits = true});
    icon.offset = spawnOffset + Vec2{std::cos(angle), std::sin(angle)} * away;
    icon.scale = {};
    co_await ScaleTo(icon, {1, 1}, entranceDuration, {.ease = Ease::OutBack});
    co_await Wait(hoverDelay);

    Element* target = TargetOf(gain.itemType);
    if (target) {
        const Vec2 there = target->ScreenArea().Centre();
        const Vec2 way = there - icon.ScreenArea().Centre();
        ScaleTo(icon, {flyEndScale, flyEndScale}, flyDuration, {.ease = Ease::InQuad});
        co_await MoveTo(icon, icon.offset + way, flyDuration, {.ease = Ease::InQuad});
        if (isCurrency) SoundManager::PlaySound("CurrencyCollect", 1, SoundManager::LoudSfxScale);
        if (gain.labelQuantity > 0) Run(ShowLabel(gain.labelQuantity, there));
        target = TargetOf(gain.itemType);
    }
    Destroy(icon.node);
    if (!target) co_return;
    constexpr float Punch = 1.18f, PunchSeconds = 0.28f;
    target->scale = {Punch, Punch};
    ScaleTo(*target, {1, 1}, PunchSeconds);
}

// Below what is still to be read there.
Vec2 LootDispatcher::FreePlace(Vec2 place) {
    constexpr float Line = 52;
    std::erase_if(_labels, [](const Ref<Text>& label) { return !label; });
    const auto isTaken = [&](const Ref<Text>& label) { return Distance(label->offset, place) < Line - 1; };
    while (std::ranges::any_of(_labels, isTaken)) place.y += Line;
    return place;
}

// Beside where it flew to, towards the middle of the screen.
Task<> LootDispatcher::ShowLabel(int quantity, Vec2 at) {
    constexpr float Aside = 190, StaySeconds = 1.2f, RiseSeconds = 0.8f, Rise = 38;
    Text& label = node.Get<Canvas>()->Text(Literal("+" + std::to_string(quantity)), {.colour = Palette::GoodOnDark,
                                                                                     .size = TextSize::Heading,
                                                                                     .bold = true,
                                                                                     .wraps = false,
                                                                                     .outline = Palette::Ink,
                                                                                     .at = At::Centre,
                                                                                     .name = "LootLabel"});
    const Vec2 middle = Canvas::ScreenSize() / 2;
    label.offset = FreePlace(at - middle + Vec2{at.x > middle.x ? -Aside : 0, 0});
    _labels.push_back(label);
    co_await Wait(StaySeconds);
    FadeTo(label, 0, RiseSeconds, {.ease = Ease::InQuad});
    co_await MoveTo(label, label.offset - Vec2{0, Rise}, RiseSeconds);
    Destroy(label.node);
}
