/*
 * Fits cameras to the screen's shape, applies a material to the rendered image, switches renderers
 * to another layer and back, and measures the frame rate.
 */
#include "client/common/components/CameraComponents.h"

#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/render/Render.h"

namespace client {

void OrthographicCameraSizeContoller::Awake() {
    Camera& camera = *Ref(GetComponent<Camera>());
    // Limits the visible width to DesignWidth and never enlarges the view. With a width of 10,
    // aspect 2 and size 4: min(5, 8) * 0.5 = 2.5, rounded down to 2.
    camera.orthographicSize = std::floor(std::min(DesignWidth / camera.aspect(), 2 * camera.orthographicSize) * 0.5f);
}

void PerspectiveFOVContoller::Awake() {
    Camera& camera = *Ref(GetComponent<Camera>());
    camera.fieldOfView *= std::min(DesignAspect / camera.aspect(), 1.0f);
}

void CameraImageEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (m_BlitMaterial)
        Render::Blit(source, target, m_BlitMaterial.get());
    else
        SetEnabled(false);
}

void GameObjectLayerSetting::Init() {
    // Runs once, since a second pass after Apply would record the changed layers as the ones to
    // restore.
    if (std::exchange(m_hasInit, true)) return;
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>(true))
        m_renderers.emplace_back(&renderer->sceneObject(), renderer->sceneObject().layer());
}

void GameObjectLayerSetting::Apply(int layer) {
    for (auto& [object, before] : m_renderers)
        if (object) object->SetLayer(layer);
}

void GameObjectLayerSetting::Revert() {
    for (auto& [object, before] : m_renderers)
        if (object) object->SetLayer(before);
}

void FpsLogic::Start() {
    _mAfterTime = Time::realTime();
}

void FpsLogic::Update() {
    ++_mFps;
    const double passed = Time::realTime() - _mAfterTime;
    if (passed < _mWaitTime) return;
    // The count restarts at 0 with each result: 30 frames in 0.5 seconds show as 60.
    _FpsView = ToInt(std::exchange(_mFps, 0) / passed);
    _mAfterTime += passed;
}

}  // namespace client
