#include <arpa/inet.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/files/Files.h"
#include "engine/platform/Platform.h"
#include "engine/video/VideoDecoder.h"
#include "sample/server/Listener.h"
#include "tests/WaitUntil.h"

namespace engine {

struct WebFilmTest : testing::Test {
    ScratchFolder folder;
    WebFilmTest() { Platform::persistentData = folder.path().string(); }
    ~WebFilmTest() { Platform::persistentData = "userdata"; }

    std::string Film(const std::string& options) {
        const std::string path = (folder / "film.mp4").string();
        EXPECT_EQ(std::system(fmt::format("ffmpeg -v error -f lavfi -i testsrc=s=426x240:d=1:r=20 "
                                          "-f lavfi -i sine=d=1 {} {}",
                                          options, path)
                                  .c_str()),
                  0);
        return std::string(AsText(ReadFile(path)));
    }
};

// The video's index lies at its end, and its sound is read before its pictures.
TEST_F(WebFilmTest, VideoIsDownloadedOnceForSoundPicturesAndLoops) {
    const std::string film = Film("");
    std::atomic<int> asked = 0;
    sample::Listener server(0, [&](sample::Connection& connection) {
        ++asked;
        connection.Read();
        connection.Write(fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n", film.size()));
        connection.Write(film);
    });
    VideoDecoder decoder(fmt::format("http://127.0.0.1:{}/film.mp4", server.port()));
    for (int round = 0; round < 2; ++round) {
        int pictures = 0;
        ASSERT_TRUE(WaitUntil([&] { return decoder.state() != VideoDecoder::State::Opening; }, [] {}));
        ASSERT_EQ(decoder.error(), "");
        ASSERT_TRUE(
            WaitUntil([&] { return pictures += decoder.Take((pictures + 0.5) / 20) ? 1 : 0, decoder.ended(); }, [] {}));
        EXPECT_GE(pictures, 12);  // The last pictures may still be waiting.
        decoder.Rewind();
    }
    EXPECT_GT(decoder.samples().size(), 80'000u);
    EXPECT_EQ(asked, 1);
}

static size_t MemoryInUse() {
    size_t all = 0, inUse = 0;
    std::ifstream("/proc/self/statm") >> all >> inUse;
    return inUse * 4096;
}

// Most of this video file is a "free" box: padding, which players skip.
TEST_F(WebFilmTest, LongVideoIsNotHeldInMemory) {
    const std::string film = Film("-movflags frag_keyframe+empty_moov+default_base_moof");
    const size_t pictures = film.find("moof") - 4;
    const std::string nothing(1 << 20, '\0');
    constexpr size_t blocks = 300;
    sample::Listener server(0, [&](sample::Connection& connection) {
        connection.Read();
        connection.Write(
            fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n", film.size() + 8 + blocks * nothing.size()));
        connection.Write(film.substr(0, pictures));
        const uint32_t size = htonl(uint32_t(8 + blocks * nothing.size()));
        connection.Write(std::string(reinterpret_cast<const char*>(&size), 4) + "free");
        for (size_t i = 0; i < blocks; ++i) connection.Write(nothing);
        connection.Write(film.substr(pictures));
    });
    const size_t before = MemoryInUse();
    VideoDecoder decoder(fmt::format("http://127.0.0.1:{}/film.mp4", server.port()));
    ASSERT_TRUE(WaitUntil([&] { return decoder.state() != VideoDecoder::State::Opening; }, [] {}));
    EXPECT_EQ(decoder.error(), "");
    EXPECT_GT(decoder.samples().size(), 80'000u);
    EXPECT_LT(MemoryInUse(), before + 100 * nothing.size());
}

}  // namespace engine
