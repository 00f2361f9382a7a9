#include "actors/PlayerChatBubble.h"

#include "actors/PlayerBase.h"
#include "engine/Clock.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"

// Between bubbles, and how much faster they give way than their speakers meet.
constexpr float Gap = 8, Haste = 3;

PlayerChatBubble& PlayerChatBubble::Over(PlayerBase& unit) {
    PlayerChatBubble* own = unit.node.Get<PlayerChatBubble>();
    return own ? *own : unit.node.Add<PlayerChatBubble>();
}

void PlayerChatBubble::OnCreate() {
    constexpr float minWidth = 96, maxWidth = 460, Tail = 24;
    constexpr int MostLines = 5;  // whatever a stranger's client sends, the world stays in sight
    const Overhead& overhead = *node.Get<PlayerBase>()->GetOverhead();
    _canvas = overhead.node.AddChild("Words").Add<WorldCanvas>();
    _canvas->besideGroup = true;
    _canvas->order = overhead.order + 1;  // no name covers them
    _canvas->onPlaced = [this] { KeepInSight(); };
    _bubbleFrame =
        _canvas->Content().Column({.frame = "ui/bubble", .align = Align::Centre, .width = Fit, .name = "chatBubble"});
    _bubbleFrame->SetLimits({minWidth, 0}, {maxWidth, 0});
    _bubbleFrame->Hide();
    _bubbleText = _bubbleFrame->Text({.lines = MostLines});
    _tail = _bubbleFrame->Image("ui/bubble_tail", {.at = At::Bottom, .margin = {.bottom = -Tail}});
}

void PlayerChatBubble::OnEnable() {
    _all.push_back(this);
    Hide();  // who was away has said nothing since
}

void PlayerChatBubble::ShowMessage(std::string_view message) {
    if (Utf8::Trimmed(message).empty()) return;
    _bubbleText->Set(Literal(message));
    Show(true);
    Later("hide", BubbleDisplaySeconds, [this] { Show(false); });
    OnSaid(*node.Get<PlayerBase>());
}

void PlayerChatBubble::Hide() {
    CancelLater("hide");
    Show(false);
}

// The latest words lie in front of earlier ones. The bubble stands on the name, and so do the numbers and icons that
// rise over a figure stand on the bubble.
void PlayerChatBubble::Show(bool shown) {
    constexpr float AboveShield = 40;
    Overhead& overhead = *node.Get<PlayerBase>()->GetOverhead();
    _canvas->depth = -float(Clock::Time());
    _bubbleFrame->Show(shown);
    overhead.Names().SetMargin({.top = shown ? _bubbleFrame->Size().y + AboveShield : 0});
    _canvas->node.SetPosition(overhead.Top() - Vec2{0, _canvas->Bounds().height});
}

// Below the HUD's corners and between the screen's edges, even if it covers a name, and beside what somebody close by
// says. The tail stays with the speaker; it would point away from one who stands further up.
void PlayerChatBubble::KeepInSight() {
    if (!_bubbleFrame->IsShown()) return;
    constexpr float Edge = 16, Corner = 40;
    _bubbleFrame->offset = {};
    const Rect area = _bubbleFrame->ScreenArea();
    const float most = area.width / 2 - Corner, right = Canvas::ScreenSize().x - Edge - area.width;
    const float aside = std::clamp(std::clamp(area.x + AwayFromOthers(), Edge, right) - area.x, -most, most);
    const float rise = AboveOthers({area.x + aside, area.y, area.width, area.height});
    _bubbleFrame->offset = {aside, std::max(-rise, BelowHud - area.y)};
    _tail->offset.x = -aside;
    _tail->opacity = rise == 0 && _bubbleFrame->ScreenArea().Bottom() < Canvas::FromWorld(node.Position()).y ? 1 : 0;
}

// Roughly: names and mounts differ in height.
Rect PlayerChatBubble::OverSpeaker() const {
    const Vec2 size = _bubbleFrame->Size(), foot = Canvas::FromWorld(node.Position());
    return {foot.x - size.x / 2, std::max(BelowHud, foot.y - size.y), size.x, size.y};
}

// Of two bubbles that would cover each other the wider one gives way further; little by little, as their speakers meet.
float PlayerChatBubble::AwayFromOthers() const {
    const Rect own = OverSpeaker();
    float way = 0;
    for (const PlayerChatBubble* other : _all) {
        if (other == this || !other->_bubbleFrame->IsShown()) continue;
        const Rect theirs = other->OverSpeaker();
        const float apart = own.Centre().x - theirs.Centre().x;
        const float across = (own.width + theirs.width) / 2 + Gap - std::abs(apart);
        const float along = std::min(own.Bottom(), theirs.Bottom()) - std::max(own.y, theirs.y);
        const float share = std::max(0.0f, std::min(across, along * Haste)) * own.width / (own.width + theirs.width);
        way += (apart == 0 ? this < other : apart < 0) ? -share : share;
    }
    return std::round(way / UnitsPerPixel) * UnitsPerPixel;
}

// Where the screen's edge leaves no way aside, who stands further up speaks above the others, and below the HUD the
// others speak below him.
float PlayerChatBubble::AboveOthers(const Rect& own) const {
    float rise = 0, fall = 0;
    for (const PlayerChatBubble* other : _all) {
        if (other == this || !other->_bubbleFrame->IsShown()) continue;
        const Rect theirs = other->_bubbleFrame->ScreenArea();
        const float most = Haste * (std::min(own.Right(), theirs.Right()) - std::max(own.x, theirs.x));
        const Vec2 here = node.Position(), there = other->node.Position();
        if (std::pair(here.y, this) > std::pair(there.y, other)) {
            if (theirs.Bottom() > own.y) rise = std::max(rise, std::min(own.Bottom() + Gap - theirs.y, most));
        } else if (theirs.y <= BelowHud && own.Bottom() > theirs.y) {
            fall = std::max(fall, std::min(theirs.Bottom() + Gap - own.y, most));
        }
    }
    return std::round((rise - fall) / UnitsPerPixel) * UnitsPerPixel;
}
