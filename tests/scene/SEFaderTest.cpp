#include "client/scene/objects/SEFader.h"

#include "client/scene/SceneTypes.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

Strong<Material> With(const std::string& property) {
    const std::string text = "#pragma shader Test" + property + "\n#pragma property float " + property +
                             " 1\n#pragma keywords _ALPHA_GRID\n#pragma vertex standard\n#pragma fragment\nvoid main() "
                             "{ fragColor = vec4(1); }";
    return MakeAsset<Material>(Shader::From(text, "test").get());
}

TEST(SEFaderTest, EachMaterialFadesByItsCheapestMethod) {
    TestWorld world;
    RegisterRenderTypes();
    RegisterSceneTypes();
    SceneObject& house = SceneObject::Create("house");
    auto add = [&](const Strong<Material>& material) -> Renderer& {
        SceneObject& wall = SceneObject::Create("wall");
        wall.transform().SetParent(&house.transform());
        Renderer& made = wall.AddComponent<MeshRenderer>();
        made.SetSharedMaterial(material.get());
        return made;
    };
    Strong<Material> smooth = With("_Alpha"), holes = With("_gridAlpha"), solid = With("_Other");
    Renderer &first = add(smooth), &second = add(holes), &third = add(solid);
    SEFader& fader = house.AddComponent<SEFader>();
    auto fade = [&](float alpha) {
        fader.m_Alpha = alpha;
        world.Frame(0.1f);
    };
    fade(1);
    EXPECT_EQ(second.sharedMaterial(), holes.get());

    fade(0.5f);
    PropertyBlock overrides;
    first.GetPropertyBlock(overrides);
    EXPECT_EQ(overrides.GetFloat("_Alpha"), 0.5f);
    EXPECT_EQ(first.sharedMaterial(), smooth.get());
    EXPECT_EQ(second.sharedMaterial()->GetFloat("_gridAlpha"), 0.5f);
    EXPECT_TRUE(second.sharedMaterial()->IsKeywordEnabled("_ALPHA_GRID"));
    EXPECT_EQ(holes->GetFloat("_gridAlpha"), 1) << "the shared material must not change";
    EXPECT_EQ(third.sharedMaterial(), solid.get()) << "its shader can't fade";

    fade(0);
    EXPECT_FALSE(first.enabled());
    DestroyImmediate(third.sceneObject());
    fade(0.3f);
    EXPECT_TRUE(first.enabled());
    fade(1);
    EXPECT_FALSE(first.hasPropertyBlock());
    EXPECT_EQ(second.sharedMaterial(), holes.get());
}

TEST(SEFaderTest, AllMaterialsOfARendererFade) {
    TestWorld world;
    RegisterRenderTypes();
    RegisterSceneTypes();
    Renderer& house = SceneObject::Create("house").AddComponent<MeshRenderer>();
    const Strong<Material> roof = With("_gridAlpha"), wall = With("_gridAlpha"), windows = With("_Alpha");
    house.SetSharedMaterials({roof, wall, windows});
    SEFader& fader = house.sceneObject().AddComponent<SEFader>();
    const auto fade = [&](float alpha) {
        fader.m_Alpha = alpha;
        world.Frame(0.1f);
    };
    fade(0.5f);
    EXPECT_EQ(house.sharedMaterials()[1]->GetFloat("_gridAlpha"), 0.5f);
    PropertyBlock overrides;
    house.GetPropertyBlock(overrides);
    EXPECT_EQ(overrides.GetFloat("_Alpha"), 0.5f);
    house.SetSharedMaterials({roof});
    fade(0.4f);
    EXPECT_EQ(house.sharedMaterial()->GetFloat("_gridAlpha"), 0.4f)
        << "another level of detail may have fewer materials";
    fade(1);
    EXPECT_EQ(house.sharedMaterials(), (Materials{roof, wall, windows}));
    EXPECT_FALSE(house.hasPropertyBlock());
}

}  // namespace
}  // namespace client
