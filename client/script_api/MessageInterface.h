// The event bus, for scripts. Event numbers are those of `GlobalEventType`, or defined by the scripts themselves.
//
//     Lua.MessageInterface.SendMessage(40)
//     Lua.MessageInterface.SendMessageDelay(31, {"Login", 0})
#pragma once

#include "client/script/GameCore_MsgDispatcher_EventHandler_Event.h"

namespace client {

class MessageInterface {
public:
    static void SendMessage(int type) { MsgDispatcher::SendMessage(type); }
    static void SendMessage(int type, const MsgDispatcher::Parms& parms) { MsgDispatcher::SendMessage(type, parms); }
    static void SendMessageDelay(int type) { MsgDispatcher::SendMessageDelay(type); }
    static void SendMessageDelay(int type, const MsgDispatcher::Parms& parms) {
        MsgDispatcher::SendMessageDelay(type, parms);
    }
    static void AddEventListener(int type, const MsgDispatcher::EventHandler& eventHandle) {
        MsgDispatcher::Instance().AddEvent(type, eventHandle);
    }
    static void RemoveEventListener(int type, const MsgDispatcher::EventHandler& eventHandle) {
        MsgDispatcher::Instance().RemoveEvent(type, eventHandle);
    }

    BOOST_DESCRIBE_CLASS(MessageInterface, (),
                         ((void(int))SendMessage, (void(int, const MsgDispatcher::Parms&))SendMessage,
                          (void(int))SendMessageDelay, (void(int, const MsgDispatcher::Parms&))SendMessageDelay,
                          AddEventListener, RemoveEventListener),
                         (), ())
};

}  // namespace client
