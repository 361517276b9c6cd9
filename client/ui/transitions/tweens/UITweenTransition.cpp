#include "client/ui/transitions/tweens/UITweenTransition.h"

namespace client {

void UITweenTransition::Initialize() {
    if (element_) return;
    element_.emplace(sceneObject());
    int kinds = 0;
    for (const UITweenTransitionData& each : m_DataEntry)
        if (each.Config) kinds |= int(each.Config->TweenType);
    for (const UITweenTransitionData& each : m_DataExit) {
        if (!each.Config || each.Config->TweenType == eTweenType::eNone) continue;
        kinds |= int(each.Config->TweenType);
        killTime_ = each.Config->TweenDuration + each.Delay;
    }
    if (kinds & int(eTweenType::eFadeGroup)) element_->NeedGroup();
    for (int kind = 1; kind <= int(eTweenType::eRotate); kind *= 2)
        if (kinds & kind) initial_.emplace_back(eTweenType(kind), element_->Get(eTweenType(kind)));
    initialSize_ = element_->Get(eTweenType::eSize);
    m_Runner.resize(std::max(m_DataEntry.size(), m_DataExit.size()));
}

// Returns the value at rest. eFade uses the group's alpha if eFadeGroup is used, too; the scale is always 1.
Vec3 UITweenTransition::Initial(eTweenType kind) const {
    if (kind == eTweenType::eScale) return Vec3::one;
    const bool fades = kind == eTweenType::eFade;
    for (const auto& [known, value] : initial_)
        if (fades && known == eTweenType::eFadeGroup) return value;
    for (const auto& [known, value] : initial_)
        if (known == kind) return value;
    return {};
}

Vec3 UITweenTransition::GetOffsetPosition(const Vec3& config) const {
    auto isShare = [](float value) { return value != 0 && std::abs(value) < 5; };
    if (!isShare(config.x) && !isShare(config.y)) return config;
    const Vec3 home = Initial(eTweenType::eMove);
    return {home.x + config.x * (isShare(config.x) ? initialSize_.x : 1),
            home.y + config.y * (isShare(config.y) ? initialSize_.y : 1), config.z};
}

void UITweenTransition::Move(const std::vector<UITweenTransitionData>& list, int index, bool isEntry) {
    if (!element_ || index < 0 || size_t(index) >= m_Runner.size()) return;
    Runner& runner = m_Runner[size_t(index)];
    std::exchange(runner, {}).tween.Kill();
    const UITweenTransitionConfig* config = size_t(index) < list.size() ? list[size_t(index)].Config.get() : nullptr;
    if (!config) return;
    const eTweenType kind = config->TweenType;
    const bool fades = kind == eTweenType::eFade || kind == eTweenType::eFadeGroup;
    Vec3 away = fades                       ? Vec3::zero
                : kind == eTweenType::eMove ? GetOffsetPosition(config->TweenValue)
                                            : config->TweenValue;
    if (isEntry) {
        element_->Set(kind, away);
    } else if (kind == eTweenType::eScale) {
        element_->Set(kind, Vec3::one);
        away = Vec3::zero;
    }
    runner = {element_->To(kind, isEntry ? Initial(kind) : away, config->TweenDuration),
              isEntry ? kind : eTweenType::eNone};
    runner.tween.SetEase(config->TweenEase).SetDelay(std::max(list[size_t(index)].Delay, 0.0f));
}

void UITweenTransition::EntryTransition() {
    StopTransition();
    for (size_t i = 0; i < m_DataEntry.size(); ++i) OnEntryTransition(int(i));
}

void UITweenTransition::ExitTransition() {
    StopTween();
    for (size_t i = 0; i < m_DataExit.size(); ++i) OnExitTransition(int(i));
}

void UITweenTransition::StopTransition() {
    StopTween();
    if (!element_) return;
    for (const auto& [kind, value] : initial_) element_->Set(kind, Initial(kind));
}

void UITweenTransition::StopTween() {
    for (Runner& each : m_Runner) std::exchange(each, {}).tween.Kill();
}

void UITweenTransition::MoveHome(const Vec2& by, const Vec2& grown) {
    for (auto& [kind, value] : initial_) value += UIElementTweens::MovedHome(kind, by, grown);
    initialSize_ += {grown.x, grown.y, 0};
    for (Runner& each : m_Runner)
        if (each.homeward != eTweenType::eNone) UIElementTweens::Redirect(each.tween, Initial(each.homeward));
}

}  // namespace client
