// The functions by which scripts control the children of a widget.
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/display/NumberScroll.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"

namespace client {

// ---- position and size

void CSGUIWidgetBase::SetChildLocalPos(int index, int x, int y) {
    // Sets z to 0, whatever depth the child had.
    Child(index).SetLocalPosition({float(x), float(y), 0});
}
void CSGUIWidgetBase::SetChildAnchoredPos(int index, int x, int y) {
    Rectangle(index).SetAnchoredPosition({float(x), float(y)});
}
void CSGUIWidgetBase::SetChildScale(int index, float scale) {
    Child(index).SetLocalScale(Vec3::one * scale);
}
void CSGUIWidgetBase::SetChildAnchors(int index, float xAnchors, float yAnchors, float xPivot, float yPivot) {
    RectTransform& child = Rectangle(index);
    // Both anchors get the same point, so the child's size doesn't follow its parent's.
    child.SetAnchors({xAnchors, yAnchors}, {xAnchors, yAnchors});
    child.SetPivot({xPivot, yPivot});
    // Puts the pivot exactly on the anchor point. With 0.5 and 1 for both, the middle of the
    // child's top edge lies on the middle of the parent's.
    child.SetAnchoredPosition({});
}
// Changes only the tree: ChildTransformArray stays as it is, so both children keep their indexes.
void CSGUIWidgetBase::SwitchChildParent(int i0, int i1, bool flag) {
    Child(i0).SetParent(&Child(i1), flag ? Placement::World : Placement::Local);
}
// Any negative index renames the widget itself, so -2 doesn't mean the parent here.
void CSGUIWidgetBase::SetChildNameByIndex(int index, const std::string& name) {
    (index < 0 ? sceneObject() : Child(index).sceneObject()).SetName(name);
}
void CSGUIWidgetBase::SetChildCanvasLayerOrder(int index, int order) {
    // The canvas must be on the child itself, as Needed doesn't search the objects below it.
    Needed<Canvas>(index).SetSortingOrder(order);
}

// ---- visibility, images and icons

void CSGUIWidgetBase::SetChildActive(int index, bool active) {
    Child(index).sceneObject().SetActive(active);
}
void CSGUIWidgetBase::SetChildImageActive(int index, bool active) {
    // looked up first, since an item icon creates a missing child here
    const Ref<SceneObject> child = &Child(index).sceneObject();
    SetChildActive(index, active);
    // Done for both values of `active`. The child is checked again because SetChildActive is
    // virtual and can run other code that removes it.
    if (child) spriteLoader().TryStopLoadIcon(*child);
}
void CSGUIWidgetBase::SetChildIcon(int index, const std::string& iconname, bool native, bool loadFinishActive) {
    // An empty name keeps the present icon, and the child isn't even looked up, so a missing one
    // causes no error.
    if (!iconname.empty()) SetSpriteAtlas(&Child(index).sceneObject(), iconname, native, loadFinishActive);
}
void CSGUIWidgetBase::SetChildIconAlpha(int index, float alpah) {
    Image(index).SetColor(Image(index).color().withAlpha(alpah));
}
void CSGUIWidgetBase::SetChildColor(int index, const Color& color) {
    // Takes the graphic on the child itself, be it an image or a text, whereas SetChildIconColor
    // uses the image that GetChildImage finds.
    Needed<Graphic>(index).SetColor(color);
}
void CSGUIWidgetBase::SetChildCSImageIcon(int index, const std::string& icon, bool setNative) {
    CSGUIImage& image = Needed<CSGUIImage>(index);
    // Set before SetIcon, so that the flag already applies to the new icon.
    image.IsSetNativeSize = setNative;
    image.SetIcon(icon);
}
void CSGUIWidgetBase::SetChildCSImageSprite(int index, const std::string& abname, const std::string& asset) {
    Needed<CSGUIImage>(index).SetSprite(abname, asset);
}

// Applies an entry of a set of sprite materials to the child's image. `id` 0 selects the widget's own set, any other id
// a set of its group.
void CSGUIWidgetBase::SetChildSpriteMaterial(int index, int id, int matIndex, bool native) {
    UIImage& image = Image(index);
    // Without the matching set the image keeps its sprite, yet `native` still resizes it.
    if (id != 0 && m_CSGUISpriteMaterialGroup) m_CSGUISpriteMaterialGroup->Apply(id, matIndex, image);
    if (id == 0 && m_SpriteMaterial) m_SpriteMaterial->Apply(matIndex, image);
    if (native) image.SetNativeSize();
}
void CSGUIWidgetBase::SetChildSpriteMaterialByName(int index, const std::string& name, bool native) {
    // A missing set is logged here, while SetChildSpriteMaterial passes over it silently.
    if (!m_SpriteMaterial) return LogError("没有SpriteMaterial图片组");
    m_SpriteMaterial->Apply(name, Image(index));
    if (native) Image(index).SetNativeSize();
}
void CSGUIWidgetBase::SetChildSpriteMaterialGroup(int index, const std::string& id, int matIndex, bool native) {
    SetSpriteMaterialGroup(id, matIndex, Image(index));
    if (native) Image(index).SetNativeSize();
}

void CSGUIWidgetBase::SetSpriteAtlas(SceneObject* obj, const std::string& iconPath, bool nativeSize,
                                     bool loadFinishActive) {
    // Only the object's own image counts. A child whose image lies deeper works with Image() but
    // throws here.
    UIImage* image = (obj ? obj : &sceneObject())->GetComponent<UIImage>();
    if (!image)
        throw MissingObject(fmt::format("{} has no image for {}", (obj ? *obj : sceneObject()).name(), iconPath));
    spriteLoader().LoadIconAsset(
        *image, iconPath,
        {.native = nativeSize, .pivot = false, .syncLoad = true, .loadFinishActive = loadFinishActive});
}
void CSGUIWidgetBase::SetSpriteMaterialGroup(const std::string& id, int matIndex, Graphic& image) {
    if (m_CSGUISpriteMaterialGroup) m_CSGUISpriteMaterialGroup->Apply(id, matIndex, image);
}
void CSGUIWidgetBase::SetChildRedDotNum(int index, int num) {
    // The index refers to childRedDotArray, not to the children, so -1 and -2 have no special
    // meaning and throw. An empty place in the array is ignored.
    if (index < 0 || index >= int(childRedDotArray.size()))
        throw OutOfRange(fmt::format("{} has no red dot {}", name(), index));
    if (const Ref<CSGUIRedDot>& dot = childRedDotArray[size_t(index)]) dot->SetRedDotNum(num);
}

// ---- texts

void CSGUIWidgetBase::SetChildText(int index, const std::string& text) {
    // A child without a text is skipped silently, unlike a missing image or button, which throws.
    if (AnyText* shown = GetChildAnyText(index)) shown->SetText(text);
}
std::string CSGUIWidgetBase::GetChildTextText(int index) {
    const AnyText* shown = GetChildAnyText(index);
    // An empty result can mean an empty text or none at all.
    return shown ? shown->text() : "";
}
void CSGUIWidgetBase::SetChildTextColor(int index, const Color& color) {
    // The cast gives null both for a missing text and for one that isn't a Graphic, and either is
    // skipped.
    if (auto* text = dynamic_cast<Graphic*>(GetChildAnyText(index))) text->SetColor(color);
}
void CSGUIWidgetBase::SetChildTextAlpha(int index, float alpah) {
    if (auto* text = dynamic_cast<Graphic*>(GetChildAnyText(index))) text->SetColor(text->color().withAlpha(alpah));
}
std::string CSGUIWidgetBase::GetChildInputFieldValue(int index) {
    return Needed<InputField>(index).text();
}
void CSGUIWidgetBase::SetChildInputFieldValue(int index, const std::string& content) {
    Needed<InputField>(index).SetText(content);
}

// ---- controls

void CSGUIWidgetBase::SetChildButtonClick(int index, std::function<void()> action, bool removeAllListeners) {
    Button& button = Needed<Button>(index);
    // Also removes the listener that SetTouchEvent added, if it chose this button. With an empty
    // `action` the call just clears the button.
    if (removeAllListeners) button.onClick.RemoveAllListeners();
    if (action) button.onClick.Add(std::move(action));
}
void CSGUIWidgetBase::SetChildClick(int, const std::string& name, bool) {
    throw NotImplemented(fmt::format("SetChildClick can call \"{}\" only in a window", name));
}
void CSGUIWidgetBase::InvokeChildButtonOnClick(int index) {
    Needed<Button>(index).onClick.Fire();
}
void CSGUIWidgetBase::SetChildInteractable(int index, bool active) {
    Button& button = Needed<Button>(index);
    // Disables the button component, not its object, so the child stays visible. It turns gray
    // only if an ImageEx is on the same object.
    button.SetEnabled(active);
    if (auto* image = button.GetComponent<ImageEx>()) image->SetGray(!active);
}
void CSGUIWidgetBase::SetChildToggle(int index, bool flag) {
    Needed<Toggle>(index).SetIsOn(flag);
}
bool CSGUIWidgetBase::GetChildToggle(int index) {
    return Needed<Toggle>(index).isOn();
}
void CSGUIWidgetBase::SetChildSlider(int index, float value, float max, float min) {
    // Tried first, since Init sets the value and limits together. Note the order: Init takes min
    // before max, this function max before min.
    if (auto* counted = Own<SliderWithText>(index)) return counted->Init(value, min, max);
    Slider* slider = Own<Slider>(index);
    if (!slider) return;
    // The limits come before the value, so that the value is applied to the new range and not to
    // the previous one.
    slider->SetMinValue(min);
    slider->SetMaxValue(max);
    slider->SetValue(value);
}
float CSGUIWidgetBase::GetChildSliderCurValue(int index) {
    // Looks in the same order as SetChildSlider, so that both use the same control. Without a
    // slider the result is 0.
    if (const auto* counted = Own<SliderWithText>(index)) return counted->GetCurrentValue();
    const Slider* slider = Own<Slider>(index);
    return slider ? slider->value() : 0;
}
void CSGUIWidgetBase::SetChildProgress(int index, int val, int max) {
    CSGUIProgressbarBase& bar = Needed<CSGUIProgressbarBase>(index);
    // Keeps the upper bound of the clamp below from being less than its lower one, which
    // std::clamp doesn't allow.
    const double whole = std::max(double(bar.Max), 0.0);
    // Converts to the bar's own scale: 3 of 4 on a bar with Max 100 gives 75. A `max` of 0 shows
    // an empty bar instead of dividing by zero, and doubles keep a large product from overflowing.
    const double reached = max == 0 ? 0 : double(val) * whole / max;  // divided last, so that 29 of 100 stays 29
    // Values outside the range stop at its ends, so 5 of 4 fills the bar and -1 of 4 empties it.
    // Fractions are cut off: 1 of 3 on a bar of 100 gives 33.
    bar.Animate(int(std::clamp(reached, 0.0, whole)), 0);
}

}  // namespace client
