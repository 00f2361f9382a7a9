#include "monsters/StatusEffectIconStrip.h"

#include "actors/PlayerBase.h"
#include "engine/Clock.h"
#include "engine/Image.h"
#include "protocol/NetworkEvents.h"
#include "ui/StatIconRegistry.h"

StatusEffectIconStrip& StatusEffectIconStrip::GetOrCreate(PlayerBase& unit) {
    if (auto* strip = unit.node.GetBelow<StatusEffectIconStrip>()) return *strip;
    // With the name it goes from over the dead.
    Node& over = unit.GetOverhead() ? unit.GetOverhead()->node : unit.node;
    return over.AddChild("StatusIcons").Add<StatusEffectIconStrip>();
}

void StatusEffectIconStrip::OnCreate() {
    constexpr int SORT_ORDER = 9999;  // as the numbers
    WorldCanvas::OnCreate();
    besideGroup = true;
    order = SORT_ORDER;
}

// The old connection may have lost the end of what has none of its own.
void StatusEffectIconStrip::OnEnable() {
    Listen(NetworkEvents::OnRoomReconnected, [this] { ClearIf([](auto& slot) { return slot.expireAt == 0; }); });
}

void StatusEffectIconStrip::Show(const std::string& effectKey, float durationSeconds) {
    const Sprite* picture = StatIconRegistry::Get(effectKey);
    if (!picture) return;
    auto slot = std::ranges::find(_slots, effectKey, &IconSlot::key);
    if (slot == _slots.end()) {
        Image& icon = Content().Image(picture->name);
        icon.node.SetSiblingIndex(0);
        slot = _slots.insert(slot, {effectKey, icon, 0});
    }
    slot->expireAt = durationSeconds > 0 ? Clock::Time() + durationSeconds : 0;
}

void StatusEffectIconStrip::OnLateFrame() {
    constexpr float LANE_OFFSET_X = -1.2f;  // world units: to the left of most names
    if (_slots.empty()) return;
    // Beside a monster's name that would be over the head of whoever strikes it.
    const float aside = node.GetAbove<PlayerBase>()->node.tag == Constant::TAG_PLAYER ? LANE_OFFSET_X : 0;
    if (const auto overhead = node.GetAbove<Overhead>()) node.SetPosition(overhead->Top() + Vec2{aside, 0});
    ClearIf([](auto& slot) { return slot.expireAt > 0 && Clock::Time() >= slot.expireAt; });
}

void StatusEffectIconStrip::Clear(std::string_view effectKey) {
    ClearIf([&](auto& slot) { return slot.key == effectKey; });
}
void StatusEffectIconStrip::ClearAll() {
    ClearIf([](auto&) { return true; });
}

template <class Which>
void StatusEffectIconStrip::ClearIf(Which which) {
    std::erase_if(_slots, [&](auto& slot) {
        if (!which(slot)) return false;
        if (slot.icon) Destroy(slot.icon->node);
        return true;
    });
}
