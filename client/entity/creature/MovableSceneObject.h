// An entity that walks and turns. Headings are degrees: 0 is +z, 90 is +x.
//
//     wolf.FaceToXZ(60, 64, 360);         // toward a place, within its next updates
//     wolf.SetOnGround(false, 1);         // somebody lifts it; others use other bits
#pragma once

#include "client/entity/creature/SceneObject.h"
#include "client/entity/world/EntityDefines.h"
#include "engine/core/Claimed.h"
#include "engine/tween/Ease.h"

namespace client {

// What each life begins with.
struct MovableLife {
    // Turning at all, and smoothly. Whoever keeps it from that for a while claims it.
    Claimed<bool> SupportChangeDir = true, SupportChangeDirAnimation = true;
    bool m_IsMoving = false;
    float m_DefaultMoveSpeed = 5, m_MoveSpeed = EntityDefines::DEFAULT_MOVESPEED;
    Claimed<float> m_TurnSpeed = EntityDefines::DEFAULT_TURNSPEED;
    std::function<void(float speed)> mMoveSpeedChangeCallback;
};

class MovableSceneObject : public EntitySystem::SceneObject, public MovableLife {
public:
    static inline bool detectgroundWhenStand = false;  // as the map wants it

    // Metres in a second.
    float MoveSpeed() const { return m_MoveSpeed; }
    void SetMoveSpeed(float value);
    float DefaultMoveSpeed() const { return m_DefaultMoveSpeed; }
    void SetDefaultMoveSpeed(float speed) { m_DefaultMoveSpeed = speed > 0 ? speed : m_DefaultMoveSpeed; }
    void SetMoveSpeedChangeCallback(std::function<void(float speed)> callback) {
        mMoveSpeedChangeCallback = std::move(callback);
    }
    void OnMoveSpeedChange(int new_value, int old_value) override;  // centimetres
    // Degrees in a second; 0 turns at once.
    float TurnSpeed() const { return m_TurnSpeed; }
    void SetTurnSpeed(float value) { m_TurnSpeed = value; }

    bool IsMoving() const { return m_IsMoving; }
    void SetIsMoving(bool value) { m_IsMoving = value; }
    bool StateIsMoving() const override { return IsMoving(); }
    void SetOnGround(bool flag, int index) { m_IsNotOnGroundFlag.SetBit(index, !flag); }
    void StopMovement();

    void SetChangeDirOptions(bool supportChangeDirAnimation, bool supportChangeDir) {
        SupportChangeDirAnimation = supportChangeDirAnimation;
        SupportChangeDir = supportChangeDir;
    }
    // Answers how long it takes, counted without the shorter way round. A speed that is told stays.
    float TurnTo(float targetAngle);
    float TurnTo(float targetAngle, float turnSpeed);
    void ChangeDir(int dir, bool now) override;
    void SetTargetDir_Impl(float angle);  // at once
    // To a place, given by its x and z; reversed it turns its back. Always true.
    bool FaceToXZNow(float x, float z) { return FaceToXZNowWithOffset(x, z, 0, false); }
    bool FaceToXZ(float x, float z, float turnSpeed) { return FaceToXZWithOffset(x, z, turnSpeed, 0, false); }
    bool FaceToXZNowWithOffset(float x, float z, float offset, bool reverse);
    bool FaceToXZWithOffset(float x, float z, float turnSpeed, float offset, bool reverse);
    // False when its world has no such entity.
    bool FaceToEntity(int64_t handle, float turnSpeed);
    bool FaceToEntityNow(int64_t handle) { return FaceToEntity(handle, 0); }

    void BeginLife() override {
        SceneObject::BeginLife();
        Renew<MovableLife>(*this);
    }

    // Moved by a tween in place of its own steps; metres a second.
    virtual void StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround);
    virtual void StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                                bool forceGround);
    virtual void StartSink(float SinkValue, Ease ease, float SinkSpeed);
    void EndMoveTween(bool snapToTarget);
    bool HasMoveTween() const;
    float MoveTweenElapsedDirectionalPercentage() const;  // -1: none

    BOOST_DESCRIBE_CLASS(MovableSceneObject, (EntitySystem::SceneObject), (), (), ())

protected:
    // Late in its updates: turns on, and stands on the ground.
    void TurnAndStand();

private:
    float HeadingTo(float x, float z, float offset, bool reverse) const;
    Quat Upright(float heading) const;
    void RotateTowardsTargetDir();
};

// Placed on an entity's template beside it, for kinds that stand on the ground in their own way.
class SceneObjectSettings : public Component {
public:
    bool sampleHeightFromTile = true;
    bool alwaysDetectGround = false;  // templates name it; all do
    float detectGroundXZRotationSpeed = 180;

    void Start() override;

    BOOST_DESCRIBE_CLASS(SceneObjectSettings, (Component),
                         (sampleHeightFromTile, alwaysDetectGround, detectGroundXZRotationSpeed), (), ())
};

}  // namespace client
