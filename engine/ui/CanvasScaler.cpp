#include "engine/ui/CanvasScaler.h"

#include "engine/core/SceneObject.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/ui/Canvas.h"

namespace engine {

float CanvasScaler::FactorFor(const Vec2& screen) const {
    constexpr float pointsPerInch = 72;
    if (scaleMode == ScaleMode::ConstantPhysicalSize) return DeviceInfo::dotsPerInch / pointsPerInch;
    if (scaleMode == ScaleMode::ConstantPixelSize) return scaleFactor;
    const Vec2 ratio = screen / Max(referenceResolution, Vec2::one);
    if (matchMode == ScreenMatchMode::Expand) return std::min(ratio.x, ratio.y);
    if (matchMode == ScreenMatchMode::Shrink) return std::max(ratio.x, ratio.y);
    // Interpolates logarithms: if `match` is 0.5, a screen that is twice as wide and half as high as the reference has
    // the factor 1.
    return std::exp2(Lerp(std::log2(ratio.x), std::log2(ratio.y), match));
}

void CanvasScaler::Apply() {
    Canvas* canvas = GetComponent<Canvas>();
    if (!canvas || !canvas->activeAndEnabled() || !canvas->isRootCanvas() || canvas->kind() == CanvasKind::World)
        return;
    const float factor = FactorFor(canvas->pixelSize());
    if (factor > 0 && factor != canvas->scaleFactor()) canvas->SetScaleFactor(factor);
    canvas->SetReferencePixelsPerUnit(referencePixelsPerUnit);
}

}  // namespace engine
