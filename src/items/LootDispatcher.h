#pragma once
// Shows what the player has gained: pictures of it pop up near the figure, hover for a moment and fly to where it is
// kept, and "+4" rises there.
//
// It only shows. What the player owns changes elsewhere, when the server says so.
//
//     LootDispatcher::RegisterDynamicTarget("gold", counter);
//     LootDispatcher::SetDefaultTarget(bagButton);  // for all that has no place of its own

#include <deque>
#include <map>
#include <set>

#include "engine/Canvas.h"
#include "engine/PerLogin.h"

class Text;
struct BossRewardMessage;
struct BreedingResultMessage;
struct NpcTradeResultMessage;
struct PlayerItem;
struct PlayerMount;
struct PlayerOutfitData;
struct StoneOpResultMessage;

class LootDispatcher : public Component {
public:
    // "mount" is the place of all mounts, "skin" that of all skins. A panel may have a counter of its own: while it is
    // on the screen, things fly there.
    static void RegisterDynamicTarget(const std::string& itemType, Element& target);
    static void SetDefaultTarget(Element& target) { RegisterDynamicTarget("", target); }

    void OnCreate() override;

    // ---- used nowhere else

    static int CalcIconCount(const std::string& itemType, int gained);

private:
    struct Gain {
        std::string itemType;
        std::vector<const Sprite*> pictures;  // more than one: the pieces of an outfit, which fly together
        int labelQuantity = 0;                // 0: without a label
    };

    void HandleCurrency(const std::string& itemType, int quantity);
    void HandleItem(const PlayerItem& item, int gained);

    void HandleNpcTrade(const NpcTradeResultMessage& result);
    void HandleStoneResult(const StoneOpResultMessage& result);
    void HandleBreeding(const BreedingResultMessage& result);
    void HandleBossReward(const BossRewardMessage& reward);
    void HandleMountSnapshot(const std::vector<PlayerMount>& mounts);
    void HandleOutfitSnapshot(const std::vector<PlayerOutfitData>& outfits);
    void FireUnlessShown(const PlayerItem& item);
    void FireDirectAnimation(const std::string& itemType, int evolved, int quantity, bool hasLabel);
    void ShowMount(const std::string& mountType, int evolved, int quantity = 1);

    void Queue(const std::string& itemType, std::vector<const Sprite*> pictures, int icons, int labelQuantity);
    Task<> ProcessLootQueue();
    Task<> Play(Gain gain);
    Task<> ShowLabel(int quantity, Rect target);
    Vec2 FreePlace(Vec2 place);
    static Element* TargetOf(const std::string& itemType);

    std::map<std::pair<std::string, int>, double> _lastFireTime;  // by type and tier, in real time
    std::set<std::string> _prevMountIds, _directAnimatedMountIds;
    using MountKind = std::pair<std::string, int>;            // type and tier
    std::multiset<MountKind> _listedMounts, _rewardedMounts;  // shown already, of which the other message is to come
    std::optional<std::set<std::string>> _prevOutfitIds;
    std::deque<Gain> _lootQueue;
    Busy _isProcessing;
    std::vector<Ref<Text>> _labels;

    static inline PerLogin<std::map<std::string, std::vector<Ref<Element>>>> _targets;  // the oldest first
};
