#include "client/hud/notices/TipText.h"

#include "client/ui/text/TextMeshProOspreyChatBox.h"

namespace client {

void TipText::Init(float realHeight) {
    if (!_rectTransform) {
        _rectTransform = &RectTransform::Of(sceneObject());
        _initSizeDelta = _rectTransform->size();
    }
    _realHeight = realHeight;
}

void TipText::TextReset(const std::string& msg) {
    _lifeTimePass = _floatUpTimePass = _orgY = _offsetY = _baseY = 0;
    _isBornFloatUp = true;
    _isfloatUp = false;
    _canvasGroup->SetAlpha(0);
    _rectTransform->SetLocalScale(Vec3::one);
    _tipText->SetText(TextPreprocessor::CommonPreprocessTextWithEmot(msg));
    if (_backImgAdapte) {
        const float width = _tipText->preferredWidth() + _textBackFixedLenght;
        _rectTransform->SetSize(0, _isOverRangeAdapte ? std::max(width, _initSizeDelta.x) : width);
    }
    SetY(-_bornFloatUp);
}

// ---- position

void TipText::SetY(float y) {
    const Vec3 at = _rectTransform->localPosition();
    _rectTransform->SetLocalPosition({at.x, _baseY + y, at.z});
}
void TipText::SetPosition(const Vec3& position) {
    const float y = GetYPosition();
    _baseY = position.y;
    _rectTransform->SetLocalPosition({position.x, _baseY + y, position.z});
}
void TipText::SetDestYPostion(float y) {
    _isfloatUp = true;
    _isBornFloatUp = false;
    _floatUpTimePass = 0;
    _orgY = GetYPosition();
    _offsetY = y - _orgY;
}
bool TipText::IsTopReachBorn() {
    const bool isThere = GetYPosition() > -_realHeight;
    if (isThere) _isBornFloatUp = false;
    return isThere;
}

// ---- lifetime

void TipText::UpateData(float time) {
    _lifeTimePass += time;
    Appear();
    Leave();
    Move(time);
}

void TipText::Appear() {
    _canvasGroup->SetAlpha(_lifeTimePass < _showhideTime ? std::sqrt(_lifeTimePass / _showhideTime) : 1);
}

void TipText::Leave() {
    if (_lifeTimePass < _showhideTime || _lifeTimePass <= _lifeTime) return;
    const auto left = [this](float time) { return _showhideTime > 0 ? Clamp01(time / _showhideTime) : 0; };
    if (_isScaleHide)
        _rectTransform->SetLocalScale({1, left(_lifeTime + _showhideTime - _lifeTimePass), 1});
    else
        _canvasGroup->SetAlpha(left(TotalTime() - _lifeTimePass));
}

void TipText::Move(float time) {
    if (_isBornFloatUp) {
        _isBornFloatUp = _lifeTimePass < _bornFloatUpTime;
        SetY(_isBornFloatUp ? (_lifeTimePass / _bornFloatUpTime - 1) * _bornFloatUp : 0);
    } else if (_isfloatUp) {
        _floatUpTimePass += time;
        _isfloatUp = _floatUpTimePass < _floatUpTime;
        SetY(_orgY + _offsetY * (_isfloatUp ? _floatUpTimePass / _floatUpTime : 1));
    }
}

}  // namespace client
