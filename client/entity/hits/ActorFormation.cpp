#include "client/entity/hits/ActorFormation.h"

#include "client/entity/creature/SceneObject.h"
#include "client/scene/MapHelper.h"

namespace client {

void ActorFormation::AddPoint(float x, float y, int type) {
    formatioBase.push_back({.mPosition = {x, 0, y}, .mType = type});
    formationRuntime.push_back({.mType = type});
}

void ActorFormation::Clear() {
    formatioBase.clear();
    formationRuntime.clear();
}

const std::vector<FormationUnit>& ActorFormation::CapturePosition(const Vec3& target) {
    const auto* creature = GetComponent<EntitySystem::SceneObject>();
    const Quat facing = Quat::Euler(0, creature ? creature->TargetDir() : 0, 0);
    for (size_t i = 0; i < formatioBase.size(); ++i) {
        Vec3 place = target + facing * formatioBase[i].mPosition;
        const bool free = MapHelper::SampleCanMove(place, 1);
        formationRuntime[i].mOwner = free ? 0 : -1;
        if (free) formationRuntime[i].mPosition = place;
    }
    return formationRuntime;
}

}  // namespace client
