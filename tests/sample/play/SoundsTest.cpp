// What a player hears: each map has its music, steps are heard while the hero walks, and hits while he fights.
#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Evening;

struct Ears {
    ValleyGame& game;

    // Returns the peak volume within one second, with only this kind of sounds.
    float Hear(SoundGroupType kind) {
        for (int each = 0; each < 4; ++each) SoundManager::Instance()->SetMute(each, each != int(kind));
        game.Frame();
        AudioMixer::Render(0.1f);
        float loudest = 0;
        for (int i = 0; i < 20; ++i) {
            game.Frame();
            for (const float sample : AudioMixer::Render(0.05f)) loudest = std::max(loudest, std::fabs(sample));
        }
        return loudest;
    }
    static std::string Tune() {
        const AudioClip* clip = SceneObject::Find("BgMusic")->GetComponent<AudioSource>()->clip();
        return clip ? clip->name() : "";
    }
    static int Blows() {
        int count = 0;
        for (AudioSource* each : SceneObject::Find("Sound2D_102")->GetComponentsInChildren<AudioSource>())
            count += each->isPlaying();
        return count;
    }
};

TEST(Sounds, MusicStepsAndHitsAreHeard) {
    ValleyGame game;
    Ears ears{game};
    game.valley->SetHome(1, {62, 50});
    game.Play(Evening::Login());
    game.Pass(3);
    EXPECT_GT(ears.Hear(SoundGroupType::eMusic), 0.03f);
    EXPECT_LT(ears.Hear(SoundGroupType::eSound), 0.01f) << "no steps while the hero stands";
    EXPECT_EQ(ears.Tune(), "Village");

    const SequenceHandle way = RunSequence(Evening::scenes().at(2).play());
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->StateIsMoving(); }));
    EXPECT_GT(ears.Hear(SoundGroupType::eSound), 0.03f) << "steps while the hero walks";
    ASSERT_TRUE(game.Until([&] { return way.isDone() && ears.Tune() == "Meadow"; }));

    const SequenceHandle fight = RunSequence(Evening::scenes().at(3).play());
    float loudest = 0;
    int most = 0;
    while (!fight.isDone() && game.errors.empty()) {
        game.Frame();
        most = std::max(most, ears.Blows());
        if (ears.Blows() > 0)
            for (const float sample : AudioMixer::Render(0.05f)) loudest = std::max(loudest, std::fabs(sample));
    }
    EXPECT_GT(loudest, 0.1f);
    EXPECT_GT(most, 0);
    EXPECT_LE(most, 3) << "their sound group has three players";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
