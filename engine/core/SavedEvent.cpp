#include "engine/core/SavedEvent.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Makes the call on the target or on the part of it that can take these arguments.
static bool Make(const SavedCall& call, const Variant::List& arguments) {
    if (Call(*call.target, call.operation, arguments)) return true;
    auto* object = dynamic_cast<SceneObject*>(call.target.get());
    if (!object) return false;
    for (const std::unique_ptr<Component>& component : object->components())
        if (component->type().FindOperation(call.operation, arguments.size()))
            return Call(*component, call.operation, arguments).has_value();
    return false;
}

void SavedEvent::Invoke(const Variant::List& arguments) {
    for (const SavedCall& call : std::vector<SavedCall>(calls)) {  // a call may end the event's owner
        if (!call.target) continue;
        try {
            bool made = Make(call, call.argument.isNil() ? arguments : Variant::List{call.argument}) ||
                        (call.argument.isNil() && !arguments.empty() && Make(call, {}));
            if (!made) LogWarning("\"{}\" has no operation \"{}\" for this event", call.target->name(), call.operation);
        } catch (const std::exception& error) {
            LogException(error, call.operation);
        }
    }
    listeners.Fire();
}

}  // namespace engine
