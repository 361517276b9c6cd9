/*
 * Applies a loaded shader package: its shaders are registered by name, its global textures are
 * set, and the caller is told before the compilation of the listed variants starts. That
 * compilation is a sequence spread over frames, which hands one variant string at a time to the
 * static WarmUp of the collection. The lookups at the end search the package's lists from the
 * front, so the first match wins.
 */
#include "client/render/shader/ShaderLoader.h"

#include "client/render/shader/ShaderHelper.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/DrawList.h"
#include "engine/text/Text.h"

namespace client {

void ShaderVariantCollection::WarmUp(const std::string& variant) {
    std::vector<std::string> words = Split(variant, ' ');
    Shader* shader = Shader::Find(words[0]);
    if (!shader) return LogWarning("no shader to warm up: {}", words[0]);
    std::vector<int> keywords;
    for (const std::string& word : words) keywords.push_back(PropertyId(word));
    const uint32_t bits = shader->KeywordBits(keywords);
    const uint32_t lit = (Contains(words, "LIGHTMAP_ON") ? Shader::Lightmapped : Shader::Plain) |
                         (Contains(words, "SHADOWED") ? Shader::Shadowed : Shader::Plain);
    // An opaque "Scene/Lit _RAIN" ends up with Plain and, unless its tag "Instances" is "No",
    // Instanced; a blended one keeps Skinned too. With two passes that makes 4 or 6 programs.
    std::vector<uint32_t> kinds{Shader::Skinned};
    if (!Contains(words, "SKINNED")) {
        // blended shaders also need the skinned variant, because small transparent objects are batched as skinned
        // meshes
        const bool isBlended = shader->queue() > DrawList::skyQueue;
        if (!isBlended) kinds.clear();
        kinds.push_back(Shader::Plain);
        if (shader->Tag("Instances") != "No") kinds.push_back(Shader::Instanced);
    }
    for (const uint32_t kind : kinds)
        for (int pass = 0; pass < shader->passCount(); ++pass) shader->Program(0, pass, bits, kind | lit);
}

void ShaderLoader::OnLoad(const AssetRefPtr& bundle, std::function<void()> OnLoadFinish) {
    m_assetRef.SetAssetRef(bundle);
    // Registration comes before OnLoadFinish, so that the callback can already find the shaders by
    // name.
    for (const Strong<Shader>& shader : m_runtimeShaders) ShaderManager::AddShader(shader.get());
    s_isLoaded = true;
    for (const ShaderTexture& each : m_ShaderGlobalTexture) Shader::globals().SetTexture(each.key, each.texture.get());
    ShaderHelper::Initialize(*this);
    OnLoadFinish();
    RunSequence(WarmUp(this));
}

// `self` is held by the coroutine, so the loader stays referenced while the sequence waits.
Sequence ShaderLoader::WarmUp(Strong<ShaderLoader> self) {
    for (auto* list : {&self->m_preWarmupShaders, &self->m_CustomPreWarmupShaders}) {
        for (size_t i = 0; i < list->size(); ++i) {
            if (!(*list)[i]) continue;
            constexpr size_t inAFrame = 4;
            const std::vector<std::string> variants = (*list)[i]->variants;
            for (size_t next = 0; next < variants.size(); ++next) {
                // Waits before the indices 3, 7, 11 and so on: of 9 variants, 3 are compiled
                // before the first wait, then 4, then 2.
                if (next % inAFrame == inAFrame - 1) co_await NextFrame();
                ShaderVariantCollection::WarmUp(variants[next]);
            }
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
    // The name asked for may be just the start of an entry's name: "Scene/L" finds "Scene/Lit".
    for (const TransparentShaderMapping& each : m_TransparentShaderMapping)
        if (each.name.starts_with(name)) return each.shader.get();
    return nullptr;
}

}  // namespace client
