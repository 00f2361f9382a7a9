/*
 * Replaces listed words in a UTF-8 text with stars and leaves the rest as it was typed. Censor
 * decodes the text into whole signs and walks over them; at each position BannedAt compares the
 * line with the list, folding capitals with LowerCase and checking the neighbouring signs with
 * IsLetterOrDigit. The functions keep no state between calls.
 */
#include "social/ProfanityFilter.h"

#include <algorithm>

#include "engine/Utf8.h"

// Entries must be written in small letters, for only the player's line is folded before the
// comparison. Their order doesn't matter, since BannedAt looks for the longest match.
constexpr std::u32string_view BannedWords[] = {
    U"địt con mẹ", U"địt mẹ", U"địt",       U"đjt",        U"dit me",   U"đụ má",        U"đụ mẹ",    U"đụ",
    U"đù má",      U"đù mé",  U"du ma",     U"đéo",        U"đm",       U"dm",           U"đmm",      U"dmm",
    U"đcm",        U"dcm",    U"đkm",       U"dkm",        U"đml",      U"dml",          U"cmm",      U"clm",
    U"vcl",        U"vkl",    U"vl",        U"cl",         U"clgt",     U"cc",           U"cặc",      U"cặk",
    U"kặc",        U"cak",    U"lồn",       U"loz",        U"buồi",     U"dái",          U"đĩ",       U"điếm",
    U"phò",        U"chó đẻ", U"chó chết",  U"óc chó",     U"chó",      U"súc vật",      U"mất dạy",  U"khốn nạn",
    U"khốn kiếp",  U"mẹ mày", U"má mày",    U"con mẹ mày", U"cứt",      U"motherfucker", U"fucking",  U"fucker",
    U"fucked",     U"fuck",   U"fck",       U"fuk",        U"bullshit", U"shitty",       U"shit",     U"dipshit",
    U"bitches",    U"bitch",  U"asshole",   U"arsehole",   U"jackass",  U"dumbass",      U"ass",      U"dickhead",
    U"dick",       U"cock",   U"prick",     U"pussy",      U"cunt",     U"twat",         U"wanker",   U"bastard",
    U"whore",      U"slut",   U"faggot",    U"fag",        U"nigger",   U"nigga",        U"retarded", U"retard",
    U"wtf",        U"stfu",   U"douchebag", U"douche"};

// Of the letters that occur in the words.
static char32_t LowerCase(char32_t sign) {
    // In both ranges the small letter lies 0x20 behind its capital: 'A' is 0x41 and 'a' 0x61.
    if ((sign >= 'A' && sign <= 'Z') || (sign >= U'À' && sign <= U'Ý')) return sign + 0x20;
    // This capital has an odd code, 0x1AF, and its small letter an even one, 0x1B0, so setting the
    // lowest bit below would leave it a capital.
    if (sign == U'Ư') return U'ư';
    // Here capitals are even, and each has its small letter behind it.
    const bool isPaired = (sign >= U'Ā' && sign <= U'ķ') || (sign >= U'Ŋ' && sign <= U'ŷ') || sign == U'Ơ' ||
                          (sign >= U'Ạ' && sign <= U'ỹ');
    // Đ is 0x110 and becomes 0x111, which is đ. A small letter is odd already and stays as it is.
    return isPaired ? sign | 1 : sign;
}

// Decides where a word ends. The digits lie between the first two ranges and so count as part of a
// word, while an underscore lies in the third and separates words as a blank does.
static bool IsLetterOrDigit(char32_t sign) {
    // Blanks, punctuation, marks, symbols and emoji, first and last. All other signs belong to some script's words.
    constexpr std::pair<char32_t, char32_t> Others[] = {
        {0, '/'},           {':', '@'},         {'[', '`'},       {'{', 0xa9},      {0xab, 0xb1},     {0xb4, 0xb4},
        {0xb6, 0xb8},       {0xbb, 0xbb},       {0xbf, 0xbf},     {0xd7, 0xd7},     {0xf7, 0xf7},     {0x2c2, 0x2c5},
        {0x2d2, 0x2df},     {0x300, 0x36f},     {0x2000, 0x206f}, {0x20a0, 0x20ff}, {0x2190, 0x245f}, {0x249c, 0x24e9},
        {0x2500, 0x2775},   {0x2794, 0x2bff},   {0x2e00, 0x2e7f}, {0x3000, 0x3004}, {0x3008, 0x3020}, {0xe000, 0xf8ff},
        {0xfe00, 0xfe6f},   {0xff00, 0xff0f},   {0xff1a, 0xff20}, {0xff3b, 0xff40}, {0xff5b, 0xff65}, {0xffe0, 0xffff},
        {0x1f000, 0x1faff}, {0xe0000, 0x10ffff}};
    return std::ranges::none_of(Others, [sign](auto& range) { return sign >= range.first && sign <= range.second; });
}

// How long the banned word is that begins there and stands alone; 0: none does. A phrase wins over its first word.
static size_t BannedAt(std::u32string_view line, size_t at) {
    // A match may not begin inside a word. At the start of the line there is no sign before it to
    // look at.
    if (at > 0 && IsLetterOrDigit(line[at - 1])) return 0;
    size_t longest = 0;
    for (const std::u32string_view word : BannedWords) {
        const size_t end = at + word.size();
        // Near the end of the line substr gives fewer signs than the word has, and the comparison
        // fails for the differing lengths. So line[end] is read only where end lies within the
        // line.
        if (std::ranges::equal(line.substr(at, word.size()), word, {}, LowerCase) &&
            (end == line.size() || !IsLetterOrDigit(line[end])))
            longest = std::max(longest, word.size());
    }
    // For "Chó chết!" both the word of 3 signs and the phrase of 8 match at 0, and 8 is returned.
    return longest;
}

std::string ProfanityFilter::Censor(std::string_view text) {
    // Positions and lengths are counted in whole signs from here on. In UTF-8 an accented letter
    // takes several bytes, and neither its neighbours nor its capital could be found by a single
    // index.
    const std::u32string line = Utf8::Decoded(text);
    std::string censored;
    for (size_t at = 0; at < line.size();) {
        const size_t banned = BannedAt(line, at);
        if (banned > 0)
            censored += "***";
        else
            Utf8::Append(censored, line[at]);
        // Skips the whole match, or one sign where there was none, so the loop moves on in either
        // case. "Chó chết!" goes from 0 to 8, then copies the "!" and gives "***!".
        at += std::max<size_t>(banned, 1);
    }
    return censored;
}
