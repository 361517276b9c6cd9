// Short texts that rise and fade at positions chosen by scripts, up to five at once.
//
//     tip.AddTip("Level up!", {0, 120, 0}, 0, false);
#pragma once

#include "client/hud/notices/TipCopies.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/Text.h"

namespace client {

struct AdvanceTipInfo {
    std::string mMsg;
    Vec3 mPos;
    int mIndex = 0;  // index of the template's text component that shows the tip
};

class AdvanceText : public Component {
public:
    Ref<CanvasGroup> _canvasGroup;    // if null, the text disappears immediately
    std::vector<Ref<Text>> _txtList;  // text components, one per style; AdvanceTipInfo::mIndex selects one
    float _initScale = 2;
    // First phase: the text appears enlarged, shrinks to its normal size and rises.
    float _tweenerTime1 = 0.3f, _move1Y = 20, _scale1Val = 1;
    Ease _move1Ease = Ease::OutQuad, _scale1Ease = Ease::InExpo;
    // Second phase: the text moves to `move2Vec`, relative to its start position, while it shrinks and fades.
    float _tweenerTime2 = 0.4f, _scale2Val = 0.8f, _fade2Val = 0.5f;
    Vec3 move2Vec{10, 80, 0};
    Ease _move2Ease = Ease::Linear;
    // Third phase: it fades out.
    float _tweenerTime3 = 0.4f, _scale3Val = 0.6f, _fade3Val = 0;
    Vec3 move3Vec{40, 90, 0};
    Ease _scale3Ease = Ease::Linear;

    void Play(const AdvanceTipInfo& info);
    void Stop() { animation_.Kill(); }
    bool isComplete() const { return _isComplete; }

    BOOST_DESCRIBE_CLASS(AdvanceText, (Component),
                         (_canvasGroup, _txtList, _initScale, _tweenerTime1, _move1Y, _scale1Val, _move1Ease,
                          _scale1Ease, _tweenerTime2, _scale2Val, _fade2Val, move2Vec, _move2Ease, _tweenerTime3,
                          _scale3Val, _fade3Val, move3Vec, _scale3Ease),
                         (), ())

private:
    bool _isComplete = false;
    Tween animation_;
};

class AdvanceTip : public Component {
public:
    Ref<SceneObject> _tipTextPrefab;
    int _maxMsgNum = 5;

    void AddTip(const std::string& msg, const Vec3& pos, int index, bool merge) {
        _tipInfoCache.push_back({msg, pos, index});
    }
    void ClearMsg();

    void Update() override;

    BOOST_DESCRIBE_CLASS(AdvanceTip, (Component), (_tipTextPrefab, _maxMsgNum, AddTip, ClearMsg), (), ())

private:
    void HideOldest();

    std::vector<Ref<AdvanceText>> _tipTexts;  // oldest first
    TipCopies<AdvanceText> _tipTextsCache;
    std::deque<AdvanceTipInfo> _tipInfoCache;
};

}  // namespace client
