// Whatever happens to a creature, afterwards it must look like a new one with the same outfit and buffs: each effect
// plays once and in its place, and material changes apply to the current parts.
#include <lua.hpp>

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/ComponentsBelow.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/config/SceneDefault.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/math/Random.h"
#include "tests/actor/ModelContent.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct DressedBuffsTest : testing::Test {
    KindsWorld world;
    ModelContent models{world};

    DressedBuffsTest() {
        BundleWorld& bundles = world;
        for (const char* name : {"red", "blue"})
            bundles.Add(fmt::format("{}.ab", name), {{name, "material", R"({"shader": "Custom/Common/Color"})"}});
        for (const char* name : {"frozen", "burning"})
            bundles.Add(
                fmt::format("materialconfig/sharedres/{}.ab", name),
                {{name, "data",
                  fmt::format(
                      R"({{"MaterialConfig": {{"affectRenderBody": 3, "materialData": [{{"material": "{}Coat"}}]}}}})",
                      name),
                  "MaterialConfig"},
                 {fmt::format("{}Coat", name), "material", R"({"shader": "Custom/Common/Color"})"}});
        const char* body = R"(, "IsRenderBody": "eBody")";
        models.Body(1, "wolf.ab", "HP_RH HP_WING", body);
        models.Body(2, "wolf.ab", "").Material = "red.ab";
        models.Body(3, "wolf.ab", "").Material = "blue.ab";
        models.Body(4, "bear.ab", "HP_RH HP_WING", body);
        models.Body(5, "gem.ab", "Tip").Effects = {{"Tip", 1}};
        for (charModelInfo& each : models.bodies) each.Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
        for (int id : {1, 2})
            models.Part("HP_WING", id, id == 1 ? "wing.ab" : "cape.ab", R"(, "IsRenderBody": "eAttachment")");
        models.Start();
        SceneObject::Create("materials").AddComponent<MaterialConfigLoader>([&](MaterialConfigLoader& library) {
            library.materials = {MakeAsset<Material>(plain.get())};
            library.materials[0]->SetName("@stone");
        });
        commonconfig places = *FindRow<commonconfig>(0);
        places.HP_TAG_OVERHEAD = "Tip";
        TableOf<commonconfig>().CreateData(1);
        TableOf<commonconfig>().Add(places);
        for (int id : {1, 2, 3, 4})
            world.AddEffect(id, world.AddTemplate<ParticleSystemLoopController>(fmt::format("glow{}", id)));
        AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "bear.ab", "wing.ab", "cape.ab", "gem.ab", "red.ab",
                                                   "blue.ab", "glow1.ab", "glow2.ab", "glow3.ab", "glow4.ab"});
        for (int id : {1, 2, 100}) world.Behaviour(id);
        AddBuffs();
        world.scripts.SetFunction("Dress", [](lua_State* state) {
            Creature* who = EntityManager::Instance()->FindEntity(int64_t(lua_tointeger(state, 1)));
            who->ChangeBody(who->GetAttrInt(entity_def::P_MODELID));
            who->ChangeWing(who->GetAttrInt(actor_def::P_WING));
            return 0;
        });
    }
    ~DressedBuffsTest() override { TableOf<buffconfig>().CreateData(0); }

    Strong<Shader> plain = Shader::From(
        "#pragma shader Test/Plain\n#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");

    static constexpr int buffs = 14;
    static void AddBuffs() {
        TableOf<buffconfig>().CreateData(0);
        for (int id = 1; id <= buffs; ++id) {
            buffconfig row;
            row.id = id;
            row.animatorSpeed = -1;
            if (id <= 2) row.anyeff_id = id;
            if (id == 1) row.anyeff_HP = "Tip";
            if (id == 2) row.anyeff_HP = "HP_RH";
            if (id == 3) row.footeff = 3;
            if (id == 4) row.constantEffect = 4;
            if (id == 4) row.constantEffectHP = "HP_RH";
            if (id == 5) row.material = "frozen";
            if (id == 6) row.material = "burning";
            if (id == 7 || id == 8) row.headeff = 3;
            if (id == 9) row.shader = "@stone";
            if (id == 10) row.scale = 150;
            if (id == 11) row.scale = 50;
            if (id == 12) row.scale = 200;
            row.forbidReplace = id == 12;
            if (id == 13) row.haloeff = 1;
            if (id == 14) row.haloeff = 2;
            row.remainWhenChangeBody = id == 2 || id >= 6;
            row.hasStateEffect = true;
            TableOf<buffconfig>().Add(std::move(row));
        }
    }

    struct Outfit {
        int body = 1, wing = 0;
        std::vector<int> buffs;
    };
    OtherPlayer& Come(const Outfit& outfit) {
        OtherPlayer& made = world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 36}, [&](actor_attr& record) {
            record.set_body(outfit.body);
            record.SetInt(actor_def::P_WING, outfit.wing);
            for (int id : outfit.buffs) {
                auto buff = otherPlayerbufferStruct::Create();
                buff->buff_handle = ++lastBuff;
                buff->id = id;
                record.buffs.push_back(buff);
            }
        });
        made.SetLuaTable(world.Script(
            fmt::format("return {{OnBodyPartsDirty = function() Dress({}) return true end}}", made.handle())));
        return made;
    }
    int64_t lastBuff = 100;

    // Runs frames until nothing loads, appears or disappears any more.
    void Settle(Creature& who) {
        world.Frames(8, 0.05f);
        ASSERT_TRUE(world.RunUntil([&] {
            bool loads = !who.hasActor() || !who.actor()->IsBodyReady();
            who.actor()->ForeachAttachment([&](AttachmentSlot& slot) { loads |= slot.isLoading(); });
            return !loads;
        }));
        world.Frames(30, 0.05f);
    }

    std::string LookOf(Creature& who) {
        std::vector<std::string> effects, skins;
        for (EffectObjectBase* each : ComponentsBelow<EffectObjectBase>(who.sceneObject(), true))
            if (each->IsAwaken())
                effects.push_back(fmt::format("{} {} {}", each->effectInfo->id,
                                              each->transform().localPosition().y > 0.1f ? "above" : "at",
                                              each->transform().parent()->name()));
        std::sort(effects.begin(), effects.end());
        who.actor()->ForeachAttachment([&](AttachmentSlot& slot) {
            for (const Ref<Renderer>& each : slot.mainRenderers()) {
                const Material* material = each->sharedMaterial();
                const bool isOwn = !material || material->name() == "RendererProxyDefault";
                skins.push_back(
                    fmt::format("{} {} {}", slot.bodyPartName, slot.GetConfigID(), isOwn ? "plain" : material->name()));
            }
        });
        return fmt::format("effects: {}; skins: {}; animation {}; size {}", fmt::join(effects, ", "),
                           fmt::join(skins, ", "), who.CurrentAnimationID(), who.transform().localScale().x);
    }
};

}  // namespace

TEST_F(DressedBuffsTest, CreatureLooksLikeANewOneAfterRandomChanges) {
    // with --gtest_shuffle, each run has another seed
    Random chance{uint64_t(5 + testing::UnitTest::GetInstance()->random_seed())};
    Outfit outfit;
    OtherPlayer& who = Come(outfit);
    Settle(who);
    std::vector<std::string> done;
    bool isHidden = false;
    for (int round = 0; round < 60; ++round) {
        for (int steps = chance.Range(1, 4); steps > 0; --steps) {
            const int what = chance.Range(0, 12), which = chance.Range(1, buffs + 1);
            const auto has = std::find(outfit.buffs.begin(), outfit.buffs.end(), which);
            if (what == 0) {
                who.EntityAttr()->set_body(outfit.body = chance.Range(1, 5));
                done.push_back(fmt::format("body {}", outfit.body));
            } else if (what == 1) {
                who.EntityAttr()->SetInt(actor_def::P_WING, outfit.wing = chance.Range(0, 3));
                done.push_back(fmt::format("wing {}", outfit.wing));
            } else if (what == 2) {
                who.SetModelVisible(isHidden, HideEntityReasonFlag::Lua, false);
                isHidden = !isHidden;
                done.push_back(isHidden ? "hidden" : "shown");
            } else if (what == 3) {
                who.buffs().SetDisableBuff(!who.buffs().disableBuff());
                done.push_back(who.buffs().disableBuff() ? "no buffs" : "buffs again");
            } else if (what == 4) {
                auto record = EntityAttribute::Get<actor_attr>();
                who.EntityAttr()->CopyTo(*record);
                record->buffs = who.EntityAttr()->buffs;
                world.entities->CanEntityCreate(record);
                done.push_back("announced again");
            } else if (what == 5) {
                const int state = who.GetAttrInt(creature_def::P_STATE);
                who.EntityAttr()->SetInt(creature_def::P_STATE, state ^ eEntityState::esStateHide, true);
                done.push_back("stealth");
            } else if (what == 6) {
                who.CommandServerWalk({40, 0, 40}, 1, false);
                done.push_back("walks");
            } else if (what == 7) {
                who.stateEffect()->EnableFadeIn(0.2f, true);
                done.push_back("fades in");
                // Removes the buff in most cases; otherwise another caster adds it, too.
            } else if (has != outfit.buffs.end() && chance.Range(0, 3) > 0) {
                who.buffs().RemoveBuffer(who.EntityAttr()->buffs[size_t(has - outfit.buffs.begin())]->buff_handle,
                                         true);
                outfit.buffs.erase(has);
                done.push_back(fmt::format("end of buff {}", which));
            } else {
                who.buffs().AddClientBuff(which);
                outfit.buffs.push_back(which);
                done.push_back(fmt::format("buff {}", which));
            }
            if (what < 2) who.SetAllBodyPartsDirty();
            world.Frames(chance.Range(0, 4), 0.05f);
        }
        if (std::exchange(isHidden, false)) who.SetModelVisible(true, HideEntityReasonFlag::Lua, false);
        who.buffs().SetDisableBuff(false);
        who.EntityAttr()->SetInt(creature_def::P_STATE, 0, true);
        who.StopAllCommands();
        Settle(who);
        OtherPlayer& newcomer = Come(outfit);
        Settle(newcomer);
        ASSERT_EQ(LookOf(who), LookOf(newcomer)) << fmt::format("after {}", fmt::join(done, ", "));
        world.Remove(newcomer);
    }
    world.TakeComplaints();  // Discards the warnings that the material's shader has no source here.
}

TEST_F(DressedBuffsTest, TreasureLoadedLateIsHiddenLikeTheOthers) {
    TableOf<zhibaomodelconfig>().CreateData(0);
    zhibaomodelconfig row;
    row.id = 5;
    row.ModelNum = 1;
    row.RevolvePos = {1.0f, 1.0f, 0.5f};
    TableOf<zhibaomodelconfig>().Add(std::move(row));
    OtherPlayer& who = Come({});
    Settle(who);
    const auto seen = [&] {
        const FlowObject* gem = nullptr;
        std::vector<std::string> parts;
        EXPECT_TRUE(world.RunUntil([&] { return (gem = who.sceneObject().GetComponentInChildren<FlowObject>()); }));
        Settle(who);
        if (!gem) return parts;
        const auto look = [&](const Component& part, const char* name) {
            if (part.sceneObject().layer() != SceneDefault::LAYER_SCENE_INVISIBLE) parts.emplace_back(name);
        };
        for (const Renderer* each : ComponentsBelow<Renderer>(gem->sceneObject()))
            if (each->enabled()) look(*each, "gem");
        for (const auto* each : ComponentsBelow<ParticleSystemController>(gem->sceneObject())) look(*each, "glow");
        return parts;
    };
    const auto bring = [&] {
        who.flowObjectModule()->DestroyFlowObjectByType(FlowType::FaBao);
        who.flowObjectModule()->ChangeFlowObject(FlowType::FaBao, 5, FlowMode::eFollow, int(eOutfitParts::FABAO));
    };
    using testing::ElementsAre, testing::IsEmpty;
    bring();
    EXPECT_THAT(seen(), ElementsAre("gem", "glow"));
    who.flowObjectModule()->SetFlowEnabled(false);
    bring();
    EXPECT_THAT(seen(), IsEmpty());
    who.flowObjectModule()->SetFlowEnabled(true);
    EXPECT_THAT(seen(), ElementsAre("gem", "glow"));
    who.SetRendererLayerVisible(false, false);
    world.Frame(0.05f);
    bring();
    EXPECT_THAT(seen(), IsEmpty());
    who.SetRendererLayerVisible(true, false);
    EXPECT_THAT(seen(), ElementsAre("gem", "glow"));
}

TEST_F(DressedBuffsTest, OnlyWhatLastsReturnsOfTheEffectsThatScriptsNeverEnd) {
    world.AddEffect(5, "glow3.ab", 2500);
    world.Behaviour(101);
    world.Add("behaviour 101", R"({"BehaviorTreeReference": {"refActionName": "behaviour 102"}})");
    world.Behaviour(102, "#BUFF_END");
    const auto add = [](int id, int behaviour) -> buffconfig& {
        buffconfig row;
        row.id = id;
        row.animatorSpeed = -1;
        row.hasStateEffect = true;
        row.behavior = behaviour;
        return *TableOf<buffconfig>().Add(std::move(row));
    };
    buffconfig& greets = add(20, 100);
    greets.headeff = 3;
    greets.footeff = 5;
    const buffconfig &waves = add(21, 100), &sits = add(22, 101);
    OtherPlayer& who = Come({});
    Settle(who);
    int64_t handle = 0;
    const auto show = [&](const buffconfig& row) { who.stateEffect()->ShowBuff(--handle, row); };
    const auto lookAway = [&] {
        for (const bool isSeen : {false, true}) {
            who.SetVisible(isSeen, HideEntityReasonFlag::Story, false);
            world.Frames(5, 0.05f);
        }
    };
    const auto effects = [&] {
        std::set<int> ids;
        for (const EffectObjectBase* each : ComponentsBelow<EffectObjectBase>(who.sceneObject(), true))
            if (each->IsAwaken()) ids.insert(each->effectInfo->id);
        return ids;
    };
    const buffconfig& aura = *FindRow<buffconfig>(2);
    show(aura);
    for (int i = 0; i < 40; ++i) show(greets);
    lookAway();
    EXPECT_THAT(effects(), testing::ElementsAre(2, 3, 5));
    show(waves);
    for (const int body : {1, 4}) {
        who.ChangeBody(body);
        Settle(who);
        who.StopAllCommands();
        lookAway();
        EXPECT_THAT(effects(), testing::ElementsAre(2, 3)) << body;
        EXPECT_FALSE(who.IsRunningMainCommand()) << body;
    }
    show(sits);
    show(waves);
    who.StopAllCommands();
    who.stateEffect()->HideBuff(handle);
    world.Frames(5, 0.05f);
    EXPECT_TRUE(who.IsRunningMainCommand()) << "it must sit down again";
    lookAway();
    EXPECT_TRUE(who.IsRunningMainCommand());
}

TEST_F(DressedBuffsTest, GestureShownByAScriptGoesOnWithTheNextModel) {
    buffconfig row;
    row.id = 20;
    row.animatorSpeed = -1;
    row.hasStateEffect = true;
    row.runanim = std::vector<int>{ActorAnimationID::walk, -1, ActorAnimationID::stand};
    const buffconfig& dance = *TableOf<buffconfig>().Add(std::move(row));
    OtherPlayer& who = Come({});
    for (int64_t handle : {-1, -2}) who.stateEffect()->ShowBuff(handle, dance);
    ASSERT_FALSE(who.actor()->IsBodyReady());
    for (const int body : {1, 4}) {
        who.ChangeBody(body);
        Settle(who);
        EXPECT_EQ(who.CurrentAnimationID(), ActorAnimationID::walk) << body;
    }
    who.stateEffect()->HideBuff(-2);
    EXPECT_EQ(who.CurrentAnimationID(), ActorAnimationID::walk) << "another script still wants it";
    who.stateEffect()->HideBuff(-1);
    EXPECT_EQ(who.CurrentAnimationID(), ActorAnimationID::stand);
}

TEST_F(DressedBuffsTest, LatestMaterialBuffAppliesToTheNextBody) {
    OtherPlayer& who = Come({.buffs = {6, 5}});
    Settle(who);
    who.actor()->LoadMainAsset(4);
    // In a crowd, buffs are disabled and enabled again; here this happens while the body loads.
    for (bool disabled : {true, false}) who.buffs().SetDisableBuff(disabled);
    Settle(who);
    EXPECT_THAT(LookOf(who), testing::HasSubstr("BODY 4 frozenCoat"));
    world.TakeComplaints();
}

TEST_F(DressedBuffsTest, RevivedMonsterHasItsShadowAgain) {
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = true;
    world.MonsterRow(7, "{delayRemove = 500}");
    Creature& wolf = world.Make(TYPE_MONSTER, {32, 0, 36}, [](monster_attr& record) { record.set_id(7); });
    wolf.InitializeShadowType(int(ShadowType::projectShadow));
    wolf.ChangeBody(1);
    Settle(wolf);
    const auto casts = [&] {
        return wolf.actor()->GetAttachmentRenderer(eBodyParts::BODY)->sceneObject().layer() ==
               SceneDefault::LAYER_SHADOWCAST;
    };
    EXPECT_TRUE(casts());
    wolf.EntityAttr()->SetULong(creature_def::P_HP, 0, true);
    wolf.CommandDead(false, 0, 0);
    world.Frames(2, 0.05f);
    EXPECT_FALSE(casts());
    wolf.EntityAttr()->SetULong(creature_def::P_HP, 30, true);
    world.Frames(2, 0.05f);
    EXPECT_TRUE(casts());
    OptionInterface::m_SupportProjectShadow = OptionInterface::m_EnableEntityShadow = false;
}

TEST_F(DressedBuffsTest, MonsterThatWasDeadOnItsArrivalRisesWhenItsHealthIsRestored) {
    Creature& wolf = world.Make(TYPE_MONSTER, {32, 0, 36}, [](monster_attr& record) { record.set_hp(0); });
    wolf.ChangeBody(1);
    Settle(wolf);
    for (bool isSeen : {false, true}) {
        wolf.SetVisible(isSeen, HideEntityReasonFlag::Story, false);
        world.Frames(5, 0.05f);
    }
    wolf.EntityAttr()->SetULong(creature_def::P_HP, 30, true);
    ASSERT_TRUE(wolf.IsRunningMainCommand());
    world.Frames(5, 0.05f);
    EXPECT_NE(wolf.CurrentAnimationID(), ActorAnimationID::stand);
    wolf.mainActionRunner()->SetSharedVariable(B_CAST, true);
    world.Frames(5, 0.05f);
    EXPECT_EQ(wolf.CurrentAnimationID(), ActorAnimationID::stand) << "this model has no animation for rising";
}

TEST_F(DressedBuffsTest, CreatureDoesNotGoOnLyingIfItsRevivalIsInterrupted) {
    for (Creature* who : {&world.Make(TYPE_MONSTER, {32, 0, 36}), static_cast<Creature*>(&Come({}))}) {
        who->ChangeBody(1);
        Settle(*who);
        who->EntityAttr()->SetULong(creature_def::P_HP, 0, true);
        who->CommandDead(false, 0, 0);
        who->RunAnimator(ActorAnimationID::walk, false, 1);  // stands for lying
        who->EntityAttr()->SetULong(creature_def::P_HP, 30, true);
        world.Frames(2, 0.05f);
        EXPECT_EQ(who->CurrentAnimationID(), ActorAnimationID::walk);
        who->StopMainCommand();
        EXPECT_EQ(who->CurrentAnimationID(), ActorAnimationID::stand);
    }
}

TEST_F(DressedBuffsTest, MonsterThatHasDissolvedInDeathIsVisibleWhenItIsRevived) {
    std::vector<Strong<Shader>> shaders;
    for (const char* name : {"CH_Fade", "CH_Dissolve"})
        shaders.push_back(
            Shader::From(fmt::format("#pragma shader Custom/Character/{}\n#pragma vertex standard\n"
                                     "#pragma fragment\nvoid main() {{ fragColor = vec4(1); }}",
                                     name)));
    Creature& wolf = world.Make(TYPE_MONSTER, {32, 0, 36});
    wolf.ChangeBody(1);
    Settle(wolf);
    const auto shader = [&] {
        return wolf.actor()->GetAttachmentRenderer(eBodyParts::BODY)->sharedMaterial()->shader();
    };
    const Shader* own = shader();
    for (bool isHidden : {false, true}) {
        wolf.EntityAttr()->SetULong(creature_def::P_HP, 0, true);
        wolf.CommandDead(false, 0, 0);
        wolf.stateEffect()->EnableDissolve(0.2f, false);
        world.Frames(10, 0.05f);
        EXPECT_EQ(shader(), shaders[1].get());
        wolf.SetVisible(!isHidden, HideEntityReasonFlag::Story, false);
        world.Frames(5, 0.05f);
        wolf.EntityAttr()->SetULong(creature_def::P_HP, 30, true);
        world.Frames(5, 0.05f);
        wolf.SetVisible(true, HideEntityReasonFlag::Story, false);
        world.Frames(5, 0.05f);
        EXPECT_EQ(shader(), own) << isHidden;
    }
}

}  // namespace client
