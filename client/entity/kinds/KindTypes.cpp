#include "client/entity/kinds/KindTypes.h"

#include "client/entity/kinds/ActorMoveAsHuman.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/MapObject.h"
#include "client/entity/kinds/MonsterKinds.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Robots.h"
#include "client/entity/kinds/SceneTrap.h"

namespace client {

void RegisterKindTypes() {
    Register<ActAvatar>("ActAvatar");
    Register<ActorMoveAsHuman>("ActorMoveAsHuman");
    Register<CollectableCreature>("CollectableCreature");
    Register<HumanMonster>("HumanMonster");
    Register<MapObject>("MapObject");
    Register<Monster>("Monster");
    Register<MonsterHitTestCreature>("MonsterHitTestCreature");
    Register<MonsterRobot>("MonsterRobot");
    Register<NPC>("NPC");
    Register<NPCRobot>("NPCRobot");
    Register<OtherPet>("OtherPet");
    Register<OtherPlayer>("OtherPlayer");
    Register<PlayerAvatar>("PlayerAvatar");
    Register<PlayerAvatarRobot>("PlayerAvatarRobot");
    Register<PlayerPet>("PlayerPet");
    Register<PlayerPetRobot>("PlayerPetRobot");
    Register<SceneTrap>("SceneTrap");
    Register<Summon>("Summon");
}

}  // namespace client
