#pragma once
// Web services without a network: answers by the end of the address, and what was asked.
//
//     ScriptedHttp http;
//     http.answers["/api/maps"] = {200, R"({"maps":[…]})"};
//     …
//     EXPECT_EQ(http.requests.back().body, "…");

#include <map>
#include <string>
#include <vector>

#include "engine/Http.h"

class ScriptedHttp {
public:
    struct Answer {
        int status = 200;  // 0 for a connection error
        std::string body;
    };

    std::map<std::string, Answer> answers;  // an address without one has no server
    std::vector<HttpRequest> requests;

    ScriptedHttp() {
        Http::SetAnswererForTest([this](const HttpRequest& request) {
            requests.push_back(request);
            Completion<HttpResponse> response;
            if (_isHolding && request.url.ends_with(_heldEnding))
                _waiting.emplace_back(request.url, response);
            else
                response.Set(ResponseTo(request.url));
            return response;
        });
    }
    ~ScriptedHttp() { Http::SetAnswererForTest(nullptr); }
    ScriptedHttp(const ScriptedHttp&) = delete;

    // From here on requests, or only those to addresses with this end, stay on their way until they are released.
    void Hold(std::string ending = "") {
        _isHolding = true;
        _heldEnding = std::move(ending);
    }
    void Release() {
        _isHolding = false;
        for (auto& [url, response] : std::exchange(_waiting, {})) response.Set(ResponseTo(url));
    }

private:
    HttpResponse ResponseTo(const std::string& url) const {
        using Outcome = HttpResponse::Outcome;
        for (auto& [ending, answer] : answers) {
            if (!url.ends_with(ending) || answer.status == 0) continue;
            if (answer.status >= 200 && answer.status < 300) return {Outcome::Success, answer.status, answer.body, ""};
            return {Outcome::ProtocolError, answer.status, answer.body, "HTTP status " + std::to_string(answer.status)};
        }
        return {Outcome::ConnectionError, 0, "", "no such server"};
    }

    bool _isHolding = false;
    std::string _heldEnding;
    std::vector<std::pair<std::string, Completion<HttpResponse>>> _waiting;
};
