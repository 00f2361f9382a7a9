/*
 * Reads the lines of the activity logs and looks up their arguments. Reading splits an entry's
 * "args" by the kind of value: lists become item records in `lists`, which Items searches, and the
 * rest goes to `args`, where Flag looks.
 */
#include "protocol/Quests.h"

#include "engine/Utf8.h"

#include <algorithm>

void GameLogItem::Read(const Fields& in) {
    in("k", k)("t", t)("s", s);
    e = in.Rounded("e");
    // A thing that is named counts at least once: a sent 0 or -3 becomes 1.
    q = std::max(1, in.Rounded("q"));
}

void GameLogEntry::Read(const Fields& in) {
    type = in.Required("type");
    in("id", id)("at", at);
    const Value* sent = in.FindMap("args");
    if (!sent) return;
    std::vector<Value::Entry> plain;
    for (const auto& [key, value] : sent->Entries()) {
        if (value.IsList())
            lists[std::string(key.Text())] = Fields::Records<GameLogItem>(value);
        else
            plain.push_back({key, value});
    }
    args = Value::MapOf(std::move(plain));
}

// "True" and "TRUE" count as set; other text, such as "1" or "yes", doesn't.
bool GameLogEntry::Flag(std::string_view key) const { return Utf8::EqualsIgnoringCase(args[key].ToText(), "true"); }

const std::vector<GameLogItem>& GameLogEntry::Items(std::string_view key) const {
    // Static, because the caller gets a reference, which has to outlive this call when the key has
    // no list.
    static const std::vector<GameLogItem> none;
    const auto found = lists.find(key);
    return found == lists.end() ? none : found->second;
}
