// What a creature is told to do. One command runs in each layer: 0 is what it does, 1 is how it moves.
#pragma once

#include "client/action/command/Command.h"
#include "client/entity/creature/CreatureBuffs.h"

namespace client {

enum class eWalkCommandResult : int32_t { eArrived = 0, eOK = 1, eError = 2, eBlockBySkill = 3 };

class CreatureCommands : public CreatureBuffs {
public:
    LATER virtual void RunCommand(CommandPtr command) {}
    LATER virtual eWalkCommandResult CommandWalk(const Vec3& pos, bool isJoyStickMove, int animatorID) {
        return eWalkCommandResult::eError;
    }
    LATER eWalkCommandResult CommandWalk(const Vec3& pos, int animatorID) {
        return CommandWalk(pos, false, animatorID);
    }
    LATER bool Walk(const Vec3& pos, int animatorID) { return false; }
    LATER eWalkCommandResult CommandWalkXZ(float x, float y, float z, int animatorID) {
        return eWalkCommandResult::eError;
    }
    LATER virtual bool RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) { return false; }
    LATER virtual bool CommandServerWalk(const Vec3& pos, int animatorID, bool IsDirectional) { return false; }
    LATER virtual bool CommandServerShiftMove(const Vec3& pos, int animatorID, bool IsDirectional) { return false; }
    LATER virtual bool ServerMove(const Vec3& pos) { return false; }
    LATER virtual bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                                       bool isTeleportPoint) {
        return false;
    }
    LATER virtual void OnCommandTeleportComplete() {}
    LATER virtual bool CommandBeCapture(int bid, int killTime) { return false; }
    LATER virtual bool CommandDead(bool kick, int dispear, int64_t killer) { return false; }
    LATER virtual void OnCommandDeadComplete() {}
    LATER virtual bool CommandRelive() { return false; }
    LATER virtual bool CommandBorn() { return false; }
    LATER virtual void OnCommanBornComplete() {}
    LATER virtual void OnWalkCommandComplete() {}
    LATER virtual void CommandAIChase() {}
    LATER virtual bool CommandIdle() { return true; }
    LATER virtual bool CommandSwitchWeapon() { return false; }
    LATER virtual void CommandCollection(int nActionID) {}
    LATER virtual bool CommandAny(int id, int p, const std::vector<Variant>& variables) { return false; }
    // Answers the command's number.
    LATER virtual int CommandAny(int id, int p, std::function<void()> update, std::function<void()> end,
                                 std::function<void()> complete) {
        return 0;
    }
    int CommandAny(int id, int p) override { return CommandAny(id, p, nullptr, nullptr, nullptr); }
    LATER virtual void CommandHitReact(bool hitFlow) {}
    LATER bool CommandTurn(float dir) { return false; }

    LATER virtual bool StopCommand(int layer, Command* stopBy) { return false; }
    LATER void StopMainCommand() {}
    LATER virtual void StopMoveCommand(bool restoreIdle) {}
    LATER void StopMove(bool restoreIdle, bool stopTween) {}
    LATER void StopAllCommands() {}

    LATER virtual bool OnCommandEvent(eCommandEvent event, int paramID) { return false; }
    LATER virtual void SendCommandMessage(eCommandType type, eCommandMessage msg, int id, int param) {}
    LATER bool CanOverrideCommand(int p) const { return false; }
    LATER bool CanOverrideCommand(int p, int skillID) const { return false; }
    LATER eWalkCommandResult CanRunWalkCommand() const { return eWalkCommandResult::eError; }
    LATER Command* CurrentMainCommand() const { return nullptr; }
    LATER int RunningMainCommandType() const { return -1; }
    LATER Vec3 moveTargetPosition() const { return {}; }
    LATER bool IsWalkingTo(const Vec3& pos, float srqMagnitude) const { return false; }
    LATER bool IsMovingTo(const Vec3& pos, float srqMagnitude) const { return false; }
    // Where a blow throws it.
    LATER virtual bool GetKickable(const Vec3& dst, bool kickout, float& x, float& z) { return false; }

    // Behaviours on action runners
    LATER bool DoBehavior(int btype, int behaviorid) { return false; }
    LATER ActionRunner* SetupActionManager(int btype, int behaviorid) { return nullptr; }
    LATER ActionRunner* mainActionRunner() { return nullptr; }
    LATER ActionRunner* GetRuntimeActionRunner(int tag) { return nullptr; }
    LATER void DisableRuntimeActionRunner() {}
    LATER bool CanWalk() const { return true; }
    LATER bool CanUseSkill() const { return true; }
    LATER bool CanAttack() const { return true; }

    BOOST_DESCRIBE_CLASS(CreatureCommands, (CreatureBuffs), (), (), ())
};

}  // namespace client
