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
    if (m_CurrentCloseState != WindowCloseFlag::eNone) return;  // its script closed it when it was switched on
    if (std::exchange(WindowAnimation, WindowBehaviorState::eShow) == WindowBehaviorState::eShow) return;
    for (size_t i = 0; i < TweenUITransitionList.size(); ++i) {
        const Ref<UITransition> each = TweenUITransitionList[i];
        if (!each) continue;
        WindowKillTime = std::max(WindowKillTime, each->killTime());
        each->EntryTransition();
    }
}

// ---- it goes: hidden or destroyed, at once or after its transition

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

// ---- transitions of its parts

UITransition& CSGUIWindowBase::Part(int index) const {
    if (index < 0 || index >= int(TweenComponentTransitionList.size()) || !TweenComponentTransitionList[size_t(index)])
        throw OutOfRange(fmt::format("{} has no transition {}", name(), index));
    return *TweenComponentTransitionList[size_t(index)];
}

}  // namespace client
