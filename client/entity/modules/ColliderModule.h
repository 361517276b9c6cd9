// A creature's capsule: what rays, blows and others who walk meet.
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

    float radiusForSkillCollision = 0;  // the capsule is at least as wide

    CapsuleCollider& capsuleCollider() const { return *m_CharacterController; }
    float radius() const { return m_CharacterControllerRadius; }
    float height() const { return m_CharacterControllerHeight; }
    // Seen from above: one that lies is as wide as it is long.
    float collisionRadius() const;

    void Setup(float x, float y, float z, float r, float h);
    // As a model's row has it: centre, radius, height, and perhaps its axis.
    void Setup(const SharedList<float>& bounds);

private:
    void TakeDefaults();

    CapsuleCollider* m_CharacterController;  // on the same object
    float m_CharacterControllerHeight, m_CharacterControllerRadius;
    int m_CharacterControllerDirection;
};

}  // namespace client
