/*
 * Requests to the account service go out as JSON and come back as an Answer, which holds a record,
 * an error or neither. The public calls build a path and a body; most pass through PostJson, while
 * the account info and the deletion use other HTTP methods. All of them end in
 * HandleTypedResponse, which turns transport faults, refusals and unreadable bodies into the same
 * shape. FaultOf then reduces an Answer to one text for the player.
 */
#include "session/AuthApiClient.h"

#include "engine/Numbers.h"
#include "session/AuthSession.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"

// Asked anew for each request, so a change of server holds from the next request on.
std::string AuthApiClient::BaseUrl() {
    const auto server = ServerConfig::SelectedServer();
    return server ? server->AuthApiUrl : ServerConfig::RootAuthApiUrl();
}

// ---- answers

template <class Record>
std::string AuthApiClient::Answer<Record>::Error() const {
    // The service's own words go first; otherwise the key is looked up, with errorText for a key
    // that has no text.
    return refusal ? *refusal : L10n::GetOrFallback(errorKey, errorText);
}
// Error() is defined in this .cpp file, so other files can link it only for the records
// instantiated here. A new record type needs its own line; DeleteAccountResponse is an alias of
// GenericSuccessResponse and is covered by the second.
template struct AuthApiClient::Answer<AuthApiClient::AccountInfoResponse>;
template struct AuthApiClient::Answer<AuthApiClient::GenericSuccessResponse>;

std::string AuthApiClient::FaultOf(const SuccessAnswer& answer) {
    // A refusal can arrive with an ordinary status and success set to false; IsSuccess() looks at
    // errorKey alone and would miss it.
    const bool isRefused = answer.record && !answer.record->success;
    if (answer.IsSuccess() && !isRefused) return {};
    const std::string fault =
        isRefused ? L10n::GetOrFallback(answer.record->messageKey, answer.record->message) : answer.Error();
    // An empty text means success to the caller, so a refusal without words gets a general one.
    return fault.empty() ? L10n::Get("account.refused") : fault;
}

template <class Record>
AuthApiClient::Answer<Record> AuthApiClient::HandleTypedResponse(const HttpResponse& response,
                                                                 const std::string& networkErrorKey) {
    using Outcome = HttpResponse::Outcome;
    // No usable answer arrived, so refusalStatus stays 0 and the caller's network key is used.
    if (response.outcome == Outcome::ConnectionError || response.outcome == Outcome::DataError)
        return {{}, networkErrorKey, response.error.empty() ? "connection error" : response.error};

    if (response.outcome == Outcome::ProtocolError) {
        const Value body = response.ReadJson();
        const Fields error(body);
        const std::string key = error.Or("messageKey", "");
        // A reference into body, which must live until the Answer is built.
        const Value& message = body["message"];
        // A 404 with a bare body counts as a refusal, and so does a 500 with a map; a 502 with a
        // page of HTML does not and leaves refusalStatus at 0.
        const bool isRefusal = response.status < 500 || body.IsMap();  // else a proxy gave up, and it may be done
        return {{},
                key.empty() ? networkErrorKey : key,
                message.IsNil() ? Filled("server error ({0})", response.status) : message.ToText(),
                body.IsMap() && !L10n::HasKey(key) ? std::optional(message.ToText()) : std::nullopt,
                isRefusal ? response.status : 0};
    }

    // No record and no errorKey: IsSuccess() holds, so callers must test record before they read
    // it.
    if (response.body.empty()) return {};
    try {
        const Value body = Json::Read(response.body);
        // Thrown to land in the catch below, like a field that cannot be read.
        if (!body.IsMap()) throw BadValue("this is no record");
        Answer<Record> answer;
        // If Read throws halfway, the partly filled record is dropped, because the catch builds a
        // new Answer.
        answer.record.emplace().Read(Fields(body));
        return answer;
    } catch (const std::exception& error) {
        return {{}, networkErrorKey, std::string("parse error: ") + error.what()};
    }
}

// ---- requests

static HttpHeaders Headers(bool hasBody, bool isPlayer = true) {
    // Requests with a body also name its type; those in the player's name carry the token, if
    // there is one.
    HttpHeaders headers{{"Accept", "application/json"}};
    if (hasBody) headers.emplace_back("Content-Type", "application/json");
    if (isPlayer) AuthSession::AddAuthHeader(headers);
    return headers;
}

// A coroutine, so its parameters are taken by value: the callers below return its task at once,
// and references to their locals would dangle by the time the request resumes.
Task<AuthApiClient::SuccessAnswer> AuthApiClient::PostJson(std::string path, Value body, std::string networkErrorKey,
                                                           Asker asker) {
    const HttpResponse response =
        co_await Http::Post(BaseUrl() + path, Json::Write(body), Headers(true, asker == Asker::Player));
    co_return HandleTypedResponse<GenericSuccessResponse>(response, networkErrorKey);
}

Task<AuthApiClient::InfoAnswer> AuthApiClient::GetAccountInfo() {
    const HttpResponse response = co_await Http::Get(BaseUrl() + "/account/info", Headers(false));
    co_return HandleTypedResponse<AccountInfoResponse>(response, "account.info.error.network");
}

Task<AuthApiClient::Answer<AuthApiClient::DeleteAccountResponse>> AuthApiClient::DeleteAccount(
    std::string confirmUsername) {
    // The name travels in the body of the DELETE, which is why this request has a Content-Type
    // although it is no POST.
    const std::string body = Json::Write(Value::Map({{"confirmUsername", confirmUsername}}));
    const HttpResponse response = co_await Http::Delete(BaseUrl() + "/account", body, Headers(true));
    co_return HandleTypedResponse<DeleteAccountResponse>(response, "delete.account.error.network");
}

// Keys for when the service gives none of its own: the connection failed, the body was unreadable,
// or a refusal came without messageKey.
static constexpr const char* EmailError = "auth.email.error.network";
static constexpr const char* PasswordError = "auth.password.error.network";
static constexpr const char* ForgotError = "auth.forgot.error.network";

// This and the calls below are plain functions that hand on the task of PostJson, with no
// coroutine of their own.
Task<AuthApiClient::SuccessAnswer> AuthApiClient::SendEmailVerifyCode(std::string email) {
    return PostJson("/settings/send-email-verify-code", Value::Map({{"email", email}}), EmailError);
}

Task<AuthApiClient::SuccessAnswer> AuthApiClient::VerifyEmailCode(std::string code) {
    return PostJson("/settings/verify-email-code", Value::Map({{"code", code}}), EmailError);
}

// Sends no fields: the token in the header is what tells the service whose address is meant.
Task<AuthApiClient::SuccessAnswer> AuthApiClient::SendEmailDeleteCode() {
    return PostJson("/settings/send-email-delete-code", Value::Map(), EmailError);
}

Task<AuthApiClient::SuccessAnswer> AuthApiClient::VerifyEmailDeleteCode(std::string code) {
    return PostJson("/settings/verify-email-delete-code", Value::Map({{"code", code}}), EmailError);
}

Task<AuthApiClient::SuccessAnswer> AuthApiClient::VerifyCurrentPassword(std::string currentPassword) {
    return PostJson("/settings/verify-current-password", Value::Map({{"currentPassword", currentPassword}}),
                    PasswordError);
}

Task<AuthApiClient::SuccessAnswer> AuthApiClient::ChangePassword(std::string currentPassword, std::string newPassword) {
    return PostJson("/settings/change-password",
                    Value::Map({{"currentPassword", currentPassword}, {"newPassword", newPassword}}), PasswordError);
}

// Goes out without a token, so the e-mail address has to say which account is meant. The new
// password is sent here and again with the code.
Task<AuthApiClient::SuccessAnswer> AuthApiClient::SendForgotPasswordCode(std::string email, std::string newPassword) {
    return PostJson("/forgot-password/send-code", Value::Map({{"email", email}, {"newPassword", newPassword}}),
                    ForgotError, Asker::Anybody);
}

Task<AuthApiClient::SuccessAnswer> AuthApiClient::ResetPasswordWithCode(std::string email, std::string code,
                                                                        std::string newPassword) {
    return PostJson("/forgot-password/reset-with-code",
                    Value::Map({{"email", email}, {"code", code}, {"newPassword", newPassword}}), ForgotError,
                    Asker::Anybody);
}
