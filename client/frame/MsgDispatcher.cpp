#include "client/frame/MsgDispatcher.h"

#include "engine/core/Errors.h"

namespace client {

MsgDispatcher::MsgDispatcher() {
    Scenes::loaded.Add({this, &MsgDispatcher::OnSceneLoaded});
    Scenes::unloaded.Add({this, &MsgDispatcher::OnSceneUnLoaded});
    Scenes::activeChanged.Add({this, &MsgDispatcher::OnActiveSceneChanged});
}

MsgDispatcher::~MsgDispatcher() {
    Scenes::loaded.Remove({this, &MsgDispatcher::OnSceneLoaded});
    Scenes::unloaded.Remove({this, &MsgDispatcher::OnSceneUnLoaded});
    Scenes::activeChanged.Remove({this, &MsgDispatcher::OnActiveSceneChanged});
}

bool MsgDispatcher::AddEvent(EventId type, EventHandler eventHandle) {
    std::shared_ptr<ListenerWrap>& wrap = m_AllListenerMap[type.value];
    if (!wrap) wrap = std::make_shared<ListenerWrap>();
    return wrap->listeners.AddUnique(std::move(eventHandle));
}

void MsgDispatcher::RemoveEvent(EventId type, const EventHandler& eventHandle) {
    if (auto found = m_AllListenerMap.find(type.value); found != m_AllListenerMap.end())
        found->second->listeners.Remove(eventHandle);
}

void MsgDispatcher::Execute(EventId type, const Parms& parms) {
    auto found = m_AllListenerMap.find(type.value);
    if (found == m_AllListenerMap.end()) return;
    std::shared_ptr<ListenerWrap> wrap = found->second;  // a listener may clear the map
    if (wrap->m_IsFiringEvent) throw InvalidOperation("re-entering same event");
    wrap->m_IsFiringEvent = true;
    wrap->listeners.Fire(parms);
    wrap->m_IsFiringEvent = false;
}

void MsgDispatcher::AddDelayEventQueue(EventId type, Parms parms) {
    std::scoped_lock guard(lock_);
    // Only the latest progress of each archive waits in the queue. Otherwise other events would be delayed for many
    // frames, as one event is sent a frame.
    if (type.value == int32_t(GlobalEventType::UNZIP_PROGRESS) && !parms.empty())
        for (DelayEventData& waiting : m_MessageQueue)
            if (waiting.type == type.value && !waiting.paramlist.empty() && waiting.paramlist[0] == parms[0])
                return void(waiting.paramlist = std::move(parms));
    m_MessageQueue.push_back({type.value, std::move(parms)});
}

void MsgDispatcher::CheckDelay() {
    DelayEventData event;
    {
        std::scoped_lock guard(lock_);
        if (m_MessageQueue.empty()) return;
        event = std::move(m_MessageQueue.front());
        m_MessageQueue.pop_front();
    }
    Execute(event.type, event.paramlist);
}

void MsgDispatcher::OnDestroy() {
    m_AllListenerMap.clear();
    std::scoped_lock guard(lock_);
    m_MessageQueue.clear();
}

void MsgDispatcher::OnSceneLoaded(Scene& scene, LoadMode mode) {
    Execute(GlobalEventType::EVT_KILN_OnSceneLoaded, {scene.name(), int32_t(mode)});
}

void MsgDispatcher::OnSceneUnLoaded(const std::string& name) {
    Execute(GlobalEventType::EVT_KILN_OnSceneUnLoaded, {name});
}

void MsgDispatcher::OnActiveSceneChanged(Scene* old, Scene* now) {
    auto name = [](Scene* scene) { return scene ? scene->name() : std::string(); };
    Execute(GlobalEventType::EVT_KILN_OnActiveSceneChanged, {name(old), name(now)});
}

}  // namespace client
