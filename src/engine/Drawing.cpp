#include "engine/Drawing.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <utility>

#include "engine/FetchEarly.h"

// ---- one sprite in the world

void View::Draw(Painter& painter, const Sprite& sprite, const Transform& place, Colour tint, Blend blend,
                Vec2 offset) const {
    const Vec2 position = ToPixels(place * (offset / PixelsPerUnit));
    const bool keepsItsShape = zoom == 1 && place.IsUpright() && std::abs(place.a) == 1 && place.d == 1;
    if (keepsItsShape) {
        painter.Draw(sprite, position, tint, place.a < 0, blend);
        return;
    }
    // The world's y goes up, the sprite's down.
    const Transform onTarget{place.a * zoom,  -place.b * zoom, position.x,  //
                             -place.c * zoom, place.d * zoom,  position.y};
    painter.Draw(sprite, onTarget, tint, blend);
}

Rect BoundsInWorld(const Rect& spritePixels, Vec2 pivot, const Transform& place) {
    const Vec2 from = (spritePixels.Corner() - pivot) / PixelsPerUnit;
    const Vec2 to = from + spritePixels.Size() / PixelsPerUnit;
    const Vec2 middle = place * Vec2{(from.x + to.x) / 2, -(from.y + to.y) / 2};
    const Vec2 half = (to - from) / 2;
    return Rect::Around(middle, {2 * (std::abs(place.a) * half.x + std::abs(place.b) * half.y),
                                 2 * (std::abs(place.c) * half.x + std::abs(place.d) * half.y)});
}

// ---- drawables and groups

Drawable::Drawable() : _age(++_ages), _index(uint32_t(_all.size())), _seenIn(_drawing) { _all.push_back(this); }

Drawable::~Drawable() {
    _all.back()->_index = _index;
    _all[_index] = _all.back();
    _all.pop_back();
}

SortingGroup::SortingGroup() : _age(++Drawable::_ages) {}

void SortingGroup::ForgetGroupsBelow() {
    node.Each<Drawable>([](Drawable& drawable) { drawable._groupFound = 0; });
    node.Each<SortingGroup>([](SortingGroup& group) { group._groupFound = 0; });
}

// ---- the order

namespace {

// Layer, order and depth in one number: what has the lower one is drawn first.
template <class T>
uint64_t KeyOf(const T& thing) {
    constexpr int LayerBits = 8, OrderBits = 24;
    auto lifted = [](int value, int bits) {
        const int half = 1 << (bits - 1);
        return uint64_t(std::clamp(value, -half, half - 1) + half);
    };
    // The bits of a float, made to grow with its value; the greater depth lies further back.
    const auto bits = std::bit_cast<uint32_t>(thing.depth + 0.0f);
    const uint32_t rising = bits & 0x80000000u ? ~bits : bits | 0x80000000u;
    return lifted(thing.sortingLayer, LayerBits) << 56 | lifted(thing.order, OrderBits) << 32 | uint32_t(~rising);
}

SortingGroup* FirstGroupFrom(const Node* from) {
    for (const Node* at = from; at; at = at->Parent())
        if (auto* group = at->Get<SortingGroup>(); group && group->IsWorking()) return group;
    return nullptr;
}

// By key, then by age. A long list is dealt out by one byte of the key after the other, which takes a quarter of the
// time of comparing; bytes in which all are alike, as most are in layer and order, cost nothing.
void Sort(std::vector<OrderEntry>& content) {
    constexpr size_t WorthDealing = 200;
    const auto byAge = [](auto& a, auto& b) { return a.age < b.age; };
    if (content.size() < WorthDealing) {
        std::sort(content.begin(), content.end(),
                  [&](auto& a, auto& b) { return a.key != b.key ? a.key < b.key : byAge(a, b); });
        return;
    }
    static std::vector<OrderEntry> dealt;
    dealt.resize(content.size());
    std::array<std::array<uint32_t, 256>, sizeof(uint64_t)> counts{};
    for (auto& entry : content)
        for (size_t byte = 0; byte < counts.size(); ++byte) ++counts[byte][entry.key >> (8 * byte) & 255];
    for (size_t byte = 0; byte < counts.size(); ++byte) {
        auto& count = counts[byte];
        if (count[content.front().key >> (8 * byte) & 255] == content.size()) continue;
        uint32_t start = 0;
        for (uint32_t& places : count) start += std::exchange(places, start);
        for (auto& entry : content) dealt[count[entry.key >> (8 * byte) & 255]++] = entry;
        content.swap(dealt);
    }
    for (auto from = content.begin(); from != content.end();) {
        const auto to = std::find_if(from, content.end(), [&](auto& entry) { return entry.key != from->key; });
        if (to - from > 1) std::sort(from, to, byAge);
        from = to;
    }
}

std::vector<OrderEntry> outermost;

}  // namespace

template <class T>
SortingGroup* WorldOrder::GroupOf(T& thing, const Node* from) {
    const uint32_t tree = Node::Moves() + 1;
    if (thing._groupFound != tree) {
        thing._group = FirstGroupFrom(from);
        thing._groupFound = tree;
    }
    return thing._group;
}

// The list that a group's content is sorted in. A group's first content in a picture also brings the group itself
// into the list that it belongs to.
std::vector<OrderEntry>& WorldOrder::ContentOf(SortingGroup* group) {
    if (!group) return outermost;
    if (group->_filledIn != _filling) {
        group->_filledIn = _filling;
        group->_content.clear();
        ContentOf(GroupOf(*group, group->node.Parent())).push_back({KeyOf(*group), group->_age, true, group});
    }
    return group->_content;
}

void WorldOrder::Draw(Painter& painter, const View& view, uint32_t layers) {
    ++_filling;
    outermost.clear();
    for (size_t i = 0; i < Drawable::_all.size(); ++i) {
        if (i + PlacesAhead < Drawable::_all.size()) FetchEarly(Drawable::_all[i + PlacesAhead]);
        Drawable* drawable = Drawable::_all[i];
        if (!drawable->IsWorking() || drawable->forcedOff) continue;
        if (!(layers >> unsigned(drawable->node.layer) & 1) || !drawable->Bounds().Overlaps(view.area)) continue;
        drawable->_seenIn = Drawable::_drawing;
        SortingGroup* group = GroupOf(*drawable, &drawable->node);
        if (group && drawable->besideGroup) group = GroupOf(*group, group->node.Parent());
        ContentOf(group).push_back({KeyOf(*drawable), drawable->_age, false, drawable});
    }
    DrawSorted(outermost, painter, view);
}

void WorldOrder::DrawSorted(std::vector<OrderEntry>& content, Painter& painter, const View& view) {
    Sort(content);
    for (size_t i = 0; i < content.size(); ++i) {
        if (i + PlacesAhead < content.size()) FetchEarly(content[i + PlacesAhead].what);
        if (content[i].isGroup)
            DrawSorted(static_cast<SortingGroup*>(content[i].what)->_content, painter, view);
        else
            static_cast<Drawable*>(content[i].what)->Draw(painter, view);
    }
}

// ---- sprites

// A mirrored or coarser sprite is turned over and enlarged round its pivot, inside whatever its node does.
Transform SpriteView::Place() const {
    const float size = PixelsPerUnit / sprite->pixelsPerUnit;
    Transform place = node.World();
    place.a *= mirrored ? -size : size, place.c *= mirrored ? -size : size;
    place.b *= size, place.d *= size;
    return place;
}

// In the world, for the modes that have a size.
Rect SpriteView::SizedArea() const {
    const Transform& place = node.World();
    const Vec2 stretched{size.x * std::abs(place.a), size.y * std::abs(place.d)};
    const Vec2 pivot =
        sprite->pivot / Vec2{std::max(1.0f, float(sprite->width)), std::max(1.0f, float(sprite->height))};
    return {place.tx - pivot.x * stretched.x, place.ty - (1 - pivot.y) * stretched.y, stretched.x, stretched.y};
}

void SpriteView::Draw(Painter& painter, const View& view) {
    if (!sprite) return;
    if (mode == Mode::Simple) {
        view.Draw(painter, *sprite, Place(), tint, blend);
        return;
    }
    const Rect area = SizedArea();
    const Vec2 corner = view.ToPixels({area.x, area.Bottom()});
    const Rect pixels{corner.x, corner.y, area.width * PixelsPerUnit * view.zoom,
                      area.height * PixelsPerUnit * view.zoom};
    if (mode == Mode::NineSlice)
        painter.DrawNineSlice(*sprite, pixels, tint);
    else
        painter.DrawTiled(*sprite, pixels, {}, tint);
}

Rect SpriteView::Bounds() const {
    if (!sprite) return {};
    if (mode != Mode::Simple) return SizedArea();
    return BoundsInWorld({0, 0, float(sprite->width), float(sprite->height)}, sprite->pivot, Place());
}

// ---- lines

void LineView::Draw(Painter& painter, const View& view) {
    static std::vector<Vec2> pixels;
    pixels.clear();
    for (const Vec2 point : points) pixels.push_back(view.ToPixels(node.World() * point));
    painter.Line(pixels, closed, width * PixelsPerUnit * view.zoom, colour);
}

Rect LineView::Bounds() const {
    if (points.empty()) return {};
    const Vec2 first = node.World() * points.front();
    Rect bounds{first.x, first.y, 0, 0};
    for (const Vec2 point : points) {
        const Vec2 at = node.World() * point;
        bounds = bounds.Union({at.x, at.y, 0, 0});
    }
    return bounds.Grown(width);
}
