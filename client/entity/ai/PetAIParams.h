// Settings for how a pet fights, or the local player during automatic play: a row of the pets' AI table, or default
// values. The fields are in centimetres, milliseconds and percent; the getters return metres, seconds and booleans.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/tables/ActorTables.h"

namespace client {

class Creature;

class PetAIParams {
public:
    // Returns the creature's AI settings, or default values if it has none.
    static const PetAIParams& Of(const Creature& creature);

    std::vector<int> attack_habit;  // skill tags in order of preference
    bool selectSkillRandomly = false;
    int talk = 0, battleRangeDelay = 5000, battleRange = 200, awareRange = 5000, ch2ptDelay = 8000, ch2ptChance = 100,
        dodgeRate = 100, callHelp = 50, helpOtherChance = 100, ch2followRange = 2000;
    SharedList<int> dodgeDelay;  // lowest and highest delay of a dodge, in percent of the warning time
    const petaiconfig* mAIConfig = nullptr;

    void Apply(const petaiconfig& row);

    // the creature steps back from enemies within this distance
    float Get_battleRange() const { return float(battleRange) * 0.01f; }
    float Get_battleRangeDelay() const { return float(battleRangeDelay) * 0.001f; }
    float Get_awareRange() const { return float(awareRange) * 0.01f; }
    // the pet gives up a chase when it is farther than this from its place beside the player
    float Get_ch2followRange() const { return float(ch2followRange) * 0.01f; }
    float Get_ch2ptDelay() const { return float(ch2ptDelay) * 0.001f; }
    // decides at random whether to take over the owner's target
    bool Is_ch2ptChance() const { return IsLucky(ch2ptChance); }
    bool Is_dodgeRate() const { return IsLucky(dodgeRate); }
    bool Is_helpOtherChance() const { return IsLucky(helpOtherChance); }
    bool Is_callHelp(float healthRatio) const { return healthRatio * 100 > float(callHelp); }
    float Get_dodgeDelay(float awareTime) const;

private:
    static bool IsLucky(int percent);
};

// A creature's own AI settings, which game code and scripts can change. Created by SetupAIConfig, not on first use.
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
