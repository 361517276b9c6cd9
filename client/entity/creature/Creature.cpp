#include "client/entity/creature/Creature.h"

namespace client {

Creature& EntitySystem::SceneObject::self() {
    return static_cast<Creature&>(*this);
}
const Creature& EntitySystem::SceneObject::self() const {
    return static_cast<const Creature&>(*this);
}

}  // namespace client
