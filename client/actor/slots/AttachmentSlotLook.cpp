// The appearance of a slot's models: visibility, renderers, materials and effects.
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/EffectUtils.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/EntityQuality.h"

namespace client {

SceneObject* AttachmentSlot::gameObject() const {
    return m_Model ? &m_Model->sceneObject() : m_Skin ? &m_Skin->sceneObject() : nullptr;
}

// ---- visibility

void AttachmentSlot::MarkHide() {
    PopAnimatorPose();
    SetAttahmentBehaviourActive(false);
}
void AttachmentSlot::MarkShow() {
    PushAnimatorPose();
    SetAttahmentBehaviourActive(true);
}
void AttachmentSlot::SetAttahmentBehaviourActive(bool flag) {
    if (flag == std::exchange(m_IsRenderableAttachmentBehaviorsActive, flag)) return;
    for (const auto& each : m_RenderableAttachmentBehaviors)
        if (each) each->SetRendererActive(flag);
    if (SceneObject* object = gameObject()) object->SetActive(flag);
}
void AttachmentSlot::SetFaceModelVisible(bool flag) {
    if (m_Face) m_Face->sceneObject().SetActive(flag);
}

static bool HasPose(const AttachmentBehavior* model) {
    return model && model->m_Priority != -1 && model->m_PoseHeightOffset;
}
void AttachmentSlot::PushAnimatorPose() {
    if (m_ModelBuilder && HasPose(m_Model.get()))
        m_ModelBuilder->PushAnimatorPose(m_Model->m_Priority, m_Model->m_PoseID, m_Model->m_PoseHeightOffset, true);
}
void AttachmentSlot::PopAnimatorPose() {
    if (m_ModelBuilder && HasPose(m_Model.get())) m_ModelBuilder->PopAnimatorPose(m_Model->m_Priority, true);
}

// ---- renderers

void AttachmentSlot::FindRenderables() {
    // the slot may have been hidden before it loaded the new model; Settle hides it again if `isHidden` is still set
    SetAttahmentBehaviourActive(true);
    m_RenderableAttachmentBehaviors.clear();
    if (m_Model && !m_Model->mainRenderers().empty()) m_RenderableAttachmentBehaviors.push_back(m_Model);
    if (m_Skin) m_RenderableAttachmentBehaviors.push_back(m_Skin);
    if (m_Face) m_RenderableAttachmentBehaviors.push_back(m_Face);
    m_RuntimeMainRendererList.clear();
    for (const auto& each : m_RenderableAttachmentBehaviors) each->GetRenderers(m_RuntimeMainRendererList);
}
const RendererList& AttachmentSlot::mainRenderers() const {
    static const RendererList none;
    return isRenderBodyReady() ? m_RuntimeMainRendererList : none;
}
eRenderBody AttachmentSlot::IsRenderBody() const {
    const bool isShown = !m_RenderableAttachmentBehaviors.empty();
    return isShown && m_RenderableAttachmentBehaviors[0] ? m_RenderableAttachmentBehaviors[0]->IsRenderBody
                                                         : eRenderBody::eNone;
}

void AttachmentSlot::SetRendererLayer(int layer) {
    for (const Ref<Renderer>& each : mainRenderers())
        if (each) each->sceneObject().SetLayer(layer);
}
// Switches the shadow on or off. A hidden actor never casts one, because it would give the actor away.
void AttachmentSlot::EnableRuntimeShadow(bool cast) {
    cast &= m_ModelBuilder->rendererLayer != SceneDefault::LAYER_SCENE_INVISIBLE;
    for (const Ref<Renderer>& each : mainRenderers()) {
        if (!each) continue;
        const bool casts = cast && each->shadowCastingMode == ShadowCastingMode::On;
        each->sceneObject().SetLayer(casts ? SceneDefault::LAYER_SHADOWCAST : m_ModelBuilder->rendererLayer);
    }
}
// Includes the current model while another one loads, since it may stay.
void AttachmentSlot::GetRendererProxy(const std::function<void(RendererProxy&)>& callback) {
    for (const auto& each : std::vector(m_RenderableAttachmentBehaviors))
        if (each) each->materials().GetRendererProxy(callback);
}

void AttachmentSlot::RefreshProperty() {
    ApplyShader();
    ApplyTranformInfo();
}
void AttachmentSlot::ApplyShader() {
    const std::string shader = m_Row ? m_Row->GetShaderName() : "";
    if (shader.empty()) return;
    GetRendererProxy([&](RendererProxy& proxy) {
        Materials materials = proxy.defaultMaterials();
        materials[0] = materials[0]->Copy();
        // as default materials, so that the shader returns after a fade
        if (MaterialConfigLoader::CopyFromMaterial(shader, *materials[0])) proxy.SetDefaultMaterials(materials);
    });
}
void AttachmentSlot::ApplyTranformInfo() {
    Transform* node = transform();
    if (!node || !m_Row) return;
    auto given = [](const SharedList<float>& list, auto orElse, auto make) {
        return list.size() >= 3 ? make(Vec3{list[0], list[1], list[2]}) : orElse;
    };
    node->SetLocal(given(m_Row->GetPosition(), m_OriginalPlace.position, [](const Vec3& v) { return v; }),
                   given(m_Row->GetRotation(), m_OriginalPlace.rotation, [](const Vec3& v) { return Quat::Euler(v); }),
                   given(m_Row->GetScale(), m_OriginalPlace.scale, [](const Vec3& v) { return v; }));
}

// ---- effects that the model's table row lists: one is started per frame

void AttachmentSlot::LoadEffect(std::span<const strIntData> effects) {
    for (const strIntData& each : effects) m_AttachedEffects.push_back({each});
    if (!m_AttachedEffects.empty() && m_DelayLoadEffectCoroutine.isDone())
        m_DelayLoadEffectCoroutine = RunSequence(PlayConfigEffects(weak_from_this()));
}

Sequence AttachmentSlot::PlayConfigEffects(std::weak_ptr<AttachmentSlot> slot) {
    for (size_t i = 0;; ++i) {
        co_await NextFrame();
        const auto self = slot.lock();
        if (!self || i >= self->m_AttachedEffects.size()) break;
        if (!self->transform()) continue;
        const strIntData effect = self->m_AttachedEffects[i].data;
        const EntityLODSettingData* lod = self->actorOwner().lodSetting();
        auto onArrived = [slot](SceneObject& arrived) {
            const auto on = slot.lock();
            if (on && on->m_Model) on->m_Model->OnTransformHierarchyChange(arrived.transform());
        };
        EffectObject* played;
        if (EffectUtils::LoadEffect(*self->transform(), played, effect.ival, effect.sval, {},
                                    self->m_ModelBuilder->rendererLayer, self.get(), onArrived,
                                    lod ? lod->effectQuality() : EffectSystemLocator::globalEffectLOD()))
            self->m_AttachedEffects[i].effectHandle = played->Handle();
    }
}

void AttachmentSlot::DestroyEffectsFromConfig() {
    m_DelayLoadEffectCoroutine.Stop();
    for (const EffectLoading& each : std::exchange(m_AttachedEffects, {}))
        if (each.effectHandle > 0) EffectSystemLocator::effectManager->StopEffect(each.effectHandle);
}

bool AttachmentSlot::SetupActorAnimEventHandler(int entityType) const {
    if (m_ActorAnimControl) m_ActorAnimControl->SetupActorAnimEventHandler(entityType);
    return hasActorAnimControl();
}

}  // namespace client
