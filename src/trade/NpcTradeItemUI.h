#pragma once
// One deal of a villager: what he gives, what he wants for it, and how often he will today.

#include "engine/ScrollList.h"
#include "items/NpcTradeRegistry.h"

class NpcTradeItemUI : public Component {
public:
    static constexpr Colour EnoughColor{69, 222, 112}, MissingColor{237, 69, 69};

    static NpcTradeItemUI& In(Box& list);

    void Setup(const NpcTradeEntry& entry, std::function<void()> onTradeClicked, std::function<void()> onResetClicked);
    const std::string& TradeId() const { return _entry->tradeId; }
    // What the player has and may do now, after he has done it so often today.
    void Refresh(int dailyUsed);

    // ---- used nowhere else

    bool CanResetDaily() const;  // for diamonds: the deal can be had again today

private:
    struct Need {
        Ref<Image> icon;
        Ref<Text> quantity;
    };
    bool ShowDailyLimit(int dailyUsed);  // false: not again today
    bool ShowRequirements();             // false: something is missing

    const NpcTradeEntry* _entry = nullptr;
    Ref<Image> _resultItemIcon;
    Ref<Text> _resultName, _resultQuantity;
    Rows<Need> _requirements;
    Ref<Button> _tradeButton, _resetButton;
};
