// Makes a model appear and disappear in a loop: fade in, stay visible, fade out, stay hidden. It fades the colours of
// the renderers.
//
//     fader.Initialize({.appear = 1, .show = 2, .disappear = 0.5f, .hide = 3});
//     fader.Play(true);            // false: fades in once and stays visible
#pragma once

#include "client/actor/slots/FadedColours.h"
#include "client/actor/slots/RuntimeComponents.h"
#include "client/assets/pools/RendererGroup.h"

namespace client {

class ActorAnimControl;

class FaderAnimationBase : public Component, public IAttachmentBehaviorRuntimeComponent {
public:
    enum class eFaderState { NONE = 0, APPEAR = 1, SHOW = 2, DISAPPEAR = 3, HIDE = 4 };
    struct Times {
        float appear = 0, show = 0, disappear = 0, hide = 0;  // in seconds
    };

    void Initialize(const Times& times);
    eFaderState state() const { return m_FaderState; }
    void DoFadeIdle();

    AttachmentBehaviorRuntimeComponentType typeID() const override {
        return AttachmentBehaviorRuntimeComponentType::FadeAnimation;
    }
    void Play(bool loop) override;
    void SetEnable(bool value) override;  // false: stops the animation and shows the model
    void OnTransformHierarchyChange(Transform&) override { FindColours(); }
    void OnDespawn() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(FaderAnimationBase, (Component), (), (), ())

protected:
    // returns whether to show the model again after each hidden phase of the loop
    virtual bool GetVisible() const { return true; }

private:
    void FindColours();
    void Enter(eFaderState state);
    void SetRenderersEnable(bool value);
    void PlayAnimation(int id);

    eFaderState m_FaderState = eFaderState::NONE;
    Times m_Times;
    float m_TimePass = 0;
    bool m_IsLoopAnimation = false, m_IsEnter = false;
    FadedColours m_MaterialInfos;
    std::vector<Ref<RendererGroupBehaviour>> m_CacheRenderers;
    Ref<ActorAnimControl> m_AnimCtrl;
};

}  // namespace client
