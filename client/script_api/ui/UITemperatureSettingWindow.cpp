/*
 * Lets the player choose a temperature preset and shows its settings. A choice made here goes
 * through SetOption, which stores the index, passes it to QualityOptions and refreshes the
 * widgets. A change made elsewhere is noticed by polling in Update and adopted by FollowOthers.
 * Both paths meet in m_CurrentIndex, the preset this window last knew.
 */
#include "client/script_api/ui/UITemperatureSettingWindow.h"

#include "client/frame/device/PhoneNativeHelper.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/script_api/options/QualityOptions.h"
#include "engine/core/Time.h"
#include "engine/text/Number.h"

namespace client {

void UITemperatureSettingWindow::Start() {
    std::vector<std::string> names;
    for (const R4OTemperatureSettings& each : R4OQualitySettingsBriskBehaviour::temperaturePresets())
        names.push_back(each.name);
    // The options must be filled in before FollowOthers selects one of them.
    if (currentSettings) currentSettings->AddOptions(names);
    FollowOthers();
}

// ---- choosing a preset

void UITemperatureSettingWindow::SetOption(int index) {
    // Stored first because SetDirty sends this member. RefreshOption comes last, as it reads the
    // global settings back.
    m_CurrentIndex = index;
    SetDirty();
    RefreshOption();
}
void UITemperatureSettingWindow::SetDirty() {
    // A negative index means that no preset is chosen, so nothing is sent.
    if (m_CurrentIndex >= 0) QualityOptions::SetTemperatureSettings(m_CurrentIndex);
}

bool UITemperatureSettingWindow::IsOptionChangedExtenral(int& index) const {
    index = R4OQualityGlobalSettings::temperatureSettingIndex();
    // An index outside the preset list counts as none: with 3 presets, 3 becomes -1.
    if (index < 0 || index >= int(R4OQualitySettingsBriskBehaviour::temperaturePresets().size())) index = -1;
    // True means that the global index equals the window's own, so nothing has changed.
    // FollowOthers relies on this and returns early.
    return index == m_CurrentIndex;
}

void UITemperatureSettingWindow::FollowOthers() {
    int index = -1;
    if (IsOptionChangedExtenral(index) || index < 0) return;
    m_CurrentIndex = index;
    if (currentSettings) currentSettings->SetValue(index);
    SetDirty();
    RefreshOption();
}

// ---- displaying the preset's settings

static void Set(const Ref<Toggle>& toggle, bool on) {
    // Widgets that are not assigned are skipped, here and in the two overloads below.
    if (toggle) toggle->SetIsOn(on);
}
static void Set(const Ref<Slider>& slider, float value) {
    if (slider) slider->SetValue(value);
}
static void Set(const Ref<Text>& text, float value, const char* form) {
    if (text) text->SetText(FormatNumber(value, form));
}

void UITemperatureSettingWindow::RefreshOption() {
    // A copy, so all widgets show values from the same moment.
    const R4OTemperatureSettings now = R4OQualityGlobalSettings::temperatureSettings();
    Set(enablePostEffectToggle, now.enablePostEffect);
    Set(enableColorGradingToggle, now.enableColorGrading);
    Set(farClipPlaneRate, now.farClipPlanePercent);
    Set(farClipPlaneRateText, now.farClipPlanePercent, "F2");
    Set(enableProjectiveShadowMapToggle, now.enableProjectiveShadowMap);
    Set(enableEffectQualityOverrideToggle, now.enableEffectQualityOverride);
    Set(playerEffectQuality, float(now.effectQualityOverride));
    Set(playerEffectQualityText, float(now.effectQualityOverride), "F0");
}
void UITemperatureSettingWindow::SetFarClipPlaneRateText(float value) {
    Set(farClipPlaneRateText, value, "F2");
    SetDirty();
}
void UITemperatureSettingWindow::SetPlayerEffectQualityText(float value) {
    Set(playerEffectQualityText, value, "F0");
    SetDirty();
}
void UITemperatureSettingWindow::ToggleActive() {
    if (optionRoot) optionRoot->SetActive(!optionRoot->activeSelf());
}
void UITemperatureSettingWindow::ToggleActiveWindow() {
    sceneObject().SetActive(!sceneObject().activeSelf());
}

void UITemperatureSettingWindow::Update() {
    auto isDue = [](float& passed, float interval) {
        passed += Time::delta();
        // Time is reset only when due, and the excess is dropped: with an interval of 0.1 and
        // frames of 0.04, it fires at 0.12 and restarts from 0, not 0.02.
        return passed >= interval && std::exchange(passed, 0.0f) > 0;
    };
    // isDue stands first so that the timer advances even without a temperatureText.
    if (isDue(m_UpdateTemperatureTextTimePassed, 1) && temperatureText)
        temperatureText->SetText(PhoneNativeHelperManager::Instance().GetCPUTemp());
    if (isDue(m_UpdateOptionChangedExtenralTimePassed, 0.1f)) FollowOthers();
}

}  // namespace client
