#include "engine/core/SceneObject.h"
#include "engine/render/rig/Impulse.h"
#include "engine/render/rig/RigStages.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct Swipe : Component, OrbitInput {
    std::array<float, 2> degrees{};
    int asked = 0;
    float GetAxisValue(int axis) override {
        ++asked;
        return degrees[size_t(axis)];
    }
    BOOST_DESCRIBE_CLASS(Swipe, (Component), (), (), ())
};

struct RigTest : testing::Test {
    NullDevice device;
    TestWorld world;
    RigTest() {
        InstallRender(world, device);
        Register<Swipe>("Test.Swipe");
        brain = &SceneObject::Create("Eye").AddComponent<CameraBrain>();
        brain->sceneObject().AddComponent<Camera>();
        brain->defaultBlend = {BlendStyle::Linear, 1, {}};
        hero = &SceneObject::Create("Hero").transform();
    }
    VirtualCamera& Make(const char* name, const Vec3& position, int priority = 10) {
        SceneObject& object = SceneObject::Create(name);
        object.transform().SetPosition(position);
        VirtualCamera& camera = object.AddComponent<VirtualCamera>();
        camera.SetPriority(priority);
        return camera;
    }
    VirtualCamera& MakeFollower() {
        VirtualCamera& camera = Make("Follower", {});
        follower = &camera.sceneObject().AddComponent<FramingFollower>();
        aim = &camera.sceneObject().AddComponent<OrbitAim>();
        aim->vertical.value = 0;
        camera.SetFollow(hero);
        return camera;
    }
    Vec3 eye() const { return brain->transform().position(); }

    CameraBrain* brain;
    Transform* hero;
    FramingFollower* follower = nullptr;
    OrbitAim* aim = nullptr;
};

TEST_F(RigTest, HighestPriorityCameraIsShownAfterABlend) {
    std::vector<std::string> heard;
    brain->cameraActivated.Add([&](VirtualCamera* now, VirtualCamera* before) {
        heard.push_back(now->name() + " after " + (before ? before->name() : "none"));
    });
    Make("A", {0, 0, 0});
    world.Frame(0.1f);
    VirtualCamera& b = Make("B", {10, 0, 0});
    b.lens.fieldOfView = 80;
    world.Frame(0.25f);
    EXPECT_NEAR(eye().x, 2.5f, 1e-4f) << "of equal priorities, the camera that was enabled last wins";
    EXPECT_TRUE(brain->isBlending());
    world.Frame(1);
    EXPECT_EQ(eye(), (Vec3{10, 0, 0}));
    EXPECT_EQ(brain->GetComponent<Camera>()->fieldOfView, 80);
    brain->defaultBlend.seconds = 0;
    b.SetPriority(0);
    world.Frame(0.01f);
    EXPECT_EQ(eye(), (Vec3{})) << "a blend of 0 seconds is a cut";
    EXPECT_THAT(heard, testing::ElementsAre("A after none", "B after A", "A after B"));
}

TEST_F(RigTest, BlendStartsWhereTheOldCameraWasPlaced) {
    Make("Map", {0, 0, 0}, 5);
    VirtualCamera& top = Make("Top", {1, 0, 0}, 9);
    world.Frame(0.1f);
    CameraRig::cameras().front()->ForcePlacement({100, 0, 0}, {});
    top.SetPriority(0);
    world.Frame(0.5f);
    EXPECT_NEAR(eye().x, 50, 1e-3f);
}

TEST_F(RigTest, FollowerKeepsItsDistanceAndMovesWithDamping) {
    MakeFollower();
    follower->distance = 5;
    follower->distanceOffset = 1;
    follower->SetDamping({1, 0, 2});
    world.Frame(0.02f);
    EXPECT_EQ(eye(), (Vec3{0, 0, -6}));
    hero->SetPosition({10, 3, 0});
    for (int i = 0; i < 50; ++i) world.Frame(0.02f);
    EXPECT_NEAR(eye().x, 9.9f, 0.01f) << "one hundredth of the gap is left after the damping time";
    EXPECT_NEAR(eye().y, 3, 1e-4f);
}

TEST_F(RigTest, ClearingAllDampingSnapsTheNextFrame) {
    MakeFollower();
    world.Frame(0.02f);
    hero->SetPosition({50, 0, 0});
    follower->SetDamping({});
    follower->SetDamping({1, 1, 1});  // The damping is restored before the camera rig runs again.
    world.Frame(0.02f);
    EXPECT_NEAR(eye().x, 50, 1e-3f);
    hero->SetPosition({60, 0, 0});
    follower->SetDamping({0, 1, 1});
    follower->SetDamping({1, 1, 1});
    world.Frame(0.02f);
    EXPECT_LT(eye().x, 55) << "clearing the damping of one axis doesn't snap";
}

TEST_F(RigTest, CameraStaysWhenItsFollowTargetIsDestroyed) {
    VirtualCamera& camera = MakeFollower();
    camera.sceneObject().AddComponent<CameraOffset>().offset = {0, 1, 0};
    camera.transform().SetParent(&brain->transform());
    for (int i = 0; i < 5; ++i) {
        hero->Translate({1, 0, 0});
        world.Frame(0.02f);
    }
    const Vec3 last = eye();
    DestroyImmediate(hero->sceneObject());
    for (int i = 0; i < 50; ++i) world.Frame(0.02f);
    EXPECT_LT(Distance(eye(), last), 1e-3f);
    Transform& next = SceneObject::Create("Next").transform();
    next.SetPosition({30, 0, 0});
    camera.SetFollow(&next);
    for (int i = 0; i < 200; ++i) world.Frame(0.02f);
    EXPECT_LT(Distance(eye(), {30, 1, -10}), 0.01f);
}

TEST_F(RigTest, OrbitReadsEachInputAxisOncePerFrame) {
    Swipe& swipe = MakeFollower().sceneObject().AddComponent<Swipe>();
    world.Frame(0.02f);
    swipe.asked = 0;
    swipe.degrees = {90, -30};
    world.Frame(0.02f);
    EXPECT_EQ(swipe.asked, 2);
    EXPECT_FLOAT_EQ(aim->horizontal.value, 90);
    EXPECT_FLOAT_EQ(aim->vertical.value, 30)
        << "vertical input is subtracted: a larger angle looks down from higher up";
    EXPECT_LT(eye().x, -5);
    EXPECT_GT(eye().y, 4);
    swipe.degrees = {120, -100};
    world.Frame(0.02f);
    EXPECT_FLOAT_EQ(aim->horizontal.value, -150) << "the horizontal angle wraps around";
    EXPECT_FLOAT_EQ(aim->vertical.value, 70) << "the vertical angle ends at its limit";
    aim->horizontal.minimum = aim->horizontal.maximum = 30;
    world.Frame(0.02f);
    EXPECT_FLOAT_EQ(aim->horizontal.value, 30) << "equal limits fix the angle";
}

TEST_F(RigTest, ShakeMovesListeningCamerasAndDiesAway) {
    VirtualCamera& camera = Make("Still", {});
    ImpulseListener& listener = camera.sceneObject().AddComponent<ImpulseListener>();
    ImpulseSource& source = SceneObject::Create("Blast").AddComponent<ImpulseSource>();
    world.Frame(0.02f);
    source.GenerateImpulse(Vec3{0, 1, 0});
    float most = 0;
    for (int i = 0; i < 20; ++i) {
        world.Frame(0.02f);
        most = std::max(most, std::fabs(eye().y));
    }
    EXPECT_GT(most, 0.8f);
    for (int i = 0; i < 40; ++i) world.Frame(0.02f);
    EXPECT_EQ(eye(), (Vec3{}));
    EXPECT_EQ(camera.transform().position(), (Vec3{})) << "the virtual camera itself doesn't move";
    listener.channelMask = 2;
    source.GenerateImpulse(1);
    world.Frame(0.02f);
    EXPECT_EQ(eye(), (Vec3{})) << "impulses of other channels are ignored";
}

}  // namespace
}  // namespace engine
