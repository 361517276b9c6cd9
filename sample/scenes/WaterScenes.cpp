// Water, the light below it and a bank of fog, with one of the client's components in each scene.
#include "client/render/water/DepthCamera.h"
#include "client/render/water/R4OWaterDepthRenderer.h"
#include "client/render/weather/SkyComponents.h"
#include "sample/scenes/CausticsFilm.h"
#include "sample/scenes/Landscape.h"

namespace sample {
namespace {

// Steps that lead down into a pond. `sunlit` lets sunlight through the waves. Returns the water.
MeshRenderer& Shore(bool sunlit) {
    Outside({0, 4.5f, -7}, {0, 0, 0});
    // The height is set just for the sunlit pond, and 0 is also the height at which the water
    // lies.
    auto paint = [&](const Color& color) {
        const Strong<Material> paint = Paint("Scene/Lit", color);
        if (sunlit) paint->SetFloat("_CausticsBelow", 0);
        return paint;
    };
    // Each cube is 1 high, so the top of step i is at 0.05 - i * 0.12. The first stands just out
    // of the water, the second is 0.07 under it and the last 1.27.
    for (int i = 0; i < 12; ++i)
        Put(Mesh::cube(), paint({0.82f, 0.74f, 0.55f, 1}), {float(i) - 5.5f, -0.45f - float(i) * 0.12f, 0}, {1, 1, 9});
    for (const Vec3& place : {Vec3{1, -0.6f, 1}, {2.5f, -0.8f, -1.5f}, {-1, -0.4f, -2}})
        Put(Mesh::sphere(), paint({0.5f, 0.5f, 0.52f, 1}), place, Vec3::one * 1.3f);
    MeshRenderer& water = Put(Mesh::plane(), Paint("Scene/Pond", {0.35f, 0.62f, 0.66f, 0.55f}), {}, {1.2f, 1, 0.9f});
    water.sharedMaterial()->EnableKeyword("REFLECTIVE_OFF");
    return water;
}

void Shallows() {
    MeshRenderer& water = Shore(false);
    water.sceneObject().AddComponent<client::R4OWaterDepthRenderer>([&](client::R4OWaterDepthRenderer& made) {
        made.m_TargetWater = &water;
        made.m_ChannelMixingMaterial = Paint("Hidden/MixChannels");
        made.m_WaterBodyDeepOffset = made.m_WaterBodyFoamOffset = 0;
        // The lowest step is 1.27 below the surface, so the bottom of this pond stays within this
        // height.
        made.m_WaterDeepHeight = 1.4f;
        made.m_WaterFoamHeight = 0.3f;
    });
}

void Glints() {
    // Overrides the opacity of 0.55 that Shore gives the water, so that more of the ground shows
    // through.
    Shore(true).sharedMaterial()->SetColor("_Color", {0.35f, 0.62f, 0.66f, 0.25f});
    SceneObject::Create("Sun through the waves")
        .AddComponent<client::R4OCausticsTextureUpdate>([](client::R4OCausticsTextureUpdate& made) {
            made.m_CausticsAnimationTexture = Texture::From(CausticsFilm());
            made.m_TimeScaleCurve = AnimationCurve::Constant(0, 1, 1);
        });
}

void FogBank() {
    Outside({0, 4, -9}, {0, 0.5f, 0});
    Ground({0.4f, 0.5f, 0.36f, 1});
    // One parent for the rocks lets the fog settings below take them as a single object.
    SceneObject& rocks = SceneObject::Create("Rocks");
    // Columns repeat after 3 and sizes after 4, so the sizes do not line up with the grid. Rock 5
    // is at x 3.4 and z 0.6, with size 1.8.
    for (int i = 0; i < 9; ++i)
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.4f, 0.38f, 0.36f, 1}),
            {float(i % 3) * 3.4f - 3.4f, 0.4f, float(i / 3) * 2.6f - 2}, Vec3::one * (1.4f + float(i % 4) * 0.4f))
            .transform()
            .SetParent(&rocks.transform());
    MeshRenderer& fog =
        Put(Mesh::plane(), Paint("Scene/FogCloud", {0.93f, 0.95f, 1, 0.95f}, &Noise()), {0, 0.9f, 0.5f}, {1.4f, 1, 1});
    SceneObject& depths = SceneObject::Create("Depths", &fog.transform());
    // A camera with a lower depth renders earlier, so this one comes before cameras at 0 or above.
    depths.AddComponent<Camera>().depth = -1;
    depths.AddComponent<client::DepthCamera>([](auto& made) { made.m_RenderLayerName = "MeshCloudDepth"; });
    fog.sceneObject().AddComponent<client::HeightFogMeshCloudSettings>([&](auto& made) {
        // The component is given the very object it sits on as its plane, and the rocks by their
        // parent.
        made.m_Plane = &fog.sceneObject();
        made.m_RenderingGameObjects = {&rocks};
    });
}

}  // namespace

void AddWaterScenes() {
    SampleScenes::Add("shallows", "Water that grows dark where it is deep and foams at the shore", Shallows);
    SampleScenes::Add("glints", "Sunlight that dances on the ground of a pond", Glints);
    SampleScenes::Add("fogbank", "A bank of fog that thins out towards the rocks in it", FogBank);
}

}  // namespace sample
