// Short notices on top of each other: a new one glides into the lowest slot and moves the others up. Up to five show,
// the rest wait, and all run faster while some wait.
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
    float _unitOffset = 65;                                            // a slot's height
    float _baseTimeScale = 1, _unitAddTime = 0.1f, _maxTimeScale = 2;  // with each that waits it runs so much faster
    int _maxMsgNum = 5;

    void SetNoticeShowOver(NoticeShowOver call) { _NoticeShowOver = std::move(call); }  // the last one has gone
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
    void Hide(size_t line);  // back among the copies
    void TellShowOver();

    std::vector<Ref<TipText>> _tipTexts;  // oldest first

private:
    void Arrange();
    void UpdateAddTip();

    NoticeShowOver _NoticeShowOver;
    TipCopies<TipText> _tipTextsCache;
    std::deque<std::string> _msgCache;
};

// One after the other, in a place of its own. Who comes when five are held pushes out the one on the screen.
class FixedNoticePanel : public SystemWarnTip {
public:
    void AddTip(const std::string& msg, bool merga) override;

    BOOST_DESCRIBE_CLASS(FixedNoticePanel, (SystemWarnTip), (), (), ())

protected:
    void UpdateData(float time) override;
};

// Each where it is told, at the time when it enters.
class SystemWarnTipEx : public SystemWarnTip {
public:
    Vec3 MsgPosition;
    void SetPosition(const Vec3& position) { MsgPosition = position; }

    BOOST_DESCRIBE_CLASS(SystemWarnTipEx, (SystemWarnTip), (MsgPosition, SetPosition), (), ())

protected:
    void ReadAddTip(const std::string& msg, bool merge) override;
};

}  // namespace client
