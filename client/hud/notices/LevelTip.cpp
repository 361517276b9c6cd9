#include "client/hud/notices/LevelTip.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// ---- sliding

// Starts the next message, and slides the present one in and out when it is time. The time is counted here instead of
// by a timer, so that it continues when the object is switched off and on again.
void LevelTip::Update() {
    if (stage_ == Stage::Ready && !MsgCache.empty()) {
        msgText->SetText(MsgCache.front());
        MsgCache.pop_front();
        stage_ = Stage::Waiting;
        _stayTime = 0;
    }
    if (stage_ != Stage::Waiting && stage_ != Stage::Staying) return;
    const bool isStaying = stage_ == Stage::Staying;
    if (isStaying) _stayTime += Time::delta();
    if (!isStaying && _stayTime >= waitingTime)
        Enter();
    else if (isStaying && (_stayTime >= stayTime || (!MsgCache.empty() && _stayTime >= pushingTime)))
        Leave();
    else if (!isStaying)
        _stayTime += Time::delta();
}

void LevelTip::Fade(float alpha) {
    if (canvasGroup) InterfaceTweens::Fade(*canvasGroup, alpha, duration);
}

void LevelTip::Enter() {
    stage_ = Stage::Entering;
    const Vec3 at = _curTipText->localPosition();
    _curTipText->SetLocalPosition({-offset, at.y, at.z});
    _curTipText->sceneObject().SetActive(true);
    if (canvasGroup) canvasGroup->SetAlpha(0);
    Fade(1);
    Tweens::MoveLocalAxis(*_curTipText, 0, 0, duration).SetEase(Ease::OutSine).OnComplete([this] {
        stage_ = Stage::Staying;
        _stayTime = 0;
    });
}

void LevelTip::Leave() {
    stage_ = Stage::Leaving;
    Fade(0);
    Tweens::MoveLocalAxis(*_curTipText, 0, offset, duration).SetEase(Ease::Linear).OnComplete([this] {
        stage_ = Stage::Ready;
        _curTipText->sceneObject().SetActive(false);
    });
}

// ---- SealTip: messages that appear by scaling

void SealTip::Update() {
    if (TipState && !MsgCache.empty()) {
        msgText->SetText(MsgCache.front());
        MsgCache.pop_front();
        TipState = false;
        _curTipText->SetLocalScale(Vec3::one * scaleFactor);
        _curTipText->sceneObject().SetActive(true);
        pop_ = Tweens::Scale(*_curTipText, Vec3::one, duration).SetEase(EaseType);
        pop_.OnComplete([this] { ScaleOver = true; });
    }
    if (!ScaleOver) return;
    _stayTime += Time::delta();
    if (_stayTime >= stayTime || (!MsgCache.empty() && _stayTime >= pushingTime)) ResetTip();
}

void SealTip::ResetTip() {
    pop_.Kill();
    _stayTime = 0;
    TipState = true;
    ScaleOver = false;
    _curTipText->sceneObject().SetActive(false);
}

void SealTip::ClearMsg() {
    MsgCache.clear();
    ResetTip();
}

}  // namespace client
