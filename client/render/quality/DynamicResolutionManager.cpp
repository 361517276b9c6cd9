#include "client/render/quality/DynamicResolutionManager.h"

#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "engine/math/Numbers.h"
#include "engine/render/Camera.h"
#include "engine/render/Render.h"
#include "engine/text/Format.h"
#include "engine/ui/text/AnyText.h"

namespace client {

static int Scaled(int pixels, float scale) {
    return ToInt(std::ceil(float(pixels) * scale));
}

// ---- frame times

bool DynamicResolutionManager::GetLatestTimings(double& gpuFrameTime, double& cpuFrameTime) {
    constexpr unsigned kNumFrameTimings = 2;
    gpuFrameTime = cpuFrameTime = 0;
    if (++m_frameCount <= kNumFrameTimings) return false;
    const std::vector<FrameTiming>& latest = DynamicResolution::timings;
    if (latest.size() < kNumFrameTimings) {
        LogInfo("Skipping frame {0}, didn't get enough frame timings.", m_frameCount);
        return false;
    }
    gpuFrameTime = latest[0].gpu;
    cpuFrameTime = latest[0].cpu;
    return true;
}

void DynamicResolutionManager::DetermineResolution() {
    if (!GetLatestTimings(m_gpuFrameTime, m_cpuFrameTime)) return;
    m_avgFrameTime = Lerp(float(m_gpuFrameTime), float(m_cpuFrameTime), Clamp01(m_CPU_GPU_Balance));
    if (!m_AutoDynamicResolution || m_DynamicResolutionLevel.empty()) return;
    int level = 0;
    const int last = int(m_DynamicResolutionLevel.size()) - 1;
    while (level < last && !(m_DynamicResolutionLevel[size_t(level)].frameTime > m_avgFrameTime)) ++level;
    ResizeBuffers(level);
}

// ---- the render resolution

void DynamicResolutionManager::ResizeBuffers(int currentScaleIndex) {
    if (!isSupport() || currentScaleIndex < 0 || currentScaleIndex >= int(m_DynamicResolutionLevel.size()) ||
        currentScaleIndex == m_ScaleIndex)
        return;
    m_ScaleIndex = currentScaleIndex;
    ResizeBuffers(std::max(m_DynamicResolutionLevel[size_t(currentScaleIndex)].scale, minResolutionScale));
}

void DynamicResolutionManager::ResizeBuffers(float scale) {
    LogWarning("dynamic resolution: supported {}, wanted {:.3f}", isSupport(), scale);
    if (!isSupport() || !(scale > 0) || NearlyEqual(scale, m_ResolutionScale)) return;
    m_ResolutionScale = scale;
    DynamicResolution::widthScale = DynamicResolution::heightScale = scale;
    LogWarning("dynamic resolution: {:.3f} x {:.3f}", DynamicResolution::widthScale, DynamicResolution::heightScale);
}

void DynamicResolutionManager::Step(int by) {
    m_AutoDynamicResolution = false;
    if (autoToggle) autoToggle->SetIsOn(false);
    ResizeBuffers(m_ScaleIndex + by);
}

// ---- text on the screen that shows developers the resolution

void DynamicResolutionManager::Write(const std::string& text) const {
    if (auto* words = dynamic_cast<AnyText*>(screenText.get())) words->SetText(text);
}

void DynamicResolutionManager::Start() {
    if (!isSupport()) {
        const Device* device = Device::current();
        Write("NOT Support graphicsDeviceType : " + (device ? device->interfaceName() : std::string()));
        return SetEnabled(false);
    }
    Write(FormatText("Scale: {0:F3}x{1:F3}\nResolution: {2}x{3}\n", m_ResolutionScale, m_ResolutionScale,
                     Scaled(Render::screenWidth(), DynamicResolution::widthScale),
                     Scaled(Render::screenHeight(), DynamicResolution::heightScale)));
    if (!autoToggle) return;
    autoToggle->SetIsOn(m_AutoDynamicResolution);
    autoToggle->onValueChanged.Add({this, &DynamicResolutionManager::OnAutoChanged});
}

void DynamicResolutionManager::Update() {
    if (!Time::IsDue(m_DetectTimePassed, m_DetectInterval)) return;
    DetermineResolution();
    if (!screenText || !screenText->sceneObject().activeInHierarchy()) return;
    const float width = DynamicResolution::widthScale, height = DynamicResolution::heightScale;
    Write(FormatText(
        "Scale: {0:F3}x{1:F3}\nResolution: {2}x{3}\nScaleFactor: {4:F3}x{5:F3}\n"
        "GPU: {6:F3} CPU: {7:F3} Index: {8}",
        m_ResolutionScale, m_ResolutionScale, Scaled(Render::screenWidth(), width),
        Scaled(Render::screenHeight(), height), width, height, m_gpuFrameTime, m_cpuFrameTime, m_ScaleIndex));
}

void DynamicResolutionCameraSetting::Awake() {
    if (GetComponent<Camera>()) allowDynamicResolution = DynamicResolutionManager::isSupport();
}

}  // namespace client
