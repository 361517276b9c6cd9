// Limits how much is loaded and copied per frame. The performance settings replace these defaults.
//
//     int most = AssetBundleSystemLocator::performanceSetting->loadAssetMaxCount();
#pragma once

#include "client/Common.h"

namespace client {

class IPerformanceSetting {
public:
    virtual ~IPerformanceSetting() = default;
    virtual int loadAssetMaxCount() const { return 64; }  // number of bundles that load at the same time
    // Limits per frame for requests to spawn pools and for copies of templates: their number, and the time in
    // milliseconds.
    virtual int poolInstantiateMaxCount() const { return 64; }
    virtual int poolInstantiateMaxTime() const { return 33; }
    virtual int gameObjectInstantiateMaxCount() const { return 8; }
    virtual int gameObjectInstantiateMaxTime() const { return 33; }
};

struct AssetBundleSystemLocator {
    // The settings in use; never null. Don't keep a copy of the pointer: other settings may replace them at any time.
    static inline std::shared_ptr<const IPerformanceSetting> performanceSetting =
        std::make_shared<IPerformanceSetting>();
};

}  // namespace client
