#include "client/hud/world/HUD3DComponentProgressBar.h"

#include "client/common/KilnUtility.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void HUD3DComponentProgressBar::Prepare() {
    if (m_RuntimeMesh) return;
    m_Renderer = GetComponent<MeshRenderer>();
    if (!m_Renderer) throw FormatError(fmt::format("the progress bar \"{}\" has no MeshRenderer", name()));
    m_RuntimeMesh = KilnUtility::CreateQuad_UV3();
    m_Renderer->SetMesh(m_RuntimeMesh.get());
    m_Renderer->SetSortingLayerName(m_SortLayerName);
    m_Renderer->SetSortingOrder(m_SortLayerOrder);
    m_Renderer->SetEnabled(false);
    m_RuntimeFadeDisplayDelay = m_FadeDisplayDelay;
    usuallyGoes_ = enableFadeoutValueChangeAnimationFinish;
    SetUsualStyle();
}

void HUD3DComponentProgressBar::Reset() {
    HideSelf();
    m_Value = -1;
    m_HUD3DFadeUpdateModule = {};
    enableFadeoutValueChangeAnimationFinish = usuallyGoes_;
    AnimationStopCallback = nullptr;
    SetUsualStyle();
}

// ---- appearance

void HUD3DComponentProgressBar::SetUsualStyle() {
    if (!m_HUD3DComponentProgressBarStyle.empty() && m_HUD3DComponentProgressBarStyle[0])
        SetStyle(*m_HUD3DComponentProgressBarStyle[0]);
}
void HUD3DComponentProgressBar::SetStyle(int flag) {
    for (const auto& each : m_HUD3DComponentProgressBarStyle)
        if (each && each->flag == flag) return SetStyle(*each);
}
void HUD3DComponentProgressBar::SetStyle(const HUD3DComponentProgressBarStyle& style) {
    Prepare();
    const Sprite* const sprites[] = {style.backgroundSprite.get(), style.layer0Sprite.get(), style.layer1Sprite.get()};
    for (int set = 0; set < 3; ++set)
        if (sprites[set] && sprites[set]->uvs().size() == 4) m_RuntimeMesh->SetUvs(set, sprites[set]->uvs());
    const auto width = [](const Sprite* sprite) { return sprite ? sprite->outerUv().width : 1; };
    m_SpriteWidths = {width(sprites[1]), width(sprites[2])};
    Redraw();
}

void HUD3DComponentProgressBar::Show(bool visible) {
    Prepare();
    m_Renderer->SetEnabled(visible);
    isVisible_ = visible;
    m_AnimationState = AnimationState::Stop;
}
void HUD3DComponentProgressBar::SetDisanceAplha(float disAlpha) {
    if (disAlpha != std::exchange(distanceAlpha_, disAlpha)) Redraw();
}

// The vertex colours tell the shader how much of each layer is empty, and the alpha.
void HUD3DComponentProgressBar::Redraw(float value0, float value1) {
    Prepare();
    const auto empty = [this](float value) { return Max > 0 ? 1 - value / float(Max) : 1; };
    const Color color{m_SpriteWidths.x * empty(value1), m_SpriteWidths.y * empty(value0), 0,
                      std::min(m_HUD3DFadeUpdateModule.value, distanceAlpha_)};
    std::ranges::fill(m_RuntimeMesh->Edit().colors, color);
}
void HUD3DComponentProgressBar::Redraw() {
    if (m_AnimationState == AnimationState::Running)
        Redraw(m_LowerLayerUpdateModule.value, m_TopLayerUpdateModule.value);
    else
        Redraw(float(std::max(m_Value, 0)), float(std::max(m_Value, 0)));
}

// ---- value

void HUD3DComponentProgressBar::SetValue(int value) {
    if (!isFadingOut()) m_AnimationState = AnimationState::Stop;
    m_Value = Clamp(value, 0, Max);
    Redraw();
}

// When the value falls, the lower layer moves faster, and the top layer lags behind to show the loss. When the value
// rises, the top layer moves faster.
void HUD3DComponentProgressBar::Animate(int targetValue, float delay) {
    if (m_Value < 0) return SetValue(targetValue);
    const int goal = Clamp(targetValue, 0, Max);
    const bool rises = goal > m_Value;
    const auto from = float(m_Value), to = float(goal);
    m_TopLayerUpdateModule = {from, to, rises ? m_Speed : -m_SlowSpeed};
    m_LowerLayerUpdateModule = {from, to, rises ? m_SlowSpeed : -m_Speed};
    m_HUD3DFadeUpdateModule = {m_HUD3DFadeUpdateModule.value, 1, m_FadeSpeed};
    m_RuntimeFadeDisplayDelay = delay > 0 ? delay : m_FadeDisplayDelay;
    m_Value = goal;
    m_AnimationState = AnimationState::Running;
}

bool HUD3DComponentProgressBar::ProgressUpdateModule::Update(float step) {
    if (delay > 0) {
        delay -= step;
        if (delay > 0) return false;
    }
    value += speed * step;
    if (speed > 0 ? value < end : value > end) return false;
    value = end;
    return true;
}

void HUD3DComponentProgressBar::Update() {
    const float step = Time::delta();
    if (m_AnimationState == AnimationState::Stop || step <= 0) return;
    const bool hasFaded = m_HUD3DFadeUpdateModule.Update(step);
    if (m_AnimationState == AnimationState::Running) {
        const bool top = m_TopLayerUpdateModule.Update(step), lower = m_LowerLayerUpdateModule.Update(step);
        Redraw();
        if (!hasFaded || !top || !lower) return;
        m_AnimationState = enableFadeoutValueChangeAnimationFinish ? AnimationState::Fadeout : AnimationState::Stop;
        if (m_AnimationState == AnimationState::Fadeout)
            m_HUD3DFadeUpdateModule = {m_HUD3DFadeUpdateModule.value, 0, -m_FadeSpeed, m_RuntimeFadeDisplayDelay};
        return;
    }
    Redraw();
    if (!hasFaded) return;
    m_AnimationState = AnimationState::Stop;
    m_Renderer->SetEnabled(false);
    if (const auto tell = AnimationStopCallback) tell();
}

}  // namespace client
