// What becomes of a window that is closed: hidden or destroyed, at once or after its transition.
#include "client/gui/windows/CSGUIWindowBase.h"
#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

void CSGUIWindowBase::Close() {
    m_OnVisible.Fire(false);
    m_CurrentCloseState = WindowCloseFlag::eDestroy;
    if (m_IsVisible && WindowKillTime > 0 && sceneObject().activeInHierarchy()) return DoCloseAnimation();
    CancelKillSelf();  // one that nobody sees has nothing to play, and nothing to wait for
    CloseSelf();
}

void CSGUIWindowBase::DoCloseAnimation() {
    if (IsKilling()) throw NotImplemented(fmt::format("window \"{}\" is closing already", name()));
    WindowAnimation = WindowBehaviorState::eHide;
    // First, so that it leaves though a transition fails, and stays if one shows it again.
    mDelayKillCoroutine = StartSequence(CloseLater(WindowKillTime));
    for (size_t i = 0; i < TweenUITransitionList.size(); ++i)
        if (const Ref<UITransition> each = TweenUITransitionList[i]) each->ExitTransition();
}

Sequence CSGUIWindowBase::CloseLater(float seconds) {
    co_await Seconds(seconds);
    if (WindowAnimation == WindowBehaviorState::eHide) CloseSelf();
}

void CSGUIWindowBase::CloseSelf() {
    if (m_CurrentCloseState == WindowCloseFlag::eDestroy)
        Destroy(sceneObject());
    else
        sceneObject().SetActive(false);
}

void CSGUIWindowBase::CancelKillSelf() {
    if (!IsKilling()) return;
    std::exchange(mDelayKillCoroutine, {}).Stop();
    for (const Ref<UITransition>& each : TweenUITransitionList)
        if (each) each->StopTransition();
}

// Nothing would end the wait any more, so it is hidden or gone at once.
void CSGUIWindowBase::OnDisable() {
    CSGUIWidgetBase::OnDisable();
    if (!IsKilling()) return;
    CancelKillSelf();
    CloseSelf();
}

void CSGUIWindowLua::SetVisible(bool val) {
    if (val == m_IsVisible) return;
    const bool wasClosing = IsKilling() && m_CurrentCloseState == WindowCloseFlag::eDestroy;
    CancelKillSelf();
    m_IsVisible = val;
    const Ref<CSGUIWindowLua> self = this;
    m_OnVisible.Fire(val);  // its effects stand in the world, and no scale or canvas hides them
    if (!self || m_IsVisible != val) return;
    if (val) {
        m_CurrentCloseState = WindowCloseFlag::eNone;
        if (m_VisibleModule) m_VisibleModule->SetVisible(true);
        return DoShowAnimation();
    }
    m_CurrentCloseState = wasClosing ? WindowCloseFlag::eDestroy : WindowCloseFlag::eVisible;
    if (WindowKillTime > 0 && !wasClosing && sceneObject().activeInHierarchy())
        DoCloseAnimation();
    else
        CloseSelf();
}

void CSGUIWindowLua::CloseSelf() {
    if (m_CurrentCloseState == WindowCloseFlag::eNone) return;
    if (m_CurrentCloseState == WindowCloseFlag::eDestroy) return Destroy(sceneObject());
    WindowAnimation = WindowBehaviorState::eHide;
    if (m_CurrentCloseState == WindowCloseFlag::eActive) return sceneObject().SetActive(false);
    if (!m_VisibleModule) m_VisibleModule.emplace(sceneObject(), hideType);
    m_VisibleModule->SetVisible(false);
}

void CSGUIWindowLua::DestroySelf() {
    m_CurrentCloseState = WindowCloseFlag::eDestroy;
    if (!IsKilling()) Destroy(sceneObject());
}

}  // namespace client
