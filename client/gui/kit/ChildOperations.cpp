#include "client/gui/kit/ChildOperations.h"

#include "engine/core/Errors.h"

namespace client {

void ChildOperations::ThrowMissing(CSGUIWidgetBase& widget, int index, const std::string& what) {
    throw MissingObject(fmt::format("child {} of {} has no {}", index, widget.name(), what));
}

}  // namespace client
