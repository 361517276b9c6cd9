// Values that scripts tune while the game runs, read all over the client.
//
//     Lua.OptionInterface.FloatTextYOffset = 0.5
//
// What scripts do beyond that, such as choosing the quality, is in client/script_api/options.
#pragma once

#include "client/Common.h"

namespace client {

class OptionInterface {
public:
    // ---- shadows and effects. Projected shadows are those of the map; see the operations below.
    static inline float Selection_Shadow_MinRadius = 2, Selection_Shadow_MaxRadius = 8;
    static inline bool m_EnablePlayerShadow = true, m_EnableEntityShadow = false, m_SupportProjectShadow = false;
    static inline bool CameraEffects_SupportRadialBlur = true;
    static inline float SkillEffects_CollideEffect_Interval = 0.1f;
    static inline float StateEffectFlashColor_PlayerInterval = 0.5f;  // seconds between two of the hero's
    static inline int qualitySettingsLevel = 0;
    static inline int qualitySettingsMaxLevel = 3;  // a quality level below it asks for reduced bundles
    static inline bool forceStreamingMipmapsActive = true;

    // ---- over heads
    static inline float FloatTextYOffset = 0;  // lifts the texts that fly up over creatures
    static inline float PlayerDisplay_HUD_AttrChange_Delay = 0.5f;
    static inline bool HUD_COLLECT_MONSTER_ICON_CONDITION = true;
    static inline std::vector<int> mEntityTypeSupportMPBar;

    // ---- places and ways
    static inline float SceneObject_check_canMove_range = 2;  // how far an entity's place may lie from the walkable
    static inline float Physics_CastForwardRadiusOffset = 1;  // how far before an obstacle one stops
    static inline float Skill_ShiftMoveHeight = 6;            // a leap over walls lands at most so far up or down
    static inline float playerUpMountDistance = 10;

    // ---- drops; their own ones the client lets fall without the server
    static inline int DropObject_ShowNameAboveQuality = 0;
    static inline float DropObject_min_proj_dist = 2, DropObject_random_range = 0;
    static inline float dropLuaWorkInterval = 0.5f;  // seconds between two words about them to the scripts
    static inline float defaultClientDropRandomRange = 5, ClientDropObject_random_range = 1.5f;
    static inline int defaultClientDropMoneyMinCount = 700, defaultClientDropMoneyMaxCount = 800;
    static inline int defaultClientDropPickupDelay = 2000;  // milliseconds

    static inline int Monster_Default_Config_ID = -1;  // for monsters and pets that no table knows

    // Seconds after a normal attack could follow, when its chain begins anew.
    static inline float PlayerSkill_BreakToFirstNormalAttack = 1;

    // ---- what the hero does by himself: seconds that a skill he was asked for counts, and whether the attack button
    // takes over from auto-play; what auto-play does about drops, and how often it tells that there is no enemy
    static inline float PlayerAI_ScheduleSkillLife = 3;
    static inline bool PlayerAI_BreakAI_OnNormalAttack = false;
    static inline bool pickupFirstInHook = false, enableAIHookSearchDropObject = true;
    static inline float Notify_AIHOOK_NOENEMY = 0.3f;

    // A hero as tired as this may no longer attack monsters of these types.
    static inline int Max_Tired_Value = 3;
    static inline std::vector<int> Monster_Types_About_Tried;
    static void SetMonsterTypesAboutTried(const std::vector<int>& types) { Monster_Types_About_Tried = types; }
    static bool IsMonsterTypesAboutTried(int type) { return Contains(Monster_Types_About_Tried, type); }

    // ---- for the host
    static void Initialize() { SetEntityTypeSupportMPBar({20}); }  // the local player
    static void SetEntityTypeSupportMPBar(const std::vector<int>& input);
    static bool IsEntityTypeSupportMPBar(int entityType) { return Contains(mEntityTypeSupportMPBar, entityType); }
    // How many times the least one a ring is wide; 1 when the scripts' bounds make no sense.
    static float GetShadowScale(float radius);
    static bool EnablePlayerShadow() { return m_EnablePlayerShadow && m_SupportProjectShadow; }
    static bool EnableEntityShadow() { return m_EnableEntityShadow && m_SupportProjectShadow; }

    BOOST_DESCRIBE_CLASS(OptionInterface, (),
                         (Selection_Shadow_MinRadius, Selection_Shadow_MaxRadius, m_EnablePlayerShadow,
                          m_EnableEntityShadow, m_SupportProjectShadow, CameraEffects_SupportRadialBlur,
                          SkillEffects_CollideEffect_Interval, StateEffectFlashColor_PlayerInterval,
                          qualitySettingsLevel, qualitySettingsMaxLevel, FloatTextYOffset,
                          PlayerDisplay_HUD_AttrChange_Delay, HUD_COLLECT_MONSTER_ICON_CONDITION,
                          mEntityTypeSupportMPBar, SceneObject_check_canMove_range, Physics_CastForwardRadiusOffset,
                          Skill_ShiftMoveHeight, playerUpMountDistance, DropObject_ShowNameAboveQuality,
                          DropObject_min_proj_dist, DropObject_random_range, dropLuaWorkInterval,
                          defaultClientDropRandomRange, ClientDropObject_random_range, defaultClientDropMoneyMinCount,
                          defaultClientDropMoneyMaxCount, defaultClientDropPickupDelay, Monster_Default_Config_ID,
                          PlayerSkill_BreakToFirstNormalAttack, PlayerAI_ScheduleSkillLife,
                          PlayerAI_BreakAI_OnNormalAttack, pickupFirstInHook, enableAIHookSearchDropObject,
                          Notify_AIHOOK_NOENEMY, Max_Tired_Value, Monster_Types_About_Tried, SetMonsterTypesAboutTried,
                          Initialize, SetEntityTypeSupportMPBar, IsEntityTypeSupportMPBar),
                         (), ())

private:
    static bool Contains(const std::vector<int>& list, int value) {
        return std::find(list.begin(), list.end(), value) != list.end();
    }
};

}  // namespace client
