// The content's shaders, global shader values, and colours of single renderers.
#include "client/render/MaterialPropertyBlockColor.h"
#include "client/render/MeshInstanceDrawer.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/render/image/VintageEffect.h"
#include "client/render/shader/ColorfulFXResources.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/live/MapManager.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "tests/assets/BundleWorld.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

// Checks shaders from the bundle to the picture: which shaders and keywords a load registers, how
// global values from several owners cover each other, and what image effects, instanced meshes and
// single renderers' colours do. The package tests build a bundle whose shader files are this text
// behind a name line, load it through PackageWorld and query the shader classes. Those classes
// keep static state, so PackageWorld resets them before and after. The pixel tests set up a
// RenderingWorld, draw and read single points.
constexpr const char* body = "#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }";

struct PackageWorld : BundleWorld {
    PackageWorld() {
        RegisterRenderTypes();
        AddRenderKinds();
        RegisterRenderingTypes();
        RegisterSceneTypes();
        ShaderManager::Release();
        ShaderHelper::Forget();
    }
    ~PackageWorld() {
        ShaderHelper::Forget();
        ShaderManager::Release();
        ShaderHelper::globalShaderMinimumQuality = 1;
    }
    // Waits until the request is done, which doesn't mean success: the test without a bundle gets
    // through here as well. Callers have to check for the shaders themselves.
    void LoadShaders() {
        const ShaderLoadRequest request = ShaderManager::Instance().LoadShader("shaders.ab", 2);
        EXPECT_TRUE(RunUntil([&] { return request.isDone(); }));
    }
};

TEST(ShaderPackageTest, ShadersAreRegisteredWithTheChosenDetailLevel) {
    PackageWorld world;
    world.Add("shaders.ab", {{"ShaderLoader", "data",
                              R"({"CustomShaders.ShaderLoader": {
                                  "m_runtimeShaders": ["Stone", "Missing", "Ghost"],
                                  "m_TransparentShaderMapping": [{"name": "Test/Stone", "shader": "Ghost"}],
                                  "m_ShaderQuality": [{"disableKeyword": ["FINE"]}, {}, {"enableKeyword": ["FINE"]}]}})",
                              "CustomShaders.ShaderLoader"},
                             {"Stone", "shader", std::string("#pragma shader Test/Stone\n") + body},
                             {"Ghost", "shader", std::string("#pragma shader Test/Ghost\n") + body}});
    world.StartBundles();
    // Chosen before the shaders exist; the load has to apply it, or FINE would be off below.
    ShaderHelper::SetSceneShaderDetialLevel(2);
    world.LoadShaders();
    ASSERT_TRUE(ShaderManager::Find("Test/Stone"));
    EXPECT_EQ(ShaderManager::Find("Test/None", "Test/Ghost"), ShaderManager::Find("Test/Ghost"));
    // Only the start of the mapped name Test/Stone is given, so a partial name must be enough.
    EXPECT_EQ(ShaderHelper::FindTransparentShader("Test/Sto"), ShaderManager::Find("Test/Ghost"));
    EXPECT_TRUE(Shader::IsKeywordEnabled("FINE"));
    EXPECT_TRUE(Shader::IsKeywordEnabled("SHADER_RELEASE"));
    ShaderHelper::SetSceneShaderDetialLevel(0);
    EXPECT_FALSE(Shader::IsKeywordEnabled("FINE"));
    MapManager& map = MapManager::Instance();
    // False takes the map off the screen, so the index goes from the chosen 0 to 2; the push with
    // true gives 0 back.
    map.PushMapCamera(CameraStateType::CutScene, false);
    EXPECT_TRUE(ShaderHelper::GetEnabledKeywordOfCurrentQuality("FINE"))
        << "what replaces the map on the screen must use the best detail level";
    map.PushMapCamera(CameraStateType::CutScene, true);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0);
    map.PushCameraFromBehaviourTree(map, false);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0)
        << "a creature's own camera shows the map and must use its level";
    // Both windows use one camera type, so they must be tracked by number: window 1 keeps the
    // index at 2 after window 2 gives the map back.
    for (const int window : {1, 2}) map.PushMapCamera(CameraStateType::BlurScreenShot, window, false);
    map.PushMapCamera(CameraStateType::BlurScreenShot, 2, true);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 2) << "the other window is still open";
    map.PopMapCamera(CameraStateType::BlurScreenShot, 1);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0);
    ShaderHelper::EnableHighEffectModel(true);
    map.PopMapCamera(CameraStateType::Loading);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0)
        << "the level that a script has set must end with the next map";
    world.TakeComplaints();
}

TEST(ShaderPackageTest, StartUpContinuesWithoutTheShaderBundle) {
    PackageWorld world;
    world.StartBundles();
    // No bundle was added, so the request must become done without any shaders instead of waiting
    // forever.
    world.LoadShaders();
    EXPECT_FALSE(ShaderManager::Instance().IsLoadFinish());
    EXPECT_THAT(world.TakeComplaints(), testing::Contains(HasSubstr("start-up continues without them")));
}

TEST(GlobalShaderValuesTest, LatestGlobalValueAppliesUntilItsOwnerIsDestroyed) {
    auto map = std::make_unique<GlobalShaderValues>(), stage = std::make_unique<GlobalShaderValues>();
    map->SetFloat("_Test", 1);
    map->SetKeyword("TEST", true);
    stage->SetFloat("_Test", 2);
    stage->SetKeyword("TEST", true);
    // Writing again doesn't bring map to the front: stage came second, so its 2 still covers the
    // 3. The 3 is kept, though, and appears once stage is gone.
    map->SetFloat("_Test", 3);
    EXPECT_EQ(Shader::globals().GetFloat("_Test"), 2);
    stage.reset();
    EXPECT_EQ(Shader::globals().GetFloat("_Test"), 3);
    EXPECT_TRUE(Shader::IsKeywordEnabled("TEST"));
    map.reset();
    EXPECT_FALSE(Shader::globals().Has("_Test"));
    EXPECT_FALSE(Shader::IsKeywordEnabled("TEST"));
}

TEST(ShaderUpdaterTest, ShaderTimeRestartsAfterItsMaximum) {
    RenderingWorld stage;
    auto& clock = stage.Put<ShaderUpdater>([](ShaderUpdater& made) { made.m_MaxTime = 1.5f; });
    stage.Frame(1);
    // The vector holds the time t as t/20, t, 2t and 3t, here with t = 1.
    EXPECT_EQ(Shader::globals().GetVector("_MobileTime"), (Vec4{0.05f, 1, 2, 3}));
    clock.m_LocalTimeScale = 2;
    // At double speed the time would be 1 + 2 × 1 = 3, which is past 1.5, so it reads 0.
    stage.Frame(1);
    EXPECT_EQ(Shader::globals().GetVector("_MobileTime").y, 0);
}

TEST(BloomTest, PictureTurnsGreyAsSoonAsTheEffectIsAdded) {
    RenderingWorld stage;
    stage.eye->backgroundColor = {0.2f, 0.8f, 0.4f, 1};
    auto& bloom = stage.eye->sceneObject().AddComponent<Bloom_ImageEffect>();
    bloom.SetIsGray(true);
    bloom.SetGrayLerpValue(1);
    stage.Frame();
    const Color seen = stage.At(0.5f, 0.5f);
    // A black picture would pass the next check, and the untouched background has a red of only
    // 0.2.
    EXPECT_GT(seen.r, 0.3f);
    EXPECT_TRUE(Near(seen, {seen.g, seen.g, seen.g, 1}));
}

TEST(EffectMomentTest, EdgesOfThePictureDarkenWithoutChangingTheirColour) {
    RenderingWorld stage;
    const Strong<Material> moment = MakeAsset<Material>(ShaderManager::Find("ImageEffect/EffectMoment"));
    for (const char* keyword : {"_RADIALBLURMODE_VIGNETTE", "_CHROMATICMODE_VIGNETTE"}) moment->EnableKeyword(keyword);
    for (const char* factor : {"_Factor", "_Chromatic_Factor"}) moment->SetFloat(factor, 1);
    Render::Blit(Texture::white(), Render::screen(), moment.get());
    const Color corner = Render::screen().Read().At(0, 0);
    EXPECT_LT(corner.g, 0.8f);
    EXPECT_TRUE(Near(corner, {corner.g, corner.g, corner.g, 1}));
}

TEST(VintageTest, ColourFilterUsesItsOwnOrTheChosenLookupTable) {
    RenderingWorld stage;
    stage.eye->backgroundColor = {0.2f, 0.8f, 0.4f, 1};
    auto& vintage = stage.eye->sceneObject().AddComponent<VintageEffect>();
    stage.Frame();
    const Color old = stage.At(0.5f, 0.5f);
    EXPECT_GT(old.r, old.g + 0.02f);
    EXPECT_GT(old.g, old.b + 0.05f);

    // A colour lookup table with two steps per channel. It rotates the colours: blue becomes red, red becomes green,
    // green becomes blue.
    std::vector<uint8_t> turned;
    // The 4 × 2 picture is two squares side by side, one per blue step; red runs to the right
    // within a square and green picks the row. Pixels are stored row by row, so the loops must
    // nest in this order.
    for (int green : {0, 255})
        for (int blue : {0, 255})
            for (int red : {0, 255})
                for (int each : {blue, red, green, 255}) turned.push_back(uint8_t(each));
    Strong<Texture> look = Texture::From(PixelFormat::Rgba8, 4, 2, turned);
    look->SetName("Turned");
    stage.Put<ColorfulFXResources>([&](ColorfulFXResources& made) { made.m_InstagramFast = {look}; });
    vintage.filter = "Turned";
    stage.Frame();
    // The background (0.2, 0.8, 0.4) takes its new red from blue, green from red and blue from
    // green.
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), {0.4f, 0.2f, 0.8f, 1}));
    vintage.amount = 0;
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), stage.eye->backgroundColor));
}

TEST(InstancesTest, EachInstanceHasItsColourAndSurplusOnesAreDropped) {
    RenderingWorld stage;
    stage.eye->transform().SetPosition({0, 0, -5});
    // Adds both instanced values, so one pixel shows whether both arrived: red plus (0, 1, 0) must
    // give yellow.
    Strong<Shader> shader = Shader::From(R"(#pragma shader Test/Copies
#pragma property color _TintColor
#pragma property vector _Tail
#pragma instanced _TintColor _Tail
varying vec3 vTint;
#pragma vertex
void main() { vTint = _TintColor.rgb + _Tail.rgb; gl_Position = _ViewProjection * WorldPosition(); }
#pragma fragment
void main() { fragColor = vec4(vTint, 1); })");
    Strong<Material> material = MakeAsset<Material>(shader.get());
    // Three copies are pushed into this room for two, at x = -1.5, 0 and 1.5; the third must be
    // ignored and not replace an earlier one.
    MeshInstanceDrawerBuffer copies(2);
    copies.enabled = true;
    copies.colorPropID = PropertyId("_TintColor");
    copies.vectorPropID = PropertyId("_Tail");
    for (int i = 0; i < 3; ++i)
        copies.Push(Mesh::cube(), *material, Matrix4::Translation({float(i) * 1.5f - 1.5f, 0, 0}),
                    i == 0 ? Color::red.vec4() : Color::blue.vec4(), i == 0 ? Vec4{0, 1, 0, 0} : Vec4{});
    copies.Draw();
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.27f, 0.5f), {1, 1, 0, 1}));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::blue));
    EXPECT_TRUE(Near(stage.At(0.73f, 0.5f), Color::black)) << "the buffer only has room for two";
}

TEST(InstancesTest, ColourSetterOfADestroyedRendererDoesNothing) {
    RenderingWorld stage;
    Renderer& renderer = stage.Show(Mesh::cube(), stage.Plain(Color::white), {});
    std::unique_ptr<MaterialPropertyBlockColor> fade = MaterialPropertyBlockColor::Get();
    PropertyBlock block;
    fade->renderer = &renderer;
    EXPECT_FALSE(fade->SetLerpColor(block, 1)) << "the property hasn't been set yet";
    fade->nameId = PropertyId("_Color");
    fade->endColor = Color::red;
    // A step of 2 is past the end, so the result must stop at endColor.
    EXPECT_TRUE(fade->SetLerpColor(block, 2));
    // Refills the block from the renderer, so the check covers what was applied there.
    renderer.GetPropertyBlock(block);
    EXPECT_EQ(block.GetColor("_Color"), Color::red);
    DestroyImmediate(renderer);
    EXPECT_FALSE(fade->SetColor(block, Color::red));
    MaterialPropertyBlockColor::Recycle(std::move(fade));
}

}  // namespace
}  // namespace client
