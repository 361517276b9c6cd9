#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/slots/HPNodeConfig.h"
#include "client/ui/models/FollowCamera.h"
#include "engine/render/Camera.h"
#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct ActorTest : testing::Test {
    ActorWorld world;
};

std::string ParentOf(const AttachmentSlot* slot) {
    return slot && slot->transform() ? slot->transform()->parent()->name() : "none";
}

TEST_F(ActorTest, PartsLoadAfterTheBodyHighestPriorityFirst) {
    world.Body(1, "wolf.ab", "HP_RH HP_WING HP_HAIR");
    world.Part("HP_RH", 1, "sword.ab");
    world.Part("HP_WING", 3, "wing.ab");
    world.Part("HP_HAIR", 1, "hair.ab");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 99);  // Row 99 doesn't exist: the first row is used.
    actor.LoadAttachment(eBodyParts::HP_WING, 3);
    actor.LoadAttachment(eBodyParts::HP_HAIR, 1);
    actor.LoadAttachment(eBodyParts::HP_HAIR, 0);
    EXPECT_FALSE(actor.IsBodyReady()) << "a load must not finish inside the call that started it";
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_THAT(world.OwnerOf(actor).news, UnorderedElementsAre("body 1", "part HP_WING 3", "part HP_RH 1"));
    std::vector<std::string> asked;
    for (auto& [key, slot] : actor.actorModelBuilder()->attachmentPartSlots()) asked.push_back(key);
    EXPECT_THAT(asked, ElementsAre("HP_WING", "HP_RH")) << "the highest priority must load first";
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_WING)), "HP_WING");
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_RH)), "HP_RH");
    EXPECT_FALSE(actor.GetAttachmentSlot(eBodyParts::HP_HAIR));

    actor.LoadMainAsset(77);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("LoadMainAsset No Config Defined :77"));
    EXPECT_TRUE(actor.IsBodyReady()) << "body 1 must replace the missing one";
}

TEST_F(ActorTest, NewBodyKeepsPartsItHasAttachmentPointsFor) {
    world.Body(1, "wolf.ab", "HP_RH HP_WING HP_HAIR");
    world.Body(2, "bear.ab", "HP_RH HP_HAIR").DropNodesOnLoad = {"HP_HAIR"};
    for (const char* part : {"HP_RH", "HP_WING", "HP_HAIR"}) world.Part(part, 1, std::string(part) + ".ab");
    world.Start();
    Actor& actor = world.NewActor();
    actor.EnableShadow(true, false);
    actor.LoadMainAsset(1);
    for (eBodyParts part : {eBodyParts::HP_RH, eBodyParts::HP_WING, eBodyParts::HP_HAIR}) actor.LoadAttachment(part, 1);
    ASSERT_TRUE(world.Settle(actor));
    const SceneObject *sword = actor.GetAttachmentSlot(eBodyParts::HP_RH)->gameObject(), *wolf = actor.mainAsset();

    actor.LoadMainAsset(2);
    world.Frame(0.02f);
    EXPECT_EQ(actor.mainAsset(), wolf) << "the old body must be shown until the new one is ready";
    EXPECT_TRUE(wolf->activeInHierarchy());
    EXPECT_FALSE(actor.IsBodyReady());
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_NE(actor.mainAsset(), wolf);
    EXPECT_EQ(actor.GetAttachmentSlot(eBodyParts::HP_RH)->gameObject(), sword);
    EXPECT_TRUE(sword->transform().IsChildOf(actor.mainAsset()->transform()));
    EXPECT_EQ(actor.GetAttachmentRenderer(eBodyParts::HP_RH)->sceneObject().layer(), SceneDefault::LAYER_SHADOWCAST);
    EXPECT_EQ(actor.GetAttachmentID("HP_WING"), 0) << "the new body has no attachment point for it";
    EXPECT_EQ(actor.GetAttachmentID("HP_HAIR"), 0) << "the new body's row drops this node";
    EXPECT_EQ(world.pool->Count(), 2);

    actor.DisableShadow();
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_NE(actor.GetAttachmentRenderer(eBodyParts::HP_RH)->sceneObject().layer(), SceneDefault::LAYER_SHADOWCAST)
        << "a shadow that a script has hidden must stay hidden";
    Register<FollowCamera>("FollowCamera");
    actor.SetFollowCameraRenderTexture(nullptr, SceneDefault::LAYER_3DGUI);
    actor.DisableFollowCamera(SceneDefault::LAYER_ACTOR);
    EXPECT_NE(actor.GetAttachmentRenderer(eBodyParts::HP_RH)->sceneObject().layer(), SceneDefault::LAYER_SHADOWCAST)
        << "also after the actor was drawn into a picture";
    actor.Mount(1, false);
    ASSERT_TRUE(world.RunUntil([&] { return actor.mountActor()->IsBodyReady(); }));
    EXPECT_NE(actor.mountActor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject().layer(),
              SceneDefault::LAYER_SHADOWCAST)
        << "its new mount must not have one either";
    world.TakeComplaints();  // Discards the warning about the missing seat.
}

TEST_F(ActorTest, PartsUseAttachmentPointsOfParentObjects) {
    world.Body(1, "wolf.ab", "HP_WING");
    world.Part("HP_RH", 1, "sword.ab");
    world.Start();
    Actor& actor = world.NewActor();
    Transform* node = nullptr;
    EXPECT_FALSE(actor.actorModelBuilder()->GetHardPoint("HP_RH", node, false, false));
    actor.OnRecycle();  // The next life can have other parent objects.
    SceneObject& stage = SceneObject::Create("stage");
    Transform& place = SceneObject::Create("HP_RH", &stage.transform()).transform();
    stage.AddComponent<HPNodeConfig>().m_HPNodes = {&place};
    actor.transform().SetParent(&stage.transform(), Placement::Local);
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_RH)), "HP_RH");
}

// A creature requests its parts like this when it changes its model just as it comes into view.
TEST_F(ActorTest, PartsRequestedAfterABodyChangeAlsoNeedAnAttachmentPoint) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(2, "boar.ab", "Tail");
    world.Part("HP_RH", 1, "sword.ab");
    world.Start();
    Actor& actor = world.NewActor();
    for (int body : {2, 1}) {
        actor.LoadMainAsset(body);
        ASSERT_TRUE(world.Settle(actor));
    }
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    actor.LoadMainAsset(2);  // This model is cached already.
    ASSERT_TRUE(world.Settle(actor));
    world.Frames(20);
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_RH)), "none")
        << "without an attachment point the sword would lie at the creature's feet";

    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    actor.LoadMainAsset(2);
    ASSERT_TRUE(world.Settle(actor));
    actor.SetToLoadBodyID(1);  // A creature that returns from a shape shift requests its weapon before the body loads.
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    EXPECT_THAT(world.TakeComplaints(), IsEmpty()) << "a body without an attachment point must not cause a warning";
}

TEST_F(ActorTest, NewBodyKeepsTheRequestedAnimation) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(2, "bear.ab", "HP_RH");
    world.Start();
    Actor& actor = world.NewActor();
    actor.RunAnimator(ActorAnimationID::walk, false, 1.5f);
    for (int body : {1, 2}) {
        actor.LoadMainAsset(body);
        ASSERT_TRUE(world.Settle(actor));
        EXPECT_EQ(actor.actorAnimator()->GetInteger("nStateID"), ActorAnimationID::walk) << body;
        EXPECT_EQ(actor.actorAnimator()->speed, 1.5f) << body;
    }
    actor.LoadMainAsset(1);
    actor.SetSpeed(0.5f, false);
    actor.LoadMainAsset(2);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_EQ(actor.actorAnimator()->speed, 0.5f) << "a body that stays after all must have the new speed";
}

// The content server is unreachable for a while.
TEST_F(ActorTest, MissingModelsLoadOnceTheServerHasThemAgain) {
    world.Add("red.ab", {{"red", "material", R"({"shader": "Custom/Common/Color"})"}});
    world.Body(1, "wolf.ab", "HP_RH HP_HAIR").Material = "red.ab";
    world.Part("HP_RH", 1, "sword.ab");
    world.Part("HP_HAIR", 1, "hat.ab");
    world.Start();
    const auto move = [&](const char* from, const char* to) {
        for (const char* bundle : {"wolf.ab", "hat.ab", "red.ab"})
            fs::rename(world.folder / from / bundle, world.folder / to / bundle);
    };
    fs::create_directories(world.folder / "away");
    move("shipped", "away");
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    actor.LoadAttachment(eBodyParts::HP_HAIR, 1);
    ASSERT_TRUE(world.Settle(actor));
    const AttachmentSlot &body = *actor.GetAttachmentSlot(eBodyParts::BODY),
                         &hat = *actor.GetAttachmentSlot(eBodyParts::HP_HAIR);
    EXPECT_TRUE(body.HasError() && body.gameObject()) << "a placeholder must stand in for the body";
    EXPECT_FALSE(hat.gameObject()) << "a missing hat needs no placeholder";

    move("away", "shipped");
    const auto isWhole = [&] {
        world.Frame(1);
        return !body.HasError() && body.isRenderBodyReady() && hat.gameObject();
    };
    ASSERT_TRUE(world.RunUntil(isWhole));
    EXPECT_EQ(ParentOf(actor.GetAttachmentSlot(eBodyParts::HP_RH)), "HP_RH");
    EXPECT_EQ(ParentOf(&hat), "HP_HAIR");
    EXPECT_EQ(actor.GetAttachmentRenderer(eBodyParts::BODY)->sharedMaterial()->name(), "red");
    world.TakeComplaints();
}

TEST_F(ActorTest, DestroyingTheModelFromOutsideIsHarmless) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(2, "bear.ab", "HP_RH");
    world.Part("HP_RH", 1, "sword.ab");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_RH, 1);
    ASSERT_TRUE(world.Settle(actor));
    DestroyImmediate(*actor.mainAsset());
    actor.SetAnimator(ActorAnimationID::walk, false);
    actor.SetVisible(true);
    actor.SetRendererLayer(3);
    actor.EnableShadow(true, false);
    world.Frame(0.02f);
    actor.LoadMainAsset(2);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_TRUE(actor.mainAsset());
    actor.OnRecycle();
    world.TakeComplaints();
}

// Effects attached to the actor play on its layer, too.
TEST_F(ActorTest, ActorReturnsToItsLayerAfterAWindowShowedIt) {
    Register<Camera>("Camera");
    Register<FollowCamera>("FollowCamera");
    for (const bool castsShadow : {false, true}) {
        Actor& actor = world.NewActor();
        actor.EnableShadow(castsShadow, false);
        Register<FollowCamera>("FollowCamera");
        actor.SetFollowCameraRenderTexture(nullptr, SceneDefault::LAYER_3DGUI);
        actor.DisableFollowCamera(SceneDefault::LAYER_ACTOR);
        EXPECT_EQ(actor.sceneObject().layer(), SceneDefault::LAYER_ACTOR) << castsShadow;
    }
}

TEST_F(ActorTest, ChangingTheModelRowReloadsOnlyWhatDiffers) {
    world.Add("red.ab", {{"red", "material", R"({"shader": "Custom/Common/Color"})"}});
    charModelInfo& plain = world.Body(1, "wolf.ab", "HP_RH");
    plain.Scale = {2.0f, 2.0f, 2.0f};
    world.Body(2, "wolf.ab", "").Material = "red.ab";
    world.Body(3, "wolf.ab", "");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    const SceneObject* wolf = actor.mainAsset();
    Renderer& skin = *actor.GetAttachmentRenderer(eBodyParts::BODY);
    EXPECT_EQ(wolf->transform().localScale(), Vec3(2, 2, 2));

    actor.LoadMainAsset(2);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_EQ(actor.mainAsset(), wolf);
    EXPECT_EQ(skin.sharedMaterial()->name(), "red");
    EXPECT_EQ(wolf->transform().localScale(), Vec3::one) << "a row without a scale must reset it";

    actor.LoadMainAsset(3);
    EXPECT_TRUE(world.Settle(actor)) << "must also finish where nothing has to be loaded";
    EXPECT_EQ(actor.GetAttachmentID("BODY"), 3);
    EXPECT_FALSE(skin.sharedMaterial() && skin.sharedMaterial()->name() == "red")
        << "the model must get its own material back";
    world.TakeComplaints();  // Discards the warnings about the shader, which has no source in this test.
}

TEST_F(ActorTest, HiddenPartsStayHiddenAndAreVisibleAgainWhenReused) {
    world.Body(1, "wolf.ab", "HP_WING");
    world.Part("HP_WING", 1, "wing.ab", R"(, "m_Priority": 5, "m_PoseID": 3)");
    world.Part("HP_WING", 2, "cape.ab");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    actor.LoadAttachment(eBodyParts::HP_WING, 1);
    ASSERT_TRUE(world.Settle(actor));
    const AttachmentSlot& wing = *actor.GetAttachmentSlot(eBodyParts::HP_WING);
    EXPECT_EQ(actor.CurrentAnimationPose(), 3) << "a wing must select its own pose";
    Renderer& feathers = *wing.mainRenderers()[0];

    actor.HideAttchmentPoint(true, "HP_WING");
    EXPECT_EQ(actor.CurrentAnimationPose(), 0);
    EXPECT_FALSE(feathers.sceneObject().activeSelf());
    actor.LoadAttachment(eBodyParts::HP_WING, 2);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_FALSE(wing.gameObject()->activeSelf());
    EXPECT_TRUE(feathers.sceneObject().activeSelf()) << "the removed wing must be visible for its next wearer";
    actor.HideAttchmentPoint(false, "HP_WING");
    EXPECT_TRUE(wing.gameObject()->activeInHierarchy());
}

TEST_F(ActorTest, RidersFollowTheirSeatAndDismountInPlace) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(7, "horse.ab", "HP_MOUNT", R"(, "m_Priority": 9, "m_PoseID": 200)");
    world.Start();
    Actor& actor = world.NewActor();
    Wearer& owner = world.OwnerOf(actor);
    actor.SetMountLoadCallBack([&](AttachmentSlot&, bool) { actor.ApplyMountAnimation(*actor.mountActor()); });
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    owner.moves = true;
    actor.Mount(7, true);
    ASSERT_TRUE(world.RunUntil([&] { return actor.hasActiveMountActor(); }));
    EXPECT_EQ(actor.CurrentAnimationPose(), 200);
    EXPECT_EQ(actor.CurrentAnimationID(), ActorAnimationID::walk);
    EXPECT_EQ(actor.mountActor()->CurrentAnimationID(), ActorAnimationID::walk);

    Transform* seat;
    ASSERT_TRUE(actor.GetMountAttachmentPoint("HP_MOUNT", seat, false));
    seat->SetPosition({0, 1.5f, 0});
    seat->SetEulerAngles({0, 90, 0});
    actor.OnLateUpdate();
    EXPECT_EQ(actor.modelRoot().position(), Vec3(0, 1.5f, 0));
    EXPECT_NEAR(actor.modelRoot().eulerAngles().y, 0, 0.01f);
    actor.isCtrModelRootRotation = true;
    actor.OnLateUpdate();
    EXPECT_NEAR(actor.modelRoot().eulerAngles().y, 90, 0.01f);

    actor.UnMount();
    EXPECT_EQ(actor.modelRoot().localPosition(), Vec3::zero);
    EXPECT_EQ(actor.CurrentAnimationPose(), 0);
    EXPECT_FALSE(actor.mountActor()->modelRoot().sceneObject().activeSelf());
    actor.Mount(7, false);
    EXPECT_TRUE(actor.hasActiveMountActor()) << "the mount must still be active";
    actor.Mount(0, false);
    EXPECT_FALSE(actor.hasActiveMountActor());
}

TEST_F(ActorTest, HeightAndCameraFollowTheRidersPose) {
    const auto offsets = [](const char* name) {
        PoseHeightOffset made = MakeAsset<PoseHeightOffsetScriptableObject>();
        made->SetName(name);
        return made;
    };
    const PoseHeightOffset onFoot = offsets("stand"), riding = offsets("attachment"), boating = offsets("boat");
    PoseHeightOffsetScriptableObject::SetNamed({onFoot, riding});
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(7, "cloud.ab", "HP_MOUNT", R"(, "m_Priority": 9)");  // its rider stands
    world.Body(8, "boat.ab", "HP_MOUNT", R"(, "m_Priority": 9, "m_PoseID": 200)");
    world.Start();
    Actor& actor = world.NewActor();
    const PoseHeightOffset& now = world.OwnerOf(actor).offset;
    actor.SetMountLoadCallBack([&](AttachmentSlot&, bool) { actor.ApplyMountAnimation(*actor.mountActor()); });
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    const auto ride = [&](int mount) {
        actor.Mount(mount, true);
        return world.RunUntil([&] { return actor.hasActiveMountActor(); });
    };
    ASSERT_TRUE(ride(7));
    EXPECT_EQ(now, riding);
    actor.PushAnimatorPose(300, 1000, nullptr, true);
    actor.UnMount();
    EXPECT_EQ(now, onFoot) << "a pose without offsets must not keep those of the mount";
    actor.PushAnimatorPose(200, 5, boating, true);
    EXPECT_EQ(now, boating) << "a lower pose has the first offsets now";
    actor.PopAnimatorPose(5);
    EXPECT_EQ(now, onFoot);
    actor.PushAnimatorPose(400, 1000, boating, true);
    ASSERT_TRUE(ride(8));
    EXPECT_EQ(now, boating);
    PoseHeightOffsetScriptableObject::SetNamed({});
}

TEST_F(ActorTest, AppearingActorEndsAtItsPositionEvenIfItMountsOrDismounts) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(7, "horse.ab", "HP_MOUNT");
    world.Start();
    Actor& actor = world.NewActor();
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    const auto sit = [&] {
        actor.Mount(7, false);
        ASSERT_TRUE(world.RunUntil([&] { return actor.hasActiveMountActor(); }));
        actor.mountActor()->GetAttachmentPoint("HP_MOUNT", true)->SetPosition({0, 1.5f, 0});
        actor.OnLateUpdate();
    };
    const auto beginToWalk = [&] {
        actor.GetAppearComponent<AppearAnimationBase>()->PlayAnimation({.move = AppearAnimationType::APPEAR}, actor,
                                                                       nullptr);
        world.Frame(0.3f);
    };
    beginToWalk();
    sit();
    world.Frames(4, 0.5f);
    actor.UnMount();
    EXPECT_EQ(actor.modelRoot().localPosition(), Vec3::zero)
        << "wrong position after mounting during the walk into view";
    sit();
    beginToWalk();
    actor.UnMount();
    world.Frames(4, 0.5f);
    EXPECT_EQ(actor.modelRoot().localPosition(), Vec3::zero)
        << "wrong position after dismounting during the walk into view";
    sit();
    beginToWalk();
    actor.OnRecycle();
    EXPECT_EQ(actor.modelRoot().localPosition(), Vec3::zero)
        << "wrong position after being recycled during the walk into view";
}

TEST_F(ActorTest, MountThatLoadsAfterDismountingStaysHidden) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Body(7, "horse.ab", "HP_MOUNT");
    world.Body(8, "stag.ab", "HP_MOUNT");
    world.Start();
    Actor& actor = world.NewActor();
    actor.SetUnMountallBack([&] {
        actor.mountActor()->GetAppearComponent<MountAnimation>()->PlayAnimation(
            {.move = AppearAnimationType::DISAPPEAR}, *actor.mountActor(),
            [&] { actor.mountActor()->SetSelfVisible(false); });
    });
    actor.Mount(7, false);
    ASSERT_TRUE(world.RunUntil([&] { return actor.hasActiveMountActor(); }));
    actor.Mount(8, false);
    actor.UnMount();  // The horse is still fading out.
    ASSERT_TRUE(world.RunUntil([&] { return actor.mountActor()->actorModelBuilder()->bodyID() == 8; }));
    world.Frames(4, 0.5f);
    EXPECT_FALSE(actor.mountActor()->mainAsset()->activeInHierarchy());
    actor.Mount(8, false);
    EXPECT_TRUE(actor.mountActor()->mainAsset()->activeInHierarchy());
}

TEST_F(ActorTest, ModelSizeChangesOverTimeAndIsResetOnRecycle) {
    world.Body(1, "wolf.ab", "HP_RH");
    world.Start();
    Actor& actor = world.NewActor();
    auto step = [&] {
        world.Frame(0.5f);
        actor.OnLateUpdate();
        return actor.modelRoot().localScale().x;
    };
    actor.SetModelSize_Lerp({3, 3, 3}, 1);
    EXPECT_FLOAT_EQ(step(), 2);
    EXPECT_FLOAT_EQ(step(), 3);
    actor.SetModelSize_Lerp({1, 1, 1}, 0);
    EXPECT_FLOAT_EQ(step(), 1);
    actor.SetModelSize_Lerp({3, 3, 3}, 10);
    actor.OnRecycle();
    EXPECT_FLOAT_EQ(step(), 1);
}

TEST(ModelPoses, HighestPriorityPoseWins) {
    ModelPoseManager poses;
    EXPECT_EQ(poses.curPriority(), 0);
    EXPECT_FALSE(poses.PushPose(0, 4, nullptr)) << "the standing pose can't be replaced";
    EXPECT_FALSE(poses.PushPose(-1, 9, nullptr));
    EXPECT_TRUE(poses.PushPose(10, 3, nullptr));
    EXPECT_FALSE(poses.PushPose(5, 7, nullptr));
    EXPECT_TRUE(poses.PushPose(10, 4, nullptr));
    EXPECT_FALSE(poses.PushPose(10, 4, nullptr));
    EXPECT_TRUE(poses.PopPose(10));
    EXPECT_EQ(poses.currentPoseID(), 7);
    EXPECT_FALSE(poses.PopPose(0));

    PoseIDManager chosen;
    chosen.MainPoseID = 1;
    chosen.MainOffset = 0.5f;
    chosen.WingPoseID = 2;
    chosen.MountPoseID = 3;
    chosen.IsWinging = true;
    EXPECT_EQ(chosen.PoseID(), 2);
    EXPECT_EQ(chosen.HeightOffset(), 0.5f);
    chosen.IsMounting = true;
    EXPECT_EQ(chosen.PoseID(), 3);
    chosen.CustomPoseID = 0;
    EXPECT_EQ(chosen.PoseID(), 0);
}

TEST(ModelConfig, BodyPartsShareTablesAndInvalidEntriesAreSkipped) {
    ActorWorld world;
    world.Body(1, "wolf.ab", "x");
    world.Part("HP_LH", 4, "shield.ab");
    world.Start();
    EXPECT_EQ(ActorModelConfig::GetPartEnum("HP_WING"), eBodyParts::HP_WING);
    EXPECT_EQ(ActorModelConfig::GetPartEnum("COMMON_0"), eBodyParts::UNKNOWN);
    EXPECT_TRUE(ActorModelConfig::IsTagRenderBody("HP_HAIR"));
    EXPECT_FALSE(ActorModelConfig::GetAttachmentConfig("HP_RH", 4));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("类型为:HP_RH,id为:4")));

    ActorModelConfig::LoadConfig({"bodies", {{"HP_LH", 4}, {"x", 99}, {"gone", 6}}, {{4, 5}, {9, 10}}});
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("x: there is no body part 99", HasSubstr("gone"),
                                                    HasSubstr("body part 10 can't use the table of body part 9")));
    ASSERT_TRUE(ActorModelConfig::GetAttachmentConfig("HP_RH", 4));
    EXPECT_EQ(ActorModelConfig::FindBody(0)->id, 1) << "must fall back without a log entry";
    fs::copy_file(world.folder / "tables/HP_LH.data", world.folder / "tables/gone.data");
    EXPECT_FALSE(ActorModelConfig::GetAttachmentConfig("HP_WING", 4));
    ++RawDataConfig::bundlesOpened;
    EXPECT_TRUE(ActorModelConfig::GetAttachmentConfig("HP_WING", 4)) << "its bundle is open now";
}

}  // namespace
}  // namespace client
