#include "client/script_api/entity/EntityInterface.h"

#include "client/entity/creature/Creature.h"
#include "client/script_api/entity/operations/Operations.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

template <class... Families>
static void AddFamilies(script::ClassBinding& binding) {
    (script::AddMembers<Families>(binding), ...);
}

void EntityInterface::OfferToScripts() {
    Register<EntityInterface>("Lua.EntityInterface");
    engine::OfferToScripts(Bind);
}

void EntityInterface::Bind() {
    BindClass<EntityInterface>({}, [](script::ClassBinding& binding) {
        AddFamilies<EntityBuffInterface, EntityCallbacks, EntityCreation, EntityEvalInterface, EntityQueries>(binding);
        for (auto add : {AddModelOperations, AddCommandOperations, AddMountOperations, AddVisibilityOperations,
                         AddHUDOperations, AddAppearanceOperations, AddPlaceOperations})
            add(binding);
    });
}

}  // namespace client
