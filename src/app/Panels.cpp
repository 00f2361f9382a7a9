#include "app/Panels.h"

#include "hud/DeathDialog.h"
#include "hud/GiftCodePanelUI.h"
#include "ui/PanelDirectory.h"

void AddPanels() {
    PanelDirectory::Add<DeathDialog>("death");
    PanelDirectory::Add<GiftCodePanelUI>("giftcode");
}
