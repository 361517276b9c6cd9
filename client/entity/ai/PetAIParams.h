// How a pet fights, or the player while he fights alone: from its row of the pets' table, or as usual. The table counts
// in centimetres, milliseconds and percents; the readers answer metres, seconds and yes or no.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/tables/ActorTables.h"

namespace client {

class Creature;

class PetAIParams {
public:
    static const PetAIParams& Of(const Creature& creature);  // the usual ones for who has none of its own

    std::vector<int> attack_habit;  // skill tags, in this order
    bool selectSkillRandomly = false;
    int talk = 0, battleRangeDelay = 5000, battleRange = 200, awareRange = 5000, ch2ptDelay = 8000, ch2ptChance = 100,
        dodgeRate = 100, callHelp = 50, helpOtherChance = 100, ch2followRange = 2000;
    SharedList<int> dodgeDelay;  // from, below; percents
    const petaiconfig* mAIConfig = nullptr;

    void Apply(const petaiconfig& row);

    float Get_battleRange() const { return float(battleRange) * 0.01f; }  // an enemy this near makes it step back
    float Get_battleRangeDelay() const { return float(battleRangeDelay) * 0.001f; }
    float Get_awareRange() const { return float(awareRange) * 0.01f; }
    float Get_ch2followRange() const { return float(ch2followRange) * 0.01f; }  // how far it may stray in a chase
    float Get_ch2ptDelay() const { return float(ch2ptDelay) * 0.001f; }
    bool Is_ch2ptChance() const { return IsLucky(ch2ptChance); }  // it takes over its owner's target
    bool Is_dodgeRate() const { return IsLucky(dodgeRate); }
    bool Is_helpOtherChance() const { return IsLucky(helpOtherChance); }
    bool Is_callHelp(float healthRatio) const { return healthRatio * 100 > float(callHelp); }
    float Get_dodgeDelay(float awareTime) const;

private:
    static bool IsLucky(int percent);
};

// A creature's own settings; game code and scripts change them. Given by its kind (SetupAIConfig), never made on use.
class AIModule : public IEntityModule {
public:
    static constexpr auto kind = EntityModuleType(28);
    static inline const std::vector<int> DefaultSkillUseUseHabit{13, 2, 1};

    explicit AIModule(const petaiconfig* row);
    EntityModuleType typeID() const override { return kind; }
    void SetAIConfig_attack_habit(std::vector<int> tags) { m_AIConfig.attack_habit = std::move(tags); }
    void SetAIConfig_select_skill_randomly(bool value) { m_AIConfig.selectSkillRandomly = value; }

    PetAIParams m_AIConfig;
};

}  // namespace client
