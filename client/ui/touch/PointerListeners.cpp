#include "client/ui/touch/PointerListeners.h"

#include "engine/core/Attempt.h"
#include "engine/lua/ScriptCall.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void BoundPointerFunctions::Bind(PointerDelegate& event, const ScriptFunction& function) {
    if (!function) return;
    m_lua_func_list.push_back(function);
    event = [before = event, function](const PointerEventData& data) {
        Attempt("a pointer's listener", [&] { before(data); });
        if (function) function(data.position, data.delta);
    };
}

void BoundPointerFunctions::Release() {
    for (ScriptFunction& function : m_lua_func_list) function.Release();
    m_lua_func_list.clear();
}

void NonBlockEventListener::OnPointerDown(PointerEventData& event) {
    if (EventSystem* events = EventSystem::current()) events->SetSelected(&sceneObject());
    Tell(onPointerDown, event);
}

NonBlockEventListener& NonBlockEventListener::Get(SceneObject& object) {
    for (NonBlockEventListener* listener : object.GetComponents<NonBlockEventListener>())
        if (!dynamic_cast<BlockEventListener*>(listener)) return *listener;
    return object.AddComponent<NonBlockEventListener>();
}
BlockEventListener& BlockEventListener::Get(SceneObject& object) {
    return object.GetOrAddComponent<BlockEventListener>();
}

}  // namespace client
