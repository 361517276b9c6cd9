#include "client/hud/boss/CSGUIBossHPBar.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Time.h"
#include "engine/text/Format.h"

namespace client {

template <class T>
static Ref<T> Below(const Ref<Slider>& slider, Ref<RectTransform> Slider::* part) {
    RectTransform* root = slider ? ((*slider).*part).get() : nullptr;
    return root ? root->sceneObject().GetComponentInChildren<T>(true) : nullptr;
}

void CSGUIBossHPBar::Awake() {
    m_TopImage = Below<UIImage>(m_Top, &Slider::fillRect);
    m_SlowImage = Below<UIImage>(m_Slow, &Slider::fillRect);
    m_BottomImage = Below<UIImage>(m_Bottom, &Slider::fillRect);
    m_HandleImageCanvasGroup = Below<CanvasGroup>(m_Top, &Slider::handleRect);
    m_SlowHandleImageCanvasGroup = Below<CanvasGroup>(m_Slow, &Slider::handleRect);
    if (m_MaxHP > 0) UpdateValue();  // InitValue was called before Awake
    MsgDispatcher::AddEventListener(GlobalEventType::UIBOSSHP_IsShock, {this, &CSGUIBossHPBar::UpdateShockAni});
}
void CSGUIBossHPBar::OnDestroy() {
    m_Tweener.Kill();
    m_HpNumTweener.Kill();
    MsgDispatcher::RemoveEventListener(GlobalEventType::UIBOSSHP_IsShock, {this, &CSGUIBossHPBar::UpdateShockAni});
}

// ---- setting the value

void CSGUIBossHPBar::InitValue(double val, double maxVal, int slices) {
    m_CurrentHP = m_TargetHP = val;
    m_MaxHP = maxVal;
    m_Slices = std::max(slices, 1);
    m_Direction = Direction::None;
    rest_ = 0;
    if (m_Top->handleRect) m_Top->handleRect->SetLocalScale({-1, 1, 1});
    UpdateValue();
    m_Slow->SetValue(m_Top->value());
    HpCount_ = SlicesLeft();
    UpdateCountText();
}

void CSGUIBossHPBar::SetValue(double val, double maxVal, bool isSpeed, double speedVal, bool isShock) {
    if (isShock && val < m_TargetHP) UpdateShockAni();
    m_TargetHP = val;
    m_MaxHP = maxVal;
    if (val != m_CurrentHP) {
        const bool falls = val < m_CurrentHP;
        m_Direction = falls ? Direction::Decrease : Direction::Increase;
        if (m_Top->handleRect) m_Top->handleRect->SetLocalScale({falls ? -1.0f : 1.0f, 1, 1});
    }
    // The larger the loss, the faster the bar moves.
    const double blow = m_CurrentHP > 0 ? m_HPDeltaMaxPercent * (m_CurrentHP - m_TargetHP) / m_CurrentHP : 0;
    m_HPSpeed = sliceHP() * std::max(blow, isSpeed ? speedVal / m_Slices : double(m_HPDeltaMinPercent));
    RemainAnimation();
}

int CSGUIBossHPBar::SlicesLeft() const {
    const double slices = m_MaxHP > 0 ? std::ceil(float(m_CurrentHP / m_MaxHP * m_Slices)) : 0;
    return int(std::min(std::max(0.0, slices), double(m_Slices)));
}

float CSGUIBossHPBar::TopFill() const {
    if (m_CurrentHP <= 0 || m_MaxHP <= 0) return 0;
    const auto slices = float(m_CurrentHP / m_MaxHP * m_Slices);  // rounded as in SlicesLeft
    const float part = slices - std::floor(slices);
    return part == 0 ? 1 : part;
}

// ---- each frame

void CSGUIBossHPBar::LateUpdate() {
    if (m_Direction != Direction::None) Run();
    RemainAnimation();
}

void CSGUIBossHPBar::Run() {
    rest_ += m_HPSpeed * double(Time::delta());
    const double step = std::floor(rest_);
    rest_ -= step;
    const bool falls = m_Direction == Direction::Decrease;
    m_CurrentHP += falls ? -step : step;
    if (falls ? m_CurrentHP <= m_TargetHP : m_CurrentHP >= m_TargetHP) {
        m_CurrentHP = m_TargetHP;
        m_Direction = Direction::None;
        rest_ = 0;
    }
    UpdateValue();
    UpdateCountText();
}

// Shows the present health. When a slice is used up, the top slider takes the colour of the slice behind it.
void CSGUIBossHPBar::UpdateValue() {
    const auto slice = size_t(std::max(SlicesLeft(), 0)), colors = progressBarSprite.size();
    if (colors > 0) {
        Sprite* next = progressBarSprite[slice % colors].get();
        Sprite* present = progressBarSprite[(slice + 1) % colors].get();
        if (m_BottomImage) m_BottomImage->SetOverrideSprite(next);
        if (m_TopImage) m_TopImage->SetOverrideSprite(present);
        if (m_SlowImage) m_SlowImage->SetOverrideSprite(present);
    }
    if (m_Bottom) m_Bottom->sceneObject().SetActive(m_CurrentHP > sliceHP());
    const float fill = TopFill();
    ShowHandle(m_HandleImageCanvasGroup, fill);
    m_Top->SetValue(fill);
}
void CSGUIBossHPBar::ShowHandle(const Ref<CanvasGroup>& handle, float fill) const {
    if (handle) handle->SetAlpha(m_HandleAlphaCurve.Evaluate(fill));
}

void CSGUIBossHPBar::UpdateCountText() {
    const int count = SlicesLeft();
    const bool falls = count < std::exchange(HpCount_, count);
    m_OnCountChange.Fire(FormatText(m_CountFormat, count));
    if (falls) UpdateHpTextAni();
}

// The slow slider shows the health that was just lost: it sinks to the value of the top slider, at a speed of one full
// slider length per second.
void CSGUIBossHPBar::RemainAnimation() {
    const float top = m_Top->value(), slow = m_Slow->value();
    const bool trails = m_Direction != Direction::Increase && slow >= top;
    m_Slow->transform().SetLocalScale(trails ? Vec3::one : Vec3::zero);
    if (!trails) return m_Slow->SetValue(m_Direction == Direction::Increase ? top : 1);
    m_Slow->SetValue(std::max(top, slow - Time::delta()));
    ShowHandle(m_SlowHandleImageCanvasGroup, m_Slow->value());
}

// ---- reactions to hits

void CSGUIBossHPBar::UpdateHpTextAni() {
    if (!m_HpCount || m_HpNumTweener.isActive()) return;
    Transform& number = m_HpCount->transform();
    m_HpNumTweener = Tweens::Scale(number, {2, 2, 1}, 0.05f).SetLoops(2, LoopType::Yoyo);
    m_HpNumTweener.OnComplete([&number] { number.SetLocalScale(Vec3::one); });
}

void CSGUIBossHPBar::UpdateShockAni(const std::vector<Variant>&) {
    if (m_ShakeRoot && !m_Tweener.isActive()) TestShake();
}
void CSGUIBossHPBar::TestShake() {
    if (!m_ShakeRoot) return;
    m_Tweener.Complete();
    m_Tweener = Tweens::Shake(*m_ShakeRoot, Tweens::Channel::LocalPosition, {m_ShakeStrength, m_ShakeStrength, 0},
                              m_ShakeDuration, m_ShakeVibrato, float(m_ShakeRandomness));
}

}  // namespace client
