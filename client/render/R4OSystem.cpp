/*
 * Activates the object of a scenery component if necessary, then tells the component that its
 * scene has loaded.
 */
#include "client/render/R4OSystem.h"

#include "client/render/quality/IT4MSceneLoadedListener.h"

namespace client {

void R4OSupportSystem::AfterSceneLoaded(IT4MSceneLoadedListener& mgr, bool isRuntimeScene) {
    // The flag is set before the callback, so a nested call returns here.
    if (std::exchange(mgr.isAfterSceneLoaded, true)) return;
    auto& component = dynamic_cast<Component&>(mgr);
    if (!component.sceneObject().activeInHierarchy()) component.sceneObject().SetActive(true);
    LogWarning("{}.AfterSceneLoaded", component.name());
    mgr.OnAfterSceneLoaded(isRuntimeScene);
}

}  // namespace client
