#include "engine/ui/InterfaceTypes.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

static void RegisterPlaces() {
    Register<RectTransform>("engine.RectTransform")
        .Saved("anchorMin_", "anchorMax_", "pivot_", "anchoredPosition_", "sizeDelta_")
        .Property<&RectTransform::anchoredPosition, &RectTransform::SetAnchoredPosition>("anchoredPosition")
        .Property<&RectTransform::sizeDelta, &RectTransform::SetSizeDelta>("sizeDelta")
        .Property<&RectTransform::anchorMin, &RectTransform::SetAnchorMin>("anchorMin")
        .Property<&RectTransform::anchorMax, &RectTransform::SetAnchorMax>("anchorMax")
        .Property<&RectTransform::pivot, &RectTransform::SetPivot>("pivot");
    Register<Canvas>("engine.Canvas")
        .Saved("kind_", "camera_", "planeDistance_", "overrideSorting_", "sortingOrder_", "sortingLayer_", "scaleFactor_", "referencePixelsPerUnit_");
    Register<CanvasScaler>("engine.CanvasScaler");
    Register<CanvasGroup>("engine.CanvasGroup").Saved("alpha_").Property<&CanvasGroup::alpha, &CanvasGroup::SetAlpha>("alpha");
    Register<RectMask>("engine.RectMask");
}

static void RegisterLayout() {
    Register<LayoutElement>("engine.LayoutElement");
    Register<ContentSizeFitter>("engine.ContentSizeFitter");
    Register<LayoutGroup>("engine.LayoutGroup");
    Register<LineLayoutGroup>("engine.LineLayoutGroup");
    Register<HorizontalLayoutGroup>("engine.HorizontalLayoutGroup");
    Register<VerticalLayoutGroup>("engine.VerticalLayoutGroup");
    Register<GridLayoutGroup>("engine.GridLayoutGroup");
}

static void RegisterGraphics() {
    Register<Sprite>("engine.Sprite");
    Register<Graphic>("engine.Graphic").Saved("color_", "material_").Property<&Graphic::color, &Graphic::SetColor>("color");
    Register<UIImage>("engine.Image")
        .Saved("sprite_", "type_", "preserveAspect_", "fillCenter_", "fillMethod_", "fillOrigin_", "fillClockwise_", "fillAmount_")
        .Property<&UIImage::fillAmount, &UIImage::SetFillAmount>("fillAmount");
    Register<RawImage>("engine.RawImage").Saved("texture_", "uvRect_");
}

void RegisterInterfaceTypes() {
    RegisterPlaces();
    RegisterLayout();
    RegisterGraphics();
}

}  // namespace engine
