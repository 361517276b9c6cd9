#include "client/chat/voice/VoiceManager.h"

#include "client/frame/config/GamePath.h"
#include "engine/audio/Microphone.h"
#include "engine/files/Files.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

// Stands in for a microphone: the sound system reads from a file. Must be created before the sound system first looks
// for devices.
struct StandInMicrophone {
    ScratchFolder folder;
    StandInMicrophone() {
        const std::string said = (folder / "said.raw").string(), config = (folder / "asound.conf").string();
        WriteAtomically(folder / "said.raw", std::string(200'000, 'a'));
        WriteAtomically(
            folder / "asound.conf",
            fmt::format("pcm.!default {{ type file slave.pcm hush file /dev/null infile \"{}\" format raw }}\n"
                        "pcm.hush {{ type null }}\n",
                        said));
        setenv("ALSA_CONFIG_PATH", config.c_str(), 1);
        setenv("ALSOFT_DRIVERS", "null,alsa", 1);
    }
} microphone;

TEST(VoiceManager, RecordingIsSavedInThePlayersFolder) {
    TestWorld world;
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    VoiceManager voices;
    VoiceManager::ErrorType why;
    EXPECT_FALSE(voices.SaveVoiceFile("1", "7"));
    if (!voices.StartRecord(why)) {
        EXPECT_EQ(why, VoiceManager::ErrorType::没有找到录音设备);
        GTEST_SKIP() << "no sound system that reads from a file";
    }
    ASSERT_TRUE(WaitUntil([] { return Microphone::position() > VoiceManager::SamplingRate; }));
    EXPECT_GE(voices.StopRecord(), 1);
    const std::optional<std::string> name = voices.SaveVoiceFile("1", "7");
    ASSERT_TRUE(name);
    EXPECT_TRUE(fs::exists(folder / "userData/1/Voice/7" / *name));
    const Strong<AudioClip> clip = VoiceManager::ReadVoiceFileToAudioClicp(*name, "1", "7");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->frequency(), VoiceManager::SamplingRate);
    EXPECT_NEAR(clip->samples()[100], float(0x6161) / 32768, 0.001f);
    EXPECT_FALSE(VoiceManager::ReadVoiceFile("gone.wav", "1", "7"));
    ASSERT_TRUE(voices.StartRecord(why));
    EXPECT_FALSE(voices.GetData());  // GetData() must not return the previous recording.
    Microphone::Stop();
}

}  // namespace
}  // namespace client
