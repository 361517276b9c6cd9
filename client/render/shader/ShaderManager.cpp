/*
 * Loads the shader package and keeps the map from names to shaders that the static lookups read.
 * LoadShader starts the load, OnLoadFinish receives the package, and the package registers its
 * shaders through AddShader before it reports back. A request counts as done on success and on
 * failure alike, so whoever awaits it isn't stuck.
 */
#include "client/render/shader/ShaderManager.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/render/shader/ShaderHelper.h"
#include "engine/core/World.h"

namespace client {

bool ShaderLoadRequest::isDone() const {
    const ShaderManager& manager = ShaderManager::Instance();
    return manager.mIsLoadFinish || manager.failed_;
}

ShaderLoadRequest ShaderManager::LoadShader(const std::string& Url, int countForFrame) {
    // Shaders must be released before the graphics device is destroyed.
    static const Signal<void()>::Listener letGo([] {
        ShaderHelper::Forget();
        Release();
    });
    // The listener is static, so repeated loads pass the same one and AddUnique keeps it
    // registered once.
    World::quitting.AddUnique(letGo);
    shaderABName_ = Url;
    failed_ = false;
    AssetLoader::LoadAsset<ShaderLoader>(
        Url, "ShaderLoader",
        [](ShaderLoader* loader, const AssetRefPtr& bundle) { Instance().OnLoadFinish(loader, bundle); },
        {eABLoadPriority::eImportant, true});
    return {};
}

void ShaderManager::OnLoadFinish(ShaderLoader* loader, const AssetRefPtr& bundle) {
    // A null loader means failure: mIsLoadFinish stays false, and failed_ alone ends the wait.
    if (!loader) {
        failed_ = true;
        return LogError("the shaders of {} can't be loaded; start-up continues without them", shaderABName_);
    }
    m_LoadedShaderLoader = loader;
    loader->OnLoad(bundle, [] { Instance().mIsLoadFinish = true; });
}

Shader* ShaderManager::Find(const std::string& key) {
    Shader* shader = nullptr;
    TryGetShader(key, shader);
    return shader;
}
Shader* ShaderManager::Find(const std::string& key, const std::string& defaultkey) {
    Shader* shader = Find(key);
    return shader ? shader : Find(defaultkey);
}
bool ShaderManager::TryGetShader(const std::string& key, Shader*& shader) {
    const auto& known = Instance().mShaderMap;
    auto found = known.find(key);
    shader = found == known.end() ? nullptr : found->second.get();
    return shader;
}
void ShaderManager::AddShader(Shader* shader) {
    // An empty entry in the package costs a log message but doesn't stop the others from being
    // registered.
    if (!shader) return LogError("missing shader");
    Instance().mShaderMap[shader->name()] = shader;
}

}  // namespace client
