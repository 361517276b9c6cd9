#include "engine/video/VideoPlayer.h"

#include <thread>

#include "engine/audio/AudioMixer.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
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
        player = &SceneObject::Create("screen").AddComponent<VideoPlayer>();
    }
    ~VideoTest() { AudioMixer::Shutdown(); }
    bool Wait(const std::function<bool()>& done) {
        for (int i = 0; i < 500 && !done(); ++i) {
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
    std::string command = "ffmpeg -v error -y -f lavfi -i color=red:s=64x48:d=0.5:r=20 -f lavfi -i color=blue:s=64x48:d=0.5:r=20 -f lavfi -i sine=d=1 "
                          "-filter_complex '[0][1]concat' -pix_fmt yuv420p " + path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    player->url = "file://" + path;
    player->Prepare();
    EXPECT_FALSE(player->isPrepared());
    ASSERT_TRUE(Wait([&] { return player->isPrepared(); }));
    EXPECT_NEAR(player->length(), 1, 0.1f);
    player->Play();
    world.Frame(0.2f);
    ASSERT_TRUE(player->texture());
    EXPECT_EQ(player->texture()->width(), 64);
    ASSERT_TRUE(Wait([&] { return player->time() > 0.7f; }));
    player->Pause();
    float time = player->time();
    world.Frame(0.2f);
    EXPECT_EQ(player->time(), time);
    player->Play();
    EXPECT_TRUE(Wait([&] { return !player->isPlaying(); }));
}

TEST_F(VideoTest, WhatIsMissingOrBrokenNeverBecomesPrepared) {
    ScratchFolder folder;
    WriteAtomically(folder / "broken.mp4", std::string_view("this is no film"));
    for (std::string url : {(folder / "missing.mp4").string(), (folder / "broken.mp4").string(), std::string("concat:/etc/passwd")}) {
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
