// Tables of behaviours, and settings that all skills and buffs share.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// Further properties of the effects that the server attaches to buffs, such as a stun. The id is the effect's type, as
// the server sends it.
struct buff_effect_extra_prop : RawData<int>, TableRow<buff_effect_extra_prop> {
    bool disableSelection = false,  // true: the creature can't be selected
        // true: the server sends with the effect how many copies of `buffconfig.anyeff_id` are shown
        attachEffectWithLayer = false;
    int abnormalFlag = 0;  // sum of the conditions that the creature gets: 2097152 is stunned, see
                           // `eAbnormalConditions`
    TABLE("config/rawdata/buff_effect_extra_prop", 4, "2fedbfe5ccd92b8f074d8f6f5c3321ed")
    BOOST_DESCRIBE_CLASS(buff_effect_extra_prop, (RawData<int>),
                         (disableSelection, attachEffectWithLayer, abnormalFlag), (), ())
};

// Types of buff effects that are reported to the scripts. Not used by the client, which reads the column of the same
// name in `entityscriptoptions` instead.
struct buff_effect_lua_should_care : RawData<int>, TableRow<buff_effect_lua_should_care> {
    TABLE("config/rawdata/buff_effect_lua_should_care", 1, "9dc4b72a6a11a5168ff2dc55afcdb6a3")
    BOOST_DESCRIBE_CLASS(buff_effect_lua_should_care, (RawData<int>), (), (), ())
};

// Behaviours that any creature can play, such as dying: an action graph with its parameters.
struct common_behavior_config : RawData<int>, TableRow<common_behavior_config> {
    std::string behavior;    // name of the action graph in actions.ab
    float behaviorTime = 0;  // not used by the client
    // 0: runs in place of the creature's command; 1 or more: runs at the same time as the command
    int behaviorLayer = 0;
    SharedList<int> num;          // values of the graph's variables "#N1", "#N2" and so on
    SharedList<std::string> str;  // values of the graph's variables "#S1", "#S2" and so on
    SharedList<float> fval;       // values of the graph's variables "#F0", "#F1" and so on
    TABLE("config/rawdata/common_behavior_config", 7, "1fc048d2d945963c297eb1757738b3e1")
    BOOST_DESCRIBE_CLASS(common_behavior_config, (RawData<int>),
                         (behavior, behaviorTime, behaviorLayer, num, str, fval), (), ())
};

// Not used by the client.
struct effectactiveconfig : RawData<int>, TableRow<effectactiveconfig> {
    SharedList<int> effectlist;
    TABLE("config/rawdata/effectActiveconfig", 2, "dc89ddcfd4531dc474174607add2cbe6")
    BOOST_DESCRIBE_CLASS(effectactiveconfig, (RawData<int>), (effectlist), (), ())
};

// Behaviours of skills: an action graph with its parameters.
struct skill_behavior_config : RawData<int>, TableRow<skill_behavior_config> {
    std::string behavior;  // name of the action graph in actions.ab
    // Whole numbers for the graph's variables: [{"key": "#ANIM0", "value": 2001}, ...].
    SharedList<skill_behavior_config_intParam> nParam;
    // Decimal numbers for the graph's variables: [{"key": "#WAIT", "value": 0.15}, ...].
    SharedList<skill_behavior_config_floatParam> fParam;
    // 0: runs in place of the creature's command; 1 or more: runs at the same time as the command
    int behaviorLayer = 0;
    TABLE("config/rawdata/skill_behavior_config", 5, "475f59f9d5a7772d59eb1a41fa9e7cdd")
    BOOST_DESCRIBE_CLASS(skill_behavior_config, (RawData<int>), (behavior, nParam, fParam, behaviorLayer), (), ())
};

// Settings of all skills, in row 0.
struct skill_common_config : RawData<int>, TableRow<skill_common_config> {
    SharedList<int> skillActionResultTypeAttack,  // not used by the client
        skillActionResultTypeBuff,                // not used by the client
        // [skill class, percent, skill class, percent, ...]: how near a creature goes to its target. Of its skills of
        // these classes, the one with the shortest reach decides: the creature goes as near as this percentage of the
        // reach
        skillClassForAttackRange;
    TABLE("config/rawdata/skill_common_config", 4, "be2ba3b8c5162222a07be2af10bbb00d")
    BOOST_DESCRIBE_CLASS(skill_common_config, (RawData<int>),
                         (skillActionResultTypeAttack, skillActionResultTypeBuff, skillClassForAttackRange), (), ())
};

}  // namespace client
