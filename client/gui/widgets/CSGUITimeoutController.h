// Components that act by themselves after some time, repeatedly, or when they are activated.
#pragma once

#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/core/SavedEvent.h"
#include "engine/ui/controls/Button.h"

namespace client {

class CSGUITimeoutController : public Component {
public:
    bool m_autostart = false;  // starts at each activation
    float m_time_inteval = 0;  // seconds between events
    int m_count_max = 0;       // how many times `m_onTimeout` is fired; 0: unlimited
    SavedEvent m_onTimeout;

    void StartTimeout();

    void OnEnable() override {
        if (m_autostart) StartTimeout();
    }
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUITimeoutController, (Component),
                         (m_autostart, m_time_inteval, m_count_max, m_onTimeout, StartTimeout), (), ())

private:
    float m_time_pass = 0;
    int m_count = 0;
    bool m_finished = false;
};

// Clicks a button when the time is over, as the default answer to a question. Once the window is closing, the question
// has been answered.
class CSGUIButtonTimeoutController : public CSGUITimeoutController, public OnlyWhileOpen {
public:
    Ref<Button> m_target;
    void OnButtonClick() {
        if (m_target) m_target->onClick.Fire();
    }
    void Awake() override { m_onTimeout.listeners.Add({this, &CSGUIButtonTimeoutController::OnButtonClick}); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(CSGUIButtonTimeoutController, (CSGUITimeoutController), (m_target, OnButtonClick), (), ())
};

// Animates a bar from one value to another.
class CSGUIProgressbarController : public Component {
public:
    int m_start = 0, m_end = 0;
    float m_duration = 0;
    bool m_autostart = false;
    SavedEvent OnAnimateFinish;
    Ref<CSGUIProgressbarBase> m_target;

    void StartProgress() {
        if (m_target) m_target->AnimateDuation(m_start, m_end, m_duration);
    }
    virtual void DOAnimateFinish() { OnAnimateFinish.Invoke(); }

    void Awake() override {
        if (m_target) m_target->OnAnimateFinish.listeners.Add({this, &CSGUIProgressbarController::DOAnimateFinish});
    }
    void OnEnable() override {
        if (m_autostart) StartProgress();
    }

    BOOST_DESCRIBE_CLASS(CSGUIProgressbarController, (Component),
                         (m_start, m_end, m_duration, m_autostart, OnAnimateFinish, m_target, StartProgress), (), ())
};

}  // namespace client
