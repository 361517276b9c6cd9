// A frame of monsters, half of them walking, without models: beside a loop over an array that moves the same transforms
// over the same ground, and looks as often which of them the camera sees, how near they are, and what hides them.
#include <benchmark/benchmark.h>

#include "client/scene/ground/GridMap.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

constexpr float frame = 0.02f, speed = 0.05f;

Vec3 PlaceOf(int i, int count) {
    return {4 + 56 * float(i % 50) / 50, 0, 4 + 28 * float(i) / float(count)};
}
Vec3 GoalOf(const Vec3& place) {
    return {place.x, 0, place.z + 28};
}

struct Monsters {
    WithManagedEntities<World> world;
    std::vector<Creature*> all;

    explicit Monsters(int count) {
        for (int i = 0; i < count; ++i) {
            const Vec3 place = PlaceOf(i, count);
            Creature& monster = *all.emplace_back(&world.Spawn(TYPE_MONSTER, place));
            monster.SetMoveSpeed(speed);
            if (i % 2) monster.CommandServerWalk(GoalOf(place), 1, false);
        }
    }
    void Frame() { world.Frame(frame); }
    float Way() const { return all[1]->GetPosition3D().z; }
};

struct PlainLoop {
    struct Monster {
        Transform* transform;
        Vec3 place, goal;
        bool isVisible = false;
        double hiddenCheck = 0;
        bool isHidden = false;
    };
    WithManagedEntities<World> world;
    std::vector<Monster> all;
    std::vector<std::pair<float, Monster*>> seen;
    float sinceLook = 0;

    explicit PlainLoop(int count) {
        for (int i = 0; i < count; ++i) {
            const Vec3 place = PlaceOf(i, count);
            Transform& transform = SceneObject::Create("monster").transform();
            transform.SetPosition(place);
            all.push_back({&transform, place, i % 2 ? GoalOf(place) : place});
        }
    }
    void Frame() {
        world.Frame(frame);
        for (Monster& monster : all) Walk(monster);
        if ((sinceLook += frame) >= world.config->entityQualityConfig()->entityCullInterval()) Look();
    }
    void Walk(Monster& monster) {
        if (monster.place == monster.goal) return;
        const Vec2 step = MoveTowards(monster.place.xz(), monster.goal.xz(), speed * frame);
        monster.place = {step.x, monster.place.y, step.y};
        GridMap::Instance().DetectGround(monster.place.x, monster.place.z, monster.place.y);
        monster.transform->SetPosition(monster.place);
    }
    void Look() {
        sinceLook = 0;
        seen.clear();
        const Frustum view = world.camera->frustum();
        const Vec3 hero = world.hero->GetPosition3D(), eye = world.camera->transform().position();
        for (Monster& monster : all) {
            monster.isVisible = std::all_of(std::begin(view.planes), std::end(view.planes),
                                            [&](const Plane& plane) { return plane.Distance(monster.place) >= -1; });
            if (monster.isVisible) seen.push_back({SqrDistance(hero, monster.place), &monster});
        }
        std::sort(seen.begin(), seen.end());
        for (auto& [distance, monster] : seen) {
            if (Time::exactTime() - monster->hiddenCheck < 0.1) continue;
            monster->hiddenCheck = Time::exactTime();
            const Vec3 way = monster->place - eye;
            const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
            RaycastHit hit;
            monster->isHidden = Physics::Raycast({eye, way.normalized()}, way.length() - 1, hit, walls);
        }
    }
    float Way() const { return all[1].place.z; }
};

template <class Crowd>
void Run(benchmark::State& state) {
    Crowd crowd(int(state.range(0)));
    for (int i = 0; i < 20; ++i) crowd.Frame();
    const float start = crowd.Way();
    for (auto _ : state) crowd.Frame();
    const float way = std::min(speed * frame * float(state.iterations()), 26.0f);
    if (crowd.Way() - start < way * 0.9f) state.SkipWithError("nobody walks");
}

void MonsterFrame(benchmark::State& state) {
    Run<Monsters>(state);
}
void MonsterFrame_Plain(benchmark::State& state) {
    Run<PlainLoop>(state);
}

}  // namespace

BENCHMARK(MonsterFrame_Plain)->Arg(1000);
BENCHMARK(MonsterFrame)->Arg(1000)->Arg(10000);

}  // namespace client
