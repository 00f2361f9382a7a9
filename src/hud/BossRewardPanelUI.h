#pragma once
// Who has hurt a boss most, what each of them gets for it, and how far oneself has come. It stays open beyond the
// boss's death, for the last ranking comes after it.

#include <array>
#include <map>

#include "engine/PerLogin.h"
#include "hud/Medal.h"
#include "protocol/Monsters.h"
#include "ui/UIPanelBase.h"

class AvatarView;

class BossRewardPanelUI : public UIPanelBase {
public:
    void ShowForBoss(const std::string& instanceId, const Label& bossName);

    void OnCreate() override;
    void OnBuild() override;
    void OnEnable() override;

private:
    static constexpr size_t TopPlaces = 3;
    static constexpr size_t MostRankings = 100;  // whatever the server sends

    struct Reward {
        Ref<Image> icon;
        Ref<Text> amount;
    };
    struct Tier {
        std::string key;  // as the server names it: "top_1"
        Ref<Box> medal;
        Ref<AvatarView> avatar;  // of the first three
        Ref<Text> name, damage;
        Rows<Reward> rewards;
    };

    Tier BuildTier(Box& box, const std::string& key, int place);
    void BuildSelf(Box& box);

    void OnBossLeaderboard(const BossLeaderboardMessage& ranking);
    void Refresh();
    void SetTopRow(Tier& tier, const BossLeaderboardEntry* entry);
    void RefreshSelf(const BossLeaderboardMessage* ranking, int threshold);
    void PopulateTierIcons(Tier& tier);

    static inline PerLogin<std::map<std::string, BossLeaderboardMessage>> _cachedLeaderboards;  // by instance id
    std::string _trackedInstanceId;
    Value _rewardConfig;  // the server's, kept when the boss is gone

    Ref<Text> _bossNameText, _selfUsername, _selfPoint;
    std::array<Tier, 5> _tiers;
    Medal _selfMedal;
    Ref<AvatarView> _selfAvatar;
};
