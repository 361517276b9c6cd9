// Restarts tweens each time its object is activated.
#pragma once

#include "client/Common.h"
#include "engine/ui/TweenAnimation.h"

namespace client {

class DOTweenEnableEvent : public Component {
public:
    std::vector<Ref<TweenAnimation>> m_DOTweenAnimations;
    void OnEnable() override {
        for (const Ref<TweenAnimation>& each : m_DOTweenAnimations)
            if (each) each->Restart();
    }
    BOOST_DESCRIBE_CLASS(DOTweenEnableEvent, (Component), (m_DOTweenAnimations), (), ())
};

}  // namespace client
