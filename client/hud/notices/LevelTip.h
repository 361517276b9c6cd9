// Shows one message at a time: it slides in from the left, stays, and slides out to the right, sooner if another one
// waits.
#pragma once

#include "client/frame/contracts/ChatSystemMessageReceiver.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class LevelTip : public Component, public ChatSystemMessageReceiver {
public:
    // seconds: before a message slides in, to slide in or out, and to stay; pushingTime replaces stayTime while other
    // messages wait
    float waitingTime = 0, duration = 1, stayTime = 1, pushingTime = 0.5f;
    float offset = 200;  // distance from which the text slides in
    Ref<TextMeshGraphic> msgText;
    Ref<Transform> _curTipText;  // the part that moves
    Ref<CanvasGroup> canvasGroup;

    void AddTip(const std::string& msg) { MsgCache.push_back(msg); }
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        AddTip(message);
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(LevelTip, (Component),
                         (waitingTime, duration, stayTime, pushingTime, offset, msgText, _curTipText, canvasGroup,
                          AddTip),
                         (), ())

private:
    enum class Stage { Ready, Waiting, Entering, Staying, Leaving };
    void Enter();
    void Leave();
    void Fade(float alpha);

    Stage stage_ = Stage::Ready;
    float _stayTime = 0;  // seconds in the present stage
    std::deque<std::string> MsgCache;
};

// Shows one message at a time. Each appears enlarged and shrinks to its normal size.
class SealTip : public Component, public ChatSystemMessageReceiver {
public:
    Ease EaseType = Ease::Unset;
    float scaleFactor = 2, duration = 1, stayTime = 1, pushingTime = 0.5f;
    Ref<TextMeshGraphic> msgText;
    Ref<Transform> _curTipText;

    void AddTip(const std::string& msg) { MsgCache.push_back(msg); }
    void ClearMsg();
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        AddTip(message);
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(SealTip, (Component),
                         (EaseType, scaleFactor, duration, stayTime, pushingTime, msgText, _curTipText, AddTip,
                          ClearMsg),
                         (), ())

private:
    void ResetTip();

    bool TipState = true, ScaleOver = false;  // TipState: ready for the next message; ScaleOver: the scaling has ended
    float _stayTime = 0;
    Tween pop_;
    std::deque<std::string> MsgCache;
};

}  // namespace client
