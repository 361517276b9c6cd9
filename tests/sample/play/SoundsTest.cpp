// What a player hears: each map has its music, steps are heard while the hero walks, and hits while he fights.
#include "client/chat/service/ChatInterface.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/json/Json.h"
#include "engine/sequencer/AudioTrack.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Evening;
using sample::Hand;

constexpr int hits = 102, skills = 103;  // sound groups

struct Ears {
    ValleyGame& game;

    // Returns the peak volume within one second, while all other kinds of sounds are muted.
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
    // Returns how many sounds of this group are playing.
    static int Playing(int group) {
        int count = 0;
        const SceneObject* players = SceneObject::Find(fmt::format("Sound2D_{}", group));
        for (AudioSource* each : players->GetComponentsInChildren<AudioSource>()) count += each->isPlaying();
        return count;
    }
};

TEST(Sounds, MusicStepsAndHitsAreHeard) {
    ValleyGame game;
    Ears ears{game};
    game.valley->SetHome(1, {62, 50});
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel/Enter") && Ears::Tune() == "Dusk"; }));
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
        most = std::max(most, ears.Playing(hits));
        if (ears.Playing(hits) > 0)
            for (const float sample : AudioMixer::Render(0.05f)) loudest = std::max(loudest, std::fabs(sample));
    }
    EXPECT_GT(loudest, 0.1f);
    EXPECT_GT(most, 0);
    EXPECT_LE(most, 3) << "their sound group has three players";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Sounds, SwingAtEmptyAirIsNoHit) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});
    game.Play(Evening::Login());
    const SequenceHandle swing = RunSequence(Hand::Press(KeyCode::Space));
    EXPECT_TRUE(game.Until([] { return Ears::Playing(skills) > 0; }, 2));
    EXPECT_FALSE(game.Until([] { return Ears::Playing(hits) > 0; }, 2));
}

TEST(Sounds, LeftAndRightMatchThePicture) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});
    game.Play(Evening::Login());
    for (int each = 0; each < 4; ++each) SoundManager::Instance()->SetMute(each, true);
    AudioSource& bell = SceneObject::Create("bell").AddComponent<AudioSource>();
    bell.spatial = bell.loop = true;
    bell.minDistance = 10;
    bell.SetClip(AudioClip::FromSamples(std::vector<float>(8000, 0.3f), 1, 8000));
    bell.Play();
    for (const float heading : {0.0f, 90.0f, 180.0f}) {
        MapCameraLocator::SetCameraXAxisValue(heading + 1);  // An angle of 0 would be ignored.
        game.Pass(2);
        const Transform& view = MapCameraLocator::mainMapCamera()->transform();
        bell.transform().SetPosition(EntityManager::MainPlayer()->GetPosition3D() - view.right() * 4);
        game.Frame();
        AudioMixer::Render(0.2f);
        const std::vector<float> heard = AudioMixer::Render(0.01f);
        EXPECT_GT(heard[0], 1.5f * heard[1]) << "on the left of a view towards " << view.eulerAngles().y;
    }
}

TEST(Sounds, DyingCompanionDoesNotPlayTheKnightsDeathSound) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});
    game.Play(Evening::Login());
    Creature* companion = nullptr;
    ASSERT_TRUE(game.Until([&] {
        ForEachOfKind(TYPE_PLAYER_PET, [&](Creature& each) { companion = &each; });
        return companion && companion->IsBodyLoaded();
    }));
    companion->CommandDead(false, 0, 0);
    EXPECT_FALSE(game.Until([] { return Ears::Playing(skills) > 0; }, 2));
    EntityManager::MainPlayer()->CommandDead(false, 0, 0);
    EXPECT_TRUE(game.Until([] { return Ears::Playing(skills) > 0; }, 2));
}

TEST(Sounds, TrainIsHeardWhileItDrives) {
    ValleyGame game;
    game.valley->SetHome(2, {93, 74});
    game.Play(Evening::Login());
    const auto isHeard = [] {
        const auto sources = SceneObject::Find("/Railway/Wagon")->GetComponents<AudioSource>();
        return std::ranges::any_of(sources, &AudioSource::isPlaying);
    };
    EXPECT_FALSE(isHeard());
    game.Play(Evening::GoTo(5));
    ASSERT_TRUE(game.Until(isHeard));
    game.Pass(5);
    EXPECT_TRUE(isHeard());
    ASSERT_TRUE(game.Until([] { return !Hand::Sees("/Railway/Station/Ride"); }));
    game.Pass(0.2);
    EXPECT_FALSE(isHeard());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Sounds, GolemIsHeardWhenItLands) {
    ValleyGame game;
    game.valley->SetHome(2, {62, 96});
    game.Play(Evening::Login());
    ASSERT_TRUE(game.Until([] { return SceneObject::Find("uibossborn_1"); }, 40));
    EXPECT_TRUE(game.Until([] { return Ears::Playing(skills) > 0; }, 2));
}

TEST(Sounds, SoundSettingAlsoSilencesCutScenesAndVoiceMessages) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});
    game.Play(Evening::Login());
    const auto plays = [] {
        bool voices = false;
        for (const auto& [channel, plays] : ChatInterface::AutoPlaySetting) voices |= plays;
        return std::pair(TimelineExtensions::audioSoundVolume > 0, voices);
    };
    EXPECT_EQ(plays(), std::pair(true, true));
    game.Play(Hand::Touch("Menu/Settings"));
    for (const bool on : {false, true}) {
        game.Play(Hand::Touch("Settings/Sound"));
        EXPECT_EQ(plays(), std::pair(on, on)) << "cut-scenes, and automatically played voice messages";
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Sounds, HitSoundsPlayWhenTheHitLands) {
    const auto read = [](const char* table) {
        return ParseJson(ReadTextFile(fmt::format("sample/content/config/rawdata/{}.json", table)), table).as_array();
    };
    std::map<int64_t, double> waits;  // the `#DELAY0` of each behaviour that has one, in milliseconds
    for (const auto& row : read("skill_behavior_config"))
        if (const auto* numbers = row.as_object().if_contains("fParam"))
            for (const auto& each : numbers->as_array())
                if (each.at("key") == "#DELAY0")
                    waits[row.at("id").as_int64()] = each.at("value").to_number<double>() * 1000;
    int hits = 0;
    for (const auto& skill : read("skillconfig")) {
        const auto wait = waits.find(skill.at("behaviorid").as_int64());
        if (wait == waits.end() || !skill.as_object().contains("soundId")) continue;
        EXPECT_NEAR(wait->second, skill.at("delayTime").at(0).at(1).to_number<double>(), 1) << skill.at("id");
        ++hits;
    }
    EXPECT_GE(hits, 8);
}

}  // namespace
}  // namespace client
