// Makes script functions listeners of the event bus. An event's values are passed as arguments.
//
//     Lua.MessageInterface.AddEventListener(31, function(scene, mode, id) ... end)
//     Lua.MessageInterface.AddEventListener(31, Callback(window.OnScene, window))   -- the window is the first argument
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "engine/lua/ScriptCall.h"

namespace client {

class GameCore_MsgDispatcher_EventHandler_Event {
public:
    explicit GameCore_MsgDispatcher_EventHandler_Event(ScriptFunction function, ScriptHandle self = {})
        : function_(std::move(function)), self_(std::move(self)) {}
    void operator()(const MsgDispatcher::Parms& parms) const;

    // Returns an event handler that calls the script function, or does nothing if the function is null. Handlers with
    // the same function and `self` compare equal.
    static MsgDispatcher::EventHandler GameCore_MsgDispatcher_EventHandler(const ScriptFunction& function,
                                                                           const ScriptHandle& self);

private:
    ScriptFunction function_;
    ScriptHandle self_;
};

}  // namespace client

template <>
struct engine::script::Value<client::MsgDispatcher::EventHandler> {
    static Kind KindOf() { return {Kind::Function, true}; }
    static client::MsgDispatcher::EventHandler Get(lua_State* state, int index) {
        auto [function, self] = GetCallback(state, index);
        return client::GameCore_MsgDispatcher_EventHandler_Event::GameCore_MsgDispatcher_EventHandler(function, self);
    }
};
