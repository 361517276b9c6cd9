#include "client/chat/PonticelloHelper.h"

#include "client/effects/sound/SoundDataModel.h"
#include "engine/audio/AudioClip.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(PonticelloHelper, VoiceChangerChangesTheTempoAndKeepsTheFormat) {
    TestWorld world;
    Bytes wav(44 + 32000);
    const uint32_t head[] = {0x46464952, 36 + 32000, 0x45564157, 0x20746d66, 16,   0x00010001,
                             16000,      32000,      0x00100002, 0x61746164, 32000};
    std::memcpy(wav.data(), head, 44);
    for (int i = 0; i < 16000; ++i) {
        int16_t sample = int16_t(8000 * std::sin(float(i) * 0.1f));
        std::memcpy(&wav[44 + size_t(i) * 2], &sample, 2);
    }
    EXPECT_EQ(PonticelloHelper::Ponticello(wav, 2, 0), wav) << "only phones change the voice";
    std::optional<Bytes> faster = PonticelloHelper::PonticelloAndroid(wav, 2, 3);
    ASSERT_TRUE(faster);
    Strong<AudioClip> clip = AudioClip::Decode(*faster, "faster");
    EXPECT_EQ(clip->frequency(), 16000);
    EXPECT_NEAR(clip->length(), 0.5f, 0.1f);
    EXPECT_TRUE(PonticelloHelper::PonticelloAndroid(wav, 0, 0));  // A tempo of 0 stands for the normal tempo.
    EXPECT_FALSE(PonticelloHelper::PonticelloAndroid(Bytes(40), 2, 3));
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
}

}  // namespace client
