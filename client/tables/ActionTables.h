// Skills, buffs and behaviours.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

struct buff_effect_extra_prop : RawData<int>, TableRow<buff_effect_extra_prop> {
    bool disableSelection = false, attachEffectWithLayer = false;
    int abnormalFlag = 0;
    TABLE("config/rawdata/buff_effect_extra_prop", 4, "2fedbfe5ccd92b8f074d8f6f5c3321ed")
    BOOST_DESCRIBE_CLASS(buff_effect_extra_prop, (RawData<int>),
                         (disableSelection, attachEffectWithLayer, abnormalFlag), (), ())
};

struct buff_effect_lua_should_care : RawData<int>, TableRow<buff_effect_lua_should_care> {
    TABLE("config/rawdata/buff_effect_lua_should_care", 1, "9dc4b72a6a11a5168ff2dc55afcdb6a3")
    BOOST_DESCRIBE_CLASS(buff_effect_lua_should_care, (RawData<int>), (), (), ())
};

struct common_behavior_config : RawData<int>, TableRow<common_behavior_config> {
    std::string behavior;
    float behaviorTime = 0;
    int behaviorLayer = 0;
    SharedList<int> num;
    SharedList<std::string> str;
    SharedList<float> fval;
    TABLE("config/rawdata/common_behavior_config", 7, "1fc048d2d945963c297eb1757738b3e1")
    BOOST_DESCRIBE_CLASS(common_behavior_config, (RawData<int>),
                         (behavior, behaviorTime, behaviorLayer, num, str, fval), (), ())
};

struct effectactiveconfig : RawData<int>, TableRow<effectactiveconfig> {
    SharedList<int> effectlist;
    TABLE("config/rawdata/effectActiveconfig", 2, "dc89ddcfd4531dc474174607add2cbe6")
    BOOST_DESCRIBE_CLASS(effectactiveconfig, (RawData<int>), (effectlist), (), ())
};

struct skill_behavior_config : RawData<int>, TableRow<skill_behavior_config> {
    std::string behavior;
    SharedList<skill_behavior_config_intParam> nParam;
    SharedList<skill_behavior_config_floatParam> fParam;
    int behaviorLayer = 0;
    TABLE("config/rawdata/skill_behavior_config", 5, "475f59f9d5a7772d59eb1a41fa9e7cdd")
    BOOST_DESCRIBE_CLASS(skill_behavior_config, (RawData<int>), (behavior, nParam, fParam, behaviorLayer), (), ())
};

struct skill_common_config : RawData<int>, TableRow<skill_common_config> {
    SharedList<int> skillActionResultTypeAttack, skillActionResultTypeBuff, skillClassForAttackRange;
    TABLE("config/rawdata/skill_common_config", 4, "be2ba3b8c5162222a07be2af10bbb00d")
    BOOST_DESCRIBE_CLASS(skill_common_config, (RawData<int>),
                         (skillActionResultTypeAttack, skillActionResultTypeBuff, skillClassForAttackRange), (), ())
};

}  // namespace client
