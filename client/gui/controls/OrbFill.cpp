#include "client/gui/controls/OrbFill.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void OrbFill::Awake() {
    if (!liquid) liquid = GetComponent<UIImage>();
    if (liquid && !isSet_) target_ = liquid->fillAmount();
    Show(target_);
}

void OrbFill::SetFill(float share) {
    isSet_ = true;
    target_ = share > 0 ? std::min(share, 1.0f) : 0;  // turns NaN into 0
    SetEnabled(true);
}

void OrbFill::Update() {
    const float step = Speed > 0 ? Speed * Time::delta() : 1;
    Show(level_ + std::clamp(target_ - level_, -step, step));
    if (level_ == target_) SetEnabled(false);
}

void OrbFill::Show(float level) {
    level_ = level;
    if (!liquid) return;
    liquid->SetFillAmount(level);
    if (!surface) return;
    const Vec2& size = liquid->rectTransform().size();
    surface->SetAnchors({0.5f, 0}, {0.5f, 0});
    surface->SetAnchoredPosition({0, size.y * level});
    surface->SetSizeDelta({size.x * 2 * std::sqrt(level * (1 - level)), surface->sizeDelta().y});
}

}  // namespace client
