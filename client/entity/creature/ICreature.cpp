#include "client/entity/creature/ICreature.h"

namespace client {

ObjectLookup<ICreature>& ICreature::sLookup() {
    static auto& creatures = *new ObjectLookup<ICreature>;
    return creatures;
}

}  // namespace client
