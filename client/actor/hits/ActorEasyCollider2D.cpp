#include "client/actor/hits/ActorEasyCollider2D.h"

#include "client/entity/world/EntityLookup.h"

namespace client {
namespace {

bool IsNearer(const CollideInfo& a, const CollideInfo& b) {
    return a.distance * float(a.sortOrder) < b.distance * float(b.sortOrder);
}
bool IsPreferred(const CollideInfo& a, const CollideInfo& b) {
    const int mine = a.entity->GetSwitchPriority(), other = b.entity->GetSwitchPriority();
    return mine != other ? mine > other : IsNearer(a, b);
}

}  // namespace

bool ActorEasyCollider2D::Hits(ColliderType type, const Creature& candidate, float& distance) const {
    const Vec3 place = candidate.GetPosition3D();
    const float radius = std::max(candidate.m_RadiusForSkillCollision, 0.0f);
    switch (type) {
        case ColliderType::eCircle:
            return circle.Intersect(place, radius, distance);
        case ColliderType::eFan:
            return fan.Intersect(place, radius, distance);
        case ColliderType::eRect:
            return rectangle.Intersect(place, radius, distance);
        default:
            return false;
    }
}

void ActorEasyCollider2D::DoCollide(ColliderType type, const ICollideFilterCondition& filter, CollideSort sort,
                                    std::vector<CollideInfo>& hits, int targetMax) {
    colliderType = type;
    const auto* world = dynamic_cast<const EntityLookup*>(m_Target.entityWorld());
    if (!world) return;
    for (const auto& [handle, candidate] : world->entities()) {
        float distance = 0;
        if (candidate && !filter.IsNotCollidable(m_Target, *candidate) && Hits(type, *candidate, distance))
            hits.push_back({candidate.get(), 0, distance});
    }
    filter.OnFilterResult(hits);
    if (sort != CollideSort::None)
        std::stable_sort(hits.begin(), hits.end(), sort == CollideSort::ByDistance ? IsNearer : IsPreferred);
    if (targetMax >= 1 && hits.size() > size_t(targetMax)) hits.resize(size_t(targetMax));
}

}  // namespace client
