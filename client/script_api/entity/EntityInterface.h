// How scripts create, find and command entities. Its operations lie in families, each a file of its own:
//
//     local wolf = Lua.EntityInterface.CreateEntity(record, -1)
//     Lua.EntityInterface.Creature_SetModelSize(wolf, 2, 2, 2)
//
// What begins with Creature_ acts on the creature with that lookup id, and mostly just calls its operation of that name
// (CreatureOperations.h, operations/). The rest are the static classes below.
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
    static void Bind();  // to the scripts in use

    BOOST_DESCRIBE_CLASS(EntityInterface, (), (), (), ())
};

}  // namespace client
