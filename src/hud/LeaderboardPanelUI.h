#pragma once
// Who has earned most war merit: players on one tab, clans on the other, and below them how oneself stands.

#include <array>
#include <optional>

#include "engine/Widgets.h"
#include "protocol/Rankings.h"
#include "ui/UIPanelBase.h"

class AvatarView;

class LeaderboardPanelUI : public UIPanelBase {
public:
    static constexpr size_t MaxDisplayCount = 10;

    void OnBuild() override;
    void OnEnable() override;

private:
    enum class LeaderboardTab : uint8_t { Player, Clan };

    // A player or a clan. Without a name it is a place that nobody holds.
    struct Entry {
        std::string rank, name;
        int merit = 0;
        std::optional<AvatarData> avatar;
        std::string username;  // whose skin and hair the avatar has
    };
    struct Line {
        Ref<AvatarView> avatar;
        Ref<Text> rank, name, merit;
        Ref<Image> meritIcon;
    };

    static Line BuildTopCard(Box& podium, int place);
    static Line BuildRow(Box& box, const char* frame);
    void Bind(Line& line, const Entry& entry) const;

    LeaderboardTab Tab() const { return LeaderboardTab(_tabs->Selected()); }
    void ShowTab();
    void RequestLeaderboard();
    void OnLeaderboardResult(const LeaderboardResultMessage& result);
    void RefreshUI();
    void RefreshSelfRow(const LeaderboardResultMessage* board);
    std::vector<Entry> EntriesOf(const LeaderboardResultMessage& board) const;

    std::array<std::optional<LeaderboardResultMessage>, 2> _cached;  // by tab, the last answer

    Ref<Tabs> _tabs;
    std::array<Line, 3> _topCards;
    Rows<Line> _rows;
    Line _self;
};
