// Builds a creature's whole outfit anew when one of the attribute bits has changed that its kind's configuration names;
// at most once a frame.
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
    void SetDirty();  // nothing before it has been seen at all: then it is built anyway

private:
    bool CheckDirty(int key, int changedBits) const;
    Creature& m_Creature;
    bool m_DirtyFlag = false;
};

}  // namespace client
