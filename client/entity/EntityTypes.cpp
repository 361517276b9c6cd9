#include "client/entity/EntityTypes.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureHook.h"
#include "client/entity/groundevents/FootMarks.h"
#include "client/entity/groundevents/GroundEvents.h"
#include "client/entity/groundevents/MapEventInterface.h"
#include "client/entity/groundevents/SoundPlayer.h"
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
    Register<MapEventFootMarkEffectController>("SceneSystem.MapEventFootMarkEffectController");
    Register<MapEventInterface>("SceneSystem.MapEventInterface");
    Register<MapEventOtherFootMarkEffectController>("SceneSystem.MapEventOtherFootMarkEffectController");
    Register<MapEvent_Ground_CameraEffectControler>("SceneSystem.MapEvent_Ground_CameraEffectControler");
    Register<MapEvent_Ground_EnvirSoundControler>("SceneSystem.MapEvent_Ground_EnvirSoundControler");
    Register<MapEvent_Ground_FogEffectControler>("SceneSystem.MapEvent_Ground_FogEffectControler");
    Register<MapEvent_Ground_RunEffectControl>("SceneSystem.MapEvent_Ground_RunEffectControl");
    Register<SoundPlayer>("SoundPlayer");
    OfferToScripts<EntityDefines>();
    OfferToScripts<MapEventInterface>();
    EntityModuleFactory::Provide<ActionModule>();
    EntityModuleFactory::Provide<ColliderModule>();
    EntityModuleFactory::Provide<CommandModule>();
    EntityModuleFactory::Provide<NavModule>();
    EntityModuleFactory::Provide<StateModule>();
}

}  // namespace client
