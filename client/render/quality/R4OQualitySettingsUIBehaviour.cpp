#include "client/render/quality/R4OQualitySettingsUIBehaviour.h"

#include "client/render/R4OSystem.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "engine/core/Naming.h"

namespace client {
namespace {

using Tier = R4OQualitySettings;
using Global = R4OQualityGlobalSettings;

// ---- what came of it. None: no map tells.

std::optional<std::string> CameraLayers() {
    const Camera* camera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!camera) return std::nullopt;
    std::string text;
    for (int layer : {15, 16, 17, 18, 19, 11})
        text += fmt::format("{}={}{}", Layers::Name(layer), camera->layerCullDistances[size_t(layer)],
                            layer == 11 ? "" : "\n");
    return text;
}
std::optional<std::string> FarClipPlane() {
    const Camera* camera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!camera) return std::nullopt;
    return fmt::format("{}.farClipPlane={}\n", camera->name(), camera->farPlane);
}

std::string Bands(const std::vector<float>& distances, float scale) {
    if (distances.empty()) return "None";
    std::string text = "距离:";
    for (float distance : distances) text += fmt::format("{:.1f},", distance * scale);
    return text;
}
template <class T>
const T* OnMap() {
    return R4OMapSettings::Instance()->sceneObject().GetComponentInChildren<T>();
}
std::optional<std::string> EffectBands() {
    if (!R4OMapSettings::Instance()) return std::nullopt;
    const auto* effects = OnMap<R4OEffectCullGroupSphereManager>();
    return Bands(effects ? effects->m_Distances : std::vector<float>(),
                 Global::currentSetting().cullGroupDistanceScale);
}
std::optional<std::string> GrassBands() {
    if (!R4OMapSettings::Instance()) return std::nullopt;
    const auto* grass = OnMap<GrassSystemInstancingBuffer>();
    return Bands(
        grass ? std::vector{grass->lodDistance1, grass->lodDistance2, grass->lodDistance3} : std::vector<float>(),
        Global::currentSetting().vegetationCullGroupDistanceScale);
}
std::optional<std::string> FogEnd() {
    if (!R4OMapSettings::Instance()) return std::nullopt;
    return fmt::format("雾效远端距离:{:.1f}", RenderSettings::active().fogEndDistance);
}

// ---- the controls

struct SliderSection {
    const char* name;
    float Tier::*written;
    float (*shown)(const Tier&);
    std::optional<std::string> (*tell)();
};
constexpr SliderSection sliders[] = {
    {"cameraLayerDistanceScale", &Tier::cameraLayerDistanceScale,
     [](const Tier& tier) { return tier.cameraLayerDistanceScale; }, CameraLayers},
    {"farClipPlaneRate", &Tier::m_FarClipPlanePercent, [](const Tier& tier) { return tier.farClipPlanePercent(); },
     FarClipPlane},
    {"cullGroupDistanceScale", &Tier::cullGroupDistanceScale,
     [](const Tier& tier) { return tier.cullGroupDistanceScale; }, EffectBands},
    {"vegetationCullGroupDistanceScale", &Tier::vegetationCullGroupDistanceScale,
     [](const Tier& tier) { return tier.vegetationCullGroupDistanceScale; }, GrassBands},
    {"fogDistanceRate", &Tier::fogDistanceRate, [](const Tier& tier) { return tier.fogDistanceRate; }, FogEnd}};

struct Switch {
    const char* path;
    bool Tier::*written;
    bool (*shown)(const Tier&);
};
constexpr Switch switches[] = {
    {"switches/enablePostEffect", &Tier::m_EnablePostEffect, [](const Tier& tier) { return tier.enablePostEffect(); }},
    {"switches/enableGloss", &Tier::enableGloss, [](const Tier& tier) { return tier.enableGloss; }},
    {"switches/enableWeather", &Tier::enableWeather, [](const Tier& tier) { return tier.enableWeather; }},
    {"switches/enableWeatherScreen", &Tier::enableWeatherScreen,
     [](const Tier& tier) { return tier.enableWeatherScreen; }}};

constexpr const char* sunRays = "switches/sunRayResolution";
constexpr EffectResolution resolutions[] = {EffectResolution::Off, EffectResolution::Low, EffectResolution::Medium,
                                            EffectResolution::High};

void Write(const Transform* place, const std::string& text) {
    if (AnyText* words = place ? place->GetComponent<AnyText>() : nullptr) words->SetText(text);
}
void UpdateSliderText(const Slider& slider) {
    Write(slider.transform().Find("Text"), fmt::format("{:.1f}", slider.value()));
}
template <class T>
T* At(const Transform& root, const char* path) {
    const Transform* place = root.Find(path);
    return place ? place->sceneObject().GetComponentInChildren<T>(true) : nullptr;
}

}  // namespace

void R4OQualitySettingsUIBehaviour::Awake() {
    m_Root = transform().Find("Root");
    if (m_Root) m_RootCanvasGroup = m_Root->GetComponent<CanvasGroup>();
}

Sequence R4OQualitySettingsUIBehaviour::Begin() {
    while (!R4OSystemLocator::R4OSystemInstance().mainCamera()) co_await NextFrame();
    if (!m_Root) co_return;
    BindSliders();
    BindSwitches();
    isBound_ = true;
    RefreshUI();
    R4OMapSettings::onAfterSceneLoaded.AddUnique({this, &R4OQualitySettingsUIBehaviour::RefreshUI});
}
void R4OQualitySettingsUIBehaviour::OnDestroy() {
    R4OMapSettings::onAfterSceneLoaded.Remove({this, &R4OQualitySettingsUIBehaviour::RefreshUI});
}

void R4OQualitySettingsUIBehaviour::BindSliders() {
    for (const SliderSection& section : sliders)
        if (Slider* slider = SliderOf(section.name)) {
            slider->SetValue(section.shown(Global::currentSetting()));
            slider->onValueChanged.Add([this, slider, &section](float value) {
                UpdateSliderText(*slider);
                if (isFilling_) return;
                Global::currentSetting().*section.written = value;
                m_Dirty = true;
            });
        }
}

void R4OQualitySettingsUIBehaviour::BindSwitches() {
    for (const Switch& each : switches)
        if (Toggle* toggle = At<Toggle>(*m_Root, each.path)) {
            toggle->SetIsOn(each.shown(Global::currentSetting()));
            toggle->onValueChanged.Add([this, &each](bool isOn) {
                if (isFilling_) return;
                Global::currentSetting().*each.written = isOn;
                m_Dirty = true;
            });
        }
    if (Dropdown* list = At<Dropdown>(*m_Root, sunRays)) {
        list->ClearOptions();
        list->AddOptions({"Off", "Low", "Medium", "High"});
        list->onValueChanged.Add([this](int chosen) {
            if (isFilling_) return;
            const bool isKnown = chosen >= 0 && chosen < int(std::size(resolutions));
            Global::currentSetting().sunRayResolution = isKnown ? resolutions[chosen] : EffectResolution::Off;
            m_Dirty = true;
        });
    }
}

Slider* R4OQualitySettingsUIBehaviour::SliderOf(const char* section) const {
    return m_Root ? At<Slider>(*m_Root, section) : nullptr;
}

// ---- each frame

void R4OQualitySettingsUIBehaviour::LateUpdate() {
    if (m_RootCanvasGroup) m_Root->sceneObject().SetActive(m_RootCanvasGroup->alpha() >= 0.01f);
    UpdateDirty();
}
void R4OQualitySettingsUIBehaviour::UpdateDirty() {
    Apply_Impl();
    RefreshUI_Impl();
}

void R4OQualitySettingsUIBehaviour::Apply_Impl() {
    if (!std::exchange(m_Dirty, false)) return;
    m_UIDirty = true;
    Global::ApplyCurrentSetting();
}

void R4OQualitySettingsUIBehaviour::RefreshUI_Impl() {
    if (!isBound_ || !m_Root || !std::exchange(m_UIDirty, false)) return;
    const Tier& tier = Global::currentSetting();
    isFilling_ = true;  // a hot phone's limits are shown, and not written into the tier
    for (const SliderSection& section : sliders) {
        if (Slider* slider = SliderOf(section.name)) {
            slider->SetValue(section.shown(tier));
            UpdateSliderText(*slider);
        }
        const Transform* place = m_Root->Find(section.name);
        if (const std::optional<std::string> told = section.tell(); told && place) Write(place->Find("Desc"), *told);
    }
    Write(transform().Find("currentR4OSettings/Name"),
          fmt::format("当前场景配置:{} : 当前品质配置:{}", R4OMapCameraDistanceLayerGlobalSettings::activeSettingName,
                      tier.name));
    for (const Switch& each : switches)
        if (Toggle* toggle = At<Toggle>(*m_Root, each.path)) toggle->SetIsOn(each.shown(tier));
    if (Dropdown* list = At<Dropdown>(*m_Root, sunRays)) {
        const auto* shown = std::find(std::begin(resolutions), std::end(resolutions), tier.sunRayResolution);
        list->SetValue(shown == std::end(resolutions) ? 0 : int(shown - std::begin(resolutions)));
    }
    isFilling_ = false;
}

}  // namespace client
