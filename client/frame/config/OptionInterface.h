// Values that scripts tune while the game runs.
//
//     Lua.OptionInterface.FloatTextYOffset = 0.5
#pragma once

#include "client/Common.h"

namespace client {

class OptionInterface {
public:
    static inline float FloatTextYOffset = 0;       // lifts the texts that fly up over creatures
    static inline int qualitySettingsMaxLevel = 3;  // a quality level below it asks for reduced bundles

    static inline float SceneObject_check_canMove_range = 2;  // how far an entity's place may lie from the walkable
    static inline float Physics_CastForwardRadiusOffset = 1;  // how far before an obstacle one stops

    static inline float Skill_ShiftMoveHeight = 6;  // a leap over walls lands at most so far up or down

    // Seconds after a normal attack could follow, when its chain begins anew.
    static inline float PlayerSkill_BreakToFirstNormalAttack = 1;

    static inline float playerUpMountDistance = 10;  // so far the hero walks before his scripts may mount him; 0: never

    // Shadows that are projected: whether the map has any, and whether the hero casts one, and the others.
    static inline bool m_SupportProjectShadow = false, m_EnablePlayerShadow = true, m_EnableEntityShadow = false;
    static bool EnablePlayerShadow() { return m_EnablePlayerShadow && m_SupportProjectShadow; }
    static bool EnableEntityShadow() { return m_EnableEntityShadow && m_SupportProjectShadow; }

    // Kinds of entities with a mana bar over their heads.
    static inline std::set<int> mEntityTypeSupportMPBar;
    static void Initialize() { mEntityTypeSupportMPBar.insert(20); }  // the hero's kind
    static void SetEntityTypeSupportMPBar(const std::vector<int>& input) {
        mEntityTypeSupportMPBar.insert(input.begin(), input.end());
    }
    static bool IsEntityTypeSupportMPBar(int entityType) { return mEntityTypeSupportMPBar.contains(entityType); }

    // What the hero does by himself: seconds that a skill he was asked for counts, and whether the attack button takes
    // over from auto-play; what auto-play does about drops, and how often it tells that there is no enemy.
    static inline float PlayerAI_ScheduleSkillLife = 3;
    static inline bool PlayerAI_BreakAI_OnNormalAttack = false;
    static inline bool pickupFirstInHook = false, enableAIHookSearchDropObject = true;
    static inline float Notify_AIHOOK_NOENEMY = 0.3f;

    // A hero as tired as this may no longer attack monsters of these types.
    static inline int Max_Tired_Value = 3;
    static inline std::vector<int> Monster_Types_About_Tried;
    static void SetMonsterTypesAboutTried(const std::vector<int>& types) { Monster_Types_About_Tried = types; }
    static bool IsMonsterTypesAboutTried(int type) {
        return std::find(Monster_Types_About_Tried.begin(), Monster_Types_About_Tried.end(), type) !=
               Monster_Types_About_Tried.end();
    }

    BOOST_DESCRIBE_CLASS(OptionInterface, (),
                         (FloatTextYOffset, qualitySettingsMaxLevel, SceneObject_check_canMove_range,
                          Physics_CastForwardRadiusOffset, Skill_ShiftMoveHeight, PlayerSkill_BreakToFirstNormalAttack,
                          PlayerAI_ScheduleSkillLife, PlayerAI_BreakAI_OnNormalAttack, pickupFirstInHook,
                          enableAIHookSearchDropObject, Notify_AIHOOK_NOENEMY, Max_Tired_Value,
                          SetMonsterTypesAboutTried, IsMonsterTypesAboutTried, SetEntityTypeSupportMPBar,
                          IsEntityTypeSupportMPBar),
                         (), ())
};

}  // namespace client
