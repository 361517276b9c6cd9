// Character previews shown by a RawImageRenderCreature: with a model made for the preview, or with that of a creature
// in the world.
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/figures/windows/RawImageRenderCreature.h"
#include "client/figures/windows/WindowTypes.h"
#include "client/gui/GUITypes.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/tables/BuffEffectTables.h"
#include "client/ui/UITypes.h"
#include "client/ui/models/FollowCamera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

struct ModelViewTest : testing::Test {
    ActorWorld world;
    Ref<RawImageRenderCreature> view;

    ModelViewTest() {
        RegisterInterfaceTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterWindowTypes();
        Register<Bloom_ImageEffect>("Bloom_ImageEffect");
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        world.Body(1, "wolf.ab", "HP_RH HP_LH HP_WING");
        world.Body(2, "bear.ab", "HP_RH HP_LH HP_WING");
        // The bow is a left-hand part, but is attached to the right hand.
        world.Part("HP_LH", 5, "bow.ab").HPName = "HP_RH";
        world.Part("HP_RH", 5, "drawn_bow.ab");
        world.Part("HP_WING", 3, "wing.ab");
        world.Start();
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.AddComponent<Canvas>();
        SceneObject& object = SceneObject::Create("view", &canvas.transform());
        RectTransform::Of(object).SetSizeDelta({200, 300});
        view = &object.AddComponent<RawImageRenderCreature>();
        EXPECT_FALSE(object.activeSelf()) << "there is nothing to show yet";
    }
    ~ModelViewTest() { TableOf<buffconfig>().CreateData(0); }

    bool Loaded() {
        return world.RunUntil([&] { return view->displayActor() && view->displayActor()->IsBodyReady(); });
    }
    int Weapon() { return view->displayActor()->GetAttachmentID("HP_RH"); }
    bool Draws() { return view->followCamera() && view->followCamera()->mCamera->activeAndEnabled(); }
};

TEST_F(ModelViewTest, OwnModelIsDressedTurnedAndRemoved) {
    view->SetBloomEffectParams(0.9f, 0, 1, 0);
    view->SetTarget(1, 5, 3, 1.2f, 0, 0, 30, 0, -1);
    ASSERT_TRUE(Loaded());
    ASSERT_TRUE(world.RunUntil([&] { return Weapon() == 5; })) << "the weapon must load after the body";
    EXPECT_TRUE(view->sceneObject().activeSelf());
    ASSERT_TRUE(view->texture());
    EXPECT_EQ(view->texture()->height(), 300);
    EXPECT_TRUE(Draws());
    EXPECT_EQ(view->followCamera()->mCamera->orthographicSize, 1.2f);
    auto* bloom = view->followCamera()->sceneObject().GetComponent<Bloom_ImageEffect>();
    EXPECT_EQ(bloom->intensity, 0.9f);
    EXPECT_EQ(bloom->resolution, Bloom_ImageEffect::Resolution::High);
    view->SetBloomEffectEnable(false);
    EXPECT_FALSE(bloom->enabled());

    Actor& actor = *view->displayActor();
    PointerEventData drag;
    drag.delta = {10, 0};
    view->OnDrag(drag);
    EXPECT_EQ(actor.modelRoot().localRotation(), Quat()) << "this template forbids turning";
    view->IsRotation = true;
    view->OnDrag(drag);
    EXPECT_NEAR(actor.modelRoot().localEulerAngles().y, 350, 0.01f);
    view->SetTarget(1, 1, 0, 0, 0, 0);
    EXPECT_NEAR(actor.modelRoot().localEulerAngles().y, 350, 0.01f)
        << "showing the same body again must keep its rotation";
    view->SetTarget(-1, 1, 0, 0, 0, 0);
    EXPECT_FALSE(actor.modelRoot().sceneObject().activeSelf());
    view->SetTarget(2, 1, 0, 0, 0, 0);
    EXPECT_TRUE(actor.modelRoot().sceneObject().activeSelf());
    EXPECT_NEAR(actor.modelRoot().localEulerAngles().y, 0, 0.01f);
    ASSERT_TRUE(world.RunUntil([&] { return actor.IsBodyReady(); }));
    for (const bool isOpen : {false, true}) {
        view->transform().parent()->sceneObject().SetActive(isOpen);
        view->SetTarget(isOpen ? 2 : 1, 1, 0, 0, 0, 0);
        EXPECT_EQ(Draws(), isOpen) << "a closed window must not render its new model";
    }

    view->SelfDestoryAsset();
    EXPECT_FALSE(view->displayActor());
    EXPECT_FALSE(view->texture());
    EXPECT_FALSE(SceneObject::Find("HalfBodyImageObj"));
    view->SetTarget(1, 5, 0, 1, 0, 0, 0, 0, -1);
    ASSERT_TRUE(Loaded());
    EXPECT_TRUE(world.RunUntil([&] { return Weapon() == 5; }));
    DestroyImmediate(view->sceneObject());
    EXPECT_FALSE(SceneObject::Find("HalfBodyImageObj"));
    world.TakeComplaints();
}

TEST_F(ModelViewTest, CreatureOfTheWorldIsShownAndReleased) {
    auto record = EntityAttribute::Get<monster_attr>();
    record->set_type(TYPE_MONSTER);
    record->set_handle(7);
    Creature& wolf = SceneObject::Create("wolf").AddComponent<Creature>();
    wolf.OnCreate(7, TYPE_MONSTER, true);
    wolf.InitWithAttr(record);
    RectTransform::Of(view->sceneObject()).SetSizeDelta({0, 0});
    view->SetTarget(wolf.creaturePtr(), 1, 0, 0, 0, 0);
    EXPECT_FALSE(view->texture()) << "a texture without size would stay";
    RectTransform::Of(view->sceneObject()).SetSizeDelta({64, 64});
    world.Frame(0.02f);
    ASSERT_TRUE(view->texture());
    EXPECT_EQ(view->texture()->width(), 64);
    view->SetTarget(wolf.creaturePtr(), 2, 0, 0, 0, 0);
    EXPECT_TRUE(Draws());
    const Ref<FollowCamera> camera = view->followCamera();
    TableOf<commonconfig>().Get(0)->HP_BODY_CAMERA = "HP_WING";
    wolf.actor()->LoadMainAsset(1);
    EXPECT_TRUE(world.RunUntil([&] { return camera->hasTarget(); })) << "the body has been loaded later";
    view->SetTarget(-1, 1, 0, 0, 0, 0);
    EXPECT_FALSE(camera->mCamera->enabled()) << "a model shown twice must be released once";
    EXPECT_FALSE(camera->mCamera->targetTexture());
    EXPECT_FALSE(view->texture()) << "it would keep the creature's last picture";

    view->SetTarget(wolf.creaturePtr(), 1, 0, 0, 0, 0);
    auto& second = SceneObject::Create("second", view->transform().parent()).AddComponent<RawImageRenderCreature>();
    second.SetTarget(wolf.creaturePtr(), 3, 0, 0, 0, 0);
    EXPECT_EQ(camera->mCamera->targetTexture(), second.texture());
    view->sceneObject().SetActive(false);
    DestroyImmediate(second.sceneObject());
    world.Frame(0.02f);
    view->sceneObject().SetActive(true);
    world.Frame(0.02f);
    EXPECT_EQ(camera->mCamera->targetTexture(), view->texture()) << "the first view must keep its picture";
    EXPECT_TRUE(camera->mCamera->enabled());
    EXPECT_EQ(camera->mCamera->orthographicSize, 1);
    view->SetTarget(-1, 1, 0, 0, 0, 0);
    EXPECT_FALSE(camera->mCamera->enabled());

    view->SetTarget(wolf.creaturePtr(), 1, 0, 0, 0, 0);
    wolf.actor()->OnRecycle();
    EXPECT_FALSE(camera->mCamera->enabled()) << "the camera must be disabled for its next use";
    view->SelfDestoryAsset();
    EXPECT_EQ(view->GetViewPointOnTouch({0, 0}, {0, 0}), Vec2(0.5f, 0.5f));
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
