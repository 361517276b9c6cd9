#include "client/actor/slots/AttachmentBehavior.h"

#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/animation/LookAnimator.h"

#include "client/actor/animation/TimeController.h"
namespace client {

// ---- lifecycle

void AttachmentBehavior::OnCreateFromSpawnPool(PooledAsset& pa) {
    // The template had no AttachmentBehavior, so it was added at runtime and has no list of renderers.
    if (!pooledAsset) {
        pooledAsset = pa.shared_from_this();
        cacheRendererInRuntime = true;
    }
    Prepare();
}

void AttachmentBehavior::Prepare() {
    if (!m_FLookAnimator) m_FLookAnimator = GetComponent<LookAnimator>();
    if (m_FLookAnimator) m_FLookAnimator->SetEnabled(false);
    if (m_DynamicBoneInclusion) m_DynamicBoneInclusion->SetEnabled(false);
    CacheChildTransform();
    if (cacheRendererInRuntime)
        CacheRenderers();
    else
        rendererGroup_ = std::make_unique<RendererGroup>(RendererArray);
    m_MaterialInstanceControl = std::make_unique<MaterialInstanceControl>(mainRenderers());
    if (m_Priority != -1 && !m_PoseHeightOffset)
        m_PoseHeightOffset = PoseHeightOffsetScriptableObject::Named("attachment");
    TellAll(m_StateMachineBehaviourEventReceiver, &StateMachineBehaviourEventReceiver::OnCreate);
}

// Undoes what has changed during this use of the model: ends faders and events of animation states, and returns pieces
// that were moved to other nodes.
void AttachmentBehavior::OnDespawnToSpawnPool() {
    TellAll(m_AttachmentBehaviorRuntimeComponents, &IAttachmentBehaviorRuntimeComponent::OnDespawn);
    TellAll(m_StateMachineBehaviourEventDispatcher, &IStateMachineBehaviourEventDispatcher::OnDespawn);
    ResetRelationNode();
}

// Gives the renderers their original materials back immediately, since in a pool they live longer than this component.
void AttachmentBehavior::OnDestroy() {
    m_MaterialInstanceControl = nullptr;
    RendererGroupBehaviour::OnDestroy();
}

void AttachmentBehavior::Despawn() {
    if (m_DynamicBoneInclusion) m_DynamicBoneInclusion->SetEnabled(false);
    if (m_FLookAnimator) m_FLookAnimator->SetTarget(nullptr);
    if (TimeController* clock = TimeControllerUtils::ControllerOf(*this)) clock->Release(sceneObject());
    if (pooledAsset)
        pooledAsset->Despawn();
    else
        Destroy(sceneObject());
}

// ---- hard points

void AttachmentBehavior::CacheChildTransform() {
    if (!m_HardPoints.empty()) return;
    m_HardPoints["HP_MODEL_ROOT"] = &transform();
    auto add = [this](Transform& node) { m_HardPoints[node.name()] = &node; };
    if (cacheChildTransform)
        sceneObject().ForEachInTree([&](SceneObject& object) { add(object.transform()); });
    else
        for (const Ref<Transform>& node : m_CacheChildTransformArray)
            if (node) add(*node);
}

bool AttachmentBehavior::GetHardPoint(const std::string& key, Transform*& node) const {
    if (isStandIn) return node = &transform();
    auto found = m_HardPoints.find(key);
    node = found == m_HardPoints.end() ? nullptr : found->second.get();
    return node;
}

void AttachmentBehavior::BindHangNodes(IHardPointFinder& finder) {
    for (const HangNode& each : _hangNodes) {
        if (!each._attachment) continue;
        Transform* node;
        if (finder.FindNode(each._hangName, node, true, true))
            each._attachment->transform().SetParent(node, Placement::Local);
        each._attachment->OnBindHangNodeFinish(finder);
    }
}

void AttachmentBehavior::ResetRelationNode() {
    for (const HangNode& each : _hangNodes)
        if (each._attachment) each._attachment->transform().SetParent(&transform(), Placement::Local);
}

// ---- renderers

const RendererList& AttachmentBehavior::mainRenderers() const {
    return cacheRendererInRuntime && rendererGroup_ ? rendererGroup_->renderers() : RendererArray;
}
void AttachmentBehavior::GetRenderers(RendererList& renderers) const {
    const RendererList& mine = mainRenderers();
    renderers.insert(renderers.end(), mine.begin(), mine.end());
}

void AttachmentBehavior::SetRendererLayer(int layer) {
    if (cacheRendererInRuntime) return RendererGroupBehaviour::SetRendererLayer(layer);
    for (const Ref<Renderer>& each : RendererArray)
        if (each) each->sceneObject().SetLayer(layer);
}

// Returns the materials of the model. Models that don't come from a pool create them on first use.
MaterialInstanceControl& AttachmentBehavior::materials() {
    if (!m_MaterialInstanceControl)
        m_MaterialInstanceControl = std::make_unique<MaterialInstanceControl>(mainRenderers());
    return *m_MaterialInstanceControl;
}

// Hides or shows the model's renderers. Renderers that were inactive before stay inactive.
void AttachmentBehavior::SetRendererActive(bool isActive) {
    if (isActive) {
        for (const Ref<SceneObject>& each : std::exchange(hidden_, {}))
            if (each) each->SetActive(true);
        return;
    }
    for (const Ref<Renderer>& each : RendererArray) {
        if (!each || !each->sceneObject().activeSelf()) continue;
        hidden_.emplace_back(&each->sceneObject());
        each->sceneObject().SetActive(false);
    }
}

void AttachmentBehavior::ApplyLODSettings(const EntityLODSettingData* setting) {
    if (m_DynamicBoneInclusion) m_DynamicBoneInclusion->SetEnabled(!setting || setting->dynamicBoneEnable());
    for (const HangNode& each : _hangNodes)
        if (each._attachment) each._attachment->ApplyLODSettings(setting);
}

// ---- runtime components

IAttachmentBehaviorRuntimeComponent* AttachmentBehavior::GetAttachmentBehaviorModifier(
    AttachmentBehaviorRuntimeComponentType type) {
    for (const auto& each : m_AttachmentBehaviorRuntimeComponents)
        if (each && each->typeID() == type) return each.get();
    if (type != AttachmentBehaviorRuntimeComponentType::WingFader) return nullptr;
    WingFaderAnimation& fader = sceneObject().AddComponent<WingFaderAnimation>();
    AddAttachmentBehaviorModifier(fader);
    return &fader;
}
void AttachmentBehavior::AddAttachmentBehaviorModifier(IAttachmentBehaviorRuntimeComponent& component) {
    m_AttachmentBehaviorRuntimeComponents.emplace_back(&component);
}
void AttachmentBehavior::SetAttachmentBehaviorModifierEnable(bool value) {
    TellAll(m_AttachmentBehaviorRuntimeComponents, &IAttachmentBehaviorRuntimeComponent::SetEnable, value);
}
void AttachmentBehavior::OnTransformHierarchyChange(Transform& changed) {
    TellAll(m_AttachmentBehaviorRuntimeComponents, &IAttachmentBehaviorRuntimeComponent::OnTransformHierarchyChange,
            changed);
}
void AttachmentBehavior::AddStateMachineBehaviourEventDispatcher(IStateMachineBehaviourEventDispatcher& dispatcher) {
    m_StateMachineBehaviourEventDispatcher.emplace_back(&dispatcher);
}

}  // namespace client
