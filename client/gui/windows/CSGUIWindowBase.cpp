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
    if (!sceneObject().activeSelf()) sceneObject().SetActive(true);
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

UITransition& CSGUIWindowBase::Part(int index) const {
    if (index < 0 || index >= int(TweenComponentTransitionList.size()) || !TweenComponentTransitionList[size_t(index)])
        throw OutOfRange(fmt::format("{} has no transition {}", name(), index));
    return *TweenComponentTransitionList[size_t(index)];
}

}  // namespace client
