#include "client/gui/controls/CSGUIRadioGroup.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextEffects.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

Transform* CSGUIRadioGroupBase::Item(int index) const {
    if (index < 0) return nullptr;
    if (index >= int(RadioItemList.size()))
        throw OutOfRange(
            fmt::format("{} has {} items, but none with the index {}", name(), RadioItemList.size(), index));
    return RadioItemList[size_t(index)].get();
}

void CSGUIRadioGroupBase::SetRadio(int newSelection) {
    if (newSelection == _curSelectedIndex) return;
    Transform* chosen = Item(newSelection);
    Mark(Item(_curSelectedIndex), chosen);
    SetTextColor(_curSelectedIndex, newSelection);
    _curSelectedIndex = newSelection;
}

void CSGUIRadioGroupBase::SetTextColor(int oldSelected, int newSelected) {
    Paint(oldSelected, NormalTextColor, NormalTextOutlineColor);
    Paint(newSelected, SelectedTextColor, SelectedTextOutlineColor);
}

void CSGUIRadioGroupBase::Paint(int index, const Color& text, const Color& outline) const {
    const Transform* item = Item(index);
    if (!item || textMode == eTextColorMode::eNone) return;
    Graphic* shown = nullptr;
    if (textMode == eTextColorMode::eText)
        shown = item->sceneObject().GetComponentInChildren<Text>(true);
    else
        shown = item->sceneObject().GetComponentInChildren<TextMeshGraphic>(true);
    if (!shown) return;
    shown->SetColor(text);
    if (textMode != eTextColorMode::eText) return;
    if (auto* edge = shown->GetComponent<Outline>()) edge->SetEffectColor(outline);
}

void CSGUIRadioGroup::Mark(Transform* oldItem, Transform* newItem) {
    auto wear = [](Transform* item, Sprite* sprite) {
        if (auto* image = item ? item->GetComponent<UIImage>() : nullptr) image->SetOverrideSprite(sprite);
    };
    wear(oldItem, nullptr);
    wear(newItem, selecteSprite.get());
}

void CSGUIRadioGroupOverLayer::Mark(Transform*, Transform* newItem) {
    if (!SelectTransfrom) return;
    SceneObject& mark = SelectTransfrom->sceneObject();
    if (newItem) SelectTransfrom->SetParent(newItem, Placement::Local);
    mark.SetActive(false);  // restarts the marker's own effects
    if (!newItem) return;
    mark.SetActive(true);
    SelectTransfrom->SetSiblingIndex(SelectTransfromSiblingIndex);
}

}  // namespace client
