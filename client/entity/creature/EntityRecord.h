// For who can't do without an entity's record. Scripts may still hold an entity that has gone back to its pool: then
// this throws.
//
//     SetEntityName(RecordOf(*this).name());
#pragma once

#include "client/entity/creature/ScriptedEntity.h"

namespace client {

entity_attr& RecordOf(const EntitySystem::ScriptedEntity& entity);

}  // namespace client
