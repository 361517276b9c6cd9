// Plays a cast reported by the server. Owns the action graph, which was built for this cast, and the cast's data. The
// host component updates all runners and returns each to its pool at the end.
//
//     auto runner = SkillControlActionRunner::Alloc();
//     runner->SetRootAction(std::move(root), std::move(cast));
//     host.AddAction(std::move(runner));
#pragma once

#include "client/action/ActionRunner.h"
#include "client/entity/casts/SkillControllProtocolData.h"

namespace client {

class SkillControlActionRunner final : public ActionRunner {
public:
    using Holder = std::unique_ptr<SkillControlActionRunner, ReturnActionRunner>;

    static Holder Alloc() { return Holder(ObjectRecyclablePool<SkillControlActionRunner>::Get().release()); }

    void SetRootAction(ActionPtr root, SkillDataPtr data);
    // Starts the action graph without an owner, since its actions get their creatures from the cast's data.
    void Enable() override { Start(nullptr); }
    const SkillControllProtocolData* data() const { return m_Data.get(); }
    void OnRecycle() override;

private:
    // Only ends the root action, since the actions of a cast need no cleanup.
    void OnActionUpdateComplete() override;
    void ReturnToPool() override;

    SkillDataPtr m_Data;
};

class SkillControlActionRunnerBriskBehaviour : public Component {
public:
    void AddAction(ActionRunnerPtr runner);
    void Update() override;
    void GetActionView(std::vector<ActionView>& view) const;
    int runningCount() const { return int(m_RunnerList.size()); }

    BOOST_DESCRIBE_CLASS(SkillControlActionRunnerBriskBehaviour, (Component), (), (), ())

private:
    std::vector<ActionRunnerPtr> m_RunnerList;
};

}  // namespace client
