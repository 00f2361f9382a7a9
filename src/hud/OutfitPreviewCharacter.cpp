#include "hud/OutfitPreviewCharacter.h"

#include "actors/FigureKinds.h"
#include "actors/PlayerBase.h"
#include "actors/Saddle.h"
#include "engine/Clock.h"
#include "protocol/Items.h"
#include "session/GameManager.h"

void OutfitPreviewCharacter::OnCreate() {
    UnitTemplate person = UnitTemplate::Person();
    person.tag.clear();
    person.body = {{}, {}};
    person.overheadHeight = 0;
    person.isSorted = false;
    // Its node is switched off, so that no camera and no other figure meets it.
    _character = node.AddChild("Character", false).Add<PlayerBase>(person);
    Show(_character.Get());
}

void OutfitPreviewCharacter::OnEnable() {
    FigurePicture::OnEnable();
    _character->SetLook(FigureKinds::LookOf(GameManager::Username()));
}

// So it has to be told of time, too.
void OutfitPreviewCharacter::OnFrame() {
    _character->node.Each<Figure>([](Figure& figure) { figure.Skip(Clock::Delta()); });
    _character->node.Each<Saddle>([](Saddle& saddle) { saddle.OnLateFrame(); });
}

void OutfitPreviewCharacter::PreviewItem(const std::string& textureName, int evolved) {
    _character->SetSpriteFromTexture(textureName, evolved);
}

void OutfitPreviewCharacter::RemoveItem(const std::string& textureName) {
    _character->RemoveEquippedSprites(textureName);
}

void OutfitPreviewCharacter::ResetAllItems() { _character->WearItems({}); }

void OutfitPreviewCharacter::PreviewMount(const std::string& type, int evolved) {
    _character->HandlePlayerEquipMount(type, evolved);
}

void OutfitPreviewCharacter::RemoveMount() { _character->HandlePlayerUnEquipMount(); }
