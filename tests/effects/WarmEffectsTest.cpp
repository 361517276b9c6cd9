// Once everything is loaded, playing and ending an effect must not allocate memory.
#include "engine/render/RenderTypes.h"
#include "tests/CountAllocations.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

TEST(WarmEffectsTest, PlayingAndEndingEffectsAllocatesNothing) {
    EffectWorld world;
    RegisterRenderTypes();
    world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("a spark with a long name", [](auto& made) {
        for (int i = 0; i < 3; ++i)
            SceneObject::Create("system", &made.transform()).template AddComponent<ParticleSystem>();
    }));
    // A failing ASSERT returns from this lambda only. The effect must be gone one frame after it
    // is stopped, or within ten frames after it is put to sleep.
    const auto live = [&](bool fades) {
        EffectObject* effect = world.Play(1);
        ASSERT_TRUE(effect);
        world.Frames(3);
        ASSERT_TRUE(effect->hasRenderObject());
        fades ? world.effects->SleepEffect(effect->Handle()) : world.effects->StopEffect(effect->Handle());
        world.Frames(fades ? 10 : 1);
        ASSERT_EQ(world.effects->EffectObjectCount(), 0);
    };
    // Odd rounds put the effect to sleep and even rounds stop it, ten of each, so what either path
    // allocates on first use is spent before the counter is read.
    for (int i = 0; i < 20; ++i) live(i % 2);
    const int64_t before = allocations;
    for (int i = 0; i < 20; ++i) live(i % 2);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace
}  // namespace client
