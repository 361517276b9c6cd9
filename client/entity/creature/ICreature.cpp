#include "client/entity/creature/ICreature.h"

#include "client/entity/world/EntityDefines.h"

namespace client {

ObjectLookup<ICreature>& ICreature::sLookup() {
    static auto& creatures = *new ObjectLookup<ICreature>;
    return creatures;
}

bool ICreature::IsEnemy(const ICreature& other) const {
    return EntityDefines::IsEnemy(campValue(), other.campValue());
}

bool ICreature::IsFriendly(const ICreature& other) const {
    return EntityDefines::IsFriendly(campValue(), other.campValue());
}

}  // namespace client
