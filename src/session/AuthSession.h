#pragma once
// Who is playing: the access token of this session, and the name that the server confirmed for it.

#include <string>

#include "engine/Http.h"

class AuthSession {
public:
    static void Begin(const std::string& accessToken);
    static void End();

    // The session's own, else the one kept on the device; empty without either.
    static std::string Token();
    static void AddAuthHeader(HttpHeaders& headers);  // of every request in the player's name; none without a token

    // The first name that the server tells is the session's. False when it later tells another: this connection is
    // not the player's any more.
    static bool ConfirmIdentity(const std::string& username);
    static const std::string& Username() { return _username; }

private:
    static inline std::string _token, _username;
};
