// The marquee: announcements move from right to left through a strip, one behind the other. It is hidden when the last
// one has left the strip, and while system notices show.
//
//     lamp.AddMsg("The market opens at noon");
#pragma once

#include "client/frame/contracts/ChatSystemMessageReceiver.h"
#include "client/hud/notices/TipCopies.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class LampText : public Component {
public:
    float startOffset = 0, leaveOffset = 0;  // where the text enters, and how far it moves past the strip's left edge

    void SetText(const std::string& message);
    void Enter();
    void Move(float x);
    bool isInside() const { return rect().offsetMax().x < 0; }  // whether the whole text has moved into the strip
    bool HasLeft(float stripWidth) const { return rect().offsetMax().x + stripWidth + leaveOffset < 0; }

    BOOST_DESCRIBE_CLASS(LampText, (Component), (startOffset, leaveOffset), (), ())

private:
    RectTransform& rect() const { return RectTransform::Of(sceneObject()); }
};

class HorseRaceLamp : public Component, public ChatSystemMessageReceiver {
public:
    Ref<SceneObject> _MsgText;
    Ref<RectTransform> _MsgRoot;  // the strip through which the announcements move
    float _speed = 120;           // units a second

    void AddMsg(const std::string& msg);
    void Show(bool show);
    void Hide(bool hide);
    bool IsShow() const { return _show; }
    bool IsHide() const { return _hide; }
    void Play(bool play) { _playing = play; }
    void ClearMsg();
    void OnRecvSystemMessage(int, const std::string&, const std::string&, const std::string& message) override {
        AddMsg(message);
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(HorseRaceLamp, (Component), (_MsgText, _MsgRoot, _speed, AddMsg, Show, Hide, Play, ClearMsg),
                         (), ())

private:
    void CreateNext();

    bool _show = false, _hide = false, _playing = false;  // _hide: stays hidden in spite of Show(true)
    std::vector<Ref<LampText>> _lampTexts;                // oldest first
    TipCopies<LampText> _lampTextCache;
    std::deque<std::string> _msgArray;
};

}  // namespace client
