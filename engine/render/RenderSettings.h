// Fog, ambient light and sky of a scene. Each scene has its own settings, and those of the active scene apply. To
// change the fog or the light for a while, as a cut-scene does, claim them.
//
//     RenderSettings& settings = RenderSettings::active();
//     settings.fog = true;
//     settings.fogColor = Color::gray;
//     FogClaim mist_;   mist_.Set(settings.fogParts(), {true, Color::gray, FogMode::Linear, 4, 40, 0});
//     ReadJson(R"({"fogMode": "Linear"})", settings);     // by name, with engine/json/Records.h
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Claims.h"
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
    Claimed<bool> fog = false;
    Claimed<Color> fogColor = Color::gray;
    Claimed<FogMode> fogMode = FogMode::ExponentialSquared;
    Claimed<float> fogStartDistance = 0, fogEndDistance = 300, fogDensity = 0.01f;

    Claimed<AmbientMode> ambientMode = AmbientMode::Skybox;
    // The ambient light in the mode Flat. In the mode Skybox, the average colour of the sky.
    Claimed<Color> ambientLight = Color{0.21f, 0.23f, 0.26f, 1};
    Claimed<Color> ambientSkyColor = Color{0.21f, 0.23f, 0.26f, 1}, ambientEquatorColor = Color{0.11f, 0.13f, 0.13f, 1},
                   ambientGroundColor = Color{0.05f, 0.04f, 0.04f, 1};
    float ambientIntensity = 1;

    Strong<Material> skybox;  // null: the built-in sky
    Claimed<DefaultReflectionMode> defaultReflectionMode = DefaultReflectionMode::Skybox;
    Claimed<Strong<Texture>> customReflection;

    auto fogParts() { return std::tie(fog, fogColor, fogMode, fogStartDistance, fogEndDistance, fogDensity); }
    auto lightParts() {
        return std::tie(customReflection, defaultReflectionMode, ambientLight, ambientGroundColor, ambientEquatorColor,
                        ambientSkyColor, ambientMode);
    }

    static RenderSettings& active();
    static RenderSettings& Of(const Scene& scene);
    static void ForgetUnloaded();  // drops the settings of unloaded scenes, which would keep their skies in memory
    static void Reset();
};
BOOST_DESCRIBE_STRUCT(RenderSettings, (),
                      (fog, fogColor, fogMode, fogStartDistance, fogEndDistance, fogDensity, ambientMode, ambientLight,
                       ambientSkyColor, ambientEquatorColor, ambientGroundColor, ambientIntensity, skybox,
                       defaultReflectionMode, customReflection))

using FogClaim = Claims<bool, Color, FogMode, float, float, float>;
using LightClaim = Claims<Strong<Texture>, DefaultReflectionMode, Color, Color, Color, Color, AmbientMode>;

}  // namespace engine
