#include "client/render/quality/QualityPanel.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/frame/config/CSTRING.h"
#include "client/render/quality/CustomQuality.h"
#include "engine/render/Render.h"

namespace client {

void QualityPanel::Awake() {
    if (!transform().parent()) sceneObject().KeepAcrossScenes();
    const Transform* button = transform().Find("Quality/Button");
    if (Button* open = button ? button->GetComponent<Button>() : nullptr)
        open->onClick.Add({this, &QualityPanel::Open});
}

void QualityPanel::Open() {
    if (qualityGo) return qualityGo->SetActive(true);
    if (std::exchange(isLoading_, true)) return;
    AssetLoader::LoadAssetAsGameObject(bundle, "",
                                       [self = Ref(this)](Template* loaded, const AssetRefPtr& ref) {
                                           if (!self) return;
                                           self->isLoading_ = false;
                                           if (loaded) self->SetUp(CloneUtility::CloneGameObject(loaded->root(), ref));
                                       },
                                       {eABLoadPriority::eBelowNormal});
}

template <class T>
T* QualityPanel::At(const char* path) const {
    const Transform* place = qualityGo ? qualityGo->transform().Find(path) : nullptr;
    return place ? place->GetComponent<T>() : nullptr;
}

void QualityPanel::ShowLevel() const {
    if (AnyText* words = At<AnyText>("Quality/text1")) words->SetText(Quality::names()[size_t(Quality::level())]);
}

// ---- the controls of the panel

void QualityPanel::SetUp(SceneObject& panel) {
    qualityGo = &panel;
    panel.SetName("testQuality");
    if (Button* close = At<Button>("Quality/Close"))
        close->onClick.Add([go = qualityGo] {
            if (go) go->SetActive(false);
        });
    const auto list = [&](const char* path, const std::vector<std::string>& options, auto choose) {
        Dropdown* control = At<Dropdown>(path);
        if (!control) return;
        control->ClearOptions();
        control->AddOptions(options);
        control->onValueChanged.Add(choose);
    };
    using enum BuiltInText;
    const auto text = CSTRING::GET_CN;
    list("Quality/Drop/bone", {text(OneBone), text(TwoBones), text(FourBones)},
         [](int value) { CustomQuality::SetSkinWeights(value); });
    list("Quality/Drop/texture", {text(FullTextures), text(HalfTextures), text(QuarterTextures), text(EighthTextures)},
         [](int value) { Quality::current().textureLimit = value; });
    list("Quality/Drop/vsny", {text(NoVSync), "VBlank", "Second VBlank"},
         [](int value) { CustomQuality::SetVSyncCount(value); });
    list("Quality/Drop/total", Quality::names(), [this](int value) {
        // ApplySettings has set the list to the current level, which also calls this
        if (value == Quality::level()) return;
        Quality::SetLevel(value);
        ShowLevel();
        ApplySettings();
    });
    const auto toggle = [&](const char* path, auto choose) {
        if (Toggle* control = At<Toggle>(path)) control->onValueChanged.Add(choose);
    };
    toggle("Quality/toggle/anisotropicFiltering", [](bool isOn) { CustomQuality::SetAnisotropicFiltering(isOn); });
    toggle("Quality/toggle/antiAliasing", [](bool isOn) { CustomQuality::SetAntiAliasing(isOn); });
    toggle("Quality/toggle/billboardsFaceCameraPosition",
           [](bool isOn) { Quality::current().billboardsFaceCameraPosition = isOn; });
    toggle("Quality/toggle/softParticles", [](bool isOn) { Quality::current().softParticles = isOn; });
    if (Slider* detail = At<Slider>("Quality/Drop/Slider"))
        detail->onValueChanged.Add([](float value) { Quality::current().lodBias = value; });

    Quality::SetLevel(int(Quality::names().size()) - 1);
    ApplySettings();
    if (Toggle* resolution = At<Toggle>("Quality/toggle/resolution")) {
        resolution->SetIsOn(false);
        resolution->onValueChanged.Add({this, &QualityPanel::UseDesignResolution});
    }
}

void QualityPanel::ApplySettings() {
    const QualityLevel& now = Quality::current();
    for (auto [path, value] : {std::pair("Quality/Drop/bone", CustomQuality::skinWeights()),
                               {"Quality/Drop/texture", now.textureLimit},
                               {"Quality/Drop/vsny", now.vSyncCount},
                               {"Quality/Drop/total", Quality::level()}})
        if (Dropdown* control = At<Dropdown>(path)) control->SetValue(value);
    for (auto [path, isOn] : {std::pair("Quality/toggle/anisotropicFiltering", CustomQuality::anisotropicFiltering()),
                              {"Quality/toggle/antiAliasing", CustomQuality::antiAliasing()},
                              {"Quality/toggle/billboardsFaceCameraPosition", now.billboardsFaceCameraPosition},
                              {"Quality/toggle/softParticles", now.softParticles}})
        if (Toggle* control = At<Toggle>(path)) control->SetIsOn(isOn);
    if (Slider* detail = At<Slider>("Quality/Drop/Slider")) detail->SetValue(now.lodBias);
}

void QualityPanel::OnClickBtn() {
    currentIndex = (currentIndex + 1) % int(Quality::names().size());
    Quality::SetLevel(currentIndex);
    ShowLevel();
}

// ---- the resolution

void QualityPanel::UseDesignResolution(bool isOn) {
    if (!isOn) return Render::SetResolution(0, 0);
    if (scaleWidth == 0) {
        const int width = Render::screenWidth(), height = Render::screenHeight();
        constexpr float usual = 16.0f / 9;
        const float shape = float(width) / float(height);
        const int wanted = shape > usual ? int(shape * 720) : 1280;
        if (wanted >= width) return;
        scaleWidth = wanted;
        scaleHeight = shape < usual ? int(1280 / shape) : 720;
    }
    scaleWidth ^= 1;
    Render::SetResolution(scaleWidth, scaleHeight);
}

void QualityPanel::OnApplicationPause(bool isPaused) {
    if (!isPaused) Render::SetResolution(scaleWidth, scaleHeight);
}

}  // namespace client
