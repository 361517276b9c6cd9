// Post-processing and special cameras, checked by the pixels of the result.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/image/BrightnessContrastGammaEffect.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/rig/CameraPostProcessing.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct PictureTest : testing::Test {
    Stage stage{200, 200};
    PictureTest() { Physics::Install(stage.world); }

    // Adds a white square in the middle; it grows with the distance, so that it always fills the same part of the
    // picture.
    MeshRenderer& Square(float away = 5) {
        MeshRenderer& square = stage.Show(Mesh::quad(), stage.Plain(Color::white), {0, 0, away});
        square.transform().SetLocalScale(Vec3::one * (away * 0.23f));
        return square;
    }
    // Returns how many pixels are neither white nor black at the square's right edge.
    int EdgeWidth() {
        int width = 0;
        for (int x = 100; x < 200; ++x) {
            const float light = stage.picture.At(x, 100).r;
            width += light > 0.03f && light < 0.97f;
        }
        return width;
    }
};

TEST_F(PictureTest, GaussianBlurSoftensEdgesButNotFlatAreas) {
    Square();
    auto& blur = stage.eye->sceneObject().AddComponent<GaussianBlurEffect>();
    blur.downscaling = 2;
    blur.passes = 2;
    blur.amount = 0;
    stage.Frame();
    const int sharp = EdgeWidth();
    blur.amount = 1;
    stage.Frame();
    EXPECT_GE(EdgeWidth(), sharp + 6);
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::white));
    EXPECT_TRUE(Near(stage.At(0.05f, 0.5f), Color::black));
}

TEST_F(PictureTest, RadialBlurDarkensOnlyTheCorners) {
    stage.eye->backgroundColor = Color::white;
    auto& blur = stage.eye->sceneObject().AddComponent<RadialBlurEffect>();
    for (const float strength : {0.01f, 0.1f, 0.5f, 1.0f}) {
        SCOPED_TRACE(strength);
        blur.strength = strength;
        stage.Frame();
        EXPECT_GT(stage.At(0.5f, 0.5f).r, 0.97f);
        EXPECT_GT(stage.At(0.02f, 0.5f).r, 0.8f) << "the middle of an edge";
        EXPECT_NEAR(stage.At(0.01f, 0.01f).r, strength < 0.1f ? 0.965f : 0.65f, 0.03f) << "35 percent darker";
    }
    blur.enableVignette = false;
    stage.Frame();
    EXPECT_GT(stage.At(0.01f, 0.01f).r, 0.97f);
}

TEST_F(PictureTest, BrightnessContrastAndGammaApplyInThisOrder) {
    stage.eye->backgroundColor = {0.25f, 0.5f, 0.75f, 1};
    auto& tone = stage.eye->sceneObject().AddComponent<BrightnessContrastGammaEffect>();
    tone.contrast = 1;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), {0, 0.5f, 1, 1}));
    tone.contrast = 0;
    tone.brightness = 0.1f;
    tone.gamma = 2;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), {std::sqrt(0.35f), std::sqrt(0.6f), std::sqrt(0.85f), 1}));
}

TEST_F(PictureTest, VignetteDarkensEdgesAndBloomSpreadsLight) {
    Square();
    stage.eye->backgroundColor = {0.2f, 0.2f, 0.2f, 1};
    Strong<PostProcessProfile> profile = MakeAsset<PostProcessProfile>();
    stage.eye->sceneObject().AddComponent<PostProcessLayer>().globalProfile = profile;
    stage.Frame();
    const Color corner = stage.At(0.02f, 0.02f), beside = stage.At(0.7f, 0.5f);
    profile->vignette.emplace().enabled.value = true;
    profile->vignette->intensity.value = 0.45f;
    stage.Frame();
    EXPECT_LT(stage.At(0.02f, 0.02f).r, corner.r * 0.5f);
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::white));
    stage.eye->viewport.height = 0.5f;
    stage.Frame();
    EXPECT_TRUE(Near(stage.picture.At(145, 50), stage.picture.At(100, 95))) << "round in wide pictures, too";
    stage.eye->viewport.height = 1;
    profile->vignette->enabled.value = false;
    profile->bloom.emplace().enabled.value = true;
    profile->bloom->intensity.value = 2;
    profile->bloom->threshold.value = 0.5f;
    stage.Frame();
    EXPECT_GT(stage.At(0.65f, 0.5f).r, beside.r + 0.05f);
    EXPECT_TRUE(Near(stage.At(0.02f, 0.02f), corner, 0.06f));
}

TEST_F(PictureTest, DepthOfFieldBlursOnlyWhatIsOutOfFocus) {
    Square(5);
    Strong<PostProcessProfile> profile = MakeAsset<PostProcessProfile>();
    stage.eye->sceneObject().AddComponent<PostProcessLayer>().globalProfile = profile;
    stage.Frame();
    const int sharp = EdgeWidth();
    profile->depthOfField.emplace().enabled.value = true;
    profile->depthOfField->focalLength.value = 120;
    profile->depthOfField->aperture.value = 1;
    profile->depthOfField->focusDistance.value = 5;
    stage.Frame();
    EXPECT_LE(EdgeWidth(), sharp + 2);
    profile->depthOfField->focusDistance.value = 1.5f;
    stage.Frame();
    EXPECT_GE(EdgeWidth(), sharp + 4);
}

TEST_F(PictureTest, PostProcessVolumesBlendByPlaceAndPriority) {
    auto profile = [](float intensity) {
        Strong<PostProcessProfile> made = MakeAsset<PostProcessProfile>();
        made->vignette.emplace().enabled.value = true;
        made->vignette->intensity.value = intensity;
        made->vignette->center.overrideState = false;
        return made;
    };
    auto& layer = stage.eye->sceneObject().AddComponent<PostProcessLayer>();
    auto& detector = stage.eye->sceneObject().AddComponent<ActiveVolumeDetector>();
    stage.Frame();
    EXPECT_FALSE(layer.enabled()) << "the layer is off while no volume applies";
    SceneObject& cave = SceneObject::Create("cave");
    cave.AddComponent<BoxCollider>().size = Vec3::one * 10;
    cave.GetComponent<BoxCollider>()->Rebuild();
    auto& dark = cave.AddComponent<PostProcessVolume>();
    dark.profile = profile(1);
    dark.priority = 2;
    dark.blendDistance = 4;
    auto& everywhere = SceneObject::Create("weather").AddComponent<PostProcessVolume>();
    everywhere.isGlobal = true;
    everywhere.profile = profile(0.2f);
    for (const auto& [x, intensity] : {std::pair(0.0f, 1.0f), {7.0f, 0.6f}, {20.0f, 0.2f}}) {
        stage.eye->transform().SetPosition({x, 0, 0});
        EXPECT_NEAR(layer.Settings().vignette.intensity.value, intensity, 1e-4f) << x;
    }
    stage.Frame();
    EXPECT_TRUE(layer.enabled());
    detector.enablePostProcessLayer = false;
    stage.Frame();
    EXPECT_FALSE(layer.enabled());

    stage.eye->sceneObject().AddComponent<CameraBrain>();
    auto& close = SceneObject::Create("close").AddComponent<VirtualCamera>();
    close.sceneObject().AddComponent<CameraPostProcessing>().profile = profile(0.7f);
    stage.Frame();
    EXPECT_NEAR(layer.Settings().vignette.intensity.value, 0.7f, 1e-4f);
}

TEST_F(PictureTest, ObliqueProjectionClipsAtItsPlane) {
    Square(5);
    // The plane is given in the camera's space, where the camera looks along -z.
    const Vec3 point{0, 0, -6}, normal = Vec3{0.2f, 0, -1}.normalized();
    const Vec4 behindIt{normal.x, normal.y, normal.z, -Dot(normal, point)};
    const Matrix4 oblique = stage.eye->ObliqueProjection(behindIt);
    const Vec4 onPlane = oblique * Vec4{point.x, point.y, point.z, 1};
    EXPECT_NEAR(onPlane.z / onPlane.w, -1, 1e-4f) << "the plane is the near one";
    stage.eye->SetProjection(oblique);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black)) << "the square lies before the clipping plane";
    const Vec4 before{normal.x, normal.y, normal.z, -Dot(normal, Vec3{0, 0, -4})};
    stage.eye->SetProjection(std::nullopt);
    stage.eye->SetProjection(stage.eye->ObliqueProjection(before));
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::white));
}

TEST_F(PictureTest, ReflectionProbeCapturesAllSidesForASkybox) {
    const std::vector<std::pair<Vec3, Color>> around{{Vec3::right, Color::red},      {Vec3::left, Color::green},
                                                     {Vec3::up, Color::blue},        {Vec3::down, Color::white},
                                                     {Vec3::forward, Color::yellow}, {Vec3::back, Color::cyan}};
    for (const auto& [way, color] : around)
        stage.Show(Mesh::cube(), stage.Plain(color), way * 10).transform().SetLocalScale(Vec3::one * 8);
    auto& probe = SceneObject::Create("probe").AddComponent<ReflectionProbe>();
    const int picture = probe.RenderProbe();
    for (int i = 0; i < 6; ++i) {
        EXPECT_FALSE(probe.IsFinishedRendering(picture));
        stage.Frame();
        probe.RenderProbe();  // Requesting another picture in each frame must not delay the first.
    }
    ASSERT_TRUE(probe.IsFinishedRendering(picture));
    stage.eye->cullingMask = 0;  // The camera now draws nothing but the sky.
    stage.eye->clearFlags = CameraClearFlags::Skybox;
    auto& sky = stage.eye->sceneObject().AddComponent<Skybox>();
    sky.material = MakeAsset<Material>(Shader::Find("Sky/Panorama"));
    sky.material->SetTexture("_Tex", probe.texture());
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        if (isAnew) NullDevice();  // another device makes all GPU ids invalid
        for (int i = 0; i < 6; ++i) stage.Frame();
        for (const auto& [way, color] : around) {
            stage.eye->transform().SetRotation(Quat::LookRotation(way, way.y == 0 ? Vec3::up : Vec3::forward));
            stage.Frame();
            EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), color)) << way.x << " " << way.y << " " << way.z;
        }
    }
}

}  // namespace
}  // namespace engine
