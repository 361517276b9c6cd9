// Obstacles such as heads and shoulders that hair can't enter. Chains list the colliders that affect them.
#pragma once

#include "client/actor/bones/SpringChain.h"

namespace client {

class DynamicBoneColliderBase : public Component {
public:
    enum class Direction { X = 0, Y = 1, Z = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, X, Y, Z)
    enum class Bound { Outside = 0, Inside = 1 };  // whether hair is kept outside or inside the collider
    BOOST_DESCRIBE_NESTED_ENUM(Bound, Outside, Inside)

    Direction m_Direction = Direction::Y;
    Vec3 m_Center;
    Bound m_Bound = Bound::Outside;

    // Returns the shape at its current position.
    virtual SpringObstacle Obstacle() const = 0;
    bool Collide(Vec3& particlePosition, float particleRadius) const {
        return Obstacle().Push(particlePosition, particleRadius);
    }

    BOOST_DESCRIBE_CLASS(DynamicBoneColliderBase, (Component), (m_Direction, m_Center, m_Bound), (), ())

protected:
    Vec3 Axis() const {
        return {float(m_Direction == Direction::X), float(m_Direction == Direction::Y),
                float(m_Direction == Direction::Z)};
    }
};

// A sphere, or a capsule if the height is greater than the diameter.
class DynamicBoneCollider : public DynamicBoneColliderBase {
public:
    float m_Radius = 0.5f, m_Height = 0;
    SpringObstacle Obstacle() const override;
    BOOST_DESCRIBE_CLASS(DynamicBoneCollider, (DynamicBoneColliderBase), (m_Radius, m_Height), (), ())
};

class DynamicBonePlaneCollider : public DynamicBoneColliderBase {
public:
    SpringObstacle Obstacle() const override;
    BOOST_DESCRIBE_CLASS(DynamicBonePlaneCollider, (DynamicBoneColliderBase), (), (), ())
};

}  // namespace client
