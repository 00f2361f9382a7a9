/*
 * One token and one confirmed name, both static, stand for the session. Requests take the token
 * through AddAuthHeader, and ConfirmIdentity holds later messages to the first name.
 */
#include "session/AuthSession.h"

#include "engine/Preferences.h"
#include "ui/SecureTokenStorage.h"

void AuthSession::Begin(const std::string& accessToken) {
    _token = accessToken;
    // Otherwise the next player would be measured against the name of the last.
    _username.clear();
}

// Clears memory only; Token() then answers with what the device keeps.
void AuthSession::End() { Begin(""); }

std::string AuthSession::Token() {
    if (!_token.empty()) return _token;
    const std::string kept = SecureTokenStorage::LoadToken();
    // Where earlier versions kept it; nothing writes there any more.
    return kept.empty() ? Preferences::GetText("accessToken") : kept;
}

void AuthSession::AddAuthHeader(HttpHeaders& headers) {
    if (const std::string token = Token(); !token.empty()) headers.emplace_back("Authorization", "Bearer " + token);
}

bool AuthSession::ConfirmIdentity(const std::string& username) {
    // No name proves nothing: it passes and is not kept.
    if (username.empty()) return true;
    if (_username.empty()) _username = username;
    return _username == username;
}
