// Helpers for all sample scenes: camera, light, objects, and textures and sounds that are generated in code.
//
//     Eye({0, 3, -8}, {0, 1, 0});
//     Sun();
//     Put(Mesh::sphere(), Paint("Scene/Lit", Color::red), {0, 1, 0});
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Render.h"
#include "engine/render/RenderSettings.h"
#include "sample/scenes/SampleScenes.h"

namespace engine {
class TextMeshRenderer;
}

namespace sample {

using namespace engine;

// Loads the stock shaders from their source files, for programs that run without installed content.
void StockShaders();
// Creates the main camera. Also loads the stock shaders, resets the shaders' global values and sets the ambient light
// of a clear morning.
Camera& Eye(const Vec3& from, const Vec3& to, float fieldOfView = 45);
Light& Sun(const Vec3& eulerAngles = {50, -35, 0}, float intensity = 0.8f);
Strong<Material> Paint(const char* shader, const Color& color = Color::white, Texture* texture = nullptr);
MeshRenderer& Put(Mesh& mesh, const Strong<Material>& material, const Vec3& position, const Vec3& scale = Vec3::one,
                  const Vec3& eulerAngles = {});
MeshRenderer& Ground(const Color& color = {0.55f, 0.62f, 0.42f, 1});
// Creates a text in the world that always faces the main camera. `size` is the font size in metres.
TextMeshRenderer& Sign(const std::string& text, const Vec3& place, float size);

// Textures that are generated in code, so that the scenes need no files.
Texture& Checks();   // light and slightly darker squares
Texture& SoftDot();  // white, fading out towards its edge
Texture& Noise();    // tileable clouds from black to white
Texture& Blade();    // a blade of grass, transparent around it
Texture& Puffs();    // 4 x 4 frames of a puff of smoke that dissolves

Strong<AudioClip> Bell(float pitch);  // three tones that fade

// Calls a function every frame with the seconds since it was added.
class Everyframe : public Component {
public:
    std::function<void(float time)> action;
    void Update() override;
    BOOST_DESCRIBE_CLASS(Everyframe, (Component), (), (), ())

private:
    float time_ = 0;
};
void EachFrame(SceneObject& object, std::function<void(float time)> action);

}  // namespace sample
