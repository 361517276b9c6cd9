// A text field with a single line.
//
//     field.textComponent = &text;  field.placeholder = &hint;
//     field.onEndEdit.Add({this, &Chat::Send});
//     field.ActivateInputField();
//
// If the text is longer than the field, it scrolls with the caret.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/AnyText.h"

namespace engine {

class InputField : public Selectable, public PointerClickHandler, public DragHandler, public SubmitHandler {
public:
    Ref<Graphic> textComponent;                       // plain text or a text mesh
    Ref<Graphic> placeholder;                         // shown while the field is empty
    ControlEvent<const std::string&> onValueChanged;  // also fired when the text is set by code
    ControlEvent<const std::string&> onEndEdit;
    ControlEvent<const std::string&> onSubmit;  // fired after onEndEdit, if the Return key has ended the editing
    int characterLimit = 0;                     // 0: no limit
    Color caretColor{0.2f, 0.2f, 0.2f, 1}, selectionColor{0.66f, 0.8f, 1, 0.75f};

    std::string text() const { return text_; }
    void SetText(const std::string& text);
    // Positions are counted in characters.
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
    void StopComposing();
    void TakeKey(const struct KeyEvent& key);
    void Submit();
    void SelectWordAt(const PointerEventData& event);
    void MoveCaret(int position, bool selecting, bool atNext = false);
    void MoveCaretTo(const PointerEventData& event, bool selecting);
    void Replace(int start, int end, std::u32string_view with);
    void Changed();
    void Show();
    void ShowMarks();
    struct Place {
        int position;
        bool atNext = false;  // see caretIsAtNext_
    };
    // Returns the index of the character at the pointer, or of the next one if more than `share` of it lies before the
    // pointer.
    Place CharacterAt(const PointerEventData& event, float share = 0.5f);

    // What the field shows at the moment. Characters that an input method is still composing are shown where they will
    // be inserted.
    struct Draft {
        std::u32string text;
        int caret, start, end;  // `start` to `end` is selected
    };
    Draft ShownNow() const;

    std::string text_;
    // The text; the text that Escape restores; the text that an input method is composing.
    std::u32string characters_, before_, composing_;
    int caret_ = 0, anchor_ = 0;
    // Indices of the first visible character, and of the first one in the layout, which may be an invisible mark before it.
    int firstShown_ = 0, firstLaidOut_ = 0;
    // Whether the caret is drawn at the start of the next character, not at the end of the previous one. These are
    // different places between Hebrew and English words.
    bool caretIsAtNext_ = false;
    bool focused_ = false;
    int activationFrame_ = -1;
    double blinkStart_ = 0;
    Ref<class InputMarks> marks_;
    Seen<Ref<Graphic>, Ref<Graphic>> parts_;
};

// Draws the caret and the selection, behind the text.
class InputMarks : public Graphic, public LayoutItem {
public:
    LayoutSize layoutSize(int) override { return {}; }
    bool ignoreLayout() const override { return true; }
    Rect caret, selection;  // in the text's space; invisible without a width
    Color caretColor, selectionColor;

    BOOST_DESCRIBE_CLASS(InputMarks, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;
};

}  // namespace engine
