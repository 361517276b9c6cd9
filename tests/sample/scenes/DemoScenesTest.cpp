// The sample scenes of the developers' tools, used by simulated input.
#include "client/Client.h"
#include "client/hud/floating/CSGUIHUDController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Transform.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "engine/ui/text/Text.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// Opens a sample scene with the client, physics and interface installed, works it with simulated
// hands and checks the outcome in objects or pixels. Click passes frames without renewing the
// picture, so a test calls See before it reads colours with At. Positions for Click count in
// pixels from the upper left, those for At are shares of the picture from the lower left.
struct Used : Picture {
    Hands hands;
    explicit Used(const std::string& scene) : Picture(960, 600) {
        client::InstallClient();
        InstallInterface(world);
        Input::Install(world);
        Physics::Install(world);
        Tweens::Install(world);
        Animator::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load(scene);
        world.Frames(3, 0.04f);
    }
    // The button stays down for the given number of frames. Two more follow the release, so that
    // the scene can react before the test looks.
    void Click(const Vec2& fromUpperLeft, int frames = 1) {
        hands.PointTo({fromUpperLeft.x, 600 - fromUpperLeft.y});
        hands.Press();
        world.Frames(frames, 0.04f);
        hands.Release();
        world.Frames(2, 0.04f);
    }
    void See(const std::string& name) {
        pictureName = name;
        Frame(0.04f);
    }
};

TEST(DemoScenesTest, HeroWalksToTheClickAndOverdrawCanBeShown) {
    Used scene("stroll");
    const Transform& hero = SceneObject::Find("Hero")->transform();
    scene.Click({640, 420});
    scene.world.Frames(60, 0.04f);
    EXPECT_GT(hero.position().x, 0.5f) << "the hero walks to the clicked place";
    scene.See("stroll");
    // This spot near the upper edge is kept as the reference for the last check, after the overlay
    // is switched off again.
    const Color sky = scene.At(0.6f, 0.95f);
    EXPECT_GT(sky.b, 0.6f);
    scene.Click({120, 40});
    scene.See("overdraw");
    EXPECT_LT(scene.At(0.6f, 0.95f).b, 0.2f) << "nothing is drawn in the sky";
    EXPECT_GT(scene.At(0.6f, 0.2f).b, 0.1f) << "the ground is";
    scene.Click({120, 40});
    scene.See("stroll again");
    EXPECT_TRUE(Near(scene.At(0.6f, 0.95f), sky, 0.03f));
}

TEST(DemoScenesTest, FloatingTextAppearsOverEachTarget) {
    Used scene("floating");
    scene.world.Frames(30, 0.04f);
    scene.Click({40, 106});  // Presses the button "Critical".
    scene.world.Frames(5, 0.04f);
    scene.See("floating");
    int flying = 0;
    // A controller may have no text yet, hence the null check before the comparison.
    for (const auto* each : SceneObject::FindComponents<client::CSGUIHUDController>())
        flying += each->HUDText && each->HUDText->text() == "1";
    EXPECT_EQ(flying, 3) << "one over each target";
}

TEST(DemoScenesTest, ButtonTurnsTheShelf) {
    Used scene("turntable");
    const Transform& shelf = SceneObject::Find("Shelf")->transform();
    scene.Click({380, 100}, 5);  // Holds the button "<<|" for five frames.
    // Five frames are 0.2 s, and the shelf may have turned by 9 to 21 degrees.
    EXPECT_NEAR(shelf.localEulerAngles().y, 15, 6);
    scene.See("turntable");
}

}  // namespace
}  // namespace engine
