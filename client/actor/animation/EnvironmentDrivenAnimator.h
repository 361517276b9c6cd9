// Models that swim, fly or walk by how high they are above water and ground. The model's controller reads the height as
// "fHeightOfPlane", from -2 to 2; below 0 it is under water.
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
    float m_RaycastOriginYOffset = 10;  // the look down starts so far above the model
    float m_RaycastDistance = 0;

    // The highest of each kind. Without either, neither is hit.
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

    // Puts something onto the surface that was below last.
    void SyncPos(Transform& transform) const;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(EnvironmentDrivenAnimatorBriskBehaviour, (Component),
                         (m_EnvironmentDrivenAnimatorAsset, SyncPos), (), ())

private:
    float m_LastSurfacePlaneHeight = 0;
};

}  // namespace client
