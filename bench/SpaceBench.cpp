// Raycasts and path searches through the engine, compared with direct calls of the libraries on the same map.
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

#include "bench/Ratio.h"
#include "engine/core/World.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/WalkMesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

constexpr int side = 224, rays = 10000;  // the ground has side * side * 2 = 100,352 triangles

// Casts the same rays through the engine and directly through the physics library, and counts their hits.
struct Sight {
    World world;
    std::vector<Ray> rays_;

    Sight() { Physics::Install(world); }
    int Hits() const {
        int hits = 0;
        for (const Ray& ray : rays_) {
            RaycastHit hit;
            hits += Physics::Raycast(ray, 100, hit);
        }
        return hits;
    }
    int HitsByBullet() const {
        int hits = 0;
        for (const Ray& ray : rays_) {
            btVector3 from = ToBullet(ray.origin), to = ToBullet(ray.origin + ray.direction * 100);
            btCollisionWorld::ClosestRayResultCallback result(from, to);
            result.m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
            collisionWorld().rayTest(from, to, result);
            hits += result.hasHit();
        }
        return hits;
    }
};

struct Land : Sight {
    explicit Land(int creatures = 500) {
        std::vector<Vec3> positions;
        std::vector<int> triangles;
        for (int z = 0; z <= side; ++z)
            for (int x = 0; x <= side; ++x)
                positions.push_back({float(x), std::sin(float(x) * 0.2f) * std::cos(float(z) * 0.2f) * 2, float(z)});
        for (int z = 0; z < side; ++z)
            for (int x = 0; x < side; ++x) {
                int corner = z * (side + 1) + x, above = corner + side + 1;
                triangles.insert(triangles.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
            }
        SceneObject::Create("land").AddComponent<MeshCollider>().SetTriangles(std::move(positions),
                                                                              std::move(triangles));
        Random random(1);
        for (int i = 0; i < creatures; ++i) {
            SceneObject& creature = SceneObject::Create("creature");
            creature.transform().SetPosition({random.Range(0.0f, float(side)), 2, random.Range(0.0f, float(side))});
            creature.AddComponent<CapsuleCollider>();
        }
        for (int i = 0; i < rays; ++i)
            rays_.push_back({{random.Range(0.0f, float(side)), 30, random.Range(0.0f, float(side))},
                             Vec3{random.Range(-0.5f, 0.5f), -1, random.Range(-0.5f, 0.5f)}.normalized()});
    }
};

// Rays at eye level, which pass over many triangles before they hit a hill.
struct View : Land {
    View() : Land(0) {
        Random random(2);
        for (Ray& ray : rays_)
            ray = {{random.Range(0.0f, float(side)), 4, random.Range(0.0f, float(side))},
                   Vec3{random.Range(-1.0f, 1.0f), -0.02f, random.Range(-1.0f, 1.0f)}.normalized()};
    }
};

// A town of 2,000 rotated boxes, with rays along its streets.
struct Town : Sight {
    Town() {
        Random random(3);
        for (int i = 0; i < 2000; ++i) {
            SceneObject& house = SceneObject::Create("house");
            house.transform().SetPosition({random.Range(0.0f, 500.0f), 0, random.Range(0.0f, 500.0f)});
            house.transform().SetEulerAngles({0, random.Range(0.0f, 360.0f), 0});
            house.AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {4, 8, 6}; });
        }
        while (rays_.size() < size_t(rays)) {
            const Vec3 origin{random.Range(0.0f, 500.0f), 2, random.Range(0.0f, 500.0f)};
            if (!Physics::OverlapSphere(origin, 0.01f).empty()) continue;  // the ray would start inside a house
            rays_.push_back({origin, Vec3{random.Range(-1.0f, 1.0f), 0, random.Range(-1.0f, 1.0f)}.normalized()});
        }
    }
};

template <class Place>
void Rays(benchmark::State& state) {
    Place place;
    state.counters["hits"] = place.Hits();
    MeasureRatio(state, [&] { return place.Hits(); }, [&] { return place.HitsByBullet(); });
}
BENCHMARK(Rays<Land>)->Name("10,000 rays beside plain Bullet")->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(Rays<View>)
    ->Name("10,000 rays along the ground beside plain Bullet")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(Rays<Town>)
    ->Name("10,000 rays among boxes beside plain Bullet")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// A field with pillars, and pairs of positions on it.
struct Field {
    World world;
    NavMeshData data;
    std::vector<std::pair<Vec3, Vec3>> ways;

    Field() {
        Navigation::Install(world);
        std::vector<Vec3> positions{{0, 0, 0}, {0, 0, 120}, {120, 0, 120}, {120, 0, 0}};
        std::vector<int> triangles{0, 1, 2, 0, 2, 3};
        Random random(2);
        for (int i = 0; i < 300; ++i) {
            Vec3 at{random.Range(2.0f, 118.0f), 0, random.Range(2.0f, 118.0f)};
            int first = int(positions.size());
            for (Vec3 corner : {Vec3{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}}) positions.push_back(at + corner);
            positions.push_back(at + Vec3{0, 4, 0});
            for (int side = 0; side < 4; ++side)
                triangles.insert(triangles.end(), {first + side, first + 4, first + (side + 1) % 4});
        }
        data = NavMeshData::Build({positions, triangles});
        Navigation::Add(data);
        while (ways.size() < 200) {
            NavHit from, to;
            if (Navigation::SamplePosition({random.Range(0.0f, 120.0f), 0, random.Range(0.0f, 120.0f)}, from, 1) &&
                Navigation::SamplePosition({random.Range(0.0f, 120.0f), 0, random.Range(0.0f, 120.0f)}, to, 1))
                ways.emplace_back(from.position, to.position);
        }
    }
};

void Paths(benchmark::State& state) {
    Field field;
    NavPath path;
    size_t corners = 0;
    for (auto _ : state) {
        corners = 0;
        for (auto& [from, to] : field.ways) {
            Navigation::CalculatePath(from, to, path);
            corners += path.corners.size();
        }
    }
    state.counters["corners"] = double(corners);
}
BENCHMARK(Paths)->Name("200 paths/ours")->Unit(benchmark::kMillisecond);

void PathsByDetour(benchmark::State& state) {
    Field field;
    WalkMesh mesh(field.data);
    dtQueryFilter filter;
    const float reach[] = {0.5f, 2, 0.5f};
    std::vector<dtPolyRef> polygons(maxPolygons);
    std::vector<Vec3> corners(maxPolygons);
    size_t all = 0;
    for (auto _ : state) {
        all = 0;
        for (auto& [from, to] : field.ways) {
            dtPolyRef start = 0, end = 0;
            Vec3 first, last;
            mesh.query().findNearestPoly(&from.x, reach, &filter, &start, &first.x);
            mesh.query().findNearestPoly(&to.x, reach, &filter, &end, &last.x);
            int count = 0, cornerCount = 0;
            mesh.query().findPath(start, end, &first.x, &last.x, &filter, polygons.data(), &count, maxPolygons);
            if (count > 0 && polygons[size_t(count - 1)] != end)
                mesh.query().closestPointOnPoly(polygons[size_t(count - 1)], &last.x, &last.x, nullptr);
            mesh.query().findStraightPath(&first.x, &last.x, polygons.data(), count, &corners[0].x, nullptr, nullptr,
                                          &cornerCount, maxPolygons);
            all += size_t(cornerCount);
        }
    }
    state.counters["corners"] = double(all);
}
BENCHMARK(PathsByDetour)->Name("200 paths/plain Detour")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
