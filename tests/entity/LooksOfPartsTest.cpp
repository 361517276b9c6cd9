// Changes of a creature's appearance also apply to parts that are added later: wings, another body, a mount.
#include "client/effects/EffectTypes.h"
#include "client/effects/material/RendererProxy.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/looks/MountModule.h"
#include "tests/entity/WolfWorld.h"

namespace client {
namespace {

struct LooksOfPartsTest : testing::Test {
    WolfWorld home{[](ActorWorld& world, charModelInfo&) {
        RegisterEffectTypes();
        world.Body(5, "deer.ab", "").Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
        world.Body(6, "stag.ab", "").Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 3.0f};
        attachmentInfo& wings = world.parts["HP_WING"].emplace_back();
        wings.id = 7;
        wings.AssetbundleName = "feathers.ab";
        wings.HPName = "HP_WING";
        for (const char* bundle : {"deer.ab", "stag.ab", "feathers.ab"}) AddModel(world, bundle);
    }};
    Strong<Shader> holes = Shader::From(
        "#pragma shader Holes\n#pragma property float _gridAlpha 1\n#pragma keywords _ALPHA_GRID\n"
        "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");

    LooksOfPartsTest() { AssetBundleNameLOD::Instance().Initialize({"deer.ab", "stag.ab", "feathers.ab"}); }
    // Adds a model that uses the material "Coat", and "Gold" as its material group 1.
    static void AddModel(ActorWorld& world, const std::string& bundle) {
        world.Add(bundle, {{"model", "template", R"({"components": {
                                "Animator": {"controller": "moves"}, "ActorAnimControl": {},
                                "AttachmentBehavior": {"hasActorAnimControl": true, "IsRenderBody": "eBody",
                                                       "RendererArray": ["Skin"]},
                                "MaterialSwitcher": {"mRenderer": "Skin", "mMaterialGroup": [
                                    {"id": 0, "materials": ["Coat"]}, {"id": 1, "materials": ["Gold"]}]}},
                                "children": [{"name": "HP_WING"}, {"name": "HP_MOUNT"},
                                    {"name": "Skin", "components": {"MeshRenderer": {"materials": ["Coat"]}}}]})"},
                           {"Coat", "material", R"({"shader": "Holes"})"},
                           {"Gold", "material", R"({"shader": "Holes"})"},
                           {"moves", "data", ModelContent::moves, "engine.AnimatorController"}});
    }
};

TEST_F(LooksOfPartsTest, BuffMaterialAppliesToPartsAddedLater) {
    Creature& deer = *home.wolf;
    home.Buff(3, [](buffconfig& row) { row.changeMat = std::vector<int>{1}; });
    const auto wears = [&](eBodyParts part) {
        home.Wait(0.1f);
        return deer.actor()->GetAttachmentRenderer(part)->sharedMaterial()->name();
    };
    deer.ChangeBody(5);
    ASSERT_TRUE(home.world.RunUntil([&] { return deer.actor()->IsBodyReady(); }));
    const int64_t buff = deer.buffs().AddClientBuff(3);
    EXPECT_EQ(wears(eBodyParts::BODY), "Gold");
    deer.ChangeWing(7);
    ASSERT_TRUE(home.world.RunUntil([&] { return deer.actor()->GetAttachmentRenderer(eBodyParts::HP_WING); }));
    EXPECT_EQ(wears(eBodyParts::HP_WING), "Gold");
    EXPECT_EQ(wears(eBodyParts::BODY), "Gold");
    const Ref<Renderer> before = deer.actor()->GetAttachmentRenderer(eBodyParts::BODY);
    deer.ChangeBody(6);
    ASSERT_TRUE(home.world.RunUntil([&] {
        const Renderer* now = deer.actor()->GetAttachmentRenderer(eBodyParts::BODY);
        return now && now != before.get();
    }));
    EXPECT_EQ(wears(eBodyParts::BODY), "Gold");
    home.Wait(1);  // Waits until it has faded in.
    home.effects().SeeThrough(0.3f);
    home.Wait(0.5f);
    const auto left = [&] {
        return deer.actor()->GetAttachmentRenderer(eBodyParts::BODY)->sharedMaterial()->GetFloat("_gridAlpha");
    };
    EXPECT_EQ(wears(eBodyParts::BODY), "Gold");
    EXPECT_NEAR(left(), 0.3f, 0.01f);
    deer.buffs().RemoveBuffer(buff, true);
    EXPECT_EQ(wears(eBodyParts::BODY), "Coat");
    EXPECT_NEAR(left(), 0.3f, 0.01f) << "must stay seen through";
    EXPECT_EQ(wears(eBodyParts::HP_WING), "Coat");
}

TEST_F(LooksOfPartsTest, DeadCreatureGoesOnDissolvingWhenABuffOfItsSkinEnds) {
    const Strong<Shader> dissolved = Shader::From(
        "#pragma shader Custom/Character/CH_Dissolve\n#pragma property float _DissolvePercent 0\n"
        "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");
    home.Buff(3, [](buffconfig& row) { row.changeMat = std::vector<int>{1}; });
    home.wolf->ChangeBody(5);
    ASSERT_TRUE(home.world.RunUntil([&] { return home.wolf->actor()->IsBodyReady(); }));
    const int64_t buff = home.wolf->buffs().AddClientBuff(3);
    home.Wait(1);
    home.effects().EnableDissolve(1, false);
    home.Wait(0.5f);
    home.wolf->buffs().RemoveBuffer(buff, true);
    const Material& skin = *home.wolf->actor()->GetAttachmentRenderer(eBodyParts::BODY)->sharedMaterial();
    EXPECT_EQ(skin.shader(), dissolved.get());
    EXPECT_NEAR(skin.GetFloat("_DissolvePercent"), 0.5f, 0.1f);
}

TEST_F(LooksOfPartsTest, MountOfATransparentRiderIsTransparentToo) {
    OtherPlayer& rider = SceneObject::Create("rider").AddComponent<OtherPlayer>();
    auto record = EntityAttribute::Get<actor_attr>();
    record->set_type(TYPE_OTHER_PLAYER);
    record->set_handle(8);
    record->SetInt(creature_def::P_STATE, 4);
    record->SetInt(actor_def::P_MOUNT, 6);
    rider.OnCreate(8, TYPE_OTHER_PLAYER, true);
    rider.InitWithAttr(record);
    rider.InitEntityPropertyForDisplayLogic();
    rider.ChangeBody(5);
    ASSERT_TRUE(home.world.RunUntil([&] { return rider.actor()->IsBodyReady(); }));
    home.Wait(1);  // Waits until the rider has faded in.
    rider.stateEffect()->SeeThrough(0.3f);
    home.Wait(0.5f);
    const auto left = [&](Actor& actor) {
        float share = -1;
        actor.ForeachAttachment([&](AttachmentSlot& slot) {
            slot.GetRendererProxy([&](RendererProxy& proxy) { share = proxy.material()->GetFloat("_gridAlpha"); });
        });
        return share;
    };
    ASSERT_NEAR(left(*rider.actor()), 0.3f, 0.01f);
    rider.mount().MountByAttribute(0);
    ASSERT_TRUE(home.world.RunUntil([&] { return rider.actor()->hasActiveMountActor(); }));
    home.Wait(0.5f);
    EXPECT_NEAR(left(*rider.actor()->mountActor()), 0.3f, 0.01f);
    EXPECT_NEAR(left(*rider.actor()), 0.3f, 0.01f);
    home.world.TakeComplaints();  // Discards the warning that there is no shader for the mount's fade.
}

}  // namespace
}  // namespace client
