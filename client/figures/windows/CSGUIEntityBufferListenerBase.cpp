#include "client/figures/windows/CSGUIEntityBufferListenerBase.h"

namespace client {

// Sets the callback first, because adding the listener immediately reports the current buffs.
void CSGUIEntityBufferListenerBase::SetTarget(int64_t handle, const Click& click) {
    if (m_handle != 0) EntityBuffManager::Instance().RemoveEntityBuffEventListener(m_handle, *this);
    m_handle = handle;
    m_buffClick = click;
    if (m_handle != 0) EntityBuffManager::Instance().AddEntityBuffEventListener(m_handle, *this);
}

void CSGUIEntityBufferListenerBase::Clear() {
    if (m_handle != 0) EntityBuffManager::Instance().RemoveEntityBuffEventListener(m_handle, *this);
    m_handle = 0;
    m_buffClick = nullptr;
}

}  // namespace client
