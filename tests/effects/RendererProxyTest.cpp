// Overlapping changes of a model's appearance. When all have ended, it must look as before.
#include "client/effects/material/RendererProxy.h"

#include "client/effects/material/MaterialConfig.h"
#include "engine/render/Render.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

Strong<Shader> NewShader(const std::string& name) {
    return Shader::From("#pragma shader Test/" + name +
                        "\n#pragma property float _Flash 0\n#pragma vertex standard\n#pragma fragment\nvoid main() { "
                        "fragColor = vec4(_Flash); }");
}

struct RendererProxyTest : testing::Test {
    NullDevice device;
    EffectWorld world;
    Strong<Shader> skin = NewShader("Skin"), fade = NewShader("Fade"), rim = NewShader("Rim"), ice = NewShader("Ice");
    MeshRenderer* renderer;
    std::shared_ptr<RendererProxy> proxy;
    Strong<MaterialConfig> frozen = MakeAsset<MaterialConfig>();

    RendererProxyTest() {
        InstallRender(world, device);
        renderer = &SceneObject::Create("wolf").AddComponent<MeshRenderer>();
        renderer->SetSharedMaterials({MakeAsset<Material>(skin.get())});
        proxy = std::make_shared<RendererProxy>(*renderer);
        frozen->materialData.resize(1);
        frozen->materialData[0].material = MakeAsset<Material>(ice.get());
    }
    const Material& Seen() const { return *renderer->sharedMaterials()[0]; }
};

TEST_F(RendererProxyTest, FlashThatEndsUnderAnIceMaterialDoesNotReturn) {
    proxy->BeginModify("_FLASH_MODE_ON");
    proxy->SetFloat(PropertyId("_Flash"), 1);
    proxy->BeginMaterialConfig(*frozen);
    EXPECT_EQ(Seen().shader(), ice.get());
    proxy->SetFloat(PropertyId("_Flash"), 0);
    proxy->EndModify("_FLASH_MODE_ON");
    proxy->EndMaterialConfig();
    EXPECT_EQ(Seen().shader(), skin.get());
    EXPECT_FALSE(Seen().IsKeywordEnabled("_FLASH_MODE_ON"));
    EXPECT_EQ(Seen().GetFloat("_Flash"), 0);
}

TEST_F(RendererProxyTest, OriginalShaderReturnsWhenTheLastChangeEnds) {
    proxy->BeginModifyShader(fade.get(), true);
    proxy->BeginModifyShader(rim.get(), true);
    proxy->EndModifyShader();
    EXPECT_EQ(Seen().shader(), fade.get());
    proxy->BeginMaterialConfig(*frozen);
    proxy->EndModifyShader();
    EXPECT_EQ(Seen().shader(), ice.get());
    proxy->EndMaterialConfig();
    EXPECT_EQ(Seen().shader(), skin.get());

    proxy->BeginModifyShader(fade.get(), false);  // The model dissolves permanently, until another change restores it.
    proxy->BeginModifyShader(rim.get(), true);
    proxy->EndModifyShader();
    EXPECT_EQ(Seen().shader(), skin.get());
}

TEST_F(RendererProxyTest, OriginalMaterialReturnsAfterOverlappingReplacements) {
    proxy->BeginMaterialConfig(*frozen);
    proxy->BeginMaterialConfig(*frozen);
    proxy->EndMaterialConfig();
    EXPECT_EQ(Seen().shader(), skin.get());
    proxy = nullptr;
    EXPECT_EQ(renderer->sharedMaterials()[0]->shader(), skin.get());
}

}  // namespace
}  // namespace client
