#include "client/entity/looks/BodyOnItsWay.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/creature/Creature.h"

namespace client {

// Returns whether the creature's model is still loading. False for creatures without a model, which consist only of a
// name.
bool IsBodyOnItsWay(const Creature& creature) {
    if (!creature.hasActor() || creature.actor()->mainAsset() || creature.BodyID() == 0) return false;
    const charModelInfo* row = ActorModelConfig::GetBodyConfig(creature.BodyID());
    return row && !row->AssetbundleName.empty();
}

}  // namespace client
