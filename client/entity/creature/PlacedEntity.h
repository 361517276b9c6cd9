// Where an entity stands: on the ground of the map, at distances from others. Metres and degrees; 2D means seen from
// above.
#pragma once

#include "client/common/BitFlag.h"
#include "client/entity/creature/ModularEntity.h"

namespace client::EntitySystem {

// What each life begins with.
struct PlacedLife {
    BitFlag m_IsNotOnGroundFlag;  // who holds it off the ground, each with a bit
    float m_HitMassRaduis = 0.25f, m_RadiusForSkillCollision = 0.5f;
    Vec3 m_HitMassCenter;  // from its feet
};

class PlacedEntity : public ModularEntity, public PlacedLife {
public:
    static constexpr float STEEP_DOT = 0.95f, STEEP_DEGREE = 18.194874f;  // nobody tilts further than this slope

    bool sampleHeightFromTile = true;       // stands upright at the ground's height; else it follows the slope
    float detectGroundXZRotationSpeed = 1;  // up to 1 it doesn't tilt, but keeps upright
    float detectGroundHeightSpeed = 1;      // metres in one detection, when eased:
    bool m_DetectGroundHeightSpeed = false;

    bool isOnGround() const { return m_IsNotOnGroundFlag.isFalse(); }
    virtual bool supportDetectGroundXZRotation() const { return detectGroundXZRotationSpeed > 1; }
    // False where the map knows no ground, and while it is held off it.
    virtual bool DetectGround();
    virtual bool DetectGround(float x, float z, float& y);
    bool MoveTowardGround();
    bool SampleHeightFromTile();
    bool SampleHeightFromRaycast();
    // The nearest place that one can stand on; false, and both stay, when there is none near.
    bool CaculateCanMovePositionInRange(float& x, float& z);
    void SetPositionInternal(float x, float z);

    Transform* thisTransform() const override { return &transform(); }
    Vec2 GetPosition2D() const { return transform().position().xz(); }
    Vec3 GetPosition3D() const { return transform().position(); }
    void GetPositionXZ(float& x, float& z) const {
        x = GetPosition3D().x;
        z = GetPosition3D().z;
    }
    Vec3 GetForward() const { return transform().forward(); }
    Vec3 GetRight() const { return transform().right(); }
    // Along its own axes, whatever its size.
    Vec3 TransformPoint(float x, float y, float z) const {
        return GetPosition3D() + transform().TransformDirection({x, y, z});
    }

    float Distance2D(const PlacedEntity& obj) const { return Distance2D(obj.GetPosition3D()); }
    float Distance2D(const Vec3& position) const { return Distance(GetPosition2D(), position.xz()); }
    float Distance2D(float x, float z) const { return Distance(GetPosition2D(), {x, z}); }
    float Distance2DSqr(const PlacedEntity& obj) const { return Distance2DSqr(obj.GetPosition3D()); }
    float Distance2DSqr(const Vec3& position) const { return SqrDistance(GetPosition2D(), position.xz()); }
    bool Position2DEquals(const Vec3& position) const { return Distance2DSqr(position) < 1e-4f; }
    // Where to stop on the way to another, and how far that is; range 0 is a touch. Its own place and -1 when near
    // enough.
    float GetNearestPosition(const PlacedEntity& obj, float range, Vec3& pos) const;

    Vec3 GetBoundBottom() const { return GetPosition3D(); }
    virtual float GetBoundWidth() const { return 1; }
    virtual Vec3 GetBoundTop() const;
    Vec3 GetHitMassCenter() const override { return GetPosition3D(); }
    Vec3 localHitMassCenter() const override { return m_HitMassCenter; }
    bool IsInHitMassRadius(const Vec3& pos) const override {
        return Distance(GetHitMassCenter(), pos) < m_HitMassRaduis;
    }
    // Of its capsule; 1 without one.
    float collisionRadius() const;
    float collisionHeight() const;
    Vec4 boundingSphere() const;  // centre and radius

    BOOST_DESCRIBE_CLASS(PlacedEntity, (ModularEntity),
                         (sampleHeightFromTile, detectGroundXZRotationSpeed, detectGroundHeightSpeed,
                          m_DetectGroundHeightSpeed),
                         (), ())

private:
    void SetHeight(float y);

    float m_TargetHeight = 0;
};

}  // namespace client::EntitySystem
