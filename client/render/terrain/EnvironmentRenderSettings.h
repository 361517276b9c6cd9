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
    void Apply() const;
    static EnvironmentRenderSettings OfScene();  // as they are now
    bool operator==(const EnvironmentRenderSettings&) const = default;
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
    void LoadFromScene(const Light* mainLight);
    BOOST_DESCRIBE_CLASS(EnvironmentRenderSettingProfile, (Asset),
                         (SetEnvironmentRenderSettings, desc, sceneEnvironmentRenderSettings, mainLightintensity), (),
                         ())
};

// Brings its light with it, and takes it along: a window's stage may be what has it.
class EnvironmentRenderSettingBriskBehaviour : public Component {
public:
    Strong<EnvironmentRenderSettingProfile> environmentRenderSettingProfile;
    Ref<Light> mainLight;
    void Start() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(EnvironmentRenderSettingBriskBehaviour, (Component),
                         (environmentRenderSettingProfile, mainLight), (), ())

private:
    std::optional<EnvironmentRenderSettings> before_;
};

}  // namespace client
