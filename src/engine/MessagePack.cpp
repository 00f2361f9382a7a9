/*
 * Turns values into MessagePack bytes and back. The reader holds the caller's view itself and cuts
 * each byte it uses off the front through one checked function, so after a read the view begins
 * right behind the value. Whatever doesn't fit throws BadValue, and what was cut off before that
 * stays cut off. The writer appends to the caller's string and chooses a form by kind and size.
 * Both call themselves again for what lies in lists and maps.
 */
#include <bit>
#include <cstring>

#include "engine/Value.h"

namespace {
// Reads what anyone may have sent: every length is checked against the bytes that are there.
class Reader {
public:
    explicit Reader(std::string_view& bytes) : _bytes(bytes) {}

    // The first byte alone decides the form. The ranges are tested from the lowest up, so each
    // test needs only its upper end: 0x93 fails the first two, is below 0xa0 and begins a list of
    // 3. What is left for the switch is 0xc0 to 0xdf.
    Value Read(int depth = 0) {
        const auto first = Number<uint8_t>();
        if (first < 0x80) return int(first);
        if (first < 0x90) return ReadMap(first & 0x0f, depth);
        if (first < 0xa0) return ReadList(first & 0x0f, depth);
        if (first < 0xc0) return Take(first & 0x1f);
        // The byte is the number itself: 0xff gives -1 and 0xe0 gives -32.
        if (first >= 0xe0) return int(int8_t(first));
        switch (first) {
            case 0xc0: return nullptr;
            case 0xc2: return false;
            case 0xc3: return true;
            case 0xc4: return Value::Bytes(Take(Number<uint8_t>()));
            case 0xc5: return Value::Bytes(Take(Number<uint16_t>()));
            case 0xc6: return Value::Bytes(Take(Number<uint32_t>()));
            // Extensions come out as nil, but their bytes must still be taken, or the next value
            // would begin in the middle of them.
            case 0xc7: return SkipExtension(Number<uint8_t>());
            case 0xc8: return SkipExtension(Number<uint16_t>());
            case 0xc9: return SkipExtension(Number<uint32_t>());
            case 0xca: return std::bit_cast<float>(Number<uint32_t>());
            case 0xcb: return std::bit_cast<double>(Number<uint64_t>());
            case 0xcc: return Value::Smallest(Number<uint8_t>());
            case 0xcd: return Value::Smallest(Number<uint16_t>());
            case 0xce: return Value::Smallest(Number<uint32_t>());
            case 0xcf: {
                const auto number = Number<uint64_t>();
                // With its top bit set the number is too big for int64_t and stays unsigned; the
                // cast would make it negative.
                return number >> 63 ? Value(number) : Value::Smallest(int64_t(number));
            }
            // The cast to the signed type of the same width brings the sign back: the byte 0xff is
            // read as 255 and becomes -1. Widened without it, it would stay 255.
            case 0xd0: return Value::Smallest(int8_t(Number<uint8_t>()));
            case 0xd1: return Value::Smallest(int16_t(Number<uint16_t>()));
            case 0xd2: return Value::Smallest(int32_t(Number<uint32_t>()));
            case 0xd3: return Value::Smallest(int64_t(Number<uint64_t>()));
            case 0xd4: return SkipExtension(1);
            case 0xd5: return SkipExtension(2);
            case 0xd6: return SkipExtension(4);
            case 0xd7: return SkipExtension(8);
            case 0xd8: return SkipExtension(16);
            case 0xd9: return Take(Number<uint8_t>());
            case 0xda: return Take(Number<uint16_t>());
            case 0xdb: return Take(Number<uint32_t>());
            case 0xdc: return ReadList(Number<uint16_t>(), depth);
            case 0xdd: return ReadList(Number<uint32_t>(), depth);
            case 0xde: return ReadMap(Number<uint16_t>(), depth);
            case 0xdf: return ReadMap(Number<uint32_t>(), depth);
        }
        // Only 0xc1 gets here.
        throw BadValue("a byte that begins no value");
    }

private:
    // Checks before it cuts, so a failed call leaves the view as it was. The result still points
    // into the caller's bytes.
    std::string_view Take(size_t count) {
        if (count > _bytes.size()) throw BadValue("a value is cut short");
        const auto taken = _bytes.substr(0, count);
        _bytes.remove_prefix(count);
        return taken;
    }

    // The wire has the highest byte first.
    template <class Unsigned>
    Unsigned Number() {
        Unsigned number = 0;
        // The bytes 0x01 0x02 give 0x0102. Without the cast to uint8_t, a char from 0x80 up could
        // count as negative and set all the higher bits.
        for (const char byte : Take(sizeof(Unsigned))) number = Unsigned(number << 7 << 1 | uint8_t(byte));
        return number;
    }

    Value SkipExtension(size_t size) {
        Take(size + 1);  // its kind comes first
        return nullptr;
    }

    // Each value that a list or map announces takes at least one byte. Counting what the outer ones still wait for
    // keeps a short frame of nested announcements from claiming more memory than a long one could fill.
    void Announce(size_t values, int depth) {
        // Every list or map goes one level deeper by recursion, so this limit also bounds the
        // stack that a message can use.
        if (depth >= Value::DeepestNesting) throw BadValue("values are nested too deep");
        _announced += values;
        // Say a list of 3 leaves 10 bytes. Its first item is a list of 8: 2 values are still
        // awaited outside, 9 bytes are left, and 2 + 8 is more than 9, so it throws.
        if (_announced > _bytes.size()) throw BadValue("a list or map is cut short");
    }
    Value ReadAnnounced(int depth) {
        // Counted off before the read, because a list or map inside compares the count with bytes
        // from which its own first byte is already gone.
        --_announced;
        return Read(depth + 1);
    }

    Value ReadList(size_t size, int depth) {
        Announce(size, depth);
        std::vector<Value> items;
        // Must come after Announce, which has just held the size against the bytes left.
        items.reserve(size);
        while (items.size() < size) items.push_back(ReadAnnounced(depth));
        return Value::List(std::move(items));
    }

    Value ReadMap(size_t size, int depth) {
        // A key and its entry are two values, so a map of 3 announces 6.
        Announce(2 * size, depth);
        std::vector<Value::Entry> entries;
        entries.reserve(size);
        while (entries.size() < size) {
            Value key = ReadAnnounced(depth);
            // Keys of other kinds, such as numbers, become text here, so MapOf gets text keys
            // only.
            if (!key.IsText()) key = key.ToText();
            entries.push_back({std::move(key), ReadAnnounced(depth)});
        }
        return Value::MapOf(std::move(entries));
    }

    std::string_view& _bytes;
    // Values that the lists and maps begun so far have promised and that nobody has started to
    // read.
    size_t _announced = 0;
};

class Writer {
public:
    explicit Writer(std::string& bytes) : _bytes(bytes) {}

    void Write(const Value& value) {
        switch (value.GetKind()) {
            case Value::Kind::Nil: return Byte(0xc0);
            case Value::Kind::Bool: return Byte(value.Bool() ? 0xc3 : 0xc2);
            case Value::Kind::Int: return WriteInt(int32_t(value.Whole()));
            // These two take nine bytes however small the number is; only Int is fitted to its
            // size.
            case Value::Kind::Long: return Number(0xd3, uint64_t(value.Whole()));
            case Value::Kind::Unsigned: return Number(0xcf, value.Unsigned());
            // The bits travel as a whole number, so they get the same byte order as the others and
            // Read can cast them back unchanged.
            case Value::Kind::Float: return Number(0xca, std::bit_cast<uint32_t>(float(value.Number())));
            case Value::Kind::Double: return Number(0xcb, std::bit_cast<uint64_t>(value.Number()));
            case Value::Kind::Text:
                Begin(value.Text().size(), {.fix = 0xa0, .fixLimit = 32, .in8 = 0xd9, .in16 = 0xda, .in32 = 0xdb});
                _bytes += value.Text();
                return;
            case Value::Kind::Bytes:
                // With no short form, fixLimit stays 0 and the first test in Begin fails for every
                // size.
                Begin(value.Text().size(), {.in8 = 0xc4, .in16 = 0xc5, .in32 = 0xc6});
                _bytes += value.Text();
                return;
            case Value::Kind::List:
                // There is no 8-bit form here, so 20 items skip that test and give 0xdc 0x00 0x14.
                Begin(value.Size(), {.fix = 0x90, .fixLimit = 16, .in16 = 0xdc, .in32 = 0xdd});
                for (auto& item : value.Items()) Write(item);
                return;
            case Value::Kind::Map:
                Begin(value.Size(), {.fix = 0x80, .fixLimit = 16, .in16 = 0xde, .in32 = 0xdf});
                for (auto& [key, entry] : value.Entries()) {
                    Write(key);
                    Write(entry);
                }
                return;
        }
    }

private:
    // The first bytes of one family of values, by how its length is written; 0 where it has no such form.
    struct Forms {
        uint8_t fix = 0;
        size_t fixLimit = 0;
        uint8_t in8 = 0, in16, in32;
    };

    void Byte(uint8_t byte) { _bytes += char(byte); }

    template <class Unsigned>
    void Number(uint8_t first, Unsigned number) {
        Byte(first);
        // Highest byte first, as the reader expects: 0x0102 is shifted by 8, then by 0, and gives
        // 0x01 0x02.
        for (int shift = 8 * sizeof(Unsigned); shift > 0; shift -= 8) Byte(uint8_t(number >> (shift - 8)));
    }

    void Begin(size_t size, const Forms& forms) {
        // Below the limit the size fits into the low bits that the first byte leaves free: a text
        // of 5 bytes begins with 0xa5.
        if (size < forms.fixLimit) return Byte(uint8_t(forms.fix | size));
        if (size < 0x100 && forms.in8) return Number(forms.in8, uint8_t(size));
        if (size < 0x10000) return Number(forms.in16, uint16_t(size));
        Number(forms.in32, uint32_t(size));
    }

    void WriteInt(int32_t number) {
        // One byte holds these: -1 becomes 0xff, which Read knows by its being 0xe0 or more.
        if (number >= -32 && number < 128) return Byte(uint8_t(number));
        // A number that survives the narrowing fits. 200 would become -56 as int8_t, so it goes on
        // to 16 bits.
        if (int8_t(number) == number) return Number(0xd0, uint8_t(number));
        if (int16_t(number) == number) return Number(0xd1, uint16_t(number));
        Number(0xd2, uint32_t(number));
    }

    std::string& _bytes;
};
}  // namespace

Value MessagePack::Read(std::string_view& bytes) { return Reader(bytes).Read(); }
void MessagePack::Write(const Value& value, std::string& bytes) { Writer(bytes).Write(value); }
