// Plays a behaviour for one occasion: a script's wish, a hit, a turn. Who issues it may decide its end, and hear of it.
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

    // A common behaviour, or that of a skill when `skid` names one.
    void Init(Creature& cc, int id, int p, int skid);
    // When it is there, it alone decides the end: true succeeds.
    void SetUpdateCallback(UpdateCallback callback) { mUpdateCallback = std::move(callback); }
    // The behaviour is loaded and not yet started.
    void SetStartCallback(OnStartCallback callback) { onStartCallback = std::move(callback); }
    void SetEndCallback(std::function<void()> callback) { mOnEndCallback = std::move(callback); }
    // Also when it is stopped.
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
    // The next hit only shakes it once more.
    bool OnCommandEvent(eCommandEvent event, int paramID) override;
};

// A skill throws it: the flight plays beside what its main runner does.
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
