// A frame with 500 playing effects of three particle systems with 20 particles each; 100 of the effects are moving. The
// baseline is the same particle systems on plain objects that a loop moves in the same way. Nothing is rendered.
#include <benchmark/benchmark.h>

#include "client/effects/flight/EffectMoves.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

// These give 500 × 3 = 1500 particle systems, and with 20 particles each about 30000 living
// particles.
constexpr int effects = 500, flying = 100, systems = 3, particles = 20;
constexpr float step = 0.02f, speed = 1;
const Vec3 way{0, 0, 1000};  // too far to arrive during a measurement

// Rows of 25: effect 26 stands at x = 1, z = 1, and the 500 effects fill 20 rows.
Vec3 PlaceOf(int i) {
    return {float(i % 25), 0, float(i / 25)};
}

// Adds particle systems with about twenty living particles each.
void AddSystems(SceneObject& object) {
    for (int i = 0; i < systems; ++i)
        SceneObject::Create("sparks", &object.transform()).AddComponent<ParticleSystem>([](ParticleSystem& made) {
            // Ten new particles a second that live for two seconds keep about twenty alive.
            made.rateOverTime = particles / 2;
            made.startLifetime = 2;
            made.colorOverLifetime = {{{Color::white, 0}, {Color::red, 1}}, {{1, 0}, {0, 1}}};
            made.sizeOverLifetime = AnimationCurve::Linear(0, 1, 1, 0.2f);
        });
}

// Both benchmarks use this world, so their particles advance in the same phase and by the same
// call.
struct Sky : engine::World {
    Sky() {
        RegisterRenderTypes();
        OnPhase(Phase::Particles, "particles", [] { ParticleSystem::AdvanceAll(); });
    }
};

void Measure(benchmark::State& state, World& world, const SceneObject& sky) {
    // 150 steps of 0.02 are 3 seconds, longer than the particles' life of 2, so their number has
    // settled before the timing starts.
    for (int i = 0; i < 150; ++i) world.Frame(step);
    for (auto _ : state) world.Frame(step);
    for (const ParticleSystem* each : sky.GetComponentsInChildren<ParticleSystem>())
        state.counters["particles"] += each->particleCount();
}

void EffectsFrame(benchmark::State& state) {
    WithEffects<Sky> world;
    world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("spark", [](auto& made) {
        AddSystems(made.sceneObject());
        // Only the template is switched off, after its systems have been added; the effects that
        // count are the ones played below.
        made.sceneObject().SetActive(false);
    }));
    EffectBallisticsConfig straight;
    straight.Paths = {{.IsRotated = false}};
    EffectBallisticsManager::Instance().Add("straight", straight.Save());
    for (int i = 0; i < effects; ++i) {
        EffectObject* effect = world.Play(1, LifeTimeType::Loop);
        effect->transform().SetPosition(PlaceOf(i));
        // Only the first 100 effects get a move; the others stay at their place.
        if (i < flying)
            EffectMoveCreator::Create(*effect, "straight", PlaceOf(i), PlaceOf(i) + way, nullptr, nullptr, 0, 1, speed)
                ->Run();
    }
    Measure(state, world, world.effects->sceneObject());
    // An effect that ended early would make the frames cheaper, so the result is rejected unless
    // all 500 are left.
    if (world.effects->EffectObjectCount() != effects) state.SkipWithError("some have ended");
    EffectBallisticsManager::Release();
}

void PlainSystems(benchmark::State& state) {
    Sky world;
    SceneObject& sky = SceneObject::Create("sky");
    std::vector<Transform*> all;
    for (int i = 0; i < effects; ++i) {
        SceneObject& made = SceneObject::Create("spark", &sky.transform());
        AddSystems(made);
        made.transform().SetPosition(PlaceOf(i));
        all.push_back(&made.transform());
    }
    float passed = 0;
    // The handler refers to local variables, so frames may run only while this function does.
    world.OnPhase(Phase::Update, "flights", [&] {
        passed += step;
        // After the 150 frames of warming up, passed is 3 and the share is 3 / 1000 = 0.003, which
        // puts a flying object 3 units along its way.
        const float share = Evaluate(Ease::Linear, passed * speed / way.length());
        for (int i = 0; i < flying; ++i) all[size_t(i)]->SetPosition(PlaceOf(i) + way * share);
    });
    Measure(state, world, sky);
}

BENCHMARK(PlainSystems);
BENCHMARK(EffectsFrame);

}  // namespace
}  // namespace client
