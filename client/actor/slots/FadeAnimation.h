// Component for model templates that fades the model in when it is shown, or fades it out, by changing its materials.
#pragma once

#include "client/actor/slots/ProxyFade.h"
#include "client/actor/slots/RuntimeComponents.h"
#include "engine/core/Component.h"

namespace client {

class FadeAnimation : public Component, public IAttachmentBehaviorRuntimeComponent {
public:
    enum class AnimationType { NONE = 0, Fadein = 1, Fadeout = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationType, NONE, Fadein, Fadeout)

    // replaces the shader of materials without an alpha value while they fade
    Strong<Shader> m_FadeShader;
    AnimationType m_AnimationType = AnimationType::NONE;  // played when the model appears
    float m_AppearTime = 1, m_DisappearTime = 1;          // in seconds

    void Fadein() { Fade(AnimationType::Fadein); }
    void Fadeout() { Fade(AnimationType::Fadeout); }  // fades the model out; it stays invisible afterwards

    AttachmentBehaviorRuntimeComponentType typeID() const override {
        return AttachmentBehaviorRuntimeComponentType::FadeAnimation;
    }
    void Play(bool loop) override;
    void SetEnable(bool value) override { SetEnabled(value); }
    void OnTransformHierarchyChange(Transform&) override {}
    void OnDespawn() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(FadeAnimation, (Component),
                         (m_FadeShader, m_AnimationType, m_AppearTime, m_DisappearTime, Fadein, Fadeout), (), ())

private:
    void Fade(AnimationType type);
    void ResetMaterials();

    AnimationType m_Running = AnimationType::NONE;
    std::vector<ProxyFade> m_MaterialAnimation;
    float m_Now = 0;
    // m_Registered: the model knows this component; m_Begun: a fade was started since the model was taken from its pool
    bool m_Registered = false, m_Begun = false;
};

}  // namespace client
