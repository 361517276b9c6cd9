/*
 * Prepares scenes for the client's own rendering and fills them with simple scenery. Outside runs
 * Eye before Landscape, because Landscape finds by name the shaders that Eye has loaded. The
 * scenery is put together from the helpers of Kit, and Walker moves its figure through EachFrame.
 */
#include "sample/scenes/Landscape.h"

#include "client/frame/FrameTypes.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/QualityTypes.h"
#include "client/render/shader/ShaderManager.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/scene/SceneTypes.h"

namespace sample {

void Landscape() {
    client::SceneDefault::DeclareNames();
    client::RegisterFrameTypes();
    client::RegisterRenderingTypes();
    client::RegisterSceneTypes();
    for (const char* name : {"ImageEffect/Bloom", "Scene/Lit", "Scene/Grass", "Hidden/Internal-WaterDepthTexture",
                             "Hidden/Internal-DepthNormalsTexture"})
        client::ShaderManager::AddShader(Shader::Find(name));
    SceneObject::Create("Shader time").AddComponent<client::ShaderUpdater>();
}

Camera& Outside(const Vec3& from, const Vec3& to) {
    Camera& eye = Eye(from, to);
    Sun();
    Landscape();
    return eye;
}

Figure Walker(float radius, float speed, const Vec3& middle) {
    Figure walker = Figure::Make(middle + Vec3{radius, 0, 0});
    walker.KeepWalking();
    EachFrame(*walker.object, [=](float time) {
        const float turn = time * speed;
        // At time 0 this is the place where the figure was made, so it does not jump. The yaw of
        // -turn follows the circle: after a quarter turn the figure is at z = radius, turned by
        // -90 degrees.
        walker.object->transform().SetPosition(middle + Vec3{std::cos(turn) * radius, 0, std::sin(turn) * radius});
        walker.object->transform().SetEulerAngles({0, -turn * kRadToDeg, 0});
    });
    return walker;
}

void Tree(const Vec3& place, float size) {
    Put(Mesh::capsule(), Paint("Scene/Lit", {0.45f, 0.32f, 0.22f, 1}), place + Vec3{0, 0.5f, 0} * size,
        Vec3{0.25f, 0.7f, 0.25f} * size);
    Put(Mesh::sphere(), Paint("Scene/Lit", {0.3f, 0.55f, 0.3f, 1}), place + Vec3{0, 1.6f, 0} * size,
        Vec3::one * size * 1.5f);
}

void Grove(const Color& ground) {
    Ground(ground);
    // Depths run 0, 1, 2, 3, 0, 1, 2, so the row looks uneven. The x values are centred, from -7.2
    // to 7.2.
    for (int i = 0; i < 7; ++i) Tree({float(i) * 2.4f - 7.2f, 0, float(i * 5 % 4)}, 1.2f);
}

}  // namespace sample
