/*
 * Plays clips of poses on figures built of parts. What a kind needs is looked up once and shared,
 * so that a figure holds little more than its clip, the time played and the look of each part.
 * Time becomes a pose number in ShowPose, and that number picks the drawing order and every part's
 * sprite, both for drawing and for the bounds. SetKind has to come first: until then there are no
 * parts and no clips, and the other calls find nothing to change.
 */
#include "engine/Figure.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"

constexpr float ShadowOpacity = 0.3f;
constexpr Vec2 ShadowOffset{1, 0};  // light comes from the upper left
constexpr float SlowestSpeed = 0.01f;

// ---- a kind's pictures, found once and shared

struct Figure::PlayableClip {
    // Refers into the `kind` that Pictures keeps, so it lives exactly as long as that.
    const Clip& clip;
    std::vector<size_t> poses;
    double Length() const { return double(poses.size()) / clip.framesPerSecond; }
};

// A pose's number is its place in `poses`, in `order` and in every look. A part's number is its
// place in `parts` and in each figure's `_parts`, which SetKind fills in the same sequence.
struct Figure::Pictures {
    FigureKind kind;
    std::vector<std::string> parts;          // of the kind; a single one has no name
    std::vector<std::string> poses;          // of all clips
    std::vector<std::vector<size_t>> order;  // of each pose: its parts, back to front
    std::vector<PlayableClip> clips;
    // Figures keep pointers to these looks; a map leaves its entries where they are when more are
    // added.
    std::map<std::string, Look, std::less<>> looks;  // by "<set>/<part>"

    explicit Pictures(const FigureKind& from) : kind(from), parts(from.parts) {
        if (parts.empty()) parts.emplace_back();
        for (const Clip& clip : kind.clips) {
            // Later code divides by the speed and by the number of poses, so clips without either
            // are dropped here. The negated test also catches a speed that is not a number.
            if (clip.poses.empty() || !(clip.framesPerSecond > 0)) continue;
            PlayableClip playable{clip, {}};
            for (auto& pose : clip.poses) playable.poses.push_back(NumberOf(pose));
            clips.push_back(std::move(playable));
        }
        for (auto& pose : poses) {
            const auto own = kind.order.find(pose);
            order.emplace_back();
            // An order of its own may leave parts out, which hides them in that pose. Names that
            // the kind does not have are passed over.
            for (auto& part : own == kind.order.end() ? parts : own->second) {
                const auto at = std::find(parts.begin(), parts.end(), part);
                if (at != parts.end()) order.back().push_back(size_t(at - parts.begin()));
            }
        }
    }

    // A pose used by several clips has one number: clips of a, b and of b, c become 0, 1 and 1, 2.
    // Looks are filled by these numbers, so no pose may be added once a look exists.
    size_t NumberOf(const std::string& pose) {
        const auto known = std::find(poses.begin(), poses.end(), pose);
        if (known != poses.end()) return size_t(known - poses.begin());
        poses.push_back(pose);
        return poses.size() - 1;
    }

    const Look* LookOf(const std::string& set, const std::string& part) {
        const std::string path = part.empty() ? set : set + "/" + part;
        const auto known = looks.find(path);
        if (known != looks.end()) return &known->second;
        Look& look = looks[path];
        const auto find = part.empty() ? Sprites::Find : Sprites::FindIfAny;  // not every pose shows every part
        for (auto& pose : poses) look.push_back(find(path + "/" + pose));
        return &look;
    }

    static std::shared_ptr<Pictures> Of(const FigureKind& kind) {
        // Weak pointers let the pictures go with their last figure. Another kind under the same
        // set takes over the entry, while older figures keep what they hold.
        static std::map<std::string, std::weak_ptr<Pictures>> living;
        auto& known = living[kind.set];
        if (auto pictures = known.lock(); pictures && pictures->kind == kind) return pictures;
        auto pictures = std::make_shared<Pictures>(kind);
        known = pictures;
        return pictures;
    }
};

void Figure::SetKind(const FigureKind& kind) {
    // This may free the old pictures, and with them the looks and the clip still pointed to, so
    // both are replaced before anything is shown.
    _pictures = Pictures::Of(kind);
    _parts.clear();
    for (auto& name : _pictures->parts)
        _parts.push_back({name, _pictures->kind.set, _pictures->LookOf(_pictures->kind.set, name)});
    _clip = _pictures->clips.empty() ? nullptr : &_pictures->clips.front();
    _played = 0;
    ShowPose();
}

// ---- parts

Figure::Part* Figure::Find(std::string_view part) {
    const auto found = std::find_if(_parts.begin(), _parts.end(), [&](auto& p) { return p.name == part; });
    return found == _parts.end() ? nullptr : &*found;
}

void Figure::Wear(Part& part, const std::string& set) {
    if (part.set == set) return;
    part.set = set;
    part.look = _pictures->LookOf(set, part.name);
    _areaIsKnown = false;
}

void Figure::SetPart(std::string_view part, const std::string& set) {
    if (Part* found = Find(part)) Wear(*found, set);
}

void Figure::ResetPart(std::string_view part) {
    if (Part* found = Find(part)) Wear(*found, _pictures->kind.set);
}

const std::string& Figure::PartSet(std::string_view part) const {
    static const std::string none;
    const Part* found = Find(part);
    return found ? found->set : none;
}

// ---- clips

const Figure::PlayableClip* Figure::FindClip(std::string_view clip) const {
    if (!_pictures) return nullptr;
    for (const PlayableClip& one : _pictures->clips)
        if (one.clip.name == clip) return &one;
    return nullptr;
}

void Figure::Play(std::string_view clip, float speed, bool restart) {
    const PlayableClip* next = FindClip(clip);
    if (!next) return;
    // The new speed holds even if the clip goes on. A clip that has run out begins again only with
    // `restart`.
    SetSpeed(speed);
    if (next == _clip && !restart) return;
    _clip = next;
    _played = 0;
    ShowPose();
}

void Figure::Skip(float seconds) {
    // These seconds are not multiplied by the speed.
    _played += seconds;
    ShowPose();
}

void Figure::SkipPose() {
    if (!_clip) return;
    const double frames = _clip->clip.framesPerSecond;
    // Goes to the exact start of the next pose: at 6 poses a second, 0.4 seconds are 2.4 poses,
    // which leads to pose 3 at 0.5 seconds.
    _played = (std::floor(_played * frames) + 1) / frames;
    ShowPose();
}

const std::string& Figure::Playing() const {
    static const std::string none;
    return _clip ? _clip->clip.name : none;
}

const std::string& Figure::Pose() const {
    static const std::string none;
    return _clip ? _pictures->poses[_pose] : none;
}

float Figure::ClipLength(std::string_view clip) const {
    const PlayableClip* found = FindClip(clip);
    return found ? float(found->Length()) : 0;
}

bool Figure::IsOver() const { return _clip && !_clip->clip.loops && _played >= _clip->Length(); }

// 0.001 becomes 0.01, while 0 and anything negative freeze the clip.
void Figure::SetSpeed(float speed) { _speed = speed > 0 ? std::max(speed, SlowestSpeed) : 0; }

void Figure::OnFrame() {
    // The clip's time stands still too while the figure is unseen, so IsOver cannot come true
    // meanwhile.
    if (!_clip || IsUnseen()) return;
    _played += double(Clock::Delta()) * _speed;
    ShowPose();
}

void Figure::ShowPose() {
    if (!_clip) return;
    const size_t count = _clip->poses.size();
    const auto frame = size_t(_played * _clip->clip.framesPerSecond);
    // With 4 poses at 8 a second, 0.7 seconds give frame 5: a loop shows its pose 1, any other
    // clip stays at its last, 3.
    const size_t pose = _clip->poses[_clip->clip.loops ? frame % count : std::min(frame, count - 1)];
    if (pose != _pose) _areaIsKnown = false;
    _pose = pose;
}

// ---- drawing

void Figure::Draw(Painter& painter, const View& view) {
    if (!_clip) return;
    const Transform& place = node.World();
    // The shadow takes only the position, neither rotation nor scale, and fades with the figure's
    // tint.
    if (shadow)
        view.Draw(painter, *shadow, Transform::Of(place.Position(), 0, {1, 1}),
                  White.WithAlpha(ShadowOpacity).Faded(float(tint.a) / 255), Blend::Normal, ShadowOffset);
    for (const size_t part : _pictures->order[_pose]) {
        const Part& drawn = _parts[part];
        const Sprite* sprite = (*drawn.look)[_pose];
        if (!sprite) continue;
        view.Draw(painter, *sprite, place, tint, Blend::Normal, offset);
        // The light follows its part at once, so parts further in front cover it.
        if (glow.a > 0) view.Draw(painter, *sprite, place, glow, Blend::Add, offset);
    }
}

Rect Figure::VisibleBounds() const {
    // What is kept is in pixels and without the offset, so moving the figure does not undo it;
    // only another pose or set does.
    if (!_areaIsKnown && _clip) {
        _area = {};
        for (const size_t part : _pictures->order[_pose]) {
            const Sprite* sprite = (*_parts[part].look)[_pose];
            if (!sprite) continue;
            const Rect area{-sprite->pivot.x, -sprite->pivot.y, float(sprite->width), float(sprite->height)};
            _area = _area.width > 0 ? _area.Union(area) : area;
        }
        _areaIsKnown = true;
    }
    // The offset counts upwards and the area downwards, hence the minus.
    return BoundsInWorld({_area.x + offset.x, _area.y - offset.y, _area.width, _area.height}, {}, node.World());
}

Rect Figure::Bounds() const {
    const Rect bounds = VisibleBounds();
    if (!shadow) return bounds;
    const Vec2 size = shadow->Size() / PixelsPerUnit;
    // Grown on all sides by the shadow's shift, which is more than the one side needs but certain
    // to cover it.
    return bounds.Union(Rect::Around(node.Position(), size).Grown(ShadowOffset.x / PixelsPerUnit));
}
