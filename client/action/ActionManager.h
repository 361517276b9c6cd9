// Runs action graphs on any scene object, such as models in UI windows or actors of cut-scenes.
//
//     ActionManager& manager = object.AddComponent<ActionManager>();
//     manager.SetRootAction("show_bow");
//     manager.SetSharedVariable(B_ISDETECTGROUND, false);
//     manager.EnableAction();
#pragma once

#include "client/action/ActionRunner.h"
#include "engine/core/Component.h"

namespace client {

class ActionManager : public Component {
public:
    std::string id;

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    // Returns the runner after stopping its current run.
    ActionRunner& GetFreeActionRunner();
    ActionRunner& SetRootAction(const std::string& graph);
    template <class T>
    void SetSharedVariable(int key, T value) {
        CurrentActionRunner().SetSharedVariable(key, std::move(value));
    }
    virtual void EnableAction();
    void DisableAction();
    // Starts a behaviour from the table of common behaviours. Returns false if the table has no such row.
    bool Run(int behaviorID);

    ActionRunner& CurrentActionRunner();
    bool hasRunner() const { return m_CurrentActionRunner != nullptr; }
    ActionStatus CurrentActionStatus() const {
        return m_CurrentActionRunner ? m_CurrentActionRunner->CurrentTaskStatus() : ActionStatus::Inactive;
    }

    BOOST_DESCRIBE_CLASS(ActionManager, (Component), (id, DisableAction, Run), (), ())

protected:
    virtual Ref<Creature> owner() const;

private:
    ActionRunnerPtr m_CurrentActionRunner;
};

}  // namespace client
