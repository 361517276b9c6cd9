// Effects on its model, what it rides, where it stands, and its parts all at once.
#include "client/actor/model/Actor.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct MountOperations : Creature {
    static int PlayEffect(Creature& creature, const std::string& hangPoint, int effectID, bool attach) {
        return creature.hasActor() ? creature.actor()->PlayEffect(hangPoint, effectID, attach) : -1;
    }
    static void SetClockID(Creature& creature, const std::string& clockID) {
        if (creature.hasActor()) creature.actor()->SetClockID(clockID);
    }

    BOOST_DESCRIBE_CLASS(MountOperations, (),
                         (PlayEffect, SwitchMaterial, RestoreMaterial, SetTransparent, SetEnableLoadFace,
                          SetDefaultMoveSpeed, SetClockID, IsRiding, IsBoating, Mount, UnMount, IsMounting,
                          HasAttachmentPoint, FindTransform, HasTransform, MountActorLoadMainAsset,
                          MountActorLoadAttachment, PlayMountAnimation, SetLocationXZCMeter, SetPositionAndRotation,
                          (void(int, int, const std::vector<int>&, float))RefreshAllBodyParts,
                          (void(int, int, const std::vector<int>&))RefreshAllBodyParts, CacheBodyPartAssets),
                         (), ())
};

}  // namespace

void AddMountOperations(script::ClassBinding& binding) {
    AddCreatureOperations<MountOperations>(binding);
}

}  // namespace client
