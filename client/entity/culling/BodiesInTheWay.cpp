#include "client/entity/culling/BodiesInTheWay.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Lists.h"

namespace client {

// The capsule of some creatures is wider than their body, so that they are easily tapped. Then `HitRadius` in the model's
// table row is the radius of the body.
static float BodyRadius(const Creature& creature) {
    return creature.m_HitMassRaduis < creature.GetBoundWidth() ? creature.m_HitMassRaduis : creature.collisionRadius();
}

// Returns whether the place is inside the creature or at most `room` metres away. The creature counts as an upright
// cylinder.
static bool Reaches(const Creature& creature, const Vec3& place, float room) {
    const Vec3 feet = creature.GetPosition3D();
    return place.y < feet.y + creature.collisionHeight() + room &&
           Distance(place.xz(), feet.xz()) < BodyRadius(creature) + room;
}

float BodiesInTheWay::ShareOf(const Creature& creature, const MapCameraSeeThrough::View& view, bool isSeenThrough) {
    constexpr float beforeTheEye = 1, air = 0.1f, neck = 0.6f, shade = 0.35f;
    const Vec3 way = view.head - view.eye;
    const float length = way.length();
    // Hysteresis: a creature that is drawn transparent must move clearly out of the way before it becomes opaque again.
    const float more = isSeenThrough ? air : 0;
    if (creature.IsEntityOf(TYPE_MAIN_PLAYER)) return length < 1.5f * beforeTheEye + more ? 0 : 1;
    if (Reaches(creature, view.eye + way.normalized() * beforeTheEye, beforeTheEye + more)) return 0;
    const Vec2 across = way.xz();
    // Where the line from the camera (0) to the player's head (1) passes this creature most closely. The last part,
    // from the neck to the head, is ignored.
    const float along = Clamp(Dot(creature.GetPosition3D().xz() - view.eye.xz(), across) / Dot(across, across), 0.0f,
                              1 - neck / length);
    const Vec3 toHisKnees = way + Vec3::down;
    return Reaches(creature, view.eye + toHisKnees * along, air + more) ? shade : 1;
}

void BodiesInTheWay::OnLateUpdate() {
    std::erase_if(seenThrough_, [this](int64_t handle) { return !owner->FindEntity(handle); });
    const std::optional<MapCameraSeeThrough::View> view = MapCameraSeeThrough::latest();
    for (auto& [handle, creature] : owner->entities()) {
        if (!creature) continue;
        const bool isSeenThrough = Contains(seenThrough_, handle);
        const float share = view ? ShareOf(*creature, *view, isSeenThrough) : 1;
        if ((share == 1 && !isSeenThrough) || !creature->IsVisible()) continue;
        creature->stateEffect()->SeeThrough(share);
        creature->SetHUDEnable(share > 0, HideEntityReasonFlag::Culled);  // an invisible creature shows no name
        if (share == 1)
            std::erase(seenThrough_, handle);
        else if (!isSeenThrough)
            seenThrough_.push_back(handle);
    }
}

}  // namespace client
