#include "client/entity/EntityTypes.h"

#include "client/app/StartSteps.h"
#include "client/entity/creature/CreatureHook.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

void RegisterEntityTypes() {
    Register<CreatureHook>("CreatureHook");
    Register<EntityDefines>("EntityDefines");
    StartSteps::Provide("EntityDefines::Init", EntityDefines::Init);
}

}  // namespace client
