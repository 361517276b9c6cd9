// Lists that show one entity's buffs derive from this: it keeps them told, whether the entity is there already or comes
// later.
#pragma once

#include "client/Common.h"
#include "client/entity/world/EntityBuffManager.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"

namespace client {

class CSGUIEntityBufferListenerBase : public Component, public IEntityBuffEventListener {
public:
    using Click = Delegate<void(int, int, int)>;

    // 0: nobody.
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
