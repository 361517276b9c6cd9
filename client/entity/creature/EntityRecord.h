// Returns an entity's attribute record for code that can't work without it. Throws if the entity has none, for example
// because a script still holds an entity that went back to its pool.
//
//     SetEntityName(RecordOf(*this).name());
#pragma once

#include "client/entity/creature/ScriptedEntity.h"

namespace client {

entity_attr& RecordOf(const EntitySystem::ScriptedEntity& entity);

}  // namespace client
