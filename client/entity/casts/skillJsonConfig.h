// How the texts of blows look, which designers write as JSON: numbers of damage, passive skills, "missed" and the like.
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

    // Tests the flags of a blow. The number of the rule stands first: `gt` holds when it is greater than the flags.
    struct NumberOperation {
        int numVal = 0, opCode = 0;
        int retNumber = 0;  // the text's style
        bool Eval(int input) const;
    };
    struct NumberStringOperation : NumberOperation {
        std::string retString;  // before the number
    };
    struct PassiveSkillDamage {
        std::string stringFMT = "{0}";  // the skill's id
        int prefabIndex = 200;
        Vec3 offset;  // where on the canvas
    };

    std::map<int, std::vector<NumberStringOperation>> SkillDamageConfig;
    std::map<int, PassiveSkillDamage> PassiveSkillDamageConfig;
    SkillDefine::SkillTextDamageInfo skillTextDamageInfo;

    Strong<TextAsset> SkillDamageConfigDataAsset, PassiveSkillDamageDataAsset, m_SkillTextInfoTextAsset;
    bool skillConditionAwalysSendAllTargets = false, supportChannelSkill = false, supportComboSkill = false;

    // The usual style unless it has its own.
    static const PassiveSkillDamage& GetPassiveSkillDamage(int skillID);
    // The first rule that holds; none: no number is shown.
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
