// Once everything is loaded, a frame with moving and fading overhead displays must not allocate memory.
#include "client/hud/world/HUD3DComponentManager.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "tests/CountAllocations.h"
#include "tests/engine/ui/TestScreen.h"
#include "tests/hud/Crowd.h"

namespace client {
namespace {

TEST(WarmFramesTest, MovingDisplaysAndFloatingTextsAllocateNothing) {
    TestScreen screen;
    Tweens::Install(screen.world);
    Crowd crowd(200);
    screen.world.Frame(Crowd::step);
    for (int i = 0; i < 200; ++i) crowd.Step();
    const int64_t before = allocations;
    for (int i = 0; i < 60; ++i) crowd.Step();
    EXPECT_EQ(allocations - before, 0);
}

TEST(WarmFramesTest, FadingWorldDisplaysAllocateNothing) {
    TestScreen screen;
    Tweens::Install(screen.world);
    Crowd crowd(200);
    PoolManager::Create(PreDefinedSpawnPools::HUD3D, nullptr,
                        [](SpawnPool& pool) { pool.prefabPoolType = PrefabPoolType::NoneOperation; });
    SceneObject& templates = SceneObject::Create("templates");
    templates.SetActive(false);
    SceneObject& sign = SceneObject::Create("sign", &templates.transform());
    Transform& root = SceneObject::Create("root", &sign.transform()).transform();
    sign.AddComponent<HUD3DComponent>([&](HUD3DComponent& made) {
        made.m_BillboardRoot = made.m_LayoutRoot = &root;
        HUD3D_ComponentInfo name;
        name.name = "name";
        name.type = HUD3D_ComponentType::TextMeshPro;
        name.comp = &SceneObject::Create("name", &root).AddComponent<TextMeshRenderer>();
        made.transforms = {name};
    });
    auto& manager =
        SceneObject::Create("manager").AddComponent<HUD3DComponentManager>([&](HUD3DComponentManager& made) {
            made.HUDPrefabIDList = {{1, &sign, -1}};
            made.m_DistanceAlphaCurve = AnimationCurve::Linear(0, 1, 60, 0);
            made.scaleForFovCurve = AnimationCurve::Constant(0, 180, 1);
        });
    for (Crowd::Walker& each : crowd.walkers) {
        HUD3DComponent* made = HUD3DComponentManager::LinkActor(each, 1);
        made->SetCull(false);
        made->SetName("Wolf 12", false);
    }
    int64_t taken = 0;
    for (int i = 0; i < 40; ++i) {
        crowd.Walk();
        const int64_t before = allocations;
        manager.LateUpdate();
        TextMeshRenderer::UpdateAll();
        taken = allocations - before;
    }
    EXPECT_EQ(taken, 0);
}

}  // namespace
}  // namespace client
