// Finds the creatures in a circle, a fan or a rectangle on the ground.
#include "client/entity/hits/ActorEasyCollider2D.h"
#include "engine/math/Random.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/effects/LineRenderer.h"
#include "tests/CountAllocations.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using namespace EasyCollider2D;
using testing::ElementsAre;

struct Everybody : ICollideFilterCondition {
    Creature* spared = nullptr;
    bool IsNotCollidable(Creature& source, Creature& candidate) override {
        return &candidate == &source || &candidate == spared;
    }
};

TEST(HitShapes, ShapesHandleEdgesAndCorners) {
    float distance = -1;
    Circle circle;
    circle.Setup({1, 9, 1}, 2);
    EXPECT_FALSE(circle.Intersect({3, 0, 1}, distance)) << "the rim must count as outside";
    EXPECT_TRUE(circle.IntersectCircle({3, 0, 1}, 0.1f, distance));
    EXPECT_FLOAT_EQ(distance, 2);

    Fan fan;
    fan.Setup({}, Vec3::forward, 4, 90);
    distance = 7;
    EXPECT_TRUE(fan.Intersect({1, 0, 2}, distance));
    EXPECT_FALSE(fan.Intersect({2, 0, 1}, distance));
    EXPECT_TRUE(fan.IntersectCircle({2, 0, 1}, 0.8f, distance)) << "the circle reaches in from the side";
    EXPECT_FALSE(fan.IntersectCircle({0, 0, -1}, 0.9f, distance));
    EXPECT_TRUE(fan.IntersectCircle({0, 0, 4.5f}, 0.5f, distance));
    EXPECT_EQ(distance, 7) << "a fan must not set the distance";

    Rectangle road;
    road.Setup({10, 0, 0}, {0, 3}, 2, 6, 90);  // The rectangle reaches from x = 10 to 16.
    EXPECT_TRUE(road.Intersect({16, 0, 0.9f}, distance));
    EXPECT_FALSE(road.Intersect({9.9f, 0, 0}, distance));
    EXPECT_TRUE(road.IntersectCircle({13.7f, 0, 1.4f}, 0.5f, distance));
    EXPECT_NEAR(distance, 0.7f, 1e-4f) << "must be measured from the middle";
    EXPECT_FALSE(road.IntersectCircle({16.4f, 0, 1.4f}, 0.5f, distance)) << "the circle is past the corner";

    Trapezoid dam;
    dam.Setup({}, {}, 2, 6, 5, 5, 0);
    EXPECT_TRUE(dam.Intersect({2.5f, 0, -2}));
    EXPECT_FALSE(dam.Intersect({2.5f, 0, 2}));
    dam.Setup({}, {}, 2, 2, 3, 3, 0);
    EXPECT_TRUE(dam.Intersect({0.9f, 0, 1.4f})) << "a trapezoid with equal edges is a rectangle";
}

struct HitsTest : testing::Test {
    EntityTestWorld world;
    std::vector<Creature*> herd;
    Everybody filter;
    std::vector<CollideInfo> found;

    Creature& Put(float x, float z, float radius = 0) {
        Creature& each = *herd.emplace_back(&world.Create(TYPE_MONSTER));
        each.transform().SetPosition({x, 0, z});
        each.m_RadiusForSkillCollision = radius;
        return each;
    }
    decltype(ActorEasyCollider2D::candidates) usual =
        std::exchange(ActorEasyCollider2D::candidates, [this](const auto& visit) {
            for (Creature* each : herd) visit(*each);
        });
    ~HitsTest() { ActorEasyCollider2D::candidates = usual; }
    std::vector<Creature*> Found() {
        std::vector<Creature*> all;
        for (const CollideInfo& each : found) all.push_back(each.entity);
        found.clear();
        return all;
    }
};

TEST_F(HitsTest, FoundCreaturesAreFilteredSortedAndLimited) {
    ActorEasyCollider2D& hits = Put(20, 20).actorEasyCollider2D();
    Creature &far = Put(23, 20), &near = Put(21, 20), &middle = Put(20, 22), &wide = Put(24.4f, 20, 0.5f);
    Put(24.4f, 21);
    hits.DoCollide(ColliderType::eCircle, filter, CollideSort::None, found, 0);
    EXPECT_TRUE(found.empty()) << "no circle has been set yet";
    hits.SetCircleCollider({20, 0, 20}, 4);
    hits.DoCollide(ColliderType::eCircle, filter, CollideSort::None, found, -1);
    EXPECT_THAT(Found(), ElementsAre(&far, &near, &middle, &wide));
    hits.DoCollide(ColliderType::eCircle, filter, CollideSort::Distance, found, 3);
    EXPECT_THAT(Found(), ElementsAre(&near, &middle, &far));
    filter.spared = &near;
    hits.SetRectangleForward({20, 0, 20}, 90, 1, 10);
    hits.DoCollide(ColliderType::eRect, filter, CollideSort::None, found, 0);
    EXPECT_THAT(Found(), ElementsAre(&far, &wide));

    found.reserve(8);
    const size_t before = allocations;
    hits.DoCollide(ColliderType::eCircle, filter, CollideSort::SwitchPriority, found, 3);
    EXPECT_EQ(allocations, before);
    EXPECT_FALSE(hits.TestCollide(ColliderType::eCircle, near)) << "the creatures have no common flag";
    hits.Flag = 3;
    near.SetCollider2DFlag(2);
    EXPECT_TRUE(hits.TestCollide(ColliderType::eCircle, near));
}

TEST_F(HitsTest, EvadePositionsLieOutsideTheArea) {
    ActorEasyCollider2D& hits = Put(30, 30).actorEasyCollider2D();
    hits.SetCircleCollider({30, 0, 30}, 4);
    hits.SetFanColliderForward({30, 0, 30}, Vec3::forward, 5, 100);
    hits.SetRectangleForward({30, 0, 30}, 30, 3, 8);
    Random chance(3);
    for (int i = 0; i < 200; ++i) {
        Creature& hare = Put(30 + chance.Range(-3.0f, 3.0f), 30 + chance.Range(-3.0f, 3.0f), 0.4f);
        hare.SetCollider2DFlag(hits.Flag = 1);
        for (ColliderType type : {ColliderType::eCircle, ColliderType::eFan, ColliderType::eRect}) {
            Vec3 evade;
            if (!hits.TestCollide(type, hare)) continue;
            ASSERT_TRUE(hits.GetOutOfCollide(type, hare, evade));
            const Vec3 before = hare.transform().position();
            hare.transform().SetPosition(evade);
            EXPECT_FALSE(hits.TestCollide(type, hare)) << int(type) << " at " << before.x << " " << before.z;
            hare.transform().SetPosition(before);
        }
    }
    RegisterRenderTypes();
    LineRenderer& line = SceneObject::Create("line").AddComponent<LineRenderer>();
    hits.DoCollide(ColliderType::eCircle, filter, CollideSort::None, found, 1);
    hits.Draw(line, {30, 30}, 0.1f);
    EXPECT_EQ(line.positionCount(), 111);
    EXPECT_EQ(line.positions()[0], Vec3(34, 0.1f, 30));
}

}  // namespace
}  // namespace client
