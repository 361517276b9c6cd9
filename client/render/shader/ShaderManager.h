// The content's shaders by their own names.
//
//     co_await ShaderManager::Instance().LoadShader("preload/shaderloader_pak.ab", 2);
//     Material glass(ShaderManager::Find("Scene/Glass", "Scene/Lit"));
//
// They come with the package `ShaderLoader` and stay as long as the program runs.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/render/shader/ShaderLoader.h"

namespace client {

// Waitable: done when the package has been applied, or has failed to come.
struct ShaderLoadRequest {
    bool isDone() const;
};

class ShaderManager : public Singleton<ShaderManager> {
public:
    // How many shaders are warmed up at a time is the package's own matter.
    ShaderLoadRequest LoadShader(const std::string& Url, int countForFrame);
    bool IsLoadFinish() const { return mIsLoadFinish; }
    const std::string& shaderABName() const { return shaderABName_; }

    // None when it isn't registered.
    static Shader* Find(const std::string& key);
    static Shader* Find(const std::string& key, const std::string& defaultkey);
    static bool TryGetShader(const std::string& key, Shader*& shader);
    // Of two with one name the later counts.
    static void AddShader(Shader* shader);

private:
    friend struct ShaderLoadRequest;
    void OnLoadFinish(ShaderLoader* loader, const AssetRefPtr& bundle);

    std::unordered_map<std::string, Strong<Shader>> mShaderMap;
    std::string shaderABName_;
    Strong<ShaderLoader> m_LoadedShaderLoader;
    bool mIsLoadFinish = false, failed_ = false;
};

}  // namespace client
