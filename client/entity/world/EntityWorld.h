// Helpers for script functions that access the entity world and its creatures. Scripts may call them before the world
// exists.
#pragma once

#include "client/entity/world/EntityManager.h"

namespace client {

inline EntityManager& TheEntityWorld() {
    if (EntityManager* world = EntityManager::Instance()) return *world;
    throw InvalidOperation("there is no entity world yet");
}

// Throws an exception with the complaint and the id if there is no such creature.
inline Creature& FindOrThrow(int id, std::string_view complaint) {
    Creature* creature = nullptr;
    if (Creature::GetObject(id, creature)) return *creature;
    throw MissingObject(fmt::format("{} {}", complaint, id));
}

// Logs the complaint and returns null if there is no such creature.
inline Creature* FindOrLog(int id, std::string_view complaint) {
    Creature* creature = nullptr;
    if (!Creature::GetObject(id, creature)) LogError("{} {}", complaint, id);
    return creature;
}

// True if the creature's class has this name or derives from a class with this name.
inline bool IsOfClass(const Creature& creature, const char* className) {
    const Type* type = Type::Find(className);
    return type && creature.type().Is(*type);
}

}  // namespace client
