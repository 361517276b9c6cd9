// Creates, finds and commands entities, for scripts. The operations are grouped in classes with a file each:
//
//     local wolf = Lua.EntityInterface.CreateEntity(record, -1)
//     Lua.EntityInterface.Creature_SetModelSize(wolf, 2, 2, 2)
//
// Operations whose names begin with Creature_ act on the creature with the given lookup id. Most of them only call the
// creature's operation of the same name (CreatureOperations.h, operations/). The others are members of the static
// classes below.
#pragma once

#include "client/entity/world/EntityCreation.h"
#include "client/script_api/entity/EntityBuffInterface.h"
#include "client/script_api/entity/EntityCallbacks.h"
#include "client/script_api/entity/EntityCamps.h"
#include "client/script_api/entity/EntityEvalInterface.h"
#include "client/script_api/entity/EntityHookInterface.h"
#include "client/script_api/entity/EntityQueries.h"
#include "client/script_api/entity/EntityWorldInterface.h"

namespace client {

class EntityInterface : public EntityBuffInterface,
                        public EntityCallbacks,
                        public EntityCamps,
                        public EntityCreation,
                        public EntityCullInterface,
                        public EntityEvalInterface,
                        public EntityHookInterface,
                        public EntityPlayerInterface,
                        public EntityQueries {
public:
    static void OfferToScripts();
    static void Bind();  // makes these functions available to the current Lua state

    BOOST_DESCRIBE_CLASS(EntityInterface, (), (), (), ())
};

}  // namespace client
