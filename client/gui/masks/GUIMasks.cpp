#include "client/gui/masks/GUIMasks.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

template <class T>
static void SwitchOff(const SceneObject& object, bool includeInactive, std::vector<Claim<bool>>& off) {
    for (T* each : object.GetComponentsInChildren<T>(includeInactive)) ClaimSwitch(off.emplace_back(), *each, false);
}

void GUIMaskByCamera::Hide() {
    SwitchOff<Camera>(sceneObject(), includeInactive, off_);
}

void GUIMaskByCameraLayer::Hide() {
    for (Camera* camera : sceneObject().GetComponentsInChildren<Camera>(includeInactive))
        blind_.emplace_back().Set(*camera, 0);
    SwitchOff<GraphicRaycaster>(sceneObject(), includeInactive, off_);
}

void GUIMaskByCanvasActive::Hide() {
    if (m_CanvasMode == CanvasMode::enable) return SwitchOff<Canvas>(sceneObject(), includeInactive, off_);
    for (Transform* child : transform().children()) {
        auto* canvas = child->GetComponent<Canvas>();
        if (!canvas) continue;
        canvas->SetPlaneDistance(-std::fabs(canvas->planeDistance()));
        currentMaskCanvas.push_back(canvas);
    }
}
void GUIMaskByCanvasActive::Restore() {
    for (const Ref<Canvas>& canvas : std::exchange(currentMaskCanvas, {}))
        if (canvas) canvas->SetPlaneDistance(std::fabs(canvas->planeDistance()));
}

void GUIMaskByLayer::Hide() {
    for (Transform* each : sceneObject().GetComponentsInChildren<Transform>(includeInactive))
        ClaimLayer(layers_.emplace_back(), each->sceneObject(), maskLayer);
}

void GUIMaskByScale::Hide() {
    gone_.Set(transform(), Vec3::zero);
}

void GUIMaskCanvas::Hide() {
    for (Canvas* canvas : sceneObject().GetComponentsInChildren<Canvas>(includeInactive)) {
        ClaimLayer(layers_.emplace_back(), canvas->sceneObject(), maskLayer);
        if (auto* caster = canvas->GetComponent<GraphicRaycaster>()) ClaimSwitch(off_.emplace_back(), *caster, false);
    }
}

void GUIMaskGameObject::Hide() {
    ClaimSwitch(off_.emplace_back(), sceneObject(), false);
}

}  // namespace client
