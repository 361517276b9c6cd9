// The living entity: player, monster, NPC, pet, drop, trap. What it can do lies in three layers, each in a file of its own:
//
//     CreatureCore (its modules, its lives, what it is up to) > CreatureBody (what one sees) > Creature (what it is told)
//
// A layer reaches what lies above it through self(). Kinds (kinds/) override what they do differently. Rooms below know
// creatures as ICreature, and whoever remembers one holds its CreaturePtr.
//
// What can stand beside the creature is no layer but a part of it (README.md says how to make one):
//
//     creature.sign().SetChat("Wolves!");
//     creature.skills().RunUsableSkill(-1, -1);
//     creature.buffs().AddClientBuff(1203);
//     creature.mount().UnMount(true);
//
// It is told by commands. One runs in each layer of them: 0 is what it does, 1 is how it moves. A new command takes the
// place of the old; its issuer asks before whether it may:
//
//     if (wolf.Walk(hero.GetPosition3D(), 1)) ...
//     if (wolf.CanOverrideCommand(priority)) wolf.RunCommand(std::move(dance));
//
// Creatures are reused. What a life may leave behind stands in plain structs named ...Life, which begin anew with each.
#pragma once

#include "client/entity/commands/CommandTypes.h"
#include "client/entity/creature/CreatureBody.h"
#include "client/entity/hits/ActorEasyCollider2D.h"

namespace client {

class ActionRunner;
class AnyCommand;

enum class eWalkCommandResult : int32_t { eArrived = 0, eOK = 1, eError = 2, eBlockBySkill = 3 };

// What each life begins with.
struct CreatureCommandsLife {
    bool m_IsDeadCommandRunning = false;
    int m_DeadBehavior = -1, m_DisappearBehavior = -1;  // -1: the usual ones
};

class Creature : public CreatureBody, public CreatureCommandsLife, public IBuffTriggerOnAnimator {
public:
    // How it looks for others around it.
    ActorEasyCollider2D& actorEasyCollider2D() {
        if (!m_ActorEasyCollider2D) m_ActorEasyCollider2D = std::make_unique<ActorEasyCollider2D>(*this);
        return *m_ActorEasyCollider2D;
    }

    // ---- what scripts and animations reach here of its parts. 0: a buff that has to wait for the body.
    void SetSkillUsageCD(int skillId, float cd);
    void RemoveEffect(const std::vector<int>& stateEffectSlots);
    int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) override;
    void RemoveBuffOnStateExit(int64_t handle) override;

    // ---- at named points of its body it carries others, and is carried (CreatureHookModule)
    bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) override;
    void OnHook(TransformHook& hook, ICreature& carrier) override;
    void OnUnHook(ICreature& carrier) override;

    virtual void RunCommand(CommandPtr command);

    // ---- walks
    virtual eWalkCommandResult CommandWalk(const Vec3& pos, bool isJoyStickMove, int animatorID);
    eWalkCommandResult CommandWalk(const Vec3& pos, int animatorID) { return CommandWalk(pos, false, animatorID); }
    // True when it is there already, too.
    bool Walk(const Vec3& pos, int animatorID);
    eWalkCommandResult CommandWalkXZ(float x, float y, float z, int animatorID);
    virtual bool RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID);
    virtual bool CommandServerWalk(const Vec3& pos, int animatorID, bool IsDirectional) { return ServerMove(pos); }
    bool CommandServerShiftMove(const Vec3& pos, int animatorID, bool IsDirectional) { return ServerMove(pos); }
    virtual bool ServerMove(const Vec3& pos);
    virtual void OnWalkCommandComplete() {}
    void RunWalkAnimator();  // as fast as it walks
    void RunIdleAnimator();
    void SendNextPosToServer(const Vec3& start);  // of the way it walks

    // ---- teleports
    virtual bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw, bool isTeleportPoint);
    virtual void OnCommandTeleportComplete();
    virtual void HandleTeleportFinish(uint32_t type, int actionid) {}  // the server has sent it there
    // There at once, unless it only waited to be taken out of the world. Below 0: direction and camera stay.
    void TeleportImmediate(int dir, float x, float z, int camYaw, bool resetCameraPositionNow);

    // ---- life and death
    virtual bool CommandBorn() { return false; }
    virtual void OnCommanBornComplete() {}
    virtual bool CommandDead(bool kick, int dispear, int64_t killer);
    virtual void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer);
    virtual void OnCommandDeadComplete();
    // Undoes what its death has done to it, also when nobody saw it die.
    virtual void EndDeath() { m_IsDeadCommandRunning = false; }
    virtual bool CommandRelive();
    bool CommandBeCapture(int bid, int killTime);
    // Some things people do only once they can be seen.
    virtual bool IsBodyLoaded() const { return true; }

    // ---- what scripts, buffs and blows make it do
    // Answer the command's guid. `update` decides alone when it ends, if given.
    int CommandAny(int id, int p) override { return CommandAny(id, p, nullptr, nullptr, nullptr); }
    virtual int CommandAny(int id, int p, std::function<bool(AnyCommand&)> update, std::function<void()> end,
                           std::function<void()> complete);
    void CommandCollection(int nActionID);
    void CommandHitReact(bool hitFlow);
    void DOHitReactAnimation();
    bool CommandTurn(float dir);
    virtual bool CommandIdle() { return true; }
    virtual bool CommandSwitchWeapon() { return false; }

    // ---- the states of its mind on the server
    void EnterServerAIState(uint32_t AIType, int64_t target, int extra0);
    void LeaveServerAIState(uint32_t AIType);

    // ---- stopping
    bool StopCommand(int layer, Command* stopBy);
    void StopMainCommand() { StopCommand(0, nullptr); }
    virtual void StopMoveCommand(bool restoreIdle);
    void StopMove(bool restoreIdle, bool stopTween);
    void StopAllCommands();

    // ---- word for those that run
    virtual bool OnCommandEvent(eCommandEvent event, int paramID);
    void SendCommandMessage(eCommandType type, eCommandMessage msg, int id, int param);

    // ---- who may take the main command's place
    bool CanOverrideCommand(int p) const;
    bool CanOverrideCommand(int p, int skillID) const;
    // Stops a cast that is as good as over.
    eWalkCommandResult CanRunWalkCommand();

    Command* CurrentMainCommand() const;  // also one that is ready for the next
    int RunningMainCommandType() const;   // -1: none
    Vec3 moveTargetPosition() const;
    bool IsWalkingTo(const Vec3& pos, float srqMagnitude) const;
    bool IsMovingTo(const Vec3& pos, float srqMagnitude) const;
    // Where a blow from `dst` throws it, so many metres.
    bool GetKickable(const Vec3& dst, float kickout, float& x, float& z);

    // ---- behaviours on action runners
    bool DoBehavior(int btype, int behaviorid);
    bool DoBehavior(int behaviorid);  // beside what the main runner does
    ActionRunner* SetupActionManager(int btype, int behaviorid);
    ActionRunner* mainActionRunner();
    ActionRunner* GetRuntimeActionRunner(int tag);
    void DisableRuntimeActionRunner();
    template <class T>  // a number, a flag, a text or a place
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
