// A window plays its transitions when it opens, and again before it is hidden or destroyed.
//
//     window.Show();
//     window.Close();        // destroyed after `WindowKillTime` seconds, unless it is shown again before
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/ui/transitions/UITransition.h"
#include "engine/core/Sequence.h"
#include "engine/ui/controls/ControlEvent.h"

namespace client {

enum class WindowBehaviorState { eNone = 0, eShow = 1, eHide = 2 };
enum class WindowCloseFlag { eNone = 0, eVisible = 1, eActive = 2, eDestroy = 3 };

class CSGUIWindowBase : public CSGUIWidgetBase {
public:
    std::string WindowName;
    float WindowKillTime = 1;
    std::vector<Ref<UITransition>> TweenUITransitionList, TweenComponentTransitionList;
    ControlEvent<bool> m_OnVisible;

    bool Show();
    // Destroys the window after its transitions. Throws NotImplemented if it is already closing.
    void Close();
    bool IsKilling() const { return mDelayKillCoroutine && !mDelayKillCoroutine.isDone(); }
    // whether the window is about to be destroyed
    bool IsLeaving() const { return m_CurrentCloseState == WindowCloseFlag::eDestroy; }
    bool isVisible() const { return m_IsVisible; }
    WindowBehaviorState GetWindowAnimationState() const { return WindowAnimation; }
    // Returns whether this part of the interface belongs to a window that is closing or closed.
    static bool IsClosing(const Transform& part);

    // Control a transition of TweenComponentTransitionList, for events of the template.
    void UITransitionStart(int index) { Part(index).EntryTransition(); }
    void UITransitionExit(int index) { Part(index).ExitTransition(); }
    void UITransitionStop(int index) { Part(index).StopTransition(); }

    static std::string CSGUIClickEvent(const std::string& windowName, const std::string& msg) {
        return fmt::format("{}@{}_Click", windowName, msg);
    }

    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CSGUIWindowBase, (CSGUIWidgetBase),
                         (WindowName, WindowKillTime, TweenUITransitionList, TweenComponentTransitionList, m_OnVisible,
                          Show, Close, CloseSelf, UITransitionStart, UITransitionExit, UITransitionStop),
                         (), ())

    virtual void CloseSelf();  // hides or destroys the window, as m_CurrentCloseState says

protected:
    virtual void DoShow();
    virtual void DoShowAnimation();
    virtual void DoCloseAnimation();
    void CancelKillSelf();

    WindowBehaviorState WindowAnimation = WindowBehaviorState::eNone;
    WindowCloseFlag m_CurrentCloseState = WindowCloseFlag::eNone;
    bool m_IsVisible = true;

private:
    Sequence CloseLater(float seconds);
    UITransition& Part(int index) const;
    SequenceHandle mDelayKillCoroutine;
};

}  // namespace client
