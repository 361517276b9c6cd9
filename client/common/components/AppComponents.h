// Small components that depend on the configuration.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/ui/Sprite.h"

namespace client {

// Deactivates its object at start if the configuration's value for `key` is "false".
class ActiveIfAppConfig : public Component {
public:
    std::string key;
    bool defaultValue = false;
    void Start() override;
    BOOST_DESCRIBE_CLASS(ActiveIfAppConfig, (Component), (key, defaultValue), (), ())
};

// Placeholder assets, used where another asset is missing.
class ApplicationDefaults : public SharedSingletonBehaviour<ApplicationDefaults> {
public:
    Strong<Sprite> SpriteNULL;
    BOOST_DESCRIBE_CLASS(ApplicationDefaults, (Component), (SpriteNULL), (), ())
};

// Enables its targets if the API level of the installed version is high enough, and disables them otherwise. Without a
// configuration, for example in a preview, the targets are enabled.
class EnableGameObjectByApiLevel : public Component {
public:
    std::vector<Ref<Component>> targetBehaviours;
    std::vector<Ref<SceneObject>> targetGameObjects;
    int supportedAPILevel = 0;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(EnableGameObjectByApiLevel, (Component),
                         (targetBehaviours, targetGameObjects, supportedAPILevel), (), ())

private:
    int m_CurrentAPILevel = 0;
};

}  // namespace client
