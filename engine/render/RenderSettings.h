// The air and the light of a scene. Each scene has its own; those of the active one apply.
//
//     RenderSettings& settings = RenderSettings::active();
//     settings.fog = true;
//     settings.fogColor = Color::gray;
//     ReadJson(R"({"fogMode": "Linear"})", settings);     // by name, with engine/json/Records.h
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Color.h"

namespace engine {

class Scene;
class Texture;
class Material;

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };
BOOST_DESCRIBE_ENUM(FogMode, Linear, Exponential, ExponentialSquared)
enum class AmbientMode { Skybox = 0, Trilight = 1, Flat = 3, Custom = 4 };
BOOST_DESCRIBE_ENUM(AmbientMode, Skybox, Trilight, Flat, Custom)
enum class DefaultReflectionMode { Skybox = 0, Custom = 1 };
BOOST_DESCRIBE_ENUM(DefaultReflectionMode, Skybox, Custom)

struct RenderSettings {
    bool fog = false;
    Color fogColor = Color::gray;
    FogMode fogMode = FogMode::ExponentialSquared;
    float fogStartDistance = 0, fogEndDistance = 300, fogDensity = 0.01f;

    AmbientMode ambientMode = AmbientMode::Skybox;
    Color ambientLight{0.21f, 0.23f, 0.26f, 1};  // flat, and the sky's mean for the sky mode
    Color ambientSkyColor{0.21f, 0.23f, 0.26f, 1}, ambientEquatorColor{0.11f, 0.13f, 0.13f, 1},
        ambientGroundColor{0.05f, 0.04f, 0.04f, 1};
    float ambientIntensity = 1;

    Strong<Material> skybox;  // none: a plain colour
    DefaultReflectionMode defaultReflectionMode = DefaultReflectionMode::Skybox;
    Strong<Texture> customReflection;

    static RenderSettings& active();
    static RenderSettings& Of(const Scene& scene);
    static void ForgetUnloaded();  // else their skies would stay in memory
    static void Reset();
};
BOOST_DESCRIBE_STRUCT(RenderSettings, (),
                      (fog, fogColor, fogMode, fogStartDistance, fogEndDistance, fogDensity, ambientMode, ambientLight,
                       ambientSkyColor, ambientEquatorColor, ambientGroundColor, ambientIntensity, skybox,
                       defaultReflectionMode, customReflection))

}  // namespace engine
