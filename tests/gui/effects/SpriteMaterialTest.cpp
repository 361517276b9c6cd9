// Sprite animations that run in the sample's own shader, checked by pixels.
#include "client/gui/GUITypes.h"
#include "client/ui/UITypes.h"
#include "client/ui/sprites/SpriteAnimation.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

TEST(SpriteMaterialTest, ShaderAnimationShowsItsFramesInOrder) {
    TestScreen screen(80, 60);
    RegisterRenderTypes();
    RegisterInterfaceTypes();
    RegisterGUITypes();
    RegisterUITypes();
    Image picture(16, 8, Color::red);
    for (int i = 0; i < 64; ++i) picture.Set(8 + i % 8, i / 8, Color::blue);
    const Strong<Texture> texture = Texture::From(picture, false);
    const Strong<Shader> shader =
        Shader::From(ReadTextFile("sample/content/preload/shaderloader_pak.ab/interface/SpriteAnimation.glsl"),
                     "SpriteAnimation.glsl");
    const Strong<SpriteAnimation> animation = MakeAsset<SpriteAnimation>();
    animation->renderMode = SpriteAnimation::MaterialMode;
    animation->material = MakeAsset<Material>(shader.get());
    animation->material->SetFloat("_FramesPerSecond", 2);
    for (float x : {0.0f, 8.0f}) animation->spriteFrames.push_back({0.5f, Sprite::Make(texture.get(), {x, 0, 8, 8})});
    UIImage& image = screen.Add<UIImage>("image", {0, 0, 80, 60});
    animation->Play(image);
    screen.Frame(0.1f);
    EXPECT_TRUE(Near(screen.At(0.5f, 0.5f), Color::red));
    screen.Frame(0.5f);
    EXPECT_TRUE(Near(screen.At(0.5f, 0.5f), Color::blue));
    screen.Frame(0.5f);
    EXPECT_TRUE(Near(screen.At(0.5f, 0.5f), Color::red));
}

}  // namespace
}  // namespace client
