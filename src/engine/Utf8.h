#pragma once
// Signs of texts, one by one.

#include <cstdint>
#include <string>
#include <string_view>

namespace Utf8 {

// The sign that begins at `at`, which moves behind it. Broken bytes read as U+FFFD, one by one.
char32_t Next(std::string_view text, size_t& at);
void Append(std::string& text, char32_t sign);
std::u32string Decoded(std::string_view text);
std::string Encoded(std::u32string_view signs);

// Length as servers count it: signs beyond the first 65,536 count twice.
size_t Utf16Length(std::string_view text);
constexpr size_t Utf16Length(char32_t sign) { return sign > 0xffff ? 2 : 1; }

// Vietnamese letters arrive whole or as a letter followed by its marks; this makes them whole.
std::string Composed(std::string_view text);

// Without blanks at both ends.
std::string_view Trimmed(std::string_view text);
// Of the Latin letters without marks, as names on the wire and keys have them.
std::string LowerCase(std::string_view text);
// Ids and kinds are compared exactly; where the server's spelling varies, the case of these letters is ignored.
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
// What a list of names is sorted by: small letters without marks.
std::string PlainLetters(std::string_view text);

}  // namespace Utf8
