#include "client/effects/material/RendererProxy.h"

#include "client/effects/material/MaterialConfig.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace client {

// Returns the material for renderers that have none.
static Material* DefaultMaterial() {
    static Strong<Material> material;
    if (!material || !material->shader()) {
        material = MakeAsset<Material>(Shader::Find("Custom/Common/Color"));
        material->SetName("RendererProxyDefault");
    }
    return material.get();
}

// ---- the renderer's original materials, and the default materials that private copies are made from

RendererProxy::RendererProxy(Renderer& renderer)
    : m_Renderer(&renderer), m_RendererOriginalMaterials(renderer.sharedMaterials()) {
    if (m_RendererOriginalMaterials.empty()) m_RendererOriginalMaterials.emplace_back();
    for (Strong<Material>& each : m_RendererOriginalMaterials)
        if (!each) each = DefaultMaterial();
    m_DefaultMaterials = m_RendererOriginalMaterials;
}

RendererProxy::~RendererProxy() {
    if (!m_Renderer) return;
    m_Renderer->SetPropertyBlock(nullptr);
    m_Renderer->SetSharedMaterials(m_RendererOriginalMaterials);
}

void RendererProxy::SetDefaultMaterials(const Materials& materials) {
    m_MaterialInstances.clear();
    m_SavedShaders.clear();
    shaderChanges_ = 0;
    m_SavedMaterialInstanceArray.clear();
    belowSkin_.clear();
    m_DefaultMaterials = materials;
    if (m_DefaultMaterials.empty()) m_DefaultMaterials.emplace_back();
    for (Strong<Material>& each : m_DefaultMaterials)
        if (!each) each = DefaultMaterial();
    if (m_Renderer) m_Renderer->SetSharedMaterials(m_DefaultMaterials);
}

void RendererProxy::WearSkin(const Materials& skin) {
    Materials below = belowSkin_.empty() ? m_DefaultMaterials : belowSkin_;
    SetDefaultMaterials(skin);
    belowSkin_ = std::move(below);
}
void RendererProxy::RemoveSkin() {
    SetDefaultMaterials(Materials(belowSkin_.empty() ? m_DefaultMaterials : belowSkin_));
}

void RendererProxy::EnableOriginalMaterialKeyword(int keywordHash) {
    auto knows = [&](const Strong<Material>& each) { return each && each->HasProperty(keywordHash); };
    if (std::none_of(m_DefaultMaterials.begin(), m_DefaultMaterials.end(), knows)) return;
    for (Strong<Material>& each : m_DefaultMaterials) {
        if (!each) continue;
        each = each->Copy();
        each->SetInt(keywordHash, 1);
    }
    CreateMaterialInstances();
}

// ---- the private copies

const Materials& RendererProxy::materials() {
    CreateMaterialInstances();
    return m_MaterialInstances;
}

void RendererProxy::CreateMaterialInstances() {
    if (!m_MaterialInstances.empty()) return;
    for (const Strong<Material>& each : m_DefaultMaterials)
        m_MaterialInstances.push_back((each ? *each : *DefaultMaterial()).Copy());
    if (m_Renderer) m_Renderer->SetSharedMaterials(m_MaterialInstances);
}

void RendererProxy::SetFloat(int nameID, float value) {
    SetMaterial([=](Material& material) { material.SetFloat(nameID, value); });
}

// Changes the visible copies and those hidden by another appearance.
void RendererProxy::SetMaterial(const std::function<void(Material&)>& change) {
    static bool reported = false;
    if (m_MaterialInstances.empty() && !std::exchange(reported, true)) LogError("m_MaterialInstances == null");
    for (const Strong<Material>& each : m_MaterialInstances) change(*each);
    for (size_t i = 0; i < m_SavedMaterialInstanceArray.size(); ++i)
        if (IsDressed(i)) change(*m_SavedMaterialInstanceArray[i]);
}

void RendererProxy::SetKeyword(const std::string& keyword, bool on) {
    CreateMaterialInstances();
    SetMaterial([&](Material& material) { material.SetKeyword(keyword, on); });
}

// ---- temporary shaders. Several changes may overlap: the first call of EndModifyShader restores the shaders from
// before the latest change, and the last call restores the shaders of the default materials.

void RendererProxy::BeginModifyShader(Shader* shader, bool saveShader) {
    CreateMaterialInstances();
    if (saveShader) {
        ++shaderChanges_;
        m_SavedShaders.clear();
    }
    SetMaterial([&](Material& material) {
        if (saveShader) m_SavedShaders.emplace_back(&material, material.shader());
        material.SetShader(shader);
    });
}

void RendererProxy::EndModifyShader() {
    if (shaderChanges_ == 0) return;
    for (auto& [material, shader] : std::exchange(m_SavedShaders, {}))
        if (material) material->SetShader(shader.get());
    if (--shaderChanges_ == 0) RestoreOwnShaders();
}

// Restores the normal shaders of all materials: the visible ones, and the model's own copies if another appearance
// hides them.
void RendererProxy::RestoreOwnShaders() {
    for (size_t i = 0; i < m_MaterialInstances.size(); ++i) {
        Shader* own = m_DefaultMaterials[i]->shader();
        m_MaterialInstances[i]->SetShader(IsDressed(i) && look_ ? look_.get() : own);
        if (IsDressed(i)) m_SavedMaterialInstanceArray[i]->SetShader(own);
    }
}

// ---- temporary appearances, such as ice or stone. A second appearance replaces the first; ending it restores the
// model's own materials.

const Materials& RendererProxy::OwnCopies() {
    return m_SavedMaterialInstanceArray.empty() ? materials() : m_SavedMaterialInstanceArray;
}
bool RendererProxy::IsDressed(size_t copy) const {
    return copy < m_SavedMaterialInstanceArray.size() &&
           m_SavedMaterialInstanceArray[copy] != m_MaterialInstances[copy];
}
// Copies the holes of a model's own material to its new appearance: those of a model that is partly faded, and those in
// the texture of hair or lace.
static void KeepHoles(const Material& own, Material& look) {
    for (const auto& [keyword, share] : {std::pair("_ALPHA_GRID", "_gridAlpha"), {"_CUTOUT", "_Cutoff"}}) {
        if (!own.IsKeywordEnabled(keyword)) continue;
        look.EnableKeyword(keyword);
        look.SetFloat(share, own.GetFloat(share));
    }
}
void RendererProxy::BeginLook(const Material* look, Materials dressed) {
    m_SavedMaterialInstanceArray = OwnCopies();
    look_ = look ? look->shader() : nullptr;
    ShowInstances(std::move(dressed));
    for (size_t i = 0; i < m_MaterialInstances.size(); ++i)
        if (IsDressed(i)) KeepHoles(*m_SavedMaterialInstanceArray[i], *m_MaterialInstances[i]);
}
void RendererProxy::EndLook() {
    if (!m_SavedMaterialInstanceArray.empty()) ShowInstances(std::exchange(m_SavedMaterialInstanceArray, {}));
}
void RendererProxy::ShowInstances(Materials instances) {
    m_MaterialInstances = std::move(instances);
    if (m_Renderer) m_Renderer->SetSharedMaterials(m_MaterialInstances);
}

void RendererProxy::BeginModifyMaterial(const Material& source) {
    Materials dressed = OwnCopies();
    dressed[0] = source.Copy();
    BeginLook(&source, std::move(dressed));
}

void RendererProxy::BeginMaterialConfig(const MaterialConfig& config) {
    auto* remapping = m_Renderer ? m_Renderer->GetComponent<RendererMaterialConfigRemapping>() : nullptr;
    const MaterialConfig* own = remapping ? remapping->Remap(config) : nullptr;
    const MaterialConfigData* data = own ? own->GetMaterial() : nullptr;
    if (!data) data = config.GetMaterial();
    if (!data) return;
    Materials dressed;
    for (const Strong<Material>& each : OwnCopies()) {
        dressed.push_back(data->MakeFor(*each));
        // only in the new appearance: the model's own materials may have the same property
        if (const int weight = config.materialWeightID()) dressed.back()->SetFloat(weight, 1);
    }
    BeginLook(data->material.get(), std::move(dressed));
}

}  // namespace client
