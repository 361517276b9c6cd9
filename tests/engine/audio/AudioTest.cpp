#include "engine/audio/AudioMixer.h"

#include <complex>
#include <thread>

#include "../core/TestWorld.h"
#include "engine/audio/SoundFile.h"
#include "engine/content/AssetKinds.h"
#include "engine/files/Files.h"
#include "engine/math/Scalar.h"

namespace engine {
namespace {

Strong<AudioClip> Tone(float seconds, float height = 0.5f) {
    std::vector<float> samples(size_t(seconds * 44100));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = height * std::sin(float(i) * 440 * 2 * kPi / 44100);
    return AudioClip::FromSamples(samples, 1, 44100);
}

struct AudioTest : testing::Test {
    TestWorld world;
    AudioTest() { AudioMixer::Install(world, AudioMixer::Output::Memory); }
    ~AudioTest() { AudioMixer::Shutdown(); }

    AudioSource& Source(const Vec3& at = {}) {
        SceneObject& object = SceneObject::Create("source");
        object.transform().SetPosition(at);
        return object.AddComponent<AudioSource>();
    }
    // Renders the next 0.1 seconds and returns the peak amplitude of the left and the right channel.
    std::pair<float, float> Hear() {
        world.Frame(0.1f);
        std::vector<float> samples = AudioMixer::Render(0.1f);
        std::pair<float, float> loudness;
        for (size_t i = 0; i < samples.size(); i += 2) {
            loudness.first = std::max(loudness.first, std::fabs(samples[i]));
            loudness.second = std::max(loudness.second, std::fabs(samples[i + 1]));
        }
        return loudness;
    }
};

TEST_F(AudioTest, ClipPlaysToItsEndAndALoopUntilDeactivation) {
    AudioSource& source = Source();
    source.SetClip(Tone(0.25f));
    source.Play();
    EXPECT_GT(Hear().first, 0.2f);
    source.volume = 0;
    Hear();
    EXPECT_LT(Hear().first, 0.01f);
    EXPECT_TRUE(source.isPlaying());
    Hear();
    EXPECT_FALSE(source.isPlaying());
    source.loop = true;
    source.volume = 5;
    source.Play();
    for (int i = 0; i < 5; ++i) EXPECT_GT(Hear().first, 0.2f);
    source.sceneObject().SetActive(false);
    Hear();
    EXPECT_LT(Hear().first, 0.01f);
}

TEST_F(AudioTest, ShortSoundStartedInALongFrameIsPlayedToItsEnd) {
    Source().PlayOneShot(Tone(0.2f));
    world.Frame(0.15f);
    float heard = 0;
    for (int i = 0; i < 30; ++i) {
        const std::vector<float> samples = AudioMixer::Render(0.01f);
        if (*std::max_element(samples.begin(), samples.end()) > 0.2f) heard += 0.01f;
        world.Frame(0.01f);
    }
    EXPECT_NEAR(heard, 0.2f, 0.03f);
}

// Stands for work such as opening a large window. The device plays on meanwhile.
struct SlowUpdate : Component {
    double seconds = 0;
    void Update() override {
        AudioMixer::Render(float(seconds));
        Time::SetRealTime(Time::realTime() + std::exchange(seconds, 0));
    }
    BOOST_DESCRIBE_CLASS(SlowUpdate, (Component), (), (), ())
};

TEST_F(AudioTest, SoundStartedLateInAFrameIsPlayedFromItsBeginning) {
    Register<SlowUpdate>("test.SlowUpdate");
    Time::SetRealTime(0);
    AudioSource& source = Source();
    source.SetClip(Tone(0.2f));
    source.Play();
    source.sceneObject().AddComponent<SlowUpdate>().seconds = 0.15;
    world.Frame(0.01f);
    Time::SetRealTime(0.16);
    world.Frame(0.16f);
    EXPECT_NEAR(source.time(), 0.01f, 0.001f);
    Time::SetRealTime(std::nullopt);
}

TEST_F(AudioTest, FastSoundIsPlayedToItsEndAfterALongFrame) {
    Register<SlowUpdate>("test.SlowUpdate");
    Time::SetRealTime(0);
    AudioSource& source = Source();
    source.SetClip(Tone(4));
    source.pitch = 2;
    source.Play();
    for (int i = 0; i < 10; ++i) world.Frame(0);  // The device gets more of the sound in each frame.
    source.sceneObject().AddComponent<SlowUpdate>().seconds = 0.5;
    world.Frame(0);
    world.Frame(0.5f);
    EXPECT_NEAR(source.time(), 1, 0.05f) << "the device has played half a second at twice the speed";
    Time::SetRealTime(std::nullopt);
}

TEST_F(AudioTest, PausedClipResumesWhereItStoppedAfterALongFrame) {
    AudioSource& source = Source();
    source.SetClip(Tone(1));
    source.Play();
    Hear();
    Hear();
    source.Pause();
    Hear();
    const float paused = source.time();
    source.UnPause();
    world.Frame(0.5f);
    EXPECT_EQ(source.time(), paused);
}

TEST_F(AudioTest, SoundThatNoLongerLoopsPlaysToItsEnd) {
    AudioSource& source = Source();
    source.SetClip(Tone(1));
    source.loop = true;
    source.Play();
    for (int i = 0; i < 15; ++i) Hear();
    source.loop = false;
    for (int i = 0; i < 4; ++i) EXPECT_GT(Hear().first, 0.2f);
    for (int i = 0; i < 3; ++i) Hear();
    EXPECT_FALSE(source.isPlaying());
}

TEST_F(AudioTest, ShortSoundIsNotInterruptedByALongFrame) {
    AudioSource& source = Source();
    source.PlayOneShot(Tone(2));
    Hear();
    const std::vector<float> samples = AudioMixer::Render(1);
    EXPECT_GT(*std::max_element(samples.end() - 1000, samples.end()), 0.2f);
    AudioMixer::Render(1);
    Hear();
    Hear();
    EXPECT_FALSE(source.isPlaying()) << "it has ended in that frame";
}

TEST_F(AudioTest, SoundsThatAreInterruptedOrGoOnDoNotClick) {
    AudioSource& source = Source();
    source.SetClip(Tone(9));
    source.Play();
    float last = 0;
    const auto largestStep = [&] {
        world.Frame(0.1f);
        float largest = 0;
        const std::vector<float> samples = AudioMixer::Render(0.0507f);  // ends while the tone is loud
        for (size_t i = 0; i < samples.size(); i += 2)
            largest = std::max(largest, std::fabs(samples[i] - std::exchange(last, samples[i])));
        return largest;
    };
    largestStep();
    const float usual = largestStep();
    const std::function<void()> interruptions[] = {[&] { source.mute = true; }, [&] { source.mute = false; },
                                                   [&] { source.Pause(); },     [&] { source.UnPause(); },
                                                   [&] { source.SetTime(5); },  [&] { source.Stop(); }};
    for (const auto& interrupt : interruptions) {
        interrupt();
        EXPECT_LT(largestStep(), 2 * usual) << &interrupt - interruptions;
        largestStep();
    }
    EXPECT_EQ(last, 0);
}

TEST_F(AudioTest, SoundsThatTakeTurnsDoNotClick) {
    const Strong<AudioClip> level = AudioClip::FromSamples(std::vector<float>(44100, 0.02f), 1, 44100);
    std::vector<AudioSource*> sources;
    for (int i = 0; i < 40; ++i) {
        sources.push_back(&Source());
        sources.back()->SetClip(level);
        sources.back()->loop = true;
        sources.back()->Play();
    }
    std::vector<float> heard;
    for (int frame = 0; frame < 20; ++frame) {
        for (int i = 0; i < 40; ++i) sources[size_t(i)]->priority = (i + 8 * frame) % 40 < AudioMixer::maxHeard ? 0 : 9;
        world.Frame(0.016f);
        const std::vector<float> samples = AudioMixer::Render(0.016f);
        heard.insert(heard.end(), samples.begin(), samples.end());
    }
    const auto [low, high] = std::minmax_element(heard.begin(), heard.end());
    EXPECT_NEAR(*low, *high, 0.01f);
}

// Returns how loud a tone of this frequency is in the left channel.
float LoudnessOf(const std::vector<float>& samples, double frequency) {
    std::complex<double> sum;
    for (size_t i = 0; i < samples.size(); i += 2)
        sum += double(samples[i]) * std::polar(1.0, -kPi * frequency * double(i) / AudioMixer::memoryFrequency);
    return float(std::abs(sum) / double(samples.size()));
}

TEST_F(AudioTest, SoundWithAnotherFrequencyThanTheDeviceHasNoFalseTones) {
    std::vector<float> samples(22050);
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(float(i % 22050) * 7000 * 2 * kPi / 22050);
    Source().PlayOneShot(AudioClip::FromSamples(samples, 1, 22050));
    Hear();
    const std::vector<float> heard = AudioMixer::Render(0.5f);
    EXPECT_LT(LoudnessOf(heard, 22050 - 7000), 0.01f * LoudnessOf(heard, 7000));
}

struct LongMusicTest : AudioTest {
    AudioSource& music = Source();
    LongMusicTest() {
        std::vector<float> samples(44100 * 2 * 20);  // The first second is silent.
        std::fill(samples.begin() + 44100 * 2, samples.end(), 0.5f);
        AssetFile file{.name = "song", .kind = "audio", .bytes = AudioClip::Encode(samples, 2, 44100)};
        const AssetKind& kind = *AssetKinds::Find("audio");
        kind.prepare(file);
        const Strong<Asset> song = kind.make(file);
        music.SetClip(dynamic_cast<AudioClip*>(song.get()));
        music.loop = true;
        music.Play();
    }
};

TEST_F(LongMusicTest, MusicOfBundlesIsDecodedWhileItPlays) {
    EXPECT_TRUE(dynamic_cast<SoundFile*>(music.clip()->OpenReader().get()));
    EXPECT_LT(Hear().first, 0.01f);
    music.SetTime(19.2f);
    for (int i = 0; i < 6; ++i) EXPECT_GT(Hear().first, 0.3f);
    EXPECT_NEAR(music.time(), 19.7f, 0.01f);
    for (int i = 0; i < 3; ++i) Hear();
    EXPECT_LT(Hear().first, 0.01f) << "the loop has returned to the silent beginning";
}

TEST_F(LongMusicTest, LongMusicPlaysWithoutGapsAndSurvivesAHang) {
    Hear();
    AudioMixer::Render(10);  // Ten seconds pass in a single frame: far more than the mixer has received of the music.
    for (int i = 0; i < 12; ++i) Hear();
    for (int i = 0; i < 150; ++i) EXPECT_GT(Hear().first, 0.3f) << music.time();
    const float time = music.time();
    AudioMixer::Render(2);
    Hear();
    EXPECT_NEAR(music.time(), time + 2.1f, 0.05f) << "nothing is heard again";
}

TEST_F(LongMusicTest, TwoSourcesPlayTheSameMusic) {
    Hear();
    music.SetTime(5);
    Hear();
    AudioSource& other = Source();
    other.SetClip(music.clip());
    other.Play();
    for (int i = 0; i < 9; ++i) EXPECT_NEAR(Hear().first, 0.5f, 0.05f) << "the other one is still silent";
    for (int i = 0; i < 3; ++i) Hear();
    EXPECT_NEAR(Hear().first, 1, 0.05f);
}

TEST_F(AudioTest, PausedProgramIsSilent) {
    AudioSource& music = Source();
    music.SetClip(Tone(5));
    music.Play();
    EXPECT_GT(Hear().first, 0.2f);
    const auto hear = [] {
        const std::vector<float> samples = AudioMixer::Render(0.5f);
        return *std::max_element(samples.begin(), samples.end());
    };
    world.Pause(true);
    hear();
    EXPECT_LT(hear(), 0.01f) << "silent although the audio device mixes on without frames";
    world.Pause(false);
    EXPECT_GT(hear(), 0.2f);
}

TEST_F(AudioTest, SpatialSoundsPanToTheirSideAndFadeWithDistance) {
    SceneObject::Create("ear").AddComponent<AudioListener>();
    AudioSource& source = Source({5, 0, 0});
    source.spatial = source.loop = true;
    source.minDistance = 5;
    source.maxDistance = 15;
    source.SetClip(Tone(1));
    source.Play();
    Hear();
    auto [left, right] = Hear();
    EXPECT_GT(right, left * 2);
    source.transform().SetPosition({0, 0, 10});
    Hear();
    EXPECT_NEAR(Hear().second, right / 2, right / 4);
    source.transform().SetPosition({0, 0, 20});
    Hear();
    EXPECT_LT(Hear().second, 0.01f);
    EXPECT_TRUE(source.isPlaying());
}

TEST_F(AudioTest, OnlyTheMostImportantVoicesAreMixedAndOthersResume) {
    Strong<AudioClip> tone = Tone(10, 0.01f);
    std::vector<AudioSource*> sources;
    for (int i = 0; i < 40; ++i) {
        sources.push_back(&Source());
        sources.back()->priority = 100 - i;
        sources.back()->PlayOneShot(tone);
    }
    Hear();
    EXPECT_EQ(AudioMixer::voiceCount(), 40);
    EXPECT_EQ(AudioMixer::heardCount(), AudioMixer::maxHeard);
    for (int i = 10; i < 40; ++i) sources[size_t(i)]->Stop();
    Hear();
    EXPECT_EQ(AudioMixer::heardCount(), 10);
    EXPECT_TRUE(sources[0]->isPlaying());
}

TEST_F(AudioTest, ClipUnloadedWhilePlayingStopsItsSource) {
    AudioSource& source = Source();
    source.SetClip(Tone(1));
    source.Play();
    DestroyImmediate(*source.clip());
    source.SetTime(0.5f);
    world.Frame(0.02f);
    EXPECT_FALSE(source.isPlaying());
}

TEST_F(AudioTest, ReplacingTheClipKeepsOneShotsPlaying) {
    AudioSource& source = Source();
    source.SetClip(Tone(1));
    source.Play();
    source.PlayOneShot(Tone(1));
    source.SetClip(nullptr);
    EXPECT_EQ(AudioMixer::voiceCount(), 1);
    source.Stop();
    EXPECT_EQ(AudioMixer::voiceCount(), 0);
}

TEST_F(AudioTest, LoopingSourceDoesNotRepeatOneShots) {
    AudioSource& source = Source();
    source.loop = true;
    source.SetClip(Tone(0.15f));
    source.Play();
    source.PlayOneShot(Tone(0.15f));
    source.PlayOneShot(AudioClip::FromSamples({}, 1, 8000));  // An empty recording must do no harm.
    for (int i = 0; i < 5; ++i) Hear();
    EXPECT_EQ(AudioMixer::voiceCount(), 1);
    EXPECT_GT(Hear().first, 0.2f);
}

TEST_F(AudioTest, IncompleteStereoFrameIsDropped) {
    AudioSource& source = Source();
    source.spatial = true;  // Spatial sources mix both channels into one.
    std::vector<float> samples(44101, 0.5f);
    samples.shrink_to_fit();
    source.SetClip(AudioClip::FromSamples(samples, 2, 44100));
    source.Play();
    EXPECT_GT(Hear().first, 0.1f);
    EXPECT_EQ(source.clip()->samples().size(), 44100u);
}

// Runs in a process of its own, since the audio library reads its settings only once. Its "wave" device writes into a
// file: a link to /dev/full makes the device fail while it plays; a folder in the file's place keeps it from opening at
// all.
TEST(AudioDeviceTest, PlaybackContinuesOnTheNextAudioDevice) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto hear = [](bool isThere) {
        ScratchFolder folder;
        const fs::path heard = folder / "heard.wav", settings = folder / "alsoft.conf";
        isThere ? fs::create_symlink("/dev/full", heard) : void(fs::create_directory(heard));
        WriteAtomically(settings, fmt::format("[general]\ndrivers = wave\n[wave]\nfile = {}\n", heard.string()));
        setenv("ALSOFT_CONF", settings.c_str(), 1);
        unsetenv("ALSOFT_DRIVERS");  // set by earlier tests of the same process
        TestWorld world;
        AudioMixer::Install(world, AudioMixer::Output::Speakers);
        AudioSource& music = SceneObject::Create("music").AddComponent<AudioSource>();
        music.SetClip(Tone(60));
        music.Play();
        world.Frame(0.1f);
        fs::remove(heard);
        std::error_code error;
        const auto isWritten = [&] { return fs::file_size(heard, error) >= 100000 && !error; };
        for (int i = 0; i < 500 && !(isWritten() && AudioMixer::heardCount() == 1); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            world.Frame(0.1f);
        }
        const bool isHeard = AudioMixer::heardCount() == 1 && !error;
        AudioMixer::Shutdown();
        return isHeard;
    };
    for (const bool isThere : {true, false})
        EXPECT_EXIT(std::_Exit(hear(isThere) ? 7 : 1), testing::ExitedWithCode(7), "") << isThere;
}

TEST_F(AudioTest, SourcesPlayAndEndWithoutAnAudioDevice) {
    AudioMixer::Install(world, AudioMixer::Output::Silence);
    AudioSource& source = Source();
    source.SetClip(Tone(0.25f));
    source.Play();
    world.Frame(0.2f);
    EXPECT_TRUE(source.isPlaying());
    world.Frame(0.2f);
    world.Frame(0.2f);
    EXPECT_FALSE(source.isPlaying());
}

TEST_F(AudioTest, CutOffSoundsAreReported) {
    ScratchFolder folder;
    for (const char* name : {"tone.flac", "tone.mp3"}) {
        const fs::path path = folder / name;
        ASSERT_EQ(std::system(("ffmpeg -v error -f lavfi -i sine=d=1 " + path.string()).c_str()), 0);
        Bytes sound = ReadFile(path);
        AudioClip::Decode(sound, name);
        EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
        sound.resize(sound.size() / 2);
        AudioClip::Decode(sound, name);
        EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("is cut off after 0.")));
    }
}

// Its length would be estimated by its loud beginning, which takes far more bytes than the rest.
TEST_F(AudioTest, Mp3ThatDoesNotStateItsLengthPlaysToItsEnd) {
    ScratchFolder folder;
    const std::string path = (folder / "tone.mp3").string();
    const std::string command =
        "ffmpeg -v error -f lavfi -i anoisesrc=d=4 -af \"volume='if(lt(t,1),1,0.0001)':eval=frame\" -q:a 4 -write_xing "
        "0 " +
        path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    EXPECT_NEAR(AudioClip::Decode(ReadFile(path), path)->length(), 4, 0.1f);
}

// The length that its first blocks promise is harmless, but the others are much smaller: each has 96 bytes, and 4,608 when
// it is decoded.
TEST_F(AudioTest, SmallMp3WithHoursOfSilenceIsRejected) {
    ScratchFolder folder;
    const auto encode = [&](int kilobits) {
        const std::string path = (folder / "part.mp3").string();
        const std::string silence = "ffmpeg -v error -y -f lavfi -i anullsrc=r=48000 -t 9 -write_xing 0 -b:a ";
        EXPECT_EQ(std::system(fmt::format("{}{}k {}", silence, kilobits, path).c_str()), 0);
        return ReadFile(path);
    };
    Bytes file = encode(320);
    for (const Bytes part = encode(32); file.size() < 3'600'000;) file.insert(file.end(), part.begin(), part.end());
    try {
        AudioClip::Decode(file, "silence.mp3");
        FAIL();
    } catch (const FormatError& e) {
        EXPECT_STREQ(e.what(), "sound \"silence.mp3\" is too long");
    }
}

TEST_F(AudioTest, ErrorsOfBrokenSoundsNameTheFile) {
    try {
        AudioClip::Decode({}, "steps.ogg");
        FAIL();
    } catch (const FormatError& e) {
        EXPECT_THAT(e.what(), testing::HasSubstr("steps.ogg"));
    }
    EXPECT_THROW(AudioClip::FromSamples(std::vector<float>(12), 6, 44100), BadArgument)
        << "six channels are not supported";
}

}  // namespace
}  // namespace engine
