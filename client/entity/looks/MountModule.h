// What a creature rides: how it gets on and off, and what the mount brings with it once its model is there: seats for
// others, a larger shadow. Whether it rides is a bit of its state (CreatureCore::IsMounting), on what an attribute. Its
// own seat is a point of the mount's model, to which its actor keeps it (actor/model/ActorMount.cpp).
//
//     rider.mount().Mount(2001);
//     rider.mount().UnMount(true);
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/core/SceneObject.h"

namespace client {

class Actor;
class AttachmentSlot;

class MountModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    static inline float s_DefaultShadowScale = 0.8f;

    explicit MountModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::MountModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::mountModule; }
    void OnUpdate() override;
    void OnRecycle() override;

    void OnStateChangeCheckMount(int newValue, int oldValue);
    virtual void MountByAttribute(int oldValue);
    virtual void Mount(int id);  // if its state says that it rides; below 1 it gets off
    void MountWhenSeen(int id);  // whatever its state says, but not while it is dead
    void UnMount(bool isRestoreWeanpon);
    virtual void MountInternal(int id);  // its turn has come
    virtual void UnMountInternal(bool isRestoreWeanpon);
    void ShowMount(bool show);

    // ---- from the actor, when the mount has come or is left
    void OnMountCallback(AttachmentSlot& slot);
    void OnUnMountCallback();
    void ClearMountSeat();

    // ---- scripts may load the mount themselves
    void MountActorLoadMainAsset(int id, bool unMountOldFirst);
    void MountActorLoadAttachment(int partID, int id);
    void PlayMountAnimation();

private:
    Actor* mountActor() const;  // none before its first ride
    void FindMountSeat(int modelid);
    void MountRootUnVisible();
    // False when nothing plays.
    bool PlayMountEffect(bool appears, std::function<void()> finished);

    Creature& m_Creature;
    int waitsForTrain_ = 0;                       // the mount asked for on it
    std::vector<Ref<Transform>> m_MountSeatList;  // on the mount; none: it has no such place
    std::vector<Ref<Transform>> m_TempSeatList;   // the rider's hooks, which go there
};

}  // namespace client
