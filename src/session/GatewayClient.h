#pragma once
// Asks the game's own web services in the player's name, and reads their answers into records:
//
//     static constexpr GatewayClient Gateway("RenameApiClient");  // as its lines in the log begin
//     const auto answer = co_await Gateway.Get<AccountInfoResponse>("/auth/account/info");
//     if (answer.record) …
//
// Nothing is asked twice by itself: what costs something would be paid twice.

#include <optional>
#include <string>
#include <vector>

#include "engine/Http.h"
#include "engine/Task.h"
#include "protocol/Fields.h"

// The service's key of the texts, its own words, what the network said: whichever is there, in that order.
struct GatewayError {
    int64_t statusCode = 0;  // 0 without an answer
    std::string messageKey, serverMessage, rawError;
    std::vector<std::string> args;  // what fills the key's text
    std::string parseError;         // why nobody could read an answer that says it went well

    // The answer is lost or unreadable, so what was asked for may have been done all the same.
    bool MayHideSuccess() const { return statusCode < 300 || (statusCode >= 500 && serverMessage.empty()); }
    bool IsLoginOver() const { return statusCode == 401; }
    std::string Describe() const;  // for the log
};

template <class Record>
struct GatewayAnswer {
    std::optional<Record> record;
    GatewayError error;  // when there is no record
};

class GatewayClient {
public:
    enum class Answers : uint8_t { Plain, Secret };  // what is secret never stands in the log

    constexpr explicit GatewayClient(const char* name, double seconds = Http::UsualSeconds,
                                     Answers answers = Answers::Plain)
        : _name(name), _seconds(seconds), _answers(answers) {}

    template <class Record>
    Task<GatewayAnswer<Record>> Get(std::string path) const {
        co_return Read<Record>(co_await Send("GET", std::move(path), ""));
    }
    template <class Record>
    Task<GatewayAnswer<Record>> Post(std::string path, Value body) const {
        co_return Read<Record>(co_await Send("POST", std::move(path), Json::Write(body)));
    }

    // What an answer that is no success says.
    static GatewayError ErrorOf(const HttpResponse& response);

private:
    Task<HttpResponse> Send(std::string method, std::string path, std::string body) const;
    Value ReadBody(const HttpResponse& response, GatewayError& error) const;  // nil when there is no record in it

    template <class Record>
    GatewayAnswer<Record> Read(const HttpResponse& response) const {
        GatewayAnswer<Record> answer{{}, ErrorOf(response)};
        if (!response.IsSuccess()) return answer;
        const Value body = ReadBody(response, answer.error);
        if (!body.IsMap()) return answer;
        try {
            answer.record = Fields(body).As<Record>();
        } catch (const std::exception& fault) {
            ReportUnreadable(response, fault.what(), answer.error);
        }
        return answer;
    }
    void ReportUnreadable(const HttpResponse& response, const char* why, GatewayError& error) const;

    const char* _name;
    double _seconds;  // until it gives up
    Answers _answers;
};
