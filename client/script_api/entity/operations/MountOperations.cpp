// Operations for a creature's mount, model effects and position, and for refreshing all its body parts at once.
#include "client/entity/looks/MountModule.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct MountOperations : MountModule {
    BOOST_DESCRIBE_CLASS(MountOperations, (),
                         (Mount, UnMount, MountActorLoadMainAsset, MountActorLoadAttachment, PlayMountAnimation), (),
                         ())
};

struct ModelAndPlaceOperations : Creature {
    BOOST_DESCRIBE_CLASS(ModelAndPlaceOperations, (),
                         (PlayEffect, SwitchMaterial, RestoreMaterial, SetTransparent, SetEnableLoadFace,
                          SetDefaultMoveSpeed, SetClockID, IsRiding, IsBoating, IsMounting, HasAttachmentPoint,
                          FindTransform, HasTransform, SetLocationXZCMeter, SetPositionAndRotation,
                          (void(int, int, const std::vector<int>&, float))RefreshAllBodyParts,
                          (void(int, int, const std::vector<int>&))RefreshAllBodyParts, CacheBodyPartAssets),
                         (), ())
};

}  // namespace

void AddMountOperations(script::ClassBinding& binding) {
    AddCreatureOperations<MountOperations, MountModule>(binding);
    AddCreatureOperations<ModelAndPlaceOperations>(binding);
}

}  // namespace client
