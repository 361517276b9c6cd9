#include "client/ui/controls/SmallMotions.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace client {

void AutoRotation::Update() {
    if (!running || EulerAngleSpeed.sqrLength() < 1e-10f) return;
    transform().SetLocalRotation(Quat::Euler(EulerAngleSpeed * Time::delta()) * transform().localRotation());
}

void UpgradeFlow::Awake() {
    StartPos = RectTransform::Of(sceneObject()).anchoredPosition();
    Show(0);
}
void UpgradeFlow::Update() {
    if (passed_ > flowTime) return;  // finished
    passed_ += Time::delta();
    Show(flowTime > 0 ? std::min(passed_ / flowTime, 1.0f) : 1);
}
void UpgradeFlow::OnDisable() {
    passed_ = 0;
    Show(0);
}

void UpgradeFlow::Show(float share) {
    RectTransform& rect = RectTransform::Of(sceneObject());
    rect.SetAnchoredPosition(StartPos + Vec2{0, flowLength * share});
    const float scale = std::lerp(startScale, endScale, share);
    rect.SetLocalScale({scale, scale, 0});
}

}  // namespace client
