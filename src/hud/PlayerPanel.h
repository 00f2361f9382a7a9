#pragma once
// The corner of the HUD that shows the local player: face, name and health, how the connection and the pictures run,
// and where on the map the player stands. The face leads to the character panel, the map beside the place to the maps.

#include "engine/Box.h"
#include "engine/Event.h"

class Portrait;
struct MsgPingEvent;
struct PlayerObject;

enum class PlayerInfoElementType : uint8_t { Health, Damage, Speed, Diamond, Gold, Position };

// Words for one place of the panel, until what it shows changes.
struct MsgUIEvent {
    PlayerInfoElementType Type;
    std::string Info;
};

class PlayerPanel : public Component {
public:
    static constexpr int FPS = 45;  // from here on the frame rate is good
    static constexpr Colour COLOR_GREEN{0, 255, 0}, COLOR_YELLOW{255, 230, 0}, COLOR_RED{255, 77, 77};

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

    static void ShowHealth(Bar& bar, const PlayerObject& player);  // anybody's

    // ---- used nowhere else

    static constinit inline Event<const MsgUIEvent&> OnUIEvent;
    static std::string FormatNumber(float value);

private:
    void AddPlayer(Box& corner);
    void AddPlace(Box& corner);
    void HandleRefreshUI(const MsgUIEvent& message);
    void RefreshHealthBar(const PlayerObject& player);
    void ShowPosition(Vec2 exact);
    void ShowPing(const MsgPingEvent& ping);
    Task<> ShowFrameRate();
    Task<> ShowServer();

    Ref<Portrait> _playerAvt;
    Ref<Text> _nameText, _pingText, _fpsText, _serverPlayerPosition, _tenantText, _timeText;
    Ref<Bar> _healthBar;
    Vec2 _shownHealth{-1, -1}, _shownPosition{-1e9f, 0};
};
