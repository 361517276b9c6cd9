// Opening an archive and reading all entries, compared with reading the same file and inflating the same bytes.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include "engine/files/Files.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"

namespace engine {
namespace {

// Writes an archive of 200 generated text entries to a scratch folder and records where the packed
// bytes of each entry lie. ArchiveOurs opens and reads it through ZipReader, while ArchiveInflate
// reads the whole file and runs zlib over the recorded pieces. Both share the one Archive that
// archive() builds on its first call, before the timed loops, and both go back to the file in each
// iteration.
struct Archive {
    struct Piece {
        size_t begin, packed, size;
    };
    ScratchFolder folder;
    fs::path path = folder / "bundle.ab";
    std::vector<Piece> pieces;

    Archive() {
        ZipWriter zip(6);
        uint32_t noise = 1;
        for (int i = 0; i < 200; ++i) {
            std::string text;
            // The shift leaves the top 10 bits, so the numbers run from 0 to 1023. The fixed seed
            // gives the same text in each run.
            for (int j = 0; j < 3000; ++j) text += fmt::format("{} ", (noise = noise * 1664525 + 1013904223) >> 22);
            zip.Add(fmt::format("assets/{}.json", i), text);
        }
        zip.WriteTo(path);
        Bytes bytes = ReadFile(path);
        ZipReader reader = ZipReader::FromFile(path);
        size_t at = 0;
        for (auto& entry : reader.entries()) {
            // A local header has 30 fixed bytes, then the name, then an extra field whose length
            // is stored at offsets 28 and 29, low byte first. For "assets/0.json", with 13
            // characters and no extra field, the data begins at 30 + 13 = 43.
            size_t begin = at + 30 + entry.name.size() + (bytes[at + 28] | bytes[at + 29] << 8);
            pieces.push_back({begin, entry.packedSize, entry.size});
            // The next header is expected right behind the packed bytes, so the entries must be
            // listed in file order with nothing between them.
            at = begin + entry.packedSize;
        }
    }
};

Archive& archive() {
    static Archive archive;
    return archive;
}

void ArchiveOurs(benchmark::State& state) {
    Archive& made = archive();
    for (auto _ : state) {
        ZipReader zip = ZipReader::FromFile(made.path);
        for (size_t i = 0; i < zip.entries().size(); ++i) benchmark::DoNotOptimize(zip.Read(i).data());
    }
}

void ArchiveInflate(benchmark::State& state) {
    Archive& made = archive();
    for (auto _ : state) {
        Bytes bytes = ReadFile(made.path);
        for (const Archive::Piece& piece : made.pieces) {
            Bytes content(piece.size);
            z_stream stream{};
            // Negative window bits select raw deflate data, since zip entries carry no zlib header
            // or checksum trailer.
            inflateInit2(&stream, -15);
            stream.next_in = bytes.data() + piece.begin;
            stream.avail_in = static_cast<uInt>(piece.packed);
            stream.next_out = content.data();
            stream.avail_out = static_cast<uInt>(piece.size);
            // The output buffer has exactly the unpacked size, so a single call has to reach the
            // end of the stream.
            if (inflate(&stream, Z_FINISH) != Z_STREAM_END) state.SkipWithError("not inflated");
            inflateEnd(&stream);
            benchmark::DoNotOptimize(content.data());
        }
    }
}

BENCHMARK(ArchiveOurs);
BENCHMARK(ArchiveInflate);

}  // namespace
}  // namespace engine
