/*
 * Reads a flat JSON object of texts into a table in a single pass. ParseFlatJson looks for the
 * opening brace and then takes key, colon and text in turn from a Reader, which holds the position
 * in the text and undoes escapes. Something unexpected between pairs is stepped over, but a key
 * without a colon or a quoted text ends the reading, and the pairs found so far are returned.
 */
#include "ui/FlatJson.h"

#include <charconv>

#include "engine/Utf8.h"

namespace {

class Reader {
public:
    explicit Reader(std::string_view text) : _text(text) {}

    bool IsAtEnd() const { return _at >= _text.size(); }
    char Next() const { return IsAtEnd() ? '\0' : _text[_at]; }
    void Step() { ++_at; }
    // With nothing else left the search gives npos, which the minimum turns into the end of the
    // text. A position already past the end is brought back the same way.
    void Skip(std::string_view signs) { _at = std::min(_text.find_first_not_of(signs, _at), _text.size()); }

    // From its opening quote to behind its closing one, or to the end of a text that breaks off.
    std::string ReadString() {
        std::string read;
        for (Step(); !IsAtEnd() && Next() != '"'; Step()) {
            // A backslash that is the very last character has nothing to escape and is kept as it
            // is.
            if (Next() == '\\' && _at + 1 < _text.size()) {
                Step();
                ReadEscape(read);
            } else {
                read += Next();
            }
        }
        Step();
        return read;
    }

private:
    void ReadEscape(std::string& read) {
        constexpr std::string_view escapes = "\"/\\bfnrt", meanings = "\"/\\\b\f\n\r\t";
        // The two strings run in parallel: the place of a sign in the first is the place of its
        // meaning in the second.
        if (const size_t known = escapes.find(Next()); known != std::string_view::npos) {
            read += meanings[known];
        } else if (char32_t sign; Next() == 'u' && ReadUnit(_at + 1, sign)) {
            // Moves from the "u" to the last digit, not behind it, because the loop in ReadString
            // steps once more.
            _at += 4;
            constexpr std::string_view nextUnit = "\\u";
            char32_t second = 0;
            // ReadUnit has found four digits, so _at + 1 is at most the length of the text and
            // substr cannot throw.
            const bool isPair = sign >= 0xd800 && sign < 0xdc00 && _text.substr(_at + 1, 2) == nextUnit &&
                                ReadUnit(_at + 3, second) && second >= 0xdc00 && second < 0xe000;
            if (isPair) {
                // Joins a UTF-16 surrogate pair: d83d and de00 give 0x10000 + 0xf400 + 0x200 =
                // 0x1f600.
                sign = 0x10000 + ((sign - 0xd800) << 10) + (second - 0xdc00);
                _at += 6;
            }
            Utf8::Append(read, sign);
        } else {
            // An unknown or broken escape stays in the text with its backslash.
            read += '\\';
            read += Next();
        }
    }

    // Four hexadecimal digits, which may have blanks round them.
    bool ReadUnit(size_t from, char32_t& unit) const {
        if (from + 4 > _text.size()) return false;
        std::string_view digits = _text.substr(from, 4);
        while (digits.starts_with(' ')) digits.remove_prefix(1);
        while (digits.ends_with(' ')) digits.remove_suffix(1);
        uint32_t value = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
        unit = value;
        // The number must use up all that is left of the four characters, so "12g4" is refused.
        return error == std::errc() && end == digits.data() + digits.size();
    }

    std::string_view _text;
    size_t _at = 0;
};

}  // namespace

TextTable ParseFlatJson(std::string_view json) {
    constexpr std::string_view Blanks = " \t\n\r", Between = " \t\n\r,";
    TextTable table;
    const size_t start = json.find('{');
    if (start == json.npos) return table;

    Reader in(json.substr(start + 1));
    for (in.Skip(Between); !in.IsAtEnd() && in.Next() != '}'; in.Skip(Between)) {
        if (in.Next() != '"') {
            in.Step();
            continue;
        }
        std::string key = in.ReadString();
        in.Skip(Blanks);
        if (in.Next() != ':') break;
        in.Step();
        in.Skip(Blanks);
        if (in.Next() != '"') break;
        std::string text = in.ReadString();
        // The text of a comment key has been read by now, so the next pair starts in the right
        // place. A key that occurs twice keeps its later text.
        if (!key.starts_with('_')) table[std::move(key)] = std::move(text);
    }
    return table;
}
