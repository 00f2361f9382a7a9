/*
 * Turns an amount in millionths and a currency code into a written price. A compact table is
 * unpacked once into a list sorted by code, which TryGet searches; Format takes decimals,
 * separators and placement from the entry it finds and has FormatNumber write the digits. The same
 * list feeds the set of characters that prices can need, so a symbol added to the table reaches
 * that set too. Both results are built at first use and then kept.
 */
#include "shop/CurrencyCatalog.h"

#include <algorithm>
#include <set>

#include "engine/Utf8.h"

namespace {

using Catalog = CurrencyCatalog;
using enum Catalog::Placement;
constexpr auto CommaDot = Catalog::CommaDot, DotComma = Catalog::DotComma, SpaceComma = Catalog::SpaceComma,
               ApostropheDot = Catalog::ApostropheDot;

// Currencies that are written alike, each with its symbol.
constexpr struct {
    int decimals;
    Catalog::Placement placement;
    Catalog::Separators separators;
    // Entries are a three-letter code, one space and the symbol, parted by '|'. The symbol may
    // hold spaces of its own, as in "XOF F CFA", since only the code and one space are counted
    // off.
    std::string_view currencies;
} Groups[] = {
    {2, Prefix, CommaDot,
     "AUD A$|BBD Bds$|BDT ৳|BMD BD$|BND B$|BSD BS$|BWP P|BZD BZ$|CAD CA$|DOP RD$|EGP E£|"
     "FJD FJ$|GBP £|GHS GH₵|GMD D|GTQ Q|HKD HK$|ILS ₪|INR ₹|JMD J$|KYD CI$|LRD L$|"
     "MOP MOP$|MXN MX$|MYR RM|NAD N$|NGN ₦|NZD NZ$|PGK K|PHP ₱|SBD SI$|SGD S$|THB ฿|"
     "TOP T$|TTD TT$|USD $|WST WS$|XCD EC$|ZMW K"},
    {2, PrefixSpace, CommaDot,
     "AED AED|AWG Afl.|BTN Nu.|DZD DZD|ETB Br|HNL L|HTG G|KES KSh|LKR Rs|LSL LSL|MAD MAD|"
     "MVR Rf|NIO C$|NPR Rs|PEN S/|PKR Rs|QAR QAR|SAR SAR|SCR SR|SLE Le|SSP SSP|SZL E|"
     "XCG Cg"},
    {2, SuffixSpace, SpaceComma,
     "AOA Kz|AZN ₼|BGN лв.|BYN Br|CDF FC|CZK Kč|GEL ₾|KGS сом|MRU UM|MZN MT|NOK kr|PLN zł|"
     "RUB ₽|SEK kr|UAH ₴"},
    {0, SuffixSpace, SpaceComma,
     "ALL Lek|AMD ֏|BIF FBu|DJF Fdj|GNF FG|HUF Ft|KMF CF|KZT ₸|UZS so'm|XAF FCFA|"
     "XOF F CFA|XPF XPF"},
    {0, PrefixSpace, CommaDot, "AFN AFN|IQD IQD|LBP LBP|MMK K|MUR Rs|RWF RF|SOS Sh.So.|TZS TSh|UGX USh|YER YER"},
    {0, Prefix, CommaDot, "GYD G$|JPY ¥|KRW ₩|MNT ₮|MWK MK|TWD NT$"},
    {2, PrefixSpace, DotComma, "ANG NAƒ|ARS AR$|BOB Bs|BRL R$|SRD Sr$|UYU $U"},
    {3, PrefixSpace, CommaDot, "BHD BHD|JOD JOD|KWD KWD|LYD LYD|OMR OMR|TND TND"},
    {2, SuffixSpace, DotComma, "BAM KM|DKK kr.|EUR €|MDL L|RON lei"},
    {0, PrefixSpace, DotComma, "CLP CLP$|COP COL$|IDR Rp|PYG ₲"},
    {0, SuffixSpace, DotComma, "ISK kr|MKD ден.|RSD дин.|VND ₫"},
    {2, PrefixSpace, SpaceComma, "CVE CVE|TJS TJS|TMT TMT|ZAR R"},
    {0, SuffixSpace, CommaDot, "KHR ៛|VUV VT"},
    {0, Prefix, DotComma, "LAK ₭"},
    {0, Prefix, SpaceComma, "CRC ₡"},
    {0, PrefixSpace, SpaceComma, "MGA Ar"},
    {2, Prefix, DotComma, "TRY ₺"},
    {2, PrefixSpace, ApostropheDot, "CHF CHF"},
};

std::vector<Catalog::CurrencyFormat> ReadGroups() {
    constexpr size_t CodeLength = 3;
    std::vector<Catalog::CurrencyFormat> formats;
    for (const auto& [decimals, placement, separators, currencies] : Groups) {
        for (size_t at = 0; at < currencies.size();) {
            // The last entry has no '|' behind it; find then gives npos, which min turns into the
            // end of the text.
            const size_t end = std::min(currencies.find('|', at), currencies.size());
            // Counted in bytes: in "AUD A$|BBD Bds$" the first entry has at = 0 and end = 6, so
            // its symbol starts at 4 and is 6 - 0 - 3 - 1 = 2 long.
            const std::string_view symbol = currencies.substr(at + CodeLength + 1, end - at - CodeLength - 1);
            formats.push_back(
                {std::string(currencies.substr(at, CodeLength)), std::string(symbol), decimals, placement, separators});
            at = end + 1;
        }
    }
    // TryGet's binary search relies on this order.
    std::ranges::sort(formats, {}, &Catalog::CurrencyFormat::code);
    return formats;
}

// Raises ASCII letters only, so " vnd" finds "VND" whatever the locale is.
std::string CodeOf(std::string_view text) {
    std::string upper(Utf8::Trimmed(text));
    for (char& c : upper)
        if (c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
    return upper;
}

}  // namespace

const std::vector<CurrencyCatalog::CurrencyFormat>& CurrencyCatalog::AllFormats() {
    static const std::vector<CurrencyFormat> formats = ReadGroups();
    return formats;
}

const CurrencyCatalog::CurrencyFormat* CurrencyCatalog::TryGet(std::string_view isoCode) {
    const std::string code = CodeOf(isoCode);
    // For an unknown code this lands on the next greater one or on the end, so both are ruled out
    // below. The pointer given out stays good, because the list never changes once it is built.
    const auto format = std::ranges::lower_bound(AllFormats(), code, {}, &CurrencyFormat::code);
    return format != AllFormats().end() && format->code == code ? &*format : nullptr;
}

std::string CurrencyCatalog::FormatNumber(int64_t millionths, int decimals, Separators separators) {
    uint64_t unit = 1;  // of the last digit, in millionths
    // Two decimals make the unit 10'000, none make it 1'000'000. Decimals have to lie between 0
    // and 6.
    for (int i = decimals; i < 6; ++i) unit *= 10;
    // Negated as unsigned, because the smallest int64_t has no positive counterpart and
    // -millionths would overflow.
    const uint64_t amount = millionths < 0 ? 0 - uint64_t(millionths) : uint64_t(millionths);
    // Half a unit is added to the magnitude, so both signs round away from zero: 1'005'000 with
    // two decimals gives 1'010'000 / 10'000 = 101, written "1.01".
    std::string digits = std::to_string((amount + unit / 2) / unit);
    // Leaves at least one digit before the decimal sign: 50'000 with two decimals is "5", padded
    // to "005" and written "0.05".
    if (digits.size() <= size_t(decimals)) digits.insert(0, size_t(decimals) + 1 - digits.size(), '0');

    const size_t whole = digits.size() - size_t(decimals);
    std::string text(millionths < 0 ? "-" : "");
    for (size_t i = 0; i < whole; ++i) {
        // A separator goes where the whole digits still to come are a multiple of three: "26000"
        // gets one at i = 2, with three left.
        if (i > 0 && (whole - i) % 3 == 0) text += separators.group;
        text += digits[i];
    }
    return decimals == 0 ? text : text + separators.decimal + digits.substr(whole);
}

std::string CurrencyCatalog::Format(int64_t millionths, std::string_view isoCode, bool useCode) {
    const std::string code = CodeOf(isoCode);
    const CurrencyFormat* known = TryGet(code);
    // An unknown code becomes its own symbol and takes the defaults of CurrencyFormat, so
    // 1'234'500'000 of "ABC" reads "ABC 1,234.50".
    const CurrencyFormat format = known ? *known : CurrencyFormat{code, code};
    const std::string number = FormatNumber(millionths, format.decimals, format.separators);
    if (useCode) return code.empty() ? number : code + " " + number;
    switch (format.placement) {
        case Prefix: return format.symbol + number;
        case PrefixSpace: return format.symbol + " " + number;
        case SuffixSpace: return number + " " + format.symbol;
    }
    return number;
}

// The set drops duplicates and gives the signs in ascending order, which the binary search in
// CurrencyFont::CanRender needs.
static std::u32string CollectCharacters() {
    std::set<char32_t> signs;
    const auto add = [&](char32_t first, char32_t last) {
        for (char32_t sign = first; sign <= last; ++sign) signs.insert(sign);
    };
    add(0x20, 0x7e);
    add(0xa0, 0x17f);
    // It lies within the range just added, so it can only be taken out after that.
    signs.erase(0x149);
    add(0x400, 0x45f);
    for (const char32_t sign : std::u32string_view(U"ƒ‘’‚“”„•…–—")) signs.insert(sign);
    for (const auto& format : CurrencyCatalog::AllFormats())
        for (const char32_t sign : Utf8::Decoded(format.symbol)) signs.insert(sign);
    return {signs.begin(), signs.end()};
}

const std::u32string& CurrencyCatalog::AtlasCharacters() {
    static const std::u32string characters = CollectCharacters();
    return characters;
}
