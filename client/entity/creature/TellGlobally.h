// Sends a global event from code that may itself run inside an event listener. If an event of the same type is being
// sent right now, the new one is sent a frame later.
#pragma once

#include "client/frame/MsgDispatcher.h"

namespace client {

inline void TellGlobally(GlobalEventType type, const MsgDispatcher::Parms& parms = {}) {
    try {
        MsgDispatcher::SendMessage(type, parms);
    } catch (const InvalidOperation&) {
        MsgDispatcher::SendMessageDelay(type, parms);
    }
}

}  // namespace client
