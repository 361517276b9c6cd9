#include <fstream>

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/BehaviorTreeProxy.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/gamestate/trees/TreeTasks.h"
#include "client/gui/windows/IUIManager.h"
#include "client/render/terrain/TerrainTypes.h"
#include "client/render/weather/Thunderstorm.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "engine/input/Gestures.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/Text.h"
#include "tests/entity/WolfWorld.h"
#include "tests/gamestate/ai/MindWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Boss : Creature {
    std::vector<int> poses, animations;
    int animation = 0;
    void SetAnimatorPose(int pose, bool) override { poses.push_back(pose); }
    void RunAnimator(int id, bool, float) override { animations.push_back(animation = id); }
    int CurrentAnimationID() const override { return animation; }
    BOOST_DESCRIBE_CLASS(Boss, (Creature), (), (), ())
};

std::string Content(const std::string& path) {
    std::ifstream file("sample/content/" + path);
    return {std::istreambuf_iterator(file), {}};
}

// Behaviour trees are loaded from a packed bundle, as in the game.
struct TreeTasksTest : testing::Test {
    MindWorld world;
    Boss* boss = nullptr;
    BehaviorTreeProxy* tree = nullptr;

    void Start(const std::string& root) { StartText(fmt::format(R"({{"root": {}}})", root)); }
    void StartText(const std::string& text) {
        AddBehaviourKinds();
        RegisterRenderTypes();
        RegisterTerrainTypes();
        RegisterSceneTypes();
        RegisterTreeTasks();
        Register<BehaviorTreeProxy>("BehaviorTreeProxy");
        Register<Boss>("Boss");
        world.BundleWorld::Add("behavior.ab", {{"tree", "behaviour", text}});
        world.BundleWorld::Add(
            "effect/common/scene/scene_thunder.ab",
            {{"Thunder", "template", Content("effect/common/scene/scene_thunder.ab/Thunder.template.json")}});
        world.StartBundles();
        SequenceHandle load = RunSequence(ExternalBehaviorTreeManager::Load());
        ASSERT_TRUE(world.RunUntil([&] { return load.isDone(); }));
        boss = &world.Create<Boss>(TYPE_MONSTER);
        boss->SetLocationXZ(20, 20);
        tree = &boss->sceneObject().AddComponent<BehaviorTreeProxy>();
        ASSERT_TRUE(tree->SetCurrentBehavior("tree"));
    }
    TaskStatus Run(float seconds) {
        tree->EnableBehaviour();
        world.Live(seconds);
        return tree->executionStatus();
    }
    ~TreeTasksTest() override {
        ExternalBehaviorTreeManager::Clear();
        Shader::DisableKeyword("LIGHTNING_ON");
    }
};

}  // namespace

TEST_F(TreeTasksTest, BossJumpsInAnArcAndChangesItsPose) {
    Start(R"({"JumpToTarget": {"TargetPoint": {"x": 20, "y": 0, "z": 26}, "ForwardSpeed": 3, "PoseIDs": [3, 5],
                               "SwitchTime": 0.5}})");
    float highest = 0;
    tree->EnableBehaviour();
    world.Live(1.9f, [&] { highest = std::max(highest, boss->GetPosition3D().y); });
    EXPECT_NEAR(highest, 4.9f, 0.3f);
    EXPECT_FALSE(boss->isOnGround());
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Running);
    EXPECT_THAT(boss->poses, ElementsAre(3, 5, 3, 5));
    world.Live(0.3f);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
    EXPECT_EQ(boss->GetPosition3D(), Vec3(20, 0, 26));
    EXPECT_TRUE(boss->isOnGround());
    EXPECT_EQ(boss->animation, ActorAnimationID::stand);

    boss->InitEntityPropertyForDisplayLogic();
    boss->SetLocationXZ(20, 20);
    EXPECT_EQ(Run(3), TaskStatus::Success);
    EXPECT_FALSE(boss->isOnGround()) << "the map's ground must not attract a boss that jumps in a window";
}

TEST_F(TreeTasksTest, OtherMovementsReplaceAJump) {
    Start(R"({"JumpToTarget": {"TargetPoint": {"x": 20, "y": 0, "z": 26}, "ForwardSpeed": 3}})");
    EXPECT_EQ(Run(1), TaskStatus::Running);
    boss->ServerMove({22, 0, 20});
    world.Live(4);
    EXPECT_EQ(boss->GetPosition2D(), Vec2(22, 20));
    EXPECT_EQ(boss->animation, ActorAnimationID::stand);

    boss->ServerMove({30, 0, 20});
    world.Live(0.2f);
    ASSERT_TRUE(AnyCommandMove::EndAt(*boss, {24, 0, 20}));
    EXPECT_EQ(Run(4), TaskStatus::Success);
    EXPECT_EQ(boss->GetPosition3D(), Vec3(20, 0, 26)) << "the last steps to a stop must not prevent a jump";

    boss->SetLocationXZ(20, 20);
    EXPECT_EQ(Run(1), TaskStatus::Running);
    boss->SetOnGround(false, OffGroundReason::Hook);
    world.Live(0.1f);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success) << "whoever is carried away must not fly on later";
    boss->SetOnGround(true, OffGroundReason::Hook);
}

TEST_F(TreeTasksTest, BossTurnsWithOneOrTwoSteps) {
    Start(R"({"LockToTargetDir": {"TurnLeftAnim": 11, "TurnRightAnim": 12, "IdleAnim": 0}})");
    struct Case {
        float from, to;
        std::vector<int> steps;
    };
    const Case cases[] = {{0, 90, {11, 0}}, {170, 10, {12, 12, 0}}, {0, 10, {}}};
    for (const Case& each : cases) {
        boss->animations.clear();
        boss->SetTargetDir_Impl(each.from);
        boss->SetTurnSpeed(90);
        boss->SetTargetDir(each.to);
        EXPECT_EQ(Run(3), TaskStatus::Success) << each.from;
        EXPECT_EQ(boss->animations, each.steps) << each.from;
        EXPECT_NEAR(boss->Dir(), each.to, 1);
    }
}

TEST_F(TreeTasksTest, TreeStartsTreesOfChildObjectsButNeverItself) {
    Start(R"({"StartBehaviorTreeInChildren": {"group": 7, "waitForCompletion": true, "isMustStart": false}})");
    tree->group = 7;
    EXPECT_EQ(Run(0.2f), TaskStatus::Failure);

    auto& below = SceneObject::Create("below", &boss->transform()).AddComponent<BehaviourTree>([](BehaviourTree& made) {
        made.group = 7;
        made.startWhenEnabled = false;
    });
    below.SetExternalBehaviour(MakeAsset<ExternalBehaviour>("rest", R"({"root": {"TaskWait": {"seconds": 1}}})"));
    tree->SetExternalBehaviour(nullptr);
    tree->SetExternalBehaviour(ExternalBehaviorTreeManager::GetExternalBehaviorTree("tree"));
    EXPECT_EQ(Run(0.5f), TaskStatus::Running);
    EXPECT_EQ(below.executionStatus(), TaskStatus::Running);
    world.Live(1);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
}

TEST_F(TreeTasksTest, InterruptedWaitForAnotherTreeStartsAfresh) {
    Start(R"({"StartBehaviorTreeInChildren": {"group": 7, "waitForCompletion": true}})");
    auto& below = SceneObject::Create("below", &boss->transform()).AddComponent<BehaviourTree>([](BehaviourTree& made) {
        made.group = 7;
        made.startWhenEnabled = false;
    });
    below.SetExternalBehaviour(MakeAsset<ExternalBehaviour>("rest", R"({"root": {"TaskWait": {"seconds": 1}}})"));
    EXPECT_EQ(Run(0.3f), TaskStatus::Running);
    tree->DisableBehaviour();
    world.Live(1.5f);
    EXPECT_EQ(Run(0.3f), TaskStatus::Running);
    EXPECT_EQ(below.executionStatus(), TaskStatus::Running);
    world.Live(1);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
}

TEST_F(TreeTasksTest, DeactivatedObjectStartsOnlyTreesOfOtherObjects) {
    Start(R"({"TaskSequence": {"tasks": [{"TaskWait": {"seconds": 1}},
        {"StartBehaviorTreeInChildren": {"group": 7}},
        {"StartBehaviorTreeInChildren": {"group": 7, "behaviorGameObject": {"variable": "body"}}},
        {"StartBehaviorTreeInChildren": {"group": 7, "behaviorGameObject": {"variable": "gate"}}}]}})");
    const auto add = [](SceneObject& owner, int group, Strong<ExternalBehaviour> behaviour) -> BehaviourTree& {
        auto& made = owner.AddComponent<BehaviourTree>([](BehaviourTree& tree) { tree.startWhenEnabled = false; });
        made.group = group;
        made.SetExternalBehaviour(std::move(behaviour));
        return made;
    };
    SceneObject &body = SceneObject::Create("body"), &head = SceneObject::Create("head"),
                &gate = SceneObject::Create("gate");
    head.transform().SetParent(&body.transform(), Placement::Local);
    const auto rest = MakeAsset<ExternalBehaviour>("rest", R"({"root": {"TaskWait": {"seconds": 1}}})");
    const BehaviourTree &own = add(head, 7, rest), &whole = add(body, 7, rest), &other = add(gate, 7, rest);
    BehaviourTree& first = add(head, 1, ExternalBehaviorTreeManager::GetExternalBehaviorTree("tree"));
    first.SetVariable("body", &body);
    first.SetVariable("gate", &gate);
    first.EnableBehaviour();
    world.Live(0.5f);
    for (bool active : {false, true}) body.SetActive(active);
    world.Live(0.1f);
    EXPECT_EQ(own.executionStatus(), TaskStatus::Inactive);
    EXPECT_EQ(whole.executionStatus(), TaskStatus::Inactive);
    EXPECT_EQ(other.executionStatus(), TaskStatus::Running);
}

// This test uses a model whose own material supports hit flashes.
TEST(TreesOnModels, ReappearedModelGetsItsOwnShaderBack) {
    WolfWorld home;
    AddBehaviourKinds();
    RegisterTreeTasks();
    const auto shader = Shader::From(
        "#pragma shader Custom/Character/CH_Reappear\n#pragma vertex standard\n#pragma fragment\n"
        "void main() { fragColor = vec4(1); }\n");
    home.Dress();
    const Renderer& skin = *home.wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY);
    const Strong<Shader> own = skin.sharedMaterial()->shader();
    auto& tree = home.wolf->sceneObject().AddComponent<BehaviourTree>();
    tree.SetExternalBehaviour(
        MakeAsset<ExternalBehaviour>("arrives", R"({"root": {"ReappearShader": {"Duration": 0.5}}})"));
    tree.EnableBehaviour();
    home.Wait(0.3f);
    EXPECT_EQ(skin.sharedMaterial()->shader(), shader.get());
    home.Wait(0.5f);
    EXPECT_EQ(skin.sharedMaterial()->shader(), own.get());

    tree.DisableBehaviour();
    tree.EnableBehaviour();
    home.Wait(0.3f);
    EXPECT_EQ(skin.sharedMaterial()->shader(), shader.get());
    home.wolf->sceneObject().SetActive(false);
    home.Wait(0.5f);
    EXPECT_EQ(skin.sharedMaterial()->shader(), own.get()) << "must be restored although the model was hidden meanwhile";
}

TEST_F(TreeTasksTest, TasksReadANewTouchInEachRunAndFindEntitiesById) {
    Start(R"({"TaskSequence": {"tasks": [
        {"TaskWait": {"seconds": 0.2}},
        {"GetTouchPosition": {"evtType": 1, "touchScreenPosition": {"variable": "touch"}}},
        {"GetEntities": {"entityType": 1, "id": 40, "storeValue1": {"variable": "second"}}}]}})");
    for (int i = 0; i < 2; ++i) {
        auto record = world.Record(TYPE_MONSTER, {10, 0, 10});
        record->set_id(40);
        EntityManager::CreateEntity(record);
    }
    for (float x : {5.0f, 6.0f}) {
        EXPECT_EQ(Run(0.1f), TaskStatus::Running);
        Gestures::touchStart.Fire({.position = {x, 9}});
        world.Live(0.3f);
        EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
        EXPECT_EQ(tree->GetVariable("touch").As<Vec3>(), Vec3(x, 9, 0));
    }
    const auto* second = tree->GetVariable("second").As<SceneObject*>();
    ASSERT_TRUE(second);
    EXPECT_EQ(second->GetComponent<Creature>()->entityID(), 40);
    EXPECT_EQ(Run(1), TaskStatus::Failure) << "there was no touch";
}

TEST_F(TreeTasksTest, DissolveSparesTheShadowAndRestoresTheMaterial) {
    Start(R"({"Dissolve_Real": {"Duration": 2, "bStop": true, "target": {"variable": "body"}}})");
    EXPECT_EQ(Run(0.2f), TaskStatus::Failure) << "there is no target to dissolve";
    const auto shader = Shader::From(
        "#pragma shader Custom/Character/CH_Reappear\n#pragma property float _DissolvePercent 0\n"
        "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }\n");
    const Strong<Material> skin = new Material(&Shader::error());
    SceneObject& body = SceneObject::Create("body");
    Ref<MeshRenderer> renderers[2];
    for (int i = 0; i < 2; ++i) {
        renderers[i] = &SceneObject::Create(i ? "BlobShadow" : "skin", &body.transform()).AddComponent<MeshRenderer>();
        renderers[i]->SetSharedMaterial(skin.get());
    }
    tree->SetVariable("body", &body);
    EXPECT_EQ(Run(1.05f), TaskStatus::Running);
    EXPECT_NEAR(renderers[0]->sharedMaterial()->GetFloat("_DissolvePercent"), 0.5f, 0.04f);
    EXPECT_EQ(renderers[1]->sharedMaterial(), skin.get());
    world.Live(1.1f);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
    EXPECT_FALSE(body.activeSelf());
    EXPECT_EQ(renderers[0]->sharedMaterial()->shader(), &Shader::error());
}

TEST_F(TreeTasksTest, DissolvedSceneryOutlivesTheTree) {
    Start(R"({"Dissolve_Real": {"Duration": 0.5, "target": {"variable": "gate"}}})");
    const auto shader = Shader::From(
        "#pragma shader Custom/Character/CH_Reappear\n#pragma property float _DissolvePercent 0\n"
        "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }\n");
    const Strong<Material> wood = new Material(&Shader::error());
    auto& gate = SceneObject::Create("gate").AddComponent<MeshRenderer>();
    gate.SetSharedMaterial(wood.get());
    tree->SetVariable("gate", &gate.sceneObject());
    EXPECT_EQ(Run(0.3f), TaskStatus::Running);
    EXPECT_EQ(Run(0.5f), TaskStatus::Success);
    EXPECT_EQ(Run(0.3f), TaskStatus::Running);
    EXPECT_GT(gate.sharedMaterial()->GetFloat("_DissolvePercent"), 0.3f) << "each run must begin with the whole gate";
    EXPECT_EQ(Run(0.5f), TaskStatus::Success);
    Destroy(*tree);
    world.Live(0.1f);
    EXPECT_EQ(gate.sharedMaterial()->shader(), shader.get());
    EXPECT_EQ(gate.sharedMaterial()->GetFloat("_DissolvePercent"), 0);
}

TEST_F(TreeTasksTest, InterruptedDissolveRestoresTheMaterial) {
    Start(R"({"Dissolve_Real": {"Duration": 1, "bStop": true, "target": {"variable": "body"}}})");
    const auto shader = Shader::From(
        "#pragma shader Custom/Character/CH_Reappear\n#pragma vertex standard\n#pragma fragment\n"
        "void main() { fragColor = vec4(1); }\n");
    const Strong<Material> skin = new Material(&Shader::error());
    SceneObject& body = SceneObject::Create("body");
    auto& renderer = body.AddComponent<MeshRenderer>();
    renderer.SetSharedMaterial(skin.get());
    body.AddComponent<AttachmentBehavior>([](AttachmentBehavior& made) { made.cacheRendererInRuntime = true; })
        .Prepare();
    tree->SetVariable("body", &body);
    EXPECT_EQ(Run(0.5f), TaskStatus::Running);
    EXPECT_EQ(renderer.sharedMaterial()->shader(), shader.get());
    tree->DisableBehaviour();
    EXPECT_EQ(Run(1.2f), TaskStatus::Success);
    EXPECT_EQ(renderer.sharedMaterial()->shader(), &Shader::error());
}

TEST_F(TreeTasksTest, EffectOnAnObjectLastsForItsTime) {
    Start(R"({"PlayEffectOnGameObject": {"EffectID": 3, "EffectHPName": "hand", "DelayRemoveTime": 1,
                                         "EffectHandle": {"variable": "effect"}}})");
    world.AddEffect(3, world.AddTemplate<ParticleSystemLoopController>("spark"));
    SceneObject& hand = SceneObject::Create("hand", &boss->transform());
    EXPECT_EQ(Run(0.5f), TaskStatus::Running);
    Ref<EffectObjectBase> effect = world.effects->FindEffect(tree->GetVariable("effect").As<int>());
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->transform().parent(), &hand.transform());
    world.Live(2);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
    EXPECT_EQ(world.effects->FindEffect(tree->GetVariable("effect").As<int>()), nullptr);
}

TEST_F(TreeTasksTest, EffectsPlayInTheWorldOrOnAnAttachmentPoint) {
    Start(R"({"TaskSequence": {"tasks": [{"PlayEffectBase": {"EffectID": 3, "Position": {"x": 5, "y": 1, "z": 7},
                                               "EffectHandle": {"variable": "free"}}},
                           {"PlayEffectOnHPNode": {"EffectID": 3, "EffectHPName": "HP_RH",
                                                   "EffectHandle": {"variable": "held"}}},
                           {"PlayEffectOnHPNode": {"EffectID": 3, "EffectHPName": "HP_TAIL",
                                                   "EffectHandle": {"variable": "unplaced"}}}]}})");
    world.AddEffect(3, world.AddTemplate<ParticleSystemLoopController>("spark"));
    AssetBundleNameLOD::Instance().Initialize({"spark.ab", "spark-lod1.ab"});
    SceneObject& arm = SceneObject::Create("arm", &boss->transform());
    const SceneObject& hand = SceneObject::Create("HP_RH", &arm.transform());
    boss->sceneObject().AddComponent<AttachmentBehavior>().Prepare();
    EXPECT_EQ(Run(0.3f), TaskStatus::Success);
    auto effect = [&](const char* name) { return world.effects->FindEffect(tree->GetVariable(name).As<int>()); };
    ASSERT_TRUE(effect("free") && effect("held") && effect("unplaced"));
    EXPECT_EQ(effect("free")->transform().position(), Vec3(5, 1, 7));
    EXPECT_EQ(effect("free")->assetbundleName, "spark.ab") << "the best variant is the default";
    EXPECT_EQ(effect("held")->transform().parent(), &hand.transform());
    EXPECT_EQ(effect("unplaced")->transform().parent(), &boss->transform());
}

TEST_F(TreeTasksTest, ModelPlaysTheGivenAnimation) {
    Start(R"({"RunAnimator": {"AnimationID": {"variable": "id"}, "InputGameObject": {"variable": "model"}}})");
    SceneObject& model = SceneObject::Create("model");
    tree->SetVariable("id", 11);
    tree->SetVariable("model", &model);
    EXPECT_EQ(Run(0.1f), TaskStatus::Failure) << "the object has no actor";
    const auto& actor = model.AddComponent<Actor>();
    EXPECT_EQ(Run(0.1f), TaskStatus::Success);
    EXPECT_EQ(actor.CurrentAnimationID(), 11);
    tree->SetVariable("id", -1);
    EXPECT_EQ(Run(0.1f), TaskStatus::Failure);
}

// A window as the GUI creates it: an image, the name and the title.
struct NameWindow : Component, IUIWindow {
    std::vector<Text*> texts;
    void SetAssetRef(const AssetRefPtr&) override {}
    void SetScriptObject(std::shared_ptr<IScriptStringKeyObject>) override {}
    Transform* Child(int index) const override { return &texts[size_t(index)]->transform(); }
    BOOST_DESCRIBE_CLASS(NameWindow, (Component), (), (), ())
};
struct NameWindows : IUIManager {
    Ref<NameWindow> shown;
    IUIWindow* CreateWindow(const Template&, int, const AssetRefPtr&) override {
        shown = &SceneObject::Create("window").AddComponent<NameWindow>();
        for (const char* part : {"picture", "name", "title"})
            shown->texts.push_back(&SceneObject::Create(part, &shown->transform()).AddComponent<Text>());
        return shown.get();
    }
};

TEST_F(TreeTasksTest, BossNameIsShownForItsTime) {
    world.BundleWorld::Add("ui/boss.ab", {{"Boss", "template", R"({"name": "Boss"})"}});
    Start(R"({"ShowBossName": {"mWindowABName": "ui/boss.ab", "mDelayShow": 0.5, "mDelayClose": 1.5,
                               "mCreatureGO": {"variable": "boss"}}})");
    RegisterInterfaceTypes();
    Register<NameWindow>("NameWindow");
    const auto windows = std::make_shared<NameWindows>();
    const auto before = std::exchange(IUIManager::current, windows);
    tree->SetVariable("boss", &boss->sceneObject());
    EXPECT_EQ(Run(0.3f), TaskStatus::Running);
    EXPECT_FALSE(windows->shown);
    world.Live(0.5f);
    ASSERT_TRUE(windows->shown);
    EXPECT_EQ(windows->shown->texts[1]->text(), boss->EntityAttr()->name());
    EXPECT_FALSE(windows->shown->texts[0]->sceneObject().activeSelf());
    world.Live(1);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
    EXPECT_FALSE(windows->shown) << "the window must close when the tree ends";
    IUIManager::current = before;
}

TEST_F(TreeTasksTest, EffectTaskWaitsForItsDelayInEachRun) {
    Start(R"({"PlayEffectOnSelfActor": {"DelayRemoveTime": 0.5}})");
    for (int run = 0; run < 2; ++run) {
        EXPECT_EQ(Run(0.3f), TaskStatus::Running) << run;
        EXPECT_EQ(Run(0.5f), TaskStatus::Success) << run;
    }
}

TEST_F(TreeTasksTest, SampleBossArrivalPlaysToItsEnd) {
    StartText(Content("behavior.ab/BossArrives.behaviour.json"));
    RegisterSceneTypes();
    tree->SetVariable("landing", Vec3{20, 0, 28});
    tree->SetVariable("boss", &boss->sceneObject());
    tree->EnableBehaviour();
    EXPECT_TRUE(world.RunUntil([&] { return boss->GetPosition3D().y > 0.5f; }));
    EXPECT_TRUE(Shader::IsKeywordEnabled("LIGHTNING_ON"));
    EXPECT_TRUE(world.RunUntil([&] { return boss->isOnGround(); }));
    EXPECT_EQ(boss->GetPosition3D(), Vec3(20, 0, 28));
    EXPECT_TRUE(world.camera->GetComponent<RadialBlurEffect>()->enabled());
    world.Live(6);
    EXPECT_EQ(tree->executionStatus(), TaskStatus::Success);
    EXPECT_FALSE(world.camera->GetComponent<RadialBlurEffect>()->enabled());
    EXPECT_FALSE(Shader::IsKeywordEnabled("LIGHTNING_ON"));
    world.TakeComplaints();
}

TEST_F(TreeTasksTest, ThunderThatLoadsAfterItsTaskHasEndedIsOff) {
    Start(R"({"Weather": {"bThunder": true}})");
    tree->EnableBehaviour();
    world.Frames(2, 0.01f);
    ASSERT_EQ(tree->executionStatus(), TaskStatus::Running);
    tree->DisableBehaviour();
    ASSERT_TRUE(world.RunUntil([] { return SceneObject::Find("thunder"); }));
    EXPECT_FALSE(Shader::IsKeywordEnabled("LIGHTNING_ON"));
}

TEST_F(TreeTasksTest, CamerasOwnBlurIsRestored) {
    Start(R"({"SetRadialBlurValue": {"sharpness": 7, "completeRestoreFog": true}})");
    auto& own = world.camera->sceneObject().AddComponent<RadialBlurEffect>();
    own.sharpness = 3;
    EXPECT_EQ(Run(0.1f), TaskStatus::Success);
    EXPECT_TRUE(own.enabled());
}

}  // namespace client
