// Maps small numbers to live objects. Scripts hold the numbers instead of the objects.
//
//     static ObjectLookup<Creature> creatures;
//     creatures.OnAwake(creature);                  // sets creature->objectLookupID: 1, then 2, ...; never reused
//     if (creatures.Get(id, creature)) ...
//     creatures.OnDestroy(creature);                // sets the number to 0
#pragma once

#include "client/Common.h"
#include "client/frame/ILoopAble.h"
#include "client/frame/base/WeakPtr.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

namespace client {

class IObjectLookupItem {
public:
    int32_t objectLookupID = 0;
};

class IObjectLookup {
public:
    virtual void OnUpdate() = 0;

protected:
    ~IObjectLookup() = default;
};

// Every `time` seconds, lets each table search for destroyed objects that weren't removed from it. Each search removes
// at most one.
class ObjectLookupUpdater : public ILoopAble {
public:
    explicit ObjectLookupUpdater(float time) : m_DelayTime(time) {}
    static void Add(IObjectLookup* lookup) { s_ObjectLookupList.push_back(lookup); }
    static void Remove(IObjectLookup* lookup) { std::erase(s_ObjectLookupList, lookup); }
    void OnUpdate() override;

private:
    static inline std::vector<IObjectLookup*> s_ObjectLookupList;
    float m_TimePassed = 0, m_DelayTime;
};

// A table of live objects by their numbers. It holds engine objects by weak references; other objects must be removed
// from it before they are destroyed.
template <class T>
class ObjectLookup final : public OrderedMap<int32_t, WeaklyHeld<T>>, public IObjectLookup {
public:
    ObjectLookup() { ObjectLookupUpdater::Add(this); }
    ~ObjectLookup() { ObjectLookupUpdater::Remove(this); }
    ObjectLookup(const ObjectLookup&) = delete;

    void OnAwake(T& item) {
        item.objectLookupID = ++globalObjectLookupID;
        this->Add(item.objectLookupID, &item);
    }
    void OnDestroy(T& item) {
        if (item.objectLookupID == 0) return;
        this->Remove(std::exchange(item.objectLookupID, 0));
    }
    bool Get(int32_t id, T*& item) const {
        auto* found = this->Find(id);
        item = found && *found ? &**found : nullptr;
        return item != nullptr;
    }

    void OnUpdate() override {
        for (auto& [id, item] : *this) {
            if (item) continue;
            LogError("ObjectLookup type = {} id = {} is lost reference", engine::NameOf(typeid(T)), id);
            this->Remove(id);
            return;
        }
    }

private:
    int32_t globalObjectLookupID = 0;
};

}  // namespace client
