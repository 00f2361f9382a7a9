/*
 * Sends rename and account requests through one shared gateway client and returns its answers to
 * the awaiting caller.
 */
#include "session/RenameApiClient.h"

static constexpr GatewayClient Gateway("RenameApiClient");

Task<GatewayAnswer<RenameResponse>> RenameApiClient::Rename(std::string newDisplayName) {
    auto answer = co_await Gateway.Post<RenameResponse>("/auth/rename", Value::Map({{"displayName", newDisplayName}}));
    // A reply that reports no success loses its record, so callers find only the status code.
    if (answer.record && !answer.record->success) co_return {{}, {.statusCode = answer.error.statusCode}};
    co_return answer;
}

Task<GatewayAnswer<AccountInfoResponse>> RenameApiClient::GetAccountInfo() {
    co_return co_await Gateway.Get<AccountInfoResponse>("/auth/account/info");
}
