// Darkens the screen except for a hole that closes in on one element. It lies on an image whose material draws the
// mask, by the properties "_MaskRect" (left, bottom, right, top in screen pixels), "_ShowMask" and "_Scale". It doesn't
// affect touches.
//
//     mask:MaskDotweenStartFromTarget(button, -8, -8, 8, 8)     -- with a margin of 8 pixels
#pragma once

#include "client/Common.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Seen.h"
#include "engine/ui/UIImage.h"

namespace client {

class NewBieGuideMask : public Component {
public:
    // Path of the canvas whose camera shows the elements.
    std::string m_CanvasLayerName = "GUI_ROOT/UICamera/ModelTipOnUITopContain/Canvas_ModelTipOnUITopLayer";
    Ref<Canvas> m_Canvas;
    Ref<RectTransform> Target;

    bool IsStart() const { return start; }
    float GetScale() const { return scale; }
    // Shows the hole around `Target` at once, without animation. The four numbers are added to the positions of the
    // hole's edges, in pixels.
    void ShowTargetArea(float lef, float top, float right, float bottom);
    void MaskDotweenStart(float lef, float top, float right, float bottom);
    void MaskDotweenStartFromTarget(RectTransform* target, float lef, float top, float right, float bottom);
    void MaskDotweenEnd();
    void GetTargetArea(RectTransform* target, float lef, float top, float right, float bottom);
    void SetRect(float lef, float top, float right, float bottom);

    void Awake() override;
    void OnEnable() override;
    void FixedUpdate() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(NewBieGuideMask, (Component),
                         (m_CanvasLayerName, m_Canvas, Target, IsStart, GetScale, ShowTargetArea, MaskDotweenStart,
                          MaskDotweenStartFromTarget, MaskDotweenEnd),
                         (), ())

private:
    void ShowScale(float value);
    Strong<Material> m_Material;
    float scale = 0;
    bool start = false;
    // pixels added to the left, top, right and bottom edge of the hole; empty until the hole is first placed
    std::optional<Vec4> air_;
    Seen<uint32_t, Vec2, Vec2> placed_;  // the element's version and size, and the screen size, of the last update
};

}  // namespace client
