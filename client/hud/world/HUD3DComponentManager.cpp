#include "client/hud/world/HUD3DComponentManager.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/hud/HUDPools.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {

HUD3DComponentManager* HUD3DComponentManager::Instance() {
    RemoveDead(s_Instances);
    return s_Instances.empty() ? nullptr : s_Instances.back().get();
}

void HUD3DComponentManager::Awake() {
    m_SpawnPool = &PoolManager::GetSpawnPool(PreDefinedSpawnPools::HUD3D);
    for (const EntityKeyGameObjectValue& each : HUDPrefabIDList) {
        if (!each.go) {
            LogError("the sign {} in the scene has no template", each.key);
            continue;
        }
        HUDPrefabIDMapping[each.key] = {&each.go->transform(), each.canvasIndex};
        HUDPools::Register(*m_SpawnPool, each.go->transform(), each.go->name());
    }
    s_Instances.emplace(HUDPrefabIDMapping.empty() ? s_Instances.begin() : s_Instances.end(), this);
    if (m_HUD3DComponent2DTitleAsset) HUD3DComponent2DTitle::InitStaticFields(m_HUD3DComponent2DTitleAsset);
}

// ---- links

HUD3DComponent* HUD3DComponentManager::Spawn(int index) {
    auto found = HUDPrefabIDMapping.find(index);
    const HUDPrefabConfig config =
        found != HUDPrefabIDMapping.end() ? found->second : HUDPrefabIDMapping[index] = HUDPrefabIDMapping[1];
    if (!config.prefab) throw KeyNotFound(fmt::format("there is no sign {} in the scene, nor number 1", index));
    Transform& parent = config.canvasIndex < 0 ? transform() : *m_SpawnPool->group();
    return HUDPools::Spawn<HUD3DComponent>(*m_SpawnPool, *config.prefab, parent);
}

HUD3DComponent* HUD3DComponentManager::LinkHUDTarget(IHUDComponentTarget& target, int index) {
    HUD3DComponentManager* manager = Instance();
    HUD3DComponent* made = manager ? manager->Spawn(index) : nullptr;
    if (!made) return nullptr;
    made->OnCreate(*manager);
    made->SetTarget(&target);
    manager->m_UpdatingHUDComponent.emplace_back(made);
    return made;
}
HUD3DComponent* HUD3DComponentManager::LinkActor(IHUDComponentTarget& target, int index) {
    HUD3DComponent* made = LinkHUDTarget(target, index);
    if (made) made->LinkID = index;
    return made;
}

void HUD3DComponentManager::UnLinkActor(HUD3DComponent& comp) {
    for (const Ref<HUD3DComponentManager>& each : s_Instances)
        if (each) std::erase(each->m_UpdatingHUDComponent, Ref<HUD3DComponent>(&comp));
    comp.SetTarget(nullptr);
}

void HUD3DComponentManager::PreloadHUD(int typeIndex, int count) {
    std::vector<HUD3DComponent*> made;
    for (int i = 0; i < count; ++i)
        if (HUD3DComponent* each = Spawn(typeIndex)) made.push_back(each);
    for (HUD3DComponent* each : made) each->Despawn();
}

// ---- each frame

void HUD3DComponentManager::Update() {
    if (m_UpdatingHUDComponent.empty() || !Input::IsMouseDown(0)) return;
    const Camera* camera = GameFrame::mainCamera();
    RaycastHit hit;
    if (!camera || !Physics::Raycast(camera->ScreenRay(Input::mousePosition()), 1000, hit)) return;
    SceneObject& met = hit.collider->sceneObject();
    if (met.GetComponentInParent<HUD3DComponent>())
        MsgDispatcher::SendMessage(GlobalEventType::EVT_CLICK_HUD3D_BUTTON, {&met});
}

void HUD3DComponentManager::LateUpdate() {
    const Camera* camera = GameFrame::hasMapCamera() ? GameFrame::mainCamera() : nullptr;
    if (!camera || !LocalPlayer::transform()) return;
    m_HUDMaxScale = scaleForFovCurve.Evaluate(camera->fieldOfView);
    for (size_t i = 0; i < m_UpdatingHUDComponent.size(); ++i) {
        HUD3DComponent* each = m_UpdatingHUDComponent[i].get();
        if (each && each->enabled()) Attempt("a sign in the scene", [&] { each->OnLateUpdate(*camera); });
    }
    RemoveDead(m_UpdatingHUDComponent);
}

}  // namespace client
