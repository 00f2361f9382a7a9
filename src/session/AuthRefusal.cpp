/*
 * A failed response becomes a GatewayError, and that becomes one text in the player's language. A
 * login first has a timed lock rewritten to name the hours left; a registration skips that step.
 * The status only decides the fallback, for when the server's key has no text.
 */
#include "session/AuthRefusal.h"

#include <cmath>

#include "engine/Clock.h"
#include "session/GatewayClient.h"
#include "ui/L10n.h"

namespace {

// Started hours count. False for a time that has passed, and for none.
bool TryHoursUntil(const std::string& isoTimestamp, int& hoursLeft) {
    constexpr double MsPerHour = 3'600'000;
    int64_t until = 0;
    // On false hoursLeft is left untouched, so callers must look at the result first.
    if (!ParseIsoTime(isoTimestamp, until) || until <= Clock::WallMs()) return false;
    // With 61 minutes left, 3660000 / 3600000 is about 1.02 and gives 2. A date too far off for an
    // int is held at its limit.
    hoursLeft = Saturated<int>(std::ceil(double(until - Clock::WallMs()) / MsPerHour));
    return true;
}

// The first argument is the reason, if one is given.
void NameHoursOfLock(GatewayError& error, const std::string& lockedUntil) {
    if (error.messageKey != "login.error.account_locked") return;
    // Exactly one argument, empty if no reason came, so that the hours are always the second.
    // Without a usable end, the plain text of the lock is kept.
    error.args.resize(1);
    int hoursLeft = 0;
    if (!TryHoursUntil(lockedUntil, hoursLeft)) return;
    error.messageKey = "login.error.account_locked_hours";
    error.args.push_back(std::to_string(hoursLeft));
}

std::string ResolveServerMessage(const GatewayError& error, const char* fallbackL10nKey) {
    // The server's key wins if it has a text, then the fallback key; the server's own message is
    // used only when the fallback key has no text either.
    if (!error.messageKey.empty() && L10n::HasKey(error.messageKey))
        return Filled(L10n::Get(error.messageKey), std::vector<TextArgument>(error.args.begin(), error.args.end()));
    if (error.serverMessage.empty() || L10n::HasKey(fallbackL10nKey)) return L10n::Get(fallbackL10nKey);
    return L10n::GetServerMsg("login", error.serverMessage);
}

const char* KeyOfStatus(int status) {
    switch (status) {
        case 400: return "login.error.invalid_data";
        case 500: return "login.error.server_error";
        case 503: return "server.maintenance.login_blocked";
        default: return "login.error.unknown";
    }
}

}  // namespace

std::string AuthRefusal::OfLogin(const HttpResponse& response) {
    GatewayError error = GatewayClient::ErrorOf(response);
    // Must run before the text is resolved, since it changes both the key and the arguments.
    NameHoursOfLock(error, response.ReadJson()["lockedUntil"].ToText());
    return ResolveServerMessage(
        error, response.status == 401 ? "login.error.invalid_credentials" : KeyOfStatus(response.status));
}

std::string AuthRefusal::OfRegistration(const HttpResponse& response) {
    const GatewayError error = GatewayClient::ErrorOf(response);
    // Here 409 means that the name is taken; the other statuses share the table of the login.
    return ResolveServerMessage(
        error, response.status == 409 ? "login.register.username_taken" : KeyOfStatus(response.status));
}
