// Light on surfaces of which both sides are drawn.
#include "engine/render/Light.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct DoubleSidedTest : testing::Test {
    RenderingWorld stage;
    Light& sun = SceneObject::Create("Sun").AddComponent<Light>();

    // Returns how bright a square is that is turned by `angle` around the vertical axis. At 0, the camera sees its front.
    float Brightness(const char* shader, Mesh& mesh, float angle, float width) {
        Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find(shader));
        paint->SetColor("_Color", Color::white);
        paint->SetFloat("_Cull", 0);
        MeshRenderer& square = stage.Show(mesh, paint, {0, 0, 3});
        square.transform().SetEulerAngles({0, angle, 0});
        square.transform().SetLocalScale({width, 2, 1});
        stage.Frame();
        DestroyImmediate(square.sceneObject());
        return stage.At(0.5f, 0.5f).r;
    }
};

TEST_F(DoubleSidedTest, EachSideIsLitByTheLightBeforeIt) {
    RenderSettings::active().ambientLight = {0.2f, 0.2f, 0.2f, 1};
    sun.intensity = 0.6f;
    for (const char* shader : {"Scene/Lit", "Scene/Glass", "Custom/Character/CH_Body"})
        for (const float width : {2.0f, -2.0f})  // a negative scale mirrors the square
            for (const float angle : {0.0f, 180.0f}) {
                sun.transform().SetEulerAngles({0, 0, 0});
                EXPECT_NEAR(Brightness(shader, Mesh::quad(), angle, width), 0.8f, 0.02f) << shader << width << angle;
                sun.transform().SetEulerAngles({0, 180, 0});
                EXPECT_NEAR(Brightness(shader, Mesh::quad(), angle, width), 0.2f, 0.02f) << shader << width << angle;
            }
}

TEST_F(DoubleSidedTest, LeavesWhoseNormalsPointUpAreLitAlikeFromBothSides) {
    RenderSettings::active().ambientLight = {0.2f, 0.2f, 0.2f, 1};
    sun.intensity = 0.6f;
    sun.transform().SetEulerAngles({90, 0, 0});
    Strong<Mesh> leaf = MakeAsset<Mesh>();
    leaf->SetPositions(Mesh::quad().positions());
    leaf->SetNormals({4, Vec3::up});
    leaf->SetIndices(Mesh::quad().indices(), Mesh::quad().subMeshes());
    for (const float angle : {0.0f, 180.0f})
        EXPECT_NEAR(Brightness("Scene/Lit", *leaf, angle, 2), 0.8f, 0.02f) << angle;
}

}  // namespace
}  // namespace client
