#include "client/script_api/options/PerformanceInterface.h"

#include "client/script_api/ScriptEventInterface.h"
#include "engine/core/Attempt.h"
#include "engine/core/Time.h"
#include "engine/json/Records.h"

namespace client {

// ---- start and end of the component

void PerformanceInterface::Awake() {
    SharedSingletonBehaviour::Awake();
    m_DefaultPerformanceSetting = AssetBundleSystemLocator::performanceSetting;
    AssetBundleSystemLocator::performanceSetting = {std::shared_ptr<void>(), this};
    m_FrameTimeCounter.Init();
    m_FrameTimeCounter.debugLog = m_DebugMode;
}

void PerformanceInterface::OnDestroy() {
    if (AssetBundleSystemLocator::performanceSetting.get() == this)
        AssetBundleSystemLocator::performanceSetting = m_DefaultPerformanceSetting;
    SharedSingletonBehaviour::OnDestroy();
}

// Reads the performance tiers and applies the last one. A damaged table of tiers is ignored.
void PerformanceInterface::Start() {
    if (const Strong<TextAsset> tiers = std::exchange(m_PerformanceSettingTextAsset, nullptr))
        Attempt("the performance tiers",
                [&] { m_PerformanceSetting = ReadJson<std::vector<PerformanceSetting>>(tiers->text()); });
    if (!m_PerformanceSetting.empty()) Apply(m_PerformanceSetting.back());
    ResetFPSCounter();
}

// ---- measuring the frame rate

void PerformanceInterface::ResetFPSCounter() {
    m_SwitchSettingTimePass = m_LuaCheckPerformanceTimePass = 0;
    m_FrameTimeCounter.Reset();
}
void PerformanceInterface::Run(bool flag) {
    m_IsUpdating = flag;
    ResetFPSCounter();
}
void PerformanceInterface::Pause() {
    isPaused_ = true;
    Run(false);
}
void PerformanceInterface::Resume() {
    isPaused_ = false;
    Run(true);
}
void PerformanceInterface::BeforeStartLoading() {
    m_IsLoadingScene = true;
    Run(false);
}
void PerformanceInterface::BeforeDoneLoading() {
    m_IsLoadingScene = false;
    Run(!isPaused_);
}

void PerformanceInterface::Update() {
    if (!m_IsUpdating) return;
    m_FrameTimeCounter.Update();
    FPS = float(m_FrameTimeCounter.averageFPS());
    const int wanted = std::min(m_UppdateCheckFrameCount, int(FrameTimeCounter::m_fpsSamplesCapacity));
    if (m_FrameTimeCounter.fpsSamplesCount() < wanted || !isFocused_) return;
    CheckSwitchSetting();
    CheckNotify();
}

void PerformanceInterface::CheckNotify() {
    if (!Time::IsDue(m_LuaCheckPerformanceTimePass, m_LuaCheckPerformanceTimeInterval)) return;
    if ((FPS <= minFPSInCheck || FPS > maxFPSInCheck) && ScriptEventInterface::OnPerformanceLevelChanged)
        ScriptEventInterface::OnPerformanceLevelChanged(FPS);
}

void PerformanceInterface::PrintSelf(std::string& text) const {
    text += fmt::format(
        "PerformanceInterface\n\tFPS : {}\n\tframeTimeCounter.averageFPS : {}\n\tframeTimeCounter.fpsSamplesCount : "
        "{}\n\tm_LuaCheckPerformanceTimePass : {}\n\tm_SwitchSettingTimePass : {}\n\tm_ActivePerformanceSetting : {}\n",
        FPS, m_FrameTimeCounter.averageFPS(), m_FrameTimeCounter.fpsSamplesCount(), m_LuaCheckPerformanceTimePass,
        m_SwitchSettingTimePass, m_ActivePerformanceSetting ? m_ActivePerformanceSetting->name : "");
}

}  // namespace client
