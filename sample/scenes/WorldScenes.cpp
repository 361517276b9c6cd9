// The client's own rendering of landscapes, one part in each scene: shadows, grass that bends, a pond that mirrors.
#include "client/frame/config/SceneDefault.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/grass/R4OGenerateGrassInstancingSystem.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "client/render/terrain/R4OWorldColorMaps.h"
#include "client/render/water/R4OGlassPlane.h"
#include "engine/math/Random.h"
#include "sample/scenes/Landscape.h"

namespace sample {
namespace {

// A flat square with sides of two metres.
Mesh& Tile() {
    static Mesh& tile = [&]() -> Mesh& {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
        mesh->SetNormals(std::vector<Vec3>(4, Vec3::up));
        mesh->SetUvs(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        mesh->SetTriangles({0, 1, 2, 0, 2, 3});
        return KeepForever(mesh);
    }();
    return tile;
}

void Shadows() {
    Eye({0.5f, 3, -5.5f}, {0, 0.6f, 0}, 40);
    Sun();
    Landscape();
    SceneObject& manager = SceneObject::Create("Shadows");
    manager.AddComponent<client::ShadowNodeManager>([](client::ShadowNodeManager& nodes) {
        nodes.ProjectorSize = 5;
        nodes.m_ShadowNodeMesh = &Tile();
        nodes.m_ShadowNodeMaterial = MakeAsset<Material>(Shader::Find("Shadow/Blob"));
    });
    auto& shadows = manager.AddComponent<client::ShadowMgr>([](client::ShadowMgr& made) {
        made.m_ProjectiveMaterial = MakeAsset<Material>(Shader::Find("Shadow/Receiver"));
        made.m_CastShadowShader = Shader::Find("Shadow/Caster");
        made.m_BlurShader = Shader::Find("Shadow/Blur");
        made.m_EnableShadowBlur = true;
        made.m_TargetOffset = {};
        made.farClipPlane = 40;
    });
    Ground({0.72f, 0.68f, 0.58f, 1});
    Ground().sceneObject().AddComponent<client::ShadowReceiver>();
    SceneObject::Create("Sun of shadows").AddComponent<client::ProjectShadowMapSceneConfig>([](auto& sun) {
        sun.m_DefaultEulerRotation = {50, -35, 0};
    });

    Figure hero = Figure::Make({0, 0, -0.6f});
    hero.object->transform().SetEulerAngles({0, 160, 0});
    hero.object->SetLayer(client::SceneDefault::LAYER_SHADOWCAST);
    hero.KeepWalking();
    shadows.SetFollowTarget(&hero.object->transform());
    static const std::vector<Vec3> others{{-1.8f, 0, 0.8f}, {1.8f, 0, 1}, {0.4f, 0, 2.4f}};
    for (const Vec3& place : others) Figure::Make(place).object->transform().SetEulerAngles({0, 180, 0});
    client::ShadowNodeManager::forEachShadowNode = [](bool, bool, const client::ShadowNodeVisitor& draw) {
        for (const Vec3& place : others) draw({place, 0.5f, true});
    };
}

// Grass on ten by ten metres, in clumps of two by two metres.
Strong<client::R4OGrassInstancingProfile> Meadow() {
    Strong<Mesh> blade = MakeAsset<Mesh>();
    blade->SetPositions({{-0.05f, 0, 0}, {-0.04f, 0.5f, 0.02f}, {0, 1, 0.1f}, {0.04f, 0.5f, 0.02f}, {0.05f, 0, 0}});
    blade->SetNormals(std::vector<Vec3>(5, Vec3::up));
    blade->SetUvs(0, {{0, 0}, {0.1f, 0.5f}, {0.5f, 1}, {0.9f, 0.5f}, {1, 0}});
    blade->SetTriangles({0, 1, 4, 1, 3, 4, 1, 2, 3});
    Random random(7);
    std::vector<client::BoundingSphereData> clumps;
    for (int clump = 0; clump < 25; ++clump) {
        const Vec3 middle{float(clump % 5) * 2 - 4, 0, float(clump / 5) * 2 - 3};
        client::BoundingSphereData& made = clumps.emplace_back();
        made.bounds = {middle, {1.2f, 1, 1.2f}};
        for (int i = 0; i < 400; ++i)
            made.children.push_back({middle + Vec3{random.Range(-1.0f, 1.0f), 0, random.Range(-1.0f, 1.0f)},
                                     {1.2f, random.Range(0.35f, 0.7f), 1},
                                     Quat::Euler(0, random.Range(0.0f, 359.0f), 0),
                                     uint8_t(i % 3 == 0)});
    }
    Strong<client::R4OGrassInstancingProfile> profile = MakeAsset<client::R4OGrassInstancingProfile>();
    profile->boundingSphereData = MakeAsset<TextAsset>(client::GrassTrunkData::Write(clumps));
    for (const Color& tint : {Color{0.5f, 0.75f, 0.28f, 1}, Color{0.75f, 0.82f, 0.35f, 1}})
        profile->vegetationLODSettings.push_back({{{blade, Paint("Scene/Grass", tint)}}});
    return profile;
}

// A camera above the figure draws where the grass is pressed down.
void BendUnder(Figure& figure) {
    SceneObject& map = SceneObject::Create("ForceMap");
    SceneObject& above = SceneObject::Create("Above", &map.transform());
    above.transform().SetLocalPosition({0, 5, 0});
    above.transform().SetLocalEulerAngles({90, 0, 0});
    Camera& camera = above.AddComponent<Camera>([](Camera& made) {
        made.orthographic = true;
        made.orthographicSize = 5;
        made.farPlane = 10;
        made.cullingMask = 0;
        made.clearFlags = CameraClearFlags::SolidColor;
        made.backgroundColor = {0.5f, 0.5f, 0, 1};
    });
    map.AddComponent<client::ForceMapRenderer>([&](client::ForceMapRenderer& made) {
        made.m_TargetCamera = &camera;
        made.m_FootprintMesh = made.m_FootprintMaskMesh = &Tile();
        made.m_FootprintMaterial = MakeAsset<Material>(Shader::Find("Grass/Footprint"));
        made.m_FootprintMaskMaterial = MakeAsset<Material>(Shader::Find("Grass/FootprintMask"));
        made.SetTarget(&figure.object->transform());
    });
    figure.object->AddComponent<client::ForceDataSource>().m_ForceTailLife = 2;
}

void Field() {
    Camera& eye = Eye({0, 2.6f, -6}, {0, 0.3f, 0});
    Sun();
    Landscape();
    Ground({0.26f, 0.38f, 0.18f, 1});
    SceneObject& grass = SceneObject::Create("Grass");
    grass.AddComponent<client::GrassSystemInstancingBuffer>();
    auto& system =
        grass.AddComponent<client::R4OGenerateGrassInstancingSystem>([](auto& made) { made.profile = Meadow(); });
    system.OnAfterSceneLoaded(true);
    system.SetCullingGroupCamera(&eye);
}

Figure Wanderer() {
    Figure walker = Figure::Make({2, 0, 0});
    walker.KeepWalking();
    EachFrame(*walker.object, [walker](float time) {
        const float turn = time * 0.7f;
        walker.object->transform().SetPosition({std::cos(turn) * 2, 0, std::sin(turn) * 2});
        walker.object->transform().SetEulerAngles({0, -turn * kRadToDeg, 0});
    });
    return walker;
}

void Grass() {
    Field();
    Figure walker = Wanderer();
    BendUnder(walker);
}

void Circle() {
    Field();
    SceneObject::Create("Point").AddComponent<client::ForcePointBehaviour>([](client::ForcePointBehaviour& made) {
        made.m_ForceSrcCenterRadius = 1.2f;
        made.SetTarget(&Wanderer().object->transform());
    });
}

void Quilt() {
    Field();
    SceneObject::Create("Colours").AddComponent<client::R4OTerrainColorSampler>(
        [](client::R4OTerrainColorSampler& made) {
            Image ground(4, 4);
            for (int i = 0; i < 16; ++i) ground.Set(i % 4, i / 4, Color::FromHsv(float(i * 5 % 16) / 16, 0.7f, 0.8f));
            made.TerrainColorTex = Texture::From(ground);
            made._WorldSpaceTerrainMapST = {5, 4, 0.1f, 0.1f};
        });
}

void Shade() {
    Field();
    SceneObject::Create("Light").AddComponent<client::R4OLightMapColorSampler>(
        [](client::R4OLightMapColorSampler& made) {
            Image light(32, 32);  // two lamps, one warm and one cold
            for (int i = 0; i < 32 * 32; ++i) {
                const Vec2 place{float(i % 32) / 31, float(i / 32) / 31};
                const float warm = 1 - Clamp01(Distance(place, {0.25f, 0.4f}) * 2.5f),
                            cold = 1 - Clamp01(Distance(place, {0.75f, 0.6f}) * 2.5f);
                light.Set(i % 32, i / 32, {0.1f + warm * 0.6f, 0.1f + (warm + cold) * 0.4f, 0.12f + cold * 0.6f, 1});
            }
            made.TerrainColorTex = Texture::From(light);
            made._WorldSpaceLightMapST = {5, 4, 0.1f, 0.1f};
        });
}

// Bends the grass around a ball with small components only: they set the ball's position, its reach and the keyword
// that switches the effect on.
void Marble() {
    Field();
    SceneObject& ball =
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.8f, 0.2f, 0.25f, 1}), {}, Vec3::one * 0.9f).sceneObject();
    ball.AddComponent<client::SyncShaderPosition>([](auto& made) { made.m_VectorName = "_ForceSrcCenter"; });
    ball.AddComponent<client::ShaderGlobalVector>([](client::ShaderGlobalVector& made) {
        made.m_PropertyName = "_ForceSrcCenterRadius";
        made.m_PropertyValue = {1.5f, 0, 0, 0};
    });
    ball.AddComponent<client::EnableShaderKeyword>([](auto& made) { made.m_Keyword = "R4O_SUPPORT_POINTFORCE"; });
    EachFrame(ball, [&ball](float time) {
        ball.transform().SetPosition({std::sin(time) * 2.5f, 0.4f, std::sin(time * 0.7f) * 1.5f});
    });
}

void Mirror() {
    Eye({0, 1.9f, -6}, {0, 0.7f, 0});
    Sun();
    Landscape();
    Ground();
    for (float x : {-2.6f, 2.8f})
        Put(Mesh::cube(), Paint("Scene/Lit", {0.85f, 0.35f, 0.25f, 1}), {x, 1.2f, 4}, {1, 2.4f, 1});
    Figure hero = Figure::Make({0.3f, 0, 2.6f});
    hero.object->transform().SetEulerAngles({0, 180, 0});
    hero.KeepWalking();
    MeshRenderer& pond = Put(Tile(), Paint("Scene/Pond", {0.35f, 0.55f, 0.6f, 0.8f}), {0, 0.04f, 0}, {3, 1, 2});
    client::R4OGlassPlane::globalReflectionMode = client::PlaneReflectionMode::Texture;
    pond.sceneObject().AddComponent<client::R4OGlassPlane>([&](client::R4OGlassPlane& made) {
        made.m_ReflectionCamera = &SceneObject::Create("Mirrored eye").AddComponent<Camera>();
        made.m_GlassPlanes = {&pond};
        made.reflectiveTextureScaleSize = 1;
        made.clipPlaneOffset = 0.01f;
    });
}

}  // namespace

void AddWorldScenes() {
    SampleScenes::Add("shadows", "A hero with a true shadow, the others with round ones", Shadows);
    SampleScenes::Add("grass", "A meadow of ten thousand blades that lean away from who walks through it", Grass);
    SampleScenes::Add("circle", "The same meadow where only one point bends it, without a texture", Circle);
    SampleScenes::Add("quilt", "Grass that takes its colours from the ground it grows on", Quilt);
    SampleScenes::Add("shade", "Grass in the baked light of its ground", Shade);
    SampleScenes::Add("marble", "A ball that rolls through grass, told to the shaders piece by piece", Marble);
    SampleScenes::Add("mirror", "A pond that shows what stands behind it", Mirror);
}

}  // namespace sample
