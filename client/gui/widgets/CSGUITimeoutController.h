// Things of a template that happen by themselves: after a while, several times, or as soon as they are shown.
#pragma once

#include "client/gui/widgets/CSGUIProgressbar.h"
#include "engine/core/SavedEvent.h"
#include "engine/ui/controls/Button.h"

namespace client {

class CSGUITimeoutController : public Component {
public:
    bool m_autostart = false;  // anew each time it is shown
    float m_time_inteval = 0;  // seconds
    int m_count_max = 0;       // after so many times it rests; 0: never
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

// Presses a button then: a question that answers itself.
class CSGUIButtonTimeoutController : public CSGUITimeoutController {
public:
    Ref<Button> m_target;
    void OnButtonClick() {
        if (m_target) m_target->onClick.Fire();
    }
    void Awake() override { m_onTimeout.listeners.Add({this, &CSGUIButtonTimeoutController::OnButtonClick}); }
    BOOST_DESCRIBE_CLASS(CSGUIButtonTimeoutController, (CSGUITimeoutController), (m_target, OnButtonClick), (), ())
};

// Runs a bar from one value to another.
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
