#include "client/entity/casts/SkillControlActionRunner.h"

namespace client {

void SkillControlActionRunner::SetRootAction(ActionPtr root, SkillDataPtr data) {
    OnRecycle();
    m_RootAction = std::move(root);
    m_Data = std::move(data);
}

void SkillControlActionRunner::OnActionUpdateComplete() {
    if (m_RootAction) m_RootAction->DOEnd();
}

void SkillControlActionRunner::OnRecycle() {
    ActionRunner::OnRecycle();
    m_Data = nullptr;
}

void SkillControlActionRunner::ReturnToPool() {
    ObjectRecyclablePool<SkillControlActionRunner>::Recycle(std::unique_ptr<SkillControlActionRunner>(this));
}

void SkillControlActionRunnerBriskBehaviour::AddAction(ActionRunnerPtr runner) {
    runner->Enable();
    m_RunnerList.push_back(std::move(runner));
}

void SkillControlActionRunnerBriskBehaviour::Update() {
    // The list may grow during the loop: a cast can start another one, which begins in the same frame.
    for (size_t i = 0; i < m_RunnerList.size(); ++i) {
        const ActionStatus status = m_RunnerList[i]->OnUpdate();
        if (status == ActionStatus::Failure || status == ActionStatus::Success) m_RunnerList[i] = nullptr;
    }
    std::erase(m_RunnerList, nullptr);
}

void SkillControlActionRunnerBriskBehaviour::GetActionView(std::vector<ActionView>& view) const {
    for (const ActionRunnerPtr& runner : m_RunnerList)
        if (runner) runner->GetActionView(view);
}

}  // namespace client
