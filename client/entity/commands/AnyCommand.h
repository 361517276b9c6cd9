// Plays a behaviour on request, such as one started by a script, a hit or a turn. The caller can decide when it ends,
// and be notified of the end.
//
//     auto dance = CommandPool::Spawn<AnyCommand>();
//     dance->Init(hero, 3001, 0, 0);
//     dance->SetEndCallback([] { LogInfo("danced"); });
//     hero.RunCommand(std::move(dance));
#pragma once

#include "client/entity/commands/CommandPool.h"

namespace client {

class AnyCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eAnyCommand;
    using UpdateCallback = std::function<bool(AnyCommand& command)>;
    using OnStartCallback = std::function<void(AnyCommand& command, ActionRunner& runner)>;

    explicit AnyCommand(eCommandType type = Type) : Command(type) {}

    // Plays the behaviour `id` of the skill `skid`, or a common behaviour if `skid` is 0.
    void Init(Creature& cc, int id, int p, int skid);
    // If set, only this callback decides when the command ends: true means success.
    void SetUpdateCallback(UpdateCallback callback) { mUpdateCallback = std::move(callback); }
    // Called when the behaviour is loaded, before it starts.
    void SetStartCallback(OnStartCallback callback) { onStartCallback = std::move(callback); }
    void SetEndCallback(std::function<void()> callback) { mOnEndCallback = std::move(callback); }
    // Called at the end, also if the command was stopped.
    void SetCompleteCallback(std::function<void()> callback) { mOnCompleteCallback = std::move(callback); }
    void SetCommandTag(eCommandTag tag) { mCommandTag = tag; }
    eCommandTag CommandTag() const override { return mCommandTag; }

    void Reset() override;

protected:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnEnd() override;
    void OnComplete() override;

    int mBehaviorID = 0, mExtraID = 0;

private:
    UpdateCallback mUpdateCallback;
    OnStartCallback onStartCallback;
    std::function<void()> mOnEndCallback, mOnCompleteCallback;
    eCommandTag mCommandTag = eCommandTag::eNone;
};

class HitReactCommand : public AnyCommand {
public:
    static constexpr eCommandType Type = eCommandType::eHitReactCommand;
    HitReactCommand() : AnyCommand(Type) {}
    // If the creature is hit again, only the hit animation is repeated.
    bool OnCommandEvent(eCommandEvent event, int paramID) override;
};

// Throws the creature through the air after a hit. The flight runs beside the main runner's behaviour.
class FlowReactCommand : public AnyCommand {
public:
    static constexpr eCommandType Type = eCommandType::eFlowReactCommand;
    FlowReactCommand() : AnyCommand(Type) {}

private:
    void OnStart() override;
};

class CollectCommand : public AnyCommand {
public:
    static constexpr eCommandType Type = eCommandType::eCollectCommand;
    CollectCommand() : AnyCommand(Type) {}

private:
    void OnComplete() override;
};

}  // namespace client
