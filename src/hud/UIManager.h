#pragma once
// The words about an item, which open over the map from many places, and the HUD's buttons to the bag, the mounts and
// the shop.
//
//     auto& words = canvas.AddChild("item", false).Add<UIInventoryDescription>(entry, options);
//     UIManager::Instance->OpenInfoItem(words, true);

#include <array>
#include <functional>

#include "engine/Singleton.h"
#include "ui/UIPanelBase.h"

class RemotePlayer;

class UIManager : public MonoSingleton<UIManager> {
public:
    // ---- about an item: one panel at a time, made for it and gone with the next

    void OpenInfoItem(UIPanelBase& panel, bool inFront);  // in front of the bag as well
    void CloseAllPanelActive();                           // that panel; the bag stays open
    Event<> onPanelClose;                                 // the player closed it

    // ---- the HUD's buttons: to a page of the bag while it isn't the open one, none of them while something is picked

    void RegisterInventoryButtons(Node* itemButton, Node* mountButton);  // null: as before
    void RegisterShopButton(Node* shopButton);
    void RegisterSlots(Node& left, Node& right) { _slots = {left, right}; }  // of what is worn

    void ShowButtons();              // the bag is closed
    void ShowOnlyItemButton();       // the page of the mounts is open
    void ShowOnlyMountButton();      // that of the items is
    void HideAllInventoryButtons();  // something is picked from the bag: UI-only mode

    void OnFrame() override;

    // ---- used nowhere else

    void HideButtons();  // and the slots, until no panel has covered them for a moment
    void CloseButtons() { HideButtons(); }
    void RestoreEquipmentSlotsOnly() { ShowButtons(); }  // nothing is picked from the bag any more
    bool IsUIOnlyMode() const { return _bag == Bag::Picking; }

    // Another player's panel, which RemotePlayerClickDetector::OnOpenRemotePanel opens.
    void OpenRemotePanel(RemotePlayer& target);
    void CloseRemotePanel();

    // The question where the fallen player goes on. DeathDialog opens and closes by itself.
    void ShowDeathDialog(const std::string& killerName, std::function<void()> onRespawnAtTown,
                         std::function<void()> onRespawnAtClan, bool canRespawnAtClan);
    void HideDeathDialog();
    bool IsDeathDialogVisible() const;
    void ResetDeathDialogButtons();

protected:
    void OnSingletonAwake() override;

private:
    enum class Bag : uint8_t { Closed, Items, Mounts, Picking, Hidden };
    void SetBag(Bag bag);

    Ref<UIPanelBase> _currentUIPanel;
    Ref<Node> _openInventoryButton, _openMountInventoryButton, _openShopButton;
    std::array<Ref<Node>, 2> _slots;
    Bag _bag = Bag::Closed;  // as long as one of its pages is open
    float _uncoveredSeconds = 0;
};
