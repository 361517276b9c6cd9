#include "client/actor/model/Actor.h"
#include "client/actor/model/PoseHeightOffset.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- the arrow at his feet, while the stick leads him
void PlayerAvatar::InitializeShadowType(int shadowType) {
    EntityStaticPrefabs* templates = DirectionArrow ? nullptr : EntityStaticPrefabs::Instance();
    if (RefHolderParticle* arrow = templates ? templates->CreateDirectionalEffect() : nullptr) {
        arrow->transform().SetParent(&transform(), Placement::Local);
        DirectionArrow = &arrow->sceneObject();
    }
    PlayerAvatarBase::InitializeShadowType(shadowType);
}

void PlayerAvatar::ShowDirectionArrow(bool flag) {
    if (DirectionArrow)
        DirectionArrow->SetActive(flag && !Actor::IsPlayStory() && !StorySystem::Instance().IsPlayJump());
}

void PlayerAvatar::OnUnMountCallback() {
    PlayerAvatarBase::OnUnMountCallback();
    PlayerAvatarControl::SetMapCameraDistanceOffset(0);
}

void PlayerAvatar::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    PlayerAvatarBase::SetPosHeightOffset(heightOffset);
    if (!heightOffset) return;
    PlayerAvatarControl::SetMapCameraDistanceOffset(heightOffset->cameraDistanceOffset);
    PlayerAvatarControl::SetMapCameraDampingThenRestore(heightOffset.get());
}

// Where the player's pets stand around him: each kind in its own direction and at its own distance.

void PlayerAvatar::AddPetStands() {
    for (const petaiconfig* row : PetModel::Instance().GetPetAIConfigList()) {
        Ref<Transform>& stand = m_PetStandLookup[row->id];
        if (!stand) stand = &engine::SceneObject::Create(fmt::format("PetStand_{}", row->id), &transform()).transform();
        const Vec3 way = Quat::Euler(0, float(row->angle), 0) * GetForward();
        stand->SetPosition(GetPosition3D() + way * (float(row->angleBias) * EntityDefines::CMETER_TO_METER));
    }
}

Transform* PlayerAvatar::GetPetStandTransform(PET_KIND kind) const {
    auto found = m_PetStandLookup.find(int(kind));
    return found != m_PetStandLookup.end() && found->second ? found->second.get() : &transform();
}

}  // namespace client
