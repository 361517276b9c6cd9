// On the ring in the water below a figure: it turns with the figure, sinks while the body is exchanged and swells when
// the new one stands.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Material.h"

namespace client {

class UIActorScene;

class UIActorPlayerWaterStepControl : public Component {
public:
    Strong<Material> m_TargetMaterial;      // that of the first renderer below it; all who share it show the same
    std::string m_DistortionScalePropName;  // its value
    float m_MaxScale = 300;                 // what the material began with
    float m_ScaleSpeed = 300;               // a second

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
