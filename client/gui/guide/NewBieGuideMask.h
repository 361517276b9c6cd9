// Darkens the screen but for a hole over one element, which closes in on it. It stands on an image whose material draws
// that: "_MaskRect" (left, bottom, right, top in screen pixels), "_ShowMask", "_Scale". Touches are no business of it.
//
//     mask:MaskDotweenStartFromTarget(button, -8, -8, 8, 8)     -- 8 pixels of air on each side
#pragma once

#include "client/Common.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Seen.h"
#include "engine/ui/UIImage.h"

namespace client {

class NewBieGuideMask : public Component {
public:
    // Whose camera shows the elements.
    std::string m_CanvasLayerName = "GUI_ROOT/UICamera/ModelTipOnUITopContain/Canvas_ModelTipOnUITopLayer";
    Ref<Canvas> m_Canvas;
    Ref<RectTransform> Target;

    bool IsStart() const { return start; }
    float GetScale() const { return scale; }
    // At once. The four numbers move the edges of the hole.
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
    std::optional<Vec4> air_;      // around the element that was shown last
    Seen<uint32_t, Vec2> placed_;  // its version then, and the screen
};

}  // namespace client
