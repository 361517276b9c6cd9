// On a model's template: it fades in when it is shown, or out, through its materials.
#pragma once

#include "client/actor/slots/ProxyFade.h"
#include "client/actor/slots/RuntimeComponents.h"
#include "engine/core/Component.h"

namespace client {

class FadeAnimation : public Component, public IAttachmentBehaviorRuntimeComponent {
public:
    enum class AnimationType { NONE = 0, Fadein = 1, Fadeout = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationType, NONE, Fadein, Fadeout)

    Strong<Shader> m_FadeShader;                          // for materials that can't fade by themselves
    AnimationType m_AnimationType = AnimationType::NONE;  // what it begins with
    float m_AppearTime = 1, m_DisappearTime = 1;          // seconds

    void Fadein() { Fade(AnimationType::Fadein); }
    void Fadeout() { Fade(AnimationType::Fadeout); }  // and stays away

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
    bool m_Registered = false, m_Begun = false;  // for good; in this life of the model
};

}  // namespace client
