#include "engine/ui/layout/ContentSizeFitter.h"

#include "engine/core/SceneObject.h"

namespace engine {

void ContentSizeFitter::Arrange(int axis) {
    const FitMode mode = axis == 0 ? horizontalFit : verticalFit;
    if (mode == FitMode::Unconstrained) return;
    RectTransform& rect = RectTransform::Of(sceneObject());
    const LayoutSize size = Layout::SizeOf(rect, axis);
    rect.SetSize(axis, mode == FitMode::MinSize ? size.min : size.preferred);
}

void ContentSizeFitter::RectChanged() {
    if (!Layout::running()) Changed();
}

void ContentSizeFitter::OnEnable() {
    RectTransform& rect = RectTransform::Of(sceneObject());
    rect.roles.fitter = this;
    rect.AddListener(this);
    Changed();
}
void ContentSizeFitter::OnDisable() {
    RectTransform& rect = RectTransform::Of(sceneObject());
    RectTransform::Leave(rect.roles.fitter, *this);
    rect.RemoveListener(this);
}

}  // namespace engine
