// A developer panel that changes the current quality tier while the game runs and displays the resulting values. The
// controls are found by name below "Root": a slider for each scale, switches, and a dropdown for the resolution of sun
// rays.
#pragma once

#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Component.h"

namespace engine {
class CanvasGroup;
class Slider;
class Toggle;
}  // namespace engine

namespace client {

class R4OQualitySettingsUIBehaviour : public Component {
public:
    void RefreshUI() { m_UIDirty = true; }

    void Awake() override;
    void Start() override { StartSequence(FillIn()); }
    void LateUpdate() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(R4OQualitySettingsUIBehaviour, (Component), (RefreshUI), (), ())

private:
    struct Scale;
    static const Scale scales[];
    struct Switch;
    static const Switch switches[];

    Sequence FillIn();
    template <class T>
    T* Find(const std::string& path) const;
    void Bind();
    void Apply_Impl();
    void RefreshUI_Impl();
    void RefreshScale(const Scale& scale);
    void NameSettings();
    static void UpdateSliderText(const Slider& slider);

    Ref<Transform> m_Root;
    Ref<CanvasGroup> m_RootCanvasGroup;
    bool m_Dirty = false, m_UIDirty = false;  // the tier has to be applied; the controls have to be updated
    bool bound_ = false, isFilling_ = false;
};

}  // namespace client
