// A line of text that people write.
//
//     field.textComponent = &text;  field.placeholder = &hint;
//     field.onEndEdit.Add({this, &Chat::Send});
//     field.ActivateInputField();
//
// What is longer than the field scrolls with the caret.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/AnyText.h"

namespace engine {

class InputField : public Selectable, public PointerClickHandler, public DragHandler, public SubmitHandler {
public:
    Ref<Graphic> textComponent;                       // either kind of text
    Ref<Graphic> placeholder;                         // shown while it is empty
    ControlEvent<const std::string&> onValueChanged;  // also when it is set from code
    ControlEvent<const std::string&> onEndEdit;
    ControlEvent<const std::string&> onSubmit;  // after it, when Return has ended it
    int characterLimit = 0;                     // 0: none
    Color caretColor{0.2f, 0.2f, 0.2f, 1}, selectionColor{0.66f, 0.8f, 1, 0.75f};

    std::string text() const { return text_; }
    void SetText(const std::string& text);
    // In characters.
    int caretPosition() const { return caret_; }
    void SetCaretPosition(int position);
    int selectionStart() const { return std::min(caret_, anchor_); }
    int selectionEnd() const { return std::max(caret_, anchor_); }
    void SelectAll();

    bool isFocused() const { return focused_; }
    void ActivateInputField();
    void DeactivateInputField();

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override;
    void OnSubmit() override { ActivateInputField(); }
    void OnDeselect() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;
    void LateUpdate() override {
        if (parts_.AreOthers(textComponent, placeholder)) Show();
    }

    BOOST_DESCRIBE_CLASS(InputField, (Selectable),
                         (textComponent, placeholder, characterLimit, caretColor, selectionColor, onValueChanged,
                          onEndEdit, onSubmit, text, SetText, SetCaretPosition, ActivateInputField,
                          DeactivateInputField),
                         (), (text_))

private:
    AnyText* Display() const { return dynamic_cast<AnyText*>(textComponent.get()); }
    void TakeKey(const struct KeyEvent& key);
    void Submit();
    void MoveCaret(int position, bool selecting);
    void Replace(int start, int end, std::u32string_view with);
    void Changed();
    void Show();
    void ShowMarks();
    int CharacterAt(const PointerEventData& event);

    // What is seen while an input method puts characters together: they stand where they will be written.
    struct Draft {
        std::u32string text;
        int caret, start, end;  // marked from start to end
    };
    Draft ShownNow() const;

    std::string text_;
    std::u32string characters_, before_, composing_;  // its characters; what Escape brings back
    int caret_ = 0, anchor_ = 0, firstShown_ = 0;
    bool focused_ = false;
    int activationFrame_ = -1;
    double blinkStart_ = 0;
    Ref<class InputMarks> marks_;
    Seen<Ref<Graphic>, Ref<Graphic>> parts_;
};

// The caret and what is selected, behind the text.
class InputMarks : public Graphic, public LayoutItem {
public:
    LayoutSize layoutSize(int) override { return {}; }
    bool ignoreLayout() const override { return true; }
    Rect caret, selection;  // in the text's space; without width: not shown
    Color caretColor, selectionColor;

    BOOST_DESCRIBE_CLASS(InputMarks, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;
};

}  // namespace engine
