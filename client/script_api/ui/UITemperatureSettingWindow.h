// A panel that saves power on hot devices. It shows the chosen preset with its settings, and the processor's
// temperature.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Text.h"

namespace client {

class UITemperatureSettingWindow : public Component {
public:
    Ref<SceneObject> optionRoot;
    Ref<Text> temperatureText, farClipPlaneRateText, playerEffectQualityText;
    Ref<Dropdown> currentSettings;
    Ref<Toggle> enablePostEffectToggle, enableColorGradingToggle, enableProjectiveShadowMapToggle,
        enableEffectQualityOverrideToggle;
    Ref<Slider> farClipPlaneRate, playerEffectQuality;

    // ---- called by the controls of the panel's template
    void SetOption(int index);
    void SetDirty();  // applies the chosen preset again
    void RefreshOption();
    void SetFarClipPlaneRateText(float value);
    void SetPlayerEffectQualityText(float value);
    void ToggleActive();
    void ToggleActiveWindow();

    // Returns whether the preset in force is still the one chosen here, despite the function's name. Sets `index` to
    // the preset in force.
    bool IsOptionChangedExtenral(int& index) const;
    int currentIndex() const { return m_CurrentIndex; }

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(UITemperatureSettingWindow, (Component),
                         (optionRoot, temperatureText, farClipPlaneRateText, playerEffectQualityText, currentSettings,
                          enablePostEffectToggle, enableColorGradingToggle, enableProjectiveShadowMapToggle,
                          enableEffectQualityOverrideToggle, farClipPlaneRate, playerEffectQuality, SetOption, SetDirty,
                          RefreshOption, SetFarClipPlaneRateText, SetPlayerEffectQualityText, ToggleActive,
                          ToggleActiveWindow),
                         (), ())

private:
    void FollowOthers();
    int m_CurrentIndex = -1;  // -1: no preset
    float m_UpdateTemperatureTextTimePassed = 0, m_UpdateOptionChangedExtenralTimePassed = 0;
};

}  // namespace client
