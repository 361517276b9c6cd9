#include "client/effects/addons/EM_Look.h"

#include "engine/core/Instantiate.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Numbers.h"
#include "engine/render/PropertySheet.h"
#include "engine/render/Render.h"
#include "engine/render/Renderer.h"

namespace client {

void EM_Attract::Start() {
    SceneObject* center = m_AttractCenterTag.empty() ? &sceneObject() : SceneObject::FindWithTag(m_AttractCenterTag);
    if (center) m_AttractTarget = &center->transform();
}
void EM_Attract::LateUpdate() {
    if (!m_AttractTarget) return all_.Release();
    const Vec3 at = m_AttractTarget->position();
    all_.SetVector("_Attract_Pos", {at.x, at.y, at.z, 0});
    all_.SetFloat("_Attract_Range", m_Attract_Range);
}

void EM_MaterialSwitcher::Update() {
    const int index = ToInt(std::floor(m_MaterialSelectValue));
    if (index == m_MaterialSelectIndex || !m_TargetRenderer) return;
    m_MaterialSelectIndex = index;
    if (index >= 0 && index < int(m_MaterialGroup.size()))
        m_TargetRenderer->SetSharedMaterials(m_MaterialGroup[size_t(index)].materials);
}

void EM_ScaleByNormal::LateUpdate() {
    if (!localMode) return all_.SetFloat("_ScaleByNormal", m_ScaleByNormal);
    if (m_Renderers.empty())
        for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) m_Renderers.push_back(renderer);
    for (const Ref<Renderer>& renderer : m_Renderers) {
        if (!renderer) continue;
        static PropertyBlock block;
        renderer->GetPropertyBlock(block);
        block.SetFloat("_ScaleByNormal", m_ScaleByNormal);
        renderer->SetPropertyBlock(&block);
    }
}

void EM_WorldPositionToScreenUV::Awake() {
    if (!m_Target) m_Target = &transform();
}
void EM_WorldPositionToScreenUV::LateUpdate() {
    if (!m_TargetCamera) m_TargetCamera = Camera::main();
    if (!m_TargetCamera || !m_TargetCamera->activeAndEnabled() || !m_Target || !m_TargetMaterial) return;
    if (m_TargetCamera->sceneObject().tag() != "MainCamera") return;
    const Vec3 pixels = m_TargetCamera->WorldToScreen(m_Target->position());
    const float u = pixels.x / float(std::max(1, Render::screenWidth())),
                v = pixels.y / float(std::max(1, Render::screenHeight()));
    if (m_ProprtyType == ProprtyType::Vector4) return m_TargetMaterial->SetVector(m_UPropertyName, {u, v, 0, 0});
    m_TargetMaterial->SetFloat(m_UPropertyName, u);
    m_TargetMaterial->SetFloat(m_VPropertyName, v);
}

// ---- post-processing. ForAll pairs each animated field with its setting: Awake reads the settings, LateUpdate writes
// them.

template <class Exchange>
void EM_PostEffect::ForAll(PostProcessProfile* profile, bool onlyAnimated, Exchange exchange) {
    if (profile && profile->bloom && (m_BloomIsAnimated || !onlyAnimated)) {
        BloomSettings& bloom = *profile->bloom;
        exchange(m_BloomEnabledFlag, bloom.enabled.value);
        exchange(m_BloomIntensity, bloom.intensity.value);
        exchange(m_BloomThreshold, bloom.threshold.value);
        exchange(m_BloomSoftKnee, bloom.softKnee.value);
        exchange(m_BloomClamp, bloom.clamp.value);
        exchange(m_BloomDiffusion, bloom.diffusion.value);
        exchange(m_BloomAnamorphicRatio, bloom.anamorphicRatio.value);
        exchange(m_BloomColor, bloom.color.value);
    }
    if (profile && profile->depthOfField && (m_DOFIsAnimated || !onlyAnimated)) {
        DepthOfFieldSettings& focus = *profile->depthOfField;
        exchange(m_DOFEnabledFlag, focus.enabled.value);
        exchange(m_DOFFocusDistance, focus.focusDistance.value);
        exchange(m_DOFAperture, focus.aperture.value);
        exchange(m_DOFFocalLength, focus.focalLength.value);
    }
}

// Returns the volume's own profile, even while another effect shows a copy in its place.
PostProcessProfile* EM_PostEffect::Own() {
    if (!m_PostProcessVolume) m_PostProcessVolume = sceneObject().GetComponentInChildren<PostProcessVolume>();
    return m_PostProcessVolume ? copy_.Own(*m_PostProcessVolume).get() : nullptr;
}
// Reads all settings, also those whose animation begins later.
void EM_PostEffect::Awake() {
    ForAll(Own(), false, [](auto& field, auto& setting) { field = setting; });
}
// All effects that animate the same volume share one copy of its profile.
void EM_PostEffect::LateUpdate() {
    PostProcessProfile* own = m_BloomIsAnimated || m_DOFIsAnimated ? Own() : nullptr;
    if (!own) return;
    const Strong<PostProcessProfile> shown = m_PostProcessVolume->profile;
    // True if the volume shows its own profile: there is no copy yet, or other code has replaced the copy.
    const bool isOwn = shown.get() == own;
    if (!std::exchange(hasCopy_, true) || isOwn) copy_.Set(*m_PostProcessVolume, isOwn ? Instantiate(*own) : shown);
    ForAll(m_PostProcessVolume->profile.get(), true, [](auto& field, auto& setting) { setting = field; });
}
void EM_PostEffect::OnDisable() {
    copy_.End();
    if (!std::exchange(hasCopy_, false) || !m_PostProcessVolume) return;
    const PostProcessProfile* own = Own();
    PostProcessProfile* shown = m_PostProcessVolume->profile.get();
    if (!own || !shown || shown == own) return;
    // Another effect still uses the copy: undo only the settings that this one animated.
    if (m_BloomIsAnimated) shown->bloom = own->bloom;
    if (m_DOFIsAnimated) shown->depthOfField = own->depthOfField;
}

}  // namespace client
