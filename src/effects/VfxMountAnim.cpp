/*
 * Surrounds a mount with fire that follows what it does. In each late frame OnLateFrame reads its
 * clip and pose: standing brings wisps and flickers, running strikes fire where feet land, and
 * falling sets off one burst. Wisps and flickers are turned into the list _flames, which two
 * layers draw, one behind the mount and one before it. Steps, deaths and hits are one-shot effects
 * of their own. PlayHit is not part of this cycle and is called from outside.
 */
#include "effects/VfxMountAnim.h"

#include <array>
#include <map>

#include "engine/Assets.h"
#include "engine/Chance.h"
#include "engine/Contacts.h"
#include "engine/Value.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"

namespace {

using VfxPixels::Turn;

std::string PathOf(int set, const std::string& clip) { return "anim" + std::to_string(set) + "_" + clip; }

Vec2 WholePixels(Vec2 pixels) { return {std::nearbyint(pixels.x), std::nearbyint(pixels.y)}; }

// Where a mount's feet are in a pose. At 0 they touch the ground.
using Feet = std::array<Vec2, 4>;

const Feet& FeetIn(const std::string& pose) {
    // Read once, at the first call. A pose that isn't in the file has all its feet at 0.
    static const auto all = [] {
        std::map<std::string, Feet> feet;
        const Value data = Json::Read(Assets::Read("sprites/feet.json").value());
        for (const auto& [name, places] : data.Entries())
            for (size_t i = 0; i < 4; ++i)
                feet[name.ToText()][i] = {float(places[i][0].Number()), float(places[i][1].Number())};
        return feet;
    }();
    static const Feet none{};
    const auto found = all.find(pose);
    return found == all.end() ? none : found->second;
}

}  // namespace

// ---- how it is drawn: half of it behind the mount, half before it and its rider

class VfxMountAnim::Layer : public Drawable {
public:
    Layer(const VfxMountAnim& of, bool isBehind) : _of(of), _isBehind(isBehind) {}

    void OnCreate() override { order = _isBehind ? -50 : 50; }
    void Draw(Painter& painter, const View& view) override {
        for (const Flame& flame : _of._flames) {
            if (flame.isBehind != _isBehind) continue;
            Transform place = node.World();
            // The axis and the x below are both turned round: the two cancel for the place, so
            // only the picture is flipped.
            if (flame.mirrored) place.a = -place.a;
            const Vec2 at{flame.mirrored ? -flame.at.x : flame.at.x, flame.at.y};
            view.Draw(painter, *flame.sprite, place, flame.tint, Blend::Normal, at);
        }
    }
    Rect Bounds() const override {
        constexpr float Reach = 1;  // of wisps round the mount
        // No bounds while there is nothing to draw or the mount is gone.
        return _of._flames.empty() || !_of._mount ? Rect() : _of._mount->VisibleBounds().Grown(Reach);
    }

private:
    const VfxMountAnim& _of;
    const bool _isBehind;
};

// Only the first idle picture is looked for. The other clips of the set are taken to be there as
// well.
bool VfxMountAnim::HasSet(int set) { return set > 0 && Sprites::FindIfAny("fx/" + PathOf(set, "idle") + "/0"); }

VfxMountAnim::VfxMountAnim(Figure& mount, int set)
    : _mount(mount),
      _set(set),
      _loops{FramesOf("idle_l"), FramesOf("idle"), FramesOf("idle_s")},
      _fades{FramesOf("idle_fade_l"), FramesOf("idle_fade"), FramesOf("idle_fade_s")},
      _ground(FramesOf("idle_ground")) {}

VfxMountAnim::Frames VfxMountAnim::FramesOf(const std::string& clip) const {
    return Sprites::AllBelow("fx/" + PathOf(_set, clip) + "/");
}

void VfxMountAnim::OnCreate() {
    // The layers keep a reference to this component and read its flames when they draw.
    for (const bool isBehind : {true, false}) node.Add<Layer>(*this, isBehind);
}

// ---- how it moves

void VfxMountAnim::OnLateFrame() {
    if (!_mount) return;
    // Taken before the test for being unseen, so that a death out of sight counts as past and
    // isn't played when the mount comes into view.
    const std::string clipBefore = std::exchange(_clip, _mount->Playing());
    if (_mount->IsUnseen()) return;
    if (_box.width == 0) Measure();  // it may fall before it ever stands
    // Built anew each time; only wisps and flickers carry their state on.
    _flames.clear();
    if (_clip == "idle" || _clip == "damaged") {
        if (_wisps.empty()) AddWisps();
        AgeWisps(Clock::Delta());
        AgeFlickers(Clock::Delta());
        for (const Wisp& wisp : _wisps) _flames.push_back(Look(wisp));
        for (const Flicker& flicker : _flickers) _flames.push_back(Look(flicker));
    } else {
        _wisps.clear();
        _flickers.clear();
    }
    // An empty clip before means this is the first look. A mount that already lies dead then gets
    // no burst.
    const bool layThere = clipBefore.empty() || clipBefore == "death";
    if (_clip == "death" && !layThere) PlayDeath();
    FollowFeet();
}

// ---- wisps

bool VfxMountAnim::IsBig() const {
    constexpr float BIG_MOUNT_WIDTH = 2.2f * PixelsPerUnit;
    return _box.width > BIG_MOUNT_WIDTH;
}

void VfxMountAnim::Measure() {
    const Rect seen = _mount->VisibleBounds();
    // In pixels, with its centre seen from the node, so that it can be compared with the places of
    // feet and flames.
    _box = Rect::Around(node.World().Inverse() * seen.Centre() * PixelsPerUnit, seen.Size() * PixelsPerUnit);
}

void VfxMountAnim::AddWisps() {
    constexpr int WISP_COUNT = 7, WISP_COUNT_BIG = 10;
    // Measured again whenever the wisps start afresh, as the mount may have been in another pose
    // the first time.
    Measure();
    const int count = IsBig() ? WISP_COUNT_BIG : WISP_COUNT;
    for (int i = 0; i < count; ++i) {
        Wisp& wisp = _wisps.emplace_back();
        Roll(wisp);
        // Ages and places are spread evenly, so they don't all rise at once: the fourth of seven
        // starts at 3/7 of its life and 3/7 of the way round.
        wisp.age = wisp.life * float(i) / float(count);
        wisp.phase = Turn * float(i) / float(count);
    }
}

void VfxMountAnim::Roll(Wisp& wisp) const {
    constexpr std::array<Colour, 3> WISP_TINTS{Colour{255, 255, 199}, Colour{255, 214, 153}, Colour{255, 158, 128}};
    const float size = Chance::Between(0, 1);
    // 30 percent get size 0, 45 percent size 1 and 25 percent size 2.
    wisp.size = size < 0.3f ? 0 : size < 0.75f ? 1 : 2;
    wisp.life = Chance::Between(2.2f, 3.4f);
    wisp.turn = Chance::Between(1.8f, 3.2f);
    wisp.rise = Chance::Between(0.5f, 1);
    wisp.radius = Chance::Between(0.85f, 1.15f);
    const auto brightness = uint8_t(255 * Chance::Between(0.82f, 1));
    wisp.tint = WISP_TINTS[size_t(Chance::Whole(0, 2))] * Colour{brightness, brightness, brightness};
}

void VfxMountAnim::AgeWisps(float seconds) {
    constexpr float FurtherOn = 2.4f;  // a new life begins elsewhere on the circle
    for (Wisp& wisp : _wisps) {
        wisp.age += seconds;
        if (wisp.age < wisp.life) continue;
        // The time beyond the end carries over into the new life. It must come before Roll, which
        // replaces the length just used.
        wisp.age -= wisp.life;
        wisp.phase += FurtherOn;
        Roll(wisp);
    }
}

// It circles the animal, and rises from its feet to its back. It grows at first and shrinks in the end.
VfxMountAnim::Flame VfxMountAnim::Look(const Wisp& wisp) const {
    constexpr float WISP_FADE = 1 / 3.0f, Beside = 0.18f * PixelsPerUnit, Flattest = 0.28f * PixelsPerUnit;
    const float angle = wisp.phase + wisp.age * Turn / wisp.turn;
    // The circle is flattened to at most 0.35 of its radius, and for wide mounts to 0.28 units.
    const float radius = (_box.width / 2 + Beside) * wisp.radius, depth = std::min(0.35f * radius, Flattest);
    const float risen = std::pow(wisp.age / wisp.life, 0.9f) * 0.85f * _box.height * wisp.rise;
    const Vec2 at{_box.Centre().x + radius * std::cos(angle), _box.y + depth * (1 + std::sin(angle)) + risen};

    const Frames &loop = _loops[wisp.size], &fade = _fades[wisp.size];
    // Frames left to live, which lets the fade end on its last picture.
    const int last = int(fade.size()) - 1, left = VfxPixels::FrameAt(wisp.life - wisp.age);
    const Sprite* sprite = loop[size_t(VfxPixels::FrameAt(wisp.age)) % loop.size()];
    // The fade runs backwards at birth and forwards at the end. With four pictures it begins 3, 2,
    // 1, 0, and with two frames left it shows picture 1. A list with a single picture stays at 0.
    if (wisp.age < WISP_FADE) sprite = fade[size_t(std::max(last - VfxPixels::FrameAt(wisp.age), 0))];
    if (wisp.life - wisp.age < WISP_FADE) sprite = fade[size_t(std::clamp(last - left, 0, last))];
    // The upper half of the circle is the far side, so it is drawn behind the mount.
    return {sprite, WholePixels(at), wisp.tint, std::sin(angle) > 0, false};
}

// ---- flames on the ground

void VfxMountAnim::AgeFlickers(float seconds) {
    constexpr size_t FLICKER_MAX = 4, FLICKER_MAX_BIG = 6;
    for (Flicker& flicker : _flickers) flicker.age += seconds;
    // Done before Look is called, which uses the age as an index without checking it.
    std::erase_if(_flickers, [&](auto& one) { return size_t(VfxPixels::FrameAt(one.age)) >= _ground.size(); });

    _untilFlicker -= seconds;
    if (_untilFlicker > 0) return;
    // Drawn again even if there is no room below, so a full set waits for another interval before
    // the next try.
    _untilFlicker = Chance::Between(0.15f, 0.5f);
    if (_flickers.size() >= (IsBig() ? FLICKER_MAX_BIG : FLICKER_MAX)) return;
    const Vec2 foot = FeetIn(_mount->Pose())[size_t(Chance::Whole(0, 3))];
    const Vec2 aside{Chance::Between(-3, 3), Chance::Between(0, 1)};
    _flickers.push_back({WholePixels(foot + aside), 0, Chance::Whole(0, 1) == 0, Chance::Whole(0, 1) == 0});
}

VfxMountAnim::Flame VfxMountAnim::Look(const Flicker& flicker) const {
    return {_ground[size_t(VfxPixels::FrameAt(flicker.age))], flicker.at, White, flicker.isBehind, flicker.mirrored};
}

// ---- what stays where it happened

// Each foot that comes down strikes fire.
void VfxMountAnim::FollowFeet() {
    // Remembered in all clips, so the first running frame is compared with the pose just before
    // it.
    const std::string poseBefore = std::exchange(_pose, _mount->Pose());
    if (_clip != "move" || poseBefore == _pose) return;
    const Feet &before = FeetIn(poseBefore), &now = FeetIn(_pose);
    // A foot lands when it was above 0 and is now exactly 0: from 3 to 0 strikes, from 0 to 0
    // doesn't.
    for (size_t i = 0; i < now.size(); ++i)
        if (before[i].y > 0 && now[i].y == 0) Step(now[i]);
}

// Behind the mount, which runs on.
void VfxMountAnim::Step(Vec2 foot) {
    constexpr double STEP_ANY_GAP = 0.06;
    const SortingGroup* unit = node.GetAbove<SortingGroup>();
    // The gap holds for all feet together, so two that land in one pose strike once.
    if (!unit || Clock::Time() - _lastStepAt < STEP_ANY_GAP) return;
    _lastStepAt = Clock::Time();
    const Vec2 at = node.World() * (foot / PixelsPerUnit);
    // Placed beside the unit and not below it, so the fire stays behind as the mount runs on.
    OneShotEffect& step = PlayEffect(*unit->node.Parent(), PathOf(_set, "move"), at, VfxPixels::FPS);
    // Sorted by its own place, but at least one below the unit, so it never covers the mount.
    step.order = std::min(YSorter::OrderAt(at.y + 0.02f, at.x), unit->order - 1);
    step.mirrored = node.World().a < 0;
}

void VfxMountAnim::PlayDeath() {
    constexpr float FramesPerSecond = 14;
    const Vec2 middle = Vec2{_box.Centre().x, _box.y + 0.28f * _box.height} / PixelsPerUnit;
    PlayEffect(node, PathOf(_set, "death"), node.World() * middle, FramesPerSecond);
}

// Flames rise behind and before what is struck; a wide thing is struck on the rider's side.
void VfxMountAnim::PlayHit(const Node& target) {
    constexpr size_t HIT_MAX_LIVE = 2;
    constexpr float WIDE_TARGET = 1.6f, FromEdge = 0.56f;
    // Ended hits are cleared out first, so that only live ones count towards the limit.
    std::erase_if(_hits, [](auto& hit) { return !hit; });
    if (_hits.size() >= HIT_MAX_LIVE || !target.Parent()) return;

    Vec2 at = target.Position();
    const SortingGroup* unit = target.Get<SortingGroup>();
    // Only a target without a sorting group is tested for its width.
    const Collider* body = unit ? nullptr : target.Get<Collider>();
    if (body && body->Area().width > WIDE_TARGET)
        at.x = std::clamp(node.Position().x, body->Area().x + FromEdge, body->Area().Right() - FromEdge);

    const Drawable* thing = target.Get<Drawable>();
    // The group's order comes first, then that of the picture, and only without both is it worked
    // out from the place.
    const int order = unit ? unit->order : thing ? thing->order : YSorter::OrderAt(at.y, at.x);
    OneShotEffect& front = PlayEffect(*target.Parent(), PathOf(_set, "attack_front"), at, VfxPixels::FPS);
    OneShotEffect& back = PlayEffect(*target.Parent(), PathOf(_set, "attack_back"), at, VfxPixels::FPS);
    front.order = order + 1;
    back.order = order - 1;
    // One frame later than the front, so the two don't move in step.
    back.Delay(1 / VfxPixels::FPS);
    // Only the front one is kept, so a pair counts as one hit.
    _hits.emplace_back(front);
}
