#pragma once
// Changes the name that others see, and tells how often that was done: the first time is free.

#include <optional>
#include <string>

#include "engine/Task.h"
#include "protocol/Fields.h"

struct HttpResponse;

struct RenameResponse {
    bool success = false;
    std::string displayName;  // now in force
    int renameCount = 0;
    int redDiamond = 0;  // what the player has left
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

// The service's key of the texts, its own words, what the network said: whichever is there, in that order.
struct RenameApiError {
    int64_t statusCode = 0;  // 0 without an answer
    std::string messageKey, serverMessage, rawError;
};

class RenameApiClient {
public:
    template <class Record>
    struct Answer {
        std::optional<Record> record;
        RenameApiError error;  // when there is no record
    };

    static std::string BaseUrl();

    static Task<Answer<RenameResponse>> Rename(std::string newDisplayName);
    static Task<Answer<AccountInfoResponse>> GetAccountInfo();

private:
    template <class Record>
    static Answer<Record> Read(const HttpResponse& response);
    static RenameApiError ParseError(const HttpResponse& response);
};
