// Rays and paths through the engine's rooms, beside the libraries' own calls on the same map.
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "engine/core/World.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

constexpr int side = 224, creatures = 500, rays = 10000;  // 100,352 triangles

struct Land {
    World world;
    std::vector<Ray> rays_;

    Land() {
        Physics::Install(world);
        std::vector<Vec3> positions;
        std::vector<int> triangles;
        for (int z = 0; z <= side; ++z)
            for (int x = 0; x <= side; ++x) positions.push_back({float(x), std::sin(float(x) * 0.2f) * std::cos(float(z) * 0.2f) * 2, float(z)});
        for (int z = 0; z < side; ++z)
            for (int x = 0; x < side; ++x) {
                int corner = z * (side + 1) + x, above = corner + side + 1;
                triangles.insert(triangles.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
            }
        SceneObject::Create("land").AddComponent<MeshCollider>().SetTriangles(std::move(positions), std::move(triangles));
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

void Rays(benchmark::State& state) {
    Land land;
    int hits = 0;
    for (auto _ : state) {
        hits = 0;
        for (const Ray& ray : land.rays_) {
            RaycastHit hit;
            hits += Physics::Raycast(ray, 100, hit);
        }
    }
    state.counters["hits"] = hits;
}
BENCHMARK(Rays)->Name("10,000 rays/ours")->Unit(benchmark::kMillisecond);

void RaysByBullet(benchmark::State& state) {
    Land land;
    int hits = 0;
    for (auto _ : state) {
        hits = 0;
        for (const Ray& ray : land.rays_) {
            btVector3 from = ToBullet(ray.origin), to = ToBullet(ray.origin + ray.direction * 100);
            btCollisionWorld::ClosestRayResultCallback result(from, to);
            result.m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
            collisionWorld().rayTest(from, to, result);
            hits += result.hasHit();
        }
    }
    state.counters["hits"] = hits;
}
BENCHMARK(RaysByBullet)->Name("10,000 rays/plain Bullet")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
