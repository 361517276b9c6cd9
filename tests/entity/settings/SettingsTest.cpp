#include <gmock/gmock.h>

#include "client/action/BehaviorActionConfig.h"
#include "client/entity/creature/ICreature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/entity/settings/RefreshAllBodyPartsConfig.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/json/Records.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Records the calls it gets.
struct TestCreature : ICreature {
    int kind = 1;
    std::map<int, int> attributes;
    bool swims = false;
    std::vector<std::string> done;
    std::vector<std::string> TakeDone() { return std::exchange(done, {}); }

    int entityType() const override { return kind; }
    int GetAttrInt(int id) const override { return attributes.at(id); }
    bool isSwinScene() const override { return swims; }
    bool hasActor() const override { return true; }
    void ChangeLook(eOutfitParts::Part look, int id, bool) override {
        done.push_back(fmt::format("look {} {}", int(look), id));
    }
    void ChangeFlowObject(int type, int id, bool now) override {
        done.push_back(fmt::format("flow {} {} {}", type, id, now));
    }
    void RunAnimator(int id, bool leave, float speed) override {
        done.push_back(fmt::format("run {} {} {}", id, leave, speed));
    }
    void SetAnimatorPose(int id, bool trigger) override { done.push_back(fmt::format("pose {} {}", id, trigger)); }
    void PushAnimatorPose(int id, int priority, const Strong<Asset>&, bool trigger) override {
        done.push_back(fmt::format("push {} {} {}", id, priority, trigger));
    }
    void SetAnimatorHighestPriorityPose(bool) override { done.push_back("best pose"); }
    void SetAnimatorFlag(int flag) override { done.push_back(fmt::format("flag {}", flag)); }
    void SetAnimationTrigger() override { done.push_back("trigger"); }
};

struct EntitySettings : testing::Test {
    TestWorld world;
    TestCreature creature;
};

struct QualityTest : EntitySettings {
    Strong<EntityQualityConfigAsset> config = MakeAsset<EntityQualityConfigAsset>();
    QualityTest() {
        auto group = MakeAsset<EntityLODSettingDataGroup>();
        for (int i = 0; i < 3; ++i) {
            group->m_EntityLODSettingDatas[i] = MakeAsset<EntityLODSettingData>();
            group->m_EntityLODSettingDatas[i]->distance = 10.0f * (1 << i);
        }
        config->m_EntityLODSettingDataGroup = {group};
        config->m_HUDDistance2CameraCurve = config->m_HUDDistance2PlayerCurve = AnimationCurve::Linear(0, 1, 1, 0);
        config->Initialize(false);
    }
    int LevelAt(float squared, int start = 0) {
        return config->GetEntityEffectQuality(7, squared, start)->distanceIndex;
    }
};

TEST_F(QualityTest, LevelOfDetailFollowsTheDistance) {
    EXPECT_EQ(LevelAt(99), 0);
    EXPECT_EQ(LevelAt(100), 1);
    EXPECT_EQ(LevelAt(2000), 2);
    EXPECT_EQ(LevelAt(50, 1), 1);
    config->SetLODDistances({5, 6});
    EXPECT_EQ(LevelAt(50), 2);
    config->SetLODDistances({5});
    EXPECT_EQ(LevelAt(50), 1) << "distances that aren't set must keep their defaults";
    config->RestoreDefaultDistances();
    EXPECT_EQ(LevelAt(50), 0);
    EXPECT_FLOAT_EQ(config->GetHUDProjectiveScale(450), 0.5f);
    EXPECT_FLOAT_EQ(config->GetHUDProjectiveScale(800), 0.25f);
    EXPECT_NEAR(config->GetHUDAlpha(450, 450), 0.25f, 0.001f);
    config->m_EntityLODSettingDataGroup.push_back(config->m_EntityLODSettingDataGroup[0]);
    EXPECT_THROW(config->Initialize(true), DuplicateKey);
}

TEST_F(QualityTest, HitEffectsAreLimitedByNumberAndChance) {
    auto quality = MakeAsset<EntityEffectQualityData>();
    EXPECT_TRUE(quality->canPlayHitEffectFromCaster());
    int live = 4;
    EntityEffectQualityData::countHitEffects = [&] { return live; };
    quality->m_EntityGlobalQuality[0].m_CollideEffectThurshold = 5;
    // A negative probability allows no effect beyond the limit.
    quality->m_EntityGlobalQuality[0].m_CollideEffectRate = -1;
    EXPECT_TRUE(quality->canPlayHitEffectFromCaster());
    live = 5;
    EXPECT_FALSE(quality->canPlayHitEffectFromCaster());
    quality->m_EntityGlobalQuality[0].m_CollideEffectRate = 1;
    EXPECT_TRUE(quality->canPlayHitEffectFromCaster());
    EntityEffectQualityData::countHitEffects = [] { return 0; };

    EffectQuality::enableEffectQualityOverride = true;
    for (auto [own, overriding, result] : {std::tuple(2, 1, 1), std::tuple(2, 3, 2), std::tuple(-1, 1, 1)}) {
        EffectQuality::effectQualityOverride = overriding;
        EXPECT_EQ(EffectQuality{own}.effectQuality(), result);
    }
    EffectQuality::enableEffectQualityOverride = false;
}

TEST_F(EntitySettings, AttributeBitsSelectTheFloatingObjects) {
    auto mapping = ReadJson<FlowObjectEntityAttrMapping>(R"({"config":{"1":[
        {"attributeID":9,"attributeRightShift":4,"attributeRightMask":15,"loadType":-2},
        {"attributeID":9,"loadType":-101,"flowObjectType":3,"supportSwinScene":true}]}})");
    FlowObjectEntityAttrMapping::Initialize(mapping);
    auto& shared = *FlowObjectEntityAttrMapping::instance;
    creature.attributes[9] = 300;
    shared.LoadOrRefreshFlowObjects(creature);
    EXPECT_THAT(creature.TakeDone(), ElementsAre("look -2 2", "flow 3 300 false"));
    creature.swims = true;
    EXPECT_TRUE(shared.ChangeFlowObjects(creature, 9));
    EXPECT_THAT(creature.TakeDone(), ElementsAre("look -2 0"));
    creature.swims = false;
    shared.SetHiddenFromPlayer(1, {-101});
    shared.LoadOrRefreshFlowObjects(creature);
    EXPECT_THAT(creature.TakeDone(), ElementsAre("look -2 2", "flow 3 0 false"));
    EXPECT_FALSE(shared.ChangeFlowObjects(creature, 10));

    mapping.config[1][1].loadType = -2;
    EXPECT_THROW(FlowObjectEntityAttrMapping::Initialize(mapping), DuplicateKey);
}

TEST_F(EntitySettings, BodyPartAttributesAreConfiguredByKind) {
    RefreshAllBodyPartsModuleConfigAttr attribute{7, "1,3,x,33"};
    attribute.AttrBitOnValueChanged();
    EXPECT_EQ(attribute.attrMask, 10);
    auto asset = MakeAsset<RefreshAllBodyPartsModuleConfigAsset>();
    auto entry = [](int kind, std::vector<RefreshAllBodyPartsModuleConfigAttr> attributes) {
        RefreshAllBodyPartsModuleConfig entry;
        entry.entityType = kind;
        entry.attrs = std::move(attributes);
        return entry;
    };
    asset->config = {entry(1, {}), entry(2, {attribute})};
    asset->npc = {entry(1, {attribute, {8, "", 4}})};
    const std::vector<int>*keys, *masks;
    asset->GetConfig(1)->GetConfig(keys, masks);
    EXPECT_THAT(*keys, ElementsAre(7, 8));
    EXPECT_THAT(*masks, ElementsAre(10, 4));
    EXPECT_EQ(asset->GetConfig(3), nullptr);
}

TEST_F(EntitySettings, CommonConfigKeepsDefaultsAndFindsPoses) {
    Register<PoseHeightOffsetScriptableObject>("ActorSystem.PoseHeightOffsetScriptableObject");
    auto common = ReadJson<EntityCommonConfig>(
        R"({"WalkAngleDiff":3,"IsSupportMountEffect":["TYPE_MONSTER",20],
            "poseConfig":[{"poseID":5,"priority":2,"poseHeightOffset":{"cameraDistanceOffset":4}}]})");
    EXPECT_EQ(common.WalkAngleDiff, 3);
    EXPECT_THAT(common.IsSupportMountEffect, ElementsAre(TYPE_MONSTER, TYPE_MAIN_PLAYER));
    EXPECT_THAT(ReadJson<CommandConfig::SkillCommandPushPlayerBack>(R"({"pushBackTargetEntitytTypes":["TYPE_NPC"]})")
                    .pushBackTargetEntitytTypes,
                ElementsAre(TYPE_NPC));
    EXPECT_EQ(common.CanNotMoveFlag, 0x082C0163u);
    EXPECT_EQ(common.GetPoseConfig(5).priority, 2);
    ASSERT_TRUE(common.GetPoseConfig(5).poseHeightOffset);
    EXPECT_EQ(common.GetPoseConfig(5).poseHeightOffset->cameraDistanceOffset, 4);
    const PoseConfig& first = common.GetPoseConfig(7);
    EXPECT_EQ(&first, &common.GetPoseConfig(9));
    EXPECT_EQ(first.poseID, 9);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Try to get pose 7 return default priority -255", testing::_));

    SwinConfig swim;
    const BoatConfig* boat;
    EXPECT_TRUE(swim.GetBoatConfig(1 << 3 | 1 << 4, boat) && boat->boatID == 1005012);
    EXPECT_TRUE(swim.GetBoatConfig(1 << 4, boat) && boat->boatID == 1005013);
    EXPECT_FALSE(swim.GetBoatConfig(1, boat));
}

TEST_F(EntitySettings, ChangedStateBitsRunTheirConfiguredOperations) {
    EntityCommonConfig common;
    auto handler = EntityStateChangeHandler::FromJson(R"({"1":[{"mask":6,
        "onTrueAction":[{"args":[0,4,1]},{"args":[1,5,1]},{"args":[1,5,1,3]},{"args":[2,1040,1,150]}],
        "onFalseAction":[{"args":[1,-1]},{"args":[2,1040]},{"args":[77]}]}]})");
    handler.OnStateChange(creature, 0b0010, 0b0000, common);
    EXPECT_THAT(creature.TakeDone(),
                ElementsAre("flag 4", "trigger", "pose 5 true", "push 5 3 true", "run 1040 true 1.5"));
    handler.OnStateChange(creature, 0b0110, 0b0010, common);
    EXPECT_THAT(creature.TakeDone(), IsEmpty());
    handler.OnStateChange(creature, 0b1000, 0b0010, common);
    EXPECT_THAT(creature.TakeDone(), ElementsAre("best pose"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("2 of 4 values")));
}

TEST_F(EntitySettings, MissingCommandSettingsUseDefaults) {
    auto commands = MakeAsset<CommandConfig>();
    commands->m_BehaviorTreeID.walkID = 101;
    commands->Initialize();
    EXPECT_EQ(eDefaultActionBehaviors::walkID, 101);
    EXPECT_EQ(CommandDefines::walkCommandDistanceNetworkSyncInterval, 5);
    MakeAsset<CommandConfig>()->Initialize();
    EXPECT_EQ(eDefaultActionBehaviors::walkID, 100);
}

TEST_F(EntitySettings, BehaviourRowsSetTheVariablesOfTheirTree) {
    struct Proxy : IBehaviorTreeProxy {
        std::vector<std::string> done;
        bool SetCurrentBehavior(const std::string& name) override {
            done.push_back(name);
            return name != "unknown";
        }
        void SetBehaviorValue(const std::string& name, const Variant& value) override {
            done.push_back(name + "=" + (name[0] == 'N' ? std::to_string(value.As<int>()) : value.As<std::string>()));
        }
    } proxy;
    common_behavior_config row;
    row.behavior = "walk";
    row.num = {3, 7, 0, 0, 0, 99};
    row.str = {"hello"};
    EXPECT_TRUE(BehaviorActionConfig::SetupBehavior(proxy, row));
    EXPECT_THAT(proxy.done, ElementsAre("walk", "N1=3", "N2=7", "N3=0", "N4=0", "N5=0", "S1=hello"));
    row.behavior = "unknown";
    EXPECT_FALSE(BehaviorActionConfig::SetupBehavior(proxy, row));
    EXPECT_EQ(proxy.done.size(), 8u);
}

}  // namespace client
