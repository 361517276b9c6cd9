// A queue for work that would stall a frame if it were done at once. Each frame runs items in order until their number
// or the time reaches its limit, but always at least one item.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class BudgetQueue : public Component {
public:
    void Add(std::function<void()> item) { m_Requests.push_back(std::move(item)); }
    size_t count() const { return m_Requests.size(); }

    void Update() override;

protected:
    virtual int maxCount() const = 0;
    virtual int maxMilliseconds() const = 0;

private:
    std::deque<std::function<void()>> m_Requests;
};

// Queues callbacks that receive a loaded template and copy it.
class AssetGameObjectInstantiateProcessor : public BudgetQueue {
public:
    BOOST_DESCRIBE_CLASS(AssetGameObjectInstantiateProcessor, (Component), (), (), ())

protected:
    int maxCount() const override;
    int maxMilliseconds() const override;
};

// Queues whole requests for pooled objects, before their templates are loaded.
class AssetPoolLoadRequestProcessor : public BudgetQueue {
public:
    BOOST_DESCRIBE_CLASS(AssetPoolLoadRequestProcessor, (Component), (), (), ())

protected:
    int maxCount() const override;
    int maxMilliseconds() const override;
};

}  // namespace client
