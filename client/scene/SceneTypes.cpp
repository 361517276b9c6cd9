#include "client/scene/SceneTypes.h"

#include "client/scene/MapHelper.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CineMapCameraAOIUpdate.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterSceneTypes() {
    Register<CineMapCameraAOIUpdate>("CineMapCameraAOIUpdate");
    Register<KilnSceneLoader>("SceneSystem.KilnSceneLoader");
    Register<MapHelper>("Lua.MapHelper");
    Register<SceneDefault>("SceneDefault");
    OfferToScripts<MapHelper>();
    OfferToScripts<SceneDefault>();
    SceneDefault::DeclareNames();
}

}  // namespace client
