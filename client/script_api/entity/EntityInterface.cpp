#include "client/script_api/entity/EntityInterface.h"

#include "client/action/leaves/Leaves.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/SwitchPriorities.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/script_api/entity/operations/Operations.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

template <class... Families>
static void AddFamilies(script::ClassBinding& binding) {
    (script::AddMembers<Families>(binding), ...);
}

void EntityInterface::OfferToScripts() {
    Register<EntityDetector>("EntityDetector");
    Register<EntityInterface>("Lua.EntityInterface");
    engine::OfferToScripts(Bind);
}

void EntityInterface::Bind() {
    BindClass<EntityInterface>({}, [](script::ClassBinding& binding) {
        AddFamilies<EntityBuffInterface, EntityCallbacks, EntityCamps, EntityCreation, EntityCullInterface,
                    EntityEvalInterface, EntityHookInterface, EntityPlayerInterface, EntityQueries, SwitchPriorities>(
            binding);
        script::AddMember<EntityInterface>(binding, "entityBehaviorEvent", &ActionCallbacks::entityBehaviorEvent);
        for (auto add : {AddModelOperations, AddCommandOperations, AddMountOperations, AddVisibilityOperations,
                         AddHUDOperations, AddAppearanceOperations, AddPlaceOperations})
            add(binding);
    });
}

}  // namespace client
