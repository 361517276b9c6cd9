// The base of every entity: identity, attribute record, modules, ground, selection and script events.
// In its subclasses the name SceneObject means this class; the engine's own is engine::SceneObject there.
#pragma once

#include "client/entity/creature/Later.h"
#include "client/entity/world/EntityPool.h"
#include "client/net/EntityAttribute.h"
#include "engine/core/Asset.h"
#include "engine/math/Color.h"

namespace client {

class Actor;
class Creature;
class CreaturePtr;

namespace EntitySystem {

class SceneObject : public Component, public IPooledEntity {
public:
    BOOST_DESCRIBE_CLASS(SceneObject, (Component), (), (), ())

protected:
    // The whole creature, for the layers below it.
    Creature& self();
    const Creature& self() const;
};

}  // namespace EntitySystem
}  // namespace client
