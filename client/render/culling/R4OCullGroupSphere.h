// A bounding sphere around some particle effects of a map, which only emit while the sphere is visible.
//
//     sphere.Init(fountain, true, false);
//     if (!sphere.TryAdd(next, 10)) spheres.push_back(next);      // merges spheres that are close together
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

class R4OCullGroupSphereData {
public:
    int id = 0;  // id of the object for which the sphere was created
    float m_Radius = 0;
    Vec3 m_Position;
    int distanceIndex = 0;  // the effects only play in this distance band or farther away
    std::vector<Ref<ParticleSystem>> particleSystems;

    // Collects the particle effects on an object and below it. `initializeSize` sets the radius to the size of the
    // largest effect, limited to 2 to 5 metres. `setDefaultState` switches the effects off.
    void Init(SceneObject& object, bool initializeSize, bool setDefaultState);
    void BecomeVisible() { Show(true); }
    void BecomeInVisible() { Show(false); }
    void OnCullingGroupStateChanged(const CullingGroupEvent& event) {
        Show(event.isVisible && event.currentDistance >= distanceIndex);
    }
    void Check(int index) const;
    void Restore();

    // The following functions are for the packer, which groups nearby effects into common spheres.
    R4OCullGroupSphereData CloneEmpty() const;
    // adds the effects of `sphere` that this sphere doesn't have yet
    void CopyParticleSystemList(const R4OCullGroupSphereData& sphere);
    // Extends this sphere by `sphere` if it contains the centre of `sphere` and its own radius is at most `maxRadius`.
    // Returns whether it did.
    bool TryAdd(const R4OCullGroupSphereData& sphere, float maxRadius);
    // Takes over the effects of `other` if this sphere roughly contains `other`.
    bool TryContain(R4OCullGroupSphereData& other);
    void Merge(const R4OCullGroupSphereData& other);

    BOOST_DESCRIBE_CLASS(R4OCullGroupSphereData, (), (id, m_Radius, m_Position, distanceIndex, particleSystems), (), ())

private:
    void Show(bool visible);
    bool m_WasVisible = false;
};

// Keeps the data of a sphere on the effect's object while a map is prepared. The component is removed when the map is
// exported.
class R4OCullGroupSphere : public Component {
public:
    R4OCullGroupSphereData m_Data;
    // Adds a sphere to the object. Returns null if the object has no particle system.
    static R4OCullGroupSphere* TryAddComponent(SceneObject& object);
    void Init(bool initializeSize, bool setDefaultState) {
        m_Data.Init(sceneObject(), initializeSize, setDefaultState);
    }
    float radius() const { return m_Data.m_Radius; }
    Vec3 position() const { return transform().position(); }
    BOOST_DESCRIBE_CLASS(R4OCullGroupSphere, (Component), (m_Data), (), ())
};

}  // namespace client
