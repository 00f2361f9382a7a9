#include "hud/UIManager.h"

#include "actors/Player.h"
#include "actors/RemotePlayerClickDetector.h"
#include "engine/Log.h"
#include "hud/DeathDialog.h"
#include "hud/RemoteInfoPanel.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/PanelDirectory.h"
#include "ui/UIFrontOverlay.h"

void UIManager::OnSingletonAwake() {
    Listen(RemotePlayerClickDetector::OnOpenRemotePanel, &UIManager::OpenRemotePanel);
    // Who is a friend may be another now.
    Listen(NetworkEvents::OnClanInfo, [this](const ClanInfoMessage&) { CloseRemotePanel(); });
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

static void Show(const std::vector<Ref<Node>>& parts, bool shown) {
    for (auto& part : parts)
        if (part) part->SetActive(shown);
}

void UIManager::RegisterInventoryButtons(Node* itemButton, Node* mountButton) {
    if (itemButton) _openInventoryButton = itemButton;
    if (mountButton) _openMountInventoryButton = mountButton;
}

void UIManager::RegisterShopButton(Node* shopButton) {
    if (shopButton) _openShopButton = shopButton;
}

void UIManager::ShowButtons() {
    Show({_openInventoryButton, _openMountInventoryButton, _openShopButton}, true);
    RestoreEquipmentSlotsOnly();
}

void UIManager::ShowOnlyItemButton() { ShowOnly(_openInventoryButton); }
void UIManager::ShowOnlyMountButton() { ShowOnly(_openMountInventoryButton); }

void UIManager::ShowOnly(const Ref<Node>& button) {
    CloseAllPanelActive();
    Show(equipmentSlotParent, false);
    Show({_openInventoryButton, _openMountInventoryButton, _openShopButton}, false);
    Show({button}, true);
}

void UIManager::HideAllInventoryButtons() {
    CloseAllPanelActive();
    Show(equipmentSlotParent, false);
    Show({_openInventoryButton, _openMountInventoryButton}, false);
    Show(uiOnlyHideTargets, false);
    _isUIOnlyMode = true;
}

void UIManager::RestoreEquipmentSlotsOnly() {
    Show(equipmentSlotParent, true);
    Show(uiOnlyHideTargets, true);
    _isUIOnlyMode = false;
}

bool UIManager::LacksInventoryButton() const {
    const auto isHidden = [](const Ref<Node>& button) { return button && !button->IsActiveSelf(); };
    return _isUIOnlyMode || isHidden(_openInventoryButton) || isHidden(_openMountInventoryButton);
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
