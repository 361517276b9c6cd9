// Measures the frame rate and chooses a performance tier, which limits how much may be loaded in a frame. Scripts are
// notified while the frame rate lies outside the range from minFPSInCheck to maxFPSInCheck.
//
//     PerformanceInterface::Instance()->BeforeStartLoading();      // limits for loading a map; stops measuring
//     PerformanceInterface::Instance()->BeforeDoneLoading();       // measures again; judges after 300 frames
//
// The component belongs on a persistent object. The first instance is the shared one.
#pragma once

#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/time/FrameTimeCounter.h"
#include "client/script_api/options/PerformanceSetting.h"
#include "engine/content/TextAsset.h"

namespace client {

class PerformanceInterface : public SharedSingletonBehaviour<PerformanceInterface>, public IPerformanceSetting {
public:
    enum class TargetFrameRateMode { FixedFrameRate = 0, ApplicationTargetFrameRate = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(TargetFrameRateMode, FixedFrameRate, ApplicationTargetFrameRate)

    float FPS = 0;  // average frame rate
    TargetFrameRateMode m_TargetFrameRateMode = TargetFrameRateMode::FixedFrameRate;
    int m_FixedFrameRate = 30, curretTargetFrameRate = 0;
    int m_UppdateCheckFrameCount = 300;  // frames after a reset before the frame rate is judged
    float m_SwitchSettingInterval = 1, m_LuaCheckPerformanceTimeInterval = 6;  // seconds
    float minFPSInCheck = 15, maxFPSInCheck = 40;
    Strong<TextAsset> m_PerformanceSettingTextAsset;  // the performance tiers as JSON
    bool m_DebugMode = false;

    void Apply(const PerformanceSetting& setting) { m_ActivePerformanceSetting = setting; }
    const std::vector<PerformanceSetting>& settings() const { return m_PerformanceSetting; }
    const FrameTimeCounter& frameTimeCounter() const { return m_FrameTimeCounter; }
    bool IsFixedFrameRateMode() const { return m_TargetFrameRateMode == TargetFrameRateMode::FixedFrameRate; }

    void ResetFPSCounter();
    void Pause();
    void Resume();
    void BeforeStartLoading();
    void BeforeDoneLoading();
    void PrintSelf(std::string& text) const;

    // ---- limits per frame, from the current tier. Until a tier is applied, they come from the IPerformanceSetting
    // that this component replaced in Awake.
    int loadAssetMaxCount() const override;
    int poolInstantiateMaxCount() const override;
    int poolInstantiateMaxTime() const override;
    int gameObjectInstantiateMaxCount() const override;
    int gameObjectInstantiateMaxTime() const override;

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    void OnApplicationPause(bool) override { ResetFPSCounter(); }
    void OnApplicationFocus(bool focused) override {
        isFocused_ = focused;
        ResetFPSCounter();
    }

    BOOST_DESCRIBE_CLASS(PerformanceInterface, (Component),
                         (m_TargetFrameRateMode, m_FixedFrameRate, m_UppdateCheckFrameCount, m_SwitchSettingInterval,
                          m_LuaCheckPerformanceTimeInterval, minFPSInCheck, maxFPSInCheck,
                          m_PerformanceSettingTextAsset, m_DebugMode),
                         (), ())

private:
    void Run(bool flag);
    void CheckSwitchSetting();
    void CheckNotify();

    std::optional<PerformanceSetting> m_ActivePerformanceSetting;
    // the tiers; the first one whose `frameRateBelow` is above the measured frame rate applies
    std::vector<PerformanceSetting> m_PerformanceSetting;
    std::shared_ptr<const IPerformanceSetting> m_DefaultPerformanceSetting;
    FrameTimeCounter m_FrameTimeCounter;
    float m_SwitchSettingTimePass = 0, m_LuaCheckPerformanceTimePass = 0;
    bool m_IsUpdating = false, m_IsLoadingScene = true;
    // whether scripts have paused the measurement, which then stays paused when the map changes
    bool isPaused_ = false;
    // Without the focus, the window may be hidden. Some desktops draw a hidden window only a few times a second, which
    // says nothing about the speed of the device, so the frame rate isn't judged then.
    bool isFocused_ = true;
};

}  // namespace client
