// Lets a model swim, fly or walk depending on its height above water and ground. The animator controller receives the
// height in "fHeightOfPlane", from -2 to 2; values below 0 mean under water.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace client {

struct EnvironmentSurfaceRaycastHit {
    bool hitted = false;
    float height = 0;
};

class EnvironmentDrivenAnimatorAsset : public Asset {
public:
    int m_WaterSurfaceLayers = 0, m_GroundSurfaceLayers = 0;
    float m_RaycastOriginYOffset = 10;  // height above the model at which the downward ray starts
    float m_RaycastDistance = 0;

    // The highest water and ground surface below a position. `hitted` is false if there is none.
    struct Surfaces {
        EnvironmentSurfaceRaycastHit water, ground;
    };
    Surfaces Below(const Vec3& position) const;

    BOOST_DESCRIBE_CLASS(EnvironmentDrivenAnimatorAsset, (Asset),
                         (m_WaterSurfaceLayers, m_GroundSurfaceLayers, m_RaycastOriginYOffset, m_RaycastDistance), (),
                         ())
};

class IEnvironmentDrivenAnimatorBriskBehaviourTarget {
public:
    virtual void SetEnvironmentDrivenAnimatorFloat(float state, float height) = 0;

protected:
    ~IEnvironmentDrivenAnimatorBriskBehaviourTarget() = default;
};

class EnvironmentDrivenAnimatorBriskBehaviourTarget : public Component,
                                                      public IEnvironmentDrivenAnimatorBriskBehaviourTarget {
public:
    void SetEnvironmentDrivenAnimatorFloat(float state, float height) override;
    BOOST_DESCRIBE_CLASS(EnvironmentDrivenAnimatorBriskBehaviourTarget, (Component), (), (), ())
};

class EnvironmentDrivenAnimatorBriskBehaviour : public Component {
public:
    static constexpr float STATE_NONE = 0;

    Strong<EnvironmentDrivenAnimatorAsset> m_EnvironmentDrivenAnimatorAsset;

    // Moves the transform onto the surface that was found last.
    void SyncPos(Transform& transform) const;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(EnvironmentDrivenAnimatorBriskBehaviour, (Component),
                         (m_EnvironmentDrivenAnimatorAsset, SyncPos), (), ())

private:
    float m_LastSurfacePlaneHeight = 0;
};

}  // namespace client
