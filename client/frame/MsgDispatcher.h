// The client's event bus. An event has a number, usually of `GlobalEventType`, and carries a list of values.
//
//     MsgDispatcher::AddEventListener(GlobalEventType::LOAD_LEVEL, {this, &Minimap::OnLevel});
//     MsgDispatcher::SendMessage(GlobalEventType::LOAD_LEVEL, {"Login"});       // main thread: calls the listeners now
//     MsgDispatcher::SendMessageDelay(GlobalEventType::SOCKET_CONNECT, {id});   // any thread: one is sent a frame
#pragma once

#include "client/frame/GlobalEventType.h"
#include "client/frame/ILoopAble.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Scene.h"
#include "engine/core/Variant.h"

namespace client {

class MsgDispatcher : public Singleton<MsgDispatcher>, public ILoopAble {
public:
    using Parms = Variant::List;  // empty if the event carries no values
    using EventHandler = Delegate<void(const Parms& parms)>;
    // An event's number, made from an integer or a `GlobalEventType`.
    struct EventId {
        int32_t value;
        EventId(int32_t value) : value(value) {}
        EventId(GlobalEventType type) : value(int32_t(type)) {}
    };

    static void AddEventListener(GlobalEventType type, EventHandler eventHandle) {
        Instance().AddEvent(type, std::move(eventHandle));
    }
    static void RemoveEventListener(GlobalEventType type, const EventHandler& eventHandle) {
        Instance().RemoveEvent(type, eventHandle);
    }
    static void SendMessage(EventId type, const Parms& parms = {}) { Instance().Execute(type, parms); }
    static void SendMessageDelay(EventId type, Parms parms = {}) {
        Instance().AddDelayEventQueue(type, std::move(parms));
    }

    MsgDispatcher();
    ~MsgDispatcher() override;

    // Adds a listener. Returns false if it is registered already.
    bool AddEvent(EventId type, EventHandler eventHandle);
    void RemoveEvent(EventId type, const EventHandler& eventHandle);
    // Calls all listeners of the event. Throws if it is called by one of them.
    void Execute(EventId type, const Parms& parms);
    void AddDelayEventQueue(EventId type, Parms parms);
    // Sends the oldest event of the queue.
    void CheckDelay();

    void OnUpdate() override { CheckDelay(); }
    // Removes all listeners and queued events. The dispatcher can still be used.
    void OnDestroy() override;

private:
    struct ListenerWrap {
        Signal<void(const Parms&)> listeners;
        bool m_IsFiringEvent = false;
    };
    struct DelayEventData {
        int32_t type;
        Parms paramlist;
    };

    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void OnSceneUnLoaded(const std::string& name);
    void OnActiveSceneChanged(Scene* old, Scene* now);

    std::mutex lock_;  // guards m_MessageQueue
    std::deque<DelayEventData> m_MessageQueue;
    std::unordered_map<int32_t, std::shared_ptr<ListenerWrap>> m_AllListenerMap;
};

}  // namespace client
