// A simple entity world that finds creatures by handle, for previews and staged scenes. The game's EntityManager
// derives from it.
//
//     EntityLookup& stage = object.AddComponent<EntityLookup>();
//     stage.SetRecordingObjects(true);
//     stage.AddEntity(handle, wolf);
//     ...
//     stage.ClearResoure();                // destroys the creatures and stops the effects they started
#pragma once

#include "client/common/Scheduler.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/IEntityWorld.h"
#include "engine/core/OrderedMap.h"

namespace client {

class EntityLookup : public Scheduler, public IEntityWorld {
public:
    using Entities = OrderedMap<int64_t, Ref<Creature>>;  // allows changes during iteration

    bool drawCullingGizmos = false;
    float GroundY = 0;  // ground height of a staged scene

    Transform* entityRoot() override { return &transform(); }
    Transform* worldSpaceNodeRoot() override { return &transform(); }

    void AddEntity(int64_t handle, Creature& creature) override;
    bool FindEntity(int64_t handle, Creature*& creature) const override;
    void RemoveEntity(int64_t handle, float delay, bool isClearing) override { m_Entities.Remove(handle); }
    const Entities& entities() const { return m_Entities; }
    Creature* FindEntity(int64_t handle) const;

    bool recordingObjects() const override { return m_RecordingObjects; }
    void SetRecordingObjects(bool value) override { m_RecordingObjects = value; }
    void SaveEffectResoure(int id) override;
    void ClearResoure() override;

    virtual void HandleFlyHit(int64_t srcHandle, Creature& creature, int SkillID) {}
    // Sets `y` to the height of the ground. Returns false except in the game's own world, which has a map.
    virtual bool DetectGroundHeight(float x, float z, float& y);
    void OnHookBuffAdd(Creature& creature, int64_t src_handle, const buffconfig& buffData) override {}
    void OnHookBuffRemove(Creature& creature, const CountedPtr<otherPlayerbufferStruct>& buff,
                          const buffconfig& buffData) override {}

    BOOST_DESCRIBE_CLASS(EntityLookup, (Scheduler), (drawCullingGizmos), (), ())

protected:
    Entities m_Entities;
    bool IsRealWorld = false;

private:
    bool m_RecordingObjects = false;
    std::set<int> m_recordedEffects;
};

}  // namespace client
