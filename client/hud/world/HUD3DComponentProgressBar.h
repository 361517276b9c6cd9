// The bar of an overhead display in the scene: one rectangle whose shader draws a background and two layers, which move
// to the new value at different speeds. It fades in when the value changes, and out again if wanted.
//
//     bar.ShowSelf();
//     bar.Animate(40, -1);
#pragma once

#include "client/hud/world/HUD3DBillboard.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"

namespace client {

class HUD3DComponentProgressBarStyle : public Asset {
public:
    int flag = 0;  // the number by which SetStyle selects this style
    Strong<Sprite> backgroundSprite, layer0Sprite, layer1Sprite;
    BOOST_DESCRIBE_CLASS(HUD3DComponentProgressBarStyle, (Asset), (flag, backgroundSprite, layer0Sprite, layer1Sprite),
                         (), ())
};

class HUD3DComponentProgressBar : public Component, public IHUD3DDistanceAlpha {
public:
    float m_Speed = 1, m_SlowSpeed = 0.8f;  // units of the value a second
    int Max = 100;
    float m_FadeSpeed = 5, m_FadeDisplayDelay = 1;
    std::vector<Strong<HUD3DComponentProgressBarStyle>> m_HUD3DComponentProgressBarStyle;  // the first is the default
    bool enableFadeoutValueChangeAnimationFinish = true;  // fades out after reaching the value
    std::string m_SortLayerName = "HUD3D_1";
    int m_SortLayerOrder = 0;
    std::function<void()> AnimationStopCallback;  // called after the bar has faded out

    void ShowSelf() { Show(true); }
    void HideSelf() { Show(false); }
    bool isVisible() const { return isVisible_; }
    int Value() const { return m_Value; }  // -1: never set
    bool isFadingOut() const { return m_AnimationState == AnimationState::Fadeout; }
    // Shows the value at once. A bar that is fading out continues to do so.
    void SetValue(int value);
    void Reset();  // restores the template's state for the next use from the pool
    // `delay`: seconds until it fades out; -1: m_FadeDisplayDelay
    void Animate(int targetValue, float delay);
    void AnimateTest(int targetValue) {
        ShowSelf();
        Animate(targetValue, -1);
    }
    void SetStyle(int flag);
    void SetStyle(const HUD3DComponentProgressBarStyle& style);
    void SetDisanceAplha(float disAlpha) override;

    void Awake() override { Prepare(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(HUD3DComponentProgressBar, (Component),
                         (m_Speed, m_SlowSpeed, Max, m_FadeSpeed, m_FadeDisplayDelay, m_HUD3DComponentProgressBarStyle,
                          enableFadeoutValueChangeAnimationFinish, m_SortLayerName, m_SortLayerOrder, AnimateTest),
                         (), ())

private:
    enum class AnimationState { Stop = 0, Running = 1, Fadeout = 2 };
    // A value that moves to its end at a constant speed.
    struct ProgressUpdateModule {
        float value = 0, end = 0, speed = 0, delay = 0;
        bool Update(float step);  // moves `value` towards `end`; returns true when it has arrived
    };
    // creates the mesh and sets up the renderer; called before each use, since the first use may come before Awake
    void Prepare();
    void Show(bool visible);
    void SetUsualStyle();
    void Redraw();
    void Redraw(float value0, float value1);

    AnimationState m_AnimationState = AnimationState::Stop;
    ProgressUpdateModule m_TopLayerUpdateModule, m_LowerLayerUpdateModule, m_HUD3DFadeUpdateModule;
    int m_Value = -1;
    float m_RuntimeFadeDisplayDelay = 1, distanceAlpha_ = 1;
    bool isVisible_ = false, usuallyGoes_ = true;
    Vec2 m_SpriteWidths{1, 1};  // widths of both layers' sprites, as fractions of their textures' widths
    Strong<Mesh> m_RuntimeMesh;
    Ref<MeshRenderer> m_Renderer;
};

}  // namespace client
