// Small components that obey the configuration.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/ui/Sprite.h"

namespace client {

// Its object disappears at start when the configuration says "false" under `key`.
class ActiveIfAppConfig : public Component {
public:
    std::string key;
    bool defaultValue = false;
    void Start() override;
    BOOST_DESCRIBE_CLASS(ActiveIfAppConfig, (Component), (key, defaultValue), (), ())
};

// Assets that stand in where others are missing.
class ApplicationDefaults : public SharedSingletonBehaviour<ApplicationDefaults> {
public:
    Strong<Sprite> SpriteNULL;
    BOOST_DESCRIBE_CLASS(ApplicationDefaults, (Component), (SpriteNULL), (), ())
};

// Turns its targets on when the installed version's API level is high enough, else off. Without a configuration, as in
// a preview, on.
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
