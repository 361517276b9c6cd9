// How a creature looks for others on the ground around it: in a circle, a fan or a rectangle.
//
//     ActorEasyCollider2D& hits = creature.actorEasyCollider2D();
//     hits.SetFanColliderForward(place, 4, 120);
//     hits.DoCollide(ColliderType::eFan, skillFilter, CollideSort::Distance, found, 5);     // the five nearest
//
// `found` keeps its memory between searches; the search itself takes none.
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
    int sortOrder = 10;  // how much the distance weighs
};

// Who may be hit at all.
class ICollideFilterCondition {
public:
    virtual ~ICollideFilterCondition() = default;
    virtual int collider2DFlag() const { return 0; }
    virtual void SetCollider2DFlag(int flag) {}
    virtual bool IsNotCollidable(Creature& source, Creature& candidate) = 0;
    virtual void OnFilterResult(std::vector<CollideInfo>& found) {}  // takes some out again
};

class ActorEasyCollider2D {
public:
    // Shows every creature of the world to the visitor; a test shows its own.
    static std::function<void(const std::function<void(Creature&)>& visit)> candidates;

    explicit ActorEasyCollider2D(Creature& owner) : m_Target(owner) {}
    Creature& owner() const { return m_Target; }
    int Flag = 0;  // whom TestCollide sees: creatures that share a bit

    void SetCircleCollider(const Vec3& position, float radius);
    void SetFanColliderForward(const Vec3& position, const Vec3& forward, float radius, float degrees);
    void SetFanColliderForward(const Vec3& position, float radius, float degrees);  // as the creature faces
    void SetRectangle(const Vec3& position, Vec2 offset, float width, float height);
    // From the position forward.
    void SetRectangleForward(const Vec3& position, float degrees, float width, float height);
    void SetRectangleForward(const Vec3& position, float width, float height);

    // Adds to `found`; a shape that was never set finds nobody. `targetMax` below 1: all.
    void DoCollide(ColliderType type, ICollideFilterCondition& filter, CollideSort sort,
                   std::vector<CollideInfo>& found, int targetMax);
    bool TestCollide(ColliderType type, const Creature& creature) const;
    // A place near it where the creature can stand outside of the shape; false when there is none.
    bool GetOutOfCollide(ColliderType type, const Creature& creature, Vec3& evade) const;

    void Draw(LineRenderer& line, Vec2 position, float heightOffset) const;  // the shape used last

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
