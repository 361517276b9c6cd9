#include "client/entity/commands/AnyCommand.h"

#include "client/action/ActionDefine.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"

namespace client {

void AnyCommand::Init(Creature& cc, int id, int p, int skid) {
    Begin(cc, p);
    mBehaviorID = id;
    mExtraID = skid;
}

void AnyCommand::OnStart() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    const bool isLoaded = LoadBehavior(runner, mBehaviorID, mExtraID);
    if (isLoaded && onStartCallback) onStartCallback(*this, *runner);
    StartBehavior(runner, isLoaded);
}

eCommandState AnyCommand::OnUpdate() {
    if (!mUpdateCallback) return OnBehaviorUpdate();
    return m_CommandState = mUpdateCallback(*this) ? eCommandState::eSuccess : eCommandState::eRunning;
}

void AnyCommand::OnEnd() {
    Command::OnEnd();
    if (const auto callback = std::exchange(mOnEndCallback, nullptr)) callback();
}
void AnyCommand::OnComplete() {
    if (mOnCompleteCallback) mOnCompleteCallback();
}

void AnyCommand::Reset() {
    mUpdateCallback = nullptr;
    onStartCallback = nullptr;
    mOnEndCallback = mOnCompleteCallback = nullptr;
    mCommandTag = eCommandTag::eNone;
    Command::Reset();
}

bool HitReactCommand::OnCommandEvent(eCommandEvent event, int) {
    if (event == eCommandEvent::eHitRecat) m_Creature->DOHitReactAnimation();
    return true;
}

void FlowReactCommand::OnStart() {
    ActionRunner* runner = m_Creature->GetRuntimeActionRunner(0);
    const skillaction* action = SkillModel::GetSkillAction(mExtraID);
    const bool isLoaded = action && LoadBehavior(runner, action->flowBehavior, mExtraID);
    if (isLoaded) runner->SetSharedVariable(F_DURATION, float(action->kickFlyTime) * 0.001f);
    StartBehavior(runner, isLoaded);
}

void CollectCommand::OnComplete() {
    m_Creature->LeaveAnimation();
    AnyCommand::OnComplete();
}

}  // namespace client
