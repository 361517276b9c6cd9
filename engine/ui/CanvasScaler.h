// Sets how large a unit of the topmost canvas is on the screen: a number of pixels, a share of the screen, or a point
// (1/72 inch).
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace engine {

enum class ScaleMode { ConstantPixelSize = 0, ScaleWithScreenSize = 1, ConstantPhysicalSize = 2 };
BOOST_DESCRIBE_ENUM(ScaleMode, ConstantPixelSize, ScaleWithScreenSize, ConstantPhysicalSize)
enum class ScreenMatchMode { MatchWidthOrHeight = 0, Expand = 1, Shrink = 2 };
BOOST_DESCRIBE_ENUM(ScreenMatchMode, MatchWidthOrHeight, Expand, Shrink)

class CanvasScaler : public Component {
public:
    ScaleMode scaleMode = ScaleMode::ConstantPixelSize;
    float scaleFactor = 1;               // pixels per unit, for ConstantPixelSize
    Vec2 referenceResolution{800, 600};  // the screen size for which the UI was designed
    ScreenMatchMode matchMode = ScreenMatchMode::MatchWidthOrHeight;
    float match = 0;  // 0: the UI scales with the screen's width, 1: with its height
    float referencePixelsPerUnit = 100;

    float FactorFor(const Vec2& screen) const;
    void Apply();
    void OnEnable() override { Apply(); }
    void LateUpdate() override { Apply(); }

    BOOST_DESCRIBE_CLASS(CanvasScaler, (Component),
                         (scaleMode, scaleFactor, referenceResolution, matchMode, match, referencePixelsPerUnit), (),
                         ())
};

}  // namespace engine
