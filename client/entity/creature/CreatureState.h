// What a creature is up to: target, owner, conditions, place, capsule, and its view for developers.
#pragma once

#include "client/entity/creature/MovableSceneObject.h"

namespace client {

class Command;

class CreatureState : public MovableSceneObject {
public:
    // Target and owner
    LATER virtual std::shared_ptr<CreaturePtr> CurrentTargetPtr() const { return nullptr; }
    LATER Creature* CurrentTarget() const { return nullptr; }
    LATER void SetCurrentTarget(int64_t handle, bool postMessage) {}
    LATER void SetCurrentTarget(Creature* creature, bool postMessage) {}
    LATER virtual void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) {}
    LATER bool FindOwner(Creature*& ownerCreature) {
        ownerCreature = nullptr;
        return false;
    }
    LATER virtual int GetSwitchPriority() const { return 0; }
    LATER void RefreshHUDCondition() {}

    // Conditions: members of eAbnormalConditions
    LATER bool IsTeleporting() const { return false; }
    LATER void SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent = true) {}
    LATER bool GetAbnormalCondition(uint32_t condition) const { return false; }
    LATER uint32_t CheckAbnormalCondition(uint32_t flag) const { return 0; }
    LATER bool hasStateModule() const { return false; }
    LATER int logicState() const { return 0; }
    LATER void SetLogicState(int state) {}

    // What runs. None of these makes a command module.
    LATER Command* RunningMoveCommand() const { return nullptr; }
    LATER bool IsWalking() const { return false; }
    LATER bool IsRunningMoveCommand() const { return false; }
    LATER bool IsRunningMainCommand() const { return false; }
    LATER bool IsIdle() const { return true; }
    LATER bool CanLogicallyMount() const { return false; }

    // Place, in metres
    LATER void SetLocationXZ(float fx, float fz) {}
    LATER virtual void SetLocationXZCMeter(int nx, int nz) {}
    LATER virtual void ResetLocationFromServer(float x, float z) {}
    LATER void SetPositionAndRotation(const Vec3& pos, const Vec3& rot) {}
    LATER void InitLocationAndSpeed(const entity_attr& attr) {}
    LATER virtual void SendMoveToServer(const Vec3& src, const Vec3& target, bool stopMove) {}
    LATER void SendStopMoveToServer() {}
    LATER virtual bool CheckIfArrivedTeleport() { return false; }
    LATER virtual std::vector<Vec3> FindPath(const Vec3& target, bool dontSmooth = false) { return {}; }
    LATER void SetDefaultMoveSpeed(float speed) {}

    // Capsule
    LATER void EnableCharacterController(bool flag) {}
    LATER void AddToCinemachineTargetGroup(float weight, float radius) {}
    LATER void RemoveFromCinemachineTargetGroup() {}
    bool m_SupportCameraAction = false, supportPunchCameraAction = true;

    LATER void EnableRuntimeDebugUpdate() {}
    LATER void OpenAttrBufferView() {}
    LATER std::string GetOpenAttrBufferViewContent() const { return ""; }

    BOOST_DESCRIBE_CLASS(CreatureState, (MovableSceneObject), (), (), ())
};

}  // namespace client
