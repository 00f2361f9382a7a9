/*
 * Turns the rows of a data file into typed members. ReadRows parses the file and pairs each row
 * with its place; a record's Read then asks a Row for its members, and the Take for the member's
 * type checks the value before it writes. A mismatch ends in Refuse, which puts the place in front
 * of the message.
 */
#include "engine/Registry.h"

#include <cmath>

#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/Picture.h"

void Row::Refuse(std::string_view key, std::string_view why) const {
    throw BadRegistry(_place + ": \"" + std::string(key) + "\" " + std::string(why));
}

// Tests without a device have no pictures.
void Row::NeedsSprite(std::string_view key, const std::string& sprite) const {
    if (Device::IsOpen() && !Sprites::Find(sprite)) Refuse(key, "needs a picture " + sprite + ", which is not there");
}

void Row::Take(const Value& value, std::string_view key, std::string& member) const {
    if (!value.IsText()) Refuse(key, "must be a text");
    member = value.Text();
}

void Row::Take(const Value& value, std::string_view key, float& member) const {
    if (!value.IsNumber() || !std::isfinite(value.Number())) Refuse(key, "must be a number");
    member = float(value.Number());
}

void Row::Take(const Value& value, std::string_view key, int& member) const {
    if (value.GetKind() != Value::Kind::Int) Refuse(key, "must be a whole number");
    member = int(value.Whole());
}

void Row::Take(const Value& value, std::string_view key, bool& member) const {
    if (value.GetKind() != Value::Kind::Bool) Refuse(key, "must be true or false");
    member = value.Bool();
}

void Row::Take(const Value& value, std::string_view key, Vec2& member) const {
    // Goes through the array's Take, so [3, 4] gives x 3 and y 4, while a list of another length
    // is refused and the member stays as it was.
    std::array<float, 2> point{};
    Take(value, key, point);
    member = {point[0], point[1]};
}

void Row::Take(const Value& value, std::string_view key, Hitbox& member) const {
    std::array<float, 4> box{};
    Take(value, key, box);
    member = {{box[0], box[1]}, {box[2], box[3]}};
}

// A row goes by its first text, which is its id.
static std::string NameOf(const Value& row) {
    for (const auto& [key, value] : row.Entries())
        if (value.IsText()) return " (" + std::string(value.Text()) + ")";
    // Without a text among its entries, a row is named by its number alone.
    return "";
}

std::vector<std::pair<Value, std::string>> ReadRows(const std::string& file) {
    const std::string path = "data/" + file + ".json", place = "assets/" + path;
    const auto text = Assets::Read(path);
    if (!text) throw BadRegistry(place + " is missing");
    std::vector<std::pair<Value, std::string>> rows;
    try {
        const Value list = Json::Read(*text);
        // An empty list is refused too. This BadRegistry is no BadValue, so the catch below lets
        // it through and the place is not put in twice.
        if (!list.IsList() || list.Size() == 0) throw BadRegistry(place + " must be a list of rows");
        for (const Value& row : list.Items())
            rows.emplace_back(row, place + ", row " + std::to_string(rows.size() + 1) + NameOf(row));
    } catch (const BadValue& error) {
        throw BadRegistry(place + ": " + error.what());
    }
    return rows;
}
