// Controls the ripples in the water below a character preview. They turn with the model, shrink while its body is being
// replaced, and grow when the new body has loaded.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Material.h"

namespace client {

class UIActorScene;

class UIActorPlayerWaterStepControl : public Component {
public:
    // the water's material; if not set, the shared material of the first renderer below this object
    Strong<Material> m_TargetMaterial;
    std::string m_DistortionScalePropName;  // the material's property for the size of the ripples
    // highest value of that property; replaced by the material's own value in Awake
    float m_MaxScale = 300;
    float m_ScaleSpeed = 300;  // how much the property changes per second while the ripples shrink or grow

    void ScaleDistortion(bool up);
    void UpdateRotation(const Transform& rootTransfrom) { transform().SetRotation(rootTransfrom.rotation()); }

    void Awake() override;
    void OnEnable() override { Join(true); }
    void OnDisable() override { Join(false); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIActorPlayerWaterStepControl, (Component),
                         (m_TargetMaterial, m_DistortionScalePropName, m_MaxScale, m_ScaleSpeed), (), ())

private:
    void Join(bool flag);
    Sequence Scale(bool up);

    float m_CurrentScale = 0;
};

}  // namespace client
