// What a creature does over time: walk, cast, die, play a scripted behaviour. It runs one command in each layer, and a
// new one takes the place of the old. Commands are reused:
//
//     CommandHolder<AnyCommand> dance = CommandPool::Spawn<AnyCommand>();      // with a new guid
//     dance->Init(hero, 3001, CommandDefines::commandPrioritySetting.None, 0);
//     hero.RunCommand(std::move(dance));
//
// Whoever lets go of a command gives it back to its pool. Who remembers one across frames remembers its guid as well:
// when that differs, it serves somebody else.
//
// A life: `OnAwake` as it enters its layer, `OnStart` and then `OnUpdate` frame by frame. When it has failed or
// succeeded come `OnEnd` and `OnComplete`; when it is stopped or replaced, `OnStop` and `OnComplete`.
#pragma once

#include "client/action/ActionRunner.h"
#include "client/entity/commands/CommandTypes.h"
#include "engine/math/Vec.h"

namespace client {

// Commands that take the creature to a point.
class ICommandSupportMove {
public:
    virtual bool isMoving() const = 0;
    virtual Vec3 moveTargetPosition() const = 0;
    // Tells the server where it stopped when it is stopped on its way.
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
    // Of casts: the creature may walk beside it.
    virtual bool CanWalk() const { return false; }
    virtual ICommandSupportMove* supportMove() { return nullptr; }

    // Driven by whoever holds it.
    virtual void OnAwake() {}
    eCommandState Update();
    virtual void OnCommandStop(Command* stopByCommand);
    virtual void OnCommandComplete();
    virtual bool OnCommandEvent(eCommandEvent event, int paramID) { return true; }
    virtual bool SendMessage(eCommandMessage message, eCommandType type, int id, int param) { return true; }
    virtual void OnRemoveBuff(int buffID) {}
    virtual void Reset();

    // `OnStart` comes once more.
    void Restart() { m_IsStarted = false; }

    // How fast its walk animation plays for the speed it has.
    static float WalkFactor(const Creature& creature, float slowest, float fastest);

    // Keeps a command whole while one of its operations is under way, whatever that does to it.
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
    virtual void OnStop(Command* nextCommand);  // none when nothing takes its place
    virtual void OnComplete() {}
    // The state that the behaviour's run gives.
    virtual eCommandState OnBehaviorUpdate();

    void Begin(Creature& creature, int priority);

    // A behaviour on a runner of the creature. Of a skill, or a common one when that is below 1; false without such a
    // row.
    static bool LoadBehavior(ActionRunner* runner, int behaviorID, int skillID = 0);
    // Starts what was loaded; without anything the command fails.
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
