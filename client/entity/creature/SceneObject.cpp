#include "client/entity/creature/SceneObject.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/settings/BehaviorTreeProxy.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/core/Time.h"

namespace client::EntitySystem {

void SceneObject::SetHandle(int64_t handle) {
    m_Handle = handle;
    m_StringHandle = std::to_string(handle);
}

int SceneObject::effectQualityLevel() const {
    return m_LODSetting ? m_LODSetting->effectQuality() : -1;
}
int SceneObject::skinQuality() const {
    return m_LODSetting ? m_LODSetting->skinQuality : 0;
}

bool SceneObject::IsAttackable(const SceneObject& target) const {
    return target.IsSelectable() && !target.IsDead() && IsEnemy(target);
}

float SceneObject::localDeltaTime() const {
    return Time::delta();
}

Transform* SceneObject::ModelRoot() const {
    return m_Actor ? &m_Actor->modelRoot() : &transform();
}
void SceneObject::SetModelRootActive(bool flag) {
    if (Transform* root = ModelRoot()) root->sceneObject().SetActive(flag);
}

// ---- initialization steps

void SceneObject::InitializeRenderLayer(int layer) {
    SetEntityRenderLayer(layer);
    sceneObject().SetLayer(layer);
    if (m_Actor) m_Actor->InitializeRendererLayer(layer);
}

void SceneObject::InitProperty() {
    InitializeRenderLayer(SceneDefault::LAYER_ACTOR);
    m_HUDPrefabIndex = entityType();
    RefreshEntityName();
}

void SceneObject::RefreshEntityName() {
    const std::string& important = RecordOf(*this).highpriority_name();
    SetEntityName(important.empty() ? RecordOf(*this).name() : important);
}

void SceneObject::InitAIProperty() {
    m_CampValue = EntityDefines::NeutralCampValue;
}
// SetCampValue is called with the current value because subclasses derive further state from it.
void SceneObject::InitCampOfType() {
    if (entityType() >= 0 && entityType() < EntityDefines::CampTypeMax) SetCampValue(campValue());
}

void SceneObject::InitVisible() {
    modelAssetCacheTime = GetAttrFloat(entity_def::C_ASSET_CACHE_TIME);
    OnInitVisible();
}

void SceneObject::Relocate() {
    SetPositionInternal(float(RecordOf(*this).x()) * EntityDefines::CMETER_TO_METER,
                        float(RecordOf(*this).y()) * EntityDefines::CMETER_TO_METER);
}

// ---- behaviour trees

template <class Call>
void SceneObject::ForEachBehaviorTree(int groupID, Call call) {
    for (BehaviourTree* tree : sceneObject().GetComponents<BehaviourTree>())
        if (tree->alive() && tree->group == groupID) call(*tree);
}
void SceneObject::StartBehaviorTree(int groupID) {
    ForEachBehaviorTree(groupID, [](BehaviourTree& tree) { tree.EnableBehaviour(); });
}
void SceneObject::DisableBehaviorTree(int groupID, bool paused) {
    ForEachBehaviorTree(groupID, [=](BehaviourTree& tree) { tree.DisableBehaviour(paused); });
}
void SceneObject::RestartBehaviorTree(int groupID) {
    ForEachBehaviorTree(groupID, [](BehaviourTree& tree) {
        tree.DisableBehaviour();
        tree.EnableBehaviour();
    });
}

// ---- lifecycle

void SceneObject::BeginLife() {
    Renew<PlacedLife>(*this);
    Renew<SelectableLife>(*this);
    Renew<SceneObjectLife>(*this);
    BaseLocalScale = transform().localScale();
    m_LODSetting = EntityQualityConfigAsset::lowestLOD;
    m_IsFaceModelVisible = m_LODSetting && m_LODSetting->isFaceModelVisible;
}

void SceneObject::Awake() {
    BeginLife();
}

void SceneObject::DespawnSelf(float delay) {
    if (!std::exchange(m_IsKilled, true)) DespawnSelf_Impl(delay);
}

void SceneObject::OnRespawn() {
    BeginLife();
    if (m_Actor) m_Actor->OnRespawn();
}

void SceneObject::OnDespawn() {
    m_AttrShouldSendToLua.clear();
    if (m_Actor) m_Actor->OnRecycle();
    AttachmentSlot::EndEffectsBelow(transform());  // all effects, not only those that the entity has started
    OnRecycle(false);
}

void SceneObject::OnRecycle(bool onDestroy) {
    if (!onDestroy) StopAllSequences();
    RecycleRecord();
    m_CustomFaceAssetBundleName.clear();
    m_IsFaceModelVisible = false;
    OnLuaDispose();
}

void SceneObject::OnDestroy() {
    ForEachModuleThatIs<IOnDestroyEvent>([](IOnDestroyEvent& module) { module.OnDestroy(); });
    OnRecycle(true);
}

}  // namespace client::EntitySystem
