#include "hud/UIManager.h"

#include "actors/Player.h"
#include "actors/RemotePlayerClickDetector.h"
#include "engine/Log.h"
#include "hud/DeathDialog.h"
#include "hud/RemoteInfoPanel.h"
#include "ui/PanelDirectory.h"
#include "ui/UIFrontOverlay.h"

void UIManager::OnSingletonAwake() {
    Listen(RemotePlayerClickDetector::OnOpenRemotePanel, &UIManager::OpenRemotePanel);
    Listen(Player::OnDied, [this](const std::string&) { CloseAllPanelActive(); });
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

void UIManager::HideButtons() { CloseAllPanelActive(), Show(false, false, false); }

void UIManager::SetBag(Bag bag) {
    _bag = bag;
    Show(bag == Bag::Closed || bag == Bag::Mounts, bag == Bag::Closed || bag == Bag::Items, bag == Bag::Closed);
}

void UIManager::Show(bool itemButton, bool mountButton, bool shopButton) {
    const auto show = [](const Ref<Node>& button, bool shown) {
        if (button) button->SetActive(shown);
    };
    show(_openInventoryButton, itemButton);
    show(_openMountInventoryButton, mountButton);
    show(_openShopButton, shopButton);
}

// However the bag was closed.
void UIManager::OnFrame() {
    if (_bag != Bag::Closed && !UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage)) SetBag(Bag::Closed);
}

// ---- other panels

void UIManager::OpenRemotePanel(RemotePlayer& target) {
    auto* panel = PanelDirectory::Get<RemoteInfoPanel>();
    if (!panel) return Log::Warning("[UIManager] Không tìm thấy RemoteInfoPanel trong parent.");
    CloseAllPanelActive();
    panel->SetTarget(target);
}
void UIManager::CloseRemotePanel() { PanelDirectory::Get<RemoteInfoPanel>()->Close(); }

void UIManager::ShowDeathDialog(const std::string& killerName, std::function<void()> onRespawnAtTown,
                                std::function<void()> onRespawnAtClan, bool canRespawnAtClan) {
    PanelDirectory::Get<DeathDialog>()->Setup(killerName, std::move(onRespawnAtTown), std::move(onRespawnAtClan),
                                              canRespawnAtClan);
}
void UIManager::HideDeathDialog() { PanelDirectory::Get<DeathDialog>()->Close(); }
bool UIManager::IsDeathDialogVisible() const { return PanelDirectory::Get<DeathDialog>()->IsOpen(); }
void UIManager::ResetDeathDialogButtons() {
    if (IsDeathDialogVisible()) PanelDirectory::Get<DeathDialog>()->ResetButtons();
}
