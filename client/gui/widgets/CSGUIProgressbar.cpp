#include "client/gui/widgets/CSGUIProgressbar.h"

#include "engine/core/Attempt.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// ---- value

void CSGUIProgressbarBase::SetValue(int value) {
    _value = std::clamp(value, 0, std::max(Max, 0));
    Stop();
    UpdateProgressbar();
}

void CSGUIProgressbarBase::Begin(int end, float from, float delta) {
    transform().SetLocalScale(Vec3::one);
    AnimationEndValue = end;
    AnimationValue = from;
    AnimationDeltaValue = delta;
    SetEnabled(true);
}

void CSGUIProgressbarBase::Animate(int targetValue, float delay) {
    if (_value < 0) return SetValue(targetValue);
    const int target = std::clamp(targetValue, 0, std::max(Max, 0));
    const float pace = Speed * float(Max);
    if (target == _value) return Stop();
    if (!(pace > 0)) return SetValue(target);
    AnimationDelay = delay;
    AnimationDelayDelta = 0;
    Begin(target, float(_value), _value < target ? pace : -pace);
}

void CSGUIProgressbarBase::AnimateDuation(int start, int end, float duration) {
    if (!(duration > 0) || start == end) return Arrive(end, end > start);
    _value = start;
    Begin(end, float(start), float(end - start) / duration);
}

void CSGUIProgressbarBase::Update() {
    if (AnimationDeltaValue == 0) return Stop();  // the bar is new, and no animation has been started yet
    if (AnimationDelay > 0 && (AnimationDelayDelta += Time::delta()) < AnimationDelay) return;
    AnimationValue += AnimationDeltaValue * Time::delta();
    const int reached = ToInt(std::floor(AnimationValue));
    if (reached == _value) return;
    const bool rises = AnimationDeltaValue > 0;
    if (rises ? reached >= AnimationEndValue : reached <= AnimationEndValue) return Arrive(AnimationEndValue, rises);
    _value = reached;
    UpdateProgressbar();
}

// Ends the animation before notifying the listeners, since they may start the next one.
void CSGUIProgressbarBase::Arrive(int end, bool rises) {
    _value = end;
    Stop();
    UpdateProgressbar();
    const std::function<void()> slow = !rises && speedType == eSpeedType::ESlow ? m_SlowFinished : nullptr;
    OnAnimateFinish.Invoke();
    if (slow) slow();
}

// ---- visibility

void CSGUIProgressbarBase::Fade(eFading type, float dur, float delay, float targetValue) {
    m_Fading = type;
    if (!AlphaController) return;
    if (type == eFading::eOut) AlphaController->SetAlpha(1);
    m_FadeTween.Kill();
    m_FadeTween = InterfaceTweens::Fade(*AlphaController, targetValue, dur);
    m_FadeTween.SetDelay(delay).OnComplete([this] { OnFadeComplete(); });
}

void CSGUIProgressbarBase::OnFadeComplete() {
    if (std::exchange(m_Fading, eFading::eNone) == eFading::eOut) {
        transform().SetLocalScale(Vec3::zero);
        m_IsVisible = false;
    }
    if (const auto call = OnFadeoutFinish) call();
}

void CSGUIProgressbarBase::CancelFadeout() {
    if (!AlphaController) return;
    m_FadeTween.Kill();
    AlphaController->SetAlpha(1);
}
void CSGUIProgressbarBase::ShowSelf() {
    m_IsVisible = true;
    transform().SetLocalScale(Vec3::one);
}
void CSGUIProgressbarBase::HideSelf() {
    m_IsVisible = false;
    CancelFadeout();
    m_Fading = eFading::eNone;
    transform().SetLocalScale(Vec3::zero);
}
void CSGUIProgressbarBase::Forget() {
    OnValueChanged = nullptr;
    m_SlowFinished = nullptr;
    SetValue(0);
    _value = -1;
}

// ---- CSGUIProgressbar

void CSGUIProgressbar::UpdateProgressbar() {
    const float share = Max > 0 ? float(Value()) / float(Max) : 0;
    if (progressImage) progressImage->SetFillAmount(share);
    if (const auto call = OnValueChanged)
        Attempt("OnValueChanged of a progress bar", [&] { call(progressText.get(), share, ProgressTextValue); });
}
void CSGUIProgressbar::SetFullMode(bool full) {
    if (progressSprite && fullSprite) SetProgressImage(full ? fullSprite.get() : progressSprite.get());
}
void CSGUIProgressbar::SetProgressImage(Sprite* sprite) {
    if (progressImage) progressImage->SetSprite(sprite);
}

// ---- CSGUIProgressbarMultiLayer

void CSGUIProgressbarMultiLayer::Awake() {
    if (SubLayerCSGUIProgressbar) SubLayerCSGUIProgressbar->speedType = eSpeedType::ESlow;
}
void CSGUIProgressbarMultiLayer::SetIndex(int index) {
    if (indexText) indexText->SetText(std::to_string(index));
}
void CSGUIProgressbarMultiLayer::SetValue(int value) {
    if (SubLayerCSGUIProgressbar) SubLayerCSGUIProgressbar->SetValue(value);
    CSGUIProgressbar::SetValue(value);
}
void CSGUIProgressbarMultiLayer::Animate(int targetValue, float delay) {
    if (SubLayerCSGUIProgressbar)
        SubLayerCSGUIProgressbar->Animate(targetValue, delay == -1 ? m_SubProgressbarDelay : delay);
    CSGUIProgressbar::Animate(targetValue, -1);
}
void CSGUIProgressbarMultiLayer::AnimateDuation(int start, int end, float duration) {
    if (SubLayerCSGUIProgressbar) SubLayerCSGUIProgressbar->AnimateDuation(start, end, duration);
    CSGUIProgressbar::AnimateDuation(start, end, duration);
}
void CSGUIProgressbarMultiLayer::ReverseProcess() {
    if (SubLayerCSGUIProgressbar) SubLayerCSGUIProgressbar->ReverseProcess();
    SetValue(100);
}
void CSGUIProgressbarMultiLayer::SetSlowBarProcessFinishedDelegate(std::function<void()> call) {
    if (SubLayerCSGUIProgressbar) SubLayerCSGUIProgressbar->SetSlowBarProcessFinishedDelegate(call);
    CSGUIProgressbar::SetSlowBarProcessFinishedDelegate(std::move(call));
}

}  // namespace client
