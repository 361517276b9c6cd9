// A stage with the client's rendering components and the sample's shaders:
//
//     RenderingWorld stage;
//     stage.Ground().AddComponent<...>();
//     stage.Frame();
#pragma once

#include "client/frame/FrameTypes.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/QualityTypes.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/shader/ShaderManager.h"
#include "client/scene/SceneTypes.h"
#include "engine/core/Naming.h"
#include "tests/engine/render/Stage.h"

namespace client {

class RenderingWorld : public Stage {
public:
    explicit RenderingWorld(int width = 160, int height = 120) : Stage(width, height) {
        SceneDefault::DeclareNames();
        Tags::Declare({"MainCamera"});
        RegisterFrameTypes();
        RegisterSceneTypes();
        RegisterRenderingTypes();
        eye->sceneObject().SetTag("MainCamera");
        static const auto* shaders =
            new std::vector<Strong<Shader>>(Shader::LoadFolder("sample/content/preload/shaderloader_pak.ab"));
        for (const Strong<Shader>& shader : *shaders) ShaderManager::AddShader(shader.get());
        RenderSettings::active().fog = false;
    }
    ~RenderingWorld() { R4OQualityGlobalSettings::SetCurrentSetting(nullptr); }

    // Adds ground and makes the camera look down on it from ten metres.
    SceneObject& Ground(const Color& color = {0.5f, 0.5f, 0.5f, 1}) {
        Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find("Scene/Lit"));
        paint->SetColor("_Color", color);
        eye->transform().SetPosition({0, 10, 0});
        eye->transform().SetEulerAngles({90, 0, 0});
        return Show(Mesh::plane(), paint, {}).sceneObject();
    }
    template <class T>
    T& Put(const std::function<void(T&)>& fill = [](T&) {}) {
        SceneObject& object = SceneObject::Create(TypeOf<T>().shortName);
        return object.AddComponent<T>(fill);
    }
};

}  // namespace client
