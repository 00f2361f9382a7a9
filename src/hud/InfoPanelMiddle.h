#pragma once
// What a player wears and rides, round the figure itself. A tap on a piece shows its stat lines below.

#include <array>
#include <optional>

#include "engine/Box.h"
#include "engine/ScrollList.h"
#include "items/PlayerStatsUI.h"

class OutfitPreviewCharacter;
class StatRowUI;
struct PlayerItem;
struct PlayerMount;
struct Stat;

class InfoPanelMiddle : public Component {
public:
    static InfoPanelMiddle& In(Box& box);

    // Only what is equipped counts. Bonuses and stat lines are for those who may look closer.
    void Show(const std::string& username, std::vector<PlayerItem> items, std::vector<PlayerMount> mounts,
              bool allowInteraction);

    void OnCreate() override;
    void OnEnable() override { Choose({}); }

private:
    struct Slot {
        Ref<Button> button;
        Ref<Image> icon, chosen;
        Ref<StatRowUI> bonus;
    };

    Slot AddSlot(Box& column, size_t slot);
    void RefreshSlot(size_t slot);
    void ShowItemBonus(StatRowUI& row, const PlayerItem& item) const;
    void Choose(std::optional<size_t> slot);  // whose stat lines are shown
    void ShowItemStatInDisplay(const std::vector<Stat>& stats);
    void ShowHint(Label hint);  // in place of the stats

    const PlayerItem* ItemIn(size_t slot) const;
    const PlayerMount* MountIn(size_t slot) const;

    std::vector<PlayerItem> _items;
    std::vector<PlayerMount> _mounts;
    bool _allowInteraction = false;
    std::optional<size_t> _chosen;

    std::array<Slot, 6> _slots;  // as EquipmentManager::Slots
    Ref<OutfitPreviewCharacter> _preview;
    Ref<Element> _statPage, _statContainer;
    Ref<Text> _statHint;
    Rows<Ref<PlayerStatsUI>> _statRows;
};
