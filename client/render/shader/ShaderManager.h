// Finds the content's shaders by name.
//
//     co_await ShaderManager::Instance().LoadShader("preload/shaderloader_pak.ab", 2);
//     Material glass(ShaderManager::Find("Scene/Glass", "Scene/Lit"));
//
// The shaders come with the package `ShaderLoader` and stay loaded until the program ends.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/render/shader/ShaderLoader.h"

namespace client {

// A running load of the shader package. Can be awaited; done when the package has been applied or has failed to load.
struct ShaderLoadRequest {
    bool isDone() const;
};

class ShaderManager : public Singleton<ShaderManager> {
public:
    // Loads the shader package. `countForFrame` is ignored: the package decides how many shaders are compiled in each
    // frame.
    ShaderLoadRequest LoadShader(const std::string& Url, int countForFrame);
    bool IsLoadFinish() const { return mIsLoadFinish; }
    const std::string& shaderABName() const { return shaderABName_; }

    // Returns the registered shader with this name, or null.
    static Shader* Find(const std::string& key);
    static Shader* Find(const std::string& key, const std::string& defaultkey);
    static bool TryGetShader(const std::string& key, Shader*& shader);
    // Registers a shader, in place of an earlier one with the same name.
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
