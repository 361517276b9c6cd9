#include "client/hud/floating/CSGUIHUDTextCanvas.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/GameFrame.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/HUDPools.h"
#include "client/hud/floating/CSGUIHUDTextCanvasAuditingMode.h"
#include "client/render/ShownCamera.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/text/Unicode.h"

namespace client {

// ---- start: registers the prefabs of the floating texts

template <class Record>
void CSGUIHUDTextCanvas::Register(Record& record, int number, std::map<int, Record*>& lookup) {
    if (!record.prefab) return;
    const std::u32string from = ToUtf32(record.key), to = ToUtf32(record.value);
    if (to.size() < from.size())
        return LogError("floating text {}: \"{}\" needs at least as many characters as \"{}\"", record.retNumber(),
                        record.value, record.key);
    HUDPools::Register(*m_SpawnPool, record.prefab->transform(), std::to_string(number));
    if (!from.empty()) {
        CharMap characters;
        for (size_t i = 0; i < from.size(); ++i) characters[from[i]] = to[i];
        record.remapping = std::make_shared<const CharMap>(std::move(characters));
    }
    lookup[record.retNumber()] = &record;
}

void CSGUIHUDTextCanvas::Start() {
    instance_ = this;
    SetInstance(this);
    CSGUIManager::SetCanvasRenderModeToCamera(uiCameraIndex, GetComponent<Canvas>());
    if (caculatePostionNode) m_BornPositionZ = caculatePostionNode->position().z;
    EnableMainHUD(true);
    m_SpawnPool = &PoolManager::GetSpawnPool(PreDefinedSpawnPools::HUDText);
    int number = 0;
    for (HUDControllerPrefab& each : SpriteTextPrefabsData) Register(each, number++, m_SpriteTextPrefabsLookup);
    for (NewHUDControllerPrefab& each : NewHUDPrefab) Register(each, number++, m_NewSpriteTextPrefabsLookup);
    WakeAuditingMode();
}

void CSGUIHUDTextCanvas::WakeAuditingMode() {
    if (CSGUIHUDTextCanvasAuditingMode::auditingMode && m_AuditingModeLoader && !m_AuditingModeLoader->activeSelf())
        m_AuditingModeLoader->SetActive(true);
}

// ---- floating texts

void CSGUIHUDTextCanvas::SpawnSpriteText(int which, const Vec3& position, const std::string& number,
                                         const Vec3& direction, int parentIndex) {
    if (!Root(parentIndex)) return;
    if (limitCount >= 0 && int(m_FlowTextQueue.size()) > limitCount) m_FlowTextQueue.erase(m_FlowTextQueue.begin());
    m_FlowTextQueue.push_back({which, position, number, direction, parentIndex});
}

void CSGUIHUDTextCanvas::Update() {
    WakeAuditingMode();
    StartNext();
    RemoveDead(m_UpdatingHUDController);
    for (size_t i = m_UpdatingHUDController.size(); i-- > 0;) {
        CSGUIHUDController& each = *m_UpdatingHUDController[i];
        bool isOver = false;
        if (!Attempt("a floating text", [&] { isOver = each.OnUpdate(); })) each.Despawn();
        if (isOver || !each.isSpawned())
            m_UpdatingHUDController.erase(m_UpdatingHUDController.begin() + std::ptrdiff_t(i));
    }
}

// Starts one text of the queue in each frame.
void CSGUIHUDTextCanvas::StartNext() {
    if (m_FlowTextQueue.empty()) return;
    const FlowText next = std::move(m_FlowTextQueue.front());
    m_FlowTextQueue.erase(m_FlowTextQueue.begin());
    Attempt("a floating text", [&] { SpawnSpriteText_Impl(next); });
}

CSGUIHUDController* CSGUIHUDTextCanvas::Spawn(const FloatingTextTemplate& record, Transform& parent) {
    auto* made = HUDPools::Spawn<CSGUIHUDController>(*m_SpawnPool, record.prefab->transform(), parent);
    if (!made) return nullptr;
    made->hudTextManager = this;
    made->CharRemapping = record.remapping;
    return made;
}

void CSGUIHUDTextCanvas::SpawnSpriteText_Impl(const FlowText& text) {
    Transform* parent = Root(text.parentIndex);
    if (!parent || (CSGUIHUDTextCanvasAuditingMode::auditingMode && !CSGUIHUDTextCanvasAuditingMode::hasInstance()))
        return;
    auto found = m_SpriteTextPrefabsLookup.find(text.which);
    if (found == m_SpriteTextPrefabsLookup.end()) return NewSpawnSpriteText_Impl(text, *parent);
    const Camera* camera = CalculateCamera();
    if (!camera || camera->WorldToScreen(text.position).z <= 0)
        return;  // a point behind the camera would appear mirrored in front of it
    CSGUIHUDController* made = Spawn(*found->second, *parent);
    if (!made) return;
    m_UpdatingHUDController.emplace_back(made);
    made->SetBornPosition(text.position, m_BornPositionZ);
    made->SetDirection(text.direction);
    made->StartTween();
    SetItemText(*made, text.which, text.number);
}

void CSGUIHUDTextCanvas::NewSpawnSpriteText_Impl(const FlowText& text, Transform& parent) {
    auto found = m_NewSpriteTextPrefabsLookup.find(text.which);
    if (found == m_NewSpriteTextPrefabsLookup.end())
        return LogError("NewSpriteTextPrefabsLookup unable to find {}", text.which);
    CSGUIHUDController* made = Spawn(*found->second, parent);
    if (!made) return;
    if (!text.number.empty()) made->SetText(text.number);
    made->SetBornPosition(text.position, m_BornPositionZ);
    made->SetDirection(text.direction);
    made->StartTween();
}

void CSGUIHUDTextCanvas::SetItemText(CSGUIHUDController& item, int which, const std::string& number) {
    auto* auditing = CSGUIHUDTextCanvasAuditingMode::Instance();
    if (CSGUIHUDTextCanvasAuditingMode::auditingMode && auditing)
        return auditing->SpawnAuditionMode(item, which, number);
    item.ShowOwnLook();
    if (!number.empty()) item.SetText(number);
}

void CSGUIHUDTextCanvas::PreloadSpriteText(int preloadCount, int which, int whichParent) {
    auto found = m_SpriteTextPrefabsLookup.find(which);
    if (found == m_SpriteTextPrefabsLookup.end()) return PreloadNewSpriteText(preloadCount, which, whichParent);
    if (Transform* parent = Root(whichParent)) Preload(*found->second, preloadCount, *parent);
}
void CSGUIHUDTextCanvas::PreloadNewSpriteText(int preloadCount, int which, int whichParent) {
    auto found = m_NewSpriteTextPrefabsLookup.find(which);
    Transform* parent = Root(whichParent);
    if (parent && found != m_NewSpriteTextPrefabsLookup.end()) Preload(*found->second, preloadCount, *parent);
}
void CSGUIHUDTextCanvas::Preload(const FloatingTextTemplate& record, int count, Transform& parent) {
    std::vector<CSGUIHUDController*> made;
    for (int i = 0; i < count; ++i)
        if (CSGUIHUDController* each = Spawn(record, parent)) made.push_back(each);
    for (CSGUIHUDController* each : made) each->Despawn();
}

// ---- positions

Camera* CSGUIHUDTextCanvas::CalculateCamera() const {
    if (calculateGUIPosSceneCamera) return calculateGUIPosSceneCamera.get();
    Camera* shown = ShownCamera();
    return shown ? shown : GameFrame::mainMapCamera();
}

Vec3 CSGUIHUDTextCanvas::GetGUIPosition(const Vec3& worldPos) {
    const Camera* camera = CalculateCamera();
    return camera ? GameFrame::UICamera.ScreenToWorldPoint(uiCameraIndex, camera->WorldToScreen(worldPos)) : Vec3();
}

void CSGUIHUDTextCanvas::ChangeCalculateCamera(int cameraIndex, bool activeState, float depth) {
    Camera* camera = GameFrame::UICamera.GetCamera(cameraIndex);
    if (camera) camera->sceneObject().SetActive(activeState);
    if (Camera* own = GameFrame::UICamera.GetCamera(uiCameraIndex)) own->depth = depth;
    calculateGUIPosSceneCamera = activeState ? camera : nullptr;
}

// ---- the parent nodes of the texts

void CSGUIHUDTextCanvas::SetHUDParent(int index, Transform* t) {
    Roots roots = roots_.own();
    At(roots.at, index) = t;
    if (!roots_.isClaimed()) Clear();
    if (t) roots.active = index;
    roots_ = roots;
}
void CSGUIHUDTextCanvas::ChangeRoots(const Roots& roots) {
    for (int i = 0; i < HUDRootCount; ++i)
        if (shown_.at[size_t(i)] != roots.at[size_t(i)]) ClearHUD(i);
    shown_ = roots;
}

void CSGUIHUDTextCanvas::ClearHUD(int index) {
    std::erase_if(m_FlowTextQueue, [&](const FlowText& text) { return text.parentIndex == index; });
    if (const Transform* root = At(shown_.at, index).get())
        for (CSGUIHUDController* each : root->sceneObject().GetComponentsInChildren<CSGUIHUDController>(true))
            if (each->isSpawned()) each->Despawn();
    std::erase_if(m_UpdatingHUDController, [](const auto& each) { return !each || !each->isSpawned(); });
}

void CSGUIHUDTextCanvas::ClearBuffer() {
    m_FlowTextQueue.clear();
    for (const Ref<CSGUIHUDController>& each : std::exchange(m_UpdatingHUDController, {}))
        if (each && each->isSpawned()) each->Despawn();
}

}  // namespace client
