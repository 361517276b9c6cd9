#include "client/render/shader/ShaderLoader.h"

#include "client/render/shader/ShaderHelper.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/render/DrawList.h"

namespace client {

void ShaderVariantCollection::WarmUp() const {
    for (const Variant& variant : variants) {
        Shader* shader = variant.shader ? variant.shader.get() : Shader::Find(variant.builtIn);
        if (!shader) continue;
        Material material(shader);
        for (const std::string& keyword : variant.keywords) material.EnableKeyword(keyword);
        const uint32_t bits = shader->KeywordBits(material.keywordIds());
        std::vector<Shader::Kind> kinds{Shader::Plain};
        if (shader->Tag("Instances") != "No") kinds.push_back(Shader::Instanced);
        const bool isBlended = material.queue() > DrawList::skyQueue;  // small ones go out together, on bones
        if (variant.skinned || isBlended) kinds.push_back(Shader::Skinned);
        for (const Shader::Kind kind : kinds)
            for (int pass = 0; pass < shader->passCount(); ++pass) shader->Program(0, pass, bits, kind);
    }
}

void ShaderLoader::OnLoad(const AssetRefPtr& bundle, std::function<void()> OnLoadFinish) {
    m_assetRef.SetAssetRef(bundle);
    for (const Strong<Shader>& shader : m_runtimeShaders) ShaderManager::AddShader(shader.get());
    s_isLoaded = true;
    for (const ShaderTexture& each : m_ShaderGlobalTexture) Shader::globals().SetTexture(each.key, each.texture.get());
    ShaderHelper::Initialize(*this);
    OnLoadFinish();
    RunSequence(WarmUp(this));
}

Sequence ShaderLoader::WarmUp(Strong<ShaderLoader> self) {
    for (auto* list : {&self->m_preWarmupShaders, &self->m_CustomPreWarmupShaders}) {
        for (size_t i = 0; i < list->size(); ++i) {
            if (!(*list)[i]) continue;
            (*list)[i]->WarmUp();
            if (self->m_delay > 0)
                co_await Seconds(self->m_delay);
            else
                co_await NextFrame();
            if (!self) co_return;
        }
    }
}

bool ShaderLoader::GetLocalTexture(const std::string& name, Texture*& texture, int& hash) const {
    for (const ShaderTexture& each : m_ShaderLocalTexture) {
        if (each.name != name) continue;
        texture = each.texture.get();
        hash = PropertyId(each.key);
        return true;
    }
    texture = nullptr;
    hash = 0;
    return false;
}

Material* ShaderLoader::GetMaterial(const std::string& name) const {
    for (const Strong<Material>& each : m_Material)
        if (each && each->name() == name) return each.get();
    return nullptr;
}

Shader* ShaderLoader::FindTransparentShader(const std::string& name) const {
    for (const TransparentShaderMapping& each : m_TransparentShaderMapping)
        if (each.name.starts_with(name)) return each.shader.get();
    return nullptr;
}

}  // namespace client
