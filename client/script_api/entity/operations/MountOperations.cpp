// Effects on its model, what it rides, where it stands, and its parts all at once.
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct MountOperations : Creature {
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
