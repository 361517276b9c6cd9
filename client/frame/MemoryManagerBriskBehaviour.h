// Releases reference-counted objects after a delay, so that a new owner has time to retain them. Counts unscaled time,
// so objects are released while the game is paused, too.
#pragma once

#include "client/frame/base/RefObject.h"
#include "engine/core/Component.h"

namespace client {

class MemoryManagerBriskBehaviour : public Component {
public:
    // Created on the manager root on first use.
    static MemoryManagerBriskBehaviour& Instance();
    // Takes over one of the caller's references and releases it after `delaytime` seconds.
    static void DelayRelease(RefObject& object, float delaytime);

    // Releases all objects now. Objects that are added during this call are released after their own delay.
    void ReleaseAll();
    // Releases all objects now, because they may hold references to bundles that have to be released.
    void ReleaseAssetBundleReference() { ReleaseAll(); }

    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(MemoryManagerBriskBehaviour, (Component), (), (), ())

private:
    struct DelayReleaseRef {
        double m_OutdatedTime;
        CountedPtr<RefObject> m_Object;
    };

    static inline Ref<MemoryManagerBriskBehaviour> m_Instance;
    std::vector<DelayReleaseRef> m_ManagedObjectArray;
    bool releasingAll_ = false;
};

}  // namespace client
