#include "engine/files/Gzip.h"

#include <zlib.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

struct Format {
    const char* name;
    int bits;
};
// 15 selects the largest window, 16 more select the header and trailer of gzip
constexpr Format gzip{"gzip", 15 + 16}, plainZlib{"zlib", 15};

void SetInput(z_stream& stream, ByteView input, const Format& format) {
    if (input.size() > std::numeric_limits<uInt>::max())
        throw BadArgument(fmt::format("{}: data of more than 4 GB is not supported", format.name));
    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
}

Bytes Pack(ByteView plain, int level, const Format& format) {
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, format.bits, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw BadArgument(fmt::format("{}: compression level {} is not between 0 and 9", format.name, level));
    std::unique_ptr<z_stream, decltype(&deflateEnd)> guard(&stream, deflateEnd);
    SetInput(stream, plain, format);
    Bytes packed(deflateBound(&stream, plain.size()));
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw Failure(fmt::format("{}: compression failed", format.name));
    packed.resize(stream.total_out);
    return packed;
}

Bytes Unpack(ByteView packed, size_t limit, const Format& format) {
    z_stream stream{};
    if (inflateInit2(&stream, format.bits) != Z_OK) throw Failure(fmt::format("{}: out of memory", format.name));
    std::unique_ptr<z_stream, decltype(&inflateEnd)> guard(&stream, inflateEnd);
    SetInput(stream, packed, format);
    Bytes plain;
    std::array<uint8_t, 16384> block;
    for (int state = Z_OK; state != Z_STREAM_END;) {
        stream.next_out = block.data();
        stream.avail_out = block.size();
        state = inflate(&stream, Z_NO_FLUSH);
        if (state != Z_OK && state != Z_STREAM_END)
            throw FormatError(fmt::format("{}: damaged or cut off", format.name));
        size_t got = block.size() - stream.avail_out;
        if (plain.size() + got > limit)
            throw FormatError(fmt::format("{}: unpacks to more than {} bytes", format.name, limit));
        plain.insert(plain.end(), block.begin(), block.begin() + got);
        // A gzip file may consist of several streams, whose contents are joined.
        const bool another = state == Z_STREAM_END && format.bits == gzip.bits && stream.avail_in > 0;
        if (another && *stream.next_in == 0x1f && inflateReset(&stream) == Z_OK) state = Z_OK;
    }
    return plain;
}

}  // namespace

Bytes Gzip(ByteView plain, int level) {
    return Pack(plain, level, gzip);
}
Bytes Gunzip(ByteView packed, size_t limit) {
    return Unpack(packed, limit, gzip);
}
Bytes PackZlib(ByteView plain, int level) {
    return Pack(plain, level, plainZlib);
}
Bytes UnpackZlib(ByteView packed, size_t limit) {
    return Unpack(packed, limit, plainZlib);
}

}  // namespace engine
