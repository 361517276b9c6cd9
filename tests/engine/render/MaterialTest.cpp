#include "engine/render/Material.h"

#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

const char* const showValue = R"(#pragma shader Test/Value
#pragma property float _Value 0.2
#pragma keywords _FULL
#pragma vertex standard
#pragma fragment
void main() {
#ifdef _FULL
    fragColor = vec4(1, 1, 1, 1);
#else
    fragColor = vec4(_Value, 0, 0, 1);
#endif
})";

struct MaterialTest : testing::Test {
    Stage stage;
    Strong<Shader> shader = Shader::From(showValue);
    Strong<Material> material = MakeAsset<Material>(shader.get());
    MeshRenderer& renderer = stage.Show(Mesh::cube(), material, {0, 0, 2});
    float Red() {
        stage.Frame();
        return stage.At(0.5f, 0.5f).r;
    }
};

TEST_F(MaterialTest, PropertyBlockOverridesMaterialThenGlobalsThenShader) {
    EXPECT_NEAR(Red(), 0.2f, 0.01f);
    EXPECT_FLOAT_EQ(material->GetFloat("_Value"), 0.2f);
    Shader::globals().SetFloat("_Value", 0.4f);
    EXPECT_NEAR(Red(), 0.4f, 0.01f);
    material->SetFloat("_Value", 0.6f);
    EXPECT_NEAR(Red(), 0.6f, 0.01f);
    PropertyBlock block;
    block.SetFloat("_Value", 0.8f);
    renderer.SetPropertyBlock(&block);
    EXPECT_NEAR(Red(), 0.8f, 0.01f);
    block.SetFloat("_Value", 1);
    EXPECT_NEAR(Red(), 0.8f, 0.01f) << "the renderer holds a copy of the block";
    block.SetFloat("_Other", 1);
    renderer.GetPropertyBlock(block);
    EXPECT_FLOAT_EQ(block.GetFloat("_Value"), 0.8f);
    EXPECT_FALSE(block.Has("_Other")) << "GetPropertyBlock replaces what the block held";
    renderer.SetPropertyBlock(nullptr);
    EXPECT_NEAR(Red(), 0.6f, 0.01f);
    Shader::globals().Remove("_Value");
}

TEST_F(MaterialTest, KeywordsWorkPerMaterialAndGlobally) {
    Shader::EnableKeyword("_FULL");
    EXPECT_NEAR(Red(), 1, 0.01f);
    Shader::DisableKeyword("_FULL");
    EXPECT_NEAR(Red(), 0.2f, 0.01f);
    material->EnableKeyword("_FULL");
    EXPECT_NEAR(Red(), 1, 0.01f);
}

TEST_F(MaterialTest, ValuesSurviveAChangeOfTheShader) {
    material->SetFloat("_Value", 0.7f);
    material->SetShader(Shader::Find("Color"));
    EXPECT_FALSE(material->HasProperty("_Value"));
    EXPECT_FLOAT_EQ(material->GetFloat("_Value"), 0.7f);
    material->SetShader(shader.get());
    EXPECT_TRUE(material->HasProperty("_Value"));
    EXPECT_NEAR(Red(), 0.7f, 0.01f);
}

TEST_F(MaterialTest, CopyPropertiesFromReplacesAllOldOnes) {
    Strong<Material> other = MakeAsset<Material>(Shader::Find("Color"));
    other->SetColor("_Color", Color::green);
    material->SetFloat("_Value", 0.5f);
    material->EnableKeyword("_FULL");
    material->CopyPropertiesFrom(*other);
    EXPECT_FALSE(material->Has("_Value"));
    EXPECT_EQ(material->GetColor("_Color"), Color::green);
    EXPECT_TRUE(material->keywords().empty());
    EXPECT_EQ(material->shader(), shader.get());
}

TEST_F(MaterialTest, RendererUsesItsOwnCopyUntilSharedMaterialsAreSet) {
    MeshRenderer& other = stage.Show(Mesh::cube(), material, {50, 0, 2});
    renderer.material().SetFloat("_Value", 1);
    EXPECT_NEAR(Red(), 1, 0.01f);
    EXPECT_EQ(&renderer.material(), &renderer.material());
    EXPECT_FLOAT_EQ(other.sharedMaterial()->GetFloat("_Value"), 0.2f);
    Strong<Material> kept = &renderer.material();
    renderer.SetSharedMaterials({material});
    EXPECT_NEAR(Red(), 0.2f, 0.01f);
    EXPECT_FLOAT_EQ(kept->GetFloat("_Value"), 1) << "lives on while held";

    Materials copy = renderer.sharedMaterials();
    copy[0] = kept;
    EXPECT_NEAR(Red(), 0.2f, 0.01f) << "a changed copy shows nothing until it is set";
    renderer.SetSharedMaterials(copy);
    EXPECT_NEAR(Red(), 1, 0.01f);
}

TEST_F(MaterialTest, SurplusMaterialsDrawTheLastSubMeshAgain) {
    Strong<Material> over = MakeAsset<Material>(Shader::Find("Texture"));
    over->SetColor("_Color", {0, 1, 0, 0.5f});
    renderer.SetSharedMaterials({material, over});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), {0.1f, 0.5f, 0, 1}));
}

TEST_F(MaterialTest, CullingAndColorMaskFollowMaterialValues) {
    Strong<Shader> states = Shader::From(R"(#pragma shader Test/States
#pragma property float _Cull 2
#pragma property float _ColorMask 15
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(1, 1, 1, 1); })");
    Strong<Material> changing = MakeAsset<Material>(states.get());
    renderer.SetSharedMaterial(changing.get());
    renderer.SetMesh(&Mesh::quad());
    renderer.transform().SetEulerAngles({0, 180, 0});
    EXPECT_NEAR(Red(), 0, 0.01f) << "the back of the quad is culled";
    changing->SetFloat("_Cull", 0);
    EXPECT_NEAR(Red(), 1, 0.01f);
    changing->SetInt("_ColorMask", 4);
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::green));
}

TEST_F(MaterialTest, LockFilesOfEditorsInAShaderFolderAreIgnored) {
    ScratchFolder folder;
    WriteAtomically(folder / "Value.glsl", showValue);
    fs::create_symlink("author@home.17", folder / ".#Value.glsl");
    EXPECT_EQ(Shader::LoadFolder(folder.path()).size(), 1u);
}

TEST(PropertyTest, EachPropertyNameHasOneId) {
    const int id = PropertyId("_SomethingNew");
    EXPECT_GT(id, 0);
    EXPECT_EQ(PropertyId(std::string("_SomethingNew")), id);
    EXPECT_EQ(PropertyName(id), "_SomethingNew");
    PropertySheet sheet;
    sheet.SetFloat(0, 1);
    EXPECT_TRUE(sheet.empty()) << "id 0 stands for a name that wasn't looked up yet";
    sheet.SetInt("_Big", 16777217);
    EXPECT_EQ(sheet.GetInt("_Big"), 16777217);
    sheet.SetMatrix("_M", Matrix4::Translation({1, 2, 3}));
    EXPECT_EQ(sheet.GetMatrix("_M").position(), (Vec3{1, 2, 3}));
}

TEST(ShaderTimeTest, ShadersMoveEvenlyAWeekAfterTheStart) {
    Stage stage;
    Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name != "map") return nullptr;
        return [] { SceneObject::Create("Eye").AddComponent<Camera>(); };
    });
    stage.world.Frame(7 * 24 * 3600);
    Scenes::Load("map");
    stage.world.Frame(0.02f);
    const Strong<Shader> shader = Shader::From(R"(#pragma shader Test/Time
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(fract(_Time.x * 5.0), 0, 0, 1); })");
    stage.Show(Mesh::cube(), MakeAsset<Material>(shader.get()), {0, 0, 2});
    for (const float red : {0.2f, 0.3f, 0.4f}) {
        stage.Frame(0.02f);
        EXPECT_NEAR(stage.At(0.5f, 0.5f).r, red, 0.01f);
    }
}

}  // namespace
}  // namespace engine
