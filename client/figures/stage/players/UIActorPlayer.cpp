#include "client/figures/stage/players/UIActorPlayer.h"

#include "client/actor/model/ActorModelConfig.h"
#include "client/common/components/TransformSync.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/figures/stage/players/UIActorPlayerLoader.h"
#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"

namespace client {

void UIActorPlayer::Awake() {
    UIActorPlayerSkills::Awake();
    m_TableRoot = &MakeNode("TableRoot", *m_PlayerRoot);
}
void UIActorPlayer::OnDestroy() {
    UIActorPlayerSkills::OnDestroy();
    UnloadWithBackgrounds(true);
}
void UIActorPlayer::DestorySelf() {
    DestoryStage();
    Destroy(sceneObject());
}

// ---- the ripples in the water below

void UIActorPlayer::Update() {
    UIActorPlayerWaterStepControl* water = m_UIActorScene ? m_UIActorScene->waterStepControl() : nullptr;
    if (controlWaterStep && water) water->UpdateRotation(*m_PlayerRoot);
}
void UIActorPlayer::ScaleWater(bool up) {
    UIActorPlayerWaterStepControl* water = m_UIActorScene ? m_UIActorScene->waterStepControl() : nullptr;
    if (controlWaterStep && water) water->ScaleDistortion(up);
}
void UIActorPlayer::ChangeBody(int modelID) {
    ScaleWater(false);
    UIActorPlayerSkills::ChangeBody(modelID);
}
void UIActorPlayer::DressBody() {
    // If another model carries this one (see LoadParentNode), it still moves the previous actor. This ends here; the
    // next call of LoadParentNode() lets it carry the new actor.
    auto* carrier = parent_.object() ? parent_.object()->GetComponent<TransformSyncOther>() : nullptr;
    if (carrier && carrier->m_Target.get() != &m_Actor->transform()) {
        carrier->SetEnabled(false);
        carrier->m_Target = nullptr;
    }
    UIActorPlayerSkills::DressBody();
    ScaleWater(true);
}

// ---- furniture (the "table") and background of the preview

void UIActorPlayer::Tell(LoadType placed) const {
    if (const auto tell = onNodeLoad) tell(placed);
}
bool UIActorPlayer::IsLoading(LoadType node) const {
    return (node == LoadType::tableNode ? table_ : node == LoadType::fbgNode ? background_ : parent_).isLoading();
}

void UIActorPlayer::LoadTable(const std::string& assetbundleName) {
    m_TableBundleName = assetbundleName;
    table_.Load(assetbundleName, *m_TableRoot, m_RendererLayer, [this](SceneObject&) { Tell(LoadType::tableNode); });
}
void UIActorPlayer::LoadFashionBG(const std::string& assetbundleName) {
    m_FBGBundleName = assetbundleName;
    background_.Load(assetbundleName, *m_FBGRoot, m_RendererLayer, [this](SceneObject&) { Tell(LoadType::fbgNode); });
}
void UIActorPlayer::SetTableOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ) {
    m_TableRoot->SetLocal(v3, Quat::Euler(rotationX, rotationY, rotationZ), m_TableRoot->localScale());
}
void UIActorPlayer::SetFBGOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ) {
    m_FBGRoot->SetLocal(v3, Quat::Euler(rotationX, rotationY, rotationZ), m_FBGRoot->localScale());
}

static Transform* FindCopy(const std::string& objName, const Transform& parent) {
    const std::string name = objName + "(Clone)";
    for (Transform* child : parent.children())
        if (child->name() == name) return child;
    return nullptr;
}
void UIActorPlayer::ChangeTableStateByName(const std::string& objName, const Transform& parent, bool trigger) {
    if (Transform* copy = FindCopy(objName, parent)) copy->sceneObject().SetActive(trigger);
}
bool UIActorPlayer::CheckTableByName(const std::string& objName, const Transform& parent) {
    Transform* copy = FindCopy(objName, parent);
    if (!copy) return false;
    copy->sceneObject().SetActive(false);
    table_.Adopt(copy->sceneObject());
    return true;
}

// ---- another model that carries this one

bool UIActorPlayer::LoadParentNode(int parentID, const std::string& childNodeName) {
    m_ChildNodeName = childNodeName;
    const int before = std::exchange(m_ParentObjectID, parentID);
    if (before == parentID && !parent_.hasFailed()) {
        FollowCarrier();
        return true;
    }
    parent_.Cancel();
    if (parentID == 0) {
        RemoveRootEffect();
        parent_.Remove();
        m_Actor->transform().SetLocal({}, {}, m_Actor->transform().localScale());
        return false;
    }
    const charModelInfo* row = ActorModelConfig::GetBodyConfig(parentID);
    if (!row) return false;
    std::vector<int> effects;
    for (const strIntData& each : row->Effects) effects.push_back(each.ival);
    parent_.Load(row->AssetbundleName, *m_ActorRoot, m_RendererLayer, [this](SceneObject&) {
        FollowCarrier();
        Tell(LoadType::parentNode);
    });
    PlayRootEffect(effects);
    return false;
}

void UIActorPlayer::FollowCarrier() {
    SceneObject* carrier = parent_.object();
    if (!carrier) return;
    Transform* node = m_ChildNodeName.empty() ? nullptr : carrier->transform().Find(m_ChildNodeName);
    auto& sync = carrier->GetOrAddComponent<TransformSyncOther>();
    sync.m_Source = node ? node : &carrier->transform();
    sync.m_Target = &m_Actor->transform();
    sync.SetEnabled(true);
}

// ---- the player's own stage

void UIActorPlayer::ShowStage(bool show) {
    if (m_Stage) m_Stage->SetActive(show);
}
void UIActorPlayer::ApplyStage() {
    if (!m_Stage) return;
    m_Stage->transform().SetParent(m_StageRoot.get(), Placement::Local);
    m_Stage->transform().SetPosition(transform().position());
    m_Stage->SetActive(true);
}
void UIActorPlayer::DestoryStage() {
    if (m_Stage) Destroy(*m_Stage);
}

void UIActorPlayer::SetRootLocalTransform(const std::string& rootName, const Vec3& pos, const Vec3& rot,
                                          const Vec3& scale) {
    if (rootName == "PlayerRoot") m_PlayerRoot->SetLocal(pos, Quat::Euler(rot), scale);
}

// ---- visibility. Attached parts are hidden and shown with their root.

void UIActorPlayer::ShowPlayer(bool show) {
    if (!show) RemoveAllEffect();
    ShowPlayerNotClearEff(show);
}
void UIActorPlayer::ShowPlayerNotClearEff(bool show) {
    if (show)
        SetRendererLayer(m_RendererLayer);
    else
        DisableSkillAction();
    m_ActorRoot->sceneObject().SetActive(show);
    ShowTable(show);
}
void UIActorPlayer::ShowActor(bool show) {
    if (show) {
        SetRendererLayer(m_RendererLayer);
    } else {
        RemoveSkillAction();
        RemoveAllEffect();
        RemoveBuff();
        RemoveRootEffect();
        ShowStage(false);
    }
    m_ActorRoot->sceneObject().SetActive(show);
}

void UIActorPlayer::UnloadModel(bool destroy) {
    DisableSkillAction();
    if (std::exchange(m_ParentObjectID, 0) != 0) RemoveRootEffect();
    parent_.Unload();
    ForgetModel(destroy);
}
void UIActorPlayer::Unload(bool destroy) {
    if (loader) loader->Cancel();
    RemoveAllEffect();
    UnloadTable();
    UnloadModel(destroy);
}
void UIActorPlayer::UnloadWithBackgrounds(bool destroy) {
    Unload(destroy);
    background_.Unload();
    m_TableBundleName.clear();
    m_FBGBundleName.clear();
}

}  // namespace client
