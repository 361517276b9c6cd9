#include "engine/render/Astc.h"

#include "engine/core/Errors.h"

namespace engine {
namespace {

using Rgba = std::array<int, 4>;
constexpr Rgba errorColor{255, 0, 255, 255};

// The 128 bits of a block; bit 0 is the lowest.
struct Bits {
    std::array<uint64_t, 2> words{};

    int Read(int place, int count) const {
        uint64_t value = place < 64 ? words[0] >> place : words[1] >> (place - 64);
        if (place < 64 && place + count > 64) value |= words[1] << (64 - place);
        return int(value & ((1ull << count) - 1));
    }
    Bits Reversed() const {
        Bits result;
        for (int i = 0; i < 128; ++i)
            if (Read(i, 1)) result.words[size_t(127 - i) / 64] |= 1ull << (127 - i) % 64;
        return result;
    }
};

// ---- numbers with 2^n, 3 * 2^n or 5 * 2^n levels

struct Range {
    int trits, quints, bits;
    int SizeOf(int count) const {
        return count * bits + (trits ? (count * 8 + 4) / 5 : 0) + (quints ? (count * 7 + 2) / 3 : 0);
    }
};
// The ranges with 2, 3, 4, 5, 6, 8, 10, 12, 16, 20, 24, 32, 40, 48, 64, 80, 96, 128, 160, 192 and 256 levels.
constexpr Range ranges[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, 2}, {0, 1, 0}, {1, 0, 1}, {0, 0, 3}, {0, 1, 1},
                            {1, 0, 2}, {0, 0, 4}, {0, 1, 2}, {1, 0, 3}, {0, 0, 5}, {0, 1, 3}, {1, 0, 4},
                            {0, 0, 6}, {0, 1, 4}, {1, 0, 5}, {0, 0, 7}, {0, 1, 5}, {1, 0, 6}, {0, 0, 8}};
constexpr int sixLevels = 4, maxLevels = 20;

struct Number {
    int bits, digit;  // `digit` is a trit (0 to 2) or a quint (0 to 4)
};

std::array<int, 5> Trits(int t) {
    std::array<int, 5> d{};
    int c;
    if ((t >> 2 & 7) == 7) {
        c = (t >> 5 & 7) << 2 | (t & 3);
        d[4] = d[3] = 2;
    } else {
        c = t & 31;
        const bool two = (t >> 5 & 3) == 3;
        d[4] = two ? 2 : t >> 7 & 1;
        d[3] = two ? t >> 7 & 1 : t >> 5 & 3;
    }
    auto low = [](int high, int bit) { return high << 1 | (bit & ~high & 1); };
    if ((c & 3) == 3) {
        d[2] = 2;
        d[1] = c >> 4 & 1;
        d[0] = low(c >> 3 & 1, c >> 2 & 1);
    } else if ((c >> 2 & 3) == 3) {
        d[2] = d[1] = 2;
        d[0] = c & 3;
    } else {
        d[2] = c >> 4 & 1;
        d[1] = c >> 2 & 3;
        d[0] = low(c >> 1 & 1, c & 1);
    }
    return d;
}

std::array<int, 3> Quints(int q) {
    if ((q >> 1 & 3) == 3 && (q >> 5 & 3) == 0) {
        const int last = q & 1;
        return {4, 4, last << 2 | (q >> 4 & 1 & ~last) << 1 | (q >> 3 & 1 & ~last)};
    }
    int third, c;
    if ((q >> 1 & 3) == 3) {
        third = 4;
        c = (q >> 3 & 3) << 3 | (~(q >> 5) & 3) << 1 | (q & 1);
    } else {
        third = q >> 5 & 3;
        c = q & 31;
    }
    return (c & 7) == 5 ? std::array<int, 3>{c >> 3 & 3, 4, third} : std::array<int, 3>{c & 7, c >> 3 & 3, third};
}

// Reads `count` numbers. The trits of five numbers, or the quints of three, are packed together. After each number's
// own bits follow a few bits of that pack.
std::vector<Number> ReadNumbers(const Bits& data, int place, const Range& range, int count) {
    constexpr int tritBits[] = {2, 2, 1, 2, 1}, quintBits[] = {3, 2, 2};
    const int group = range.trits ? 5 : range.quints ? 3 : 1, end = place + range.SizeOf(count);
    auto read = [&](int bits) {  // beyond the end, zeros are read
        const int there = std::clamp(end - place, 0, bits), value = there ? data.Read(place, there) : 0;
        place += bits;
        return value;
    };
    std::vector<Number> numbers;
    while (int(numbers.size()) < count) {
        int pack = 0, packed = 0;
        std::array<int, 5> own{};
        for (int i = 0; i < group; ++i) {
            own[size_t(i)] = range.bits ? read(range.bits) : 0;
            const int extra = range.trits ? tritBits[i] : range.quints ? quintBits[i] : 0;
            if (extra) {
                pack |= read(extra) << packed;
                packed += extra;
            }
        }
        const std::array<int, 5> trits = range.trits ? Trits(pack) : std::array<int, 5>{};
        const std::array<int, 3> quints = range.quints ? Quints(pack) : std::array<int, 3>{};
        for (size_t i = 0; i < size_t(group) && int(numbers.size()) < count; ++i)
            numbers.push_back({own[i], range.trits ? trits[i] : range.quints ? quints[i % 3] : 0});
    }
    return numbers;
}

int Replicate(int value, int from, int to) {
    int result = 0;
    for (int left = to; left > 0; left -= from)
        result |= left >= from ? value << (left - from) : value >> (from - left);
    return result;
}

// Scales a number with a trit or quint to 0 to 2^size - 1. Each letter of `pattern` stands for one bit of the result,
// the highest first, and names the bit of the number that is copied there ('a' is the lowest). `factor` is the weight
// of the trit or quint.
int Spread(const Number& number, const char* pattern, int factor, int size) {
    int sum = 0;
    for (const char* c = pattern; *c; ++c) sum = sum << 1 | (*c == '0' ? 0 : number.bits >> (*c - 'a') & 1);
    const int flip = number.bits & 1 ? (2 << size) - 1 : 0;
    sum = (number.digit * factor + sum) ^ flip;
    return (flip & 1 << (size - 1)) | sum >> 2;
}

int ColorValue(const Number& number, const Range& range) {
    if (!range.trits && !range.quints) return Replicate(number.bits, range.bits, 8);
    static const std::pair<const char*, int> trits[] = {{"", 0},           {"000000000", 204}, {"b000b0bb0", 93},
                                                        {"cb000cbcb", 44}, {"dcb000dcb", 22},  {"edcb000ed", 11},
                                                        {"fedcb000f", 5}};
    static const std::pair<const char*, int> quints[] = {{"", 0},           {"000000000", 113}, {"b0000bb00", 54},
                                                         {"cb0000cbc", 26}, {"dcb0000dc", 13},  {"edcb0000e", 6}};
    const auto& [pattern, factor] = (range.trits ? trits : quints)[range.bits];
    return Spread(number, pattern, factor, 8);
}

// Returns a weight from 0 to 64.
int WeightValue(const Number& number, const Range& range) {
    int value;
    if (!range.trits && !range.quints) {
        value = Replicate(number.bits, range.bits, 6);
    } else if (range.bits == 0) {
        value = range.trits ? std::array{0, 32, 63}[size_t(number.digit)]
                            : std::array{0, 16, 32, 47, 63}[size_t(number.digit)];
    } else {
        static const std::pair<const char*, int> trits[] = {{"", 0}, {"0000000", 50}, {"b000b0b", 23}, {"cb000cb", 11}};
        static const std::pair<const char*, int> quints[] = {{"", 0}, {"0000000", 28}, {"b0000b0", 13}};
        const auto& [pattern, factor] = (range.trits ? trits : quints)[range.bits];
        value = Spread(number, pattern, factor, 6);
    }
    return value > 32 ? value + 1 : value;
}

// ---- the two colours between which a partition of the block interpolates

Rgba Clamped(int r, int g, int b, int a) {
    auto clamp = [](int v) { return std::clamp(v, 0, 255); };
    return {clamp(r), clamp(g), clamp(b), clamp(a)};
}
Rgba BlueContracted(int r, int g, int b, int a) {
    return Clamped((r + b) >> 1, (g + b) >> 1, b, a);
}
// Moves the highest bit of the offset to the base, and converts the rest of the offset to a signed number.
void TransferBit(int& offset, int& base) {
    base = base >> 1 | (offset & 128);
    offset = offset >> 1 & 63;
    if (offset & 32) offset -= 64;
}

bool ReadEndpoints(int mode, std::array<int, 8> v, Rgba& low, Rgba& high) {
    switch (mode) {
        case 0:
            low = {v[0], v[0], v[0], 255};
            high = {v[1], v[1], v[1], 255};
            return true;
        case 1: {
            const int base = v[0] >> 2 | (v[1] & 192), top = std::min(255, base + (v[1] & 63));
            low = {base, base, base, 255};
            high = {top, top, top, 255};
            return true;
        }
        case 4:
            low = {v[0], v[0], v[0], v[2]};
            high = {v[1], v[1], v[1], v[3]};
            return true;
        case 5: {
            TransferBit(v[1], v[0]);
            TransferBit(v[3], v[2]);
            const int top = v[0] + v[1];
            low = {v[0], v[0], v[0], v[2]};
            high = Clamped(top, top, top, v[2] + v[3]);
            return true;
        }
        case 6:
        case 10: {
            const bool alpha = mode == 10;
            low = {v[0] * v[3] >> 8, v[1] * v[3] >> 8, v[2] * v[3] >> 8, alpha ? v[4] : 255};
            high = {v[0], v[1], v[2], alpha ? v[5] : 255};
            return true;
        }
        case 8:
        case 12: {
            if (mode == 8) v[6] = v[7] = 255;
            if (v[1] + v[3] + v[5] >= v[0] + v[2] + v[4]) {
                low = {v[0], v[2], v[4], v[6]};
                high = {v[1], v[3], v[5], v[7]};
            } else {
                low = BlueContracted(v[1], v[3], v[5], v[7]);
                high = BlueContracted(v[0], v[2], v[4], v[6]);
            }
            return true;
        }
        case 9:
        case 13: {
            TransferBit(v[1], v[0]);
            TransferBit(v[3], v[2]);
            TransferBit(v[5], v[4]);
            if (mode == 9) {
                v[6] = 255;
                v[7] = 0;
            } else
                TransferBit(v[7], v[6]);
            if (v[1] + v[3] + v[5] >= 0) {
                low = Clamped(v[0], v[2], v[4], v[6]);
                high = Clamped(v[0] + v[1], v[2] + v[3], v[4] + v[5], v[6] + v[7]);
            } else {
                low = BlueContracted(v[0] + v[1], v[2] + v[3], v[4] + v[5], v[6] + v[7]);
                high = BlueContracted(v[0], v[2], v[4], v[6]);
            }
            return true;
        }
        default:
            return false;  // HDR colours aren't supported
    }
}

// ---- which partition of the block a pixel belongs to

int PartOf(int seed, int x, int y, int parts, bool small) {
    if (small) {
        x *= 2;
        y *= 2;
    }
    uint32_t n = uint32_t(seed + (parts - 1) * 1024);
    n ^= n >> 15;
    n -= n << 17;
    n += n << 7;
    n += n << 4;
    n ^= n >> 5;
    n += n << 16;
    n ^= n >> 7;
    n ^= n >> 3;
    n ^= n << 6;
    n ^= n >> 17;
    const int seedNow = seed + (parts - 1) * 1024, other = parts == 3 ? 6 : 5, own = seedNow & 2 ? 4 : 5;
    const int odd = seedNow & 1 ? own : other, even = seedNow & 1 ? other : own;
    auto factor = [&](int shift, int down) {
        const int nibble = int(n >> shift & 15);
        return nibble * nibble >> down;
    };
    const int a = (factor(0, odd) * x + factor(4, even) * y + int(n >> 14)) & 63,
              b = (factor(8, odd) * x + factor(12, even) * y + int(n >> 10)) & 63;
    const int c = parts < 3 ? 0 : (factor(16, odd) * x + factor(20, even) * y + int(n >> 6)) & 63;
    const int d = parts < 4 ? 0 : (factor(24, odd) * x + factor(28, even) * y + int(n >> 2)) & 63;
    if (a >= b && a >= c && a >= d) return 0;
    return b >= c && b >= d ? 1 : c >= d ? 2 : 3;
}

// ---- decoding one block

struct Grid {
    int width = 0, height = 0, range = 0;
    bool twoPlanes = false;
    int count() const { return width * height * (twoPlanes ? 2 : 1); }
};

bool ReadGrid(int mode, Grid& grid) {
    const int a = mode >> 5 & 3, b = mode >> 7 & 3;
    int range = mode >> 4 & 1;
    bool high = mode >> 9 & 1;
    grid.twoPlanes = mode >> 10 & 1;
    if (mode & 3) {
        range |= (mode & 3) << 1;
        switch (mode >> 2 & 3) {
            case 0:
                grid.width = b + 4;
                grid.height = a + 2;
                break;
            case 1:
                grid.width = b + 8;
                grid.height = a + 2;
                break;
            case 2:
                grid.width = a + 2;
                grid.height = b + 8;
                break;
            default:
                if (mode & 256) {
                    grid.width = (b & 1) + 2;
                    grid.height = a + 2;
                } else {
                    grid.width = a + 2;
                    grid.height = (b & 1) + 6;
                }
        }
    } else {
        range |= (mode >> 2 & 3) << 1;
        switch (b) {
            case 0:
                grid.width = 12;
                grid.height = a + 2;
                break;
            case 1:
                grid.width = a + 2;
                grid.height = 12;
                break;
            case 2:
                grid.width = a + 6;
                grid.height = (mode >> 9 & 3) + 6;
                grid.twoPlanes = high = false;
                break;
            default:
                if (a > 1) return false;
                grid.width = a ? 10 : 6;
                grid.height = a ? 6 : 10;
        }
    }
    if (range < 2) return false;
    grid.range = range - 2 + (high ? 6 : 0);
    const int size = ranges[grid.range].SizeOf(grid.count());
    return grid.count() <= 64 && size >= 24 && size <= 96;
}

struct Block {
    int side;
    std::array<Rgba, 144> pixels;

    void Fill(const Rgba& color) { pixels.fill(color); }

    void Read(const Bits& data) {
        const int mode = data.Read(0, 11);
        if ((mode & 511) == 0x1FC) {  // the whole block has one colour
            // The block can state the area in which the colour continues. The area must be valid, or not stated at all.
            const int left = data.Read(12, 13), right = data.Read(25, 13), bottom = data.Read(38, 13),
                      top = data.Read(51, 13);
            const bool untold = left == 8191 && right == 8191 && bottom == 8191 && top == 8191;
            if (mode & 512 || (!untold && (left >= right || bottom >= top))) return Fill(errorColor);
            return Fill({data.Read(72, 8), data.Read(88, 8), data.Read(104, 8), data.Read(120, 8)});
        }
        Grid grid;
        if (!ReadGrid(mode, grid) || grid.width > side || grid.height > side) return Fill(errorColor);
        const int parts = data.Read(11, 2) + 1;
        if (parts == 4 && grid.twoPlanes) return Fill(errorColor);
        std::array<int, 4> modes{};
        // The number of bits below the weights, which fill the upper end of the block.
        int below = 128 - ranges[grid.range].SizeOf(grid.count());
        ReadModes(data, parts, modes, below);
        const int plane = grid.twoPlanes ? data.Read(below -= 2, 2) : -1;

        int values = 0;
        for (int part = 0; part < parts; ++part) values += (modes[size_t(part)] / 4 + 1) * 2;
        const int start = parts == 1 ? 17 : 29;
        int range = maxLevels;
        while (range >= sixLevels && ranges[range].SizeOf(values) > below - start) --range;
        if (values > 18 || range < sixLevels) return Fill(errorColor);
        const std::vector<Number> numbers = ReadNumbers(data, start, ranges[range], values);
        std::array<std::pair<Rgba, Rgba>, 4> colors;
        std::array<bool, 4> broken{};
        for (size_t part = 0, next = 0; part < size_t(parts); ++part) {
            std::array<int, 8> v{};
            for (int i = 0; i < (modes[part] / 4 + 1) * 2; ++i)
                v[size_t(i)] = ColorValue(numbers[next++], ranges[range]);
            broken[part] = !ReadEndpoints(modes[part], v, colors[part].first, colors[part].second);
        }

        std::vector<int> weights;
        for (const Number& number : ReadNumbers(data.Reversed(), 0, ranges[grid.range], grid.count()))
            weights.push_back(WeightValue(number, ranges[grid.range]));
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const size_t part = parts == 1 ? 0 : size_t(PartOf(data.Read(13, 10), x, y, parts, side * side < 31));
                Rgba& pixel = pixels[size_t(y * side + x)];
                if (broken[part]) {
                    pixel = errorColor;
                    continue;
                }
                for (int channel = 0; channel < 4; ++channel) {
                    const int weight = WeightAt(weights, grid, x, y, channel == plane);
                    const int low = colors[part].first[size_t(channel)] * 257,
                              high = colors[part].second[size_t(channel)] * 257;
                    pixel[size_t(channel)] = (low * (64 - weight) + high * weight + 32) / 64 >> 8;
                }
            }
    }

    // Reads how the colours of each partition are encoded. If the partitions differ, that takes additional bits, which
    // are stored below the weights.
    static void ReadModes(const Bits& data, int parts, std::array<int, 4>& modes, int& below) {
        if (parts == 1) {
            modes[0] = data.Read(13, 4);
            return;
        }
        int code = data.Read(23, 6);
        if (!(code & 3)) return modes.fill(code >> 2);
        const int extra = parts * 3 - 4;
        below -= extra;
        code |= data.Read(below, extra) << 6;
        const int base = (code & 3) - 1;
        for (int part = 0; part < parts; ++part)
            modes[size_t(part)] = ((code >> (2 + part) & 1) + base) * 4 + (code >> (2 + parts + part * 2) & 3);
    }

    // Returns the weight of a pixel, interpolated because the grid of weights is coarser than the pixels.
    int WeightAt(const std::vector<int>& weights, const Grid& grid, int x, int y, bool secondPlane) const {
        const int scale = (1024 + side / 2) / (side - 1);
        const int gx = (scale * x * (grid.width - 1) + 32) >> 6, gy = (scale * y * (grid.height - 1) + 32) >> 6;
        const int fx = gx & 15, fy = gy & 15, both = (fx * fy + 8) >> 4;
        auto at = [&](int dx, int dy, int share) {
            if (share == 0) return 0;
            const int place = (gy / 16 + dy) * grid.width + gx / 16 + dx;
            return share * weights[size_t(grid.twoPlanes ? place * 2 + secondPlane : place)];
        };
        return (at(0, 0, 16 - fx - fy + both) + at(1, 0, fx - both) + at(0, 1, fy - both) + at(1, 1, both) + 8) >> 4;
    }
};

}  // namespace

Image DecodeAstc(std::span<const uint8_t> blocks, int width, int height, int side) {
    if (side < 4 || side > 12) throw FormatError(fmt::format("ASTC blocks can't be {} pixels wide", side));
    const int across = (width + side - 1) / side, down = (height + side - 1) / side;
    if (blocks.size() / 16 < size_t(across) * size_t(down))
        throw FormatError(fmt::format("{} bytes are too few for {} x {} pixels in ASTC blocks of {}", blocks.size(),
                                      width, height, side));
    Image image(width, height);
    Block block{side, {}};
    for (int by = 0; by < down; ++by)
        for (int bx = 0; bx < across; ++bx) {
            Bits data;
            std::memcpy(data.words.data(), &blocks[(size_t(by) * size_t(across) + size_t(bx)) * 16], 16);
            block.Read(data);
            for (int y = 0; y < std::min(side, height - by * side); ++y)
                for (int x = 0; x < std::min(side, width - bx * side); ++x) {
                    const Rgba& pixel = block.pixels[size_t(y * side + x)];
                    uint8_t* out = &image.pixels[(size_t(by * side + y) * size_t(width) + size_t(bx * side + x)) * 4];
                    for (size_t channel = 0; channel < 4; ++channel) out[channel] = uint8_t(pixel[channel]);
                }
        }
    return image;
}

GpuId MakeReadableTexture(Device& device, TextureForm form, std::span<const uint8_t> pixels) {
    const int block = AstcBlockSize(form.format);
    if (!block || device.Supports(form.format, false)) return device.MakeTexture(form, pixels);
    form.format = PixelFormat::Rgba8;
    return device.MakeTexture(form, DecodeAstc(pixels, form.width, form.height, block).pixels);
}

}  // namespace engine
