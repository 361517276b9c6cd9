/*
 * Loads the styles of hit texts from JSON assets when the component awakes, and answers lookups in
 * them. Awake also copies the component's switches to static members of SkillCondition and
 * TableHost. The static getters go through the singleton and Find, which gives null both without
 * an instance and for an unknown key.
 */
#include "client/entity/casts/skillJsonConfig.h"

#include "client/entity/casts/SkillCondition.h"
#include "client/tables/TableHost.h"
#include "engine/json/Records.h"

namespace client {

// Reads the JSON text into `value`, then releases the asset, which isn't needed any more.
template <class T>
static void Read(Strong<TextAsset>& asset, T& value) {
    // A missing asset leaves `value` as it was. The temporary keeps the asset alive until its text
    // is read.
    if (asset) ReadJson(std::exchange(asset, nullptr)->text(), value, "skill damage texts");
}

void skillJsonConfig::Awake() {
    SharedSingletonBehaviour::Awake();
    Read(SkillDamageConfigDataAsset, SkillDamageConfig);
    Read(PassiveSkillDamageDataAsset, PassiveSkillDamageConfig);
    Read(m_SkillTextInfoTextAsset, skillTextDamageInfo);
    SkillCondition::awalysSendAllTargets = skillConditionAwalysSendAllTargets;
    TableHost::supportChannelSkill = supportChannelSkill;
    TableHost::supportComboSkill = supportComboSkill;
}

// With flags 6, `band` passes for `numVal` 4, and `gt` passes for 7 but not for 6. An unknown
// `opCode` never passes.
bool skillJsonConfig::NumberOperation::Eval(int input) const {
    switch (opCode) {
        case band:
            return input & numVal;
        case nband:
            return !(input & numVal);
        case eq:
            return input == numVal;
        case neq:
            return input != numVal;
        case gt:
            return numVal > input;
        case ls:
            return numVal < input;
        default:
            return opCode == any;
    }
}

template <class Value>
static const Value* Find(std::map<int, Value> skillJsonConfig::* table, int key) {
    const skillJsonConfig* config = skillJsonConfig::Instance();
    if (!config) return nullptr;
    auto found = (config->*table).find(key);
    return found == (config->*table).end() ? nullptr : &found->second;
}

const skillJsonConfig::PassiveSkillDamage& skillJsonConfig::GetPassiveSkillDamage(int skillID) {
    static const PassiveSkillDamage usual;
    const PassiveSkillDamage* own = Find(&skillJsonConfig::PassiveSkillDamageConfig, skillID);
    return own ? *own : usual;
}

const skillJsonConfig::NumberStringOperation* skillJsonConfig::GetSkillDamagePrefab(int styleIndex, int flags) {
    // The first match wins, so a rule with `any` hides those after it.
    if (const auto* rules = Find(&skillJsonConfig::SkillDamageConfig, styleIndex))
        for (const NumberStringOperation& rule : *rules)
            if (rule.Eval(flags)) return &rule;
    return nullptr;
}

}  // namespace client
