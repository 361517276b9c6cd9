#include "client/entity/modules/ColliderModule.h"

#include "client/entity/creature/Creature.h"

namespace client {

ColliderModule::ColliderModule(Creature& owner) {
    TakeDefaults();
    m_CharacterController = &owner.sceneObject().AddComponent<CapsuleCollider>([this](CapsuleCollider& capsule) {
        capsule.center = Vec3::up;
        capsule.radius = m_CharacterControllerRadius;
        capsule.height = m_CharacterControllerHeight;
        capsule.direction = m_CharacterControllerDirection;
        capsule.isTrigger = true;
    });
}

void ColliderModule::TakeDefaults() {
    m_CharacterControllerHeight = EntityDefines::characterControllerHeight;
    m_CharacterControllerRadius = EntityDefines::characterControllerRadius;
    m_CharacterControllerDirection = EntityDefines::characterControllerDirection;
}

// The capsule keeps its shape until the next model's dimensions are known.
void ColliderModule::OnRecycle() {
    TakeDefaults();
    radiusForSkillCollision = 0;
    m_CharacterController->SetEnabled(true);
}

float ColliderModule::collisionRadius() const {
    return m_CharacterControllerDirection == 1 ? m_CharacterControllerRadius
                                               : std::max(m_CharacterControllerHeight, m_CharacterControllerRadius);
}

void ColliderModule::Setup(float x, float y, float z, float r, float h) {
    m_CharacterController->center = {x, y, z};
    m_CharacterController->radius = m_CharacterControllerRadius = r;
    m_CharacterController->height = m_CharacterControllerHeight = h;
    m_CharacterController->Rebuild();
}

void ColliderModule::Setup(const SharedList<float>& bounds) {
    if (bounds.size() == 6) m_CharacterControllerDirection = int(bounds[5]);
    m_CharacterController->direction = m_CharacterControllerDirection;
    Setup(bounds[0], bounds[1], bounds[2], std::max(bounds[3], radiusForSkillCollision), bounds[4]);
}

}  // namespace client
