#include "client/ui/transitions/tweens/SequenceTween.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void SequenceTween::Init() {
    if (std::exchange(m_hasInit, true)) return;
    _canvasGroup = &sceneObject().GetOrAddComponent<CanvasGroup>();
    home_ = RectTransform::Of(sceneObject()).anchoredPosition();
}

void SequenceTween::SetAnchoredPosition(const Vec2& pos) {
    RectTransform::Of(sceneObject()).SetAnchoredPosition(pos);
}

void SequenceTween::PlayTransition(const Vec2& target, bool ani) {
    if (!m_hasInit) return;
    StopTransition();
    if (!ani) return SetAnchoredPosition(home_);
    if (EnableTweenType != eTweenType::eMove) return;
    mEnableTweener = InterfaceTweens::MoveAnchored(RectTransform::Of(sceneObject()), target, EnableTweenDuration);
    mEnableTweener.SetEase(EnableTweenEase).SetDelay(EnableTweenDelay);
}

void SequenceTween::OnEnable() {
    if (S_Controller) S_Controller->Register(*this);
    if (IsEnableApha && _canvasGroup) _canvasGroup->SetAlpha(0);
    _onEnable = true;
}

void SequenceTween::OnDisable() {
    if (S_Controller) S_Controller->UnRegister(*this);
}

void SequenceTween::Update() {
    if (!_onEnable || !IsEnableApha || !_canvasGroup) return;
    _AphaDuration += Time::delta();
    _onEnable = _AphaDuration < AphaDuration;
    _canvasGroup->SetAlpha(_onEnable ? _AphaDuration / AphaDuration : 1);
    if (!_onEnable) _AphaDuration = 0;
}

// ---- SequenceTweenController

void SequenceTweenController::Awake() {
    std::vector<Ref<SequenceTween>> shown = std::exchange(_curList, {});  // these awoke earlier and have no places yet
    for (const Ref<SequenceTween>& each : LookupList) {
        if (!each) continue;
        if (each->hasInit() && each->activeAndEnabled()) shown.push_back(each);
        each->Init();
        each->S_Controller = this;
        _lookupPosition.push_back(each->DefaultLocalPosition());
    }
    for (const Ref<SequenceTween>& each : shown)
        if (each) Register(*each);
}

static auto OnSameObject(const SequenceTween& other) {
    return [&other](const Ref<SequenceTween>& each) { return each && &each->sceneObject() == &other.sceneObject(); };
}

void SequenceTweenController::Register(SequenceTween& ST) {
    if (std::any_of(_curList.begin(), _curList.end(), OnSameObject(ST))) return;
    _curList.push_back(&ST);
    // the column is full, so the element stays where it is until a place is free
    if (_curList.size() > _lookupPosition.size()) return;
    if (enableFixedPosition && ST.EnableTweenType == eTweenType::eMove) ST.SetAnchoredPosition(FixedAniPos);
    ST.PlayTransition(_lookupPosition[_curList.size() - 1], true);
}

void SequenceTweenController::UnRegister(SequenceTween& ST) {
    const auto found = std::find_if(_curList.begin(), _curList.end(), OnSameObject(ST));
    if (found != _curList.end()) _curList.erase(found);
    for (size_t i = 0; i < std::min(_curList.size(), _lookupPosition.size()); ++i)
        if (_curList[i]) _curList[i]->PlayTransition(_lookupPosition[i], true);
}

}  // namespace client
