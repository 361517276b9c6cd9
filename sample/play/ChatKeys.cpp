#include "sample/play/ChatKeys.h"

#include "engine/input/Input.h"

namespace sample {

// The field itself has closed with the same key.
void ChatKeys::LateUpdate() {
    engine::InputField* field = window ? window->InputField.get() : nullptr;
    if (!field) return;
    if (Input::IsDown(KeyCode::Return) || Input::IsDown(KeyCode::KeypadEnter)) {
        if (!wasTyping_) {
            window->sceneObject().SetActive(true);
            field->ActivateInputField();
        } else if (window->DOSend().empty()) {
            window->sceneObject().SetActive(false);  // nothing to say
        }
    }
    if (Input::IsDown(KeyCode::Escape) && !wasTyping_) window->sceneObject().SetActive(false);
    wasTyping_ = field->isFocused();
}

}  // namespace sample
