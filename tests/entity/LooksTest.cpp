#include "client/action/BehaviorActionConfig.h"
#include "client/common/components/TransformHook.h"
#include "client/common/components/TransformSync.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/clips/ActorAnimCameraEvents.h"
#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/entity/clips/SyncEntityBonePositionWhenClipPlaying.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/groundevents/SoundPlayer.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/AppearModule.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/stateeffects/CreatureAnimationAndPoseOverride.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/frame/config/OptionInterface.h"
#include "client/tables/SharedTable.h"
#include "engine/physics/Physics.h"
#include "engine/sequencer/AnimationTrack.h"
#include "engine/sequencer/Director.h"
#include "tests/entity/WolfWorld.h"
#include "tests/entity/kinds/MonsterRows.h"

namespace client {
namespace {

using testing::HasSubstr;

struct LooksTest : testing::Test, WolfWorld {
    float Alpha() { return MaterialValue("_Alpha"); }
    float MaterialValue(const char* name) {
        float value = -1;
        wolf->actor()->ForeachAttachment([&](AttachmentSlot& slot) {
            slot.GetRendererProxy([&](RendererProxy& proxy) { value = proxy.material()->GetFloat(name); });
        });
        return value;
    }
    bool Casts(eBodyParts part = eBodyParts::BODY) const {
        return wolf->actor()->GetAttachmentRenderer(part)->sceneObject().layer() == SceneDefault::LAYER_SHADOWCAST;
    }
    // Creates a player who arrives on a mount.
    template <class Kind = OtherPlayer>
    static Kind& Rider() {
        Kind& rider = SceneObject::Create("rider").AddComponent<Kind>();
        auto record = EntityAttribute::Get<actor_attr>();
        record->set_type(TYPE_OTHER_PLAYER);
        record->set_handle(8);
        record->SetInt(creature_def::P_STATE, 4);
        record->SetInt(actor_def::P_MOUNT, 2);
        rider.OnCreate(8, TYPE_OTHER_PLAYER, true);
        rider.InitWithAttr(record);
        rider.InitEntityPropertyForDisplayLogic();
        return rider;
    }
    // Gives the creature's animator a state "vanish", whose clip fires `event` after 0.3 s, and a trigger "struck" that
    // returns to "stand".
    Animator& PlayWithEvent(const Strong<ActorAnimEventScriptableObjectBase>& event) const {
        event->m_EntityTypeFilter = {TYPE_MONSTER};
        auto clip = MakeAsset<AnimationClip>();
        clip->length = 2;
        clip->events = {{.time = 0.3f, .function = "OnActorAnimEvent", .argument = {}, .asset = event}};
        auto moves = MakeAsset<AnimatorController>();
        moves->ChangeParameters() = {{.name = "struck", .type = ParameterType::Trigger}};
        AnimatorStateMachine& machine = moves->ChangeLayers().emplace_back().machine;
        machine.initial = "stand";
        machine.states = {{.name = "stand"}, {.name = "vanish", .clip = clip}};
        machine.any = {{.to = "stand", .conditions = {{.parameter = "struck"}}}};
        Animator& animator = *wolf->actor()->actorAnimator();
        animator.SetController(moves);
        animator.sceneObject().AddComponent<ActorAnimEventHandler>();
        return animator;
    }
    // Returns the shader that creatures need to fade. They find it by its name as long as the returned reference
    // exists.
    static Strong<Shader> FadeShader() {
        return Shader::From(
            "#pragma shader Custom/Character/CH_Fade\n"
            "#pragma property float _Alpha 1\n#pragma vertex standard\n#pragma fragment\n"
            "void main() { fragColor = vec4(1, 1, 1, _Alpha); }");
    }
};

TEST_F(LooksTest, RoundShadowIsUsedWithoutProjectedShadows) {
    wolf->InitializeShadowType(-1);
    EXPECT_FALSE(wolf->showShadow());
    wolf->InitializeShadowType(-255);
    Dress();
    EXPECT_TRUE(wolf->showShadow());
    EXPECT_EQ(wolf->shadowModule()->shadowType(), ShadowType::prefab)
        << "projected shadows are disabled in the options";
    EXPECT_FALSE(Casts());
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = true;
    wolf->shadowModule()->OnProjectorShadowEnable(true);
    EXPECT_TRUE(Casts());
    wolf->SetShowShadow(false);
    EXPECT_FALSE(Casts());
    wolf->SetShowShadow(true);
    EXPECT_TRUE(Casts());
    wolf->shadowModule()->OnProjectorShadowEnable(false);
    EXPECT_FALSE(Casts());
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = false;
}

// A map enables projected shadows when it loads, even while a cut-scene hides the player.
TEST_F(LooksTest, ProjectedShadowWaitsUntilTheShadowIsEnabled) {
    wolf->InitializeShadowType(-255);
    Dress();
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = true;
    const auto showShadow = [&](bool value) {
        wolf->SetShadowEnable(value, HideEntityReasonFlag::Lua);
        Wait(0.1f);
    };
    showShadow(false);
    wolf->shadowModule()->OnProjectorShadowEnable(true);
    EXPECT_FALSE(Casts());
    showShadow(true);
    EXPECT_TRUE(Casts());

    showShadow(false);
    for (bool visible : {false, true}) {
        wolf->SetRendererLayerVisible(visible, false);
        Wait(0.1f);
    }
    EXPECT_FALSE(Casts()) << "the shadow is still hidden for another reason";
    showShadow(true);
    EXPECT_TRUE(Casts());

    wolf->shadowModule()->OnProjectorShadowEnable(false);
    wolf->ChangeWing(3);
    ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->GetAttachmentRenderer(eBodyParts::HP_WING); }));
    EXPECT_FALSE(Casts(eBodyParts::HP_WING)) << "the round shadow is in use";
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = false;
}

TEST_F(LooksTest, LatestRequestedPartsLoadOnceTheCreatureIsActive) {
    wolf->ChangeWing(0);  // The creature has no wing to remove.
    EXPECT_FALSE(wolf->FindModule<LoadModule>());
    wolf->SetLifeCycleState(LifeCycleState::Initializing);
    wolf->ChangeBody(1);
    wolf->ChangeWing(3);
    wolf->ChangeWing(4);
    world.Frames(3);
    EXPECT_FALSE(wolf->actor()->actorModelBuilder()->mainSlot());
    wolf->SetLifeCycleState(LifeCycleState::Active);
    ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->GetAttachmentID("HP_WING") == 4; }));
    EXPECT_TRUE(world.Settle(*wolf->actor()));
    EXPECT_NEAR(wolf->GetBoundHeight(), 2, 0.01f) << "the collider must fit the body";
    wolf->ChangeWing(0);
    EXPECT_EQ(wolf->actor()->GetAttachmentID("HP_WING"), 0) << "must be removed at once";
    Transform* node = nullptr;
    EXPECT_TRUE(wolf->FindBone("HP_RH", node));
    EXPECT_FALSE(wolf->FindBone("HP_TAIL", node));
    EXPECT_EQ(node, &wolf->transform());
    wolf->ChangeBody(99);
    EXPECT_THAT(world.TakeComplaints(),
                testing::Contains(testing::HasSubstr("unable to find body config 99,entityType:TYPE_")));
}

TEST_F(LooksTest, PassengerSitsOnTheMountsOwnSeat) {
    const Strong<Shader> fade = FadeShader();
    OtherPlayer& rider = Rider();
    Transform& passenger = SceneObject::Create("passenger", &rider.transform()).transform();
    passenger.sceneObject().AddComponent<TransformHook>();

    rider.ChangeBody(1);
    rider.mount().MountByAttribute(0);
    ASSERT_TRUE(world.RunUntil([&] { return rider.actor()->hasActiveMountActor(); }));
    Transform* seat = rider.actor()->mountActor()->GetAttachmentPoint("HP_BEHIND", true);
    ASSERT_TRUE(seat);
    seat->SetPosition({0, 1, -2});
    world.Frame(0.05f);
    EXPECT_EQ(passenger.position(), Vec3(0, 1, -2));
    EXPECT_TRUE(rider.actor()->mountActor()->mainAsset()->GetComponent<SoundPlayer>())
        << "the mount must be able to play its step sounds";

    EXPECT_TRUE(rider.HasAttachmentPoint("HP_MOUNT", true));
    rider.mount().OnStateChangeCheckMount(0, 4);
    EXPECT_FALSE(rider.actor()->hasActiveMountActor());
    EXPECT_FALSE(rider.HasAttachmentPoint("HP_MOUNT", true))
        << "the mount's attachment point must be gone after dismounting";
    seat->SetPosition({5, 5, 5});
    world.Frame(0.05f);
    EXPECT_EQ(passenger.position(), Vec3(0, 1, -2));
}

TEST_F(LooksTest, RevivedPlayerGetsOnTheMount) {
    BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
    const Strong<Shader> fade = FadeShader();
    OtherPlayer& rider = Rider();
    rider.EntityAttr()->SetULong(creature_def::P_MAXHP, 100);
    rider.EntityAttr()->SetULong(creature_def::P_HP, 0);
    rider.ChangeBody(1);
    rider.OnStateChange(eEntityState::esStateRide, 0);  // The client calls this for each new creature.
    const auto rides = [&] { return rider.actor()->hasActiveMountActor(); };
    ASSERT_TRUE(world.RunUntil([&] { return rider.actor()->IsBodyReady(); }));
    Wait(0.5f);
    EXPECT_FALSE(rides());
    rider.EntityAttr()->SetULong(creature_def::P_HP, 50, true);
    EXPECT_TRUE(world.RunUntil(rides));
    BehaviorActionConfig::Release();
}

TEST_F(LooksTest, WeaponHiddenByAScriptStaysHiddenAfterDismounting) {
    OtherPlayer& rider = Rider();
    rider.ChangeBody(1);
    ASSERT_TRUE(world.RunUntil([&] { return rider.actor()->IsBodyReady(); }));
    const auto isHidden = [&] { return rider.actor()->GetAttachmentSlot(eBodyParts::HP_RH)->isHidden; };
    rider.HideWeapon(true);
    rider.mount().UnMount(true);  // The client calls this at each death.
    EXPECT_TRUE(isHidden());
    rider.mount().MountInternal(2);
    rider.mount().UnMount(true);
    EXPECT_TRUE(isHidden()) << "must stay hidden after riding";
    rider.HideWeapon(false);
    rider.mount().MountInternal(2);
    EXPECT_TRUE(isHidden());
    rider.mount().UnMount(false);  // The player dismounts to cast a skill.
    EXPECT_TRUE(isHidden());
    rider.mount().UnMount(true);
    EXPECT_FALSE(isHidden());
}

TEST_F(LooksTest, WeaponStaysHiddenAfterDismountingUntilTheWeaponlessStateEnds) {
    EntityDefines::entityCommonConfig().swinConfig.emplace();
    OtherPlayer& rider = Rider();
    rider.ChangeBody(1);
    ASSERT_TRUE(world.RunUntil([&] { return rider.actor()->IsBodyReady(); }));
    const auto isHidden = [&] { return rider.actor()->GetAttachmentSlot(eBodyParts::HP_RH)->isHidden; };
    const std::pair<const char*, std::function<void(bool)>> doors[]{
        {"as something stronger", [&](bool is) { rider.PlayAwakeCommand(is, 1); }},
        {"in a hot spring", [&](bool is) {
             const uint32_t state = is ? uint32_t(eActorState::esHotspringModel) : 0;
             rider.EntityAttr()->SetUInt(actor_def::P_ACTOR_STATE, state);
             rider.ShowSwimState(int(state));
         }}};
    for (const auto& [name, be] : doors) {
        rider.EntityAttr()->SetInt(creature_def::P_STATE, eEntityState::esStateRide, true);
        rider.mount().MountInternal(2);
        be(true);
        rider.EntityAttr()->SetInt(creature_def::P_STATE, 0);
        rider.mount().OnStateChangeCheckMount(0, eEntityState::esStateRide);
        EXPECT_TRUE(isHidden()) << name;
        be(false);
        EXPECT_FALSE(isHidden()) << name;
    }
}

TEST_F(LooksTest, MountShowsOnceNeitherStealthNorACutSceneHidesIt) {
    TableOf<petaiconfig>().CreateData(0);
    const Strong<Shader> fade = FadeShader();
    PlayerAvatar& hero = Rider<PlayerAvatar>();
    hero.ChangeBody(1);
    hero.mount().MountByAttribute(0);
    ASSERT_TRUE(world.RunUntil([&] { return hero.actor()->hasActiveMountActor(); }));
    const auto isSeen = [&] {
        Wait(0.1f);
        return hero.actor()->mountActor()->mainAsset()->activeInHierarchy();
    };
    const auto story = [&](bool hides) { hero.SetModelVisible(!hides, HideEntityReasonFlag::Story, false); };
    const auto stealth = [&](bool hides) {
        hero.m_IsStealth = hides;
        hero.FlushStealthState();
    };
    EXPECT_TRUE(isSeen());
    stealth(true);
    story(true);
    EXPECT_FALSE(isSeen());
    stealth(false);
    EXPECT_FALSE(isSeen()) << "a mount must not be visible without its rider";
    story(false);
    EXPECT_TRUE(isSeen());
    story(true);
    stealth(true);
    EXPECT_FALSE(isSeen());
    story(false);
    EXPECT_FALSE(isSeen()) << "the rider is still in stealth";
    hero.mount().OnStateChangeCheckMount(0, 4);
    hero.mount().OnStateChangeCheckMount(4, 0);
    ASSERT_TRUE(world.RunUntil([&] { return hero.actor()->hasActiveMountActor(); }));
    EXPECT_FALSE(isSeen()) << "the rider mounted in stealth";
    stealth(false);
    EXPECT_TRUE(isSeen());
}

TEST_F(LooksTest, MountRequestedOnATrainAppearsAfterTheRide) {
    const Strong<Shader> fade = FadeShader();
    OtherPlayer& rider = Rider();
    rider.ChangeBody(1);
    rider.EnableTrain(true);
    rider.mount().MountInternal(2);
    world.Frame(0.05f);
    EXPECT_FALSE(rider.actor()->mountActor());
    rider.EnableTrain(false);
    EXPECT_TRUE(world.RunUntil([&] { return rider.actor()->hasActiveMountActor(); }));
}

TEST_F(LooksTest, NameKeepsTheHeightOfTheRidersPoseAfterACutScene) {
    const Strong<Shader> fade = FadeShader();
    OtherPlayer& rider = Rider();
    rider.ChangeBody(1);
    rider.mount().MountByAttribute(0);
    ASSERT_TRUE(world.RunUntil([&] { return rider.IsBodyLoaded() && rider.actor()->hasActiveMountActor(); }));
    PoseHeightOffset flying = MakeAsset<PoseHeightOffsetScriptableObject>();
    flying->billboardOffset = 5;
    rider.actor()->PushAnimatorPose(400, 1000, flying, true);
    const float height = rider.BillBoardPosition().y;
    for (bool show : {false, true}) {
        rider.SetModelVisible(show, HideEntityReasonFlag::Story, false);
        Wait(0.1f);
    }
    EXPECT_EQ(rider.BillBoardPosition().y, height);
}

TEST_F(LooksTest, StageActorKeepsItsMountAfterACutScene) {
    const Strong<Shader> fade = FadeShader();
    ActAvatar& rider = Rider<ActAvatar>();
    rider.EntityAttr()->SetInt(creature_def::P_STATE, 0);  // A stage actor rides regardless of this attribute.
    rider.ChangeBody(1);
    rider.mount().Mount(2);
    ASSERT_TRUE(world.RunUntil([&] { return rider.actor()->hasActiveMountActor(); }));
    for (bool show : {false, true}) {
        rider.SetModelVisible(show, HideEntityReasonFlag::Story, false);
        Wait(0.1f);
        EXPECT_EQ(rider.actor()->mountActor()->mainAsset()->activeInHierarchy(), show);
    }
}

TEST_F(LooksTest, HiddenOutfitIsRemovedAndRestored) {
    Dress();
    const auto wing = [&] { return wolf->actor()->GetAttachmentID("HP_WING"); };
    const auto settle = [&] {
        Wait(0.3f);
        return world.Settle(*wolf->actor());
    };
    wolf->ChangeWing(3);
    ASSERT_TRUE(settle());
    ASSERT_EQ(wing(), 3);
    wolf->SetOutfitInVisible({6});
    EXPECT_EQ(wing(), 0);
    wolf->SetOutfitInVisible({});
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 3);
    wolf->ChangeWing(4);
    world.Frame(0.02f);
    wolf->SetOutfitInVisible({6});  // The wing is still loading.
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 0);
    wolf->ChangeWing(3);
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 0);
    wolf->SetOutfitInVisible({});
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 3) << "expected the last requested wing";
    wolf->SetOutfitInVisible({6});
    wolf->ChangeWing(0);
    wolf->SetOutfitInVisible({});
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 0) << "the wing was taken off while it was hidden";

    wolf->ChangeWing(3);
    ASSERT_TRUE(settle());
    wolf->HideOutfitWhileCarried({6});
    wolf->SetOutfitInVisible({});  // The player's options no longer hide the wing.
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 0) << "must stay hidden while the creature is carried";
    wolf->HideOutfitWhileCarried({});
    ASSERT_TRUE(settle());
    EXPECT_EQ(wing(), 3);
}

TEST_F(LooksTest, BodySetsColliderAndShadowHoweverItIsRequested) {
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = true;
    wolf->InitializeShadowType(-255);
    wolf->EntityAttr()->SetInt(entity_def::P_MODELID, 1);
    wolf->InvakeBodyPartsDirtyPlinthHandler();
    ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->IsBodyReady(); }));
    EXPECT_FLOAT_EQ(wolf->GetBoundHeight(), 2);
    EXPECT_FLOAT_EQ(wolf->GetBoundWidth(), 0.4f);
    EXPECT_EQ(wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject().layer(),
              SceneDefault::LAYER_SHADOWCAST);
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = false;
}

TEST_F(LooksTest, ClipThatHidesTheCreatureCanShowItAgain) {
    Dress();
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    auto show = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    hide->m_IsVisible = hide->m_IsShadowVisible = hide->m_IsHUDVisible = false;
    const SceneObject& skin = wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject();
    const auto isDrawn = [&] {
        return skin.activeInHierarchy() && skin.layer() != SceneDefault::LAYER_SCENE_INVISIBLE;
    };
    hide->Apply(wolf, wolf->transform());
    Wait(0.1f);
    EXPECT_FALSE(isDrawn() || wolf->GetHUDEnable());
    EXPECT_TRUE(wolf->actor()->mainAsset()->activeInHierarchy())
        << "the animator must keep running to show the creature again";
    wolf->ChangeWing(3);
    ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->GetAttachmentRenderer(eBodyParts::HP_WING); }));
    EXPECT_EQ(wolf->actor()->GetAttachmentRenderer(eBodyParts::HP_WING)->sceneObject().layer(),
              SceneDefault::LAYER_SCENE_INVISIBLE);
    show->Apply(wolf, wolf->transform());
    Wait(0.1f);
    EXPECT_TRUE(isDrawn() && wolf->GetHUDEnable());
}

TEST_F(LooksTest, NewBodyIsVisibleThoughAClipHidTheOldOne) {
    Dress();
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    hide->m_IsVisible = hide->m_IsShadowVisible = hide->m_IsHUDVisible = false;
    PlayWithEvent(hide).Play("vanish");
    Wait(0.5f);
    EXPECT_FALSE(wolf->IsRendererLayerVisible() || wolf->GetHUDEnable());
    wolf->ChangeBody(2);
    ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->actorModelBuilder()->bodyID() == 2; }));
    Wait(0.1f);
    EXPECT_NE(wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject().layer(),
              SceneDefault::LAYER_SCENE_INVISIBLE);
    EXPECT_TRUE(wolf->GetHUDEnable());
}

TEST_F(LooksTest, SwordStaysInTheHandDuringConsecutiveAttacks) {
    Dress();
    const auto toTheHand = [] {
        auto made = std::make_shared<SyncEntityBonePositionWhenClipPlaying>();
        made->sourceBoneName = "HP_RH";
        made->targetBoneName = "HP_WING";
        made->compareEntityType = false;
        made->positionSpeed = -1;
        made->resetLocalPositionSpeed = 5;
        return made;
    };
    auto moves = MakeAsset<AnimatorController>();
    AnimatorStateMachine& machine = moves->ChangeLayers().emplace_back().machine;
    machine.initial = "stand";
    machine.states = {{.name = "stand"},
                      {.name = "slash", .behaviours = {toTheHand()}},
                      {.name = "stab", .behaviours = {toTheHand()}}};
    Animator& animator = *wolf->actor()->actorAnimator();
    animator.SetController(moves);
    animator.sceneObject().SetTag("Player");
    const Transform &hand = *wolf->actor()->FindNode("HP_RH"), &sword = *wolf->actor()->FindNode("HP_WING");
    wolf->actor()->FindNode("HP_RH")->SetLocalPosition({0, 1, 0});

    const auto strike = [&](const char* blow) {
        animator.CrossFade(blow, 0.1f);
        Wait(0.3f);
        EXPECT_LT(Distance(sword.position(), hand.position()), 0.001f) << blow;
    };
    for (const char* blow : {"slash", "stab", "slash"}) strike(blow);
    animator.CrossFade("stand", 0.1f);
    Wait(0.15f);
    EXPECT_GT(Distance(sword.position(), hand.position()), 0.1f) << "the sword must glide back";
    strike("stab");  // The next attack starts before the sword has arrived.
    animator.CrossFade("stand", 0.1f);
    Wait(0.5f);
    EXPECT_EQ(sword.localPosition(), Vec3::zero);
}

TEST_F(LooksTest, EffectsOfAClipEndWhenItIsInterrupted) {
    Dress();
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    auto look = MakeAsset<ActorAnimEventSetCameraFollowSourceScriptableObject>();
    auto both = MakeAsset<ActorAnimEventGroupScriptableObject>();
    hide->m_IsVisible = hide->m_IsShadowVisible = hide->m_IsHUDVisible = false;
    look->sourceBoneName = "HP_RH";
    both->m_ActorAnimEventScriptableObjectBase = {hide, look};
    Animator& animator = PlayWithEvent(both);
    const auto* follower = wolf->attachNode()->cameraFollowTarget()->GetComponent<TransformSync>();

    const auto isThere = [&] { return wolf->IsRendererLayerVisible() && wolf->GetHUDEnable(); };
    for (const char* next : {"stand", "vanish"}) {
        animator.Play("vanish");
        Wait(0.2f);
        EXPECT_TRUE(isThere());
        Wait(0.3f);
        EXPECT_FALSE(isThere());
        ASSERT_TRUE(follower->m_Source);
        EXPECT_EQ(follower->m_Source->name(), "HP_RH");
        animator.Play(next);
        Wait(0.1f);
        EXPECT_TRUE(isThere()) << next;
        EXPECT_FALSE(follower->m_Source && follower->m_Source->name() == "HP_RH") << next;
    }
    animator.Play("vanish");
    Wait(0.2f);
    animator.SetTrigger("struck");
    world.Frame(0.2f);
    Wait(0.1f);
    EXPECT_TRUE(isThere()) << "must be visible after a hit in the very frame that hid it";
}

TEST_F(LooksTest, CutSceneClipHidesTheCreatureUntilItShowsItAgain) {
    Dress();
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>(),
         show = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    hide->m_IsVisible = false;
    hide->m_EntityTypeFilter = show->m_EntityTypeFilter = {TYPE_MONSTER};
    Animator& animator = PlayWithEvent(hide);  // The animator stays in "stand", so it doesn't fire this event itself.
    auto film = MakeAsset<AnimationClip>();
    film->length = 1;
    film->events = {{.time = 0.2f, .function = "OnActorAnimEvent", .argument = {}, .asset = hide},
                    {.time = 0.7f, .function = "OnActorAnimEvent", .argument = {}, .asset = show}};
    animator.Mix(film, 1);
    Wait(0.5f);
    EXPECT_FALSE(wolf->IsRendererLayerVisible());
    Wait(0.4f);
    EXPECT_TRUE(wolf->IsRendererLayerVisible());
}

// Returns a clip of two seconds with an event after 0.2 seconds.
static Strong<AnimationClip> ClipWithEvent(const Strong<ActorAnimEventCreatureVisibleScriptableObject>& event) {
    auto clip = MakeAsset<AnimationClip>();
    clip->length = 2;
    clip->events = {{.time = 0.2f, .function = "OnActorAnimEvent", .argument = {}, .asset = event}};
    return clip;
}
static Director& StageFor(const Strong<AnimationTrack>& track, const Strong<AnimationClip>& clip) {
    auto cutScene = MakeAsset<CutScene>();
    auto part = MakeAsset<AnimationTrackClip>();
    part->clip = clip;
    track->clips = {{.duration = 2, .asset = part}};
    cutScene->tracks = {track};
    Director& director = SceneObject::Create("stage").AddComponent<Director>();
    director.SetAsset(cutScene);
    return director;
}

TEST_F(LooksTest, CreatureHiddenByACutSceneClipReappearsWhenTheClipEnds) {
    Dress();
    Director::Install(world);
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    hide->m_IsVisible = false;
    Animator& animator = PlayWithEvent(hide);
    const Strong<AnimationClip> clip = ClipWithEvent(hide), other = MakeAsset<AnimationClip>();
    const auto track = MakeAsset<AnimationTrack>();
    Director& director = StageFor(track, clip);

    const auto play = [&] {
        director.Stop();
        director.SetBinding(*track, Ref<Object>(&animator.sceneObject()));
        director.Play();
    };
    const auto mix = [&] { animator.Mix(clip, 1); };
    struct Case {
        const char* end;
        std::function<void()> begin, finish;
    };
    const Case cases[] = {{"the cut-scene is skipped", play, [&] { director.Stop(); }},
                          {"the cut-scene continues with another model", play,
                           [&] { director.SetBinding(*track, Ref<Object>(&SceneObject::Create("double"))); }},
                          {"the mixed clip is removed", mix, [&] { animator.Mix(nullptr, 0); }},
                          {"another clip is mixed in instead", mix, [&] { animator.Mix(other, 1); }},
                          {"the director is destroyed", play, [&] { DestroyImmediate(director); }},
                          {"the animator is destroyed", mix, [&] { DestroyImmediate(animator); }}};
    for (const Case& each : cases) {
        each.begin();
        Wait(0.4f);
        EXPECT_FALSE(wolf->IsRendererLayerVisible()) << each.end;
        each.finish();
        Wait(0.1f);
        EXPECT_TRUE(wolf->IsRendererLayerVisible()) << each.end;
    }
}

TEST_F(LooksTest, CreatureStaysHiddenUntilTheLastCutSceneThatHidesItEnds) {
    Dress();
    Director::Install(world);
    auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
    hide->m_IsVisible = false;
    Animator& animator = PlayWithEvent(hide);
    const Strong<AnimationClip> clip = ClipWithEvent(hide);
    Ref<Director> directors[2];
    for (Ref<Director>& each : directors) {
        const auto track = MakeAsset<AnimationTrack>();
        each = &StageFor(track, clip);
        each->SetBinding(*track, Ref<Object>(&animator.sceneObject()));
        each->Play();
    }
    animator.Play("vanish");
    Wait(0.5f);
    animator.Play("stand");
    Wait(0.1f);
    EXPECT_FALSE(wolf->IsRendererLayerVisible()) << "an animation state has ended";
    directors[0]->Stop();
    EXPECT_FALSE(wolf->IsRendererLayerVisible()) << "another cut-scene has ended";
    directors[1]->Stop();
    EXPECT_TRUE(wolf->IsRendererLayerVisible());
}

TEST_F(LooksTest, CreatureShownDuringAMoveTweenWalksUntilItEnds) {
    Dress();
    wolf->RunIdleAnimator();
    wolf->StartMoveTween(wolf->GetPosition3D() + Vec3{1, 0, 0}, Ease::Linear, 2, true);
    wolf->SetModelVisible(false, HideEntityReasonFlag::Story, false);
    Wait(0.1f);
    wolf->SetModelVisible(true, HideEntityReasonFlag::Story, false);
    Wait(0.1f);
    EXPECT_TRUE(wolf->IsMoving());
    EXPECT_EQ(wolf->CurrentAnimationID(), ActorAnimationID::walk) << "must walk when it is visible again";
    wolf->EndMoveTween(false);
    EXPECT_FALSE(wolf->IsMoving());
    EXPECT_NE(wolf->CurrentAnimationID(), ActorAnimationID::walk) << "must stop walking at once";
}

// The rider gets another body: on the next map or by a buff.
TEST(Riders, WeaponReturnsAfterDismountingWithAnotherBody) {
    const Strong<Shader> fade = LooksTest::FadeShader();
    WolfWorld home([](ActorWorld& world, charModelInfo& body) {
        charModelInfo& other = world.Body(3, "bear.ab", "HP_LH HP_RH");
        other.Bounds = body.Bounds;
        world.Part("HP_LH", 5, "sword.ab");
    });
    AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "horse.ab", "bear.ab", "sword.ab"});
    OtherPlayer& rider = LooksTest::Rider();
    const auto sword = [&] { return rider.actor()->GetAttachmentSlot(eBodyParts::HP_LH); };
    const auto isSeen = [&] { return sword() && sword()->gameObject() && sword()->gameObject()->activeInHierarchy(); };

    rider.mount().MountByAttribute(0);
    ASSERT_TRUE(home.world.RunUntil([&] { return rider.actor()->hasActiveMountActor(); }));
    for (int body : {1, 3}) {
        rider.ChangeBody(body);
        if (body == 1) rider.ChangeWeapon(5);
        ASSERT_TRUE(home.world.RunUntil([&] { return rider.actor()->IsBodyReady() && sword()->isRenderBodyReady(); }));
        home.Wait(0.2f);
        EXPECT_FALSE(isSeen()) << "the weapon must be hidden while riding";
    }
    rider.mount().OnStateChangeCheckMount(0, 4);
    home.Wait(0.2f);
    EXPECT_TRUE(isSeen());
    const int hidden = 1 << int(eBodyParts::HP_LH);
    rider.EntityAttr()->SetInt(actor_def::P_SHOW_INFO, hidden);
    rider.SetFacadeVisible(hidden, 0);
    rider.mount().UnMount(true);  // The client calls this when the rider is killed.
    home.Wait(0.2f);
    EXPECT_FALSE(isSeen()) << "the player has chosen to hide the weapon";
}

TEST(Riders, FollowerSitsOnItsMount) {
    WolfWorld home([](ActorWorld& world, charModelInfo&) {
        world.Body(7, "stag.ab", "HP_MOUNT", R"(, "m_Priority": 9, "m_PoseID": 200)");
    });
    home.wolf->CreateFollower(1, 1, 4, 2, true);
    const Actor& fox = *SceneObject::Find("ClientCreature")->GetComponentInChildren<Actor>();
    ASSERT_TRUE(home.world.RunUntil([&] { return fox.IsBodyReady(); }));
    home.wolf->FollowerMount(1, 7);
    ASSERT_TRUE(home.world.RunUntil([&] { return fox.hasActiveMountActor(); }));
    EXPECT_EQ(fox.CurrentAnimationPose(), 200);
    home.wolf->FollowerUnMount(1);
    EXPECT_EQ(fox.CurrentAnimationPose(), 0);
}

TEST(Pets, ShadowDisappearsAtDeathAndReturnsOnRevival) {
    WolfWorld home;
    ScriptState scripts;
    MonsterRows rows(scripts);
    rows.Set(7, "{delayRemove = 500}");
    BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = true;
    Pet& fox = SceneObject::Create("fox").AddComponent<OtherPet>();
    auto record = EntityAttribute::Get<monster_attr>();
    record->set_type(TYPE_PET);
    record->set_handle(9);
    record->set_id(7);
    fox.OnCreate(9, TYPE_PET, true);
    fox.InitWithAttr(record);
    fox.InitProperty();
    fox.InitEntityPropertyForDisplayLogic();
    fox.InitializeShadowType(-255);
    fox.ChangeBody(1);
    ASSERT_TRUE(home.world.RunUntil([&] { return fox.actor()->IsBodyReady(); }));
    const SceneObject& skin = fox.actor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject();
    EXPECT_EQ(skin.layer(), SceneDefault::LAYER_SHADOWCAST);
    fox.CommandDead(false, 0, 0);
    fox.visiblityModule()->OnLateUpdate();
    EXPECT_NE(skin.layer(), SceneDefault::LAYER_SHADOWCAST);
    fox.CommandRelive();
    home.Wait(0.1f);
    EXPECT_EQ(skin.layer(), SceneDefault::LAYER_SHADOWCAST);
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = false;
    BehaviorActionConfig::Release();
    home.world.TakeComplaints();  // Discards the warnings that there are no behaviours to play.
}

TEST_F(LooksTest, ShapeshiftedCreatureIgnoresChangesOfItsBodyParts) {
    Dress();
    wolf->SetAbnormalCondition(eAbnormalConditions::eShapeShift, true, false);
    wolf->ChangeBodyPartInternal(eBodyParts::HP_WING, 3);
    world.Frames(5);
    EXPECT_EQ(wolf->actor()->GetAttachmentID("HP_WING"), 0);
}

TEST_F(LooksTest, BuffChangesTheShapeAndRestoresIt) {
    Dress();
    Buff(5, [](buffconfig& row) {
        row.transform = std::vector<int>{2, -1, 0, 0};
        row.remainWhenChangeBody = true;  // as in the game's own buff table
        row.replaceanim = std::vector<int>{ActorAnimationID::walk, 7};
    });
    const int64_t shift = wolf->buffs().AddClientBuff(5);
    EXPECT_TRUE(world.RunUntil([&] { return wolf->actor()->actorModelBuilder()->bodyID() == 2; }));
    world.Frames(2);
    wolf->RunAnimator(ActorAnimationID::walk, false, 1);
    EXPECT_EQ(wolf->actor()->actorAnimator()->GetInteger("nStateID"), 7);
    wolf->ReplaceAnimationID(ActorAnimationID::walk, 8);
    effects().OnModelChanged();  // as after a change of weapon
    world.Frames(2);
    wolf->RunAnimator(ActorAnimationID::walk, false, 1);
    EXPECT_EQ(wolf->actor()->actorAnimator()->GetInteger("nStateID"), 8) << "what a script has replaced must stay";
    wolf->ChangeBody(1);
    world.Frames(2);
    EXPECT_TRUE(wolf->actor()->IsBodyReady()) << "must not wait for the refused body";
    EXPECT_NEAR(wolf->GetBoundHeight(), 3, 0.01f) << "the collider must fit the new shape";
    wolf->buffs().RemoveBuffer(shift, true);
    EXPECT_FALSE(wolf->GetAbnormalCondition(eAbnormalConditions::eShapeShift));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(HasSubstr("body config 0")))
        << "the creature's own record has no body";
}

TEST_F(LooksTest, BuffScalesTheCreatureAndItsEndScalesItBack) {
    const buffconfig& growth = Buff(5, [](buffconfig& row) { row.scale = 150; });
    effects().StartBuff(50, &growth, true, 0, 0, false);
    Wait(0.1f);
    world.Frame(0.6f);
    EXPECT_EQ(wolf->transform().localScale(), Vec3::one * 1.5f) << "a slow frame must not stop the growth";
    effects().EndBuff(50);
    EXPECT_FALSE(effects().HasEffectSlot(eScaler)) << "the slot must be free for the next buff";
    Wait(0.7f);
    EXPECT_EQ(wolf->transform().localScale(), Vec3::one);
}

TEST_F(LooksTest, CreatureKeepsItsSizeShapeAndStanceWhileTheCameraTurnsAway) {
    Dress();
    Buff(8, [](buffconfig& row) {
        row.scale = 200;
        row.transform = std::vector<int>{0, -1, 0, 0};
        row.replaceanim = std::vector<int>{ActorAnimationID::stand, 7};
    });
    const int64_t growth = wolf->buffs().AddClientBuff(8);
    Wait(1);
    wolf->RunAnimator(ActorAnimationID::stand, false, 1);
    for (const bool isSeen : {false, true, false}) {
        wolf->SetVisible(isSeen, HideEntityReasonFlag::Story, false);
        Wait(0.1f);
        EXPECT_EQ(wolf->transform().localScale(), Vec3::one * 2) << "the player would see it grow at each turn";
        EXPECT_TRUE(effects().HasEffectSlot(eTransform));
        if (isSeen) EXPECT_EQ(wolf->actor()->actorAnimator()->GetInteger("nStateID"), 7);
    }
    wolf->buffs().RemoveBuffer(growth, true);
    wolf->SetVisible(true, HideEntityReasonFlag::Story, false);
    Wait(1);
    EXPECT_EQ(wolf->transform().localScale(), Vec3::one) << "the buff has ended meanwhile";
    EXPECT_FALSE(effects().HasEffectSlot(eTransform));
    world.TakeComplaints();  // Discards the error about the creature's own record, which has no body.
}

TEST_F(LooksTest, AnimationSpeedIsRestoredWhenASlowingBuffEnds) {
    const buffconfig& slow = Buff(5, [](buffconfig& row) { row.animatorSpeed = 50; });
    for (const bool walksOn : {false, true}) {
        wolf->RunAnimator(ActorAnimationID::walk, false, 1.5f);
        effects().StartBuff(50, &slow, true, 0, 0, false);
        EXPECT_EQ(wolf->actor()->GetSpeed(), 0.5f);
        if (!walksOn) wolf->RunAnimator(ActorAnimationID::stand, false, 1);
        effects().EndBuff(50);
        EXPECT_EQ(wolf->actor()->GetSpeed(), walksOn ? 1.5f : 1);
    }
}

TEST_F(LooksTest, LaterBuffReplacesTheEffectOfAnEarlierOneUnlessForbidden) {
    const buffconfig& first = Buff(1, [](buffconfig& row) { row.overheadIcon = 1; });
    const buffconfig& polite = Buff(2, [](buffconfig& row) {
        row.overheadIcon = 2;
        row.forbidReplace = true;
    });
    const buffconfig& rude = Buff(3, [](buffconfig& row) { row.overheadIcon = 3; });
    effects().StartBuff(10, &first, true, 0, 0, false);
    effects().StartBuff(20, &polite, true, 0, 0, false);
    effects().EndBuff(20);
    EXPECT_TRUE(effects().HasEffectSlot(eOverheadIcon));
    effects().StartBuff(30, &rude, true, 0, 0, false);
    effects().EndBuff(10);
    EXPECT_TRUE(effects().HasEffectSlot(eOverheadIcon));
    effects().EndBuff(30);
    EXPECT_FALSE(effects().HasEffectSlot(eOverheadIcon));

    const buffconfig& pale = Buff(4, [](buffconfig& row) {
        row.material = "ice";
        row.shader = "@pale";
        row.forbidReplace = true;
    });
    effects().StartBuff(40, &pale, true, 0, 0, false);
    EXPECT_TRUE(effects().HasEffectSlot(eShader)) << "only its material is left out";
}

TEST_F(LooksTest, BodyMaterialIsRestoredAfterAHitDuringADissolve) {
    Dress();
    Renderer& body = *wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY);
    const Strong<Material> fur = body.sharedMaterial();
    ASSERT_TRUE(fur);
    Register<EM_HeightDissolveController>("EM_HeightDissolveController");
    auto& dissolve = SceneObject::Create("effect").AddComponent<EM_HeightDissolveController>();
    dissolve.m_DissolveMaterial = MakeAsset<Material>(nullptr);
    dissolve.EnableAddon(wolf->modelBuilder());
    ASSERT_EQ(body.sharedMaterials().size(), 2u);
    wolf->actor()->ForeachAttachment([](AttachmentSlot& slot) {
        slot.GetRendererProxy([](RendererProxy& proxy) {
            proxy.BeginModify();
            proxy.SetFloat(PropertyId("_Flash"), 1);
        });
    });
    EXPECT_EQ(body.sharedMaterial()->GetFloat("_Flash"), 1) << "the hit must be visible";
    dissolve.DisableAddon();
    ASSERT_EQ(body.sharedMaterials().size(), 1u);
    EXPECT_FALSE(body.sharedMaterial()->IsKeywordEnabled("ENABLE_HIGHTCLIP"));
    EXPECT_TRUE(fur->keywords().empty());
}

TEST(Hits, RimFlashRisesAndFalls) {
    for (float rise : {0.2f, 0.0f}) {
        WolfWorld home([=](ActorWorld&, charModelInfo& body) { body.flashArgs = std::vector<float>{1, rise, 0.2f}; });
        home.Dress();
        const auto flash = [&](float seconds) {
            home.Wait(seconds);
            PropertyBlock block;
            home.wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY)->GetPropertyBlock(block);
            return block.GetFloat(PropertyId("_Flash"));
        };
        for (int hit = 0; hit < 2; ++hit) {
            home.effects().EnableHitFlashEffect();
            EXPECT_GT(flash(0.2f), 0.5f) << rise;
            EXPECT_EQ(flash(0.5f), 0) << rise;
        }
    }
}

TEST_F(LooksTest, SharedBuffEffectEndsWithTheLastBuff) {
    for (int id : {61, 62}) Buff(id, [](buffconfig& row) { row.headeff = 1; });
    for (bool laterEndsFirst : {true, false}) {
        const int64_t first = wolf->buffs().AddClientBuff(61), second = wolf->buffs().AddClientBuff(62);
        wolf->buffs().RemoveBuffer(laterEndsFirst ? second : first, true);
        EXPECT_TRUE(effects().HasEffectSlot(eHeadEffect + 1));
        wolf->buffs().RemoveBuffer(laterEndsFirst ? first : second, true);
        EXPECT_FALSE(effects().HasEffectSlot(eHeadEffect + 1));
    }
}

TEST_F(LooksTest, EffectsOfTwoCastersEndWithTheLastBuff) {
    Buff(63, [](buffconfig& row) {
        row.footeff = row.anyeff_id = 1;
        row.scale = 150;
        row.overheadIcon = 1;
    });
    const int slots[] = {eFootEffect + 63, eAnyEffect + 63, eScaler, eOverheadIcon};
    for (bool laterEndsFirst : {true, false}) {
        const int64_t first = wolf->buffs().AddClientBuff(63), second = wolf->buffs().AddClientBuff(63);
        wolf->buffs().RemoveBuffer(laterEndsFirst ? second : first, true);
        for (int slot : slots) EXPECT_TRUE(effects().HasEffectSlot(slot)) << slot;
        wolf->buffs().RemoveBuffer(laterEndsFirst ? first : second, true);
        for (int slot : slots) EXPECT_FALSE(effects().HasEffectSlot(slot)) << slot;
    }
}

TEST_F(LooksTest, EndingTheStacksOfABuffKeepsThoseOfOtherBuffs) {
    const buffconfig& other = Buff(200101, [](buffconfig& row) { row.anyeff_id = 1; });
    effects().StartBuff(10, &other, true, 0, 1, false);
    const int slot = StateEffectManager::GetBulleSlotID(0, 200101);
    ASSERT_TRUE(effects().HasEffectSlot(slot));
    effects().EndLayers(100101, 1);
    EXPECT_TRUE(effects().HasEffectSlot(slot));
    effects().EndLayers(200101, 0);
    EXPECT_FALSE(effects().HasEffectSlot(slot));
}

TEST_F(LooksTest, StackedBuffKeepsAllItsStacksAfterARebuild) {
    Dress();
    const buffconfig& orbs = Buff(7, [](buffconfig& row) {
        row.anyeff_id = 1;
        row.set_effect_guid = "orb";
    });
    const auto cast = [&](int64_t handle, int count) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = handle;
        buff->id = orbs.id;
        buff->attachmentCount = count;
        wolf->buffs().AddBuffer(buff);
    };
    cast(10, 3);
    const auto layers = [&] {
        int count = effects().HasEffectSlot(orbs.id + eAnyEffect) ? 100 : 0;
        for (int i = 0; i < 5; ++i) count += effects().HasEffectSlot(StateEffectManager::GetBulleSlotID(i, orbs.id));
        return count;
    };
    EXPECT_EQ(layers(), 3);
    for (bool wasHidden : {false, true}) {
        if (wasHidden) effects().OnInVisible();
        effects().RebuildEffectState();
        world.Frames(2);
        EXPECT_EQ(layers(), 3) << wasHidden;
    }
    for (const char* guid : {"orb_0", "orb_1", "orb_2", ""}) {
        EXPECT_EQ(effects().GetAttachmentGuid("orb"), guid) << "a cast must not get an orb that was thrown";
        effects().RebuildEffectState();
        world.Frame(0.05f);
    }
    cast(11, 1);
    EXPECT_EQ(layers(), 3) << "a second caster's fewer layers must not reduce the number";
    wolf->buffs().RemoveBuffer(10, true);
    EXPECT_EQ(layers(), 1);
    wolf->buffs().RemoveBuffer(11, true);
    EXPECT_EQ(layers(), 0);
}

TEST_F(LooksTest, BuffThatTurnsACreatureTakesTheShorterWayInItsTime) {
    Strong<EntityLODSettingData> farAway = MakeAsset<EntityLODSettingData>();
    farAway->updateInterval = farAway->culledUpdateInterval = 0.1f;
    wolf->SetLODSetting(farAway);
    wolf->SetDir(170);
    Buff(4, [](buffconfig& row) { row.changeDir = {1000, -170}; });
    wolf->buffs().AddClientBuff(4);
    Wait(0.5f);
    EXPECT_NEAR(wolf->Dir(), 180, 2.5f);
    Wait(0.7f);
    EXPECT_NEAR(wolf->Dir(), 190, 0.5f);
    EXPECT_FALSE(effects().HasEffectSlot(eChangeDir));

    const auto show = [&](bool visible) { wolf->SetVisible(visible, HideEntityReasonFlag::Lua, true); };
    const auto keepsADirection = [&] {
        wolf->SetDir(0);
        show(true);
        effects().RebuildEffectState();  // as after the end of another buff
        Wait(0.2f);
        return wolf->Dir() == 0;
    };
    EXPECT_TRUE(keepsADirection());
    show(false);
    wolf->buffs().AddClientBuff(4);
    EXPECT_NEAR(wolf->Dir(), 190, 0.5f) << "an invisible creature must turn at once";
    EXPECT_TRUE(keepsADirection());
    wolf->buffs().SetDisableBuff(true);
    wolf->buffs().AddClientBuff(4);
    EXPECT_NEAR(wolf->Dir(), 190, 0.5f) << "so must one whose effects are switched off in a crowd";
}

TEST(Names, NameHeightFitsTheCreaturesOwnBody) {
    WolfWorld home([](ActorWorld& world, charModelInfo& body) {
        body.BillBoardPosition = {0.0f, 2.5f, 0.0f};
        world.bodies[1].BillBoardPosition = {0.0f, 4.0f, 0.0f};
    });
    const auto person = [&](int64_t handle, int body) -> OtherPlayer& {
        OtherPlayer& made = SceneObject::Create("person").AddComponent<OtherPlayer>();
        auto record = EntityAttribute::Get<actor_attr>();
        record->set_type(TYPE_OTHER_PLAYER);
        made.OnCreate(handle, TYPE_OTHER_PLAYER, true);
        made.InitWithAttr(record);
        made.InitEntityPropertyForDisplayLogic();
        made.ChangeBody(body);
        EXPECT_TRUE(home.world.RunUntil([&] { return made.actor()->IsBodyReady(); }));
        return made;
    };
    OtherPlayer &small = person(1, 1), &large = person(2, 2);
    for (OtherPlayer* each : {&small, &large}) {
        each->actor()->PushAnimatorPose(3, 5, PoseHeightOffsetScriptableObject::Named("riding"), true);
        each->actor()->PopAnimatorPose(5);
        each->SetAnimatorHighestPriorityPose(true);
    }
    EXPECT_FLOAT_EQ(small.attachNode()->billBoardOffset.y, 2.5f);
    EXPECT_FLOAT_EQ(large.attachNode()->billBoardOffset.y, 4);
}

TEST(Names, NameStaysAboveATallCreatureShownAgain) {
    WolfWorld home([](ActorWorld&, charModelInfo& body) { body.BillBoardPosition = {0.0f, 2.5f, 0.0f}; });
    home.Dress();
    for (bool visible : {false, true}) {
        home.wolf->SetModelVisible(visible, HideEntityReasonFlag::Culled, false);
        home.Wait(0.1f);
    }
    EXPECT_FLOAT_EQ(home.wolf->attachNode()->billBoardOffset.y, 2.5f);
}

TEST_F(LooksTest, CreaturePushedOnItsWayIntoViewStopsWalking) {
    Dress();
    wolf->appearModule()->PlayAppearAnimation({.move = AppearAnimationType::APPEAR, .moveTime = 0.3f}, {});
    wolf->StartMoveTween(wolf->GetPosition3D() + Vec3{1, 0, 0}, Ease::Linear, 2, true);
    Wait(0.4f);
    wolf->EndMoveTween(false);
    EXPECT_EQ(wolf->CurrentAnimationID(), ActorAnimationID::stand);
}

TEST_F(LooksTest, AppearAnimationStartsOnceTheCreatureIsVisible) {
    Dress();
    wolf->actor()->SetVisible(false);
    bool hasCome = false;
    wolf->appearModule()->PlayAppearAnimation({.move = AppearAnimationType::APPEAR, .moveTime = 0.3f},
                                              [&] { hasCome = true; });
    Wait(0.5f);
    EXPECT_FALSE(hasCome);
    wolf->actor()->SetVisible(true);
    Wait(0.5f);
    EXPECT_TRUE(hasCome);
    EXPECT_EQ(wolf->actor()->modelRoot().localPosition(), Vec3::zero);
}

TEST_F(LooksTest, FadedOutCreatureStaysInvisibleUntilItFadesIn) {
    const Strong<Shader> fade = FadeShader();
    Dress();
    Wait(1);  // Waits until the creature has faded in.
    effects().EnableFadeOut(0.4f, true, true);
    Wait(0.2f);
    EXPECT_NEAR(Alpha(), 0.5f, 0.15f);
    Wait(0.4f);
    EXPECT_LT(Alpha(), 0.15f);
    EXPECT_TRUE(effects().HasEffectSlot(eShader));
    effects().EnableFadeIn(0, true);
    world.Frame(0.05f);
    EXPECT_FALSE(effects().HasEffectSlot(eShader)) << "fading in without a duration must end at once";

    effects().EnableFadeOut(0.1f, true, false);
    Wait(0.2f);
    wolf->ChangeBody(2);
    world.Frame(0.05f);
    effects().EnableFadeIn(0.1f, true);
    wolf->ChangeBody(1);
    Wait(0.5f);
    EXPECT_EQ(Alpha(), 1) << "a body that stays after all must fade in, too";

    wolf->actor()->GetAttachmentSlot(eBodyParts::BODY)->GetRendererProxy([&](RendererProxy& proxy) {
        proxy.SetDefaultMaterials({MakeAsset<Material>(fade.get())});
    });
    effects().EnableFadeIn(0.4f, true);
    Wait(0.2f);
    effects().StopAllEffect(false);  // happens when the creature is hidden
    EXPECT_EQ(Alpha(), 1) << "a material with an alpha of its own must not stay half transparent";
    for (const bool returns : {true, false}) {
        effects().EnableFadeOut(0.4f, true, returns);
        Wait(0.2f);
        effects().StopAllEffect(false);
        EXPECT_EQ(Alpha(), returns) << "a creature that was fading out must not return half transparent";
    }
}

TEST_F(LooksTest, InterruptedDissolvingLeavesNothing) {
    const Strong<Shader> fade = FadeShader(),
                         dissolve = Shader::From(
                             "#pragma shader Custom/Character/CH_Dissolve\n#pragma property float _DissolvePercent 0\n"
                             "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");
    Dress();
    Wait(1);  // Waits until the creature has faded in.
    effects().EnableDissolve(0.4f, false);
    Wait(0.2f);
    EXPECT_NEAR(MaterialValue("_DissolvePercent"), 0.5f, 0.15f);
    effects().StopAllEffect(false);  // happens when the creature is hidden
    EXPECT_GT(MaterialValue("_DissolvePercent"), 1);
}

TEST_F(LooksTest, NewScaleBuffReplacesOneThatIsEnding) {
    const buffconfig& small = Buff(6, [](buffconfig& row) { row.scale = 50; });
    const buffconfig& large = Buff(7, [](buffconfig& row) { row.scale = 200; });
    effects().StartBuff(60, &small, true, 0, 0, false);
    Wait(0.6f);
    effects().EndBuff(60);
    effects().StartBuff(70, &large, true, 0, 0, false);
    Wait(0.6f);
    EXPECT_EQ(wolf->transform().localScale().x, 2);

    wolf->buffs().AddClientBuff(6);
    const int64_t second = wolf->buffs().AddClientBuff(7);
    Wait(0.6f);
    wolf->buffs().RemoveBuffer(second, true);
    float size = 2;
    for (int frame = 0; frame < 12; ++frame) {
        world.Frame(0.05f);
        EXPECT_NEAR(wolf->transform().localScale().x, size, 0.2f) << "must not jump";
        size = wolf->transform().localScale().x;
    }
    EXPECT_EQ(size, 0.5f) << "the first buff still lasts";
}

TEST_F(LooksTest, EndOfABuffDoesNotDisturbWhatOthersShow) {
    struct Played : IEffectManager {
        std::vector<int> ids;
        bool PlayEffect(EffectObject*& effect, int id, int, int, LifeTimeType, Priority, const std::string&) override {
            effect = nullptr;
            ids.push_back(id);
            return false;
        }
    };
    const auto played = std::make_shared<Played>();
    const auto before = std::exchange(EffectSystemLocator::effectManager, played);
    TableOf<petaiconfig>().CreateData(0);
    const Strong<Shader> fade = FadeShader();
    PlayerAvatar& hero = Rider<PlayerAvatar>();
    hero.ChangeBody(1);
    ASSERT_TRUE(world.RunUntil([&] { return hero.actor()->IsBodyReady(); }));
    Buff(5, [](buffconfig& row) { row.haloeff = 1; });
    Buff(6, [](buffconfig& row) {
        row.runeeff = 2;
        row.remainWhenStealth = true;
    });
    Buff(7, [](buffconfig& row) { row.overheadIcon = 1; });
    const auto playedNow = [&] {
        Wait(0.1f);
        return std::exchange(played->ids, {});
    };
    const auto anotherEnds = [&] {
        hero.buffs().RemoveBuffer(hero.buffs().AddClientBuff(7), true);
        return playedNow();
    };
    const auto stealth = [&](bool hides) {
        hero.m_IsStealth = hides;
        hero.FlushStealthState();
    };
    playedNow();
    for (int id : {5, 6}) hero.buffs().AddClientBuff(id);
    EXPECT_THAT(playedNow(), testing::ElementsAre(1, 2));
    EXPECT_THAT(anotherEnds(), testing::IsEmpty()) << "a rune must not restart";
    hero.RemoveEffect({eRuneEffect});
    EXPECT_THAT(anotherEnds(), testing::IsEmpty()) << "what a script has removed must not return";
    hero.buffs().RevisitBuffer();
    EXPECT_THAT(playedNow(), testing::ElementsAre(2));
    stealth(true);
    EXPECT_THAT(anotherEnds(), testing::IsEmpty()) << "a halo would reveal the hero";
    hero.buffs().ReBuildBuff();
    EXPECT_THAT(playedNow(), testing::ElementsAre(2)) << "only the rune may be seen in stealth";
    stealth(false);
    EXPECT_THAT(playedNow(), testing::ElementsAre(1));

    PlayerAvatar& newcomer = Rider<PlayerAvatar>();
    newcomer.NetBufferInfo()->push_back(hero.NetBufferInfo()->front());
    newcomer.m_IsStealth = true;
    newcomer.FlushStealthState();
    newcomer.buffs().TakeUpBuffs();
    newcomer.ChangeBody(1);
    ASSERT_TRUE(world.RunUntil([&] { return newcomer.actor()->IsBodyReady(); }));
    EXPECT_THAT(playedNow(), testing::IsEmpty()) << "a hero who appears in stealth has a halo";
    EffectSystemLocator::effectManager = before;
}

TEST_F(LooksTest, MaterialBuffsAreRestoredAfterARebuild) {
    Dress();
    wolf->SetVisible(true, HideEntityReasonFlag::Stealth, true);
    for (int id : {8, 9}) Buff(id, [](buffconfig& row) { row.material = "coat"; });
    const int64_t first = wolf->buffs().AddClientBuff(8), second = wolf->buffs().AddClientBuff(9);
    effects().StopAllEffect(false);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial));
    effects().RebuildEffectState();
    world.Frame(0.05f);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial));
    wolf->buffs().RemoveBuffer(second, true);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial));
    world.Frame(0.05f);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial));
    wolf->buffs().RemoveBuffer(first, true);
    world.Frame(0.05f);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial));
    world.TakeComplaints();  // Discards the warnings about the missing material.
}

TEST_F(LooksTest, IceMaterialReturnsAfterAFade) {
    const Strong<Shader> fade = FadeShader();
    Dress();
    Wait(1);  // Waits until the creature has faded in.
    Buff(8, [](buffconfig& row) { row.material = "ice"; });
    const int64_t ice = wolf->buffs().AddClientBuff(8);
    ASSERT_TRUE(effects().HasEffectSlot(eMaterial));
    effects().EnableFadeOut(0.2f, true, true);
    Wait(0.4f);
    EXPECT_LT(Alpha(), 0.15f) << "the fade must keep the material slot";
    effects().EnableFadeIn(0.2f, true);
    Wait(0.4f);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial));
    wolf->RemoveEffect({eMaterial});
    effects().EnableFadeIn(0.2f, true);
    Wait(0.4f);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial)) << "unless a script has removed it";
    wolf->buffs().RevisitBuffer();
    Wait(0.1f);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial));
    wolf->buffs().RemoveBuffer(ice, true);
    world.Frame(0.05f);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial));
    world.TakeComplaints();  // Discards the warnings about the missing material.
}

TEST_F(LooksTest, EffectThatAScriptHasRemovedStaysAwayWhenTheCreatureIsSeenAgain) {
    Dress();
    for (int id : {8, 9}) Buff(id, [](buffconfig& row) { row.overheadIcon = 1; });
    const auto isShown = [&](bool visible) {
        wolf->SetVisible(visible, HideEntityReasonFlag::Story, false);
        Wait(0.2f);
        return effects().HasEffectSlot(eOverheadIcon);
    };
    wolf->buffs().AddClientBuff(8);
    EXPECT_FALSE(isShown(false));
    EXPECT_TRUE(isShown(true));
    wolf->RemoveEffect({eOverheadIcon});
    EXPECT_FALSE(isShown(false));
    EXPECT_FALSE(isShown(true));
    EXPECT_FALSE(isShown(false));
    const int64_t later = wolf->buffs().AddClientBuff(9);
    EXPECT_TRUE(isShown(true)) << "a buff that began meanwhile must be visible";
    wolf->buffs().RemoveBuffer(later, true);
    EXPECT_FALSE(isShown(true));
    EXPECT_FALSE(isShown(false));
    wolf->buffs().ReBuildBuff();
    EXPECT_TRUE(isShown(true)) << "a buff that ends and returns is new, even if it has the same handle";
}

TEST_F(LooksTest, EffectsShownByScriptsReturnWhenTheCreatureIsSeenAgain) {
    Dress();
    for (int id : {8, 9}) Buff(id, [&](buffconfig& row) { row.runanim = std::vector<int>{-1, id, -1, 5}; });
    const buffconfig& shown = *FindRow<buffconfig>(8);
    const auto pose = [&](bool visible) {
        wolf->SetVisible(visible, HideEntityReasonFlag::Story, false);
        Wait(0.2f);
        return wolf->CurrentAnimationPose();
    };
    for (int64_t handle : {-1, -2}) effects().ShowBuff(handle, shown);
    effects().HideBuff(-2);
    EXPECT_EQ(pose(false), 0);
    EXPECT_EQ(pose(true), 8);
    const int64_t later = wolf->buffs().AddClientBuff(9);
    effects().OnModelChanged();  // as after a change of weapon
    EXPECT_EQ(pose(true), 9) << "the later buff keeps its place";
    wolf->buffs().RemoveBuffer(later, true);
    EXPECT_EQ(pose(true), 8);
    effects().HideBuff(-1);
    EXPECT_EQ(pose(true), 0);
    const int64_t earlier = wolf->buffs().AddClientBuff(9);
    effects().ShowBuff(-1, shown);
    EXPECT_EQ(pose(true), 8);
    EXPECT_EQ(pose(false), 0);
    EXPECT_EQ(pose(true), 8) << "the earlier buff must not take its place";
    effects().HideBuff(-1);
    EXPECT_EQ(pose(true), 9);
    wolf->buffs().RemoveBuffer(earlier, true);
    effects().ShowBuff(-3, shown);
    wolf->buffs().StopAllBufferEffect();
    effects().RebuildEffectState();
    EXPECT_EQ(pose(true), 0) << "the creature is being removed";
}

TEST_F(LooksTest, GestureGoesOnWhileTheCreatureIsOutOfViewAndIsNotRepeated) {
    Dress();
    const buffconfig& dance = Buff(
        8, [](buffconfig& row) { row.runanim = std::vector<int>{ActorAnimationID::walk, 0, ActorAnimationID::stand}; });
    effects().ShowBuff(-1, dance);
    for (const int animation : {ActorAnimationID::walk, ActorAnimationID::stand}) {
        wolf->RunAnimator(animation, false, 1);
        for (bool visible : {false, true}) {
            wolf->SetVisible(visible, HideEntityReasonFlag::Story, false);
            Wait(0.2f);
        }
        for (bool isCrowded : {true, false}) {
            wolf->buffs().SetDisableBuff(isCrowded);
            Wait(0.2f);
        }
        effects().StopEffectWhenStealth();
        Wait(0.1f);
        EXPECT_EQ(wolf->CurrentAnimationID(), animation);
    }
    effects().HideBuff(-1);
    wolf->buffs().AddClientBuff(8);
    wolf->SetVisible(false, HideEntityReasonFlag::Story, false);
    Wait(0.2f);
    wolf->RunAnimator(ActorAnimationID::stand, false, 1);  // stands for the end of a reaction to a hit
    wolf->SetVisible(true, HideEntityReasonFlag::Story, false);
    Wait(0.2f);
    EXPECT_EQ(wolf->CurrentAnimationID(), ActorAnimationID::walk) << "the creature still has this buff";
}

TEST_F(LooksTest, BuffGainedOutOfViewReplacesWhatAScriptHasShownBefore) {
    Dress();
    BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
    const auto posing = [&](int id, bool forbidReplace) {
        const buffconfig& row = Buff(id, [=](buffconfig& made) {
            made.runanim = std::vector<int>{-1, id, -1, 5};
            made.forbidReplace = forbidReplace;
        });
        return wolf->buffs().AddClientBuff(row.id);
    };
    constexpr int64_t gesture = -1001, greeting = -1002;  // apart from the handles of the wolf's own buffs
    effects().ShowBuff(gesture,
                       Buff(8, [](buffconfig& row) { row.runanim = std::vector<int>{ActorAnimationID::walk, 0}; }));
    wolf->SetVisible(false, HideEntityReasonFlag::Story, false);
    const int64_t later = posing(9, false);
    wolf->SetVisible(true, HideEntityReasonFlag::Story, false);
    Wait(0.2f);
    EXPECT_EQ(wolf->CurrentAnimationPose(), 9);
    effects().HideBuff(gesture);

    effects().ShowBuff(greeting, Buff(10, [](buffconfig& row) { row.behavior = 1; }));
    const auto poseOfNextModel = [&] {
        effects().OnModelChanged();
        Wait(0.2f);
        return wolf->CurrentAnimationPose();
    };
    EXPECT_EQ(poseOfNextModel(), 0) << "the earlier buff must not interrupt a greeting";
    wolf->buffs().RemoveBuffer(later, true);
    posing(11, true);
    EXPECT_EQ(poseOfNextModel(), 0) << "neither must a buff that never replaces others";
    BehaviorActionConfig::Release();
}

TEST_F(LooksTest, BodyMaterialEffectSurvivesARebuild) {
    Dress();
    Buff(8, [](buffconfig& row) { row.material = "ice"; });
    Buff(9, [](buffconfig& row) {
        row.anyeff_id = 1;
        row.anyeff_HP = "BODY";
        row.anyeff_changeBodyMaterial = true;
    });
    const int64_t ice = wolf->buffs().AddClientBuff(8), flames = wolf->buffs().AddClientBuff(9);
    effects().RebuildEffectState();
    world.Frame(0.05f);
    wolf->buffs().RemoveBuffer(ice, true);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial)) << "the flames are the latest effect";
    wolf->buffs().RemoveBuffer(flames, true);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial));
    world.TakeComplaints();  // Discards the warnings about the missing material.
}

TEST_F(LooksTest, BodyMaterialEffectEndsWithTheLastOfTwoBuffs) {
    Dress();
    Buff(9, [](buffconfig& row) {
        row.anyeff_id = 1;
        row.anyeff_HP = "BODY";
        row.anyeff_changeBodyMaterial = true;
    });
    for (size_t endsFirst : {0, 1}) {
        const int64_t flames[] = {wolf->buffs().AddClientBuff(9), wolf->buffs().AddClientBuff(9)};
        wolf->buffs().RemoveBuffer(flames[endsFirst], true);
        world.Frame(0.05f);
        EXPECT_TRUE(effects().HasEffectSlot(eMaterial)) << endsFirst;
        wolf->buffs().RemoveBuffer(flames[1 - endsFirst], true);
        EXPECT_FALSE(effects().HasEffectSlot(eMaterial)) << endsFirst;
    }
}

TEST_F(LooksTest, FadeAndScriptedMaterialSurviveARebuild) {
    const Strong<Shader> fade = FadeShader();
    Dress();
    Wait(1);  // Waits until the creature has faded in.
    wolf->SetVisible(true, HideEntityReasonFlag::Stealth, true);
    for (int id : {8, 9}) Buff(id, [](buffconfig& row) { row.material = "coat"; });
    wolf->buffs().AddClientBuff(8);
    // Starts the buff's effects without adding the buff.
    effects().StartBuff(90, FindRow<buffconfig>(9), true, 0, 0, false);
    effects().RebuildEffectState();
    world.Frame(0.05f);
    effects().EndBuff(90);
    EXPECT_FALSE(effects().HasEffectSlot(eMaterial)) << "the scripted material must last until here";
    effects().EnableFadeOut(0.4f, true, true);
    Wait(0.2f);
    effects().RebuildEffectState();
    Wait(0.4f);
    EXPECT_LT(Alpha(), 0.15f);
    effects().EnableFadeIn(0.4f, true);
    Wait(0.6f);
    EXPECT_TRUE(effects().HasEffectSlot(eMaterial)) << "the buff's material must return after the fade";
    world.TakeComplaints();  // Discards the warnings about the missing material.
}

TEST_F(LooksTest, HiddenCreatureShowsNoBuffEffects) {
    Dress();
    for (int id : {10, 11}) Buff(id, [&](buffconfig& row) { row.overheadIcon = id; });
    const int64_t ended = wolf->buffs().AddClientBuff(10);
    EXPECT_TRUE(effects().HasEffectSlot(eOverheadIcon));
    wolf->SetVisible(false, HideEntityReasonFlag::Lua, true);
    EXPECT_FALSE(effects().HasEffectSlot(eOverheadIcon));
    wolf->buffs().RemoveBuffer(ended, true);
    wolf->SetVisible(true, HideEntityReasonFlag::Lua, true);
    Wait(0.1f);
    EXPECT_FALSE(effects().HasEffectSlot(eOverheadIcon)) << "the buff ended while the creature was hidden";
    wolf->SetVisible(false, HideEntityReasonFlag::Lua, true);
    const int64_t added = wolf->buffs().AddClientBuff(11);
    wolf->SetVisible(true, HideEntityReasonFlag::Lua, true);
    Wait(0.1f);
    EXPECT_TRUE(effects().HasEffectSlot(eOverheadIcon)) << "the buff was added while the creature was hidden";

    wolf->SetLODSetting(MakeAsset<EntityLODSettingData>());  // while culled, it is updated only every 0.5 s
    const auto isShownAfterABriefAbsence = [&](const std::function<void()>& meanwhile) {
        wolf->SetCullGroupState(false);
        Wait(0.1f);
        meanwhile();
        Wait(0.1f);
        wolf->SetCullGroupState(true);
        Wait(0.2f);
        return effects().HasEffectSlot(eOverheadIcon);
    };
    EXPECT_FALSE(isShownAfterABriefAbsence([&] { wolf->buffs().RemoveBuffer(added, true); }));
    effects().StartBuff(-5, FindRow<buffconfig>(11), true, 0, 0, false);
    EXPECT_TRUE(isShownAfterABriefAbsence([] {})) << "a behaviour doesn't start its effect again";
    effects().EndBuff(-5);
    EXPECT_TRUE(isShownAfterABriefAbsence([&] { wolf->buffs().AddClientBuff(11); }));
}

TEST_F(LooksTest, CarriedObjectCanSetThePose) {
    Dress();
    SceneObject& carried = SceneObject::Create("drum");
    carried.transform().SetParent(&wolf->transform());
    auto& pose = carried.AddComponent<CreatureAnimationAndPoseOverride>();
    pose.m_Data = {.inputAnimationID = -1, .inputPoseID = 4, .inputPosePriority = 300};
    world.Frame(0.05f);
    EXPECT_EQ(wolf->actor()->CurrentAnimationPose(), 4);
    carried.SetActive(false);
    EXPECT_NE(wolf->actor()->CurrentAnimationPose(), 4);
}

}  // namespace
}  // namespace client
