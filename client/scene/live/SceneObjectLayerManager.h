// The object layers of the current map. Those that use the camera's view are updated in every frame, those that use the
// distance to the audio listener a few times per second.
#pragma once

#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/live/SphereGroup.h"

namespace client {

class SceneObjectLayerManager : public Component {
public:
    // seconds between two checks of which objects are in range, and of which hidden objects can be destroyed
    static inline float sVisibleCheckEnterInterval = 0.05f, s_CheckInvisibleTimeoutTimeInterval = 1;

    void AddSceneObjectLayer(eSceneLayer id, SceneObjectLayer::Objects objects, bool enableCullGroup);
    std::shared_ptr<SceneObjectLayer> GetSceneObjectLayer(eSceneLayer id) const;
    void HideAllTriggeredEffects();
    // Sets the listener's position and range. Without a call the local player's position is used.
    void UpdateAudioObj(const Vec3& position, float radius);

    // Scenery that is only drawn while its bounding sphere is visible.
    SphereGroup& spheres() { return spheres_; }

    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(SceneObjectLayerManager, (Component), (), (), ())

protected:
    void KillSceneObjectLayers();

private:
    using Layers = std::vector<std::shared_ptr<SceneObjectLayer>>;

    Layers m_SceneObjectLayers;
    SphereGroup spheres_;
    Vec3 mVisibleBoundCenter;
    float mVisibleBoundRadius = 0;
    float mSceneLayerCheckEnterPassed = 0, m_CheckInvisibleTimeoutTimePassed = 0;
};

}  // namespace client
