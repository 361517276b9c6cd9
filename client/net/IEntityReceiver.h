// Who takes the entities that the server announces. The answers here serve until an entity world stands.
#pragma once

#include "client/net/EntityAttribute.h"

namespace client {

class IEntityReceiver {
public:
    virtual ~IEntityReceiver() = default;

    // Whether scripts make the entities of a kind; nothing for kinds that the options don't know.
    virtual std::optional<bool> CreateEntityInLua(int32_t entityType) { return true; }
    // 0 while there is none.
    virtual int64_t MainPlayerHandle() { return 0; }
    // False when the record went to an entity that lives already.
    virtual bool CanEntityCreate(const CountedPtr<actor_attr>& record) { return true; }
    virtual void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t entityType) {}

    static IEntityReceiver& Instance() { return *current(); }
    // None brings the harmless one back.
    static void Provide(IEntityReceiver* receiver) { current() = receiver ? receiver : harmless(); }

private:
    static IEntityReceiver* harmless() {
        static auto* receiver = new IEntityReceiver;
        return receiver;
    }
    static IEntityReceiver*& current() {
        static IEntityReceiver* receiver = harmless();
        return receiver;
    }
};

}  // namespace client
