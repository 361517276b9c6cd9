// The module "struct" for scripts, which converts numbers and texts to bytes and back.
//
//     struct.pack("<I2s", 12, "left")      struct.unpack("<I2s", bytes, 1)  --> 12, "left", next struct.size("<i4d")
//
// < > byte order, ! alignment, b h i l and B H I L T integers (i and I with a size), f d floats, s text up to a zero
// byte, c with a length (c0: the number before it), x one byte of padding.
#include "engine/lua/Machine.h"
#include "engine/lua/ScriptState.h"

namespace engine::script {
namespace {

// One item of the format, with its options already applied. A double has its own kind, d.
struct Step {
    // the format's letter, but i for all signed integers, u for all unsigned ones, and f for floats of both sizes
    char kind;
    // Zero for s and c0, whose length comes from the data or the arguments.
    size_t size;
    size_t padding;
};

// Reads a format from left to right. Byte order and alignment stay in force until another option
// changes them, so callers must read isBigEndian after Next, not before. The reader keeps only a
// view: the format's text must outlive it.
class FormatReader {
public:
    explicit FormatReader(std::string_view format) : rest_(format) {}
    bool isBigEndian = false;

    // Returns the next step of the format. `position` in the data determines the padding.
    std::optional<Step> Next(size_t position) {
        // Options that only change the settings continue this loop, so a format that ends with
        // them yields no further step.
        while (!rest_.empty()) {
            char option = Take();
            switch (option) {
                case ' ':
                    continue;
                case '<':
                    isBigEndian = false;
                    continue;
                case '>':
                    isBigEndian = true;
                    continue;
                case '=':
                    isBigEndian = false;
                    continue;
                // A bare ! means 8, while !4 means 4.
                case '!':
                    alignment_ = Number(8);
                    CheckPower(alignment_);
                    continue;
                case 'x':
                    return Step{'x', 1, 0};
                case 'b':
                    return Aligned('i', 1, position);
                case 'B':
                    return Aligned('u', 1, position);
                case 'h':
                    return Aligned('i', 2, position);
                case 'H':
                    return Aligned('u', 2, position);
                case 'l':
                    return Aligned('i', 8, position);
                case 'L':
                case 'T':
                    return Aligned('u', 8, position);
                case 'i':
                    return Aligned('i', Number(4), position);
                case 'I':
                    return Aligned('u', Number(4), position);
                case 'f':
                    return Aligned('f', 4, position);
                case 'd':
                    return Aligned('d', 8, position);
                case 's':
                    return Step{'s', 0, 0};
                case 'c':
                    return Step{'c', Number(1), 0};
                default:
                    throw BadArgument(fmt::format("struct has no option \"{}\"", option));
            }
        }
        return std::nullopt;
    }

private:
    char Take() {
        char next = rest_.front();
        rest_.remove_prefix(1);
        return next;
    }
    // Returns `otherwise` if no digit follows. The limit is tested before each digit, so the
    // result stays below 10 * 2^24 and can't overflow; digits left over are then refused by Next
    // as unknown options.
    size_t Number(size_t otherwise) {
        if (rest_.empty() || !std::isdigit(uint8_t(rest_.front()))) return otherwise;
        size_t number = 0;
        while (!rest_.empty() && std::isdigit(uint8_t(rest_.front())) && number < 1 << 24)
            number = number * 10 + size_t(Take() - '0');
        return number;
    }
    static void CheckPower(size_t size) {
        // A power of two has a single bit set: 4 & 3 is 0 and passes, 6 & 5 is 4 and fails.
        if (size == 0 || size > 8 || (size & (size - 1)))
            throw BadArgument(fmt::format("struct knows no alignment of {}", size));
    }
    // Sizes end at 8 because values travel in a uint64_t. A value is aligned to its own size or
    // the ! setting, whichever is smaller: after !4, a d at position 6 aligns to 4 and gets (4 -
    // 2) % 4 = 2 bytes of padding. At position 8 the outer remainder turns 4 into 0.
    Step Aligned(char kind, size_t size, size_t position) {
        if (size == 0 || size > 8) throw BadArgument(fmt::format("struct knows no integer of {} bytes", size));
        size_t align = std::min(size, alignment_);
        return {kind, size, align > 1 ? (align - position % align) % align : 0};
    }

    std::string_view rest_;
    size_t alignment_ = 1;
};

// Writes the low `size` bytes: 0x0102 in two bytes becomes 01 02 in big-endian order, otherwise 02
// 01.
void Append(std::string& bytes, uint64_t bits, size_t size, bool isBigEndian) {
    for (size_t i = 0; i < size; ++i) bytes += char(bits >> 8 * (isBigEndian ? size - 1 - i : i));
}

// Reverses Append by taking the most significant byte first, from whichever end it lies at. Empty
// input gives 0.
uint64_t Bits(std::string_view bytes, bool isBigEndian) {
    uint64_t bits = 0;
    for (size_t i = 0; i < bytes.size(); ++i) bits = bits << 8 | uint8_t(bytes[isBigEndian ? i : bytes.size() - 1 - i]);
    return bits;
}

void PackText(std::string& bytes, std::string_view text, const Step& step) {
    if (step.kind == 's') {
        bytes.append(text).push_back('\0');
    } else {
        // c0 writes the whole text and no length, so the format must pack the length itself. A
        // fixed size cuts longer text: c3 turns "left" into "lef".
        size_t size = step.size ? step.size : text.size();
        if (text.size() < size)
            throw BadArgument(fmt::format("a string of {} bytes is too short for c{}", text.size(), size));
        bytes.append(text.substr(0, size));
    }
}

int Pack(lua_State* state) {
    FormatReader format(GetText(state, 1));
    std::string bytes;
    // Index 1 holds the format, so the increment before each read makes the values start at 2.
    // Padding x takes no argument.
    int argument = 1;
    while (std::optional<Step> step = format.Next(bytes.size())) {
        bytes.append(step->padding, '\0');
        switch (step->kind) {
            case 'x':
                bytes += '\0';
                break;
            case 's':
            case 'c':
                PackText(bytes, GetText(state, ++argument), *step);
                break;
            case 'f':
                Append(bytes, std::bit_cast<uint32_t>(float(GetNumber(state, ++argument))), 4, format.isBigEndian);
                break;
            case 'd':
                Append(bytes, std::bit_cast<uint64_t>(GetNumber(state, ++argument)), 8, format.isBigEndian);
                break;
            default: {
                ++argument;
                // A userdata is read as a 64-bit integer, because a Lua number is exact only up to
                // 2^53.
                bool isLong = lua_type(state, argument) == LUA_TUSERDATA;
                Append(bytes,
                       isLong ? uint64_t(GetInt64(state, argument)) : LowBits<uint64_t>(GetNumber(state, argument)),
                       step->size, format.isBigEndian);
            }
        }
    }
    return PushText(state, bytes), 1;
}

int Unpack(lua_State* state) {
    FormatReader format(GetText(state, 1));
    std::string_view bytes = GetText(state, 2);
    double start = lua_isnoneornil(state, 3) ? 1 : GetNumber(state, 3);
    // Written as a negated range so that NaN fails too. A start one past the last byte is allowed
    // and leaves nothing to read.
    if (!(start >= 1 && start <= double(bytes.size() + 1))) throw OutOfRange("struct.unpack starts outside its data");
    size_t position = size_t(start) - 1;
    int results = 0;
    while (std::optional<Step> step = format.Next(position)) {
        Room(state, 4);
        position += step->padding;
        size_t size = step->size;
        // The min keeps substr from throwing when padding has passed the end. If no zero byte is
        // found, size becomes npos and the length check below fails.
        if (step->kind == 's') size = bytes.substr(std::min(position, bytes.size())).find('\0');
        // Takes the previous result off the stack as the length. With "Bc0" and the bytes 3, a, b,
        // c, the script gets "abc" and the next position 5, but not the 3.
        if (step->kind == 'c' && size == 0) {
            if (results == 0) throw BadArgument("c0 needs a number before it");
            size = LowBits<uint32_t>(GetNumber(state, -1));
            lua_pop(state, 1);
            --results;
        }
        // The position is tested first, so the subtraction can't wrap; adding position and size
        // could overflow when size is npos.
        if (position > bytes.size() || size > bytes.size() - position)
            throw PastTheEnd("the data is too short for its format");
        std::string_view part = bytes.substr(position, size);
        position += size + (step->kind == 's');
        uint64_t bits = size <= 8 ? Bits(part, format.isBigEndian) : 0;
        switch (step->kind) {
            case 'x':
                // Continues the outer loop, so padding isn't counted as a result.
                continue;
            case 's':
            case 'c':
                PushText(state, part);
                break;
            case 'f':
                lua_pushnumber(state, std::bit_cast<float>(uint32_t(bits)));
                break;
            case 'd':
                lua_pushnumber(state, std::bit_cast<double>(bits));
                break;
            case 'u':
                lua_pushnumber(state, double(bits));
                break;
            default:
                // Extends the sign: the single byte 0xFF is moved up by 56 bits, and the signed
                // shift back down gives -1.
                lua_pushnumber(state, double(int64_t(bits << (64 - 8 * size)) >> (64 - 8 * size)));
        }
        ++results;
    }
    // Counts from 1, so a script can pass it as the start of the next call.
    lua_pushnumber(state, double(position + 1));
    return results + 1;
}

int Size(lua_State* state) {
    FormatReader format(GetText(state, 1));
    size_t size = 0;
    // Feeds the running size back as the position, as Pack does. For "!4Bi4" that makes 1 + 3
    // bytes of padding + 4 = 8.
    while (std::optional<Step> step = format.Next(size)) {
        if (step->kind == 's' || (step->kind == 'c' && step->size == 0))
            throw BadArgument("the format has no fixed size");
        size += step->padding + step->size;
    }
    return lua_pushnumber(state, double(size)), 1;
}

}  // namespace

// Storing the functions under package.loaded makes require("struct") find the table without asking
// the loader. The current state must be the one being opened, with its libraries already loaded.
void OpenStruct() {
    ScriptState& scripts = ScriptState::current();
    scripts.SetFunction("package.loaded.struct.pack", Pack);
    scripts.SetFunction("package.loaded.struct.unpack", Unpack);
    scripts.SetFunction("package.loaded.struct.size", Size);
}

}  // namespace engine::script
