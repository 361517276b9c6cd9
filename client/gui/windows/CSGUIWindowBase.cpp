#include "client/gui/windows/CSGUIWindowBase.h"

namespace client {

bool CSGUIWindowBase::Show() {
    m_OnVisible.Fire(true);
    CancelKillSelf();
    m_CurrentCloseState = WindowCloseFlag::eNone;
    DoShow();
    return true;
}

void CSGUIWindowBase::DoShow() {
    sceneObject().SetActive(true);
    DoShowAnimation();
}

void CSGUIWindowBase::DoShowAnimation() {
    if (m_CurrentCloseState != WindowCloseFlag::eNone) return;  // its script has closed it during activation
    if (std::exchange(WindowAnimation, WindowBehaviorState::eShow) == WindowBehaviorState::eShow) return;
    for (size_t i = 0; i < TweenUITransitionList.size(); ++i) {
        const Ref<UITransition> each = TweenUITransitionList[i];
        if (!each) continue;
        WindowKillTime = std::max(WindowKillTime, each->killTime());
        each->EntryTransition();
    }
}

// ---- hiding and destroying, at once or after the transitions

void CSGUIWindowBase::Close() {
    m_OnVisible.Fire(false);
    m_CurrentCloseState = WindowCloseFlag::eDestroy;
    if (m_IsVisible && WindowKillTime > 0 && sceneObject().activeInHierarchy()) return DoCloseAnimation();
    CancelKillSelf();  // the window isn't visible, so there is no transition to wait for
    CloseSelf();
}

void CSGUIWindowBase::DoCloseAnimation() {
    if (IsKilling()) throw NotImplemented(fmt::format("window \"{}\" is closing already", name()));
    WindowAnimation = WindowBehaviorState::eHide;
    // The delayed closing is started before the transitions. So the window closes even if a transition throws, and a
    // transition can cancel the closing by showing the window again.
    mDelayKillCoroutine = StartSequence(CloseLater(WindowKillTime));
    for (size_t i = 0; i < TweenUITransitionList.size(); ++i)
        if (const Ref<UITransition> each = TweenUITransitionList[i]) each->ExitTransition();
}

bool CSGUIWindowBase::IsClosing(const Transform& part) {
    for (const Transform* at = &part; at; at = at->parent())
        if (const auto* window = at->GetComponent<CSGUIWindowBase>())
            if (window->WindowAnimation == WindowBehaviorState::eHide) return true;
    return false;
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

// A deactivated object can't wait, so the window is hidden or destroyed at once.
void CSGUIWindowBase::OnDisable() {
    CSGUIWidgetBase::OnDisable();
    if (!IsKilling()) return;
    CancelKillSelf();
    CloseSelf();
}

// ---- transitions of parts

UITransition& CSGUIWindowBase::Part(int index) const {
    if (index < 0 || index >= int(TweenComponentTransitionList.size()) || !TweenComponentTransitionList[size_t(index)])
        throw OutOfRange(fmt::format("{} has no transition {}", name(), index));
    return *TweenComponentTransitionList[size_t(index)];
}

}  // namespace client
