#include "engine/video/VideoPlayer.h"

#include <netinet/in.h>
#include <unistd.h>

#include <thread>

#include "engine/audio/AudioMixer.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"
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
        AudioMixer::Install(world, AudioMixer::Output::Silence);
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

TEST_F(VideoTest, ShowsAFilmInItsTimeAndEnds) {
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

    // The next one is silent.
    ASSERT_EQ(std::system(("ffmpeg -v error -y -i " + path + " -an -c copy " + path + ".mkv").c_str()), 0);
    player->url = path + ".mkv";
    player->Prepare();
    player->Play();
    auto& screen = player->sceneObject().AddComponent<RawImage>();
    ASSERT_TRUE(Wait([&] { return player->time() > 0.1f; }));
    EXPECT_EQ(screen.texture(), player->texture());
    EXPECT_FALSE(player->GetComponent<AudioSource>()->isPlaying());
}

TEST_F(VideoTest, AServerThatSaysNothingHoldsNobodyUp) {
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

TEST_F(VideoTest, AServerThatNobodyVouchesForShowsNoFilm) {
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

TEST_F(VideoTest, WhatIsMissingOrBrokenNeverBecomesPrepared) {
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
