// Finds the creatures on the ground near another one: in a circle, a fan or a rectangle.
//
//     ActorEasyCollider2D& hits = creature.actorEasyCollider2D();
//     hits.SetFanColliderForward(place, 4, 120);
//     hits.DoCollide(ColliderType::eFan, skillFilter, CollideSort::Distance, found, 5);     // finds the five nearest
//
// Reuse `found` to avoid allocations; the search itself makes none.
#pragma once

#include "client/entity/hits/EasyCollider2D.h"

namespace client {

class Creature;

enum class ColliderType { eNone = 0, eCircle = 1, eFan = 2, eRect = 3 };
BOOST_DESCRIBE_ENUM(ColliderType, eNone, eCircle, eFan, eRect)
enum class CollideSort { None = 0, Distance = 1, SwitchPriority = 2 };
BOOST_DESCRIBE_ENUM(CollideSort, None, Distance, SwitchPriority)

struct CollideInfo {
    Creature* entity = nullptr;
    float distance = 0;
    int sortOrder = 10;  // search results are sorted by their distance times this factor
};

// Decides which creatures can be hit.
class ICollideFilterCondition {
public:
    virtual ~ICollideFilterCondition() = default;
    virtual int collider2DFlag() const { return 0; }
    virtual void SetCollider2DFlag(int flag) {}
    virtual bool IsNotCollidable(Creature& source, Creature& candidate) = 0;
    // Called with the search result, and may remove entries from it.
    virtual void OnFilterResult(std::vector<CollideInfo>& found) {}
};

class ActorEasyCollider2D {
public:
    // Calls the visitor for each creature of the world. Tests replace this function.
    static std::function<void(const std::function<void(Creature&)>& visit)> candidates;

    explicit ActorEasyCollider2D(Creature& owner) : m_Target(owner) {}
    Creature& owner() const { return m_Target; }
    int Flag = 0;  // TestCollide ignores creatures whose collider flags have none of these bits

    void SetCircleCollider(const Vec3& position, float radius);
    void SetFanColliderForward(const Vec3& position, const Vec3& forward, float radius, float degrees);
    // Sets a fan in the direction that the creature faces.
    void SetFanColliderForward(const Vec3& position, float radius, float degrees);
    void SetRectangle(const Vec3& position, Vec2 offset, float width, float height);
    // Set a rectangle that starts at `position` and extends in the direction `degrees`, or else in the direction that
    // the creature faces.
    void SetRectangleForward(const Vec3& position, float degrees, float width, float height);
    void SetRectangleForward(const Vec3& position, float width, float height);

    // Appends the creatures inside the shape to `found`; none if the shape was never set. `targetMax` below 1: no
    // limit.
    void DoCollide(ColliderType type, ICollideFilterCondition& filter, CollideSort sort,
                   std::vector<CollideInfo>& found, int targetMax);
    bool TestCollide(ColliderType type, const Creature& creature) const;
    // Finds a position near the creature, outside the shape, where it can stand. Returns false if there is none.
    bool GetOutOfCollide(ColliderType type, const Creature& creature, Vec3& evade) const;

    void Draw(LineRenderer& line, Vec2 position, float heightOffset) const;  // draws the shape used last

private:
    bool IsHit(ColliderType type, const Vec3& position, float radius, float& distance) const;
    std::vector<Vec2> WaysOut(ColliderType type, const Vec3& position, float radius) const;

    Creature& m_Target;
    std::optional<EasyCollider2D::Circle> circle;
    std::optional<EasyCollider2D::Fan> fan;
    std::optional<EasyCollider2D::Rectangle> rectangle;
    ColliderType colliderType = ColliderType::eNone;
};

}  // namespace client
