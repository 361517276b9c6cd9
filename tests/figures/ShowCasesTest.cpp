// Showcases: small scenes far below the world, whose models and props are shown in windows, with stands, characters and
// a carousel.
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionRunner.h"
#include "client/action/ActionTypes.h"
#include "client/action/BehaviorActionConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/figures/FigureTypes.h"
#include "client/figures/showcase/CSGUI3DCircularDisplayStandUIComponent.h"
#include "client/figures/showcase/CSGUI3DShowCaseManager.h"
#include "client/gui/GUITypes.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/EngineClasses.h"
#include "client/script/ScriptTypes.h"
#include "client/steps/StepTypes.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SkillTables.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/core/Naming.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/actor/ActorWorld.h"
#include "tools/packing/ActionGraphSource.h"

namespace client {
namespace {

struct ShowCasesTest : testing::Test {
    ActorWorld world;
    CSGUI3DShowCaseManager* manager;
    RectTransform* picture;

    ShowCasesTest() {
        SceneDefault::DeclareNames();
        RegisterInterfaceTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterFigureTypes();
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        world.Body(1, "wolf.ab", "HP_RH HP_LH HP_WING HP_LFOREARM HP_RFOREARM");
        world.Body(2, "bear.ab", "HP_RH HP_LH HP_WING");
        // The bow is a left-hand part, but is attached to the right hand.
        world.Part("HP_LH", 5, "bow.ab").HPName = "HP_RH";
        world.Part("HP_RH", 5, "drawn_bow.ab");
        world.Part("HP_LH", 6, "torch.ab").HPName = "HP_LH";
        world.Part("HP_WING", 3, "wing.ab");
        world.Part("HP_LFOREARM", 7, "left.ab");
        world.Part("HP_RFOREARM", 8, "right.ab");
        world.Body(3, "elf.ab", "");
        world.Add("elf.ab", {{"elf", "template", R"({"components": {"Animator": {"controller": "Normal"},
                "ActorAnimControl": {"runtimeAnimatorController": ["Normal", "elf_UIActorScene"]},
                "AttachmentBehavior": {"hasActorAnimControl": true}}})"},
                             {"Normal", "data", ModelContent::moves, "engine.AnimatorController"},
                             {"elf_UIActorScene", "data", ModelContent::moves, "engine.AnimatorController"}});
        world.Add("throne.ab", {{"Throne", "template", R"({"components": {"MeshRenderer": {}}})"}});
        world.Start();
        manager = &SceneObject::Create("show cases").AddComponent<CSGUI3DShowCaseManager>();
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.AddComponent<Canvas>();
        picture = &RectTransform::Of(SceneObject::Create("picture", &canvas.transform()));
    }
    ~ShowCasesTest() { TableOf<buffconfig>().CreateData(0); }

    CSGUI3DShowCase& NewShowCase(int stands = 1, std::function<void(CSGUI3DShowCase&)> setup = {}) {
        SceneObject& object = SceneObject::Create("show case");
        Camera& camera = SceneObject::Create("camera", &object.transform()).AddComponent<Camera>();
        std::vector<Ref<CSGUI3DDisplayStand>> made;
        for (int i = 0; i < stands; ++i) {
            SceneObject& stand = SceneObject::Create("stand", &object.transform());
            made.emplace_back(&stand.AddComponent<CSGUI3DDisplayStand>());
            made.back()->m_modelRoot = &SceneObject::Create("models", &stand.transform()).transform();
        }
        return object.AddComponent<CSGUI3DShowCase>([&](CSGUI3DShowCase& showcase) {
            showcase.m_gui3DCamera = &camera;
            showcase.m_displayStand = made;
            if (setup) setup(showcase);
        });
    }
    template <class View = CSGUI3DDisplayStandUIComponent>
    View& NewView(CSGUI3DShowCase& showcase, std::function<void(View&)> setup = {}) {
        return picture->sceneObject().AddComponent<View>([&](View& view) {
            view.m_showcase = &showcase;
            if (setup) setup(view);
        });
    }
};

constexpr int ui = 1 << 5;

TEST_F(ShowCasesTest, EachShowcaseHasItsOwnPlaceAndLayer) {
    std::vector<CSGUI3DShowCase*> all;
    for (int i = 0; i < 3; ++i) all.push_back(&NewShowCase());
    EXPECT_EQ(all[0]->transform().position(), Vec3(-200, -200, -200));
    DestroyImmediate(all[1]->sceneObject());
    all[1] = &NewShowCase();
    EXPECT_EQ(all[1]->transform().position(), Vec3(-400, -200, -200)) << "the free place must be reused first";
    all.push_back(&NewShowCase(1, [](CSGUI3DShowCase& last) {
        last.isNeedEffectLayer = true;
        last.addLayers = {-1, 10};
    }));
    EXPECT_EQ(all[0]->gui3DCamera()->cullingMask, ui | 1 << 23);
    EXPECT_EQ(all[1]->usingLayer, 24);
    EXPECT_EQ(all[3]->gui3DCamera()->cullingMask, ui | 1 << 26 | 1 << 10);
    EXPECT_EQ(all[3]->eff3DCamera()->cullingMask, ui | 1 << 27);
    EXPECT_LT(all[3]->eff3DCamera()->depth, all[3]->gui3DCamera()->depth);

    CSGUI3DShowCase& fifth = NewShowCase();
    EXPECT_EQ(fifth.gui3DCamera()->cullingMask, 0) << "no layer is left";
    fifth.sceneObject().SetActive(false);
    all[0]->sceneObject().SetActive(false);
    EXPECT_EQ(all[0]->gui3DCamera()->cullingMask, 0);
    fifth.sceneObject().SetActive(true);
    EXPECT_EQ(fifth.usingLayer, 23);
    all[3]->sceneObject().SetActive(false);
    DestroyImmediate(all[1]->sceneObject());
    all[3]->sceneObject().SetActive(true);
    EXPECT_EQ(all[3]->usingLayer, 24);
    EXPECT_EQ(all[3]->eff3DCamera()->cullingMask, ui | 1 << 25) << "its effects must use the same layer";
}

TEST_F(ShowCasesTest, DisplayStandsFollowTheirInterfaceElementAndHoldProps) {
    CSGUI3DShowCase& showcase = NewShowCase();
    CSGUI3DDisplayStand& stand = *showcase.stand(0);
    Camera& eye = *showcase.gui3DCamera();
    for (bool orthographic : {false, true}) {
        eye.orthographic = orthographic;
        picture->SetPosition({float(eye.pixelWidth()) * 0.75f, float(eye.pixelHeight()) * 0.5f, 0});
        showcase.SetDisplayStand(0, picture, 0);
        const Vec3 seen = eye.WorldToViewport(stand.transform().position());
        EXPECT_NEAR(seen.x, 0.75f, 0.001f) << orthographic;
        EXPECT_NEAR(seen.y, 0.5f, 0.001f);
        EXPECT_GT(seen.z, 15);
    }

    std::vector<SceneObject*> loaded;
    const auto note = [&](int id, SceneObject& made) { loaded.push_back(id == 3 ? &made : nullptr); };
    showcase.LoadDisplayStand(0, "throne.ab", "", 3, note, false);
    showcase.SetStandLocation(0, 3, {1, 2, 3}, {0, 90, 0});
    showcase.LoadDisplayStand(0, "throne.ab", "", 3, note, false);
    ASSERT_TRUE(world.RunUntil([&] { return !loaded.empty(); }));
    for (int i = 0; i < 5; ++i) world.Frame(0.02f);
    ASSERT_EQ(loaded.size(), 1u) << "only the second request must be delivered";
    EXPECT_EQ(loaded[0]->layer(), showcase.usingLayer);
    EXPECT_EQ(loaded[0]->transform().position(), Vec3()) << "a new prop must stand at its own position";
    EXPECT_EQ(loaded[0]->transform().parent()->name(), "StandParent_3");
    DestroyImmediate(showcase.sceneObject());
    world.Frame(0.02f);
    EXPECT_FALSE(SceneObject::Find("StandParent_3"));
    world.TakeComplaints();
}

TEST_F(ShowCasesTest, ShowcaseCharacterIsDressedTurnedAndRemoved) {
    CSGUI3DShowCase& showcase = NewShowCase(2);
    auto& view = NewView(showcase);
    std::string news;
    view.onBodyPartLoaded = {
        [&](int part, int id, bool isNew) { news += fmt::format("{}:{}{} ", part, id, isNew ? "" : " again"); }};
    view.SetTarget(0, 1, {.weapon = 5, .wing = 3, .forearm = 7}, 1.5f, {1, 0, 0}, {0, 30, 0}, -1, {0, -1, 0});
    Actor& actor = *view.displayActor();
    EXPECT_EQ(actor.transform().localPosition(), Vec3(0, -1, 0));
    view.SetTarget(0, -1, Vec3(), Vec3(), -1, -1, false);
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_FALSE(actor.modelRoot().sceneObject().activeSelf()) << "must be hidden while it loads";
    view.SetTarget(0, 1, Vec3(), Vec3(), -1, -1, false);
    EXPECT_TRUE(actor.modelRoot().sceneObject().activeInHierarchy());
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_EQ(actor.GetAttachmentID("HP_RH"), 5);
    EXPECT_EQ(actor.GetAttachmentID("HP_RFOREARM"), 8);
    for (const char* part : {"0:1 ", "0:1 again ", "5:5 ", "6:3 "})
        EXPECT_NE(news.find(part), std::string::npos) << news;
    actor.ForeachAttachment([&](AttachmentSlot& slot) {
        for (const auto& each : slot.mainRenderers()) EXPECT_EQ(each->sceneObject().layer(), 23) << slot.bodyPartName;
    });
    view.LoadWeapon(0);
    EXPECT_EQ(actor.GetAttachmentID("HP_RH"), 0);

    view.SetTarget(1, 2, {0, 5, 0}, {}, -1, -1, false);
    EXPECT_EQ(actor.transform().parent(), showcase.stand(1)->m_modelRoot.get())
        << "must be moved to the requested stand";
    ASSERT_TRUE(world.Settle(actor));
    EXPECT_EQ(showcase.stand(1)->m_modelRoot->localPosition(), Vec3(0, 5, 0));
    view.SetTarget(1, 2, {0, 3, 0}, {}, -1, -1, false);
    EXPECT_EQ(showcase.stand(1)->m_modelRoot->localPosition(), Vec3(0, 3, 0))
        << "the same character can move to another stand";
    for (int weapon : {5, 6}) view.LoadWeapon(weapon);
    EXPECT_EQ(actor.GetAttachmentID("HP_LH"), 6);
    EXPECT_EQ(actor.GetAttachmentID("HP_RH"), 0) << "the previous weapon must be removed";
    PointerEventData drag;
    drag.delta = {10, 0};
    view.IsRotation = true;
    view.OnDrag(drag);
    EXPECT_NEAR(actor.modelRoot().localEulerAngles().y, 350, 0.01f);
    showcase.sceneObject().SetActive(false);
    view.SetTarget(1, 1, Vec3(), Vec3(), -1, -1, false);
    ASSERT_TRUE(world.Settle(actor));
    CSGUI3DShowCase& other = NewShowCase();  // The new showcase takes the layer of the hidden one.
    showcase.sceneObject().SetActive(true);
    EXPECT_EQ(showcase.usingLayer, other.usingLayer + 1);
    EXPECT_EQ(actor.GetAttachmentSlot(eBodyParts::BODY)->mainRenderers()[0]->sceneObject().layer(),
              showcase.usingLayer);
    view.sceneObject().SetActive(false);
    EXPECT_FALSE(actor.modelRoot().sceneObject().activeSelf());
    DestroyImmediate(view.sceneObject());
    world.Frame(0.02f);
    EXPECT_FALSE(SceneObject::Find("HalfBodyImageObj"));
    world.TakeComplaints();
}

TEST_F(ShowCasesTest, CharacterPlaysTheRequestedAnimationWithItsControllerForWindows) {
    auto& view = NewView(NewShowCase());
    constexpr int walk = 1;
    view.SetTarget(0, 3, Vec3(), Vec3(), walk, -1, false);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    world.Frames(2, 0.02f);
    const Animator& animator = *view.displayActor()->actorAnimator();
    EXPECT_EQ(animator.controller()->name(), "elf_UIActorScene");
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("walk"));
    world.TakeComplaints();
}

TEST_F(ShowCasesTest, ReopenedWindowShowsAllPartsOfTheCharacter) {
    CSGUI3DShowCase& showcase = NewShowCase();
    auto& view = NewView(showcase);
    view.SetTarget(0, 1, {.weapon = 5, .wing = 3}, 1, Vec3(), Vec3(), -1, Vec3());
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    for (int body : {2, 1}) {
        showcase.sceneObject().SetActive(false);
        view.SetTarget(0, body, Vec3(), Vec3(), -1, -1, false);
        showcase.sceneObject().SetActive(true);
        ASSERT_TRUE(world.Settle(*view.displayActor()));
        int parts = 0;
        view.displayActor()->ForeachAttachment([&](AttachmentSlot& slot) {
            for (const auto& each : slot.mainRenderers()) {
                EXPECT_EQ(each->sceneObject().layer(), showcase.usingLayer) << slot.bodyPartName;
                ++parts;
            }
        });
        EXPECT_EQ(parts, 3);
    }
    world.TakeComplaints();
}

TEST_F(ShowCasesTest, WindowCreatesItsShowcaseWithAFightingCharacter) {
    CSGUI3DShowCaseCreator& creator =
        SceneObject::Create("set", picture).AddComponent<CSGUI3DShowCaseCreator>([&](CSGUI3DShowCaseCreator& made) {
            made.m_showCasePrefab = Template::FromJson(
                R"({"name": "Set", "components": {"CSGUI3DShowCase": {"m_gui3DCamera": "Eye", "m_displayStand": ["Stand"]}},
                    "children": [{"name": "Eye", "components": {"Camera": {}}},
                                 {"name": "Stand", "components": {"CSGUI3DDisplayStand": {"m_modelRoot": "."}}}]})");
            made.m_target = {picture, picture};
        });
    ASSERT_TRUE(creator.showcase());
    EXPECT_EQ(creator.showcase()->stand(0)->m_gui2DRoot.get(), picture);
    EXPECT_EQ(creator.showcase()->transform().parent(), &manager->transform());
    auto& view = picture->sceneObject().AddComponent<CSGUI3DDisplayStandUIComponent>(
        [&](CSGUI3DDisplayStandUIComponent& made) { made.m_showcaseGameObject = &creator.sceneObject(); });

    RegisterActionTypes();
    RegisterStepTypes();
    ActionGroupPool::Instance().CreateActionDataSources({});
    ActionGroupPool::Instance().SetActionDataSource(
        ActionDataSource::Read(packing::WriteActionGraph(R"({"Wait": {"waitTime": 0.2}})", "blow"), "blow"));
    skill_behavior_config behaviour;
    behaviour.id = 7;
    behaviour.behavior = "blow";
    BehaviorActionConfig::Instance().skillBehaviorConfig->CreateData(0);
    BehaviorActionConfig::Instance().skillBehaviorConfig->Add(behaviour);
    skillconfig skill;
    skill.id = skill.behaviorid = 7;
    skill.DoneRead("");
    TableOf<skillconfig>().CreateData(1);
    TableOf<skillconfig>().Add(std::move(skill));

    std::vector<int> ends;
    view.onSkillComplete = {[&](int status) { ends.push_back(status); }};
    view.UseSkill(7);
    view.SetTarget(0, 1, Vec3(), Vec3(), -1, -1, false);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    EXPECT_TRUE(ends.empty());
    for (int i = 0; i < 5; ++i) world.Frame(0.1f);
    EXPECT_EQ(ends, std::vector{int(ActionStatus::Success)});
    view.UseSkill(7);
    view.SetTarget(0, 2, Vec3(), Vec3(), -1, -1, false);
    EXPECT_EQ(ends.size(), 2u) << "the skill must not go on with the next model";
    view.UseSkill(7);
    view.SetTarget(0, 1, Vec3(), Vec3(), -1, -1, false);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    for (int i = 0; i < 5; ++i) world.Frame(0.1f);
    EXPECT_EQ(ends.size(), 2u) << "the model that it was meant for never came";

    const Ref<CSGUI3DShowCase> showcase = creator.showcase();
    const Vec3 place = showcase->stand(0)->transform().position();
    auto& window = picture->sceneObject().AddComponent<CSGUIWindowLua>();
    window.hideType = HideType::targetPosition;
    window.SetVisible(false);
    EXPECT_FALSE(showcase->activeAndEnabled()) << "the character would stay visible without its window";
    view.SetTarget(0, 2, Vec3(), Vec3(), -1, -1, false);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    window.SetVisible(true);
    world.Frames(3, 0.02f);
    EXPECT_LT(Distance(showcase->stand(0)->transform().position(), place), 0.01f)
        << "a character that arrives while the window is hidden must stand in its place";
    picture->sceneObject().SetActive(false);
    EXPECT_EQ(showcase->usingLayer, -1) << "a hidden window must release its layer";
    picture->sceneObject().SetActive(true);
    EXPECT_EQ(showcase->usingLayer, 23);
    DestroyImmediate(picture->sceneObject());
    world.Frame(0.02f);
    EXPECT_FALSE(showcase);
    BehaviorActionConfig::Release();
    TableOf<skillconfig>().CreateData(0);
    world.TakeComplaints();
}

TEST_F(ShowCasesTest, CarouselBringsEachStandToTheFront) {
    CSGUI3DShowCase& showcase = NewShowCase(0);
    SceneObject& centre = SceneObject::Create("centre", &showcase.transform());
    Transform& viewer = SceneObject::Create("viewer", &showcase.transform()).transform();
    viewer.SetLocalPosition({-10, 2, 0});
    SceneObject& first = SceneObject::Create("first", &centre.transform());
    first.AddComponent<CSGUI3DDisplayStand>();
    using Carousel = CSGUI3DCircularDisplayStandUIComponent;
    auto& view = NewView<Carousel>(showcase, [&](Carousel& made) {
        made.displayCenterTransform = &centre.transform();
        made.lookAtTransform = &viewer;
        made.displayStandTemplate = first.GetComponent<CSGUI3DDisplayStand>();
    });
    std::vector<int> fronts;
    view.m_MoveCompleteCallback = {[&](int index) { fronts.push_back(index); }};
    const auto isInFront = [&](int index) {
        const Vec3 way = showcase.stand(index)->transform().position() - centre.transform().position();
        return Distance(way, {-3, 0, 0}) < 0.01f;
    };
    view.Set3DDisplayStandNum(4);
    EXPECT_NEAR(showcase.stand(1)->transform().localPosition().z, 3, 0.001f);
    EXPECT_EQ(showcase.stand(3)->gui3DCamera(), showcase.gui3DCamera());
    view.MoveToFrontByIndex(0, false);
    world.Frame(0.5f);
    EXPECT_TRUE(fronts.empty());
    world.Frame(0.6f);
    EXPECT_EQ(fronts, std::vector{0});
    EXPECT_TRUE(isInFront(0));
    EXPECT_NEAR(centre.transform().up().y, 1, 0.001f) << "must turn around the vertical axis";
    view.MoveToFrontByIndex(4, true);
    EXPECT_TRUE(isInFront(0));
    view.MoveToFrontByIndex(1, false);
    world.Frame(0.3f);
    view.MoveToFrontByIndex(0, true);
    EXPECT_EQ(fronts, (std::vector{0, 0})) << "the first rotation must have ended";
    fronts = {0};

    view.duration = 0;
    view.StartAutoRotate(0.2f, true);
    for (int i = 0; i < 8; ++i) world.Frame(0.1f);
    view.StopAutoRotate();
    world.Frame(0.02f);  // The carousel starts to turn in this frame.
    ASSERT_GE(fronts.size(), 3u);
    EXPECT_EQ(fronts[1], 3) << "must turn backwards";
    EXPECT_EQ(fronts[2], 2);
    EXPECT_TRUE(isInFront(fronts.back()));
    view.duration = 0.3f;
    view.MoveToFrontByIndex(0, false);
    fronts.clear();
    view.StartAutoRotate(0.5f, false);  // The automatic rotation starts while the carousel still turns.
    for (int i = 0; i < 20; ++i) world.Frame(0.1f);
    EXPECT_THAT(fronts, testing::ElementsAre(0, 1, 2)) << "must turn one step at a time";
    view.StopAutoRotate();
    world.Frame(0.4f);
    const size_t before = fronts.size();
    for (int i = 0; i < 10; ++i) world.Frame(0.1f);
    EXPECT_EQ(fronts.size(), before) << "no rotation must be left";
    view.Set3DDisplayStandNum(2);
    world.Frame(1);
    EXPECT_EQ(fronts.size(), before);
    EXPECT_EQ(showcase.m_displayStand.size(), 4u) << "the stands must stay";
    view.Set3DDisplayStandNum(0);
    view.StartAutoRotate(0.1f, false);
    for (int i = 0; i < 4; ++i) world.Frame(0.1f);
    view.Set3DDisplayStandNum(2);
    for (int i = 0; i < 10; ++i) world.Frame(0.1f);
    EXPECT_GT(fronts.size(), before) << "must continue once there is a model to show";
}

TEST_F(ShowCasesTest, ScriptsControlShowcasesAsChildrenOfAWidget) {
    ScriptState scripts;
    RegisterScriptTypes();
    BindEngineClasses();
    for (ScriptOffer bind : ScriptOffers()) bind();
    CSGUI3DShowCase& showcase = NewShowCase(2);
    auto& view = NewView<CSGUI3DCircularDisplayStandUIComponent>(showcase);
    auto& drags = SceneObject::Create("drag").AddComponent<CSGUIDragListeners>();
    auto& widget = SceneObject::Create("window").AddComponent<CSGUIWidgetBase>();
    widget.ChildTransformArray = {picture, &showcase.transform(), &drags.transform()};
    scripts.Set("w", &widget);
    scripts.Run(R"(
        news, zero, nothing = '', Vector3.New(0, 0, 0), {-1, -1, -1, -1, -1, -1}
        w:SetChild3DDisplayStandBodyPartLoaded(0, function(part, id, isNew) news = news .. part .. ':' .. id .. ' ' end)
        w:SetChild3DDisplayStandSkillCompleted(0, function(status) end)
        w:SetChild3DDisplayStandBodyAnimatorControllerNameTag(0, 'Born')
        w:SetChild3DDisplayStand(0, 0, {1, 5, -1, -1, -1, -1}, 2, zero, zero, -1, zero)
        w:LoadChild3DDisplayStandAttachment(0, {6, 3, 99})
        w:SetChildOnDragAction(2, w:GetChildGameObject(-1), 0, 2)
    )");
    EXPECT_EQ(view.m_AnimatorControllerNameTag, "Born");
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    EXPECT_EQ(view.displayActor()->GetAttachmentID("HP_WING"), 3);
    EXPECT_NE(scripts.Table("_G").Get<std::string>("news").find("0:1 "), std::string::npos);
    view.IsRotation = true;
    PointerEventData drag;
    drag.delta = {10, 0};
    drags.OnDrag(drag);
    EXPECT_NEAR(view.displayActor()->modelRoot().localEulerAngles().y, 340, 0.01f);
    scripts.Run(R"(
        w:SetChild3DDisplayStandAndIdle(0, 1, {1, 5, -1, -1, -1, -1}, 2, zero, zero, -1, zero, 1)
        w:SetChild3DDisplayStandWithPerspective(0, 1, {1, 5, 0, 0, 0, 0}, 12)
        w:SetChild3DDisplayStandWithPerspective(0, 1, {1, 5, 0, 0, 0, 0}, zero, zero, zero, 14, -1, -1, true)
        w:SetChild3DDisplayStandWithPerspective(2, 1, nothing, 12)     -- no view there: nothing happens
        w:SetChild3DDisplayStandSystemInfo(0, 1, 'a', 'b', 1)
        local stands = w:GetCommonComponent(0, 'CSGUI3DDisplayStandUIComponent')
        stands:LoadDisplayStand(1, 'throne.ab', '', 3, true)
        w:SetStandLocation(0, 1, 3, Vector3.New(0, 7, 0), zero)
        w:Use3DDisplaySkill(0, 999999) w:SetIdleID(0, 1)
        w:Play3DDisplayEffect(0, 'HP_RH', 1, 0, 0, 0) w:Stop3DDisplayEffect(0, 'HP_RH') w:RemoveAll3DDisplayEffect(0)
        w:PlayStandEffect(0, 1, 5, 0, 0, 0) w:PlayStandEffect(0, 1, {5, 6})
        w:RemoveStandEffect(0, 1, 7) w:RemoveStandEffect(0, 1)
        w:Clear3DDisplayCommon(0) w:SetChildHideAttchmentPoint(0, true, 'HP_WING', 'HP_WING')
        w:LoadChild3DDisplayStandAttachment(0, 6, 0)
        w:SnapToTarget(0, 1) w:SnapToTarget(0, 1, 16)
        w:SetChild3DDisplayCameraProjection(0, true) w:SetChild3DDisplayCameraFov(0, 30)
        w:SetChild3DDisplayCameraSize(0, 7)
        w:SetCSGUI3DShowCaseLight(1, false, true, 2)
        w:SetChild3DCircularDisplayStandNum(0, 2) w:SetChild3DCircularDisplayStandRotationDuration(0, 3)
        w:SetChild3DCircularDisplayStandMoveToFrontByIndex(0, 1, false)
        w:SetChild3DCircularDisplayStandMoveCompleteCallback(0, function(index) end)
        w:SetChildRotationSpeed(0, 4)
        w:Hide3DDisplayActor(0, true)
    )");
    ASSERT_TRUE(SceneObject::Find("StandParent_3"));
    EXPECT_EQ(SceneObject::Find("StandParent_3")->transform().position(), Vec3(0, 7, 0));
    EXPECT_EQ(showcase.stand(1)->distanceZ, 16);
    EXPECT_EQ(view.displayActor()->GetAttachmentID("HP_WING"), 0);
    EXPECT_EQ(showcase.gui3DCamera()->orthographicSize, 7);
    EXPECT_FALSE(showcase.controllerUIActorSceneLight);
    EXPECT_EQ(view.duration, 3);
    EXPECT_EQ(view.RotationSpeed, 4);
    EXPECT_FALSE(view.displayActor()->modelRoot().sceneObject().activeSelf());
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
