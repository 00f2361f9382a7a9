#pragma once
// Decoded values: what servers send and are sent, as MessagePack or as JSON.
//
//     room.Send("move", Value::Map({{"positionX", position.x}, {"clientTime", Clock::WallMs()}}));
//     for (auto& [name, player] : message["players"].Entries()) …
//
// Whatever is absent reads as nil, an empty text or no entries, so that reading goes on. The rules by which
// messages turn values into members are those of protocol/Fields.h.

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Sixteen bytes. Texts up to 14 bytes, nearly all keys among them, lie inside; longer ones, lists and maps have a
// block of their own. Moving is free, copying copies everything.
class Value {
public:
    // Int is a whole number of 32 bits, Long one of 64, Unsigned one beyond the largest Long. Readers give the
    // smallest that fits; writers keep what was built: a Long goes out with 64 bits, a Float with 32.
    enum class Kind : uint8_t { Nil, Bool, Int, Long, Unsigned, Float, Double, Text, Bytes, List, Map };
    struct Entry;                              // { Value key; Value value; }, the key always a text
    static constexpr int DeepestNesting = 64;  // of lists and maps; readers refuse what goes deeper

    Value() : _short{} {}
    Value(std::nullptr_t) : Value() {}
    template <std::same_as<bool> B>
    Value(B truth) : Value(Kind::Bool) {
        _wide.whole = truth;
    }
    template <std::integral Whole>
    requires(!std::same_as<Whole, bool>)
    Value(Whole number) : Value(sizeof(Whole) < 4 || std::same_as<Whole, int32_t> ? Kind::Int : Kind::Long) {
        _wide.whole = int64_t(number);
        if (std::is_unsigned_v<Whole> && _wide.whole < 0) _wide.kind = Kind::Unsigned;
    }
    Value(float number) : Value(Kind::Float) { _wide.number = number; }
    Value(double number) : Value(Kind::Double) { _wide.number = number; }
    Value(std::string_view text) : Value(Kind::Text, text) {}
    Value(const std::string& text) : Value(Kind::Text, text) {}
    Value(const char* text) : Value() {  // none is nil
        if (text) *this = Value(std::string_view(text));
    }

    // An Int if it fits, else a Long.
    static Value Smallest(int64_t number) { return int32_t(number) == number ? Value(int32_t(number)) : Value(number); }
    static Value Bytes(std::string_view bytes) { return Value(Kind::Bytes, bytes); }
    static Value List(std::vector<Value> items = {});
    template <class Range>
    static Value ListOf(const Range& range) {
        return List(std::vector<Value>(std::begin(range), std::end(range)));
    }
    // Entries keep their order, on the wire too.
    static Value Map() { return Value(Kind::Map); }
    static Value Map(std::initializer_list<Entry> entries);
    static Value MapOf(std::vector<Entry> entries);

    Value(Value&& other) noexcept : _short(other._short) { other._short = {}; }
    Value& operator=(Value&& other) noexcept {
        std::swap(_short, other._short);
        return *this;
    }
    Value(const Value& other);
    Value& operator=(const Value& other) { return *this = Value(other); }
    ~Value() {
        if (OwnsBlock()) FreeBlock();
    }

    Kind GetKind() const { return _short.kind; }
    bool IsNil() const { return GetKind() == Kind::Nil; }
    bool IsText() const { return GetKind() == Kind::Text; }
    bool IsList() const { return GetKind() == Kind::List; }
    bool IsMap() const { return GetKind() == Kind::Map; }
    bool IsWhole() const { return GetKind() >= Kind::Int && GetKind() <= Kind::Unsigned; }
    bool IsNumber() const { return GetKind() >= Kind::Int && GetKind() <= Kind::Double; }

    // Each reads its own kind and gives false, 0 or nothing for any other.
    bool Bool() const { return GetKind() == Kind::Bool && _wide.whole; }
    int64_t Whole() const;  // Int and Long; of an Unsigned the largest Long
    uint64_t Unsigned() const { return IsWhole() ? uint64_t(_wide.whole) : 0; }
    double Number() const;          // any number
    std::string_view Text() const;  // the bytes of a text or of Bytes
    std::span<const Value> Items() const;
    std::span<const Entry> Entries() const;

    // The value as a text: "True", "-12", "12.5", nothing for nil; a list or a map only names its kind.
    std::string ToText() const;

    // The value under a key, null when there is none or this is no map. Of equal keys the last one counts.
    const Value* Find(std::string_view key) const;
    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t place) const;
    size_t Size() const { return Items().size() + Entries().size(); }

    // For payloads with parts that may be missing. `Set` on nil makes it a map, `Add` on nil a list.
    void Set(std::string_view key, Value value);
    void Add(Value item);

    // Equal when they are written alike: 1, 1.0f and int64_t(1) are three different values.
    bool operator==(const Value& other) const;

private:
    static constexpr size_t ShortText = 14;
    static constexpr uint8_t InBlock = 255;

    // Two views of the same sixteen bytes. Unused ones are 0, so that short texts compare as a whole.
    struct Short {
        Kind kind;
        uint8_t length;  // of a short text, or InBlock
        char characters[ShortText];
    };
    struct Wide {
        Kind kind;
        uint8_t length;
        uint32_t size;  // of a long text
        union {
            int64_t whole;
            double number;
            char* characters;
            std::vector<Value>* items;
            std::vector<Entry>* entries;
        };
    };

    explicit Value(Kind kind) : Value() { _short.kind = kind; }
    Value(Kind kind, std::string_view characters);
    bool OwnsBlock() const { return _short.length == InBlock; }
    void FreeBlock();

    union {
        Short _short;
        Wide _wide;
    };
};

struct Value::Entry {
    Value key;
    Value value;
};

// What the readers below throw at bytes that are no such value.
struct BadValue : std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace MessagePack {
// Reads one value and moves `bytes` on to what follows it. Number keys become their texts; extensions, among them
// JavaScript's undefined, read as nil.
Value Read(std::string_view& bytes);
void Write(const Value& value, std::string& bytes);
}  // namespace MessagePack

namespace Json {
Value Read(std::string_view text);
std::string Write(const Value& value);
}  // namespace Json
