#pragma once
// The day's quests as the server tells them, and what can be done about them. Every answer is a new state.
//
//     Listen(QuestSession::OnStateChanged, &Board::Refresh);
//     if (QuestSession::State().claimable) QuestSession::Claim();

#include <optional>

#include "engine/Node.h"
#include "engine/PerLogin.h"
#include "items/IInventoryFilter.h"
#include "protocol/Quests.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"

namespace QuestKinds {

constexpr std::string_view KILL_MONSTER = "kill_monster", PVP_KILL = "pvp_kill", KILL_PET = "kill_pet";
constexpr std::string_view SUBMIT_RESOURCE = "submit_resource", SUBMIT_CURRENCY = "submit_currency";
constexpr std::string_view SUBMIT_EQUIP_LINES = "submit_equip_lines", SUBMIT_EQUIP_EVOLVED = "submit_equip_evolved";
constexpr std::string_view SUBMIT_SOUP_LINES = "submit_soup_lines", SUBMIT_RUNE_LINES = "submit_rune_lines";
constexpr std::string_view SUBMIT_STONE = "submit_stone", SUBMIT_POTION = "submit_potion";

bool IsSubmit(std::string_view kind);  // something is handed in

}  // namespace QuestKinds

class QuestSession : public Component {
public:
    static constexpr const char* POINT_ITEM_TYPE = "quest_point";

    static constinit inline Event<> OnStateChanged;
    static constinit inline Event<int> OnPointGained;  // since the state before

    static const QuestStateMessage& State();  // an empty one before the first
    static int Point() { return State().point; }
    static int DoneCount();
    static int TotalCount() { return int(State().quests.size()); }
    static const QuestEntryData* GetQuest(std::string_view questId);  // null when there is none
    static double SecondsToReset();
    static bool IsDayOver();  // the server has a new one

    static void Refresh() { NetworkSender::SendQuestRequest(); }
    static void Submit(const std::string& questId, const std::string& playerItemId, int amount);
    static void Claim() { NetworkSender::SendQuestClaim(); }
    static void ActivateStoneHarvest() { NetworkSender::SendQuestStoneHarvest(); }
    static void Reroll(const std::string& questId) {
        NetworkSender::SendQuestReroll(questId, State().date);
        LostAnswers::ExpectInfo();
    }

    static bool CanSubmit(const QuestEntryData& quest, const PlayerItem& item);

    void OnCreate() override;

    // ---- used nowhere else

    static bool HasAllLines(const PlayerItem& item, const std::vector<std::string>& lines);

private:
    static void HandleState(const QuestStateMessage& state);

    static inline PerLogin<std::optional<QuestStateMessage>> _state;
};

// What can be handed in for a quest.
class QuestSubmitFilter : public IInventoryFilter {
public:
    explicit QuestSubmitFilter(QuestEntryData quest) : _quest(std::move(quest)) {}
    bool Accept(const BagEntry& entry) const override {
        return entry.Item() && QuestSession::CanSubmit(_quest, *entry.Item());
    }

private:
    QuestEntryData _quest;
};
