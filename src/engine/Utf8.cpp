/*
 * Reads, writes and compares UTF-8, with special care for Vietnamese letters. Next and Append
 * convert one sign at a time, and the functions for whole texts are built on them. Composed joins
 * vowels with the marks that follow them by looking them up in the Vowels table, and PlainLetters
 * uses the same table to strip them again. The order of its rows and columns is therefore shared
 * by several functions.
 */
#include "engine/Utf8.h"

#include <algorithm>
#include <array>

namespace Utf8 {

// Needs `at` to be within the text. A broken sequence uses up one byte, so a loop gets on in any
// case and the following bytes are read afresh. The bytes C3 A9 give 3 << 6 | 0x29 = 0xE9, which
// is é.
char32_t Next(std::string_view text, size_t& at) {
    constexpr char32_t Broken = 0xfffd;
    const auto first = uint8_t(text[at++]);
    if (first < 0x80) return first;
    const int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    // Bytes from 0x80 to 0xc1 continue a sign or could only begin one that is longer than needed;
    // those above 0xf4 would lead beyond U+10FFFF.
    if (first < 0xc2 || first > 0xf4) return Broken;
    // The more bytes follow, the fewer bits the first one holds: 5, 4 or 3.
    char32_t sign = first & (0x3f >> more);
    for (int i = 0; i < more; ++i) {
        if (at + size_t(i) >= text.size() || (uint8_t(text[at + size_t(i)]) & 0xc0) != 0x80) return Broken;
        sign = sign << 6 | (uint8_t(text[at + size_t(i)]) & 0x3f);
    }
    constexpr std::array<char32_t, 4> least{0, 0x80, 0x800, 0x10000};
    // Refuses signs written with more bytes than they need, such as E0 80 AF for a slash, and
    // halves of UTF-16 pairs.
    if (sign < least[size_t(more)] || sign > 0x10ffff || (sign >= 0xd800 && sign < 0xe000)) return Broken;
    at += size_t(more);
    return sign;
}

// Does not check the sign, which must not exceed 0x10ffff. U+20AC becomes E2 82 AC.
void Append(std::string& text, char32_t sign) {
    auto add = [&](char32_t bits) { text += char(bits); };
    if (sign < 0x80) {
        add(sign);
    } else if (sign < 0x800) {
        add(0xc0 | sign >> 6), add(0x80 | (sign & 0x3f));
    } else if (sign < 0x10000) {
        add(0xe0 | sign >> 12), add(0x80 | (sign >> 6 & 0x3f)), add(0x80 | (sign & 0x3f));
    } else {
        add(0xf0 | sign >> 18), add(0x80 | (sign >> 12 & 0x3f)), add(0x80 | (sign >> 6 & 0x3f));
        add(0x80 | (sign & 0x3f));
    }
}

std::u32string Decoded(std::string_view text) {
    std::u32string signs;
    for (size_t at = 0; at < text.size();) signs += Next(text, at);
    return signs;
}

std::string Encoded(std::u32string_view signs) {
    std::string text;
    for (const char32_t sign : signs) Append(text, sign);
    return text;
}

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t at = 0; at < text.size();) length += Utf16Length(Next(text, at));
    return length;
}

// ---- Vietnamese

// A vowel has a shape (plain, with a hat, a bow or a horn) and a tone. Rows are shapes, columns tones: none, grave,
// acute, hook, tilde, dot below.
constexpr int Tones = 6;
// Twelve small rows, then the same twelve as capitals. PlainLetters counts on that order and
// number.
constexpr std::u32string_view Vowels =
    U"aàáảãạăằắẳẵặâầấẩẫậeèéẻẽẹêềếểễệiìíỉĩịoòóỏõọôồốổỗộơờớởỡợuùúủũụưừứửữựyỳýỷỹỵ"
    U"AÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬEÈÉẺẼẸÊỀẾỂỄỆIÌÍỈĨỊOÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢUÙÚỦŨỤƯỪỨỬỮỰYỲÝỶỸỴ";
// In the order of the tone columns, which begin with "none"; so the place of a mark plus one is
// its column.
constexpr std::u32string_view ToneMarks = U"\u0300\u0301\u0309\u0303\u0323";

// Expects a vowel without tone or shape. One that already has a shape gives 0, so shapes do not
// pile up.
static char32_t WithShape(char32_t plain, char32_t mark) {
    switch (mark) {
        case 0x306: return plain == 'a' ? U'ă' : plain == 'A' ? U'Ă' : 0;
        case 0x302:
            switch (plain) {
                case 'a': return U'â';
                case 'e': return U'ê';
                case 'o': return U'ô';
                case 'A': return U'Â';
                case 'E': return U'Ê';
                case 'O': return U'Ô';
                default: return 0;
            }
        case 0x31b:
            switch (plain) {
                case 'o': return U'ơ';
                case 'u': return U'ư';
                case 'O': return U'Ơ';
                case 'U': return U'Ư';
                default: return 0;
            }
        default: return 0;
    }
}

// The letter with one more mark; 0 when there is no such letter.
static char32_t Marked(char32_t letter, char32_t mark) {
    const size_t at = Vowels.find(letter);
    if (at == std::u32string_view::npos) return 0;
    const size_t tone = at % Tones, row = at - tone;
    const size_t newTone = ToneMarks.find(mark);
    if (newTone != std::u32string_view::npos) return tone == 0 ? Vowels[row + newTone + 1] : 0;
    const char32_t shaped = WithShape(Vowels[row], mark);
    return shaped ? Vowels[Vowels.find(shaped) + tone] : 0;
}

std::string Composed(std::string_view text) {
    // Marks begin at U+0300, whose first byte is 0xcc; most texts have none.
    if (text.find('\xcc') == std::string_view::npos) return std::string(text);
    std::u32string signs;
    for (const char32_t sign : Decoded(text)) {
        // A mark that finds no letter stays a sign of its own, as with a tilde after n. This way
        // round, broken bytes come back as U+FFFD, while a text without 0xcc is returned byte for
        // byte.
        const char32_t whole = signs.empty() || sign < 0x300 || sign > 0x323 ? 0 : Marked(signs.back(), sign);
        if (whole)
            signs.back() = whole;
        else
            signs += sign;
    }
    return Encoded(signs);
}

static bool IsBlank(char32_t sign) {
    constexpr std::u32string_view Blanks = U" \t\n\v\f\r\u0085\u00a0\u1680\u2028\u2029\u202f\u205f\u3000";
    return Blanks.find(sign) != Blanks.npos || (sign >= 0x2000 && sign <= 0x200a);
}

std::string_view Trimmed(std::string_view text) {
    // A text of nothing but blanks leaves both at its end, which gives an empty view. For two
    // blanks, "a b" and one more blank, first is 2 and end is 5. The result points into `text` and
    // must not outlive it.
    size_t first = text.size(), end = text.size();
    for (size_t at = 0; at < text.size();) {
        const size_t from = at;
        if (IsBlank(Next(text, at))) continue;
        first = std::min(first, from);
        end = at;
    }
    return text.substr(first, end - first);
}

std::string PlainLetters(std::string_view text) {
    constexpr std::string_view ByShape = "aaaeeiooouuy";
    std::string plain;
    // Composed first, so that a vowel with separate marks is found in the table too.
    for (const char32_t sign : Decoded(Composed(text))) {
        const size_t vowel = Vowels.find(sign);
        const bool isStruck = sign == U'đ' || sign == U'Đ';
        // Capitals fall on the same letters through the remainder: Ế is at 98, 98 / 6 = 16, 16 %
        // 12 = 4, which is e. The struck d is no vowel and needs its own case, so Đường becomes
        // duong.
        Append(plain, vowel != Vowels.npos ? ByShape[vowel / Tones % ByShape.size()] : isStruck ? 'd' : sign);
    }
    return LowerCase(plain);
}

// Changes A to Z alone. Bytes of longer signs lie above that range, so it can go over UTF-8 byte
// by byte.
static char LowerCase(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter; }

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) letter = LowerCase(letter);
    return lower;
}

// Compares bytes, so É and é differ, as do composed and separate marks.
bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char one, char other) { return LowerCase(one) == LowerCase(other); });
}

}  // namespace Utf8
