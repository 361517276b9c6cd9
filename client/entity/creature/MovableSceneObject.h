// An entity that walks and turns.
#pragma once

#include "client/entity/creature/SceneObject.h"

namespace client {

class MovableSceneObject : public EntitySystem::SceneObject {
public:
    BOOST_DESCRIBE_CLASS(MovableSceneObject, (EntitySystem::SceneObject), (), (), ())
};

}  // namespace client
