#include "client/render/quality/ShaderPackage.h"

#include "client/assets/loaders/AssetLoader.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

namespace client {

Sequence ShaderPackage::Load() {
    static const Signal<void()>::Listener letGo([] {
        shaders_.clear();
        bundle_.Unload();
    });
    World::quitting.AddUnique(letGo);
    auto answered = std::make_shared<bool>(false);
    AssetLoader::LoadAssetList<Shader>(bundleName,
                                       [answered](const std::vector<Shader*>& shaders, const AssetRefPtr& bundle) {
                                           *answered = true;
                                           if (!bundle) LogError("start-up goes on without {}", bundleName);
                                           shaders_.assign(shaders.begin(), shaders.end());
                                           bundle_.SetAssetRef(bundle);
                                       });
    co_await Until([answered] { return *answered; });
}

Shader* ShaderPackage::FindTransparentShader(const std::string& name) {
    for (const Strong<Shader>& shader : shaders_)
        if (shader && shader->Tag("TransparentOf") == name) return shader.get();
    return nullptr;
}

}  // namespace client
