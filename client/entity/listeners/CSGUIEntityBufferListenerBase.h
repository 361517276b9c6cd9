// What shows the buffs of one entity. Kinds of it decide how.
#pragma once

#include "client/entity/world/EntityBuffManager.h"
#include "engine/core/Component.h"

namespace client {

class CSGUIEntityBufferListenerBase : public Component, public IEntityBuffEventListener {
public:
    using BuffClick = std::function<void(int, int, int)>;

    // It hears of the present ones at once. 0: nobody.
    virtual void SetTarget(int64_t handle, BuffClick click) {
        if (m_handle != 0) EntityBuffManager::Instance().RemoveEntityBuffEventListener(m_handle, *this);
        m_handle = handle;
        m_buffClick = std::move(click);
        if (m_handle != 0) EntityBuffManager::Instance().AddEntityBuffEventListener(m_handle, *this);
    }
    virtual void Clear() { CSGUIEntityBufferListenerBase::SetTarget(0, nullptr); }

    void OnDestroy() override { Clear(); }

    BOOST_DESCRIBE_CLASS(CSGUIEntityBufferListenerBase, (Component), (Clear), (), ())

protected:
    int64_t m_handle = 0;
    BuffClick m_buffClick;
};

}  // namespace client
