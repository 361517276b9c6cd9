#include "client/entity/kinds/KindTypes.h"

#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/kinds/ActorMoveAsHuman.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/Dummies.h"
#include "client/entity/kinds/MapObject.h"
#include "client/entity/kinds/MonsterKinds.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Robots.h"
#include "client/entity/kinds/SceneTrap.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Scripts get a creature as its own kind.
template <class Kind>
static void RegisterKind(const char* name) {
    Register<Kind>(name);
    OfferToScripts<Kind>();
}

void RegisterKindTypes() {
    RegisterKind<ActAvatar>("ActAvatar");
    Register<ActorMoveAsHuman>("ActorMoveAsHuman");
    RegisterKind<ClientDropObject>("ClientDropObject");
    RegisterKind<CollectableCreature>("CollectableCreature");
    RegisterKind<DropObject>("DropObject");
    Register<DropObjectCollector>("DropObjectCollector");
    Register<Dummy>("Dummy");
    Register<DummyCreature>("DummyCreature");
    RegisterKind<HumanMonster>("HumanMonster");
    RegisterKind<MapObject>("MapObject");
    RegisterKind<Monster>("Monster");
    RegisterKind<MonsterHitTestCreature>("MonsterHitTestCreature");
    RegisterKind<MonsterRobot>("MonsterRobot");
    RegisterKind<NPC>("NPC");
    RegisterKind<NPCRobot>("NPCRobot");
    RegisterKind<OtherPet>("OtherPet");
    RegisterKind<OtherPlayer>("OtherPlayer");
    RegisterKind<PlayerAvatar>("PlayerAvatar");
    RegisterKind<PlayerAvatarRobot>("PlayerAvatarRobot");
    RegisterKind<PlayerPet>("PlayerPet");
    RegisterKind<PlayerPetRobot>("PlayerPetRobot");
    RegisterKind<SceneTrap>("SceneTrap");
    RegisterKind<Summon>("Summon");
    Register<DropObjectInterface>("Lua.DropObjectInterface");
    OfferToScripts<DropObjectInterface>();
}

}  // namespace client
