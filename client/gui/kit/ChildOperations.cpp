#include "client/gui/kit/ChildOperations.h"

#include "engine/core/Errors.h"

namespace client {

bool ChildOperations::ShowsWith(const SceneObject& object, const Component& part) {
    for (const Transform* at = &part.transform(); at != &object.transform(); at = at->parent())
        if (!at->sceneObject().activeSelf()) return false;
    return true;
}

void ChildOperations::ThrowMissing(CSGUIWidgetBase& widget, int index, const std::string& what) {
    throw MissingObject(fmt::format("child {} of {} has no {}", index, widget.name(), what));
}

}  // namespace client
