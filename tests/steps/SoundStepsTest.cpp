// Action graphs that play sounds. Nodes with `UseGameSharedSound` share a single sound in the whole game.
#include "client/assets/loaders/AssetLoader.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/sound/SoundManager.h"
#include "client/figures/stage/UIActorScene.h"
#include "engine/audio/AudioMixer.h"
#include "tests/action/GraphWorld.h"
#include "tests/assets/BundleWorld.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

struct SoundStepsTest : testing::Test {
    WithGraphs<WithEntities<BundleWorld>> world;
    SoundManager* sounds = nullptr;
    Creature& hero = world.Create(TYPE_MAIN_PLAYER);

    struct Rows : ISoundDataModel {
        AssetData row{
            .assetBundleName = "horn.ab", .assetName = "horn", .soundGroupID = 10, .playWhenDownloaded = true};
        const AssetData* GetAssetData(int id) override { return id >= 1 && id <= 3 ? &row : nullptr; }
    };

    SoundStepsTest() {
        RegisterEffectTypes();
        AudioMixer::Install(world, AudioMixer::Output::Memory);
        SceneObject::Create("loaders").AddComponent<AssetLoader>();
        const auto horn = AudioClip::Encode(std::vector<float>(8000 * 9, 0.3f), 1, 8000);
        world.BundleWorld::Add("horn.ab", {{"horn", "audio", std::string(AsText(horn))}});
        world.StartBundles();
        for (const char* name : {"BgMusic", "VoiceSound", "PreloadSound"}) SceneObject::Create(name);
        sounds = &SceneObject::Create("sounds").AddComponent<SoundManager>([](SoundManager& made) {
            made.m_SoundGroupConfig = {{.groupID = 10,
                                        .maxSound = 2,
                                        .canPlayMultiSameSoundMode = CanPlayMultiSameSoundMode::Yes,
                                        .soundDropMode = SoundGroupDropMode::stealLowestPrioriy,
                                        .enable = true}};
        });
        sounds->SetAssetDataSource(std::make_unique<Rows>());
    }
    ~SoundStepsTest() {
        SoundManager::sGameSharedHandleId = 0;
        AudioMixer::Shutdown();
    }
    static void StandAway(const Creature& creature, float metres) {
        SoundManager::UpdateAudioListenerPos(creature.transform().position() + Vec3{metres, 0, 0});
    }
    float Hear() {
        for (int i = 0; i < 3; ++i) world.Frame(0.05f);
        AudioMixer::Render(0.1f);  // Skips the mixer's own fade-in.
        return AudioMixer::Render(0.01f)[0];
    }
    int Run(const std::string& graph, Creature& creature) {
        world.Run(graph, &creature);
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
        return SoundManager::sGameSharedHandleId;
    }
};

TEST_F(SoundStepsTest, NextSharedSoundStopsTheLastOne) {
    const char* horn = R"({"PlaySoundEffect": {"SoundID": 1, "Loop": true, "UseGameSharedSound": true}})";
    const int first = Run(horn, hero), second = Run(horn, hero);
    EXPECT_TRUE(first != second && !sounds->IsEffectPlaying(first) && sounds->IsEffectPlaying(second));
    EXPECT_EQ(Run(R"({"StopSoundEffect": {"UseGameSharedSound": true}})", hero), 0);
    EXPECT_FALSE(sounds->IsEffectPlaying(second));
}

TEST_F(SoundStepsTest, GraphLeavesSharedSoundsOfOthersAlone) {
    world.Add("horn", R"({"Sequence": [{"Wait": {"waitTime": 0.5}},
        {"PlaySoundEffect": {"SoundID": 1, "Loop": true, "UseGameSharedSound": true, "removeWhenComplete": true}},
        {"Wait": {"waitTime": 60}}]})");
    const auto begin = [&] {
        ActionRunnerPtr runner = ActionRunner::Alloc(Ref<Creature>(&hero));
        runner->SetRootAction("horn");
        runner->Enable();
        return runner;
    };
    ActionRunnerPtr first = begin();
    for (int i = 0; i < 10; ++i) {
        world.Frame(0.1f);
        first->OnUpdate();
    }
    const int sound = SoundManager::sGameSharedHandleId;
    ASSERT_TRUE(sounds->IsEffectPlaying(sound));
    first.reset();  // The runner is destroyed, as when its creature disappears.
    const ActionRunnerPtr second = begin();
    second->OnUpdate();
    second->Disable();  // The graph is stopped before it reaches its sound node.
    EXPECT_TRUE(sounds->IsEffectPlaying(sound));
}

TEST_F(SoundStepsTest, SoundsMayPlayForThePlayerAlone) {
    const char* horn = R"({"PlaySoundEffect": {"SoundID": 1, "MaskWithoutPlayer": true, "UseGameSharedSound": true}})";
    EXPECT_EQ(Run(horn, world.Create()), 0);
    EXPECT_GT(Run(horn, hero), 0);
}

TEST_F(SoundStepsTest, SoundsOfOtherCreaturesFadeWithDistance) {
    const char* horn = R"({"PlaySoundEffect": {"SoundID": 1, "UseGameSharedSound": true}})";
    const auto hear = [&](Creature& creature, float away) {
        StandAway(creature, away);
        Run(horn, creature);
        return Hear();
    };
    Creature& other = world.Create();
    Run(horn, hero);
    // The clip is loaded now, so later sounds start at once.
    ASSERT_TRUE(world.RunUntil([] { return AudioMixer::voiceCount() > 0; }));
    // The hero's own sounds are equally loud wherever the listener is.
    const float full = hear(hero, 50);
    EXPECT_GT(full, 0.1f);
    EXPECT_NEAR(hear(other, 1), full, 0.01f);
    EXPECT_LT(hear(other, 8), full / 2);
    EXPECT_GT(hear(other, 8), full / 10);
    hear(hero, 0);
    EXPECT_NEAR(hear(other, 30), full, 0.01f) << "an inaudible sound doesn't stop the shared one";
    sounds->StopAllEffect();
    EXPECT_NEAR(hear(other, 30), 0, 0.01f);
    other.SetEntityWorld(&SceneObject::Create("stage").AddComponent<EntityLookup>());
    hear(other, 300);
    // The clip has been unloaded meanwhile.
    ASSERT_TRUE(world.RunUntil([] { return AudioMixer::voiceCount() > 0; }));
    EXPECT_NEAR(Hear(), full, 0.01f) << "stages of cut-scenes are far from the player";
}

TEST_F(SoundStepsTest, LoopingSoundsBecomeLouderAndQuieterOnTheWay) {
    const char* horn = R"({"PlaySoundEffect": {"SoundID": 1, "Loop": true, "UseGameSharedSound": true}})";
    Creature& other = world.Create();
    StandAway(other, 30);
    Run(horn, other);
    ASSERT_TRUE(world.RunUntil([] { return AudioMixer::voiceCount() > 0; }));
    EXPECT_NEAR(Hear(), 0, 0.01f);
    StandAway(other, 1);
    EXPECT_GT(Hear(), 0.1f);
    other.transform().SetPosition(other.transform().position() + Vec3{100, 0, 0});
    EXPECT_NEAR(Hear(), 0, 0.01f) << "the creature has walked away";
    StandAway(other, 1);
    EXPECT_GT(Hear(), 0.1f);
    StandAway(other, 30);
    Run(R"({"PlaySoundEffect": {"SoundID": 0, "UseGameSharedSound": true}})", other);
    StandAway(other, 1);
    EXPECT_NEAR(Hear(), 0, 0.01f) << "a node without a sound stops the shared one, from any distance";
}

TEST_F(SoundStepsTest, PlayersOwnSoundsHaveAHigherPriority) {
    const int own = Run(R"({"PlaySoundEffect": {"SoundID": 1, "UseGameSharedSound": true}})", hero);
    const int other = sounds->PlayEffect(2, false, 0, 50);
    EXPECT_GT(sounds->PlayEffect(3, false, 0, 60), 0);
    EXPECT_TRUE(sounds->IsEffectPlaying(own) && !sounds->IsEffectPlaying(other));
}

}  // namespace
}  // namespace client
