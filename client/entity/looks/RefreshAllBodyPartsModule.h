// Rebuilds a creature's whole outfit when certain attribute bits change, at most once per frame. The configuration of
// its kind lists the bits.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class RefreshAllBodyPartsModule : public IEntityModule, public EntitySystem::EntityModule::ILateUpdateEvent {
public:
    explicit RefreshAllBodyPartsModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::RefreshAllBodyPartsModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::refreshAllBodyPartsModule; }
    void OnLateUpdate() override;
    void OnRemove() override { m_DirtyFlag = false; }
    void OnRecycle() override { m_DirtyFlag = false; }

    void OnIntAttrChange(int key, int newValue, int oldValue);
    // Requests a rebuild of the outfit. Ignored until the creature is first seen, because the outfit is built then
    // anyway.
    void SetDirty();

private:
    bool CheckDirty(int key, int changedBits) const;
    Creature& m_Creature;
    bool m_DirtyFlag = false;
};

}  // namespace client
