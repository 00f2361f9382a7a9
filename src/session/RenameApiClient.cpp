#include "session/RenameApiClient.h"

#include "engine/Log.h"
#include "session/AuthSession.h"
#include "session/ServerConfig.h"

std::string RenameApiClient::BaseUrl() { return ServerConfig::GatewayBaseUrl() + "/auth"; }

Task<RenameApiClient::Answer<RenameResponse>> RenameApiClient::Rename(std::string newDisplayName) {
    HttpHeaders headers{{"Content-Type", "application/json"}};
    AuthSession::AddAuthHeader(headers);
    const std::string body = Json::Write(Value::Map({{"displayName", newDisplayName}}));
    const HttpResponse response = co_await Http::Post(BaseUrl() + "/rename", body, headers);
    auto answer = Read<RenameResponse>(response);
    if (answer.record && !answer.record->success) co_return {{}, {.statusCode = response.status}};
    co_return answer;
}

Task<RenameApiClient::Answer<AccountInfoResponse>> RenameApiClient::GetAccountInfo() {
    HttpHeaders headers;
    AuthSession::AddAuthHeader(headers);
    co_return Read<AccountInfoResponse>(co_await Http::Get(BaseUrl() + "/account/info", headers));
}

template <class Record>
RenameApiClient::Answer<Record> RenameApiClient::Read(const HttpResponse& response) {
    if (!response.IsSuccess()) return {{}, ParseError(response)};
    Answer<Record> answer{{}, {.statusCode = response.status}};
    if (response.body.empty()) return answer;
    try {
        const Value body = Json::Read(response.body);
        if (!body.IsMap()) throw BadValue("this is no record");
        answer.record = Fields(body).As<Record>();
    } catch (const std::exception& error) {
        Log::Error(std::string("[RenameApiClient] JSON parse error: ") + error.what() + "\nJSON: " + response.body);
    }
    return answer;
}

RenameApiError RenameApiClient::ParseError(const HttpResponse& response) {
    RenameApiError error{.statusCode = response.status, .rawError = response.error};
    Fields(response.ReadJson())("messageKey", error.messageKey)("message", error.serverMessage);
    return error;
}
