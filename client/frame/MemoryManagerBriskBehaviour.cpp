#include "client/frame/MemoryManagerBriskBehaviour.h"

#include "client/frame/Looper.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

MemoryManagerBriskBehaviour& MemoryManagerBriskBehaviour::Instance() {
    if (!m_Instance) {
        Register<MemoryManagerBriskBehaviour>("MemoryManagerBriskBehaviour");
        m_Instance = &ManagerRoot::GetOrCreate().AddComponent<MemoryManagerBriskBehaviour>();
    }
    return *m_Instance;
}

void MemoryManagerBriskBehaviour::DelayRelease(RefObject& object, float delaytime) {
    MemoryManagerBriskBehaviour& manager = Instance();
    if (manager.releasingAll_) LogError("should not call auterelease when clearing the pool");
    manager.m_ManagedObjectArray.push_back(
        {Time::exactUnscaledTime() + delaytime, CountedPtr<RefObject>(&object, false)});
}

void MemoryManagerBriskBehaviour::LateUpdate() {
    double now = Time::exactUnscaledTime();
    bool released = false;
    for (size_t i = 0; i < m_ManagedObjectArray.size(); ++i) {
        if (!m_ManagedObjectArray[i].m_Object || m_ManagedObjectArray[i].m_OutdatedTime >= now) continue;
        released = true;
        // its destruction may add objects to the list
        CountedPtr<RefObject> last = std::move(m_ManagedObjectArray[i].m_Object);
    }
    if (released) std::erase_if(m_ManagedObjectArray, [](const DelayReleaseRef& each) { return !each.m_Object; });
}

void MemoryManagerBriskBehaviour::ReleaseAll() {
    releasingAll_ = true;
    std::vector<DelayReleaseRef> due = std::exchange(m_ManagedObjectArray, {});
    for (DelayReleaseRef& each : due) each.m_Object.reset();
    releasingAll_ = false;
}

void MemoryManagerBriskBehaviour::OnDestroy() {
    while (!m_ManagedObjectArray.empty()) ReleaseAll();
}

}  // namespace client
