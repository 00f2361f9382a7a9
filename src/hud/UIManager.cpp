/*
 * Keeps at most one item panel, shows the HUD's buttons by the state in _bag, and passes calls on
 * to the remote player's panel and the death dialog. The state changes through SetBag(), which
 * applies it to the registered nodes. OnFrame() returns it to Closed once no panel covers the
 * bag's page, so nobody has to report the closing.
 */
#include "hud/UIManager.h"

#include "actors/Player.h"
#include "actors/RemotePlayerClickDetector.h"
#include "engine/Clock.h"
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
    // The old panel goes before _currentUIPanel is overwritten, or nothing here could find it
    // again. The new one must therefore not be the current one.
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
// The button to the open page is the one that goes: with the mounts open, only the one to the
// items is left.
void UIManager::ShowOnlyItemButton() { CloseAllPanelActive(), SetBag(Bag::Mounts); }
void UIManager::ShowOnlyMountButton() { CloseAllPanelActive(), SetBag(Bag::Items); }
void UIManager::HideAllInventoryButtons() { CloseAllPanelActive(), SetBag(Bag::Picking); }

// Counts from zero here, or time uncovered before this call would use up the wait in OnFrame().
void UIManager::HideButtons() { CloseAllPanelActive(), SetBag(Bag::Hidden), _uncoveredSeconds = 0; }

void UIManager::SetBag(Bag bag) {
    _bag = bag;
    const auto show = [](const Ref<Node>& part, bool shown) {
        if (part) part->SetActive(shown);
    };
    // Closed shows all three buttons, Items and Mounts only the one to the other page, Picking
    // none; the slots go in Hidden alone.
    show(_openInventoryButton, bag == Bag::Closed || bag == Bag::Mounts);
    show(_openMountInventoryButton, bag == Bag::Closed || bag == Bag::Items);
    show(_openShopButton, bag == Bag::Closed);
    for (const Ref<Node>& slots : _slots) show(slots, bag != Bag::Hidden);
}

// However the bag was closed.
void UIManager::OnFrame() {
    constexpr float HiddenSeconds = 0.5f;
    const bool isCovered = UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage);
    _uncoveredSeconds = isCovered ? 0 : _uncoveredSeconds + Clock::RealDelta();
    // Items, Mounts and Picking end with the first uncovered frame, so their page has to be open
    // by the next OnFrame(). Hidden waits for more than half a second: at 0.2 seconds a frame it
    // ends with the third, at 0.6.
    if (_bag != Bag::Closed && _uncoveredSeconds > (_bag == Bag::Hidden ? HiddenSeconds : 0)) SetBag(Bag::Closed);
}

// ---- other panels

void UIManager::OpenRemotePanel(RemotePlayer& target) {
    auto* panel = PanelDirectory::Get<RemoteInfoPanel>();
    if (!panel) return Log::Warning("[UIManager] Không tìm thấy RemoteInfoPanel trong parent.");
    // Only once the panel is found, so that a failed lookup leaves the item's panel open.
    CloseAllPanelActive();
    panel->SetTarget(target);
}
void UIManager::CloseRemotePanel() { PanelDirectory::Get<RemoteInfoPanel>()->Close(); }

void UIManager::ShowDeathDialog(const std::string& killerName, std::function<void()> onRespawnAtTown,
                                std::function<void()> onRespawnAtClan, bool canRespawnAtClan) {
    CloseAllPanelActive(), CloseRemotePanel();
    PanelDirectory::Get<DeathDialog>()->Setup(killerName, std::move(onRespawnAtTown), std::move(onRespawnAtClan),
                                              canRespawnAtClan);
}
void UIManager::HideDeathDialog() { PanelDirectory::Get<DeathDialog>()->Close(); }
bool UIManager::IsDeathDialogVisible() const { return PanelDirectory::Get<DeathDialog>()->IsOpen(); }
void UIManager::ResetDeathDialogButtons() {
    if (IsDeathDialogVisible()) PanelDirectory::Get<DeathDialog>()->ResetButtons();
}
