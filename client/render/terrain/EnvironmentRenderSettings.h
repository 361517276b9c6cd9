// The ambient light and reflection of a scene as an asset. Apply() replaces the current settings.
//
//     profile->Apply(&sun);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Texture.h"

namespace client {

struct EnvironmentRenderSettings {
    Strong<Texture> customReflection;
    DefaultReflectionMode defaultReflectionMode = DefaultReflectionMode::Skybox;
    Color ambientLight, ambientGroundColor, ambientEquatorColor, ambientSkyColor;
    AmbientMode ambientMode = AmbientMode::Skybox;
    auto parts() const {
        return std::tuple(customReflection, defaultReflectionMode, ambientLight, ambientGroundColor,
                          ambientEquatorColor, ambientSkyColor, ambientMode);
    }
    void Apply() const { RenderSettings::active().lightParts() = parts(); }
    static EnvironmentRenderSettings OfScene();  // reads the active scene's current settings
};
BOOST_DESCRIBE_STRUCT(EnvironmentRenderSettings, (),
                      (customReflection, defaultReflectionMode, ambientLight, ambientGroundColor, ambientEquatorColor,
                       ambientSkyColor, ambientMode))

// Claims what a profile sets.
struct ProfileClaim {
    LightClaim scene;
    FieldClaim<&Light::intensity> mainLight;
    void End() {
        scene.End();
        mainLight.End();
    }
};

class EnvironmentRenderSettingProfile : public Asset {
public:
    bool SetEnvironmentRenderSettings = true;  // only used by the tools that prepare a map
    std::string desc;
    EnvironmentRenderSettings sceneEnvironmentRenderSettings;
    float mainLightintensity = 0.6f;
    // Apply the ambient light and reflection, and set the intensity of `mainLight` unless it is null. With a claim, they
    // only last until the claim ends.
    void Apply(Light* mainLight) const;
    void Apply(Light* mainLight, ProfileClaim& forAWhile) const;
    void LoadFromScene(const Light* mainLight);
    BOOST_DESCRIBE_CLASS(EnvironmentRenderSettingProfile, (Asset),
                         (SetEnvironmentRenderSettings, desc, sceneEnvironmentRenderSettings, mainLightintensity), (),
                         ())
};

// Applies its profile while it is enabled, for example on the stage of a UI window.
class EnvironmentRenderSettingBriskBehaviour : public Component {
public:
    Strong<EnvironmentRenderSettingProfile> environmentRenderSettingProfile;
    Ref<Light> mainLight;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override { light_.End(); }
    BOOST_DESCRIBE_CLASS(EnvironmentRenderSettingBriskBehaviour, (Component),
                         (environmentRenderSettingProfile, mainLight), (), ())

private:
    ProfileClaim light_;
    bool started_ = false;
};

}  // namespace client
