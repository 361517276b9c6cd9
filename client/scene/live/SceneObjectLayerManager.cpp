#include "client/scene/live/SceneObjectLayerManager.h"

#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/render/ShownCamera.h"
#include "engine/core/Time.h"

namespace client {

void SceneObjectLayerManager::AddSceneObjectLayer(eSceneLayer id, SceneObjectLayer::Objects objects,
                                                  bool enableCullGroup) {
    m_SceneObjectLayers.push_back(std::make_shared<SceneObjectLayer>(id, std::move(objects), enableCullGroup));
}

std::shared_ptr<SceneObjectLayer> SceneObjectLayerManager::GetSceneObjectLayer(eSceneLayer id) const {
    for (const std::shared_ptr<SceneObjectLayer>& layer : m_SceneObjectLayers)
        if (layer->id() == id) return layer;
    return nullptr;
}

void SceneObjectLayerManager::HideAllTriggeredEffects() {
    for (const std::shared_ptr<SceneObjectLayer>& layer : Layers(m_SceneObjectLayers)) layer->HideAllTriggeredEffects();
}

void SceneObjectLayerManager::UpdateAudioObj(const Vec3& position, float radius) {
    mVisibleBoundCenter = position;
    mVisibleBoundRadius = radius;
}

void SceneObjectLayerManager::KillSceneObjectLayers() {
    for (const std::shared_ptr<SceneObjectLayer>& layer : std::exchange(m_SceneObjectLayers, {})) layer->Kill();
}

void SceneObjectLayerManager::Update() {
    if (const Transform* hero = LocalPlayer::transform()) mVisibleBoundCenter = hero->position();
    const bool listen = Time::IsDue(mSceneLayerCheckEnterPassed, sVisibleCheckEnterInterval);
    const bool tidy = Time::IsDue(m_CheckInvisibleTimeoutTimePassed, s_CheckInvisibleTimeoutTimeInterval);
    for (const std::shared_ptr<SceneObjectLayer>& layer : Layers(m_SceneObjectLayers)) {
        if (layer->isByView() || listen) layer->CheckVisible(mVisibleBoundCenter, mVisibleBoundRadius);
        if (tidy) layer->CheckInvisibleTimeout();
    }
}

// Comes after everything that switches cameras, so that no scenery is missing in the first picture after a cut.
void SceneObjectLayerManager::LateUpdate() {
    Camera *own = GameFrame::mainMapCamera(), *shown = ShownCamera();
    if (!own) own = Camera::main();  // a map without the game's camera
    if (shown) spheres_.SetCamera(shown);
    for (const std::shared_ptr<SceneObjectLayer>& layer : m_SceneObjectLayers) {
        if (own) layer->SetCamera(own);
        layer->SetCutSceneCamera(shown != own ? shown : nullptr);
    }
}

}  // namespace client
