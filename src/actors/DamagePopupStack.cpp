#include "actors/DamagePopupStack.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "engine/Chance.h"
#include "engine/Clock.h"

DamagePopupStack& DamagePopupStack::GetOrCreate(Node& host) {
    DamagePopupStack* stack = host.Get<DamagePopupStack>();
    return stack ? *stack : host.Add<DamagePopupStack>();
}

void DamagePopupStack::OnCreate() {
    constexpr float FALLBACK_HEAD_Y = 1.6f;
    _root = node.AddChild("PopupStack");
    _root->SetUnturned(true);
    _root->SetLocalPosition({0, FALLBACK_HEAD_Y});
}

// ---- where

// At once: a blow that kills also switches off what hangs over its victim.
void DamagePopupStack::SetAnchor(const WorldCanvas* anchor) {
    _anchor = anchor;
    FollowAnchor();
}

// An anchor that is switched off, as over the dead, leaves the numbers where they are.
void DamagePopupStack::FollowAnchor() {
    constexpr float ANCHOR_PAD = 0.12f;
    if (_anchor && _anchor->IsWorking()) _root->SetPosition(_anchor->Top() + Vec2{0, ANCHOR_PAD});
}

// ---- what shall show

// All of one frame belong together: they share their distance to the side and stand one above the other.
void DamagePopupStack::Enqueue(float value, DamagePopupType type) {
    constexpr float HIT_JITTER_X = 0.22f;
    constexpr size_t MAX_QUEUE = 10;
    if (Clock::Frame() != _groupFrame) {
        ClearActive();
        _groupFrame = Clock::Frame();
        _groupSlot = 0;
        _groupJitter = Chance::Between(-HIT_JITTER_X, HIT_JITTER_X) + Aside();
    }
    if (_groupSlot == _healSlot && ActiveHeal()) ++_groupSlot;
    if (_queue.size() >= MAX_QUEUE) _queue.pop_front();
    _queue.push_back({value, type, _groupSlot++, _groupJitter});
}

// Over a foe at the player's side they keep to its outer side: there they are not taken for his own, and his name and
// health stay free.
float DamagePopupStack::Aside() const {
    constexpr float Close = 2, Column = 1.3f;  // world units from the player
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    if (!player || player == &node) return 0;
    const Vec2 way = node.Position() - player->Position();
    if (way.Length() > Close || std::abs(way.x) > Column) return 0;
    return (way.x < 0 ? -Column : Column) - way.x;
}

void DamagePopupStack::ClearActive() {
    _queue.clear();
    for (const auto& popup : _popups)
        if (popup->IsActive() && popup.Get() != ActiveHeal()) popup->Vanish();
}

void DamagePopupStack::EnqueueMerged(float heal) {
    if (DamagePopup* growing = ActiveHeal()) {
        _healTotal += heal;
        return growing->Refresh(_healTotal);
    }
    constexpr int MERGE_MAX_SLOT = 3;
    _healTotal = heal;
    const auto active = std::ranges::count_if(_popups, [](auto& popup) { return popup->IsActive(); });
    _healSlot = std::min(int(active) + int(_queue.size()), MERGE_MAX_SLOT);
    FreePopup().Show(heal, DamagePopupType::Heal, _healSlot, 0);
}

DamagePopup* DamagePopupStack::ActiveHeal() const {
    for (const auto& popup : _popups)
        if (popup->IsActive() && popup->CurrentType() == DamagePopupType::Heal) return popup.Get();
    return nullptr;
}

DamagePopup& DamagePopupStack::FreePopup() {
    const auto free = std::ranges::find_if(_popups, [](auto& popup) { return !popup->IsActive(); });
    if (free != _popups.end()) return **free;
    return *_popups.emplace_back(_root->AddChild("DamagePopup").Add<DamagePopup>());
}

// ---- from frame to frame

void DamagePopupStack::OnLateFrame() {
    constexpr double SPAWN_STAGGER = 0.1;
    FollowAnchor();
    if (_queue.empty() || Clock::Time() - _lastSpawn < SPAWN_STAGGER) return;
    const PopupRequest next = _queue.front();
    _queue.pop_front();
    _lastSpawn = Clock::Time();
    FreePopup().Show(next.value, next.type, next.slot, next.jitterX);
}

void DamagePopupStack::OnDisable() {
    _queue.clear();
    for (const auto& popup : _popups) popup->node.SetActive(false);
}
