#include "client/hud/overhead/HUDCanvas.h"

#include "client/frame/GameFrame.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/overhead/HUDProjection.h"
#include "client/render/ShownCamera.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Time.h"

namespace client {

void HUDCanvas::Awake() {
    TakeTemplates(PreDefinedSpawnPools::HUDHeadOver);
    HUDPrefabIDList.clear();
    if (Canvas* canvas = GetComponent<Canvas>()) {
        CSGUIManager::SetCanvasRenderModeToCamera(uiCameraIndex, canvas);
        canvas->SetSortingLayerName("CanvasBottom");
    }
    for (const Ref<Transform>& each : m_HUDSubCanvas)
        if (Canvas* canvas = each ? each->GetComponent<Canvas>() : nullptr) canvas->SetSortingLayerName("CanvasBottom");
}

Transform& HUDCanvas::ParentOf(int canvasIndex) {
    const bool hasOwn = canvasIndex >= 0 && canvasIndex < int(m_HUDSubCanvas.size());
    Transform* parent = hasOwn ? m_HUDSubCanvas[size_t(canvasIndex)].get() : nullptr;
    return parent ? *parent : transform();
}

void HUDCanvas::Pause(Claim<bool>& claim) {
    if (Canvas* canvas = GetComponent<Canvas>()) ClaimSwitch(claim, *canvas, false);
}

// ---- each frame

void HUDCanvas::LateUpdate() {
    const Camera* camera = ShownCamera();
    if (!camera) camera = GameFrame::mainCamera();  // while it is off, new names still need a place
    if (!camera) return;
    HUDProjection places(*camera);
    m_ZSortTimePass += Time::delta();
    const bool sorts = m_ZSortTimePass > 1;
    ForEachLinked([&](HUDComponent& sign) {
        float zOrder = 0;
        if (sign.OnLateUpdate(places, zOrder) && sorts)
            // a NaN distance becomes -1, the nearest
            m_ZSort.push_back({std::max(-1.0f, zOrder), int(m_ZSort.size()), &sign});
    });
    if (sorts) Sort();
}

// Orders the displays from far to near, so that the nearest is drawn last. The order of equally distant ones is kept.
void HUDCanvas::Sort() {
    m_ZSortTimePass = 0;
    std::ranges::sort(m_ZSort, [](const ZSort& left, const ZSort& right) {
        return left.distance != right.distance ? left.distance > right.distance : left.index < right.index;
    });
    while (!m_ZSort.empty()) {  // orders the displays of one parent at a time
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
