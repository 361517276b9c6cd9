// Values that scripts can change while the game runs. They are read all over the client.
//
//     Lua.OptionInterface.FloatTextYOffset = 0.5
//
// Functions that scripts call for further settings, such as the quality, are in client/script_api/options.
#pragma once

#include "client/Common.h"

namespace client {

class OptionInterface {
public:
    // ---- shadows and effects. Projected shadows also need the map's `m_SupportProjectShadow`.
    static inline float Selection_Shadow_MinRadius = 2, Selection_Shadow_MaxRadius = 8;
    static inline bool m_EnablePlayerShadow = true, m_EnableEntityShadow = false, m_SupportProjectShadow = false;
    static inline bool CameraEffects_SupportRadialBlur = true;
    static inline float SkillEffects_CollideEffect_Interval = 0.1f;
    static inline float StateEffectFlashColor_PlayerInterval = 0.5f;  // seconds between two flashes of the local player
    static inline int qualitySettingsLevel = 0;
    static inline int qualitySettingsMaxLevel = 3;  // the best quality level; all others load reduced bundles
    static inline bool forceStreamingMipmapsActive = true;

    // ---- overhead displays
    static inline float FloatTextYOffset = 0;  // raises the floating texts above creatures
    static inline float PlayerDisplay_HUD_AttrChange_Delay = 0.5f;
    static inline bool HUD_COLLECT_MONSTER_ICON_CONDITION = true;
    static inline std::vector<int> mEntityTypeSupportMPBar;

    // ---- places and movement, in metres
    static inline float SceneObject_check_canMove_range = 2;  // how far an entity may be from walkable ground
    static inline float Physics_CastForwardRadiusOffset = 1;  // distance kept from obstacles
    // largest difference in height between start and end of a skill that leaps over walls
    static inline float Skill_ShiftMoveHeight = 6;
    static inline float playerUpMountDistance = 10;

    // ---- drops, including those that the client creates without the server
    static inline int DropObject_ShowNameAboveQuality = 0;
    static inline float DropObject_min_proj_dist = 2, DropObject_random_range = 0;
    static inline float dropLuaWorkInterval = 0.5f;  // seconds between two messages to the scripts about drops
    static inline float defaultClientDropRandomRange = 5, ClientDropObject_random_range = 1.5f;
    static inline int defaultClientDropMoneyMinCount = 700, defaultClientDropMoneyMaxCount = 800;
    // milliseconds until a drop that the client created flies to the player
    static inline int defaultClientDropPickupDelay = 2000;

    static inline int Monster_Default_Config_ID = -1;  // not used by the client

    // If the player waits longer than this many seconds after the cooldown of a normal attack, the combo starts from
    // its first attack.
    static inline float PlayerSkill_BreakToFirstNormalAttack = 1;

    // ---- automatic play: seconds that a scheduled skill stays valid; whether the attack button interrupts automatic
    // play; what it does about drops; and how often it reports that there is no enemy
    static inline float PlayerAI_ScheduleSkillLife = 3;
    static inline bool PlayerAI_BreakAI_OnNormalAttack = false;
    static inline bool pickupFirstInHook = false, enableAIHookSearchDropObject = true;
    static inline float Notify_AIHOOK_NOENEMY = 0.3f;

    // A player whose fatigue has reached Max_Tired_Value can't attack monsters of the types in
    // Monster_Types_About_Tried.
    static inline int Max_Tired_Value = 3;
    static inline std::vector<int> Monster_Types_About_Tried;
    static void SetMonsterTypesAboutTried(const std::vector<int>& types) { Monster_Types_About_Tried = types; }
    static bool IsMonsterTypesAboutTried(int type) { return Contains(Monster_Types_About_Tried, type); }

    // ---- functions for C++ code
    static void Initialize() { SetEntityTypeSupportMPBar({20}); }  // 20: the local player
    static void SetEntityTypeSupportMPBar(const std::vector<int>& input);
    static bool IsEntityTypeSupportMPBar(int entityType) { return Contains(mEntityTypeSupportMPBar, entityType); }
    // Returns the width of a selection ring for a body of this radius, as a multiple of the smallest ring. Returns 1 if
    // the scripts set invalid bounds.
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
