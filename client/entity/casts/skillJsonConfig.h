// Styles of the texts that show hits, configured as JSON: damage numbers, passive skills, "missed" and the like.
//
//     if (auto* rule = skillJsonConfig::GetSkillDamagePrefab(TYPE_MONSTER, flags)) ...
#pragma once

#include "client/entity/casts/SkillDefine.h"
#include "client/frame/base/Singleton.h"
#include "engine/content/TextAsset.h"

namespace client {

class skillJsonConfig : public SharedSingletonBehaviour<skillJsonConfig> {
public:
    enum OpCode { band = 0, nband = 1, eq = 2, neq = 3, gt = 4, ls = 5, any = 6 };

    // Tests the flags of a hit. `numVal` is the left operand: `gt` is true if `numVal` is greater than the flags.
    struct NumberOperation {
        int numVal = 0, opCode = 0;
        int retNumber = 0;  // style of the floating text for hits that pass the test
        bool Eval(int input) const;
    };
    struct NumberStringOperation : NumberOperation {
        std::string retString;  // shown directly before the damage number, such as "-"
    };
    struct PassiveSkillDamage {
        // text that appears when the passive skill takes effect; {0} is replaced by the skill's id
        std::string stringFMT = "{0}";
        int prefabIndex = 200;
        Vec3 offset;  // position of the text on the canvas
    };

    std::map<int, std::vector<NumberStringOperation>> SkillDamageConfig;
    std::map<int, PassiveSkillDamage> PassiveSkillDamageConfig;
    SkillDefine::SkillTextDamageInfo skillTextDamageInfo;

    Strong<TextAsset> SkillDamageConfigDataAsset, PassiveSkillDamageDataAsset, m_SkillTextInfoTextAsset;
    bool skillConditionAwalysSendAllTargets = false, supportChannelSkill = false, supportComboSkill = false;

    // Returns the text style for a passive skill, or the default style if the skill has none of its own.
    static const PassiveSkillDamage& GetPassiveSkillDamage(int skillID);
    // Returns the first matching rule, or null if no number is to be shown.
    static const NumberStringOperation* GetSkillDamagePrefab(int styleIndex, int flags);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(skillJsonConfig, (Component),
                         (SkillDamageConfigDataAsset, PassiveSkillDamageDataAsset, m_SkillTextInfoTextAsset,
                          skillConditionAwalysSendAllTargets, supportChannelSkill, supportComboSkill),
                         (), ())
};
BOOST_DESCRIBE_STRUCT(skillJsonConfig::NumberOperation, (), (numVal, opCode, retNumber))
BOOST_DESCRIBE_STRUCT(skillJsonConfig::NumberStringOperation, (skillJsonConfig::NumberOperation), (retString))
BOOST_DESCRIBE_STRUCT(skillJsonConfig::PassiveSkillDamage, (), (stringFMT, prefabIndex, offset))

}  // namespace client
