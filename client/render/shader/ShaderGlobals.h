// Components that set one global shader value while they are enabled: a keyword, a texture, an animated texture, a
// vector, or a position.
#pragma once

#include "client/Common.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"
#include "engine/render/Shader.h"

namespace client {

class EnableShaderKeyword : public Component {
public:
    std::string m_Keyword;
    void OnEnable() override { values_.SetKeyword(m_Keyword, true); }
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(EnableShaderKeyword, (Component), (m_Keyword), (), ())

private:
    GlobalShaderValues values_;
};

class ShaderGlobalTexture : public Component {
public:
    Strong<Texture> m_GlobalTexture;
    std::string m_GlobalTextureName, m_Keyword;
    int globalTextureNameID() const { return PropertyId(m_GlobalTextureName); }
    void OnEnable() override;
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(ShaderGlobalTexture, (Component), (m_GlobalTexture, m_GlobalTextureName, m_Keyword), (), ())

private:
    GlobalShaderValues values_;
};

class GlobalTextureSequenceAnimation : public Component {
public:
    std::vector<Strong<Texture>> m_GlobalTexture;
    std::string m_GlobalTextureName, m_Keyword;
    float m_FrameTime = 0;  // seconds for which each texture is shown
    void OnEnable() override { values_.SetKeyword(m_Keyword, true); }
    void OnDisable() override { values_.Release(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(GlobalTextureSequenceAnimation, (Component),
                         (m_GlobalTexture, m_GlobalTextureName, m_Keyword, m_FrameTime), (), ())

private:
    GlobalShaderValues values_;
    float m_TimePassed = 0;
    size_t m_FrameIndex = 0;
};

class ShaderGlobalVector : public Component {
public:
    std::string m_PropertyName;
    Vec4 m_PropertyValue;
    void LateUpdate() override { values_.SetVector(m_PropertyName, m_PropertyValue); }
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(ShaderGlobalVector, (Component), (m_PropertyName, m_PropertyValue), (), ())

private:
    GlobalShaderValues values_;
};

// Passes the position of its object to all shaders, as the global vector `m_VectorName`.
class SyncShaderPosition : public Component {
public:
    std::string m_VectorName;
    void LateUpdate() override;
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(SyncShaderPosition, (Component), (m_VectorName), (), ())

private:
    GlobalShaderValues values_;
};

struct ShaderGlobalKeywords {
    static constexpr const char* SCENE_DISABLE_SPEC = "_SCENE_DISABLE_SPEC";
    static bool enableSceneSpecular() { return !Shader::IsKeywordEnabled(SCENE_DISABLE_SPEC); }
    static void SetEnableSceneSpecular(bool value) {
        value ? Shader::DisableKeyword(SCENE_DISABLE_SPEC) : Shader::EnableKeyword(SCENE_DISABLE_SPEC);
    }
};

}  // namespace client
