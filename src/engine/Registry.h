#pragma once
// The rows of a file in assets/data/, which the practice server reads as well. A record says what it takes, like one
// that reads a message; but these files come with the program, so nothing may be missing or of another kind:
//
//     struct FarmTileConfig {
//         static constexpr const char* File = "tiles";
//         std::string tileKey;
//         std::map<std::string, std::vector<std::string>> seasonLooks;
//         void Read(const Row& in) { in("key", tileKey).Optional("seasonLooks", seasonLooks); }
//     };
//     for (const FarmTileConfig& config : Registry<FarmTileConfig>::Rows()) …
//
// What does not fit throws a BadRegistry that names the place: assets/data/tiles.json, row 2 (farmtile_wood): "shadow"
// must be a number. Whoever owns a registry reads it once at the program's start.

#include <array>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/PerLogin.h"
#include "engine/Value.h"

// A box of contact round a figure's or thing's foot; in a file its width, height, x and y.
struct Hitbox {
    Vec2 size{1, 1}, offset;
};

struct BadRegistry : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Row {
public:
    Row(const Value& row, std::string place) : _row(row), _place(std::move(place)) {}

    template <class Member>
    const Row& operator()(std::string_view key, Member& member) const {
        const Value* value = _row.Find(key);
        if (!value) Refuse(key, "is missing");
        Take(*value, key, member);
        return *this;
    }
    // Absent, the member keeps its initialiser.
    template <class Member>
    const Row& Optional(std::string_view key, Member& member) const {
        if (const Value* value = _row.Find(key)) Take(*value, key, member);
        return *this;
    }

    // One of these names; the member gets its place among them.
    template <class Choice, size_t Count>
    const Row& OneOf(std::string_view key, const char* const (&names)[Count], Choice& member) const {
        std::string name;
        (*this)(key, name);
        size_t choice = 0;
        while (choice < Count && names[choice] != name) ++choice;
        if (choice == Count) Refuse(key, "can't be \"" + name + "\"");
        member = Choice(choice);
        return *this;
    }

    // The field names a picture that is not there.
    void NeedsSprite(std::string_view key, const std::string& sprite) const;
    // Ends the reading: `"shadow" must be a number`.
    [[noreturn]] void Refuse(std::string_view key, std::string_view why) const;

private:
    void Take(const Value& value, std::string_view key, std::string& member) const;
    void Take(const Value& value, std::string_view key, float& member) const;
    void Take(const Value& value, std::string_view key, int& member) const;
    void Take(const Value& value, std::string_view key, bool& member) const;
    void Take(const Value& value, std::string_view key, Vec2& member) const;
    void Take(const Value& value, std::string_view key, Hitbox& member) const;
    template <class Item>
    void Take(const Value& value, std::string_view key, std::vector<Item>& member) const {
        if (!value.IsList()) Refuse(key, "must be a list");
        member.clear();
        for (const Value& item : value.Items()) Take(item, key, member.emplace_back());
    }
    template <class Number, size_t Count>
    void Take(const Value& value, std::string_view key, std::array<Number, Count>& member) const {
        if (!value.IsList() || value.Size() != Count)
            Refuse(key, "must be a list of " + std::to_string(Count) + " numbers");
        for (size_t i = 0; i < Count; ++i) Take(value[i], key, member[i]);
    }
    template <class Item>
    void Take(const Value& value, std::string_view key, std::map<std::string, Item>& member) const {
        if (!value.IsMap()) Refuse(key, "must have entries by name");
        member.clear();
        for (const auto& [name, item] : value.Entries()) Take(item, key, member[std::string(name.Text())]);
    }
    template <class Record>
    requires requires(Record& record, const Row& row) { record.Read(row); }
    void Take(const Value& value, std::string_view key, Record& member) const {
        if (!value.IsMap()) Refuse(key, "must be a record");
        member.Read(Row(value, _place + ", " + std::string(key)));
    }
    template <class Record>
    void Take(const Value& value, std::string_view key, std::optional<Record>& member) const {
        Take(value, key, member.emplace());
    }

    const Value& _row;
    std::string _place;
};

// The file's rows, each with its name for messages.
std::vector<std::pair<Value, std::string>> ReadRows(const std::string& file);

template <class Record>
class Registry {
public:
    static const std::vector<Record>& Rows() { return _table->rows; }

    // The first row that has this, such as Find(&FarmTileConfig::tileKey, "farmtile"); null when there is none.
    template <class Member>
    static const Record* Find(Member Record::* key, const auto& wanted) {
        for (const Record& row : Rows())
            if (row.*key == wanted) return &row;
        return nullptr;
    }

private:
    struct Table {
        std::vector<Record> rows;
        Table() {
            for (const auto& [row, place] : ReadRows(Record::File)) rows.emplace_back().Read(Row(row, place));
        }
    };
    static inline PerRun<Table> _table;
};
