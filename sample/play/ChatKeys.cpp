#include "sample/play/ChatKeys.h"

#include "engine/input/Input.h"

namespace sample {

// The field itself closes with the same key, before or after us.
void ChatKeys::Update() {
    engine::InputField* field = window ? window->InputField.get() : nullptr;
    if (!field) return;
    if (Input::IsDown(KeyCode::Return)) {
        if (!wasTyping_) {
            window->sceneObject().SetActive(true);
            field->ActivateInputField();
        } else if (window->DOSend().empty()) {
            window->sceneObject().SetActive(false);  // nothing to say
        }
    }
    wasTyping_ = field->isFocused();
}

}  // namespace sample
