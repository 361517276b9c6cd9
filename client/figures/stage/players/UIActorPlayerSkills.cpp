#include "client/figures/stage/players/UIActorPlayerSkills.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionManager.h"
#include "client/action/ActionSystemConfig.h"
#include "client/entity/models/SkillModel.h"
#include "client/figures/DisplayModel.h"

namespace client {

ActionManager& UIActorPlayerSkills::Manager() const {
    return m_Actor->sceneObject().GetOrAddComponent<ActionManager>();
}

void UIActorPlayerSkills::UseSkill(int, int skillID, bool isForceUpdate) {
    if (HasLoadBodyFinish() && isForceUpdate) PlaySkillAction(skillID);
}
void UIActorPlayerSkills::RunBehavior(int behaviorID) {
    if (HasLoadBodyFinish()) Manager().Run(behaviorID);
}

void UIActorPlayerSkills::UseSkillOnceLoaded(int skillID) {
    if (HasLoadBodyFinish())
        PlaySkillAction(skillID);
    else
        waitingSkill_ = skillID;
}
void UIActorPlayerSkills::ChangeModel(int modelID, int poseID, int animationID, float updateDelta) {
    if (modelID != m_ModelID) DisableSkillAction();
    UIActorPlayerTurning::ChangeModel(modelID, poseID, animationID, updateDelta);
}
void UIActorPlayerSkills::ChangeBody(int modelID) {
    if (modelID != m_ModelID) DisableSkillAction();
    UIActorPlayerTurning::ChangeBody(modelID);
}
void UIActorPlayerSkills::DressBody() {
    UIActorPlayerTurning::DressBody();
    if (const int skill = std::exchange(waitingSkill_, 0)) PlaySkillAction(skill);
}

bool UIActorPlayerSkills::PlaySkillAction(int skillID) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    const int behaviour = !skill ? 0 : skill->show_behaviorid ? skill->show_behaviorid : skill->behaviorid;
    if (!behaviour) return false;
    ActionManager& manager = Manager();
    ActionRunner& runner = manager.GetFreeActionRunner();
    if (!ActionSystemConfig::Instance().SetupSkill(runner, skillID, behaviour)) return false;
    runner.SetRunnerCompleteAction([self = Ref(this)](ActionStatus status) {
        if (const auto tell = self ? self->onSkillComplete : nullptr) tell(int(status));
    });
    runner.SetSharedVariable(N_SOUNDID, skill->soundId);
    runner.SetSharedVariable(B_ISMOVE, false);
    runner.SetSharedVariable(B_ISDETECTGROUND, false);
    manager.EnableAction();
    return true;
}

void UIActorPlayerSkills::DisableSkillAction() {
    waitingSkill_ = 0;
    // After the skill's end, a script may have chosen another animation, which stays.
    if (CheckSkillIsRunning()) DisplayModel::StopSkill(*m_Actor);
}
bool UIActorPlayerSkills::CheckSkillIsRunning() const {
    const auto* manager = m_Actor ? m_Actor->GetComponent<ActionManager>() : nullptr;
    return manager && manager->CurrentActionStatus() == ActionStatus::Running;
}
float UIActorPlayerSkills::GetSkillBehaviorTreeRunTime(int skillID) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    return skill ? float(skill->behaviorTime) * 0.001f : 0;
}

}  // namespace client
