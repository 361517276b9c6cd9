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

// Returns the materials for a renderer, without gaps.
static Materials Complete(Materials materials) {
    if (materials.empty()) materials.emplace_back();
    for (Strong<Material>& each : materials)
        if (!each) each = DefaultMaterial();
    return materials;
}

// ---- the renderer's original materials, and the default materials that private copies are made from

RendererProxy::RendererProxy(Renderer& renderer)
    : m_Renderer(&renderer),
      m_RendererOriginalMaterials(Complete(renderer.sharedMaterials())),
      m_DefaultMaterials(m_RendererOriginalMaterials) {}

RendererProxy::~RendererProxy() {
    if (!m_Renderer) return;
    m_Renderer->SetPropertyBlock(nullptr);
    m_Renderer->SetSharedMaterials(m_RendererOriginalMaterials);
}

void RendererProxy::SetDefaultMaterials(const Materials& materials) {
    m_DefaultMaterials = Complete(materials);
    belowSkin_.clear();
    m_MaterialInstances.clear();
    m_SavedShaders.clear();
    shaderChanges_ = 0;
    m_SavedMaterialInstanceArray.clear();
    if (m_Renderer) m_Renderer->SetSharedMaterials(m_DefaultMaterials);
}

void RendererProxy::WearSkin(const Materials& skin) {
    Materials below = belowSkin_.empty() ? m_DefaultMaterials : belowSkin_;
    ReplaceDefaultMaterials(skin);
    belowSkin_ = std::move(below);
}
void RendererProxy::RemoveSkin() {
    ReplaceDefaultMaterials(belowSkin_.empty() ? m_DefaultMaterials : belowSkin_);
    belowSkin_.clear();
}

// Returns a copy of `now` with everything that has changed in `copy` since it was made from `before`.
static Strong<Material> Redo(const Material& copy, const Material& before, const Material& now) {
    Strong<Material> redone = now.Copy();
    if (copy.shader() != before.shader()) redone->SetShader(copy.shader());
    for (const std::string& each : copy.keywords())
        if (!before.IsKeywordEnabled(each)) redone->EnableKeyword(each);
    for (const ShaderProperty& each : copy.drawnShader().properties()) {
        if (each.kind == PropertyKind::Texture) {
            if (copy.GetTexture(each.id) != before.GetTexture(each.id))
                redone->SetTexture(each.id, copy.GetTexture(each.id));
        } else if (const Vec4 value = copy.GetVector(each.id);
                   value != (before.HasProperty(each.id) ? before.GetVector(each.id) : each.initial)) {
            redone->SetVector(each.id, value);
        }
    }
    return redone;
}
void RendererProxy::ReplaceDefaultMaterials(const Materials& materials) {
    const Materials before = std::exchange(m_DefaultMaterials, Complete(materials));
    if (m_MaterialInstances.empty() || before.size() != m_DefaultMaterials.size())
        return SetDefaultMaterials(Materials(m_DefaultMaterials));
    const Materials copies = OwnCopies();
    for (size_t i = 0; i < copies.size(); ++i) {
        const Strong<Material> redone = Redo(*copies[i], *before[i], *m_DefaultMaterials[i]);
        std::ranges::replace(m_MaterialInstances, copies[i], redone);
        std::ranges::replace(m_SavedMaterialInstanceArray, copies[i], redone);
        for (auto& [material, shader] : m_SavedShaders) {
            if (material != copies[i]) continue;
            material = redone;
            if (shader.get() == before[i]->shader()) shader = m_DefaultMaterials[i]->shader();
        }
    }
    ShowInstances(Materials(m_MaterialInstances));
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
