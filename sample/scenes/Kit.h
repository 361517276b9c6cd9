// What most sample scenes need.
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

// Reads the shaders from their sources, where no content was installed.
void StockShaders();
// The main camera. The first one also loads the stock shaders and takes the scene's light from a clear morning.
Camera& Eye(const Vec3& from, const Vec3& to, float fieldOfView = 45);
Light& Sun(const Vec3& eulerAngles = {50, -35, 0}, float intensity = 0.8f);
Strong<Material> Paint(const char* shader, const Color& color = Color::white, Texture* texture = nullptr);
MeshRenderer& Put(Mesh& mesh, const Strong<Material>& material, const Vec3& position, const Vec3& scale = Vec3::one,
                  const Vec3& eulerAngles = {});
MeshRenderer& Ground(const Color& color = {0.55f, 0.62f, 0.42f, 1});
// Words in the world that face the main camera; `size`: of the letters, in metres.
TextMeshRenderer& Sign(const std::string& text, const Vec3& place, float size);

// Painted by rule, so that the scenes need no files.
Texture& Checks();   // light and slightly darker squares
Texture& SoftDot();  // white, fading to its edge
Texture& Noise();    // clouds from black to white, without seams
Texture& Blade();    // a leaf of grass, cut out
Texture& Puffs();    // four by four pictures of smoke that grows thin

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
