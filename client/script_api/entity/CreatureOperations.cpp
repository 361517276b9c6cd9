#include "client/script_api/entity/CreatureOperations.h"

namespace client {

Creature& detail::CreatureFor(lua_State* state, const script::BoundOperation& operation) {
    const int id = script::Get<int>(state, 1);
    Creature* creature = nullptr;
    if (Creature::GetObject(id, creature)) return *creature;
    throw MissingObject(fmt::format("{} entity not found or already despawn {}", operation.name, id));
}

}  // namespace client
