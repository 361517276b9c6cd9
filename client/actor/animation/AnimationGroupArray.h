// Which animations belong together: groups of poses and actions, for templates that serve several of them.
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

    // Reads the groups anew. Of an id that stands there twice the first counts.
    void Initialize();
    // A pose from 1 on goes before the action. -1 for none.
    int GetGroupID(int poseID, int actionID) const;

    BOOST_DESCRIBE_CLASS(AnimationGroupArray, (Asset), (groups), (), ())

private:
    void Add(const std::string& entry, int groupID);
    std::unordered_map<int, int> m_groupActionLookup, m_groupPoseLookup;
};

}  // namespace client
