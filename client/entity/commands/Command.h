// An action of a creature that takes time, such as walking, casting, dying or playing a behaviour. A creature runs one
// command in each layer; a new one replaces the old. Commands are pooled:
//
//     CommandHolder<AnyCommand> dance = CommandPool::Spawn<AnyCommand>();      // with a new guid
//     dance->Init(hero, 3001, CommandDefines::commandPrioritySetting.None, 0);
//     hero.RunCommand(std::move(dance));
//
// Destroying the holder returns the command to its pool. Code that keeps a pointer across frames must also keep the
// guid: if it differs, the command is in use for something else.
//
// Lifecycle: `OnAwake` when the command enters its layer, then `OnStart`, and `OnUpdate` in every frame. After success
// or failure `OnEnd` and `OnComplete` are called; if the command is stopped or replaced, `OnStop` and `OnComplete`.
#pragma once

#include "client/action/ActionRunner.h"
#include "client/entity/commands/CommandTypes.h"
#include "engine/math/Vec.h"

namespace client {

// Implemented by commands that move the creature to a position.
class ICommandSupportMove {
public:
    virtual bool isMoving() const = 0;
    virtual Vec3 moveTargetPosition() const = 0;
    // Whether to report the position to the server if the command is stopped on the way.
    bool syncPositionWhenStoped = false;

protected:
    ~ICommandSupportMove() = default;
};

class Command {
public:
    explicit Command(eCommandType type) : m_Type(type) {}
    Command(const Command&) = delete;
    virtual ~Command() = default;

    int guid = 0;
    eCommandType CommandType() const { return m_Type; }
    eCommandState CommandState() const { return m_CommandState; }
    bool IsReadyForNextCommand() const { return m_IsReadyForNextCommand; }
    virtual int GetPriority() const { return m_Priority; }

    virtual int CommandLayer() const { return 0; }
    virtual bool isSkill() const { return false; }
    virtual bool IsChannelCommand() const { return false; }
    virtual eCommandTag CommandTag() const { return eCommandTag::eNone; }
    // For casts: whether the creature can walk at the same time.
    virtual bool CanWalk() const { return false; }
    virtual ICommandSupportMove* supportMove() { return nullptr; }

    // Functions that the command's owner calls: the creature's CommandModule or a parent command.
    virtual void OnAwake() {}
    eCommandState Update();
    virtual void OnCommandStop(Command* stopByCommand);
    virtual void OnCommandComplete();
    virtual bool OnCommandEvent(eCommandEvent event, int paramID) { return true; }
    virtual bool SendMessage(eCommandMessage message, eCommandType type, int id, int param) { return true; }
    virtual void OnRemoveBuff(int buffID) {}
    virtual void Reset();

    // Lets the next update call `OnStart` again.
    void Restart() { m_IsStarted = false; }

    // Returns the playback speed of the walk animation that fits the creature's speed.
    static float WalkFactor(const Creature& creature, float slowest, float fastest);

    // Keeps a command from returning to its pool during one of its own functions.
    class InUse {
    public:
        explicit InUse(Command& command) : command_(command) { ++command_.inUse_; }
        ~InUse();

    private:
        Command& command_;
    };

protected:
    virtual void OnStart() {}
    virtual eCommandState OnUpdate() { return m_CommandState; }
    virtual void OnEnd();
    virtual void OnStop(Command* nextCommand);  // `nextCommand` is null if no other command replaces this one
    virtual void OnComplete() {}
    // Derives the command's state from the state of its behaviour.
    virtual eCommandState OnBehaviorUpdate();

    void Begin(Creature& creature, int priority);

    // Loads a behaviour of a skill, or a common one if `skillID` is below 1. Returns false if it doesn't exist.
    static bool LoadBehavior(ActionRunner* runner, int behaviorID, int skillID = 0);
    // Starts the loaded behaviour. If nothing was loaded, the command fails.
    void StartBehavior(ActionRunner* runner, bool isLoaded);
    void DOStopActionManager();

    Ref<Creature> m_Creature;
    eCommandState m_CommandState = eCommandState::eNone;
    bool m_IsStarted = false;
    ActionRun m_ActionRunner;
    int m_Priority = 0;
    bool m_IsReadyForNextCommand = false;

private:
    friend struct ReturnCommand;

    void CallHook(const std::function<void()>& hook) const;

    const eCommandType m_Type;
    int inUse_ = 0;
    bool isReturned_ = false;
};

}  // namespace client
