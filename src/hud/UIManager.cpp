#include "hud/UIManager.h"

#include "actors/Player.h"
#include "actors/RemotePlayerClickDetector.h"
#include "engine/Log.h"
#include "hud/DeathDialog.h"
#include "hud/RemoteInfoPanel.h"
#include "protocol/Clan.h"
#include "protocol/Protection.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/PanelDirectory.h"
#include "ui/UIFrontOverlay.h"

void UIManager::OnSingletonAwake() {
    Listen(RemotePlayerClickDetector::OnOpenRemotePanel, &UIManager::OpenRemotePanel);
    // In another clan others are friends.
    _clanId = ClanCache::ClanId();
    Listen(NetworkEvents::OnClanInfo, [this](const ClanInfoMessage& info) {
        const std::string clanId = info.clan ? info.clan->id : "";
        if (std::exchange(_clanId, clanId) != clanId) CloseRemotePanel();
        // Who logs in fallen is asked before the server speaks of his clan.
        if (IsDeathDialogVisible()) PanelDirectory::Get<DeathDialog>()->OfferClan(ClanCache::HasClanZone());
    });
    Listen(NetworkEvents::OnClanKicked, [this](const ClanKickedMessage&) { CloseRemotePanel(); });
    Listen(Player::OnDied, &UIManager::AskWhereToRespawn);
    Listen(Player::OnRevived, &UIManager::HideDeathDialog);
    Listen(NetworkEvents::OnRespawnDenied, &UIManager::ResetDeathDialogButtons);
}

// ---- about an item

void UIManager::OpenInfoItem(UIPanelBase& panel, bool inFront) {
    CloseAllPanelActive();
    _currentUIPanel = panel;
    Listen(panel.OnClosed, [this] { onPanelClose(); });
    panel.Open();
    if (inFront) UIFrontOverlay::Apply(panel.node.element, UIFrontOverlay::ITEM_INFO);
}

void UIManager::CloseAllPanelActive() {
    if (_currentUIPanel) Destroy(_currentUIPanel->node);
}

// ---- the HUD's buttons

void UIManager::RegisterInventoryButtons(Node* itemButton, Node* mountButton) {
    if (itemButton) _openInventoryButton = itemButton;
    if (mountButton) _openMountInventoryButton = mountButton;
}

void UIManager::RegisterShopButton(Node* shopButton) {
    if (shopButton) _openShopButton = shopButton;
}

void UIManager::ShowButtons() { SetBag(Bag::Closed); }
void UIManager::ShowOnlyItemButton() { CloseAllPanelActive(), SetBag(Bag::Mounts); }
void UIManager::ShowOnlyMountButton() { CloseAllPanelActive(), SetBag(Bag::Items); }
void UIManager::HideAllInventoryButtons() { CloseAllPanelActive(), SetBag(Bag::Picking); }

void UIManager::SetBag(Bag bag) {
    _bag = bag;
    const auto show = [](const Ref<Node>& button, bool shown) {
        if (button) button->SetActive(shown);
    };
    show(_openInventoryButton, bag == Bag::Closed || bag == Bag::Mounts);
    show(_openMountInventoryButton, bag == Bag::Closed || bag == Bag::Items);
    show(_openShopButton, bag == Bag::Closed);
}

// However the bag was closed.
void UIManager::OnFrame() {
    if (_bag != Bag::Closed && !UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage)) SetBag(Bag::Closed);
}

// ---- another player

void UIManager::OpenRemotePanel(RemotePlayer& target) {
    auto* panel = PanelDirectory::Get<RemoteInfoPanel>();
    if (!panel) return Log::Warning("[UIManager] Không tìm thấy RemoteInfoPanel trong parent.");
    CloseAllPanelActive();
    panel->SetTarget(target);
}

void UIManager::CloseRemotePanel() {
    auto* panel = PanelDirectory::Get<RemoteInfoPanel>();
    if (panel && panel->IsOpen()) panel->Close();
}

// ---- the fallen player

static void Respawn(const char* respawnPoint) {
    NetworkSender::SendRespawnRequest(GameManager::Username(), respawnPoint);
}

void UIManager::AskWhereToRespawn(const std::string& killerName) {
    // Who waits for an answer that was lost still knows who it was.
    if (killerName.empty() && IsDeathDialogVisible()) return ResetDeathDialogButtons();
    ShowDeathDialog(killerName, [] { Respawn("mainTown"); }, [] { Respawn("clanZone"); }, ClanCache::HasClanZone());
}

void UIManager::ShowDeathDialog(const std::string& killerName, std::function<void()> onRespawnAtTown,
                                std::function<void()> onRespawnAtClan, bool canRespawnAtClan) {
    auto* dialog = PanelDirectory::Get<DeathDialog>();
    if (!dialog) return Log::Warning("[UIManager] there is no death dialog in the panel directory");
    CloseAllPanelActive();
    CloseRemotePanel();
    dialog->Setup(killerName, std::move(onRespawnAtTown), std::move(onRespawnAtClan), canRespawnAtClan);
}

void UIManager::HideDeathDialog() {
    if (IsDeathDialogVisible()) PanelDirectory::Get<DeathDialog>()->Close();
}

bool UIManager::IsDeathDialogVisible() const {
    const auto* dialog = PanelDirectory::Get<DeathDialog>();
    return dialog && dialog->IsOpen();
}

void UIManager::ResetDeathDialogButtons() {
    if (IsDeathDialogVisible()) PanelDirectory::Get<DeathDialog>()->ResetButtons();
}
