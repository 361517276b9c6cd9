#include "client/frame/base/RefObject.h"

#include "client/frame/MemoryManagerBriskBehaviour.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"
#include "engine/core/World.h"

namespace client {

void RefObject::Release() {
    if (m_ReferencedCount <= 0) {
        LogError("{} was released more often than retained", NameOf(typeid(*this)));
        return;
    }
    if (--m_ReferencedCount == 0) DeleteSelf();
}

void RefObject::AutoRelease(float delay) {
    if (World::exists())
        MemoryManagerBriskBehaviour::DelayRelease(*this, delay);
    else
        Release();
}

}  // namespace client
