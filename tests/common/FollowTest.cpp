#include "client/common/CommonTypes.h"
#include "client/common/TransformUtil.h"
#include "client/common/components/LookAtXZLocker.h"
#include "client/common/components/MoveToward.h"
#include "client/common/components/TransformHook.h"
#include "client/common/components/TransformSync.h"
#include "client/common/components/TransformWorldPositionSyncData.h"
#include "client/frame/GameFrame.h"
#include "engine/core/Time.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct FollowTest : testing::Test {
    TestWorld world;
    std::vector<std::string> calls;
    FollowTest() { RegisterCommonTypes(); }
    static Transform& At(const char* name, const Vec3& position, Transform* parent = nullptr) {
        Transform& made = SceneObject::Create(name, parent).transform();
        made.SetPosition(position);
        return made;
    }
};

}  // namespace

TEST_F(FollowTest, TransformHookPullsItsTargetAndReportsItsLoss) {
    auto& hook = At("hook", {0, 0, 10}).sceneObject().AddComponent<TransformHook>();
    Transform& prey = At("prey", {});
    hook.delay = 0.5f;
    hook.onHookCallback = [&](Transform&, Transform& target) { calls.push_back("hooked " + target.name()); };
    auto lost = [&](int id, TransformHook::LostTargetFlag flag) {
        calls.push_back(fmt::format("lost {} {}", id, int(flag)));
    };
    hook.onLostCallback = lost;
    hook.SetTargetNode(&prey);
    hook.targetNodeID = 7;
    world.Frame(0.4f);
    EXPECT_EQ(prey.position(), Vec3::zero);
    world.Frame(0.25f);
    EXPECT_EQ(prey.position(), Vec3(0, 0, 4)) << "wrong speed: expected 16 units per second";
    world.Frames(2, 0.25f);
    EXPECT_THAT(calls, ElementsAre("hooked prey"));
    hook.transform().SetPosition({5, 0, 0});
    world.Frame(0.1f);
    EXPECT_EQ(prey.position(), Vec3(5, 0, 0));

    Transform& second = At("second", {});
    hook.SetTargetNode(&second);
    EXPECT_THAT(calls, ElementsAre("hooked prey", "lost 7 1"));
    hook.onLostCallback = lost;
    DestroyImmediate(second.sceneObject());
    world.Frames(3);
    EXPECT_THAT(calls, ElementsAre("hooked prey", "lost 7 1", "lost 0 2"));

    // The callback must also be called for a target that is destroyed in the frame in which another one replaces it.
    Transform& third = At("third", {});
    hook.SetTargetNode(&third);
    hook.targetNodeID = 9;
    hook.onLostCallback = lost;
    DestroyImmediate(third.sceneObject());
    calls.clear();
    hook.SetTargetNode(&At("fourth", {}));
    EXPECT_THAT(calls, ElementsAre("lost 9 1"));

    hook.translateSpeed = hook.rotationSpeed = -1;
    prey.SetPosition({});
    hook.SetTargetNode(&prey);
    EXPECT_EQ(prey.position(), hook.transform().position()) << "must be pulled at once";
}

TEST_F(FollowTest, TransformSyncCopiesYRotationAndStopsWithoutItsSourceOrTarget) {
    Transform& source = At("source", {1, 2, 3});
    source.SetEulerAngles({30, 90, 0});
    auto& sync = At("copy", {}).sceneObject().AddComponent<TransformSync>();
    sync.m_Source = &source;
    sync.offset = {0, 1, 0};
    sync.syncRotationMode = TransformSync::SyncRotationMode::Y;
    sync.resetPositionWhenLostTarget = true;
    world.Frame(0.1f);
    EXPECT_EQ(sync.transform().position(), Vec3(1, 3, 3));
    EXPECT_EQ(sync.transform().rotation(), Quat::Euler(0, 90, 0));
    DestroyImmediate(source.sceneObject());
    world.Frame(0.1f);
    EXPECT_FALSE(sync.enabled());
    EXPECT_EQ(sync.transform().localPosition(), Vec3(0, 1, 0));

    sync.m_Source = &At("source", {});
    sync.m_Target = &At("target", {});
    sync.SetEnabled(true);
    DestroyImmediate(sync.m_Target->sceneObject());
    world.Frame(0.1f);
    EXPECT_FALSE(sync.enabled());
}

TEST_F(FollowTest, AttachedNodesFollowByTheConfiguredRule) {
    using Func = TransformWorldPositionSyncData::PositionUpdateFunc;
    struct Case {
        Func rule;
        float height, wanted;  // heights of the target before and after the update, with the source at 0
    };
    for (const Case& c : std::initializer_list<Case>{{Func::None, 3, 3},
                                                     {Func::SetPosition, 3, 0},
                                                     {Func::SetPositionWithThursholdY, 0.3f, 1.3f},
                                                     {Func::SetPositionWithThursholdY, 0.6f, 1},
                                                     {Func::TweenPositionWithThursholdY, 1, 1.8f}}) {
        TransformWorldPositionSyncData data;
        Transform& target = At("target", {});
        data.m_Target = &target;
        data.m_WorldOffset = {0, 1, 0};
        data.SetSource(At("source", {}));
        data.m_UpdateFunc = c.rule;
        target.SetPosition({0, c.height, 0});
        world.Frame(0.1f);
        data.OnLateUpdate();
        EXPECT_FLOAT_EQ(target.position().y, c.height) << "a target without children must not move";
        At("child", {}, &target);
        data.OnLateUpdate();
        EXPECT_NEAR(target.position().y, c.wanted, 1e-5) << int(c.rule);
    }
}

TEST_F(FollowTest, AttachedNodesCatchUpWithTheirBoneAndStayAtTheirOffset) {
    using Func = TransformWorldPositionSyncData::PositionUpdateFunc;
    const struct {
        Func rule;
        Ease ease;
        float threshold;
    } cases[] = {{Func::SetPositionWithThursholdY, Ease::Linear, 0.5f},
                 {Func::TweenPositionWithThursholdY, Ease::OutQuad, 0.5f},
                 {Func::TweenPositionWithThursholdY, Ease::OutSine, 0},
                 {Func::TweenPositionWithThursholdY, Ease::InExpo, 0.2f}};
    for (const auto& [rule, ease, threshold] : cases) {
        Transform &bone = At("bone", {}), &target = At("target", {});
        At("child", {}, &target);
        TransformWorldPositionSyncData data;
        data.m_Target = &target;
        data.m_UpdateFunc = rule;
        data.m_SpeedEase = ease;
        data.m_Thurshold = threshold;
        data.m_WorldOffset = {0, 0.2f, 0};
        data.SetSource(bone);
        bone.SetPosition({0, 3, 0});
        for (int i = 0; i < 500; ++i) {
            world.Frame(i == 0 ? 0 : 0.02f);  // the game is paused first
            data.OnLateUpdate();
        }
        EXPECT_NEAR(target.position().y, 3.2f, 0.01f) << int(rule) << " " << int(ease);
    }
}

TEST_F(FollowTest, BonesFollowTheirSourceAndFallBackWithoutIt) {
    Transform& source = At("source", {10, 0, 0});
    auto& chase = At("bone", {}).sceneObject().AddComponent<MoveTransformTowardTransform>();
    chase.positionOffset = {0, 5, 0};
    chase.localPositionWhenSourceLost = {1, 1, 1};
    chase.SetSourceBone(&source);
    chase.positionSpeed = -1;
    world.Frame(0.1f);
    EXPECT_EQ(chase.transform().position(), Vec3(10, 0, 0));
    DestroyImmediate(source.sceneObject());
    world.Frame(0.1f);
    EXPECT_EQ(chase.transform().position(), Vec3(1, 1, 1));
    chase.transform().SetPosition({});
    world.Frame(0.1f);
    EXPECT_EQ(chase.transform().position(), Vec3::zero) << "the fallback position must be set only once";
}

TEST_F(FollowTest, ObjectMoveEndsAtItsTimeoutAndOrbitStartsAtItsAngle) {
    auto& late = At("late", {}).sceneObject().AddComponent<MoveTransformToward>();
    late.targetPosition = {9, 0, 0};
    auto& glide = At("glide", {}).sceneObject().AddComponent<MoveTransformToward>();
    glide.targetPosition = {9, 0, 0};
    glide.timeout = Time::time() + 1.5f;
    auto& circle = At("circle", {}).sceneObject().AddComponent<PositionRotateAboutAxis>();
    circle.radiusVect = {0, 2, 0};
    circle.startAngle = 90;
    world.Frame(1);
    EXPECT_LT(Distance(circle.transform().localPosition(), {-2, 0, 0}), 1e-4f) << "must start exactly at its angle";
    world.Frame(1);
    EXPECT_EQ(glide.transform().position(), Vec3(1, 0, 0));
    EXPECT_EQ(late.transform().position(), Vec3::zero);
}

TEST_F(FollowTest, CharacterPreviewsTurnWithTheirCamera) {
    Register<Camera>("Camera");
    Camera& camera = At("camera", {}).sceneObject().AddComponent<Camera>();
    camera.transform().SetEulerAngles({20, 40, 0});
    auto& figure = At("figure", {}, &camera.transform()).sceneObject().AddComponent<UIActorCameraLookAtXZLocker>();
    figure.AngleOffset = 5;
    GameFrame::SetUISceneCamera(&camera);
    world.Frame(0.1f);
    EXPECT_EQ(figure.transform().rotation(), Quat::Euler(0, 45, 0));
    auto& other = At("other", {}, &camera.transform()).sceneObject().AddComponent<UIActorCameraLookAtXZLocker>();
    camera.sceneObject().AddComponent<CameraRef>();
    other.transform().SetRotation(Quat::identity);
    world.Frame(0.1f);
    EXPECT_EQ(other.transform().rotation(), Quat::identity) << "its camera reference is empty";
    GameFrame::SetUISceneCamera(nullptr);
}

TEST_F(FollowTest, NodesAreFoundByNameAndReparented) {
    Transform& root = At("root", {});
    Transform& first = At("arm", {}, &root);
    Transform& hand = At("hand", {1, 0, 0}, &first);
    Transform& second = At("arm", {}, &root);
    EXPECT_EQ(TransformUtil::FindChildByName(root, "arm"), &second);
    EXPECT_EQ(TransformUtil::FindChildByName(root, "hand"), nullptr);
    EXPECT_EQ(TransformUtil::FindChildRecursiveByName(root, "root"), &root);
    EXPECT_EQ(CommonHelper::FindTransform(root, "hand"), &hand);
    EXPECT_EQ(CommonHelper::FindTransform(root, "arm/hand"), &hand);

    second.SetPosition({5, 0, 0});
    hand.SetLocalScale({2, 2, 2});
    TransformUtil::SetParent(&hand, &second, true, false, true);
    EXPECT_EQ(hand.position(), Vec3(6, 0, 0));
    EXPECT_EQ(hand.localScale(), Vec3::one);
    EXPECT_FLOAT_EQ(TransformUtil::Axis2Angle(Vec3(-1, 0, 0)), -90);
    TransformUtil::DestroyAllChildren(&root);
    world.Frame(0.1f);
    EXPECT_EQ(root.childCount(), 0);
}

}  // namespace client
