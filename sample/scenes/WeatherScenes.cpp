// Weather over a landscape, one kind in each scene.
#include "client/render/terrain/R4OHeightFogSettings.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/R4ORainV2.h"
#include "client/render/weather/SkyComponents.h"
#include "client/render/weather/Thunderstorm.h"
#include "engine/core/Naming.h"
#include "engine/math/Random.h"
#include "sample/scenes/Kit.h"
#include "sample/scenes/Landscape.h"

namespace sample {

namespace {

// Builds some houses and rocks on a plain. Returns the object for the weather components.
SceneObject& Valley() {
    Eye({0, 3.2f, -9}, {0, 1.2f, 0});
    Sun();
    Landscape();
    Ground({0.46f, 0.55f, 0.36f, 1});
    // The fixed seed gives the same village on each run. The numbers are drawn in turn, so an
    // extra draw shifts whatever is placed after it.
    Random chance(4);
    for (int i = 0; i < 5; ++i) {
        const Vec3 place{float(i) * 3.4f - 6.8f, 0, chance.Range(0.0f, 5.0f)};
        const float turn = chance.Range(-20.0f, 20.0f);
        Put(Mesh::cube(), Paint("Scene/Lit", {0.9f, 0.84f, 0.72f, 1}), place + Vec3{0, 0.8f, 0}, {2, 1.6f, 1.8f},
            {0, turn, 0});
        // The roof is a cube tipped by 45 degrees, so that an edge becomes the ridge. It is
        // centred on the top of the walls, at 1.6, and its lower half is hidden in the house. Half
        // its diagonal is 0.92, which puts the ridge at about 2.5 and lets the eaves reach just
        // past the walls, 0.9 from the middle.
        Put(Mesh::cube(), Paint("Scene/Lit", {0.7f, 0.33f, 0.26f, 1}), place + Vec3{0, 1.6f, 0}, {2.2f, 1.3f, 1.3f},
            {45, turn, 0});
    }
    for (int i = 0; i < 7; ++i)
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.55f, 0.54f, 0.52f, 1}),
            {chance.Range(-8.0f, 8.0f), 0.1f, chance.Range(-5.0f, -1.0f)}, Vec3::one * chance.Range(0.5f, 1.3f));
    return SceneObject::Create("Weather");
}

void Snow() {
    SceneObject& weather = Valley();
    // The frame callback holds this as a Ref and tests it, since the component may be gone while
    // the callback still runs.
    const Ref snow =
        &weather.AddComponent<client::R4OSnow>([](client::R4OSnow& made) { made.m_SnowTexture = &Texture::white(); });
    EachFrame(weather, [snow](float time) {
        if (!snow) return;
        // Eases from 0 to 1 over eight seconds: 0 at the start, 0.5 after four. The min holds it
        // at 1 from then on, where the cosine would otherwise swing back. SetParams comes after
        // the write so that it finds the new value.
        snow->m_SnowGlobalIntensity = 0.5f - 0.5f * std::cos(std::min(time, 8.0f) * kPi / 8);
        snow->SetParams();
    });
}

void Clouds() {
    Valley().AddComponent<client::R4OCloud>([](client::R4OCloud& made) {
        made.m_CloudTex = &Noise();
        made.m_CloudParam = {0.05f, 0.05f, 0.02f, 0.008f};
        made.m_CloudWeight = 0.8f;
    });
}

void Mist() {
    RenderSettings& air = RenderSettings::active();
    SceneObject& weather = Valley();
    // Set after Valley(), so that nothing done there can overwrite it.
    air.fogColor = {0.8f, 0.85f, 0.9f, 1};
    weather.AddComponent<client::R4OHeightFogSettings>([](auto& made) { made.fogHeight = 1.8f; });
    EachFrame(weather, [&weather](float time) {
        // Moves the object that carries the fog settings between y -1.1 and -0.1, about once in 16
        // seconds. fogHeight itself stays as it is.
        weather.transform().SetPosition({0, -0.6f + 0.5f * std::sin(time * 0.4f), 0});
    });
}

// Raindrops that fall in front of the camera.
SceneObject& Streaks() {
    SceneObject& object = SceneObject::Create("Streaks");
    object.AddComponent<ParticleSystem>([](ParticleSystem& drops) {
        drops.SetSharedMaterial(Paint("Effect/Particle", {0.8f, 0.86f, 0.95f, 0.9f}, &SoftDot()).get());
        drops.shape = EmitterShape::Box;
        drops.boxSize = {16, 1, 10};
        // With lives of 0.7 to 0.9 s, some 240 drops are in the air at a time. They start at rest,
        // and gravity alone brings them down.
        drops.rateOverTime = 300;
        drops.startLifetime = {0.7f, 0.9f};
        drops.startSpeed = 0;
        drops.startSize = {0.05f, 0.09f};
        drops.gravity = 2.5f;
        drops.simulationSpace = ParticleSpace::World;
    });
    object.transform().SetPosition({0, 7, 0});
    return object;
}

void Rain() {
    SceneObject& sky = Valley();
    sky.AddComponent<client::R4OEnvironmentV2>();
    SceneObject& object = SceneObject::Create("Rain", &sky.transform());
    object.AddComponent<client::R4ORainV2>([](client::R4ORainV2& rain) {
        rain.m_RaindropMat = MakeAsset<Material>(Shader::Find("Weather/Ripples"));
        rain.m_ReflectionTex = Texture::From(Image(4, 4, {0.72f, 0.8f, 0.88f, 1}));
        rain.m_RainAmbientCurve = AnimationCurve::Linear(0, 1, 1, 0.7f);
        rain.m_RippleLevel = 4;
    });
    Streaks();
    object.AddComponent<client::R4OLightning>([](client::R4OLightning& made) {
        // Two flashes in one curve: 1.2 at the start falls to 0.1 at 0.2 s, climbs again to 0.9 at
        // 0.3 s and dies away to 0 at 1 s.
        AnimationCurve flicker = AnimationCurve::Linear(0, 1.2f, 0.2f, 0.1f);
        // The first entry spells out its type so that the others can be bare braces.
        for (auto [time, power] : {std::pair(0.3f, 0.9f), {0.6f, 0.2f}, {1.0f, 0.0f}}) flicker.AddKey({time, power});
        made.m_LightningCurveArray = {{0.5f, 0.9f, 1, flicker}};
    });
}

void Lens() {
    // Gives layer 14 its name before the effect below refers to it by that name. The number must
    // match the bit cleared in the mask.
    Layers::Declare({{14, "RainDrops"}});
    Valley();
    // The result is used without a test, so a camera with this tag must exist by now.
    Camera& view = *SceneObject::FindWithTag("MainCamera")->GetComponent<Camera>();
    view.cullingMask &= ~(1 << 14);
    view.sceneObject().AddComponent<client::RainDropPostEffect>(
        [](auto& made) { made.m_RainDropRTLayerName = "RainDrops"; });
    SceneObject& space = SceneObject::Create("Drops");
    SceneObject& kind = SceneObject::Create("shower", &space.transform());
    // Keeps the drops and their camera far below the village, out of each other's way.
    kind.transform().SetPosition({0, -100, 0});
    SceneObject& eye = SceneObject::Create("Eye of the drops", &kind.transform());
    Camera& camera = eye.AddComponent<Camera>([](Camera& made) {
        made.orthographic = true;
        made.orthographicSize = 3;
        made.clearFlags = CameraClearFlags::SolidColor;
        made.backgroundColor = Color::black;
    });
    SceneObject& fall = SceneObject::Create("Drops on glass", &kind.transform());
    // The drops lie 5 in front of the camera, in a flat box from y -1.5 to 3.5. The camera sees
    // from -3 to 3, so many start high in the picture and have room to slide down.
    fall.transform().SetLocalPosition({0, 1, 5});
    auto& drops = fall.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Glow", Color::white, &SoftDot()).get());
        made.shape = EmitterShape::Box;
        made.boxSize = {10, 5, 0};
        made.rateOverTime = 25;
        made.startLifetime = {1.5f, 3};
        made.startSpeed = 0;
        made.gravity = 0.05f;
        made.startSize = {0.15f, 0.5f};
    });
    kind.AddComponent<client::RainDropRTPrefab>([&](client::RainDropRTPrefab& made) {
        made.m_PostEffectMaterial = MakeAsset<Material>(Shader::Find("Weather/LensDrops"));
        made.m_RainDropRTCamera = &camera;
        made.m_RainDropRTParticleSystem = &drops;
        made.m_RainDropNormalStr = 1;
    });
    auto& all = space.AddComponent<client::RainDropRTSpace>();
    EachFrame(SceneObject::Create("Weather man"), [&all, shown = false](float) mutable {
        // Runs on the first frame rather than during the build, and just once: exchange returns
        // the old flag while setting it. The name must be that of the `kind` object.
        if (!std::exchange(shown, true)) all.SetActiveRainDrop("shower");
    });
}

}  // namespace

void AddWeatherScenes() {
    SampleScenes::Add("snow", "Snow that comes to lie on all that faces up", Snow);
    SampleScenes::Add("clouds", "Shades of clouds that wander over a village", Clouds);
    SampleScenes::Add("mist", "Mist in the hollows, which rises and sinks", Mist);
    SampleScenes::Add("rain", "Rain with rings on the wet ground, and lightning", Rain);
    SampleScenes::Add("lens", "Drops that run down the lens", Lens);
}

}  // namespace sample
