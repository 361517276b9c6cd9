/*
 * Builds the mask for taps from layer names and looks layers up in the list that `Initialize`
 * fills.
 */
#include "client/frame/config/SceneDefault.h"

#include "engine/core/Naming.h"

namespace client {

int SceneDefault::TOUCHMASK() {
    // 0 means not built yet. The first result other than 0 is kept, so all three names must be
    // declared before that call. Layers 7, 9 and 10 give 0x680.
    if (!s_TOUCHMASK)
        for (const char* name : {"NavMeshLayer", "ActorLayer", "WALL"})
            if (int layer = Layers::Number(name); layer >= 0) s_TOUCHMASK |= 1 << layer;
    return s_TOUCHMASK;
}

bool SceneDefault::Is3DGUILayer(int layer) {
    return std::find(s_GUI3DLayer.begin(), s_GUI3DLayer.end(), layer) != s_GUI3DLayer.end();
}

}  // namespace client
