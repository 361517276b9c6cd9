// Releases counted objects a moment after they were handed in, so that whoever takes one over has time to hold it.
// Unscaled time: a paused game releases too.
#pragma once

#include "client/frame/base/RefObject.h"
#include "engine/core/Component.h"

namespace client {

class MemoryManagerBriskBehaviour : public Component {
public:
    // On the manager root, made on first use.
    static MemoryManagerBriskBehaviour& Instance();
    // Takes over one of the caller's holds on the object.
    static void DelayRelease(RefObject& object, float delaytime);

    // Now, whatever their time. What a release hands in anew is kept for later.
    void ReleaseAll();
    // Asked when all references to bundles shall go.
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
