// A map's settings for light, air and camera, with one of the client's components in each scene.
#include "client/frame/GameFrame.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/terrain/R4OLights.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/image/PostProcess.h"
#include "sample/scenes/Landscape.h"

namespace sample {
namespace {

ParticleSystem& Fountain(const Vec3& place, const Color& color, Transform* parent = nullptr) {
    SceneObject& object = SceneObject::Create("Fountain", parent);
    object.transform().SetPosition(place);
    object.transform().SetEulerAngles({-90, 0, 0});
    return object.AddComponent<ParticleSystem>([&](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Glow", color, &SoftDot()).get());
        made.rateOverTime = 60;
        made.startSpeed = {3, 4};
        made.startSize = {0.12f, 0.3f};
        made.startLifetime = {0.8f, 1.2f};
        made.gravity = 0.5f;
    });
}

// Particle systems rest while the camera doesn't see them; the inset shows all of them from above.
void Resting() {
    Camera& eye = Outside({0, 2, -1}, {0, 1, 5});
    Ground({0.4f, 0.44f, 0.5f, 1});
    SceneObject& effects = SceneObject::Create("Effects");
    auto& manager = effects.AddComponent<client::R4OEffectCullGroupSphereManager>([&](auto& made) {
        for (int i = 0; i < 8; ++i) {
            ParticleSystem& fountain = Fountain(Quat::Euler(0, float(i) * 45, 0) * Vec3{0, 0.1f, 6},
                                                Color::FromHsv(float(i) / 8, 0.6f, 1), &effects.transform());
            made.m_R4OCullGroupSphereData.emplace_back().Init(fountain.sceneObject(), true, false);
        }
    });
    Camera& map = SceneObject::Create("Map").AddComponent<Camera>();
    map.transform().SetPosition({0, 20, 0});
    map.transform().SetEulerAngles({90, 0, 0});
    map.depth = 1;
    map.viewport = {0.68f, 0.6f, 0.3f, 0.38f};
    EachFrame(eye.sceneObject(), [&manager, &eye, ready = false](float time) mutable {
        if (!std::exchange(ready, true)) manager.OnAfterSceneLoaded(true);
        eye.transform().SetEulerAngles({5, time * 25, 0});
    });
}

// Runs everything that `R4OMapSettings` does after a map has loaded. The snow follows the camera.
void Flurry() {
    Camera& eye = Outside({0, 2, -9}, {0, 1.2f, 0});
    Grove({0.8f, 0.84f, 0.9f, 1});
    SceneObject& map = SceneObject::Create("ThisMapOnly");
    SceneObject& flakes = SceneObject::Create("Flakes", &map.transform());
    SceneObject& cloud = SceneObject::Create("Cloud", &flakes.transform());
    cloud.transform().SetLocalPosition({0, 4, 4});
    cloud.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Particle", {1, 1, 1, 0.9f}, &SoftDot()).get());
        made.shape = EmitterShape::Box;
        made.boxSize = {14, 1, 9};
        made.rateOverTime = 120;
        made.startLifetime = {4, 5};
        made.startSpeed = 0;
        made.startSize = {0.06f, 0.14f};
        made.gravity = 0.04f;
        made.simulationSpace = ParticleSpace::World;
    });
    auto& settings = map.AddComponent<client::R4OMapSettings>([&](client::R4OMapSettings& made) {
        made.cameraEffectSceneObject = &flakes.AddComponent<client::R4OCameraEffect>();
        made.dynamicLightRoot = &SceneObject::FindComponent<Light>()->transform();
        made.keyLightAlwaysOppositToCamera = false;
    });
    settings.StartSequence(settings.AfterSceneLoaded(true));
    EachFrame(eye.sceneObject(),
              [&eye](float time) { eye.transform().SetPosition({std::sin(time * 0.4f) * 5, 2, -9}); });
}

void Telescope() {
    Outside({0, 3, -22}, {0, 1.2f, 0});
    Grove();
    SceneObject::Create("Map's view").AddComponent<client::R4OCameraSettings>([](client::R4OCameraSettings& made) {
        made.fieldOfView = 18;
        made.farClipPlane = 60;
    });
}

void SunDial() {
    Outside({0, 3, -6}, {0, 1, 0});
    Ground();
    Put(Mesh::sphere(), Paint("Scene/Lit"), {0, 1.3f, 0}, Vec3::one * 1.6f);
    Light& sun = *SceneObject::FindComponent<Light>();
    sun.sceneObject().AddComponent<client::R4OLight>();
    SceneObject& dial = SceneObject::Create("Dial");
    dial.AddComponent<client::R4OSunLightDirection>();
    MeshRenderer& ray = Put(Mesh::cube(), Paint("Color", {1, 0.85f, 0.3f, 1}), {}, {0.08f, 0.08f, 1.6f});
    ray.transform().SetParent(&dial.transform(), Placement::Local);
    ray.transform().SetLocalPosition({0, 0, -2.2f});  // the ray points at the ball
    EachFrame(sun.sceneObject(), [&sun](float time) {
        sun.transform().SetPosition({0, 1.3f, 0});
        sun.transform().SetEulerAngles({35, time * 40, 0});
    });
}

void Lanterns() {
    Outside({0, 4, -8}, {0, 0.5f, 0});
    SceneObject::FindComponent<Light>()->intensity = 0.1f;
    RenderSettings& air = RenderSettings::active();
    air.ambientSkyColor = air.ambientEquatorColor = air.ambientGroundColor = {0.12f, 0.13f, 0.2f, 1};
    Ground({0.6f, 0.6f, 0.6f, 1});
    SceneObject& row = SceneObject::Create("Lanterns");
    for (int i = 0; i < 3; ++i) {
        SceneObject& lantern = SceneObject::Create("Lantern", &row.transform());
        lantern.transform().SetPosition({float(i) * 3.5f - 3.5f, 1.1f, 0});
        Put(Mesh::sphere(), Paint("Color", {1, 0.9f, 0.6f, 1}), lantern.transform().position(), Vec3::one * 0.3f);
        lantern.AddComponent<Light>([](Light& made) {
            made.lightType = LightType::Point;
            made.color = {1, 0.8f, 0.5f, 1};
            made.range = 2;
        });
    }
    auto& scaler = row.AddComponent<client::R4OLightScaler>();
    EachFrame(row, [&scaler](float time) {
        scaler.scaleFactor = scaler.intensityScaleFactor = 1 + float(int(time) % 3);
        scaler.Scale();
    });
}

void Grades() {
    Camera& eye = Outside({0, 3, -9}, {0, 1.2f, 0});
    Grove();
    eye.sceneObject().AddComponent<PostProcessLayer>();
    SceneObject& volumes = SceneObject::Create("Volumes");
    std::vector<Ref<SceneObject>> levels;
    for (float dark : {0.0f, 0.2f, 0.4f}) {
        levels.emplace_back(&SceneObject::Create("Volume", &volumes.transform()));
        levels.back()->AddComponent<PostProcessVolume>([&](PostProcessVolume& made) {
            made.isGlobal = true;
            made.profile = MakeAsset<PostProcessProfile>();
            VignetteSettings& edges = made.profile->vignette.emplace();
            edges.enabled.value = true;
            edges.intensity.value = dark;
        });
    }
    client::GameFrame::isPlaying = true;
    volumes.AddComponent<client::R4OPostProcessVolume>([&](auto& made) { made.m_PostProcessVolume = levels; });
    EachFrame(volumes, [](float time) {
        static client::R4OQualitySettings tier;
        tier.m_PostEffectIndex = 2 - int(time) % 3;
        client::R4OQualityGlobalSettings::SetCurrentSetting(&tier);
        client::R4OQualityGlobalSettings::ApplyCurrentSetting();
    });
}

}  // namespace

void AddMapScenes() {
    SampleScenes::Add("resting", "Fountains that pause while they are out of view, as the map in the corner shows",
                      Resting);
    SampleScenes::Add("flurry", "Snow that goes with the viewer through a map", Flurry);
    SampleScenes::Add("telescope", "A map whose camera settings zoom in from far away", Telescope);
    SampleScenes::Add("sundial", "A pointer that always shows the direction of the sunlight", SunDial);
    SampleScenes::Add("lanterns", "Lanterns that reach one, two and three times as far", Lanterns);
    SampleScenes::Add("grades", "The vignette (dark edges of the picture) in three quality tiers", Grades);
}

}  // namespace sample
