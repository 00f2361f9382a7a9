#pragma once
// Changes the name that others see, and tells how often that was done: the first time is free.

#include "session/GatewayClient.h"

struct RenameResponse {
    bool success = false;
    std::string displayName;  // now in force
    int renameCount = 0;
    int redDiamond = -1;  // what the player has left, −1: not told
    int costPaid = 0;

    void Read(const Fields& in) {
        in("success", success)("displayName", displayName)("renameCount", renameCount);
        in("redDiamond", redDiamond)("costPaid", costPaid);
    }
};

struct AccountInfoResponse {
    std::string username, displayName;
    int renameCount = 0;

    void Read(const Fields& in) { in("username", username)("displayName", displayName)("renameCount", renameCount); }
};

class RenameApiClient {
public:
    static Task<GatewayAnswer<RenameResponse>> Rename(std::string newDisplayName);
    static Task<GatewayAnswer<AccountInfoResponse>> GetAccountInfo();
};
