// A bounding sphere for an object's visibility. `SERendererEnableSphere` only draws the object while the camera sees
// the sphere.
#pragma once

#include "client/Common.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace client {

class SEVisibleSphere : public Component {
public:
    Vec3 offset;
    float radius = 2;
    int m_CameraLayerCullDistanceIndex = -1;  // index into the camera's list of cull distances; -1: none applies
    bool m_IsVisibleSphereDataOnly = true, m_IsSupportCameraLayerCull = true;

    Vec3 boundCenter;
    virtual bool visible() const { return visible_; }
    virtual void SetVisible(bool visible) { visible_ = visible; }
    bool CheckIsVisible(const Vec3& position, float reach) const {
        return Distance(position, boundCenter) < radius + reach;
    }

    void Awake() override {
        if (m_IsVisibleSphereDataOnly) boundCenter = transform().position() + offset;
    }

    BOOST_DESCRIBE_CLASS(SEVisibleSphere, (Component),
                         (offset, radius, m_CameraLayerCullDistanceIndex, m_IsVisibleSphereDataOnly,
                          m_IsSupportCameraLayerCull, boundCenter, SetVisible),
                         (), ())

private:
    bool visible_ = false;
};

class SERendererEnableSphere : public SEVisibleSphere {
public:
    // Enables or disables its renderers if the value changes.
    void SetVisible(bool visible) override;

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SERendererEnableSphere, (SEVisibleSphere), (), (), ())

private:
    std::vector<Ref<Renderer>> m_RendererArray;
    std::vector<Claim<bool>> hidden_;
};

}  // namespace client
