// A group of items of which one is selected. The selected item gets another sprite, or a marker moves to it, and its
// text changes colour.
//
//     "onClick": {"calls": [{"target": "../Group", "operation": "OnRadioButtonClick", "argument": 2}]}
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/ui/Sprite.h"

namespace client {

enum class eTextColorMode { eNone = 0, eText = 1, eTMP = 2 };
BOOST_DESCRIBE_ENUM(eTextColorMode, eNone, eText, eTMP)

class CSGUIRadioGroupBase : public Component {
public:
    std::vector<Ref<Transform>> RadioItemList;
    Color SelectedTextColor = Color::white, NormalTextColor = Color::white;
    Color SelectedTextOutlineColor = Color::white, NormalTextOutlineColor = Color::white;  // for texts with an Outline
    eTextColorMode textMode = eTextColorMode::eNone;

    // Selects an item, or none if the index is negative. Throws OutOfRange if there is no such item.
    void SetRadio(int newSelection);
    void OnRadioButtonClick(int index) { SetRadio(index); }
    void SetTextColor(int oldSelected, int newSelected);
    int curSelectedIndex() const { return _curSelectedIndex; }

    BOOST_DESCRIBE_CLASS(CSGUIRadioGroupBase, (Component),
                         (RadioItemList, SelectedTextColor, NormalTextColor, SelectedTextOutlineColor,
                          NormalTextOutlineColor, textMode, SetRadio, OnRadioButtonClick),
                         (), ())

protected:
    // moves the mark of the selected item; either item may be null
    virtual void Mark(Transform* oldItem, Transform* newItem) = 0;

private:
    Transform* Item(int index) const;
    void Paint(int index, const Color& text, const Color& outline) const;
    int _curSelectedIndex = -1;
};

class CSGUIRadioGroup : public CSGUIRadioGroupBase {
public:
    Strong<Sprite> selecteSprite;
    BOOST_DESCRIBE_CLASS(CSGUIRadioGroup, (CSGUIRadioGroupBase), (selecteSprite), (), ())

protected:
    void Mark(Transform* oldItem, Transform* newItem) override;
};

class CSGUIRadioGroupOverLayer : public CSGUIRadioGroupBase {
public:
    Ref<Transform> SelectTransfrom;
    int SelectTransfromSiblingIndex = 0;  // sibling index of the marker among the selected item's children
    BOOST_DESCRIBE_CLASS(CSGUIRadioGroupOverLayer, (CSGUIRadioGroupBase),
                         (SelectTransfrom, SelectTransfromSiblingIndex), (), ())

protected:
    void Mark(Transform* oldItem, Transform* newItem) override;
};

}  // namespace client
