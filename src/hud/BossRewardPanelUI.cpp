/*
 * Shows a boss's damage ranking with the rewards of each tier, and the local player's own standing
 * below. Rankings arrive as network events and are cached by instance id, whether or not the panel
 * is open. ShowForBoss picks the instance to follow, and Refresh fills all rows from the cached
 * ranking and the reward config. Refresh runs again when a ranking for that instance or the
 * player's avatar arrives while the panel is in use.
 */
#include "hud/BossRewardPanelUI.h"

#include <algorithm>
#include <cmath>

#include "engine/Numbers.h"
#include "hud/AvatarSnapshotService.h"
#include "monsters/MonsterSpawnManager.h"
#include "protocol/Cosmetics.h"
#include "protocol/Monsters.h"
#include "session/GameManager.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Shortened.h"

void BossRewardPanelUI::OnCreate() { Listen(NetworkEvents::OnBossLeaderboard, &BossRewardPanelUI::OnBossLeaderboard); }

void BossRewardPanelUI::OnBuild() {
    auto& box = Window(*this, "ui.boss_reward.title", {.name = "bossBoard"});
    _bossNameText =
        box.Row({.frame = "ui/toast", .padding = Sides(32, 16)})
            .Heading({},
                     {.colour = Palette::Gold, .align = Align::Centre, .lines = 1, .width = Fill, .name = "bossName"});
    // The order matters: Refresh fills the first three from the ranking, the killer follows at
    // index TopPlaces, and the default tier must be last. The keys also serve to find each tier's
    // loot in the reward config.
    _tiers = {BuildTier(box, "top_1", 1), BuildTier(box, "top_2", 2), BuildTier(box, "top_3", 3),
              BuildTier(box, "killer", 0), BuildTier(box, "default", 0)};
    Tier &killer = _tiers[TopPlaces], &others = _tiers.back();
    killer.name->Set("ui.boss_reward.killer");
    killer.damage->Set(Literal("---"));  // nobody knows yet who it will be
    others.name->Set("ui.boss_reward.default");
    BuildSelf(box);
}

BossRewardPanelUI::Tier BossRewardPanelUI::BuildTier(Box& box, const std::string& key, int place) {
    auto& row = box.Row({.frame = "ui/page", .padding = Sides(20, 12), .height = 164});
    const Medal medal = Medal::In(row);
    // Place 0 stands for a tier without a rank. It gets a sign instead of a number and no avatar,
    // so SetTopRow, which uses the avatar, is only for the first three.
    if (place > 0)
        medal.ShowPlace(place);
    else
        medal.ShowSign(key == "killer" ? "skull" : "star");
    Tier tier{.key = key, .medal = medal.frame};
    if (place > 0) tier.avatar = AvatarView::InFrame(row);
    auto& words = row.Column({.gap = 4, .width = Fill});
    tier.name = words.Text({.minSize = TextSize::Small, .bold = true, .lines = 1, .width = Fill, .name = key});
    tier.damage = words.Text({.colour = Palette::DarkGold, .lines = 1, .width = Fill, .name = key + "_damage"});

    constexpr float ThreeRewards = 320;
    auto& rewards = row.List({.sideways = true, .showsBar = false, .align = Align::Right, .width = ThreeRewards});
    tier.rewards.In(rewards, [](Box& list) {
        auto& cell = list.Column({.gap = 0, .align = Align::Centre, .width = Fit, .name = "reward"});
        auto& icon = cell.Image("", {.fits = true, .width = 88, .height = 88});
        return Reward{icon, cell.Text({.size = TextSize::Small, .width = Fit, .name = "rewardAmount"})};
    });
    return tier;
}

void BossRewardPanelUI::BuildSelf(Box& box) {
    auto& row = box.Row({.frame = "ui/toast", .padding = Sides(20, 12)});
    _selfAvatar = AvatarView::InFrame(row);
    auto& words = row.Column({.gap = 4, .width = Fill});
    _selfUsername = words.Text({.minSize = TextSize::Small, .bold = true, .lines = 1, .width = Fill});
    _selfPoint = words.Text({.lines = 1, .width = Fill, .name = "ownDamage"});
    _selfMedal = Medal::In(row);
}

void BossRewardPanelUI::OnEnable() {
    Listen(NetworkEvents::OnPlayerAvatarLoaded, [this](auto&) { Refresh(); });
    AvatarSnapshotService::RefreshSelf();
}

void BossRewardPanelUI::ShowForBoss(const std::string& instanceId, const Label& bossName) {
    _trackedInstanceId = instanceId;
    // Refresh replaces the config only when it finds one, so without this the previous boss's
    // rewards would stay on show for a boss that has none.
    _rewardConfig = nullptr;
    Open();
    _bossNameText->Set(bossName);
    Refresh();
}

// Also while it is closed, so that it has something to show at once.
void BossRewardPanelUI::OnBossLeaderboard(const BossLeaderboardMessage& ranking) {
    if (ranking.instanceId.empty()) return;
    // A full cache is emptied as a whole, even of the tracked ranking. Refresh looks its ranking
    // up anew each time, so no pointer into the map outlives this.
    if (_cachedLeaderboards->size() >= MostRankings) _cachedLeaderboards->clear();
    (*_cachedLeaderboards)[ranking.instanceId] = ranking;
    if (IsOpen() && ranking.instanceId == _trackedInstanceId) Refresh();
}

// ---- what there is to see

void BossRewardPanelUI::Refresh() {
    // It is copied, and a failed lookup leaves the earlier copy in place, so the rewards remain
    // visible once the manager no longer knows the boss.
    if (const Value* config = MonsterSpawnManager::GetBossRewardConfig(_trackedInstanceId)) _rewardConfig = *config;
    const auto found = _cachedLeaderboards->find(_trackedInstanceId);
    const BossLeaderboardMessage* ranking = found == _cachedLeaderboards->end() ? nullptr : &found->second;

    // Places that nobody holds get a null entry: with two players in the ranking, the third row
    // turns faint, shows "---" and hides its avatar.
    for (size_t i = 0; i < TopPlaces; ++i)
        SetTopRow(_tiers[i], ranking && i < ranking->leaderboard.size() ? &ranking->leaderboard[i] : nullptr);
    // A missing threshold reads as 0. Before a ranking has come that 0 is taken for unknown and
    // shown as "---"; with a ranking it is shown as a real 0.
    const int threshold = Fields(_rewardConfig).Or("default_threshold", 0);
    _tiers.back().damage->Set(ranking || threshold > 0 ? L10n::Format("ui.boss_reward.threshold", Grouped(threshold))
                                                       : "---");
    for (Tier& tier : _tiers) PopulateTierIcons(tier);
    RefreshSelf(ranking, threshold);
}

void BossRewardPanelUI::SetTopRow(Tier& tier, const BossLeaderboardEntry* entry) {
    constexpr float Faint = 0.4f;
    tier.medal->opacity = entry ? 1 : Faint;
    tier.name->Set(Literal(entry ? entry->DisplayNameOrUsername() : "---"));
    tier.damage->Set(Literal(entry ? Shortened(std::trunc(entry->totalDamage)) : "---"));
    if (entry)
        AvatarSnapshotService::RenderInto(entry->avatar, entry->username, *tier.avatar);
    else
        AvatarSnapshotService::HideAvatar(*tier.avatar);
}

void BossRewardPanelUI::RefreshSelf(const BossLeaderboardMessage* ranking, int threshold) {
    const PlayerObject* player = GameManager::PlayerData();
    _selfUsername->Set(Literal(player ? player->DisplayNameOrUsername() : "---"));
    AvatarSnapshotService::RenderSelfInto(*_selfAvatar);

    const float damage = ranking ? ranking->myDamage : 0;
    // The ranking is required too, else a threshold of 0 would count as reached before any damage
    // has been reported.
    const bool isEnough = ranking && damage >= float(threshold);
    // Cutting off the fraction keeps text and colour in agreement: 999.9 of 1000 reads as 999 and
    // isn't enough, whereas rounding would show 1000 beside the colour for too little.
    _selfPoint->Set(Literal(Grouped(std::trunc(damage)) + " / " + Grouped(threshold)));
    _selfPoint->SetColour(isEnough ? Palette::GoodOnDark : Palette::Stone);

    const int rank = ranking ? ranking->myRank : 0;
    const bool isOnTop = rank >= 1 && rank <= int(TopPlaces);
    // The first three see their place, others with enough damage a star. Rank 7 with 5000 of 1000
    // gets the star; rank 7 with 500 gets no medal. Rank 0 counts as having no place.
    _selfMedal.frame->Show(isOnTop || isEnough);
    if (isOnTop)
        _selfMedal.ShowPlace(rank);
    else
        _selfMedal.ShowSign("star");
}

// ---- rewards

static const Sprite* IconOf(const Fields& reward) {
    const std::string kind = reward.Or("kind", ""), type = reward.Or("type", "");
    if (kind == "currency") return IconLoader::LoadCurrencyIcon(type);
    if (kind == "merit") return IconLoader::LoadMeritIcon(type);
    if (kind == "mount") return IconLoader::LoadMountIconByType(reward.Or("mountType", type), 0);
    // Any other kind, even a missing one, is treated as an item. A random tier can't be known
    // beforehand, so the icon of tier 0 stands for it, and a negative fixed tier is raised to 0.
    const int tier = reward.OnlyTrue("randomEvolved") ? 0 : std::max(0, reward.Or("evolvedFixed", 0));
    return IconLoader::LoadItemIconByType(type, tier);
}

namespace {

struct BossReward {
    const Sprite* icon = nullptr;
    int minAmount = 0, maxAmount = 0;

    void Read(const Fields& in) {
        icon = IconOf(in);
        in("minAmount", minAmount)("maxAmount", maxAmount);
        // A record with only a minimum becomes a fixed amount: 5 and no maximum give 5 to 5, shown
        // as "x5", while 2 and 5 are shown as "x2-5".
        maxAmount = std::max(minAmount, maxAmount);
    }
};

}  // namespace

void BossRewardPanelUI::PopulateTierIcons(Tier& tier) {
    const Value& loot = _rewardConfig["rewards"][std::string_view(tier.key)]["loot"];
    tier.rewards.Show(Fields::Records<BossReward>(loot), [](Reward& cell, const BossReward& reward) {
        cell.icon->Set(reward.icon);
        cell.amount->Show(reward.maxAmount > 0);  // one alone, such as a mount, may come without a number
        cell.amount->Set(Literal(reward.minAmount == reward.maxAmount
                                     ? Filled("x{0}", reward.minAmount)
                                     : Filled("x{0}-{1}", reward.minAmount, reward.maxAmount)));
    });
}
