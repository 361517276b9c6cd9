// The sample tweens, drawn off screen.
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Plays the tween scene and compares a ball's colour and a jumper's height at chosen moments. The
// interface, the tweens and the scenes are installed before the scene is loaded.
TEST(SampleSceneTest, TweensAnimatePositionsAndColours) {
    Picture scene(960, 600);
    InstallInterface(scene.world);
    Tweens::Install(scene.world);
    sample::SampleScenes::Install();
    Scenes::Load("tweens");
    // Reads the current picture on every call, so a new colour shows only after scene.Frame.
    auto ball = [&] { return scene.picture.At(168, 600 - 304); };
    scene.Frame(0);
    const Color rose = ball();
    EXPECT_GT(rose.r, rose.g + 0.2f);
    EXPECT_GT(rose.b, rose.g);
    const Transform& jumper = SceneObject::Find("Jumper")->transform();
    const float ground = jumper.position().y;
    // With the frame below this makes 90 steps of 0.02, or 1.8 seconds.
    for (int i = 0; i < 89; ++i) scene.world.Frame(0.02f);
    scene.Frame(0.02f);
    EXPECT_NEAR(jumper.position().y, ground, 0.01f) << "three hops are over";
    const Color green = ball();  // The ball's colour is between leaf green and sea green.
    EXPECT_GT(green.g, green.r + 0.1f) << "the colour has changed twice";
    scene.Frame(0.5f);
    EXPECT_NEAR(jumper.position().y, ground + 1.4f, 0.01f) << "the top of the way back";
    EXPECT_EQ(Tweens::Matching().size(), 19u);
}

}  // namespace
}  // namespace engine
