// Reads the packed grid of walkable cells, as the developers' map viewer does.
#include "client/debug/preview/MMapViewer.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/World.h"

using namespace client;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static World& world = *new World;
    // One viewer serves all inputs, so each grid is read over what the previous input left behind.
    static MMapViewer& viewer = [&]() -> MMapViewer& {
        Log::echo = false;
        Register<MMapViewer>("MMapViewer");
        return SceneObject::Create("viewer").AddComponent<MMapViewer>();
    }();
    (void)world;
    try {
        viewer.Read({data, size});
    } catch (const engine::Failure&) {
    }
    // Must hold after a failed read too. Both sides are widened before the multiplication, so that
    // a large grid can't overflow a narrower type.
    if (viewer.cells().size() != size_t(viewer.width()) * size_t(viewer.height())) __builtin_trap();
    return 0;
}
