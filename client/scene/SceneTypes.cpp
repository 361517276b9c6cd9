#include "client/scene/SceneTypes.h"

#include "client/scene/MapHelper.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterSceneTypes() {
    Register<KilnSceneLoader>("SceneSystem.KilnSceneLoader");
    Register<MapHelper>("Lua.MapHelper");
    Register<SceneDefault>("SceneDefault");
    OfferToScripts<MapHelper>();
    OfferToScripts<SceneDefault>();
    SceneDefault::DeclareNames();
    RegisterSceneCameraTypes();
}

}  // namespace client
