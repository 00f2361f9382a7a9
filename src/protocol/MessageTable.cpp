/*
 * Wraps handlers in functions that take a raw payload and registers them through _add. Map, Always
 * and Each go through Hand, where SkippedRecord ends quietly; UnreadableMessage passes on to
 * whoever delivered the message.
 */
#include "protocol/MessageTable.h"

static void Hand(const Value& payload, const std::function<void(const Fields&)>& handle) {
    try {
        // Fields only views the payload, so a handler must not keep it.
        handle(Fields(payload));
    } catch (const SkippedRecord&) {
        // It names nobody or stands nowhere: there is nothing to tell.
    }
}

void MessageTable::Always(std::string type, std::function<void(const Fields&)> handle) const {
    _add(std::move(type), [handle = std::move(handle)](const Value& payload) { Hand(payload, handle); });
}

void MessageTable::Map(std::string type, std::function<void(const Fields&)> handle) const {
    _add(std::move(type), [handle = std::move(handle)](const Value& payload) {
        if (payload.IsMap()) Hand(payload, handle);
    });
}

void MessageTable::Each(std::string type, std::string key, std::function<void(const Fields&)> handle) const {
    _add(std::move(type), [key = std::move(key), handle = std::move(handle)](const Value& payload) {
        // A skipped item lets the rest go on, but an unreadable one ends the loop, and the items
        // before it stay handled.
        for (const Value& item : payload[key].Items())
            if (item.IsMap()) Hand(item, handle);
    });
}

void MessageTable::Text(std::string type, std::function<void(const std::string&)> handle) const {
    _add(std::move(type), [handle = std::move(handle)](const Value& payload) { handle(payload.ToText()); });
}

void MessageTable::Signal(std::string type, std::function<void()> handle) const {
    _add(std::move(type), [handle = std::move(handle)](const Value&) { handle(); });
}
