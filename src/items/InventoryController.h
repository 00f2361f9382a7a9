#pragma once
// Everything that the player owns, as the server tells it. This is the one truth: pages, quick bar, slots, the figure
// and the panels are drawn from it whenever it has changed.
//
//     Listen(InventoryController::OnInventoryChanged, &Pot::ShowFood);
//     const int herbs = InventoryController::Instance->GetTotalQuantity("herb", 2);
//
// Each thing lies in exactly one place, in the order in which it came there.

#include <array>
#include <optional>
#include <set>
#include <unordered_map>

#include "engine/Singleton.h"
#include "items/BagPage.h"

struct BabyStageUpdateMessage;
struct PotionExtractResultMessage;

enum class BagPlace : uint8_t { Worn, QuickBar, ItemPage, MountPage, Count };

class InventoryController : public MonoSingleton<InventoryController> {
public:
    static constexpr std::string_view EGG_TYPE = "egg";  // lies with the mounts
    static constexpr size_t QuickBarCells = 8;

    static constinit inline Event<> OnInventoryChanged;
    // Something was found: the thing as it is now, and by how many it has grown.
    static constinit inline Event<const PlayerItem&, int> OnItemGained;

    // ---- what there is

    static BagPlace PlaceOf(const BagEntry& entry);
    static BagPlace PageOf(const BagEntry& entry);  // where it lies while it is neither worn nor at hand
    const std::vector<BagEntry>& In(BagPlace place) const { return _places[size_t(place)]; }
    std::vector<BagEntry> playerInventoryItemList() const;  // all of it
    bool IsSubInventoryFull() const { return In(BagPlace::QuickBar).size() >= QuickBarCells; }

    BagEntry FindItem(const std::string& id) const;  // nothing when there is none
    BagEntry FindMount(const std::string& id) const;
    bool Has(const BagEntry& entry) const;
    std::set<std::string> CollectTrackedItemIds() const;
    static std::string MyEntryId();  // in the mount arena; "" without one

    // What lies on the pages, of one tier or of all.
    int GetTotalQuantity(std::string_view itemType, std::optional<int> evolved = {}) const;
    int StackTotal(const PlayerItem& item) const;  // together with what lies in the same stack

    // ---- changes

    template <class Record>                          // an item or a mount
    void TakeList(const std::vector<Record>& rows);  // all there are

    // Between two full lists:

    void AddItemToInventory(PlayerItem item);  // a known one takes the new record over
    void AddMountToInventory(PlayerMount mount);
    void RemoveItemFromInventory(const std::string& itemId);
    void RemoveMountFromInventory(const std::string& mountId);
    void TakeLoot(std::vector<PlayerItem> rows);
    void UseUpOne(const BagEntry& entry);
    void RemovePotion(const std::string& itemId) { UseUpOne(FindItem(itemId)); }
    void ApplyStackQuantity(const PlayerItem& row) { ApplyStacks({row}); }
    void ApplyStacks(const std::vector<PlayerItem>& rows);
    void ApplyPotionExtract(const PotionExtractResultMessage& result);
    void UpdateMountBabyStage(const BabyStageUpdateMessage& update);
    void SetQuantity(const BagEntry& entry, int quantity);  // 0 and less: it is used up
    // For whoever has changed a record by itself: puts what belongs elsewhere now last in its new place, and tells all.
    void Changed();
    // However many changes these are, everybody hears of them once, at their end.
    void ChangeTogether(const std::function<void()>& changes);

    // ---- the pages

    Ref<BagPage> inventoryUI, mountInventoryUI;  // each puts itself here, and takes the other's place when it opens
    bool IsOpenInventory() const { return inventoryUI && inventoryUI->IsOpen(); }
    bool IsOpenMountInventory() const { return mountInventoryUI && mountInventoryUI->IsOpen(); }
    void HideInventoryUI() {
        if (IsOpenInventory()) inventoryUI->Close();
    }
    void HideMountInventoryUI() {
        if (IsOpenMountInventory()) mountInventoryUI->Close();
    }

    // Lets the player pick something for another panel. A double tap picks and closes the page.
    void ShowInventoryUIOnly(BagPick pick) {
        if (inventoryUI) inventoryUI->OpenForSelectionOnly(std::move(pick));
    }
    void ShowMountInventoryUIOnly(FilterPtr filter, std::function<void(const BagEntry&)> take) {
        if (mountInventoryUI) mountInventoryUI->OpenForSelectionOnly({.filter = filter, .onItemSelected = take});
    }

    // ---- used nowhere else

    bool IsInventoryHasItemYet(const BagEntry& entry) const;  // on a page
    void ShowInventoryUI() {
        if (inventoryUI) inventoryUI->Open();
    }
    void ShowMountInventoryUI() {
        if (mountInventoryUI) mountInventoryUI->Open();
    }
    void ToggleInventoryUI() { IsOpenInventory() ? HideInventoryUI() : ShowInventoryUI(); }
    void ToggleMountInventoryUI() { IsOpenMountInventory() ? HideMountInventoryUI() : ShowMountInventoryUI(); }

private:
    void RememberTexts(const PlayerItem& row);
    void FillTexts(PlayerItem& row) const;
    void Add(BagEntry entry);
    void Remove(const BagEntry& entry);
    void TellOfWorn();

    std::array<std::vector<BagEntry>, size_t(BagPlace::Count)> _places;
    std::vector<BagEntry> _toldWorn;
    Busy _isChanging;
    // Loot may come without its texts: those of the same kind serve.
    struct Texts {
        std::string name, description;
    };
    std::unordered_map<std::string, Texts> _templateByItemId;
};
