#include "client/entity/creature/EntityRecord.h"

namespace client {

entity_attr& RecordOf(const EntitySystem::ScriptedEntity& entity) {
    if (entity_attr* record = entity.EntityAttr()) return *record;
    throw MissingObject("an entity that isn't in the world was used");
}

}  // namespace client
