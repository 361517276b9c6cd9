// A control for choosing one of several options, which are shown in a list that opens.
//
// The template is an inactive object below the control. The first `Toggle` in it is copied for every option, and the
// copies get the same parent. In each copy, the counterparts of `itemText` and `itemImage` show the option.
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/AnyText.h"

namespace engine {

class Dropdown : public Selectable, public PointerClickHandler, public SubmitHandler, public CancelHandler {
public:
    struct Option {
        std::string text;
        Strong<Sprite> image;
        BOOST_DESCRIBE_CLASS(Option, (), (text, image), (), ())
    };
    std::vector<Option> options;  // call RefreshShownValue after changing them
    Ref<RectTransform> listTemplate;
    Ref<Graphic> captionText, itemText;
    Ref<UIImage> captionImage, itemImage;
    ControlEvent<int> onValueChanged;  // also fired when the value is set by code

    int value() const { return value_; }
    void SetValue(int value);
    void AddOptions(const std::vector<std::string>& texts);
    void ClearOptions();
    void RefreshShownValue();

    void Open();
    void Close();
    bool isOpen() const { return bool(list_); }

    void OnPointerClick(PointerEventData& event) override { Open(); }
    void OnSubmit() override { Open(); }
    void OnCancel() override { Close(); }
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(Dropdown, (Selectable),
                         (options, listTemplate, captionText, itemText, captionImage, itemImage, onValueChanged, value,
                          SetValue, Open, Close),
                         (), (value_))

private:
    void Fill(SceneObject& item, int index);
    void PlaceList();
    int value_ = 0;
    Ref<SceneObject> list_, blocker_;
    uint32_t placed_ = 0;  // version of the template's transform when the list was placed
    Seen<Ref<Graphic>, Ref<UIImage>> caption_;
};

}  // namespace engine
