#include "client/actor/model/Actor.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/animation/ActorAnimationID.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/pools/RendererUtils.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/ParticleSystemController.h"
#include "client/frame/config/SceneDefault.h"
#include "client/ui/models/FollowCamera.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// ---- lifecycle

void Actor::Awake() {
    // SetOwner calls Awake, too, and may do so first: if the owner's component comes before this one on the object.
    if (m_ModelBuilder) return;
    m_ModelRoot = &SceneObject::Create("modelRoot", &transform()).transform();
    _modelRoot_rotation = m_ModelRoot->localRotation();
    m_ModelBuilder = std::make_shared<ActorModelBuilder>(*m_ModelRoot);
    ListenToBuilder();
}
void Actor::ListenToBuilder() {
    m_ModelBuilder->SetCallbacks([this](AttachmentSlot& slot, bool change) { OnBodyLoaded(slot, change); },
                                 [this](AttachmentSlot& slot, bool change) { OnPartLoaded(slot, change); });
}

void Actor::SetOwner(IActorOwner& owner) {
    Awake();
    m_Owner = &owner;
    m_ModelBuilder->SetOwner(owner);
}

void Actor::OnRespawn() {
    ListenToBuilder();
    ListenToMount();
}
void Actor::OnRecycle() {
    RecycleMountActor();
    RecycleSelf();
}

void Actor::RecycleSelf() {
    bodyAsset = nullptr;
    m_ActorAnim = nullptr;
    m_ModelSizeChange.reset();
    SetSelfVisible(true);
    m_RuntimeRendererLayer = SceneDefault::LAYER_ACTOR;
    m_CastProjectShadow = m_RecvProjectShadow = m_HidesShadow = false;
    m_CameraRefCount = 0;
    StopFollowCamera();
    const std::vector<int> effects = std::exchange(m_AttachedEffectHandles, {});
    for (size_t i = effects.size(); i-- > 0;) EffectSystemLocator::effectManager->StopEffect(effects[i]);
    m_ModelBuilder->OnRecycle();
    modelRoot().SetLocal({}, _modelRoot_rotation, Vec3::one);  // the removed body may have moved it
}
void Actor::OnDestroy() {
    m_ModelBuilder->OnDestroy();
}

void Actor::OnLateUpdate() {
    if (m_ActiveMountActor) m_ActiveMountActor->OnLateUpdate();  // first, because the seat moves with the mount
    FollowSeat();
    StepModelSize();
}

// ---- body and parts

void Actor::LoadMainAsset(int id) {
    if (const charModelInfo* row = ActorModelConfig::FindBody(id))
        LoadMainAsset(*row);
    else if (id > 0)
        LogError("LoadMainAsset No bodyConfig Found ID = {}", id);
}
void Actor::LoadMainAsset(const IAttachment& config) {
    m_ModelBuilder->LoadMainAsset(config);
}
// Skins are not combined: only the body is loaded, with its own skin.
void Actor::LoadMainAssetWithCombinedSkinMesh(int bodyID, const std::vector<int>&) {
    if (const charModelInfo* row = ActorModelConfig::GetBodyConfig(bodyID))
        LoadMainAsset(*row);
    else
        LogError("LoadCombineBody No Config Defined body {}", bodyID);
}

void Actor::SetMainAsset(SceneObject& asset) {
    bodyAsset = &asset;
    m_ActorAnim = asset.GetComponent<ActorAnimControl>();
    if (!m_ActorAnim) return;
    m_ActorAnim->onEndOfAnimation = [builder = std::weak_ptr(m_ModelBuilder)](int id) {
        if (const auto alive = builder.lock()) alive->OnEndOFAnimation(id);
    };
}

void Actor::OnBodyLoaded(AttachmentSlot& slot, bool changeSkeleton) {
    if (changeSkeleton && slot.gameObject()) SetMainAsset(*slot.gameObject());
    ApplyShadow();  // also to the parts, which have moved to the new body
    SetAnimatorHighestPriorityPose(true);
    if (changeSkeleton)
        RunAnimator(ModelAniamtionID(), m_ModelBuilder->animationLeaves(),
                    GetSpeed());  // continues the current animation
    if (const auto call = bodyChangeCallback) call(slot, changeSkeleton);
}

void Actor::OnPartLoaded(AttachmentSlot& slot, bool changeSkeleton) {
    slot.EnableRuntimeShadow(m_CastProjectShadow && !m_HidesShadow);
    slot.ForEachAnimControl([this](ActorAnimControl& part) {
        part.SetAnimationPose(CurrentAnimationPose());
        part.SetAnimationState(ModelAniamtionID(), m_ModelBuilder->animationLeaves(), 1, true);
    });
    if (const auto call = partChangeCallback) call(slot, changeSkeleton);
}

void Actor::LoadAttachment(eBodyParts part, int id) {
    m_ModelBuilder->LoadAttachment(part, id);
}
void Actor::RemoveAttachment(eBodyParts part) {
    RemoveAttachment(ActorModelConfig::GetPartName(part));
}
void Actor::RemoveAttachment(const std::string& key) {
    m_ModelBuilder->RemoveAttachment(key);
}
void Actor::SetToLoadBodyID(int id) {
    m_ModelBuilder->toLoadBodyID = id;
}
void Actor::SetClockID(const std::string& clockID) {
    m_ModelBuilder->clockID = clockID;
}
void Actor::SetPreloadExtendAnimations(bool flag) {
    m_ModelBuilder->preloadExtendAnimations = flag;
}

bool Actor::IsBodyReady() const {
    return m_ModelBuilder->isMainSlotReady();
}
bool Actor::IsSkeleteonReady() const {
    return m_ModelBuilder->isSkeleteonReady();
}
bool Actor::CheckAllAttachmentsIsLoadFinish() const {
    return m_ModelBuilder->CheckAllAttachmentsIsLoadFinish();
}
SceneObject* Actor::mainAsset() const {
    return m_ModelBuilder->mainAsset();
}

int Actor::GetAttachmentID(const std::string& key) const {
    return m_ModelBuilder->GetAttachmentID(key);
}
AttachmentSlot* Actor::GetAttachmentSlot(eBodyParts part) const {
    return m_ModelBuilder->GetAttachmentSlot(part);
}
Renderer* Actor::GetAttachmentRenderer(eBodyParts part) const {
    const AttachmentSlot* slot = GetAttachmentSlot(part);
    return slot && !slot->mainRenderers().empty() ? slot->mainRenderers()[0].get() : nullptr;
}
bool Actor::GetAttachmentPoint(const std::string& key, Transform*& node, bool logError) const {
    return m_ModelBuilder->GetHardPoint(key, node, false, logError);
}
Transform* Actor::GetAttachmentPoint(const std::string& key, bool logError) const {
    Transform* node;
    GetAttachmentPoint(key, node, logError);
    return node;
}
Transform* Actor::FindNode(const std::string& name) const {
    return mainAsset() ? mainAsset()->transform().Find(name) : nullptr;
}

void Actor::ForeachAttachment(const std::function<void(AttachmentSlot&)>& call) {
    m_ModelBuilder->ForeachAttachment(call);
}
void Actor::FilterAttachment(int group, const std::function<void(AttachmentSlot&)>& call) {
    ForeachAttachment([&](AttachmentSlot& slot) {
        if (int(slot.IsRenderBody()) & group) call(slot);
    });
}
void Actor::FilterRenderer(const std::function<void(const RendererList&)>& call) {
    ForeachAttachment([&](AttachmentSlot& slot) {
        const bool counts = slot.bodyPartID != eBodyParts::BODY || slot.IsRenderBody() != eRenderBody::eNone;
        if (slot.isRenderBodyReady() && counts) call(slot.mainRenderers());
    });
}

void Actor::HideAttchmentPoint(bool hide, const std::string& key) {
    HideAttchmentPoint(hide, ActorModelConfig::GetPartEnum(key), key);
}
void Actor::HideAttchmentPoint(bool hide, eBodyParts part, const std::string& key) {
    m_ModelBuilder->HideAttachment(hide, part, key);
}
void Actor::HideAllAttachment(bool hide) {
    m_ModelBuilder->HideAllAttachment(hide);
}

// ---- visibility, layers and shadows

void Actor::SetRendererLOD(int level) {
    m_RendererLOD = m_ModelBuilder->rendererLOD = level;
}

void Actor::SetSelfVisible(bool visible) {
    m_ModelBuilder->SetVisible(visible);
}
void Actor::SetVisible(bool visible) {
    SetSelfVisible(visible);
    if (!visible) return;
    SetAnimatorHighestPriorityPose(true);
    if (m_Owner && m_Owner->StateIsMoving()) RunAnimator(ActorAnimationID::walk, false, GetSpeed());
}

template <class Call>
void Actor::ForEachMount(Call call) {
    for (Actor* actor = this; actor; actor = actor->m_MountActor.get()) call(*actor);
}

void Actor::InitializeRendererLayer(int layer) {
    ActorBase::InitializeRendererLayer(layer);
    m_ModelBuilder->rendererLayer = layer;
    if (m_MountActor) m_MountActor->SetRendererLayer(layer);
}
void Actor::SetRendererLayer(int layer) {
    ForEachMount([layer](Actor& each) {
        each.sceneObject().SetLayer(layer);  // throws if the layer is invalid
        each.m_RuntimeRendererLayer = each.m_ModelBuilder->rendererLayer = layer;
        // While a model walks into view, it isn't below its actor.
        if (each.m_ModelRoot) RendererUtils::SetRendererGroupLayer(each.modelRoot().sceneObject(), layer);
    });
    RendererUtils::SetRendererGroupLayer(sceneObject(), layer);
}
void Actor::SetModelRootUnVisible() {
    SetRendererLayer(SceneDefault::LAYER_SCENE_INVISIBLE);
}

void Actor::EnableShadow(bool cast, bool recv) {
    ForEachMount([=](Actor& each) {
        each.m_CastProjectShadow = cast;
        each.m_RecvProjectShadow = recv;
        each.m_HidesShadow = false;
        each.ApplyShadow();
    });
}
void Actor::ApplyShadow() {
    m_ModelBuilder->EnableShadow(m_CastProjectShadow && !m_HidesShadow);
}
void Actor::DisableShadow() {
    m_HidesShadow = true;
    ApplyShadow();
    if (m_MountActor) m_MountActor->EnableShadow(false, false);
}
void Actor::ResumeShadow() {
    m_HidesShadow = false;
    ApplyShadow();
    if (m_MountActor) m_MountActor->EnableShadow(m_CastProjectShadow, m_RecvProjectShadow);
}

void Actor::SetModelSize_Lerp(const Vec3& tagerScale, float duration) {
    m_ModelSizeChange = {tagerScale, duration, duration};
}
void Actor::StepModelSize() {
    if (!m_ModelSizeChange) return;
    auto& [target, left, duration] = *m_ModelSizeChange;
    left -= Time::delta();
    const float share = duration > 0 ? Clamp01(1 - left / duration) : 1;
    modelRoot().SetLocalScale(Lerp(modelRoot().localScale(), target, share));
    if (share >= 1) m_ModelSizeChange.reset();
}

// ---- rendering into a texture

FollowCamera& Actor::SetFollowCameraRenderTexture(RenderTexture* render, int layer) {
    if (!m_FollowCamera)
        m_FollowCamera = &SceneObject::Create("FollowCamera", &transform()).AddComponent<FollowCamera>();
    ++m_CameraRefCount;
    m_FollowCamera->EnableCamera(true);
    SetRendererLayer(layer);
    m_FollowCamera->SetRendertexture(render);
    return *m_FollowCamera;
}
// Stops rendering the actor into the texture, which may be destroyed before the actor is.
void Actor::StopFollowCamera() {
    if (!m_FollowCamera) return;
    m_FollowCamera->EnableCamera(false);
    m_FollowCamera->SetRendertexture(nullptr);
}
void Actor::DisableFollowCamera(int targetLayer) {
    m_CameraRefCount = std::max(m_CameraRefCount - 1, 0);
    if (m_CameraRefCount > 0 || !m_FollowCamera) return;
    StopFollowCamera();
    SetRendererLayer(targetLayer);
    if (m_CastProjectShadow && !m_HidesShadow) ResumeShadow();
}

// ---- effects

int Actor::PlayEffect(const std::string& hangPoint, int effectID, bool attach) {
    Transform* node = &transform();
    if (!hangPoint.empty() && !GetAttachmentPoint(hangPoint, node, false)) node = &modelRoot();
    EffectObject* effect;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, EffectSystemLocator::globalEffectLOD(), 0,
                                                        attach ? LifeTimeType::Custom : LifeTimeType::Once))
        return -1;
    if (attach) return Hang(*effect, *node);
    effect->transform().SetPosition(node->position());
    return effect->Handle();
}

int Actor::PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset,
                      std::function<void(SceneObject&)> loadCallback, int layer) {
    Transform* node = &modelRoot();
    if (!hangPoint.empty() && !GetAttachmentPoint(hangPoint, node, true)) node = &modelRoot();
    EffectObject* effect;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, EffectSystemLocator::globalEffectLOD(), layer,
                                                        LifeTimeType::Loop))
        return -1;
    const int handle = Hang(*effect, *node);
    effect->transform().SetLocalPosition(offset);
    if (effect->hasRenderObject() && loadCallback)
        loadCallback(effect->parSysCtrl()->sceneObject());
    else
        effect->onAssetLoadFinishAction = std::move(loadCallback);
    return handle;
}

int Actor::Hang(EffectObject& effect, Transform& node) {
    effect.transform().SetParent(&node, Placement::Local);
    m_AttachedEffectHandles.push_back(effect.Handle());
    return effect.Handle();
}

}  // namespace client
