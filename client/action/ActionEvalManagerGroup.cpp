#include "client/action/ActionEvalManagerGroup.h"

namespace client {

void ActionEvalManagerGroup::SetEvalManager(const std::string& mgrID, const std::string& action) {
    ActionEvalManager*& manager = m_EvalManager[mgrID];
    if (!manager) manager = &sceneObject().AddComponent<ActionEvalManager>();
    manager->id = mgrID;
    manager->SetRootAction(action);
}

ActionEvalManager& ActionEvalManagerGroup::GetEvalManager(const std::string& mgrID) const {
    auto found = m_EvalManager.find(mgrID);
    if (found == m_EvalManager.end()) throw KeyNotFound(fmt::format("there is no ActionEvalManager \"{}\"", mgrID));
    return *found->second;
}

}  // namespace client
