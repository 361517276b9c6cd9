// Creates or updates an entity when the server reports it. These default implementations are used until the entity
// module provides its own.
#pragma once

#include "client/net/EntityAttribute.h"

namespace client {

class IEntityReceiver {
public:
    virtual ~IEntityReceiver() = default;

    // Returns whether the scripts create the entities of this kind, or nullopt for kinds that the table of entity
    // options doesn't contain.
    virtual std::optional<bool> CreateEntityInLua(int32_t entityType) { return true; }
    // Returns the handle of the local player's entity, or 0 if there is no local player yet.
    virtual int64_t MainPlayerHandle() { return 0; }
    // Returns whether the player's entity has to be created. If it already exists, it is updated from the record
    // instead.
    virtual bool CanEntityCreate(const CountedPtr<actor_attr>& record) { return true; }
    // `entityType` selects the row of entity options. For the player's own pet the record has another type.
    virtual void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t entityType) {}

    static IEntityReceiver& Instance() { return *current(); }
    // Replaces the receiver. Null restores the default implementations.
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
