// A sphere of a map that holds some of its particle effects: they play while it is seen.
//
//     sphere.Init(fountain, true, false);
//     if (!sphere.TryAdd(next, 10)) spheres.push_back(next);      // close ones are better looked after together
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

class R4OCullGroupSphereData {
public:
    int id = 0;  // of the object that it was made for
    float m_Radius = 0;
    Vec3 m_Position;
    int distanceIndex = 0;  // from this band on it plays
    std::vector<Ref<ParticleSystem>> particleSystems;

    // What it covers: the effects on an object and below it, in a sphere of 2 to 5 metres.
    void Init(SceneObject& object, bool initializeSize, bool setDefaultState);
    void BecomeVisible() { Show(true); }
    void BecomeInVisible() { Show(false); }
    void OnCullingGroupStateChanged(const CullingGroupEvent& event) {
        Show(event.isVisible && event.currentDistance >= distanceIndex);
    }
    void Check(int index) const;
    void Restore();

    // For who groups them.
    R4OCullGroupSphereData CloneEmpty() const;
    void CopyParticleSystemList(const R4OCullGroupSphereData& sphere);  // each once
    // Grows over one whose middle it holds, as long as it isn't too large already.
    bool TryAdd(const R4OCullGroupSphereData& sphere, float maxRadius);
    // Takes over what one has that lies in it, more or less.
    bool TryContain(R4OCullGroupSphereData& other);
    void Merge(const R4OCullGroupSphereData& other);

    BOOST_DESCRIBE_CLASS(R4OCullGroupSphereData, (), (id, m_Radius, m_Position, distanceIndex, particleSystems), (), ())

private:
    void Show(bool visible);
    bool m_WasVisible = false;
};

// The same on an effect's object, until the map is written.
class R4OCullGroupSphere : public Component {
public:
    R4OCullGroupSphereData m_Data;
    static R4OCullGroupSphere* TryAddComponent(SceneObject& object);  // none for what has no particles
    void Init(bool initializeSize, bool setDefaultState) {
        m_Data.Init(sceneObject(), initializeSize, setDefaultState);
    }
    float radius() const { return m_Data.m_Radius; }
    Vec3 position() const { return transform().position(); }
    BOOST_DESCRIBE_CLASS(R4OCullGroupSphere, (Component), (m_Data), (), ())
};

}  // namespace client
