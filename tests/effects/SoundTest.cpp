#include "client/effects/sound/SoundManager.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/effects/EffectTypes.h"
#include "engine/audio/AudioMixer.h"
#include "engine/tween/Tween.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

// Sounds 1 and 2 last one second, 3 to 5 last four. All are in group 10, which plays at most two sounds at a time. They
// are equally loud, and each has its own pitch.
struct SoundTest : testing::Test {
    BundleWorld world;
    SoundManager* sounds = nullptr;
    static constexpr const char* names[] = {"one", "two", "long", "deep", "deeper"};

    struct Rows : ISoundDataModel {
        std::map<int, AssetData> rows;
        const AssetData* GetAssetData(int id) override {
            auto found = rows.find(id);
            return found == rows.end() ? nullptr : &found->second;
        }
    };

    static std::string Tone(float seconds, size_t period) {
        std::vector<float> samples(size_t(8000 * seconds));
        for (size_t i = 0; i < samples.size(); ++i) samples[i] = i % period < period / 2 ? 0.1f : -0.1f;
        return std::string(AsText(AudioClip::Encode(samples, 1, 8000)));
    }
    SoundTest() {
        RegisterEffectTypes();
        AudioMixer::Install(world, AudioMixer::Output::Memory);
        Tweens::Install(world);
        SceneObject::Create("loaders").AddComponent<AssetLoader>();
        for (size_t i = 0; i < std::size(names); ++i)
            world.Add(fmt::format("{}.ab", names[i]), {{names[i], "audio", Tone(i < 2 ? 1 : 4, 20 + i * 6)}});
        world.StartBundles();
        for (const char* name : {"BgMusic", "VoiceSound", "PreloadSound"}) SceneObject::Create(name);
    }
    ~SoundTest() { AudioMixer::Shutdown(); }

    void Start(CanPlayMultiSameSoundMode same, SoundGroupDropMode drop) {
        auto model = std::make_unique<Rows>();
        int id = 0;
        for (const char* name : names)
            model->rows[++id] = {.assetBundleName = fmt::format("{}.ab", name),
                                 .assetName = name,
                                 .soundGroupID = 10,
                                 .priority = id,
                                 .playWhenDownloaded = true};
        sounds = &SceneObject::Create("sounds").AddComponent<SoundManager>([&](SoundManager& made) {
            made.m_SoundGroupConfig = {{.groupID = 10,
                                        .maxSound = 2,
                                        .canPlayMultiSameSoundMode = same,
                                        .soundDropMode = drop,
                                        .enable = true},
                                       {.groupID = 11}};
        });
        sounds->SetAssetDataSource(std::move(model));
    }
    int Play(int id, int priority = 0) { return sounds->PlayEffect(id, false, 0, priority); }
    bool Plays(int handle) { return sounds->IsEffectPlaying(handle); }
    void Wait(float seconds) { world.Frames(int(seconds / 0.05f) + 1, 0.05f); }
    // Returns the peak volume of the next tenth of a second, as a multiple of a single sound's volume.
    float Hear() {
        world.Frame(0.1f);
        AudioMixer::Render(0.05f);  // skips the mixer's own fade-in
        float loudest = 0;
        for (const float sample : AudioMixer::Render(0.1f)) loudest = std::max(loudest, std::fabs(sample));
        return loudest / 0.1f;
    }
};

TEST_F(SoundTest, SoundsPlayWithinTheLimitOfTheirGroup) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    EXPECT_EQ(Hear(), 0);
    const int first = Play(3);
    ASSERT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() == 1; }));
    const float one = Hear();
    EXPECT_GT(one, 0.4f);
    Play(4);
    for (int i = 0; i < 6; ++i) Play(5);
    ASSERT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() == 2; }));
    EXPECT_NEAR(Hear(), 2 * one, 0.3f * one) << "only two of the eight sounds may play";
    sounds->StopEffect(first);
    EXPECT_NEAR(Hear(), one, 0.3f * one);
    sounds->SetMute(1, true);
    EXPECT_LT(Hear(), 0.01f);
}

TEST_F(SoundTest, GroupPlaysOnlyAsManySoundsAsItHasPlayers) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    const int first = Play(1), second = Play(1);
    EXPECT_GT(first, 1);
    EXPECT_EQ(second, first + 1);
    EXPECT_EQ(Play(1), -1);
    EXPECT_EQ(Play(0), -1);
    ASSERT_TRUE(world.RunUntil([&] { return sounds->Instance() && !Plays(first); }, 5))
        << "the sound must end by itself";
    EXPECT_GT(Play(1), second);
}

TEST_F(SoundTest, MissingSoundsAreReportedOnce) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    auto model = std::make_unique<Rows>();
    model->rows[7] = {.assetBundleName = "one.ab", .assetName = "one", .soundGroupID = 12, .playWhenDownloaded = true};
    sounds->SetAssetDataSource(std::move(model));
    for (int tries = 0; tries < 2; ++tries) {
        EXPECT_EQ(Play(7), -1);
        EXPECT_EQ(Play(99), -1);
        sounds->PlayBgMusic(111);
        sounds->PlayBgMusic(0);
        sounds->PlayPreloadEffect("Clik");
    }
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("sound 7 can't be played: the SoundManager has no group 12",
                                                    "there is no sound 99 in the table soundconfig",
                                                    "there is no sound 111 to play as background music",
                                                    "there is no preloaded sound \"Clik\""));
}

TEST_F(SoundTest, RepeatedSoundRestarts) {
    Start(CanPlayMultiSameSoundMode::YesAndSteal, SoundGroupDropMode::dropPlayRequest);
    const int first = Play(3), again = Play(3);
    EXPECT_FALSE(Plays(first));
    EXPECT_TRUE(Plays(again));
    sounds->StopEffect(first);
    EXPECT_TRUE(Plays(again)) << "the old handle must not stop the new sound";
    sounds->StopEffect(again);
    EXPECT_FALSE(Plays(again));
}

TEST_F(SoundTest, NewSoundReplacesTheLowestPriorityOneInAFullGroup) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::stealLowestPrioriy);
    const int low = Play(1, 3), high = Play(2, 5);
    EXPECT_EQ(Play(3, 2), -1);
    const int taken = Play(3, 3);
    EXPECT_TRUE(Plays(taken) && Plays(high));
    EXPECT_FALSE(Plays(low));
    sounds->StopAllEffect();
    EXPECT_FALSE(Plays(taken) || Plays(high));
}

TEST_F(SoundTest, LoopOutOfEarshotReplacesNothing) {
    for (const auto same : {CanPlayMultiSameSoundMode::Yes, CanPlayMultiSameSoundMode::YesAndSteal}) {
        Start(same, SoundGroupDropMode::stealOldest);
        const int near = sounds->PlayEffect(3, true, 0, 0), other = sounds->PlayEffect(4, true, 0, 0);
        const int distant = sounds->PlayEffect(3, true, 0, 0, [] { return 0.0f; });
        EXPECT_TRUE(Plays(near) && Plays(other) && !Plays(distant));
        DestroyImmediate(sounds->sceneObject());
    }
}

TEST_F(SoundTest, LoopThatIsNoLongerHeardIsTheFirstToBeReplaced) {
    for (const auto mode : {SoundGroupDropMode::stealOldest, SoundGroupDropMode::stealLowestPrioriy}) {
        Start(CanPlayMultiSameSoundMode::Yes, mode);
        float loudness = 1;
        const int heard = sounds->PlayEffect(3, true, 0, 1),
                  leaving = sounds->PlayEffect(4, true, 0, 9, [&] { return loudness; });
        loudness = 0;
        EXPECT_TRUE(Plays(Play(1, 0)) && Plays(heard) && !Plays(leaving));
        DestroyImmediate(sounds->sceneObject());
    }
}

TEST_F(SoundTest, MusicFadesFromOneTrackToTheNext) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    EXPECT_EQ(sounds->PlayBgMusicOverlay(1), -1);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    ASSERT_TRUE(world.RunUntil([&] { return music->isPlaying(); }));
    Wait(2.1f);
    EXPECT_EQ(music->volume, 1);
    const float full = Hear();
    EXPECT_GT(full, 0.4f);
    AudioClip* before = music->clip();
    EXPECT_EQ(sounds->PlayBgMusicOverlay(2), 1);
    Wait(1);
    EXPECT_EQ(music->clip(), before);
    EXPECT_NEAR(music->volume, 0.5f, 0.4f);
    EXPECT_LT(Hear(), full * 0.9f);
    ASSERT_TRUE(world.RunUntil([&] { return music->clip() != before; }));
    Wait(2.1f);
    EXPECT_EQ(music->volume, 1);
    sounds->StopBgMusic();
    Wait(2.1f);
    EXPECT_FALSE(music->isPlaying());
    EXPECT_LT(Hear(), 0.01f);
}

TEST_F(SoundTest, SongIsUnloadedAfterItsEnd) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    sounds->PlayBgMusic(3);
    ASSERT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() == 1; }));
    sounds->StopBgMusic();
    world.Frames(600, 0.5f);
    EXPECT_FALSE(Bundle::Find("long.ab"));
}

TEST_F(SoundTest, SoundWhosePlayerIsTakenPlaysToItsEnd) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::stealOldest);
    for (int id : {3, 4, 5}) {
        const int before = AudioMixer::voiceCount();
        Play(id);
        ASSERT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() > before; }));
    }
    Wait(3);
    EXPECT_EQ(AudioMixer::voiceCount(), 3);
    Wait(9);
    EXPECT_FALSE(Bundle::Find("long.ab"));
}

TEST_F(SoundTest, MusicRequestedWhileFadingOutContinues) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    sounds->PlayBgMusic(1);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    ASSERT_TRUE(world.RunUntil([&] { return music->isPlaying(); }));
    Wait(2.1f);
    sounds->StopBgMusic();
    Wait(1);
    sounds->PlayBgMusic(1);
    Wait(4.5f);
    EXPECT_TRUE(music->isPlaying());
    EXPECT_EQ(music->volume, 1);

    const auto play = [&](int id, int frames, float seconds) {
        sounds->PlayBgMusic(id);
        world.RunUntil([&] { return frames-- == 0; });  // The track loads.
        Wait(seconds);
    };
    play(2, 300, 5);
    play(1, 300, 5);
    play(2, 10, 0.3f);
    sounds->SetVolumeWithFade(0, 0.5f);
    Wait(1);
    play(1, 0, 1.3f);
    play(2, 10, 6);
    EXPECT_TRUE(music->isPlaying()) << "a volume that fades meanwhile must not end the music";
}

TEST_F(SoundTest, OnlyTheLastRequestedMusicPlays) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    sounds->PlayBgMusic(1);
    sounds->StopBgMusic();  // The music is stopped while it loads.
    Wait(3);
    EXPECT_FALSE(music->isPlaying());
    sounds->PlayBgMusic(1);
    ASSERT_TRUE(world.RunUntil([&] { return music->isPlaying(); }));
    const auto pass = [&](int frames) { world.RunUntil([&] { return frames-- == 0; }); };
    sounds->PlayBgMusic(2);
    pass(100);  // The second track has loaded and waits until the first has faded out.
    sounds->PlayBgMusic(3);
    Wait(2.1f);  // This is shorter than the third track takes to load.
    pass(500);
    EXPECT_TRUE(music->isPlaying());
    EXPECT_EQ(music->clip()->name(), names[2]);
}

TEST_F(SoundTest, MusicVolumeChangedDuringVoiceAppliesAfterwards) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    const auto fadesTo = [&](float volume) {
        const float before = music->volume;
        world.Frame(0.1f);
        world.Frame(0.1f);
        EXPECT_GT(std::fabs(music->volume - before), 0.05f);
        EXPECT_GT(std::fabs(music->volume - volume), 0.05f) << "the volume fades instead of jumping";
        Wait(0.4f);
        EXPECT_FLOAT_EQ(music->volume, volume);
    };
    SoundManager::LowerMusicForVoice();
    fadesTo(0.2f);
    sounds->SetVolume(0, 0.5f);
    EXPECT_EQ(sounds->GetVolume(0), 0.5f) << "the player's settings must show the new volume";
    EXPECT_EQ(music->volume, 0.2f);
    SoundManager::GiveMusicBack();
    fadesTo(0.5f);
}

// While one piece of music fades out, its volume is changed or a voice message begins. The next piece then fades in to the
// new volume.
TEST_F(SoundTest, MusicFadingOutKeepsFadingWhenItsVolumeChanges) {
    const std::pair<std::function<void()>, float> cases[] = {
        {[&] { sounds->SetVolume(0, 0.8f); }, 0.8f},
        {[&] { sounds->SetVolumeWithFade(0, 0.5f); }, 0.5f},
        {SoundManager::LowerMusicForVoice, 0.2f},
    };
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    sounds->PlayBgMusic(3);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    ASSERT_TRUE(world.RunUntil([&] { return music->isPlaying(); }));
    Wait(2.1f);
    int next = 4;
    for (const auto& [change, volume] : cases) {
        const AudioClip* before = music->clip();
        sounds->PlayBgMusic(next);
        next = 7 - next;
        Wait(0.5f);
        change();
        Wait(0.5f);
        EXPECT_EQ(music->clip(), before) << "the old track keeps fading out";
        ASSERT_TRUE(world.RunUntil([&] { return music->clip() != before; }));
        EXPECT_LT(music->volume, 0.2f) << "the new track fades in";
        Wait(2.1f);
        EXPECT_FLOAT_EQ(music->volume, volume);
    }
    SoundManager::GiveMusicBack();
    Wait(0.5f);
    EXPECT_EQ(music->volume, 0.5f);
}

TEST_F(SoundTest, EqualSimultaneousHitsAreOnlyAsLoudAsTheLoudest) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    const auto hear = [&](std::initializer_list<float> hits) {
        sounds->StopAllEffect();
        const int before = AudioMixer::voiceCount();
        for (const float loudness : hits) {
            sounds->PlayEffect(3, false, 0, 0, [loudness] { return loudness; });
            Time::SetRealTime(Time::realTime() + 0.05);  // a slow frame
        }
        Time::SetRealTime(std::nullopt);
        EXPECT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() == before + int(hits.size()); }));
        return Hear();
    };
    const float one = hear({1});
    EXPECT_GT(one, 0.4f);
    EXPECT_NEAR(hear({1, 1}), one, 0.05f * one);
    EXPECT_NEAR(hear({0.3f, 1}), one, 0.05f * one) << "a quieter one of another player came first";
    EXPECT_NEAR(hear({0.3f}), 0.3f * one, 0.05f * one);
}

struct EqualHitsTest : SoundTest, testing::WithParamInterface<CanPlayMultiSameSoundMode> {};
INSTANTIATE_TEST_SUITE_P(InEachMode, EqualHitsTest,
                         testing::Values(CanPlayMultiSameSoundMode::Yes, CanPlayMultiSameSoundMode::YesAndSteal));

TEST_P(EqualHitsTest, ManySimultaneousOnesAreAsLoudAsOne) {
    Start(GetParam(), SoundGroupDropMode::stealOldest);
    const auto hear = [&](int hits) {
        sounds->StopAllEffect();
        for (int i = 0; i < hits; ++i) sounds->PlayEffect(3, false, 0, 0);
        EXPECT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() > 0; }));
        return Hear();
    };
    // The sound is still being loaded when both hits come. They start together as soon as it is there.
    sounds->PlayEffect(3, false, 0, 0);
    Time::SetRealTime(Time::realTime() + 0.05);
    world.Frame(0.01f);
    sounds->PlayEffect(3, false, 0, 0);
    EXPECT_TRUE(world.RunUntil([&] { return AudioMixer::voiceCount() > 0; }));
    Time::SetRealTime(std::nullopt);
    const float first = Hear(), one = hear(1);
    EXPECT_GT(one, 0.4f);
    EXPECT_NEAR(first, one, 0.05f * one);
    for (int hits : {2, 3, 4, 5, 6}) EXPECT_NEAR(hear(hits), one, 0.05f * one) << hits << " hits";
}

TEST_F(SoundTest, OverloudMusicFadesInAtTheUsualSpeed) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    sounds->SetVolume(0, 2);
    sounds->PlayBgMusicOverlay(1);
    AudioSource* music = SceneObject::Find("BgMusic")->GetComponent<AudioSource>();
    ASSERT_TRUE(world.RunUntil([&] { return music->isPlaying(); }));
    Wait(1);
    EXPECT_LT(music->volume, 0.9f);
}

TEST_F(SoundTest, SceneSoundCombinesItsOwnAndThePlayersVolume) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    AudioSource& brook = SceneObject::Create("brook").AddComponent<AudioSource>();
    brook.SetClip(AudioClip::Decode(AsBytes(Tone(20, 20)), "brook"));
    brook.SetLoop(true);
    brook.Play();
    const float full = Hear();
    ASSERT_GT(full, 0.4f);
    sounds->AddSceneSound(brook);
    brook.volume = 0.5f;  // The sound's own volume may be set later, for example once its data has loaded.
    EXPECT_NEAR(Hear(), full / 2, full * 0.05f);
    sounds->SetVolume(3, 0.5f);
    EXPECT_NEAR(Hear(), full / 4, full * 0.05f);
    sounds->SetVolume(3, 1);
    EXPECT_NEAR(Hear(), full / 2, full * 0.05f) << "the sound's own volume must be kept";
    brook.mute = true;
    for (const bool mute : {true, false}) sounds->SetMute(3, mute);
    EXPECT_LT(Hear(), 0.01f) << "the sound must stay muted by its own setting";
}

TEST_F(SoundTest, SoundSettingsReachEveryPlayer) {
    Start(CanPlayMultiSameSoundMode::Yes, SoundGroupDropMode::dropPlayRequest);
    AudioSource& bell = SceneObject::Create("bell").AddComponent<AudioSource>();
    sounds->SetVolume(3, 0.4f);
    sounds->AddSceneSound(bell);
    EXPECT_EQ(bell.groupVolume, 0.4f);
    sounds->SetVolumeWithFade(3, 0.9f);
    for (bool mute : {true, false}) sounds->SetMute(3, mute);
    EXPECT_EQ(bell.groupVolume, 0.4f) << "scene sounds must keep their volume until the next SetVolume";
    DestroyImmediate(bell.sceneObject());
    sounds->SetMute(3, true);
    sounds->SetMute(1, true);
    EXPECT_TRUE(sounds->IsMute(1) && sounds->IsMute(10));
    for (AudioSource* player : sounds->sceneObject().GetComponentsInChildren<AudioSource>())
        EXPECT_TRUE(player->groupMute);
    sounds->SetMute(77, true);
    EXPECT_TRUE(std::isinf(sounds->GetVolume(77)) && !sounds->IsMute(77)) << "the group doesn't exist";
}

}  // namespace
}  // namespace client
