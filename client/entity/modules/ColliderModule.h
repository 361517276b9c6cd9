// A creature's capsule collider: hit by rays and skills, and an obstacle for walking creatures.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/files/SharedList.h"
#include "engine/physics/Collider.h"

namespace client {

class ColliderModule : public IEntityModule {
public:
    explicit ColliderModule(Creature& owner);
    EntityModuleType typeID() const override { return EntityModuleType::ColliderModule; }
    void OnRecycle() override;

    float radiusForSkillCollision = 0;  // minimum radius of the capsule

    CapsuleCollider& capsuleCollider() const { return *m_CharacterController; }
    float radius() const { return m_CharacterControllerRadius; }
    float height() const { return m_CharacterControllerHeight; }
    // Radius on the ground. A lying capsule counts with its length.
    float collisionRadius() const;

    void Setup(float x, float y, float z, float r, float h);
    // `bounds` as in a model's table row: centre (3 values), radius, height and optionally the axis.
    void Setup(const SharedList<float>& bounds);

private:
    void TakeDefaults();

    CapsuleCollider* m_CharacterController;  // component of the creature's object
    float m_CharacterControllerHeight, m_CharacterControllerRadius;
    int m_CharacterControllerDirection;
};

}  // namespace client
