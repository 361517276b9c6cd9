// Places around the local player for pets and attackers, and the arrow that shows the joystick's direction.
#include "client/actor/model/Actor.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- places for pets and attackers

void PlayerAvatar::AddFormation() {
    ActorFormation& formation = sceneObject().GetOrAddComponent<ActorFormation>();
    constexpr int ahead = 1, beside = 0, behind = 2;
    for (float x : {0.0f, -2.0f, 2.0f}) formation.AddPoint(x, 2, ahead);
    for (float x : {-2.0f, 2.0f}) formation.AddPoint(x, 0, beside);
    for (float x : {0.0f, -2.0f, 2.0f}) formation.AddPoint(x, -2, behind);
}
const std::vector<FormationUnit>& PlayerAvatar::CapturePosition(const Vec3& target) {
    return GetComponent<ActorFormation>()->CapturePosition(target);
}

// Places a node beside the player for each kind of pet, where pets of that kind stand.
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

// ---- direction arrow

void PlayerAvatar::AddDirectionArrow() {
    EntityStaticPrefabs* templates = DirectionArrow ? nullptr : EntityStaticPrefabs::Instance();
    RefHolderParticle* arrow = templates ? templates->CreateDirectionalEffect() : nullptr;
    if (!arrow) return;
    arrow->transform().SetParent(&transform(), Placement::Local);
    DirectionArrow = &arrow->sceneObject();
}

void PlayerAvatar::ShowDirectionArrow(bool flag) {
    if (DirectionArrow)
        DirectionArrow->SetActive(flag && !Actor::IsPlayStory() && !StorySystem::Instance().IsPlayJump());
}

}  // namespace client
