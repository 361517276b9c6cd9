/*
 * Registers the components of the UI module, and Sprite, under the names by which they are known
 * as data. An entry can list fields by their member names with Saved, and can bind a public name
 * to a getter and a setter with Property. Because a property writes through the setter, a change
 * made by name has the same effects as one made in code. The work is split by topic, and
 * RegisterInterfaceTypes runs the parts.
 */
#include "engine/ui/InterfaceTypes.h"

#include "engine/core/SceneObject.h"
#include "engine/input/Gestures.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/immediate/ImmediateDrawer.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextEffects.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "engine/ui/text/TextMeshRenderer.h"

namespace engine {

// Registers what positions, groups and clips UI objects. For RectTransform and CanvasGroup, the
// saved fields are also the properties; Canvas has saved fields but no properties here.
static void RegisterPlaces() {
    Register<RectTransform>("engine.RectTransform")
        .Saved("anchorMin_", "anchorMax_", "pivot_", "anchoredPosition_", "sizeDelta_")
        .Property<&RectTransform::anchoredPosition, &RectTransform::SetAnchoredPosition>("anchoredPosition")
        .Property<&RectTransform::sizeDelta, &RectTransform::SetSizeDelta>("sizeDelta")
        .Property<&RectTransform::anchorMin, &RectTransform::SetAnchorMin>("anchorMin")
        .Property<&RectTransform::anchorMax, &RectTransform::SetAnchorMax>("anchorMax")
        .Property<&RectTransform::pivot, &RectTransform::SetPivot>("pivot");
    Register<Canvas>("engine.Canvas")
        .Saved("kind_", "camera_", "planeDistance_", "overrideSorting_", "sortingOrder_", "sortingLayer_",
               "scaleFactor_", "referencePixelsPerUnit_");
    Register<CanvasScaler>("engine.CanvasScaler");
    Register<CanvasGroup>("engine.CanvasGroup")
        .Saved("alpha_", "interactable_", "ignoreParentGroups_")
        .Property<&CanvasGroup::ignoreParentGroups, &CanvasGroup::SetIgnoreParentGroups>("ignoreParentGroups")
        .Property<&CanvasGroup::alpha, &CanvasGroup::SetAlpha>("alpha")
        .Property<&CanvasGroup::interactable, &CanvasGroup::SetInteractable>("interactable");
    Register<RectMask>("engine.RectMask");
    // This class is abstract, since OnGUI is pure virtual, so the entry stands for a base and no
    // object can be made from it directly.
    Register<ImmediateDrawer>("engine.ImmediateDrawer");
    Register<TweenAnimation>("engine.TweenAnimation");
}

// These entries consist of a name alone: no saved fields or properties are added here for layout
// components.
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
    // The saved names must match the members listed in Graphic's class description, color_ and
    // material_. The tint isn't among them. Writing the property "color" goes through SetColor,
    // which compares the bytes and, if they differ, lists the graphic for a rebuild; writing the
    // same colour costs no mesh.
    Register<Graphic>("engine.Graphic")
        .Saved("color_", "material_")
        .Property<&Graphic::color, &Graphic::SetColor>("color");
    // The registered name is "engine.Image", although the class is UIImage, so data must use the
    // former.
    Register<UIImage>("engine.Image")
        .Saved("sprite_", "type_", "preserveAspect_", "fillCenter_", "fillMethod_", "fillOrigin_", "fillClockwise_",
               "fillAmount_")
        .Property<&UIImage::fillAmount, &UIImage::SetFillAmount>("fillAmount");
    Register<RawImage>("engine.RawImage").Saved("texture_", "uvRect_");
}

// Text and TextMesh each save their own set of fields, with different names for similar settings,
// such as horizontalOverflow_ in one and overflowMode_ in the other. Of these types only Text gets
// a property here.
static void RegisterTexts() {
    Register<Text>("engine.Text")
        .Saved("text_", "font_", "fontSize_", "fontStyle_", "richText_", "lineSpacing_", "alignment_",
               "horizontalOverflow_", "verticalOverflow_", "bestFit_", "minSize_", "maxSize_")
        .Property<&Text::text, &Text::SetText>("text");
    Register<Shadow>("engine.Shadow").Saved("color_", "distance_");
    Register<Outline>("engine.Outline");
    Register<TextMesh>("engine.TextMesh")
        .Saved("text_", "font_", "fontSize_", "lineSpacing_", "alignment_", "wordWrapping_", "richText_",
               "overflowMode_", "pageToDisplay_", "spriteAtlas_", "sharedMaterial_");
    Register<TextMeshGraphic>("engine.TextMeshGraphic");
    Register<TextMeshRenderer>("engine.TextMeshRenderer").Saved("color_");
    Register<TextMeshPart>("engine.TextMeshPart");
}

static void RegisterControls() {
    // The only registration here that also sets an order, taken from the class's own constant.
    Register<EventSystem>("engine.EventSystem").Order(EventSystem::order);
    Register<GraphicRaycaster>("engine.GraphicRaycaster");
    Register<Gestures>("engine.Gestures");
    Register<Selectable>("engine.Selectable")
        .Saved("interactable_")
        .Property<&Selectable::interactable, &Selectable::SetInteractable>("interactable");
    Register<Button>("engine.Button");
    // The property goes through SetIsOn rather than to the field isOn_, so switching by name runs
    // the same code as switching by a call.
    Register<Toggle>("engine.Toggle").Saved("isOn_", "group_").Property<&Toggle::isOn, &Toggle::SetIsOn>("isOn");
    Register<ToggleGroup>("engine.ToggleGroup");
    // The limits and the direction are saved but aren't properties; by name, only the value can be
    // changed, through SetValue.
    Register<Slider>("engine.Slider")
        .Saved("value_", "minValue_", "maxValue_", "wholeNumbers_", "direction_")
        .Property<&Slider::value, &Slider::SetValue>("value");
    // Saved fields alone: unlike for Slider, no property for the value is bound here.
    Register<Scrollbar>("engine.Scrollbar").Saved("value_", "size_");
    Register<ScrollRect>("engine.ScrollRect");
    Register<InputField>("engine.InputField").Saved("text_").Property<&InputField::text, &InputField::SetText>("text");
    Register<InputMarks>("engine.InputMarks");
    Register<Dropdown>("engine.Dropdown").Saved("value_").Property<&Dropdown::value, &Dropdown::SetValue>("value");
    Register<ListCell>("engine.ListCell");
    Register<RecyclingList>("engine.RecyclingList");
    Register<OnScreenStick>("engine.OnScreenStick");
}

// InstallInterface calls this first, before the asset kinds and the default materials. SpriteAtlas
// and Font aren't registered here but in AddInterfaceKinds, together with their loaders.
void RegisterInterfaceTypes() {
    RegisterPlaces();
    RegisterLayout();
    RegisterGraphics();
    RegisterTexts();
    RegisterControls();
}

}  // namespace engine
