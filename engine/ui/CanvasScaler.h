// Decides how large the topmost canvas's units are on this screen: pixels times a factor, a share of the screen, or
// points, 72 to an inch.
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
    float scaleFactor = 1;               // with a constant pixel size
    Vec2 referenceResolution{800, 600};  // what the screen was designed for
    ScreenMatchMode matchMode = ScreenMatchMode::MatchWidthOrHeight;
    float match = 0;  // 0 by the width, 1 by the height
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
