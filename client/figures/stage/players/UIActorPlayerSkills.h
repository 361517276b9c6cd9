// Plays skills and action graphs on a character preview.
#pragma once

#include "client/figures/stage/players/UIActorPlayerTurning.h"

namespace client {

class ActionManager;

class UIActorPlayerSkills : public UIActorPlayerTurning {
public:
    std::function<void(int status)> onSkillComplete;  // `status` is an ActionStatus

    // These do nothing until the body has loaded.
    void UseSkill(int animatorID, int skillID, bool isForceUpdate);
    void RunBehavior(int behaviorID);
    // Plays the skill as soon as the body has loaded, unless another model is requested before.
    void UseSkillOnceLoaded(int skillID);
    bool PlaySkillAction(int skillID);
    void DisableSkillAction();
    void RemoveSkillAction() { DisableSkillAction(); }
    bool CheckSkillIsRunning() const;
    static float GetSkillBehaviorTreeRunTime(int skillID);  // seconds

    void ChangeModel(int modelID, int poseID, int animationID, float updateDelta) override;
    void ChangeBody(int modelID) override;

    BOOST_DESCRIBE_CLASS(UIActorPlayerSkills, (UIActorPlayerTurning), (), (), ())

protected:
    void DressBody() override;

private:
    ActionManager& Manager() const;
    int waitingSkill_ = 0;
};

}  // namespace client
