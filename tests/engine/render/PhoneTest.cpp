// What a phone's graphics chip moves to main memory and back for a frame, and that the picture doesn't need the rest.
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct PhoneTest : testing::TestWithParam<bool> {
    QualityLevel quality = Quality::current();
    PhoneTest() { Quality::current().antiAliasing = 4; }
    ~PhoneTest() override { Quality::current() = quality; }
};

struct PhoneStage : Stage {
    static constexpr int side = 100;
    explicit PhoneStage(bool averagesOnChip) : Stage(side, side, averagesOnChip) {
        Show(Mesh::cube(), Plain(Color::red), {0, 0, 5});
        Frame();
    }
    // Returns how often the picture's size in bytes is moved in a frame.
    double Traffic() {
        driver.TakeMegabytes();
        world.Frame(0.02f);
        return driver.TakeMegabytes() * 1e6 / (side * side * 4);
    }
};

TEST_P(PhoneTest, OnlyTheImageIsMovedToMainMemory) {
    const bool averagesOnChip = GetParam();
    PhoneStage stage(averagesOnChip);
    // Without the extension, the four samples of each pixel are written and read again to average them.
    const double picture = averagesOnChip ? 1 : 4 + 4 + 1;
    EXPECT_DOUBLE_EQ(stage.Traffic(), picture);
    stage.eye->viewport = {0.2f, 0, 0.8f, 1};
    EXPECT_DOUBLE_EQ(stage.Traffic(), picture) << "the rest of the screen is cleared";
    stage.eye->viewport = {0, 0, 1, 1};
    SceneObject::Create("Window").AddComponent<Camera>([](Camera& made) {
        made.clearFlags = CameraClearFlags::Depth;
        made.depth = 1;
    });
    EXPECT_DOUBLE_EQ(stage.Traffic(), picture) << "both cameras draw in one pass";
    const Strong<RenderTexture> mirror = MakeAsset<RenderTexture>(PhoneStage::side, PhoneStage::side, 24);
    SceneObject::Create("Mirror").AddComponent<Camera>().SetTargetTexture(mirror.get());
    stage.Frame();
    EXPECT_DOUBLE_EQ(stage.Traffic(), picture + 1) << "the mirror's depth buffer isn't needed afterwards";
    SceneObject::Create("Sun").AddComponent<Light>().shadows = LightShadows::Hard;
    const double withShadows = stage.Traffic();
    EXPECT_GT(withShadows, picture + 1);
    SceneObject::Create("Background").AddComponent<Camera>([](Camera& made) {
        made.depth = -1;
        made.cullingMask = 0;
    });
    EXPECT_DOUBLE_EQ(stage.Traffic(), withShadows) << "the next camera clears what this one has drawn";
}
INSTANTIATE_TEST_SUITE_P(Drivers, PhoneTest, testing::Bool());

TEST_F(PhoneTest, ScriptsCanDrawOverTheLastFrame) {
    for (const bool averagesOnChip : {false, true}) {
        PhoneStage stage(averagesOnChip);
        stage.Show(Mesh::cube(), stage.Plain(Color::blue), {2, 0, 5}).sceneObject().SetLayer(4);
        stage.eye->cullingMask = 1 << 4;
        stage.eye->clearFlags = CameraClearFlags::Nothing;
        stage.eye->Render();
        stage.picture = Render::screen().Read();
        EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red)) << "the last frame is still there";
        EXPECT_TRUE(Near(stage.At(0.85f, 0.5f), Color::blue));
    }
}

// Where the depth is copied, some phones average the samples of a pixel. The sky's edges would no longer be smooth.
TEST(PhoneDepthTest, SkyIsDrawnBeforeTheDepthIsCopied) {
    struct : NullDevice {
        int64_t drawnBefore = 0;
        void CopyDepth(GpuId, GpuId) override { drawnBefore = drawCalls; }
    } device;
    TestWorld world;
    InstallRender(world, device);
    SceneObject::Create("Eye").AddComponent<Camera>().depthTexture = true;
    world.Frame(0.02f);
    EXPECT_EQ(device.drawnBefore, 1);
}

}  // namespace
}  // namespace engine
