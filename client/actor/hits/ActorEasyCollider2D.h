// How a creature finds others around it: in a circle, a fan or a rectangle on the ground.
//
//     ActorEasyCollider2D search(wolf);
//     search.SetCircleCollider(wolf.GetPosition3D(), 5);
//     std::vector<CollideInfo> hits;
//     search.DoCollide(ColliderType::eCircle, filter, CollideSort::ByDistance, hits, 3);      // the nearest three
#pragma once

#include "client/actor/hits/EasyCollider2D.h"
#include "client/entity/creature/Creature.h"

namespace client {

enum class ColliderType : int32_t { eNone = 0, eCircle = 1, eFan = 2, eRect = 3 };
enum class CollideSort : int32_t { None = 0, ByDistance = 1, BySwitchPriority = 2 };

struct CollideInfo {
    Ref<Creature> entity;
    float angle = 0, distance = 0;
    int sortOrder = 10;  // the weight of its distance
};

class ICollideFilterCondition {
public:
    // Asked about each creature before its place is looked at.
    virtual bool IsNotCollidable(Creature& searcher, const Creature& candidate) const = 0;
    virtual void OnFilterResult(std::vector<CollideInfo>& hits) const {}

protected:
    ~ICollideFilterCondition() = default;
};

class ActorEasyCollider2D {
public:
    explicit ActorEasyCollider2D(Creature& owner) : m_Target(owner) {}

    EasyCollider2D::Circle circle;
    EasyCollider2D::Fan fan;
    EasyCollider2D::Rectangle rectangle;
    ColliderType colliderType = ColliderType::eNone;  // of the last search

    void SetCircleCollider(const Vec3& position, float radius) { circle.Setup(position, radius); }
    void SetFanColliderForward(const Vec3& position, const Vec3& forward, float radius, float angle) {
        fan.Setup(position, forward, radius, angle);
    }
    void SetFanColliderForward(const Vec3& position, float radius, float angle) {
        SetFanColliderForward(position, m_Target.GetForward(), radius, angle);
    }
    // From the position on, so far ahead.
    void SetRectangleForward(const Vec3& position, float direction, float width, float height) {
        rectangle.Setup(position, {0, height / 2}, width, height, direction);
    }
    void SetRectangleForward(const Vec3& position, float width, float height) {
        SetRectangleForward(position, m_Target.Dir(), width, height);
    }

    // Adds those hit to the list, then sorts all of it and cuts it to so many; below 1 keeps all.
    void DoCollide(ColliderType type, const ICollideFilterCondition& filter, CollideSort sort,
                   std::vector<CollideInfo>& hits, int targetMax);

private:
    bool Hits(ColliderType type, const Creature& candidate, float& distance) const;

    Creature& m_Target;
};

}  // namespace client
