#include "client/debug/statistics/ActivePostProcessLayerView.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/render/image/PostProcess.h"
#include "engine/render/rig/CameraPostProcessing.h"

namespace client {
namespace {

const PostProcessLayer* LayerOf(const Camera& camera) {
    const auto* layer = camera.GetComponent<PostProcessLayer>();
    return layer && layer->enabled() ? layer : nullptr;
}

std::string LineOf(const Camera& camera, const PostProcessLayer& layer) {
    const auto* brain = camera.sceneObject().GetComponentInParent<CameraBrain>();
    const VirtualCamera* shown = brain ? brain->activeCamera() : nullptr;
    if (!shown) return fmt::format("后处理 {} : {}", camera.name(), layer.globalProfile->name());
    const auto* own = shown->GetComponent<CameraPostProcessing>();
    if (own && own->profile) return fmt::format("后处理 虚拟相机 {} : {}", shown->name(), own->profile->name());
    return fmt::format("后处理 虚拟相机 {} : 无 ", shown->name());
}

}  // namespace

void ActivePostProcessLayerView::Gather() {
    if (m_TimeCache && Time::unscaledTime() - *m_TimeCache < 1) return;
    m_TimeCache = Time::unscaledTime();
    m_LightCache.assign(Light::all().begin(), Light::all().end());
    m_CameraCache.clear();
    for (Camera* camera : Camera::all())
        if (const PostProcessLayer* layer = LayerOf(*camera); layer && layer->globalProfile)
            m_CameraCache.emplace_back(camera);
}

void ActivePostProcessLayerView::OnGUI() {
    if (!displayCurrentPostEffect) return;
    Gather();
    for (const Ref<Camera>& camera : m_CameraCache) {
        const PostProcessLayer* layer = camera && camera->activeAndEnabled() ? LayerOf(*camera) : nullptr;
        if (layer && layer->globalProfile) Box(LineOf(*camera, *layer));
    }
    for (const Ref<Light>& light : m_LightCache)
        if (light) Box("激活中灯光 " + light->name());
}

}  // namespace client
