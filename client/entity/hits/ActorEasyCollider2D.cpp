#include "client/entity/hits/ActorEasyCollider2D.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/ground/GridMap.h"
#include "engine/math/Random.h"

namespace client {

// ---- shapes

void ActorEasyCollider2D::SetCircleCollider(const Vec3& position, float radius) {
    colliderType = ColliderType::eCircle;
    circle.emplace().Setup(position, radius);
}
void ActorEasyCollider2D::SetFanColliderForward(const Vec3& position, const Vec3& forward, float radius,
                                                float degrees) {
    colliderType = ColliderType::eFan;
    fan.emplace().Setup(position, forward, radius, degrees);
}
void ActorEasyCollider2D::SetFanColliderForward(const Vec3& position, float radius, float degrees) {
    SetFanColliderForward(position, m_Target.GetForward(), radius, degrees);
}
void ActorEasyCollider2D::SetRectangle(const Vec3& position, Vec2 offset, float width, float height) {
    colliderType = ColliderType::eRect;
    rectangle.emplace().Setup(position, offset, width, height, m_Target.Dir());
}
void ActorEasyCollider2D::SetRectangleForward(const Vec3& position, float degrees, float width, float height) {
    colliderType = ColliderType::eRect;
    rectangle.emplace().Setup(position, {0, height * 0.5f}, width, height, degrees);
}
void ActorEasyCollider2D::SetRectangleForward(const Vec3& position, float width, float height) {
    SetRectangleForward(position, m_Target.Dir(), width, height);
}

template <class Shape>
static bool IsIn(const std::optional<Shape>& shape, const Vec3& position, float radius, float& distance) {
    if (!shape) return false;
    return radius > 0 ? shape->IntersectCircle(position, radius, distance) : shape->Intersect(position, distance);
}
bool ActorEasyCollider2D::IsHit(ColliderType type, const Vec3& position, float radius, float& distance) const {
    switch (type) {
        case ColliderType::eCircle:
            return IsIn(circle, position, radius, distance);
        case ColliderType::eFan:
            return IsIn(fan, position, radius, distance);
        case ColliderType::eRect:
            return IsIn(rectangle, position, radius, distance);
        default:
            return false;
    }
}

// ---- searches

std::function<void(const std::function<void(Creature&)>& visit)> ActorEasyCollider2D::candidates =
    [](const std::function<void(Creature&)>& visit) {
        if (EntityManager* world = EntityManager::Instance())
            for (auto& [handle, creature] : world->entities())
                if (creature) visit(*creature);
    };

void ActorEasyCollider2D::DoCollide(ColliderType type, ICollideFilterCondition& filter, CollideSort sort,
                                    std::vector<CollideInfo>& found, int targetMax) {
    colliderType = type;
    auto test = [&](Creature& candidate) {
        CollideInfo hit{&candidate};
        if (!filter.IsNotCollidable(m_Target, candidate) &&
            IsHit(type, candidate.GetPosition3D(), candidate.m_RadiusForSkillCollision, hit.distance))
            found.push_back(hit);
    };
    candidates(std::ref(test));
    filter.OnFilterResult(found);

    auto nearer = [](const CollideInfo& a, const CollideInfo& b) {
        return a.distance * float(a.sortOrder) < b.distance * float(b.sortOrder);
    };
    if (sort == CollideSort::Distance) std::sort(found.begin(), found.end(), nearer);
    if (sort == CollideSort::SwitchPriority)
        std::sort(found.begin(), found.end(), [&](const CollideInfo& a, const CollideInfo& b) {
            const int first = a.entity->GetSwitchPriority(), second = b.entity->GetSwitchPriority();
            return first != second ? first > second : nearer(a, b);
        });
    if (targetMax > 0 && found.size() > size_t(targetMax)) found.resize(size_t(targetMax));
}

bool ActorEasyCollider2D::TestCollide(ColliderType type, const Creature& creature) const {
    float distance;
    return creature.IsCollider2DLogicFlag(Flag) &&
           IsHit(type, creature.GetPosition3D(), creature.m_RadiusForSkillCollision, distance);
}

// ---- moving out of a shape

static bool CanStand(const Vec3& position) {
    const auto [column, row] = GridMap::Instance().transVector3ToIndex(position);
    return GridMap::Instance().CanMove(column, row);
}

// Returns the direction from the shape's centre to the creature, or an arbitrary one if it stands exactly in the
// centre.
static Vec2 Away(Vec2 center, Vec2 position) {
    const Vec2 away = position - center;
    return away.length() > 1e-5f ? away * (1 / away.length()) : Random::Shared().InsideUnitCircle().normalized();
}

// Returns the steps that would take the creature out of the shape, relative to its position. The shortest comes first.
std::vector<Vec2> ActorEasyCollider2D::WaysOut(ColliderType type, const Vec3& position, float radius) const {
    const float margin = 2.5f * radius;
    if (type == ColliderType::eCircle && circle) {
        const Vec2 out = Away(circle->center, position.xz());
        const float reach = circle->radius + margin, distance = Distance(circle->center, position.xz());
        return {out * (reach - distance), out * -(reach + distance)};
    }
    if (type == ColliderType::eRect && rectangle) {
        const Vec2 right = rectangle->Right(), out = Away(rectangle->center, position.xz());
        const float reach = rectangle->width * 0.5f + margin, aside = Dot(position.xz() - rectangle->center, right);
        const float side = Dot(out, right) < 0 ? -1.0f : 1.0f;
        return {right * (side * reach - aside), right * (-side * reach - aside)};
    }
    if (type != ColliderType::eFan || !fan) return {};
    // Two ways out of a fan: over its arc, or backwards past its tip.
    const Vec2 out = Away(fan->center, position.xz()), away = position.xz() - fan->center;
    return {out * (fan->radius + margin - away.length()), fan->forward * -(Dot(away, fan->forward) + margin)};
}

bool ActorEasyCollider2D::GetOutOfCollide(ColliderType type, const Creature& creature, Vec3& evade) const {
    const Vec3 position = creature.GetPosition3D();
    for (Vec2 way : WaysOut(type, position, creature.m_RadiusForSkillCollision)) {
        const Vec3 place = position + Vec3{way.x, 0, way.y};
        if (!CanStand(place)) continue;
        evade = place;
        return true;
    }
    return false;
}

void ActorEasyCollider2D::Draw(LineRenderer& line, Vec2 position, float heightOffset) const {
    if (colliderType == ColliderType::eCircle && circle) circle->Draw(position, heightOffset, line);
    if (colliderType == ColliderType::eFan && fan) fan->Draw(position, heightOffset, line);
    if (colliderType == ColliderType::eRect && rectangle) rectangle->Draw(position, heightOffset, line);
}

}  // namespace client
