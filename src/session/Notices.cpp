/*
 * Turns server messages into text for the player. RegisterNotices ties message names to handlers,
 * which read what was sent, put defaults in place of missing fields and hand the finished text to
 * Notify or to a network event. No state is kept here between messages. MaintenanceKickText
 * returns its text to the caller instead of showing it.
 */
#include "session/Notices.h"

#include <cmath>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "session/LostAnswers.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"

static void HandleNotifyRaw(const Fields& in) {
    const std::string key = in.Or("key", "");
    std::vector<TextArgument> arguments;
    if (const Value* sent = in.Find("args"))
        for (const Value& argument : sent->Items()) arguments.emplace_back(argument.ToText());
    // With this key the first argument goes through Names::Item before it is filled in; the
    // emptiness check guards the index.
    if (key == "msg.clan_zone.not_enough" && !arguments.empty())
        arguments[0] = Names::Item(std::get<std::string>(arguments[0].value));
    NetworkEvents::OnNotifyReceived(in.Or("type", ""), Filled(L10n::Get(key), arguments));
}

static void HandleMaintenanceWarning(const Fields& in) {
    const Value* countdown = in.Find("countdownSeconds");
    // Fractions go before the minutes are rounded up: 60.9 becomes 60 and gives 1 minute, 61 gives
    // 2. Without a numeric countdown, 300 seconds give 5.
    const double seconds = countdown && countdown->IsNumber() ? std::trunc(countdown->Number()) : 300;
    const int minutes = Saturated<int>(std::ceil(seconds / 60));
    Notify(L10n::Format("server.maintenance.warning", minutes, in.Or("reason", ""), in.Or("kickMessage", "")),
           "global");
}

std::string MaintenanceKickText(const Fields& in) {
    std::string reasons;
    for (const char* key : {"reason", "kickMessage"}) {
        const std::string reason = in.Or(key, "");
        // Blank parts add no stray space: "Update" with a kickMessage of " " gives "Update".
        if (Utf8::Trimmed(reason).empty()) continue;
        reasons += (reasons.empty() ? "" : " ") + reason;
    }
    return reasons.empty() ? L10n::Get("server.maintenance.kick")
                           : L10n::Format("server.maintenance.kick_reason", reasons);
}

static void HandleTestCommandResultRaw(const Fields& in) {
    Notify("[" + in.Or("command", "") + "] " + in.Or("message", ""));
    if (in.Or("ok", false)) LostAnswers::AskForEverything();  // it may have changed anything
}

// The whole parts of the numbers among "12.7, x, -3.9": "12, -3".
static std::string WholeNumbersIn(const std::string& text) {
    std::string numbers;
    // Without a further comma the piece ends at the text's size, so start then passes it and the
    // loop stops.
    for (size_t start = 0, end; start <= text.size(); start = end + 1) {
        end = std::min(text.find(',', start), text.size());
        double number = 0;
        if (!ParseNumber(std::string_view(text).substr(start, end - start), number)) continue;
        numbers += (numbers.empty() ? "" : ", ") + std::to_string(Saturated<int>(number));
    }
    return numbers;
}

void RegisterNotices(const MessageTable& on) {
    on.Map("notify", HandleNotifyRaw);
    on.Map("server_maintenance_warning", HandleMaintenanceWarning);
    on.Map("test_command_result", HandleTestCommandResultRaw);
    on.Text("ping", [](auto& text) { NetworkEvents::OnShowServerPlayerPosition(WholeNumbersIn(text)); });
}
