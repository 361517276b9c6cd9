#include "client/figures/stage/players/UIActorPlayerModel.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/modules/EntityModuleFactory.h"
#include "client/entity/world/EntityPool.h"
#include "client/figures/stage/UIActorScene.h"
#include "engine/core/Attempt.h"
#include "engine/core/Naming.h"

namespace client {

// ---- creation and destruction

void UIActorPlayerModel::Awake() {
    if (auto* springs = GetComponent<DynamicBoneRuntimeConfig>()) springs->enableUpdate = true;
    m_UIActorScene = UIActorScene::Instance();
    m_PlayerRoot = &MakeNode("PlayerRoot", transform());
    m_ActorRoot = &MakeNode("ActorRoot", *m_PlayerRoot);
    m_EntityWorld = &m_ActorRoot->sceneObject().AddComponent<EntityLookup>();
    m_EntityWorld->SetRecordingObjects(true);
    m_RendererLayer = m_RendererLayerName.empty() ? sceneObject().layer() : Layers::Number(m_RendererLayerName);
    CreateActor();
}
void UIActorPlayerModel::Init(int playerIndex, int layer) {
    index = playerIndex;
    SetRendererLayer(layer);
}
void UIActorPlayerModel::OnDestroy() {
    if (m_Actor) m_Actor->OnRecycle();
    if (m_OldActor) m_OldActor->OnRecycle();
}

Transform& UIActorPlayerModel::MakeNode(const char* name, Transform& parent) {
    return SceneObject::Create(name, &parent).transform();
}

void UIActorPlayerModel::CreateActor() {
    SceneObject& object = EntityPool::NewEntityGameObject(TYPE_UIACTORPLAYER);
    m_Creature = &object.AddComponent<ActAvatar>();
    m_Creature->SetEntityWorld(m_EntityWorld.get());
    const Ref<Actor> made = m_Creature->actor();
    m_Actor = made;
    // Ignores the callbacks of an actor that has been replaced.
    made->SetBodyLoadCallback(
        [self = Ref(this), made](AttachmentSlot& slot, bool) {
            if (self && self->m_Actor == made) self->OnBodyModelChanged(slot);
        },
        [self = Ref(this), made](AttachmentSlot& slot, bool) {
            if (self && self->m_Actor == made) self->OnAttachmentChanged(slot);
        });
    PrepareForDisplay();
    object.transform().SetParent(m_ActorRoot.get(), Placement::Local);
}
void UIActorPlayerModel::PrepareForDisplay() {
    m_Creature->InitEntityPropertyForDisplayLogic();
    m_Creature->SetIsFaceModelVisible(m_EnableFace);
    m_Actor->SetRendererLOD(m_RendererLOD);
    SetRendererLayer(m_RendererLayer);
    if (m_EnableShadow) m_Actor->EnableShadow(true, true);
}
void UIActorPlayerModel::Drop(Ref<Actor>& actor) {
    const Ref<Actor> dropped = std::exchange(actor, nullptr);
    if (!dropped) return;
    dropped->OnRecycle();
    Destroy(dropped->sceneObject());
}

void UIActorPlayerModel::ForgetModel(bool destroy) {
    Drop(m_OldActor);
    m_ModelID = 0;
    m_HasLoadBodyFinish = false;
    if (!m_Creature || !m_Actor) return;
    HideAllAttachment(false);
    m_Creature->OnDespawn();
    if (destroy) return;
    m_Creature->OnRespawn();
    PrepareForDisplay();
    m_Actor->transform().SetLocal({}, {}, m_Actor->transform().localScale());
}

// ---- the body

void UIActorPlayerModel::ChangeModel(int modelID, int, int, float) {
    if (modelID < 1) {
        m_ModelID = modelID;
        Drop(m_OldActor);  // otherwise the previous model would stay visible
        return m_Actor->sceneObject().SetActive(false);
    }
    if (modelID == m_ModelID) {
        HideAllAttachment(false);
        m_Actor->sceneObject().SetActive(true);
        if (m_HasLoadBodyFinish) TellBody(*bodySlot());
        return;
    }
    const bool isReplaced = NeedsNewActor(std::exchange(m_ModelID, modelID), modelID);
    if (isReplaced && !m_OldActor) {
        m_OldActor = m_Actor;
        CreateActor();
    }
    HideAllAttachment(false);
    LoadBody(modelID);
}

bool UIActorPlayerModel::NeedsNewActor(int before, int after) {
    const charModelInfo* old = before > 0 ? ActorModelConfig::GetBodyConfig(before) : nullptr;
    const charModelInfo* fresh = ActorModelConfig::GetBodyConfig(after);
    return old && fresh && old->AssetbundleName != fresh->AssetbundleName;
}

AttachmentSlot* UIActorPlayerModel::bodySlot() const {
    return m_Actor->actorModelBuilder()->mainSlot();
}
bool UIActorPlayerModel::IsLoadingBody() const {
    return bodySlot() && bodySlot()->isLoading();
}

void UIActorPlayerModel::ChangeBody(int modelID) {
    m_ModelID = bodyID = modelID;
    LoadBody(modelID);
}
// If the body is already loaded, the actor doesn't call back, so the callback is called here.
void UIActorPlayerModel::LoadBody(int modelID) {
    m_HasLoadBodyFinish = false;
    if (modelID > 0) m_Actor->sceneObject().SetActive(true);  // ChangeModel(0) may have hidden it
    m_Actor->LoadMainAsset(modelID);
    if (!m_HasLoadBodyFinish && m_Actor->IsBodyReady()) OnBodyModelChanged(*bodySlot());
}

void UIActorPlayerModel::CheckResource(int modelID) {
    if (modelID == m_ModelID) return;
    m_ModelID = 0;
    Drop(m_OldActor);
    Drop(m_Actor);
    CreateActor();
    m_HasLoadBodyFinish = false;
}

void UIActorPlayerModel::OnBodyModelChanged(AttachmentSlot& slot) {
    Drop(m_OldActor);
    m_BoneRoot = slot.transform();
    m_HasLoadBodyFinish = true;
    if (auto* control = m_BoneRoot ? m_BoneRoot->sceneObject().GetComponentInChildren<ActorAnimControl>(true) : nullptr)
        control->SetRuntimeAnimatorController(m_AnimatorControllerNameTag);
    DressBody();
    TellBody(slot);
}
void UIActorPlayerModel::TellBody(const AttachmentSlot& slot) {
    const Ref<UIActorScene> scene = m_UIActorScene;
    const int player = index, id = slot.GetConfigID();
    if (const auto tell = onBodyModelChanged) Attempt("a player's body", [&] { tell(player, id); });
    if (const auto tell = scene ? scene->onBodyModelChanged : nullptr) tell(player, id);
}

// ---- attached parts

void UIActorPlayerModel::LoadAttachment(int part, int id) {
    if (id < 1)
        m_Actor->RemoveAttachment(eBodyParts(part));
    else
        m_Actor->LoadAttachment(eBodyParts(part), id);
}
void UIActorPlayerModel::OnAttachmentChanged(AttachmentSlot& slot) {
    DressPart();
    SetRendererLayer(m_RendererLayer);
    SetAnimatorCullingMode(m_AnimCullMode);
    const Ref<UIActorScene> scene = m_UIActorScene;
    const int player = index, part = int(slot.bodyPartID), id = slot.GetConfigID();
    if (const auto tell = onAttachmentChanged) Attempt("a player's part", [&] { tell(player, part, id); });
    if (const auto tell = scene ? scene->onAttachmentChanged : nullptr) tell(player, part, id);
}

void UIActorPlayerModel::LoadMount(int id) {
    LogError("loadMount:{0}", id);
    if (LoadModule* waiting = m_Creature->FindModule<LoadModule>())
        waiting->RemoveLoadRequest(LoadModuleFunctionType::loadMount);
    if (id > 0) return m_Creature->mount().MountInternal(id);
    if (m_Actor->mountID) m_Creature->HideWeapon(true);  // the weapon stays hidden until a script shows it again
    m_Creature->mount().UnMountInternal(true);
}
void UIActorPlayerModel::LoadFromEntityModule(int moduleID, const std::vector<int>& args) {
    EntityModuleFactory::LoadFromEntityModule(*m_Creature, EntityModuleType(moduleID), args);
}

// ---- rendering and animation

void UIActorPlayerModel::SetRendererLayer(int layer) {
    m_RendererLayer = layer;
    m_Creature->SetEntityRenderLayer(layer);
    m_Actor->SetRendererLayer(layer);
}
void UIActorPlayerModel::SetAnimatorCullingMode(int mode) {
    m_AnimCullMode = mode;
    m_Actor->SetAnimatorCullingMode(mode);
}

void UIActorPlayerModel::RunAnimator(int animationID, int poseID, float updateDelta) {
    m_Actor->RunAnimator(animationID, false, 1);
    m_Actor->SetAnimatorPose(poseID, true);
    m_Actor->ForceUpdateAnimator(updateDelta);
}
void UIActorPlayerModel::SetIdleID(float value, float forceUpdate) {
    if (!m_Actor) return;
    m_Actor->SetAnimatorIdleID(value);
    if (forceUpdate >= 0) m_Actor->ForceUpdateAnimator(forceUpdate);
}

}  // namespace client
