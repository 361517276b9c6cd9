// Fades all renderers of an effect in and out, once or repeatedly, without changing their materials.
//
//     fade.Play(1);       // fades in; 0 fades out
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class IEffectModifier {
public:
    int ModifierId = 0;  // for the owner of the modifier; the modifier itself doesn't use it
    virtual void Play(int flag) = 0;
    virtual void Stop() = 0;

protected:
    ~IEffectModifier() = default;
};

class EffectModifierFadeBase : public Component, public IEffectModifier {
public:
    void Awake() override;
    void Stop() override { SetEnabled(false); }
    void UpdateRender(float t);  // 0: invisible, 1: fully visible
    void OnRenderersShow() { ShowRenderers(true); }
    void OnRenderersHide() { ShowRenderers(false); }
    BOOST_DESCRIBE_CLASS(EffectModifierFadeBase, (Component), (Stop), (), ())

protected:
    static float Share(float time, float duration) { return duration > 0 ? time / duration : 1; }
    float m_TimePassed = 0;

private:
    struct Faded {
        Ref<Renderer> renderer;
        int nameId = 0;  // id of the colour property of the renderer's material; 0: the material has no colour
        Color startColor, endColor;
    };
    void ShowRenderers(bool show);
    std::vector<Faded> m_MaterialColorInfoList;
};

class EffectModifierFade : public EffectModifierFadeBase {
public:
    float m_Duration = 1;
    bool m_ChangeRenderer = false;  // also disables renderers that have faded out
    // whether to fade out instead of in when an animation enables the component; `Play` overwrites it
    bool m_IsFadeOut = false;
    void Play(int flag) override;
    void OnEnable() override;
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
