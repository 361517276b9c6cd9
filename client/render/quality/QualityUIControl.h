// A developer tool: a panel that changes the engine's quality settings. Its template assigns the controls.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"

namespace client {

class QualityUIControl : public Component {
public:
    Ref<SceneObject> m_Root;
    Ref<Slider> m_TotalSlider, m_BoneSlider, m_TextureSlider, m_VsyncSlider;
    Ref<Toggle> m_AnisotropicToggle, m_AliasingToggle, m_BillboardToggle, m_ParticleToggle;
    Ref<InputField> m_HorizontalInput, m_VerticalInput;  // the resolution

    void Refresh();
    // Called by the panel's buttons.
    void OnClose();
    void OnConfirm();

    void Awake() override;
    void OnEnable() override { Refresh(); }
    BOOST_DESCRIBE_CLASS(QualityUIControl, (Component),
                         (m_Root, m_TotalSlider, m_BoneSlider, m_TextureSlider, m_VsyncSlider, m_AnisotropicToggle,
                          m_AliasingToggle, m_BillboardToggle, m_ParticleToggle, m_HorizontalInput, m_VerticalInput,
                          OnClose, OnConfirm),
                         (), ())
};

}  // namespace client
