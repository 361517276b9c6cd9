// The quality tier in force, for everybody who draws, and word of its changes.
//
//     R4OQualityGlobalSettings::onQualitySettingsChange.Add({this, &Grass::OnQualityChange});
//     void OnQualityChange(const R4OQualitySettings& tier, R4OQualityGlobalSettings::Mode mode);
//
// `R4OQualitySettingsBriskBehaviour` chooses it.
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

    // A plain one until a tier was chosen.
    static R4OQualitySettings& currentSetting();
    // None goes back to the plain one.
    static void SetCurrentSetting(R4OQualitySettings* tier) { currentSetting_ = tier; }
    static const R4OTemperatureSettings& temperatureSettings() { return m_TemperatureSettings; }
    static int temperatureSettingIndex() { return temperatureSettingIndex_; }

    // Tells the listeners, then what has no listener: gloss, weather, fog, mirrors, the level of effects.
    static void ApplyCurrentSetting();
    static void ApplyChanges(Mode mode) { onQualitySettingsChange.Fire(currentSetting(), mode); }
    static void SetTemperatureSettings(const R4OTemperatureSettings& val, int index);  // applies nothing
    static void ApplyTemperatureSettings() { ApplyChanges(Mode::TemperatureSettings); }

private:
    static inline R4OQualitySettings* currentSetting_ = nullptr;
    static inline R4OTemperatureSettings m_TemperatureSettings;
    static inline int temperatureSettingIndex_ = 0;
};

}  // namespace client
