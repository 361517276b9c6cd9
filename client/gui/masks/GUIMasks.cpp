#include "client/gui/masks/GUIMasks.h"

#include "engine/core/SceneObject.h"

namespace client {

template <class T>
static std::vector<Ref<T>> SwitchOff(const SceneObject& object, bool includeInactive) {
    std::vector<Ref<T>> switched;
    for (T* each : object.GetComponentsInChildren<T>(includeInactive)) {
        if (!each->enabled()) continue;
        each->SetEnabled(false);
        switched.push_back(each);
    }
    return switched;
}

// The list is the mask's own until the last one is on: what comes on may mask again.
template <class T>
static void SwitchOn(std::vector<Ref<T>>& switched) {
    for (const Ref<T>& each : std::exchange(switched, {}))
        if (each) each->SetEnabled(true);
}

void GUIMaskByCamera::Hide() {
    m_CameraList = SwitchOff<Camera>(sceneObject(), includeInactive);
}
void GUIMaskByCamera::Restore() {
    SwitchOn(m_CameraList);
}

void GUIMaskByCameraLayer::Hide() {
    for (Camera* camera : sceneObject().GetComponentsInChildren<Camera>(includeInactive))
        m_CameraList.emplace_back(camera, std::exchange(camera->cullingMask, 0));
    m_GraphicRaycasterList = SwitchOff<GraphicRaycaster>(sceneObject(), includeInactive);
}
void GUIMaskByCameraLayer::Restore() {
    for (const auto& [camera, cullingMask] : std::exchange(m_CameraList, {}))
        if (camera) camera->cullingMask = cullingMask;
    SwitchOn(m_GraphicRaycasterList);
}

void GUIMaskByCanvasActive::Hide() {
    if (m_CanvasMode == CanvasMode::enable) {
        currentMaskCanvas = SwitchOff<Canvas>(sceneObject(), includeInactive);
        return;
    }
    for (Transform* child : transform().children()) {
        auto* canvas = child->GetComponent<Canvas>();
        if (!canvas) continue;
        canvas->SetPlaneDistance(-std::fabs(canvas->planeDistance()));
        currentMaskCanvas.push_back(canvas);
    }
}
void GUIMaskByCanvasActive::Restore() {
    if (m_CanvasMode == CanvasMode::enable) return SwitchOn(currentMaskCanvas);
    for (const Ref<Canvas>& canvas : std::exchange(currentMaskCanvas, {}))
        if (canvas) canvas->SetPlaneDistance(std::fabs(canvas->planeDistance()));
}

void GUIMaskByLayer::Hide() {
    for (Transform* each : sceneObject().GetComponentsInChildren<Transform>(includeInactive)) {
        m_MaskGoList.emplace_back(&each->sceneObject(), each->sceneObject().layer());
        each->sceneObject().SetLayer(maskLayer);
    }
}
void GUIMaskByLayer::Restore() {
    for (const auto& [object, layer] : std::exchange(m_MaskGoList, {}))
        if (object) object->SetLayer(layer);
}

void GUIMaskByScale::Hide() {
    cacheScale = transform().localScale();
    transform().SetLocalScale(Vec3::zero);
}
void GUIMaskByScale::Restore() {
    transform().SetLocalScale(cacheScale);
}

void GUIMaskCanvas::Hide() {
    for (Canvas* canvas : sceneObject().GetComponentsInChildren<Canvas>(includeInactive)) {
        SceneObject& object = canvas->sceneObject();
        auto* caster = object.GetComponent<GraphicRaycaster>();
        if (caster && !caster->enabled()) caster = nullptr;
        currentMaskCanvas.push_back({canvas, object.layer(), caster});
        object.SetLayer(maskLayer);
        if (caster) caster->SetEnabled(false);
    }
}
void GUIMaskCanvas::Restore() {
    for (const Masked& each : std::exchange(currentMaskCanvas, {})) {
        if (!each.canvas) continue;
        each.canvas->sceneObject().SetLayer(each.layer);
        if (each.caster) each.caster->SetEnabled(true);
    }
}

void GUIMaskGameObject::Hide() {
    m_CacheActive = sceneObject().activeSelf();
    sceneObject().SetActive(false);
}
void GUIMaskGameObject::Restore() {
    sceneObject().SetActive(m_CacheActive);
}

}  // namespace client
