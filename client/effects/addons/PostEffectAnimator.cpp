#include "client/effects/addons/PostEffectAnimator.h"

#include "client/frame/GameFrame.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Render.h"

namespace client {
namespace {

constexpr const char* keywords[] = {"_RADIALBLURMODE_ON", "_RADIALBLURMODE_VIGNETTE", "_CHROMATICMODE_ON",
                                    "_CHROMATICMODE_VIGNETTE", "_FLASHCOLORMODE_ON"};

void ResetKeywords(Material& material) {
    for (const char* keyword : keywords) material.DisableKeyword(keyword);
}

// One of a pair, or neither.
bool Choose(Material& material, bool on, bool second, const char* keyword, const char* other) {
    material.SetKeyword(keyword, on && !second);
    material.SetKeyword(other, on && second);
    return on;
}

}  // namespace

// ---- on the camera

void PostEffectAnimatorCameraScript::Awake() {
    if (m_TargetMaterial) ResetKeywords(*m_TargetMaterial);
}
void PostEffectAnimatorCameraScript::Retain() {
    ++m_RenderImageRefCount;
    if (!enabled()) SetEnabled(true);
}
void PostEffectAnimatorCameraScript::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    const bool asked = m_RenderImageRefCount > 0 && m_TargetMaterial;
    Render::Blit(source, target, asked ? m_TargetMaterial.get() : nullptr, asked ? m_TargetPassIndex : -1);
    if (!asked) SetEnabled(false);
}

// ---- on the effect

void PostEffectAnimator::OnEnable() {
    Camera* camera = GameFrame::hasMapCameraEnable() ? GameFrame::mainMapCamera() : nullptr;
    if (!camera && GameFrame::isEditorScene) camera = Camera::main();
    targetScript = camera ? camera->GetComponent<PostEffectAnimatorCameraScript>() : nullptr;
}
void PostEffectAnimator::OnDisable() {
    if (targetScript && targetScript->m_TargetMaterial) ResetKeywords(*targetScript->m_TargetMaterial);
    targetScript = nullptr;
}

bool PostEffectAnimator::RadialBlur(Material& material) const {
    const bool on = RadialBlur_Enabled && RadialBlur_Strength > 0;
    if (!Choose(material, on, RadialBlur_EnableVignette, keywords[0], keywords[1])) return false;
    material.SetVector("_RadialBlur_Center", {RadialBlur_Center.x, RadialBlur_Center.y, 0, 0});
    material.SetVector("_RadialBlur_Params", {RadialBlur_Strength, float(RadialBlur_Samples),
                                              RadialBlur_Sharpness * 0.01f, RadialBlur_Darkness * 0.02f});
    return true;
}
bool PostEffectAnimator::Chromatic(Material& material) const {
    const bool on = Chromatic_Enabled && Chromatic_Factor > 0;
    if (!Choose(material, on, Chromatic_VignetteFactor > 0.001f, keywords[2], keywords[3])) return false;
    material.SetFloat("_Chromatic_Factor", Chromatic_Factor);
    material.SetFloat("_Chromatic_Offset", Chromatic_Offset);
    material.SetFloat("_Chromatic_VignetteFactor", Chromatic_VignetteFactor);
    return true;
}
bool PostEffectAnimator::FlashColor(Material& material) const {
    const bool on = FlashColor_Enabled && Flash_Factor > 0;
    material.SetKeyword(keywords[4], on);
    if (!on) return false;
    material.SetFloat("_Flash_Factor", Flash_Factor);
    material.SetFloat("_Flash_Edge_Factor", Flash_Edge_Factor);
    material.SetFloat("_Flash_Edge_Soft", Flash_Edge_Soft);
    material.SetColor("_Flash_Color1", Flash_Color1);
    material.SetColor("_Flash_Color2", Flash_Color2);
    return true;
}

void PostEffectAnimator::LateUpdate() {
    if (GameFrame::isEditorScene && !targetScript) OnEnable();
    if (!(Factor > 0) || !targetScript || !targetScript->m_TargetMaterial) return;
    Material& material = *targetScript->m_TargetMaterial;
    material.SetFloat("_Factor", Factor);
    for (bool wanted : {RadialBlur(material), Chromatic(material), FlashColor(material)})
        if (wanted) targetScript->Retain();
}

// ---- the camera moves along

void CameraAnimator::OnEnable() {
    const auto& cameras = CameraRig::cameras();
    m_FramingTransposer = cameras.empty() ? nullptr : cameras.front()->GetComponent<FramingFollower>();
}
void CameraAnimator::LateUpdate() {
    if (GameFrame::isEditorScene) OnEnable();
    if (m_FramingTransposer) m_FramingTransposer->distanceOffset = distanceOffset;
}
void CameraAnimator::OnDisable() {
    if (m_FramingTransposer) m_FramingTransposer->distanceOffset = 0;
}
void CameraAnimator::GenerateImpulse1F(float f) {
    if (ImpulseSource* source = GetComponent<ImpulseSource>()) source->GenerateImpulse(f);
}
void CameraAnimator::GenerateImpulseDown1F(float f) {
    if (ImpulseSource* source = GetComponent<ImpulseSource>()) source->GenerateImpulse(Vec3::down * f);
}

// ---- viewed outside the game

void PostEffectAnimatorEditorNode::Awake() {
    GameFrame::isEditorScene = true;
}
void PostEffectAnimatorEditorNode::Update() {
    GameFrame::isEditorScene = true;
}
void PostEffectAnimatorEditorNode::OnDestroy() {
    GameFrame::isEditorScene = false;
    LogWarning("GameFrame.isEditorScene = false");
}

}  // namespace client
