/*
 * Checks how values travel as MessagePack and as JSON. Most binary cases are hex strings: one
 * helper turns them into bytes and reads them, another writes a value and gives back hex, so a
 * round trip chains the two. The reader takes its view by reference and moves it forward, which
 * lets the helper demand that no byte is left over. Damaged input of either kind has to end in
 * BadValue.
 */
#include "engine/Value.h"

#include <gtest/gtest.h>

#include <cmath>

#include "PrintValue.h"
#include "engine/Cipher.h"

namespace {
// Takes two digits for each byte, so a string must have an even number of them. Anything that
// isn't a hex digit at the start of a pair makes std::stoi throw.
std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2) bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

// The view looks into a local string that dies on return, so the value handed back must own its
// texts and bytes.
Value Read(std::string_view hex) {
    const std::string bytes = FromHex(hex);
    std::string_view rest = bytes;
    Value value = MessagePack::Read(rest);
    EXPECT_TRUE(rest.empty()) << hex;
    return value;
}

std::string Written(const Value& value) {
    std::string bytes;
    MessagePack::Write(value, bytes);
    return Cipher::ToHex(bytes);
}

// Numbers are compared by what they are worth: the eight-byte 5 has to equal a plain int 5. Keys
// that aren't texts become texts, so the map with the keys 7 and 2.5 is found under "7" and "2.5".
TEST(Value, ReadsWhatAJavaScriptServerWrites) {
    const struct {
        std::string_view hex;
        Value value;
    } table[] = {
        {"64", 100},                   // a health of 100.0
        {"cb4058e00000000000", 99.5},  // and one of 99.5
        {"fd", -3},
        {"d1ff38", -200},
        {"ce00011170", 70000},
        {"ceb2d05e00", int64_t(3000000000)},
        {"cb4279b52ce2400000", 1766620800000.0},  // a time
        {"d30000000000000005", 5},                // a BigInt
        {"cfab54a98ceb1f0ad2", uint64_t(12345678901234567890u)},
        {"c3", true},
        {"c0", nullptr},
        {"d40000", nullptr},        // undefined
        {"d6ff694c7e80", nullptr},  // a Date: nobody here reads one
        {"a75175e1bbb36e68", "Quỳnh"},
        {"d92878787878787878787878787878787878787878787878787878787878787878787878787878787878", std::string(40, 'x')},
        {"c4030102ff", Value::Bytes("\x01\x02\xff")},
        {"9301a374776f90", Value::List({1, "two", Value::List()})},
        {"de0002a17801a46e616d65a4416e6e61", Value::Map({{"x", 1}, {"name", "Anna"}})},
        {"8207a5736576656ecb4004000000000000a178", Value::Map({{"7", "seven"}, {"2.5", "x"}})},
    };
    for (auto& [hex, value] : table) EXPECT_EQ(Read(hex), value) << hex;
}

// The C++ type picks the width: an int64_t of 5 takes all nine bytes, though the int 1 in the map
// below fits in one. The other numbers lie on both sides of the places where the format changes
// its width.
TEST(Value, WritesEachNumberInItsOwnWidth) {
    EXPECT_EQ(Written(1.5f), "ca3fc00000");
    EXPECT_EQ(Written(1.5), "cb3ff8000000000000");
    EXPECT_EQ(Written(int64_t(5)), "d30000000000000005");
    EXPECT_EQ(Written(Value::Map({{"b", 1}, {"a", Value::Map()}})), "82a16201a16180") << "entries keep their order";
    for (const int number : {0, 127, 128, -32, -33, -128, -129, 32767, 32768, -32769, 2147483647})
        EXPECT_EQ(Read(Written(number)), Value(number));
    // A text changes its header after 31, 255 and 65535 bytes, a list after 15 and 65535 items, so
    // the last pair tests the edge for both.
    for (const size_t size : {31, 32, 255, 256, 65535, 65536}) {
        EXPECT_EQ(Read(Written(std::string(size, 'x'))), Value(std::string(size, 'x')));
        const Value list = Value::List(std::vector<Value>(size, 1));
        EXPECT_EQ(Read(Written(list)), list);
    }
}

TEST(Value, RefusesDamagedFrames) {
    // Among them are a text of five bytes with three present, a double with two of its eight, and
    // a map whose key has no value.
    for (const std::string_view hex : {
             "", "c1", "a5616263", "cb0000", "8101", "c9ffffffff00",
             "ddffffffff",                    // four thousand million items in five bytes
             "93dd00000003dd00000003010203",  // each fits, all of them together don't
         })
        EXPECT_THROW(Read(hex), BadValue) << hex;
    // 63 lists around an empty one make 64 levels, the most that is read; one more is refused, so
    // a frame can't drive the reader ever deeper.
    std::string nested;
    for (int depth = 0; depth < 63; ++depth) nested += "91";
    EXPECT_NO_THROW(Read(nested + "90"));
    EXPECT_THROW(Read(nested + "9190"), BadValue);
}

TEST(Value, FindsEntriesAndGoesOnWithoutThem) {
    const Value message = Value::Map({{"stats", Value::Map({{"attack", 12}, {"a key of more than 14 bytes", 2.5f}})},
                                      {"name", "first"},
                                      {"name", "second"}});
    EXPECT_EQ(message["stats"]["attack"].Number(), 12);
    EXPECT_EQ(message["stats"]["a key of more than 14 bytes"].Number(), 2.5);
    EXPECT_EQ(message["name"].Text(), "second");
    // A missing entry reads as nil, and nil can be asked further by key or by index. Find is the
    // way to tell an entry that is absent from one that holds nil.
    EXPECT_TRUE(message["missing"]["attack"][3].IsNil());
    EXPECT_EQ(message.Find("missing"), nullptr);

    Value copy = message;
    // Of two entries with one name, lookup takes the later. Set has to reach that same one, or the
    // old text would still be found.
    copy.Set("name", "third");
    copy.Set("new", 1);
    EXPECT_EQ(copy["name"].Text(), "third");
    EXPECT_EQ(copy["new"], Value(1));
    EXPECT_EQ(message["name"].Text(), "second");
}

TEST(Value, SpeaksJson) {
    const std::string text = R"({"name":"Quỳnh \"Q\"","speed":0.1,"time":1766620800000,"list":[1,true,null,{}]})";
    EXPECT_EQ(Json::Write(Json::Read(text)), text);
    // A float is written with the digits a float needs, 0.1 and not 0.10000000149. NaN has no form
    // in JSON and becomes null, and a byte that isn't UTF-8 becomes the replacement sign.
    EXPECT_EQ(Json::Write(Value::List({0.1f, std::nan(""), Value("\xff")})), "[0.1,null,\"\xef\xbf\xbd\"]");
    const std::string deep(1000, '[');
    for (const std::string_view bad :
         {std::string_view(""), std::string_view("<html>"), std::string_view("{\"token\":\"secret"),
          std::string_view("1 2"), std::string_view(deep)}) {
        // Caught by hand because the message itself matters: it must not quote the input, which
        // may hold a token that would end up in a log.
        try {
            Json::Read(bad);
            ADD_FAILURE() << bad;
        } catch (const BadValue& error) {
            EXPECT_EQ(std::string(error.what()).find("secret"), std::string::npos);
        }
    }
}
}  // namespace
