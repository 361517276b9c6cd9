/*
 * Switches objects and components on or off by the app's configuration when they awake or start.
 */
#include "client/common/components/AppComponents.h"

#include "client/frame/config/AppDataModel.h"

namespace client {

void ActiveIfAppConfig::Start() {
    // Only deactivates: a true value leaves the object's state as it is.
    if (!AppDataModel::AppConfig_GetBool(key, defaultValue)) sceneObject().SetActive(false);
}

void EnableGameObjectByApiLevel::Awake() {
    bool on = true;
    if (AppDataModel::GetAppConfig()) {
        m_CurrentAPILevel = AppDataModel::GetAPILevel();
        on = m_CurrentAPILevel >= supportedAPILevel;
    }
    // Null entries in either list are skipped.
    for (const Ref<SceneObject>& object : targetGameObjects)
        if (object) object->SetActive(on);
    for (const Ref<Component>& behaviour : targetBehaviours)
        if (behaviour) behaviour->SetEnabled(on);
}

}  // namespace client
