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
    const struct {
        const char* shader;
        float width;    // a negative scale mirrors the square
        bool inMirror;  // seen by the camera of a reflection
    } cases[] = {{"Scene/Lit", 2, false},
                 {"Scene/Glass", 2, false},
                 {"Custom/Character/CH_Body", 2, false},
                 {"Custom/Character/CH_Dissolve", 2, false},
                 // shaders that replace the others for a while
                 {"Scene/Fade", 2, false},
                 {"Custom/Character/CH_Fade", 2, false},
                 {"Custom/Character/CH_Coated", 2, false},
                 {"Custom/Character/CH_MonsterRim", 2, false},
                 {"Scene/Lit", -2, false},
                 {"Scene/Lit", 2, true},
                 {"Scene/Lit", -2, true}};
    const Matrix4 view = stage.eye->view();
    for (const auto& each : cases) {
        stage.eye->SetView(Matrix4::Scaling({each.inMirror ? -1.0f : 1.0f, 1, 1}) * view);
        stage.eye->invertCulling = each.inMirror;
        for (const float angle : {0.0f, 180.0f}) {
            sun.transform().SetEulerAngles({0, 0, 0});
            EXPECT_NEAR(Brightness(each.shader, Mesh::quad(), angle, each.width), 0.8f, 0.02f) << each.shader << angle;
            sun.transform().SetEulerAngles({0, 180, 0});
            EXPECT_NEAR(Brightness(each.shader, Mesh::quad(), angle, each.width), 0.2f, 0.02f) << each.shader << angle;
        }
    }
}

// Far from the middle of the picture, the direction to the camera's position isn't the direction of view.
TEST_F(DoubleSidedTest, BackIsLitFromItsOwnSideInOrthographicViews) {
    RenderSettings::active().ambientLight = {0.2f, 0.2f, 0.2f, 1};
    sun.intensity = 0.6f;
    stage.eye->orthographic = true;
    stage.eye->orthographicSize = 1;
    stage.eye->transform().SetPosition({-1.1f, 0, 0});
    Brightness("Scene/Lit", Mesh::quad(), 110, 2);
    EXPECT_NEAR(stage.At(0.91f, 0.5f).r, 0.2f + 0.6f * std::cos(70 * kDegToRad), 0.02f);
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
