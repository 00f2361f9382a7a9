#pragma once
// Requests to web services:
//
//     const HttpResponse answer = co_await Http::Post(url, body, {{"Authorization", "Bearer " + token}});
//     if (!answer.IsSuccess()) …
//
// They run on a thread of their own; the task goes on in the main loop's inbox. When the task ends, so does its
// request.

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Task.h"

class Value;

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string method;
    std::string url;
    std::string body;
    HttpHeaders headers;
    double seconds = 0;  // until it is given up
};

struct HttpResponse {
    enum class Outcome {
        Success,          // a status from 200 to 299
        ConnectionError,  // no answer: no network, a bad certificate, too late
        ProtocolError,    // any other status
        DataError,        // the request could not be sent as it is, or the answer not be decoded
    };
    Outcome outcome = Outcome::ConnectionError;
    int status = 0;
    std::string body;   // of errors too, as far as it came
    std::string error;  // for the log, empty on success

    bool IsSuccess() const { return outcome == Outcome::Success; }
    Value ReadJson() const;  // nil when the body is no JSON, but a page from something on the way
};

class Http {
public:
    static constexpr double UsualSeconds = 30;

    static Task<HttpResponse> Get(std::string url, HttpHeaders headers = {}, double seconds = UsualSeconds) {
        return Send({"GET", std::move(url), "", std::move(headers), seconds});
    }
    static Task<HttpResponse> Post(std::string url, std::string body, HttpHeaders headers = {},
                                   double seconds = UsualSeconds) {
        return Send({"POST", std::move(url), std::move(body), std::move(headers), seconds});
    }
    static Task<HttpResponse> Delete(std::string url, std::string body = "", HttpHeaders headers = {},
                                     double seconds = UsualSeconds) {
        return Send({"DELETE", std::move(url), std::move(body), std::move(headers), seconds});
    }
    static Task<HttpResponse> Send(HttpRequest request);

    // The same server's other door, as secure as this one: from "http" to "ws" makes "wss://host" of "https://host". An
    // address with another scheme stays as it is.
    static std::string WithScheme(const std::string& address, std::string_view from, std::string_view to);

    // Tests answer in the network's place, at once or later; an empty function gives it back.
    using Answerer = std::function<Completion<HttpResponse>(const HttpRequest& request)>;
    static void SetAnswererForTest(Answerer answerer);
};
