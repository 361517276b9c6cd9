// One line of a notice. It appears below its slot, rises into it, stays, and collapses or fades out. Heights are
// relative to the position given to SetPosition.
#pragma once

#include "client/Common.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class TipText : public Component {
public:
    Ref<TextMeshGraphic> _tipText;
    Ref<CanvasGroup> _canvasGroup;
    bool _backImgAdapte = true;       // true: the background is as wide as the text
    bool _isOverRangeAdapte = false;  // true: the background is at least as wide as in the template
    float _textBackFixedLenght = 20;  // how much wider the background is than the text
    bool _isScaleHide = true;         // true: disappears by collapsing; false: by fading
    // a new line starts this far below its slot, and rises to it in this many seconds
    float _bornFloatUp = 60, _bornFloatUpTime = 1;
    float _showhideTime = 0.25f, _lifeTime = 2;

    void Init(float realHeight);
    void TextReset(const std::string& msg);
    void UpateData(float time);
    void SetPosition(const Vec3& position);  // sets the position of the lowest slot
    void SetDestYPostion(float y);           // makes the line move smoothly to height `y`
    float GetYPosition() const { return _rectTransform->localPosition().y - _baseY; }
    // Returns whether the line has nearly reached its slot. If so, this also ends its initial rise.
    bool IsTopReachBorn();
    bool IsBornOK() const { return _lifeTimePass >= _bornFloatUpTime; }
    bool IsFadeOut() const { return _lifeTimePass > TotalTime(); }

    BOOST_DESCRIBE_CLASS(TipText, (Component),
                         (_tipText, _canvasGroup, _backImgAdapte, _isOverRangeAdapte, _textBackFixedLenght,
                          _isScaleHide, _bornFloatUp, _bornFloatUpTime, _showhideTime, _lifeTime),
                         (), ())

private:
    float TotalTime() const { return _bornFloatUpTime + _lifeTime; }
    void SetY(float y);
    void Appear();
    void Leave();
    void Move(float time);

    static constexpr float _floatUpTime = 0.25f;
    Ref<RectTransform> _rectTransform;
    Vec2 _initSizeDelta{480, 20};
    float _realHeight = 40, _baseY = 0, _lifeTimePass = 0;
    bool _isBornFloatUp = true, _isfloatUp = false;
    float _orgY = 0, _offsetY = 0, _floatUpTimePass = 0;
};

}  // namespace client
