// Lines that rise, stay and fade in groups. A new line joins the newest group while that still rises.
//
//     tip.AddTip("Strength +3", false);
#pragma once

#include "client/frame/contracts/ChatSystemMessageReceiver.h"
#include "client/hud/notices/TipCopies.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/Text.h"

namespace client {

class TipMult : public Component {
public:
    Ref<CanvasGroup> _canvasGroup;
    Ref<RectTransform> TipLayout;  // the parent of the lines
    Ref<SceneObject> TipItem;
    int Velocity = 100;  // units a second
    float StayTime = 1, FadeTime = 1;
    // If set, a group that has reached DesPosY moves on up to moveOnStayHeight, and doesn't fade below
    // moveOnStayFadeHeight.
    bool moveOnStay = false;
    float moveOnStayHeight = 100, moveOnStayFadeHeight = 65;

    float DesPosY = 0;  // height to which the group rises

    void TextReset(float lineHeight);
    void AddMsg(const std::string& Msg);
    void UpateData(float time);
    void ClearShowText();
    float GetTipHeight() const { return height * float(CurCount); }
    int count() const { return CurCount; }
    bool IsRising() const { return !IsFlowEnd; }
    bool IsFadedOut() const { return isFadeOut; }

    BOOST_DESCRIBE_CLASS(TipMult, (Component),
                         (_canvasGroup, TipLayout, TipItem, Velocity, StayTime, FadeTime, moveOnStay, moveOnStayHeight,
                          moveOnStayFadeHeight),
                         (), ())

private:
    void MoveUp(float time);
    void FadeOut(float time);

    std::vector<Ref<Text>> Tips, TipCache;
    int CurCount = 0;
    float height = 35, _stayTime = 0, _fadeTime = 0;
    // whether the group may begin to fade, has arrived at its height, and has faded out
    bool isFading = false, IsFlowEnd = false, isFadeOut = false;
};

class SystemMsgTipMult : public Component, public ChatSystemMessageReceiver {
public:
    int MaxNum = 20;  // lines in a group
    Ref<SceneObject> TipPrefab;
    float RawHeight = 35;  // height of a line
    int limitCount = 60;   // number of lines that may wait besides the newest; below 0: unlimited

    void AddTip(const std::string& msg, bool merge);
    void ClearMsg();
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        AddTip(message, false);
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(SystemMsgTipMult, (Component), (MaxNum, TipPrefab, RawHeight, limitCount, AddTip, ClearMsg),
                         (), ())

private:
    void Place();
    void Hide(TipMult& group);

    std::vector<Ref<TipMult>> TipMults;  // oldest first
    TipCopies<TipMult> TipMultCache;
    std::deque<std::string> _msgCache;
};

}  // namespace client
