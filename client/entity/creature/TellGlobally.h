// An event for the whole client, told from inside of others. Who hears of one may well cause the next of its kind; that
// one is told a frame later.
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
