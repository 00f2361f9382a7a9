/*
 * Sends a request with the player's login and sorts out what went wrong with its answer. ErrorOf
 * covers answers that are no success; a successful one can still fail in ReadBody or when the
 * header's Read makes the record, and both end in ReportUnreadable.
 */
#include "session/GatewayClient.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "session/AuthSession.h"
#include "session/ServerConfig.h"

Task<HttpResponse> GatewayClient::Send(std::string method, std::string path, std::string body) const {
    HttpHeaders headers{{"Accept", "application/json"}};
    if (!body.empty()) headers.emplace_back("Content-Type", "application/json");
    AuthSession::AddAuthHeader(headers);
    co_return co_await Http::Send(
        {std::move(method), ServerConfig::GatewayBaseUrl() + path, std::move(body), headers, _seconds});
}

GatewayError GatewayClient::ErrorOf(const HttpResponse& response) {
    GatewayError error{.statusCode = response.status, .rawError = response.error};
    // The body of a success is left to ReadBody, which may still add a parseError.
    if (response.IsSuccess()) return error;
    const Value body = response.ReadJson();
    const Fields in(body);
    in("messageKey", error.messageKey)("message", error.serverMessage);
    error.args = in.TextsByPosition("args");
    return error;
}

Value GatewayClient::ReadBody(const HttpResponse& response, GatewayError& error) const {
    try {
        Value body = Json::Read(response.body);
        // Valid JSON that is a list or a number takes the same way out as broken JSON: reported
        // below, then nil.
        if (!body.IsMap()) throw BadValue("this is no record");
        return body;
    } catch (const std::exception& fault) {
        ReportUnreadable(response, fault.what(), error);
        return {};
    }
}

void GatewayClient::ReportUnreadable(const HttpResponse& response, const char* why, GatewayError& error) const {
    error.parseError = why;
    const std::string body = _answers == Answers::Secret ? "" : "\nJSON: " + response.body;
    Log::Error("[" + std::string(_name) + "] JSON parse error: " + why + body);
}

std::string GatewayError::Describe() const {
    // Comes first because the status is a success here, and would otherwise read as "Server error
    // (200)".
    if (!parseError.empty()) return "Parse error: " + parseError;
    if (statusCode == 0) return "Network error: " + rawError;
    return serverMessage.empty() ? Filled("Server error ({0})", statusCode) : serverMessage;
}
