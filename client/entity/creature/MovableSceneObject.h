// An entity that moves and turns. Headings are in degrees: 0 is +z, 90 is +x.
//
//     wolf.FaceToXZ(60, 64, 360);                      // turns toward a position, 360 degrees a second
//     wolf.SetOnGround(false, OffGroundReason::Toss);  // lifts it off the ground
#pragma once

#include "client/entity/creature/SceneObject.h"
#include "client/entity/world/EntityDefines.h"
#include "engine/core/Claimed.h"
#include "engine/tween/Ease.h"

namespace client {

// State that is reset whenever the entity is taken from the pool.
struct MovableLife {
    // Whether the entity turns at all, and whether it turns gradually. Code that prevents turning for a while claims
    // these values.
    Claimed<bool> SupportChangeDir = true, SupportChangeDirAnimation = true;
    bool m_IsMoving = false;
    float m_DefaultMoveSpeed = 5, m_MoveSpeed = EntityDefines::DEFAULT_MOVESPEED;
    Claimed<float> m_TurnSpeed = EntityDefines::DEFAULT_TURNSPEED;
    std::function<void(float speed)> mMoveSpeedChangeCallback;
};

class MovableSceneObject : public EntitySystem::SceneObject, public MovableLife {
public:
    // a setting of the current map that only scripts read
    static inline bool detectgroundWhenStand = false;

    // Metres per second.
    float MoveSpeed() const { return m_MoveSpeed; }
    void SetMoveSpeed(float value);
    float DefaultMoveSpeed() const { return m_DefaultMoveSpeed; }
    void SetDefaultMoveSpeed(float speed) { m_DefaultMoveSpeed = speed > 0 ? speed : m_DefaultMoveSpeed; }
    void SetMoveSpeedChangeCallback(std::function<void(float speed)> callback) {
        mMoveSpeedChangeCallback = std::move(callback);
    }
    void OnMoveSpeedChange(int new_value, int old_value) override;  // in centimetres per second
    // Degrees per second; 0 turns at once.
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
    // Turns the entity to an angle and returns the duration of the turn in seconds. The returned value is too high if
    // the entity turns the other, shorter way round. A given `turnSpeed` also applies to later turns.
    float TurnTo(float targetAngle);
    float TurnTo(float targetAngle, float turnSpeed);
    void ChangeDir(int dir, bool now) override;
    void SetTargetDir_Impl(float angle);  // turns at once
    // Turn toward a position in the xz plane, or away from it with `reverse`. Always return true.
    bool FaceToXZNow(float x, float z) { return FaceToXZNowWithOffset(x, z, 0, false); }
    bool FaceToXZ(float x, float z, float turnSpeed) { return FaceToXZWithOffset(x, z, turnSpeed, 0, false); }
    bool FaceToXZNowWithOffset(float x, float z, float offset, bool reverse);
    bool FaceToXZWithOffset(float x, float z, float turnSpeed, float offset, bool reverse);
    // Turns toward the entity with that handle. Returns false if the world has no such entity.
    bool FaceToEntity(int64_t handle, float turnSpeed);
    bool FaceToEntityNow(int64_t handle) { return FaceToEntity(handle, 0); }

    void BeginLife() override {
        SceneObject::BeginLife();
        Renew<MovableLife>(*this);
    }

    // Movement by tweens instead of walking; speeds in metres per second.
    virtual void StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround);
    virtual void StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                                bool forceGround);
    virtual void StartSink(float SinkValue, Ease ease, float SinkSpeed);
    void EndMoveTween(bool snapToTarget);
    bool HasMoveTween() const;
    // how much of the movement is done, from 0 to 1; -1 without a tween
    float MoveTweenElapsedDirectionalPercentage() const;

    BOOST_DESCRIBE_CLASS(MovableSceneObject, (EntitySystem::SceneObject), (), (), ())

protected:
    // Called late in the entity's update: continues the current turn and puts the entity on the ground.
    void TurnAndStand();

private:
    float HeadingTo(float x, float z, float offset, bool reverse) const;
    Quat Upright(float heading) const;
    void RotateTowardsTargetDir();
};

// Component of an entity's template that sets how the entity follows the ground.
class SceneObjectSettings : public Component {
public:
    bool sampleHeightFromTile = true;
    bool alwaysDetectGround = false;  // not used; kept because templates contain it
    float detectGroundXZRotationSpeed = 180;

    void Start() override;

    BOOST_DESCRIBE_CLASS(SceneObjectSettings, (Component),
                         (sampleHeightFromTile, alwaysDetectGround, detectGroundXZRotationSpeed), (), ())
};

}  // namespace client
