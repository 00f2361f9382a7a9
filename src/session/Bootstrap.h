#pragma once
// "info": with it a session becomes a known player on a known map. It comes again after every reconnection, so that
// each of its parts replaces what it told before.

#include "protocol/Fields.h"

class Bootstrap {
public:
    static void HandlePlayerInfoRaw(const Fields& in);
    static void HandleSavePlayerSettingResultRaw(const Fields& in);
    static void HandleMountLineCapRaw(const Fields& in);

private:
    static void ApplyMap(const Fields& in);
    static void ApplyShield(const Fields& in);
    static void ApplySafeZone(const Fields& in);
    static void ApplySoup(const Fields& in);
    static void ApplySettings(const Fields& in);
    static void ApplyRates(const Fields& in);
    static void ApplyPlayerSettingVolumes(const Value& settings);
};
