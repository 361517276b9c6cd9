#include "engine/physics/Physics.h"

#include "../core/TestWorld.h"
#include "engine/core/Naming.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PolygonCollider.h"

namespace engine {
namespace {

// The ground at y 0, a wall at x 10 up to y 3, a creature that is a trigger at x 5.
struct PhysicsTest : testing::Test {
    TestWorld world;
    SceneObject *ground, *wall, *creature;

    PhysicsTest() {
        Physics::Install(world);
        ground = &SceneObject::Create("ground");
        ground->AddComponent<MeshCollider>().SetTriangles({{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}},
                                                          {0, 1, 2, 0, 2, 3});
        wall = &SceneObject::Create("wall");
        wall->transform().SetPosition({10.5f, 1.5f, 0});
        wall->AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {1, 3, 20}; });
        wall->SetLayer(7);
        creature = &SceneObject::Create("creature");
        creature->transform().SetPosition({5, 0, 0});
        creature->AddComponent<CapsuleCollider>([](CapsuleCollider& capsule) {
            capsule.center = {0, 1, 0};
            capsule.isTrigger = true;
        });
    }
};

TEST_F(PhysicsTest, RaysHitTheNearestColliderOnTheirLayers) {
    struct Case {
        Ray ray;
        int mask;
        const char* hit;
        float distance;
        Vec3 normal;
    };
    for (const Case& each : std::vector<Case>{
             {{{0, 1, 0}, Vec3::right}, Physics::allLayers, "creature", 4.5f, Vec3::left},
             {{{0, 1, 0}, Vec3::right}, 1 << 7, "wall", 10, Vec3::left},
             {{{20, 1, 0}, Vec3::left}, Physics::allLayers, "wall", 9, Vec3::right},
             {{{0, 65535, 0}, Vec3::down}, Physics::allLayers, "ground", 65535, Vec3::up},
             // This ray comes from below, at the back of the ground's triangles.
             {{{0, -1, 0}, Vec3::up}, Physics::allLayers, "", 0, {}},
             {{{0, 1, 0}, Vec3::up}, Physics::allLayers, "", 0, {}},
         }) {
        RaycastHit hit;
        bool found = Physics::Raycast(each.ray, 200000, hit, each.mask);
        ASSERT_EQ(found, *each.hit != 0) << each.hit;
        if (!found) continue;
        EXPECT_EQ(hit.collider->name(), each.hit);
        EXPECT_NEAR(hit.distance, each.distance, std::max(0.01f, each.distance * 1e-6f)) << each.hit;
        EXPECT_NEAR(Dot(hit.normal, each.normal), 1, 0.01f) << each.hit;
    }
}

TEST_F(PhysicsTest, ColliderChangesCountInTheSameFrame) {
    RaycastHit hit;
    Ray ray{{0, 1, 0}, Vec3::right};
    creature->GetComponent<Collider>()->SetEnabled(false);
    EXPECT_TRUE(Physics::Raycast(ray, 100, hit));
    EXPECT_EQ(hit.collider->name(), "wall");
    creature->GetComponent<Collider>()->SetEnabled(true);
    creature->transform().SetPosition({7, 0, 0});
    creature->transform().SetLocalScale({2, 2, 2});
    EXPECT_TRUE(Physics::Raycast(ray, 100, hit));
    EXPECT_NEAR(hit.distance, 6, 0.01f);
    EXPECT_NEAR(creature->GetComponent<Collider>()->bounds().max().y, 4, 0.05f);
    DestroyImmediate(*creature);
    EXPECT_TRUE(Physics::Raycast(ray, 100, hit));
    EXPECT_EQ(hit.collider->name(), "wall");
}

TEST_F(PhysicsTest, MeshColliderMayGetTrianglesBeforeItsAwake) {
    SceneObject* roof;
    {
        World::Assembly assembly;  // Delays all hooks, as a scene load does.
        roof = &SceneObject::Create("roof");
        roof->AddComponent<MeshCollider>().SetTriangles({{-1, 20, -1}, {-1, 20, 1}, {1, 20, 1}}, {0, 1, 2});
    }
    RaycastHit hit;
    ASSERT_TRUE(Physics::Raycast({{-0.5f, 30, 0.5f}, Vec3::down}, 100, hit));
    EXPECT_EQ(hit.collider->name(), "roof");
    DestroyImmediate(*roof);
    ASSERT_TRUE(Physics::Raycast({{-0.5f, 30, 0.5f}, Vec3::down}, 100, hit));
    EXPECT_EQ(hit.collider->name(), "ground");
}

TEST_F(PhysicsTest, NewColliderUsesTheCurrentShapeOfAMesh) {
    Strong<Mesh> floor = MakeAsset<Mesh>();
    floor->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}});
    floor->SetTriangles({0, 1, 2});
    auto place = [&](float height) {
        SceneObject& object = SceneObject::Create("floor");
        object.transform().SetPosition({30, height, 0});
        object.AddComponent<MeshCollider>([&](MeshCollider& collider) { collider.mesh = floor; });
    };
    place(10);
    RaycastHit hit;
    ASSERT_TRUE(Physics::Raycast({{29.5f, 50, 0.5f}, Vec3::down}, 100, hit));
    EXPECT_NEAR(hit.point.y, 10, 1e-4);
    floor->SetPositions({{-1, 5, -1}, {-1, 5, 1}, {1, 5, 1}});
    place(10);
    ASSERT_TRUE(Physics::Raycast({{29.5f, 50, 0.5f}, Vec3::down}, 100, hit));
    EXPECT_NEAR(hit.point.y, 15, 1e-4);
}

TEST_F(PhysicsTest, RebuiltMeshColliderUsesItsNewMesh) {
    const auto floor = [](float height) {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetPositions({{-1, height, -1}, {-1, height, 1}, {1, height, 1}});
        mesh->SetTriangles({0, 1, 2});
        return mesh;
    };
    auto& collider = SceneObject::Create("floor").AddComponent<MeshCollider>();
    for (const float height : {5.0f, 8.0f}) {
        collider.mesh = floor(height);
        collider.Rebuild();
        RaycastHit hit;
        ASSERT_TRUE(Physics::Raycast({{-0.5f, 50, 0.5f}, Vec3::down}, 100, hit));
        EXPECT_NEAR(hit.point.y, height, 1e-4);
    }
}

TEST_F(PhysicsTest, CollidersMatchTheModelUnderMirroringScales) {
    struct Case {
        Vec3 parent, scale;
        float turn;
    };
    for (const auto& [parent, scale, turn] :
         {Case{{-1, 1, 1}, Vec3::one, 0}, Case{{-1, 1, 1}, Vec3::one, 30}, Case{{-2, 2, 2}, {1, 1, -3}, 60},
          Case{{1, 1, -1}, {3, 1, 1}, -45}, Case{{4, 1, 1}, Vec3::one, 90}, Case{{-4, 2, 1}, Vec3::one, 90}}) {
        SceneObject &above = SceneObject::Create("above"), &object = SceneObject::Create("box", &above.transform());
        above.transform().SetPosition({100, 50, 0});
        BoxCollider& box = object.AddComponent<BoxCollider>([](BoxCollider& each) {
            each.center = {2, 0, 1};
            each.size = {6, 1, 2};
        });
        MeshCollider& slope = object.AddComponent<MeshCollider>();  // The triangle faces upwards.
        slope.SetTriangles({{-9, 5, -9}, {-9, 6, -3}, {-3, 5, -3}}, {0, 1, 2});
        above.transform().SetLocalScale(parent);
        object.transform().SetLocalScale(scale);
        object.transform().SetLocalEulerAngles({0, turn, 0});
        const Matrix4& place = object.transform().localToWorld();
        const Bounds seen = Bounds{{2, 0, 1}, {3, 0.5f, 1}}.Transformed(place);
        const Bounds held = box.bounds();
        EXPECT_LT(Distance(held.center, seen.center), 0.01f) << turn;
        EXPECT_LT(Distance(held.extents, seen.extents), 0.1f) << turn;
        const Vec3 middle = place.Point({-7, 5 + 1 / 3.0f, -5});
        RaycastHit hit;
        ASSERT_TRUE(slope.Raycast({middle + Vec3::up * 20, Vec3::down}, 50, hit)) << turn;
        EXPECT_LT(Distance(hit.point, middle), 0.01f) << turn;
        EXPECT_GT(hit.normal.y, 0.5f) << turn;
        DestroyImmediate(above);
    }
}

TEST_F(PhysicsTest, BoxCastAllFindsWhatItTouchesAtItsStart) {
    Random random(8);
    for (int i = 0; i < 300; ++i) {
        SceneObject& object = SceneObject::Create("thing");
        object.transform().SetPosition(
            {random.Range(-4.0f, 4.0f), random.Range(96.0f, 104.0f), random.Range(-4.0f, 4.0f)});
        object.transform().SetEulerAngles({random.Range(0.0f, 360.0f), random.Range(0.0f, 360.0f), 0});
        if (i % 3 == 0) object.AddComponent<BoxCollider>();
        if (i % 3 == 1) object.AddComponent<SphereCollider>();
        if (i % 3 == 2) object.AddComponent<CapsuleCollider>();
    }
    for (int i = 0; i < 20; ++i) {
        const Vec3 center{random.Range(-2.0f, 2.0f), random.Range(98.0f, 102.0f), random.Range(-2.0f, 2.0f)};
        std::map<const Collider*, float> met;
        for (const RaycastHit& hit :
             Physics::BoxCastAll(center, Vec3::one, random.OnUnitSphere(), Quat::identity, 20)) {
            EXPECT_TRUE(met.emplace(hit.collider.get(), hit.distance).second) << "twice";
            if (hit.distance == 0) EXPECT_LE(hit.collider->Distance(center), 1.74f);
        }
        for (Collider* inside : Physics::OverlapSphere(center, 0.99f)) {
            ASSERT_TRUE(met.contains(inside)) << inside->Describe();
            EXPECT_EQ(met[inside], 0);
        }
    }
}

TEST_F(PhysicsTest, HitsComeFarthestFirstAndFullBuffersKeepTheNearest) {
    Ray ray{{0, 1, 0}, Vec3::right};
    std::vector<RaycastHit> all = Physics::RaycastAll(ray, 100);
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0].collider->name(), "wall");
    RaycastHit some[8];
    ASSERT_EQ(Physics::RaycastInto(ray, 100, some), 2);
    EXPECT_EQ(some[0].collider->name(), "wall");
    EXPECT_EQ(some[1].collider->name(), "creature");
    RaycastHit one[1];
    EXPECT_EQ(Physics::RaycastInto(ray, 100, one), 1);
    EXPECT_EQ(one[0].collider->name(), "creature");
}

TEST_F(PhysicsTest, BoxCastIgnoresWhatItTouchesAtItsStart) {
    RaycastHit hit;
    Vec3 half{0.5f, 0.5f, 0.5f};
    ASSERT_TRUE(Physics::BoxCast({5, 1, 0}, half, Vec3::right, Quat::identity, 100, hit));
    EXPECT_EQ(hit.collider->name(), "wall");
    EXPECT_NEAR(hit.distance, 4.5f, 0.05f);
    std::vector<RaycastHit> all = Physics::BoxCastAll({5, 1, 0}, half, Vec3::right, Quat::identity, 100);
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0].collider->name(), "creature");
    EXPECT_EQ(all[0].distance, 0);
    ASSERT_TRUE(Physics::BoxCast({0, 65535, 0}, half, Vec3::down, Quat::identity, 131070, hit));
    EXPECT_NEAR(hit.point.y, 0, 0.05f);
}

TEST_F(PhysicsTest, RayAndSweepQueriesAgree) {
    Random random(9);
    int hits = 0;
    for (int i = 0; i < 500; ++i) {
        const Ray ray{
            {random.Range(0.0f, 14.0f), random.Range(0.5f, 4.0f), random.Range(-4.0f, 4.0f)},
            Vec3{random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f)}.normalized()};
        RaycastHit first, alone, swept;
        const std::vector<RaycastHit> all = Physics::RaycastAll(ray, 1000);
        ASSERT_EQ(Physics::Raycast(ray, kInfinity, first), !all.empty());
        if (all.empty()) continue;
        ++hits;
        EXPECT_NEAR(all.back().distance, first.distance, 1e-3f);
        ASSERT_TRUE(first.collider->Raycast(ray, kInfinity, alone));
        EXPECT_NEAR(alone.distance, first.distance, 1e-3f);
        // A tiny box that moves along the ray must hit the same place.
        if (Physics::OverlapSphere(ray.origin, 0.05f).empty() && std::fabs(Dot(ray.direction, first.normal)) > 0.3f) {
            ASSERT_TRUE(Physics::BoxCast(ray.origin, Vec3::one * 0.005f, ray.direction, Quat::identity, 1000, swept));
            EXPECT_NEAR(swept.distance, first.distance, 0.1f);
        }
    }
    EXPECT_GT(hits, 100);
}

// Returns how far a point is from a shape, by plain arithmetic in the shape's own frame. Rays are checked against it.
double DistanceTo(const Collider& collider, const Vec3& at) {
    const Vec3 local = collider.transform().rotation().inverse() * (at - collider.transform().position());
    if (auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
        double outside = 0;
        for (int axis = 0; axis < 3; ++axis) {
            const double past = std::fabs(double(local[axis])) - double(box->size[axis]) / 2;
            outside += past > 0 ? past * past : 0;
        }
        return std::sqrt(outside);
    }
    auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider);
    const float radius = capsule ? capsule->radius : static_cast<const SphereCollider&>(collider).radius;
    const float straight = capsule ? std::max(0.0f, capsule->height / 2 - radius) : 0;
    Vec3 core;
    if (capsule) core[capsule->direction] = std::clamp(local[capsule->direction], -straight, straight);
    return double(Distance(local, core)) - double(radius);
}

struct March {
    double distance = 0, closest = kInfinity;  // how far the ray got, and how near it passed to the shape
    bool arrived = false;
};

// Follows the ray by sphere tracing: steps ahead by the distance to the shape, again and again.
March MarchTo(const Collider& collider, const Ray& ray, double furthest) {
    March march;
    for (int step = 0; step < 5000 && march.distance < furthest; ++step) {
        const double gap = DistanceTo(collider, ray.At(float(march.distance)));
        march.closest = std::min(march.closest, gap);
        march.arrived = gap < 1e-5;
        if (march.arrived) break;
        march.distance += gap;
    }
    return march;
}

TEST(RayTest, RandomRaysMatchSphereTracing) {
    TestWorld world;
    Physics::Install(world);
    Random random(4);
    std::vector<Collider*> shapes;
    for (int i = 0; i < 60; ++i) {
        SceneObject& object = SceneObject::Create("shape");
        object.transform().SetPosition(
            {random.Range(-20.0f, 20.0f), random.Range(-20.0f, 20.0f), random.Range(-20.0f, 20.0f)});
        object.transform().SetEulerAngles({random.Range(0.0f, 360.0f), random.Range(0.0f, 360.0f), 0});
        const float wide = random.Range(0.2f, 2.0f), high = random.Range(0.2f, 6.0f);
        if (i % 3 == 0)
            shapes.push_back(&object.AddComponent<BoxCollider>([&](BoxCollider& box) { box.size = {wide, high, 1}; }));
        if (i % 3 == 1)
            shapes.push_back(&object.AddComponent<SphereCollider>([&](SphereCollider& ball) { ball.radius = wide; }));
        if (i % 3 == 2)
            shapes.push_back(&object.AddComponent<CapsuleCollider>([&](CapsuleCollider& capsule) {
                capsule.radius = wide;
                capsule.height = high;
                capsule.direction = i % 9 / 3;
            }));
    }
    int hits = 0, misses = 0;
    for (int i = 0; i < 3000; ++i) {
        const Vec3 from{random.Range(-30.0f, 30.0f), random.Range(-30.0f, 30.0f), random.Range(-30.0f, 30.0f)};
        const Vec3 to{random.Range(-20.0f, 20.0f), random.Range(-20.0f, 20.0f), random.Range(-20.0f, 20.0f)};
        const Ray ray{from, (to - from).normalized()};
        March nearest{.distance = 80};
        bool doubtful = false;  // The ray starts inside a shape or only grazes one, so the result isn't compared.
        for (const Collider* shape : shapes) {
            const March march = MarchTo(*shape, ray, 80);
            doubtful |= DistanceTo(*shape, from) < 1e-3 || (!march.arrived && march.closest < 1e-3);
            if (march.arrived && march.distance < nearest.distance) nearest = march;
        }
        if (doubtful) continue;
        RaycastHit hit;
        ASSERT_EQ(Physics::Raycast(ray, 80, hit), nearest.arrived) << i;
        nearest.arrived ? ++hits : ++misses;
        if (!nearest.arrived) continue;
        ASSERT_NEAR(hit.distance, nearest.distance, 0.01) << i;
        ASSERT_NEAR(DistanceTo(*hit.collider, hit.point), 0, 1e-4) << i;
        EXPECT_GT(DistanceTo(*hit.collider, hit.point + hit.normal * 0.01f), 0.009)
            << i << "the normal points away from the shape";
    }
    EXPECT_GT(hits, 300);
    EXPECT_GT(misses, 300);
}

TEST_F(PhysicsTest, RayStartingRightBeforeAWallHitsIt) {
    for (float gap : {0.01f, 0.001f, 0.0001f}) {
        RaycastHit hit;
        ASSERT_TRUE(Physics::Raycast({{10 - gap, 1, 0}, Vec3::right}, 100, hit)) << gap;
        EXPECT_NEAR(hit.distance, gap, 1e-5f);
        ASSERT_TRUE(Physics::Raycast({{30, gap, 0}, Vec3::down}, 100, hit)) << gap;
        EXPECT_EQ(hit.collider->name(), "ground");
        EXPECT_NEAR(hit.distance, gap, 1e-5f);
    }
}

TEST_F(PhysicsTest, CollidersAtInvalidPositionsAreIgnored) {
    for (const float nowhere : {NAN, INFINITY}) {
        creature->transform().SetPosition({0, nowhere, 0});
        for (int kind = 0; kind < 3; ++kind) {
            SceneObject& late = SceneObject::Create("late");
            late.transform().SetPosition({nowhere, 0, 0});
            kind == 0   ? void(late.AddComponent<SphereCollider>())
            : kind == 1 ? void(late.AddComponent<BoxCollider>())
                        : void(late.AddComponent<CapsuleCollider>());
        }
        RaycastHit hit;
        ASSERT_TRUE(Physics::Raycast({{5, 10, 0}, Vec3::down}, 100, hit)) << nowhere;
        EXPECT_EQ(hit.collider->name(), "ground");
        EXPECT_EQ(Physics::RaycastAll({{0, 1, 0}, Vec3::right}, 100).size(), 1u) << nowhere;
        creature->transform().SetPosition({5, 0, 0});
        EXPECT_EQ(Physics::RaycastAll({{0, 1, 0}, Vec3::right}, 100).size(), 2u)
            << "the collider is found again at a valid position";
    }
}

TEST_F(PhysicsTest, PolygonColliderContainsPointsInsideItsOutline) {
    SceneObject& map = SceneObject::Create("map");
    map.transform().SetPosition({100, 0, 5});
    map.transform().SetLocalScale({10, 10, 0});
    auto& arrow = map.AddComponent<PolygonCollider>();
    arrow.points = {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}};  // The polygon has a notch at its top.
    for (const auto& [x, y, inside] : std::vector<std::tuple<float, float, bool>>{
             {120, 5, true}, {120, 20, false}, {102, 30, true}, {138, 30, true}, {141, 5, false}, {2, 1, false}})
        EXPECT_EQ(arrow.Contains({x, y, 0}), inside) << x << " " << y;
    map.transform().SetEulerAngles({0, 0, 180});
    EXPECT_TRUE(arrow.Contains({80, -5, 0}));
}

TEST_F(PhysicsTest, OverlapSphereMatchesPlainDistances) {
    Random random(5);
    for (int i = 0; i < 200; ++i) {
        Vec3 center{random.Range(0.0f, 12.0f), 1, random.Range(-3.0f, 3.0f)};
        std::vector<Collider*> found = Physics::OverlapSphere(center, 1, 1);
        // The sphere has a radius of 1. The capsule stands at x 5, has a radius of 0.5 and is straight at this height.
        float gap = Distance(Vec3{center.x, 0, center.z}, Vec3{5, 0, 0}) - 1.5f;
        if (std::fabs(gap) < 0.05f) continue;
        bool meets =
            std::any_of(found.begin(), found.end(), [&](Collider* each) { return each->name() == "creature"; });
        EXPECT_EQ(meets, gap < 0) << center.x << " " << center.z;
    }
}

}  // namespace
}  // namespace engine
