/*
 * Draws a dressed figure into a rectangle of a panel. ApplySlots gives the figure its look and
 * clothes, and Draw places its feet and clips it. A view bound to the local player dresses itself
 * again through AvatarSnapshotService whenever avatar, inventory or player data change.
 */
#include "hud/AvatarView.h"

#include <cmath>

#include "actors/FigureKinds.h"
#include "engine/Box.h"
#include "hud/AvatarSnapshotService.h"
#include "items/InventoryController.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"

// Its node is switched off, so that no camera meets it and it costs nothing while it isn't drawn.
void AvatarView::OnCreate() { _figure = node.AddChild("Figure", false).Add<Figure>(); }

AvatarView& AvatarView::InFrame(Box& row) {
    constexpr float Size = 96;
    return row.Layers({.frame = "ui/avatar", .padding = Insets{}, .width = Size, .height = Size})
        .Add<AvatarView>({.at = At::Everywhere, .margin = All(12)});
}

void AvatarView::ApplySlots(const std::string& look, const std::vector<AvatarSlot>& slots) {
    _figure->SetKind(FigureKinds::Person(look));
    for (const AvatarSlot& slot : slots)
        if (!slot.slotType.empty())
            FigureKinds::PutOn(*_figure, FigureKinds::EquipmentSet(slot.slotType, slot.evolved));
}

void AvatarView::SetBindToLocalPlayer() {
    Listen(NetworkEvents::OnSetAvatarResult, [this](auto&) { ShowOwn(); });
    Listen(NetworkEvents::OnPlayerAvatarLoaded, [this](auto&) { ShowOwn(); });
    Listen(InventoryController::OnInventoryChanged, &AvatarView::ShowOwn);
    Listen(NetworkEvents::OnPlayerDataLoaded, &AvatarView::RequestSelfAvatar);
    RequestSelfAvatar();
}

void AvatarView::ShowOwn() { AvatarSnapshotService::RenderSelfInto(*this); }

void AvatarView::RequestSelfAvatar() {
    // Shows what is known at once; the requested avatar arrives later through the listener and is
    // drawn then.
    ShowOwn();
    AvatarSnapshotService::RefreshSelf();
}

View AvatarView::WithFeetAt(Vec2 feet, const Node& figure, float zoom) {
    // Converts the feet's pixels into units and moves the view back by them. Feet 3 units right
    // and 2 down give x - 3 and y + 1, so the far edge, one unit on, lies at y + 2.
    const Vec2 stands = figure.Position(), corner = feet / (PixelsPerUnit * zoom);
    return {{stands.x - corner.x, stands.y + corner.y - 1, 1, 1}, zoom};
}

void AvatarView::Draw(Painter& painter, const Rect& pixels) {
    constexpr float WholeFigure = 51, BelowFeet = 2;
    const bool isWhole = pixels.height >= WholeFigure;
    // From 60 pixels at top 0, the feet stand at 58. In 40 pixels at top 100 they lie at 155,
    // below the bottom edge of 140, and the clip leaves head and shoulders.
    const float feet = isWhole ? pixels.Bottom() - BelowFeet : std::floor(pixels.Centre().y) + HeadAboveFeet;
    painter.PushClip(isWhole ? pixels.Grown(Beyond) : pixels);
    _figure->Draw(painter, WithFeetAt({std::floor(pixels.Centre().x), feet}, _figure->node));
    painter.PopClip();
}
