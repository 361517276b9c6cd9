// Heads and shoulders that hair doesn't enter, for chains that list them.
#pragma once

#include "client/actor/bones/SpringChain.h"

namespace client {

class DynamicBoneColliderBase : public Component {
public:
    enum class Direction { X = 0, Y = 1, Z = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, X, Y, Z)
    enum class Bound { Outside = 0, Inside = 1 };  // where the points stay
    BOOST_DESCRIBE_NESTED_ENUM(Bound, Outside, Inside)

    Direction m_Direction = Direction::Y;
    Vec3 m_Center;
    Bound m_Bound = Bound::Outside;

    // Where it is now.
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

// A ball; a capsule when it is higher than wide.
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
