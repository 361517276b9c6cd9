#include "client/common/CommonTypes.h"
#include "client/common/components/DOTweenBuilder.h"
#include "client/common/components/DoTweenHelper.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

struct TweenBuilderTest : testing::Test {
    TestWorld world;
    TweenBuilderTest() {
        RegisterCommonTypes();
        RegisterInterfaceTypes();
        Tweens::Install(world);
    }
    ~TweenBuilderTest() { Tweens::Clear(); }
};

TEST_F(TweenBuilderTest, TweenPlaysWhenShownAndRewindsWhenHidden) {
    DOTweenInfo shared;
    shared.mDOTweenMove = {{}};
    shared.mDOTweenMove[0].value = {10, 0, 0};
    shared.mDOTweenMove[0].easeType = Ease::Linear;
    DOTweenBuilder::getSharedInfo = [&](const std::string& id) { return id == "slide" ? &shared : nullptr; };
    SceneObject& window = SceneObject::Create("window");
    auto& builder = window.AddComponent<DOTweenBuilder>([](DOTweenBuilder& made) { made.sharedTweenID = "slide"; });
    auto x = [&] { return window.transform().localPosition().x; };
    for (int round = 0; round < 2; ++round) {
        world.Frames(5, 0.1f);
        EXPECT_NEAR(x(), 5, 1.1f) << round;
        world.Frames(10, 0.1f);
        EXPECT_FLOAT_EQ(x(), 10);
        window.SetActive(false);
        EXPECT_FLOAT_EQ(x(), 0);
        world.Frames(3, 0.1f);
        EXPECT_FLOAT_EQ(x(), 0);
        window.SetActive(true);
    }
    builder.AutoPlay = false;
    DOTweenBuilder::getSharedInfo = [](const std::string&) { return nullptr; };
    DestroyImmediate(window);
    EXPECT_TRUE(Tweens::Matching().empty());
}

TEST_F(TweenBuilderTest, TweenHiddenDuringItsDelayStartsWithTheNextShow) {
    DOTweenMove slide;
    slide.delay = 0.5f;
    slide.value = {10, 0, 0};
    SceneObject& window = SceneObject::Create("window");
    window.AddComponent<DOTweenBuilder>([&](DOTweenBuilder& made) { made.mDOTweenMove = {slide}; });
    world.Frame(0.25f);
    window.SetActive(false);
    world.Frames(5, 0.5f);
    EXPECT_EQ(window.transform().localPosition(), Vec3::zero);
    window.SetActive(true);
    world.Frames(4, 0.5f);
    EXPECT_EQ(window.transform().localPosition(), slide.value);
}

TEST_F(TweenBuilderTest, WithoutAutoPlayTheTweenStartsWithRun) {
    DOTweenScale grow;
    grow.value = {3, 3, 3};
    auto& builder = SceneObject::Create("icon").AddComponent<DOTweenBuilder>([&](DOTweenBuilder& made) {
        made.AutoPlay = false;
        made.mDOTweenScale = {grow};
    });
    world.Frames(5, 0.5f);
    EXPECT_EQ(builder.transform().localScale(), Vec3::one);
    builder.Run();
    world.Frames(5, 0.5f);
    EXPECT_EQ(builder.transform().localScale(), Vec3(3, 3, 3));
}

TEST_F(TweenBuilderTest, ScriptsStartAndPauseTheScaleTweenOfAWindow) {
    EXPECT_EQ(DoTweenHelper::DoScale(nullptr, {}, 1, nullptr, nullptr), nullptr);
    SceneObject& window = SceneObject::Create("window");
    int ended = 0;
    auto helper = DoTweenHelper::DoScale(&window, Vec3::one, 0.5f, nullptr, [&] { ++ended; });
    EXPECT_FLOAT_EQ(window.transform().localScale().x, 0.01f);
    helper->SetEase(Ease::Linear);
    EXPECT_EQ(DoTweenHelper::Pause("window"), 0);  // A string is taken as a tween id.
    EXPECT_EQ(DoTweenHelper::Pause(&window.transform()), 1);
    EXPECT_EQ(DoTweenHelper::Pause(nullptr), 0);
    EXPECT_EQ(DoTweenHelper::PlayForward(&window.transform()), 1);
    world.Frames(10, 0.1f);
    EXPECT_EQ(window.transform().localScale(), Vec3::one);
    EXPECT_EQ(ended, 1);

    Tweens::MoveLocal(window.transform(), Vec3::one, 1).SetId(std::string("slide"));
    EXPECT_EQ(DoTweenHelper::RestartTarget(&window.transform(), "slide", true), 1);
    EXPECT_EQ(DoTweenHelper::RestartTarget(nullptr, "slide", true), 0);
}

}  // namespace client
