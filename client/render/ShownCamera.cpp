#include "client/render/ShownCamera.h"

#include "client/render/R4OSystem.h"

namespace client {

// Returns whether this camera draws scenery over the view of the map's own one. Windows, previews and small pictures
// leave that view visible.
static bool CoversTheMap(const Camera& camera) {
    return !camera.targetTexture() && camera.clearFlags <= CameraClearFlags::SolidColor &&
           camera.viewport.width * camera.viewport.height >= 0.5f &&
           camera.cullingMask & 1 << R4OGlobals::distanceDefaultLayer;
}

Camera* ShownCamera() {
    // Of two cameras with the same depth, the newer one is drawn later.
    const auto order = [](const Camera* each) { return std::pair(each->depth, each->instanceId()); };
    const Camera* own = R4OSystemLocator::R4OSystemInstance().mainCamera();
    Camera* last = nullptr;
    for (Camera* each : Camera::all())
        if ((each == own || CoversTheMap(*each)) && (!last || order(each) > order(last))) last = each;
    return last;
}

}  // namespace client
