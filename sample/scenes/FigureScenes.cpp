// Figures and what can happen to them.
#include "engine/render/CommandBuffer.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

constexpr int castingLayer = 21;

// From the world to a texture's coordinates, with the depth as 0 to 1.
Matrix4 ToTexture(const Camera& camera) {
    return Matrix4::Translation({0.5f, 0.5f, 0.5f}) * Matrix4::Scaling({0.5f, 0.5f, 0.5f}) * camera.projection() *
           camera.view();
}

Camera& LookDown(const char* name, const Vec3& from, const Vec3& eulerAngles, RenderTexture& picture, float halfSize) {
    Camera& camera = SceneObject::Create(name).AddComponent<Camera>();
    camera.transform().SetPosition(from);
    camera.transform().SetEulerAngles(eulerAngles);
    camera.orthographic = true;
    camera.orthographicSize = halfSize;
    camera.farPlane = 20;
    camera.clearFlags = CameraClearFlags::SolidColor;
    camera.backgroundColor = Color::white;
    camera.SetTargetTexture(&picture);
    return camera;
}

// A camera in the sun sees the caster as a dark shape; a second skin on the ground shows that picture.
void ProjectShadow(const Vec3& onto) {
    Strong<RenderTexture> picture = MakeAsset<RenderTexture>(512, 512, 0, PixelFormat::Rgb565);
    const Quat sun = Quat::Euler(50, -35, 0);
    Camera& camera = LookDown("Shadow camera", onto - sun.forward() * 8, sun.euler(), *picture, 2);
    camera.cullingMask = 1 << castingLayer;
    camera.SetReplacementShader(Shader::Find("Shadow/Caster"), "RenderType");
    Strong<Material> receiver = MakeAsset<Material>(Shader::Find("Shadow/Receiver"));
    receiver->SetTexture("_ShadowTex", picture.get());
    Shader::globals().SetMatrix("_ShadowTex_Projector", ToTexture(camera));
    Put(Mesh::plane(), receiver, {});
}

// All round shadows together: one camera that sees nothing of the scene, and one instanced draw.
void DrawBlobs(const std::vector<Vec3>& feet) {
    Strong<RenderTexture> picture = MakeAsset<RenderTexture>(256, 256, 0, PixelFormat::Rgb565);
    Camera& camera = LookDown("Blob camera", {0, 10, 0}, {90, 0, 0}, *picture, 5);
    camera.cullingMask = 0;
    std::vector<Matrix4> places;
    for (const Vec3& foot : feet) places.push_back(Matrix4::TRS(foot, Quat::identity, {0.1f, 1, 0.1f}));
    auto blobs = std::make_shared<CommandBuffer>("blobs");
    blobs->DrawInstanced(Mesh::plane(), 0, *MakeAsset<Material>(Shader::Find("Shadow/Blob")), places);
    camera.AddCommandBuffer(CameraEvent::BeforeOpaque, blobs);
    Shader::globals().SetTexture("_ShadowNodeTex", picture.get());
    Shader::globals().SetMatrix("_ShadowNodeTex_Projector", ToTexture(camera));
}

}  // namespace

void AddFigureScenes() {
    SampleScenes::Add("figure", "A walking figure: a skinned mesh on its bones, and one that comes through a grid", [] {
        Eye({0.6f, 1.5f, -4.2f}, {0, 0.95f, 0}, 40);
        Sun();
        Ground();
        Figure hero = Figure::Make({-0.6f, 0, 0});
        hero.object->transform().SetEulerAngles({0, 150, 0});
        hero.KeepWalking();
        Strong<Material> grid = Paint("Custom/Character/CH_Body");
        grid->EnableKeyword("_ALPHA_GRID");
        grid->SetFloat("_gridAlpha", 0.5f);
        Figure guest = Figure::Make({0.7f, 0, 0.4f}, grid);
        guest.object->transform().SetEulerAngles({0, 200, 0});
    });

    SampleScenes::Add("dissolve", "Figures that burn away, reappear and fade", [] {
        Eye({0, 1.4f, -5}, {0, 0.9f, 0}, 40);
        Sun();
        Ground();
        const std::array<std::pair<const char*, const char*>, 3> ways{
            {{"Custom/Character/CH_Dissolve", "_DissolvePercent"},
             {"Custom/Character/CH_Reappear", "_DissolvePercent"},
             {"Custom/Character/CH_Fade", "_Alpha"}}};
        for (size_t i = 0; i < ways.size(); ++i) {
            Strong<Material> material = Paint(ways[i].first);
            material->SetTexture("_NoiseTex", &Noise());
            if (i == 1) material->SetColor("_EdgeColor", {0.4f, 0.8f, 1, 1});
            Figure figure = Figure::Make({float(i) * 1.5f - 1.5f, 0, 0}, material);
            figure.object->transform().SetEulerAngles({0, 180, 0});
            EachFrame(*figure.object, [material, value = ways[i].second](float time) {
                material->SetFloat(value, 0.5f - 0.5f * std::cos(time));
            });
        }
    });

    SampleScenes::Add("shadows", "A hero with a true shadow, the others with round ones", [] {
        Eye({0.5f, 3, -5.5f}, {0, 0.6f, 0}, 40);
        Sun();
        Ground({0.72f, 0.68f, 0.58f, 1});
        Figure hero = Figure::Make({0, 0, -0.6f});
        hero.object->transform().SetEulerAngles({0, 160, 0});
        hero.object->SetLayer(castingLayer);
        hero.KeepWalking();
        const std::vector<Vec3> others{{-1.8f, 0, 0.8f}, {1.8f, 0, 1}, {0.4f, 0, 2.4f}};
        for (const Vec3& place : others) Figure::Make(place).object->transform().SetEulerAngles({0, 180, 0});
        ProjectShadow(hero.object->transform().position());
        DrawBlobs(others);
    });

    SampleScenes::Add("ghosts", "What a fast fighter leaves behind: baked poses, drawn in one call", [] {
        Eye({0, 1.8f, -6}, {0.3f, 0.9f, 0}, 40);
        Sun({50, -35, 0}, 0.5f);
        Ground({0.25f, 0.27f, 0.33f, 1});
        Figure hero = Figure::Make({1.8f, 0, 0});
        hero.object->transform().SetEulerAngles({0, 90, 0});
        Strong<Material> ghost = Paint("Custom/Effects/GhostMotion");
        Strong<Mesh> pose = MakeAsset<Mesh>();
        EachFrame(*hero.object, [=](float time) {
            hero.Walk(0.3f);
            hero.body->Bake(*pose);
            std::vector<Matrix4> places;
            std::vector<Vec4> tints, tails;
            for (int i = 1; i <= 6; ++i) {
                places.push_back(
                    Matrix4::TRS({1.8f - float(i) * 0.55f, 0, 0}, hero.object->transform().rotation(), Vec3::one));
                tints.push_back({0.3f, 0.6f, 1, 0.8f - float(i) * 0.12f});
                tails.push_back({-0.15f, 0, 0, 0});
            }
            static PropertyBlock block;
            block.SetVectors("_TintColor", tints);
            block.SetVectors("_TailVector", tails);
            Render::DrawMeshInstanced(*pose, 0, *ghost, places, &block);
        });
    });
}

}  // namespace sample
