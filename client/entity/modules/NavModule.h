// Finds and stores the path on which a creature walks.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/scene/paths/NavMeshPathEx.h"
#include "engine/core/Sequence.h"

namespace client {

class NavModule : public IEntityModule {
public:
    explicit NavModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::NavModule; }
    void OnRecycle() override {
        m_NavMeshPathEx.ResetPath();
        standing_.Stop();
    }

    NavMeshPathEx& navMeshPathEx() { return m_NavMeshPathEx; }
    // Sets a straight path without using the navigation mesh.
    void SetDirectPathTarget(const Vec3& target);
    // Finds and stores the path to `target`. Returns false if there is none. In that case, a creature on ground that
    // isn't walkable is moved to a walkable position nearby. `dontSmooth` keeps the corners as the navigation mesh has
    // them.
    bool FindPath(const Vec3& target, bool dontSmooth);
    void RelocationWhenCurrentPosNotMovable();
    // Sets `newPos` to the first walkable position up to three metres away. If there is none, sets it to zero and
    // returns false.
    static bool FindNearbyTile(float x, float z, Vec3& newPos);
    // Called at the end of a walk. Its AI often sends a creature on at once, even several times in a row; its legs would
    // stop each time if it stood immediately.
    void StandSoon();

private:
    Creature& m_Creature;
    NavMeshPathEx m_NavMeshPathEx;
    SequenceHandle standing_;
};

}  // namespace client
