#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "engine/video/VideoDecoder.h"
#include "sample/server/Listener.h"
#include "tests/WaitUntil.h"

namespace engine {

// Its table of contents lies at its end, and its sound is read before its pictures.
TEST(WebFilmTest, IsFetchedOnceForSoundPicturesAndEveryRound) {
    ScratchFolder folder;
    const std::string path = (folder / "film.mp4").string();
    const std::string command = "ffmpeg -v error -f lavfi -i testsrc=s=426x240:d=1:r=20 -f lavfi -i sine=d=1 " + path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    const std::string film(AsText(ReadFile(path)));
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
        EXPECT_GE(pictures, 12);  // the last ones may still wait
        decoder.Rewind();
    }
    EXPECT_GT(decoder.samples().size(), 80'000u);
    EXPECT_EQ(asked, 1);
}

}  // namespace engine
