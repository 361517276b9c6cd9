// How much loading and copying a frame may hold. The performance settings put themselves in place of the defaults.
//
//     int most = AssetBundleSystemLocator::performanceSetting->loadAssetMaxCount();
#pragma once

#include "client/Common.h"

namespace client {

class IPerformanceSetting {
public:
    virtual ~IPerformanceSetting() = default;
    virtual int loadAssetMaxCount() const { return 64; }  // bundles that load at once
    // Objects from pools and copies of templates: how many a frame, and after how many milliseconds it is enough.
    virtual int poolInstantiateMaxCount() const { return 64; }
    virtual int poolInstantiateMaxTime() const { return 33; }
    virtual int gameObjectInstantiateMaxCount() const { return 8; }
    virtual int gameObjectInstantiateMaxTime() const { return 33; }
};

struct AssetBundleSystemLocator {
    // Never none. Asked anew each time work is planned.
    static inline std::shared_ptr<const IPerformanceSetting> performanceSetting =
        std::make_shared<IPerformanceSetting>();
};

}  // namespace client
