#include "client/hud/notices/AdvanceTip.h"

#include "engine/core/Lists.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void AdvanceText::Play(const AdvanceTipInfo& info) {
    Transform& moving = transform();
    const Vec3 born = info.mPos;
    moving.SetLocalPosition(born);
    moving.SetLocalScale(Vec3::one * _initScale);
    for (int i = 0; i < int(_txtList.size()); ++i) {
        Text* each = _txtList[size_t(i)].get();
        if (!each) continue;
        each->sceneObject().SetActive(i == info.mIndex);
        if (i == info.mIndex) each->SetText(info.mMsg);
    }
    _isComplete = !_canvasGroup;
    if (_isComplete) return;
    _canvasGroup->SetAlpha(1);
    Tween goes = InterfaceTweens::Fade(*_canvasGroup, _fade3Val, _tweenerTime3);
    // The callback is set on this tween, not on the sequence: if the object is destroyed, this tween ends without
    // calling back, but the sequence would still call the destroyed object.
    goes.OnComplete([this] { _isComplete = true; });
    const auto scale = [&](float to, float time) { return Tweens::Scale(moving, Vec3::one * to, time); };
    animation_ = Tweens::NewSequence()
                     .Append(Tweens::MoveLocalAxis(moving, 1, born.y + _move1Y, _tweenerTime1).SetEase(_move1Ease))
                     .Join(scale(_scale1Val, _tweenerTime1).SetEase(_scale1Ease))
                     .Append(Tweens::MoveLocal(moving, born + move2Vec, _tweenerTime2).SetEase(_move2Ease))
                     .Join(scale(_scale2Val, _tweenerTime2))
                     .Join(InterfaceTweens::Fade(*_canvasGroup, _fade2Val, _tweenerTime2))
                     .Append(scale(_scale3Val, _tweenerTime3).SetEase(_scale3Ease))
                     .Join(goes)
                     .Join(Tweens::MoveLocal(moving, born + move3Vec, _tweenerTime3));
}

void AdvanceTip::HideOldest() {
    _tipTexts.front()->Stop();
    _tipTextsCache.Give(*_tipTexts.front());
    _tipTexts.erase(_tipTexts.begin());
}
void AdvanceTip::ClearMsg() {
    _tipInfoCache.clear();
    RemoveDead(_tipTexts);
    while (!_tipTexts.empty()) HideOldest();
}

void AdvanceTip::Update() {
    RemoveDead(_tipTexts);
    if (!_tipTexts.empty() && _tipTexts.front()->isComplete()) HideOldest();
    if (_tipInfoCache.empty() || int(_tipTexts.size()) >= _maxMsgNum) return;
    const AdvanceTipInfo next = std::move(_tipInfoCache.front());
    _tipInfoCache.pop_front();
    _tipTexts.emplace_back(&_tipTextsCache.Take(*_tipTextPrefab, transform()));
    _tipTexts.back()->Play(next);
}

}  // namespace client
