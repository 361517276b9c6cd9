/*
 * Turns the text entries of animation groups into two lookups, one by action and one by pose,
 * which GetGroupID then reads. Initialize has to run before the first query and again after the
 * groups change, since nothing else fills them.
 */
#include "client/actor/animation/AnimationGroupArray.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"

namespace client {

void AnimationGroupArray::Initialize() {
    m_groupActionLookup.clear();
    m_groupPoseLookup.clear();
    for (const Strong<AnimationGroup>& group : groups)
        if (group)
            for (const std::string& entry : group->actionIDs) Add(entry, group->groupID);
}

static std::optional<int> NumberAfter(std::string_view text, std::string_view mark) {
    const size_t at = text.find(mark);
    if (at == std::string_view::npos) return std::nullopt;
    text.remove_prefix(at + mark.size());
    // Reads the digits up to the first other character: "a#action1203b" with the mark "#action"
    // gives 1203.
    return ParseNumber<int>(text.substr(0, text.find_first_not_of("0123456789")));
}

void AnimationGroupArray::Add(const std::string& entry, int groupID) {
    const auto action = NumberAfter(entry, "#action"), pose = NumberAfter(entry, "#pose");
    if (!action && !pose) return;
    // An entry with both marks is filed by its action only. emplace leaves an existing id alone,
    // which is why the first group wins.
    const bool isNew = action ? m_groupActionLookup.emplace(*action, groupID).second
                              : m_groupPoseLookup.emplace(*pose, groupID).second;
    if (!isNew) LogError("{} is in two animation groups; only the first one is used", entry);
}

int AnimationGroupArray::GetGroupID(int poseID, int actionID) const {
    // A pose that belongs to no group falls through to the action.
    if (auto pose = m_groupPoseLookup.find(poseID); poseID >= 1 && pose != m_groupPoseLookup.end()) return pose->second;
    auto action = m_groupActionLookup.find(actionID);
    return action == m_groupActionLookup.end() ? -1 : action->second;
}

}  // namespace client
