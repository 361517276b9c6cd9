#include "client/hud/overhead/HUDCanvas.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/HUDPools.h"
#include "client/hud/overhead/HUDProjection.h"
#include "engine/core/Attempt.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

HUDCanvas* HUDCanvas::Instance() {
    RemoveDead(s_Instances);
    return s_Instances.empty() ? nullptr : s_Instances.back().get();
}

void HUDCanvas::Awake() {
    m_SpawnPool = &PoolManager::GetSpawnPool(PreDefinedSpawnPools::HUDHeadOver);
    for (const EntityKeyGameObjectValue& each : HUDPrefabIDList) {
        if (!each.go) {
            LogError("overhead display {} has no template", each.key);
            continue;
        }
        Transform& prefab = each.go->transform();
        HUDPrefabIDMapping[each.key] = {&prefab, each.canvasIndex};
        HUDPools::Register(*m_SpawnPool, prefab, prefab.name());
    }
    HUDPrefabIDList.clear();
    s_Instances.emplace(HUDPrefabIDMapping.empty() ? s_Instances.begin() : s_Instances.end(), this);
    if (Canvas* canvas = GetComponent<Canvas>()) {
        CSGUIManager::SetCanvasRenderModeToCamera(uiCameraIndex, canvas);
        canvas->SetSortingLayerName("CanvasBottom");
    }
    for (const Ref<Transform>& each : m_HUDSubCanvas)
        if (Canvas* canvas = each ? each->GetComponent<Canvas>() : nullptr) canvas->SetSortingLayerName("CanvasBottom");
}

// ---- links

const HUDCanvas::HUDPrefabConfig& HUDCanvas::ConfigOf(int index) {
    auto found = HUDPrefabIDMapping.find(index);
    if (found != HUDPrefabIDMapping.end()) return found->second;
    return HUDPrefabIDMapping[index] = HUDPrefabIDMapping[1];
}

HUDComponent* HUDCanvas::Spawn(int index) {
    const HUDPrefabConfig config = ConfigOf(index);
    if (!config.prefab) throw KeyNotFound(fmt::format("there is no overhead display {}, nor number 1", index));
    const bool hasOwn = config.canvasIndex >= 0 && config.canvasIndex < int(m_HUDSubCanvas.size());
    Transform* parent = hasOwn ? m_HUDSubCanvas[size_t(config.canvasIndex)].get() : nullptr;
    return HUDPools::Spawn<HUDComponent>(*m_SpawnPool, *config.prefab, parent ? *parent : transform());
}

HUDComponent* HUDCanvas::LinkHUDTarget(IHUDComponentTarget& target, int index) {
    HUDCanvas* canvas = Instance();
    HUDComponent* made = canvas ? canvas->Spawn(index) : nullptr;
    if (!made) return nullptr;
    made->SetTarget(&target);
    canvas->m_UpdatingHUDComponent.push_back(made);
    return made;
}

void HUDCanvas::UnLinkActor(HUDComponent& comp) {
    for (const Ref<HUDCanvas>& each : s_Instances)
        if (each) std::erase(each->m_UpdatingHUDComponent, Ref<HUDComponent>(&comp));
    comp.SetTarget(nullptr);
}

void HUDCanvas::PreloadHUD(int typeIndex, int count) {
    std::vector<HUDComponent*> made;
    for (int i = 0; i < count; ++i)
        if (HUDComponent* each = Spawn(typeIndex)) made.push_back(each);
    for (HUDComponent* each : made) each->Despawn();
}

void HUDCanvas::Pause(Claim<bool>& claim) {
    if (Canvas* canvas = GetComponent<Canvas>()) ClaimSwitch(claim, *canvas, false);
}

// ---- each frame

void HUDCanvas::LateUpdate() {
    Camera* camera = GameFrame::hasMapCamera() ? GameFrame::mainCamera() : nullptr;
    if (!camera || !LocalPlayer::transform()) return;
    HUDProjection places(*camera);
    m_ZSortTimePass += Time::delta();
    const bool sorts = m_ZSortTimePass > 1;
    bool hasGone = false;
    for (size_t i = 0; i < m_UpdatingHUDComponent.size(); ++i) {
        HUDComponent* each = m_UpdatingHUDComponent[i].get();
        float zOrder = 0;
        bool placed = false;
        if (each) Attempt("an overhead display", [&] { placed = each->OnLateUpdate(places, zOrder); });
        hasGone |= !each;
        if (placed && sorts)
            m_ZSort.push_back({std::max(-1.0f, zOrder), int(m_ZSort.size()), each});  // not a number: nearest
    }
    if (hasGone) RemoveDead(m_UpdatingHUDComponent);
    if (sorts) Sort();
}

// The farthest first, so that the nearest is drawn last. Who is equally far keeps his place.
void HUDCanvas::Sort() {
    m_ZSortTimePass = 0;
    std::ranges::sort(m_ZSort, [](const ZSort& left, const ZSort& right) {
        return left.distance != right.distance ? left.distance > right.distance : left.index < right.index;
    });
    while (!m_ZSort.empty()) {  // one parent after the other
        Transform* parent = m_ZSort.front().sign->transform().parent();
        m_Sorted.clear();
        std::erase_if(m_ZSort, [&](const ZSort& each) {
            Transform& sign = each.sign->transform();
            if (sign.parent() == parent) m_Sorted.push_back(&sign);
            return sign.parent() == parent;
        });
        if (parent) parent->OrderChildren(m_Sorted);
    }
}

}  // namespace client
