// A living entity: player, monster, NPC, pet, drop or trap. Its operations are divided into three layers, each in a
// file of its own:
//
//     CreatureCore (modules, lifecycle, state) > CreatureBody (model, appearance) > Creature (commands)
//
// A layer reaches the operations of the layers above it through self(). The subclasses in kinds/ override what differs
// between kinds of creatures. Lower modules know creatures as ICreature; code that keeps a creature beyond one call
// stores its CreaturePtr.
//
// Subjects that can be separated from the creature are parts instead of layers (README.md tells how to add one):
//
//     creature.sign().SetChat("Wolves!");
//     creature.skills().RunUsableSkill(-1, -1);
//     creature.buffs().AddClientBuff(1203);
//     creature.mount().UnMount(true);
//
// Creatures act by commands. There are two command layers with one running command each: 0 for the main action, 1 for
// movement. A new command replaces the running one without checking priorities, so the caller checks them first:
//
//     if (wolf.Walk(hero.GetPosition3D(), 1)) ...
//     if (wolf.CanOverrideCommand(priority)) wolf.RunCommand(std::move(dance));
//
// Creatures are pooled. State that must not survive a return to the pool is kept in plain structs named ...Life, which
// are reset on every reuse.
#pragma once

#include "client/entity/commands/CommandTypes.h"
#include "client/entity/creature/CreatureBody.h"
#include "client/entity/hits/ActorEasyCollider2D.h"

namespace client {

class ActionRunner;
class AnyCommand;

enum class eWalkCommandResult : int32_t { eArrived = 0, eOK = 1, eError = 2, eBlockBySkill = 3 };

// State that is reset whenever the creature is taken from the pool.
struct CreatureCommandsLife {
    bool m_IsDeadCommandRunning = false;
    bool m_HasDied = false;                             // stays true after the death animation, until it is revived
    int m_DeadBehavior = -1, m_DisappearBehavior = -1;  // -1: the default behaviour
};

class Creature : public CreatureBody, public CreatureCommandsLife, public IBuffTriggerOnAnimator {
public:
    // Finds other creatures in an area around this one.
    ActorEasyCollider2D& actorEasyCollider2D() {
        if (!m_ActorEasyCollider2D) m_ActorEasyCollider2D = std::make_unique<ActorEasyCollider2D>(*this);
        return *m_ActorEasyCollider2D;
    }

    // ---- called by scripts and animations, forwarded to the parts. AddBuffOnStateEnter returns 0 if the buff has to
    // wait for the model.
    void SetSkillUsageCD(int skillId, float cd);
    void RemoveEffect(const std::vector<int>& stateEffectSlots);
    int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) override;
    void RemoveBuffOnStateExit(int64_t handle) override;

    // ---- carrying other creatures and being carried (CreatureHookModule)
    bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) override;
    void OnHook(TransformHook& hook, ICreature& carrier) override;
    void OnUnHook(ICreature& carrier) override;

    virtual void RunCommand(CommandPtr command);

    // ---- walking
    virtual eWalkCommandResult CommandWalk(const Vec3& pos, bool isJoyStickMove, int animatorID);
    eWalkCommandResult CommandWalk(const Vec3& pos, int animatorID) { return CommandWalk(pos, false, animatorID); }
    // Starts a walk to `pos`. Returns true if the creature now walks or is already there.
    bool Walk(const Vec3& pos, int animatorID);
    eWalkCommandResult CommandWalkXZ(float x, float y, float z, int animatorID);
    virtual bool RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID);
    virtual bool CommandServerWalk(const Vec3& pos, int animatorID, bool IsDirectional) { return ServerMove(pos); }
    bool CommandServerShiftMove(const Vec3& pos, int animatorID, bool IsDirectional) { return ServerMove(pos); }
    virtual bool ServerMove(const Vec3& pos);
    virtual void OnWalkCommandComplete() {}
    void RunWalkAnimator();  // plays the walk animation at a speed that fits the walking speed
    void RunIdleAnimator();
    void SendNextPosToServer(const Vec3& start);  // reports the walk to the next corner of the path

    // ---- teleports
    virtual bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw, bool isTeleportPoint);
    virtual void OnCommandTeleportComplete();
    // called when the server has ordered a teleport, before the creature is moved
    virtual void HandleTeleportFinish(uint32_t type, int actionid) {}
    // Teleports the creature at once. If its removal was only waiting for the end of the teleport, it is removed
    // instead. A negative `dir` or `camYaw` leaves the direction or the camera unchanged.
    void TeleportImmediate(int dir, float x, float z, int camYaw, bool resetCameraPositionNow);

    // ---- birth and death
    virtual bool CommandBorn() { return false; }
    virtual void OnCommanBornComplete() {}
    virtual bool CommandDead(bool kick, int dispear, int64_t killer);
    virtual void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer);
    virtual void OnCommandDeadComplete();
    // Undoes the effects of death on the creature, also if it was already dead when it came into sight.
    virtual void EndDeath() { m_IsDeadCommandRunning = m_HasDied = false; }
    virtual bool CommandRelive();
    // Ends a revival. If it was interrupted, or if the model has no animation for it, the creature would go on lying
    // there, with the animation `lying`.
    void StandUp(int lying);
    bool CommandBeCapture(int bid, int killTime);
    // Returns whether the model is loaded; players delay some actions until then.
    virtual bool IsBodyLoaded() const { return true; }

    // ---- actions started by scripts, buffs and hits
    // Both functions run an action and return the command's guid. If `update` is given, it alone decides when the
    // command ends.
    int CommandAny(int id, int p) override { return CommandAny(id, p, nullptr, nullptr, nullptr); }
    virtual int CommandAny(int id, int p, std::function<bool(AnyCommand&)> update, std::function<void()> end,
                           std::function<void()> complete);
    void CommandCollection(int nActionID);
    void CommandHitReact(bool hitFlow);
    void DOHitReactAnimation();
    bool CommandTurn(float dir);
    virtual bool CommandIdle() { return true; }
    virtual bool CommandSwitchWeapon() { return false; }

    // ---- states of the server's AI
    void EnterServerAIState(uint32_t AIType, int64_t target, int extra0);
    void LeaveServerAIState(uint32_t AIType);

    // ---- stopping commands
    bool StopCommand(int layer, Command* stopBy);
    void StopMainCommand() { StopCommand(0, nullptr); }
    virtual void StopMoveCommand(bool restoreIdle);
    void StopMove(bool restoreIdle, bool stopTween);
    void StopAllCommands();

    // ---- events and messages for running commands
    virtual bool OnCommandEvent(eCommandEvent event, int paramID);
    void SendCommandMessage(eCommandType type, eCommandMessage msg, int id, int param);

    // ---- checks whether a new command may replace the main command
    bool CanOverrideCommand(int p) const;
    bool CanOverrideCommand(int p, int skillID) const;
    // Returns whether the creature can walk now, or why not. Also stops the current skill if it forbids walking but
    // already allows the next command.
    eWalkCommandResult CanRunWalkCommand();

    // returns the command even if it already allows the next one; see RunningMainCommand
    Command* CurrentMainCommand() const;
    int RunningMainCommandType() const;  // -1 if no main command is running
    Vec3 moveTargetPosition() const;
    bool IsWalkingTo(const Vec3& pos, float srqMagnitude) const;
    bool IsMovingTo(const Vec3& pos, float srqMagnitude) const;
    // Returns in `x` and `z` where a hit from `dst` throws this creature, `kickout` metres away; false if it can't be
    // thrown.
    bool GetKickable(const Vec3& dst, float kickout, float& x, float& z);

    // ---- behaviours, played by action runners
    bool DoBehavior(int btype, int behaviorid);
    // plays the behaviour on another runner, at the same time as that of the main runner
    bool DoBehavior(int behaviorid);
    ActionRunner* SetupActionManager(int btype, int behaviorid);
    ActionRunner* mainActionRunner();
    ActionRunner* GetRuntimeActionRunner(int tag);
    void DisableRuntimeActionRunner();
    template <class T>  // T: int, bool, std::string or Vec3
    void SetActionModuleSharedVariable(int key, T value);

    bool CanWalk() const;
    bool CanUseSkill() const;
    bool CanAttack() const;

    void BeginLife() override {
        CreatureBody::BeginLife();
        Renew<CreatureCommandsLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(Creature, (CreatureBody),
                         (SetSkillUsageCD, RemoveEffect, AddBuffOnStateEnter, RemoveBuffOnStateExit), (), ())

private:
    std::unique_ptr<ActorEasyCollider2D> m_ActorEasyCollider2D;
};

}  // namespace client
