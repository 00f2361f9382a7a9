// What a player does with an item or a mount: the record is marked at once, the server is asked, and what it answers
// holds.

#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"

void PlayerItem::Use(const std::string& unEquipId) {
    isEquipped = true;
    NetworkSender::SendEquipItem(id, unEquipId);
}
void PlayerItem::UnUse() {
    isEquipped = false;
    NetworkSender::SendUnEquipItem(id);
}
void PlayerItem::Select() {
    isSelected = true;
    NetworkSender::SendSelectItem(id);
}
void PlayerItem::UnSelect() {
    isSelected = false;
    NetworkSender::SendUnSelectItem(id);
}

void PlayerMount::Use(const std::string& unEquipId) {
    isEquipped = true;
    NetworkSender::SendEquipMount(id, unEquipId);
}
void PlayerMount::UnUse() {
    isEquipped = false;
    NetworkSender::SendUnEquipMount(id);
}
void PlayerMount::Select() {
    isSelected = true;
    NetworkSender::SendSelectMount(id);
}
void PlayerMount::UnSelect() {
    isSelected = false;
    NetworkSender::SendUnSelectMount(id);
}

bool PlayerMount::IsSeasonLocked() const {
    const int cap = SessionCaches::MountLineCap;
    return !isPet && cap > 0 && LineCount() > cap;
}
