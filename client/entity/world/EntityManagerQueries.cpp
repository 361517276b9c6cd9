// Queries and operations on all entities: finding the nearest creature, finding where a touch hits the ground,
// refreshing all overhead displays.
#include "client/entity/world/EntityManager.h"
#include "engine/physics/Physics.h"

namespace client {

// ---- finding creatures

Creature* EntityManager::FindEntityTypeID(int64_t id, const std::set<int>& types) const {
    for (auto& [handle, creature] : m_Entities)
        if (creature && types.contains(creature->entityType()) && (id < 0 || creature->entityID() == id))
            return creature.get();
    return nullptr;
}

std::vector<Creature*> EntityManager::GetEntitiesByID(uint32_t id, int kind) const {
    std::vector<Creature*> found;
    for (auto& [handle, creature] : m_Entities)
        if (creature && creature->IsEntityOf(kind) && creature->entityID() == id) found.push_back(creature.get());
    return found;
}

Creature* EntityManager::Nearest(int64_t handle, float sqrDistance, float& distance,
                                 const std::function<bool(const Creature&)>& counts) const {
    const Creature* source = FindEntity(handle);
    distance = source ? sqrDistance : -1;
    Creature* nearest = nullptr;
    if (!source) return nullptr;
    const Vec3 here = source->GetPosition3D();
    for (auto& [other, creature] : m_Entities) {
        if (!creature || creature.get() == source || !counts(*creature)) continue;
        const float way = SqrDistance(here, creature->GetPosition3D());
        if (way >= distance) continue;
        distance = way;
        nearest = creature.get();
    }
    return nearest;
}

Creature* EntityManager::FindClosestEntity(int64_t handle, int mask, float sqrDistance, float& distance) const {
    return Nearest(handle, sqrDistance, distance, [=](auto& each) { return each.IsCollider2DLogicFlag(mask); });
}
Creature* EntityManager::FindClosestEntityByID(int64_t handle, int64_t entityID, float sqrDistance,
                                               float& distance) const {
    return Nearest(handle, sqrDistance, distance, [=](auto& each) { return each.entityID() == entityID; });
}
Creature* EntityManager::CollideClosestEntity(int64_t handle, int mask, float sqrDistance, bool checkSelectable,
                                              float& distance) const {
    return Nearest(handle, sqrDistance, distance, [=](auto& each) {
        return each.IsCollider2DLogicFlag(mask) && (!checkSelectable || each.IsSelectable());
    });
}

void EntityManager::FindClosestEntitiesByType_All(int64_t handle, int kind, std::vector<Creature*>& list,
                                                  float sqrDistance) const {
    const Creature* source = FindEntity(handle);
    if (!source) return;
    for (auto& [other, creature] : m_Entities) {
        if (!creature || creature.get() == source || !creature->IsEntityOf(kind)) continue;
        const float way = SqrDistance(source->GetPosition3D(), creature->GetPosition3D());
        if (sqrDistance != -1 && way >= sqrDistance) continue;
        if (sqrDistance != -1) sqrDistance = way;
        list.insert(list.begin(), creature.get());
    }
}

// ---- positions

void EntityManager::DetectGround() {
    for (auto& [handle, creature] : m_Entities)
        if (creature) creature->DetectGround();
}

bool EntityManager::DetectGroundHeight(float x, float z, float& y) {
    const bool found = EntityLookup::DetectGroundHeight(x, z, y);
    if (const Creature* player = found ? nullptr : MainPlayer()) y = player->GetPosition3D().y;
    return found;
}

bool EntityManager::GetTouchPosition(const Transform& playerTransform, const Ray& ray, Vec3& pos) const {
    constexpr float farthest = 3000;
    pos = Vec3::zero;
    if (!m_inputMainPlane) return false;
    Transform& plane = m_inputMainPlane->transform();
    plane.SetPosition({plane.position().x, playerTransform.position().y, plane.position().z});
    RaycastHit hit;
    if (!m_inputMainPlane->Raycast(ray, farthest, hit)) return false;
    pos = hit.point;
    return true;
}

bool EntityManager::GetTouchDirection(const Transform& playerTransform, const Ray& ray, Vec2& dir) const {
    Vec3 touched;
    const bool hit = GetTouchPosition(playerTransform, ray, touched);
    dir = hit ? (touched - playerTransform.position()).xz().normalized() : Vec2::zero;
    return hit;
}

// ---- operations on all creatures

void EntityManager::ClearCurrentTarget(int64_t handle) {
    for (auto& [other, creature] : m_Entities) {
        const Creature* target = creature ? creature->CurrentTarget() : nullptr;
        // The target may also be an additional area of the creature.
        if (target && (target->handle() == handle || target->networkHandle() == handle))
            creature->SetCurrentTargetPtr(nullptr, true);
    }
}
void EntityManager::RefreshHUDDisplay(int kind) {
    for (auto& [handle, creature] : m_Entities)
        if (creature && creature->IsEntityOf(kind)) creature->RefreshHUDDisplay(true);
}
void EntityManager::FlushAllCreatureStealthState() {
    for (auto& [handle, creature] : m_Entities)
        if (creature) creature->FlushStealthState();
}

// ---- scripts

bool EntityManager::CallLuaFunction(const std::string& methodName, Creature& creature,
                                    const std::vector<std::string>& texts) {
    const auto function = luaFunctionWithStringArray;
    return function && function(methodName, creature, texts);
}
bool EntityManager::CallLuaFunction(const std::string& methodName, Creature& creature,
                                    const std::vector<int>& integers) {
    const auto function = luaFunctionWithIntArray;
    return function && function(methodName, creature, integers);
}

}  // namespace client
