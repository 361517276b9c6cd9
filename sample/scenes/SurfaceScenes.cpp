// The sample scenes for materials, cameras, light and fog.
#include "engine/render/Lightmaps.h"
#include "engine/render/StaticBatching.h"
#include "sample/scenes/Figure.h"

namespace sample {

// Registers seven sample scenes, each with a key, a description and a function that builds it. Six
// of the builders run the same path: Eye places the camera, Sun and Ground set the stage, and Put
// shows meshes with materials from Paint. The lightmap scene skips sun and ground and brings its
// light as an image. Two builders also write to shared state: fog changes the active
// RenderSettings, and lightmap appends to Lightmaps for the active scene.
void AddSurfaceScenes() {
    SampleScenes::Add("order", "Solid, cut-out and transparent things, each drawn in its turn", [] {
        Eye({0, 2.2f, -8}, {0, 1.1f, 0});
        Sun();
        Ground();
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.85f, 0.3f, 0.25f, 1}), {-2, 1, 1}, Vec3::one * 2);
        Strong<Material> fence = Paint("Scene/Lit", {0.75f, 0.55f, 0.35f, 1}, &Blade());
        fence->EnableKeyword("_CUTOUT");
        fence->SetFloat("_Cull", 0);
        fence->SetTextureScale("_MainTex", {5, 1});
        Put(Mesh::quad(), fence, {0.6f, 0.9f, 0}, {3, 1.8f, 1});
        // The nearer pane is created first, but still drawn last.
        Put(Mesh::quad(), Paint("Scene/Glass", {0.2f, 0.5f, 1, 0.5f}), {-2, 1.2f, -1.4f}, {1.6f, 2, 1});
        // Seen from z -8, this pane is the farther one. The two overlap between x -2.2 and -1.2,
        // and there the order of drawing shows in the mixed colour.
        Put(Mesh::quad(), Paint("Scene/Glass", {1, 0.8f, 0.1f, 0.5f}), {-1.4f, 1.2f, -0.7f}, {1.6f, 2, 1});
    });

    SampleScenes::Add(
        "cameras", "One picture of several cameras: the world, a map in its corner, a figure before it", [] {
            Camera& eye = Eye({0, 4, -9}, {0, 0.5f, 0});
            Sun();
            Ground();
            Put(Mesh::cube(), Paint("Scene/Lit", {0.8f, 0.45f, 0.3f, 1}), {-2, 0.75f, 0}, Vec3::one * 1.5f, {0, 30, 0});
            Put(Mesh::sphere(), Paint("Scene/Lit", {0.35f, 0.55f, 0.85f, 1}), {2, 0.75f, 1}, Vec3::one * 1.5f);

            Camera& map = SceneObject::Create("Map").AddComponent<Camera>();
            map.transform().SetPosition({0, 20, 0});
            map.transform().SetEulerAngles({90, 0, 0});
            map.orthographic = true;
            // Half the height of the view, so the map covers 10 units of ground from bottom to
            // top.
            map.orthographicSize = 5;
            map.viewport = {0.7f, 0.65f, 0.28f, 0.32f};
            map.clearFlags = CameraClearFlags::SolidColor;
            map.backgroundColor = {0.1f, 0.12f, 0.15f, 1};
            // Cameras of higher depth draw later, so the map (1) lands on the world and the
            // portrait (2) on both.
            map.depth = 1;

            constexpr int portraitLayer = 20;
            // Clears bit 20 and leaves the other layers on, so neither view of the world can show
            // the figure. The portrait camera has the opposite mask and sees nothing else.
            eye.cullingMask = map.cullingMask = ~(1 << portraitLayer);
            Put(Mesh::capsule(), Paint("Scene/Lit", {0.95f, 0.8f, 0.3f, 1}), {100, 0, 3}, Vec3::one)
                .sceneObject()
                .SetLayer(portraitLayer);
            Camera& portrait = SceneObject::Create("Portrait").AddComponent<Camera>();
            portrait.transform().SetPosition({101.6f, 0.2f, -1.5f});
            portrait.clearFlags = CameraClearFlags::Depth;  // draws the portrait over the picture of the world
            portrait.cullingMask = 1 << portraitLayer;
            portrait.depth = 2;
        });

    SampleScenes::Add("light", "A key light, a lamp, and light from all around in three colours", [] {
        Eye({0, 3, -9}, {0, 1, 0});
        Sun({40, -50, 0}, 0.6f);
        Ground({0.5f, 0.5f, 0.52f, 1});
        for (int i = 0; i < 5; ++i)
            Put(Mesh::sphere(), Paint("Scene/Lit", {0.9f, 0.9f, 0.9f, 1}), {float(i) * 1.6f - 3.2f, 0.7f, 0},
                Vec3::one * 1.3f);
        SceneObject& lamp = SceneObject::Create("Lamp");
        lamp.transform().SetPosition({1.6f, 1.4f, -1.8f});
        lamp.AddComponent<Light>([](Light& light) {
            light.lightType = LightType::Point;
            light.color = {1, 0.45f, 0.15f, 1};
            light.intensity = 1.4f;
            // Reaches the centres of four spheres. The one at x -1.6 is about 3.7 away, while the
            // leftmost, at -3.2, is more than 5 away and gets no lamp light.
            light.range = 4;
        });
    });

    SampleScenes::Add("soft_shadows", "Figures and a fence in the sun, with soft shadows on the ground and a wall", [] {
        Eye({0.4f, 3.2f, -7}, {0.4f, 0.7f, 0}, 33);
        Sun({30, 40, 0}).shadows = LightShadows::Soft;
        Ground({0.72f, 0.68f, 0.58f, 1}).shadowCastingMode = ShadowCastingMode::Off;
        Put(Mesh::cube(), Paint("Scene/Lit", {0.85f, 0.8f, 0.72f, 1}), {1.8f, 0.9f, 0.8f}, {3, 1.8f, 0.3f});
        Strong<Material> fence = Paint("Scene/Lit", {0.75f, 0.55f, 0.35f, 1}, &Blade());
        fence->EnableKeyword("_CUTOUT");
        fence->SetFloat("_Cull", 0);
        fence->SetTextureScale("_MainTex", {6, 1});
        Put(Mesh::quad(), fence, {-2, 0.5f, 1}, {2.4f, 1, 1}, {0, 20, 0});
        for (const float x : {-1.6f, 0.0f, 1.6f}) {
            const Figure figure = Figure::Make({x, 0, -0.8f});
            // Gives yaws of 148, 180 and 212 degrees, so the outer two turn towards the middle
            // while all three face the camera's side.
            figure.object->transform().SetEulerAngles({0, 180 + x * 20, 0});
            figure.KeepWalking();
        }
    });

    SampleScenes::Add("fog", "Pillars that fade into the morning, the farther the paler", [] {
        Camera& eye = Eye({0, 2.5f, -4}, {0, 1.8f, 10});
        Sun();
        Ground({0.5f, 0.56f, 0.45f, 1});
        Strong<Material> stone = Paint("Scene/Lit", {0.55f, 0.42f, 0.36f, 1});
        for (int i = 0; i < 8; ++i)
            for (float side : {-2.5f, 2.5f}) Put(Mesh::cube(), stone, {side, 2, float(i) * 5 + 2}, {0.9f, 4, 0.9f});
        RenderSettings& settings = RenderSettings::active();
        settings.fog = true;
        settings.fogMode = FogMode::Linear;
        settings.fogColor = {0.78f, 0.84f, 0.88f, 1};
        // The camera stands at z -4. The first pillars, at z 2, are about 6 away and hardly
        // tinted, and the last, at z 37, are about 41 away, past the end distance, and wholly fog.
        settings.fogStartDistance = 5;
        settings.fogEndDistance = 40;
        eye.clearFlags = CameraClearFlags::SolidColor;
        // The backdrop must match the fog, or the farthest pillars would stand out as pale shapes
        // instead of melting into it.
        eye.backgroundColor = settings.fogColor;
    });

    SampleScenes::Add("lightmap", "Baked light: a window's shape on the floor", [] {
        Eye({0, 5, -7}, {0, 0, 0});
        Image light(64, 64, {0.22f, 0.24f, 0.32f, 1});
        // Lights columns 15-17, 22-35 and 40-49, and the same rows. The remainders 0 to 3 stay dim
        // and form bars four pixels wide, so nine panes appear.
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x)
                if (x > 14 && x < 50 && y > 14 && y < 50 && x % 18 > 3 && y % 18 > 3)
                    light.Set(x, y, {0.62f, 0.56f, 0.42f, 1});
        Lightmaps::Append({{Texture::From(light, false), nullptr, nullptr}}, &Scenes::active());
        // The floor needs a second set of UVs for the lightmap, so it gets a mesh of its own and
        // Mesh::plane() stays as it is. Both sets are equal, which spreads the light image over
        // the floor once.
        Strong<Mesh> floor = MakeAsset<Mesh>();
        floor->SetPositions(Mesh::plane().positions());
        floor->SetNormals(Mesh::plane().normals());
        floor->SetUvs(0, Mesh::plane().uvs());
        floor->SetUvs(1, Mesh::plane().uvs());
        floor->SetTriangles(Mesh::plane().indices());
        Put(*floor, Paint("Scene/Lit", Color::white, &Checks()), {}, {0.8f, 1, 0.8f}).SetLightmap(0, {1, 1, 0, 0});
    });

    SampleScenes::Add("village", "Scenery that was joined into one mesh: many houses, few draw calls", [] {
        Eye({0, 6, -14}, {0, 0.8f, 0}, 40);
        Sun();
        Ground();
        Strong<Material> wall = Paint("Scene/Lit", {0.93f, 0.87f, 0.76f, 1}),
                         roof = Paint("Scene/Lit", {0.72f, 0.33f, 0.26f, 1});
        SceneObject& root = SceneObject::Create("Village");
        auto add = [&](MeshRenderer& piece) { piece.transform().SetParent(&root.transform()); };
        for (int row = 0; row < 4; ++row)
            for (int i = 0; i < 6; ++i) {
                const Vec3 place{float(i) * 2.6f - 6.5f + float(row % 2), 0, float(row) * 3 - 3};
                // Scatters the houses without random numbers, so the village looks the same each
                // time. Turns run from -15 to 14 degrees: row 1, i 2 gives 8 * 37 % 30 - 15 = 11.
                const float turn = float((row * 6 + i) * 37 % 30) - 15;
                add(Put(Mesh::cube(), wall, place + Vec3{0, 0.5f, 0}, {1.4f, 1, 1.2f}, {0, turn, 0}));
                // A cube tipped on its edge makes the gable. Its diagonal is about 1.22, close to
                // the wall's depth of 1.2, and its centre lies at the wall's top, so the lower
                // half hides inside the house.
                add(Put(Mesh::cube(), roof, place + Vec3{0, 1, 0}, {1.55f, 0.86f, 0.86f}, {45, turn, 0}));
            }
        // Has to follow the loops, since it works on what hangs below the root: 48 pieces in two
        // materials.
        StaticBatching::Combine(root);
    });
}

}  // namespace sample
