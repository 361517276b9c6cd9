// Plays a prepared movement over its object each time that it is switched on:
//
//     list.AddComponent<UITransitionBriskBehaviour>([&](auto& made) { made.config = slideIn; });
//     transition.PlayRunner();             // once more from the beginning
//     transition.SetNormalizedTime(0.3f);  // by hand, from now on
#pragma once

#include "client/ui/transitions/UITransitionRunner.h"
#include "engine/core/Component.h"

namespace client {

class UITransitionBriskBehaviour : public Component {
public:
    Strong<UITransitionConfig> config;
    Vec3 anchoredPosition;  // where a panel stands when it has arrived
    float duration = -1;    // not above 0: the config's
    bool forceUpdateOnEnable = false;
    UpdateTiming updateTiming = UpdateTiming::FromConfig;
    float delay = -1;
    bool reverse = false;
    std::vector<Ref<Transform>> m_AffectedTransforms;  // in place of the children

    // What counts now.
    UpdateTiming runtimeUpdateTiming = UpdateTiming::FromConfig;
    float runtimeDuration = 0;
    bool runtimeForceUpdateOnEnable = false;
    bool manualMode = false;  // it doesn't move by itself

    void SetConfig(UITransitionConfig* newConfig);
    void ResetConfig();  // to the one before; what runs goes on
    void InitializeRunner();
    void PlayRunner();
    void Arrive();  // at once, if it is on its way
    float normalizedTime() const { return m_NormalizedTime; }
    void SetNormalizedTime(float time);
    bool isRunning() const { return m_IsRunning; }

    void Awake() override;
    void OnEnable() override { PlayRunner(); }
    void Update() override { Advance(UpdateTiming::Update); }
    void LateUpdate() override { Advance(UpdateTiming::LateUpdate); }
    void OnDisable() override;
    void OnDestroy() override { EndRunner(); }

    BOOST_DESCRIBE_CLASS(UITransitionBriskBehaviour, (Component),
                         (config, anchoredPosition, duration, forceUpdateOnEnable, updateTiming, delay, reverse,
                          m_AffectedTransforms, runtimeUpdateTiming, runtimeDuration, runtimeForceUpdateOnEnable,
                          manualMode, SetConfig, ResetConfig, PlayRunner, SetNormalizedTime),
                         (), ())

private:
    void Advance(UpdateTiming pass);
    bool IsReady();
    void Show(float share);  // of the play, whichever way it runs
    void EndRunner();

    Strong<UITransitionConfig> oldConfig;
    std::unique_ptr<UITransitionRunner> m_Runner;
    float m_TimePassed = 0, m_DelayTimePassed = 0, m_NormalizedTime = 0;
    bool m_IsRunning = false, m_HasInited = false;
};

}  // namespace client
