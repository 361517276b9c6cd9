// Limits how many queued loads and copies are processed per frame.
#include "client/assets/loaders/BudgetQueue.h"

#include "client/assets/bundles/IPerformanceSetting.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void BudgetQueue::Update() {
    if (m_Requests.empty()) return;
    const int most = maxCount(), milliseconds = maxMilliseconds();
    const uint32_t start = Time::Milliseconds();  // may wrap around; the difference is still correct
    int done = 0;
    do {
        const std::function<void()> item = std::move(m_Requests[size_t(done)]);
        try {
            item();
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    } while (++done < most && int(Time::Milliseconds() - start) <= milliseconds && size_t(done) < m_Requests.size());
    // Removes the processed items in one step. If the queue becomes empty this way, it keeps some memory for the next
    // items.
    m_Requests.erase(m_Requests.begin(), m_Requests.begin() + done);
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
