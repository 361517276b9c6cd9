#include "client/effects/addons/PostEffectAnimator.h"

#include "client/effects/play/EffectObject.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Render.h"
#include "engine/ui/Canvas.h"

namespace client {
namespace {

constexpr const char* keywords[] = {"_RADIALBLURMODE_ON", "_RADIALBLURMODE_VIGNETTE", "_CHROMATICMODE_ON",
                                    "_CHROMATICMODE_VIGNETTE", "_FLASHCOLORMODE_ON"};

void ResetKeywords(Material& material) {
    for (const char* keyword : keywords) material.DisableKeyword(keyword);
}

// Enables one keyword of a pair and disables the other.
void Choose(Material& material, bool second, const char* keyword, const char* other) {
    material.SetKeyword(keyword, !second);
    material.SetKeyword(other, second);
}

}  // namespace

// ---- PostEffectAnimatorCameraScript

void PostEffectAnimatorCameraScript::Awake() {
    if (m_TargetMaterial) ResetKeywords(*m_TargetMaterial);
}
void PostEffectAnimatorCameraScript::Retain() {
    ++m_RenderImageRefCount;
    if (!enabled()) SetEnabled(true);
}
void PostEffectAnimatorCameraScript::Update() {
    shown_.clear();
    m_RenderImageRefCount = 0;
}

void PostEffectAnimatorCameraScript::Show(const PostEffectAnimator& effect) {
    if (!m_TargetMaterial) return;
    if (!Contains(shown_, Ref(&effect))) shown_.emplace_back(&effect);
    WriteAll();
}
void PostEffectAnimatorCameraScript::Leave(const PostEffectAnimator& effect) {
    if (m_TargetMaterial && RemoveFirst(shown_, Ref(&effect))) WriteAll();
}

// All effects share one material, which has only one factor. It is set to the largest factor of all effects, and the
// values of the other effects are reduced accordingly.
void PostEffectAnimatorCameraScript::WriteAll() {
    ResetKeywords(*m_TargetMaterial);
    m_RenderImageRefCount = 0;
    RemoveDead(shown_);
    float factor = 0;
    for (const auto& each : shown_) factor = std::max(factor, each->Factor);
    if (factor <= 0) return;
    m_TargetMaterial->SetFloat("_Factor", factor);
    for (const auto& each : shown_)
        for (int kinds = each->WriteTo(*m_TargetMaterial, each->Factor / factor); kinds > 0; --kinds) Retain();
}

void PostEffectAnimatorCameraScript::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    const bool asked = m_RenderImageRefCount > 0 && m_TargetMaterial;
    Render::Blit(source, target, asked ? m_TargetMaterial.get() : nullptr, asked ? m_TargetPassIndex : -1);
    if (!asked) SetEnabled(false);
}

// ---- PostEffectAnimator

void PostEffectAnimator::OnEnable() {
    Camera* camera = GameFrame::hasMapCameraEnable() ? GameFrame::mainMapCamera() : nullptr;
    if (!camera && GameFrame::isEditorScene) camera = Camera::main();
    targetScript = camera ? camera->GetComponent<PostEffectAnimatorCameraScript>() : nullptr;
}
void PostEffectAnimator::OnDisable() {
    if (targetScript) targetScript->Leave(*this);
    targetScript = nullptr;
}

// Returns true for effects that were played at a place in the world, far from the hero and the cameras: a fight in the
// distance must not affect the whole picture. Effects in windows, and those that scripts play without a place, are always
// shown, and so is what belongs to a map or a cut-scene.
bool PostEffectAnimator::IsFarAway() const {
    const EffectObject* played = sceneObject().GetComponentInParent<EffectObject>();
    const Vec3 place = played ? played->transform().position() : Vec3::zero;
    if (place == Vec3::zero || Canvas::Above(transform())) return false;
    const auto isFar = [&](const Transform* from) {
        constexpr float reach = 20;  // metres
        return !from || SqrDistance(place, from->position()) >= reach * reach;
    };
    const Camera *eye = targetScript->GetComponent<Camera>(), *stage = GameFrame::UISceneCamera();
    const Transform* hero = LocalPlayer::transform();
    // A cut-scene may show another place while fights go on around the hero.
    const bool showsHero = hero && eye && eye->frustum().Contains(hero->position());
    return isFar(&targetScript->transform()) && isFar(showsHero ? hero : nullptr) &&
           isFar(stage ? &stage->transform() : nullptr);  // the stage of figures in windows is far from the map
}

bool PostEffectAnimator::RadialBlur(Material& material, float share) const {
    if (!RadialBlur_Enabled || RadialBlur_Strength <= 0) return false;
    Choose(material, RadialBlur_EnableVignette, keywords[0], keywords[1]);
    material.SetVector("_RadialBlur_Center", {RadialBlur_Center.x, RadialBlur_Center.y, 0, 0});
    material.SetVector("_RadialBlur_Params", {RadialBlur_Strength * share, float(RadialBlur_Samples),
                                              RadialBlur_Sharpness * 0.01f, RadialBlur_Darkness * share * 0.02f});
    return true;
}
bool PostEffectAnimator::Chromatic(Material& material, float share) const {
    if (!Chromatic_Enabled || Chromatic_Factor <= 0) return false;
    Choose(material, Chromatic_VignetteFactor > 0.001f, keywords[2], keywords[3]);
    material.SetFloat("_Chromatic_Factor", Chromatic_Factor * share);
    material.SetFloat("_Chromatic_Offset", Chromatic_Offset);
    material.SetFloat("_Chromatic_VignetteFactor", Chromatic_VignetteFactor);
    return true;
}
bool PostEffectAnimator::FlashColor(Material& material, float share) const {
    if (!FlashColor_Enabled || Flash_Factor <= 0) return false;
    material.EnableKeyword(keywords[4]);
    material.SetFloat("_Flash_Factor", Flash_Factor * share);
    material.SetFloat("_Flash_Edge_Factor", Flash_Edge_Factor);
    material.SetFloat("_Flash_Edge_Soft", Flash_Edge_Soft);
    material.SetColor("_Flash_Color1", Flash_Color1);
    material.SetColor("_Flash_Color2", Flash_Color2);
    return true;
}

void PostEffectAnimator::LateUpdate() {
    if (GameFrame::isEditorScene && !targetScript) OnEnable();
    if (Factor > 0 && targetScript && !IsFarAway()) targetScript->Show(*this);
}
int PostEffectAnimator::WriteTo(Material& material, float share) const {
    return int(RadialBlur(material, share)) + int(Chromatic(material, share)) + int(FlashColor(material, share));
}

// ---- CameraAnimator

void CameraAnimator::OnEnable() {
    const auto& cameras = CameraRig::cameras();
    m_FramingTransposer = cameras.empty() ? nullptr : cameras.front()->GetComponent<FramingFollower>();
}
void CameraAnimator::LateUpdate() {
    if (GameFrame::isEditorScene) OnEnable();
    if (m_FramingTransposer) m_FramingTransposer->ZoomBy(distanceOffset, zoom_);
}
void CameraAnimator::GenerateImpulse1F(float f) {
    if (ImpulseSource* source = GetComponent<ImpulseSource>()) source->GenerateImpulse(f);
}
void CameraAnimator::GenerateImpulseDown1F(float f) {
    if (ImpulseSource* source = GetComponent<ImpulseSource>()) source->GenerateImpulse(Vec3::down * f);
}

// ---- PostEffectAnimatorEditorNode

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
