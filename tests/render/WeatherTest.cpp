// How weather changes the picture of grey ground, and that the ground looks as before afterwards.
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "client/render/terrain/R4OHeightFogSettings.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/R4ORainV2.h"
#include "client/render/weather/SkyComponents.h"
#include "client/render/weather/Thunderstorm.h"
#include "engine/core/Scene.h"
#include "engine/core/TreeBuilder.h"
#include "engine/render/Quality.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct WeatherTest : testing::Test {
    RenderingWorld stage;
    Color gray;

    WeatherTest() {
        stage.Ground();
        gray = Seen();
        EXPECT_NEAR(gray.r, 0.5f, 0.02f);
    }
    Color Seen(int frames = 2) {
        stage.world.Frames(frames, 0.05f);
        stage.Frame(0.05f);
        return stage.At(0.5f, 0.5f);
    }
    // Destroys the object and expects the ground to look as before.
    void Gone(SceneObject& object) {
        DestroyImmediate(object);
        EXPECT_TRUE(Near(Seen(), gray));
    }
};

TEST_F(WeatherTest, AmbientLightSnowAndCloudsChangeTheGround) {
    auto& tint = stage.Put<R4OEnvironmentV2>([](auto& made) { made.AmbientColor = Color::red; });
    EXPECT_TRUE(Near(Seen(), {0.5f, 0, 0, 1}));
    R4OQualitySettings quick;
    quick.enableWeather = false;
    for (R4OQualitySettings* tier : {&quick, static_cast<R4OQualitySettings*>(nullptr)}) {
        R4OQualityGlobalSettings::SetCurrentSetting(tier);
        R4OEnvironmentV2::ShowWeather(!tier);
        EXPECT_TRUE(Near(Seen(), {0.5f, 0, 0, 1})) << "quality tiers without weather keep the map's tint";
    }
    tint.weatherAmbient = 0.5f;
    EXPECT_TRUE(Near(Seen(), {0.25f, 0, 0, 1}));
    Gone(tint.sceneObject());

    auto& snow = stage.Put<R4OSnow>([](auto& made) {
        made.m_SnowTexture = &Texture::white();
        made.m_SnowGlobalIntensity = 1;
    });
    EXPECT_TRUE(Near(Seen(), Color::white));
    Gone(snow.sceneObject());

    auto& cloud = stage.Put<R4OCloud>([](auto& made) { made.m_CloudTex = &Texture::black(); });
    EXPECT_TRUE(Near(Seen(), {0.25f, 0.25f, 0.25f, 1}));
    Gone(cloud.sceneObject());
}

TEST_F(WeatherTest, TintOfTheObjectThatWasActivatedLastApplies) {
    const auto add = [&](const Color& color) -> SceneObject& {
        return stage.Put<R4OEnvironmentV2>([&](auto& made) { made.AmbientColor = color; }).sceneObject();
    };
    SceneObject &day = add(Color::white), &night = add(Color::blue);
    R4ORainV2& rain = SceneObject::Create("rain", &night.transform()).AddComponent<R4ORainV2>([](R4ORainV2& made) {
        made.m_RaindropMat = MakeAsset<Material>(ShaderManager::Find("Weather/Ripples"));
        made.m_RainAmbientCurve = AnimationCurve::Linear(0, 1, 1, 0.9f);
    });
    rain.m_Rain = 0.5f;
    R4OQualitySettings quick;
    quick.enableWeather = false;
    for (R4OQualitySettings* tier : {static_cast<R4OQualitySettings*>(nullptr), &quick}) {
        R4OQualityGlobalSettings::SetCurrentSetting(tier);
        for (int round = 0; round < 2; ++round) {
            SCOPED_TRACE(fmt::format("{} {}", tier ? "without weather" : "with weather", round));
            night.SetActive(true);
            day.SetActive(false);
            Seen(4);
            EXPECT_LT(Seen().r, 0.2f);
            day.SetActive(true);
            night.SetActive(false);
            EXPECT_GT(Seen().r, 0.4f);
        }
    }
}

TEST_F(WeatherTest, TransparentSceneryIsTintedLikeTheGround) {
    for (const char* shader : {"Scene/Fade", "Scene/Glass", "Scene/Pond"}) {
        SCOPED_TRACE(shader);
        Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find(shader));
        paint->SetColor("_Color", {0.5f, 0.5f, 0.5f, 1});
        paint->EnableKeyword("REFLECTIVE_OFF");
        SceneObject& pane = stage.Show(Mesh::plane(), paint, {0, 1, 0}).sceneObject();
        EXPECT_TRUE(Near(Seen(), gray, 0.03f));
        auto& night = stage.Put<R4OEnvironmentV2>([](auto& made) { made.AmbientColor = {0.2f, 0.2f, 0.4f, 1}; });
        EXPECT_TRUE(Near(Seen(), {0.1f, 0.1f, 0.2f, 1}, 0.03f));
        DestroyImmediate(night.sceneObject());
        Gone(pane);
    }
}

TEST_F(WeatherTest, OpaquePartsOfATransparentModelHideItsFarSide) {
    const Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find("Scene/Glass"));
    const Strong<Mesh> layers = MakeAsset<Mesh>();  // The upper one is green and drawn first, the lower one is red.
    layers->SetPositions({{-9, 2, -9}, {0, 2, 9}, {9, 2, -9}, {-9, 1, -9}, {0, 1, 9}, {9, 1, -9}});
    layers->SetNormals(std::vector<Vec3>(6, Vec3::up));
    layers->SetColors({Color::green, Color::green, Color::green, Color::red, Color::red, Color::red});
    layers->SetTriangles({0, 1, 2, 3, 4, 5});
    stage.Show(*layers, paint, {});
    paint->SetColor("_Color", Color::white);
    EXPECT_TRUE(Near(Seen(), Color::green, 0.03f));
    paint->SetColor("_Color", {1, 1, 1, 0.5f});
    EXPECT_GT(Seen().r, 0.4f) << "both layers of glass are visible";
}

TEST_F(WeatherTest, SoftParticlesFadeNearTheGround) {
    const bool before = std::exchange(Quality::current().softParticles, true);
    const Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find("Effect/Particle"));
    MeshRenderer& smoke = stage.Show(Mesh::plane(), paint, {});
    const auto cover = [&](float height) {
        smoke.transform().SetPosition({0, height, 0});
        return (Seen().g - gray.g) / (1 - gray.g);
    };
    EXPECT_NEAR(cover(0.025f), 0.25f, 0.05f);
    EXPECT_NEAR(cover(0.15f), 1, 0.02f) << "sparks just above the ground are as bright as at the other qualities";
    // A mirror's camera, whose near plane is tilted, sees the whole particles.
    stage.eye->SetProjection(stage.eye->ObliqueProjection({0.1f, 0.1f, -1, -1}));
    EXPECT_NEAR(cover(0.025f), 1, 0.02f);
    stage.eye->SetProjection({});
    Quality::current().softParticles = false;
    EXPECT_NEAR(cover(0.025f), 1, 0.02f);
    Quality::current().softParticles = before;
}

TEST_F(WeatherTest, HeightFogFillsLowGround) {
    RenderSettings::active().fogColor = Color::blue;
    auto& fog = stage.Put<R4OHeightFogSettings>([](auto& made) { made.fogHeight = 5; });
    EXPECT_GT(Seen().b, gray.b + 0.1f);
    fog.transform().SetPosition({0, -8, 0});
    EXPECT_TRUE(Near(Seen(), gray)) << "the fog's upper edge is below the ground";
    fog.transform().SetPosition({});
    fog.SetEnableHeightFog(false);
    EXPECT_TRUE(Near(Seen(), gray));
}

TEST_F(WeatherTest, RainDrawsRipplesAndDarkensTheScene) {
    SceneObject& sky = stage.Put<R4OEnvironmentV2>().sceneObject();
    SceneObject& object = SceneObject::Create("rain", &sky.transform());
    auto& rain = object.AddComponent<R4ORainV2>([](R4ORainV2& made) {
        made.m_RaindropMat = MakeAsset<Material>(ShaderManager::Find("Weather/Ripples"));
        made.m_ReflectionTex = &Texture::gray();
        made.m_RainAmbientCurve = AnimationCurve::Linear(0, 1, 1, 0.5f);
        made.m_RippleLevel = 4;
    });
    std::set<float> levels;
    auto brightness = [&] {
        Seen(10);
        float sum = 0;
        for (int x = 40; x < 120; ++x) {
            levels.insert(stage.picture.At(x, 60).r);
            sum += stage.picture.At(x, 60).r / 80;
        }
        return sum;
    };
    const float hard = brightness();
    EXPECT_GT(levels.size(), 8u) << "ripples must give many levels of brightness, a dry wall only one";
    EXPECT_LT(hard, 0.4f);
    rain.m_Rain = 0.2f;
    EXPECT_GT(brightness(), hard + 0.05f);
    Gone(object);
}

TEST_F(WeatherTest, RainFallsBeforeTheCameraOfACutScene) {
    TreeBuilder builder(nullptr, nullptr);
    SceneObject& drops = builder.AddObject("drops", nullptr);
    builder.Finish();
    const auto& rain = stage.Put<R4ORainV2>([&](R4ORainV2& made) {
        made.m_RaindropMat = MakeAsset<Material>(ShaderManager::Find("Weather/Ripples"));
        made.m_RainDropParticleSystemPrefab = MakeAsset<Template>(drops);
    });
    auto& film = SceneObject::Create("film").AddComponent<Camera>();
    film.transform().SetPosition({500, 0, 0});
    for (const bool isOn : {true, false}) {
        film.SetEnabled(isOn);
        Seen(3);
        const Camera& shown = isOn ? film : *stage.eye;
        EXPECT_LT(Distance(rain.transform().children().at(0)->position(), shown.transform().position()), 11);
    }
}

TEST_F(WeatherTest, ZoneEffectEndsWhenThePlayerOrTheZoneLeaves) {
    Vec3 hero;
    R4OCameraEffectZoneManager::detectCenterFunc = [&](Vec3& center) {
        center = hero;
        return true;
    };
    auto& flakes = stage.Put<ParticleSystem>();
    auto& valley = stage.Put<R4OCameraEffectZone>([&](R4OCameraEffectZone& made) {
        made.radius = 5;
        made.m_ReferenceGameObject = &flakes.sceneObject();
    });
    const auto snows = [&] {
        stage.world.Frame(0.05f);
        return flakes.emission;
    };
    EXPECT_TRUE(snows());
    hero.x = 5;
    EXPECT_FALSE(snows());
    hero.x = 4;
    EXPECT_TRUE(snows());
    valley.SetEnabled(false);
    EXPECT_FALSE(snows()) << "otherwise it would snow wherever the player goes";
    valley.SetEnabled(true);
    EXPECT_TRUE(snows());
    DestroyImmediate(valley.sceneObject());
    EXPECT_FALSE(snows());
    R4OCameraEffectZoneManager::detectCenterFunc = nullptr;
}

TEST_F(WeatherTest, RipplesMoveEvenlyAWeekAfterTheStart) {
    stage.world.Frame(7 * 24 * 3600);
    const Strong<Shader> shader = Shader::From(R"(#pragma shader Test/Ripples
#pragma property vector _RainTime
#pragma vertex screen
#pragma fragment
void main() { fragColor = vec4(_RainTime.x, 0, 0, 1); })");
    const auto& rain = stage.Put<R4ORainV2>([&](R4ORainV2& made) {
        made.m_RaindropMat = MakeAsset<Material>(shader.get());
        made.m_TimeMultiply = 1;
        made.m_UpdateInterval = 0;
    });
    const auto next = [&] {
        stage.Frame(0.1f);
        return rain.ripples()->Read().At(0, 0).r;
    };
    float last = next();
    for (int i = 0; i < 2; ++i) {
        const float before = std::exchange(last, next());
        EXPECT_NEAR(std::fmod(last - before + 1, 1.0f), 0.1f, 0.01f) << "it begins anew at 1";
    }
}

TEST_F(WeatherTest, LightningOccursOnlyWithRainAndEnds) {
    SceneObject& object = SceneObject::Create("storm");
    auto& rain = object.AddComponent<R4ORainV2>([](R4ORainV2& made) {
        made.m_RaindropMat = MakeAsset<Material>(ShaderManager::Find("Weather/Ripples"));
        made.m_Rain = 0;
    });
    auto& storm = object.AddComponent<R4OLightning>(
        [](R4OLightning& made) { made.m_LightningCurveArray = {{0.5f, 0.5f, 1, AnimationCurve::Constant(0, 1, 1)}}; });
    Seen();
    storm.Test();
    Seen();
    EXPECT_FALSE(Shader::IsKeywordEnabled("R4O_LIGHTNING"));
    rain.m_Rain = 0.02f;
    EXPECT_GT(Seen().r, 0.9f);
    stage.world.Frames(12, 0.05f);
    EXPECT_FALSE(Shader::IsKeywordEnabled("R4O_LIGHTNING")) << "must be off until the next lightning";
    storm.Test();
    EXPECT_GT(Seen().r, 0.9f);
    rain.m_Rain = 0;
    EXPECT_LT(Seen().r, 0.9f) << "lightning ends with the rain";
    DestroyImmediate(object);

    auto& thunder = stage.Put<Thunder>([](Thunder& made) { made.lightningCurve = AnimationCurve::Linear(0, 1, 1, 0); });
    EXPECT_GT(Seen().r, 0.8f);
    thunder.Close();
    EXPECT_TRUE(Near(Seen(), gray));
    thunder.Open();
    EXPECT_GT(Seen().r, 0.8f) << "must restart from the beginning";
}

TEST_F(WeatherTest, CausticsPlayTheirTextureAtlas) {
    auto& light = stage.Put<R4OCausticsTextureUpdate>(
        [](auto& made) { made.m_TimeScaleCurve = AnimationCurve::Constant(0, 1, 1); });
    stage.world.Frames(21, 0.05f);
    EXPECT_EQ(light.frame(), 21);
    stage.Frame();
    EXPECT_EQ(Shader::globals().GetVector("causticsOffsetAndScale"), (Vec4{0.25f, 0.25f, 0.25f, 0.25f}));
    EXPECT_EQ(Shader::globals().GetVector("causticsAnimationColorChannel"), (Vec4{0, 1, 0, 0}));
}

TEST_F(WeatherTest, LensDropsDependOnTheQualityTier) {
    Layers::Declare({{14, "RainDrops"}});
    auto& lens = stage.eye->sceneObject().AddComponent<RainDropPostEffect>(
        [](RainDropPostEffect& made) { made.m_RainDropRTLayerName = "RainDrops"; });
    SceneObject& space = SceneObject::Create("drops");
    SceneObject& kind = SceneObject::Create("storm", &space.transform());
    kind.AddComponent<RainDropRTPrefab>([](RainDropRTPrefab& made) {
        made.m_PostEffectMaterial = MakeAsset<Material>(ShaderManager::Find("Weather/LensDrops"));
    });
    space.AddComponent<RainDropRTSpace>();
    Seen();
    RainDropRTSpace::Instance()->SetActiveRainDrop("storm");
    Seen();
    EXPECT_TRUE(lens.isVisible());
    EXPECT_TRUE(kind.activeSelf());
    R4OQualitySettings tier{.enableWeatherScreen = false};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    Seen();
    EXPECT_FALSE(kind.activeSelf()) << "the drops must be disabled, since they aren't visible";
    R4OQualityGlobalSettings::SetCurrentSetting(nullptr);
    RainDropRTSpace::Instance()->SetActiveRainDrop("hail");
    EXPECT_FALSE(lens.isVisible());
    DestroyImmediate(space);
}

TEST_F(WeatherTest, MapsAddTheirOwnLensDrops) {
    const auto add = [](const char* name, const char* kind) -> SceneObject& {
        SceneObject& space = SceneObject::Create(name);
        SceneObject::Create(kind, &space.transform()).AddComponent<RainDropRTPrefab>([](RainDropRTPrefab& made) {
            made.m_PostEffectMaterial = MakeAsset<Material>(ShaderManager::Find("Weather/LensDrops"));
        });
        space.AddComponent<RainDropRTSpace>();
        return space;
    };
    auto& game = *add("game", "shower").GetComponent<RainDropRTSpace>();
    SceneObject &map = add("map", "storm"), &other = add("other map", "shower");
    EXPECT_EQ(RainDropRTSpace::Instance(), &game);
    EXPECT_EQ(map.scene(), &Scenes::active()) << "the object must belong to its map";
    auto& lens = stage.eye->sceneObject().AddComponent<RainDropPostEffect>();
    Seen();
    game.SetActiveRainDrop("storm");
    Seen();
    EXPECT_TRUE(lens.isVisible());
    DestroyImmediate(map);
    Seen();
    EXPECT_FALSE(lens.isVisible());
    DestroyImmediate(other);
    game.SetActiveRainDrop("shower");
    Seen();
    EXPECT_TRUE(lens.isVisible()) << "the game's own drops of the same name must still work";
    DestroyImmediate(game.sceneObject());
}

TEST_F(WeatherTest, RainCanStartBeforeTheMapsCameraExists) {
    stage.Put<RainDropRTSpace>();
    auto drawnBy = [](const char* shader) { return MakeAsset<Material>(ShaderManager::Find(shader)); };
    auto& kind = stage.Put<RainDropRTPrefab>(
        [&](RainDropRTPrefab& made) { made.m_PostEffectMaterial = drawnBy("Weather/LensDrops"); });
    auto& rain = stage.Put<R4ORainV2>([&](R4ORainV2& made) {
        made.m_RaindropMat = drawnBy("Weather/Ripples");
        made.m_ActiveRainDrop = &kind;
    });
    Seen();
    auto& lens = stage.eye->sceneObject().AddComponent<RainDropPostEffect>();
    Seen();
    Seen();
    EXPECT_TRUE(lens.enabled());
    auto& drizzle = stage.Put<R4ORainV2>([&](R4ORainV2& made) {
        made.m_RaindropMat = drawnBy("Weather/Ripples");
        made.m_ActiveRainDrop = &kind;
    });
    rain.SetEnabled(false);
    Seen();
    EXPECT_TRUE(lens.enabled()) << "the other rain must go on";
    drizzle.SetEnabled(false);
    Seen();
    EXPECT_FALSE(lens.enabled()) << "the effect must be disabled without rain";

    drizzle.SetEnabled(true);
    for (const float strength : {0.0f, 0.1f, 0.0f}) {  // A cut-scene may start and end the rain like this.
        drizzle.m_Rain = strength;
        Seen();
        EXPECT_EQ(lens.enabled(), strength > 0);
    }
    drizzle.EnableRainDropScreenEffect(true);
    Seen();
    EXPECT_FALSE(lens.enabled()) << "there must be no drops without rain";
    auto& unpainted = stage.Put<R4ORainV2>([&](R4ORainV2& made) { made.m_ActiveRainDrop = &kind; });
    Seen();
    unpainted.SetEnabled(true);
    Seen();
    EXPECT_FALSE(lens.enabled()) << "without its material there is no rain";
}

}  // namespace
}  // namespace client
