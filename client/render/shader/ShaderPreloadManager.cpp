/*
 * Steps one shared material through a list of shaders, a batch per frame, then destroys its own
 * scene object and calls the callback. currentCount is the position in the list, shared by the
 * sequence and the forced finish.
 */
#include "client/render/shader/ShaderPreloadManager.h"

namespace client {

void ShaderPreloadManager::Awake() {
    instance_ = this;
    sceneObject().KeepAcrossScenes();
}

void ShaderPreloadManager::Preload(const std::map<std::string, Shader*>& shaders,
                                   std::function<void()> finishCallBack) {
    drawing_.Stop();
    shaders_.clear();
    for (const auto& [name, shader] : shaders) shaders_.emplace_back(shader);
    currentCount = 0;
    finishAction = std::move(finishCallBack);
    drawing_ = StartSequence(Draw());
}

Sequence ShaderPreloadManager::Draw() {
    while (currentCount < shaders_.size()) {
        // At least one per frame, since a count of 0 would never advance the loop.
        Show(size_t(std::max(1, countForFrame)));
        co_await EndOfFrame();
    }
    Finish();
}

void ShaderPreloadManager::Show(size_t count) {
    Material* material = mRenderer ? mRenderer->sharedMaterial() : nullptr;
    // Null shaders are skipped but still counted, so the loop ends.
    for (; count > 0 && currentCount < shaders_.size(); --count, ++currentCount)
        if (material && shaders_[currentCount]) material->SetShader(shaders_[currentCount].get());
}

void ShaderPreloadManager::FroceToLoadFinish() {
    drawing_.Stop();
    currentCount = 0;
    Show(shaders_.size());
    Finish();
}

void ShaderPreloadManager::Finish() {
    shaders_.clear();
    Destroy(sceneObject());
    // The callback is cleared before it is called, so it can't run twice.
    if (auto finished = std::exchange(finishAction, nullptr)) finished();
}

}  // namespace client
