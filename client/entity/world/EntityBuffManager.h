// Tells those who show buffs of each one that comes, changes and goes, by the handle of its entity. They may ask before
// the entity is there.
//
//     EntityBuffManager::Instance().AddEntityBuffEventListener(handle, bar);       // hears of the present ones at once
//     EntityBuffManager::Instance().RemoveEntityBuffEventListener(handle, bar);    // before it is destroyed
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/AttributeStructs.h"

namespace client {

class Creature;

class IEntityBuffEventListener {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    virtual void OnInitBuff(const std::vector<Buff>* buffs) = 0;  // all of them; none without an entity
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
    // One that asks twice hears everything twice.
    void AddEntityBuffEventListener(int64_t handle, Listener& listener);
    void RemoveEntityBuffEventListener(int64_t handle, Listener& listener);

    // ---- from the entities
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

// Scenes name it on an object; the service needs none.
MARKER(EntityBuffManagerInScene)

}  // namespace client
