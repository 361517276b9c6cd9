// The current quality tier, and a signal that reports its changes.
//
//     R4OQualityGlobalSettings::onQualitySettingsChange.Add({this, &Grass::OnQualityChange});
//     void OnQualityChange(const R4OQualitySettings& tier, R4OQualityGlobalSettings::Mode mode);
//
// `R4OQualitySettingsBriskBehaviour` chooses the tier.
#pragma once

#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Signal.h"

namespace client {

class R4OQualityGlobalSettings {
public:
    enum class Mode { QualitySettings = 0, TemperatureSettings = 1 };
    static inline int targetFrameRate = 60;
    static void SetTargetFrameRate(int frameRate);
    static inline Signal<void(const R4OQualitySettings& settings, Mode mode)> onQualitySettingsChange;

    // Returns a default tier as long as none has been chosen.
    static R4OQualitySettings& currentSetting();
    // Sets the tier without notifying the listeners. Null selects the default tier.
    static void SetCurrentSetting(R4OQualitySettings* tier) { currentSetting_ = tier; }
    static const R4OTemperatureSettings& temperatureSettings() { return m_TemperatureSettings; }
    static int temperatureSettingIndex() { return temperatureSettingIndex_; }

    // Notifies the listeners, then applies what has no listener: specular gloss, weather, fog, reflections, the level
    // of detail of effects.
    static void ApplyCurrentSetting();
    static void ApplyChanges(Mode mode) { onQualitySettingsChange.Fire(currentSetting(), mode); }
    // Sets the limits for a hot device, and their index among the presets, without notifying the listeners.
    static void SetTemperatureSettings(const R4OTemperatureSettings& val, int index);
    static void ApplyTemperatureSettings() { ApplyChanges(Mode::TemperatureSettings); }

private:
    static inline R4OQualitySettings* currentSetting_ = nullptr;
    static inline R4OTemperatureSettings m_TemperatureSettings;
    static inline int temperatureSettingIndex_ = 0;
};

}  // namespace client
