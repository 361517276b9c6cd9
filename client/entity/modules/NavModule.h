// Where a creature walks: the way to its goal, corner by corner.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/scene/paths/NavMeshPathEx.h"

namespace client {

class NavModule : public IEntityModule {
public:
    explicit NavModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::NavModule; }
    void OnRecycle() override { m_NavMeshPathEx.ResetPath(); }

    NavMeshPathEx& navMeshPathEx() { return m_NavMeshPathEx; }
    // Straight there, without the mesh.
    void SetDirectPathTarget(const Vec3& target);
    // False when there is no way; then it leaves a place where nobody can stand. `dontSmooth` leaves its corners where
    // the mesh has them.
    bool FindPath(const Vec3& target, bool dontSmooth);
    void RelocationWhenCurrentPosNotMovable();
    // The first of the places up to three metres around where one can stand; false and zero without any.
    static bool FindNearbyTile(float x, float z, Vec3& newPos);

private:
    Creature& m_Creature;
    NavMeshPathEx m_NavMeshPathEx;
};

}  // namespace client
