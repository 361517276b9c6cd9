// The sample cut-scene, drawn off screen at chosen moments.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioMixer.h"
#include "engine/sequencer/Director.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Plays the cut-scene with a silent mixer and compares objects and pixels at 1, 4, 7 and 9 seconds
// after the start. The constructor installs the mixer, the animator and the director before it
// loads the scene, then draws one frame of zero length, so that the count starts at zero. Time
// goes on only through GoOn, so each check depends on all the calls before it.
struct Play : Picture {
    Play() : Picture(480, 320) {
        AudioMixer::Install(world, AudioMixer::Output::Silence);
        Animator::Install(world);
        Director::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load("cutscene");
        Frame(0);
    }
    void GoOn(int seconds) {
        // The drawn frame below is the last one, so one fewer runs here: GoOn(3) makes 74 + 1
        // frames of 0.04 s.
        for (int i = 0; i < seconds * 25 - 1; ++i) world.Frame(0.04f);
        Frame(0.04f);
    }
    // Expects the colour (r, g, b) at the pixel (x, y), counted from the upper left.
    void Expect(int x, int y, int r, int g, int b, const char* what) const {
        // Rows of the picture count from the bottom: y = 182 of 320 reads row 137.
        EXPECT_TRUE(
            Near(picture.At(x, picture.height - 1 - y), Color::FromBytes(uint8_t(r), uint8_t(g), uint8_t(b)), 0.05f))
            << what;
    }
    size_t CountBalls() const {
        size_t count = 0;
        for (const SceneObject* root : Scenes::active().roots()) count += root->name() == Mesh::sphere().name();
        return count;
    }
};

TEST(SampleSceneTest, CutScenePlaysAllItsTracksAndStartsAgain) {
    Play play;
    Transform& hero = SceneObject::Find("Figure")->transform();
    play.GoOn(1);
    // From -3.5 the hero covers 3.9 units in 4.5 s, so after one second x is about -2.633.
    EXPECT_NEAR(hero.position().x, -3.5f + 3.9f / 4.5f, 1e-3f);
    EXPECT_EQ(play.CountBalls(), 2u) << "footprints so far";
    play.Expect(112, 182, 53, 93, 127, "the hero on the way");
    play.Expect(330, 170, 105, 61, 32, "the door is shut");
    play.Expect(330, 40, 151, 187, 227, "no lamp");
    play.GoOn(3);
    EXPECT_EQ(AudioMixer::voiceCount(), 2) << "both bells";
    play.Expect(330, 100, 105, 61, 32, "the door went up");
    play.Expect(330, 170, 146, 170, 118, "the meadow behind it");
    play.Expect(333, 36, 202, 169, 39, "the lamp is on");
    EXPECT_FALSE(SceneObject::Find("Garland"));
    play.GoOn(3);
    EXPECT_TRUE(SceneObject::Find("Garland"));
    play.Expect(250, 205, 54, 95, 130, "the hero waves, seen from nearer");
    play.Expect(329, 78, 163, 35, 43, "a ball of the garland");
    play.GoOn(2);
    EXPECT_LT(hero.position().x, -2) << "the cut-scene starts again";
    EXPECT_FALSE(SceneObject::Find("Garland"));
}

}  // namespace
}  // namespace engine
