/*
 * Puts the game scene together and tests the packaged data. CheckGameData asks for the tables
 * early, so that a bad one shows itself at the start. BuildGame makes the offline scene first,
 * then voice, and adds the network manager after the parts that listen to it; the offline half can
 * be built alone.
 */
#include "app/GameScene.h"

#include "actors/ActorScene.h"
#include "bag/BagScene.h"
#include "clan/ClanScene.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Widgets.h"
#include "hud/HudScene.h"
#include "items/ItemScene.h"
#include "items/NpcTradeRegistry.h"
#include "items/PriceTables.h"
#include "login/AppVersionGate.h"
#include "monsters/ClanPetKind.h"
#include "monsters/ClanPetManager.h"
#include "monsters/MonsterData.h"
#include "monsters/MonsterSpawnManager.h"
#include "monsters/StatusEffectManager.h"
#include "monsters/VfxDirector.h"
#include "mounts/MountScene.h"
#include "session/NetworkManager.h"
#include "social/ChatInputController.h"
#include "social/VoiceSpeakingText.h"
#include "social/VoiceToggleButton.h"
#include "ui/CanvasOrder.h"
#include "ui/PanelDirectory.h"
#include "voice/VoiceSession.h"
#include "world/WorldScene.h"

Task<> CheckGameData() {
    co_await EndOfFrame();
    try {
        CheckWorldData();
        CheckActorData();
        CheckClanData();
        // The rows are not used here: asking for them is enough to bring a fault to light as
        // BadRegistry. The first one leaves the try block, so later tables go unchecked and one
        // fault is named at a time.
        Registry<MonsterData>::Rows();
        Registry<ClanPetKind>::Rows();
        PriceTables::Get();
        Registry<NpcTradeEntry>::Rows();
    } catch (const BadRegistry& fault) {
        Log::Error(fault.what());
        App::Quit(1);
    }
}

// Each field adds its own here.
void BuildGameOffline(Node& scene) {
    BuildItems(scene);
    BuildWorld(scene);
    // BuildHud runs first, as its result is an argument: the players are built with a HUD that
    // already stands.
    BuildPlayers(scene, BuildHud(scene));
    BuildBag(scene);
    BuildArena(scene);
    BuildClans(scene);
    scene.AddChild("ChatInputController").Add<ChatInputController>();
    Node& monsters = scene.AddChild("Monsters");
    monsters.Add<MonsterSpawnManager>();
    monsters.Add<StatusEffectManager>();
    scene.AddChild("ClanPets").Add<ClanPetManager>();
    scene.AddChild("Effects").Add<VfxDirector>();
    PanelDirectory::Build(scene.AddChild("Panels").Add<Canvas>(CanvasOrder::Panels).node);
}

// All of it is made before any of it starts, so that everybody listens before the network manager asks the server to
// tell everything.
void BuildGame(Node& scene) {
    BuildGameOffline(scene);
    Node& voice = scene.AddChild("Voice");
    voice.Add<VoiceSession>();
    voice.Add<VoiceToggleButton>(VoiceToggleButton::Kind::Mic);
    voice.Add<VoiceToggleButton>(VoiceToggleButton::Kind::Speaker);
    voice.Add<VoiceSpeakingText>();
    scene.AddChild("Network").Add<NetworkManager>();
    AppVersionGate::AddTo(scene);
}
