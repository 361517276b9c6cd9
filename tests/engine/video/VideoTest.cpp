#include "engine/video/VideoPlayer.h"

extern "C" {
#include <libavutil/frame.h>
}
#include <netinet/in.h>
#include <unistd.h>

#include <thread>

#include "engine/audio/AudioMixer.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"
#include "engine/video/FrameScaler.h"
#include "tests/SelfSignedServer.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

struct VideoTest : testing::Test {
    TestWorld world;
    NullDevice device;
    VideoPlayer* player;

    VideoTest() {
        InstallRender(world, device);
        AudioMixer::Install(world, AudioMixer::Output::Memory);
        RegisterVideoTypes();
        RegisterInterfaceTypes();
        player = &SceneObject::Create("screen").AddComponent<VideoPlayer>();
    }
    ~VideoTest() { AudioMixer::Shutdown(); }
    bool Wait(const std::function<bool()>& done, int tries = 2000) {
        for (int i = 0; i < tries && !done(); ++i) {
            world.Frame(0.02f);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return done();
    }
};

TEST_F(VideoTest, VideoPlaysInTimeAndStopsAtItsEnd) {
    // Half a second of red, then half a second of blue.
    ScratchFolder folder;
    std::string path = (folder / "film.mp4").string();
    std::string command =
        "ffmpeg -v error -y -f lavfi -i color=red:s=64x48:d=0.5:r=20 -f lavfi -i color=blue:s=64x48:d=0.5:r=20 -f "
        "lavfi -i sine=d=1 "
        "-filter_complex '[0][1]concat' -pix_fmt yuv420p " +
        path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    auto& wall = player->sceneObject().AddComponent<MeshRenderer>();
    player->url = "file://" + path;
    player->Prepare();
    EXPECT_FALSE(player->isPrepared());
    ASSERT_TRUE(Wait([&] { return player->isPrepared(); }));
    EXPECT_NEAR(player->length(), 1, 0.1f);
    player->Play();
    world.Frame(0.2f);
    ASSERT_TRUE(player->texture());
    EXPECT_EQ(player->texture()->width(), 64);
    PropertyBlock seen;
    wall.GetPropertyBlock(seen);
    EXPECT_EQ(seen.GetTexture("_MainTex"), player->texture());
    ASSERT_TRUE(Wait([&] { return player->time() > 0.7f; }));
    player->Pause();
    float time = player->time();
    world.Frame(0.2f);
    EXPECT_EQ(player->time(), time);
    player->Play();
    EXPECT_TRUE(player->GetComponent<AudioSource>()->isPlaying());
    EXPECT_TRUE(Wait([&] { return !player->isPlaying(); }));

    // The next video has no sound.
    ASSERT_EQ(std::system(("ffmpeg -v error -y -i " + path + " -an -c copy " + path + ".mkv").c_str()), 0);
    player->url = path + ".mkv";
    player->Prepare();
    player->Play();
    auto& screen = player->sceneObject().AddComponent<RawImage>();
    ASSERT_TRUE(Wait([&] { return player->time() > 0.1f; }));
    EXPECT_EQ(screen.texture(), player->texture());
    EXPECT_FALSE(player->GetComponent<AudioSource>()->isPlaying());
}

TEST_F(VideoTest, MissingVideoDoesNotShowTheLastPicture) {
    ScratchFolder folder;
    const std::string film = (folder / "film.mp4").string();
    ASSERT_EQ(std::system(("ffmpeg -v error -y -f lavfi -i color=red:s=64x48:d=2:r=20 " + film).c_str()), 0);
    const auto& screen = player->sceneObject().AddComponent<RawImage>();
    for (const bool isCutOff : {false, true}) {
        SCOPED_TRACE(isCutOff);
        player->url = film;
        player->Play();
        ASSERT_TRUE(Wait([&] { return screen.texture(); }));
        if (!isCutOff) player->Stop();
        player->url = (folder / "nowhere.mp4").string();
        player->Play();
        ASSERT_TRUE(Wait([&] { return !player->isPlaying(); }));
        EXPECT_FALSE(screen.texture());
        EXPECT_EQ(world.TakeComplaints().size(), 1u);
    }
}

TEST_F(VideoTest, TextureSetByOthersStaysUntilTheNextVideoPlays) {
    ScratchFolder folder;
    player->url = (folder / "film.mp4").string();
    ASSERT_EQ(std::system(("ffmpeg -v error -y -f lavfi -i color=red:s=64x48:d=1:r=20 " + player->url).c_str()), 0);
    auto& screen = player->sceneObject().AddComponent<RawImage>();
    player->Play();
    ASSERT_TRUE(Wait([&] { return screen.texture(); }));
    player->Stop();
    screen.SetTexture(&Texture::white());  // A script shows a poster picture until the video plays.
    player->Prepare();
    EXPECT_EQ(screen.texture(), &Texture::white());
    player->Play();
    ASSERT_TRUE(Wait([&] { return player->texture(); }));
    EXPECT_EQ(screen.texture(), player->texture());
}

// The address sanitizer doesn't watch the video library, so the test itself checks the bytes behind the rows.
TEST_F(VideoTest, ScalerFillsPicturesOfAnyWidthWithoutOverrun) {
    for (int width : {1, 2, 33, 200, 360, 426, 500, 540, 854, 1080, 1366}) {
        AVFrame* frame = av_frame_alloc();
        frame->width = width;
        frame->height = 4;
        frame->format = AV_PIX_FMT_YUV420P;
        ASSERT_EQ(av_frame_get_buffer(frame, 0), 0);
        for (int plane = 0; plane < 3; ++plane)
            std::memset(frame->data[plane], 180, size_t(frame->linesize[plane]) * (plane == 0 ? 4 : 2));
        FrameScaler scaler(width, 4);
        struct alignas(64) Row {
            std::array<uint8_t, 64> bytes;
        };
        const size_t size = size_t(scaler.rowSize) * 4;
        std::vector<Row> room(size / 64 + 4, Row{{}});
        EXPECT_TRUE(scaler.Scale(*frame, {room[0].bytes.data(), size}));
        for (size_t i = size; i < room.size() * 64; ++i)
            ASSERT_EQ(room[i / 64].bytes[i % 64], 0) << width << " wide, " << i - size << " behind";
        const std::vector<uint8_t> picture = scaler.PictureOf(*frame);
        ASSERT_EQ(picture.size(), size_t(width) * 16);
        for (size_t i = 3; i < picture.size(); i += 4)
            ASSERT_EQ(picture[i], 255) << width << " wide, column " << i / 4 % size_t(width);
        av_frame_free(&frame);
    }
}

// Writes the display matrix into the header of an MP4 file's first track, as phones do. The `ffmpeg` programs of
// different versions have different options for it.
void MarkAsHeld(const std::string& path, int degrees) {
    const Bytes bytes = ReadFile(path);
    std::string film(bytes.begin(), bytes.end());
    const size_t header = film.find("tkhd");
    ASSERT_NE(header, std::string::npos);
    constexpr std::array<int, 4> sines[] = {{1, 0, 0, 1}, {0, -1, 1, 0}, {-1, 0, 0, -1}, {0, 1, -1, 0}};
    // byte offsets of the four numbers in the matrix, which has three columns
    constexpr size_t places[] = {0, 4, 12, 16};
    for (size_t i = 0; i < 4; ++i) {
        const uint32_t number = htonl(uint32_t(sines[degrees / 90][i]) << 16);
        std::memcpy(&film[header + 44 + places[i]], &number, sizeof(number));
    }
    WriteAtomically(path, film);
}

// The white corner is the upper left of what the phone recorded, however it was held.
TEST_F(VideoTest, PhoneVideosAreShownUpright) {
    ScratchFolder folder;
    for (const int held : {0, 90, 180, 270}) {
        SCOPED_TRACE(held);
        const std::string path = (folder / "film.mp4").string();
        // The frames are stored turned, and the metadata names the rotation.
        constexpr const char* turns[] = {"null", "transpose=clock", "hflip,vflip", "transpose=cclock"};
        const std::string command = fmt::format(
            "ffmpeg -v error -y -f lavfi -i color=black:s=64x32:d=0.2:r=20 -vf "
            "'drawbox=w=32:h=16:color=white:t=fill,{}' -pix_fmt yuv420p {}",
            turns[held / 90], path);
        ASSERT_EQ(std::system(command.c_str()), 0);
        MarkAsHeld(path, held);
        VideoDecoder decoder(path);
        ASSERT_TRUE(Wait([&] { return decoder.state() != VideoDecoder::State::Opening; }));
        EXPECT_EQ(decoder.width(), 64);
        EXPECT_EQ(decoder.height(), 32);
        const std::optional<VideoDecoder::Picture> picture = decoder.Take(0);
        ASSERT_TRUE(picture);
        const auto light = [&](size_t x, size_t y) { return picture->pixels[(y * 64 + x) * 4] > 128; };
        EXPECT_TRUE(light(8, 24) && !light(56, 24) && !light(8, 8) && !light(56, 8));
    }
}

TEST_F(VideoTest, PausedVideoIsRestoredAfterAGraphicsReset) {
    ScratchFolder folder;
    player->url = (folder / "film.mp4").string();
    const std::string command =
        "ffmpeg -v error -y -f lavfi -i color=white:s=64x48:d=1:r=20 -pix_fmt yuv420p " + player->url;
    ASSERT_EQ(std::system(command.c_str()), 0);
    const std::unique_ptr<Device> screen = Device::OffScreen(8, 8);
    player->Play();
    ASSERT_TRUE(Wait([&] { return player->texture(); }));
    player->Pause();
    const Strong<RenderTexture> seen = MakeAsset<RenderTexture>(8, 8);
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        if (isAnew) NullDevice();  // Another device makes all GPU ids invalid.
        world.Frame(0.02f);
        Render::Blit(*player->texture(), *seen);
        EXPECT_GT(seen->Read().At(4, 4).r, 0.8f);
    }
}

// The sound changes between silence and a tone in each second. Some frames take longer than the clocks show.
TEST_F(VideoTest, PicturesKeepUpWithTheSound) {
    ScratchFolder folder;
    player->url = (folder / "film.mkv").string();
    const std::string command =
        "ffmpeg -v error -f lavfi -i color=red:s=64x48:d=12:r=10 -f lavfi -i "
        "\"aevalsrc='mod(floor(t),2)*sin(2800*t)':d=12\" "
        "-c:a pcm_s16le " +
        player->url;
    ASSERT_EQ(std::system(command.c_str()), 0);
    player->Play();
    int apart = 0;
    for (int i = 0; i < 2000 && player->isPlaying(); ++i) {
        const bool isSlow = i % 150 == 149;
        if (i == 180) {  // A pause takes back what the device already had.
            player->Pause();
            world.Frame(0.02f);
            player->Play();
        }
        world.Frame(isSlow ? 0.25f : 0.02f);
        const std::vector<float> heard = AudioMixer::Render(isSlow ? 1.4f : 0.02f);
        const bool isLoud = *std::max_element(heard.begin(), heard.end()) > 0.1f;
        const bool isSame = isLoud == (int(player->time()) % 2 == 1);
        apart = isSame || isSlow ? 0 : apart + 1;
        ASSERT_LT(apart, 3) << player->time();
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    EXPECT_FALSE(player->isPlaying());
    const auto* sound = player->GetComponent<AudioSource>();
    EXPECT_TRUE(sound->clip());
    DestroyImmediate(*player);
    EXPECT_FALSE(sound->clip()) << "it keeps the decoder";
}

TEST_F(VideoTest, OnlyAFewSecondsOfSoundAreDecodedAhead) {
    ScratchFolder folder;
    const std::string path = (folder / "concert.mkv").string();
    const std::string command =
        "ffmpeg -v error -f lavfi -i color=s=16x16:r=1:d=60 -f lavfi -i sine=d=60 -c:a pcm_s16le " + path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    VideoDecoder decoder(path);
    ASSERT_TRUE(Wait([&] { return decoder.state() == VideoDecoder::State::Ready; }));
    int64_t next = 10 * VideoDecoder::frequency;
    std::vector<int16_t> samples(2);
    EXPECT_FALSE(Wait([&] { return decoder.ReadSound(next, samples) > 0; }, 50));
}

// Timestamps start at 1.4 seconds. After one second, the sound changes from stereo to mono and to another frequency.
TEST_F(VideoTest, SoundFormatMayChangeWithinAVideo) {
    ScratchFolder folder;
    const std::string path = (folder / "film.ts").string();
    const auto piece = [&](const char* sound, int begin) {
        return fmt::format(
            "ffmpeg -v error -f lavfi -i color=red:s=64x48:d=1:r=20 -f lavfi -i sine=d=1 {} -output_ts_offset {} -f "
            "mpegts - >> {}",
            sound, begin, path);
    };
    ASSERT_EQ(std::system(piece("-ac 2 -ar 44100", 0).c_str()), 0);
    ASSERT_EQ(std::system(piece("-ac 1 -ar 32000", 1).c_str()), 0);
    VideoDecoder decoder(path);
    std::vector<int16_t> samples(3 * 2 * VideoDecoder::frequency);
    int64_t next = 0;
    ASSERT_TRUE(Wait([&] { return decoder.ReadSound(next, samples), next > 0; }));
    EXPECT_EQ(decoder.error(), "");
    EXPECT_NEAR(double(next) / VideoDecoder::frequency, 2, 0.2);
    bool isSeen = false;
    ASSERT_TRUE(Wait([&] { return isSeen |= decoder.Take(0.1).has_value(); }))
        << "its first picture comes at its beginning";
    ASSERT_TRUE(Wait([&] { return decoder.Take(10), decoder.ended(); }));
    EXPECT_NEAR(decoder.length(), 2, 0.2);
}

TEST_F(VideoTest, VideoDeactivatedWhileOpeningPlaysLater) {
    ScratchFolder folder;
    const auto film = [&](const char* name, int width) {
        const std::string path = (folder / name).string();
        const auto command = fmt::format("ffmpeg -v error -f lavfi -i color=red:s={}x48:d=0.3:r=20 {}", width, path);
        EXPECT_EQ(std::system(command.c_str()), 0);
        return path;
    };
    player->url = film("first.h264", 64);  // This video format doesn't contain the video's length.
    player->Prepare();
    player->sceneObject().SetActive(false);
    player->sceneObject().SetActive(true);
    player->Play();
    ASSERT_TRUE(Wait([&] { return player->time() > 0.2f; }));
    EXPECT_EQ(player->texture()->width(), 64);
    EXPECT_TRUE(Wait([&] { return !player->isPlaying(); }));
    player->url = film("second.mkv", 32);
    player->Play();
    ASSERT_TRUE(Wait([&] { return player->time() > 0.1f; }));
    EXPECT_EQ(player->texture()->width(), 32) << "the texture has the size of the new video";
}

TEST_F(VideoTest, DestroyedPlayerDoesNotWaitForASilentServer) {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(server, 4), 0);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
    player->url = fmt::format("http://127.0.0.1:{}/film.mp4", ntohs(address.sin_port));
    player->Prepare();
    EXPECT_FALSE(Wait([&] { return player->isPrepared() || player->hasFailed(); }, 20));
    const auto begin = std::chrono::steady_clock::now();
    DestroyImmediate(player->sceneObject());
    world.Frame(0.02f);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(10))
        << "the decoder waited for its server";
    close(server);
}

TEST_F(VideoTest, VideoFromAnUntrustedServerIsRefused) {
    ScratchFolder folder;
    const std::string path = (folder / "film.mkv").string();
    ASSERT_EQ(std::system(("ffmpeg -v error -f lavfi -i color=red:s=64x48:d=0.5:r=20 " + path).c_str()), 0);
    SelfSignedServer server(std::string(AsText(ReadFile(path))));
    player->url = server.address() + "film.mkv";
    player->Prepare();
    EXPECT_TRUE(Wait([&] { return player->isPrepared() || player->hasFailed(); }));
    EXPECT_TRUE(player->hasFailed());
    world.TakeComplaints();
}

TEST_F(VideoTest, MissingOrBrokenVideosFailToPrepare) {
    ScratchFolder folder;
    WriteAtomically(folder / "broken.mp4", std::string_view("this is no film"));
    for (std::string url :
         {(folder / "missing.mp4").string(), (folder / "broken.mp4").string(), std::string("concat:/etc/passwd")}) {
        player->url = url;
        player->Prepare();
        EXPECT_TRUE(Wait([&] { return player->hasFailed(); })) << url;
        world.Frame(0.02f);
        EXPECT_FALSE(player->isPrepared());
        EXPECT_EQ(world.TakeComplaints().size(), 1u) << url;
    }
}

}  // namespace
}  // namespace engine
