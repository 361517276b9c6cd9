#include "engine/device/Device.h"

#include <SDL.h>

#include "engine/device/Window.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/device/PhoneDriver.h"

namespace engine {

TEST(GlDeviceTest, TextureWriteAfterADrawChangesOnlyThatTexture) {
    auto device = Device::OffScreen(8, 8);
    const std::vector<uint8_t> black{0, 0, 0, 255}, red{255, 0, 0, 255};
    TextureForm form;
    form.width = form.height = 1;
    form.target = true;
    const GpuId first = device->MakeTexture(form, black), second = device->MakeTexture(form, black);
    const GpuId picture = device->MakeTexture(form, black);
    std::string problem;
    const GpuId program = device->MakeProgram({"#version 300 es\nvoid main() { gl_Position = vec4(0, 0, 0, 1); }",
                                               "#version 300 es\nprecision highp float;\n"
                                               "uniform sampler2D a, b;\nout vec4 color;\n"
                                               "void main() { color = texture(a, vec2(0)) + texture(b, vec2(0)); }",
                                               {"a", "b"}},
                                              problem);
    ASSERT_TRUE(program) << problem;
    const int corners[] = {0, 1, 2};
    GeometryData triangle;
    triangle.vertexCount = 3;
    triangle.indices = corners;
    DrawCall call;
    call.program = program;
    call.geometry = device->MakeGeometry();
    call.indexCount = 3;
    const GpuId textures[] = {first, second};
    call.textures = textures;
    device->WriteGeometry(call.geometry, triangle);
    device->SetTarget(picture, {0, 0, 1, 1});
    device->Draw(call);

    device->WriteTexture(first, {0, 0, 1, 1}, red);
    EXPECT_EQ(device->ReadPixels(first, {0, 0, 1, 1}), red);
    EXPECT_EQ(device->ReadPixels(second, {0, 0, 1, 1}), black);
}

TEST(GlDeviceTest, AntialiasedImageReachesTheWindow) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    for (const bool averagesOnChip : {false, true}) {
        PhoneDriver driver(averagesOnChip);
        Window window("phone", 8, 8);
        const auto device = Device::ForWindow(window);
        const GpuId picture =
            device->MakeTexture({.width = 16, .height = 16, .target = true, .depthBits = 24, .samples = 4}, {});
        device->SetTarget(picture, {0, 0, 16, 16});
        device->Clear(&Color::red, true);
        device->Present(picture);
        std::array<uint8_t, 4> shown{};
        glReadPixels(4, 4, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, shown.data());
        EXPECT_THAT(shown, testing::ElementsAre(255, 0, 0, 255)) << averagesOnChip;
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    }
}

TEST(GlDeviceTest, DeviceDrawsAgainAfterItsGraphicsContextWasLost) {
    TestWorld world;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);  // SDL uses its driver without a screen only on request.
    Window window("phone", 8, 8);
    const auto device = Device::ForWindow(window);
    const std::vector<uint8_t> red{255, 0, 0, 255};
    TextureForm form;
    form.target = true;
    const GpuId lost = device->MakeTexture(form, red);
    const uint32_t generation = Device::generation();
    // SDL creates a new context like this when the first one is lost.
    ASSERT_TRUE(SDL_GL_CreateContext(window.handle()));
    SDL_Event event{};
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
    window.Poll();
    EXPECT_NE(Device::generation(), generation) << "the generation tells users to drop the GPU ids that they keep";
    EXPECT_NE(device->ReadPixels(lost, {0, 0, 1, 1}), red);
    EXPECT_EQ(device->ReadPixels(device->MakeTexture(form, red), {0, 0, 1, 1}), red);
}

}  // namespace engine
