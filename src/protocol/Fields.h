#pragma once
// Reads the fields of a message into the members of a record. The member's type picks the rule, its initialiser is
// the value for an absent key, exceptions are ordinary code in the same function:
//
//     void Read(const Fields& in) {
//         id = in.Required("id");
//         in("newHealth", newHealth)("attackerUsername", attackerUsername);
//         isCrit = in.OnlyTrue("isCrit");
//     }
//
//     text              any value in its text form; nil is ""
//     float, double     unreadable is 0
//     int               cut toward zero; unreadable is 0
//     int64_t, bool     halves round to even, any number but 0 is true, nil is 0 or false; unreadable drops the message
//     record            read from a map; anything else leaves it as it was made
//     list of records   the maps of a list, in order; anything else gives none
//     optional text     set by any value but nil, as is an optional float or int
//     optional record   set only by a map
//     optional list     set only by a list, for messages that leave out what has not changed
//
// A float or int out of range saturates, and NaN reads as 0; for an int64_t both are unreadable.

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Value.h"

// Drops the whole message: nothing of it is applied or raised.
struct UnreadableMessage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Skips the record being read: alone it raises nothing, in a list the others go on.
struct SkippedRecord {};

class Fields {
public:
    // What is no map reads like an empty one.
    explicit Fields(const Value& payload) : _entries(payload.Entries()) {}

    // From here on a key that is missing may stand there in other letter case.
    const Fields& InAnyCase() const {
        _inAnyCase = true;
        return *this;
    }

    const Fields& operator()(std::string_view key, std::string& member) const;
    const Fields& operator()(std::string_view key, float& member) const;
    const Fields& operator()(std::string_view key, double& member) const;
    const Fields& operator()(std::string_view key, int& member) const;
    const Fields& operator()(std::string_view key, int64_t& member) const;
    const Fields& operator()(std::string_view key, bool& member) const;
    const Fields& operator()(std::string_view key, std::optional<std::string>& member) const;
    template <class Record>
    requires requires(Record& record, const Fields& in) { record.Read(in); }
    const Fields& operator()(std::string_view key, Record& member) const {
        if (const Value* value = FindMap(key)) member.Read(Fields(*value));
        return *this;
    }
    template <class Record>
    const Fields& operator()(std::string_view key, std::vector<Record>& member) const {
        if (const Value* value = Find(key)) member = Records<Record>(*value);
        return *this;
    }
    template <class Number>
    requires std::is_arithmetic_v<Number>
    const Fields& operator()(std::string_view key, std::optional<Number>& member) const {
        if (const Value* value = Find(key); value && !value->IsNil()) (*this)(key, member.emplace());
        return *this;
    }
    template <class Record>
    const Fields& operator()(std::string_view key, std::optional<Record>& member) const {
        if (const Value* value = FindMap(key)) member.emplace().Read(Fields(*value));
        return *this;
    }
    template <class Record>
    const Fields& operator()(std::string_view key, std::optional<std::vector<Record>>& member) const {
        if (const Value* value = Find(key); value && value->IsList()) member = Records<Record>(*value);
        return *this;
    }

    // The fields of a map under this key, for members of this record: in.Inside("evo")("k", evoKey).
    Fields Inside(std::string_view key) const;

    // All of it as one record.
    template <class Record>
    Record As() const {
        Record record;
        record.Read(*this);
        return record;
    }

    // For events without a record: the value by the same rules, or this one when the key is absent.
    template <class T>
    T Or(std::string_view key, T absent) const {
        (*this)(key, absent);
        return absent;
    }
    std::string Or(std::string_view key, const char* absent) const { return Or(key, std::string(absent)); }

    // An id that the record is nothing without.
    std::string Required(std::string_view key) const;
    // Coordinates: a record that stands nowhere, or where no map reaches, is skipped.
    const Fields& Place(std::string_view keyX, float& x, std::string_view keyY, float& y) const;

    int Rounded(std::string_view key) const;    // to the nearest, halves to even
    bool OnlyTrue(std::string_view key) const;  // anything but true itself is false
    // A flag sent as a truth or as a whole number, under the first of these keys that is filled.
    bool Flag(std::initializer_list<std::string_view> keys) const;
    // A balance or price: the first of these keys that can be read, −1 when the server sent none. Apply it only from 0
    // on.
    int64_t Amount(std::initializer_list<std::string_view> keys) const;

    std::vector<std::string> Texts(std::string_view key) const;            // nil is left out
    std::vector<std::string> TextsByPosition(std::string_view key) const;  // nil is "", so that places match

    // Some fields go by two names: the first that was sent, even as nil, or the first that is not nil; else the last.
    std::string_view Sent(std::initializer_list<std::string_view> keys) const;
    std::string_view Filled(std::initializer_list<std::string_view> keys) const;

    const Value* Find(std::string_view key) const;     // null when absent
    const Value* FindMap(std::string_view key) const;  // null when it is no map

    template <class Record>
    static std::vector<Record> Records(const Value& list) {
        std::vector<Record> records;
        const auto items = ItemsToRead(list);
        records.reserve(items.size());
        for (const Value& item : items) {
            if (!item.IsMap()) continue;
            try {
                records.emplace_back().Read(Fields(item));
            } catch (const SkippedRecord&) {
                records.pop_back();
            }
        }
        return records;
    }

private:
    static std::span<const Value> ItemsToRead(const Value& list);

    template <class Fits>
    std::string_view FirstOf(std::initializer_list<std::string_view> keys, Fits fits) const;

    std::span<const Value::Entry> _entries;
    mutable size_t _next = 0;  // keys mostly arrive in the order in which they are read
    mutable bool _inAnyCase = false;
};

// The rules for single values, for lists that are rows of numbers.
float ToFloat(const Value& value);
float ToCoordinate(const Value& value);  // skips the record when no map reaches there
int ToInt(const Value& value);
int64_t ToLong(const Value& value);  // halves to even, saturated; unreadable drops the message
int64_t ToLongOr0(const Value& value);
