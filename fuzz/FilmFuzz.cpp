// Decodes untrusted video files: headers with false sizes, damaged frames, missing ends.
#include "engine/files/Files.h"
#include "engine/video/VideoDecoder.h"

// The decoder takes a path, so the bytes go through a file in one scratch folder, which each input
// overwrites.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static ScratchFolder folder;
    const fs::path path = folder / "film";
    WriteAtomically(path, ByteView(data, size));
    VideoDecoder film(path.string());
    while (film.state() == VideoDecoder::State::Opening) std::this_thread::sleep_for(std::chrono::microseconds(100));
    // Opening has ended by now; any state but `Ready` means there is nothing to decode.
    if (film.state() != VideoDecoder::State::Ready) return 0;
    // Each pixel takes four bytes, so a film of 2 by 3 pixels must give 24.
    while (std::optional<VideoDecoder::Picture> picture = film.Take(1e9))
        if (picture->pixels.size() != size_t(film.width()) * size_t(film.height()) * 4) __builtin_trap();
    return 0;
}
