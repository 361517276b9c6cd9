// Configures a behaviour tree from a row of the behaviour tables: selects the tree and sets its variables.
//
//     BehaviorActionConfig::Instance().SetupBehavior(proxy, 104);
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActionTables.h"
#include "engine/core/Variant.h"

namespace client {

class IBehaviorTreeProxy {
public:
    virtual ~IBehaviorTreeProxy() = default;
    // Selects the tree with this name. Returns false, with a log entry, if there is no such tree.
    virtual bool SetCurrentBehavior(const std::string& treeName) = 0;
    virtual void SetBehaviorValue(const std::string& variable, const Variant& value) = 0;
};

class BehaviorActionConfig : public Singleton<BehaviorActionConfig> {
public:
    // Names of variables that several tasks use.
    static constexpr const char *MOVETO = "#MOVETO", *ISMOVE = "#ISMOVE", *ENDMOVEDIR = "#ENDMOVEDIR",
                                *ISMOVETOWARD = "#ISMOVETOWARD", *DESTROYWIN = "#DESTROYWIN", *MSGSHOW = "#MSGSHOW",
                                *MSGHIDE = "#MSGHIDE", *DUSTID = "#DUSTID", *HITPOS = "#HITPOS",
                                *STARTPOS = "#STARTPOS", *WAIT = "#WAIT", *TIMEOUT = "#TIMEOUT",
                                *BREAK_CHARGE = "#BREAK_CHARGE", *END_CHARGE = "#END_CHARGE",
                                *BREAK_CHANNEL = "#BREAK_CHANNEL", *SWITCH = "#SWITCH", *CAST = "#CAST", *DIR = "#DIR";
    static constexpr std::array<const char*, 5> IntKeys = {"N1", "N2", "N3", "N4", "N5"};
    static constexpr std::array<const char*, 5> StringKeys = {"S1", "S2", "S3", "S4", "S5"};

    // Selects the tree that the row names, and sets its variables. Returns false, without changing variables, if there
    // is no such row or tree.
    bool SetupBehavior(IBehaviorTreeProxy& proxy, int behaviorID);
    static bool SetupBehavior(IBehaviorTreeProxy& proxy, const common_behavior_config& row);
    bool SetupSkillBehavior(IBehaviorTreeProxy& proxy, int skillID, int behaviorID);

    std::unique_ptr<RawDataIntDictionary<common_behavior_config>> commonBehaviorConfig =
        common_behavior_config::CreateRawDataIntDictionary();
    std::unique_ptr<RawDataIntDictionary<skill_behavior_config>> skillBehaviorConfig =
        skill_behavior_config::CreateRawDataIntDictionary();
};

}  // namespace client
