// The sample figure with an animator, drawn off screen at chosen moments.
#include "engine/animation/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct Walk : Picture {
    Walk() : Picture(480, 300) {
        InstallInterface(world);
        Animator::Install(world);
        Tweens::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load("animator");
    }
    void GoOn(float seconds) {
        for (float time = 0.04f; time < seconds; time += 0.04f) world.Frame(0.04f);
        Frame(0.04f);
    }
    // Counts the pixels that are lit by the left foot's lamp. Nothing else below the horizon is as blue.
    int CountLit() const {
        int lit = 0;
        for (int y = 0; y < 120; ++y)
            for (int x = 0; x < 480; ++x)
                lit += picture.At(x, y).b > 0.6f && picture.At(x, y).r < picture.At(x, y).b - 0.15f;
        return lit;
    }
    std::string sign() const { return SceneObject::Find("Sign")->GetComponent<TextMeshRenderer>()->text(); }
};

TEST(SampleSceneTest, AnimatorMakesTheFigureStandWalkAndWave) {
    Walk scene;
    scene.GoOn(0.8f);
    EXPECT_EQ(scene.sign(), "stands");
    EXPECT_EQ(scene.CountLit(), 0);
    scene.GoOn(3.2f);
    EXPECT_EQ(scene.sign(), "walks 1.6 m/s");
    EXPECT_TRUE(SceneObject::Find("Footfall")) << "the clip's events came";
    EXPECT_GT(scene.CountLit(), 50) << "and light the ground";

    Transform& hand = *SceneObject::Find("Figure")->transform().Find("Hips/Chest/RightArm/RightHand");
    EXPECT_LT(hand.position().y, 1.1f);
    scene.GoOn(8.4f);
    EXPECT_EQ(scene.sign(), "你好! Hello!");
    EXPECT_GT(hand.position().y, 1.3f) << "the arm waves, the rest of the figure stands";
}

}  // namespace
}  // namespace engine
