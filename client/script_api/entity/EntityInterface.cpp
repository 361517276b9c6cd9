/*
 * Registers the detector and the entity facade by name, then hands Bind to the script engine. Bind
 * gathers the static classes and the creature operations into one set of script functions.
 */
#include "client/script_api/entity/EntityInterface.h"

#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/SwitchPriorities.h"
#include "client/script_api/Facade.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/script_api/entity/operations/Operations.h"
#include "client/steps/Steps.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void EntityInterface::OfferToScripts() {
    Register<EntityDetector>("EntityDetector");
    Register<EntityInterface>("Lua.EntityInterface");
    engine::OfferToScripts(Bind);
}

void EntityInterface::Bind() {
    // EntityInterface's description names no bases, so the classes are listed by hand; a new base
    // has to be added here as well.
    BindFacade<EntityInterface, EntityBuffInterface, EntityCallbacks, EntityCamps, EntityCreation, EntityCullInterface,
               EntityEvalInterface, EntityHookInterface, EntityPlayerInterface, EntityQueries, SwitchPriorities>(
        [](script::ClassBinding& binding) {
            script::AddMember<EntityInterface>(binding, "entityBehaviorEvent", &ActionCallbacks::entityBehaviorEvent);
            // These functions add the operations that aren't static members of the classes above.
            for (auto add : {AddModelOperations, AddCommandOperations, AddMountOperations, AddVisibilityOperations,
                             AddHUDOperations, AddAppearanceOperations, AddPlaceOperations})
                add(binding);
        });
}

}  // namespace client
