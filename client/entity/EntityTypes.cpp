#include "client/entity/EntityTypes.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureHook.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/modules/CommandModule.h"
#include "client/entity/modules/EntityModuleFactory.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityLookup.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterEntityTypes() {
    Register<Creature>("Creature");
    Register<CreatureHook>("CreatureHook");
    Register<EntityDefines>("EntityDefines");
    Register<EntityLookup>("EntityLookup");
    Register<SceneObjectSettings>("SceneObjectSettings");
    OfferToScripts<EntityDefines>();
    EntityModuleFactory::Provide<ActionModule>();
    EntityModuleFactory::Provide<ColliderModule>();
    EntityModuleFactory::Provide<CommandModule>();
    EntityModuleFactory::Provide<NavModule>();
    EntityModuleFactory::Provide<StateModule>();
}

}  // namespace client
