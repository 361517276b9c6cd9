#include "client/assets/loaders/BudgetQueue.h"

#include "client/assets/bundles/IPerformanceSetting.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void BudgetQueue::Update() {
    if (m_Requests.empty()) return;
    const int most = maxCount(), milliseconds = maxMilliseconds();
    const uint32_t start = Time::Milliseconds();  // may wrap, the difference doesn't mind
    int count = 0;
    do {
        std::function<void()> item = std::move(m_Requests.front());
        m_Requests.pop_front();
        try {
            item();
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    } while (++count < most && int(Time::Milliseconds() - start) <= milliseconds && !m_Requests.empty());
}

int AssetGameObjectInstantiateProcessor::maxCount() const {
    return AssetBundleSystemLocator::performanceSetting->gameObjectInstantiateMaxCount();
}
int AssetGameObjectInstantiateProcessor::maxMilliseconds() const {
    return AssetBundleSystemLocator::performanceSetting->gameObjectInstantiateMaxTime();
}
int AssetPoolLoadRequestProcessor::maxCount() const {
    return AssetBundleSystemLocator::performanceSetting->poolInstantiateMaxCount();
}
int AssetPoolLoadRequestProcessor::maxMilliseconds() const {
    return AssetBundleSystemLocator::performanceSetting->poolInstantiateMaxTime();
}

}  // namespace client
