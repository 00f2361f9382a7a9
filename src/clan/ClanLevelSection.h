#pragma once
// How a clan grows and keeps its land, as a part of the control panel of its hall in build mode: a row of stones for
// each level, and above them the supplies that the land consumes. Leader and deputies fill both from their bags.

#include <optional>

#include "engine/ScrollList.h"
#include "items/BagEntry.h"
#include "protocol/ClanTerritory.h"

class ClanObjectBase;
class UIInventoryItem;

class ClanLevelSection : public Component {
public:
    static ClanLevelSection& In(Box& box);

    static bool ShowsLevelUpgrade(const ClanObjectBase& building);

    // What the server knows of the clan's level and supplies, for the hall or a storehouse that is looked at.
    void RequestClanLevel(const ClanObjectBase& building);
    void ShowFor(const ClanObjectBase* building);  // hidden where nothing of the kind can be done

    void OnEnable() override;
    void OnDisable() override;

    // ---- used nowhere else

    static bool CanManageClanLevel();
    // How much more of a resource the land takes in: what fills its last stack, and all free cells.
    static int UpkeepRoomFor(const ClanUpkeepStateMessage& state, std::string_view type);

private:
    static constexpr int UPKEEP = -1;  // in place of a stone's tier

    struct Row : Component {
        Ref<Text> title;
        Rows<Ref<UIInventoryItem>> cells;
        int tier = UPKEEP;
    };

    const ClanObjectBase* Building() const;
    Row& MakeRow(Box& list);
    void Build();
    static void ShowStones(Row& row, const ClanLevelStateMessage& state);
    static void ShowUpkeep(Row& row, const ClanUpkeepStateMessage& state);
    void HandleClanLevelResult(const ClanLevelResultMessage& result);

    void TakeOut(int tier, const BagEntry& entry, int quantity);
    void OpenLevelPicker(int tier);
    void CloseLevelPicker();
    void OpenUpkeepPicker();
    void DepositUpkeep(const BagEntry& entry, int quantity);

    bool TakeTurn();  // false while an answer is awaited
    static bool MayManage(const char* otherwise);

    std::string _objectId;  // of the hall; empty: nothing is shown
    double _levelBusyUntil = 0;
    std::optional<int> _levelPickerTier;  // of the stones that are being picked one by one
    bool _levelPickerOpen = false;
    std::string _levelAskedFor;
    double _levelAskedAt = 0;

    Ref<ScrollList> _list;
    Rows<Ref<Row>> _rows;
};
