// What a creature is up to: target, owner, conditions, place and capsule.
#pragma once

#include "client/entity/creature/CreatureCore.h"

namespace engine {
class Collider;
}

namespace client {

class CastSkillCommand;
class Command;

// What hit a creature last.
struct SkillRecord {
    int64_t srcHandle = 0;
    int skillID = 0, actionID = 0;
    float x = 0, z = 0;
    double timestamp = 0;  // game time
};

// What each life begins with.
struct CreatureStateLife {
    bool isClientControl = false;  // this client walks it and reports where
    bool m_SupportCameraAction = false, supportPunchCameraAction = true;
    float BodySpeedWeight = 100;            // the heavier, the less a blow moves it
    bool enableRuntimeDebugUpdate = false;  // shows lines to its target, along its way and around it
    float attackSpeedRatio = 1;
    bool disableEffect = false;
    double m_LastCollideEffectTime = std::numeric_limits<double>::lowest();  // game time
    SkillRecord m_LastSkillUseOnMe;
};

class CreatureState : public CreatureCore, public CreatureStateLife {
public:
    // ---- target and owner; the empty pointer stands for nobody
    std::shared_ptr<CreaturePtr> CurrentTargetPtr() const { return m_CurrentTarget; }
    Creature* CurrentTarget() const;
    int64_t currentTargetHandle() const { return CurrentTargetPtr()->handle(); }
    // 0, or who isn't in its world, clears it.
    void SetCurrentTarget(int64_t handle, bool postMessage);
    void SetCurrentTarget(Creature* creature, bool postMessage);
    virtual void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage);
    bool FindOwner(Creature*& ownerCreature) const;      // also before it is in the world itself
    virtual int GetSwitchPriority() const { return 0; }  // who is selected first

    void SetCampValue(int val) override;
    void RefreshHUDCondition();

    // ---- conditions: members of eAbnormalConditions. Asking makes no module.
    void SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent = true);
    bool GetAbnormalCondition(uint32_t condition) const;
    uint32_t CheckAbnormalCondition(uint32_t flag) const;
    bool hasStateModule() const { return FindModule<StateModule>(); }
    int logicState();
    void SetLogicState(int state);
    bool IsRestats() const override { return GetAbnormalCondition(eAbnormalConditions::eRestats); }
    void SetIsRestats(bool value) override { SetAbnormalCondition(eAbnormalConditions::eRestats, value); }
    bool IsKickable() const override { return GetAbnormalCondition(eAbnormalConditions::eKickable); }
    void SetIsKickable(bool value) override { SetAbnormalCondition(eAbnormalConditions::eKickable, value); }
    bool IsTeleporting() const { return GetAbnormalCondition(eAbnormalConditions::eTeleported); }

    void OnStateChange(int new_value, int old_value) override;
    void OnRecvDamage(int damage) override;

    // ---- health and blows. Of players, pets and monsters; nobody else has any.
    virtual float AttackSpeed() const { return 0; }  // seconds between two attacks
    virtual int64_t HP() const { return 0; }
    virtual int64_t MAXHP() const { return 0; }
    virtual int64_t MP() const { return 0; }
    float HPRatio() const { return MAXHP() > 0 ? float(HP()) / float(MAXHP()) : 0; }
    virtual void SetAttackTarget(Creature& target) {}  // of people
    void SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z);
    const SkillRecord* LastSkillUseOnMe() const;  // forgotten after a second
    bool IsEnableCollideEffect() override;

    // ---- what runs. None of these makes a command module.
    Command* RunningMoveCommand() const;
    bool IsWalking() const { return RunningMoveCommand(); }
    bool IsRunningMoveCommand() const { return RunningMoveCommand(); }
    Command* RunningMainCommand() const;  // none when it is ready for the next
    bool IsRunningMainCommand() const { return RunningMainCommand(); }
    CastSkillCommand* RunningSkillCommand() const;
    bool IsIdle() const { return !IsWalking() && !IsRunningMainCommand(); }
    bool isRunningMainCommand() const override { return IsRunningMainCommand(); }

    // ---- whether it rides: a bit of its state says so. What, and how it gets on and off: creature.mount().
    bool IsRiding() const { return IsMounting() || IsBoating(); }
    bool IsMounting() const { return GetAttrInt(creature_def::P_STATE) & eEntityState::esStateRide; }
    virtual bool IsBoating() const { return false; }
    bool CanLogicallyMount() const { return !IsMounting() && !IsRunningMainCommand(); }
    // With its mount it lies on the slope; people stand upright.
    bool supportDetectGroundXZRotation() const override {
        return CreatureCore::supportDetectGroundXZRotation() && IsMounting();
    }
    virtual void EnableTrain(bool train);
    bool isOnTrain() const override { return GetAbnormalCondition(eAbnormalConditions::eOnTrain); }

    // ---- place, in metres
    void SetLocationXZ(float fx, float fz) { SetPositionInternal(fx, fz); }
    virtual void SetLocationXZCMeter(int nx, int nz);
    virtual void ResetLocationFromServer(float x, float z);
    void SetPositionAndRotation(const Vec3& pos, const Vec3& rot);
    void InitLocationAndSpeed(const entity_attr& attr);
    void InitFinish() override;  // walks on where the server has it walking
    virtual void SendMoveToServer(const Vec3& src, const Vec3& target, bool stopMove);
    void SendStopMoveToServer() { SendMoveToServer(GetPosition3D(), GetPosition3D(), true); }
    virtual bool CheckIfArrivedTeleport() { return false; }
    // The way is in its navigation module then.
    bool FindPath(const Vec3& target, bool dontSmooth = false);

    // ---- capsule
    void InitPhysic(int collider3D) override;
    void InitCharacterController(int flag);  // -1: switched off
    void EnableCharacterController(bool flag);
    bool hasEntityCollider3D() const override { return FindModule<ColliderModule>(); }
    virtual Collider* entityCollider3D() const;

    // Asks its scripts whether it may pass through another.
    bool OnCheckIsNotCollidable(const Creature& entity);

    void AddToCinemachineTargetGroup(float weight, float radius);
    void RemoveFromCinemachineTargetGroup();

    // ---- for developers
    void EnableRuntimeDebugUpdate();  // its casts show what they reach, too
    void OpenAttrBufferView();
    std::string GetOpenAttrBufferViewContent() const;  // all that is known of it

    void BeginLife() override {
        CreatureCore::BeginLife();
        Renew<CreatureStateLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureState, (CreatureCore), (), (), ())

protected:
    void OnRuntimeDebugUpdate() override;

private:
    void ChooseRing(const ICreature& player);  // for when it is selected
};

}  // namespace client
