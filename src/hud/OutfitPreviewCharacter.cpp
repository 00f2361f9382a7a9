/*
 * Keeps a whole player figure under a switched-off node and paints it into a panel by hand. The
 * methods for items and mounts pass on to that figure, which holds all the state. Since its node
 * gets no frames of its own, OnFrame moves its animations on, and Draw works out place and zoom
 * anew each time.
 */
#include "hud/OutfitPreviewCharacter.h"

#include "actors/FigureKinds.h"
#include "actors/PlayerBase.h"
#include "actors/Saddle.h"
#include "engine/Clock.h"
#include "hud/AvatarView.h"
#include "protocol/Items.h"
#include "session/GameManager.h"

void OutfitPreviewCharacter::OnCreate() {
    // Starts from the look that belongs to the local user's name; ShowPlayer can replace it later.
    UnitTemplate person = UnitTemplate::Person(FigureKinds::LookOf(GameManager::Username()));
    person.tag.clear();
    person.body = {{}, {}};
    person.overheadHeight = 0;
    person.isSorted = false;
    // Its node is switched off, so that no camera and no other figure meets it.
    _character = node.AddChild("Character", false).Add<PlayerBase>(person);
}

// So it has to be told of time, too.
void OutfitPreviewCharacter::OnFrame() {
    // Goes through every Figure below the character, so that a mount and worn parts keep moving
    // together with the body.
    _character->node.Each<Figure>([](Figure& figure) { figure.Skip(Clock::Delta()); });
    _character->node.Each<Saddle>([](Saddle& saddle) { saddle.OnLateFrame(); });
}

// ---- what it wears and rides

void OutfitPreviewCharacter::PreviewItem(const std::string& textureName, int evolved) {
    _character->SetSpriteFromTexture(textureName, evolved);
}

void OutfitPreviewCharacter::RemoveItem(const std::string& textureName, int evolved) {
    _character->RemoveEquippedSprites(textureName, evolved);
}

// Wearing an empty list takes everything off; the mount is not touched and has RemoveMount for
// itself.
void OutfitPreviewCharacter::ResetAllItems() { _character->WearItems({}); }

void OutfitPreviewCharacter::PreviewMount(const std::string& type, int evolved) {
    _character->HandlePlayerEquipMount(type, evolved);
}

void OutfitPreviewCharacter::RemoveMount() { _character->HandlePlayerUnEquipMount(); }

void OutfitPreviewCharacter::ShowPlayer(const std::string& username, const std::vector<PlayerItem>& items,
                                        const std::vector<PlayerMount>& mounts) {
    _character->SetLook(FigureKinds::LookOf(username));
    _character->WearItems(items);
    _character->RideMounts(mounts);
}

// ---- the picture

void OutfitPreviewCharacter::Draw(Painter& painter, const Rect& pixels) {
    constexpr float BelowFeet = 10, MountLength = 82;
    const Node* mount = _character->node.Find("Mount");
    // Twice the size needs 2 * 82 = 164 pixels of width with a mount. A box 150 wide shows the
    // rider at zoom 1, but the same figure on foot at zoom 2.
    const bool isLarge = !mount || pixels.width >= 2 * MountLength;
    const float zoom = isLarge ? 2 : 1;
    const float aside = mount ? 10 : 0;  // a mount reaches further forwards than backwards
    // The floor keeps the figure on whole pixels. In a box with its centre at 200.5, a mounted
    // figure at zoom 2 stands at 200 + 20 = 220, and its feet 20 above the bottom.
    const Vec2 feet{std::floor(pixels.Centre().x) + aside * zoom, pixels.Bottom() - BelowFeet * zoom};
    const View view = AvatarView::WithFeetAt(feet, _character->node, zoom);
    painter.PushClip(pixels.Grown(AvatarView::Beyond * zoom));
    // Painted first, so that the rider covers the mount.
    if (mount) mount->Get<Figure>()->Draw(painter, view);
    _character->UnitRoot().Draw(painter, view);
    painter.PopClip();
}
