/*
 * Enters the game's panels in PanelDirectory, each under the name by which other code opens it,
 * and then adds the contents of the two info panels. A name is tied to a type here and nowhere
 * else in this function's reach, so callers need neither the type nor its header. The gallery
 * reads the same directory and makes a button of every name, so a panel added here turns up there
 * by itself. That button opens it by name alone, without any data.
 */
#include "app/Panels.h"

#include "bag/BackpackSettingPanelUI.h"
#include "bag/UIInventoryPage.h"
#include "clan/BuildingChangeSkinUI.h"
#include "clan/BuildingConfirmCostUI.h"
#include "clan/ClanBuildPanelUI.h"
#include "clan/ClanControlPanelUI.h"
#include "clan/ClanInviteDialog.h"
#include "clan/ClanMemberMenu.h"
#include "clan/ClanStoragePermissionUI.h"
#include "clan/ContentClanView.h"
#include "clan/CreateClanPanel.h"
#include "clan/RemoteContentClanView.h"
#include "crafting/CookingController.h"
#include "crafting/CraftController.h"
#include "crafting/ItemCraftReturnView.h"
#include "crafting/ItemTypeSelectorView.h"
#include "crafting/OutfitSelectorView.h"
#include "crafting/PotionExtractView.h"
#include "crafting/RefiningController.h"
#include "crafting/SeedCloneView.h"
#include "crafting/StoneEnhanceView.h"
#include "crafting/StoneRecycleMountView.h"
#include "crafting/StoneRecycleOutfitView.h"
#include "crafting/StoneTierPanelBase.h"
#include "garden/GardenPanelUI.h"
#include "hud/AutoFarmPanelUI.h"
#include "hud/BossRewardPanelUI.h"
#include "hud/DeathDialog.h"
#include "hud/EventTimePanelUI.h"
#include "hud/GiftcodeController.h"
#include "hud/InfoPanel.h"
#include "hud/LeaderboardPanelUI.h"
#include "hud/LogoutController.h"
#include "hud/MenuManager.h"
#include "hud/RemoteInfoPanel.h"
#include "hud/RenamePanelUI.h"
#include "hud/SettingController.h"
#include "mounts/BreedingController.h"
#include "mounts/MountArenaBasePanel.h"
#include "mounts/MountArenaListPanel.h"
#include "mounts/MountArenaNpcPanel.h"
#include "mounts/MountBattleBanner.h"
#include "shop/ShopController.h"
#include "shop/SkinBoxResultPopup.h"
#include "shop/WardrobePanel.h"
#include "social/ContentLogsView.h"
#include "social/RemotePlayerModerationView.h"
#include "social/ReportFrame.h"
#include "trade/MarketController.h"
#include "trade/NpcTradeController.h"
#include "trade/QuestPanelUI.h"
#include "ui/PanelDirectory.h"
#include "world/ChangeMapPanelUI.h"

// Has to run before the directory's names are read or its panels are built, as the gallery does
// both. The names are all different and should stay so, since a name is all that a caller of Open
// gives.
void AddPanels() {
    PanelDirectory::Add<MountArenaNpcPanel>("arena");
    PanelDirectory::Add<MountArenaBasePanel>("arenaBase");
    // The gallery opens this one by its name as a plain string. The compiler does not notice when
    // the two drift apart, so a new name has to be changed in both places.
    PanelDirectory::Add<MountArenaListPanel>("arenaList");
    PanelDirectory::Add<AutoFarmPanelUI>("autoFarm");
    PanelDirectory::Add<BossRewardPanelUI>("bossBoard");
    PanelDirectory::Add<BreedingController>("breeding");
    PanelDirectory::Add<BuildingChangeSkinUI>("buildingSkin");
    PanelDirectory::Add<ItemTypeSelectorView>("chooseItemType");
    PanelDirectory::Add<OutfitSelectorView>("chooseOutfit");
    PanelDirectory::Add<SeedCloneView>("cloneSeed");
    // Not a panel of its own but a way into InfoPanel, at one of its tabs. The panel is fetched
    // only when the function runs, so it does not matter that InfoPanel is entered further down.
    PanelDirectory::Add("clan", [] { PanelDirectory::Get<InfoPanel>()->OpenTab("character.clan"); });
    PanelDirectory::Add<ClanInviteDialog>("clanInvite");
    PanelDirectory::Add<ClanMemberMenu>("clanMember");
    PanelDirectory::Add<ClanBuildPanelUI>("clanBuild");
    PanelDirectory::Add<ClanControlPanelUI>("clanControl");
    PanelDirectory::Add<BuildingConfirmCostUI>("clanCost");
    PanelDirectory::Add<ClanStoragePermissionUI>("clanStoragePermission");
    PanelDirectory::Add<CookingController>("cooking");
    PanelDirectory::Add<ItemCraftReturnView>("crafted");
    PanelDirectory::Add<CraftController>("crafting");
    PanelDirectory::Add<CreateClanPanel>("createClan");
    PanelDirectory::Add<DeathDialog>("death");
    PanelDirectory::Add<StoneEnhanceView>("enhance");
    PanelDirectory::Add<GardenPanelUI>("garden");
    PanelDirectory::Add<GiftcodeController>("giftcode");
    PanelDirectory::Add<InfoPanel>("character");
    PanelDirectory::Add<MountBattleBanner>("battle");
    // No header above is named after ItemPage, nor after MountPage, StoneMergeView and
    // StoneSliceView below. They come in with other headers, so an include that looks unneeded may
    // be the one that brings them.
    PanelDirectory::Add<ItemPage>("inventory");
    PanelDirectory::Add<LeaderboardPanelUI>("leaderboard");
    PanelDirectory::Add<BackpackSettingPanelUI>("loadout");
    PanelDirectory::Add<LogoutController>("logout");
    PanelDirectory::Add<ChangeMapPanelUI>("map");
    PanelDirectory::Add<MarketController>("market");
    PanelDirectory::Add<MenuManager>("menu");
    PanelDirectory::Add<StoneMergeView>("merge");
    PanelDirectory::Add<MountPage>("mounts");
    PanelDirectory::Add<RemoteInfoPanel>("player");
    PanelDirectory::Add<PotionExtractView>("potions");
    PanelDirectory::Add<StoneRecycleMountView>("recycleMount");
    PanelDirectory::Add<StoneRecycleOutfitView>("recycleOutfit");
    PanelDirectory::Add<RefiningController>("refine");
    PanelDirectory::Add<QuestPanelUI>("quests");
    PanelDirectory::Add<RenamePanelUI>("rename");
    PanelDirectory::Add<ReportFrame>("report");
    PanelDirectory::Add<EventTimePanelUI>("schedule");
    PanelDirectory::Add<SettingController>("setting");
    PanelDirectory::Add<ShopController>("shop");
    PanelDirectory::Add<StoneSliceView>("slice");
    PanelDirectory::Add<NpcTradeController>("trade");
    PanelDirectory::Add<WardrobePanel>("wardrobe");
    PanelDirectory::Add<SkinBoxResultPopup>("wonSkin");

    // The key must stay the same as the one that "clan" opens above, or that name no longer leads
    // to this tab. Tabs are added to the class, so no InfoPanel has to exist yet.
    InfoPanel::AddTab<ContentClanView>("character.clan");
    InfoPanel::AddTab<ContentLogsView>("character.logs");
    // Rows have no key, unlike the tabs, so nothing can ask for one of them by name.
    RemoteInfoPanel::AddRow<RemoteContentClanView>();
    RemoteInfoPanel::AddRow<RemotePlayerModerationView>();
}
