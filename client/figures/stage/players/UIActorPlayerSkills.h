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
    bool PlaySkillAction(int skillID);
    void DisableSkillAction();
    void RemoveSkillAction() { DisableSkillAction(); }
    bool CheckSkillIsRunning() const;
    static float GetSkillBehaviorTreeRunTime(int skillID);  // seconds

    BOOST_DESCRIBE_CLASS(UIActorPlayerSkills, (UIActorPlayerTurning), (), (), ())

private:
    ActionManager& Manager() const;
};

}  // namespace client
