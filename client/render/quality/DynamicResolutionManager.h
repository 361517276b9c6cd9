// Lowers the render resolution while the device can't keep up. Every 0.1 seconds it takes the latest frame times and
// chooses the first level whose `frameTime` is above them. The game's options may also set a scale directly.
//
//     DynamicResolutionManager::Instance()->ResizeBuffers(0.8f);
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/render/Quality.h"
#include "engine/ui/controls/Toggle.h"

namespace client {

class DynamicResolutionManager : public SharedSingletonBehaviour<DynamicResolutionManager> {
public:
    struct DynamicResolutionLevel {
        float frameTime = 0;  // milliseconds; the level applies to frames that take less
        float scale = 1;      // factor for the width and the height of the image
        BOOST_DESCRIBE_CLASS(DynamicResolutionLevel, (), (frameTime, scale), (), ())
    };
    std::vector<DynamicResolutionLevel> m_DynamicResolutionLevel{{33, 1.0f}, {40, 0.9f}, {50, 0.8f},
                                                                 {60, 0.7f}, {70, 0.6f}, {80, 0.5f}};
    Ref<Graphic> screenText;         // shows the current values to developers
    Ref<Toggle> autoToggle;          // switches the automatic mode on and off
    Ref<SceneObject> debugPanel;     // contains the text and the toggle
    float m_CPU_GPU_Balance = 0.5f;  // weight of the CPU time: 0 counts only the GPU, 1 only the CPU
    float m_DetectInterval = 0.1f;
    bool m_AutoDynamicResolution = false;
    float minResolutionScale = 0.5f;

    static bool isSupport() { return DynamicResolution::isSupported; }
    void ResizeBuffers(int currentScaleIndex);  // applies the scale of the level with this index
    void ResizeBuffers(float scale);
    // Gets the latest frame times in milliseconds. Returns false while the device has reported too few frames.
    bool GetLatestTimings(double& gpuFrameTime, double& cpuFrameTime);
    void DetermineResolution();
    // Switches the automatic mode off and goes one level finer or coarser.
    void DynamicResolutionUp() { Step(-1); }
    void DynamicResolutionDown() { Step(1); }
    void OnAutoChanged(bool isOn) { m_AutoDynamicResolution = isOn; }
    float resolutionScale() const { return m_ResolutionScale; }
    int scaleIndex() const { return m_ScaleIndex; }

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(DynamicResolutionManager, (Component),
                         (m_DynamicResolutionLevel, screenText, autoToggle, debugPanel, m_CPU_GPU_Balance,
                          m_DetectInterval, m_AutoDynamicResolution, minResolutionScale, DynamicResolutionUp,
                          DynamicResolutionDown),
                         (), ())

private:
    void Step(int by);
    void Write(const std::string& text) const;

    float m_DetectTimePassed = 0, m_ResolutionScale = 1, m_avgFrameTime = 1;
    int m_ScaleIndex = 0;
    unsigned m_frameCount = 0;
    double m_gpuFrameTime = 0, m_cpuFrameTime = 0;
};

// Marks a camera that may render at a lower resolution. Nothing reads the flag yet.
class DynamicResolutionCameraSetting : public Component {
public:
    bool allowDynamicResolution = false;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(DynamicResolutionCameraSetting, (Component), (allowDynamicResolution), (), ())
};

}  // namespace client
