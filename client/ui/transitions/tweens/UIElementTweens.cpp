#include "client/ui/transitions/tweens/UIElementTweens.h"

#include "engine/core/TransformClaim.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

UIElementTweens::UIElementTweens(SceneObject& object)
    : rect_(&RectTransform::Of(object)),
      graphic_(object.GetComponent<Graphic>()),
      group_(object.GetComponent<CanvasGroup>()) {}

void UIElementTweens::NeedGroup() {
    group_ = &rect_->sceneObject().GetOrAddComponent<CanvasGroup>();
}

Vec3 UIElementTweens::Get(eTweenType kind) const {
    auto flat = [](const Vec2& value) { return Vec3{value.x, value.y, 0}; };
    switch (kind) {
        case eTweenType::eFade:
            return {graphic_ ? graphic_->color().a : 1, 0, 0};
        case eTweenType::eFadeGroup:
            return {group_ ? group_->alpha() : 1, 0, 0};
        case eTweenType::eScale:
            return ScaleClaim::Own(*rect_);
        case eTweenType::eMove:
            return flat(rect_->anchoredPosition());
        case eTweenType::eSize:
            return flat(rect_->sizeDelta());
        case eTweenType::eRotate:
            return rect_->eulerAngles();
        case eTweenType::eNone:
            break;
    }
    return {};
}

Vec3 UIElementTweens::Home(eTweenType kind) const {
    return kind == eTweenType::eScale || kind == eTweenType::eFadeGroup ? Vec3::one : Get(kind);
}

Vec3 UIElementTweens::MovedHome(eTweenType kind, const Vec2& by, const Vec2& grown) {
    const Vec2 change = kind == eTweenType::eMove ? by : kind == eTweenType::eSize ? grown : Vec2();
    return {change.x, change.y, 0};
}

void UIElementTweens::Set(eTweenType kind, const Vec3& value) const {
    switch (kind) {
        case eTweenType::eFade:
            if (graphic_) graphic_->SetColor(graphic_->color().withAlpha(value.x));
            break;
        case eTweenType::eFadeGroup:
            if (group_) group_->SetAlpha(value.x);
            break;
        case eTweenType::eScale:
            return rect_->SetLocalScale(value);
        case eTweenType::eMove:
            return rect_->SetAnchoredPosition(value.xy());
        case eTweenType::eSize:
            return rect_->SetSizeDelta(value.xy());
        case eTweenType::eRotate:
            return rect_->SetEulerAngles(value);
        case eTweenType::eNone:
            break;
    }
}

Tween UIElementTweens::To(eTweenType kind, const Vec3& value, float seconds) const {
    switch (kind) {
        case eTweenType::eFade:
            return graphic_ ? InterfaceTweens::Fade(*graphic_, value.x, seconds) : Tween();
        case eTweenType::eFadeGroup:
            return group_ ? InterfaceTweens::Fade(*group_, value.x, seconds) : Tween();
        case eTweenType::eScale:
            return Tweens::Scale(*rect_, value, seconds);
        case eTweenType::eMove:
            return InterfaceTweens::MoveAnchored(*rect_, value.xy(), seconds);
        case eTweenType::eSize:
            return InterfaceTweens::Resize(*rect_, value.xy(), seconds);
        case eTweenType::eRotate:
            return Tweens::Rotate(*rect_, value, seconds);
        case eTweenType::eNone:
            break;
    }
    return {};
}

}  // namespace client
