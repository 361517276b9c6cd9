// Position of an entity: its height on the map's ground, and distances to others. All values are in metres and degrees;
// 2D means in the xz plane.
#pragma once

#include "client/common/BitFlag.h"
#include "client/entity/creature/ModularEntity.h"

namespace client::EntitySystem {

// State that is reset whenever the entity is taken from the pool.
struct PlacedLife {
    BitFlag m_IsNotOnGroundFlag;  // reasons to keep it off the ground, one bit for each caller
    float m_HitMassRaduis = 0.25f, m_RadiusForSkillCollision = 0.5f;
    Vec3 m_HitMassCenter;  // centre of the sphere that projectiles have to reach, relative to the entity's feet
};

class PlacedEntity : public ModularEntity, public PlacedLife {
public:
    // greatest tilt on a slope, as cosine and in degrees
    static constexpr float STEEP_DOT = 0.95f, STEEP_DEGREE = 18.194874f;

    bool sampleHeightFromTile = true;  // true: stands upright at the ground's height; false: follows the slope
    // how fast it tilts with the ground, in degrees per second; with 1 or less it stays upright
    float detectGroundXZRotationSpeed = 1;
    // By how many metres a call of DetectGround may change the height, if m_DetectGroundHeightSpeed is set.
    float detectGroundHeightSpeed = 1;
    bool m_DetectGroundHeightSpeed = false;

    bool isOnGround() const { return m_IsNotOnGroundFlag.isFalse(); }
    virtual bool supportDetectGroundXZRotation() const { return detectGroundXZRotationSpeed > 1; }
    // Puts the entity on the ground. Returns false if the map has no ground here, or if `isOnGround()` is false.
    virtual bool DetectGround();
    virtual bool DetectGround(float x, float z, float& y);
    bool MoveTowardGround();
    bool SampleHeightFromTile();
    bool SampleHeightFromRaycast();
    // Moves x and z to the nearest walkable position. Returns false and leaves both unchanged if there is none nearby.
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
    // Converts a position from the entity's local axes to the world, ignoring its scale.
    Vec3 TransformPoint(float x, float y, float z) const {
        return GetPosition3D() + transform().TransformDirection({x, y, z});
    }

    float Distance2D(const PlacedEntity& obj) const { return Distance2D(obj.GetPosition3D()); }
    float Distance2D(const Vec3& position) const { return Distance(GetPosition2D(), position.xz()); }
    float Distance2D(float x, float z) const { return Distance(GetPosition2D(), {x, z}); }
    float Distance2DSqr(const PlacedEntity& obj) const { return Distance2DSqr(obj.GetPosition3D()); }
    float Distance2DSqr(const Vec3& position) const { return SqrDistance(GetPosition2D(), position.xz()); }
    bool Position2DEquals(const Vec3& position) const { return Distance2DSqr(position) < 1e-4f; }
    // Computes where `obj` has to stop when it approaches this entity up to `range` metres (0: until both touch), and
    // returns the length of its way. If `obj` is already near enough, returns -1 and sets `pos` to its current
    // position.
    float GetNearestPosition(const PlacedEntity& obj, float range, Vec3& pos) const;

    Vec3 GetBoundBottom() const { return GetPosition3D(); }
    virtual float GetBoundWidth() const { return 1; }
    virtual Vec3 GetBoundTop() const;
    Vec3 GetHitMassCenter() const override { return GetPosition3D(); }
    Vec3 localHitMassCenter() const override { return m_HitMassCenter; }
    bool IsInHitMassRadius(const Vec3& pos) const override {
        return Distance(GetHitMassCenter(), pos) < m_HitMassRaduis;
    }
    // Radius and height of the capsule; 1 without a capsule.
    float collisionRadius() const;
    float collisionHeight() const;
    Vec4 boundingSphere() const;  // xyz: centre, w: radius

    BOOST_DESCRIBE_CLASS(PlacedEntity, (ModularEntity),
                         (sampleHeightFromTile, detectGroundXZRotationSpeed, detectGroundHeightSpeed,
                          m_DetectGroundHeightSpeed),
                         (), ())

private:
    void SetHeight(float y);

    float m_TargetHeight = 0;
};

}  // namespace client::EntitySystem
