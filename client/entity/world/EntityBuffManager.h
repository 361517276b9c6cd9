// Notifies listeners, such as buff bars, when an entity gains, changes or loses a buff. Listeners register by entity
// handle and may do so before the entity exists.
//
//     EntityBuffManager::Instance().AddEntityBuffEventListener(handle, bar);       // reports existing buffs at once
//     EntityBuffManager::Instance().RemoveEntityBuffEventListener(handle, bar);    // before `bar` is destroyed
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/AttributeStructs.h"

namespace client {

class Creature;

class IEntityBuffEventListener {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    // `buffs`: all current buffs of the entity; null if there is no entity
    virtual void OnInitBuff(const std::vector<Buff>* buffs) = 0;
    virtual void OnAddBuff(const Buff& buff) = 0;
    virtual void OnUpdateBuff(const Buff& buff) = 0;
    virtual void OnRemoveBuff(const Buff& buff) = 0;
    virtual void OnClearBuff(bool entityRemoved) = 0;

protected:
    ~IEntityBuffEventListener() = default;
};

class EntityBuffManager : public Singleton<EntityBuffManager> {
public:
    using Listener = IEntityBuffEventListener;
    using Buff = Listener::Buff;

    static void Initialize(Listener& listener, const Creature* creature);
    // A listener that is added twice is notified twice.
    void AddEntityBuffEventListener(int64_t handle, Listener& listener);
    void RemoveEntityBuffEventListener(int64_t handle, Listener& listener);

    // ---- called by the entities
    void OnInitBuff(const Creature& creature);
    void OnFiniBuff(int64_t handle) { m_EntityBuffListeners.erase(handle); }
    void OnAddBuff(const Creature& creature, const Buff& buff);
    void OnUpdateBuff(const Creature& creature, const Buff& buff);
    void OnRemoveBuff(const Creature& creature, const Buff& buff);
    void OnClearBuff(int64_t hande, bool entityRemoved);

private:
    void Tell(int64_t handle, const std::function<void(Listener& listener)>& call);

    std::unordered_map<int64_t, std::vector<Listener*>> m_EntityBuffListeners;
};

// Marker component that stored scenes contain. EntityBuffManager doesn't use it.
MARKER(EntityBuffManagerInScene)

}  // namespace client
