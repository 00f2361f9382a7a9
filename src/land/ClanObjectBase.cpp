/*
 * Keeps a clan's building in step with what the server tells: its record, health, look, collapse
 * and countdown. OnCreate builds the parts from _kind, then Init fills them from the first record
 * and enters the object in _registry, where Find looks it up by id. Later news comes in through
 * ApplyServerUpdate, the health methods and SetCollapsed. The Refresh methods derive what is seen
 * from the fields and from ClanZones, so the fields must be set before they are called.
 */
#include "land/ClanObjectBase.h"

#include <algorithm>

#include "actors/Constant.h"
#include "actors/DamagePopupSpawner.h"
#include "engine/Contacts.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "land/ClanDecayCountdown.h"
#include "session/ClanZones.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"
#include "world/Scenery.h"

constexpr const char* MAIN = "main";
constexpr const char* COLLAPSED = "collapsed";

// ---- its beginning and its end

void ClanObjectBase::OnCreate() {
    node.tag = Constant::TAG_BUILDING;
    auto& body = node.Add<Collider>();
    body.size = _kind.hitbox.size;
    body.offset = _kind.hitbox.offset;

    _visual = node.Add<Scenery>();
    _visual->SetShadow(_kind.shadow);

    Node& above = node.AddChild("Above");
    // Must come before Attach, which remembers the canvas's height as the one to return to.
    above.SetLocalPosition({0, _kind.bar});
    _above = above.Add<WorldCanvas>();
    _above->order = YSorter::ORDER_MAX;  // it covers no player's name
    _countdown = ClanDecayCountdown::Attach(node, *_above);
    Box& strip = _above->Content().Row({.width = Fit});
    _healthBar = strip.Bar({.frame = "ui/bar/small_frame", .width = 108, .height = 20});
    constexpr float BesideBar = 44;
    _raidShieldIcon = strip.Image("Icons/Inline/shield", {.at = At::Left, .margin = {.left = -BesideBar}});
}

void ClanObjectBase::Init(const ClanObjectData& data, const std::string& clanId, const std::string& clanName) {
    constexpr int GROUND_ORDER = -1;  // of what lies flat: beneath all figures
    _clanId = clanId;
    _clanName = clanName;
    _visual->Place({data.x, data.y}, _kind.isFlat ? Scenery::Stands::Flat : Scenery::Stands::Upright);
    if (_kind.isFlat) _visual->order = GROUND_ORDER;

    ApplyServerUpdate(data);
    // ApplyServerUpdate draws only when the skin differs from before, so a building without one
    // gets its picture here.
    RefreshVisualSprite();
    RefreshHealthBarColor();
    RefreshRaidShield();
    if (!data.id.empty()) _registry[data.id] = this;
    // SetCollapsed calls RefreshUpkeepDecay itself, so only a standing building needs that call
    // here.
    if (data.state == COLLAPSED)
        SetCollapsed(true, data.decayAt);
    else
        RefreshUpkeepDecay();
}

void ClanObjectBase::OnDestroy() {
    const auto entry = _registry.find(_data.id);
    // Another object may have been entered under the same id since, and its entry must stay.
    if (entry != _registry.end() && (!entry->second || entry->second == this)) _registry.erase(entry);
}

ClanObjectBase* ClanObjectBase::Find(const std::string& id) {
    const auto entry = _registry.find(id);
    return entry == _registry.end() ? nullptr : entry->second.Get();
}

// ---- its record

bool ClanObjectBase::IsMainObject() const { return Utf8::EqualsIgnoringCase(_data.type, MAIN); }
bool ClanObjectBase::IsRaidShielded() const { return ClanZones::IsClanRaidShielded(_clanId); }
bool ClanObjectBase::IsSameClanAsLocal() const { return ClanZones::IsLocalClan(_clanName); }

// Where it stands, whose it is and whether it has collapsed stay as they were.
void ClanObjectBase::ApplyServerUpdate(const ClanObjectData& data) {
    const ClanObjectData before = std::exchange(_data, data);
    // Only the first record, when no id is known yet, sets id, type and place.
    if (!before.id.empty()) {
        _data.id = before.id, _data.type = before.type;
        _data.x = before.x, _data.y = before.y;
    }
    _data.level = std::max(data.level, 1);
    if (data.rarity.empty()) _data.rarity = before.rarity;
    if (data.skin != before.skin) ApplySkin(data.skin);
    SetHealth(data.health, data.maxHealth);
}

// ---- its health

void ClanObjectBase::SetHealth(int health, int maxHealth) {
    // At least 1, as the bar's value is divided by it. Health is then held within it: 1200 of 1000
    // counts as 1000.
    _maxHealth = std::max(maxHealth, 1);
    _health = std::clamp(health, 0, _maxHealth);
    _healthBar->value = float(_health) / float(_maxHealth);
}

void ClanObjectBase::RefreshHealthBarColor() {
    _healthBar->SetFill(IsSameClanAsLocal() ? "ui/bar/small_green" : "ui/bar/small_red");
}

void ClanObjectBase::OnDamaged(float newHealth, float damage, bool isCrit) {
    SetHealth(Rounded(newHealth), _maxHealth);
    DamagePopupSpawner::ShowDamageAt(node, _above.Get(), damage, isCrit);
    OnHealthChanged(*this);
}

void ClanObjectBase::OnHealed(float newHealth, float heal) {
    if (_isCollapsed) return;
    const bool isTold = newHealth > 0;  // no heal ends at 0
    // Without a told health the heal is added to what is known: 300 of 500 and a heal of 50 give
    // 350.
    SetHealth(Rounded(isTold ? newHealth : float(_health) + heal), _maxHealth);
    DamagePopupSpawner::ShowHealAt(node, _above.Get(), heal);
    OnHealthChanged(*this);
}

void ClanObjectBase::OnRestored(float health, float maxHealth) {
    // Set first, so that OnCollapsedChanged runs with the new health in place. A maximum of 0
    // keeps the old one.
    SetHealth(Rounded(health), maxHealth > 0 ? Rounded(maxHealth) : _maxHealth);
    SetCollapsed(false, 0);
    RefreshHealthBarColor();
}

void ClanObjectBase::RequestTakeDamage(bool) {
    // Takes no health here: it only sends a request, and none for a building that is shielded or
    // has no id.
    if (IsAttackable() && !IsRaidShielded() && !_data.id.empty()) NetworkSender::SendClanObjectDamage(_data.id);
}

// ---- how it looks

void ClanObjectBase::SetCollapsed(bool collapsed, int64_t decayDeadlineMs) {
    // Worked out before _isCollapsed changes: rubble flies only when a standing building falls in
    // view, not when the same news comes again.
    const bool falls = collapsed && !_isCollapsed && !_visual->IsUnseen();
    _isCollapsed = collapsed;
    _decayDeadlineMs = collapsed ? decayDeadlineMs : 0;
    RefreshVisualSprite();
    _healthBar->Show(!collapsed);
    RefreshRaidShield();
    if (falls) PlayEffect(*node.Parent(), "rubble", node.Position() + Vec2{0, 0.5f});
    RefreshUpkeepDecay();
    OnCollapsedChanged(collapsed);
}

void ClanObjectBase::ApplySkin(const std::string& skin) {
    _data.skin = skin;
    if (!skin.empty() && !_kind.SkinPicture(skin))
        Log::Warning("[ClanObject] Chưa có art skin 'clanzone/skins/" + skin + "/" + _data.type +
                     "' — dùng hình mặc định.");
    RefreshVisualSprite();
}

const Sprite* ClanObjectBase::CurrentSprite() const { return _visual->GetSprite(); }

void ClanObjectBase::RefreshVisualSprite() {
    const char* part = _isCollapsed ? "broken" : "";
    // Looked up for each part, so a skin without a broken picture shows the kind's plain one once
    // the building has collapsed.
    const Sprite* worn = _kind.SkinPicture(_data.skin, part);
    _visual->SetSprite(worn ? worn : _kind.Picture(part));
}

// ---- what threatens and what protects it

void ClanObjectBase::RefreshRaidShield() { _raidShieldIcon->Show(IsRaidShielded() && !_isCollapsed); }

void ClanObjectBase::RefreshUpkeepDecay() {
    // A collapse goes before unpaid upkeep. For a standing building a decay time that is 0 or past
    // hides the countdown.
    const int64_t decayAt = ClanZones::GetUpkeepDecayAt(_clanId);
    if (_isCollapsed)
        ShowRepairCountdown();
    else if (ServerNowMs() < decayAt)
        ShowCountdown(decayAt, true, "clan.decay.upkeep_hint");
    else
        _countdown->Hide();
}

// With the main building all of the land is lost: whatever comes first counts.
void ClanObjectBase::ShowRepairCountdown() {
    if (!IsMainObject()) return ShowCountdown(_decayDeadlineMs, false, "clan.decay.repair_hint");
    const int64_t upkeep = ClanZones::GetUpkeepDecayAt(_clanId);
    // With upkeep running out in 2 hours and the time for repair in 5, the 2 hours are shown. An
    // upkeep time already past doesn't count.
    const bool upkeepIsFirst = upkeep > ServerNowMs() && (_decayDeadlineMs <= 0 || upkeep < _decayDeadlineMs);
    ShowCountdown(upkeepIsFirst ? upkeep : _decayDeadlineMs, false, "clan.decay.repair_main_hint");
}

// Only its own people can do something about it.
void ClanObjectBase::ShowCountdown(int64_t deadlineMs, bool isUpkeep, const char* hintKey) {
    // Others still see the time, but without a hint their countdown can't displace another one as
    // the nearest.
    _countdown->Show(deadlineMs, isUpkeep, IsSameClanAsLocal() ? hintKey : "");
}
