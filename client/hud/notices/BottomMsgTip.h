// Messages that rise at the lower edge of the screen when the player's attributes change.
//
//     if (BottomMsgTip* tip = BottomMsgTip::Instance()) tip->AddAttrChangeNotify("Strength +3");
#pragma once

#include "client/hud/notices/CSGUIRollingTextView.h"
#include "client/hud/notices/ISystemTipRoot.h"
#include "engine/core/Claimed.h"

namespace client {

class SystemMessageTipsRollingText : public SystemMessageTipBase {
public:
    Ref<CSGUIRollingTextView> m_RollingTextView;

    void AddTip(const std::string& msg, bool) override { m_RollingTextView->ReciveMessage(msg); }
    void ClearMsg() override { m_RollingTextView->Reset(); }
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        m_RollingTextView->ReciveMessage(message);
    }

    BOOST_DESCRIBE_CLASS(SystemMessageTipsRollingText, (SystemMessageTipBase), (m_RollingTextView), (), ())
};

class BottomMsgTip : public Component {
public:
    Ref<SystemMessageTipsRollingText> _playerAttrChange;
    int uiCameraIndex = 0;

    static BottomMsgTip* Instance() { return instance_.get(); }
    void AddAttrChangeNotify(const std::string& msg) { _playerAttrChange->AddTip(msg, false); }
    void ClearAllMsg() { _playerAttrChange->ClearMsg(); }
    // Hides the window; its messages continue after Resume.
    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }
    void Pause(Claim<bool>& claim) { claim.Set(isPaused_, true); }

    void Awake() override;

    BOOST_DESCRIBE_CLASS(BottomMsgTip, (Component),
                         (_playerAttrChange, uiCameraIndex, AddAttrChangeNotify, ClearAllMsg, (void())Pause, Resume),
                         (), ())

private:
    void Hide(const bool& paused);
    Claimed<bool> isPaused_{false, {this, &BottomMsgTip::Hide}};
    static inline Ref<BottomMsgTip> instance_;
};

}  // namespace client
