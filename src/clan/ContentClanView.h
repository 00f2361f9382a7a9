#pragma once
// The player's clan: what it has, and who belongs to it. Who has none can found one here. A tab of the character's
// panel.

#include "engine/Widgets.h"

class AvatarView;
struct ClanZoneResultMessage;

class ContentClanView : public Component {
public:
    static constexpr double STATS_REFRESH_DELAY = 0.3;
    static constexpr size_t MOST_MEMBERS = 200;  // that are shown

    static bool IsShown() { return _latest && _latest->node.IsActive(); }

    void OnCreate() override;
    void OnEnable() override;

private:
    struct ClanMemberRow {
        Ref<Button> row;
        Ref<Image> onlineIcon;
        Ref<AvatarView> avatar;
        Ref<Text> name, rank, contribution;
    };

    void BuildClan(Box& clan);
    static ClanMemberRow BuildMember(Box& list);
    void ListenToLand();

    void Refresh();
    void RefreshZoneUI();
    void ScheduleStatsRefresh();
    static void FoundLand(Ref<Button> button);
    void OnClanZoneResultReceived(const ClanZoneResultMessage& result);

    constinit static inline Ref<ContentClanView> _latest;

    Ref<Element> _clanless, _clan;
    Ref<Text> _clanName, _memberCount, _zone, _merit, _budget, _pets, _storages, _medicals, _ballistas, _cannons;
    Ref<Button> _foundLand;
    Rows<ClanMemberRow> _members;
};
