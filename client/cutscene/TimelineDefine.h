// Definitions shared by the clips and tracks of cut-scenes.
#pragma once

#include "client/Common.h"

namespace client {
namespace TimelineDefine {

// What happens to a setting at the end of the clip or the cut-scene.
enum class LevelState { Active = 0, Inactive = 1, Revert = 2, LeaveAsIs = 3, Negation = 4 };
BOOST_DESCRIBE_ENUM(LevelState, Active, Inactive, Revert, LeaveAsIs, Negation)

// Returns the value of an on/off setting after its clip has ended, or an empty value if the original value must be
// restored. `during` is the value that the clip has set.
inline std::optional<bool> SwitchAfter(bool during, LevelState state) {
    if (state == LevelState::Revert) return std::nullopt;
    return state > LevelState::Revert ? during : state == LevelState::Active;
}

enum class ConditionCompareAction {
    Greater = 0,
    GEqual = 1,
    Equal = 2,
    Less = 3,
    LEqual = 4,
    NotEqual = 5,
    Always = 6,
    Never = 7
};
BOOST_DESCRIBE_ENUM(ConditionCompareAction, Greater, GEqual, Equal, Less, LEqual, NotEqual, Always, Never)

}  // namespace TimelineDefine
using TimelineDefine::ConditionCompareAction;
using TimelineDefine::LevelState;

}  // namespace client
