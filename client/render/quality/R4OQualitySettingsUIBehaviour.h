// For developers: changes the quality tier in force while one looks at it, by sliders and switches that lie at fixed
// places below its child "Root":
//
//     Root/farClipPlaneRate           a slider with a child "Text", and a child "Desc" that tells what came of it
//     Root/switches/enableWeather     a toggle;  Root/switches/sunRayResolution  a list
//     currentR4OSettings/Name         which map and which tier it is about
#pragma once

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/Slider.h"

namespace client {

class R4OQualitySettingsUIBehaviour : public Component {
public:
    void RefreshUI() { m_UIDirty = true; }
    // What the controls changed applies, then they tell what came of it.
    void UpdateDirty();

    void Awake() override;
    void Start() override { StartSequence(Begin()); }
    void LateUpdate() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(R4OQualitySettingsUIBehaviour, (Component), (RefreshUI), (), ())

private:
    Sequence Begin();
    void BindSliders();
    void BindSwitches();
    void Apply_Impl();
    void RefreshUI_Impl();
    Slider* SliderOf(const char* section) const;

    Ref<Transform> m_Root;
    Ref<CanvasGroup> m_RootCanvasGroup;
    bool m_Dirty = false, m_UIDirty = false, isBound_ = false, isFilling_ = false;
};

}  // namespace client
