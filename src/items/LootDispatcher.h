#pragma once
// Shows what the player has gained: pictures of it pop up near the figure, hover for a moment and fly to where it is
// kept, and "+4" rises there.
//
// It only shows. What the player owns changes elsewhere, when the server says so.
//
//     LootDispatcher::RegisterDynamicTarget("gold", counter);
//     LootDispatcher::SetDefaultTarget(portrait);  // for all that has no place of its own

#include <deque>
#include <map>

#include "engine/Canvas.h"
#include "engine/PerLogin.h"

class Text;
struct PlayerItem;

class LootDispatcher : public Component {
public:
    static void RegisterDynamicTarget(const std::string& itemType, Element& target) { (*_targets)[itemType] = target; }
    static void SetDefaultTarget(Element& target) { (*_targets)[""] = target; }

    static int CalcIconCount(const std::string& itemType, int gained);

    void OnCreate() override;

private:
    struct Gain {
        std::string itemType;
        int evolved = 0;
        int labelQuantity = 0;  // 0: another one of the same, without a label
    };

    void HandleInventorySnapshot(const std::vector<PlayerItem>& items);
    void HandleLoot(const std::string& itemType, int quantity, int evolved);
    Task<> ProcessLootQueue();
    Task<> Play(Gain gain);
    Task<> ShowLabel(int quantity, Vec2 at);
    Vec2 FreePlace(Vec2 place);
    static Element* TargetOf(const std::string& itemType);

    std::map<std::pair<std::string, int>, int64_t> _prevQty;  // how many there were, by type and tier
    std::deque<Gain> _lootQueue;
    Busy _isProcessing;
    std::vector<Ref<Text>> _labels;

    static inline PerLogin<std::map<std::string, Ref<Element>>> _targets;
};
