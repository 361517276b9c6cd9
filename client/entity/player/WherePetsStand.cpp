// Where the player's pets stand around him: each kind in its own direction and at its own distance.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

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
