/*
 * Builds, copies, changes and reads values of sixteen bytes. Small content lies in the value
 * itself; a long text, or a list or map with something in it, lies in a block that this one value
 * owns, marked by a length of InBlock. Builders store the pointer first and the mark last, so a
 * failed allocation leaves nothing to free. Empty lists and maps have no block, which is why Text,
 * Items and Entries check both kind and mark before they follow a pointer.
 */
#include "engine/Value.h"

#include <algorithm>
#include <cstring>
#include <limits>

#include "engine/Numbers.h"

// ---- building

Value::Value(Kind kind, std::string_view characters) : Value(kind) {
    if (characters.size() <= ShortText) {
        _short.length = uint8_t(characters.size());
        // The bytes behind the text stay 0 from the constructor called first; Find relies on that
        // when it compares all sixteen.
        characters.copy(_short.characters, ShortText);
        return;
    }
    if (characters.size() > std::numeric_limits<uint32_t>::max()) throw std::length_error("a text of over 4 GB");
    _wide.characters = new char[characters.size()];
    _wide.size = uint32_t(characters.size());
    _wide.length = InBlock;
    characters.copy(_wide.characters, characters.size());
}

Value Value::List(std::vector<Value> items) {
    Value list(Kind::List);
    if (items.empty()) return list;
    list._wide.items = new std::vector<Value>(std::move(items));
    list._wide.length = InBlock;
    return list;
}

Value Value::Map(std::initializer_list<Entry> entries) { return MapOf(entries); }

Value Value::MapOf(std::vector<Entry> entries) {
    Value map(Kind::Map);
    if (entries.empty()) return map;
    map._wide.entries = new std::vector<Entry>(std::move(entries));
    map._wide.length = InBlock;
    return map;
}

Value::Value(const Value& other) : _short(other._short) {
    if (!other.OwnsBlock()) return;
    // The raw copy above holds the other's pointer. It has to go before the assignments below,
    // which swap: the temporary would otherwise take it along and free a block that still belongs
    // to `other`.
    _short = {};
    switch (other.GetKind()) {
        case Kind::List: *this = List(*other._wide.items); break;
        case Kind::Map: *this = MapOf(*other._wide.entries); break;
        default: *this = Value(other.GetKind(), other.Text());
    }
}

// Leaves pointer and mark as they are, so it suits the destructor alone: a second call would free
// the block twice.
void Value::FreeBlock() {
    switch (GetKind()) {
        case Kind::List: delete _wide.items; break;
        case Kind::Map: delete _wide.entries; break;
        default: delete[] _wide.characters;
    }
}

void Value::Set(std::string_view key, Value value) {
    if (IsNil()) *this = Map();
    if (!IsMap()) throw std::logic_error("only a map has keys");
    if (const Value* present = Find(key)) {
        // The entry keeps its position; of equal keys it is the last, the one that Find gives. The
        // cast is allowed because this method isn't const.
        const_cast<Value&>(*present) = std::move(value);
    } else if (OwnsBlock()) {
        _wide.entries->push_back({key, std::move(value)});
    } else {
        *this = Map({{key, std::move(value)}});
    }
}

void Value::Add(Value item) {
    if (IsNil()) *this = List();
    if (!IsList()) throw std::logic_error("only a list has items");
    if (OwnsBlock()) {
        _wide.items->push_back(std::move(item));
    } else {
        *this = List({std::move(item)});
    }
}

// ---- reading

int64_t Value::Whole() const {
    // The bits of an Unsigned would read as a negative number here: 2^63 is stored as the lowest
    // int64_t.
    if (GetKind() == Kind::Unsigned) return std::numeric_limits<int64_t>::max();
    return IsWhole() ? _wide.whole : 0;
}

double Value::Number() const {
    switch (GetKind()) {
        case Kind::Int:
        case Kind::Long: return double(_wide.whole);
        case Kind::Unsigned: return double(uint64_t(_wide.whole));
        case Kind::Float:
        case Kind::Double: return _wide.number;
        default: return 0;
    }
}

std::string_view Value::Text() const {
    if (!IsText() && GetKind() != Kind::Bytes) return {};
    if (OwnsBlock()) return {_wide.characters, _wide.size};
    return {_short.characters, _short.length};
}

std::span<const Value> Value::Items() const {
    if (!IsList() || !OwnsBlock()) return {};
    return *_wide.items;
}

std::span<const Value::Entry> Value::Entries() const {
    if (!IsMap() || !OwnsBlock()) return {};
    return *_wide.entries;
}

std::string Value::ToText() const {
    switch (GetKind()) {
        case Kind::Nil: return "";
        case Kind::Bool: return Bool() ? "True" : "False";
        case Kind::Int:
        case Kind::Long: return std::to_string(_wide.whole);
        case Kind::Unsigned: return std::to_string(uint64_t(_wide.whole));
        // Held as a double but written as a float, or 0.1f would show the digits of
        // 0.10000000149011612.
        case Kind::Float: return Shortest(float(_wide.number));
        case Kind::Double: return Shortest(_wide.number);
        case Kind::Text: return std::string(Text());
        case Kind::Bytes: return "Bytes";
        case Kind::List: return "List";
        case Kind::Map: return "Map";
    }
    return "";
}

const Value* Value::Find(std::string_view key) const {
    const auto entries = Entries();
    if (entries.empty()) return nullptr;
    // Long keys lie in blocks, where equal texts have different pointers, so the characters
    // themselves are compared.
    if (key.size() > ShortText) {
        for (size_t i = entries.size(); i-- > 0;)
            if (entries[i].key.Text() == key) return &entries[i].value;
        return nullptr;
    }
    // Kind, length and characters are compared at once. A long key in the map has length 255 and
    // can't match a short one.
    const Value wanted = key;
    for (size_t i = entries.size(); i-- > 0;)
        if (std::memcmp(&entries[i].key._short, &wanted._short, sizeof(Short)) == 0) return &entries[i].value;
    return nullptr;
}

const Value& Value::operator[](std::string_view key) const {
    // Misses share one nil, so that a chain such as message["a"]["b"] reads on when "a" is absent.
    static const Value nil;
    const Value* found = Find(key);
    return found ? *found : nil;
}

const Value& Value::operator[](size_t place) const {
    static const Value nil;
    const auto items = Items();
    return place < items.size() ? items[place] : nil;
}

bool Value::operator==(const Value& other) const {
    if (GetKind() != other.GetKind()) return false;
    switch (GetKind()) {
        case Kind::Float:
        // Compared as numbers: NaN differs from itself, and 0.0 equals -0.0.
        case Kind::Double: return _wide.number == other._wide.number;
        case Kind::Text:
        case Kind::Bytes: return Text() == other.Text();
        case Kind::List: return std::ranges::equal(Items(), other.Items());
        // Order counts: the same entries in another order make a different map.
        case Kind::Map:
            return std::ranges::equal(Entries(), other.Entries(), [](const Entry& a, const Entry& b) {
                return a.key == b.key && a.value == b.value;
            });
        default: return _wide.whole == other._wide.whole;
    }
}
