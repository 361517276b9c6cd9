// The package of the content's shaders, an asset: the shaders, the textures that they share, the keywords of each
// detail level, and the shader variants to compile in advance.
//
//     {"CustomShaders.ShaderLoader": {
//         "m_ShaderQuality": [{"disableKeyword": ["_NORMALS"]}, {"enableKeyword": ["_NORMALS"]}],      lowest first
//         "m_TransparentShaderMapping": [{"name": "Scene/Lit", "shader": "Fade"}]
//     }}
//
// The packer fills in `m_runtimeShaders` with all shaders of the bundle.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/core/Sequence.h"
#include "engine/render/Material.h"

namespace client {

// Shader variants to compile before they are first drawn: the shader's name, followed by keywords.
//
//     "Scene/Lit _RAIN"                for single objects, and for instancing if the shader supports it
//     "Character/Body SKINNED"         for skinned meshes
class ShaderVariantCollection : public Asset {
public:
    std::vector<std::string> variants;
    static void WarmUp(const std::string& variant);
    BOOST_DESCRIBE_CLASS(ShaderVariantCollection, (Asset), (variants), (), ())
};

class ShaderLoader : public Asset {
public:
    struct ShaderTexture {
        std::string key;   // the shader property
        std::string name;  // the name by which code finds the texture
        Strong<Texture> texture;
        BOOST_DESCRIBE_CLASS(ShaderTexture, (), (key, name, texture), (), ())
    };
    struct ShaderQuality {
        std::vector<std::string> enableKeyword, disableKeyword;
        BOOST_DESCRIBE_CLASS(ShaderQuality, (), (enableKeyword, disableKeyword), (), ())
    };
    struct TransparentShaderMapping {
        std::string name;
        Strong<Shader> shader;
        BOOST_DESCRIBE_CLASS(TransparentShaderMapping, (), (name, shader), (), ())
    };

    std::vector<Strong<ShaderVariantCollection>> m_preWarmupShaders, m_CustomPreWarmupShaders;
    float m_delay = 0;  // seconds between the compilation of two collections; 0: one in each frame
    std::vector<Strong<Shader>> m_runtimeShaders;
    std::vector<ShaderTexture> m_ShaderGlobalTexture, m_ShaderLocalTexture;
    std::vector<TransparentShaderMapping> m_TransparentShaderMapping;
    Strong<Texture> Texture2D_Reapper_Noise;
    std::vector<Strong<Material>> m_Material;
    std::vector<ShaderQuality> m_ShaderQuality;

    // Registers the shaders and sets the global textures, calls OnLoadFinish, and then compiles the listed variants
    // over the next frames.
    void OnLoad(const AssetRefPtr& bundle, std::function<void()> OnLoadFinish);
    static bool isLoaded() { return s_isLoaded; }
    bool GetLocalTexture(const std::string& name, Texture*& texture, int& hash) const;
    Material* GetMaterial(const std::string& name) const;
    // Returns the transparent counterpart of a shader, which is blended by its property "_Alpha".
    Shader* FindTransparentShader(const std::string& name) const;

    BOOST_DESCRIBE_CLASS(ShaderLoader, (Asset),
                         (m_preWarmupShaders, m_CustomPreWarmupShaders, m_delay, m_runtimeShaders,
                          m_ShaderGlobalTexture, m_ShaderLocalTexture, m_TransparentShaderMapping,
                          Texture2D_Reapper_Noise, m_Material, m_ShaderQuality),
                         (), ())

private:
    static Sequence WarmUp(Strong<ShaderLoader> self);

    AssetRefHolder m_assetRef;
    static inline bool s_isLoaded = false;
};

}  // namespace client
