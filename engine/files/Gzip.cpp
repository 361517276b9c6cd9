#include "engine/files/Gzip.h"

#include <zlib.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr int gzipFormat = 15 + 16;  // the largest window, with gzip's head and tail

void SetInput(z_stream& stream, ByteView input) {
    if (input.size() > std::numeric_limits<uInt>::max()) throw BadArgument("gzip: more than 4 GB in one piece");
    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
}

}  // namespace

Bytes Gzip(ByteView plain, int level) {
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw BadArgument(fmt::format("gzip: level {} is not 0 to 9", level));
    std::unique_ptr<z_stream, decltype(&deflateEnd)> guard(&stream, deflateEnd);
    SetInput(stream, plain);
    Bytes packed(deflateBound(&stream, plain.size()));
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw Failure("gzip: packing did not finish");
    packed.resize(stream.total_out);
    return packed;
}

Bytes Gunzip(ByteView packed, size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, gzipFormat) != Z_OK) throw Failure("gzip: no memory");
    std::unique_ptr<z_stream, decltype(&inflateEnd)> guard(&stream, inflateEnd);
    SetInput(stream, packed);
    Bytes plain;
    std::array<uint8_t, 16384> block;
    for (int state = Z_OK; state != Z_STREAM_END;) {
        stream.next_out = block.data();
        stream.avail_out = block.size();
        state = inflate(&stream, Z_NO_FLUSH);
        if (state != Z_OK && state != Z_STREAM_END) throw FormatError("gzip: damaged or cut off");
        size_t got = block.size() - stream.avail_out;
        if (plain.size() + got > limit) throw FormatError(fmt::format("gzip: unpacks to more than {} bytes", limit));
        plain.insert(plain.end(), block.begin(), block.begin() + got);
    }
    return plain;
}

}  // namespace engine
