#include "client/actor/slots/FaderAnimationBase.h"

#include "client/actor/animation/ActorAnimationID.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "engine/core/Time.h"

namespace client {

void FaderAnimationBase::Initialize(const Times& times) {
    FindColours();
    m_AnimCtrl = sceneObject().GetComponentInChildren<ActorAnimControl>(true);
    SetEnabled(false);
    m_Times = times;
    m_TimePass = 0;
    Enter(eFaderState::APPEAR);
}

void FaderAnimationBase::FindColours() {
    m_MaterialInfos.Clear();
    m_CacheRenderers.clear();
    for (RendererGroupBehaviour* group : sceneObject().GetComponentsInChildren<RendererGroupBehaviour>(true)) {
        m_CacheRenderers.emplace_back(group);
        group->SetRendererProperty([this](Renderer& renderer) { m_MaterialInfos.Add(renderer); });
    }
}

void FaderAnimationBase::Play(bool loop) {
    m_IsLoopAnimation = loop;
    SetEnabled(true);
}

void FaderAnimationBase::SetEnable(bool value) {
    SetEnabled(value);
    if (value || m_FaderState == eFaderState::NONE) return;
    SetRenderersEnable(true);
    m_MaterialInfos.Show(1);
    Enter(eFaderState::APPEAR);
}

void FaderAnimationBase::Enter(eFaderState state) {
    m_FaderState = state;
    m_IsEnter = false;
    m_TimePass = 0;
}

void FaderAnimationBase::Update() {
    m_TimePass += Time::delta();
    switch (m_FaderState) {
        case eFaderState::NONE:
            break;
        case eFaderState::APPEAR:
            if (!std::exchange(m_IsEnter, true)) PlayAnimation(ActorAnimationID::fadeEnter);
            if (m_IsLoopAnimation && m_TimePass > m_Times.appear) {
                m_MaterialInfos.Show(1);
                Enter(eFaderState::SHOW);
            } else {
                m_MaterialInfos.Show(m_Times.appear > 0 ? m_TimePass / m_Times.appear : 1);
            }
            break;
        case eFaderState::SHOW:
            if (m_TimePass > m_Times.show) Enter(eFaderState::DISAPPEAR);
            break;
        case eFaderState::DISAPPEAR:
            if (m_TimePass > m_Times.disappear) {
                Enter(eFaderState::HIDE);
                SetRenderersEnable(false);
            } else {
                m_MaterialInfos.Show(m_Times.disappear > 0 ? 1 - m_TimePass / m_Times.disappear : 0);
            }
            break;
        case eFaderState::HIDE:
            if (m_TimePass > m_Times.hide) {
                Enter(eFaderState::APPEAR);
                SetRenderersEnable(GetVisible());
                m_MaterialInfos.Show(0);
            }
            break;
    }
}

void FaderAnimationBase::SetRenderersEnable(bool value) {
    for (const auto& each : m_CacheRenderers)
        if (each) each->SetRendererEnable(value);
}

void FaderAnimationBase::PlayAnimation(int id) {
    if (m_AnimCtrl) m_AnimCtrl->SetAnimationState(id, true, 1, true);
}
void FaderAnimationBase::DoFadeIdle() {
    PlayAnimation(ActorAnimationID::fadeIdle);
}

// Restores the model for its next use.
void FaderAnimationBase::OnDespawn() {
    m_MaterialInfos.Clear();
    if (m_FaderState != eFaderState::NONE) SetRenderersEnable(true);
    m_CacheRenderers.clear();
    m_AnimCtrl = nullptr;
    Enter(eFaderState::NONE);
    SetEnabled(false);
}

}  // namespace client
