#include "client/debug/demo/GrassDemos.h"

#include "engine/core/Transform.h"
#include "engine/input/Input.h"

namespace client {
namespace {

// Returns the value of a slider for the pointer's position on its bar.
float Along(const Rect& bar, float low, float high) {
    return Lerp(low, high, Clamp01((Input::mousePosition().x - bar.x) / bar.width));
}

}  // namespace

void GrassManager::OnGUI() {
    const Rect bar{25, 20, 200, 30};
    Label(fmt::format("Instance Count: {}", instanceCount), Rect{265, 25, 200, 30});
    if (HeldButton("", bar)) instanceCount = int(Along(bar, 1, 5000000));
}

void MoveCamera::OnGUI() {
    Label(" ");
    Vec3 place = transform().position();
    for (int axis = 0; axis < 3; ++axis) {
        const Rect bar{0, 24 + 24 * float(axis), 400, 20};
        if (HeldButton(fmt::format("{:.1f}", place[axis]), bar)) place[axis] = Along(bar, -1000, 1000);
    }
    transform().SetPosition(place);
    Label("supportsInstancing : True", Rect{0, 96, 400, 24});
}

}  // namespace client
