// Settings of entities, read from JSON. Fields that are missing in the text keep the defaults given here.
//
//     EntityCommonConfig common = ReadJson<EntityCommonConfig>(text);
//     creature.PushAnimatorPose(pose, 3, common.GetPoseConfig(pose).poseHeightOffset, true);
#pragma once

#include "client/actor/model/ModelPoseManager.h"
#include "client/entity/settings/EntityStateChange.h"
#include "client/net/eEntityType.h"
#include "engine/math/Color.h"

namespace engine {
class Animator;
}

namespace client {

struct RestoreAnimationInfo {
    float forceUpdateTime = 0;
    int actionID = -1;
    bool actionLeave = false;
    BOOST_DESCRIBE_CLASS(RestoreAnimationInfo, (), (forceUpdateTime, actionID, actionLeave), (), ())
};

struct BoatConfig {
    int rshift = 0;  // number of the state bit that selects this boat
    int soundID = 0, boatID = 0, poseID = 0, posePriority = 2;
    float poseHeightOffset = 0;
    std::string poseHeightOffsetname = "boat";
    BOOST_DESCRIBE_CLASS(BoatConfig, (),
                         (rshift, soundID, boatID, poseID, posePriority, poseHeightOffset, poseHeightOffsetname), (),
                         ())
};

struct SwinConfig {
    int swinPoseID = 500, swinPosePriority = 500, boatPosePriority = 1000;
    float swinPoseHeightOffset = 0;
    std::string poseHeightOffsetName = "swin";
    std::vector<BoatConfig> boatConfigs = {{3, 31, 1005012, 200}, {4, 31, 1005013, 400}};

    static bool IsSwinState(int value) { return value & 1 << 2; }
    static bool IsSwinScene(int value) { return value & 1 << 5; }
    // Returns the first boat whose state bit is set in `value`.
    bool GetBoatConfig(int value, const BoatConfig*& boat) const;

    BOOST_DESCRIBE_CLASS(SwinConfig, (),
                         (swinPoseID, swinPosePriority, boatPosePriority, swinPoseHeightOffset, poseHeightOffsetName,
                          boatConfigs),
                         (), ())
};

struct EntityCommonConfig {
    std::map<int, RestoreAnimationInfo> RestoreAnimationAfterChangeBodyMap;  // by animator id
    float MonsterDelayRemove = 0.8f, MonsterDelayRemoveGridFadeOut = 0.75f;  // in seconds
    int DeadEnterAOIAnimationID = 1081;
    int WalkAngleDiff = 15, AvoidWalkAngleDiff = 2;
    float MinDistanceAllowRefindPath = 0.2f;
    int AvoidJoystickAngleDiff = 70;
    float TouchSwitchToJoyStickInterval = 0.3f;
    bool EnableFindPathSrcAutoFix = true;
    std::vector<eEntityType> DisplaySkillDamageEntityType, IsSupportMountEffect;
    // Masks of eAbnormalConditions that forbid these actions.
    uint32_t CanNotMoveFlag = 0x082C0163, CanNotCastFlag = 0x08820023, CanNotChangeOutfitVisible = 0x18000000,
             CanNotAttackFlag = 0x08820023;
    bool IsSeeThroughEnabled = false;
    std::map<uint32_t, int> SkillNotUsingAbnormalCondition;
    bool IsNPCSupportMount = false;
    std::vector<int> hookOutfitOption;
    std::optional<std::vector<PoseConfig>> poseConfig;
    // what changes when a creature of this kind casts a skill, and some time after its last cast
    std::map<eEntityType, EntityBooleanOperation> UseSkillSwitchBattleState;
    int stateBitForFlag = 22, stateFlagID = 0;
    float MountBilBoardDefaultHeight = 1;
    std::optional<SwinConfig> swinConfig;
    std::vector<eEntityType> mainPlayerRelatedEntityTypes;

    bool IsRestoreAnimationAfterChangeBody(int animatorID, const RestoreAnimationInfo*& info) const;
    // Returns the settings of a pose. For an unknown pose, returns default settings, in an object that all such calls
    // share.
    const PoseConfig& GetPoseConfig(int poseID);

    BOOST_DESCRIBE_CLASS(EntityCommonConfig, (),
                         (RestoreAnimationAfterChangeBodyMap, MonsterDelayRemove, MonsterDelayRemoveGridFadeOut,
                          DeadEnterAOIAnimationID, WalkAngleDiff, AvoidWalkAngleDiff, MinDistanceAllowRefindPath,
                          AvoidJoystickAngleDiff, TouchSwitchToJoyStickInterval, EnableFindPathSrcAutoFix,
                          DisplaySkillDamageEntityType, IsSupportMountEffect, CanNotMoveFlag, CanNotCastFlag,
                          CanNotChangeOutfitVisible, CanNotAttackFlag, m_DefaultPoseConfig, IsSeeThroughEnabled,
                          SkillNotUsingAbnormalCondition, IsNPCSupportMount, hookOutfitOption, poseConfig,
                          UseSkillSwitchBattleState, stateBitForFlag, stateFlagID, MountBilBoardDefaultHeight,
                          swinConfig, mainPlayerRelatedEntityTypes),
                         (), ())

    PoseConfig m_DefaultPoseConfig;
};

struct FootEffectInfo {
    int effectID = 0;
    float delta = 0;
};
BOOST_DESCRIBE_STRUCT(FootEffectInfo, (), (effectID, delta))

struct FootEffectConfig {
    std::map<int, FootEffectInfo> data;
    const FootEffectInfo* GetConfig(int id) const;
    BOOST_DESCRIBE_CLASS(FootEffectConfig, (), (data), (), ())
};

// Settings of a kind of pet. The JSON text maps each kind to its settings.
struct PetJsonConfig {
    std::vector<uint8_t> skillUseProtocol;
    int otherPetCampValue = 0, canSkillCollide = 0, option_aggressive = -1;
    BOOST_DESCRIBE_CLASS(PetJsonConfig, (), (skillUseProtocol, otherPetCampValue, canSkillCollide, option_aggressive),
                         (), ())
};

// The appearance of a creature's overhead display.
struct EntityHUDStyle {
    enum class Operation { SetIcon = 0, SetText = 1 };
    struct ComponentOperation {
        EntityHUDStyle::Operation Operation = EntityHUDStyle::Operation::SetIcon;
        std::string Key, Value;
        BOOST_DESCRIBE_CLASS(ComponentOperation, (), (Operation, Key, Value), (), ())
    };

    std::string styleDesc;
    int styleID = 0;
    bool isOverrideNameColor = false;
    Color nameColor;
    Strong<Asset> progressSprite;
    int progressStyle = -1;  // -1: unchanged
    // Despite its name, true shows the display and false hides it.
    bool isHUDHide = false;
    std::vector<ComponentOperation> component;

    bool hasProgressSprite = false;
    void Initialize() { hasProgressSprite = bool(progressSprite); }

    BOOST_DESCRIBE_CLASS(EntityHUDStyle, (),
                         (styleDesc, styleID, isOverrideNameColor, nameColor, progressSprite, progressStyle, isHUDHide,
                          component),
                         (), ())
};

// Attribute numbers by name, which replace the built-in ones. If a map is missing, its built-in numbers stay.
struct EntityAttrID {
    using Set = std::optional<std::map<std::string, int>>;
    Set entity_source, creature_source, monster_source, actor_source;
    BOOST_DESCRIBE_CLASS(EntityAttrID, (), (entity_source, creature_source, monster_source, actor_source), (), ())
};

struct GlobalConfig {
    std::map<std::string, int> actorAnimationID;
    BOOST_DESCRIBE_CLASS(GlobalConfig, (), (actorAnimationID), (), ())
};

}  // namespace client
