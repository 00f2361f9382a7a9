#include "actors/Greeting.h"

#include "actors/GamePlayerManager.h"
#include "actors/PlayerBase.h"
#include "actors/PlayerChatBubble.h"
#include "actors/WorldPress.h"
#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"

void Greeting::Say() {
    constexpr double Seconds = 8;
    if (!_bubble) Build();
    if (!_bubble->IsShown()) _aside.reset();
    _bubble->Show();
    Place();
    Later("hush", Seconds, [this] { _bubble->Hide(); });
}

void Greeting::Hush() {
    constexpr double Seconds = 1;  // who only brushes past sees no flash
    if (_bubble && _bubble->IsShown()) Later("hush", Seconds, [this] { _bubble->Hide(); });
}

// It lies on the screen, where nothing covers it, and gives way to panels like the rest of the HUD.
void Greeting::Build() {
    constexpr float Width = 460, TailBelow = 24;
    constexpr At AtItsFoot{{0, 0}, {0, 0}, {0.5f, 1}};
    Canvas& canvas = node.AddChild("Greeting").Add<Canvas>(CanvasOrder::Speech);
    canvas.node.Add<MainHudElement>();
    canvas.catches = false;
    _bubble = canvas.Column({.frame = "ui/bubble", .gap = 4, .at = AtItsFoot, .width = Width, .name = _words});
    _bubble->Text(_name, {.colour = Palette::DarkGold});
    _bubble->Text(_words);
    _tail = _bubble->Image("ui/bubble_tail", {.at = At::Bottom, .margin = {.bottom = -TailBelow}});
}

void Greeting::OnFrame() {
    if (Pointer::BeganThisFrame() && IsTapped()) Say();
    if (_bubble && _bubble->IsShown()) Place();
}

bool Greeting::IsTapped() const {
    const Rect figure = node.Get<PlayerBase>()->UnitRoot().VisibleBounds();
    return !IsPointerOverRealUI() && figure.Contains(Canvas::ToWorld(Pointer::Position()));
}

// Over its speaker and below the HUD's corners, but a little aside where it would lie on the player; its tail stays. A
// low screen has no room there: it stands beside the player, across from the speaker, and covers neither. When the
// player passes, it glides to the other side.
void Greeting::Place() {
    constexpr float GlidesPerSecond = 1600;
    constexpr float AboveName = 0.25f;  // world units
    // Of the screen: kept free for the player's name, for a button below him, at the bubble's corners, at the edge, and
    // for the menu's button on the right.
    constexpr float HalfName = 120, HalfButton = 100, Corner = 40, Edge = 16, Menu = 128;
    constexpr float Low = 2200;
    const bool isBeside = Canvas::ScreenSize().y < Low;
    const Vec2 speaker = Canvas::FromWorld(node.Get<PlayerBase>()->PopupAnchor() + Vec2{0, AboveName});
    const float half = _bubble->Size().x / 2, most = isBeside ? 2 * half + HalfButton : half - Corner;
    float x = speaker.x;
    if (const Node* player = GamePlayerManager::LocalPlayerTransform()) {
        const float listener = Canvas::FromWorld(player->Position()).x;
        if (isBeside)
            x = listener + (listener < x ? -1 : 1) * (half + HalfButton);
        else
            x = listener > x ? std::min(x, listener - HalfName - half) : std::max(x, listener + HalfName + half);
    }
    const float aside = std::clamp(x - speaker.x, -most, most), step = GlidesPerSecond * Clock::Delta();
    _aside = _aside ? *_aside + std::clamp(aside - *_aside, -step, step) : aside;
    const float least = half + Edge;
    x = std::clamp(speaker.x + *_aside, least, std::max(least, Canvas::ScreenSize().x - half - Menu));
    x = std::clamp(x, speaker.x - most, speaker.x + most);  // it leaves the screen with its speaker
    _bubble->offset = {x, std::max(speaker.y, PlayerChatBubble::BelowHud + _bubble->Size().y)};
    _tail->offset.x = speaker.x - x;
    _tail->Show(!isBeside);
}
