// A panel for hot devices: which of the prepared savings counts, what it means, and how warm the processor is.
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

    // ---- for the controls on its template
    void SetOption(int index);
    void SetDirty();  // applies the chosen one again
    void RefreshOption();
    void SetFarClipPlaneRateText(float value);
    void SetPlayerEffectQualityText(float value);
    void ToggleActive();
    void ToggleActiveWindow();

    // Whether still that one counts which is chosen here; `index` tells which does.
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
    int m_CurrentIndex = -1;  // none is the current one
    float m_UpdateTemperatureTextTimePassed = 0, m_UpdateOptionChangedExtenralTimePassed = 0;
};

}  // namespace client
