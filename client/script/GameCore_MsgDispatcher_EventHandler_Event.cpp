#include "client/script/GameCore_MsgDispatcher_EventHandler_Event.h"

namespace client {

void GameCore_MsgDispatcher_EventHandler_Event::operator()(const MsgDispatcher::Parms& parms) const {
    ScriptCall call(function_, int(parms.size()) + 20);
    if (self_) call.Push(self_);
    for (const Variant& parm : parms) call.Push(parm);
    call.Run(0);
}

MsgDispatcher::EventHandler GameCore_MsgDispatcher_EventHandler_Event::GameCore_MsgDispatcher_EventHandler(
    const ScriptFunction& function, const ScriptHandle& self) {
    if (!function) return {[](const MsgDispatcher::Parms&) {}, {0, 0}};
    return {GameCore_MsgDispatcher_EventHandler_Event(function, self),
            {function.identity(), self.identity()},
            script::Life(function)};
}

}  // namespace client
