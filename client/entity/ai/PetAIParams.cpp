#include "client/entity/ai/PetAIParams.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/models/PetModel.h"
#include "engine/math/Random.h"

namespace client {

const PetAIParams& PetAIParams::Of(const Creature& creature) {
    static const AIModule usual(nullptr);
    const PetAIParams* own = creature.GetAIConfig();
    return own ? *own : usual.m_AIConfig;
}

void PetAIParams::Apply(const petaiconfig& row) {
    mAIConfig = &row;
    attack_habit.assign(row.attack_habit.begin(), row.attack_habit.end());
    talk = row.talk;
    battleRangeDelay = row.battleRangeDelay;
    battleRange = row.battleRange;
    awareRange = row.awareRange;
    ch2ptDelay = row.ch2ptDelay;
    ch2ptChance = row.ch2ptChance;
    dodgeRate = row.dodgeRate;
    dodgeDelay = row.dodgeDelay;
    callHelp = row.callHelp;
    helpOtherChance = row.helpOtherChance;
    ch2followRange = row.ch2followRange;
}

bool PetAIParams::IsLucky(int percent) {
    return Random::Shared().Range(0, 100) < percent;
}

float PetAIParams::Get_dodgeDelay(float awareTime) const {
    if (dodgeDelay.size() < 2) return 0;
    const pet_common_config* common = PetModel::Instance().petCommonConfig();
    const float percent = float(Random::Shared().Range(dodgeDelay[0], dodgeDelay[1]));
    return std::max(percent * awareTime * 0.01f, std::min(awareTime, common ? common->dodge_min_time : 0));
}

AIModule::AIModule(const petaiconfig* row) {
    if (row)
        m_AIConfig.Apply(*row);
    else
        m_AIConfig.attack_habit = DefaultSkillUseUseHabit;
}

}  // namespace client
