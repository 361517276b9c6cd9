// A component with delayed callbacks in game time. Game modes, the entity manager and staged scenes derive from it.
//
//     AddDelayCallback(1.5f, [this] { Open(); });
//
// The component is enabled while callbacks are pending and disabled otherwise.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class Scheduler : public Component {
public:
    // Calls `evt` after `delay` seconds. Due callbacks run in the order in which they were added. One that is added by
    // a callback runs in the next frame at the earliest.
    void AddDelayCallback(float delay, std::function<void()> evt);
    void CleanupScheduler();

    // Overrides must call Update_Impl.
    void Update() override;

    BOOST_DESCRIBE_CLASS(Scheduler, (Component), (), (), ())

protected:
    virtual void Update_Impl();

private:
    struct Callback {
        double dueTime;
        std::function<void()> callback;  // null after it has run
    };
    std::vector<Callback> m_DelayCallbacks, m_DelayCallbacksAddQueue;
    bool m_Dirty = false;
};

}  // namespace client
