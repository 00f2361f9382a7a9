// The rules by which a message's values become members.

#include "protocol/Fields.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "protocol/Stats.h"

namespace {

// Finite values too big for a float stop here instead of becoming infinite.
constexpr float LargestFloat = std::numeric_limits<float>::max();

// The initial values occur in no expected row, so a member that was left unwritten shows up as a
// failure.
struct AllTypes {
    std::string text = "initial";
    float number = -1;
    double exact = -1;
    int whole = -1;
    std::optional<int64_t> wide;  // nothing when it cannot be read
    std::optional<bool> flag;
};

// Reads one value under the rule of each member type. The key stands second in the map, so a
// lookup that just took the first entry would fail.
AllTypes Read(const Value& value) {
    const Value message = Value::Map({{"before", 1}, {"key", value}});
    const Fields in(message);
    AllTypes read;
    in("key", read.text)("key", read.number)("key", read.exact)("key", read.whole);
    // These two rules throw on what they cannot read. Each has its own try, so a failed number
    // does not keep the flag from being read; " TRUE " needs exactly that.
    try {
        read.wide = in.Or("key", int64_t(-1));
    } catch (const UnreadableMessage&) {
    }
    try {
        read.flag = in.Or("key", false);
    } catch (const UnreadableMessage&) {
    }
    return read;
}

TEST(Fields, TheMembersTypePicksTheRule) {
    const std::optional<int64_t> unreadable;
    const std::optional<bool> neither;
    struct Row {
        Value value;
        std::string text;
        double number;
        int whole;
        std::optional<int64_t> wide;
        std::optional<bool> flag;
    };
    // A null that was sent counts as zero, not as absent. An int cuts the fraction, while an int64
    // rounds with halves going to the even side: 12.5 gives 12 and 12, 13.5 gives 13 and 14. A
    // value a hair below 57 still becomes 57. Text may have spaces and thousands commas as a
    // number, but an int64 wants it whole, and a flag accepts words, not digits. Too large an int
    // stops at its maximum.
    const Row rows[] = {
        {nullptr, "", 0, 0, 0, false},
        {true, "True", 1, 1, 1, true},
        {-7, "-7", -7, -7, -7, true},
        {12.5, "12.5", 12.5, 12, 12, true},
        {13.5, "13.5", 13.5, 13, 14, true},
        {-2.9f, "-2.9", -2.9f, -2, -3, true},
        {0.0, "0", 0, 0, 0, false},
        {"12.5", "12.5", 12.5, 12, unreadable, neither},
        {" 1,000.5 ", " 1,000.5 ", 1000.5, 1000, unreadable, neither},
        {" 42 ", " 42 ", 42, 42, 42, neither},
        {" TRUE ", " TRUE ", 0, 0, unreadable, true},
        {"soon", "soon", 0, 0, unreadable, neither},
        {"", "", 0, 0, unreadable, neither},
        {56.99999999999999, "56.99999999999999", 56.99999999999999, 57, 57, true},
        {16777217, "16777217", 16777217, 16777217, 16777217, true},
        {20000001.9, "20000001.9", 20000001.9, 20000001, 20000002, true},
        {3e9, "3000000000", 3e9, std::numeric_limits<int>::max(), 3000000000, true},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE("\"" + row.text + "\"");
        const AllTypes read = Read(row.value);
        EXPECT_EQ(read.text, row.text);
        // The float is compared after the same narrowing, since 16777217 has no exact float; the
        // double below must match in full.
        EXPECT_EQ(read.number, float(row.number));
        EXPECT_EQ(read.exact, row.number);
        EXPECT_EQ(read.whole, row.whole);
        EXPECT_EQ(read.wide, row.wide);
        EXPECT_EQ(read.flag, row.flag);
    }
    // Finite values are held at the type's limit, but infinity and NaN become 0 in a float or an
    // int. An int64 refuses NaN, just as it refuses a map.
    EXPECT_EQ(Read(1e300).number, LargestFloat);
    EXPECT_EQ(Read(1e300).wide, std::numeric_limits<int64_t>::max());
    EXPECT_EQ(Read(std::numeric_limits<uint64_t>::max()).wide, std::numeric_limits<int64_t>::max());
    EXPECT_EQ(Read(INFINITY).number, 0);
    EXPECT_EQ(Read(NAN).whole, 0);
    EXPECT_EQ(Read(NAN).wide, unreadable);
    EXPECT_EQ(Read(Value::List({1})).whole, 0);
    EXPECT_EQ(Read(Value::Map()).wide, unreadable);
}

TEST(Fields, WhatIsAbsentKeepsItsInitialiser) {
    // A message that is a list or null is treated like a map without the key: the fallback is
    // returned, and just Required gives up the record.
    for (const Value& message : {Value::Map({{"other", 1}}), Value::List({1, 2}), Value()}) {
        const Fields in(message);
        EXPECT_EQ(in.Or("key", "initial"), "initial");
        EXPECT_EQ(in.Or("key", int64_t(5)), 5);
        EXPECT_EQ(in.Or("key", true), true);
        EXPECT_THROW(in.Required("key"), SkippedRecord);
    }
}

TEST(Fields, KeysAreFoundInAnyOrder) {
    const Value message = Value::Map({{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}});
    const Fields in(message);
    // The answer must not depend on the order of asking: forwards, backwards, the same key twice,
    // or with a miss in between. x is absent and gives the fallback 0; the others give their place
    // in the alphabet, so c is 3.
    for (const char* order : {"abcd", "dcba", "bxbda", "aacc"})
        for (const char* key = order; *key; ++key)
            EXPECT_EQ(in.Or(std::string_view(key, 1), 0), *key == 'x' ? 0 : *key - 'a' + 1);
}

TEST(Fields, ListsAndRecordsTakeOnlyWhatFits) {
    const Value message = Value::Map({
        {"stats", Value::List({Value::Map({{"key", "Armor"}, {"value", 3}}), 5, nullptr, Value::Map({{"value", 2}})})},
        {"stat", Value::Map({{"key", "Speed"}})},
        {"empty", Value::List()},
        {"text", "Armor"},
    });
    const Fields in(message);
    std::vector<Stat> stats;
    in("stats", stats);
    // The 5 and the null are no records and are dropped, while the record without a key stays with
    // an empty one. KeyedStats drops that one too.
    EXPECT_EQ(stats, (std::vector<Stat>{{"Armor", 3}, {"", 2}}));
    EXPECT_EQ(KeyedStats(in, "stats"), (std::vector<Stat>{{"Armor", 3}}));
    // Something other than a list under the key empties the vector, so the lines read before do
    // not survive.
    in("text", stats);
    EXPECT_TRUE(stats.empty());

    std::optional<Stat> stat, none;
    in("stat", stat)("text", none);
    EXPECT_EQ(stat, (Stat{"Speed", 0}));
    EXPECT_FALSE(none);
    Stat kept{"Health", 5};
    // A single record behaves differently from a list: text in its place, or no key at all, leaves
    // the old content untouched.
    in("text", kept)("nothing", kept);
    EXPECT_EQ(kept, (Stat{"Health", 5}));
    EXPECT_EQ(in.Inside("stat").Or("key", ""), "Speed");
    // Looking inside something that is no map is no error; it acts like an empty record.
    EXPECT_EQ(in.Inside("text").Or("key", "initial"), "initial");

    // A missing list is not an empty one.
    std::optional<std::vector<Stat>> sent, missing;
    // With an optional list, text counts as missing, whereas the plain vector above was emptied by
    // it. An empty list that was sent does set the optional.
    in("empty", sent)("nothing", missing)("text", missing);
    EXPECT_TRUE(sent && sent->empty());
    EXPECT_FALSE(missing);
}

TEST(Fields, NamedReadersHaveTheirOwnRules) {
    const Value message = Value::Map({
        {"half", 2.5},
        {"odd", 3.5},
        {"one", 1},
        {"nil", nullptr},
        {"yes", true},
        {"word", "word"},
        {"price", "12.5"},
        {"gold", 20000001},
        {"texts", Value::List({"a", nullptr, 3, ""})},
    });
    const Fields in(message);
    // Halves go to the even neighbour, so 2.5 falls to 2 and 3.5 rises to 4.
    EXPECT_EQ(in.Rounded("half"), 2);
    EXPECT_EQ(in.Rounded("odd"), 4);
    EXPECT_TRUE(in.OnlyTrue("yes"));
    // OnlyTrue wants a real boolean, so the number 1 is not enough, though Flag takes it after
    // passing over the null.
    EXPECT_FALSE(in.OnlyTrue("one"));
    EXPECT_TRUE(in.Flag({"nil", "one"}));
    EXPECT_THROW(in.Flag({"word"}), UnreadableMessage);

    // The first key with a readable number wins, past nulls, words and absent keys, and -1 means
    // that there was none. 20000001 must come through exactly, which a float could not do.
    EXPECT_EQ(in.Amount({"nil", "gold"}), 20000001);
    EXPECT_EQ(in.Amount({"word", "half"}), 2);
    EXPECT_EQ(in.Amount({"price"}), 12);
    EXPECT_EQ(in.Amount({"nil", "word", "absent"}), -1);

    EXPECT_EQ(in.Texts("texts"), (std::vector<std::string>{"a", "3", ""}));
    // Texts leaves out the null and so shifts what follows; here it becomes an empty text and
    // every entry keeps its index.
    EXPECT_EQ(in.TextsByPosition("texts"), (std::vector<std::string>{"a", "", "3", ""}));
    // Both return the name of a key, not its value. For Sent a null is enough, while Filled looks
    // on for a value.
    EXPECT_EQ(in.Sent({"absent", "nil", "one"}), "nil");
    EXPECT_EQ(in.Filled({"absent", "nil", "one"}), "one");
}

struct Marker {
    float x = 0, y = 0;
    // Both coordinates are checked together, and a place that cannot be used costs the list the
    // whole record.
    void Read(const Fields& in) { in.Place("x", x, "y", y); }
};

TEST(Fields, WhatStandsNowhereIsPassedOver) {
    const Value message = Value::Map({{"markers", Value::List({
                                                      Value::Map({{"x", 1}, {"y", 2}}),
                                                      Value::Map({{"x", NAN}, {"y", 2}}),
                                                      Value::Map({{"y", -INFINITY}}),
                                                      Value::Map({{"x", 1e30}}),
                                                      Value::Map(),
                                                  })}});
    std::vector<Marker> markers;
    const Fields in(message);
    in("markers", markers);
    // The first and the empty record remain, the latter at its initial 0, 0. NaN, infinity and
    // 1e30 each remove their marker, although a plain float member would have turned the first two
    // into 0.
    ASSERT_EQ(markers.size(), 2u);
    EXPECT_EQ(markers[0].y, 2);
}

}  // namespace
