/*
 * Shows one pet as the server's messages describe it. Each message is merged with what was known
 * before, and the name, the bar's colour and the signs over its head follow from the merged data.
 * OnCreate builds those signs, Initialize then makes the record and runs the first ApplyUpdate,
 * and later messages go through ApplyUpdate again. Walking and striking are Creature's; added here
 * are the shift to another map's place and the pose of a downed pet.
 */
#include "monsters/ClanPetController.h"

#include "actors/PvpGuard.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "session/ClanZones.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/YSorter.h"
#include "world/RemoteMapView.h"

void ClanPetController::OnCreate() {
    constexpr float Height = 136, Gap = 4;  // of the bubble in which it thinks of food
    Creature::OnCreate();
    GetOverhead()->order = YSorter::ORDER_MAX;  // its bubble covers no player's name
    // The top margin of -136 - 4 = -140 puts the row's lower edge 4 above the content it hangs on.
    auto& signs = GetOverhead()->Content().Row({.gap = Gap,
                                                .valign = VAlign::Bottom,
                                                .at = At::Top,
                                                .width = Fit,
                                                .height = Height,
                                                .margin = {.top = -Height - Gap}});
    _hungry = signs.Layers({.width = Fit, .height = Height});
    _hungry->Image("Icons/PetState/hungry");
    _food = _hungry->Image("", {.at = At::Top, .margin = {.top = 8}});
    _downed = signs.Image("Icons/PetState/downed");
    _overflow = signs.Image("Icons/PetState/overflow");
    _buildWaiting = signs.Image("Icons/PetState/build_waiting");
}

// ---- how it is

void ClanPetController::Initialize(const ClanPetData& data) {
    PlayerObject& unit = _record.emplace();
    unit.speed = 2;
    unit.atkSpeed = 1;
    unit.maxHealth = std::max(data.maxHealth, 1.0f);
    ApplyUpdate(data);
    // A first message without health, or with 0 or less, lets the pet start at its maximum.
    if (data.health.value_or(0) <= 0) UpdateHealth({unit.maxHealth});
    // ToWorld reads _data.remoteMap, so this must follow ApplyUpdate, which by itself places the
    // pet only when its map has changed.
    PutAt(ToWorld({data.x, data.y}));
    Stand();
    Listen(L10n::OnLanguageChanged, &ClanPetController::ShowName);
}

// Who and where it is, whoever tells of it anew may leave out. A wild one stays wild until it has a clan.
static void KeepUntold(ClanPetData& data, const ClanPetData& before) {
    using Data = ClanPetData;
    // An empty text counts as not told, so a message can't clear these. clanName must be filled in
    // before isWild is worked out below.
    for (const auto text : {&Data::type, &Data::name, &Data::clanId, &Data::clanName, &Data::rarity, &Data::element})
        if ((data.*text).empty()) data.*text = before.*text;
    if (data.effectType.empty()) data.effectType = before.effectType, data.effectRate = before.effectRate;
    if (data.baseEffect.empty()) data.baseEffect = before.baseEffect;
    if (!data.saysExtEffect) data.extEffect = before.extEffect;
    data.isWild |= before.isWild && data.clanName.empty();
    if (!data.saysWhere) data.remoteMap = before.remoteMap;
}

void ClanPetController::ApplyUpdate(const ClanPetData& data) {
    const ClanPetData before = std::exchange(_data, data);
    KeepUntold(_data, before);
    // Compared after the merge, so a message silent about the map moves nothing. On the same map x
    // and y are not used here; HandleSpawned and HandlePositions see to them.
    if (_data.remoteMap != before.remoteMap) {
        PutAt(ToWorld({data.x, data.y}));
        node.Get<YSorter>()->SetMapMiddle(ToWorld({}));
    }
    // The stance is not kept from before. If both are empty, both become "follow"; if only
    // "aggressive" is told as stance, it becomes the effective one too. So stance has to be filled
    // first.
    if (_data.stance.empty()) _data.stance = "follow";
    if (_data.effectiveStance.empty()) _data.effectiveStance = _data.stance;
    if (_data.rarity.empty()) _data.rarity = "common";

    PlayerObject& unit = *_record;
    if (data.speed > 0) unit.speed = data.speed;
    if (data.atkSpeed > 0) unit.atkSpeed = data.atkSpeed;
    ShowName();
    UpdateAttackSpeed(unit.atkSpeed);
    UpdateHealth({data.health, data.maxHealth});
    ShowState();
}

void ClanPetController::ShowName() {
    _record->username = _data.name.empty() ? Names::Thing("pet", _data.type) : _data.name;
    SetNameTagText(_record->username);
}

void ClanPetController::ShowState() {
    RefreshHealthBarColor();
    // A grown pet shows its hunger only while it is being captured, a young one whenever it is
    // hungry.
    const bool isHungry = _data.isHungry && (!_data.isAdult || _isBeingCaptured);
    _hungry->Show(isHungry);
    if (isHungry) ShowFood();
    _downed->Show(IsDowned());
    _overflow->Show(_data.overflow);
    _buildWaiting->Show(_data.buildWaiting);
}

void ClanPetController::ShowFood() {
    const int tier = _data.hungryFood;
    const Sprite* icon = tier < 0 ? nullptr : IconLoader::LoadItemIconByType("food", tier);
    if (tier >= 0 && !icon)
        Log::Warning(Filled("[ClanPet] Thiếu icon 'ItemIcons/food/food_{0}' — ô món ăn để trống.", tier));
    _food->Set(icon);
}

bool ClanPetController::IsSameClanAsLocal() const { return ClanZones::IsLocalClan(_data.clanName); }
bool ClanPetController::IsDowned() const { return Utf8::EqualsIgnoringCase(_data.state, "dead_waiting"); }
bool ClanPetController::IsPeaceful() const {
    return _isBeingCaptured || (!_data.carriedBy.empty() && _data.effectiveStance == "follow");
}

void ClanPetController::RefreshHealthBarColor() {
    const auto isMinded = [this](std::string_view stance) {
        return Utf8::EqualsIgnoringCase(_data.effectiveStance, stance);
    };
    // The first match wins: an aggressive pet of the player's own clan is green, not red, and a
    // wild one is orange whatever its stance.
    GetOverhead()->SetBarColour(_data.isWild             ? BarColour::Orange
                                : IsSameClanAsLocal()    ? BarColour::Green
                                : isMinded("aggressive") ? BarColour::Red
                                : isMinded("follow")     ? BarColour::Gold
                                                         : BarColour::Orange);
}

// Hunger and food go into _data and last until the next ApplyUpdate replaces them.
// _isBeingCaptured lies outside it and holds until this is called again.
void ClanPetController::SetBeingCaptured(bool isBeingCaptured, bool isHungry, int food) {
    _isBeingCaptured = isBeingCaptured;
    _data.isHungry = isHungry;
    _data.hungryFood = food;
    ShowState();
}

// ---- where it is

Vec2 ClanPetController::ToWorld(Vec2 onItsMap) const {
    return _data.remoteMap ? onItsMap + RemoteMapView::REMOTE_WORLD_OFFSET : onItsMap;
}
Vec2 ClanPetController::MapPosition() const {
    return _data.remoteMap ? node.Position() - RemoteMapView::REMOTE_WORLD_OFFSET : node.Position();
}

// Creature calls this frame after frame while the pet is still, so the death clip is started only
// when it isn't the current one.
void ClanPetController::Stand() {
    if (!IsDowned()) return Creature::Stand();
    if (CurrentAnimation() != PlayerAnimation::Death) Play(PlayerAnimation::Death);
}

// ---- its health and its end

void ClanPetController::UpdateHealth(const ToldHealth& told) {
    Creature::UpdateHealth(told);
    // A told health of 120 with a maximum of 100 is kept as 100.
    _record->health = std::min(_record->health, _record->maxHealth);
}

void ClanPetController::Die() {
    // It lies for 1.8 seconds, then fades during the last 1.2.
    constexpr double DEATH_LINGER_SEC = 3;
    Fall(DEATH_LINGER_SEC);
}

// ---- the local player and it

// Whoever is safe himself must not strike others' pets; wild ones are no one's.
bool ClanPetController::CannotAttackPvP() {
    if (IsPeaceful() || IsDowned() || _data.buildWaiting || IsSameClanAsLocal()) return true;
    const PlayerObject* self = GameManager::PlayerData();
    if (!self || self->username.empty()) return false;
    return _data.isWild ? Protection::IsUserInSafeZone(self->username) : IsProtected(self->username);
}

void ClanPetController::RequestTakeDamage(bool) {
    // The corpse is still there for a while after the manager has given up its id, so it must ask
    // for no more damage.
    if (!_isDead) NetworkSender::SendClanPetDamage(_data.id);
}
