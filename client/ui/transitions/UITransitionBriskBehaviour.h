// Plays a prepared transition each time its object is activated:
//
//     list.AddComponent<UITransitionBriskBehaviour>([&](auto& made) { made.config = slideIn; });
//     transition.PlayRunner();             // restarts it
//     transition.SetNormalizedTime(0.3f);  // sets the progress directly, now and from then on
#pragma once

#include "client/ui/transitions/UITransitionRunner.h"
#include "engine/core/Component.h"

namespace client {

class UITransitionBriskBehaviour : public Component {
public:
    Strong<UITransitionConfig> config;
    Vec3 anchoredPosition;  // for panels that slide in: their position at the end
    float duration = -1;    // 0 or less: the config's duration
    bool forceUpdateOnEnable = false;
    UpdateTiming updateTiming = UpdateTiming::FromConfig;
    float delay = -1;
    bool reverse = false;
    std::vector<Ref<Transform>> m_AffectedTransforms;  // the transforms to animate; if empty, the object's children

    // The settings in effect: those of this component, or of its config where the component has none.
    UpdateTiming runtimeUpdateTiming = UpdateTiming::FromConfig;
    float runtimeDuration = 0;
    bool runtimeForceUpdateOnEnable = false;
    bool manualMode = false;  // the transition no longer advances by itself

    void SetConfig(UITransitionConfig* newConfig);
    void ResetConfig();  // returns to the previous config; a running transition continues unchanged
    void InitializeRunner();
    void PlayRunner();
    void Hold(bool isHeld);  // skips to the end if the transition is running; later ones wait until they are released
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
    // shows the state after this share of the duration; `reverse` plays the transition backwards
    void Show(float share);
    void EndRunner();

    Strong<UITransitionConfig> oldConfig;
    std::unique_ptr<UITransitionRunner> m_Runner;
    float m_TimePassed = 0, m_DelayTimePassed = 0, m_NormalizedTime = 0;
    bool m_IsRunning = false, m_HasInited = false, isHeld_ = false;
};

}  // namespace client
