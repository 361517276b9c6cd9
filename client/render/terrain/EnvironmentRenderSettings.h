// A scene's ambient light and reflection as an asset, to be put in place of the present ones.
//
//     profile->Apply(&sun);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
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
    static EnvironmentRenderSettings OfScene();  // as they are now
};
BOOST_DESCRIBE_STRUCT(EnvironmentRenderSettings, (),
                      (customReflection, defaultReflectionMode, ambientLight, ambientGroundColor, ambientEquatorColor,
                       ambientSkyColor, ambientMode))

class EnvironmentRenderSettingProfile : public Asset {
public:
    bool SetEnvironmentRenderSettings = true;  // for who edits it
    std::string desc;
    EnvironmentRenderSettings sceneEnvironmentRenderSettings;
    float mainLightintensity = 0.6f;
    // With the scene's main light, if it has one.
    void Apply(Light* mainLight) const;
    void Apply(Light* mainLight, LightClaim& forAWhile) const;
    void LoadFromScene(const Light* mainLight);
    BOOST_DESCRIBE_CLASS(EnvironmentRenderSettingProfile, (Asset),
                         (SetEnvironmentRenderSettings, desc, sceneEnvironmentRenderSettings, mainLightintensity), (),
                         ())
};

// Brings its light with it, and takes it along, or out while it is off: a window's stage may be what has it.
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
    LightClaim light_;
    bool started_ = false;
};

}  // namespace client
