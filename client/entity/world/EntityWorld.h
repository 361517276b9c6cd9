// Where the scripts' operations find the entity world and its creatures. Scripts can call before there is any.
#pragma once

#include "client/entity/world/EntityManager.h"

namespace client {

inline EntityManager& TheEntityWorld() {
    if (EntityManager* world = EntityManager::Instance()) return *world;
    throw InvalidOperation("there is no entity world yet");
}

// Throws with the complaint and the id behind it when there is none.
inline Creature& FindOrThrow(int id, std::string_view complaint) {
    Creature* creature = nullptr;
    if (Creature::GetObject(id, creature)) return *creature;
    throw MissingObject(fmt::format("{} {}", complaint, id));
}

// Logs that instead.
inline Creature* FindOrLog(int id, std::string_view complaint) {
    Creature* creature = nullptr;
    if (!Creature::GetObject(id, creature)) LogError("{} {}", complaint, id);
    return creature;
}

// Of a class or one derived from it, by its name.
inline bool IsOfClass(const Creature& creature, const char* className) {
    const Type* type = Type::Find(className);
    return type && creature.type().Is(*type);
}

}  // namespace client
