#include "sample/play/ChatKeys.h"

#include "engine/input/Input.h"

namespace sample {

// The field itself has closed with the same key.
void ChatKeys::LateUpdate() {
    engine::InputField* field = window ? window->InputField.get() : nullptr;
    if (!field) return;
    const bool nobodyWrites = !Input::keysAreTyped();  // here or elsewhere
    if (Input::IsDown(KeyCode::Return) || Input::IsDown(KeyCode::KeypadEnter)) {
        if (nobodyWrites) {
            window->sceneObject().SetActive(true);
            field->ActivateInputField();
        } else if (wasTyping_ && window->DOSend().empty()) {
            window->sceneObject().SetActive(false);  // nothing to say
        }
    }
    if (nobodyWrites && Input::IsDown(KeyCode::Escape)) window->sceneObject().SetActive(false);
    wasTyping_ = field->isFocused();
}

}  // namespace sample
