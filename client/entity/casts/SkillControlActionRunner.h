// Plays a cast that the server told: a graph that code put together for this once, and the cast it shows. The host
// ticks all of them and gives each back when it ends.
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
    // Its nodes find their creatures in the cast.
    void Enable() override { Start(nullptr); }
    const SkillControllProtocolData* data() const { return m_Data.get(); }
    void OnRecycle() override;

private:
    // The steps of a cast clean up nothing.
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
