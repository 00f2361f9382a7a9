#pragma once
// The events that join the session to the game. A message becomes a record and is raised here; whoever shows it
// listens:
//
//     Listen(NetworkEvents::OnPlayerDeath, &DeathDialog::Show);
//
// Records are valid during the raise: keep a copy, not a reference. What is raised from a cache is a copy, too, for a
// listener may empty the cache. Include the record's header where you use it.

#include <map>
#include <string>
#include <vector>

#include "engine/Event.h"
#include "engine/Geometry.h"

class Value;

// players
struct PlayerObject;
struct PlayerMoveMessage;
struct PlayerStopMessage;
struct PlayerStatsUpdateMessage;
struct PlayerEquipInforMessage;
struct PlayerTakenDamageMessage;
struct CombatResultMessage;
struct PlayerDeathMessage;
struct RespawnResultMessage;
struct PlayerRemoteRespawnMessage;
struct AutoMoveMessage;
// world, protection, effects
struct ChunkDataMessage;
struct RemoteMapChunkMessage;
struct FarmTileMessage;
struct FarmObject;
struct GroundLootData;
struct ShieldStateMessage;
struct ShieldExpiredMessage;
struct SafeZoneStateMessage;
struct SafeZoneListMessage;
struct InvasionCorpseZone;
struct EatSoupResultMessage;
struct StatusEffectHitMessage;
struct StatusEffectStateMessage;
struct VfxCastMessage;
struct VfxHitMessage;
// monsters
struct MonsterSpawnedBroadcastMessage;
struct MonsterDamagedMessage;
struct MonsterDiedMessage;
struct BossLeaderboardMessage;
struct BossRewardMessage;
struct WarMeritUpdatedMessage;
struct PendingRewardClaimedMessage;
// possessions
struct PlayerItem;
struct PlayerMount;
struct SellItemResultMessage;
struct BackpackListMessage;
struct BackpackApplyResultMessage;
struct PotionExtractResultMessage;
struct PotionUseStartMessage;
struct PotionUseCancelMessage;
struct PotionUseResultMessage;
struct CraftingResult;
struct CookingResultMessage;
struct StoneOpResultMessage;
struct RefineResultMessage;
struct BreedingResultMessage;
struct BabyStageUpdateMessage;
struct BabyFeedQuestResultMessage;
struct PlayerSkinData;
struct PlayerOutfitData;
struct AssembleOutfitResultMessage;
struct ToggleOutfitResultMessage;
struct ActiveOutfitResultMessage;
struct SetAvatarResultMessage;
struct PlayerAvatarMessage;
struct SellSkinResultMessage;
struct SellOutfitResultMessage;
struct MarketBrowseResult;
struct NpcTradeResultMessage;
struct NpcTradeResetResultMessage;
// quests, rankings
struct QuestStateMessage;
struct AutoFarmStateMessage;
struct AutoFarmCatalogMessage;
struct GameLogEntry;
struct LeaderboardResultMessage;
struct EventScheduleMessage;
struct GiftcodeResultMessage;
struct GoldenHourStateMessage;
struct StarterStatsMessage;
// clan
struct ClanResultMessage;
struct ClanInfoMessage;
struct ClanInviteResultMessage;
struct ClanInviteReceivedMessage;
struct ClanInviteRespondResultMessage;
struct ClanMemberActionResultMessage;
struct ClanKickedMessage;
struct GardenStateMessage;
struct GardenResultMessage;
struct ClanZoneData;
struct ClanZoneListMessage;
struct ClanZoneResultMessage;
struct ClanObjectData;
struct ClanObjectDamagedMessage;
struct ClanObjectCollapsedMessage;
struct ClanObjectRestoredMessage;
struct BuildingSkinListMessage;
struct BuildingSkinResultMessage;
struct ClanTurretFireMessage;
struct ClanTurretHitMessage;
struct ClanHealMessage;
struct ClanBuildCatalogMessage;
struct ClanCostQuoteMessage;
struct ClanBuildModeMessage;
struct ClanLevelStateMessage;
struct ClanLevelResultMessage;
struct ClanUpkeepStateMessage;
struct ClanStorageListMessage;
struct ClanStoragePermissionMessage;
struct ClanStorageResultMessage;
struct ClanPetData;
struct ClanPetListMessage;
struct ClanPetPositionsBatchMessage;
struct ClanPetAttackStartMessage;
struct ClanPetAttackHitMessage;
struct ClanPetDamagedMessage;
struct ClanPetHealedMessage;
struct ClanPetHpEntry;
struct ClanPetDiedMessage;
struct ClanPetResultMessage;
struct WildPetCaptureMessage;
struct PetInventoryMessage;

// A template only so that a file pays for the events it uses, not for all of them: their types depend on its parameter.
template <class Late>
struct NetworkEventsOf {
    using Text = const std::string&;
    template <class Record>
    using List = const std::vector<Record>&;
    template <class... Arguments>
    using On = std::conditional_t<true, Event<Arguments...>, Late>;

    // ---- session
    static constinit inline On<> OnPlayerDataLoaded;  // after each "info"; the first may say nothing of the player
    static constinit inline On<float, float> OnEvolveRatesUpdated;  // craft, breed
    static constinit inline On<int> OnMountLineCapChanged;
    static constinit inline On<const Value&> OnPlayerSettingLoaded;
    static constinit inline On<const Value&> OnPlayerSettingSaved;
    static constinit inline On<Text, Text> OnNotifyReceived;  // kind ("global", "user" …) and the text of the toast
    static constinit inline On<> OnAppPaused;
    static constinit inline On<float> OnAppResumed;  // seconds away
    static constinit inline On<> OnRoomReconnected;
    static constinit inline On<> OnLoadComplete;
    static constinit inline On<> OnRequestReloadItems;

    // ---- players; the first text is the username
    static constinit inline On<Text, const PlayerObject&> OnPlayerJoin;
    static constinit inline On<Text> OnPlayerLeave;
    static constinit inline On<const PlayerMoveMessage&> OnPlayerRemoteMove;
    static constinit inline On<const PlayerStopMessage&> OnPlayerRemoteStop;
    static constinit inline On<Text, Vec2> OnPlayerRemoteTeleport;
    static constinit inline On<Text, float> OnPlayerRemoteAttack;  // seconds of the attack cycle, 0 when unknown
    static constinit inline On<Text> OnPlayerRemoteStopAttack;
    static constinit inline On<const PlayerTakenDamageMessage&> OnPlayerTakenDamage;
    static constinit inline On<const PlayerStatsUpdateMessage&> OnPlayerRemoteStatsUpdate;
    static constinit inline On<List<PlayerItem>> OnLoadRemotePlayerItem;
    static constinit inline On<List<PlayerMount>> OnLoadRemotePlayerMount;
    static constinit inline On<const PlayerEquipInforMessage&> OnPlayerRemoteEquip;
    static constinit inline On<Text, Text> OnPlayerRemoteChat;
    static constinit inline On<Text, Text> OnRemotePlayerClanUpdate;  // clan name, empty when left
    static constinit inline On<Vec2> OnUpdatePosition;                // the server places the local player
    static constinit inline On<Text> OnShowServerPlayerPosition;
    static constinit inline On<const AutoMoveMessage&> OnAutoMove;

    // ---- map
    static constinit inline On<Text> OnMapConfigLoaded;  // map id, before the chunks that name it
    static constinit inline On<const ChunkDataMessage&> OnChunkDataReceived;
    static constinit inline On<const ChunkDataMessage&> OnStaticChunkDataReceived;
    static constinit inline On<const RemoteMapChunkMessage&> OnRemoteMapChunk;
    static constinit inline On<const FarmTileMessage&> OnUpdateFarmTile;
    static constinit inline On<Text> OnDestroyFarmTile;
    static constinit inline On<const FarmObject&> OnRespawnFarmTile;
    static constinit inline On<Text, Text, Text, float, float> OnServerMapInfo;  // id, name, mode, width, height
    static constinit inline On<bool, Text, Text> OnSwitchMapResult;              // success, map id, message

    // ---- items
    static constinit inline On<List<PlayerItem>> OnLoadPlayerItem;
    static constinit inline On<List<PlayerMount>> OnLoadPlayerMount;
    static constinit inline On<List<PlayerItem>> OnPlayerItemLoot;
    static constinit inline On<Text, int, int> OnPlayerItemLootAnimation;  // item type or currency, quantity, tier
    static constinit inline On<const SellItemResultMessage&> OnSellItemResult;
    static constinit inline On<const BackpackListMessage&> OnBackpackList;
    static constinit inline On<const BackpackApplyResultMessage&> OnBackpackApplyResult;
    static constinit inline On<List<GroundLootData>> OnGroundLootList;
    static constinit inline On<const GroundLootData&> OnGroundLootSpawned;
    static constinit inline On<Text, Text> OnGroundLootRemoved;             // pile, reason
    static constinit inline On<Text, bool, Text> OnGroundLootPickupResult;  // pile, success, reason
    static constinit inline On<const PotionUseStartMessage&> OnPotionUseStart;
    static constinit inline On<const PotionUseCancelMessage&> OnPotionUseCancel;
    static constinit inline On<const PotionUseResultMessage&> OnPotionUseResult;
    static constinit inline On<const EatSoupResultMessage&> OnEatSoupResult;
    static constinit inline On<Text> OnSoupEaten;  // its id; the one above also tells again of a soup that works
    static constinit inline On<> OnSoupExpired;

    // ---- combat, protection, effects
    static constinit inline On<const CombatResultMessage&> OnCombatResult;
    static constinit inline On<const PlayerDeathMessage&> OnPlayerDeath;
    static constinit inline On<const RespawnResultMessage&> OnRespawnResult;
    static constinit inline On<> OnRespawnDenied;
    static constinit inline On<const PlayerDeathMessage&> OnPlayerRemoteDeath;
    static constinit inline On<const PlayerRemoteRespawnMessage&> OnPlayerRemoteRespawn;
    static constinit inline On<const ShieldStateMessage&> OnShieldState;
    static constinit inline On<const ShieldExpiredMessage&> OnShieldExpired;
    static constinit inline On<const SafeZoneStateMessage&> OnSafeZoneState;
    static constinit inline On<const SafeZoneListMessage&> OnSafeZoneList;
    static constinit inline On<Text, bool> OnInvasionZoneState;  // username, inside
    static constinit inline On<const InvasionCorpseZone&> OnInvasionCorpseZone;
    static constinit inline On<const WarMeritUpdatedMessage&> OnWarMeritUpdated;
    static constinit inline On<const StarterStatsMessage&> OnStarterStats;
    static constinit inline On<const GoldenHourStateMessage&> OnGoldenHourState;
    static constinit inline On<const StatusEffectHitMessage&> OnStatusEffectHit;
    static constinit inline On<const StatusEffectStateMessage&> OnStatusEffectState;
    static constinit inline On<const VfxCastMessage&> OnVfxCast;
    static constinit inline On<const VfxHitMessage&> OnVfxHit;
    static constinit inline On<Text, Text> OnPlayerAuraUpdate;  // username, aura
    static constinit inline On<Text> OnPlayerNametagUpdate;     // username: the player's record has the new tiers
    static constinit inline On<Text> OnPlayerVfxAnimUpdate;     // likewise

    // ---- monsters; the first text is the instance
    static constinit inline On<const MonsterSpawnedBroadcastMessage&> OnMonsterSpawned;
    static constinit inline On<const MonsterDamagedMessage&> OnMonsterDamaged;
    static constinit inline On<const MonsterDiedMessage&> OnMonsterDied;
    static constinit inline On<Text> OnMonsterDespawned;
    static constinit inline On<Text, Vec2, Text, Vec2> OnMonsterPositionUpdate;  // position, "idle" …, direction
    // target's session id, direction x and y, seconds between attacks
    static constinit inline On<Text, Text, float, float, float> OnMonsterAttackStart;
    static constinit inline On<Text> OnMonsterAttackStop;
    // target's username, direction x and y, damage, critical, reflected damage, lifesteal heal
    static constinit inline On<Text, Text, float, float, float, bool, float, float> OnMonsterAttackHit;
    static constinit inline On<const BossLeaderboardMessage&> OnBossLeaderboard;
    static constinit inline On<const BossRewardMessage&> OnBossReward;
    static constinit inline On<List<PendingRewardClaimedMessage>> OnPendingRewardsClaimed;

    // ---- workshops, quests, auto-farm, logs
    static constinit inline On<const CraftingResult&> OnReturnCraftItem;
    static constinit inline On<const CookingResultMessage&> OnCookingResult;
    static constinit inline On<const StoneOpResultMessage&> OnStoneResult;
    static constinit inline On<const PotionExtractResultMessage&> OnPotionExtractResult;
    static constinit inline On<const RefineResultMessage&> OnRefineResult;
    static constinit inline On<const QuestStateMessage&> OnQuestState;
    static constinit inline On<const AutoFarmStateMessage&> OnAutoFarmState;
    static constinit inline On<const AutoFarmCatalogMessage&> OnAutoFarmCatalog;
    static constinit inline On<Text, List<GameLogEntry>> OnLogsList;  // scope: "player" or "clan"
    static constinit inline On<Text, const GameLogEntry&> OnLogNew;

    // ---- breeding
    static constinit inline On<const BreedingResultMessage&> OnBreedingResult;
    static constinit inline On<const BabyStageUpdateMessage&> OnBabyStageUpdate;
    static constinit inline On<const BabyFeedQuestResultMessage&> OnBabyFeedQuestResult;

    // ---- cosmetics
    static constinit inline On<const SellSkinResultMessage&> OnSellSkinResult;
    static constinit inline On<const SellOutfitResultMessage&> OnSellOutfitResult;
    static constinit inline On<List<PlayerSkinData>> OnPlayerSkinsLoaded;
    static constinit inline On<List<PlayerOutfitData>> OnPlayerOutfitsLoaded;
    static constinit inline On<const AssembleOutfitResultMessage&> OnAssembleOutfitResult;
    static constinit inline On<const ToggleOutfitResultMessage&> OnToggleOutfitResult;
    static constinit inline On<const ActiveOutfitResultMessage&> OnActiveOutfitResult;
    static constinit inline On<const SetAvatarResultMessage&> OnSetAvatarResult;
    static constinit inline On<const PlayerAvatarMessage&> OnPlayerAvatarLoaded;
    static constinit inline On<bool, Text, const PlayerSkinData*> OnOpenSkinBoxResult;  // null when no skin was won

    // ---- clan
    static constinit inline On<const ClanResultMessage&> OnClanResult;
    static constinit inline On<const ClanInfoMessage&> OnClanInfo;
    static constinit inline On<const ClanInviteResultMessage&> OnClanInviteResult;
    static constinit inline On<Text, int64_t> OnClanJoinLockState;  // username, until when (server time)
    static constinit inline On<const ClanInviteReceivedMessage&> OnClanInviteReceived;
    static constinit inline On<const ClanInviteRespondResultMessage&> OnClanInviteRespondResult;
    static constinit inline On<const ClanMemberActionResultMessage&> OnClanMemberActionResult;
    static constinit inline On<const ClanKickedMessage&> OnClanKicked;

    // ---- clan territory; a single text is the clan of a zone, the building of an object
    static constinit inline On<const ClanZoneListMessage&> OnClanZoneList;
    static constinit inline On<const ClanZoneData&> OnClanZoneUpsert;
    static constinit inline On<Text> OnClanZoneRemoved;
    static constinit inline On<List<std::string>> OnClanZoneHideObjects;  // farm tiles and decorations inside a zone
    static constinit inline On<const ClanZoneResultMessage&> OnClanZoneResult;
    static constinit inline On<const ClanObjectDamagedMessage&> OnClanObjectDamaged;
    static constinit inline On<Text> OnClanObjectDestroyed;
    static constinit inline On<const ClanObjectCollapsedMessage&> OnClanObjectCollapsed;
    static constinit inline On<const ClanObjectRestoredMessage&> OnClanObjectRestored;
    static constinit inline On<Text, const ClanObjectData&> OnClanObjectAdded;  // clan
    static constinit inline On<const ClanObjectData&> OnClanObjectUpgraded;
    static constinit inline On<Text, Text> OnClanObjectSkin;
    static constinit inline On<const BuildingSkinListMessage&> OnBuildingSkinList;
    static constinit inline On<const BuildingSkinResultMessage&> OnBuildingSkinResult;
    static constinit inline On<const ClanHealMessage&> OnClanHeal;
    static constinit inline On<Text, float, float> OnClanObjectHealed;  // new health, heal
    static constinit inline On<const ClanTurretFireMessage&> OnClanTurretFire;
    static constinit inline On<const ClanTurretHitMessage&> OnClanTurretHit;
    static constinit inline On<const ClanStorageListMessage&> OnClanStorageList;
    static constinit inline On<const ClanStoragePermissionMessage&> OnClanStoragePermission;
    static constinit inline On<const ClanStorageResultMessage&> OnClanStorageResult;
    static constinit inline On<const ClanLevelStateMessage&> OnClanLevelState;
    static constinit inline On<const ClanLevelResultMessage&> OnClanLevelResult;
    static constinit inline On<const ClanUpkeepStateMessage&> OnClanUpkeepState;
    static constinit inline On<Text, int64_t> OnClanZoneUpkeep;  // clan, when it begins to decay
    static constinit inline On<const ClanBuildCatalogMessage&> OnClanBuildCatalog;
    static constinit inline On<const ClanCostQuoteMessage&> OnClanCostQuote;
    static constinit inline On<const ClanBuildModeMessage&> OnClanBuildMode;
    static constinit inline On<Text, int64_t> OnClanZoneShield;  // clan, until when

    // ---- pets and garden
    static constinit inline On<const WildPetCaptureMessage&> OnWildPetCapture;
    static constinit inline On<const PetInventoryMessage&> OnPetInventory;
    static constinit inline On<const ClanPetListMessage&> OnClanPetList;
    static constinit inline On<const ClanPetData&> OnClanPetSpawned;
    static constinit inline On<Text> OnClanPetDespawned;
    static constinit inline On<const ClanPetDiedMessage&> OnClanPetDied;
    static constinit inline On<const ClanPetPositionsBatchMessage&> OnClanPetPositions;
    static constinit inline On<const ClanPetAttackStartMessage&> OnClanPetAttackStart;
    static constinit inline On<Text> OnClanPetAttackStop;
    static constinit inline On<const ClanPetAttackHitMessage&> OnClanPetAttackHit;
    static constinit inline On<const ClanPetDamagedMessage&> OnClanPetDamaged;
    static constinit inline On<const ClanPetResultMessage&> OnClanPetResult;
    static constinit inline On<const ClanPetData&> OnClanPetUpdated;
    static constinit inline On<const ClanPetHealedMessage&> OnClanPetHealed;
    static constinit inline On<List<ClanPetHpEntry>> OnClanPetHpBatch;
    static constinit inline On<const GardenStateMessage&> OnGardenState;
    static constinit inline On<const GardenResultMessage&> OnGardenResult;

    // ---- trade
    static constinit inline On<const MarketBrowseResult&> OnMarketBrowseResult;
    static constinit inline On<bool, Text> OnMarketListResult;         // success, message
    static constinit inline On<const PlayerItem&> OnMarketStoneStack;  // what is left of the stones listed just now
    static constinit inline On<bool, Text> OnMarketBuyResult;
    static constinit inline On<bool, Text> OnMarketCancelResult;
    static constinit inline On<const NpcTradeResultMessage&> OnNpcTradeResult;
    static constinit inline On<const std::map<std::string, int>&> OnNpcTradeDailyData;  // uses today by trade
    static constinit inline On<const NpcTradeResetResultMessage&> OnNpcTradeResetResult;

    // ---- rankings and events
    static constinit inline On<const LeaderboardResultMessage&> OnLeaderboardResult;
    static constinit inline On<const GiftcodeResultMessage&> OnGiftcodeResult;
    static constinit inline On<const EventScheduleMessage&> OnEventSchedule;
};
using NetworkEvents = NetworkEventsOf<void>;
