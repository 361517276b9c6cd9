// A component that calls back later, in game time. Game modes, the entity manager and staged scenes derive from it.
//
//     AddDelayCallback(1.5f, [this] { Open(); });
//
// It turns itself on for a callback and off when none is left.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class Scheduler : public Component {
public:
    // Callbacks run in the order of their adding, one added inside a callback not before the next frame.
    void AddDelayCallback(float delay, std::function<void()> evt);
    void CleanupScheduler();

    // Overriding hooks call Update_Impl themselves.
    void Update() override;

    BOOST_DESCRIBE_CLASS(Scheduler, (Component), (), (), ())

protected:
    virtual void Update_Impl();

private:
    struct Callback {
        double dueTime;
        std::function<void()> callback;  // none: it has run
    };
    std::vector<Callback> m_DelayCallbacks, m_DelayCallbacksAddQueue;
    bool m_Dirty = false;
};

}  // namespace client
