#include "app/Panels.h"

#include "hud/GiftCodePanelUI.h"
#include "ui/PanelDirectory.h"

void AddPanels() { PanelDirectory::Add<GiftCodePanelUI>("giftcode"); }
