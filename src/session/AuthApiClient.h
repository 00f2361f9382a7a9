#pragma once
// The account service of the chosen server: e-mail address, password, deletion. Login and registration are the login
// form's own.
//
//     const auto answer = co_await AuthApiClient::ChangePassword(current, fresh);
//     if (const std::string fault = AuthApiClient::FaultOf(answer); !fault.empty()) Say(fault);
//
// A request ends with the task that waits for it. One that must go through even if its panel closes is run by the
// panel's service, or by Loop::RunForApp.

#include <optional>
#include <string>

#include "engine/Http.h"
#include "engine/Task.h"
#include "protocol/Fields.h"

class AuthApiClient {
public:
    // The service's record, or why there is none.
    template <class Record>
    struct Answer {
        std::optional<Record> record;     // an empty answer has none, and is a success all the same
        std::string errorKey, errorText;  // a key of the texts, and what to say without one
        // What the service said when it refused without a key that the texts have; it did answer, so neither the
        // network's text nor a status would tell the player anything.
        std::optional<std::string> refusal = {};
        int refusalStatus = 0;  // 0 when it didn't refuse, or nobody answered

        bool IsSuccess() const { return errorKey.empty(); }
        std::string Error() const;
    };

    struct AccountInfoResponse {
        std::string username, email;
        bool emailVerified = false, hasEmail = false;

        void Read(const Fields& in) {
            in("username", username)("email", email)("emailVerified", emailVerified)("hasEmail", hasEmail);
        }
    };
    struct GenericSuccessResponse {
        bool success = true;  // false is a refusal that came as an ordinary answer
        bool alreadyVerified = false;
        std::string email, message, messageKey;

        void Read(const Fields& in) {
            in("success", success)("alreadyVerified", alreadyVerified)("email", email);
            in("message", message)("messageKey", messageKey);
        }
    };
    using DeleteAccountResponse = GenericSuccessResponse;
    using InfoAnswer = Answer<AccountInfoResponse>;
    using SuccessAnswer = Answer<GenericSuccessResponse>;

    // Why the service did not do it, in the player's language; empty when it did.
    static std::string FaultOf(const SuccessAnswer& answer);

    static std::string BaseUrl();

    static Task<InfoAnswer> GetAccountInfo();
    static Task<Answer<DeleteAccountResponse>> DeleteAccount(std::string confirmUsername);

    // The first asks for a code by e-mail, the second brings it back.
    static Task<SuccessAnswer> SendEmailVerifyCode(std::string email);
    static Task<SuccessAnswer> VerifyEmailCode(std::string code);
    static Task<SuccessAnswer> SendEmailDeleteCode();
    static Task<SuccessAnswer> VerifyEmailDeleteCode(std::string code);
    static Task<SuccessAnswer> SendForgotPasswordCode(std::string email, std::string newPassword);
    static Task<SuccessAnswer> ResetPasswordWithCode(std::string email, std::string code, std::string newPassword);

    static Task<SuccessAnswer> VerifyCurrentPassword(std::string currentPassword);
    static Task<SuccessAnswer> ChangePassword(std::string currentPassword, std::string newPassword);

private:
    // Whoever has forgotten his password is nobody yet, and the kept token may be another server's.
    enum class Asker : uint8_t { Player, Anybody };
    static Task<SuccessAnswer> PostJson(std::string path, Value body, std::string networkErrorKey,
                                        Asker asker = Asker::Player);
    template <class Record>
    static Answer<Record> HandleTypedResponse(const HttpResponse& response, const std::string& networkErrorKey);
};
