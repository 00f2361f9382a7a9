#pragma once
// Joins message types to what happens when one arrives. Whoever receives messages, the room or a script in a test,
// only says how it takes a handler:
//
//     const MessageTable on([&room](std::string type, MessageHandler handler) { room.On(type, handler); });
//     RegisterMessages(on);

#include <functional>
#include <string>

#include "engine/Event.h"
#include "protocol/Fields.h"

using MessageHandler = std::function<void(const Value& payload)>;

class MessageTable {
public:
    explicit MessageTable(std::function<void(std::string type, MessageHandler)> add) : _add(std::move(add)) {}

    // The message is a map; anything else is ignored.
    void Map(std::string type, std::function<void(const Fields&)> handle) const;
    // The message counts even when it is no map: then nothing is in it.
    void Always(std::string type, std::function<void(const Fields&)> handle) const;
    // A batch: the maps of a list under this key, each handled before the next is read.
    void Each(std::string type, std::string key, std::function<void(const Fields&)> handle) const;
    // The message is a single text, or a signal whose payload says nothing.
    void Text(std::string type, std::function<void(const std::string&)> handle) const;
    void Signal(std::string type, std::function<void()> handle) const;
    // The payload as it came.
    void Raw(std::string type, MessageHandler handle) const { _add(std::move(type), std::move(handle)); }

    // The message is read into a record, and all there is to do is to raise it.
    template <class Record>
    void Raise(std::string type, Event<const Record&>& event) const {
        Map(std::move(type), [&event](const Fields& in) { Read(in, event); });
    }
    template <class Record>
    void AlwaysRaise(std::string type, Event<const Record&>& event) const {
        Always(std::move(type), [&event](const Fields& in) { Read(in, event); });
    }

private:
    template <class Record>
    static void Read(const Fields& in, Event<const Record&>& event) {
        if (event.HasListeners()) event(in.As<Record>());
    }

    std::function<void(std::string type, MessageHandler)> _add;
};
