/*
 * Reads JSON text into Value trees and writes them back. For reading, the parser calls Builder: an
 * opening bracket pushes a Level, Put stores a finished value in the innermost Level or, with none
 * open, in result, and a closing bracket pops the Level and puts it as one value into the one
 * around it. Writing walks the tree recursively and appends to a single string. Read throws
 * BadValue on text that is no JSON or is nested too deep.
 */
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/Value.h"

namespace {
// Builds values while the text is read, without a second picture of the whole document in between.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    Value result;

    bool null() override { return Put(nullptr); }
    bool boolean(bool truth) override { return Put(truth); }
    bool number_integer(int64_t number) override { return Put(Value::Smallest(number)); }
    bool number_unsigned(uint64_t number) override {
        // A number with the top bit set, from 2^63 on, does not fit int64_t and stays unsigned;
        // smaller ones go the same way as signed numbers.
        return Put(number >> 63 ? Value(number) : Value::Smallest(int64_t(number)));
    }
    bool number_float(double number, const std::string&) override { return Put(number); }
    bool string(std::string& text) override { return Put(text); }
    bool binary(nlohmann::json::binary_t&) override { return false; }  // JSON has none

    bool start_object(size_t) override { return Open(); }
    bool key(std::string& text) override {
        _open.back().key = text;
        return true;
    }
    bool end_object() override {
        Value map = Value::MapOf(std::move(_open.back().entries));
        _open.pop_back();
        return Put(std::move(map));
    }
    bool start_array(size_t) override { return Open(); }
    bool end_array() override {
        std::vector<Value> items;
        // Put stores list items with an empty key too, so only the values are taken over.
        for (auto& entry : _open.back().entries) items.push_back(std::move(entry.value));
        _open.pop_back();
        return Put(Value::List(std::move(items)));
    }

    // The library's own message quotes the text, which may hold a token.
    bool parse_error(size_t place, const std::string&, const nlohmann::json::exception&) override {
        throw BadValue("no JSON from byte " + std::to_string(place) + " on");
    }

private:
    struct Level {
        Value key;
        std::vector<Value::Entry> entries;  // of a list, without keys
    };

    bool Open() {
        if (_open.size() >= Value::DeepestNesting) throw BadValue("JSON is nested too deep");
        _open.emplace_back();
        return true;
    }
    bool Put(Value value) {
        if (_open.empty()) {
            result = std::move(value);
        } else {
            _open.back().entries.push_back({std::move(_open.back().key), std::move(value)});
        }
        return true;
    }

    std::vector<Level> _open;
};

void WriteText(std::string_view text, std::string& out) {
    // Broken UTF-8 becomes the replacement character; by default dump would throw.
    out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// The fewest digits that read back as the same number; JSON has no word for what is not finite.
template <class Float>
void WriteFloat(Float number, std::string& out) {
    if (!std::isfinite(number)) return void(out += "null");
    // The shortest form of a double takes at most 24 characters, so to_chars cannot run out of
    // room.
    char digits[32];
    out.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
}

void WriteValue(const Value& value, std::string& out) {
    const char* separator = "";
    switch (value.GetKind()) {
        case Value::Kind::Nil: out += "null"; break;
        case Value::Kind::Bool: out += value.Bool() ? "true" : "false"; break;
        // Narrowed first, so 0.1 kept as a float is written as 0.1 and not as 0.10000000149011612.
        case Value::Kind::Float: WriteFloat(float(value.Number()), out); break;
        case Value::Kind::Double: WriteFloat(value.Number(), out); break;
        case Value::Kind::Text:
        case Value::Kind::Bytes: WriteText(value.Text(), out); break;
        case Value::Kind::List:
            out += '[';
            for (auto& item : value.Items()) {
                // The first exchange yields the empty string and later ones the comma, so none
                // stands before the first item.
                out += std::exchange(separator, ",");
                WriteValue(item, out);
            }
            out += ']';
            break;
        case Value::Kind::Map:
            out += '{';
            for (auto& [key, entry] : value.Entries()) {
                out += std::exchange(separator, ",");
                WriteText(key.Text(), out);
                out += ':';
                WriteValue(entry, out);
            }
            out += '}';
            break;
        default: out += value.ToText();
    }
}
}  // namespace

Value Json::Read(std::string_view text) {
    Builder builder;
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.result);
}

std::string Json::Write(const Value& value) {
    std::string out;
    WriteValue(value, out);
    return out;
}
