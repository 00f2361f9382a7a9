/*
 * Looks up keys in a message's map and turns the loosely typed values into the types of a record's
 * members. Find serves every lookup and resumes behind its last hit. A value that no rule can use
 * becomes 0, skips its record through SkippedRecord or drops the message through
 * UnreadableMessage. The lookup position moves even in const calls, so one Fields must not be
 * shared between threads. It only views the entries, and the payload has to outlive it.
 */
#include "protocol/Fields.h"

#include <algorithm>
#include <limits>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"

namespace {

// A number however it was sent. "," groups digits.
double NumberOf(const Value& value) {
    // Grouped text such as "1,250" gives 1250, and so "12,5" gives 125. Nil, lists, maps and text
    // that does not parse give 0.
    if (value.IsNumber()) return value.Number();
    if (value.GetKind() == Value::Kind::Bool) return value.Bool();
    if (!value.IsText()) return 0;
    std::string text(value.Text());
    std::erase(text, ',');
    double number = 0;
    return ParseNumber(text, number) ? number : 0;
}

float Narrowed(double number) {
    constexpr double largest = std::numeric_limits<float>::max();
    return float(std::clamp(FiniteOr0(number), -largest, largest));
}

// The server computes with 64 bits what it means as a whole number: 56.99999999999999 is 57. From here on a float
// is too coarse to help.
constexpr double ExactInFloat = 16777216;

int Cut(double number) {
    // Going through float first lifts a tiny shortfall, while 56.9 still gives 56 and -2.7 gives
    // -2. NaN fails this comparison and goes to Saturated, since casting it to int is undefined.
    if (std::abs(number) < ExactInFloat) return int(float(number));
    return Saturated<int>(number);
}

bool ToBool(const Value& value) {
    if (value.IsNil()) return false;
    if (value.GetKind() == Value::Kind::Bool) return value.Bool();
    if (value.IsNumber()) return value.Number() != 0;
    // Text has to spell the word, in any letter case; "1" as text throws, whereas the number 1 is
    // true.
    if (Utf8::EqualsIgnoringCase(Utf8::Trimmed(value.Text()), "true")) return true;
    if (Utf8::EqualsIgnoringCase(Utf8::Trimmed(value.Text()), "false")) return false;
    throw UnreadableMessage("is neither true nor false");
}

// Names the key in what a value's rule has to say.
template <class Rule>
auto Named(std::string_view key, const Value& value, Rule rule) {
    try {
        return rule(value);
    } catch (const UnreadableMessage& error) {
        throw UnreadableMessage("\"" + std::string(key) + "\" " + error.what());
    }
}

}  // namespace

float ToFloat(const Value& value) { return Narrowed(NumberOf(value)); }

float ToCoordinate(const Value& value) {
    constexpr double Furthest = 1e6;
    const double number = NumberOf(value);
    const bool isOnAMap = std::abs(number) <= Furthest;  // not a number is nowhere
    if (!isOnAMap) throw SkippedRecord();
    return float(number);
}

int ToInt(const Value& value) { return value.IsWhole() ? Saturated<int>(value.Number()) : Cut(NumberOf(value)); }

int64_t ToLong(const Value& value) {
    // Whole values return before any detour through double, which cannot hold every integer above
    // 2^53. The self-comparison below is false for NaN alone and sends it on to the throw.
    if (value.IsWhole()) return value.Whole();
    if (value.IsNil()) return 0;
    if (value.GetKind() == Value::Kind::Bool) return value.Bool();
    if (value.IsNumber() && value.Number() == value.Number()) return Rounded<int64_t>(value.Number());
    int64_t whole = 0;
    if (value.IsText() && ParseWhole(value.Text(), whole)) return whole;
    throw UnreadableMessage("is no whole number");
}

int64_t ToLongOr0(const Value& value) {
    try {
        return ToLong(value);
    } catch (const UnreadableMessage&) {
        return 0;
    }
}

const Value* Fields::Find(std::string_view key) const {
    // At most one round over the entries, starting behind the last hit and wrapping at the end.
    // With entries a, b, c, reading b after a compares once; reading a again after that compares
    // c, then a. A key sent twice yields the next one from there, not necessarily the first.
    for (size_t seen = 0; seen < _entries.size(); ++seen) {
        if (_next == _entries.size()) _next = 0;
        const Value::Entry& entry = _entries[_next++];
        if (entry.key.Text() == key) return &entry.value;
    }
    if (_inAnyCase)
        for (_next = 0; _next < _entries.size();)
            if (const Value::Entry& entry = _entries[_next++]; Utf8::EqualsIgnoringCase(entry.key.Text(), key))
                return &entry.value;
    return nullptr;
}

std::span<const Value> Fields::ItemsToRead(const Value& list) {
    constexpr size_t MostRecords = 2000;  // more than anybody could look at
    const auto items = list.Items();
    if (items.size() <= MostRecords) return items;
    Log::Warning("A list has " + std::to_string(items.size()) + " records; the first " + std::to_string(MostRecords) +
                 " are read");
    return items.first(MostRecords);
}

const Value* Fields::FindMap(std::string_view key) const {
    const Value* value = Find(key);
    return value && value->IsMap() ? value : nullptr;
}

Fields Fields::Inside(std::string_view key) const {
    // The new Fields starts without InAnyCase, even if this one has it.
    if (const Value* value = Find(key)) return Fields(*value);
    return Fields(Value());
}

const Fields& Fields::operator()(std::string_view key, std::string& member) const {
    if (const Value* value = Find(key)) {
        if (value->IsText())
            member = value->Text();
        else
            member = value->ToText();
    }
    return *this;
}

const Fields& Fields::operator()(std::string_view key, std::optional<std::string>& member) const {
    if (const Value* value = Find(key); value && !value->IsNil()) member = value->ToText();
    return *this;
}

const Fields& Fields::operator()(std::string_view key, float& member) const {
    if (const Value* value = Find(key)) member = ToFloat(*value);
    return *this;
}

const Fields& Fields::operator()(std::string_view key, double& member) const {
    if (const Value* value = Find(key)) member = FiniteOr0(NumberOf(*value));
    return *this;
}

const Fields& Fields::operator()(std::string_view key, int& member) const {
    if (const Value* value = Find(key)) member = ToInt(*value);
    return *this;
}

const Fields& Fields::operator()(std::string_view key, int64_t& member) const {
    if (const Value* value = Find(key)) member = Named(key, *value, ToLong);
    return *this;
}

const Fields& Fields::operator()(std::string_view key, bool& member) const {
    if (const Value* value = Find(key)) member = Named(key, *value, ToBool);
    return *this;
}

std::string Fields::Required(std::string_view key) const {
    // Absent, nil and empty text end up alike here and skip the record.
    std::string id = Or(key, "");
    if (id.empty()) throw SkippedRecord();
    return id;
}

const Fields& Fields::Place(std::string_view keyX, float& x, std::string_view keyY, float& y) const {
    // An absent key keeps the member's value and skips nothing. If y throws, x is already written,
    // so the record must be discarded, as Records does.
    if (const Value* value = Find(keyX)) x = ToCoordinate(*value);
    if (const Value* value = Find(keyY)) y = ToCoordinate(*value);
    return *this;
}

int Fields::Rounded(std::string_view key) const {
    const Value* value = Find(key);
    return value ? ::Rounded<int>(NumberOf(*value)) : 0;
}

bool Fields::OnlyTrue(std::string_view key) const {
    const Value* value = Find(key);
    return value && value->Bool();
}

bool Fields::Flag(std::initializer_list<std::string_view> keys) const {
    const std::string_view key = Filled(keys);
    const Value* value = Find(key);
    // ToLong and not ToBool: text "1" is true here, while text "true" drops the message. With no
    // key filled, the last one is read, and nil or absence gives false.
    return value && Named(key, *value, ToLong) != 0;
}

int64_t Fields::Amount(std::initializer_list<std::string_view> keys) const {
    for (std::string_view key : keys) {
        const Value* value = Find(key);
        if (!value || value->IsNil()) continue;
        // Caught here, so that a bad amount does not drop the message: its text gets a second try
        // as a decimal number, and failing that the next key is asked. Nil, then "abc", then 40
        // gives 40.
        try {
            return ToLong(*value);
        } catch (const UnreadableMessage&) {
            double number = 0;
            if (ParseNumber(value->Text(), number)) return Saturated<int64_t>(number);
        }
    }
    return -1;
}

std::vector<std::string> Fields::Texts(std::string_view key) const {
    std::vector<std::string> texts;
    if (const Value* list = Find(key))
        for (const Value& item : list->Items())
            if (!item.IsNil()) texts.push_back(item.ToText());
    return texts;
}

std::vector<std::string> Fields::TextsByPosition(std::string_view key) const {
    std::vector<std::string> texts;
    if (const Value* list = Find(key))
        for (const Value& item : list->Items()) texts.push_back(item.ToText());
    return texts;
}

template <class Fits>
std::string_view Fields::FirstOf(std::initializer_list<std::string_view> keys, Fits fits) const {
    for (std::string_view key : keys) {
        const Value* value = Find(key);
        if (!value || !fits(*value)) continue;
        // Steps back onto the entry just found, so that the caller's own Find starts with it. On a
        // hit Find has advanced by at least one, so this cannot go below 0.
        --_next;  // it is read next
        return key;
    }
    // The caller then reads the last key as if it alone had been asked for; the list of keys must
    // not be empty.
    return *(keys.end() - 1);
}

std::string_view Fields::Sent(std::initializer_list<std::string_view> keys) const {
    return FirstOf(keys, [](const Value&) { return true; });
}

std::string_view Fields::Filled(std::initializer_list<std::string_view> keys) const {
    return FirstOf(keys, [](const Value& value) { return !value.IsNil(); });
}
