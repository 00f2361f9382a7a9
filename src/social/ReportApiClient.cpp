/*
 * Posts a report with the app's version and platform, and turns a refusal by the server into an
 * error.
 */
#include "social/ReportApiClient.h"

#include "engine/Device.h"

static constexpr GatewayClient Gateway("ReportApiClient", 15);

static std::string Platform() {
    const std::string system = Device::System();  // with its version
    // "Android 14" gives "Android". Without a blank, find returns npos and the whole text stays.
    return system.substr(0, system.find(' '));
}

Task<GatewayAnswer<ReportResponse>> ReportApiClient::ReportPlayer(std::string targetUsername, std::string reason) {
    auto answer =
        co_await Gateway.Post<ReportResponse>("/report/player", Value::Map({{"targetUsername", targetUsername},
                                                                            {"reason", reason},
                                                                            {"clientVersion", Device::AppVersion()},
                                                                            {"platform", Platform()}}));
    // An answer that arrived but says no success loses its record, so callers need to test only
    // the record to know whether the report was accepted.
    if (answer.record && !answer.record->success) co_return {{}, {.statusCode = answer.error.statusCode}};
    co_return answer;
}
