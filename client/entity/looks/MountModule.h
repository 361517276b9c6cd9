// What a mount brings with it once its model is there: seats that follow it, a larger shadow.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/core/SceneObject.h"

namespace client {

class AttachmentSlot;

class MountModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    static inline float s_DefaultShadowScale = 0.8f;

    explicit MountModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::MountModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::mountModule; }
    void OnUpdate() override;
    void OnRecycle() override { ClearMountSeat(); }

    void OnMountCallback(AttachmentSlot& slot);
    void OnUnMountCallback();
    void ClearMountSeat();

private:
    void FindMountSeat(int modelid);
    void MountRootUnVisible();
    // False when nothing plays.
    bool PlayMountEffect(bool appears, std::function<void()> finished);

    Creature& m_Creature;
    std::vector<Ref<Transform>> m_MountSeatList;  // on the mount; none: it has no such place
    std::vector<Ref<Transform>> m_TempSeatList;   // the rider's hooks, which go there
};

}  // namespace client
