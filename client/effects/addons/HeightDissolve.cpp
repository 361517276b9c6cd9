#include "client/effects/addons/HeightDissolve.h"

#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"
#include "engine/render/CommandBuffer.h"

namespace client {

// All active dissolve effects, oldest first. Several can play on the same model.
static std::vector<Ref<EM_HeightDissolveController>> dissolving;

static void SetFloat(Renderer& renderer, const std::string& name, float value) {
    static PropertyBlock block;
    renderer.GetPropertyBlock(block);
    block.SetFloat(name, value);
    renderer.SetPropertyBlock(&block);
}

// ---- EM_HeightDissolveController

Renderer* EM_HeightDissolveController::Target(IAddonEnableData& model) const {
    if (m_NodeName.empty()) return model.targetMainRenderer();
    Transform* node = nullptr;
    return model.GetHardPoint(m_NodeName, node, false, true) && node
               ? node->sceneObject().GetComponentInChildren<Renderer>()
               : nullptr;
}

// Returns the most recent effect that dissolves this renderer, or null.
EM_HeightDissolveController* EM_HeightDissolveController::LatestOn(const Renderer* body) {
    RemoveDead(dissolving);
    for (size_t i = dissolving.size(); body && i-- > 0;)
        if (dissolving[i]->m_TargetRenderer.get() == body) return dissolving[i].get();
    return nullptr;
}

bool EM_HeightDissolveController::IsShown() const {
    return m_TargetRenderer && Contains(m_TargetRenderer->sharedMaterials(), m_DissolveMaterial);
}

void EM_HeightDissolveController::EnableAddon(const std::shared_ptr<IAddonEnableData>& bindData) {
    DisableAddon();
    Renderer* body = bindData ? Target(*bindData) : nullptr;
    const EM_HeightDissolveController* other = LatestOn(body);
    m_TargetRenderer = body;
    if (!body || !m_DissolveMaterial) return;
    if (other && other->IsShown()) {
        before_ = other->before_;
        clipped_ = other->clipped_;
        cull_ = other->cull_;
    } else {
        const bool isPrivate = bindData->MakeMaterialPrivate(*body);
        const EM_OriginalAssets* original = isPrivate ? nullptr : body->GetComponent<EM_OriginalAssets>();
        before_ = original ? original->m_SharedMaterials : body->sharedMaterials();
        clipped_ = isPrivate ? body->sharedMaterial() : &body->material();
        cull_ = clipped_->Has("_Cull") ? std::optional(clipped_->GetInt("_Cull")) : std::nullopt;
    }
    dissolving.emplace_back(this);
    Dissolve();
}

void EM_HeightDissolveController::Dissolve() {
    clipped_->EnableKeyword("ENABLE_HIGHTCLIP");
    clipped_->SetInt("_Cull", 0);
    clipped_->SetTexture("_ClipHeightTex", m_DissolveMaterial->GetTexture("_ClipHeightTex"));
    m_TargetRenderer->SetSharedMaterials({clipped_, m_DissolveMaterial});
}

void EM_HeightDissolveController::Update() {
    if (!m_TargetRenderer) return;
    if (!m_PropertyName.empty()) SetFloat(*m_TargetRenderer, m_PropertyName, m_PropertyValue * m_NormalizeTime);
    if (m_TargetParticleSystem)
        m_TargetParticleSystem->shapeClipThreshold = m_ParticleSystemClipValueCurve.Evaluate(m_NormalizeTime);
}

// Restores the renderer's materials. If other code has replaced them meanwhile, that code restores them itself.
void EM_HeightDissolveController::DisableAddon() {
    std::erase(dissolving, Ref(this));
    const bool isShown = IsShown();
    Renderer* renderer = std::exchange(m_TargetRenderer, nullptr).get();
    const auto before = std::exchange(before_, {});
    const Strong<Material> own = std::exchange(clipped_, nullptr);
    EM_HeightDissolveController* other = LatestOn(renderer);
    if (other && other->clipped_ == own) {
        if (isShown) other->Dissolve();
        return;
    }
    if (isShown) renderer->SetSharedMaterials(before);
    if (!own) return;
    own->DisableKeyword("ENABLE_HIGHTCLIP");
    own->Remove("_ClipHeightTex");
    cull_ ? own->SetInt("_Cull", *cull_) : own->Remove("_Cull");
}

// ---- EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture

void EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture::Generate() {
    if (m_ParticleSystem.empty())
        for (ParticleSystem* each : sceneObject().GetComponentsInChildren<ParticleSystem>())
            m_ParticleSystem.emplace_back(each);
    Bake();
    for (const Ref<ParticleSystem>& each : m_ParticleSystem)
        if (each && m_RuntimeClipTexture) each->shapeTexture = m_RuntimeClipTexture;
}

void EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture::Bake() {
    if (!m_Material) m_Material = MakeAsset<Material>(Shader::Find(m_ShaderName));
    if (!m_SkinMeshRenderer || !m_Material->shader()) return;
    m_Material->SetFloat("_HeightFactor", m_WorldHeight);
    if (!m_Mesh) m_Mesh = MakeAsset<Mesh>();
    m_SkinMeshRenderer->Bake(*m_Mesh);
    const Strong<RenderTexture> mask = RenderTexture::Temporary(m_Width, m_Height),
                                smooth = RenderTexture::Temporary(m_Width, m_Height);
    CommandBuffer steps;
    steps.SetTarget(mask.get());
    steps.ClearTarget(false, true, {0, 0, 0, 0});
    steps.Draw(*m_Mesh, Matrix4::identity, *m_Material, 0, 0);
    steps.Blit(*mask, *smooth, m_Material.get(), 1);
    steps.Play();
    m_RuntimeClipTexture = Texture::From(smooth->Read(), false);
}

// ---- MaterialShaderPassProperty

static constexpr const char* passProperties[] = {"_Cull", "_ZTest", "_ZWrite"};

Strong<Material> MaterialShaderPassProperty::Modified() {
    if (!m_TargetRenderer) m_TargetRenderer = GetComponent<Renderer>();
    if (!m_TargetRenderer) return nullptr;
    const auto materials = m_TargetRenderer->materials();
    return m_MaterialIndex >= 0 && m_MaterialIndex < int(materials.size()) ? materials[size_t(m_MaterialIndex)]
                                                                           : nullptr;
}

void MaterialShaderPassProperty::ModifyProperties() {
    if (std::exchange(m_HasModified, true)) return;
    const Strong<Material> material = Modified();
    if (!material) return;
    const int targets[] = {m_TargetCull, m_TargetZTest, m_TargetZWrite};
    for (size_t i = 0; i < 3; ++i) {
        if (targets[i] < 0 || !material->HasProperty(passProperties[i])) continue;
        last_[i] = material->GetInt(passProperties[i]);
        material->SetInt(passProperties[i], targets[i]);
    }
    for (const std::string& keyword : m_Keywords) material->EnableKeyword(keyword);
}

void MaterialShaderPassProperty::RevertProperties() {
    if (!std::exchange(m_HasModified, false)) return;
    const int sources[] = {m_SourceCull, m_SourceZTest, m_SourceZWrite};
    if (const Strong<Material> material = Modified()) {
        for (size_t i = 0; i < 3; ++i)
            if (last_[i] >= 0) material->SetInt(passProperties[i], m_RestoreToLastValue ? last_[i] : sources[i]);
        for (const std::string& keyword : m_Keywords) material->DisableKeyword(keyword);
    }
    last_ = {-1, -1, -1};
}

void MaterialPropertyModifilier::Update() {
    Renderer* renderer = m_PropertyName.empty() ? nullptr : GetComponent<Renderer>();
    if (renderer) SetFloat(*renderer, m_PropertyName, m_PropertyValue);
}

}  // namespace client
