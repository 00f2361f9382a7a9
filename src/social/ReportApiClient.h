#pragma once
// Tells the game's moderators about another player.

#include "session/GatewayClient.h"

struct ReportResponse {
    bool success = false;
    std::string reportId;

    void Read(const Fields& in) { in("success", success)("reportId", reportId); }
};

class ReportApiClient {
public:
    static constexpr size_t REASON_MIN_LEN = 5, REASON_MAX_LEN = 300;  // in UTF-16 units, without blanks round it

    static Task<GatewayAnswer<ReportResponse>> ReportPlayer(std::string targetUsername, std::string reason);
};
