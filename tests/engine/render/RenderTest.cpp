#include "engine/render/Render.h"

#include "engine/content/AssetKinds.h"
#include "engine/content/Bundle.h"
#include "engine/core/Naming.h"
#include "engine/json/Records.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Light.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/MeshDetail.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderScene.h"
#include "engine/render/StaticBatching.h"
#include "engine/render/image/ImageEffect.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

Strong<Material> Textured(Stage& stage, const Color& color) {
    Strong<Material> material = MakeAsset<Material>(Shader::Find("Texture"));
    material->SetColor("_Color", color);
    return material;
}

TEST(RenderTest, TriangleShowsItsColorOnItsFrontOnly) {
    Stage stage;
    Strong<Mesh> triangle = MakeAsset<Mesh>();
    triangle->SetPositions({{-1, -1, 0}, {-1, 1, 0}, {1, -1, 0}});
    triangle->SetTriangles({0, 1, 2});
    MeshRenderer& shown = stage.Show(*triangle, stage.Plain(Color::red), {0, 0, 2});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.4f, 0.4f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.7f, 0.7f), Color::black));
    EXPECT_TRUE(shown.isVisible());
    shown.transform().Rotate({0, 180, 0});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.6f, 0.4f), Color::black)) << "the back is culled";
    shown.transform().SetLocalScale({-1, 1, 1});
    shown.transform().SetEulerAngles({});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.6f, 0.4f), Color::red)) << "mirrored, it still shows its front";
}

TEST(RenderTest, TransparentColorsBlendInGammaSpace) {
    Stage stage;
    stage.Show(Mesh::quad(), stage.Plain(Color::blue), {0, 0, 2});
    stage.Show(Mesh::quad(), Textured(stage, {1, 0, 0, 0.5f}), {0, 0, 1});
    stage.Frame();
    auto seen = stage.At(0.5f, 0.5f).bytes();
    EXPECT_NEAR(seen[0], 128, 1);
    EXPECT_EQ(seen[1], 0);
    EXPECT_NEAR(seen[2], 127, 1);
}

TEST(RenderTest, DrawOrderFollowsLayerOrderQueueAndDistance) {
    Stage stage;
    MeshRenderer& near = stage.Show(Mesh::quad(), Textured(stage, Color::red), {0, 0, 1.5f});
    MeshRenderer& far = stage.Show(Mesh::quad(), Textured(stage, Color::green), {0, 0, 2});
    auto top = [&] {
        stage.Frame();
        return stage.At(0.5f, 0.5f);
    };
    EXPECT_TRUE(Near(top(), Color::red)) << "the nearer one";
    far.sharedMaterial()->SetQueue(3001);
    EXPECT_TRUE(Near(top(), Color::green)) << "the queue counts before the distance";
    near.SetSortingOrder(1);
    EXPECT_TRUE(Near(top(), Color::red)) << "the order before the queue";
    far.SetSortingLayerName("HUD3D");
    near.SetSortingOrder(std::numeric_limits<int>::max());
    EXPECT_TRUE(Near(top(), Color::green)) << "the layer before the order";
    far.SetSortingLayerName("UIBottom");
    EXPECT_TRUE(Near(top(), Color::red));
    EXPECT_EQ(far.sortingLayerName(), "UIBottom");
}

struct PaintedCanvas : CanvasSource {
    DrawBatch batch;
    bool overlay = false;
    void Collect(const CanvasView& view, DrawList& list) override {
        batch.canvas = view.overlay() ? DrawBatch::Overlay : DrawBatch::OnCamera;
        if (view.overlay() == overlay) list.AddCanvas(batch);
    }
};

TEST(RenderTest, CanvasesAndRenderersAreSortedTogether) {
    Stage stage;
    Strong<Material> green = Textured(stage, Color::green);
    PaintedCanvas canvas;
    canvas.batch.mesh = &Mesh::quad();
    canvas.batch.material = green.get();
    canvas.batch.SetMatrix(Matrix4::Translation({0, 0, 1}));
    CanvasSources::Add(&canvas);
    MeshRenderer& effect = stage.Show(Mesh::quad(), Textured(stage, Color::red), {0, 0, 0.9f});
    effect.SetSortingOrder(-1);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green)) << "an effect below the canvas";
    effect.SetSortingOrder(0);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red)) << "of the same order the renderer comes later";
    stage.Show(Mesh::quad(), stage.Plain(Color::blue), {0, 0, 0.5f});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::blue)) << "a solid thing before both";
    canvas.overlay = true;
    canvas.batch.SetMatrix(Matrix4::TRS({80, 60, 0}, {}, {20, 20, 1}));
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green)) << "over everything, in pixels";
    EXPECT_TRUE(Near(stage.At(0.6f, 0.5f), Color::blue));
}

TEST(RenderTest, CamerasRenderByDepthAfterTargetTextures) {
    Stage stage;
    stage.eye->backgroundColor = Color::green;
    Strong<RenderTexture> texture = MakeAsset<RenderTexture>(32, 32, 24);
    Camera& painter = SceneObject::Create("Painter").AddComponent<Camera>();
    painter.clearFlags = CameraClearFlags::SolidColor;
    painter.backgroundColor = Color::blue;
    painter.SetTargetTexture(texture.get());
    painter.depth = 100;  // Cameras with a target texture still render first.
    painter.cullingMask = 0;
    Strong<Material> screen = Textured(stage, Color::white);
    screen->SetTexture("_MainTex", texture.get());
    stage.Show(Mesh::quad(), screen, {0, 0, 1});
    Camera& corner = SceneObject::Create("Corner").AddComponent<Camera>();
    corner.clearFlags = CameraClearFlags::SolidColor;
    corner.backgroundColor = Color::red;
    corner.viewport = {0.5f, 0.5f, 1, 1};  // The viewport reaches beyond the picture.
    corner.cullingMask = 0;
    corner.depth = 1;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.4f, 0.4f), Color::blue));
    EXPECT_TRUE(Near(stage.At(0.75f, 0.75f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.05f, 0.05f), Color::green));
    corner.SetEnabled(false);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.95f, 0.95f), Color::green));
    corner.SetTargetTexture(texture.get());
    corner.Render();  // A disabled camera renders on request.
    EXPECT_TRUE(Near(texture->Read().At(24, 24), Color::red));
}

TEST(RenderTest, BrokenShadersAndMeshesShowAMagentaStandIn) {
    Stage stage;
    Strong<Shader> head = Shader::From("#pragma shader Test/Head\n#pragma queue soon\n", "Head.glsl");
    EXPECT_THAT(stage.world.TakeComplaints(), ElementsAre(HasSubstr("Head.glsl:2: \"soon\" is none of")));
    Strong<Shader> body = Shader::From(
        "#pragma shader Test/Body\n#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = nothing; }\n");
    Strong<Mesh> mesh = MakeAsset<Mesh>();
    mesh->SetName("torn");
    mesh->SetPositions({{0, 0, 0}});
    mesh->SetTriangles({0, 1, 2});
    stage.Show(Mesh::cube(), MakeAsset<Material>(head.get()), {-1.5f, 0, 5});
    stage.Show(Mesh::cube(), MakeAsset<Material>(body.get()), {0, 0, 5});
    stage.Show(*mesh, stage.Plain(Color::green), {1.5f, 0, 5});
    stage.world.Frames(2);
    mesh->SetTriangles({0, 1, 2});  // The mesh is rewritten, as some effects do in each frame.
    stage.Frame();
    for (float x : {0.3f, 0.5f, 0.7f}) EXPECT_TRUE(Near(stage.At(x, 0.5f), Color::magenta)) << x;
    EXPECT_THAT(stage.world.TakeComplaints(),
                testing::UnorderedElementsAre(AllOf(HasSubstr("Test/Body"), HasSubstr("0:4"), HasSubstr("nothing")),
                                              "mesh \"torn\" can't be drawn: a triangle refers to vertex 1 of only 1"));
    EXPECT_FALSE(body->isSupported());
}

TEST(RenderTest, LayerChangesBeforeCullingTakeEffect) {
    Stage stage;
    MeshRenderer& cube = stage.Show(Mesh::cube(), stage.Plain(Color::red), {0, 0, 3});
    stage.eye->cullingMask = 1 << 5;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black));
    Signal<void(Camera&)>::Listener into([&](Camera&) { cube.sceneObject().SetLayer(5); }),
        back([&](Camera&) { cube.sceneObject().SetLayer(0); });
    Camera::preCull.Add(into);
    Camera::postRender.Add(back);
    stage.Frame();
    Camera::preCull.Remove(into);
    Camera::postRender.Remove(back);
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red));
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black));
}

TEST(RenderTest, RendererDisabledByAPreRenderListenerIsNotDrawn) {
    Stage stage;
    MeshRenderer& gone = stage.Show(Mesh::cube(), stage.Plain(Color::red), {-1, 0, 4});
    MeshRenderer& repainted = stage.Show(Mesh::cube(), stage.Plain(Color::red), {1, 0, 4});
    PropertyBlock block;
    block.SetColor("_Color", Color::blue);
    gone.SetPropertyBlock(&block);
    Camera& mirror = SceneObject::Create("Mirror").AddComponent<Camera>();
    mirror.SetTargetTexture(MakeAsset<RenderTexture>(32, 32, 24).get());
    mirror.SetEnabled(false);
    Signal<void(Camera&)>::Listener change([&](Camera& camera) {
        if (&camera == &mirror) return mirror.SetTargetTexture(nullptr);
        gone.SetEnabled(false);
        gone.SetPropertyBlock(nullptr);
        gone.SetSharedMaterials({});
        repainted.SetSharedMaterials(Materials(9, stage.Plain(Color::green)));
        mirror.Render();  // Rendering another camera applies the changes before the outer camera goes on.
    });
    Camera::preRender.Add(change);
    stage.Frame();
    Camera::preRender.Remove(change);
    EXPECT_TRUE(Near(stage.At(0.35f, 0.5f), Color::black));
    EXPECT_TRUE(Near(stage.At(0.65f, 0.5f), Color::green));
}

TEST(RenderTest, AreaBesideANarrowCameraIsBlack) {
    Stage stage;
    stage.eye->backgroundColor = Color::red;
    stage.Frame();
    stage.eye->viewport = {0, 0.25f, 1, 0.5f};
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.1f), Color::black));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red));
    auto buffer = std::make_shared<CommandBuffer>("painted over");
    buffer->SetTarget(&Render::screen());
    buffer->SetTarget(nullptr);
    buffer->ClearTarget(true, true, Color::green);
    stage.eye->AddCommandBuffer(CameraEvent::AfterOpaque, buffer);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.1f), Color::black)) << "a command buffer returns to the camera's part";
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green));
    buffer->Clear();
    stage.eye->viewport = {0, 0, 1, 1};
    stage.eye->clearFlags = CameraClearFlags::Depth;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black)) << "the last frame must not show through";
}

TEST(RenderTest, LastFrameStaysAfterItsCameraIsDisabled) {
    Stage stage;
    const int samples = std::exchange(Quality::current().antiAliasing, 2);
    stage.eye->backgroundColor = Color::green;
    stage.Frame();
    stage.eye->SetEnabled(false);
    stage.picture = Render::screen().Read();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green));
    Quality::current().antiAliasing = samples;
}

TEST(RenderTest, ReplacementShaderPicksSubShadersByTag) {
    Stage stage;
    Strong<Shader> replacement = Shader::From(R"(#pragma shader Test/Replacement
#pragma tag Kind Good
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(0, 1, 0, 1); }
#pragma subshader
#pragma tag Kind Bad
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(1, 0, 0, 1); })");
    float x = -1.5f;
    for (const char* kind : {"Good", "Bad", "Odd"}) {
        Strong<Material> material = stage.Plain(Color::white);
        material->SetTag("Kind", kind);
        stage.Show(Mesh::cube(), material, {x, 0, 5});
        x += 1.5f;
    }
    stage.eye->SetReplacementShader(replacement.get(), "Kind");
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.3f, 0.5f), Color::green));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.7f, 0.5f), Color::black)) << "no sub-shader matches this tag";
    stage.eye->SetReplacementShader(nullptr);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.7f, 0.5f), Color::white));
}

struct Idle : ImageEffect {
    BOOST_DESCRIBE_CLASS(Idle, (ImageEffect), (), (), ())
};

TEST(RenderTest, ImageEffectsRunInOrderAndIdleOnesPassThrough) {
    Stage stage;
    Register<Idle>("Test.Idle");
    stage.eye->backgroundColor = Color::red;
    stage.eye->sceneObject().AddComponent<Idle>();
    GrayscaleEffect& gray = stage.eye->sceneObject().AddComponent<GrayscaleEffect>();
    stage.eye->sceneObject().AddComponent<Idle>();
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), {0.299f, 0.299f, 0.299f, 1}));
    gray.SetEnabled(false);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red));
}

TEST(RenderTest, ImageEffectChangesOnlyItsCamerasViewport) {
    Stage stage;
    stage.eye->backgroundColor = Color::red;
    Camera& corner = SceneObject::Create("Corner").AddComponent<Camera>();
    corner.clearFlags = CameraClearFlags::Depth;
    corner.viewport = {0.75f, 0.5f, 0.5f, 0.5f};  // The viewport reaches beyond the picture.
    corner.depth = 1;
    corner.sceneObject().AddComponent<GrayscaleEffect>();
    // Each camera shows the square in the middle of its viewport.
    stage.Show(Mesh::quad(), stage.Plain(Color::green), {0, 0, 5});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.1f, 0.9f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.9f, 0.1f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green));
    EXPECT_TRUE(Near(stage.At(0.8f, 0.55f), {0.299f, 0.299f, 0.299f, 1}));
    EXPECT_TRUE(Near(stage.At(0.98f, 0.75f), {0.587f, 0.587f, 0.587f, 1})) << "the effect must not move the picture";
}

TEST(RenderTest, SecondMaterialOfASurfaceIsDrawnOnTop) {
    Stage stage;
    const Strong<Material> later = stage.Plain(Color::red), sooner = stage.Plain(Color::green);
    for (const auto& [first, second, seen] :
         {std::tuple(later, sooner, Color::green), std::tuple(sooner, later, Color::red)}) {
        MeshRenderer& box = stage.Show(Mesh::cube(), first, {0, 0, 3});
        box.SetSharedMaterials({first, second});
        stage.Frame();
        EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), seen));
        DestroyImmediate(box.sceneObject());
    }
}

TEST(RenderTest, MeshMayBeReusedWithFewerSubMeshes) {
    Stage stage;
    const Strong<Mesh> mesh = MakeAsset<Mesh>();
    stage.Show(*mesh, stage.Plain(Color::green), {0, 0, 2});
    mesh->SetPositions({{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}});
    mesh->SetSubMeshCount(2);
    mesh->SetTriangles({0, 1, 2}, 0);
    mesh->SetTriangles({0, 2, 3}, 1);
    stage.Frame();
    mesh->SetSubMeshCount(1);
    mesh->SetPositions({{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}});
    mesh->SetTriangles({0, 1, 2});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.4f, 0.6f), Color::green));
}

TEST(RenderTest, MeshShowsTrianglesThatAreAddedLater) {
    constexpr int strips = 6000;  // With this many triangles, cameras skip the parts of the mesh that are out of view.
    std::vector<Vec3> corners;
    std::vector<int> triangles;
    for (int i = 0; i <= strips; ++i) {
        corners.insert(corners.end(), {{float(i) / 1500 - 2, -1, 0}, {float(i) / 1500 - 2, 1, 0}});
        if (i > 0) triangles.insert(triangles.end(), {i * 2 - 2, i * 2 - 1, i * 2 + 1, i * 2 - 2, i * 2 + 1, i * 2});
    }
    for (const bool often : {false, true}) {
        Stage stage;
        const Strong<Mesh> mesh = MakeAsset<Mesh>();
        if (often) mesh->MarkDynamic();
        mesh->SetPositions(corners);
        mesh->SetTriangles({triangles.begin(), triangles.begin() + std::ssize(triangles) / 2});
        stage.Show(*mesh, stage.Plain(Color::green), {0, 0, 10});
        stage.Frame();
        stage.Frame();
        EXPECT_TRUE(Near(stage.At(0.6f, 0.5f), Color::black));
        mesh->Edit().indices = triangles;
        mesh->SetPart(0, {0, int(triangles.size())});
        stage.Frame();
        EXPECT_TRUE(Near(stage.At(0.6f, 0.5f), Color::green)) << often;
    }
}

TEST(RenderTest, SkinnedMeshStaysVisibleAfterItsRootBoneIsDestroyed) {
    Stage stage;
    const Strong<Mesh> mesh = MakeAsset<Mesh>();
    mesh->SetPositions({{-1, -1, 0}, {0, 1, 0}, {1, -1, 0}});
    mesh->SetTriangles({0, 1, 2});
    mesh->SetBones(std::vector<Vec4>(3, Vec4{1, 0, 0, 0}), std::vector<Vec4>(3));
    mesh->SetBindPoses({Matrix4::identity});
    SceneObject &body = SceneObject::Create("Body"), &bone = SceneObject::Create("Bone", &body.transform()),
                &root = SceneObject::Create("Root");
    SkinnedMeshRenderer& renderer = body.AddComponent<SkinnedMeshRenderer>();
    renderer.SetMesh(mesh.get());
    renderer.SetBones({&bone.transform()});
    renderer.SetRootBone(&root.transform());
    renderer.SetSharedMaterial(stage.Plain(Color::green).get());
    root.transform().SetPosition({0, 0, -50});
    body.transform().SetPosition({0, 0, 4});
    stage.Frame();
    EXPECT_FALSE(renderer.isVisible());
    DestroyImmediate(root);
    stage.Frame();
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green));
}

TEST(RenderTest, BlitKeepsNoReferenceToItsMaterial) {
    Stage stage;
    Strong<Shader> shader = Shader::From(
        "#pragma shader Test/Once\n#pragma vertex screen\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");
    Strong<RenderTexture> target = MakeAsset<RenderTexture>(4, 4);
    Render::Blit(Texture::black(), *target, MakeAsset<Material>(shader.get()).get());
    EXPECT_EQ(target->Read().At(1, 1), Color::white);
    EXPECT_EQ(shader->strongCount(), 1);
}

TEST(RenderTest, CommandBuffersRepeatAndDrawMeshDrawsOnce) {
    Stage stage;
    Strong<Material> red = stage.Plain(Color::red), green = stage.Plain(Color::green);
    auto buffer = std::make_shared<CommandBuffer>("cubes");
    buffer->Draw(Mesh::cube(), Matrix4::Translation({-1, 0, 4}), *red);
    stage.eye->AddCommandBuffer(CameraEvent::AfterOpaque, buffer);
    Render::DrawMesh(Mesh::cube(), Matrix4::Translation({1, 0, 4}), *green);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.35f, 0.5f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.65f, 0.5f), Color::green));
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.35f, 0.5f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.65f, 0.5f), Color::black));
    buffer->Clear();
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.35f, 0.5f), Color::black));
}

TEST(RenderTest, GrabShaderReadsThePictureBehindIt) {
    Stage stage;
    Strong<Shader> negative = Shader::From(R"(#pragma shader Test/Negative
#pragma queue transparent
#pragma grab _Behind
#pragma global texture _Behind
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(1.0 - texture(_Behind, gl_FragCoord.xy * _ScreenSize.zw).rgb, 1); })");
    stage.Show(Mesh::quad(), stage.Plain({1, 0.5f, 0, 1}), {0, 0, 2});
    stage.Show(Mesh::quad(), MakeAsset<Material>(negative.get()), {0.5f, 0, 1});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.55f, 0.5f), {0, 0.5f, 1, 1}));
    EXPECT_TRUE(Near(stage.At(0.45f, 0.5f), {1, 0.5f, 0, 1}));
}

TEST(RenderTest, StaticBatchesDrawTheSameInFewerCalls) {
    NullDevice device(160, 120);
    TestWorld world;
    InstallRender(world, device);
    SceneObject::Create("Eye").AddComponent<Camera>();
    SceneObject& root = SceneObject::Create("Map");
    Strong<Material> material = MakeAsset<Material>(Shader::Find("Color"));
    for (int i = 0; i < 5; ++i) {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetPositions({{0, 0, 0}, {0, 1, 0}, {1, 0, 0}});
        mesh->SetTriangles({0, 1, 2});
        SceneObject& object = SceneObject::Create("Stone", &root.transform());
        object.transform().SetPosition({float(i) * 0.1f, 0, 10});
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.SetMesh(mesh.get());
        renderer.SetSharedMaterial(material.get());
    }
    auto drawn = [&] {
        const int64_t calls = device.drawCalls, indices = device.indices;
        world.Frame(0.02f);
        return std::pair(device.drawCalls - calls, device.indices - indices);
    };
    const auto [calls, indices] = drawn();
    StaticBatching::Combine(root);
    DestroyImmediate(*root.transform().Child(0).GetComponent<MeshRenderer>()->mesh());
    const auto [fewer, same] = drawn();
    EXPECT_EQ(fewer, calls - 4);
    EXPECT_EQ(same, indices);
    root.transform().Child(2).sceneObject().SetActive(false);
    EXPECT_EQ(drawn().second, indices - 3);
}

// How the objects of ShowManyThings() use the material of their kind: all share it, each has an equal copy, or each has
// a copy with a different value. Objects with different values can't share a draw call.
enum class Sharing { One, Copies, Different };

void ShowManyThings(Sharing sharing) {
    auto shader = [](const std::string& head, const std::string& color) {
        return Shader::From(
            "#pragma shader Test/Thing\n#pragma property color _Color\n#pragma property float _Number\n" + head +
            "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = " + color + "; }");
    };
    static const Strong<Shader> lit = shader("", "vec4(Lit(normalize(vNormal), vWorld) * _Color.rgb, 1)"),
                                clear = shader(
                                    "#pragma queue transparent\n#pragma blend alpha\n#pragma zwrite off\n"
                                    "#pragma cull off\n",
                                    "vec4(_Color.rgb * vUv.x, 0.4)");
    const Strong<Material> stone = MakeAsset<Material>(lit.get()), glass = MakeAsset<Material>(clear.get());
    glass->SetColor("_Color", {0.2f, 0.5f, 1, 1});
    const Strong<Mesh> shard = MakeAsset<Mesh>();
    shard->SetPositions({{-0.5f, -0.5f, 0}, {0, 0.5f, 0.2f}, {0.5f, -0.5f, 0}});
    shard->SetNormals({Vec3::back, Vec3::back, Vec3::back});
    shard->SetUvs(0, {{0, 0}, {0.5f, 1}, {1, 0}});
    shard->SetTriangles({0, 1, 2});
    SceneObject::Create("Sun").AddComponent<Light>().transform().SetEulerAngles({40, 30, 0});
    for (int i = 0; i < 24; ++i) {
        SceneObject& object = SceneObject::Create("Thing");
        object.transform().SetPosition({float(i % 6) * 0.7f - 1.8f, float(i / 6) * 0.7f - 1, 3 + float(i % 5) * 0.4f});
        object.transform().SetEulerAngles({float(i) * 20, float(i) * 35, 0});
        object.transform().SetLocalScale({i % 8 == 0 ? -0.8f : 0.8f, 0.6f, 0.7f});
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.SetMesh(i % 3 != 2 ? &Mesh::cube() : i % 2 ? shard.get() : &Mesh::quad());
        renderer.SetSharedMaterial(i % 3 == 2 ? glass.get() : stone.get());
        if (sharing != Sharing::One) renderer.materials();
        if (sharing == Sharing::Different) renderer.material().SetFloat("_Number", float(i));
    }
}

TEST(RenderTest, EqualMaterialsShareDrawCallsWithoutVisibleChange) {
    auto picture = [](Sharing sharing) {
        Stage stage;
        ShowManyThings(sharing);
        stage.Frame();
        return stage.picture.pixels;
    };
    EXPECT_TRUE(picture(Sharing::One) == picture(Sharing::Different));
    EXPECT_TRUE(picture(Sharing::Copies) == picture(Sharing::Different));
    auto drawn = [](Sharing sharing) {
        NullDevice device(160, 120);
        TestWorld world;
        InstallRender(world, device);
        SceneObject::Create("Eye").AddComponent<Camera>().clearFlags = CameraClearFlags::SolidColor;
        ShowManyThings(sharing);
        world.Frame(0.02f);
        return std::pair(device.drawCalls, device.indices);
    };
    const auto [calls, indices] = drawn(Sharing::Different);
    const auto [fewer, same] = drawn(Sharing::One);
    EXPECT_EQ(calls, 24);
    EXPECT_LE(fewer, 2 + 3)
        << "one call each for stones and mirrored stones, three for the panes around the mirrored one";
    EXPECT_EQ(same, indices);
    EXPECT_EQ(drawn(Sharing::Copies), std::pair(fewer, same));
}

// Panes of two shapes are drawn in one call, yet each dissolves by its own height.
TEST(RenderTest, ObjectsInOneDrawCallDissolveFromTheirOwnFoot) {
    Stage stage;
    const Strong<Shader> rising = Shader::From(
        "#pragma shader Rising\n#pragma queue transparent\n#pragma blend alpha\n#pragma vertex standard\n"
        "#pragma fragment\nvoid main() { if (HeightLeft(vWorld, 0.0, 0.0) < 0.0) discard; fragColor = vec4(1); }");
    const Strong<Material> glass = MakeAsset<Material>(rising.get());
    const Strong<Mesh> other = MakeAsset<Mesh>();
    other->SetPositions(Mesh::quad().positions());
    other->SetNormals(Mesh::quad().normals());
    other->SetUvs(0, Mesh::quad().uvs(0));
    other->SetTriangles(Mesh::quad().indices());
    stage.Show(Mesh::quad(), glass, {-0.6f, -0.5f, 3});
    stage.Show(*other, glass, {0.6f, 0.5f, 3});
    stage.Frame();
    const auto at = [&](const Vec3& place) {
        const Vec3 pixels = stage.eye->WorldToScreen(place);
        return stage.picture.At(int(pixels.x), int(pixels.y));
    };
    for (const Vec3& foot : {Vec3{-0.6f, -0.5f, 3}, Vec3{0.6f, 0.5f, 3}}) {
        EXPECT_TRUE(Near(at(foot + Vec3{0, 0.2f, 0}), Color::white));
        EXPECT_TRUE(Near(at(foot - Vec3{0, 0.2f, 0}), Color::black));
    }
}

TEST(RenderTest, DetailLevelsAndPartialCullingSaveTriangles) {
    NullDevice device(160, 120);
    TestWorld world;
    InstallRender(world, device);
    Camera& eye = SceneObject::Create("Eye").AddComponent<Camera>();
    eye.clearFlags = CameraClearFlags::SolidColor;
    auto drawn = [&] {
        const int64_t before = device.indices;
        world.Frame(0.02f);
        return device.indices - before;
    };
    const Strong<Mesh> tree = MakeAsset<Mesh>(), simple = MakeAsset<Mesh>(), ground = MakeAsset<Mesh>();
    tree->SetPositions(Mesh::cube().positions());
    tree->SetTriangles(Mesh::cube().indices());
    simple->SetPositions({{0, 0, 0}, {0, 1, 0}, {1, 0, 0}});
    simple->SetTriangles({0, 1, 2});
    MeshDetail::SetSimpler(*tree, {{simple, 0.1f}});
    SceneObject& object = SceneObject::Create("Tree");
    MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetMesh(tree.get());
    renderer.SetSharedMaterial(MakeAsset<Material>(Shader::Find("Color")).get());
    object.transform().SetPosition({0, 0, 5});
    EXPECT_EQ(drawn(), 36);
    object.transform().SetPosition({0, 0, 10});
    EXPECT_EQ(drawn(), 3);
    Quality::current().lodBias = 2;
    EXPECT_EQ(drawn(), 36) << "with a lodBias of 2, the object counts as twice as large";
    Quality::current().lodBias = 1;

    SkinnedMeshRenderer& body = object.AddComponent<SkinnedMeshRenderer>();
    tree->SetBindPoses({Matrix4::identity});
    body.SetMesh(tree.get());
    body.SetBones({&object.transform()});
    body.SetSharedMaterial(renderer.sharedMaterial());
    renderer.SetEnabled(false);
    EXPECT_EQ(drawn(), 3) << "skinned meshes have detail levels, too";
    object.transform().SetPosition({0, 0, 5});
    EXPECT_EQ(drawn(), 36);
    body.SetEnabled(false);
    renderer.SetEnabled(true);

    MeshDetail::SetSimpler(*tree, {{simple, 0.6f}});
    object.transform().SetLocalScale(Vec3::one * 10);
    EXPECT_EQ(drawn(), 36);
    Quality::current().lodBias = 0.5f;
    EXPECT_EQ(drawn(), 3) << "an object never counts as larger than the picture";
    Quality::current().lodBias = 1;
    object.transform().SetLocalScale(Vec3::one);
    EXPECT_EQ(drawn(), 3);
    MeshDetail::Forget(*tree);
    EXPECT_EQ(drawn(), 36) << "without its simpler meshes, as when the mesh changes";

    constexpr int side = 100;
    std::vector<Vec3> corners;
    std::vector<int> triangles;
    for (int z = 0; z <= side; ++z)
        for (int x = 0; x <= side; ++x) corners.push_back({float(x), -1, float(z)});
    for (int z = 0; z < side; ++z)
        for (int x = 0; x < side; ++x) {
            const int corner = z * (side + 1) + x, above = corner + side + 1;
            triangles.insert(triangles.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
        }
    ground->SetPositions(corners);
    ground->SetTriangles(triangles);
    renderer.SetMesh(ground.get());
    object.transform().SetPosition({-50, 0, -80});
    EXPECT_GT(drawn(), std::ssize(triangles) / 8);
    EXPECT_LT(drawn(), std::ssize(triangles) / 3) << "only the last fifth of the ground lies before the camera";
    const int64_t whole = drawn();
    const Matrix4 window = Matrix4::Ortho(-1000, 1000, -1000, 1000, -5, 5);
    RenderScene::current().SetWindow(renderer.sharedMaterial(), window);
    EXPECT_LT(drawn(), std::ssize(triangles) / 8);
    const Strong<Material> other = renderer.sharedMaterial()->Copy();
    RenderScene::current().SetWindow(other.get(), window);
    EXPECT_EQ(drawn(), whole) << "a window applies only to the material that it was set for";
    RenderScene::current().SetWindow(nullptr, {});
    eye.transform().SetEulerAngles({-80, 0, 0});
    EXPECT_EQ(drawn(), 0);
}

TEST(RenderTest, BrokenMeshDoesNotSpoilItsStaticBatch) {
    Stage stage;
    Strong<Mesh> torn = MakeAsset<Mesh>();
    torn->SetPositions({{0, 0, 0}});
    torn->SetTriangles({0, 1, 70000});
    SceneObject& root = SceneObject::Create("Map");
    float x = -1.5f;
    for (Mesh* mesh : {&Mesh::cube(), torn.get(), &Mesh::cube()}) {
        stage.Show(*mesh, stage.Plain(Color::green), {x, 0, 5}).transform().SetParent(&root.transform());
        x += 1.5f;
    }
    StaticBatching::Combine(root);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.3f, 0.5f), Color::green));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::magenta));
    EXPECT_EQ(stage.world.TakeComplaints().size(), 1u);
}

TEST(RenderTest, LightsReachOnlyTheirLayers) {
    Stage stage;
    RenderSettings::active().ambientLight = Color::black;
    Strong<Shader> shader = Shader::From(
        "#pragma shader Test/Lit\n#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = "
        "vec4(Lit(normalize(vNormal), vWorld), 1); }");
    Strong<Material> material = MakeAsset<Material>(shader.get());
    stage.Show(Mesh::quad(), material, {-0.6f, 0, 2});
    stage.Show(Mesh::quad(), material, {0.6f, 0, 2}).sceneObject().SetLayer(20);
    SceneObject::Create("Sun").AddComponent<Light>([](Light& light) {
        light.color = Color::green;
        light.cullingMask = 1 << 20;
    });
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.3f, 0.5f), Color::black));
    EXPECT_TRUE(Near(stage.At(0.7f, 0.5f), Color::green));
}

TEST(RenderTest, LightmapsOfAddedScenesAreAppended) {
    Stage stage;
    Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name != "added" && name != "other") return nullptr;
        return [] { Lightmaps::Append({{&Texture::white(), nullptr, nullptr}}); };
    });
    Strong<Material> sky = stage.Plain(Color::blue);
    RenderSettings::active().skybox = sky;
    Scenes::Load("other");
    Scenes::Load("added", LoadMode::Added);
    stage.world.Frame(0.02f);
    EXPECT_EQ(sky->strongCount(), 1) << "a scene's skybox is released with the scene";
    EXPECT_EQ(Lightmaps::all().size(), 2u);
    Scenes::Load("other");
    stage.world.Frame(0.02f);
    EXPECT_EQ(Lightmaps::all().size(), 1u) << "a load that replaces everything empties the list first";
}

TEST(RenderTest, ScenesKeepTheirLightmapsWhenOthersUnload) {
    Stage stage;
    AddContentKinds();
    Time::SetRealTime(0);
    Bundle* bundle = Bundle::Open(PackBundle("maps.ab", {{"Cave", "scene", R"({
        "lightmaps": {"mode": "CombinedDirectional", "maps": [{}, {}]},
        "objects": [{"name": "Rock", "components": {"MeshRenderer": {"lightmapIndex": 1}}}, {"name": "Bat", "components": {"MeshRenderer": {}}}]})"}}),
                                  "maps.ab");
    Scenes::Load("Cave");
    Scenes::Load("Cave", LoadMode::Added);
    stage.world.Frame(0.02f);
    EXPECT_EQ(Lightmaps::all().size(), 4u);
    EXPECT_EQ(Lightmaps::mode, LightmapMode::CombinedDirectional);
    auto indexIn = [](size_t scene, size_t root) {
        return Scenes::all()[scene]->roots()[root]->GetComponent<MeshRenderer>()->lightmapIndex();
    };
    EXPECT_EQ(indexIn(0, 0), 1);
    EXPECT_EQ(indexIn(1, 0), 3) << "shifted behind the lightmaps of the first scene";
    EXPECT_EQ(indexIn(1, 1), -1);
    for (int visit = 0; visit < 3; ++visit) {
        Scenes::Unload("Cave");  // Unloads the older of the two scenes with this name.
        stage.world.Frame(0.02f);
        EXPECT_EQ(indexIn(0, 0), visit % 2 ? 1 : 3) << "the scene that stays keeps its lightmap indices";
        Scenes::Load("Cave", LoadMode::Added);
        stage.world.Frame(0.02f);
        EXPECT_EQ(Lightmaps::all().size(), 4u) << "the next scene reuses the free entries";
    }
    bundle->Unload(UnloadAssets::Yes);
    Lightmaps::mode = LightmapMode::NonDirectional;
}

TEST(RenderTest, QualityLevelIsClampedToTheExistingOnes) {
    const int before = Quality::level();
    Quality::SetLevel(99);
    EXPECT_EQ(Quality::level(), int(Quality::names().size()) - 1);
    Quality::SetLevel(-3);
    EXPECT_EQ(Quality::level(), 0);
    Quality::SetLevel(before);
}

TEST(RenderTest, LowTextureQualityBlursTexturesButNotSprites) {
    Stage stage;
    Image stripes(64, 64, Color::black);
    for (int i = 0; i < 64 * 64; i += 2) stripes.Set(i % 64, i / 64, Color::white);
    const Strong<Texture> texture = Texture::From(stripes);
    texture->SetFilter(TextureFilter::Point);
    Strong<Material> paint = MakeAsset<Material>(Shader::Find("Texture"));
    paint->SetTexture("_MainTex", texture.get());
    stage.Show(Mesh::quad(), paint, {0, 0, 0.4f});
    const auto contrast = [&] {
        stage.Frame();
        float least = 1, most = 0;
        for (int x = 70; x < 90; ++x) {
            least = std::min(least, stage.picture.At(x, 60).g);
            most = std::max(most, stage.picture.At(x, 60).g);
        }
        return most - least;
    };
    const int before = std::exchange(Quality::current().textureLimit, 0);
    EXPECT_GT(contrast(), 0.9f);
    Quality::current().textureLimit = 1;
    EXPECT_LT(contrast(), 0.1f) << "at half the resolution, the stripes are gray";
    texture->Write({0, 0, 64, 64}, Image(64, 64, Color::white).pixels);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::white)) << "what is written is seen";
    texture->Write({0, 0, 64, 64}, stripes.pixels);
    EXPECT_LT(contrast(), 0.1f);
    texture->KeepSize();
    EXPECT_GT(contrast(), 0.9f);
    Image table(64, 16, Color::black);  // such as a table of colours
    for (int i = 0; i < 64 * 16; i += 2) table.Set(i % 64, i / 64, Color::white);
    const Strong<Texture> small = Texture::From(table);
    small->SetFilter(TextureFilter::Point);
    paint->SetTexture("_MainTex", small.get());
    EXPECT_GT(contrast(), 0.9f) << "small textures keep their patterns";
    Quality::current().textureLimit = before;
}

TEST(RenderTest, RenderSettingsAreReadFromJson) {
    Stage stage;
    ReadJson(R"({"fog": true, "fogMode": "Linear", "fogEndDistance": 80, "fogColor": {"r": 1, "g": 0.5, "b": 0, "a": 1},
                 "noSuchThing": 7})",
             RenderSettings::active());
    const RenderSettings& settings = RenderSettings::active();
    EXPECT_TRUE(settings.fog);
    EXPECT_EQ(settings.fogMode, FogMode::Linear);
    EXPECT_EQ(settings.fogEndDistance, 80);
    EXPECT_EQ(settings.fogColor, (Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(settings.fogStartDistance, 0) << "settings that the JSON doesn't name stay";
}

}  // namespace
}  // namespace engine
