// Base class of lists that show the buffs of an entity. The entity may be created after SetTarget().
#pragma once

#include "client/Common.h"
#include "client/entity/world/EntityBuffManager.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"

namespace client {

class CSGUIEntityBufferListenerBase : public Component, public IEntityBuffEventListener {
public:
    using Click = Delegate<void(int, int, int)>;

    // Sets the entity whose buffs are shown; 0 means no entity.
    virtual void SetTarget(int64_t handle, const Click& click);
    void Clear();
    int64_t handle() const { return m_handle; }

    void OnDestroy() override { Clear(); }
    BOOST_DESCRIBE_CLASS(CSGUIEntityBufferListenerBase, (Component), (SetTarget, Clear), (), ())

protected:
    int64_t m_handle = 0;
    Click m_buffClick;
};

}  // namespace client
