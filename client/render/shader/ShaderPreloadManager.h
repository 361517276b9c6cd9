// Draws a small renderer with one shader after another, so that the shaders are compiled before they are needed.
//
//     ShaderPreloadManager::Instance()->Preload(shaders, [] { ... });
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class ShaderPreloadManager : public Component {
public:
    int countForFrame = 1;
    Ref<Renderer> mRenderer;

    static ShaderPreloadManager* Instance() { return instance_.get(); }
    void Awake() override;
    // Compiles the shaders by drawing with each, and then calls `finishCallBack`, unless this component is destroyed
    // before.
    void Preload(const std::map<std::string, Shader*>& shaders, std::function<void()> finishCallBack);
    void FroceToLoadFinish();

    BOOST_DESCRIBE_CLASS(ShaderPreloadManager, (Component), (countForFrame, mRenderer), (), ())

private:
    Sequence Draw();
    void Show(size_t count);
    void Finish();

    static inline Ref<ShaderPreloadManager> instance_;
    std::vector<Strong<Shader>> shaders_;
    std::function<void()> finishAction;
    size_t currentCount = 0;
    SequenceHandle drawing_;
};

}  // namespace client
