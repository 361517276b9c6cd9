// Action graphs that animate creatures.
#include "client/action/ActionDefine.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

struct Dancer : TestHero {
    bool hasActor() const override { return isBodyLoaded; }
    BOOST_DESCRIBE_CLASS(Dancer, (TestHero), (), (), ())
};

TEST(AnimatorStepsTest, NodeMayWaitForItsAnimation) {
    ActingWorld world;
    Register<Dancer>("Dancer");
    Dancer& hero = world.Create<Dancer>();
    world.Run(R"({"RunAnimator": {"AnimationID": 30, "AnimationSpeed": 1.5, "WaitAnimationUtilEnd": true}})", &hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Running);
    EXPECT_THAT(hero.TakeDone(), testing::ElementsAre("animation 30 x1.50"));
    hero.animation = ActionDefine::AnimatorIDLE;
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);

    hero.isBodyLoaded = false;
    world.Run(R"({"RunAnimator": {"AnimationID": 30}})", &hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Failure);
}

}  // namespace
}  // namespace client
