// Fades all that is drawn of an effect, without touching its materials: once, or again and again.
//
//     fade.Play(1);       // in; 0: out
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class IEffectModifier {
public:
    int ModifierId = 0;  // its owner's
    virtual void Play(int flag) = 0;
    virtual void Stop() = 0;

protected:
    ~IEffectModifier() = default;
};

class EffectModifierFadeBase : public Component, public IEffectModifier {
public:
    void Awake() override;
    void Stop() override { SetEnabled(false); }
    void UpdateRender(float t);  // 0 unseen, 1 as it is
    void OnRenderersShow() { ShowRenderers(true); }
    void OnRenderersHide() { ShowRenderers(false); }
    BOOST_DESCRIBE_CLASS(EffectModifierFadeBase, (Component), (Stop), (), ())

protected:
    static float Share(float time, float duration) { return duration > 0 ? time / duration : 1; }
    float m_TimePassed = 0;

private:
    struct Faded {
        Ref<Renderer> renderer;
        int nameId = 0;  // of its colour; 0: it has none
        Color startColor, endColor;
    };
    void ShowRenderers(bool show);
    std::vector<Faded> m_MaterialColorInfoList;
};

class EffectModifierFade : public EffectModifierFadeBase {
public:
    float m_Duration = 1;
    bool m_ChangeRenderer = false;  // what is unseen isn't drawn either
    bool m_IsFadeOut = false;       // for one that an animation switches on; `Play` says it anew
    void Play(int flag) override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EffectModifierFade, (EffectModifierFadeBase),
                         (m_Duration, m_ChangeRenderer, m_IsFadeOut, Play), (), ())
};

class EffectModifierFadeLoop : public EffectModifierFadeBase {
public:
    float showTime = 1, hideTime = 1, appearTime = 1, disappearTime = 1;
    void Play(int flag) override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EffectModifierFadeLoop, (EffectModifierFadeBase),
                         (showTime, hideTime, appearTime, disappearTime, Play), (), ())

private:
    enum class FadeState { NONE, APPEAR, SHOW, DISAPPEAR, HIDE };
    void Enter(FadeState state);
    FadeState fadeState = FadeState::SHOW;
};

}  // namespace client
