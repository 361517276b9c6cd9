// Assigns poses and actions to numbered groups:
//
//     {"groupID": 3, "actionIDs": ["a#action1203", "#pose7"]}
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class AnimationGroup : public Asset {
public:
    int groupID = 0;
    std::vector<std::string> actionIDs;
    BOOST_DESCRIBE_CLASS(AnimationGroup, (Asset), (groupID, actionIDs), (), ())
};

class AnimationGroupArray : public Asset {
public:
    std::vector<Strong<AnimationGroup>> groups;

    // Rebuilds the lookup. If an id occurs twice, the first entry is used.
    void Initialize();
    // Returns the group of a pose or an action. A pose above 0 takes precedence. Returns -1 if neither is in a group.
    int GetGroupID(int poseID, int actionID) const;

    BOOST_DESCRIBE_CLASS(AnimationGroupArray, (Asset), (groups), (), ())

private:
    void Add(const std::string& entry, int groupID);
    std::unordered_map<int, int> m_groupActionLookup, m_groupPoseLookup;
};

}  // namespace client
