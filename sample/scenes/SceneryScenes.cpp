// Scenery of maps, with one of the client's components in each scene: shadows on a stage, trees that rise, changing
// light, and objects that react when somebody comes near.
#include "client/common/QuadTree.h"
#include "client/debug/maps/MapToolTypes.h"
#include "client/debug/maps/SceneTrials.h"
#include "client/render/R4OSystem.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/render/shader/ShaderManager.h"
#include "client/render/shadow/DepthRenderer.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "client/render/terrain/EnvironmentRenderSettings.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "client/render/terrain/R4OMapLightmapSettings.h"
#include "client/render/weather/Thunderstorm.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/gridtriggers/GrassMotion.h"
#include "engine/files/BinaryWriter.h"
#include "engine/render/effects/ParticleSystem.h"
#include "sample/scenes/Landscape.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

void Stage() {
    Outside({0, 3, -6}, {0, 0.8f, 0});
    MeshRenderer& floor =
        Put(Mesh::plane(), Paint("Scene/ShadowedStage", {0.72f, 0.62f, 0.5f, 1}), {}, {0.8f, 1, 0.6f});
    // One walker on each side of the middle, with mirrored values: -0.5 around x -1.6 and 0.5
    // around x 1.6.
    for (float side : {-1.0f, 1.0f}) Walker(1.2f, 0.5f * side, {side * 1.6f, 0, 0});
    SceneObject& lamp = SceneObject::Create("Lamp");
    lamp.transform().SetPosition({-6, 7, -3});
    lamp.transform().LookAt({});
    // The lamp looks at the stage through a camera without perspective, as parallel light would.
    // It stands about 9.7 units from the middle, so a far plane of 20 reaches well past the floor.
    // Cameras with a lower depth are drawn earlier, which puts it ahead of those at 0.
    lamp.AddComponent<Camera>([](Camera& made) {
        made.orthographic = true;
        made.orthographicSize = 5;
        made.farPlane = 20;
        made.depth = -1;
    });
    lamp.AddComponent<client::DepthRenderer>([&](client::DepthRenderer& made) {
        made.m_ReplacementShader = Shader::Find("Render Depth");
        made.m_RenderTextureSize = 1024;
        // The floor is the object that is to show the shadows.
        made.m_DetectGameObjectRoot = &floor.sceneObject();
        made.m_ShadowBlurOffset = 0.001f;
        made.m_ShadowIntensity = 0.6f;
    });
}

// ---- scenery that reacts to somebody near

struct Footprint : client::Hearthkit::Quadtree::IHasRect {
    // The position of the tree's renderer in the list that Rising builds. It is what identifies
    // the tree in the written file, so numbers and list must keep the same order.
    int number = 0;
    Rect rect;
    int id() const override { return number; }
    Rect Rectangle() const override { return rect; }
};

// Lets the map's camera follow the walker: the trees rise around the camera's target.
void Follow(Camera& eye, const Figure& walker) {
    // The new root takes over the camera's position and rotation before it becomes its parent, so
    // the view doesn't jump and the camera then simply goes where the root goes.
    SceneObject& root = SceneObject::Create("MapCamera");
    root.transform().SetPosition(eye.transform().position());
    root.transform().SetRotation(eye.transform().rotation());
    eye.transform().SetParent(&root.transform());
    VirtualCamera& view = root.AddComponent<VirtualCamera>();
    root.AddComponent<client::CineMapCamera>([&](client::CineMapCamera& made) { made.defaultVcam = &view; })
        .SetFollowTarget(&walker.object->transform());
}

// Trees that rise from the ground when the walker comes near. The scene writes their quadtree itself; for real maps,
// the packer does it.
void Rising() {
    Camera& eye = Outside({10, 9, -4}, {10, 0, 9});
    Ground({0.5f, 0.6f, 0.4f, 1});
    std::vector<Ref<Renderer>> trees;
    // Given its full size at once, because the tree is handed the addresses of these elements.
    // Were the vector to grow later, or go away before the tree is written, they would dangle.
    std::vector<Footprint> places(64);
    // The square must hold every footprint. The furthest trees stand at 17.4, and with their
    // margin of 0.3 they reach 17.7, well inside 32.
    client::Hearthkit::Quadtree::QuadTree<Footprint> tree(Rect{0, 0, 32, 32});
    for (size_t i = 0; i < places.size(); ++i) {
        // Eight trees to a row, 2.2 apart: i = 9 is the second tree of the second row, at x 4.2
        // and z 4.2.
        const Vec3 place{2 + float(i % 8) * 2.2f, 0.8f, 2 + float(i / 8) * 2.2f};
        trees.emplace_back(&Put(Mesh::capsule(),
                                Paint("Scene/Lit", Color::FromHsv(0.25f + float(i % 5) * 0.03f, 0.5f, 0.65f)), place,
                                {0.7f, 0.8f, 0.7f}));
        places[i].number = int(i);
        // A square of 0.6 around the trunk, seen from above: the rectangle's second coordinate
        // holds the world's z. The first tree covers 1.7 to 2.3 both ways.
        places[i].rect = {place.x - 0.3f, place.z - 0.3f, 0.6f, 0.6f};
        tree.Insert(&places[i]);
    }
    BinaryWriter file;
    // Corner and size of the tree's square come before its nodes. They repeat the rectangle given
    // to the tree above, and m_TreeSize below has to agree as well.
    for (float value : {0.0f, 0.0f, 32.0f}) file.Write<float>(value);
    tree.root().WriteToFile(file);
    Follow(eye, Walker(5, 0.4f, {10, 0, 9}));
    SceneObject::Create("Grove").AddComponent<client::QuadTreeOnceBuilderBehaviour>([&](auto& made) {
        made.m_TargetRenderers = trees;
        made.m_QuadTreeData = MakeAsset<TextAsset>(file.Take());
        made.m_TreeSize = {32, 32};
        // Extents are half sizes, so the box searched is 5 x 5 units on the ground. The generous
        // height keeps differences in y from mattering.
        made.m_QueryBounds.extents = {2.5f, 10, 2.5f};
        made.m_UpdateOnInitTarget = true;
    });
}

void Leaning() {
    Outside({5, 4, -3}, {5, 0, 4});
    client::RegisterMapToolTypes();
    Ground({0.45f, 0.55f, 0.35f, 1});
    SceneObject& bed = SceneObject::Create("Bed");
    // Ten rows of ten reeds, each in the middle of a unit square: i = 37 stands at x 7.5 and z
    // 3.5.
    for (int i = 0; i < 100; ++i) {
        SceneObject& reed = SceneObject::Create("Reed", &bed.transform());
        reed.transform().SetPosition({0.5f + float(i % 10), 0, 0.5f + float(i / 10)});
        // The cube is one unit high and raised by half of that, so its foot is at the reed's
        // origin. As a child of the reed, it leans from the ground instead of around its middle.
        // The reed must already be in place, since its position is used here.
        Put(Mesh::cube(), Paint("Scene/Lit", {0.75f, 0.7f, 0.3f, 1}), reed.transform().position() + Vec3{0, 0.5f, 0},
            {0.08f, 1, 0.08f})
            .transform()
            .SetParent(&reed.transform());
        reed.AddComponent<client::GrassMotion>();
    }
    // Made before the walker, whose pusher needs the grid's address.
    auto& grid = bed.AddComponent<client::GridWorld>([](auto& made) { made.EnableTouching = true; });
    Walker(2.5f, 0.5f, {5, 0, 4.5f}).object->AddComponent<client::GrassPusher>([&](client::GrassPusher& made) {
        made.mGridEventSystem = &grid;
    });
    Text& count = Words(Screen(), {24, 20, 200, 30}, "", 22);
    count.sceneObject().AddComponent<client::GridEventInfo>([&](auto& made) { made.mText = &count; });
}

void Sparks() {
    Outside({0, 5, -8}, {0, 0.5f, 0});
    Ground({0.4f, 0.44f, 0.5f, 1});
    // Static because the function below is stored outside this scene and can't rely on local
    // variables. The reference turns false once the walker is gone.
    static Ref<SceneObject> walker;
    // Assigned apart from the declaration: a static initializer would run only for the first
    // build, and a later one would keep the old walker.
    walker = Walker(3.5f, 0.6f).object;
    client::R4OCameraEffectZoneManager::detectCenterFunc = [](Vec3& center) {
        // Without a walker the centre is left untouched and false is returned, which tells the
        // caller that there is none.
        if (walker) center = walker->transform().position();
        return bool(walker);
    };
    for (int i = 0; i < 4; ++i) {
        SceneObject& well = SceneObject::Create("Well of sparks");
        // The wells stand at 45, 135, 225 and 315 degrees, 3.5 units from the middle. Neighbours
        // are about 4.95 apart, so their zones of radius 2 don't overlap.
        well.transform().SetPosition(Quat::Euler(0, float(i) * 90 + 45, 0) * Vec3{0, 0.1f, 3.5f});
        SceneObject& fountain = SceneObject::Create("Sparks", &well.transform());
        fountain.transform().SetLocalEulerAngles({-90, 0, 0});
        fountain.AddComponent<ParticleSystem>([&](ParticleSystem& made) {
            made.SetSharedMaterial(Paint("Effect/Glow", Color::FromHsv(float(i) / 4, 0.6f, 1), &SoftDot()).get());
            made.rateOverTime = 60;
            made.startSpeed = {3, 4};
            made.startSize = {0.1f, 0.25f};
            made.startLifetime = {0.8f, 1.2f};
            made.gravity = 0.5f;
            // The sparks start switched off, so a well stays quiet until its zone reacts.
            made.emission = false;
        });
        well.AddComponent<client::R4OCameraEffectZone>([&](client::R4OCameraEffectZone& made) {
            made.radius = 2;
            made.m_ReferenceGameObject = &fountain;
        });
    }
}

// ---- changing light, and objects that are hidden at a distance

void Storm() {
    Outside({0, 3, -9}, {0, 1.2f, 0});
    // Darkens the light that Outside leaves in the scene, so that the flashes stand out. A light
    // has to exist by now, as the result is used unchecked.
    SceneObject::FindComponent<Light>()->intensity = 0.15f;
    Grove({0.3f, 0.36f, 0.34f, 1});
    SceneObject::Create("Storm").AddComponent<client::Thunder>([](client::Thunder& made) {
        made.DiffuseColor = {0.7f, 0.78f, 1, 1};
        // The curve repeats every 3 seconds: a flash at the start, a second one at 0.35, dark from
        // 0.9 on. The last key adds no light; it sets how long the pause lasts.
        made.lightningCurve.postWrapMode = WrapMode::Loop;
        for (auto [time, power] :
             {std::pair(0.0f, 1.0f), {0.15f, 0.9f}, {0.25f, 0.1f}, {0.35f, 0.8f}, {0.9f, 0.0f}, {3.0f, 0.0f}})
            made.lightningCurve.AddKey({time, power});
    });
}

void Dusk() {
    Outside({0, 3, -9}, {0, 1.2f, 0});
    Grove({0.6f, 0.6f, 0.5f, 1});
    Strong<client::EnvironmentRenderSettingProfile> dusk = MakeAsset<client::EnvironmentRenderSettingProfile>();
    // Loading comes first, so the values set below replace loaded ones. Loaded afterwards, they
    // could be overwritten.
    dusk->LoadFromScene(nullptr);
    dusk->mainLightintensity = 0.25f;
    // A reference into the profile, so the assignments change the profile itself and not a copy.
    client::EnvironmentRenderSettings& air = dusk->sceneEnvironmentRenderSettings;
    air.ambientMode = AmbientMode::Trilight;
    air.ambientSkyColor = {0.3f, 0.3f, 0.6f, 1};
    air.ambientEquatorColor = {0.7f, 0.4f, 0.35f, 1};
    air.ambientGroundColor = {0.15f, 0.12f, 0.2f, 1};
    SceneObject::Create("Dusk").AddComponent<client::EnvironmentRenderSettingBriskBehaviour>([&](auto& made) {
        made.environmentRenderSettingProfile = dusk;
        made.mainLight = SceneObject::FindComponent<Light>();
    });
}

// Switches between two lightmaps, with warm and with cold light.
void Lamps() {
    Outside({0, 5, -7}, {0, 0, 0});
    std::vector<Strong<client::R4OLightmapDataScriptableObject>> sets;
    for (const Color& light : {Color{0.6f, 0.45f, 0.2f, 1}, {0.2f, 0.35f, 0.65f, 1}}) {
        Image map(64, 64);
        // A round spot of light: full colour at the centre (32, 32), fading evenly to the dark
        // tone 28 pixels away. Beyond that, as in the corners, the clamp keeps it dark.
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x)
                map.Set(x, y,
                        Lerp(light, {0.12f, 0.12f, 0.15f, 1}, Clamp01(std::hypot(float(x) - 32, float(y) - 32) / 28)));
        sets.push_back(MakeAsset<client::R4OLightmapDataScriptableObject>());
        sets.back()->m_R4OLightmapData = {{Texture::From(map, false), nullptr, nullptr}};
    }
    // A copy of the plane, because the shared mesh would otherwise change for everyone who uses
    // it.
    Strong<Mesh> floor = MakeAsset<Mesh>();
    floor->SetPositions(Mesh::plane().positions());
    floor->SetNormals(Mesh::plane().normals());
    // The same coordinates go into both channels: the first for the checks, the second for the
    // lightmap, which then covers the floor exactly once.
    for (int channel : {0, 1}) floor->SetUvs(channel, Mesh::plane().uvs());
    floor->SetTriangles(Mesh::plane().indices());
    Put(*floor, Paint("Scene/Lit", Color::white, &Checks()), {}, {0.8f, 1, 0.8f}).SetLightmap(0, {1, 1, 0, 0});
    auto& lamps = SceneObject::Create("Lamps").AddComponent<client::R4OMapLightmapSettings>();
    // The order is now cold, warm, cold. The cold set is only there twice so that index 0 is taken
    // and the two sets to switch between are 1 and 2.
    sets.insert(sets.begin(), sets.back());  // set 0 is the map's original lightmap
    lamps.m_LightmapDataScriptableObjects = sets;
    // Changes every 1.5 seconds between 1 and 2: at 1 second it is set 1, the warm one, at 2
    // seconds set 2, the cold one. Set 0 is never chosen.
    EachFrame(lamps.sceneObject(), [&lamps](float time) { lamps.ApplyLightmapData(1 + int(time / 1.5f) % 2); });
}

void Distances() {
    Camera& eye = Outside({0, 3, -4}, {0, 0, 8});
    Ground({0.5f, 0.58f, 0.42f, 1});
    // Twelve rows of five balls. The column decides colour and layer alike, so each colour has a
    // layer of its own and with it a distance of its own. This needs five consecutive layers from
    // distanceCullClosestLayer on.
    for (int i = 0; i < 60; ++i)
        Put(Mesh::sphere(), Paint("Scene/Lit", Color::FromHsv(float(i % 5) / 5, 0.55f, 0.85f)),
            {float(i % 5) * 1.6f - 3.2f, 0.4f, float(i / 5) * 1.5f}, Vec3::one * 0.8f)
            .sceneObject()
            .SetLayer(client::R4OGlobals::distanceCullClosestLayer + i % 5);
    SceneObject::Create("Distances").AddComponent<client::R4OMapCameraDistanceLayerGlobalSettings>();
    client::R4OQualityGlobalSettings::SetCurrentSetting(nullptr);
    // Static because its address is handed on and has to stay valid after this function returns.
    // The address is therefore the same in every build, and setting null first makes the second
    // call a real change.
    static client::R4OQualitySettings tier;
    tier.closeCullestDistance = tier.closeCullDistance = tier.middleCullDistance = tier.farCullDistance =
        tier.farestCullDistance = 0;
    client::R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    SceneObject::Create("Map").AddComponent<client::R4OMapCameraDistanceLayerSettings>([](auto& made) {
        made.m_CameraDistanceLayerProfile = MakeAsset<client::R4OMapCameraDistanceLayerProfile>();
        client::R4OMapCameraDistanceLayerProfile& far = *made.m_CameraDistanceLayerProfile;
        // The distances grow by 3 from layer to layer, so the colours disappear one after another
        // from the first column to the last.
        far.m_ClosestCullDistance = 7;
        far.m_CloseCullDistance = 10;
        far.m_MiddleCullDistance = 13;
        far.m_FarCullDistance = 16;
        far.m_FarestCullDistance = 19;
    });
    // The camera glides between z -6 and -2, so balls keep crossing their limits and can be seen
    // to come and go.
    EachFrame(eye.sceneObject(), [&eye](float time) { eye.transform().SetPosition({0, 3, -4 + 2 * std::sin(time)}); });
}

// ---- cards that turn to the camera, and a portrait with bloom

void Cards() {
    Camera& eye = Outside({0, 2.5f, -7}, {0, 1, 0});
    Ground();
    // Six cards in a ring of radius 2.6, 60 degrees apart: the first at z 2.6, the fourth opposite
    // at z -2.6.
    for (int i = 0; i < 6; ++i) {
        MeshRenderer& card = Put(Mesh::quad(), Paint("Scene/Lit", Color::FromHsv(float(i) / 6, 0.5f, 0.9f), &Checks()),
                                 Quat::Euler(0, float(i) * 60, 0) * Vec3{0, 1, 2.6f}, {1.2f, 1.6f, 1});
        card.sceneObject().AddComponent<client::BillboardConstraintLateUpdate>([&](auto& made) {
            // A quad shows its picture on the side that faces backwards, so that side has to point
            // at the camera.
            made.pointAxis = Vec3::back;
            made.lookAtSpeed = i % 2 ? 30.0f : 0.0f;  // every other card turns slowly
        });
    }
    // Starts at z -7, where Outside put the camera, so the first frame doesn't jump. One round
    // takes about 12.6 seconds. The position is set before LookAt, which depends on it.
    EachFrame(eye.sceneObject(), [&eye](float time) {
        eye.transform().SetPosition({std::sin(time * 0.5f) * 7, 2.5f, -std::cos(time * 0.5f) * 7});
        eye.transform().LookAt({0, 1, 0});
    });
}

void Portrait() {
    Camera& eye = Outside({0, 1.5f, -3.4f}, {0, 1, 0});
    eye.backgroundColor = {0.12f, 0.12f, 0.2f, 1};
    // The background colour only shows when the camera clears to a solid colour.
    eye.clearFlags = CameraClearFlags::SolidColor;
    Figure hero = Figure::Make({});
    hero.object->transform().SetEulerAngles({0, 170, 0});
    hero.KeepWalking();
    Put(Mesh::sphere(), Paint("Color", {1, 0.95f, 0.7f, 1}), {0.9f, 1.6f, 0.3f}, Vec3::one * 0.35f);
    // The frame callback belongs to the hero while the bloom belongs to the camera, so either may
    // go first. The reference, held by value, is checked before each use for that reason.
    const Ref bloom = &eye.sceneObject().AddComponent<client::Bloom_ImageEffect>([](client::Bloom_ImageEffect& made) {
        made.intensity = 1.2f;
        made.blurIterations = 3;
    });
    EachFrame(*hero.object, [bloom](float time) {
        // In colour for the first 2.5 seconds, gray for the next 2.5, and so on.
        if (bloom) bloom->SetIsGray(int(time / 2.5f) % 2);
    });
}

}  // namespace

// Only names the builders. None of them runs until its scene is loaded.
void AddSceneryScenes() {
    SampleScenes::Add("stage", "A stage with the shadows of those who walk on it", Stage);
    SampleScenes::Add("rising", "Trees that rise out of the ground where somebody comes near", Rising);
    SampleScenes::Add("leaning", "Reeds that lean away from who walks into them", Leaning);
    SampleScenes::Add("sparks", "Wells that throw sparks while somebody is near", Sparks);
    SampleScenes::Add("storm", "Lightning over a row of trees", Storm);
    SampleScenes::Add("dusk", "The same trees in the light of another time of day", Dusk);
    SampleScenes::Add("lamps", "Baked light, warm and cold in turn", Lamps);
    SampleScenes::Add("distances", "Balls in five colours, each hidden beyond another distance", Distances);
    SampleScenes::Add("cards", "Cards that turn to the viewer, some at once, some slowly", Cards);
    SampleScenes::Add("portrait", "A figure that glows, and turns gray", Portrait);
}

}  // namespace sample
