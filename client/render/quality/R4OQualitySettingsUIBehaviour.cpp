/*
 * Connects a panel of sliders, toggles and a dropdown to the fields of the current quality tier,
 * for trying out values while the game runs. Two static tables pair each slider and toggle with a
 * member of the tier, so filling in and binding are loops over them. A user's change is written
 * into the tier at once and marks it dirty; LateUpdate then applies it and refills the controls
 * from the tier. While the controls are being filled, their callbacks are muted, so that
 * displaying a value is never taken for a change.
 */
#include "client/render/quality/R4OQualitySettingsUIBehaviour.h"

#include "client/render/R4OSystem.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "engine/core/Naming.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

using Tier = R4OQualitySettings;
using Told = std::optional<std::string>;  // empty: keep the text that is displayed

// Lists the camera's actual distances, one line per layer, followed by the reflective layer. The
// loop includes both end layers.
Told LayerDistances(const Camera& eye) {
    std::string text;
    for (int layer = R4OGlobals::distanceCullClosestLayer; layer <= R4OGlobals::distanceCullFarestLayer; ++layer)
        text += fmt::format("{}={}\n", Layers::Name(layer), eye.layerCullDistances[size_t(layer)]);
    constexpr int mirrored = R4OGlobals::reflectiveLayer;
    return text + fmt::format("{}={}", Layers::Name(mirrored), eye.layerCullDistances[mirrored]);
}
Told FarPlane(const Camera& eye) {
    return fmt::format("{}.farClipPlane={}\n", eye.name(), eye.farPlane);
}

// Without a map the old text stays. A map that lacks the manager, or whose manager has no
// distances, shows "None". Distances of 40 and 60 are shown as "40.0,60.0," after the label.
template <class Manager>
Told Bands(const Camera&) {
    const R4OMapSettings* map = R4OMapSettings::Instance();
    if (!map) return std::nullopt;
    const Manager* manager = map->sceneObject().GetComponentInChildren<Manager>(true);
    if (!manager || manager->runtimeDistances().empty()) return "None";
    std::string text = "距离:";
    for (float each : manager->runtimeDistances()) text += fmt::format("{:.1f},", each);
    return text;
}
// Shows the distance in the active scene, which already includes the tier's rate: a remembered 100
// at a rate of 0.5 is shown as 50.0.
Told FogEnd(const Camera&) {
    if (!R4OMapSettings::Instance()) return std::nullopt;
    return fmt::format("雾效远端距离:{:.1f}", RenderSettings::active().fogEndDistance.get());
}

// The resolutions of sun rays, in the order of the dropdown's options.
constexpr EffectResolution sunRays[] = {EffectResolution::Off, EffectResolution::Low, EffectResolution::Medium,
                                        EffectResolution::High};

}  // namespace

// Describes one slider: `name` is its path below the root and also that of its "/Desc" text,
// `value` is the member of the tier that it edits, and `tell` describes the effect.
struct R4OQualitySettingsUIBehaviour::Scale {
    const char* name;
    float Tier::* value;
    Told (*tell)(const Camera& eye);
};
// The entries are static because the callbacks in Bind keep references to them. The control
// "farClipPlaneRate" edits `m_FarClipPlanePercent`.
const R4OQualitySettingsUIBehaviour::Scale R4OQualitySettingsUIBehaviour::scales[] = {
    {"cameraLayerDistanceScale", &Tier::cameraLayerDistanceScale, LayerDistances},
    {"farClipPlaneRate", &Tier::m_FarClipPlanePercent, FarPlane},
    {"cullGroupDistanceScale", &Tier::cullGroupDistanceScale, Bands<R4OEffectCullGroupSphereManager>},
    {"vegetationCullGroupDistanceScale", &Tier::vegetationCullGroupDistanceScale, Bands<GrassSystemInstancingBuffer>},
    {"fogDistanceRate", &Tier::fogDistanceRate, FogEnd},
};

// Describes one toggle by its path below the root and the member of the tier that it edits.
struct R4OQualitySettingsUIBehaviour::Switch {
    const char* path;
    bool Tier::* value;
};
const R4OQualitySettingsUIBehaviour::Switch R4OQualitySettingsUIBehaviour::switches[] = {
    {"switches/enablePostEffect", &Tier::m_EnablePostEffect},
    {"switches/enableGloss", &Tier::enableGloss},
    {"switches/enableWeather", &Tier::enableWeather},
    {"switches/enableWeatherScreen", &Tier::enableWeatherScreen},
};
constexpr const char* sunRayChoice = "switches/sunRayResolution";

void R4OQualitySettingsUIBehaviour::Awake() {
    m_Root = transform().Find("Root");
    if (m_Root) m_RootCanvasGroup = m_Root->GetComponent<CanvasGroup>();
}
void R4OQualitySettingsUIBehaviour::OnDestroy() {
    // The signal is static and outlives this component, so the listener has to be taken off here.
    R4OMapSettings::onAfterSceneLoaded.Remove({this, &R4OQualitySettingsUIBehaviour::RefreshUI});
}

Sequence R4OQualitySettingsUIBehaviour::FillIn() {
    while (!R4OSystemLocator::R4OSystemInstance().mainCamera()) co_await NextFrame();
    // Without a root `bound_` stays false, and LateUpdate then never reaches the methods that
    // search below the root.
    if (!m_Root) co_return;
    // RefreshUI_Impl does nothing unless `m_UIDirty` is set.
    bound_ = m_UIDirty = true;
    RefreshUI_Impl();  // The controls are filled before the callbacks are added, so that this changes no setting.
    Bind();
    R4OMapSettings::onAfterSceneLoaded.Add({this, &R4OQualitySettingsUIBehaviour::RefreshUI});
}

template <class T>
T* R4OQualitySettingsUIBehaviour::Find(const std::string& path) const {
    // Uses `m_Root` unchecked, so it may only be called after FillIn has found the root. A missing
    // control gives null, which the callers skip.
    const Transform* found = m_Root->Find(path);
    return found ? found->sceneObject().GetComponentInChildren<T>(true) : nullptr;
}

void R4OQualitySettingsUIBehaviour::Bind() {
    for (const Scale& scale : scales)
        if (Slider* slider = Find<Slider>(scale.name))
            slider->onValueChanged.Add([this, slider, &scale](float value) {
                if (isFilling_) return;
                // The tier is looked up at the time of the change, so the value goes to the one in
                // use now. It is written into that tier itself, not into a copy, and remains there
                // when another tier is chosen.
                R4OQualityGlobalSettings::currentSetting().*scale.value = value;
                UpdateSliderText(*slider);
                // Only marks the change. However many events a dragged slider sends before the
                // next LateUpdate, the tier is applied once.
                m_Dirty = true;
            });
    for (const Switch& each : switches)
        if (Toggle* toggle = Find<Toggle>(each.path))
            toggle->onValueChanged.Add([this, &each](bool on) {
                if (isFilling_) return;
                R4OQualityGlobalSettings::currentSetting().*each.value = on;
                m_Dirty = true;
            });
    if (Dropdown* choice = Find<Dropdown>(sunRayChoice))
        choice->onValueChanged.Add([this](int option) {
            if (isFilling_) return;
            // Option 2 selects Medium, for example. An option outside the table falls back to the
            // first entry, Off.
            const bool isKnown = option >= 0 && option < int(std::size(sunRays));
            R4OQualityGlobalSettings::currentSetting().sunRayResolution = sunRays[isKnown ? option : 0];
            m_Dirty = true;
        });
}

void R4OQualitySettingsUIBehaviour::LateUpdate() {
    // Hides the root once its canvas group has faded to an alpha below 0.01, and shows it again
    // above that. This happens even before the controls are bound.
    if (m_RootCanvasGroup) m_Root->sceneObject().SetActive(m_RootCanvasGroup->alpha() >= 0.01f);
    if (!bound_) return;
    // Applying comes first because it sets `m_UIDirty`, so the controls show the outcome in the
    // same frame.
    Apply_Impl();
    RefreshUI_Impl();
}

void R4OQualitySettingsUIBehaviour::Apply_Impl() {
    if (!std::exchange(m_Dirty, false)) return;
    m_UIDirty = true;
    R4OQualityGlobalSettings::ApplyCurrentSetting();
}

void R4OQualitySettingsUIBehaviour::RefreshUI_Impl() {
    if (!std::exchange(m_UIDirty, false)) return;
    // Ignores the change events of the controls while they are filled: the displayed values include the limits for a
    // hot device, which must not be written into the tier.
    isFilling_ = true;
    for (const Scale& scale : scales) RefreshScale(scale);
    NameSettings();
    const Tier& tier = R4OQualityGlobalSettings::currentSetting();
    // Post effects are shown as they take effect: off if the temperature limits forbid them, even
    // if the tier's own field is on. The other switches show the field directly.
    for (const Switch& each : switches)
        if (Toggle* toggle = Find<Toggle>(each.path))
            toggle->SetIsOn(each.value == &Tier::m_EnablePostEffect ? tier.enablePostEffect() : tier.*each.value);
    // Reverses the lookup made in Bind: the position in the table is the option's number, so Low
    // gives 1.
    if (Dropdown* choice = Find<Dropdown>(sunRayChoice))
        choice->SetValue(int(std::find(std::begin(sunRays), std::end(sunRays), tier.sunRayResolution) - sunRays));
    isFilling_ = false;
}

void R4OQualitySettingsUIBehaviour::RefreshScale(const Scale& scale) {
    const Tier& tier = R4OQualityGlobalSettings::currentSetting();
    if (Slider* slider = Find<Slider>(scale.name)) {
        // The far plane is shown with the temperature limit. With a limit of 0.8, dragging the
        // slider to 0.9 stores 0.9 in the tier, but the next refresh moves the slider back to 0.8.
        const bool isBounded = scale.value == &Tier::m_FarClipPlanePercent;
        slider->SetValue(isBounded ? tier.farClipPlanePercent() : tier.*scale.value);
        // The slider's callback returns early while the controls are filled, so the number beside
        // it has to be updated here.
        UpdateSliderText(*slider);
    }
    const Camera* eye = R4OSystemLocator::R4OSystemInstance().mainCamera();
    // The camera that FillIn waited for may be gone by now; the description then keeps its old
    // text.
    const Told told = eye ? scale.tell(*eye) : std::nullopt;
    if (Text* description = Find<Text>(std::string(scale.name) + "/Desc"); description && told)
        description->SetText(*told);
}

void R4OQualitySettingsUIBehaviour::NameSettings() {
    // Searched from this component's own object, not from the root, so the path differs from those
    // of the controls.
    const Transform* place = transform().Find("currentR4OSettings/Name");
    Text* name = place ? place->GetComponent<Text>() : nullptr;
    if (name)
        name->SetText(fmt::format("当前场景配置:{} : 当前品质配置:{}",
                                  R4OMapCameraDistanceLayerGlobalSettings::activeSettingName,
                                  R4OQualityGlobalSettings::currentSetting().name));
}

void R4OQualitySettingsUIBehaviour::UpdateSliderText(const Slider& slider) {
    const Transform* place = slider.transform().Find("Text");
    if (Text* text = place ? place->GetComponent<Text>() : nullptr)
        text->SetText(fmt::format("{:.1f}", slider.value()));
}

}  // namespace client
