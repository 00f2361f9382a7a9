// What a text says, how it is broken, and what a field lets in.

#include "engine/Text.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Utf8.h"

namespace {

// Members are built in order, so the app exists before the canvas is added under the loop's root.
// Fonts and Label::Resolve outlive a single test: the destructor drops both, because a test may
// leave in Resolve a lambda that refers to its own locals.
struct Writing : testing::Test {
    App app;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Writing() { Fonts::Load(Assets::Fonts()); }
    ~Writing() override {
        Fonts::Unload();
        Label::Resolve = {};
    }
};

TEST_F(Writing, MarkupIsReadOnlyWhereItIsSwitchedOnAndLiteralsNeverAre) {
    const std::string evil = "</noparse></color><b>x</b><size=400%>";
    struct Case {
        std::string text, shown;
    };
    // A tag that is unknown, unfinished or has an unreadable value stays as typed, while closing
    // tags that close nothing vanish. The fourth case puts the literal inside a real bold tag, so
    // both rules meet in one string.
    for (const Case& c :
         {Case{"<b>a</b><color=#ff0000>b</color><size=80%>c</size>", "abc"},
          Case{"<noparse><b>a</b></noparse>", "<b>a</b>"},
          Case{"1 < 2, <unknown>, <color=red>, <size=x%>, <b", "1 < 2, <unknown>, <color=red>, <size=x%>, <b"},
          Case{"<b>" + Literal(evil) + "</b>", evil}, Case{"</b></b>a", "a"}}) {
        EXPECT_EQ(canvas.Text(c.text, {.markup = true}).ShownText(), c.shown);
        if (c.text.find('\x01') == c.text.npos) EXPECT_EQ(canvas.Text(c.text).ShownText(), c.text);
    }
    EXPECT_EQ(canvas.Text(Literal(evil), {.markup = true}).ShownText(), evil);
}

TEST_F(Writing, LinesBreakAtWordsShrinkAndEndInDots) {
    auto& text = canvas.Text(Literal("Một hai ba bốn năm sáu bảy tám chín mười"), {.at = At::TopLeft, .width = 260});
    EXPECT_EQ(text.LineCount(), 3);
    EXPECT_EQ(text.Size().y, 3 * 48);
    EXPECT_LE(text.PreferredSize().y, 48);

    // The same words are broken at exactly their natural width, then at 80 percent of it. The
    // first must not lose a word to rounding; the second has to shrink below the 48 of a full line
    // to stay on one.
    TextLayout layout;
    layout.Set("Một hai ba bốn", {.lines = 1});
    const float whole = layout.NaturalWidth();
    layout.Break({whole, 0});
    EXPECT_EQ(layout.LineCount(), 1);
    layout.Set("Một hai ba bốn", {.minSize = TextSize::Small, .lines = 1});
    layout.Break({whole * 0.8f, 0});
    EXPECT_LT(layout.Height(), 48);
    layout.Set("dòng\n\ndòng", {});
    layout.Break({});
    EXPECT_EQ(layout.LineCount(), 3);
    // With no space to break at, the word is cut between letters, or it would stay a single line
    // wider than the 100 allowed.
    layout.Set("Mộtchữrấtdàikhôngcóchỗnàođểngắt", {});
    layout.Break({100, 0});
    EXPECT_GT(layout.LineCount(), 3);
}

TEST_F(Writing, ATextOfAnyLengthIsCutInNoTime) {
    // About a million bytes each: one endless word, tags that open and never end, and nothing but
    // line ends. No time is compared, so work growing with the square of the length shows as a
    // test that hardly ends.
    for (const std::string& endless :
         {std::string(1 << 20, 'x'), std::string(1 << 20, '<'), std::string(1 << 20, '\n')}) {
        auto& text = canvas.Text(endless, {.minSize = TextSize::Small, .markup = true, .lines = 1, .width = 300});
        EXPECT_EQ(text.LineCount(), 1);
        EXPECT_LE(text.PreferredSize(300).y, 48);
    }
}

TEST_F(Writing, VietnameseLettersAreMadeWhole) {
    EXPECT_EQ(Utf8::Composed("Tie\u0302\u0301ng Vie\u0323\u0302t u\u031b\u0303 O\u031b\u0309"), "Tiếng Việt ữ Ở");
    EXPECT_EQ(Utf8::Composed("x\u0301"), "x\u0301");
    // The stray \xff and the \xc3 that lacks its second byte become one replacement sign each, and
    // the ế right behind them is still read whole.
    EXPECT_EQ(Utf8::Encoded(Utf8::Decoded("a\xff\xc3ế😀")), "a��ế😀");
    // A range-for over a string literal also visits its closing zero, which is no letter to look
    // for; hence the check of the sign.
    for (const char32_t sign : U"ắằẳẵặấầẩẫậếềểễệốồổỗộớờởỡợứừửữựỳýỷỹỵđĐẤỄỘỮ₫฿₱…")
        if (sign) EXPECT_TRUE(Fonts::Has(sign)) << Utf8::Encoded(std::u32string(1, sign));
}

TEST_F(Writing, WhatOnlyTintsOrJoinsEmojiIsNotSeen) {
    // The skin tone, the variation selector and the joiner are dropped, so the farmer falls apart
    // into a woman and a sheaf of rice.
    EXPECT_EQ(canvas.Text("👋🏽❤️👩‍🌾").ShownText(), "👋❤👩🌾");
}

TEST_F(Writing, KeysAreLookedUpAgainInAnotherLanguage) {
    std::string language = "en";
    Label::Resolve = [&](const std::string& key) { return key == "ui.sell" ? language + " sell" : key; };
    auto& key = canvas.Text("ui.sell");
    auto& literal = canvas.Text(Literal("ui.sell"));
    EXPECT_EQ(key.ShownText(), "en sell");
    language = "vi";
    Label::LanguageChanged();
    EXPECT_EQ(key.ShownText(), "vi sell");
    EXPECT_EQ(literal.ShownText(), "ui.sell");
    EXPECT_EQ(key.node.name, "sell");
}

TEST_F(Writing, FieldsLetInWhatTheyMay) {
    struct Case {
        InputOptions options;
        std::string typed, value;
    };
    const auto letters = [](char32_t sign) { return sign >= 'a' && sign <= 'z'; };
    // An emoji counts as two towards the limit: 1 + 2 + 1 fills the 4, and the c stays out.
    // Refused signs use up nothing, so "A1bcdef" still yields three letters.
    for (const Case& c :
         {Case{{.limit = 4}, "a😀bc", "a😀b"}, Case{{.digits = true}, "-12a3.4", "1234"},
          Case{{.limit = 3, .accepts = letters}, "A1bcdef", "bcd"}, Case{{}, "ba\nn\tga\u0323\u0302y", "bangậy"}}) {
        auto& input = canvas.Input(c.options);
        input.Focus();
        Input::Handle({.text = c.typed});
        EXPECT_EQ(input.Value(), c.value);
        Destroy(input.node);
    }
}

TEST_F(Writing, AFieldTellsOfEveryChangeOnceAndOfItsEnd) {
    std::string story;
    auto& input = canvas.Input({.onChange = [&](auto& text) { story += text + " "; },
                                .onSubmit = [&](auto&) { story += "submit "; },
                                .onEnd = [&](auto&) { story += "end "; }});
    EXPECT_FALSE(Input::Handle({.text = "x"}));
    input.SetSilently("ab");
    input.Focus();
    // From "ab" with the caret moved before b: Backspace leaves "b", the next finds nothing before
    // the caret, Delete leaves an empty text, the last finds nothing. Only two changes are told,
    // the second as an empty word, hence the two spaces in the story.
    for (const Key key : {Key::Left, Key::Backspace, Key::Backspace, Key::Delete, Key::Delete})
        Input::Handle({.key = key});
    Input::Handle({.text = "né"});
    Input::Handle({.key = Key::Enter});
    EXPECT_EQ(story, "b  né submit end ");
    EXPECT_EQ(Input::Focused(), nullptr);
    input.Focus();
    input.Hide();
    EXPECT_EQ(story, "b  né submit end end ");
}

TEST_F(Writing, CopiedLinesAreJoined) {
    Device device({.headless = true});
    auto& input = canvas.Input({});
    input.Focus();
    // The \r\n between the lines becomes one space and the line end at the close leaves none,
    // whereas a typed line end is dropped without a space.
    Device::SetClipboard("Xin chào\r\nViệt Nam\n");
    Input::Handle({.key = Key::Paste});
    EXPECT_EQ(input.Value(), "Xin chào Việt Nam");
}

TEST_F(Writing, TabGoesRoundThroughTheFieldsThatReact) {
    auto &first = canvas.Input({}), &hidden = canvas.Input({}), &off = canvas.Input({}), &last = canvas.Input({});
    hidden.Hide();
    off.reacts = false;
    first.Focus();
    for (const bool back : {false, true}) {
        Input::Handle({.key = Key::Tab, .shift = back});
        EXPECT_EQ(Input::Focused(), &last);
        Input::Handle({.key = Key::Tab, .shift = back});
        EXPECT_EQ(Input::Focused(), &first);
    }
}

}  // namespace
