#pragma once
// What a control says: a key of the localisation tables, or a text that stands as it is.

#include <functional>
#include <string>
#include <string_view>

// Shown exactly as it stands, whatever is in it: what players and servers wrote goes through here.
//     name.Set(Literal(player.username));
//     question.Set("<b>" + Literal(item.name) + "</b>");     // in a text with markup
struct Literal {
    explicit Literal(std::string_view text);
    std::string escaped;  // no sign of it can begin a tag

    friend std::string operator+(std::string_view before, const Literal& text) {
        return std::string(before) + text.escaped;
    }
    friend std::string operator+(const Literal& text, std::string_view after) {
        return text.escaped + std::string(after);
    }
};

class Label {
public:
    Label() = default;
    // A key, or a finished text: what is no key is shown as it stands.
    Label(const char* key) : _text(key) {}
    Label(std::string key) : _text(std::move(key)) {}
    Label(const Literal& text) : _text(text.escaped), _isLiteral(true) {}

    std::string Resolved() const { return _isLiteral || _text.empty() || !Resolve ? _text : Resolve(_text); }
    bool IsEmpty() const { return _text.empty(); }
    std::string LastWord() const;  // "redeem" of "ui.giftcode.redeem"; of a literal text nothing
    bool operator==(const Label&) const = default;

    // Looks up a key and gives it back if there is none. The localisation sets it and calls LanguageChanged.
    static inline std::function<std::string(const std::string& key)> Resolve;
    static void LanguageChanged();  // every text that is a key is looked up again

private:
    std::string _text;
    bool _isLiteral = false;
};
