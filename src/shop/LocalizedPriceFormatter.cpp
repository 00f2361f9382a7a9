/*
 * Chooses how a store price is written and falls back step by step when it can't be drawn. Resolve
 * cleans the store's own text and keeps it if it needs no shaping and each sign is drawable;
 * otherwise CurrencyCatalog writes the amount with its symbol or, if that can't be drawn either,
 * with the code. The tests look at decoded characters, not bytes. CurrencyFont brings its own test
 * of what is drawable, the catalogue's character set.
 */
#include "shop/LocalizedPriceFormatter.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "shop/CurrencyCatalog.h"

namespace {

// Both ends belong to the range.
struct Range {
    char32_t first, last;
};

// Looks at one range after another, so the tables needn't be sorted, and their length is deduced.
template <size_t Count>
bool IsIn(const Range (&ranges)[Count], char32_t sign) {
    return std::ranges::any_of(ranges, [=](const Range& range) { return sign >= range.first && sign <= range.last; });
}

// Zero-width and direction marks are among them. Left in, a single U+200F could make IsRenderable
// turn down a price that is otherwise drawable.
constexpr Range InvisibleFormatChars[] = {{0xad, 0xad},     {0x61c, 0x61c},   {0x200b, 0x200f}, {0x202a, 0x202e},
                                          {0x2060, 0x2064}, {0x2066, 0x2069}, {0xfeff, 0xfeff}};
constexpr Range SpaceVariants[] = {{0x20, 0x20},     {0xa0, 0xa0},     {0x2000, 0x200a},
                                   {0x202f, 0x202f}, {0x205f, 0x205f}, {0x3000, 0x3000}};
// Scripts that run from right to left, or whose letters change with their neighbours.
constexpr Range ShapedOrRtl[] = {
    {0x590, 0x109f}, {0x1200, 0x139f}, {0x1780, 0x17ff}, {0xfb1d, 0xfdff}, {0xfe70, 0xfeff}};
constexpr std::u32string_view PlainCurrencySigns = U"৳฿៛";  // they stand in those ranges, but alone

// The zeros of all scripts that have digits of their own; the others follow theirs.
constexpr char32_t Zeros[] = {0x660,  0x6f0,  0x7c0,  0x966,  0x9e6,  0xa66,  0xae6,  0xb66,  0xbe6,
                              0xc66,  0xce6,  0xd66,  0xde6,  0xe50,  0xed0,  0xf20,  0x1040, 0x1090,
                              0x17e0, 0x1810, 0x1946, 0x19d0, 0x1a80, 0x1a90, 0x1b50, 0x1bb0, 0x1c40,
                              0x1c50, 0xa620, 0xa8d0, 0xa900, 0xa9d0, 0xa9f0, 0xaa50, 0xabf0, 0xff10};

char32_t Plain(char32_t sign) {
    switch (sign) {
        case 0x60c:
        case 0x66c: return ',';
        case 0x66b: return '.';
        case 0x2212: return '-';
    }
    // Each script's ten digits follow its zero, so the distance is the value: U+0663 is 3 above
    // U+0660 and becomes '3'.
    for (const char32_t zero : Zeros)
        if (sign >= zero && sign <= zero + 9) return '0' + (sign - zero);
    return sign;
}

}  // namespace

bool LocalizedPriceFormatter::IsInvisibleFormatChar(char32_t sign) { return IsIn(InvisibleFormatChars, sign); }
bool LocalizedPriceFormatter::IsSpaceVariant(char32_t sign) { return IsIn(SpaceVariants, sign); }

std::string LocalizedPriceFormatter::Clean(std::string_view text) {
    std::u32string clean;
    for (const char32_t sign : Utf8::Decoded(text)) {
        if (IsInvisibleFormatChar(sign)) continue;
        // A run of spaces shrinks to one and leading ones are dropped; one left at the end goes
        // with the trimming below.
        if (!IsSpaceVariant(sign))
            clean += Plain(sign);
        else if (!clean.empty() && clean.back() != ' ')
            clean += ' ';
    }
    return std::string(Utf8::Trimmed(Utf8::Encoded(clean)));
}

bool LocalizedPriceFormatter::NeedsShapingOrRtl(std::string_view text) {
    // Resolve calls this after Clean, so digits of other scripts are ASCII by now and don't count
    // against the text.
    return std::ranges::any_of(Utf8::Decoded(text), [](char32_t sign) {
        return IsIn(ShapedOrRtl, sign) && PlainCurrencySigns.find(sign) == PlainCurrencySigns.npos;
    });
}

bool LocalizedPriceFormatter::IsRenderable(std::string_view text, CanRender canRender) {
    return std::ranges::all_of(Utf8::Decoded(text), [=](char32_t sign) {
        // ASCII passes without asking, which is why canRender may be null.
        return (sign >= 0x20 && sign <= 0x7e) || (canRender && canRender(sign));
    });
}

std::string LocalizedPriceFormatter::Resolve(std::string_view storeString, int64_t millionths,
                                             std::string_view isoCurrencyCode, CanRender canRender) {
    const std::string own = Clean(storeString);
    // Emptiness needs its own test: an empty text passes both others, and would be returned before
    // the amount is tried.
    if (!own.empty() && !NeedsShapingOrRtl(own) && IsRenderable(own, canRender)) return own;
    // The amount matters only from here on, so a usable store text is shown even if the amount is
    // zero.
    if (millionths <= 0 || isoCurrencyCode.empty()) return "";
    const std::string text = CurrencyCatalog::Format(millionths, isoCurrencyCode);
    // The form with the code isn't tested again: its digits, separators and spaces are ASCII, and
    // so are the catalogue's codes.
    return IsRenderable(text, canRender) ? text : CurrencyCatalog::Format(millionths, isoCurrencyCode, true);
}

// The font has some picture for every sign there is, so only what prices need counts as drawn.
bool CurrencyFont::CanRender(char32_t sign) {
    // The characters come in ascending order out of a std::set, as binary_search requires.
    return std::ranges::binary_search(CurrencyCatalog::AtlasCharacters(), sign);
}
