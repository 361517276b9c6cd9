// A small world with a camera, rendered off screen.
//
//     Stage stage;
//     stage.Show(Mesh::cube(), stage.Plain(Color::red), {0, 0, 5});
//     stage.Frame();
//     EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::red));
//
// The driver fills what the renderer has declared as unneeded with rubbish, as some phones do. With PICTURES=folder in the
// environment, each test leaves its last picture there.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
#include "engine/render/RenderSettings.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/device/PhoneDriver.h"

namespace engine {

inline testing::AssertionResult Near(const Color& seen, const Color& wanted, float tolerance = 0.02f) {
    auto far = [&](float a, float b) { return std::fabs(a - b) > tolerance; };
    if (!far(seen.r, wanted.r) && !far(seen.g, wanted.g) && !far(seen.b, wanted.b)) return testing::AssertionSuccess();
    auto s = seen.bytes(), w = wanted.bytes();
    return testing::AssertionFailure() << fmt::format("seen ({}, {}, {}), wanted ({}, {}, {})", s[0], s[1], s[2], w[0],
                                                      w[1], w[2]);
}

class Picture {
public:
    Picture(int width, int height, bool averagesOnChip = false)
        : driver(averagesOnChip), device(Device::OffScreen(width, height)) {
        InstallRender(world, *device);
    }
    ~Picture() {
        const char* folder = std::getenv("PICTURES");
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        if (folder && !picture.pixels.empty())
            WriteAtomically(
                fs::path(folder) / (pictureName.empty() ? std::string(test->name()) + ".png" : pictureName + ".png"),
                EncodePng(picture));
    }

    PhoneDriver driver;
    std::unique_ptr<Device> device;
    TestWorld world;
    std::string pictureName;  // the file name of the saved picture; by default the test's name
    Image picture;

    void Frame(float seconds = 0.02f) {
        world.Frame(seconds);
        picture = Render::screen().Read();
    }
    // Returns the color at a place between (0, 0), the lower left, and (1, 1).
    Color At(float x, float y) const {
        return picture.At(int(x * float(picture.width)), int(y * float(picture.height)));
    }
};

class Stage : public Picture {
public:
    explicit Stage(int width = 160, int height = 120, bool averagesOnChip = false)
        : Picture(width, height, averagesOnChip) {
        eye = &SceneObject::Create("Eye").AddComponent<Camera>();
        eye->clearFlags = CameraClearFlags::SolidColor;
        eye->backgroundColor = Color::black;
        RenderSettings::active().ambientMode = AmbientMode::Flat;
        RenderSettings::active().ambientLight = Color::white;
    }

    Camera* eye;

    Strong<Material> Plain(const Color& color) {
        Strong<Material> material = MakeAsset<Material>(Shader::Find("Color"));
        material->SetColor("_Color", color);
        return material;
    }
    MeshRenderer& Show(Mesh& mesh, const Strong<Material>& material, const Vec3& position) {
        SceneObject& object = SceneObject::Create(mesh.name());
        object.transform().SetPosition(position);
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.SetMesh(&mesh);
        renderer.SetSharedMaterial(material.get());
        return renderer;
    }
};

}  // namespace engine
