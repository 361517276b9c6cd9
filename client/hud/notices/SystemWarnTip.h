// Short notices on top of each other: a new one enters the lowest slot and moves the others up. At most five show at
// once, the others wait, and everything runs faster meanwhile.
//
//     tip.AddTip("Your bag is full", false);
#pragma once

#include "client/hud/notices/ISystemTipRoot.h"
#include "client/hud/notices/TipCopies.h"
#include "client/hud/notices/TipText.h"

namespace client {

class SystemWarnTip : public Component, public ISystemTipRoot, public ChatSystemMessageReceiver {
public:
    using NoticeShowOver = std::function<void()>;

    Ref<SceneObject> _tipTextPrefab;
    float _unitOffset = 65;  // height of the slot for one notice
    // factor for the speed: its normal value, the increase for each waiting line, its maximum
    float _baseTimeScale = 1, _unitAddTime = 0.1f, _maxTimeScale = 2;
    int _maxMsgNum = 5;

    // `call` is called when all notices have disappeared
    void SetNoticeShowOver(NoticeShowOver call) { _NoticeShowOver = std::move(call); }
    void AddTip(const std::string& msg, bool merge) override { _msgCache.push_back(msg); }
    void ClearMsg() override;
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        AddTip(message, false);
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(SystemWarnTip, (Component),
                         (_tipTextPrefab, _unitOffset, _baseTimeScale, _unitAddTime, _maxTimeScale, _maxMsgNum, AddTip,
                          ClearMsg),
                         (), ())

protected:
    virtual void ReadAddTip(const std::string& msg, bool merge);
    virtual void UpdateData(float time);
    TipText& NewLine(const std::string& msg);
    void Hide(size_t line);  // removes the line and keeps its object for reuse
    void TellShowOver();

    std::vector<Ref<TipText>> _tipTexts;  // oldest first

private:
    void Arrange();
    void UpdateAddTip();

    NoticeShowOver _NoticeShowOver;
    TipCopies<TipText> _tipTextsCache;
    std::deque<std::string> _msgCache;
};

// Shows one notice after the other, all in the same place. At most five are kept: a further one removes the visible
// one.
class FixedNoticePanel : public SystemWarnTip {
public:
    void AddTip(const std::string& msg, bool merga) override;

    BOOST_DESCRIBE_CLASS(FixedNoticePanel, (SystemWarnTip), (), (), ())

protected:
    void UpdateData(float time) override;
};

// Shows each notice at the position that MsgPosition has when the notice appears.
class SystemWarnTipEx : public SystemWarnTip {
public:
    Vec3 MsgPosition;
    void SetPosition(const Vec3& position) { MsgPosition = position; }

    BOOST_DESCRIBE_CLASS(SystemWarnTipEx, (SystemWarnTip), (MsgPosition, SetPosition), (), ())

protected:
    void ReadAddTip(const std::string& msg, bool merge) override;
};

}  // namespace client
