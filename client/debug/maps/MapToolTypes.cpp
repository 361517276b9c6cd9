/*
 * Makes the map tools known to the type registry under fixed names. Scene descriptions refer to
 * components by such names, so the strings have to stay the same when a class is renamed or moved
 * to another namespace. Some carry a prefix and others don't.
 */
#include "client/debug/maps/MapToolTypes.h"

#include "client/debug/maps/NavMeshPathExSmoothKilnTest.h"
#include "client/debug/maps/SESceneGridMapRenderer.h"
#include "client/debug/maps/SESceneMapTextureBaker.h"
#include "client/debug/maps/SEVisibleGrid.h"
#include "client/debug/maps/SceneTrials.h"
#include "engine/core/Type.h"

namespace client {

void RegisterMapToolTypes() {
    Register<CinemachineImpulseSourceTest>("CinemachineImpulseSourceTest");
    Register<EditorScene>("EditorScene");
    Register<Filter>("SceneSystem.SceneEditor.Filter");
    Register<GridEventInfo>("GridEventInfo");
    Register<KuwaharaFilter>("SceneSystem.SceneEditor.KuwaharaFilter");
    Register<LoadKilnScene>("LoadKilnScene");
    Register<NavMeshPathExSmoothKilnTest>("NavMeshPathExSmoothKilnTest");
    Register<SESceneGridMapRenderer>("SceneSystem.SceneEditor.SESceneGridMapRenderer");
    // None of these four names is in the class's described members. The baker does have a gridMap,
    // but it is a shared pointer that code sets before baking.
    Register<SESceneMapTextureBaker>("SceneSystem.SceneEditor.SESceneMapTextureBaker")
        .Ignored("isFixedTextureSize", "textureScale", "updateCount", "gridMap");
    Register<SEVisibleGrid>("SceneSystem.SceneEditor.SEVisibleGrid");
    Register<SceneCreator>("SceneSystem.SceneCreator");
    Register<SceneNPC>("SceneSystem.SceneNPC");
}

}  // namespace client
