#include <arpa/inet.h>

#include <fstream>

#include "engine/audio/AudioMixer.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/math/Scalar.h"
#include "engine/platform/Platform.h"
#include "engine/render/Render.h"
#include "engine/video/VideoPlayer.h"
#include "sample/server/Listener.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {

struct WebFilmTest : testing::Test {
    ScratchFolder folder;
    WebFilmTest() { Platform::persistentData = folder.path().string(); }
    ~WebFilmTest() { Platform::persistentData = "userdata"; }

    std::string Film(const std::string& options, int seconds = 1) {
        const std::string path = (folder / "film.mp4").string();
        EXPECT_EQ(std::system(fmt::format("ffmpeg -v error -f lavfi -i testsrc=s=426x240:d={0}:r=20 "
                                          "-f lavfi -i sine=d={0} {1} {2}",
                                          seconds, options, path)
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
        int64_t next = 0;
        std::vector<int16_t> samples(2 * VideoDecoder::frequency);
        EXPECT_GT(decoder.ReadSound(next, samples), 40'000u);  // Only the last half a second is kept.
        decoder.Rewind();
    }
    EXPECT_EQ(asked, 1);
}

// The video's index lies at its end.
TEST_F(WebFilmTest, VideoPlaysWhileItArrivesAndWaitsForItsServer) {
    std::string film;
    std::atomic<bool> goesOn = false;
    sample::Listener server(0, [&](sample::Connection& connection) {
        const std::string request = connection.Read(), range = "Range: bytes=";
        const size_t begin = size_t(std::atoi(request.c_str() + request.find(range) + range.size()));
        connection.Write(fmt::format("HTTP/1.1 206 Partial Content\r\nContent-Range: bytes {}-{}/{}\r\n\r\n", begin,
                                     film.size() - 1, film.size()));
        if (begin > 0) return connection.Write(film.substr(begin));
        connection.Write(film.substr(0, film.size() / 2));
        goesOn.wait(false);
        connection.Write(film.substr(film.size() / 2));
    });
    TestWorld world;
    NullDevice device;
    InstallRender(world, device);
    AudioMixer::Install(world, AudioMixer::Output::Silence);
    RegisterVideoTypes();
    for (const char* sound : {"", " -an"}) {
        SCOPED_TRACE(sound);
        film = Film(std::string("-y -vf noise=alls=10 -c:v mjpeg -q:v 2") + sound, 4);
        goesOn = false;
        VideoPlayer& player = SceneObject::Create("screen").AddComponent<VideoPlayer>();
        player.url = fmt::format("http://127.0.0.1:{}/film.mp4", server.port());
        player.Play();
        float time = 0;
        const auto watch = [&](int frames, float end) {
            for (int i = 0; i < frames && player.isPlaying() && time < end; ++i) {
                time = player.time();
                world.Frame(0.02f);
                std::this_thread::sleep_for(std::chrono::milliseconds(3));
            }
        };
        watch(3000, 1.3f);
        watch(100, 4);
        EXPECT_NEAR(time, 1.7f, 0.4f) << "half of the film has arrived";
        goesOn = true;
        goesOn.notify_all();
        watch(3000, kInfinity);
        EXPECT_GT(time, 3.9f);
        EXPECT_FALSE(player.isPlaying());
    }
    AudioMixer::Shutdown();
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
    EXPECT_LT(MemoryInUse(), before + 100 * nothing.size());
}

}  // namespace engine
