#pragma once
// What is known of the auto-farm, in which the server walks the local player to what he wants to have. The server
// decides about it; here its time runs on between two messages, and a hand on the joystick ends it at once.
//
// What is known belongs to the login: it outlives a journey to another map, but not the account.

#include <string>

#include "engine/Node.h"
#include "protocol/Quests.h"

class AutoFarmSession : public Component {
public:
    static bool Active();
    static float SecondsLeft();  // of today; they stand still while it is off

    // What was last saved, started or reported: the usual settings before the server has told the player's own.
    static const AutoFarmConfigData& Config();
    static bool IsConfigKnown();
    static const AutoFarmCatalogMessage* Catalog();  // what there is to choose from, null before it came

    // It has only just begun: a finger that is still on the screen does not end it.
    static bool InputGraceActive();

    static void RequestStart(const AutoFarmConfigData& config);
    static void SaveConfig(const AutoFarmConfigData& config);
    static void RequestStop();

    static std::string FormatTime(float seconds);  // "04:59:07"

    constinit static inline Event<> OnStateChanged, OnCatalogChanged;

    void OnEnable() override;

    // ---- used nowhere else

    static int DailySeconds();  // for how long it may run each day

private:
    static void HandleState(const AutoFarmStateMessage& message);
    static void HandleCatalog(const AutoFarmCatalogMessage& message);
};
