// A frame of monsters without models, half of them walking, compared with a loop over an array that updates the same
// transforms equally often. Each monster turns, moves and is placed on the ground; culling decides by camera frustum,
// distance, rank and walls which ones are visible; the scripts are notified of each walk.
#include <benchmark/benchmark.h>

#include "tests/entity/MonsterMarch.h"

namespace client {
namespace {

// The baseline that Run can drive in place of MonsterMarch: it offers Step, and works on one array
// instead of entities.
struct PlainLoop : MarchField<World> {
    // Walking changes place, and Move then carries it over to the transform. The headings are
    // angles around the y axis in degrees.
    struct Monster {
        Transform* transform;
        Vec3 place, goal;
        float heading = 0, wanted = 0;
        bool isWalking = false, isVisible = false, isHidden = false;
        int level = 0;
        double hiddenCheck = 0;
    };
    std::vector<Monster> all;
    // Points into the array above, which therefore must not grow after the constructor.
    std::vector<std::pair<float, Monster*>> seen;
    ScriptTable beast = scripts.Table("beast");
    ScriptFunction onStart = scripts.Function("beast.OnCommandMoveStart"),
                   onEnd = scripts.Function("beast.OnCommandMoveEnd");
    float sinceLook = 0;

    explicit PlainLoop(int count) : MarchField<World>(count) {
        SceneObject& root = SceneObject::Create("monsters");
        for (int i = 0; i < count; ++i) {
            SceneObject& monster = SceneObject::Create("monster", &root.transform());
            monster.transform().SetPosition(PlaceOf(i));
            monster.AddComponent<CapsuleCollider>([](CapsuleCollider& capsule) { capsule.isTrigger = true; });
            all.push_back({&monster.transform(), PlaceOf(i)});
        }
    }
    // New goals are given first, then the world's frame runs, and only then do the monsters move,
    // so a monster takes its first step in the same call that sent it off. Culling comes last and
    // sees the new places.
    void Step() {
        SendThem(int(all.size()), [this](int i, const Vec3& goal) { Send(all[size_t(i)], goal); });
        Frame(frame);
        for (Monster& monster : all) Move(monster);
        // Look sets the sum back to zero, so it runs once per interval and not in each frame.
        if ((sinceLook += frame) >= config->entityQualityConfig()->entityCullInterval()) Look();
    }
    Vec3 PlaceNow(int i) const { return all[size_t(i)].transform->position(); }

private:
    void Send(Monster& monster, const Vec3& goal) {
        monster.goal = goal;
        // Monsters face along z only: 180 degrees towards a smaller z, otherwise 0.
        monster.wanted = goal.z < monster.place.z ? 180.0f : 0.0f;
        monster.isWalking = true;
        onStart(beast, int(eCommandType::eAnyCommandMove), monster.place, goal, 0.0f);
    }
    void Move(Monster& monster) {
        if (monster.isWalking) Walk(monster);
        if (monster.heading != monster.wanted) {
            // At 720 degrees per second a half turn takes a quarter of a second.
            monster.heading = MoveTowards(monster.heading, monster.wanted, 720 * frame);
            monster.transform->SetRotation(Quat::Euler(0, monster.heading, 0));
        }
        GridMap::Instance().DetectGround(monster.place.x, monster.place.z, monster.place.y);
        // Runs after walking and the ground query, so that the transform is written at most once
        // per frame, and not at all for a monster that stands still.
        if (monster.place != monster.transform->position()) monster.transform->SetPosition(monster.place);
    }
    void Walk(Monster& monster) {
        const Vec2 step = MoveTowards(monster.place.xz(), monster.goal.xz(), speed * frame);
        monster.place = {step.x, monster.place.y, step.y};
        // Arrival is an exact comparison, so it relies on MoveTowards ending on the goal itself.
        // Clearing the flag makes the script hear of each arrival once.
        if (step != monster.goal.xz()) return;
        monster.isWalking = false;
        onEnd(beast, int(eCommandType::eAnyCommandMove), monster.place);
    }
    void Look() {
        sinceLook = 0;
        seen.clear();
        const Frustum view = camera->frustum();
        const Vec3 hero = this->hero->GetPosition3D(), eye = camera->transform().position();
        for (Monster& monster : all) {
            // Visible means less than 40 units from the hero and at most 1 unit outside each plane
            // of the camera's frustum.
            monster.isVisible = SqrDistance(hero, monster.place) < 40 * 40 &&
                                std::all_of(
                                    std::begin(view.planes), std::end(view.planes),
                                    [&](const Plane& plane) { return plane.Distance(monster.place) >= -1; });
            if (monster.isVisible) seen.push_back({SqrDistance(hero, monster.place), &monster});
        }
        // Sorts by distance to the hero; equal distances are ordered by address.
        std::sort(seen.begin(), seen.end());
        for (auto& [distance, monster] : seen) {
            const float toCamera = SqrDistance(eye, monster->place);
            // The limits are squared: 10 and 20 units from the camera. At 12 units the square is
            // 144, which gives level 1.
            monster->level = toCamera < 100 ? 0 : toCamera < 400 ? 1 : 2;
            // A visible monster gets a new ray only after 0.1 seconds; until then isHidden keeps
            // its last result.
            if (Time::exactTime() - monster->hiddenCheck < 0.1) continue;
            monster->hiddenCheck = Time::exactTime();
            const Vec3 way = monster->place - eye;
            const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
            RaycastHit hit;
            // The ray stops 1 unit before the monster: at a distance of 15 it is 14 long.
            monster->isHidden = Physics::Raycast({eye, way.normalized()}, way.length() - 1, hit, walls);
        }
    }
};

template <class Crowd>
void Run(benchmark::State& state) {
    const int count = int(state.range(0));
    Crowd crowd(count);
    for (int i = 0; i < crowd.framesOfAWalk; ++i) crowd.Step();  // before measuring, lets every creature walk once
    const int before = crowd.CountOf("walks + arrivals");
    for (auto _ : state) crowd.Step();
    // Compares the scripts' count with the expected one. If a walk took 100 frames, 500 iterations
    // with 1000 creatures would give 5000, and 4000 to 6000 would pass.
    const int64_t wanted = state.iterations() * count / crowd.framesOfAWalk;
    if (std::abs(crowd.CountOf("walks + arrivals") - before - wanted) > count) state.SkipWithError("nobody walks");
}

void MonsterFrame(benchmark::State& state) {
    Run<MonsterMarch<World>>(state);
}
void MonsterFrame_Plain(benchmark::State& state) {
    Run<PlainLoop>(state);
}

}  // namespace

BENCHMARK(MonsterFrame_Plain)->Arg(1000)->Arg(10000);
BENCHMARK(MonsterFrame)->Arg(1000)->Arg(10000);

}  // namespace client
