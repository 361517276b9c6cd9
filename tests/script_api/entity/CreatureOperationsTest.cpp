#include "client/script_api/entity/CreatureOperations.h"

#include "client/entity/kinds/MapObject.h"
#include "client/entity/looks/LoadModule.h"
#include "tests/script_api/entity/EntityScripts.h"

namespace client {
namespace {

using testing::HasSubstr;

// Every operation on creatures that scripts may call, with arguments that fit.
constexpr const char* calls = R"(
    local E = Lua.EntityInterface
    calls = {
        {"RayCastPosition", Vector3(33, 0, 34)}, {"SetCampValue", 1}, {"CanLogicallyMount"}, {"SetModelSize", 1, 1, 1},
        {"SetModelSize_Lerp", 1, 1, 1, 1}, {"EnableCharacterController", true}, {"AddToCinemachineTargetGroup", 1, 1},
        {"RemoveFromCinemachineTargetGroup"}, {"HideAlarm"}, {"SetAnimatorSpeed", 1}, {"SwitchToBornAnimator", 1, 1},
        {"SwitchToNormalAnimator"}, {"SwitchToAnimator", 1, 1}, {"SwitchToAnimator", "key", 1}, {"RunAnimator", 1, true, 1},
        {"RunAnimatorIdle"}, {"StopAnimator"}, {"SetRuntimeAnimatorController", 1}, {"SetAnimatorOverrideController", 1},
        {"ResetAnimation"}, {"SetAnimatorPose", 1, true}, {"PushAnimatorPose", 1, 1, "key", true}, {"PopAnimatorPose", 1},
        {"SetAnimatorHighestPriorityPose", true}, {"SetAnimatorFlag", 1}, {"SetAnimatorIdleID", 1},
        {"SetAnimator", 1, true}, {"ReplaceAnimationID", 1, 1}, {"RemoveAnimationID", 1},
        {"PlayAppearAnimation", 1, 1, 1, 1, 1, 1, function() end}, {"GetAttrInt", 1}, {"GetAttrUInt", 1},
        {"GetAttrFloat", 1}, {"GetAttrLong", 1}, {"GetAttrULong", 1}, {"GetAttrString", 1}, {"HideBodyPart", true, 1},
        {"HideWeapon", true}, {"UpdateHair", 1}, {"GetHitMassCenter"}, {"GetBoundWidth"}, {"GetBoundHeight"},
        {"GetBoundTop"},
        {"GetBufferIdByGroupId", 1}, {"GetAllBuffInfo", handle}, {"GetBuffInfo", 1}, {"GetBuffRemainTime", 1},
        {"GetBuffStatus", 1}, {"GetFirstBuffOfGroup", 1}, {"GetBuff", handle}, {"GetBuffEffect", handle},
        {"ReBuildHookBuff"}, {"ReBuildBuff"}, {"DoBehavior", 1, 1}, {"DoBehavior", 1},
        {"CommandTeleport", 1, 1, 1, 1, 1, 1, true}, {"CommandBeCapture", 1, 1}, {"CommandWalkXZ", 1, 1, 1, 1},
        {"IsMovingTo", Vector3(33, 0, 34), 1}, {"IsWalkingTo", Vector3(33, 0, 34), 1}, {"Walk", Vector3(33, 0, 34), 1},
        {"CommandWalk", Vector3(33, 0, 34), 1}, {"CommandServerWalk", Vector3(33, 0, 34), 1, true},
        {"CommandServerShiftMove", Vector3(33, 0, 34), 1, true}, {"StopMove", true, true}, {"StopMainCommand"},
        {"StopAllCommands"}, {"CommandCollection", 1}, {"CommandAny", 1, 1, {}}, {"CommandHitReact", true},
        {"SendCommandMessage", 1, 1, 1, 1}, {"RemoveSkillUsage", 1}, {"CommandSkill", 1, 1, true, handle, 1, 1},
        {"CommandServerSkill", 1, 1, handle, 1, 1, 1, 1},
        {"PlayEffect", "key", 1, true}, {"SwitchMaterial", 1}, {"RestoreMaterial"}, {"SetTransparent", 1},
        {"SetEnableLoadFace", true}, {"SetDefaultMoveSpeed", 1}, {"SetClockID", "key"}, {"IsRiding"}, {"IsBoating"},
        {"Mount", 1}, {"UnMount", true}, {"IsMounting"}, {"HasAttachmentPoint", "key", true}, {"FindTransform", "key"},
        {"HasTransform", "key"}, {"MountActorLoadMainAsset", 1, true}, {"MountActorLoadAttachment", 1, 1},
        {"PlayMountAnimation"}, {"SetLocationXZCMeter", 1, 1},
        {"SetPositionAndRotation", Vector3(33, 0, 34), Vector3(33, 0, 34)}, {"RefreshAllBodyParts", 1, 1, {}, 1},
        {"RefreshAllBodyParts", 1, 1, {}}, {"CacheBodyPartAssets", 1, {}, 1},
        {"SetHUDEnable", true, 1}, {"SetRendererLayerVisible", true, true}, {"IsRendererLayerVisible"},
        {"SetModelVisible", true, 1, true}, {"SetVisible", true, 1, true}, {"SetSelectable", true},
        {"SetShadowEnable", true, 1}, {"RefreshHUDCondition"}, {"SetActionModuleSharedVariable", 1, true},
        {"SetActionModuleSharedVariable", 1, 1}, {"SetActionModuleSharedVariable", 1, "key"},
        {"SetActionModuleSharedVariable", 1, Vector3(33, 0, 34)}, {"PauseAI"}, {"StopAI"},
        {"LuaStopAI", 1, 1}, {"ResumeAI"}, {"CreateFollower", 1, 1, 1, 1, true}, {"SetFollowerSpeed", 1, 1},
        {"EnableFollower", 1, true}, {"EnableAllFollower", true}, {"FollowerMount", 1, 1}, {"FollowerUnMount", 1},
        {"DestroyFollower", 1},
        {"StartAI", "key", 1}, {"StartAI_WithParam", "key", 1, {}}, {"StartAIWithTargetEntity", "key", 1, handle, {}},
        {"SetAIOption", 1, 1, 1}, {"IsIdle"}, {"Hook", 1, 1, 1, "key"}, {"UnHookAll", 1, 1}, {"ChangeFlagObject", 1, 1},
        {"SetFlowEnabled", true}, {"SetFlowEnabledWithType", true, 1}, {"SetFlowObjectChat", 1, "key"},
        {"SetFlowObjectChatDialogue", 1, "key", 1},
        {"SetupHUDDisplay", true}, {"SetHUDPrefabIndex", 1}, {"SetHUDName", "key", true}, {"SetTaskIcon", 1},
        {"SetGuildName", "key", "key"}, {"SetHUDActive", 1}, {"SetHUDPrefix", true, "key"},
        {"SetHUDPrefixTMP", "key", 1, "key"}, {"SetTouXian", true, "key", "key", "key"}, {"SetTitle", true, "key"},
        {"SetHUDAfterNamePrefix", "key", true}, {"SetHUDNameIconVal", "key"}, {"SetDebug", "key"}, {"SetChat", "key"},
        {"SetChatDialogue", "key", 1}, {"SetChatDialogueCoolTime", 1}, {"IsChatDialogue"}, {"SetHUDVisible", true},
        {"SetNameVisible", true}, {"ShowHPBar", true}, {"HideHPBar", true}, {"SetMonDelayTime", 1},
        {"SetComponentText", "key", "key"}, {"SetComponentImageIcon", "key", "key"},
        {"SetComponentSpriteAnimation", "key", "key", true}, {"StopComponentChildSpriteAnimation", "key"},
        {"SetComponentProgress", "key", 1, true}, {"SetComponentProgressValue", "key", 1},
        {"SetComponentProgressAnimate", "key", 1}, {"SetComponentVisible", "key", true},
        {"SetComponentColor", "key", 1, 1, 1, 1},
        {"SetComponentBtnListner", "key", function() end}, {"SetProgressBarStyle", "key", 1},
        {"GetComponentImage", "key"}, {"GetComponentProgressbar", "key"}, {"GetComponenSpriteAnimationPlayer", "key"},
        {"PlayEffectOnHUD", "key", 1, 1, "key", 1}, {"RemoveHUDEffect", 1},
        {"GetHUDComponentsTransform", "key"}, {"GetHUDTransform"},
        {"ChangeBody", 1}, {"ChangeWeapon", 1}, {"ChangeWing", 1}, {"ChangeMask", 1}, {"ChangeHead", 1},
        {"ChangePelvisid", 1}, {"ChangeForearm", 1}, {"ChangeShenWen", 1}, {"ChangeBodyPart", 1, 1},
        {"ChangeBodyComponent", 1, 1}, {"ChangeFabao", 1}, {"ChangeLingZhu", 1}, {"ChangeJingLing", 1},
        {"ChangeFlag", 1, true}, {"ChangeFlagByState", 1}, {"ChangeHalo", 1}, {"ChangeRune", 1}, {"ChangeThrone", 1},
        {"ChangeFlowObject", 1, 1, true}, {"SetAbnormalCondition", 1, true, true}, {"SetAbnormalCondition", 1, true, true},
        {"SetChangeDirOptions", true, true}, {"FaceToXZNow", 1, 1}, {"FaceToXZ", 1, 1, 1},
        {"FaceToXZNowWithOffset", 1, 1, 1, true}, {"FaceToXZWithOffset", 1, 1, 1, 1, true}, {"FaceToEntity", handle, 1},
        {"FaceToEntityNow", handle}, {"ChangeDir", 1, true}, {"TurnTo", 1, 1},
    })";

struct CreatureOperationsTest : testing::Test {
    EntityScripts world;
    int wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34}).objectLookupID;
    CreatureOperationsTest() {
        world.scripts.Run(fmt::format("id = {} handle = Int64({})", wolf, world.hero->handle()));
        world.scripts.Run(calls);
        world.scripts.Run(R"(
            function CallAll(id)
                local texts = {}
                for _, call in ipairs(calls) do
                    local run = E["Creature_" .. call[1]]
                    local ok, text = pcall(run or function() error("is missing") end, id, unpack(call, 2))
                    if not ok then texts[#texts + 1] = call[1] .. ": " .. text end
                end
                return table.concat(texts, "\n"), #texts
            end)");
    }
};

TEST_F(CreatureOperationsTest, AllOperationsWorkOnACreatureWithoutContent) {
    EXPECT_EQ(world.Eval("(CallAll(id))"), "");
    world.TakeComplaints();  // Discards the warnings about the missing content.
}

TEST_F(CreatureOperationsTest, AllOperationsFailOnADespawnedCreatureWithAMessage) {
    world.Remove(*world.entities->FindEntity(world.Handle(wolf)));
    EXPECT_EQ(world.Eval<int>("select(2, CallAll(id))"), world.Eval<int>("#calls"));
    EXPECT_THAT(world.Refusal("E.Creature_SetModelSize(id, 1, 1, 1)"),
                HasSubstr(fmt::format("Creature_SetModelSize entity not found or already despawn {}", wolf)));
    EXPECT_THAT(world.Refusal("E.Creature_SetModelSize(-7, 1, 1, 1)"), HasSubstr("already despawn -7"));
    EXPECT_THAT(world.Refusal("E.Creature_SetModelSize(id, 1)"), HasSubstr("Creature_SetModelSize takes 4 arguments"));
}

TEST_F(CreatureOperationsTest, BodyPartListsMustHoldPairs) {
    world.scripts.Run("E.Creature_RefreshAllBodyParts(id, 1, 1, nil)");
    EXPECT_THAT(world.Refusal("E.Creature_RefreshAllBodyParts(id, 1, 1, {4, 0, 6})"), HasSubstr("index 3"));
    EXPECT_THAT(world.Refusal("E.Creature_CacheBodyPartAssets(id, 1, {4}, 1)"), HasSubstr("index 1"));
    EXPECT_THAT(world.Refusal("E.Creature_FindTransform(id, '')"), HasSubstr("without a name"));
    world.TakeComplaints();
}

// Without a time for which to keep the old parts, some kinds of creatures change their appearance at once. With one,
// all kinds queue the change.
TEST_F(CreatureOperationsTest, BodyPartChangeThatKeepsOldPartsIsQueuedForAllKinds) {
    auto& chest = world.Create<MapObject>(TYPE_OBJ);
    world.scripts.Set("chest", chest.objectLookupID);
    world.scripts.Run("E.Creature_RefreshAllBodyParts(chest, 1, 0, {})");
    EXPECT_FALSE(chest.FindModule<LoadModule>()) << "changed at once";
    world.scripts.Run("E.Creature_RefreshAllBodyParts(chest, 1, 0, {}, 0)");
    EXPECT_TRUE(chest.FindModule<LoadModule>()) << "queued";
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
